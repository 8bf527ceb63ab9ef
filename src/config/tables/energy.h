#pragma once
// Charging of kicks, and buffs.
#include "config/tables/columns.h"

/// How a held button charges: percent after each thirtieth of a second. `timeNum` is the full time.
TABLE_ROW(EnergyTypeConfigItem, (int, id), (XNumber, timeNum), (Numbers<21>, (energy, .column = "energy0")));

/// Changes attributes for a while: `list_value` runs beside `list_property` and is added, or multiplied where
/// `addType` is not 0.
TABLE_ROW(BufferConfigItem,
    (int, id), (IntList, list_property), (NumberList, list_value), (int, addType, endType),
    (XNumber, time, timeReset, maxChangeValue, maxValue));
