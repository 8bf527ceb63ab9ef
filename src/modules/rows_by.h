#pragma once
// Tables whose rows are found by a key.
#include "config/config_reader.h"
#include "core/format.h"
#include "core/ordered_map.h"

/// Throws TableError when a key stands there twice.
template <class Row> OrderedMap<int, Row> rowsBy(int Row::*key, std::string_view table, std::vector<Row> rows) {
    OrderedMap<int, Row> byKey;
    byKey.reserve(rows.size());
    for (Row& row : rows) {
        const int id = row.*key;
        if (!byKey.insert(id, std::move(row)).second)
            throw TableError(formatText("{0}: {1} stands there twice", table, id));
    }
    return byKey;
}
template <class Row> OrderedMap<int, Row> readRowsBy(int Row::*key, std::string_view table) {
    auto rows = ConfigReader::ReadCSV<Row>(table);
    if constexpr (requires(Row& row) { row.Init(); }) for (Row& row : rows) row.Init();
    return rowsBy(key, table, std::move(rows));
}
