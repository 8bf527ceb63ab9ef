#pragma once
#include "tools/tables/make_tables.h"

/// Which touch serves for which pass, shot and clearance.
std::span<const ComputedTable> kickTables();
