#pragma once
// Coach matches without a screen, a lobby or a server: for the runner, tests and measurements.
//
//     startCoachModules();
//     PlayedCoachMatch played(coachSetUp(readSetUp("derby")));
//     while (!played.match.over) played.step();
#include "coach/match/game_match.h"

/// All that coach matches look up, once in a process.
void startCoachModules();

/// The same teams, on the script that serves when none comes from the server.
CMatchInfo coachSetUp(const MatchInfo& setUp);

struct PlayedCoachMatch {
    CMatchInfo setUp;
    CGameMatch match;

    explicit PlayedCoachMatch(CMatchInfo of) : setUp(std::move(of)), match(setUp) { match.Back2Init(); }
    void step() { match.FixedUpdate(); }               ///< a logic frame
};
