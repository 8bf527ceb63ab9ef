#pragma once
#include "tools/tables/make_tables.h"

/// Which touch serves for which dribble, and how fast the ball leaves it.
std::span<const ComputedTable> dribbleTables();

/// Touches that take the ball on. They come first after a stop or a turn, and he turns again at once only when the stick does.
extern const std::vector<int> straightOn;
