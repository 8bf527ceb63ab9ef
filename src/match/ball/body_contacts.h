#pragma once
// The ball against bodies: it bounces off footballers who do not play it.

struct GameMatch;
struct Player;

/// Whoever has the ball, and his team-mates, let it pass. DRAWS, as kicks do.
void handleCapsules(GameMatch& match);
void handleCapsule(Player& player);
/// A fast high ball across his way passes his legs.
bool IsStopLegCapsule(const Player& player);
