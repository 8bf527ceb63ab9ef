#pragma once
// Whether a footballer runs upfield or back for good, or only for a moment.
#include "football/moves.h"
#include "math/int_math.h"

/// Once a frame. `active` runs from -100 to 120, by `add` and `sub` at most. `towardsGoal`: his speed in the direction
/// of his side's attack.
void updateMomentum(XNumber& active, StableState& state, XNumber towardsGoal, XNumber add, XNumber sub);
