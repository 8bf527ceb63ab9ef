#pragma once
// How a defender stands to the attacker whom his side watches, and where he can stop him.
#include <optional>
#include <vector>

#include "math/vectors.h"

struct Player;

/// Some metres before that attacker, on his way to the goal, while the ball is still to come and the goal is far.
bool inNiceDefenceArea(const Player& defender);
/// The attack is so near his goal that he may turn and brake as fast as he can. Only for the back line.
bool otherCondition2SuperTransAndSuperStop(const Player& defender);

/// He runs at full speed, the attacker sets off from `from` in `delay` seconds, along `way` (of length 1) at `speed`: where
/// they meet, at most 20 metres on, also for who only runs after him. Nothing for who comes too late from the side.
std::optional<XVector2> GetDefenceMeetPoint(const Player& defender, XVector2 from, XVector2 way, XNumber speed,
                                            XNumber delay);
/// The same for an attacker as he runs now. After a pass he sets off when he has got the ball.
std::optional<XVector2> GetDefenceMeetPoint(const Player& defender, const Player& attacker, XVector2 from, XVector2 way);

/// A strip along a way: metres to its right and ahead of its start.
struct StripArea { XNumber rightMin, rightMax, aheadMin, aheadMax; };
bool IsOpponentPlayerInArea(XVector2 start, XVector2 end, const StripArea& area, const std::vector<Player*>& opponents);
