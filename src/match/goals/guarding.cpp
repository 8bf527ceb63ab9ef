// A goalkeeper who has nothing to save yet: where he waits before his goal.
#include "match/goals/guarding.h"

#include "config/settings/goalkeeping.h"
#include "config/tables/contact.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/decisions/run_to_ball.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/player/motion_records.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"

/// Against a user the goalkeeper of a good side stays inside the near post: after a ball across the goal he can still be in time.
static XNumber insidePosts(const Player& keeper, XNumber aside) {
    if (guardAgainstUser(*keeper.team) == 0) return aside;
    const XNumber widest = XIntMath::Abs(keeper.team->OwnDoor->upPosition().y) - 1.5_x;      // metres
    return XIntMath::Clamp(aside, -widest, widest);
}

/// On the line from behind his goal to where he would meet the ball, so that he covers both corners alike.
/// In a lesson he may have to wait where he was put.
XVector2 getGuardPosition(Player& keeper) {
    constexpr int waits = 1;                           // one of `a_AIs` in match/StoryLogic
    if (const auto& place = keeper.motionEntity.newbieInitPosition; place && keeper.aiLogicId == waits) return *place;
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const bool isPressed = getGuardStatus(keeper) == GuardStatus::Pressure;
    const XNumber out = isPressed ? config.Distance_Target_Pressure : config.Distance_Target_Comfortable;
    const XVector2 centre = keeper.team->OwnDoor->getCenter();
    const XVector2 behind = centre + centre.normalized() * config.GKGuardParam1;
    XVector2 place = behind + (getJudgeGKCatchingBallMovePoint(keeper).movePoint - behind).normalized() * out;
    const XNumber limit = keeper.team->GetBottomLine() + (keeper.team->isLeft() ? 1 : -1);
    if (out >= 2 && XIntMath::Abs(place.x) > XIntMath::Abs(limit)) place.x = limit;    // never on his line
    place.y = insidePosts(keeper, place.y);
    return place;
}

namespace {

/// Near his line, towards the post on the ball's side: for a ball near the corner.
XVector2 guardPost(Player& keeper) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const XVector2 ball = keeper.ball->positionAfter200ms.xz(), centre = keeper.team->OwnDoor->getCenter();
    const XVector2 spot = keeper.match->comGround->cornerKickBallPosition;
    const XNumber flagX = XIntMath::Abs(spot.x), flagY = XIntMath::Abs(spot.y);
    const XVector2 flag(centre.x < 0 ? -flagX : flagX, ball.y <= 0 ? -flagY : flagY);
    const XNumber aside = config.GuardPoint_disY.GetInterpolation(XVector2::Distance(ball, flag));
    const XNumber ahead = keeper.team->isLeft() ? config.GuardPoint_disX : -config.GuardPoint_disX;
    return keeper.motionEntity.calculateMovePosition = {centre.x + ahead, insidePosts(keeper, ball.y < 0 ? -aside : aside)};
}

/// Waits on his toes.
struct XGoal_GKStand final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return XGoalStatusEnum::eUnaccomplished; }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->stateMachine->changeState(PlayerStateEnum::SimpleAnimation,
                                          SimpleAnimationParam{AnimationHashs::GK_ReadyToSave_Stand});
    }
};

/// A penalty: when the taker has struck the ball, he steps to the side for which he has decided.
struct XGoal_PenaltyGKMove final : XBaseActionGoal {
    ENUM_INSIDE(GKMoveState, None, Idle, RightMove, LeftMove)
    GKMoveState needMoveState = GKMoveState::None;     ///< what the taker's progress asks for
    GKMoveState curMoveSteta = GKMoveState::Idle;      ///< what he plays
    FIELDS(XGoal_PenaltyGKMove, needMoveState, curMoveSteta)

    void onLeave() override {
        needMoveState = GKMoveState::Idle;
        curMoveSteta = GKMoveState::None;              // the next time he begins with his stance
    }
    XGoalStatusEnum onCheckGoalStatus() override {
        const int area = mOwner->executionCom.penaltyGKArea;
        needMoveState = !isStruck() || area > 6 ? GKMoveState::Idle
                        : area > 3              ? GKMoveState::LeftMove
                                                : GKMoveState::RightMove;
        return XGoalStatusEnum::eUnaccomplished;
    }
    bool onCouldExcute_AnyOne(int) override { return needMoveState != curMoveSteta; }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        curMoveSteta = needMoveState;
        const bool isLeft = curMoveSteta == GKMoveState::LeftMove;
        const bool moves = isLeft || curMoveSteta == GKMoveState::RightMove;
        if (moves) mOwner->setParameter(Player::pMoveDirection_noLerp, isLeft ? -60 : 60);
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation,
                                         SimpleAnimationParam{!moves   ? AnimationHashs::GK_ReadyToSave_Stand
                                                              : isLeft ? AnimationHashs::GK_ReadyToSave_gk_run_l
                                                                       : AnimationHashs::GK_ReadyToSave_gk_run_r});
    }

  private:
    bool isStruck() const {
        const Player* const taker = mOwner->oppTeam->GetControllPlayer();
        if (!taker || !taker->isInActionGoal(XGoalTypeEnum::PenaltyKick)) return false;
        const Area3DDataConfigItem* const touch = taker->getCurA3dCfg();
        return touch && taker->CurMotionTime() >= touch->preJudgeTime + SyncSetting::ms066;
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::GoalKeeper_Guard, getGuardPosition},
    {XGoalTypeEnum::GuardPoint, guardPost},
    {XGoalTypeEnum::GoalKeeper_Stand, goalClass<XGoal_GKStand>},
    {XGoalTypeEnum::PenaltyGKMove, goalClass<XGoal_PenaltyGKMove>},
};

}  // namespace

extern const std::span<const GoalKind> guardingGoals = kinds;
