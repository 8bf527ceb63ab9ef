#pragma once
// Shots and clearances: the animations for them, and how fast a shot flies.
#include "config/tables/goalkeeper.h"
#include "config/tables/pass.h"
#include "config/tables/shot.h"
#include "core/ordered_map.h"
#include "football/goal_types.h"
#include "match/goals/goal_data.h"
#include "modules/module.h"

/// Shots with the foot.
struct ShootActionDataModule : ModuleSingleton<ShootActionDataModule> {
    struct Wish {
        XVector2 kickDir;
        XNumber kickSpeed;
        XNumber correctEnergy = 100;                   ///< 0 to 100
        bool needInstepKick = false;
    };
    void OnGameStart() override;
    /// DRAWS for the special move of a first-time shot, at most once for each angle. The result says nothing of
    /// direction and power.
    ShootActionResult GetAnimationByInput(XGoalTypeEnum goal, Player& player, const Wish& wish) const;

  private:
    std::vector<ShootActionDataConfigItem> shoot_configs;
    void searchFor(XGoalTypeEnum goal, Player& player, const Wish& wish, ShootActionResult& result,
                   int cheatAngle) const;
};

/// Shots with the head, and low ones in a dive.
struct ShootHeadModule : ModuleSingleton<ShootHeadModule> {
    void OnGameStart() override;
    ShootActionResult GetAnimationByInput(XGoalTypeEnum goal, Player& player, XVector2 kickDir,
                                          XNumber kickSpeed) const;

  private:
    std::vector<ShootHeadActionDataConfigItem> configItems;
};

struct ShootSpeedModule : ModuleSingleton<ShootSpeedModule> {
    void OnGameStart() override;
    /// Null for a goal that shoots without a table.
    const ShootSpeedConfigItem* GetConfigByType(XGoalTypeEnum goalType, const Player& owner) const;

  private:
    OrderedMap<int, ShootSpeedConfigItem> mDict;
    static int GetKey(int id, int identify) { return identify + 10 * id; }
};

/// Gestures after a shot that missed, and of a goalkeeper who waits for a free kick.
struct ShootingNoGoalModule : ModuleSingleton<ShootingNoGoalModule> {
    void OnGameStart() override;
    const ShootingNoGoalActionDataConfigItem* GetConfigByType1(int type) const {
        return mDict_shootingNoGoal.find(type);
    }
    const std::vector<WaitingForFreeKickGKActionDataConfigItem>& GetGKRemindHashs() const {
        return mList_waitingForGKRemind;
    }

  private:
    OrderedMap<int, ShootingNoGoalActionDataConfigItem> mDict_shootingNoGoal;
    std::vector<WaitingForFreeKickGKActionDataConfigItem> mList_waitingForGKRemind;
};

struct ClearanceActionDataModule : ModuleSingleton<ClearanceActionDataModule> {
    void OnGameStart() override;
    ClearanceActionResult getResult(XGoalTypeEnum goal, Player& player, XVector3 kickDir, XNumber kickSpeed) const;

  private:
    std::vector<ClearanceActionDataConfigItem> configs;
};

struct ClearanceHeadActionDataModule : ModuleSingleton<ClearanceHeadActionDataModule> {
    void OnGameStart() override;
    ClearanceActionResult getResult(XGoalTypeEnum goal, Player& player, XVector3 kickDir, XNumber kickSpeed) const;

  private:
    std::vector<ClearanceHeadActionDataConfigItem> configs;
};
