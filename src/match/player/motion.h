#pragma once
// How a footballer moves: what he measured, where he is going, which run he is in, and what others do to his way.
//
// Five points are distinct. In the order in which one leads to the next:
//   pTargetPointAI          what the tree wants
//   pMoveTargetPoint        where his goal sends him
//   pFreeMoveTempPoint      where he runs in this frame, round others and along curves
//   pLastExcutePoint        where he ran when his present run began
//   pLockFreeMoveTargetPoint  replaces the first while his target is locked
#include "football/formation.h"
#include "football/goal_types.h"
#include "football/kicks.h"
#include "football/sides.h"
#include "match/player/records.h"

/// What he measured of himself. Written by the kinematics step, early in the frame, and by the motion driver and the
/// match's record of velocities, late in it; velocities in metres per second. `Motion::ResetSpeed` sets all of it.
struct MotionSpeed {
    std::array<XVector2, 2> recordVelocityQueue;       ///< his last two places, the older one first,
    int recordVelocityCount = 0;                       ///< and how many of them are known
    XVector2 recordVelocity;                           ///< over these
    XVector3 playerRealVelocity;                       ///< the same, level
    XVector3 playerRealVelocity_last;                  ///< a frame ago
    XVector3 playerRealAddSpeed;                       ///< the difference
    XVector3 playerRealOffset;                         ///< metres since the last frame
    XVector3 CurVelocity;                              ///< from that alone
    XNumber CurSpeedValue;                             ///< its length
    XVector2 realVelocity, realVelocityLast;           ///< between two pictures
    XNumber realAddVelocityValue;                      ///< how much faster he got, each second
    XVector2 realVelocityForAnim;                      ///< from the animation alone
    XNumber pLogicSpeedLast;                           ///< `Player::SpeedValue` a frame ago
    XNumber lastAveSpeed;                              ///< smoothed over some frames
    XNumber angleForwardSpeed;                         ///< degrees that he turned in this frame
    FIELDS(MotionSpeed,
        recordVelocityQueue, recordVelocityCount, recordVelocity, playerRealVelocity, playerRealVelocity_last,
        playerRealAddSpeed, playerRealOffset, CurVelocity, CurSpeedValue, realVelocity, realVelocityLast,
        realAddVelocityValue, realVelocityForAnim, pLogicSpeedLast, lastAveSpeed, angleForwardSpeed)
};

/// The run and the transition that he is in. Written by the free-move goals and, `moveState`, by the kinematics step.
struct MotionFreeMove {
    MoveState moveState = MoveState::ForwardMove;      ///< how he runs now
    MoveState moveStateTransAction = MoveState::ForwardMove;   ///< the same, a transition counts as its aim
    MoveState moveStateNeed = MoveState::ForwardMove, moveStateNeedLast = MoveState::ForwardMove;   // for his way
    MoveState moveStateAction = MoveState::ForwardMove;   ///< how he ran when his present action began,
    MoveState moveStateActionNeed = MoveState::ForwardMove;   ///< and how he had to run then
    MoveState lastNeedMoveState = MoveState::ForwardMove;   ///< that was needed at the last stop
    TransMoveActionData trans_action;                  ///< the transition
    FreeMoveSpeedType targetSpeedTypeAction = FreeMoveSpeedType::Normal;   ///< of the speed that he wanted then
    XNumber targetSpeedLimit = XNumber::MaxValue;      ///< that his next target speed does not exceed; only that one
    SlowDownType slowDownType = SlowDownType::None;
    XNumber slowDownTargetSpeed;
    XNumber angleVelocityToTarget, absAngleVelocityToTarget;   ///< degrees from his velocity to his target
    XNumber angleVelocityRotate;                       ///< degrees that a stop turns him
    ForwardRotate lastForwardRotate = ForwardRotate::None;   ///< to which side
    XVector2 dirStartForward, dirStartTarget;          ///< his facing and his way when the stop began
    XVector2 executeBufferPoint;                       ///< his point when the last transition began
    XVector2 vecApproach;                              ///< with which he closes up to the one whose speed he matches
    bool shouldRunForPassPath = false;                 ///< he gets out of a pass's way
    FIELDS(MotionFreeMove,
        moveState, moveStateTransAction, moveStateNeed, moveStateNeedLast, moveStateAction, moveStateActionNeed,
        lastNeedMoveState, trans_action, targetSpeedTypeAction, targetSpeedLimit, slowDownType, slowDownTargetSpeed,
        angleVelocityToTarget, absAngleVelocityToTarget, angleVelocityRotate, lastForwardRotate, dirStartForward,
        dirStartTarget, executeBufferPoint, vecApproach, shouldRunForPassPath)
};

/// What a runner keeps in mind about his run. Written by the free-move goals, by tree actions and, when play slows down
/// around the ball, by the match.
struct MotionRun {
    MoveType moveType = MoveType::Opening, moveTypeLast = MoveType::Opening;   ///< the kind of run, a row of its table
    ChangeMoveType RLC = ChangeMoveType::Hold;         ///< the last change: to a faster or slower kind
    FreeMoveCategory moveCategory = FreeMoveCategory::None;   ///< that a tree asked for
    XNumber pFreeMoveLastShutActionTime, pFreeMoveNextShutActionTime;   ///< when a run was and may be broken off
    XNumber stopAsIdleTime, stopAsIdleTime_super;      ///< seconds after which a stop counts as standing
    XNumber interruptTime;                             ///< seconds after which his stop of the ball may be broken off
    XNumber breakTime = 1;                             ///< the part of a stop, 0 to 1, after which it has to end
    bool isStopBigAngle = false;                       ///< the stop turns him far
    bool isNoInputStopAction = false;                  ///< he stopped the ball while the stick was at rest
    bool curIsSecondChoiceAnim = false;                ///< the stop of the ball was no first choice
    bool isConditionInNeedStopArea = false, isConditionInNeedStopArea4 = false;   ///< a tree says: stop here
    int InertiaMovement = 0;                           ///< 1: a tree lets him run on to the target that he had
    std::optional<XNumber> InertiaMovementTime;        ///< since when
    int moveRandomRegion = 0;                          ///< hash of the region in which he strolls
    bool sprintAvoidBall = false, sprintAvoidController = false;   ///< he sprints round the ball, round its owner
    bool currentAvoidBallPos1 = false, currentAvoidControllerPos1 = false;   ///< on the first of two sides
    bool isInVagueRange = false;                       ///< near enough to his target
    bool IsLazyFaceBall = true;                        ///< he turns to the ball without hurry
    bool needComboAnimation = false;                   ///< a second animation follows; until then the next goal waits
    bool isPlayerWillBeOver = false;                   ///< a tree says: an opponent gets past him
    FIELDS(MotionRun,
        moveType, moveTypeLast, RLC, moveCategory, pFreeMoveLastShutActionTime, pFreeMoveNextShutActionTime,
        stopAsIdleTime, stopAsIdleTime_super, interruptTime, breakTime, isStopBigAngle, isNoInputStopAction,
        curIsSecondChoiceAnim, isConditionInNeedStopArea, isConditionInNeedStopArea4, InertiaMovement,
        InertiaMovementTime, moveRandomRegion, sprintAvoidBall, sprintAvoidController, currentAvoidBallPos1,
        currentAvoidControllerPos1, isInVagueRange, IsLazyFaceBall, needComboAnimation, isPlayerWillBeOver)
};

struct MotionRunKept {
    const FreeMovesDataConfigItem* moveTypeConfig = nullptr;   ///< the row of `moveType`
    const FreeMovesDataConfigItem* openingConfig = nullptr;   ///< the row with which every reset begins
    int action_id = 0;                                 ///< row of the last transition
    XNumber pFreeMoveSlowRate;                         ///< of his target speed that is left when he makes room
    FreeMoveSpeedExpect expectSpeedType{};
    FreeMoveCategoryTransType moveCategoryTrans{};     // a tree's wishes for his run
    FreeMoveCategorySpeedType moveCategorySpeed{};
    TensityType moveTensity{};
    bool useSuperTrans = false, useSuperStop = false;  ///< a tree allows the fastest turns and stops
    bool isNearerOnX = false, isNearerOnY = false;     ///< along which axis he came near enough
    XNumber giveWayTime;                               ///< match time at which he last stepped aside to greater z
    FIELDS(MotionRunKept,
        moveTypeConfig, openingConfig, action_id, pFreeMoveSlowRate, expectSpeedType, moveCategoryTrans,
        moveCategorySpeed, moveTensity, useSuperTrans, useSuperStop, isNearerOnX, isNearerOnY, giveWayTime)
};

/// Where he is going. Written by his goal and, for points and places a frame ago, by the motion driver as it ends.
struct MotionTarget {
    XVector3 pMoveTargetPoint, pMoveTargetPointLast;
    XVector3 pFreeMoveTempPoint, pFreeMoveTempPointLast;
    XVector3 pLastExcutePoint;
    XVector3 pTargetPointAI;
    XVector3 pLockFreeMoveTargetPoint;
    bool isLockTargetPoint = false;                    ///< cleared at the end of every frame
    bool isLockTargetPointLast = false;                ///< as it was before that was last decided
    XGoalHeadTypeEnum pLockFreeMoveGoal = XGoalHeadTypeEnum::Top_None;   ///< that he had when it was locked
    XVector3 targetForward;                            ///< the facing that he wants; zero for none
    XVector3 needDirection;                            ///< the direction that input or a tree asked for
    XVector2 calculateMovePosition;                    ///< worked out by defenders, set pieces, the run to the ball
    std::optional<XVector2> newbieInitPosition;        ///< where the tutorial wants him
    bool isArriveLine = false;                         ///< he stands at the ball's way; set every frame
    XVector3 playerLastPosition;                       ///< a frame ago
    XVector2 lastForword2D;                            ///< his facing a frame ago
    FIELDS(MotionTarget,
        pMoveTargetPoint, pMoveTargetPointLast, pFreeMoveTempPoint, pFreeMoveTempPointLast, pLastExcutePoint,
        pTargetPointAI, pLockFreeMoveTargetPoint, isLockTargetPoint, isLockTargetPointLast, pLockFreeMoveGoal,
        targetForward, needDirection, calculateMovePosition, newbieInitPosition, isArriveLine, playerLastPosition,
        lastForword2D)
};

struct MotionTargetKept {
    XVector3 pLastLastExcutePoint;                     ///< before `pLastExcutePoint`
    XVector3 pLastUsedDirection;                       ///< the stick, or his way in a free run, at its last change
    XVector3 pLastLastUseDirection;                    ///< before its last change
    FIELDS(MotionTargetKept, pLastLastExcutePoint, pLastUsedDirection, pLastLastUseDirection)
};

/// One step of a dribble that is planned ahead.
struct RunPlan {
    XNumber StartTime, DurationTime;                   ///< match time, seconds
    XVector3 TargetPos;
    bool WithBall = false;                             ///< he touches it in this step
    int StepTag = 0, StepAnim = 0;
    DribblePlanType PlanType = DribblePlanType::Normal;
    FIELDS(RunPlan, StartTime, DurationTime, TargetPos, WithBall, StepTag, StepAnim, PlanType)
};

/// Running with the ball at his feet. Written by the dribble goals and, for the feet, by the kinematics step.
struct MotionDribble {
    bool runWithBall = false;
    std::vector<RunPlan> pPlanRunList;                 ///< at most eight steps; the first is the next
    XNumber pPlanStepEndTime;                          ///< of the present step; 0 for none
    bool pPlanRunChanged = false;
    int pPlanRunBallKickCount = 0;                     ///< the ball's touches for which the plan holds
    bool pPlanRunSpeedUp = false;                      ///< it sprints
    FeetStatus feetStatus = FeetStatus::Both;          ///< which feet are on the ground
    FeetStatus pRunFeetStatus = FeetStatus::Both;      ///< with which foot a run begins
    int stepCount = 0;                                 ///< how often the foot on the ground changed
    XVector3 pDribbleTargetForward;                    ///< where the next touch should lead
    std::optional<XVector3> pDribbleForceForward;      ///< where it must lead
    int rotateDir = 3;                                 ///< to which side he turns right round: 1, 2, 3 for either
    XNumber dribbleNoMistakeTime;                      ///< match time at which it was last drawn whether a touch fails
    XNumber dribbleLimitTime;                          ///< match time until which his rating is not varied
    FakeData fakeData;
    XVector2 angle_execute_dir;                        ///< the ball's way when this touch began; if slow, his facing
    XVector2 forward_execute_kick;                     ///< his facing then
    // The way of his body during a touch, and his facing at its start.
    XVector2 pos_timeStart;
    std::optional<XVector2> pos_timeKick, pos_timeEnd, forward_timeStart;
    FIELDS(MotionDribble,
        runWithBall, pPlanRunList, pPlanStepEndTime, pPlanRunChanged, pPlanRunBallKickCount, pPlanRunSpeedUp,
        feetStatus, pRunFeetStatus, stepCount, pDribbleTargetForward, pDribbleForceForward, rotateDir,
        dribbleNoMistakeTime, dribbleLimitTime, fakeData, angle_execute_dir, forward_execute_kick, pos_timeStart,
        pos_timeKick, pos_timeEnd, forward_timeStart)
};

struct MotionDribbleKept {
    DribbleCfgType PPlanMoveCfgType{};                 ///< the table of touches for the plan
    DribblePlanType dribblePlanType{};
    FeetStatus pPlanUseFeet{};                         ///< his favoured foot when the plan was made
    bool useLowBDribble = false;                       ///< a tree asked for fewer touches
    XNumber dribbleLimitCould, dribbleLimitCouldTime;  ///< his rating as it was drawn, and until when it holds
    XNumber NeedSpikeTime;                             ///< match time until which he may stop the ball dead
    /// He judges touches by the way on which an opponent pretends to send the ball. Set around single questions; a
    /// goalkeeper who is fooled stays so until he looks for his next save.
    bool isCanSeeFakerBallLine = false;
    FIELDS(MotionDribbleKept,
        PPlanMoveCfgType, dribblePlanType, pPlanUseFeet, useLowBDribble, dribbleLimitCould, dribbleLimitCouldTime,
        NeedSpikeTime, isCanSeeFakerBallLine)
};

/// Going for the ball and taking it. Written by the search for the point where he meets it, and by the stop-ball goals.
struct MotionGetBall {
    XVector2 afterballTheoryPoint, commonRuntoPointTheoryPoint;   ///< where he would meet it, before corrections
    bool isInputCorrect = false;                       ///< the point already follows the stick
    bool isUseAdjustPoint = false;                     ///< it leaves room for a turn
    AdjustData adjustData;                             ///< that turn
    bool idleAfterAdjustAngle = false;                 ///< after it he waits for the ball
    // Match times until which he need not hurry to a rolling ball; the smallest number for none.
    XNumber timeUnhurriedA = XNumber::MinValue, timeUnhurriedB = XNumber::MinValue, timeUnhurriedC = XNumber::MinValue;
    std::optional<XNumber> BallKeepStableTime;         ///< since when the ball has been safe with him
    XNumber pArrivePassThroughTime;                    ///< seconds that the ball needs to the point where he meets it
    bool hasArrivePassThroughPoint = false;
    bool getPassThroughPositiveState = false;          ///< he goes to meet a through ball
    bool passThroughLeaveBall = false;                 ///< he lets it run
    bool isInCanLeaveBall = false;                     ///< he may let a pass run past him
    LeaveBallType leaveBallType = LeaveBallType::None;
    int stateReadyForward = 0;                         ///< on which side of him: -1, 0 or 1
    bool isFollowBall = false;                         ///< he walks along with the ball; cleared in each frame
    bool lastFrameIsCanStopBall = false;               ///< whether he could stop it a frame ago; false after a kick
    bool stopBallWithInput = false;                    ///< the stick says where he takes it
    StopBallSpeedType stopBallSpeedTypeLast = StopBallSpeedType::NormalSpeed;
    bool isInProtectedBallState = false, isInProtectedFollowBallState = false;   ///< his body shields it
    std::optional<XVector2> protectedStopBallPoint = XVector2();
    bool isChooseInterceptAction = false;
    PassActionResult stressPassResult;                 ///< the pass that he plays at once, under pressure
    AvoidBallData pAvoidBallData;
    FIELDS(MotionGetBall,
        afterballTheoryPoint, commonRuntoPointTheoryPoint, isInputCorrect, isUseAdjustPoint, adjustData,
        idleAfterAdjustAngle, timeUnhurriedA, timeUnhurriedB, timeUnhurriedC, BallKeepStableTime,
        pArrivePassThroughTime, hasArrivePassThroughPoint, getPassThroughPositiveState, passThroughLeaveBall,
        isInCanLeaveBall, leaveBallType, stateReadyForward, isFollowBall, lastFrameIsCanStopBall, stopBallWithInput,
        stopBallSpeedTypeLast, isInProtectedBallState, isInProtectedFollowBallState, protectedStopBallPoint,
        isChooseInterceptAction, stressPassResult, pAvoidBallData)
};

struct MotionGetBallKept {
    TarKickSpeedType StopBallTarSpeedType{};           ///< how fast the ball should leave his foot
    /// The last touch has said what should follow it, for one search: nothing before the first match time and, if it
    /// named any, only these animations until the second. Later they are preferred.
    bool hasStopBallFirstChoice = false;
    XNumber StopBallFirstChoiceTime_min, StopBallFirstChoiceTime_max;
    std::vector<int> StopBallFirstChoiceActionList;
    XNumber stopballVelOffsetFactor;
    FIELDS(MotionGetBallKept,
        StopBallTarSpeedType, hasStopBallFirstChoice, StopBallFirstChoiceTime_min, StopBallFirstChoiceTime_max,
        StopBallFirstChoiceActionList, stopballVelOffsetFactor)
};

/// Who had played the ball when he got hold of it, and how it came. It holds until the ball's count of kicks changes.
struct BallTaken {
    int kickedCount = -1;
    Player* kicker = nullptr;
    BallKickType kickType = BallKickType::Reset;
    XVector3 velocity;
    FIELDS(BallTaken, kickedCount, kicker, kickType, velocity)
};

/// His last touch, from the moment when he begins it. Written by whatever plays one.
struct MotionTouchKept {
    bool isHoldingBallThisTime = false;                ///< the animation carries the ball; cleared once it did
    int kickBallCount = 0;                             ///< `Football::kickedCount` then: equal until somebody plays it
    BallPathType kickBallPathType{};
    XVector3 kickBallPos;                              ///< where he meets the ball; (0, -1, 0) for none
    XVector3 kickBallFootOffset;                       ///< by which the foot is moved to the ball
    XVector3 kickMotionOffset;                         ///< by which the body was
    XNumber freeKickTouchTime;                         ///< seconds for which a free kick was charged,
    XNumber freeKickHorizontalRecord, freeKickVeritcalRecord;   ///< with the stick to the left or right, up or down
    std::vector<XVector2> cornerKickAttackPositions;   ///< where he may wait for a corner kick
    BallTaken ballTaken;
    FIELDS(MotionTouchKept,
        isHoldingBallThisTime, kickBallCount, kickBallPathType, kickBallPos, kickBallFootOffset, kickMotionOffset,
        freeKickTouchTime, freeKickHorizontalRecord, freeKickVeritcalRecord, cornerKickAttackPositions, ballTaken)
};

/// What he does at a set piece. Written by input and by the match states.
struct MotionSetPiece {
    bool isNeedAddCount = false;                       ///< he has only now got hold of the ball: a touch
    GoalKickType goalKickType = GoalKickType::Idle;
    CornerKickType cornerKickType = CornerKickType::Idle;
    FreeKickType freeKickType = FreeKickType::Idle;
    FIELDS(MotionSetPiece, isNeedAddCount, goalKickType, cornerKickType, freeKickType)
};

/// Other bodies. Written by the match: whom he meets or evades before he decides, who shoves him after he has moved.
/// Tackles and motion states write what they do themselves.
struct MotionContact {
    XNumber pStableTime;                               ///< seconds until he has found his feet again
    XNumber pNoCapsuleTime;                            ///< seconds for which the ball still passes through his body
    bool pUseCapsule = false;                          ///< his body may play the ball
    XNumber pBePhysicShoveTime;                        ///< match time of the last shove
    Player* pBePhysicShoveByWho = nullptr;
    XNumber pBodyPhysicShoveValue;                     ///< 1: the other one makes room; 0: he does
    bool isPhysicShoveStrong = false;                  ///< he pushes his opponent aside, as it was drawn
    bool isLastResultType = false;                     ///< it was drawn at the start of his stride, else in its middle
    XNumber pTimeBeBlendPosOffset;                     ///< match time at which the match last moved him
    bool isShovePointFar = false;                      ///< he shoves at the farther of two points
    bool stepBlockSuccess = false;                     ///< he stepped into an opponent's way
    bool isInStepBlockInDribble = false, isInFirstStepBlockInDribble = false;
    Player* loserInFirstContact = nullptr;             ///< of the two steered ones; kept by side A's
    Player* pAvoidPlayer = nullptr;                    ///< whom he sidesteps
    int MustAvoidJumpAnimation = 0;                    ///< 1: he has to jump over someone
    int pAvoidPushHash = -1;                           ///< with which he fends someone off; -1 for none
    Player* pAvoidPushPlayer = nullptr;
    XNumber pAvoidPushSpeed;
    AvoidPushStep pAvoidPushStep = AvoidPushStep::None;
    FIELDS(MotionContact,
        pStableTime, pNoCapsuleTime, pUseCapsule, pBePhysicShoveTime, pBePhysicShoveByWho, pBodyPhysicShoveValue,
        isPhysicShoveStrong, isLastResultType, pTimeBeBlendPosOffset, isShovePointFar, stepBlockSuccess,
        isInStepBlockInDribble, isInFirstStepBlockInDribble, loserInFirstContact, pAvoidPlayer, MustAvoidJumpAnimation,
        pAvoidPushHash, pAvoidPushPlayer, pAvoidPushSpeed, pAvoidPushStep)
};

struct MotionContactKept {
    CollisionInfo collisionInfo;                       ///< a reset only ends it
    BlockOutData blockOutData;
    int pAvoidJumpAnimation = -1;                      ///< the jump over someone; -1 for none
    bool isLeftPointIsFar = false;                     ///< of the two points for a shove
    XNumber timeShoveOther;                            ///< match time at which he last shoved someone
    XNumber Run2ShoveEndTime;                          ///< match time until which he goes on running up to shove
    int backDefenceKey = 0;                            ///< the opponent and his touch for which
    bool backDefenceRet = false;                       ///< this was drawn: he sees in his eyes where he plays it
    FIELDS(MotionContactKept,
        collisionInfo, blockOutData, pAvoidJumpAnimation, isLeftPointIsFar, timeShoveOther, Run2ShoveEndTime,
        backDefenceKey, backDefenceRet)
};

/// Defending. Written by the defenders' goals, by tree conditions and by his team's deployment.
struct MotionDefence {
    XNumber defenceActive;                             ///< momentum, from -100 (going back) to 120 (storming forward)
    StableState stableState = StableState::StableIdle; ///< what follows from it
    PointTypeData pointData;                           ///< where he marks an attacker without the ball
    XVector2 noControllerMatchPoint;                   ///< the point that his team gave him
    int noControllerMatchPointType = -1;               ///< -1 for none
    int keepDefenceNoneController = 0;                 ///< 1: he keeps his man from the frame before
    DefenceType defendedType = DefenceType::None;      ///< how he will be marked at the point that he chose
    SideAheadDefenceType sideAheadDefenceType = SideAheadDefenceType::None;
    XVector2 defence_target;                           ///< where he would defend, before corrections
    int defenceHelpLastPointType = 0;                  ///< which point he took as helper, 1 to 4; 0 for none
    int BothDefeneHelp = 0, BothDefenceBlock = 0;      ///< two of them double up
    bool isAvoidDefenceControllerCorrect = false;      ///< he keeps out of the steered defender's way
    bool isInDefenceCut = false;                       ///< he runs to cut the line to the goal
    bool isInDefenceRange = false;                     ///< he is about where he should defend
    bool isInDefenceEllipseRange = false;              ///< near enough to the attacker to use side steps
    bool isFpInAreaLast = false;                       ///< the helper's area held the point a frame ago
    bool isExistAttackerInMyDefenceArea = false;
    XNumber timeLooking, timeNotLooking;               ///< seconds for which he has looked at his man, or away
    bool isGKUrgency = false;                          ///< the goalkeeper must act now
    CatchType catchType = CatchType::None;             ///< how his save ends
    bool refereeShouldFarOrNearBall = false;           ///< the referee changes his distance to the ball
    FIELDS(MotionDefence,
        defenceActive, stableState, pointData, noControllerMatchPoint, noControllerMatchPointType,
        keepDefenceNoneController, defendedType, sideAheadDefenceType, defence_target, defenceHelpLastPointType,
        BothDefeneHelp, BothDefenceBlock, isAvoidDefenceControllerCorrect, isInDefenceCut, isInDefenceRange,
        isInDefenceEllipseRange, isFpInAreaLast, isExistAttackerInMyDefenceArea, timeLooking, timeNotLooking,
        isGKUrgency, catchType, refereeShouldFarOrNearBall)
};

struct MotionDefenceKept {
    DefenceType DefenceNoControllerType{};             ///< how he marks an attacker without the ball
    XNumber attentionPosition, attentionGoal;          ///< 0 to 100
    XNumber attentionPosition_variation, attentionGoal_variation;   ///< their last changes
    FIELDS(MotionDefenceKept,
        DefenceNoControllerType, attentionPosition, attentionGoal, attentionPosition_variation,
        attentionGoal_variation)
};

/// One of the points that a supporting attacker may take.
struct SupplyCorrectPoint {
    std::optional<XVector2> point;
    SupplyPointCorrectType type{};
    FIELDS(SupplyCorrectPoint, point, type)
};

/// An opponent stands in his way, and he runs round him on one side or the other.
struct AttackTempTargetPointCorrect {
    AmendType amendType = AmendType::Origin;
    Player* amendPlayer = nullptr;
    FIELDS(AttackTempTargetPointCorrect, amendType, amendPlayer)
};

/// An answer that holds for one frame.
struct FrameCache {
    int frame = -1;                                    ///< for which it was worked out
    Player* value = nullptr;
    XVector2 dir;
    Player* oppSuitGetBallPlayerFuture = nullptr;      ///< the opponent who suits best to get the ball then
    FIELDS(FrameCache, frame, value, dir, oppSuitGetBallPlayerFuture)
    /// Null in any other frame. `dir` and the opponent can be read later too.
    Player* getValue(int now) const { return frame == now ? value : nullptr; }
};

/// Supporting the one with the ball. Written by the search for support points, by tree actions and by crossing runs.
struct MotionSupport {
    SupplyPointCorrectType CurrentSupplyType = SupplyPointCorrectType::OriginSupplyPoint;   ///< which of these he takes
    SupplyCorrectPoint OriginSupplyPoint{XVector2(), SupplyPointCorrectType::OriginSupplyPoint};
    SupplyCorrectPoint HoldAngleSupplyPoint{{}, SupplyPointCorrectType::HoldAngleSupplyPoint};
    SupplyCorrectPoint BlockSupplyPoint{{}, SupplyPointCorrectType::BlockSupplyPoint};
    SupplyCorrectPoint AmendSegmentSupplyPointFront{{}, SupplyPointCorrectType::AmendSegmentSupplyPointFront};
    SupplyCorrectPoint AmendSegmentSupplyPointBack{{}, SupplyPointCorrectType::AmendSegmentSupplyPointBack};
    SupplyCorrectPoint RepellentSupplyPoint{{}, SupplyPointCorrectType::RepellentSupplyPoint};
    SupplyCorrectPoint ObserveSupplyPoint1{{}, SupplyPointCorrectType::ObserveSupplyPoint1};
    SupplyCorrectPoint ObserveSupplyPoint2{{}, SupplyPointCorrectType::ObserveSupplyPoint2};
    SupplyCorrectPoint SupplyTrunk{{}, SupplyPointCorrectType::SupplyTrunk};
    bool isUseAttackDirCorrect = false;                ///< amended points follow his side's way to the goal
    bool isUseClockwiseCorrect = false;                ///< the held angle lies on the clockwise side
    AttackTempTargetPointCorrect attackCorrctData;
    Outriding outriding = Outriding::NotTrigger;       ///< he runs ahead of or behind the play
    int attackFutureController = 0;                    ///< id of the team-mate who will have the ball; 0 for none
    // Who will have the ball, by kind of pass: see `Motion::getFutureControllerCache`.
    FrameCache FutureControllerByPass, FutureControllerByThroughRadicalnes;
    FrameCache FutureControllerByThroughConservatism, FutureControllerByBallBaseNoDelay;
    bool offsideCross = true;                          ///< he is not offside, so he may run into the box
    bool deleteCrossArea = false;                      ///< `cross_p1` and `cross_p2` count, not his region's strip
    bool shouldRunHorizontal = false;                  ///< he runs along the offside line
    int StroyId = -1;                                  ///< step of the tutorial's support runs
    int bindPyramid = -1;                              ///< the marker of that step that is his; -1 for none
    FormationPoint trainGround_formationPoint = FormationPoint::Eight;   ///< his place in training
    FIELDS(MotionSupport,
        CurrentSupplyType, OriginSupplyPoint, HoldAngleSupplyPoint, BlockSupplyPoint, AmendSegmentSupplyPointFront,
        AmendSegmentSupplyPointBack, RepellentSupplyPoint, ObserveSupplyPoint1, ObserveSupplyPoint2, SupplyTrunk,
        isUseAttackDirCorrect, isUseClockwiseCorrect, attackCorrctData, outriding, attackFutureController,
        FutureControllerByPass, FutureControllerByThroughRadicalnes, FutureControllerByThroughConservatism,
        FutureControllerByBallBaseNoDelay, offsideCross, deleteCrossArea, shouldRunHorizontal, StroyId, bindPyramid,
        trainGround_formationPoint)
};

struct MotionSupportKept {
    XNumber supplyTime;                                ///< seconds for which he has held back and looked on
    XNumber cross_p1, cross_p2;                        ///< his strip of the box, from z to z
    FIELDS(MotionSupportKept, supplyTime, cross_p1, cross_p2)
};

/// How he leaves the pitch. Drawn when half-time or the end begins, see `Motion::UpdateLeaveData`.
struct MotionWalkOffKept {
    XNumber enterTime;                                 ///< match time
    XNumber holdTime;                                  ///< seconds after it until which he walks on,
    XNumber relaxTime, leaveTime;                      ///< from which he lets go, and from which he leaves
    Player* playerInEye = nullptr;                     ///< whom he looks at
    XVector2 leavePos, finalTargetPoint;
    MoveSpeed holdMoveSpeed{}, goBackSpeed{};
    bool isPlayEndRelaxAction = false;                 ///< his last gesture is over
    FIELDS(MotionWalkOffKept,
        enterTime, holdTime, relaxTime, leaveTime, playerInEye, leavePos, finalTargetPoint, holdMoveSpeed, goBackSpeed,
        isPlayEndRelaxAction)
};

/// The switch button passes him over for a moment after it has chosen him. Written by his team's steering.
struct MotionManualSwitchKept {
    int ManualSwitchReadyControllerActiveLevel = 0;    ///< 0 to 2: the more often it does, the longer
    XNumber ManualSwitchReadyControllerTime;           ///< match time until which it does
    FIELDS(MotionManualSwitchKept, ManualSwitchReadyControllerActiveLevel, ManualSwitchReadyControllerTime)
};

struct Motion
    : Grouped<
          MotionSpeed, MotionFreeMove, MotionRun, MotionRunKept, MotionTarget, MotionTargetKept, MotionDribble,
          MotionDribbleKept, MotionGetBall, MotionGetBallKept, MotionTouchKept, MotionSetPiece, MotionContact,
          MotionContactKept, MotionDefence, MotionDefenceKept, MotionSupport, MotionSupportKept, MotionWalkOffKept,
          MotionManualSwitchKept> {
    Player* const host;
    explicit Motion(Player* host) : host(host) {}

    void OnReset();
    /// The run is over; where he goes stays.
    void ResetFreeMove() { clearGroups<MotionFreeMove>(); }
    /// As if he had always run like this. Writes the host's `SpeedValue` too.
    void ResetSpeed(XVector3 velocity);
    void updateRecordVelocity();                       ///< late in the frame, when nobody moves him any more

    // What he forgets when something changes around him. The match calls these for every footballer.
    void ResetAttackStateChange(TeamCamp camp);        ///< a side has won or lost the ball
    void ResetMatchStateChange();
    void ResetAttackCorrectData(int id);               ///< a footballer begins or ends attacking
    void ResetTopGoalChange(int id);                   ///< a footballer has another head goal

    void setLastUsedDirection(XVector3 direction) {
        pLastLastUseDirection = pLastUsedDirection;
        pLastUsedDirection = direction;
    }
    bool NeedSpike() const;
    /// Seconds after which a stop counts as standing; near his target, as long as it lasts.
    XNumber getStopAsIdleTime() const;
    Player* AttackFutureController() const;
    FrameCache& getFutureControllerCache(FuturePosType posType);
    // Whether he was moved from outside a frame ago.
    bool pBeForceMove() const { return pBeBlendPosOffsetThisTime() || pBePhysicShoveThisTime(); }
    bool pBeBlendPosOffsetThisTime() const;
    bool pBePhysicShoveThisTime() const;
    bool pBePhysicShoveThisTimeLast() const;           ///< two frames ago

    /// Draws. Decides how he walks off.
    void UpdateLeaveData();
};
