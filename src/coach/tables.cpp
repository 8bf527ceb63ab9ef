#include "coach/tables.h"

#include <algorithm>

#include "config/cells.h"
#include "modules/goal_tables.h"
#include "modules/rows_by.h"

template <class Row, class Test> static const Row* firstRow(const std::vector<Row>& rows, Test test) {
    const auto found = std::ranges::find_if(rows, test);
    return found == rows.end() ? nullptr : &*found;
}

// ---- places in cells: "line,side;line,side" ----

/// The numbers of each part.
static std::vector<std::vector<int>> partsOf(std::string_view cell) {
    std::vector<std::vector<int>> parts;
    if (cell.empty() || cell == "0") return parts;
    for (const std::string_view part : splitAt(cell, ';')) {
        std::vector<int>& numbers = parts.emplace_back();
        for (const std::string_view number : splitAt(part, ',')) numbers.push_back(listedNumber(number));
        if (numbers.size() < 2) throw std::invalid_argument(quoted(cell) + " is no list of places");
    }
    return parts;
}

static std::vector<FormationConfig> placesOf(std::string_view cell) {
    std::vector<FormationConfig> places;
    for (const std::vector<int>& part : partsOf(cell))
        places.push_back({.line = part[0] == -1 ? FormationLine::AllLine : FormationLine(part[0]),
                          .side = part[1] == -1 ? FormationSide::AllPosition : FormationSide(part[1])});
    return places;
}

CCDataModule::ScriptReplacement::ScriptReplacement(const CoachScriptReplacementConfigItem& row)
    : CoachScriptReplacementConfigItem(row), event1Places(placesOf(event1_player_position)),
      event2Places(placesOf(event2_player_position)) {
    for (const std::vector<int>& part : partsOf(limit_zone))
        preferredZones.push_back(
            {{.line = FormationLine(part[0]), .side = FormationSide(part[1])}, {part.begin() + 2, part.end()}});
}

// ---- the tables ----

void CCDataModule::OnGameStart() {
    freemoveArriveDisConfigs = ConfigReader::ReadCSV<FreeMoveArriveDisConfigItem>("coach/FreeMoveArriveDis");
    shootSpeedConfigs = ConfigReader::ReadCSV<CoachShootSpeedConfigItem>("coach/CoachShootSpeed");
    canKickBallDisConfigs = ConfigReader::ReadCSV<CanKickBallDisConfigItem>("coach/CanKickBallDis");
    coachScriptReplacementConfigs.clear();
    for (const auto& row : ConfigReader::ReadCSV<CoachScriptReplacementConfigItem>("coach/CoachScriptReplacement"))
        coachScriptReplacementConfigs.emplace_back(row);
    hightlightConfigs = ConfigReader::ReadCSV<CoachHightLightConfigItem>("coach/CoachHightLight");
    mDict_child = readRowsBy<CoachXGoalTypeEnumConfigItem>(&CoachXGoalTypeEnumConfigItem::id, "coach/CoachXGoalTypeEnum");
    mDict_head = readRowsBy<CoachXGoalHeadTypeEnumConfigItem>(&CoachXGoalHeadTypeEnumConfigItem::id, "coach/CoachXGoalHeadTypeEnum");
}

const FreeMoveArriveDisConfigItem* CCDataModule::getFreeMoveArriveDisConfig(CXGoalHeadTypeEnum goal) const {
    return firstRow(freemoveArriveDisConfigs, [&](const auto& row) { return row.id == int(goal); });
}
const CoachShootSpeedConfigItem* CCDataModule::getShootSpeedConfig(CXGoalHeadTypeEnum goal, bool headKick) const {
    return firstRow(shootSpeedConfigs, [&](const auto& row) { return row.id == int(goal) * 10 + headKick; });
}
const CCDataModule::ScriptReplacement* CCDataModule::GetCoachScriptReplacementConfig(int team, int event1) const {
    return firstRow(coachScriptReplacementConfigs, [&](const auto& row) { return row.team == team && row.event1 == event1; });
}
XNumber CCDataModule::getCanKickBallDis(CXGoalHeadTypeEnum goal) const {
    const auto* const row = firstRow(canKickBallDisConfigs, [&](const auto& each) { return each.id == int(goal); });
    return row ? row->dis_KickBall : XNumber::half;
}
int CCDataModule::GetHighlightCheckZoneId(int highlight) const {
    const auto* const row = firstRow(hightlightConfigs, [&](const auto& each) { return each.type == highlight; });
    return row ? row->zone : 0;
}

bool CCDataModule::CheckGoalType(CXGoalHeadTypeEnum goal, HeadGoalType type) const {
    return belongsTo(mDict_head.find(int(goal)), type);
}
bool CCDataModule::CheckGoalType(CXGoalTypeEnum goal, ChildGoalType type) const {
    return belongsTo(mDict_child.find(int(goal)), type);
}

void joinCoachModules() { ModuleManager::join<CCDataModule>(); }
