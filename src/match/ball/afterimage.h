#pragma once
// Where formations believe the ball to be. A team must not jump with every touch, so its formation follows points that
// chase the ball at a limited speed.
#include "football/match_state.h"
#include "match/fields.h"

struct GameMatch;

struct FootBallAfterimg {
    XVector2 positionAttackA, positionAttackB;         ///< for the attackers of each side
    XVector2 positionDefenceA, positionDefenceB;       ///< for its defence, which holds its line
    XVector2 positionDefenceAMB, positionDefenceBMB;   ///< for its midfield and back line while it defends
    MatchStateEnum lastState{};                        ///< a new match state takes all points to the ball
    FIELDS(FootBallAfterimg,
        positionAttackA, positionAttackB, positionDefenceA, positionDefenceB, positionDefenceAMB, positionDefenceBMB,
        lastState)

    /// All six at the ball; both defences stay on their lines.
    void reset(const GameMatch& match, XVector2 ball);
    /// One frame. `ball` is its base position without the delay.
    void onLogicUpdate(const GameMatch& match, XVector2 ball);
};
