#pragma once
// Changing footballers during a match.
#include "serialization/fields.h"

/// Who chooses the substitutes.
ENUM(SubsAutoMode, None, Auto, Recommend)

/// Where one side stands with its substitutions.
ENUM(SubstitutionState, None, Requesting, SubsOver)

/// Which sides are changing footballers.
ENUM(MatchSubsState, None, TeamASubs, TeamBSubs, AllSubs, Over)

ENUM(SubsJobType, Down, Up, Switch)
