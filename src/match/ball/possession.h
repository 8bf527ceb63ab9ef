#pragma once
// Who goes for the ball. Once a frame, right after both teams' updates, the match marks each footballer: he does not,
// he does, or he waits where it comes. The marks stand in `Player::WhetherGetBall`, whom each team prefers in its
// `suitGetBallPlayer`; this is what the next decision needs to know of the last one.
#include "match/fields.h"
#include "math/vectors.h"

struct GameMatch;

struct GodGetBall {
    explicit GodGetBall(const GameMatch& match);

    bool disable = false;                              ///< nobody goes for it; the tutorial sets this
    // As they were at the last decision.
    int ballKickCount = 0;                             ///< the ball's touches
    Player* lastBallController = nullptr;              ///< who had it
    // Since the last touch.
    XVector2 kickPoint;                                ///< where somebody was expected to play it next
    bool kickWithOutTarget = false;                    ///< it was played to nobody
    bool isInTimeDelay = false;                        ///< the defenders have not taken it in yet,
    bool reactionKick = true;                          ///< and now they do: they choose anew who goes
    // Working values of a decision.
    bool isHighBall = false;
    bool pointChangeWithOutKick = false;               ///< it has rolled past the point where it was expected
    FIELDS(GodGetBall,
        disable, ballKickCount, lastBallController, kickPoint, kickWithOutTarget, isInTimeDelay, reactionKick,
        isHighBall, pointChangeWithOutKick)

    bool BallIsKickedThisTime() const;                 ///< since the last decision
    bool ShouldSmoothness() const;                     ///< nothing has happened since: who goes for it goes on

  private:
    const GameMatch& match;
};
