#pragma once
#include "football/goal_types.h"
#include "math/vectors.h"

struct KickResult;
struct Player;
struct ShootActionResult;

/// Tells the match's report of a shot that has just been kicked. `charge`: 0 to 1, when the shooter began.
void reportShot(const Player& shooter, XGoalTypeEnum goal, const KickResult& kick, const ShootActionResult& touch,
                XNumber charge);
