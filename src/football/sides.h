#pragma once
// The two sides of a match and who steers them.
#include "serialization/fields.h"

/// A side of the match. It never changes, whichever way the side plays.
ENUM(TeamCamp, A = 1, B)

/// The half that a side defends; the sides change it at half-time.
ENUM(TeamPosition, Left, Right)

ENUM(ControllerType, Manual, AI)

/// What a side is doing, for the tables that set the strength of a computer side.
ENUM(LevelType, Attack, DefControl, DefNoControl)

/// How hard a computer side plays.
ENUM(TeamAbilityType, Easy = 1, Normal, Hard, Hell)

/// The two goals.
ENUM(DoorType, LeftDoor, RightDoor)

/// How the user's footballer changes while his side defends.
ENUM(SwitchMode, Auto, Manual, High)
