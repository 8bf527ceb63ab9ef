#pragma once
// Where the formations of a coach match believe the ball to be: points that chase it, see `match/rules/lagging_ball.h`.
#include "coach/fields.h"
#include "football/match_state.h"

struct CGameMatch;

struct CFootBallAfterimg {
    XVector2 positionAttack;                           ///< for the attackers of both sides
    XVector2 positionDefenceA, positionDefenceB;       ///< for each side's defence, which holds its line
    XVector2 positionDefenceAMB, positionDefenceBMB;   ///< for its midfield and back line while it defends
    MatchStateEnum lastState{};
    FIELDS(CFootBallAfterimg,
        positionAttack, positionDefenceA, positionDefenceB, positionDefenceAMB, positionDefenceBMB, lastState)

    void reset(const CGameMatch& match, XVector2 ball);
    void onLogicUpdate(const CGameMatch& match, XVector2 ball);
};
