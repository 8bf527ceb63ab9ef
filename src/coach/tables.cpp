#include "coach/tables.h"

#include <algorithm>

#include "config/config_reader.h"
#include "core/format.h"
#include "core/log.h"
#include "modules/goal_tables.h"
#include "modules/rows_by.h"

template <class Row, class Test> static const Row* firstRow(const std::vector<Row>& rows, Test test) {
    const auto found = std::ranges::find_if(rows, test);
    return found == rows.end() ? nullptr : &*found;
}

void CCDataModule::OnGameStart() {
    freemoveArriveDisConfigs = ConfigReader::ReadCSV<FreeMoveArriveDisConfigItem>("coach/FreeMoveArriveDis");
    shootSpeedConfigs = ConfigReader::ReadCSV<CoachShootSpeedConfigItem>("coach/CoachShootSpeed");
    canKickBallDisConfigs = ConfigReader::ReadCSV<CanKickBallDisConfigItem>("coach/CanKickBallDis");
    coachScriptReplacementConfigs.clear();
    for (auto& row : ConfigReader::ReadCSV<CoachScriptReplacementConfigItem>("coach/CoachScriptReplacement")) {
        const auto where = formatText("coach/CoachScriptReplacement, event {0} of side {1}", row.event1, row.team);
        if (runGuarded(where, [&] { row.Init(); })) coachScriptReplacementConfigs.push_back(std::move(row));
    }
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
const CoachScriptReplacementConfigItem* CCDataModule::GetCoachScriptReplacementConfig(int team, int event1) const {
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
