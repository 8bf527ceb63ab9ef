#include "match/goals/after_ball.h"

#include <algorithm>

#include "config/settings/running.h"
#include "config/tables/contact.h"
#include "football/animation_hashes.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_records.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/running/free_move.h"
#include "match/running/run_speed.h"
#include "match/running/running.h"
#include "match/team/match_team.h"
#include "match/touches/touch_fit.h"
#include "match/touches/touches.h"
#include "math/geometry2d.h"

using enum XGoalStatusEnum;

static constexpr XNumber comfortable = 0.7_x, near = 1.6_x;         // metres from the ball

/// As fast as the ball at his feet. A user's man comes nearer before he slows down for it, or it would roll on just out of his reach;
/// one that has got under his body, and not just before it, he lets roll ahead. What he has not touched yet he catches up with.
static XNumber speedBehindBall(const Player& player, XNumber most, XNumber slowDownDis) {
    const XNumber ball = player.ball->curVelocity.xz().magnitude();
    const XNumber distance = XVector2::Distance(player.Position2D, player.ball->position2D());
    if (!kicksAtOnce(player) && !(player.IsManualControll() && player.HasInputDirection()))
        return ball > most ? most : XIntMath::Interpolation(distance, comfortable, slowDownDis, ball, most);
    if (!hasPlayedLast(player)) return std::min(most, XIntMath::Interpolation(distance, 0.6_x, 1.4_x, ball + 2, most));
    const XNumber ahead = XVector2::Dot(player.ball->position2D() - player.Position2D, player.motionEntity.recordVelocity.normalized());
    if (distance < 0.45_x && ahead < 0.3_x) return std::clamp(ball - 2, XNumber::one, most);
    constexpr int brakes = 8;                          // m/s²
    return std::min(most, ball + XIntMath::Sqrt(2 * brakes * std::max(XNumber::zero, distance - 0.6_x)));
}

void UpdateAfterBallSpeed(Player& player, XNumber slowDownDis) {
    const Football& ball = *player.ball;
    // Whose user sprints or waits for a kick runs after his ball as fast as without one: it is not to roll on out of his reach.
    const XPropertyExtension_Speed& speeds = player.property->manager_property.extension_Speed;
    const bool sprints = kicksAtOnce(player) || (isSteeredInPlay(player) && player.speedUpKeydown());
    const XNumber most = sprints ? speeds.sprintSpeed : speeds.dribbleSpeed_speedup;
    XNumber speed = speedBehindBall(player, most, slowDownDis);
    if (const auto* const run = FreeMoveTypeMoudle::Instance().GetConfigByMoveType(MoveType::FreeMoveMaxSpeed)) {
        const XNumber fastest = run->GetSpeedNormal(MoveState::ForwardMove);
        speed = std::min(speed, fastest) *
                setMoveSlowRate2ProtectSelf(player, 1, fastest, ball.position.ignoreY());      // not into somebody
    }
    player.setTargetMoveSpeed(std::min(speed, fastestTurnToBall(player)));
    player.setParameter(Player::pFrequency, 1);
    const PlayerStateEnum state = player.stateMachine->playerState->pStateId();
    if (state != PlayerStateEnum::eRunWithoutBall && state != PlayerStateEnum::eRunAndWalk)
        player.UpdateMoveSpeed(player.motionEntity.playerRealVelocity.magnitude());
}

/// One frame of the run: he asks for the ball once it is near and low.
static void runAfterBall(Player& player) {
    const Football& ball = *player.ball;
    const PredictEquation* const flight = ball.GetPredictEquation(0);
    const XNumber height = flight ? flight->GetHighestPosition().y : ball.position.y;
    const XNumber distance = XVector3::DistanceXZ(player.positionAfter200ms, ball.positionAfter200ms);
    if (player.match->authorityController != &player && distance < 1 && height <= 0.7_x)
        RequestGetBallControllAuthority(player);
    player.setParameter(Player::pSideMove, GetAfterBallSideMoveValue(player));
    UpdateAfterBallSpeed(player, near);
}

/// He has run past a ball that hardly moves, or a post or net holds him behind the line. This run would go on for ever; the next goal
/// finds another way. On the pitch only men hold each other, and who gave way there would do so for good. A user's man turns round in
/// this run as fast as in any other.
static bool hasOverrun(const Player& player) {
    const XVector2 way = player.ball->position2D() - player.position2D();
    const bool isHeld = player.match->groundData->IsOut(player.position2D()) && player.SpeedValue > 1 &&
                        player.motionEntity.recordVelocity.magnitude() < 0.2_x;
    return isHeld || (!player.IsManualControll() && player.ball->curVelocity.magnitude() < 2 && way.magnitude() > near &&
                      XVector2::Angle(player.Forward2D, way) > 90);
}

/// This run only leans into a curve. To meet a ball that rolls, and to turn back to one that he has run away from, a user's man runs as he
/// does everywhere, with all its turns and stops, until he is beside it. So does who gets his user's pass: half way through his turn it would be
/// past him. Then it has to get clearly away: each change of his run costs him some of his pace.
static bool meetsAsHeRuns(const Player& player) {
    constexpr int fast = 3;                            // m/s
    const XVector2 way = player.ball->position2D() - player.position2D(), run = player.motionEntity.recordVelocity;
    const bool turnsBack = run.magnitude() > fast && XVector2::Dot(run, way) < 0;
    const XNumber beside = !turnsBack && player.isInActionGoal(XGoalTypeEnum::AfterBall) ? 3 : 1.8_x;
    return runsForUser(player) && way.magnitude() > beside &&
           (turnsBack || (!followsOwnTouch(player) && player.ball->curVelocity != XVector3::zero));
}

/// The steps that he has planned with his last touch come first.
static bool followsPlan(const Player& player) {
    return player.isInActionGoal(XGoalTypeEnum::DribblePlanMove) && !player.motionEntity.pPlanRunChanged;
}
static void startRun(Player& player, XVector3 forward, PlayerStateEnum state) {
    player.motionEntity.runWithBall = false;
    player.setParameter(Player::pFrequency, 1);
    player.motionEntity.targetForward = forward;
    player.stateMachine->enterState(state);
}

/// Who only sprints later takes the ball with a short touch first.
static void noteSprint(TopGoal& top, const Player& player) {
    if (top.dribbleData && !top.dribbleData->needDribbleStop) top.dribbleData->afterBallSpeedUp = player.speedUpKeydown();
}

XVector3 XGoal_AfterBall2::GetAfterBallDir() {
    return GetAfterBallForwardCorret(*mOwner, getTargetForward2Ball(*mOwner));
}
bool XGoal_AfterBall2::onCouldExcute_AnyOne(int hash) {
    return !followsPlan(*mOwner) && XBaseActionGoal::onCouldExcute_AnyOne(hash);
}
XGoalStatusEnum XGoal_AfterBall2::onCheckGoalStatus() {
    if (meetsAsHeRuns(*mOwner)) return eAccomplished;
    runAfterBall(*mOwner);
    return hasOverrun(*mOwner) ? eAccomplished : eUnaccomplished;
}
void XGoal_AfterBall2::onExcute() {
    mOwner->MotionRevise_NoPatchTime();
    watchGk();
    const bool isPressed = std::ranges::any_of(mOwner->oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->Position2D, mOwner->Position2D) < 5;
    });
    startRun(*mOwner, GetAfterBallDir(), isPressed ? PlayerStateEnum::eRunWithoutBall : PlayerStateEnum::eRunAndWalk);
    noteSprint(*top, *mOwner);
}

namespace {

/// The ball that he has laid out for his penalty kick: he comes to it from the side of his foot.
struct XGoal_AfterBall_SetUp final : XGoal_AfterBall2 {
    XGoalStatusEnum onCheckGoalStatus() override {
        runAfterBall(*mOwner);
        // A breath before it. A user wants to see that he has been heard.
        const bool hasBegun = mOwner->isInActionGoal(XGoalTypeEnum::PenaltyKickStartUp) &&
                              (mOwner->IsManualControll() || mOwner->MotionRestTime() <= SyncSetting::interval);
        return pRefHeadType != XGoalHeadTypeEnum::Top_PenaltyKick || IsInCurrentGoal() || hasBegun ? eUnaccomplished
                                                                                                    : eAccomplished;
    }
    XVector3 GetAfterBallDir() override {
        const XVector3 place = ball->position.ignoreY(), way = (place - mOwner->Position3D).rotate(90).normalized();
        const XVector3 beside = mOwner->usedFoot == FeetStatus::Right ? -way : way;
        return (place + beside * 0.2_x - mOwner->Position3D).normalized();
    }
};

/// After the touch with which he has stopped it.
struct XGoal_AfterBallStop final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const bool hasStoppedIt = ball->pLastKickPlayer() == mOwner && ball->CheckKickType(BallKickType::StopBall);
        if (!hasStoppedIt || hasOverrun(*mOwner)) return eAccomplished;
        runAfterBall(*mOwner);
        return eUnaccomplished;
    }
    bool onCouldExcute_AnyOne(int) override {
        if (followsPlan(*mOwner)) return false;
        if (!mOwner->isInDribbleGoal()) return true;
        const XVector3 before = mOwner->motionEntity.pLastUsedDirection, now = mOwner->inputWorldDirection();
        const XNumber angle = before == XVector3::zero || now == XVector3::zero ? 0 : XVector3::Angle(before, now);
        return angle > mOwner->property->manager_property.extension_Dribble.dribbleBreakAngle;
    }
    void onExcute() override {
        startRun(*mOwner, GetAfterBallForwardCorret(*mOwner, getTargetForward2Ball(*mOwner)),
                 PlayerStateEnum::eRunWithoutBall);
        noteSprint(*top, *mOwner);
    }
};

/// Gives up a touch that has not met the ball yet, since the stick has turned sharply.
struct XGoal_Dribble2AfterBall final : XGoal_AfterBall2 {
    XGoalStatusEnum onCheckGoalStatus() override {
        const Area3DDataConfigItem* const touch = mOwner->getCurA3dCfg();
        if (mOwner->isInActionGoal(XGoalTypeEnum::DribbleStop) || !mOwner->isInDribbleKickGoal() || !touch ||
            mOwner->CurMotionTime() > touch->preJudgeTime - SyncSetting::interval) return eAccomplished;
        const XVector3 before = mOwner->motionEntity.pLastUsedDirection, now = mOwner->inputWorldDirection();
        if (before == XVector3::zero) return eUnaccomplished;
        return now != XVector3::zero && XVector3::Angle(before, now) > 120 ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        mOwner->setParameter(Player::pSideMove, GetAfterBallSideMoveValue(*mOwner));
        UpdateAfterBallSpeed(*mOwner, near);
        XGoal_AfterBall2::onExcute();
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::AfterBall, goalClass<XGoal_AfterBall2>},
    {XGoalTypeEnum::AfterBall_SetUp, goalClass<XGoal_AfterBall_SetUp>},
    {XGoalTypeEnum::AfterBallStop, goalClass<XGoal_AfterBallStop>},
    {XGoalTypeEnum::Dribble2AfterBall, goalClass<XGoal_Dribble2AfterBall>},
};

}  // namespace

extern const std::span<const GoalKind> afterBallGoals = kinds;
