#pragma once
#include "tools/tables/make_tables.h"

/// Which touch serves for which dribble, and how fast the ball leaves it.
std::span<const ComputedTable> dribbleTables();
