#include "match/audience.h"

#include "modules/ground_data.h"

MatchAudience MatchAudience::nobody;
BattleRoom BattleRoom::none;

PlaygroundConfigData BattleRoom::groundOf(int) { return {.res = "pitch"}; }
