#pragma once
// What the tables say of runs without the ball.
#include "config/tables/formation.h"
#include "config/tables/support.h"
#include "core/ordered_map.h"
#include "football/goal_types.h"
#include "football/team_ai.h"
#include "modules/module.h"

struct SupplyPointModule : ModuleSingleton<SupplyPointModule> {
    OrderedMap<int, SupplyPointKillRuleConfigItem> mDict;
    OrderedMap<int, PlayersSupplyDistanceConfigItem> mDict_dis;
    OrderedMap<int, SupplyHarmonizeDefenceConfigItem> mDict_defence;
    OrderedMap<int, SupplyJobBoddingConfigItem> mDict_job;

    void OnGameStart() override;

    // Null where the table says nothing.
    const SupplyPointKillRuleConfigItem* GetConfigByType(SupplyType type) const { return mDict.find(int(type)); }
    const PlayersSupplyDistanceConfigItem* GetDistanceByKey(int point, int formationId) const {
        return mDict_dis.find(GetKey(point, formationId));
    }
    const SupplyHarmonizeDefenceConfigItem* GetSupplyDefenceType(int id) const { return mDict_defence.find(id); }
    const SupplyJobBoddingConfigItem* GetSupplyJob(XGoalHeadTypeEnum goal) const { return mDict_job.find(int(goal)); }

    static int GetKey(int point, int formationId) { return point + formationId * 100; }
};
