#pragma once
// The referee and his two linesmen.
#include "serialization/fields.h"

ENUM(ReferManCard, None, YellowCard, RedCard)

/// What the referee has to show.
ENUM(RefereeType, None, Goal_Left, Goal_Right, GoalIdle, Foul, FoulMove, FoulShow, FoulMoveEnd, Over)

/// How the referee shows a foul.
ENUM(FoulShowType, NoCardWarning_Referee = 1, OnceCard_Referee, TwiceCard_Referee)

ENUM(RaiseFlagType, OutSideRaiseRightHand, OutSideRaiseLeftHand, SideCorner, SideOffSide, None)

/// The hand in which a linesman holds his flag.
ENUM(LinesManHandFlag, Left, Right)

ENUM(LinesmanMoveType, Normal, Mid, Slow)
