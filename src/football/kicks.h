#pragma once
// Touches of the ball: what they were, and what a footballer wants to make of the next one.
#include "serialization/fields.h"

/// What the last touch was.
ENUM(BallKickType,
    None = 0, Dribble = 1, Pass = 2, PassHigh = 3, PassThrough = 4, PassThroughHigh = 5, Shoot = 6,
    CatchingBallKeepOff = 7, CatchingBallSuccess = 8, HandThrow = 9, BigFoot = 10, GoalKick = 11, PutDown = 12,
    CornerKick = 13, ThrowIn = 14, Steal = 15, SlideTackle = 16, StopBall = 17, Reset = 18, Clearance = 19,
    InterceptPass = 20, InterceptNormal = 21, Kickoff = 22, Capsule = 23, PostBounceKick = 24, FreeKick = 25,
    FreeKick_InDirect = 26, FreeKick2Point = 27, PenaltyKick = 28, ObstacleWall = 29, Other = 30, PassSideOut = 31,
    SlidingSuccess = 33)

/// Which kick the held button charges.
ENUM(EnergyChargingType,
    None, Pass, PassHigh, PassThrough, PassThroughHigh, Shoot, ShootFlip, ThrowIn, CornerKick_pass, CornerKick_passHigh,
    GoalKick_pass, GoalKick_passHigh, KeeperServe_handThrow, KeeperServe_bigFoot, BiographyPass, FreeKickQuicklyPass,
    PenaltyKick, ShootPush, FreeKick_pass, FreeKick_passHigh, FreeKick_shoot, ShootVirtuosity)

ENUM(ShootType, Shoot, ShootFlip, PenaltyKick, ShootPush, ShootFreeKick, ShootVirtuosity)

/// The taker's choice at a corner kick.
ENUM(CornerKickType, Idle, Pass, PassHigh)

ENUM(GoalKickType, Idle, Pass, PassHigh)

ENUM(FreeKickType, Idle, Pass, PassHigh, Shoot)

ENUM(ThrowInType, Hold, Fire, FireHigh)

/// What the goalkeeper does with the ball in his hands.
ENUM(KeeperInputType, ThrowBall, BigFoot, HoldMove, PutDown)

/// How a save ends.
ENUM(CatchType, None, CatchSuccess, CatchOff, CatchFailure)

/// The points to which a pass may go.
ENUM(PassPosType,
    PriorityPointOnRefDir, TooSafePointOnRefDir, TooSafePointForward, PriorityPointOnRotateRefDir,
    ReceiverPosAfter200ms, PriorityPointForward, ReceiverNow, RefDirBackOne, PriorityPointBack, TooSafePointBack,
    RefDirBackLimitPoint, OPCrossPoints, OPPoints, UpDownPoints, RotateRefDirCrossPoints)

/// Against what a pass is safe: being blocked, being reached first, or both.
ENUM(PassSafeJudgeResult, None, BlockSafe, GetBallSafe, AllSafe)

ENUM(FuturePosType, Pass, PassThroughRadicalness, PassThroughConservatism, BallBaseNoDelay)

/// Why a footballer runs to the ball: rows of the run-to-point tables.
ENUM(RunToPointType, PassKick, StopBall, PassHighKick, ShootKick, PassThroughBall, InterceptPass)

ENUM(StopBallType, StopBallNormal, StopBallCloseLine, StopBallHighSpeed, StopBallThrough)

ENUM(StopBallSpeedType,
    NormalSpeed, LowSpeed, NoInputSpeed, PassThroughSpeed, HighSpeed, PassThroughHighSpeed, PassThroughLowSpeed,
    NormalNoInputSpeed)

ENUM(PredictStealType, TypeOne = 1, TypeTwo, TypeThree, TyoeFour)

/// What comes of a pass whose end was decided before it was played.
ENUM(BiographyPointType, None, Success, Fail)

/// How a goal was scored.
ENUM(EGoalType, NormalGoal, HeadGoal, FreeKickGoal, PenaltyGoal, CornerGoal)

/// The set pieces for which a side names a taker.
ENUM(FoulGoalType,
    penaltyKickLocationIndex, farawayFreeKickLocationIndex, leftFreeKickLocationIndex, rightFreeKickLocationIndex,
    leftCornerKickLocationIndex, rightCornerKickLocationIndex)
