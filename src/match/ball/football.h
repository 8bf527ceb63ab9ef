#pragma once
// The ball of a match.
//
// No force moves it step by step: each kick gives it a whole new path, and every frame it only looks up where it is by
// now. So all questions about its future are cheap and exact.
//
// Times in questions are seconds from now. `position` is the ball now until the frame's prediction step, afterwards it
// is the ball a frame ahead. Five points say where it will be played next, and are distinct on purpose:
//   mBasePositionPre               where it can be met soonest
//   mBasePositionWithoutDelayTime  where somebody who is on his way will meet it, else the same
//   mBasePosition                  the same as footballers notice it, after the moment of a kick
//   checkPoint                     against which the possession arbiter judges whether it has gone past
//   lastKickParam.targetPoint      where it was meant to go
#include "football/sides.h"
#include "match/ball/afterimage.h"
#include "match/ball/kick_records.h"
#include "match/owned.h"

class BallPredictor;
struct GameMatch;

/// Where it is. Written at the start of the frame, in the prediction step late in it, and by each kick.
struct BallPlaceKept {
    XVector3 position, lastPosition, lastlastPosition; ///< of its centre: now, and one and two prediction steps ago
    XVector3 curVelocity;                              ///< over the coming frame
    XVector2 curVelDirectionH;                         ///< along the ground, of length 1; zero for a ball at rest
    XVector3 positionAfter100ms, positionAfter166ms, positionAfter200ms, positionAfter333ms;
    bool IsHighBallNow = false;                        ///< it flies over heads
    XNumber rotate_w;                                  ///< by how much it rolls in this frame
    XVector2 mBasePositionPre, mBasePositionWithoutDelayTime, mBasePosition;   // see above
    XVector2 mLastBasePosition, mLaseBasePositionWithoutDelayTime;   ///< two of them a frame ago
    XVector2 checkPoint;
    FIELDS(BallPlaceKept,
        position, lastPosition, lastlastPosition, curVelocity, curVelDirectionH, positionAfter100ms, positionAfter166ms,
        positionAfter200ms, positionAfter333ms, IsHighBallNow, rotate_w, mBasePositionPre,
        mBasePositionWithoutDelayTime, mBasePosition, mLastBasePosition, mLaseBasePositionWithoutDelayTime, checkPoint)
};

/// Who played it, and how. Written by each kick.
struct BallHistory {
    Player* mLastKickPlayer = nullptr;                 ///< see `pLastKickPlayer`
    Player* lastLastKickPlayer = nullptr;              ///< the kick before; it may be the same one
    Player* lastNotNowKickPlayer = nullptr;            ///< the last who is another one
    Player* teamAlastKicker = nullptr;
    Player* teamBlastKicker = nullptr;
    BallKickType mLastKickType = BallKickType::Reset;  ///< see `SetKickType`
    BallKickType LastLastKickType = BallKickType::None, lastLastLastKickType = BallKickType::Reset;
    Player* lastFaker = nullptr;                       ///< whose feint sends others after `mBallPredictor_fake`
    Player* superSuitGetBallPlayer = nullptr;          ///< who gets it, of both sides. The possession arbiter says so
    Player* lastPassstealTargetPalyer = nullptr;
    int lastStopBallId = 0;                            ///< who stopped it last,
    XNumber lastStopBallTime;                          ///< and when
    XNumber kickTimeShortCorrect;                      ///< when two touched it almost at once
    bool isBounceGuard = false;                        ///< a bounce turned it towards the receiver in this frame
    XNumber time_stopball_slowdown = -1;               ///< when a pass was slowed down; once until the next restart
    bool showLandTarget = false;                       ///< the place where it will land is marked
    FIELDS(BallHistory,
        mLastKickPlayer, lastLastKickPlayer, lastNotNowKickPlayer, teamAlastKicker, teamBlastKicker, mLastKickType,
        LastLastKickType, lastLastLastKickType, lastFaker, superSuitGetBallPlayer, lastPassstealTargetPalyer,
        lastStopBallId, lastStopBallTime, kickTimeShortCorrect, isBounceGuard, time_stopball_slowdown, showLandTarget)
};

struct BallHistoryKept {
    int kickedCount = 0;                               ///< kicks that count
    int lastCheatOffsetKickCount = 0;                  ///< the last one whose path was bent to meet a foot
    XNumber lastBeKickedTime, timeLastKickChange;      ///< match time of the last kick, and of the last new kicker
    XVector2 kickPoint, kickPointAfterSix;             ///< where it was kicked, and where that brought it in 200 ms
    XVector3 kickDirection;                            ///< in which a dribbler means to play it
    XNumber kickDirectionWriteTime;
    XVector3 landTargetPos{0, XNumber(0, 20), 0};
    XVector3 LastOutPosition;                          ///< where it last left the pitch
    XNumber timeInNoDefenceArea;                       ///< counted by a tree
    FIELDS(BallHistoryKept,
        kickedCount, lastCheatOffsetKickCount, lastBeKickedTime, timeLastKickChange, kickPoint, kickPointAfterSix,
        kickDirection, kickDirectionWriteTime, landTargetPos, LastOutPosition, timeInNoDefenceArea)
};

/// How settled it is. Written once a frame, after footballers have moved.
struct BallCalmKept {
    ENUM_INSIDE(StableType, unstable, statical, motion)

    int activation = 0, activationSlow = 0;            ///< 0 to 200, from still to rolling freely
    StableType stableType = StableType::unstable, stableSlowType = StableType::unstable;
    /// Averages of averages of its places, so that the last ones move smoothly: now, and before the last update.
    std::vector<XVector2> positionListB, positionListA;
    TeamPosition passiveStayAreaTeamPosition{};        ///< the half in which it is,
    XNumber passiveStayTime;                           ///< and how long, if that is its last kicker's own
    std::vector<int> thermodynamicIdListFirst, thermodynamicIdListSecond;   ///< its cells of the pitch, each second
    FIELDS(BallCalmKept,
        activation, activationSlow, stableType, stableSlowType, positionListB, positionListA,
        passiveStayAreaTeamPosition, passiveStayTime, thermodynamicIdListFirst, thermodynamicIdListSecond)
};

/// When its paths begin, by match time.
struct BallPathsKept {
    XNumber predictStartTime, predictStartTime_last;
    XNumber predictStartTime_fake;                     ///< 0: nobody feints
    FIELDS(BallPathsKept, predictStartTime, predictStartTime_last, predictStartTime_fake)
};

struct Football : Grouped<BallPlaceKept, BallHistory, BallHistoryKept, BallCalmKept, BallPathsKept> {
    enum class KickBallStyle { Normal, Reset };        ///< `Reset`: somebody carries it

    Football();
    Football(const Football&) = delete;

    GameMatch* match = nullptr;
    XNumber radius;
    BallLastKickData lastKickData;
    BallKickParam lastKickParam;
    FootBallAfterimg ballAfterImg;
    KickBallStyle kickStyle = KickBallStyle::Normal;   ///< of the next kick
    bool needHandLandTarget = true;                    ///< kicks mark the place where it will land
    Owned<BallPredictor> mBallPredictor;               ///< its path
    Owned<BallPredictor> mBallPredictor_last;          ///< what its path was before the last kick
    Owned<BallPredictor> mBallPredictor_fake;          ///< what it would be if the feint were true

    // ---- now ----

    XVector2 position2D() const { return position.xz(); }
    bool isKickedThisTime() const;                     ///< by a kick that counts; never at match time 0
    bool isKickedLastTime() const;
    Player* controlledPlayer() const;                  ///< who has it
    Player* controlledPlayerPreviousNotNull() const;

    // ---- its last kick ----

    Player* pLastKickPlayer() const { return mLastKickPlayer; }
    void setLastKickPlayer(Player* kicker);
    BallKickType LastKickType() const { return mLastKickType; }
    bool CheckKickType(BallKickType type) const { return mLastKickType == type; }
    bool isPassKickBall() const { return mLastKickType == BallKickType::Pass; }
    bool isPassThroughKickBall() const {
        return mLastKickType == BallKickType::PassThrough || mLastKickType == BallKickType::PassThroughHigh;
    }
    bool LastIsHeadShoot() const { return mLastKickType == BallKickType::Shoot && lastKickData.lastKickTypeIsHeadKick; }
    bool IsPassThroughTarget(int id) const { return isPassThroughKickBall() && id == lastKickParam.receiverID; }

    // ---- how settled it is ----

    bool isStable() const { return stableType != StableType::unstable; }
    bool isStableSlow() const { return stableSlowType != StableType::unstable; }

    // ---- where it will be played ----

    XVector2 GetBasePosition() const { return mBasePosition; }
    XVector2 GetBasePositionWithoutDelayTime() const { return mBasePositionWithoutDelayTime; }
    XVector2 GetBasePositionPre() const { return mBasePositionPre; }
    XVector2 GetLastBasePosition() const { return mLastBasePosition; }
    XVector2 GetLastBasePositionWithoutDelayTime() const { return mLaseBasePositionWithoutDelayTime; }
};
