#pragma once
// A match that goes on from where it was.
#include <string>
#include <vector>

#include "football/match_state.h"
#include "football/substitution.h"
#include "math/number.h"

struct KeyValue {
    int key = 0, value = 0;
    FIELDS(KeyValue, key, value)
};

/// One side's substitutions so far.
struct SubsRebattleInfo {
    std::vector<SubsJob> jobs;
    XNumber restTime;                                  ///< that it still may spend on the substitution board
    SubsAutoMode autoMode = SubsAutoMode::None;
    FIELDS(SubsRebattleInfo, jobs, restTime, autoMode)
};

struct RebattleTeamInfo {
    int score = 0;
    std::vector<std::string> scoreInfos;               ///< one for each goal: the time and the scorer, with a | between
    std::vector<KeyValue> yellowCards, redCards;       ///< footballer and count
    SubsRebattleInfo subsInfo;
    FIELDS(RebattleTeamInfo, score, scoreInfos, yellowCards, redCards, subsInfo)
};

struct RebattleInfo {
    bool sended = false;                               ///< saved and sent at least once
    RebattleState state{};                             ///< with which play goes on
    int start_time = 0;                                ///< whole minutes of the match clock
    int64_t server_time = 0;
    int ballPosX = 0, ballPosZ = 0;                    ///< whole metres, with the ends of the first half
    int kickCamp = 0;                                  ///< the `TeamCamp` that plays on
    RebattleTeamInfo teamA, teamB;
    FIELDS(RebattleInfo, sended, state, start_time, server_time, ballPosX, ballPosZ, kickCamp, teamA, teamB)
};
