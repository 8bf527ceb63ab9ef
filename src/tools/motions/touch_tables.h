#pragma once
#include "tools/tables/make_tables.h"

/// Where and when the sample movements meet the ball, and how fast a man is who begins or ends them.
std::span<const ComputedTable> touchTables();
