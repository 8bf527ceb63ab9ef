/*
 * Keeps the ball's own records between kicks: who played it last and how, its state at rest, a
 * smoothed track of its place, and how settled it is. A reset puts the place, forecasts, path and
 * averages on one point. After that, repeated updates feed the averages, the smoothed direction
 * helps to score the calm, and the score decides the stable types. `match` must be set before a
 * reset or any question about time or control.
 */
#include "match/ball/football.h"

#include "config/settings/constants.h"
#include "core/keep_room.h"
#include "core/log.h"
#include "match/ball/ball_predictor.h"
#include "match/game_match.h"
#include "match/team/match_team.h"

static constexpr size_t averagesOfAverages = 20;

Football::Football()
    : radius(ConstConfig::Singleton().BallRadius), mBallPredictor(makeOwned<BallPredictor>()),
      mBallPredictor_last(makeOwned<BallPredictor>()), mBallPredictor_fake(makeOwned<BallPredictor>()) {
    tried.path = makeOwned<BallPredictor>();
    keepRoom(300, thermodynamicIdListFirst, thermodynamicIdListSecond);
    keepRoom(22, lastKickData.playerData);
    keepRoom(averagesOfAverages, positionListA, positionListB, cachedBallPositionsBySpeed);
}

bool Football::isKickedThisTime() const {
    return match->realTimePassed != 0 && lastKickParam.beKickedTime == match->realTimePassed;
}

bool Football::isKickedLastTime() const {
    return lastKickParam.beKickedTime == match->realTimePassed - SyncSetting::interval;
}

Player* Football::controlledPlayer() const { return match->authorityController; }
Player* Football::controlledPlayerPreviousNotNull() const { return match->authortyControllerPreviousNotNull; }

// Two kicks by one player leave `lastNotNowKickPlayer` alone. After A, B, B the last is B, the one
// before is B and the last other one is A. The old kicker has to be read before he is overwritten.
void Football::setLastKickPlayer(Player* kicker) {
    if (mLastKickPlayer && mLastKickPlayer != kicker) lastNotNowKickPlayer = mLastKickPlayer;
    lastLastKickPlayer = mLastKickPlayer;
    mLastKickPlayer = kicker;
}

void Football::setLastKickType(BallKickType type) {
    lastLastLastKickType = std::exchange(LastLastKickType, std::exchange(mLastKickType, type));
}

// ---- at rest ----

void Football::resetPos(XVector3 startPos) {
    // A lower start is lifted until the ball lies on the grass, since `position` is its centre.
    startPos.y = XIntMath::Max(startPos.y, radius);
    mBallPredictor->ResetPosition(startPos);
    position = lastPosition = lastlastPosition = startPos;
    positionAfter100ms = positionAfter166ms = positionAfter200ms = positionAfter333ms = startPos;
    // Remembered answers hold for one path only, and this one is new.
    cachedBallPositionsBySpeed.clear();
}

void Football::reset(XVector3 startPos) {
    // Has to come first, because the base positions and the averages below are read from
    // `position`.
    resetPos(startPos);
    curVelocity = {};
    curVelDirectionH = {};
    rotate_w = 0;
    mBasePosition = mLastBasePosition = position2D();
    mBasePositionWithoutDelayTime = mLaseBasePositionWithoutDelayTime = position2D();
    clearGroups<BallHistory>();
    predictStartTime = predictStartTime_fake = predictStartTime_last = 0;
    mBallPredictor_fake->Reset(startPos);
    mBallPredictor_last->Reset(startPos);
    lastKickParam = {};
    lastKickData.Reset(startPos);
    match->lastPassPlayer = nullptr;
    ballAfterImg.reset(*match, mBasePositionWithoutDelayTime);
    ResetAverageVector();
}

// ---- how settled it is ----

void Football::ResetAverageVector() { positionListA = positionListB = {position2D()}; }

/// Each level is the mean of the level above it, now and before, and a level more comes with each update.
void Football::UpdateAverageVector() {
    auto &before = positionListA, &now = positionListB;
    if (now.empty()) return;
    before[0] = std::exchange(now[0], position2D());
    for (size_t level = 1; level < averagesOfAverages; ++level) {
        const XVector2 mean = (before[level - 1] + now[level - 1]) / 2;
        // `now` grows first and `before` follows an update later, so `now` is never the shorter.
        // From 0, places 8 and 16 give `now` {16, 12, 8} and `before` {8, 4}.
        if (level >= now.size()) return now.push_back(mean);
        if (level >= before.size()) before.push_back(now[level]);
        before[level] = std::exchange(now[level], mean);
    }
}

XVector2 Football::GetAverageVector2() const {
    if (positionListA.empty()) return {};
    // Taken from `positionListA`, which may be one level shorter, so the index is valid in both
    // lists.
    const size_t deepest = positionListA.size() - 1;
    return (positionListB[deepest] - positionListA[deepest]) * 30;
}

/// 0 for a ball at somebody's feet, 200 for one that rolls freely, 100 when it has just changed its way.
int Football::activationAfter(int score, int calming) const {
    if (match->GameStateType() != MatchStateEnum::eRunning) return 0;
    const XNumber speed = curVelocity.magnitude();
    const XVector2 way = GetAverageVector2();
    if (kickDirectionWriteTime + SyncSetting::interval == match->realTimePassed &&
        (way.magnitude() == 0 || XVector2::Angle(way, kickDirection.xz()) > 75))
        return 100;
    // A free or moving ball enters at 100 at once, then needs ten updates above speed 3 to reach
    // 200.
    if (!match->authorityController || speed > 0.06_x) return std::clamp(score + (speed > 3 ? 10 : -7), 100, 200);
    // A held, slow ball falls from 100 to 0 in 7 updates with a calming of 15, in 34 with 3.
    return std::clamp(score - calming, 0, 100);
}

void Football::UpdateActivation() {
    const auto update = [&](int& score, StableType& type, int calming) {
        score = activationAfter(score, calming);
        // A settled type outlasts small changes: 200 falling to 193 is still motion, and only
        // exactly 100 ends it.
        if (type != StableType::unstable) { if (score == 100) type = StableType::unstable; }
        else if (score == 200) type = StableType::motion;
        else if (score == 0) type = StableType::statical;
    };
    update(activation, stableType, 15);
    update(activationSlow, stableSlowType, 3);
}

void Football::ResetActivation() {
    activation = 0;
    stableType = stableSlowType = StableType::statical;
}

void Football::UpdateStayTime(XNumber deltaTime) {
    // On the halfway line itself both the half and the clock stay as they were.
    if (position.x == 0) return;
    passiveStayAreaTeamPosition = position.x < 0 ? TeamPosition::Left : TeamPosition::Right;
    if (!mLastKickPlayer) return;
    const bool isOwnHalf = mLastKickPlayer->team->position == passiveStayAreaTeamPosition;
    // Starts again from 0 once the ball is in the other half or an opponent was the last to kick
    // it.
    passiveStayTime = isOwnHalf ? passiveStayTime + deltaTime : 0;
}

void BallLastKickData::Reset(XVector3 pos) {
    std::vector<PlayerSpot> spots = std::move(playerData);         // keeps its memory
    *this = {};
    playerData = std::move(spots);
    playerData.clear();
    lastKickPos = pos;
}

// A player without an entry, as everybody is after `Reset`, gets a logged error and a default
// vector.
XVector2 BallLastKickData::GetLastPlayerPos(const Player* player) const {
    for (const PlayerSpot& spot : playerData) if (spot.player == player) return spot.position;
    XLogger::LogError("取数据失败");
    return {};
}
