#pragma once
// Animations with which footballers keep out of each other's way, and out of the ball's.
#include "config/tables/contact.h"
#include "core/ordered_map.h"
#include "football/moves.h"
#include "football/player_state.h"
#include "match/touches/touch_areas.h"
#include "modules/module.h"

struct Player;

struct AvoidBallDataModule : ModuleSingleton<AvoidBallDataModule> {
    using Touches = std::vector<const Area3DDataConfigItem*>;

    OrderedMap<int, Touches> mDatas;                   ///< by direction of the run and foot
    OrderedMap<int, AvoidJumpActionDataConfigItem> mDictAvoidJump;

    void OnGameStart() override;
    /// Steps out of the ball's way, for one who looks and runs like this; null where there are none.
    const Touches* getConfig(XVector2 forward, XVector2 speedForward, FeetStatus feetStatus) const;
    /// A jump over somebody; `angle` is 1 when their ways cross by more than 45 degrees.
    const AvoidJumpActionDataConfigItem* GetConfig_AvoidJump(FeetStatus feet, int speed, int angle) const;
};

/// Why he avoids somebody, and how that one comes.
struct AvoidReason {
    bool isSteal = false;                              ///< the other one has just gone for the ball
    bool isFast = false;
    FeetStatus foot{};
    bool fromRight = false;
};

struct AvoidDataModule : ModuleSingleton<AvoidDataModule> {
    OrderedMap<int, IntList> avoidActions;             ///< steps, by `Area2DDataConfigItem::id`
    std::vector<BufferAndPushActionDataConfigItem> list_avoudPush;

    void OnGameStart() override;
    /// The first step that fits; without `InArea` there is none.
    Area2DResult SetAvoidAnim(Player& player, const Player& opp, AvoidReason reason) const;
    int GetAvoidPushHash(AvoidPushType type) const;    ///< DRAWS one; 0 for none
};
