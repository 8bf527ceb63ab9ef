#pragma once
// Animations that corrections of the pose leave alone.
#include <unordered_set>

#include "core/ordered_map.h"
#include "football/goal_types.h"
#include "math/number.h"
#include "modules/module.h"

struct IKDataModule : ModuleSingleton<IKDataModule> {
    OrderedMap<int, XNumber> mNoIKGoals;               ///< by goal: the share of the animation until which he looks ahead
    std::unordered_set<int> noFootIK;                  ///< animations whose feet are never held

    void OnGameStart() override;
    bool needIKBodyAndHead(XGoalTypeEnum goal, XNumber normalizedTime) const {
        const XNumber* const until = mNoIKGoals.find(int(goal));
        return !until || normalizedTime > *until;
    }
    bool NeedTarselIK(int hash) const { return !noFootIK.contains(hash); }
};

/// Animations in which he is quick on his feet.
struct AgileTimeDataModule : ModuleSingleton<AgileTimeDataModule> {
    std::unordered_set<int> AgileIdList;

    void OnGameStart() override;
    bool isAglineAnim(int hash) const { return AgileIdList.contains(hash); }
};

/// Animations out of which he may turn on the spot, however fast he is.
struct FixdTurnWhiteListModule : ModuleSingleton<FixdTurnWhiteListModule> {
    std::unordered_set<int> list;

    void OnGameStart() override;
    bool inWhiteList(int hash) const { return list.contains(hash); }
};
