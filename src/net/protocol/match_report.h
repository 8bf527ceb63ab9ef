#pragma once
// The report of a match, as its server reads it.
#include "net/protocol/match_details.h"

/// Cells, distances, passive play, commands, the time and the version are left to whoever sends it: the match's report
/// doesn't have them.
battle_struct::MatchDetails toMessage(const MatchDetails& report);
