#pragma once
// What the coach mode looks up. Clips and cameras have a module of their own.
#include "config/tables/coach.h"
#include "core/ordered_map.h"
#include "football/coach.h"
#include "football/formation.h"
#include "football/goal_types.h"
#include "modules/module.h"

struct CCDataModule : ModuleSingleton<CCDataModule> {
    std::vector<FreeMoveArriveDisConfigItem> freemoveArriveDisConfigs;
    std::vector<CoachShootSpeedConfigItem> shootSpeedConfigs;
    std::vector<CanKickBallDisConfigItem> canKickBallDisConfigs;
    OrderedMap<int, CoachXGoalTypeEnumConfigItem> mDict_child;
    OrderedMap<int, CoachXGoalHeadTypeEnumConfigItem> mDict_head;
    std::vector<CoachScriptReplacementConfigItem> coachScriptReplacementConfigs;
    std::vector<CoachHightLightConfigItem> hightlightConfigs;

    void OnGameStart() override;
    // Null without a row.
    const FreeMoveArriveDisConfigItem* getFreeMoveArriveDisConfig(CXGoalHeadTypeEnum goal) const;
    const CoachShootSpeedConfigItem* getShootSpeedConfig(CXGoalHeadTypeEnum goal, bool headKick) const;
    const CoachScriptReplacementConfigItem* GetCoachScriptReplacementConfig(int team, int event1) const;
    XNumber getCanKickBallDis(CXGoalHeadTypeEnum goal) const;   ///< half a metre without a row
    // False for a goal without a row.
    bool CheckGoalType(CXGoalHeadTypeEnum goal, HeadGoalType type) const;
    bool CheckGoalType(CXGoalTypeEnum goal, ChildGoalType type) const;
    int GetHighlightCheckZoneId(int highlight) const;  ///< 0 without a row
};
/// Gives the module its place in the order in which modules start.
void joinCoachModules();
