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
#include "core/owned.h"
#include "football/sides.h"
#include "match/ball/afterimage.h"
#include "match/ball/kick_records.h"

class BallPredictor;
class GoalDoor;
struct GameMatch;
struct PredictEquation;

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
    Player* lastPassstealTargetPalyer = nullptr;       ///< to whom a tackler means to play it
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
    XNumber lastBeKickedTime, timeLastKickChange;      ///< match time of the last kick of all, and of the last new kicker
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

/// Where its path will have slowed down to a speed.
struct BallSpeedPositionData {
    XNumber speed;
    XVector3 position;
    XNumber lifeTime, startTime;                       ///< seconds until then, from this match time on
    FIELDS(BallSpeedPositionData, speed, position, lifeTime, startTime)

    XNumber GetLiftTime(XNumber now) const { return lifeTime - (now - startTime); }   ///< seconds from now
};

/// When its paths begin, by match time.
struct BallPathsKept {
    XNumber predictStartTime, predictStartTime_last;
    XNumber predictStartTime_fake;                     ///< 0: nobody feints
    std::vector<BallSpeedPositionData> cachedBallPositionsBySpeed;   ///< answers that hold for this path
    FIELDS(BallPathsKept, predictStartTime, predictStartTime_last, predictStartTime_fake, cachedBallPositionsBySpeed)
};

struct BallRollConfig;
struct KickResult;

/// What belongs to a kick beside its velocity.
struct KickWish {
    KickResult* result = nullptr;                      ///< how a solved shot or pass flies. WRITTEN to, see `KickResult`
    bool addKickCount = true;                          ///< it counts as a touch
    bool refreshKickType = true;                       ///< its kind follows from what the kicker does
    const BallRollConfig* roll = nullptr;              ///< how it slows down on the grass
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

    void reset(XVector3 startPos);                     ///< at rest there, and nobody has played it
    void resetPos(XVector3 startPos);                  ///< at rest there

    // ---- a frame ----

    void UpdateBounceGuard();                          ///< first of all: a pass that bounces turns to where it is safe
    void LogicUpdate(XNumber deltaTime);               ///< then: where it is by now, and where it will be
    void onPredictUpdate(XNumber deltaTime);           ///< when everybody has decided: a frame ahead

    // ---- now ----

    XVector2 position2D() const { return position.xz(); }
    bool isKickedThisTime() const;                     ///< by a kick that counts; never at match time 0
    bool isKickedLastTime() const;
    bool resetThisTime() const;                        ///< a steered footballer carries it
    Player* controlledPlayer() const;                  ///< who has it
    Player* controlledPlayerPreviousNotNull() const;

    // ---- playing it ----

    /// It flies anew from a point, in `deltaTime` seconds, within the coming frame. Nobody kicks it where it comes off a
    /// post or a net. DRAWS: who meets whom at the ball, and which opponents take the kick in at once.
    void Kick(Player* kicker, XVector3 from, XVector3 velocity, XNumber deltaTime, const KickWish& wish = {});
    void Kick(Player* kicker, XVector3 velocity, const KickWish& wish = {}) { Kick(kicker, position, velocity, 0, wish); }
    // What the kicker declares right after it.
    Football& SetKickType(BallKickType type);
    Football& SetReceiverID(int id) { lastKickParam.receiverID = id; return *this; }
    Football& SetTargetPoint(XVector3 point);
    Football& SetTargetPointAndRotate(XVector3 point, int rotate) {
        lastKickParam.rotate_type = rotate;
        return SetTargetPoint(point);
    }
    Football& SetTime2ReachTargetPoint(XNumber time) { lastKickParam.time2ReachTargetPoint = time; return *this; }
    void ShowBallFallingTarget(XVector3 pos);
    void HideBallFallingTarget() { showLandTarget = false; }

    /// He only pretends. Others go after a ball that flies like this, until it is kicked.
    void fakeKick(Player& kicker, XVector3 from, XVector3 velocity, XNumber deltaTime);
    void stopFake();
    /// Two who touch it almost at once poke at it: the better tackler decides where it goes. DRAWS then. Other velocities
    /// stay as they are.
    XVector3 ShortTimeKickBallCorrect(const Player* player, XVector3 velocity, XNumber deltaTime, bool isLimitGetBall);
    /// Bends its way by so much within `cheatTime` seconds of its path, so that it stays before a foot.
    void cheatKick(XNumber cheatTime, XVector3 deltaForward);
    bool couldCheatOffset() const;                     ///< once for each kick
    void cheatOffset(XVector3 offset, XNumber time);   ///< the same from now on, to meet a foot

    /// For trying kicks. Until the second call they only change a path of their own, which all questions then read.
    void enterPredictMode();
    void exitPredictMode();

    // ---- its last kick ----

    Player* pLastKickPlayer() const { return mLastKickPlayer; }
    void setLastKickPlayer(Player* kicker);
    BallKickType LastKickType() const { return mLastKickType; }
    void setLastKickType(BallKickType type);           ///< the older ones move back
    void ResetKickCount() { if (kickedCount >= 1) ++kickedCount; }   ///< its path may be bent to meet a foot again
    bool CheckKickType(BallKickType type) const { return mLastKickType == type; }
    bool isPassKickBall() const { return mLastKickType == BallKickType::Pass; }
    bool isPassThroughKickBall() const {
        return mLastKickType == BallKickType::PassThrough || mLastKickType == BallKickType::PassThroughHigh;
    }
    bool lastKickIsPass() const {                      ///< of any kind
        return mLastKickType == BallKickType::Kickoff ||
               (mLastKickType >= BallKickType::Pass && mLastKickType <= BallKickType::PassThroughHigh);
    }
    bool LastIsHeadShoot() const { return mLastKickType == BallKickType::Shoot && lastKickData.lastKickTypeIsHeadKick; }
    bool IsPassThroughTarget(int id) const { return isPassThroughKickBall() && id == lastKickParam.receiverID; }

    // ---- its path. Times are seconds from now ----

    XVector3 GetPredictPos(XNumber time) const;
    XVector3 GetPredictPos_last(XNumber time) const;   ///< if the last kick had not been
    XVector3 GetPredictPos_fake(XNumber time) const;   ///< if a feint is not seen through
    XVector3 GetVelocityFakeNor() const;               ///< the direction in which it seems to go
    XVector3 GetPredictVelocity(XNumber time) const;
    XVector3 GetBallVelocity(XNumber time) const;      ///< over one frame
    const PredictEquation* GetPredictEquation(XNumber time) const;   ///< the segment of then; null without a path
    const PredictEquation* getEquation(XNumber time, int index) const;   ///< `index` segments later
    XNumber getEquationTime(XNumber time) const;       ///< on the path's own clock
    bool IsHighBall(const PredictEquation* segment) const;
    bool IsArcBall() const;                            ///< it flies a bow
    XNumber GetCurrentKickMaxY() const;
    XVector3 getPredictEndPos() const;
    XVector3 getPredictPosByX(XNumber x) const;
    int GetAirCount(XNumber time) const;
    /// The nearest point of its way, with `ignorePrevious` only of that before it. REMEMBERS, as `BallPredictor` does.
    XVector2 GetVerticalPos(XVector2 pos, bool ignorePrevious);

    // ---- searches along it. A place or speed that it never reaches gives the end ----

    XNumber GetBallRunTimeByDistance(XNumber distance) const;
    XVector3 GetBallPredictPosByDistance(XNumber distance, XNumber& time) const;
    /// Where it is so far from the middle of the pitch along its length. It must go outwards.
    XVector3 GetBallPredictPosByBottomLine(XNumber bottomLine, XNumber& time) const;
    XVector3 GetBallPositionBySpeed(XNumber speed, XNumber& time) const;
    XNumber GetBallRunTimeBySpeed(XNumber speed) const;
    /// The same. REMEMBERS its answers, which later ones take over when they may.
    BallSpeedPositionData GetBallSpeedPositionDataBySpeed(XNumber speed, bool isUseCacheValue);
    XVector3 GetBallPositionBySpeed(XNumber speed, bool isUseCacheValue) {
        return GetBallSpeedPositionDataBySpeed(speed, isUseCacheValue).position;
    }
    XVector3 GetBallPositionAndTimeBySpeed(XNumber speed, XNumber& time);
    /// Where a runner who starts at speed `v0` can reach it first. REMEMBERS.
    XVector2 GetSpeedPoint(XNumber v0, XVector2 playerPos);
    XVector2 GetBouncePointByIndex(int index, XNumber& time_left) const;
    std::optional<XVector2> GetRayLineCrossPoint(XVector2 point, XVector2 dir) const;
    std::optional<XVector2> GetLineSegmentCrossPoint(XVector2 startPoint, XVector2 endPoint) const;
    bool willIntoDoor(const GoalDoor& door, XNumber expandDis) const;   ///< into a goal that is wider by so much
    bool IsShootInDoor(const GoalDoor& door) const;    ///< it goes in, or narrowly past a post
    XNumber getTime2BasePosition() const { return timeTo(mBasePosition); }
    XNumber getTime2BasePositionWithoutDelayTime() const { return timeTo(mBasePositionWithoutDelayTime); }

    // ---- how settled it is ----

    void UpdateAverageVector();                        ///< called TWICE a frame
    void ResetAverageVector();
    XVector2 GetAverageVector2() const;                ///< its way, smoothed
    void UpdateActivation();
    void ResetActivation();
    void UpdateStayTime(XNumber deltaTime);
    XNumber GetStayTimeByTeamPosition(TeamPosition half) const {
        return half == passiveStayAreaTeamPosition ? passiveStayTime : 0;
    }
    bool isStable() const { return stableType != StableType::unstable; }
    bool isStableSlow() const { return stableSlowType != StableType::unstable; }

    // ---- where it will be played ----

    XVector2 GetBasePosition() const { return mBasePosition; }
    XVector2 GetBasePositionWithoutDelayTime() const { return mBasePositionWithoutDelayTime; }
    XVector2 GetBasePositionPre() const { return mBasePositionPre; }
    XVector2 GetLastBasePosition() const { return mLastBasePosition; }
    XVector2 GetLastBasePositionWithoutDelayTime() const { return mLaseBasePositionWithoutDelayTime; }

  private:
    struct {                                           // what `enterPredictMode` has put aside
        bool isOn = false;
        Owned<BallPredictor> path;
        XNumber startTime, startTime_fake;
        Player* faker = nullptr;
    } tried;

    XNumber now() const;                               ///< match time
    XNumber restOfPath() const;                        ///< seconds until it rests
    XNumber timeTo(XVector2 place) const;
    int activationAfter(int score, int calming) const;
    void calculateBasePositions();
    void updateForecast();
    bool changePath(XVector3 from, XVector3 velocity, XNumber deltaTime, XNumber scale, const KickWish& wish);
    void noteKicker(Player& kicker, XVector3 velocity, bool refreshKickType);
    void noteCountedKick();
    void markLanding(XNumber deltaTime);
    void RefreshKickType();
    void UpdatePlayerGetBallActive(const Player* kicker);
    void countReception(Player& kicker) const;
    XVector2 calculateBasePositionPre();
    XVector2 calculateBasePositionWithoutDelayTime();
    XVector2 nextTouchOnPath();
    void UpdateRotateW(XNumber deltaTime);
    void slowDownForReceiver();
};
