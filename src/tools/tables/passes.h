#pragma once
#include "tools/tables/make_tables.h"

/// The speeds of ground and lofted passes, for the grids that `FootballConfig` describes.
std::span<const ComputedTable> passTables();
