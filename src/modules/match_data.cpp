#include "modules/match_data.h"

#include "config/config_reader.h"

void MatchDataModule::OnGameStart() {
    deadStateList = ConfigReader::ReadCSV<MatchStateDeadConfigItem>("match/MatchStateDead");
    for (auto& row : ConfigReader::ReadCSV<MatchStateConfigConfigItem>("match/MatchStateConfig"))
        stateMap.insert(int{row.id}, row);
    for (auto& row : ConfigReader::ReadCSV<PhysicShoveDataConfigItem>("match/PhysicShoveData"))
        physicShoveData.insert(int{row.goalid}, row);
}

const MatchStateDeadConfigItem* MatchDataModule::getDeadData(MatchStateEnum state) const {
    for (const MatchStateDeadConfigItem& row : deadStateList) if (row.state == state) return &row;
    return nullptr;
}

const PhysicShoveDataConfigItem& MatchDataModule::getPhysicShoveData(int goalHeadType) const {
    static const PhysicShoveDataConfigItem empty;
    const PhysicShoveDataConfigItem* const row = physicShoveData.find(goalHeadType);
    return row ? *row : empty;
}
