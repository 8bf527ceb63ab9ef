#pragma once
// Two rows that do not come from a table of the match.
#include "config/tables/columns.h"

/// A text that the start-up update shows: "English^Retry|Chinese^...".
TABLE_ROW(localizationConfigItem, (std::string, key, value));

/// A feature of the lobby, as its scripts describe it.
TABLE_ROW(function_openConfigItem,
    (int, id, level, task_id, task_state, stage_id, stage_complete_num, function_id, guide_main_group_id),
    (std::string, describe));
