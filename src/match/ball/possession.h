#pragma once
// Who goes for the ball. Once a frame, right after both teams' updates, the match marks each footballer: he does not,
// he does, or he waits where it comes. The marks stand in `Player::WhetherGetBall`, whom each team prefers in its
// `suitGetBallPlayer`; this is what the next decision needs to know of the last one.
#include "match/fields.h"
#include "math/vectors.h"

struct Football;
struct GameMatch;

struct GodGetBall {
    explicit GodGetBall(GameMatch& match);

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

    GameMatch& match;

    void Update(MatchTeam& teamA, MatchTeam& teamB);
    /// For scenes that choose him themselves. Nothing happens for a man of another team.
    void SetOneInTeamGetBall(MatchTeam& team, int playerId);
    bool BallIsKickedThisTime() const;                 ///< since the last decision
    bool ShouldSmoothness() const;                     ///< nothing has happened since: who goes for it goes on
};

/// At somebody's feet, and not on its way: he runs with it, or has stopped it.
bool isAtFeet(const Football& ball);
/// It has been played high and has not come down yet.
bool isOverHeads(const Football& ball);
/// It comes down a step or two from where he is, or a few steps and no opponent is there before him: a user's man takes it, and the stick only
/// says where to, however long it is still in the air. While the stick leads him straight there he runs as he is told.
bool dropsNear(const Player& player);
/// Seconds until he and the ball are both where he will take it.
XNumber timeToBall(Player& player);
/// No opponent on his feet will be at it earlier than so many seconds after him.
bool isFirstAtBall(Player& player, XNumber lead);
/// Nobody fetches a shot. A user's man runs where he expects the rebound.
bool isShotOnItsWay(const Football& ball);
/// One of his side has shot, and the ball is on its way into the goal or just past it.
bool isOurShot(const Player& player);

/// Foresees who attacks, by who gets the ball, while the whole match still waits for a touch. Follows the above.
struct GodAttackStatePre {
    static void update(MatchTeam& teamA, MatchTeam& teamB);
};

/// Where the attackers are heading, as the defence sees it.
struct GodValidDefence {
    static XVector2 getAttackGetBallPoint(const GameMatch& match);
};
