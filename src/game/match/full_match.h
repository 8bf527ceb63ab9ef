#pragma once
// Eleven against eleven with a referee and two linesmen: every real match.
#include "game/match/game_match.h"

struct MatchLocal_11v11 : GameMatch {
    TeamCamp kickCamp{};                               ///< who takes the next kick-off

    void Back2Init() override;                         ///< the teams walk on, or kick off at once

  protected:
    void Loading() override;
    void InitCompleted() override;
    void onLogicUpdate(XNumber deltaTime, const FrameInfo& frame) override;
};
