#pragma once
// Set-ups of matches, as people write them: "data/matches/derby.json".
#include <string>
#include <vector>

#include "football/match_info.h"

/// By its name below "matches/", without extension. One that is "like" another names only what differs. Who has only a number
/// on his card is that footballer of the table "lobby/footballers". Throws std::runtime_error, which names the file and
/// what is wrong with it.
MatchInfo readSetUp(const std::string& name);

/// Another kind of match with the same teams. Drills are for a few men of each: the others stay at home.
void playAs(MatchInfo& setUp, MatchTypeEnum type);

/// A stage may open in the middle of a match, which is then taken up like one that was interrupted.
RebattleInfo getRebattleInfo(TeamCamp mySide, const MatchStageInfo& stage);

/// The names of all set-ups among the data that people edit.
std::vector<std::string> setUpNames();
/// What is wrong with them.
std::vector<std::string> checkSetUps();
