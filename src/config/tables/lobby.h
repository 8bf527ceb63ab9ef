#pragma once
// What the lobby's scripts know. Where there are no scripts, the sample teams of lobby/ play.
#include "config/tables/columns.h"
#include "football/footballer_card.h"
#include "football/lobby_looks.h"
#include "football/lobby_records.h"

/// A footballer of the sample teams. Attributes go from 0 to 300.
struct FootballerConfigItem {
    COLUMNS(FootballerConfigItem,
        (int, ID), (std::string, name, cloth_name), (int, number), (XNumber, height, weight), (int, expert_foot),
        (std::string, good_at, may_at), (IntList, spmove_list), (int, RATINGS()))
    PlayerPropertyConfigData card() const;
};

/// A text that the start-up update shows: "English^Retry|Chinese^...".
TABLE_ROW(localizationConfigItem, (std::string, key, value));

/// A feature of the lobby, as its scripts describe it.
TABLE_ROW(function_openConfigItem,
    (int, id, level, task_id, task_state, stage_id, stage_complete_num, function_id, guide_main_group_id),
    (std::string, describe));
