#pragma once
// How good places are: to shoot from, to be passed to, to defend from. Both match modes judge alike.
#include "football/team_ai.h"
#include "math/vectors.h"

class GoalDoor;

XNumber openingOf(const GoalDoor& goal, XVector2 place);           ///< degrees between the posts, as seen from there

// ---- attackers: 0 to 100 ----

XNumber attackScore(XVector2 place, const GoalDoor& goal);         ///< for a shot: near the goal, and wide open
/// For a pass: neither near the ball nor far from it, and he has nearly arrived where he runs to.
XNumber passScore(XVector2 place, XVector2 target, XVector2 ballBase, XNumber ownAttackScore);

// ---- defenders ----

/// In front of the attack: within `cone` degrees of its direction, up to `ahead` metres at `angleMin` and `aside` at
/// `angleMax`; and all round, nearer than `near`.
struct EffectiveArea {
    XNumber cone, angleMin, angleMax, ahead, aside, near;
    bool holds(XVector2 way, XVector2 attackDir) const;
};
/// `Has`: he has the attack under control there. `CanBe`: he can still get it. Near the own goal it is smaller, and
/// larger for somebody who was there before.
const EffectiveArea& effectiveArea(AreaEffectively area, bool isNearGoal, bool wasIn);

/// He has to brake before he can turn `way`, as he runs `ahead`. `turn`: by how many degrees somebody has to turn who
/// is steered; 0 for all others. WRITES the answer, which makes the next one more likely.
bool hasToBrake(XVector2 way, XVector2 ahead, XNumber turn, bool isWide, bool& wasIn);
