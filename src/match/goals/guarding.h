#pragma once
#include "math/vectors.h"

struct Player;

/// Where a goalkeeper waits for a shot. WRITES, as his judgement of the ball does.
XVector2 getGuardPosition(Player& keeper);
