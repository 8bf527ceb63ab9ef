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

/// The designers' values (see `DefaultValueData`) that say how many substitutions there are and how long they take.
struct SubsDefaultValue {
    static constexpr int MaxCmdCount = 84;
    static constexpr int MaxCmdTime = 85, MinCmdTime = 86;                   ///< seconds on the substitution board
    static constexpr int InfoCrossTime = 91;                                 ///< milliseconds that an announcement stays
    static constexpr int PowerAutoSub = 92;                                  ///< at which stamina the computer changes
};

/// One footballer in an announcement.
struct SubsUpDownInfo {
    std::string name;
    int number = 0;                                    ///< on his shirt
    std::string icon;
};
