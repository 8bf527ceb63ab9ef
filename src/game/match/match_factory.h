#pragma once
// Which class plays which kind of match.
#include "game/match/game_match.h"

namespace MatchFactory {
/// Still to be created: see `GameMatch::Create`. Throws std::runtime_error for a kind that nobody has built yet.
std::unique_ptr<GameMatch> create(const MatchInfo& matchInfo);
}
