#pragma once
// Coach matches without a screen, a lobby or a server: for the runner, tests and measurements.
//
//     startCoachModules();
//     PlayedCoachMatch played(coachSetUp(readSetUp("derby")));
//     while (!played.match.over) played.step();
#include "coach/match/game_match.h"

/// The mode's settings, tables and leaves take their places beside those of the full match. Before any of them is read.
void joinCoachMode();
/// All that coach matches look up, once in a process.
void startCoachModules();

/// The same teams, on the script that serves when none comes from the server.
CMatchInfo coachSetUp(const MatchInfo& setUp);

struct PlayedCoachMatch {
    CMatchInfo setUp;
    CGameMatch match;

    explicit PlayedCoachMatch(CMatchInfo of, CoachAudience& audience = CoachAudience::nobody)
        : setUp(std::move(of)), match(setUp, audience) { match.Back2Init(); }
    void step() { match.FixedUpdate(); }               ///< a logic frame
};
