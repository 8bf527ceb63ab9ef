#pragma once
// What kind of match is played, and what is happening in it. The numbers stand in tables, trees and recordings.
#include "serialization/fields.h"

ENUM(MatchStateEnum,
    eGuide = 0, eEntry = 1, Dead = 2, eMidfielderKickoff = 3, eRunning = 4, eHalfTimeBreak = 5, eReplay = 7,
    eThrowIning = 12, eGoalKick = 14, eCornerKick = 16, eCatchingBall = 17, FreeKick_InDirect = 19,
    FreeKick_Direct = 20, FreeKick_Quick = 21, PenaltyKick = 22, OffSide = 24, FoulSliding = 25, Cheers = 26,
    Leave = 28, Newbie = 29, SigleTrainning = 30)

/// What a logic frame advances: the match, a replay of it, or nothing but commands.
ENUM(PlayMode, Pause, Normal, Replay, Moment, Substitution)

ENUM(HalfType, FirstHalf, SecondHalf, PenaltyGoalBattle, Over)

ENUM(MatchTypeEnum,
    Practice_1v1, Practice_1, Practice_2, Local_11v11, Online_11v11, Online_1v1, Online_1, AI_11v11,
    Practice_GoalKeeper, Practice_FreeMove, Practice_Ball, AI_test, TestPass, Empty, Practice_Defense,
    Practice_StopBall, Practice_11v11, Practice_Local, Practice_Newbie, ShootTrain, StoryStage, Practice_Property,
    QorShootTrain, QorPassTrain, QorStealTrain)

/// Where the frames come from: this device, the room server, or this device for a match that a server judges.
ENUM(FrameSyncType, PVE, PVP, PVM)

/// The set piece with which an interrupted match goes on.
ENUM(RebattleState, MidKick = 1, FreeKick, PenaltyKick, ThrowInKick, CornerKick, DoorKick)

/// The moments that are kept for the highlights.
ENUM(MomentType, Goal = 1, CatchOff, CatchSuccess, ShootOff, ShootBounce)

/// The moment before the end that a replay starts from.
ENUM(ReplayPoint, GetGoalTime = 1, OutOfTime, LastKickTime)

ENUM(ReplayType, OutofRange = 1, GoalKick, PenaltyKick, FreeKickGoal, CornerKick)

/// Where a point lies: on the pitch, or beyond which of its lines.
ENUM(MatchGroundPositionEnum, Inner, OutOfLeft, OutOfRight, OutOfBottom, OutOfTop)

/// How much of the stadium is drawn.
ENUM(MatchVenueShowType,
    None, OnlyVenue, VenueAndAudience, VenueAndFlags, AllButVenueDetail, All, VenueFlagsAndDetail, VenueAndDetail)

/// What is practised in an eleven-a-side practice match.
ENUM(PracticeType, None, FreeBattle, FreeKick, PenaltyKick, PenaltyKick_GK, CornerKick, SingleTraining)

/// Which attribute a test bench measures.
ENUM(PracticePropertyType, None, RunSpeed, ShoveEvent, Dribble, Shoot)
