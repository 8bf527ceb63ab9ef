#pragma once
// Changing footballers during a match.
#include "serialization/fields.h"

/// Who chooses the substitutes.
ENUM(SubsAutoMode, None, Auto, Recommend)

/// Where one side stands with its substitutions.
ENUM(SubstitutionState, None, Requesting, SubsOver)

/// Which sides are changing footballers.
ENUM(MatchSubsState, None, TeamASubs, TeamBSubs, AllSubs, Over)

/// Off the pitch, onto it, or two who change places.
ENUM(SubsJobType, Down, Up, Switch)

/// Takes a footballer from one slot of the substitution board to another.
struct SubsJob {
    SubsJobType type = SubsJobType::Down;
    int fromIdx = 0, toIdx = 0;

    bool operator==(const SubsJob&) const = default;
    static constexpr bool storedAsValue = true;
    FIELDS(SubsJob, type, fromIdx, toIdx)
};
