// Kicks of the ball by nobody.
#include "config/settings/passing.h"
#include "core/log.h"
#include "game/match/game_match.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"

void Football::SetKickType(BallKickType type) {
    setLastKickType(type);
    calculateBasePositions();
}

// Replaces the ball's path and counts as a touch: the higher kickedCount is what GodGetBall
// notices at its next decision.
void Football::rebound(XVector3 from, XVector3 velocity, XNumber deltaTime) {
    stopFake();
    match->kickOffed = true;
    // The old path is saved before the predictor is overwritten.
    predictStartTime_last = predictStartTime;
    mBallPredictor_last->copyFrom(*mBallPredictor);
    if (deltaTime < 0 || deltaTime > SyncSetting::interval) {      // the old path goes on, yet it counts
        XLogger::LogErrorFormat("不允许的踢球参数  deltaTime:{0}", deltaTime);
    } else {
        if (deltaTime == 0) mBallPredictor->Reset(from);
        else mBallPredictor->reset_delta(from, now() + deltaTime - predictStartTime);
        mBallPredictor->kick(velocity);
        predictStartTime = now() + deltaTime;
    }

    markLanding(deltaTime);
    lastBeKickedTime = now();
    for (Player* player : match->playerList) player->getBallActive = true;     // everybody may go for it
    // This needs the new path: curVelocity takes its speed, and the speed before the touch goes
    // into lastKickData.
    lastKickData.beforeKickBallVelocity = std::exchange(curVelocity, GetPredictVelocity(deltaTime));
    updateForecast();
    calculateBasePositions();
    IsHighBallNow = IsHighBall(GetPredictEquation(0));
    match->KickReset();

    ++kickedCount;
    kickPoint = position2D();
    lastKickParam.beKickedTime = now();
    lastKickParam.beKickedLogicFrame4Editor = match->FrameIndex;
    lastKickParam.defenceController = match->GetDefenceTeam()->controllPlayer;
    lastKickParam.attackController = match->GetAttackTeam()->controllPlayer;
    kickPointAfterSix = positionAfter200ms.xz();
    // Positions remembered by speed belong to the old path.
    cachedBallPositionsBySpeed.clear();
}

/// A high flight to somewhere on the pitch.
void Football::markLanding(XNumber deltaTime) {
    // On this return showLandTarget keeps its value; the later ones leave it false.
    if (!needHandLandTarget) return;
    showLandTarget = false;
    const PredictEquation* const flight = GetPredictEquation(deltaTime);
    if (!flight || flight->roll()) return;
    const PassBallConfig& config = PassBallConfig::Singleton();
    const XVector3 landing = flight->GetPosition(flight->duration), highest = flight->GetHighestPosition();
    // The highest point must be high enough and far enough from the ball over the ground, so short
    // hops and low flights show no target.
    if (highest.y < config.showFallingTargetMinHeight ||
        XVector3::DistanceXZ(position, highest) < config.showFallingTargetMinHorizontalDis ||
        match->groundData->IsOut(landing.xz(), 2)) return;
    showLandTarget = true;
    landTargetPos.x = landing.x;
    landTargetPos.z = landing.z;
}
