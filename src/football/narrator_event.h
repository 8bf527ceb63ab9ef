#pragma once
// What the commentary may talk about.
#include "serialization/fields.h"

ENUM(NarratorEvent,
    None, MatchEntryFirst, MatchEntrySecond, MatchEntryThird, EnterFirstHalf, FirstHalfEnd, EnterSecondHalf,
    SecondHalfEnd, KickOff, PassKick, PassHead, PassAir, PassHigh, PassHighHead, PassHighAir, PassCenter, PassThrough,
    PassThroughAir, PassThroughHigh, PassThroughHighAir, Shoot, ShootHead, ShootAir, ShootFlip, ShootFlipHead,
    ShootFlipAir, DoorColumn, DoorBeam, Steal, Tackle, Intercept, StopBall, ChestStopBall, StopBallAir, DribbleKick,
    ProtectedDribble, DribbleSpeedUp, GKCatchOff, GKCatchSuccess, GKHandThrowBall, GKBigFoot, GKCatchFailure, Goal,
    BallOutsideOfBottomLine, CornerKick, GoalKick, ThrowinBall, ThrowinBallFire, PenaltyKick, PenaltyJudge,
    AuthorityGot, Cheers, Offside, FreeKick, FreeKickInDirectJudge, FreeKickDirectJudge, FreeKickQuickJudge,
    OffsideRelay, MatchOver, Clearance, SideLineStopBall, DribbleCloseLine, BallEnterRegion, FreeKickPass,
    FreeKickPassHigh, FreeKickShoot, CornerKickPass, CornerKickPassHigh, GoalReplayEnter, GoalReplay_1, GoalReplay_2,
    GoalReplay_3, GKCatchCapsule, PGB_Enter, PGB_ChangePlayer, YellowCard, RedCard, CapsuleKickBall,
    FreeKickDirectDeploy, PG_Deploy, MatchOver2)

/// Parts of the pitch, as the side in possession sees them.
ENUM(CommentaryRegion,
    Commentary_Back, Commentary_Waist, Commentary_Front, Commentary_Left, Commentary_Right, Commentary_Mid, PenaltyArea,
    Commentary_Back_Out, Commentary_Waist_Out, Commentary_Front_Out)
