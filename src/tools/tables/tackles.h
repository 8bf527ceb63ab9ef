#pragma once
#include "tools/tables/make_tables.h"

/// Which touch serves for which steal, slide and interception, and how the ball leaves it.
std::span<const ComputedTable> tackleTables();
