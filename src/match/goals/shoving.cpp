// Closing in on the man with the ball, to shoulder him off it. His side's main marked player is the target.
#include "animation/avatar.h"
#include "config/settings/defending.h"
#include "config/settings/receiving.h"
#include "core/log.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/goals/stealing.h"
#include "match/player/motion_state.h"
#include "match/player/property.h"
#include "match/running/free_move.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

using enum XGoalStatusEnum;

namespace {

/// The other one has his back to him.
bool shouldRun2Shove(Player& host) {
    const GameMatch& match = *host.match;
    if (match.realTimePassed < host.motionEntity.Run2ShoveEndTime) return true;
    const Player* const carrier =
        match.authorityController ? match.authorityController : host.oppTeam->GetPrepareStopBallPlayer(0);
    if (!carrier) return false;
    const XVector2 way = host.Position2D - carrier->Position2D;
    return XVector2::Angle(carrier->Forward2D, way) >= 120 && way.magnitude() <= 10;
}

enum class PointType { None, StealBack, Run2Shove, StealClose, Go2Steal };

/// How he goes at him, and the place to which that leads. What he has chosen stays while it nearly fits.
struct XGoal_Run2ShovePoint final : PositionGoal {
    void onEnter() override { data().InStateRun2Shove = data().InStateStealBack = data().InStateStealClose = false; }
    std::optional<XVector2> target(Player& host) override {
        Player* const carrier = host.oppTeam->mainMarkedPlayer;
        if (!carrier) return {};
        const XVector2 place = pointFor(choose(*carrier), *carrier);
        return cutOff(place).value_or(place);
    }

  private:
    GoalStateData::Shove& data() const { return *top->shoveData; }
    XVector2 attackDirection(const Player& carrier) const {
        return carrier.team->GetAttackDir(GetControllerFP(*mOwner->match).controllerFP);
    }
    bool isPassed() const {
        using enum BallKickType;
        const BallKickType kick = ball->LastKickType();
        return kick == Pass || kick == PassThrough || kick == PassHigh || kick == PassThroughHigh;
    }
    PointType remember(PointType type) {
        data().InStateStealBack = type == PointType::StealBack;
        data().InStateStealClose = type == PointType::StealClose;
        data().InStateRun2Shove = type == PointType::Run2Shove;
        return type;
    }
    PointType choose(const Player& carrier);
    XVector2 pointFor(PointType type, Player& carrier);
    XVector2 stealFromBehind(const Player& carrier) const;
    std::optional<XVector2> cutOff(XVector2 place) const;
};

PointType XGoal_Run2ShovePoint::choose(const Player& carrier) {
    using enum PointType;
    GoalStateData::Shove& state = data();
    const XVector2 his = carrier.Position2D;
    const XNumber away = XVector2::Distance(mOwner->Position2D, his);
    if (away >= 4) return Go2Steal;
    const bool steals = state.InStateStealBack || state.InStateStealClose;
    if (carrier.motionEntity.playerRealVelocity.magnitude() >= (steals ? 3 : 2.5_x) || state.InStateRun2Shove) {
        const bool isAtHim = away <= 0.6_x && isAtFeet(*ball);
        state.InStateRun2Shove |= isAtHim;
        return state.InStateRun2Shove ? Run2Shove : Go2Steal;
    }
    if (XVector3::Distance(mOwner->positionAfter200ms, carrier.positionAfter200ms) >= (steals ? 4 : 2))
        return remember(Go2Steal);
    const XVector2 ahead = attackDirection(carrier);
    if (XVector2::Angle(his - ball->position2D(), ahead) < (steals ? 45 : 30)) return remember(StealBack);
    const bool turnsAway = XVector2::Angle(carrier.Forward2D, ahead) > (state.InStateStealClose ? 80 : 90);
    return remember(turnsAway && !carrier.isInActionGoal(XGoalTypeEnum::StopBall) ? StealClose : Run2Shove);
}

XVector2 XGoal_Run2ShovePoint::stealFromBehind(const Player& carrier) const {
    const auto& config = DefenceConfig::Singleton().conf_ManualDefenceClassic_S0;
    const XVector2 way = carrier.Position2D - mOwner->Position2D;
    const XNumber away = way.magnitude();
    if (away < config.dis_m2opp || mOwner->motionEntity.recordVelocity.magnitude() <= config.m_speed)
        return ball->GetBasePositionWithoutDelayTime();
    if (away >= config.dis_m2opp2) return GetControllerFP(*mOwner->match).controllerFP;
    return carrier.Position2D + way.normalized();
}

XVector2 XGoal_Run2ShovePoint::pointFor(PointType type, Player& carrier) {
    const DefenceConfig& config = DefenceConfig::Singleton();
    const XVector2 soon = ball->positionAfter200ms.xz();
    switch (type) {
        case PointType::Run2Shove: {
            data().couldBlock = false;                 // no point that he could choose lets him block the other one yet
            return GetShovePoint(*mOwner, carrier, data().InStateRun2Shove).xz();
        }
        case PointType::StealClose: return isPassed() ? carrier.positionAfter200ms.xz() : soon;
        case PointType::StealBack:
            if (!isPassed()) return stealFromBehind(carrier);
            break;
        default: break;
    }
    if (isPassed()) return carrier.Position2D + attackDirection(carrier).normalized();
    const XVector2 way = ball->curVelocity.xz();
    const XNumber lead = XIntMath::Interpolation(way.magnitude(), 0, 8, config.manaualStealBallSpeedDirMin,
                                                 config.manaualStealBallSpeedDirMax);
    const bool reads = mOwner->property->GetPropertyValue(PropertyType::mark) >=
                       carrier.property->GetPropertyValue(PropertyType::dribble);
    return soon + (reads ? GetControllerFP(*mOwner->match).controllerFPreferDir : way).normalized() * lead;
}

/// He cannot turn so sharply: where a smaller turn leads him across the ball's way.
std::optional<XVector2> XGoal_Run2ShovePoint::cutOff(XVector2 place) const {
    const DefenceConfig& config = DefenceConfig::Singleton();
    const XVector2 from = mOwner->Position2D, run = mOwner->motionEntity.CurVelocity.xz(), way = place - from;
    if (XVector2::Angle(way, run) <= config.needRotateAngle || !mOwner->MotionIsLoop()) return {};
    const XNumber turn = Math2D::Angle_Dir2Dir(run, way) > 0 ? config.rotateAngle : -config.rotateAngle;
    return Math2D::Point_Cross_RayAndRay(from, run.normalized().Rotate(-turn), ball->position2D(), ball->curVelocity.xz());
}

/// Runs at the ball, and takes hold of the man before it.
struct XGoal_Run2Shove final : XBaseActionGoal {
    void onEnter() override { data().mIsHanding = data().raiseHand = false; }
    void onLeave() override { stopArms(*mOwner); }
    bool onCouldExcute_AnyOne(int) override { return true; }
    XGoalStatusEnum onCheckGoalStatus() override {
        const Player* const carrier = mOwner->oppTeam->mainMarkedPlayer;
        if (!carrier) return eAccomplished;
        if (!std::exchange(data().mIsHanding, true))
            mOwner->motionEntity.Run2ShoveEndTime = mOwner->match->realTimePassed + SyncSetting::ms666;
        if (reaches(*carrier) && !isPushing()) raiseArm(*carrier);
        return data().couldBlock ? eUnaccomplished : eAccomplished;
    }
    void onExcute() override;

  private:
    GoalStateData::Shove& data() const { return *top->shoveData; }
    bool reaches(const Player& carrier) const {
        const auto& limits = DefenceConfig::Singleton().shoveUpperBodyAction;
        const auto now = [&](XVector2 limit) { return data().raiseHand ? limit.y : limit.x; };
        const XVector2 way = carrier.Position2D - mOwner->Position2D;
        return XVector2::Angle(mOwner->motionEntity.recordVelocity, way) <= now(limits.angleSpeedLimit) &&
               way.magnitude() <= now(limits.disLimit) &&
               XVector2::Angle(mOwner->Forward2D, way) <= now(limits.angleFaceLimit);
    }
    /// His shoulder is at work already.
    bool isPushing() const {
        return !mOwner->isAttacking() && mOwner->isInShoveEvent() &&
               FreeMoveTypeMoudle::Instance().IsMoveStateByHash(mOwner->MotionCurStateHash(), MoveState::ForwardMove) &&
               XIntMath::Abs(mOwner->parameter(Player::pPush)) > XNumber::half;
    }
    void raiseArm(const Player& carrier) {
        const XNumber side =
            Math2D::Angle_Dir2Dir(carrier.pSpeedForward().xz(), mOwner->Position2D - carrier.Position2D);
        if (mOwner->rootAniCtrl)
            mOwner->rootAniCtrl->PlayBody(side < 0 ? AnimationHashs::Raisehand_Ready_Pull_R
                                                   : AnimationHashs::Raisehand_Ready_Pull_L);
        data().raiseHand = true;
    }
};

void XGoal_Run2Shove::onExcute() {
    const StopBallConfig& config = StopBallConfig::Singleton();
    Player& man = *mOwner;
    const XVector2 toBall = ball->positionAfter200ms.xz() - man.Position2D;
    const XNumber keep =
        XIntMath::Min(config.AfterBall_Distance_Min * man.scale(),
                      config.AfterBall_Distance_Mult * ball->curVelocity.magnitude() + config.AfterBall_Distance_Add);
    const XNumber most = man.property->manager_property.extension_Speed.dribbleSpeed_speedup;
    man.motionEntity.runWithBall = false;
    man.setTargetMoveSpeed(XIntMath::Max(0, XIntMath::Min(most, (toBall.magnitude() - keep) * 5)));
    man.setParameter(Player::pFrequency, 1);
    man.UpdateMoveSpeed(man.SpeedValue);
    const XNumber turn = Math2D::Angle_Dir2Dir(man.Forward2D, toBall);
    const bool isAhead = XIntMath::Abs(turn) < 10;
    if (isAhead) man.setForward(toBall.x0z().normalized());
    man.setParameter(Player::pMoveDirection, isAhead ? 0 : turn);
    man.setParameter(Player::pSideMove,
                     Math2D::Angle_Dir2Dir(man.Forward2D, ball->position2D() - man.Position2D) / 26.5_x);
    man.stateMachine->enterState(PlayerStateEnum::eRunSideMove);
}

/// A branch that no tree may reach.
struct XGoal_ShoveFailureRun final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        XLogger::LogErrorFormat("{0} runs after a shove that has failed", mOwner->ID);
        return eAccomplished;
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::ShouldRun2Shove, shouldRun2Shove},
    {XGoalTypeEnum::Run2Shove, goalClass<XGoal_Run2Shove>},
    {XGoalTypeEnum::ShoveFailureRun, goalClass<XGoal_ShoveFailureRun>},
    {XGoalTypeEnum::Run2ShovePoint, goalClass<XGoal_Run2ShovePoint>},
};

}  // namespace

extern const std::span<const GoalKind> shovingGoals = kinds;
