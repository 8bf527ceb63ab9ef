#pragma once
#include "tools/tables/make_tables.h"

/// How long footballers need to a point, for the grid that `FreeMoveConfig` describes.
ComputedTable arrivalTable();
