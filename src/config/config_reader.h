#pragma once
// How the game gets at its tables:
//
//     for (BufferConfigItem& buff : ConfigReader::ReadCSV<BufferConfigItem>("match/Buffer")) ...
//
// The packed game reads packed rows; tests and developer tools read the texts below data/config/. Missing tables have
// no rows. A broken one throws TableError, which says what is wrong with it; one that a patch brought makes way for the
// package's. Main thread only.
#include "config/table.h"

struct ConfigReader {
    /// By the name below "config/", without extension.
    template <class Row> static std::vector<Row> ReadCSV(std::string_view name) { return read<Row>(name, false); }
    /// For rows that are found by their place.
    template <class Row> static std::vector<Row> ReadArray(std::string_view name) { return read<Row>(name, true); }

    // Always the text, also in the packed game.
    static TableData ReadCSV(std::string_view name);
    static std::string ReadText(std::string_view name);
    /// Where the asset tools look for texts. False, with a log line, when it could not be written.
    static bool WriteCSV(std::string_view name, const TableData& table);

    /// Into a list that is described by its type.
    static void readRows(std::string_view name, const FieldType& rows, void* list, bool array);

  private:
    template <class Row> static std::vector<Row> read(std::string_view name, bool array) {
        std::vector<Row> rows;
        readRows(name, typeOf<std::vector<Row>>, &rows, array);
        return rows;
    }
};
