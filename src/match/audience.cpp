#include "match/audience.h"

MatchAudience MatchAudience::nobody;
