#pragma once
// What the conditions and actions of the behaviour trees ask with. The numbers stand in the tree files. What only one
// leaf uses stands with that leaf.
#include "serialization/fields.h"

ENUM(CompareType, None, Less, LessEqual, Greater, GreaterEqual, Equal)

/// Points that a leaf can ask for.
ENUM(PositionType,
    None = 0, HostPosition = 1, BallPosition = 2, OppositeGoalDoorCenter = 3, DefenceTargetPosition = 4,
    BasePosition = 11, MyGoalDoorCenter = 17, HostPositionAfter200ms = 21, BallPositionAfter200ms = 22,
    CurrentGoalMovePosition = 23, BallBasePosition = 24, OpenEndPosition = 28, OpenLinePosition = 29,
    KickoffPosition = 31, BallLastBasePosition = 42, DefenseNoneControlDistrubuteTargetPosition = 43,
    DefenseOffsideDistrubuteTargetPosition = 44, OppositeTeamOffsidePosition = 45, MyTeamOffsidePosition = 46,
    AttackTeamControllerPositoinAfter200ms = 47, BallBasePositionNoDelay = 48, NearestDefenceControllerPlayer = 49,
    OurTeamControllerPositionAfter200ms = 50, BasePositionOfRunningOriginLocation = 51, OwnCornerLeftPos = 52,
    OwnCornerRightPos = 53, OppCornerLeftPos = 54, OppCornerRightPos = 55, AttackGKPosAfter200ms = 56,
    DefenceGKPosAfter200ms = 57, DefenceReadyControllerBasicPos = 58, BallPositionLastKick = 59,
    OurTeamControllerBasePosition = 60, OppGKPosAfter200ms = 61, AttackTeamGetBallPoint = 62, FP = 63,
    TemporaryGoalPosition = 64, AttackTeamControllerPosition = 65, ExpectBasePosition = 66, FrontBasePoistion = 67,
    BallBasePre = 68, BallAfterImgAttack = 69, BallAfterImgDefenceOur = 70, BallAfterImgDefenceOpp = 71,
    BallAfterImgDefenceAMB = 72, BallAfterImgDefenceBMB = 73, BasePosition_Zero = 100, BasePosition_One = 101,
    BasePosition_Two = 102, BasePosition_Three = 103, BasePosition_Four = 104, BasePosition_Five = 105,
    BasePosition_Six = 106, BasePosition_Seven = 107, BasePosition_Eight = 108, BasePosition_Nine = 109,
    BasePosition_Ten = 110, DefenceReadyControllerPositionAfter200ms = 111, DefenderHelpPosAfter200ms = 112,
    DefenderHelp = 113, DefenderHelpTargetPoint = 114, DefenderHelpClassicPoint = 115,
    DefenceControllerClassicPoint = 116, DefenceControllerTarget = 117,
    DefenseNoneControlDistrubuteTargetPosition_TargetPoint = 118,
    DefenseOffsideDistrubuteTargetPosition_TargetPoint = 119, OppTeamControllerPosition = 120,
    OppTeamControllerPosAfter200ms = 121, RetractTarget = 1000, MatchNoControllerPosAfter200ms = 1001,
    CrossPointToBallLine = 1010, LastKickPlayerPosAfter200ms = 1015, OurTeamControllerTmpTargetPoint = 1016)

/// Directions that a leaf can ask for, from the first to the second.
ENUM(Vector2Type,
    HostToBall, BallToGoalDoor, BallToHomeDoor, ControllerToBall, MyPositionAfter6ToBallBasePositionNoDelay,
    BallBasePositionNoDelayToControllerTargetPlayer, AttackControllerAttackDir, AttackController2BasicPosDir,
    AttackController2MyLine, CurrentActionEndDir, AttackController2BallPositionAfter6, MyPostionToTargetPointDir,
    BallBasePositionToMyBasePosition, MyControllerToBallBasePosition, BallVelocity, DefenceGK2BallPos,
    AttackController2DefenceController, oppGoalNearPost2BallBasePosition, oppGoalCenter2OppGoalNearPost,
    SixBallToGoalDoor, DirMy2BallBasicPos, DirBallBasic2DefencerTarget, MyForwardDir, AttackController2mTempPos,
    AttackController2BallPosition, MySixToBasicPos, MyVelocity, DefenderHelpVelocity, DefenderHelp2DefencePoint,
    DefenceController2Target, DefenceControllerVelocity, AttackController2Defender, DefenceContrller2ClassicPoint,
    ReadyController200msPos2TempPoint, mControllerPosAfter200ms2PlayerBasicDir, HostToBallPosAfter200ms,
    OppBetterSuitToTarget, OppAttackDir, OurBetterSuitToTarget, OurAttackDir, PosAfet200ms2OppOffsideLine,
    PosAfet200ms2OwnBearPressureLine, BlockerBecomeControllerDir, MyDoorToOppDoor, PosAfet200ms2OwnRealBackLine)

/// The lines of the teams and of the pitch. `None` is the halfway line.
ENUM(LineEnum,
    None, BackLine, MiddleLine, FrontLine, BackLineNow, MiddleLineNow, FrontLineNow, OurEndLine, OppEndLine, OffLine,
    BearPressureLine, OppOffLine, NeedGoBackLine)

ENUM(AILineType, FrontLine, MiddleLine, BackLine, DefenseNeedGoBackLine, BottomLine, OffsideCursor, BearPressureLine)

/// A footballer, as the one who asks sees him.
ENUM(AimPlayer,
    Host, DefenderHelper, BestAuxiliaryDefener, DefenceController, AttackerController, ReadyController,
    OldDefenderHelper)

ENUM(DefendPlayer, DefenderHelper, OldDefenderHelper)

/// Whom a leaf looks at.
ENUM(TargetPlayerType, DefencerExceptController, AttackerExceptController)

ENUM(SpeedType, LogicSpeed, RecordSpeed, TargetSpeed)

ENUM(DribbleType, NoInput, NormalInput, FollowCondition)

ENUM(AttackStyle,
    OpportunisticAttack = 1, AvoidLostPosition, KeepBallBehindLine, KeepControlBall, GetBallInRegion, NormalAttack,
    CounterAttLongPassCenter, CounterAttPassCenter, CounterAttLongPassWings, CounterAttPassWings, BallControlPasscenter,
    BallControlPassWings)

ENUM(DefenceArea, FrontDefenceArea, BackDefenceArea)

ENUM(TeamType, MyTeam = 1, OppoTeam)

ENUM(SupplyPointType, Current, SupplyClose, SupplySafe, SupplyLeaveBehind, SupplyCross, SupplySideFront, SupplyFrontal)

ENUM(DefenderBlockerPoint, FP, MatchPlayerSix, BasePoint)

ENUM(AttackState, Attack, Defense)

/// Right, left and middle.
ENUM(GoalPositionType, DefenseFightBack_CBR = 41, DefenseFightBack_CBL, DefenseFightBack_CBM)

ENUM(FreeKickHorizontalLine, GKLine, BLine, BMLine, MLine, FMLine, FLine)

ENUM(FreeKickVerticalLine, RRow, RMRow, MRow, LMRow, LRow)

ENUM(FreeKickExcursionType, BackDir, FrontDir, AttackDir, InsideDir)

ENUM(AITargetPlayer,
    MainMarkedPlayer, RuntimeDefenseDeployByOffsideDataPlayer, RuntimeDefenseMatrixDataPlayer,
    RuntimeNoControllerMatchPlayer)

ENUM(AreaEffectively, CanBe, Has)

ENUM(AiConfigTeam, None, We, Opp)

ENUM(AttackOperateModeValue, True, False, HaveGetBallPlayer, Hold)

ENUM(GlobalVariable, t1, t2)

ENUM(StrictTransType, TransNoStrict, TransStrict)

/// How far up the pitch a side presses.
ENUM(BearPressure, SuperHigh, High, Normal, Low)

ENUM(RuntimeDefensiveAreaType, None, Left, Middle, Right, All)

/// How a footballer offers himself for a pass.
ENUM(SupplyType,
    None, SupplySafe, SupplyCloseFront, SupplyCloseBack, SupplyLeaveBehind, SupplyFrontal, SupplySideFront,
    SupplyDefenceFightBack, SupplyPositionAttack, SupplyPositionAttackNegative, SupplyTrunk)

/// Where he can run for that: places in a list that holds those of each `SupplyType` one after another. Of the close
/// ones the first digit is a line of the team, from front to back, the second the left, right or only place there.
ENUM(SupplyPointName,
    SupplySafePoint1, SupplySafePoint2, SupplySafePoint3, SupplySafePoint4, SupplySafePoint5, SupplySafePoint6,
    SupplySafePoint7, SupplyCloseFront00, SupplyCloseFront01, SupplyCloseFront02, SupplyCloseFront10,
    SupplyCloseFront11, SupplyCloseFront12, SupplyCloseFront20, SupplyCloseFront21, SupplyCloseFront22,
    SupplyCloseFront30, SupplyCloseFront31, SupplyCloseFront32, SupplyCloseBack00, SupplyCloseBack01,
    SupplyCloseBack02, SupplyCloseBack10, SupplyCloseBack11, SupplyCloseBack12, SupplyCloseBack20,
    SupplyCloseBack21, SupplyCloseBack22, SupplyCloseBack30, SupplyCloseBack31, SupplyCloseBack32,
    SupplyLeaveBehindPointLeft, SupplyLeaveBehindPointRight, SupplyLeaveBehindPointMiddle, SupplyFrontalPointLeft,
    SupplyFrontalPointMiddle, SupplyFrontalPointRight, SupplyFrontalPointLeftFront, SupplyFrontalPointRightFront,
    SupplySideFrontalPointLeft, SupplySideFrontalPointRight, SupplyDefenseFightBackRight,
    SupplyDefenseFightBackLeft, SupplyDefenseFightMiddle, SupplyPositionAttack01, SupplyPositionAttack02,
    SupplyPositionAttack03, SupplyPositionAttack04, SupplyPositionAttack05, SupplyPositionAttack06,
    SupplyPositionAttack07, SupplyPositionAttack08, SupplyPositionAttack09, SupplyPositionAttack10,
    SupplyPositionAttack11, SupplyPositionAttackNegative01, SupplyPositionAttackNegative02,
    SupplyPositionAttackNegative03, SupplyPositionAttackNegative04, SupplyPositionAttackNegative05,
    SupplyPositionAttackNegative06, SupplyPositionAttackNegative07, SupplyPositionAttackNegative08,
    SupplyPositionAttackNegative09, SupplyPositionAttackNegative10, SupplyPositionAttackNegative11,
    SupplyTrunkPoint_Middle, SupplyTrunkPoint_Left, SupplyTrunkPoint_Right, Max)

ENUM(SupplyPointCorrectType,
    OriginSupplyPoint = 1, HoldAngleSupplyPoint, BlockSupplyPoint, AmendSegmentSupplyPointFront, RepellentSupplyPoint,
    ObserveSupplyPoint1, ObserveSupplyPoint2, SupplyTrunk, AmendSegmentSupplyPointBack, Max)

/// Which components of a distance count.
ENUM(XYType, X, Y, XY)

/// What a footballer runs to when he gets the ball.
ENUM(GetBallType, TargetPoint, TargetPlayer, TargetBall)

/// Where a pass is wanted.
ENUM(PassDirectionType,
    AttackDir, VerticalDir2OppoBottomLine, Dir2TargetPoint, NoneDir, MasterTargetPlayer, TargetPlayer)
