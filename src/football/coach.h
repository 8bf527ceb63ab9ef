/*
 * Gives the coach mode its vocabulary as plain enumerations; no logic runs here. The records of a
 * coach match build on it: script entries keep a `CoachPlanEvent` and a `CoachRecorderType` as
 * bare ints, while reported events and the conditions compared with them share
 * `CoachActionEventType`. Each list has its own numbering, so a number means nothing without its
 * list: `SlidingSuccess` is 35 as an action, 511 as a plan event and 10020 as a goal. Clip kinds
 * start at 1, which leaves 0 free for a script entry without a clip. Actions start at 0, so a
 * value-initialised event reads as `Shoot`, not as nothing.
 */
#pragma once
// The coach mode's own words. Those in the namespace have names that the match gives to other things.
#include "serialization/fields.h"

/// A goal of a footballer in the coach mode.
ENUM(CXGoalTypeEnum,
    Common_Sequence = 2000, Idle = 2001, FreeMove = 2010, DribbleKick = 3020, DribblePoint = 3021, StopBall = 3400,
    StopBallPoint = 3401, KickOff = 3601, ResetPosition = 3701, KeepPosition = 3702, PositionAttack = 3706,
    ManualStealKick = 3902, KeepStand = 3903, ContractDefence = 4400, ThrowIn = 4600, SupplyCross = 4817,
    SupplySafe = 4818, SupplyHeading = 4819, ManualDefenceHelp = 5451, ManualDefenceBackPoint = 5453, KickBall = 5499,
    Run2KickPoint = 5501, DefenceNoneController = 5611, DefenceControllerBlock = 5612, CornerPass = 7200,
    ManualDefence = 8500, ManualDefenceFail = 8501, PenaltyKick = 8901, GK_Guard = 9001, GK_GotoCatchingBall = 9002,
    GK_CarryBall = 9003, GK_PutBall = 9004, GK_Stand = 9005, GK_KeeperControll = 9006, GK_BigFoot = 9007,
    GKInCatchingArea = 9008, PenaltyGKCatching = 9009, KickBallWait = 9010, FreeKickShoot = 9020, FreeKickPass = 9021,
    SupplyPuncture = 10000, SupplyTargetRegion = 10010, SlidingSuccess = 10020)

ENUM(CXGoalHeadTypeEnum,
    Top_None = 1000, Top_Dribble = 1002, Top_StopBall = 1009, Top_KickOff = 1012, Top_WaitKickOff = 1013,
    Top_ResetPosition = 1015, Top_PositionAttack = 1020, Top_ManualSteal = 1021, Top_SupplyCross = 1026,
    Top_SupplyHeading = 1027, Top_ContractDefence = 1041, Top_ThrowIn = 1042, Top_Clearance = 1048, Top_Pass = 1051,
    Top_PassHigh = 1054, Top_DefenceNoneControllerPlayer = 1055, Top_Shoot = 1056, Top_ShootPush = 1057,
    Top_GoalKick = 1059, Top_CornerKick = 1060, Top_ShootFlip = 1601, Top_PassSideOut = 1062, Top_PassThrough = 1064,
    Top_PassThroughHigh = 1067, Top_ManualDefence = 1069, Top_ManualDefenceBackPoint = 1070,
    Top_ManualDefenceHelp = 1071, Top_DefenceControllerBlock = 1072, Top_ManualDefenceFail = 1073,
    Top_FreeKick_InDirect = 1076, Top_FreeKick_Direct = 1077, Top_PenaltyKick = 1078, Top_SupplySafe = 1703,
    Top_SupplyTargetRegion = 1704, Top_DeathResetPosition = 1706, Top_GK_Guard = 2001, Top_GK_GotoCatchingBall = 2002,
    Top_GK_CatchingBall = 2003, Top_GK_KeeperControll = 2004, Top_PenaltyGKCatching = 2005, Top_SupplyPuncture = 2011,
    Top_SlidingSuccess = 2021)

/// What happened on the pitch, for the script of a coach match.
ENUM(CoachActionEventType,
    Shoot = 0, ShootPush = 1, ShootFlip = 2, Pass = 3, PassHigh = 4, PassThrough = 5, PassHighThrough = 6, Dribble = 7,
    StopBall = 8, CarryBall = 9, PutBall = 10, BigFootInGoalKick = 11, BigFootInCatchingBall = 12, ThrowIn = 13,
    Goal = 14, HitGoalPost = 15, Dead = 16, MidfieldKickOff = 17, GoalKick = 18, FreeKick_InDirect = 19,
    FreeKick_Direct = 20, ThrowIning = 21, CornerKick = 22, CatchingBall = 23, PenaltyKick = 24, ManualSteal = 25,
    HighBallToCBArea = 26, Foul = 27, FreeKickShoot = 28, FreeKickPass = 29, CornerPass = 30, LongPass = 31,
    ThrowInDeploy = 32, Offside = 33, InterceptBall = 34, SlidingSuccess = 35, NextPlan = 999)

ENUM(CoachAreaType,
    Coach_All, Coach_1, Coach_2, Coach_3, Coach_4, Coach_5, Coach_6, Coach_7, Coach_8, Coach_9, Coach_10, Coach_11)

/// What the script wants to happen.
ENUM(CoachPlanEvent,
    Null = 0, OutSideLine = 101, OutBotLine = 102, PenaltyShoot = 105, FreeKick = 106, SpecialNull = 107,
    PassMatch = 201, PassCenter = 202, SideBreak = 203, AllIn = 204, DefenceSingle = 205, StrongSB = 303, FastSB = 304,
    Sweeper = 305, HighPressing = 306, QuickChange = 307, HeadShoot = 401, LongShoot = 402, BreakShoot = 403,
    PushShoot = 404, SlingShoot = 405, MissShoot = 408, PostShoot = 409, SaveShoot = 410, CatchShoot = 411,
    PassBall = 500, Dribble = 501, Outline = 505, GiveOpp = 506, StealSuccess = 510, SlidingSuccess = 511,
    GivePenalty = 520, Foul = 530, FoulCard = 531)

/// The kinds of highlight clip.
ENUM(CoachRecorderType,
    PassCenterShootSuccess = 1, PassCenterShootFailure = 2, GKCatchSuccess = 3, GKPutOff = 4, BigCenterBack = 5,
    Scavengers = 6, HeadShootSuccess = 7, HeadShootFailure = 8, LongShootSuccess = 9, LongShootFailure = 10,
    ShootSuccess = 11, ShootFailure = 12, FlipShootSuccess = 13, FlipShootFailure = 14, PenaltyShootSuccess = 15,
    PenaltyShootOut = 16, FreeKickSuccess = 17, FreeKickFailure = 18, PassThrough = 19, BreakThrough = 20,
    PenaltyShootCatch = 21, KickOff = 22, PenaltyShootPutOff = 23, StealSuccess = 32, SlideTackleSuccess = 33,
    PassToOppTeam = 34, DribbleToOppTeam = 35, PenaltyJudge = 36, DribbleOut = 37, PassOut = 38, SimpleFoul = 39,
    FoulCard = 40, Entry = 41, Celebrate = 42)

/// A footballer's part in a clip.
ENUM(CoachRecorderPlayerType,
    PassCenter, PassCenterDefencer, Shoot, ShootDefencer, GK, Clearance, StealOrTrack, Dribbler, PassFather,
    ReceiverFather, KickOff, GetBallDefencer, Fouler, Passer, Celebrator, FoulCard, Entry)

/// HD: a highlight clip is on the screen.
ENUM(CRenderState, Normal, HD)

namespace coach {

// Unlike most lists above, those in this namespace carry no numbers, so a value follows from its
// place: `HostPosition` is 0, `HostTargetMovePoint` 8, `OppDoorPost` 23. A name put in the middle
// moves all later ones up by one, and whatever holds the old number then means another entry; a
// new name at the end moves none. Neighbours in meaning need not be neighbours in number:
// `Event1PlayerPosition` is 18 but `Event2PlayerPosition` 21, so one can't be reckoned from the
// other by adding 1. The namespace also lets `CameraStateEnum` exist beside the match's global
// one, where 1 is `Normal` and not `HD`.
ENUM(PositionType,
    HostPosition, BallPosition, OppTeamGoalDoorCenter, HostTeamGoalDoorCenter, OppTeamGKPosition, HostTeamGKPosition,
    HostPredictPosition, BallBasePosition, HostTargetMovePoint, FP, DefenderHelperClassicPoint,
    DefenderHelperPredictPoint, DefenderHelperTargetPoint, DefenceControllerClassicPoint, DefenceControllerPredictPoint,
    DefenceControllerTargetPoint, HostDefenceMatrixPairPredictPoint, HostDefenceOffsidePairPredictPoint,
    Event1PlayerPosition, OppTeamControllerPosition, OppDoorSide, Event2PlayerPosition, BasePosition,
    OppDoorPost)

ENUM(Vector2Type,
    HostToBall, HostToOppGoalDoorCenter, BallToOppGoalDoorCenter, HostToOppTeamBottomLine, AttackDirOnAttacker,
    AttackPredictPos2DefencePredictPos, AttackPredictPos2DefenceHelperPredictPos, DefenceTeamControllerTargetDirection,
    DefenceTeamControllerPredictPoint2ClassicPoint, HostTargetDirection, HostPredictPoint2ClassicPoint,
    DefenceDefenderHelperTargetDirection, DefenceDefenderHelperPredictPoint2ClassicPoint, HostAttackDir,
    HostPredict2BearPressureLineVerticalDirection, HostPredict2RealBackLineVerticalDirection,
    HostPredict2OppOffsideLineVerticalDirection)

ENUM(AimPlayer,
    Host, OppTeamController, HostController, DefenceController, AttackController, DefenceReadyController,
    DefenceDefenderHelper, DefenceFutureController, DefencePassHighFutureController, HostAITarget, HostPassTarget)

ENUM(PassType,
    Pass, PassHigh, PassThrough, PassThroughHigh, PassFailed, BigFoot, PassToEvent1Player, PassToEvent2Player,
    PassToEvent1Area, PassToEvent2Area, PassCenterFailed, PassST, PassSideOut, PassToOppEvent1Area,
    PassCenterFailedWithTeammate)

ENUM(DribbleType, Normal, Failed, Event1Player, OutSidePoint, OppTeamController)

ENUM(ShootType, Shoot, ShootFlip, ShootPush, shootFailure)

ENUM(SpeedType, MoveSpeed, TargetMoveSpeed)

ENUM(MoveSpeedType, Fast, NormalFast, Normal, Med, Mid, Slow, Stand, Free, CopyAITarget, CopyAttacker)

ENUM(PlayMode, Pause, Normal, HD, Substitution)

ENUM(TeamSide, OurTeam, OppTeam)

/// How the camera looks: at the board, at a clip in its shots, or at one of a kick-off.
ENUM(CameraStateEnum, Normal, HD, Entry)

ENUM(HDModeState, CrossIn, Playing, CrossOut)

/// A clip is played on the other side of the pitch, towards the other goal, or both.
ENUM(HDMirrorType, None, UpDown, LeftRight, Symmetry)

}  // namespace coach
