#pragma once
// Does he dare to go for the ball? Both questions DRAW, unless there is nobody to take it from.

struct Player;

/// He sees how the man with the ball shields it, and waits for his moment.
bool haveProtectConsciousness(const Player& player);
/// Whether he may try. WRITES the answer, which holds for some seconds.
void couldSteal(Player& player);
