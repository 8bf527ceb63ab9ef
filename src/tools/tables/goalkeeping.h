#pragma once
#include "tools/tables/make_tables.h"

/// Which movement serves for which save, and how he gets up after it.
std::span<const ComputedTable> goalkeepingTables();
