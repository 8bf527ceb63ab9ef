#pragma once
// Reflexes: what a footballer does whatever his user, his tree or the match state wanted of him in this frame.
#include <optional>

#include "football/goal_types.h"

struct Player;

/// Asked once a frame, before his goals. Nothing when none applies. WRITES what the goal needs that it asks for.
std::optional<XGoalHeadTypeEnum> handleReflexes(Player& player);
