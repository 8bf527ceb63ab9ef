#include "match/player/motion.h"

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

void Motion::UpdateDefenceActive(XNumber towardsGoal, XNumber add, XNumber sub) {
    XNumber& a = defenceActive;
    const auto rise = [&](XNumber to) { a = std::min(a + add, to); };
    const auto fall = [&](XNumber to) { a = std::max(a - sub, to); };
    if (towardsGoal > 5) rise(120);
    else if (towardsGoal >= 2) stableState == StableState::StableQuickForword ? fall(100) : rise(100);
    else if (towardsGoal <= -2) fall(-100);
    else stableState == StableState::StableBack ? rise(0) : fall(0);
    UpdateDefenceStable();
}

void Motion::UpdateDefenceStable() {
    using enum StableState;
    const XNumber a = defenceActive;
    // He leaves a state at another momentum than he came into it, so that it does not flicker.
    switch (stableState) {
        case StableIdle: stableState = a >= 30 ? NoStableForward : a <= -30 ? NoStableBack : StableIdle; break;
        case StableBack: stableState = a >= -70 ? NoStableBack : StableBack; break;
        case StableQuickForword: stableState = a <= 100 ? StableNormalForword : StableQuickForword; break;
        case StableNormalForword:
            stableState = a <= 70 ? NoStableForward : a >= 120 ? StableQuickForword : StableNormalForword;
            break;
        case NoStableForward:
            stableState = a <= 0 ? StableIdle : a >= 100 ? StableNormalForword : NoStableForward;
            break;
        case NoStableBack: stableState = a >= 0 ? StableIdle : a <= -100 ? StableBack : NoStableBack; break;
    }
}
