// A footballer's part in a logic frame.
//
// Early in it he measures how he has moved. When teams, input and trees have decided, he chooses a goal, and that a
// motion. Late in the frame the motion driver carries him on.
#include "animation/avatar.h"
#include "config/settings/running.h"
#include "config/settings/support_runs.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/goals/goal_manager.h"
#include "match/goals/reflexes.h"
#include "match/input/input_commands.h"
#include "match/player/motion_state.h"
#include "match/player/property.h"
#include "match/player/statistics.h"
#include "match/rules/momentum.h"
#include "match/running/free_move.h"
#include "match/running/running.h"
#include "match/team/match_team.h"

// ---- how he has moved ----

void Player::KinematicsLogicUpdate() {
    readInterrupt();
    RefreshFootInfo();
    stateMachine->updateInterruptType();
    CalcPlayerVelocity();
    if (motionEntity.pStableTime > 0) motionEntity.pStableTime -= SyncSetting::interval;
    if (ball->isKickedLastTime()) motionEntity.lastFrameIsCanStopBall = false;
}

/// Whether the animation's table says who may break it off. Steps of a plan end when the next one begins.
void Player::readInterrupt() {
    if (!rootAniCtrl) return;
    const XNumber soon = match->realTimePassed + SyncSetting::interval;
    const Motion& motion = motionEntity;
    int plannedSteps = -1;
    if (!motion.pPlanRunList.empty() && soon > motion.pPlanRunList.front().StartTime) plannedSteps = int(motion.pPlanRunList.size());
    else if (motion.pPlanStepEndTime != 0 && soon > motion.pPlanStepEndTime) plannedSteps = 0;
    rootAniCtrl->updateInterruptType(usedFoot, plannedSteps);
    readAnimation();
}

void Player::RefreshFootInfo() {
    if (!rootAniCtrl) return;
    Motion& motion = motionEntity;
    const FeetStatus now = rootAniCtrl->getFeetStaus(stateMachine->playerState->getFeetHeightThrehold());
    const bool isOnOne = now == FeetStatus::Left || now == FeetStatus::Right;
    if (isOnOne && now != motion.feetStatus && motion.feetStatus != FeetStatus::Both) ++motion.stepCount;
    motion.feetStatus = motion.pRunFeetStatus = now;
}

void Player::CalcPlayerVelocity() {
    Motion& motion = motionEntity;
    motion.playerRealOffset = Position3D - motion.playerLastPosition;
    motion.playerRealVelocity_last = std::exchange(motion.playerRealVelocity, motion.recordVelocity.x0z());
    motion.playerRealAddSpeed = motion.playerRealVelocity - motion.playerRealVelocity_last;
    motion.CurVelocity = motion.playerRealOffset * SyncSetting::logic_fps;
    motion.CurSpeedValue = motion.CurVelocity.magnitude();
    SpeedValue = calSpeedValue();
    motion.moveState = calMoveState();
    GetCorrectMoveState(*this, motion.moveState);
}

/// In a run the pace of his legs counts, not where he got: others may have held him up.
XNumber Player::calSpeedValue() const {
    if (animation.hash == AnimationHashs::SBN_AdjustAngleJump || animation.hash == AnimationHashs::SBN_AdjustAngleStand) return 0;
    if ((animation.loops && IsFreeMoveLoopAction(animation.hash)) || isInActionGoal(XGoalTypeEnum::FreeMoveMulti))
        return parameter(pMoveSpeed) * parameter(pFrequency) * Scale;
    return motionEntity.playerRealVelocity.magnitude();
}

MoveState Player::calMoveState() const {
    const FreeMoveConfig& config = FreeMoveConfig::Singleton();
    const XNumber idle = config.FreeMoveIdleSpeed;
    if (SpeedValue <= idle && !IsFreeMoveLoopAction(animation.hash)) return MoveState::Idle;
    if (SpeedValue <= idle - XNumber::half) return MoveState::Idle;
    if (!IsInFakeTrans() && animation.loops) {
        const MoveState shown = FreeMoveTypeMoudle::Instance().GetMoveStateByHash(animation.hash);
        if (shown > MoveState::Idle) return shown;
    }
    const Motion& motion = motionEntity;
    const bool changes = stateMachine->playerState->pStateId() == PlayerStateEnum::eFreeMoveTransMoves;
    if (stateMachine->pInterruptType == ActionInterruptType::Must && changes && motion.trans_action.isValid &&
        motion.trans_action.faultAngle == 0) return MoveState(motion.trans_action.aim_moveState);
    const XVector2 way = config.moveStateUseActionVel ? motion.realVelocityForAnim : motion.playerRealVelocity.xz();
    return GetFreeMoveStateByAngle(Forward2D, way, SpeedValue);
}

// ---- what he does ----

void Player::LogicUpdate() {
    property->LogicUpdate();
    slowDownNearBall();
    measurePractice();
    UpdateAfterBallDir();
    updatePhysical();
    motionEntity.isGKUrgency = motionEntity.isFollowBall = false;
    if (type == PlayerType::Player) {
        updateKeeperUrgency();
        const XVector2 ahead = team->GetAttackDir(Position2D).normalized();
        updateMomentum(motionEntity.defenceActive, motionEntity.stableState,
                       XVector2::Dot(motionEntity.recordVelocity, ahead), 18, 18);
    }
    UpdateWaitPlayer();
    UpdateShownSpmove();
    const XGoalHeadTypeEnum goal = chooseHeadGoal();
    pXGoalManager->onLogicUpdate(goal);
    handleSafeFoot();
    handleLookAtTarget();
    setPosition(Position3D.ignoreY());
    updateCharging();
    positionAfter166ms = GetPredictPosition(SyncSetting::ms166);
    positionAfter200ms = GetPredictPosition(SyncSetting::ms200);
    positionAfter333ms = GetPredictPosition(SyncSetting::ms333);
    positionAfter400ms = GetPredictPosition(SyncSetting::ms400);
    isFreeLocation = false;
    if (type == PlayerType::Player) updateStatistics(*this);
}

/// The last steps to a pass that comes to him: with a buff he brakes harder.
void Player::slowDownNearBall() {
    const Player* const kicker = ball->pLastKickPlayer();
    const bool isNear =
        Goal() == XGoalHeadTypeEnum::Top_GetBall && kicker && kicker->camp == camp && !ball->controlledPlayer() &&
        XVector2::Distance(Position2D, motionEntity.pMoveTargetPoint.xz()) < FreeMoveConfig::Singleton().getBallSpeedBreakDis;
    XBufferManager& buffs = property->manager_buffer;
    const bool has = buffs.CheckBuffer(BuffId::StopBallBreakSpeed);
    if (isNear && !has) buffs.AddBuffer(BuffId::StopBallBreakSpeed);
    if (!isNear && has) buffs.RemoveBuffer(BuffId::StopBallBreakSpeed);
}

XGoalHeadTypeEnum Player::chooseHeadGoal() {
    if (type == PlayerType::LinesMan) return XGoalHeadTypeEnum::Top_Linesman;
    if (type == PlayerType::RefereeMan) return XGoalHeadTypeEnum::Top_RefereeMan;
    if (motionEntity.needComboAnimation) return executionCom.expectGoalType;
    if (const auto reflex = handleReflexes(*this)) return *reflex;
    CheckGoalPositionBeTaken();
    const bool isSteered = team->GetControllPlayer() == this;
    return isSteered ? executionCom.inputGoalType : executionCom.secondaryGoalType.value_or(executionCom.inputGoalType);
}

// ---- what his tree decides ----

void Player::SetGoalByAI(XGoalHeadTypeEnum goalType, std::optional<XVector2> targetPosition) {
    Execution& execution = executionCom;
    if (execution.mainGoalValid) execution.secondaryGoalType = goalType;
    else execution.inputGoalType = goalType;
    execution.mainGoalValid = true;
    motionEntity.needDirection = targetPosition ? (targetPosition->x0z() - Position3D).normalized() : XVector3::zero;
    pInputInfo.setInputWorldDirection(XVector3::zero);
    const SupplyPositionConflict& conflicts = SupplyPositionConflict::Singleton();
    if (const auto* const rule = _isAttaking ? conflicts.FindAttackConfig(goalType) : conflicts.FindDefenceConfig(goalType)) {
        execution.conflictPositionPriority = rule->priority;
        execution.conflictPositionRange = rule->range;
    }
}

void Player::SetEnergyChargingaTime(XNumber time, XNumber lifeTime) {
    Execution& execution = executionCom;
    execution.energyChargingTime = std::min(time, match->charges->fullTime());
    execution.passEnergyChargingTime = 0;
    execution.energyChargingLifeTime = lifeTime;
    execution.energyChargingEnable = execution.energyChargingTime > 0;
    pInputInfo.setEnergy(0);
    pInputInfo.setIsCharging(execution.energyChargingEnable);
}

void Player::updateCharging() {
    Execution& execution = executionCom;
    if (execution.energyChargingType == EnergyChargingType::None) return;
    if (execution.passEnergyChargingTime < execution.energyChargingTime && execution.energyChargingEnable) {
        execution.passEnergyChargingTime += SyncSetting::interval;
        pInputInfo.setIsCharging(true);
        pInputInfo.setEnergy(execution.passEnergyChargingTime / match->charges->fullTime());
    } else if (execution.energyChargingLifeTime > 0) {
        pInputInfo.setIsCharging(false);
        execution.energyChargingLifeTime -= SyncSetting::interval;
    }
    if (execution.energyChargingLifeTime <= 0) pInputInfo.clearAll();
}
