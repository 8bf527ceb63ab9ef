#pragma once
// Tables that the game computes for itself, because they must agree with its physics or with other data.
#include <initializer_list>
#include <span>
#include <string>
#include <vector>

struct ComputedTable {
    const char* name;                                  ///< as in the list of tables
    std::string (*text)();
};
std::vector<ComputedTable> computedTables();

/// Lists of touches, one behind the other.
std::vector<int> joined(std::initializer_list<std::vector<int>> lists);

/// Writes them to data/config/, and for tables without a file one with their keys. Gives the number of files that are
/// new or changed.
int makeTables();
