#pragma once
// What the tables say of match states, and of shoving in each head goal.
#include "config/tables/contact.h"
#include "config/tables/flags.h"
#include "core/ordered_map.h"
#include "modules/module.h"

struct MatchDataModule : ModuleSingleton<MatchDataModule> {
    std::vector<MatchStateDeadConfigItem> deadStateList;
    OrderedMap<int, MatchStateConfigConfigItem> stateMap;
    OrderedMap<int, PhysicShoveDataConfigItem> physicShoveData;

    void OnGameStart() override;
    const MatchStateDeadConfigItem* getDeadData(MatchStateEnum state) const;   ///< null: no pause comes before it
    const MatchStateConfigConfigItem* getStateData(MatchStateEnum state) const { return stateMap.find(int(state)); }
    const PhysicShoveDataConfigItem& getPhysicShoveData(int goalHeadType) const;   ///< zeros for a goal without a row
};
