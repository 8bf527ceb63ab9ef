// How he runs in this frame: the kind of run, the direction of his legs, and how fast.
#include "config/settings/defending.h"
#include "config/settings/running.h"
#include "config/settings/switches.h"
#include "match/ball/football.h"
#include "match/decisions/defenders.h"
#include "match/game_match.h"
#include "match/goals/free_moves.h"
#include "match/goals/goal_kinds.h"
#include "match/pitch/goal_door.h"
#include "match/player/motion_state.h"
#include "match/player/practice.h"
#include "match/player/users_man.h"
#include "match/running/free_move.h"
#include "match/running/run_speed.h"
#include "match/running/running.h"
#include "match/shove.h"
#include "match/team/match_team.h"
#include "match/trees.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using enum XGoalStatusEnum;
using enum MoveState;

namespace {

/// Facing the ball or his man, which way have his legs to go? `areas` lists ranges of G: 90 degrees for straight at it,
/// 0 past it, -90 for straight away. The range that he is in is a little wider for him.
MoveState GetNeedMoveState(Player& man, GoalStateData::FreeMove& data, XVector2 way) {
    const Motion& motion = man.motionEntity;
    const XVector2 place = man.position2D(), toPoint = motion.pFreeMoveTempPoint.xz() - place;
    const XVector2 look = man.roundData.accordPoint, toLook = look - place;
    if (!motion.isFollowBall && motion.moveState != Idle && toPoint.magnitude() <= XNumber::half &&
        XVector2::Angle(toPoint, motion.playerRealVelocity.xz()) < 15 &&
        InCollection(man.Goal(), HeadGoalType::StoringForce) && XVector2::Angle(man.Forward2D, toLook) < 120)
        return motion.moveState;
    if (motion.isFollowBall && XVector2::Distance(place, man.ball->GetVerticalPos(place, false)) > 1)
        return ForwardMove;

    // A user's man takes the last steps under a high ball with his eyes on it: with his back to it he could not head it.
    const bool isUnderBall = man.IsManualControll() && motion.moveType == MoveType::RunInTime && man.ball->IsHighBallNow && toPoint.magnitude() < 1;
    const auto* const jog = isUnderBall ? FreeMoveTypeMoudle::Instance().GetConfigByMoveType(MoveType::Mid) : nullptr;
    const auto& areas = (jog ? jog : data.moveTypeConfig)->listArea;
    if (areas.empty()) return ForwardMove;
    const XNumber turn = Math2D::Angle_Dir2Dir(toLook, way), size = XIntMath::Abs(turn);
    const bool isLeft = turn <= 0;
    size_t chosen = 0;
    if (size >= 175) {
        chosen = areas.size() - 1;
    } else if (size > 5) {
        const XVector2 foot = place + XVector2::Project(toLook, way);
        const XNumber angle = Math2D::Angle_Dir2Dir(foot - look, place - look), past = isLeft ? -angle : angle;
        if (size_t(data.moveStateArea) >= areas.size()) data.moveStateArea = 0;
        const auto& known = areas[size_t(data.moveStateArea)];
        if (past < known.out_angle2 || past > known.out_angle1) {
            const auto next = std::ranges::find_if(
                areas, [&](const auto& area) { return area.in_angle2 <= past && past <= area.in_angle1; });
            if (next == areas.end()) return ForwardMove;
            data.moveStateArea = int(next - areas.begin());
        }
        chosen = size_t(data.moveStateArea);
    }

    const MoveState state = MoveState(areas[chosen].moveType), before = motion.moveStateNeedLast;
    if (state == ForwardMove || state == BackMove) return state;
    const bool wasLeft = before == LeftHoverMove || before == CrossLeft || before == CrossBackLeft;
    const bool goesLeft = isLeft || (turn <= 10 && wasLeft);
    switch (state) {
        case LeftHoverMove: case RightHoverMove: return goesLeft ? LeftHoverMove : RightHoverMove;
        case CrossLeft: case CrossRight: return goesLeft ? CrossLeft : CrossRight;
        case CrossBackLeft: case CrossBackRight: return goesLeft ? CrossBackLeft : CrossBackRight;
        default: return ForwardMove;
    }
}

/// While he stands he follows the ball with his eyes before he turns to it.
bool isLazy(const Player& man) {
    if (man.type != PlayerType::Player) return false;
    if (man.motionEntity.moveTypeConfig->isTransIdle != 2) return true;
    const XVector2 forward = man.Forward2D;
    if (!man.motionEntity.IsLazyFaceBall)
        return XVector2::Angle(forward, man.roundData.ballPos.xz() - man.position2D()) < 5;
    const XVector2 toBall =
        man.ball->GetPredictPos(FreeMoveConfig::Singleton().PredictBallTime).xz() - man.position2D();
    const XVector2 ahead = man.team->GetAttackDir();
    const XNumber limit = XIntMath::Interpolation(XVector2::Dot(man.ball->GetAverageVector2(), ahead), -1, 2, 60, 120);
    return XVector2::Angle(forward, toBall) <= limit &&
           Math2D::Angle_Dir2Dir(ahead, forward) * Math2D::Angle_Dir2Dir(forward, toBall) > 0;
}

/// Far from his own goal nobody storms past an attacker who walks.
XNumber limitBeforeAttacker(const Player& man, XNumber speed) {
    using enum XGoalHeadTypeEnum;
    const FreeMoveConfig& c = FreeMoveConfig::Singleton();
    const XGoalHeadTypeEnum goal = man.Goal();
    const bool goesForHim = goal == Top_ManualDefenceClassic || goal == Top_ManualSteal || goal == Top_Goto_Steal;
    const MatchShoveComponent* const duel = man.match->comShove.get();
    if (!goesForHim || (duel && duel->mPusher)) return speed;
    const Player* const attacker = man.oppTeam->GetControllPlayer();
    if (!attacker ||
        XVector2::Distance(man.ball->position2D(), man.team->OwnDoor->getCenter()) <= c.disDefencerDoor2Controller ||
        XVector2::Distance(man.position2D(), attacker->position2D()) >= c.disDefencer2Controller)
        return speed;
    const XNumber his = attacker->motionEntity.CurVelocity.magnitude();
    if (his >= c.defenceOppSpeedLerpMax) return speed;
    return std::min(speed, XIntMath::Interpolation(his, c.defenceOppSpeedMax, c.defenceOppSpeedLerpMax,
                                                   c.defencerSpeedLimit, c.defencerSpeedLerpLimit));
}

struct XGoal_FreeMoveDataDeal final : XGoal_FreeMoveBase {
    void onEnter() override {}
    void onSaveInput() override { XBaseActionGoal::onSaveInput(); }
    bool onCouldExcute_AnyOne(int) override { return false; }

    XGoalStatusEnum onCheckGoalStatus() override {
        Player& man = *mOwner;
        Motion& m = motion();
        GoalStateData::FreeMove& d = data();
        if (!d.isCanRefreshData) return eAccomplished;
        chooseRun();
        updateRoundData(man);
        d.moveTypeConfig = m.moveTypeConfig;
        d.param.Reset();
        PreDataDeal();

        m.pFreeMoveSlowRate = setMoveSlowRate2ProtectSelf(man, 1, d.targetSpeedMoveType, m.pFreeMoveTempPoint);
        m.slowDownTargetSpeed = d.targetSpeedMoveType * m.pFreeMoveSlowRate;
        m.slowDownType = UpdateSlowDownState(man, m.slowDownTargetSpeed);
        XNumber speed = m.slowDownTargetSpeed;
        if (awaitsUser(man)) speed = std::max(speed, m.recordVelocity.magnitude());
        if (IsNeedKeepDis(man)) speed = std::min(speed, m.vecApproach.magnitude());
        if (man.type == PlayerType::Player) speed = limitBeforeAttacker(man, speed);
        if (man.ball && XVector2::Distance(m.pFreeMoveTempPoint.xz(), man.ball->position2D()) < 1)
            speed = std::min(speed, fastestTurnToBall(man));
        man.setTargetMoveSpeed(std::min(std::exchange(m.targetSpeedLimit, XNumber::MaxValue), speed));
        return man.stateMachine->pInterruptType != ActionInterruptType::Must && IsProtect() ? eUnaccomplished
                                                                                            : eAccomplished;
    }

    void chooseRun() {
        Motion& m = motion();
        const FreeMoveTypeMoudle& tables = FreeMoveTypeMoudle::Instance();
        if (mOwner->match->GetPracticeType() != PracticePropertyType::RunSpeed) {
            if (!awaitsUser(*mOwner)) updateMoveType(*mOwner);
            if (!mOwner->canSpeedUp) {                 // he is out of breath
                if (const auto* const slower = tables.GetNextConfigByMoveType(m.moveType, ChangeMoveType::Down))
                    m.moveType = MoveType(slower->id);
                m.RLC = ChangeMoveType::Down;
            }
        }
        m.moveTypeLast = m.moveType;
        const FreeMovesDataConfigItem* const row = tables.GetConfigByMoveType(m.moveType);
        m.moveTypeConfig = row ? row : m.openingConfig;    // a kind of run that the data don't have
    }

    void PreDataDeal() {
        Player& man = *mOwner;
        Motion& m = motion();
        GoalStateData::FreeMove& d = data();
        const XVector2 point = m.pFreeMoveTempPoint.xz(), velocity = m.playerRealVelocity.xz();
        d.urgencySlowDownSpeed = d.moveTypeConfig->GetSpeedSlowDown(m.moveState);
        d.targetForward_bufferDis = GetParamTargetDir(m.moveStateTransAction, man, m.pFreeMoveTempPoint, false);
        const XVector2 way = d.targetForward_bufferDis.xz();
        d.bufferPoint = point - way;
        d.angleBreak = XVector2::Angle(m.pLastUsedDirection.xz(), point - m.executeBufferPoint);
        const bool stands = m.playerRealVelocity == XVector3::zero || d.targetForward_bufferDis == XVector3::zero;
        m.angleVelocityToTarget = stands ? 0 : Math2D::Angle_Dir2Dir(velocity, way);
        m.absAngleVelocityToTarget = XIntMath::Abs(m.angleVelocityToTarget);
        d.angleForwardToTarget = Math2D::Angle_Dir2Dir(man.Forward2D, way);
        m.moveStateNeedLast = m.moveStateNeed;
        m.moveStateNeed = GetNeedMoveState(man, d, way);
        const PracticeData_RunSpeed* const measured = man.measuredRun();
        d.targetSpeedMoveType =
            measured ? measured->targetSpeed : GetTargetSpeedByMoveState(man, m.moveStateNeed, *d.moveTypeConfig);
        m.IsLazyFaceBall = isLazy(man);
    }

    /// A run that has just begun goes on for a moment.
    bool IsProtect() {
        const bool isPlainIdle = mOwner->isInActionGoal(XGoalTypeEnum::FreeMoveIdle) &&
                                 !FuncSwitchConfig::Singleton().UseFreemoveProtectTime;
        const bool canStepOver = mOwner->MotionIsLoop() && motion().feetStatus != FeetStatus::Neither;
        return !canStepOver && !isPlainIdle && IsInFreeMoveProtectTime(*data().moveTypeConfig);
    }

    bool IsInFreeMoveProtectTime(const FreeMovesDataConfigItem& row) {
        const Execution& execution = mOwner->executionCom;
        if (mOwner->stateMachine->pInterruptType == ActionInterruptType::Must ||
            execution.expectGoalType != execution.currentGoalType)
            return false;
        XNumber& next = motion().pFreeMoveNextShutActionTime;
        next = std::min(next, motion().pFreeMoveLastShutActionTime + row.protect_time);
        if (mOwner->match->realTimePassed >= next) return false;
        switch (execution.mCurrentActionGoalType) {
            using enum XGoalTypeEnum;
            case FreeMoveTransMoves: case FreeMoveTurnAndRun: case FreeMoveMulti: return true;
            case FreeMoveIdle: return FuncSwitchConfig::Singleton().UseFreemoveProtectTime;
            default: return false;
        }
    }
};

}  // namespace

static constexpr GoalKind kinds[] = {{XGoalTypeEnum::FreeMoveDataDeal, goalClass<XGoal_FreeMoveDataDeal>}};
extern const std::span<const GoalKind> freeMovePlanGoals = kinds;
