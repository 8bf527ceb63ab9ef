/*
 * Instantiates the shared throw-in templates for support and marking with the types of CoachMode.
 */
#include "match/rules/throw_in_frame.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"

template struct ThrowInSupports<CoachMode>;
template struct ThrowInMarking<CoachMode>;
