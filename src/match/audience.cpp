/*
 * Holds the two shared objects for a match without company, and the answers whose types the header
 * merely declares.
 */
#include "match/audience.h"

#include "football/lobby_records.h"
#include "match/pitch/grounds.h"

MatchAudience MatchAudience::nobody;
BattleRoom BattleRoom::none;

PlaygroundConfigData BattleRoom::groundOf(int) { return {.res = "pitch"}; }
std::optional<StoryGuideConfigData> BattleRoom::guideOf(int, bool) { return {}; }
