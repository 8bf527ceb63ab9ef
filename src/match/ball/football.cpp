#include "match/ball/football.h"

#include "config/settings/constants.h"
#include "core/log.h"
#include "game/match/game_match.h"
#include "match/ball/ball_predictor.h"

Football::Football()
    : radius(ConstConfig::Singleton().BallRadius), mBallPredictor(makeOwned<BallPredictor>()),
      mBallPredictor_last(makeOwned<BallPredictor>()), mBallPredictor_fake(makeOwned<BallPredictor>()) {}

bool Football::isKickedThisTime() const {
    return match->realTimePassed != 0 && lastKickParam.beKickedTime == match->realTimePassed;
}

bool Football::isKickedLastTime() const {
    return lastKickParam.beKickedTime == match->realTimePassed - SyncSetting::interval;
}

Player* Football::controlledPlayer() const { return match->authorityController; }
Player* Football::controlledPlayerPreviousNotNull() const { return match->authortyControllerPreviousNotNull; }

void Football::setLastKickPlayer(Player* kicker) {
    if (mLastKickPlayer && mLastKickPlayer != kicker) lastNotNowKickPlayer = mLastKickPlayer;
    lastLastKickPlayer = mLastKickPlayer;
    mLastKickPlayer = kicker;
}

void BallLastKickData::Reset(XVector3 pos) {
    *this = {};
    lastKickPos = pos;
}

XVector2 BallLastKickData::GetLastPlayerPos(const Player* player) const {
    for (const PlayerSpot& spot : playerData) if (spot.player == player) return spot.position;
    XLogger::LogError("取数据失败");
    return {};
}
