#pragma once
// What the goals below one head goal share: the decision that a check of their status has prepared, for the goal that
// carries it out and for its kick, some frames later. A head goal has the records that its goals need, see `TopGoal`.
//
// They begin anew whenever the head goal is chosen anew; what `Reset` keeps outlasts that.
#include "football/kicks.h"
#include "football/moves.h"
#include "match/player/kept_motion_records.h"
#include "match/touches/touch_results.h"

MATCH_POINTER(BlockData)

/// Gives a record its defaults again, but for some members.
template <class T, class... Kept> void resetAllBut(T& record, Kept T::*... kept) {
    T fresh;
    ((fresh.*kept = std::move(record.*kept)), ...);
    record = std::move(fresh);
}

/// A clearance that was found: kicked or headed.
struct ClearanceActionResult {
    bool canKick = false;
    int animationHash = 0;
    Area3DResult res;
    XNumber maxSpeed;
    bool isStunk = false;                              ///< an acrobatic one
    FIELDS(ClearanceActionResult, canKick, animationHash, res, maxSpeed, isStunk)
};

/// A shot that was found.
struct ShootActionResult {
    bool canShoot = false;
    bool isShootQuick = false;                         ///< it may begin without the command
    int animationHash = 0;
    Area3DResult res;
    XNumber angleParam;                                ///< degrees for the animation
    XVector2 kickDir;
    XNumber kickEnergy;                                ///< 0 to 1, corrected
    XVector2 inputDir;                                 ///< as the user aims
    XVector2 forward;                                  ///< his facing at the kick
    int dir = 0;                                       ///< the animation's direction, 1 to 8
    int strunkId = 0;                                  ///< the special move that the kick starts, or 0
    FIELDS(ShootActionResult,
        canShoot, isShootQuick, animationHash, res, angleParam, kickDir, kickEnergy, inputDir, forward, dir, strunkId)
    void Reset() {
        resetAllBut(*this, &ShootActionResult::inputDir, &ShootActionResult::forward, &ShootActionResult::dir);
    }
};

namespace GoalStateData {

struct Celebrate_Defence {
    bool isFirstPlay = true;
    int anim = 0;
    FIELDS(Celebrate_Defence, isFirstPlay, anim)
    void Reset() { *this = {}; }
};

struct Clearance {
    std::optional<ClearanceActionResult> result, headResult;   ///< with the foot, with the head
    XNumber maxSpeed;
    XVector3 kickDir;
    bool isPKWin = false;                              ///< he has won the duel for the header
    XVector3 excuteKickDir;                            ///< as it was started
    Area3DResult excuteA3dRes;
    FIELDS(Clearance, result, headResult, maxSpeed, kickDir, isPKWin, excuteKickDir, excuteA3dRes)
    void Reset() { resetAllBut(*this, &Clearance::excuteKickDir, &Clearance::excuteA3dRes); }
};

struct Crouching {
    int playState = 0;
    FIELDS(Crouching, playState)
    void Reset() { *this = {}; }
};

struct Dribble {
    bool mIsCurExpectGoal = false;                     ///< this is asked of him, so he plans ahead
    bool mistake = false;                              ///< the touch was drawn to fail
    bool afterBallSpeedUp = false, needDribbleStop = false;
    // The steps of his plan: whether the next one waits until this one has landed, `stepCount` when this one began,
    // and the match time at which it ends.
    bool mWaitFloor = false;
    int mExcutedStep = 0;
    XNumber mStepEndTime;
    int hoverMoveAnim = 0;
    XVector2 gestureSpeedRatio;                        ///< by how much a trick changes its speed: drawn from x to y
    FIELDS(Dribble,
        mIsCurExpectGoal, mistake, afterBallSpeedUp, needDribbleStop, mWaitFloor, mExcutedStep, mStepEndTime,
        hoverMoveAnim, gestureSpeedRatio)
    void Reset() { *this = {}; }
};

/// Moving without the ball. The free-move goals say what the members mean.
struct FreeMove {
    FreeMoveParam param;
    int transId = 0;
    bool isBlendAnim = false;
    XNumber breakTime = 1;
    bool isStopBigAngle = false, isTurn = false;
    XNumber stopAsIdleTime = 3, stopAsIdleTime_super = 3;
    XNumber angleBreak;
    bool mIsFirstEnter = false;
    XVector3 mInitDirection, mInitForward;
    int mWay2KeepZone = 0;
    KeepBallData pData;                                ///< the motion state reads it while it runs
    int arriveCount = 0, keepAwayCount = 0;
    XNumber relativeSpeed;
    XVector3 targetForward_bufferDis;                  ///< from where he would come to a stop, to his target
    std::optional<XVector3> forward_correct;
    XVector2 bufferPoint;
    XNumber targetSpeedMoveType;
    int moveStateArea = 0;
    const FreeMovesDataConfigItem* moveTypeConfig = nullptr;
    XNumber angleForwardToTarget, avoidPlayerSpeedRatioCorrectAngleLimit, avoidPlayerSpeedRatioCorrectA;
    bool arriveSlowState = false, freemoveAngleState = true, isCanRefreshData = true, isNeedBlockRelease = true;
    XNumber urgencySlowDownSpeed;
    XVector3 noSurePoint;
    FreeMoveSpeedType actionTargetMoveType{};
    const BlockData* blockCfg = nullptr;
    XNumber blockAngleParam;
    FIELDS(FreeMove,
        param, transId, isBlendAnim, breakTime, isStopBigAngle, isTurn, stopAsIdleTime, stopAsIdleTime_super,
        angleBreak, mIsFirstEnter, mInitDirection, mInitForward, mWay2KeepZone, pData, arriveCount, keepAwayCount,
        relativeSpeed, targetForward_bufferDis, forward_correct, bufferPoint, targetSpeedMoveType, moveStateArea,
        moveTypeConfig, angleForwardToTarget, avoidPlayerSpeedRatioCorrectAngleLimit, avoidPlayerSpeedRatioCorrectA,
        arriveSlowState, freemoveAngleState, isCanRefreshData, isNeedBlockRelease, urgencySlowDownSpeed, noSurePoint,
        actionTargetMoveType, blockCfg, blockAngleParam)
    void Reset() {
        param.Reset();
        resetAllBut(*this, &FreeMove::param, &FreeMove::transId, &FreeMove::isTurn, &FreeMove::angleBreak,
                    &FreeMove::keepAwayCount, &FreeMove::forward_correct, &FreeMove::targetSpeedMoveType,
                    &FreeMove::noSurePoint, &FreeMove::actionTargetMoveType);
    }
};

struct Intercept {
    XVector3 kickDir;
    int animHash = 0;
    XNumber kickSpeed;
    bool canStop = false;
    XVector3 destPt, startPos;
    FIELDS(Intercept, kickDir, animHash, kickSpeed, canStop, destPt, startPos)
    void Reset() { *this = {}; }
};

struct KeepBall {
    bool mIsFirstEnter = false;
    XVector3 mInitDirection, mInitForward;
    int mWay2KeepZone = 0;
    KeepBallData pData;                                ///< the motion state reads it while it runs
    FIELDS(KeepBall, mIsFirstEnter, mInitDirection, mInitForward, mWay2KeepZone, pData)
    void Reset() { *this = {}; }
};

/// The goalkeeper with the ball in his hands.
struct KeeperControl {
    std::optional<XVector3> mRealPos;                  ///< where the ball goes, once that is decided
    Player* mTargetPlayer = nullptr;                   ///< to whom
    Player* mKickTargetPlayer = nullptr;               ///< of the throw or kick under way
    XVector3 mTargetForward;                           ///< level, to that place
    bool mNeedRoatate = false;                         ///< he has to turn first
    bool mIsStanding = false;                          ///< he turns or stands
    XVector3 mNeedTargetPos, mKickTargetPos;
    XVector2 actionForward;                            ///< his facing when the action began
    XVector3 mTargetDirection;                         ///< in which he walks,
    int mNewAnimationHash = 0;                         ///< and how
    int mBigFootAnimationHash = 0;                     ///< the long kick, or the turn before it
    FIELDS(KeeperControl,
        mRealPos, mTargetPlayer, mKickTargetPlayer, mTargetForward, mNeedRoatate, mIsStanding, mNeedTargetPos,
        mKickTargetPos, actionForward, mTargetDirection, mNewAnimationHash, mBigFootAnimationHash)
    void Reset() { *this = {}; }
};

struct Linesman {
    bool isRaiseFlag = false;
    LinesmanRaiseFlagParam m_Param;
    LinesManParam linesmanParam;
    FIELDS(Linesman, isRaiseFlag, m_Param, linesmanParam)
    void Reset() { *this = {}; }
};

struct Pass {
    Player* passTarget = nullptr;
    XVector2 passPosition;
    XNumber passForce, distance;
    bool isPassHighHeadPKWin = false;                  ///< he has won the duel for the header
    bool shouldSaveBall = false;
    BiographyPointType biographyPointType = BiographyPointType::None;
    Area3DResult res;
    XNumber angleParam;
    const Area3DDataConfigItem* animConfig = nullptr;
    XVector2 actionForward, animDir, animForward;
    XNumber arriveSpeed;
    bool needInstepKick = false;                       ///< set pieces are kicked with the instep
    bool isCharging = false;                           ///< his foot began to swing while the button was down; a header: it was asked for
    FIELDS(Pass,
        passTarget, passPosition, passForce, distance, isPassHighHeadPKWin, shouldSaveBall, biographyPointType, res,
        angleParam, animConfig, actionForward, animDir, animForward, arriveSpeed, needInstepKick, isCharging)
    void Reset() {
        resetAllBut(*this, &Pass::passTarget, &Pass::passPosition, &Pass::animConfig, &Pass::actionForward,
                    &Pass::animDir, &Pass::needInstepKick);
    }

    // What the animation of a touch can give to a ball. These bring a velocity within its limits, and say whether they
    // had to; without a touch there are none.
    bool LimitKickBallVelocity(XVector3& velocity) const { return LimitKickBallVelocity1(animConfig, velocity); }
    static bool LimitKickBallVelocity1(const Area3DDataConfigItem* touch, XVector3& velocity);
    /// Its direction, too: the farther the pass goes, the less it may differ from `dir`.
    static bool LimitKickBallVelocityDir(XVector2 dir, const Area3DDataConfigItem* touch, XVector3& velocity,
                                         XNumber distance);
    /// Whether a point that needs this velocity is out of the question.
    static bool LimitKickBallVelocityForChoosePoint(const Area3DDataConfigItem* touch, XVector3 velocity);
};

struct Shoot {
    ShootActionResult result;
    XVector2 shootDirection;
    XNumber shootEnergy;                               ///< 0 to 1
    const Area3DDataConfigItem* animConfig = nullptr;
    bool needInstepKick = false;
    FIELDS(Shoot, result, shootDirection, shootEnergy, animConfig, needInstepKick)
    void Reset() {
        result.Reset();
        resetAllBut(*this, &Shoot::result, &Shoot::needInstepKick);
    }
};

struct Shove {
    bool mIsHanding = false;                           ///< his time for the run has begun
    bool couldBlock = false;                           ///< from his point he can get into the other one's way
    bool InStateRun2Shove = false, InStateStealBack = false, InStateStealClose = false;   ///< what he has chosen so far
    bool raiseHand = false;                            ///< his arm is up
    FIELDS(Shove, mIsHanding, couldBlock, InStateRun2Shove, InStateStealBack, InStateStealClose, raiseHand)
    void Reset() { *this = {}; }
};

struct Steal {
    StealActionResult result;
    XNumber speed;
    bool isMustBreak = false;
    XVector2 actionForward;
    FIELDS(Steal, result, speed, isMustBreak, actionForward)
    void Reset() { resetAllBut(*this, &Steal::speed); }
};

struct ThrowIn {
    XVector3 targetForward;
    Player* targetPlayer = nullptr;
    XNumber lastCheckGoalTime = -2, lastRandomAngle;
    XVector2 passPosition;
    FIELDS(ThrowIn, targetForward, targetPlayer, lastCheckGoalTime, lastRandomAngle, passPosition)
    void Reset() { *this = {}; }
};

}  // namespace GoalStateData
