#pragma once
// Where a defender meets an attacker: on the attacker's way, at the point where both arrive together.
#include "match/fields.h"
#include "math/vectors.h"

/// The attacker starts at `fp` in the direction `referDir`. `waitsForBall`: only when the ball is there.
XVector2 GetLinePos(const Player& owner, const Player& attacker, XNumber ownSpeed, XVector2 referDir, XVector2 fp,
                    bool waitsForBall = false);
/// How fast he really gets there: slower, the more he has to turn.
XNumber GetMSpeed(const Player& owner);

/// Where he stands against the attacker on whom the defence gathers; (0, 0) when there is none. Worked out once a frame.
/// WRITES it, and the direction in which he looks from there. The point moves by 3 metres at most.
XVector2 GetDefencePointClassic(Player& player);
