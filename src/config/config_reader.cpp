#include "config/config_reader.h"

#include "config/loaded_tables.h"
#include "core/format.h"
#include "core/log.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

static std::string pathOf(std::string_view name) { return std::string(ResPath::DIR_CONFIG).append(name); }

static std::map<std::string, LoadedTable, std::less<>> noted;
const std::map<std::string, LoadedTable, std::less<>>& loadedTables() { return noted; }

static void readPacked(std::string_view name, const FieldType& rows, void* list) {
    const std::optional<Bytes> packed = DataFiles::loadLz4Bytes(pathOf(name));
    if (!packed) return XLogger::LogErrorFormat("{0}: the package has no such table", name);
    Reader in(*packed);
    ::read(in, rows, list);
    if (in.left() > 0) in.fail("there is more than its rows");
    if (!in.ok()) throw TableError(formatText("{0}: {1}", name, in.error()));
}

void ConfigReader::readRows(std::string_view name, const FieldType& rows, void* list, bool array) {
    if (DataFiles::useAB) readPacked(name, rows, list);
    else parseTable(ReadText(name), name, rows, list, array);
    const size_t count = rows.list->size(list);
    noted.insert_or_assign(std::string(name), LoadedTable{rows.item, count, count * rows.item->size});
}

TableData ConfigReader::ReadCSV(std::string_view name) { return TableData(ReadText(name)); }
std::string ConfigReader::ReadText(std::string_view name) { return DataFiles::loadCsv(pathOf(name)); }

bool ConfigReader::WriteCSV(std::string_view name, const TableData& table) {
    return XFile::WriteAllText(formatText("Assets/ResourcesAB/config/{0}.csv", name), table.Serialize());
}
