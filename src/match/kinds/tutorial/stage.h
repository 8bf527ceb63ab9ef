#pragma once
// A stage of the tutorial: its first step, and all that follow it.
#include "football/match_info.h"

/// Makes a set-up of it. Both teams keep only those whom one of the steps needs: the user's men can do everything, the
/// others next to nothing.
void beginTutorial(MatchInfo& setUp, const MatchStageInfo& stage);
