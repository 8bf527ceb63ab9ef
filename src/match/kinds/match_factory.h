#pragma once
// Which class plays which kind of match.
#include "match/game_match.h"

namespace MatchFactory {
/// Still to be created: see `GameMatch::Create`. A kind without a class of its own is a full match.
std::unique_ptr<GameMatch> create(const MatchInfo& matchInfo);
}
