#pragma once
// Winning the ball by himself: steals and interceptions that nobody has to ask for. All DRAW, at the most where each rule
// asks for chance, and WRITE what their goal plays.

struct Player;

bool handleAutoSteal(Player& player);                  ///< from a man who has the ball
bool handlePredictSteal(Player& player);               ///< at the moment of a feint
bool handleInterceptBall_Normal(Player& player);       ///< a pass
bool handleInterceptShoot(Player& player);             ///< he throws himself into a shot

bool isChasing(const Player& player);                  ///< the man with the ball runs away from him

/// His user asks for a tackle: does the ball come to where his foot can take it? Nothing is left to chance. WRITES how.
bool findAskedSteal(Player& player);
/// Or near it? After one who runs away he only runs: he would fall behind. WRITES how.
bool findLunge(Player& player);
/// A slide that takes the ball, and not a man beside it: he would lie there for more than a second, or foul him.
bool wouldSlideIntoBall(Player& player);
