#pragma once
#include "tools/tables/make_tables.h"

/// Which touch takes which ball, how fast the ball leaves it, and what may follow.
std::span<const ComputedTable> firstTouchTables();
