#pragma once
#include "tools/tables/make_tables.h"

/// What footballers play when they run into each other, or keep out of each other's way.
std::span<const ComputedTable> contactTables();
