#pragma once
// The ball against bodies: it bounces off footballers who do not play it.

#include "math/vectors.h"

struct GameMatch;
struct Player;

/// Whoever has the ball, and his team-mates, let it pass. DRAWS, as kicks do.
void handleCapsules(GameMatch& match);
void handleCapsule(Player& player);
/// A fast high ball across his way passes his legs.
bool IsStopLegCapsule(const Player& player);
/// A user's man wants the ball, and a kick of the others comes past him: he does not run on beside it, but closes its way with
/// his legs. So does he who tackles a dribbler as they run at each other. A slow ball he takes with a touch, and one that leaves him he
/// does not reach.
bool closesWay(const Player& player);
/// The way of a foot that he puts before a ball which he would else let pass; zero when he doesn't.
XVector3 footIntoWay(const Player& player);
