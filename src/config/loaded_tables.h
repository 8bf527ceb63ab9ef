#pragma once
// What the game's tables take, for tools that look at the memory. The rows themselves lie in the modules, which have no
// field lists.
#include <map>

#include "serialization/fields.h"

struct LoadedTable {
    const FieldType* row = nullptr;
    size_t rows = 0, bytes = 0;                        ///< of the last time that it was read; without long texts
};
const std::map<std::string, LoadedTable, std::less<>>& loadedTables();
