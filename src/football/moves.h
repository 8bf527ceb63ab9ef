#pragma once
// How footballers run.
#include "serialization/fields.h"

/// The kinds of run, one row each in the table of free moves. Two numbers, 2198 and 2199, have two names.
ENUM(MoveType,
    SpeedUp = 0, SpeedUpLongRange = 1, Normal = 2, NormalNoTrans = 3, Mid = 4, Slow = 5, Auto = 6, AutoBall = 7,
    SpeedUpTrans = 8, SlowNoTrans = 9, RunInTime = 10, Opening = 11, MidNoTrans = 12, SpeedUpDefence = 13,
    MidStopBall = 14, StopBallNearProtect = 15, StopBallNear = 16, Run2Shove = 17, KeeperCatchingBall = 18,
    SpeedUpFastTurn = 19, NormalFastTurn = 20, SpeedUpTransFastTurn = 21, SlowRelax = 22, GoToSteal = 23,
    DefenceRun = 24, SpeedUpTransFastTurnSlowNear = 25, SpeedUpFastTurnSlowNear = 26, NormalNoTransSlowNear = 27,
    NormalFastTurnSlowNear = 28, LeaveRun = 29, DefenceControllerNormal = 30, DefenceControllerMid = 31,
    DefenceSpeedUpFastTurn = 32, DefenceSpeedUpTransFastTurn = 33, DefenceNormalFastTurn = 34, RefereeManNormal = 35,
    RefereeManMid = 36, RefereeManSlow = 37, AfterBall = 38, AfterBallWithInput = 39, AfterBallStop = 40,
    NormalNoTransFastTurn = 41, StopBallSpeedUp = 42, RefereeManNormalNoTrans = 43, PlayerNormal = 52,
    PlayerSpeedUp = 53, KeepAwayBall = 54, GetballTrain = 55, FreeMoveMaxSpeed = 56, LeaveTransPlayerSlow = 57,
    LeaveTransPlayerMid = 58, LeaveNoTransPlayerSlow = 59, LeaveNoTransPlayerMid = 60, StopBallNearNoTrans = 61,
    MidStopBallNoTrans = 62, TrainGKSlowRelax = 63, RunTest = 64, StopBallReleaseBall = 65,
    Ready2FreeKick_PassQuickly = 66, Run2ShoveStop = 67, MidStopBallShootVirtuosity = 70,
    StopBallNearProtectShootVirtuosity = 71, StopBallNearShootVirtuosity = 72, RunTestSide = 73, RunTestBack = 74,
    PlayerNormalNoSlowDown = 75, ReadyGo01 = 81, ReadyGo02 = 82, ReadyGo03 = 83, ReadyGo04 = 84, ReadyGo05 = 85,
    ReadyGo06 = 86, ReadyGo07 = 87, ReadyGo08 = 88, ReadyGo09 = 89, ReadyGo10 = 90, GetballTrainNoSlowDown = 91,
    GetBallTrainPassThroughReal = 92, AfterBallCanStop = 138, AfterBallWithInputCanStop = 139,
    AfterBallStopCanStop = 140, AfterBallCtrlSpdCanStop = 141, AfterBallWithInputCtrlSpdCanStop = 142,
    AfterBallMultiProtect = 143, AfterBallWithInputPower = 144, AfterBallWithInputCanStopPower = 145,
    AfterBallWithInputCtrlSpdCanStopPower = 146, PracticeDead = 200, CelebrateTeamPlayer = 666, RefereeFoulShow = 667,
    AvoidFreeMove_1 = 668, AvoidFreeMove_2 = 669, AvoidFreeMove_3 = 670, SupplyNoTransMidRelax = 1010,
    SupplyNoTransMidChillax = 1011, SupplyNoTransMediumChillax = 1012, SupplyNoTransNormalChillax = 1021,
    SupplyNoTransFastVigilant = 1032, SupplyTransSlowRelax = 1100, SupplyTransMidRelax = 1110,
    SupplyTransMidChillax = 1111, SupplyCrossBack = 1112, SupplyCrossForward = 1113, SupplyCrossForwardNormal = 1114,
    SupplyCrossTransNormal = 1115, SupplyCrossFast = 1116, SupplyTransMediumChillax = 1117,
    SupplyCrossForwardFast = 1118, SupplyTransNormalChillax = 1121, SupplyTransNormalVigilant = 1122,
    SupplyTransFastVigilant = 1132, SupplyTransAttackSlow = 1200, SupplyTransAttackMid = 1210,
    SupplyTransAttackMedium = 1220, SupplyTransAttackNormal = 1230, SupplyTransSlowRelaxStrict = 1300,
    SupplyTransMidRelaxStrict = 1310, SupplyTransMidChillaxStrict = 1311, SupplyTransMediumChillaxStrict = 1312,
    SupplyTransNormalChillaxStrict = 1321, SupplyTransNormalVigilantStrict = 1322, SupplyTransFastVigilantStrict = 1332,
    ThrowInSupport = 1400, DefenderTransFastChillax = 2101, DefenderTransNormalChillax = 2102,
    DefenderTransMidChillax = 2103, DefenderTransNormalVigilant = 2104, DefenderTransMidVigilant = 2105,
    DefenderTransSlowVigilant = 2106, DefenderTransMidRelax = 2107, DefenderTransSlowRelax = 2108,
    DefenderNoTransFastChillax = 2109, DefenderNoTransNormalChillax = 2110, DefenderNoTransMidChillax = 2111,
    DefenderNoTransMidRelax = 2112, DefenderNoTransSlowRelax = 2113, DefenderTransFastChillaxStop = 2121,
    DefenderTransNormalChillaxStop = 2122, DefenderTransMidChillaxStop = 2123, DefenderTransNormalVigilantStop = 2124,
    DefenderTransMidVigilantStop = 2125, DefenderTransSlowVigilantStop = 2126, DefenderTransMidRelaxStop = 2127,
    DefenderTransSlowRelaxStop = 2128, DefenderNoTransFastChillaxStop = 2129, DefenderNoTransNormalChillaxStop = 2130,
    DefenderNoTransMidChillaxStop = 2131, DefenderNoTransMidRelaxStop = 2132, DefenderNoTransSlowRelaxStop = 2133,
    DefenderCtrlMulti = 2134, PlayerNormalClassic = 2135, DefenderCtrlMultiFast = 2136,
    DefenderNoTransFastChillaxTrain = 2198, DefenderNoTransFastChillaxStopTrain = 2199, DefenceTransFastChillax = 2201,
    DefenceTransNormaChillax = 2202, DefenceTransMidChillax = 2203, DefenceTransMidRelax = 2204,
    DefenceTransSlowRelax = 2205, DefenceNoTransFastChillax = 2206, DefenceNoTransNormalChillax = 2207,
    DefenceNoTransMidChillax = 2208, DefenceNoTransMidRelax = 2209, DefenceNoTransSlowRelax = 2210,
    DefenceTransMediumChillax = 2211, DefenceNoTransMediumChillax = 2212, DefenceTransFastChillaxStrictStop = 2251,
    DefenceTransNormaChillaxStrictStop = 2252, DefenceTransMidChillaxStrictStop = 2253,
    DefenceTransMidRelaxStrictStop = 2254, DefenceTransSlowRelaxStrictStop = 2255,
    DefenceNoTransFastChillaxStrictStop = 2256, DefenceNoTransNormalChillaxStrictStop = 2257,
    DefenceNoTransMidChillaxStrictStop = 2258, DefenceNoTransMidRelaxStrictStop = 2259,
    DefenceNoTransSlowRelaxStrictStop = 2260, DefenceTransMediumChillaxStrictStop = 2261,
    DefenceNoTransMediumChillaxStrictStop = 2262, DefenceNoTransFastNeedKeepDis = 2263,
    DefenceNoTransFastNeedKeepDisTrans = 2264, Special_2198 = 2198, Special_2199 = 2199,
    GKDefenderTransFastChillax = 3101, GKDefenderTransMidVigilant = 3105, GKDefenderTransNormalVigilant = 3104,
    StoryNormalNoTrans = 9000, DefenderKeepSpeed = 2100, CornerKickAttackAndDefence = 9001,
    StopDefencePlayer2Ball = 9002, StopBallNearProtectSlow = 9003, RunInTimeInDefence = 9004,
    DefenderManaualDenfenceFace2Face = 9005, RunToIntercept = 9006, StopBallNearPointFarAway = 9007, Max = 9008)

/// The direction of the legs, seen from the body.
ENUM(MoveState,
    Null, Idle, ForwardMove, LeftHoverMove, RightHoverMove, BackMove, CrossLeft, CrossRight, CrossBackLeft,
    CrossBackRight, Max)

/// How a runner brakes near his target.
ENUM(SlowDownType, None, Positive, Passive)

ENUM(FreeMoveSpeedType, Null = 0, Slow = 2, Mid = 3, Normal = 4, High = 5, Max = 6)

/// To what speed the next run leads, measured at the present one.
ENUM(FreeMoveSpeedExpect, Stay, Up, Down)

ENUM(FreeMoveCategory,
    None, SupplyNegative, SupplyGeneral, SupplyPositive, DefenderRelax, DefenderChillax, DefenderVigilant, DefenceRelax,
    DefenceChillax, DefenceVigilant)

ENUM(FreeMoveCategoryTransType, Trans = 1, NoTrans, TransSide, TransAttack)

ENUM(FreeMoveCategorySpeedType, Slow = 1, Mid, Normal, SpeedUp, Medium, FastNormal)

/// How tense a footballer without the ball is.
ENUM(TensityType, Relax, Chillax, Vigilant)

/// Which foot stands on the ground.
ENUM(FeetStatus, Left = 1, Right, Both, Neither)

ENUM(ActionLowBody,
    Forward, Back, IdleTurn, IdleStand, HoverMoveLeft, HoverMoveRight, CrossLeftForward, CrossRightForward,
    CrossLeftBack, CrossRightBack, Multi)

ENUM(ForwardRotate, None, ClockWise, AntiClockwise)

ENUM(LeaveBallType, None, LeaveBallPoint, LeaveBallPointDefault)

ENUM(Outriding, NotTrigger, Forward, Back)

/// How steadily an attacker runs.
ENUM(StableState, StableIdle, StableBack, StableQuickForword, StableNormalForword, NoStableForward, NoStableBack)

ENUM(AvoidPushType, Success = 1, Failure, Buffer)

ENUM(AvoidPushStep, Step1, Step2, None)

/// From what a footballer has to keep his distance.
ENUM(KeepAwayType, GoalKeeperHoldBall, ThrowInBall, GoalDoorBall, CornerBall, FreeKick)

/// The phases of walking off the pitch.
ENUM(MovePhase, GoBackPhase, RelaxPhase, HoldMovePhase, StandInplacePhase)

ENUM(MoveSpeed, Slow, Mid)

ENUM(TarKickSpeedType, Low, Normal, SpeedUp)

/// Which run the free-movement training shows.
ENUM(FreeMoveTrainType, PassThroughReal, Negative, PassThrough, Special2198, Special2199, All)

/// Faster, slower, or as it is.
ENUM(ChangeMoveType, Hold, Up, Down)

/// Where round a circle a runner is led.
ENUM(AmendType, Inscribe, Origin, Circumscribe)
