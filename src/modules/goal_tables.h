#pragma once
// What the tables say about goals, and who may break off whom.
#include "config/tables/animation.h"
#include "config/tables/difficulty.h"
#include "config/tables/flags.h"
#include "config/tables/goalkeeper.h"
#include "core/ordered_map.h"
#include "football/goal_types.h"
#include "football/moves.h"
#include "football/player_state.h"
#include "modules/module.h"

// False without a row.
bool belongsTo(const XGoalTypeEnumConfigItem* row, ChildGoalType type);
bool belongsTo(const XGoalHeadTypeEnumConfigItem* row, HeadGoalType type);

/// To which groups a goal belongs: whether it touches the ball, is a pass, a run to support ...
struct XGoalTypeEnumModule : ModuleSingleton<XGoalTypeEnumModule> {
    OrderedMap<int, XGoalTypeEnumConfigItem> mDict_child;
    OrderedMap<int, XGoalHeadTypeEnumConfigItem> mDict_head;

    void OnGameStart() override;
    bool CheckGoalType(XGoalTypeEnum goal, ChildGoalType type) const { return belongsTo(getChildGoalCfg(goal), type); }
    bool CheckGoalType(XGoalHeadTypeEnum goal, HeadGoalType type) const {
        return belongsTo(mDict_head.find(int(goal)), type);
    }
    const XGoalTypeEnumConfigItem* getChildGoalCfg(XGoalTypeEnum goal) const { return mDict_child.find(int(goal)); }
};
inline bool InCollection(XGoalTypeEnum goal, ChildGoalType type) {
    return XGoalTypeEnumModule::Instance().CheckGoalType(goal, type);
}
inline bool InCollection(XGoalHeadTypeEnum goal, HeadGoalType type) {
    return XGoalTypeEnumModule::Instance().CheckGoalType(goal, type);
}

struct PlayerDataModule : ModuleSingleton<PlayerDataModule> {
    OrderedMap<int, GkCatchBallFailConfigItem> catchUpData;        ///< how a goalkeeper gets up, by the failed save
    std::vector<DoubleAIConfigItem> needSecondaryGoalList;

    void OnGameStart() override;
    const GkCatchBallFailConfigItem* getCatchUpData(int hashId) const { return catchUpData.find(hashId); }
    /// Null where a tree needs no second decision beside this head goal.
    const DoubleAIConfigItem* GetNeedSecGoal(XGoalHeadTypeEnum goal) const;
};

/// A part of an animation: who may break it off, and which feet are on the ground.
struct InterruptData {
    XNumber time;                                      ///< its end, as a share of the animation
    ActionInterruptType type{};
    FeetStatus foot{};
};

struct InterruptDataModule : ModuleSingleton<InterruptDataModule> {
    OrderedMap<int, std::vector<InterruptData>> mDatas;            ///< by the animation's hash
    OrderedMap<int, InterrupGoalListConfigItem> mCouldInterruptActions;

    void OnGameStart() override;
    /// Null for an animation without such parts, and, with a word about it, behind the last of them.
    const InterruptData* getData(int nameHash, XNumber normalizedTime) const;
    /// Whether a goal may break off a touch, by the touch's `anim_type`.
    bool couldInterruptTouchAction(XGoalTypeEnum goal, int animType, bool isBeforeKick) const;
};
