#include "match/audience.h"

MatchAudience MatchAudience::nobody;
BattleRoom BattleRoom::none;
