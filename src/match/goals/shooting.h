#pragma once
#include "football/goal_types.h"
#include "math/vectors.h"

struct KickResult;
struct Player;
struct ShootActionResult;

/// To where in their goal the stick points from there. Who points beside it means the corner there.
XVector2 aimAtGoal(const Player& shooter, XVector2 stick, XVector2 from);
/// Tells the match's report of a shot that has just been kicked. `charge`: 0 to 1, when the shooter began.
void reportShot(const Player& shooter, XGoalTypeEnum goal, const KickResult& kick, const ShootActionResult& touch,
                XNumber charge);
