#include "config/config_reader.h"

#include "core/format.h"
#include "core/log.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

static std::string pathOf(std::string_view name) { return std::string(ResPath::DIR_CONFIG).append(name); }

void ConfigReader::readRows(std::string_view name, const FieldType& rows, void* list, bool array) {
    if (!DataFiles::useAB) return parseTable(ReadText(name), name, rows, list, array);
    const std::optional<Bytes> packed = DataFiles::loadLz4Bytes(pathOf(name));
    if (!packed) return XLogger::LogErrorFormat("{0}: the package has no such table", name);
    Reader in(*packed);
    ::read(in, rows, list);
    if (in.left() > 0) in.fail("there is more than its rows");
    if (!in.ok()) throw TableError(formatText("{0}: {1}", name, in.error()));
}

TableData ConfigReader::ReadCSV(std::string_view name) { return TableData(ReadText(name)); }
std::string ConfigReader::ReadText(std::string_view name) { return DataFiles::loadCsv(pathOf(name)); }

bool ConfigReader::WriteCSV(std::string_view name, const TableData& table) {
    return XFile::WriteAllText(formatText("Assets/ResourcesAB/config/{0}.csv", name), table.Serialize());
}
