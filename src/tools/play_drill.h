#pragma once
// Plays a drill, a practice or a bench without a screen, and tells what has come of it.
#include "football/match_state.h"
#include "tools/play_match.h"

/// The set-up as another kind of match. The exit code is that of `playMatch`.
int playDrill(const MatchWishes& wishes, MatchTypeEnum kind);
