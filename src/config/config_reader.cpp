#include "config/config_reader.h"

#include "config/loaded_tables.h"
#include "config/settings/all.h"
#include "core/format.h"
#include "core/log.h"
#include "core/utf8.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

static std::string pathOf(std::string_view name) { return std::string(ResPath::DIR_CONFIG).append(name); }

static std::map<std::string, LoadedTable, std::less<>> noted;
const std::map<std::string, LoadedTable, std::less<>>& loadedTables() { return noted; }

/// A damaged one of the update folder makes way for the package's.
static void readPacked(std::string_view name, const FieldType& rows, void* list) {
    const std::string path = lowerCase(pathOf(name));
    if (const std::optional<Bytes> packed = DataFiles::loadLz4Bytes(path)) {
        Reader in(*packed);
        ::read(in, rows, list);
        if (in.left() > 0) in.fail("there is more than its rows");
        if (in.ok()) return;
        const std::string wrong = formatText("{0}: {1}", name, in.error());
        if (!SettingFiles::setAside(path, wrong)) throw TableError(wrong);
        rows.list->resize(list, 0);                    // what was read before the damage is worthless
    } else if (!SettingFiles::setAside(path, path + " cannot be unpacked")) {
        return XLogger::LogErrorFormat("{0}: the package has no such table", name);
    }
    readPacked(name, rows, list);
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
