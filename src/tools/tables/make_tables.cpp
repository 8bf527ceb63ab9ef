#include "tools/tables/make_tables.h"

#include <stdexcept>

#include "config/config_reader.h"
#include "config/tables/files.h"
#include "config/tables/free_move.h"
#include "config/tables/training.h"
#include "core/format.h"
#include "serialization/data_files.h"
#include "tools/motions/touch_tables.h"
#include "tools/tables/arrivals.h"
#include "tools/tables/contacts.h"
#include "tools/tables/dribbles.h"
#include "tools/tables/first_touches.h"
#include "tools/tables/goalkeeping.h"
#include "tools/tables/kicks.h"
#include "tools/tables/passes.h"
#include "tools/tables/tackles.h"

/// What footballers run in m/s when they give everything, by their speed attribute in percent.
static std::string sprintSpeeds() {
    // The other kinds of run are written for one man, and grow with how much faster than he a footballer is.
    XNumber speedOfOthers = 8;
    for (const auto& run : ConfigReader::ReadCSV<FreeMovesDataConfigItem>("match/FreeMovesData"))
        if (run.id == static_cast<int>(MoveType::SpeedUp)) speedOfOthers = run.forwardSpeed;

    std::vector<TestSprintSpeedConfigItem> rows(101);
    for (int percent = 0; percent <= 100; ++percent) {
        TestSprintSpeedConfigItem& row = rows[static_cast<size_t>(percent)];
        row.value = percent;
        row.sprintSpeed = XIntMath::Lerp(6.6_x, 9, XNumber(percent) / 100);
        row.sprintRatio = row.sprintSpeed / speedOfOthers;
    }
    return tableText(rows);
}

/// In m/s², by the attribute itself.
static std::string accelerations() {
    std::vector<TestAccelerationConfigItem> rows(301);
    for (int value = 0; value <= 300; ++value) {
        TestAccelerationConfigItem& row = rows[static_cast<size_t>(value)];
        row.id = row.value = value;
        row.Acceleration = XIntMath::Lerp(3, 6, XNumber(value) / 300);
    }
    return tableText(rows);
}

static constexpr ComputedTable tables[] = {
    {"match/Practice/TestSprintSpeed", sprintSpeeds},
    {"match/Practice/TestAcceleration", accelerations},
};
std::vector<ComputedTable> computedTables() {
    std::vector<ComputedTable> all(std::begin(tables), std::end(tables));
    all.push_back(arrivalTable());
    std::ranges::copy(passTables(), std::back_inserter(all));
    std::ranges::copy(touchTables(), std::back_inserter(all));
    for (const auto tablesOf :
         {dribbleTables, firstTouchTables, kickTables, contactTables, goalkeepingTables, tackleTables})
        std::ranges::copy(tablesOf(), std::back_inserter(all));
    return all;
}

std::vector<int> joined(std::initializer_list<std::vector<int>> lists) {
    std::vector<int> all;
    for (const auto& list : lists) all.insert(all.end(), list.begin(), list.end());
    return all;
}

int makeTables() {
    int changed = 0;
    const auto put = [&](std::string_view name, const std::string& text) {
        const std::string path = formatText("{0}{1}{2}.csv", ResPath::ResEditor, ResPath::DIR_CONFIG, name);
        if (XFile::Exists(path) && XFile::ReadAllText(path) == text) return;
        if (!XFile::WriteAllText(path, text)) throw std::runtime_error("cannot write " + path);
        ++changed;
    };
    for (const TableFile& file : tableFiles())
        if (ConfigReader::ReadText(file.name).empty()) put(file.name, tableText(*file.rows, file.make().get()));
    for (const ComputedTable& table : computedTables()) put(table.name, table.text());
    return changed;
}
