#include "match/player/motion.h"

#include "config/tables/free_move.h"
#include "match/game_match.h"
#include "match/player/player.h"

void Motion::OnReset() {
    clearGroups<MotionFreeMove, MotionRun, MotionTarget, MotionDribble, MotionGetBall, MotionSetPiece, MotionContact,
                MotionDefence, MotionSupport>();
    ResetSpeed(XVector3::zero);
    setLastUsedDirection(XVector3::zero);
    moveTypeConfig = openingConfig;
    collisionInfo.reset();
}

void Motion::ResetSpeed(XVector3 velocity) {
    const XNumber speed = velocity.magnitude();
    clearGroups<MotionSpeed>();
    playerRealVelocity = playerRealVelocity_last = CurVelocity = velocity;
    realVelocity = realVelocityLast = realVelocityForAnim = recordVelocity = velocity.xz();
    realAddVelocityValue = lastAveSpeed = pLogicSpeedLast = CurSpeedValue = host->SpeedValue = speed;
    playerRealOffset = velocity * SyncSetting::interval;
}

void Motion::updateRecordVelocity() {
    const XVector2 place = host->position2D();
    realVelocityLast = std::exchange(realVelocity, SyncSetting::logic_fps * (place - host->renderPosition.xz()));
    realAddVelocityValue = SyncSetting::logic_fps * (realVelocity.magnitude() - realVelocityLast.magnitude());
    auto& [older, newer] = recordVelocityQueue;
    const int steps = recordVelocityCount;
    recordVelocity = steps == 0 ? realVelocity : (place - older) / (steps * SyncSetting::interval);
    if (steps == 2) older = newer;
    (steps == 0 ? older : newer) = place;
    recordVelocityCount = std::min(steps + 1, 2);
}

void Motion::ResetAttackStateChange(TeamCamp camp) {
    if (host->type != PlayerType::Player || host->camp != camp) return;
    idleAfterAdjustAngle = false;
    defenceActive = 0;
    stableState = StableState::StableIdle;
}

void Motion::ResetMatchStateChange() {
    idleAfterAdjustAngle = false;
    host->ResetMatchState();
}

void Motion::ResetAttackCorrectData(int id) {
    if (id != host->ID) return;
    attackCorrctData = {};
    CurrentSupplyType = SupplyPointCorrectType::OriginSupplyPoint;
}

void Motion::ResetTopGoalChange(int id) {
    if (id != host->ID) return;
    isInCanLeaveBall = isUseAdjustPoint = isInProtectedBallState = isInputCorrect = false;
    isAvoidDefenceControllerCorrect = false;
    defenceHelpLastPointType = 0;
    defendedType = DefenceType::None;
}

FrameCache& Motion::getFutureControllerCache(FuturePosType posType) {
    switch (posType) {
        case FuturePosType::Pass: return FutureControllerByPass;
        case FuturePosType::PassThroughRadicalness: return FutureControllerByThroughRadicalnes;
        case FuturePosType::PassThroughConservatism: return FutureControllerByThroughConservatism;
        default: return FutureControllerByBallBaseNoDelay;
    }
}

// ---- what depends on the match's clock and its men ----

static XNumber now(const Motion& motion) { return motion.host->match->realTimePassed; }

bool Motion::NeedSpike() const { return now(*this) < NeedSpikeTime; }

XNumber Motion::getStopAsIdleTime() const {
    if (!moveTypeConfig || XVector2::Distance(host->position2D(), pFreeMoveTempPoint.xz()) < moveTypeConfig->disIdle)
        return host->animation.length;
    return moveTypeConfig->stop_speed_reduce == 1 ? stopAsIdleTime_super : stopAsIdleTime;
}

bool Motion::pBeBlendPosOffsetThisTime() const { return pTimeBeBlendPosOffset == now(*this) - SyncSetting::interval; }
bool Motion::pBePhysicShoveThisTime() const { return pBePhysicShoveTime == now(*this) - SyncSetting::interval; }
bool Motion::pBePhysicShoveThisTimeLast() const { return pBePhysicShoveTime == now(*this) - SyncSetting::interval * 2; }

Player* Motion::AttackFutureController() const {
    return attackFutureController ? host->match->GetPlayer(attackFutureController) : nullptr;
}

void Motion::UpdateLeaveData() {
    isPlayEndRelaxAction = false;
    enterTime = now(*this);
    holdTime = XRandom::Range(1_x, 3_x);
    relaxTime = XRandom::Range(3_x, 6_x);
    leaveTime = 10;

    // He looks at somebody: at the first who is drawn, or else at the last in the list.
    const std::vector<Player*>& everybody = host->match->playerList;
    const XNumber rate = XNumber::hundred / (int(everybody.size()) - 2);
    for (Player* const other : everybody) {
        if (other == host) continue;
        playerInEye = other;
        if (XRandom::Success(rate)) break;
    }

    const XVector2 place = host->position2D();
    leavePos = place + playerRealVelocity.xz().normalized() * 10;
    finalTargetPoint = place + (XVector2(0, -32) - place).normalized() * 4;
    holdMoveSpeed = MoveSpeed(XRandom::Success(50));
    goBackSpeed = MoveSpeed(XRandom::Success(50));
}
