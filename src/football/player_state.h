#pragma once
// The states of a footballer's body.
#include "serialization/fields.h"

/// What his motion plays.
ENUM(PlayerStateEnum,
    eNone, eRunWithoutBall, eRunSideMove, ePlanRun, ePlanRunHighSpeed, eRunAndWalk, eMultiAfter, eTurn, eDribbleKick,
    eWarmUp, eIdle, eKeepBall, eFreeMoveSlowDown, eFreeMoveIdle, eFreeMoveToPoint, eFreeMoveTransMoves,
    eFreeMoveTurnAndRun, eFreeMoveMulti, eFreeMoveBase, eFreeMoveStop, eFreeMoveTransMovesTrain, eLinesman,
    eLinesmanRaiseFlag, HoldingMove, HoldingKickOff, HoldingJump, SimpleAnimation, SimpleAnimationEvent,
    SimpleAnimationTwoEvent, SimpleAnimationFourEvent, AdjustForward, AdjustForwardToBall, ForwardAndNeverInterupt,
    AdjustPositionAndForwardCommon, SimpleKick, SimpleIKKick, InheritLastSpeed, InheritSpeedAndOnlyMust,
    NeverInterruptAnimation, CapsuleKick, CapsuleAction, CatchBall, ThrowIn_CatchBall, HoldingStand, HoldingStandWithAC,
    SimpleAnimationOverrideFeetHeight, DelayAnimation, PushSteal, NeverInterruptAnimation_delayCall,
    NeverInterruptAnimation_delayCall_avoidPush, FakeSlideTackleAction, StepBlockCheat, StopBall, CrouchingDown, eMax)

/// Who may break off an action.
ENUM(ActionInterruptType, Never = 1, AnyOne = 4, Must = 5)

ENUM(PlayerType, Player, LinesMan, RefereeMan)

/// What the match's report counts of him.
ENUM(PlayerEventType,
    ControllerBall = 1, ThreatPass, AssistCount, BuildBattle, PassPlayer, HeadGoal, HeadGoalSuccess, StealCount,
    InterceptBallCount, ClearanceCount, ActionLimitSpeed_PassHead, ActionLimitSpeed_PassHighHead,
    ActionLimitSpeed_PassHighKick, ActionLimitSpeed_PassKick, ActionLimitSpeed_PassThrough,
    ActionLimitSpeed_PassThroughHigh, FoulCount, BeFoulCount)

/// Whether he goes for the ball.
ENUM(WhetherGetBall, NotGetBall, PositiveGetBall, NegativeGetBall)

/// Where another body hits him.
ENUM(BodyRegion, HighBody = 1, MidBody, LowBody)

ENUM(ForceSize, None, Small, Mid, Big)

ENUM(ForceFrom, Front = 1, Back, Left, Right)

/// The bones of an avatar. The first 29 and the ball's are animated.
ENUM(QAVBoneType,
    Spine, Spine1, Chest, Neck, LeftShoulder, LeftArm, LeftForeArm, LeftHand, LeftHandThumb1, LeftHandThumb2,
    LeftHandMiddle1, LeftHandMiddle2, RightShoulder, RightArm, RightForeArm, RightHand, RightHandThumb1,
    RightHandThumb2, RightHandMiddle1, RightHandMiddle2, Head_Bone, LeftUpLeg, LeftLeg, LeftFoot, LeftToe, RightUpLeg,
    RightLeg, RightFoot, RightToe, Hips, Ball_Bone)

ENUM(IKBoneType, LeftHand, RightHand, LeftFoot, RightFoot, Head, Chest)

/// Where he stands who marks an attacker without the ball.
ENUM(DefenceType, BreakThrough, MidApproach_Forward, MidApproach_Slope, PassLine, None)

ENUM(SideAheadDefenceType, None, SideDefencePass, SideDefenceInside)

ENUM(GetBallLimitType,
    PositiveGetBallLimit, CommonGetBallLimit, NegativeGetBallLimit, NegativePassThroughGetBallLimit, EasyAI)
