#pragma once
// What must hold between and within tables, so that the modules that read them can rely on it.
#include <span>
#include <string_view>

#include "serialization/fields.h"

struct TableRule {
    enum Kind {
        refersTo,                                      ///< each value is one of the other column, `target`
        refersToOrNone,                                ///< or 0 or less
        named,                                         ///< each value is one of an enumeration
        unique,                                        ///< no two rows of a file agree in all these columns
        notZero,                                       ///< where an empty cell would do harm
        rising,                                        ///< from row to row, or inside a list
        falling,                                       ///< the same, and no two are equal
        atMost,                                        ///< no number is greater than `count`
        isPoint,                                       ///< each value is a point, line or side of a formation
        isPlace,                                       ///< each value is the place of a row of the same table, from 0
        holds,                                         ///< `count` entries or more in each list
        holdsAtMost,                                   ///< `count` entries or fewer
        sideBySide,                                    ///< the lists of a row are equally long
        oneLonger,                                     ///< each has one entry more than the first: bands and their bounds
        has,                                           ///< a table with rows has one with the value `count`
        complete,                                      ///< a table with rows has one for each value of an enumeration
    };
    const char* row;                                   ///< the row class, without "ConfigItem"
    const char* columns;                               ///< with blanks between; by the names of the members
    Kind kind;
    std::string_view target = {};                      ///< "Area3DData.id"
    int count = 0;                                     ///< for references: only so many values of each cell; 0: all
    const EnumNames& (*names)() = nullptr;
};

std::span<const TableRule> tableRules();

/// Without rows in these a match crashes, or stands still for ever. Names as in `tableFiles`.
std::span<const std::string_view> neededTables();
