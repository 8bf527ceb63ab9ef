// Taking a set piece: which kick it is, and the throw-in itself.
#include "animation/avatar.h"
#include "config/settings/set_pieces.h"
#include "football/animation_hashes.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/decisions/pass_choice.h"
#include "match/decisions/pass_position.h"
#include "match/game_match.h"
#include "match/goals/goal_data.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/input/input_commands.h"
#include "match/narrator.h"
#include "match/player/motion_records.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "math/geometry2d.h"

using enum XGoalStatusEnum;

namespace {

// ---- which kick? A taker who lets his time run out plays a high pass. ----

constexpr XNumber isOff = -1;                          // a countdown that doesn't count

/// A user who asks for a kick after all gets that one, though his man runs up already.
bool hasRunOut(const Player& taker, const XProperty<XNumber>& countDown) {
    const InputCmd* const asked = taker.IsManualControll() ? taker.pInputInfo.pCurentCommand : nullptr;
    return countDown.Value() <= 0 && countDown.Value() != isOff && !(asked && asked->need2do());
}
void chooseHighPass(Player& taker) {
    SelectPassHighTarget(taker, 1, true, false, 40);
    Execution& execution = taker.executionCom;         // nobody has charged or aimed it: to its receiver, and no farther
    if (!execution.passTarget) return;
    execution.passPosition = GetPassHighPositionTo(*execution.passTarget);
    const XVector2 way = execution.passTarget->position2D() - taker.ball->position2D();
    taker.motionEntity.needDirection = way.normalized().x0z();
}

int cornerKick(Player& taker) {
    CornerKickType& type = taker.motionEntity.cornerKickType;
    XProperty<XNumber>& countDown = taker.team->pCornerKickTimeCountDown;
    const bool isLate = taker.match->GameStateType() != MatchStateEnum::eCornerKick && type == CornerKickType::Idle;
    if (isLate || hasRunOut(taker, countDown)) {
        chooseHighPass(taker);
        type = CornerKickType::PassHigh;
    } else if (type != CornerKickType::Idle) {
        countDown.setProperty(isOff);
    }
    return int(type);
}

/// A ball meant for a point doesn't go back over the own goal line, but straight across the pitch.
XVector2 keepInFront(XVector2 ball, XVector2 place) {
    const int ahead = ball.x > 0 ? -1 : 1;
    const XVector2 way = place - ball;
    const XNumber angle = Math2D::Angle_Dir2Dir({ahead, 0}, way);
    if (XIntMath::Abs(angle) <= 90) return place;
    return ball + XVector2(0, angle < 0 ? ahead : -ahead) * way.magnitude();
}

int goalKick(Player& taker) {
    GoalKickType& type = taker.motionEntity.goalKickType;
    if (taker.match->GameStateType() != MatchStateEnum::eGoalKick && type == GoalKickType::Idle) {
        chooseHighPass(taker);
        type = GoalKickType::PassHigh;
    }
    if (type == GoalKickType::Idle) return 0;
    Execution& execution = taker.executionCom;
    if (!execution.passTarget) execution.passPosition = keepInFront(taker.ball->position2D(), execution.passPosition);
    taker.team->pGoalKickTimeCountDown.setProperty(isOff);
    return int(type);
}

int freeKick(Player& taker) {
    FreeKickType& type = taker.motionEntity.freeKickType;
    XProperty<XNumber>& countDown = taker.team->pFreeKickTimeCountDown;
    if (hasRunOut(taker, countDown)) {
        chooseHighPass(taker);
        type = FreeKickType::PassHigh;
    } else if (type != FreeKickType::Idle && countDown.Value() != isOff) {
        ++taker.team->statiticsData->freeKickCount;
        countDown.setProperty(isOff);
    }
    return int(type);
}

int throwIn(Player& thrower) {
    ThrowInType& type = thrower.executionCom.throwinType;
    XProperty<XNumber>& countDown = thrower.team->pThrowInTimeCountDown;
    if (hasRunOut(thrower, countDown)) {
        SelectThrowInTarget(thrower, 1, false);
        type = ThrowInType::Fire;
    }
    if (type == ThrowInType::Hold) return 2;
    countDown.setProperty(isOff);
    return type == ThrowInType::FireHigh ? 1 : 0;
}

// ---- the throw-in ----

/// Picks the ball up.
struct XGoal_ThrowInCatchBall final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        return XVector2::Distance(mOwner->position2D(), ball->position2D()) <= 1 ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->stateMachine->enterState(PlayerStateEnum::ThrowIn_CatchBall,
                                         ThrowInCatchBallParam{AnimationHashs::TI_Throwin_CatchBall_Throwin_Hairpinshot});
    }
};

/// Holds it over his head and turns to where he means to throw.
struct XGoal_ThrowInHoldBall final : XBaseActionGoal {
    bool onCouldExcute_AnyOne(int) override { return ball->LastKickType() != BallKickType::ThrowIn; }
    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override;
};

/// Throws it. How hard he swings is for the eye.
struct XGoal_ThrowInFire final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        return mOwner->match->GameStateType() == MatchStateEnum::eThrowIning ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override;

  private:
    GoalStateData::ThrowIn& data() const { return *top->GetData<GoalStateData::ThrowIn>(); }
    XNumber distance() const { return XVector2::Distance(mOwner->position2D(), data().passPosition); }
    XNumber getRealForce() const;                      ///< percent
    XNumber getThrowInAnimationFactor() const;
    void onActionKickOff();
};

// Of his animation: 0 is to one side, 0.5 straight ahead, 1 to the other side.
constexpr auto throwAngle = Player::AnimationParameter(QAVParameter::throw_in_angle);
constexpr auto throwForce = Player::AnimationParameter(QAVParameter::throw_in_fire_force);

XGoalStatusEnum XGoal_ThrowInHoldBall::onCheckGoalStatus() {
    const XVector3 stick = mOwner->inputWorldDirection();
    const XNumber wanted = stick == XVector3() ? XNumber::half
                           : XIntMath::Clamp((1 + XVector3::Cross(mOwner->forward(), stick.normalized()).y) / 2, 0, 1);
    const XNumber now = mOwner->parameter(throwAngle), step = 0.05_x;
    if (XIntMath::Abs(wanted - now) > step) mOwner->setParameter(throwAngle, wanted > now ? now + step : now - step);
    return eUnaccomplished;
}

void XGoal_ThrowInHoldBall::onExcute() {
    mOwner->MotionRevise_NoPatchTime();
    const XBaseGoal* const last = mOwner->executionCom.mLastActionGoal;
    if (last && last->pType == pType) return;          // he goes on
    const auto hold = [this](XNumber) {
        mOwner->stateMachine->enterState(PlayerStateEnum::HoldingStand, HoldingParam{AnimationHashs::TI_Throwin_HoldBall});
    };
    mOwner->stateMachine->enterState(
        PlayerStateEnum::HoldingStandWithAC,
        HoldingStandWithACParam{AnimationHashs::TI_Throwin_Setout_0,
                                ball->position.z < 0 ? XVector3::forward : XVector3::back, 0.545_x, hold});
}

void XGoal_ThrowInFire::onExcute() {
    Player& man = *mOwner;
    GoalStateData::ThrowIn& aim = data();
    man.MotionRevise_NoPatchTime();
    aim.targetPlayer = man.executionCom.passTarget;
    aim.passPosition = man.executionCom.passPosition;
    aim.targetForward = (aim.passPosition - man.position2D()).normalized().x0z();
    man.setParameter(throwAngle, getThrowInAnimationFactor());
    man.setParameter(throwForce, XIntMath::Clamp(getRealForce(), 1, 100) / 100);
    man.motionEntity.kickMotionOffset = {};
    man.motionEntity.kickBallCount = ball->kickedCount;
    man.motionEntity.kickBallPathType = BallPathType::Normal;
    man.stateMachine->enterState(PlayerStateEnum::HoldingKickOff,
                                 HoldingKickOffParam{AnimationHashs::TI_Throwin_Fire, SyncSetting::ms400,
                                                     [this](XNumber) { onActionKickOff(); },
                                                     [this] { return mOwner->motionEntity.kickBallCount; }});
    man.team->SetPrepareStopBallPlayer(aim.targetPlayer, aim.passPosition);
    startCommand(InputStatus::Doing);
}

XNumber XGoal_ThrowInFire::getRealForce() const {
    const ThrowInConfig& config = ThrowInConfig::Singleton();
    return pType == XGoalTypeEnum::ThrowIn_FireHigh
               ? (distance() - config.fireHighMinDistance) / config.fireHighDistanceFactor
               : (distance() - config.fireMinDistance) / config.fireDistanceFactor;
}

XNumber XGoal_ThrowInFire::getThrowInAnimationFactor() const {
    const XVector3 ahead = mOwner->forward(), way = data().targetForward;
    if (way == XVector3()) return XNumber::half;
    const XNumber side = XVector3::Cross(ahead, way).y;
    if (XVector3::Dot(way, ahead) >= 0) return (1 + side) * XNumber::half;
    return side > 0 ? XNumber(1) : side == 0 ? XNumber::half : XNumber(0);     // behind him
}

void XGoal_ThrowInFire::onActionKickOff() {
    const auto lob = throwInTo(*mOwner, data().passPosition);
    ball->Kick(mOwner, data().targetForward * lob.v1 + XVector3(0, lob.v2, 0));
    if (data().targetPlayer) ball->SetReceiverID(data().targetPlayer->ID);
    SetRecivePassPlayer(data().targetPlayer);
    mOwner->team->ClearPrepareStopBallPlayer();
    mOwner->match->narrator->Focus(NarratorEvent::ThrowinBallFire);
}

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::CornerKick, cornerKick},
    {XGoalTypeEnum::GoalKick, goalKick},
    {XGoalTypeEnum::FreeKick, freeKick},
    {XGoalTypeEnum::ThrowIn_Controll, throwIn},
    {XGoalTypeEnum::ThrowIn_CatchBall, goalClass<XGoal_ThrowInCatchBall>},
    {XGoalTypeEnum::ThrowIn_HoldBall, goalClass<XGoal_ThrowInHoldBall>},
    {XGoalTypeEnum::ThrowIn_Fire, goalClass<XGoal_ThrowInFire>},
    {XGoalTypeEnum::ThrowIn_FireHigh, goalClass<XGoal_ThrowInFire>},
};

}  // namespace

extern const std::span<const GoalKind> setPieceGoals = kinds;
