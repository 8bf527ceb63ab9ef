#pragma once
// Which row class each table has: by this list tables are checked, packed and registered.
#include <memory>
#include <span>
#include <string_view>

#include "serialization/fields.h"

struct TableFile {
    const char* name;                                  ///< below "config/", without extension
    const FieldType* rows;                             ///< the list of its row class
    std::shared_ptr<void> (*make)();                   ///< an empty one
    bool array;                                        ///< rows are found by their place: no comments among them
    void (*init)(void* row);                           ///< what the module that reads it calls; null for plain rows

    const Record& row() const { return rows->item->record(); }
};

std::span<const TableFile> tableFiles();

/// Lets stored data name the rows, also those of tables that only scripts and tools read.
void registerTables();
