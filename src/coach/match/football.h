#pragma once
// The ball of a coach match. As in the other mode each kick gives it a whole path, and a frame only looks up where it
// is: see `match/ball/ball_predictor.h`. Times in questions are seconds from now.
#include "coach/fields.h"
#include "coach/match/afterimage.h"
#include "core/ordered_map.h"
#include "core/owned.h"
#include "football/kicks.h"
#include "match/ball/kick_records.h"

class BallPredictor;
struct BallOnPath;
struct BallRollConfig;
struct CGameMatch;
struct KickResult;
struct PredictEquation;

/// What was meant with the last kick.
struct CBallKickParam {
    int receiverID = 0;                                ///< 0: nobody
    XNumber time2ReachTargetPoint;
    XVector3 targetPoint;
    int rotate_type = 0;
    XNumber beKickedTime;                              ///< match time of the last kick that counts
    int beKickedLogicFrame4Editor = 0;
    XVector2 stopBallPoint;
    int receiverID4PassRcvRecord = 0;                  ///< whose touch would make it a pass that arrived
    CPlayer* defenceController = nullptr;              ///< whom both sides steered then
    CPlayer* attackController = nullptr;
    BiographyPointType biographyPointType{};
    FIELDS(CBallKickParam,
        receiverID, time2ReachTargetPoint, targetPoint, rotate_type, beKickedTime, beKickedLogicFrame4Editor,
        stopBallPoint, receiverID4PassRcvRecord, defenceController, attackController, biographyPointType)
};

/// How it was when somebody last kicked it.
struct CBallLastKickData {
    OrderedMap<int, XVector2> playerData;              ///< where everybody stood, by `ID`
    XVector3 lastKickPos, lastKickVelocity, beforeKickBallVelocity;
    bool lastKickTypeIsHeadKick = false;
    FIELDS(CBallLastKickData, lastKickPos, lastKickVelocity, beforeKickBallVelocity, lastKickTypeIsHeadKick)

    void CalcLastKickData(const CGameMatch& match, XVector3 velocity);
    void Reset(XVector3 place);
    XVector2 GetLastPlayerPos(const CPlayer& player) const;
};

/// Written at the start of the frame, late in it, and by each kick.
struct CBallState {
    XVector3 position, lastPosition, lastlastPosition;
    XVector3 curVelocity;
    XVector2 curVelDirectionH;
    bool IsHighBallNow = false;
    XNumber rotate_w;
    XVector2 mBasePosition;                            ///< where it will be played next
    XVector2 mSeenBasePosition, mLastBasePosition;     ///< the same as both sides see it in this frame, and in the last
    int kickedCount = 0;
    XVector2 kickPoint;
    XVector3 LastOutPosition;                          ///< where it last left the pitch
    CPlayer* mLastKickPlayer = nullptr;
    CPlayer* lastLastKickPlayer = nullptr;
    CPlayer* lastNotNowKickPlayer = nullptr;           ///< the last who is another one
    BallKickType mLastKickType = BallKickType::Reset, LastLastKickType = BallKickType::None,
                 lastLastLastKickType = BallKickType::Reset;
    XNumber timeLastKickChange, lastBeKickedTime, predictStartTime, predictStartTime_last;
    FIELDS(CBallState,
        position, lastPosition, lastlastPosition, curVelocity, curVelDirectionH, IsHighBallNow, rotate_w,
        mBasePosition, mSeenBasePosition, mLastBasePosition, kickedCount, kickPoint, LastOutPosition, mLastKickPlayer,
        lastLastKickPlayer, lastNotNowKickPlayer, mLastKickType, LastLastKickType, lastLastLastKickType,
        timeLastKickChange, lastBeKickedTime, predictStartTime, predictStartTime_last)
};

struct CFootball : CBallState {
    explicit CFootball(CGameMatch& match);

    CGameMatch& match;
    XNumber radius;
    CBallKickParam lastKickParam;
    CBallLastKickData lastKickData;
    CFootBallAfterimg ballAfterImg;
    Owned<BallPredictor> mBallPredictor, mBallPredictor_last;

    void reset(XVector3 place);                        ///< at rest there, and nobody has played it
    void resetPos(XVector3 place);
    void LogicUpdate();                                ///< early in the frame
    void onPredictUpdate(XNumber deltaTime);           ///< late in it

    XVector2 position2D() const { return position.xz(); }
    XVector2 GetBasePosition() const { return mBasePosition; }
    XVector2 GetLastBasePosition() const { return mLastBasePosition; }
    CPlayer* controlledPlayer() const;                 ///< who has it, and who had it before
    CPlayer* controlledPlayerPreviousNotNull() const;
    bool isKickedThisTime() const;
    bool isKickedLastTime() const;                     ///< in the last frame
    CPlayer* pLastKickPlayer() const { return mLastKickPlayer; }
    void setLastKickPlayer(CPlayer* kicker);
    BallKickType LastKickType() const { return mLastKickType; }
    bool CheckKickType(BallKickType type) const { return mLastKickType == type; }
    void setLastKickType(BallKickType type);           ///< the older ones move back
    void RefreshKickType();                            ///< by what the last kicker does
    void ResetKickCount() { if (kickedCount >= 1) ++kickedCount; }

    /// From a point, `deltaTime` after now and within the frame. Null: nobody kicks it, where it comes off a post.
    void Kick(CPlayer* kicker, XVector3 from, XVector3 velocity, XNumber deltaTime, bool addKickCount = true,
              bool refreshKickType = true, KickResult* result = nullptr, const BallRollConfig* roll = nullptr);
    void Kick(CPlayer* kicker, XVector3 velocity, bool addKickCount = true, bool refreshKickType = true,
              KickResult* result = nullptr, const BallRollConfig* roll = nullptr) {
        Kick(kicker, position, velocity, 0, addKickCount, refreshKickType, result, roll);
    }
    // What the kicker says right after it.
    CFootball& SetKickType(BallKickType type);
    CFootball& SetReceiverID(int id) { lastKickParam.receiverID = id; return *this; }
    CFootball& SetReceiverID4PassRcvRecord(int id) { lastKickParam.receiverID4PassRcvRecord = id; return *this; }
    CFootball& SetTargetPoint(XVector3 point);
    CFootball& SetTargetPointAndRotate(XVector3 point, int rotate) {
        lastKickParam.rotate_type = rotate;
        return SetTargetPoint(point);
    }
    CFootball& SetTime2ReachTargetPoint(XNumber time) { lastKickParam.time2ReachTargetPoint = time; return *this; }

    /// For trying kicks: until the second call they only change a path of their own, which questions then read.
    void enterPredictMode();
    void exitPredictMode();

    // ---- its path ----

    XVector3 GetPredictPos(XNumber time) const;
    XVector3 GetPredictPos_last(XNumber time) const;   ///< if the last kick had not been
    XVector3 GetPredictVelocity(XNumber time) const;
    XVector3 GetBallVelocity(XNumber time) const;
    const PredictEquation* GetPredictEquation(XNumber time) const;
    const PredictEquation* getEquation(XNumber time, int index) const;
    XNumber getEquationTime(XNumber time) const;
    bool IsHighBall(const PredictEquation* segment) const;
    XVector3 getPredictEndPos() const;
    XVector3 getPredictPosByX(XNumber x) const;
    XVector2 GetBouncePointByIndex(int index, XNumber& time_left) const;
    XNumber GetBallRunTimeByDistance(XNumber distance) const;
    XNumber getTime2BasePositionWithoutDelayTime() const;
    /// Where it will have slowed down to a speed, and in how many seconds.
    XVector3 GetBallPositionBySpeed(XNumber speed, XNumber& time) const;
    XVector3 GetBallPositionBySpeed(XNumber speed) const { XNumber time; return GetBallPositionBySpeed(speed, time); }
    /// The first point that somebody at `place` can reach, who starts with a speed.
    XVector2 GetSpeedPoint(XNumber speed, XVector2 place) const;

  private:
    BallOnPath onPath() const;
    XVector2 calculateBasePosition() const;
    void updateVelocity(XVector3 velocity);
    void noteKicker(CPlayer& kicker, XVector3 velocity, bool refreshKickType);

    Owned<BallPredictor> mTmpPredictor;
    bool mIsInPredictMode = false;
    XNumber mPredict_predictStartTime;
};
