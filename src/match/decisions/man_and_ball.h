#pragma once
// How a footballer stands to the ball, to the opponents and to a kick that he is about to make.
#include <span>

#include "football/match_state.h"
#include "football/sides.h"
#include "math/vectors.h"

struct Football;
struct Player;

// ---- he and the ball ----

XNumber getDistance_Ball2Forward(const Player& player);    ///< metres that it lies to one side of his way
XVector2 getPoint_Cross_PlayerAndBall(const Player& player);   ///< on the ball's line, nearest to him
/// What takes a point out of the ball's way while his side attacks; zero when it is far enough from it.
XVector2 BallConflict(const Player& player, XVector2 place);
/// The ball is on the pitch, and in so many seconds it will not be.
bool WillBallOutCrossSideLine(const Football& ball, int seconds);

// ---- where he stands ----

bool isInOppRegion(const Player& player, int regionHash);
bool isInArea_InterceptBall(const Player& player);     ///< where his team gets into the way of passes
/// From the point to the nearest of them; there must be one.
XNumber GetMinDisPlayer2Point(std::span<Player* const> players, XVector2 point);

// ---- what he is about ----

bool IsInAir(const Player& player);                    ///< he jumps
bool IsAimTargetPlayer(const Player& player);          ///< he is about to kick: a pass, a shot or a clearance
bool IsAimUrgencyPlayer(const Player& player);         ///< the same, or he gets the ball
/// A user may steer that side in a match of this kind.
bool IsPlayerController(TeamCamp camp, MatchTypeEnum match);
