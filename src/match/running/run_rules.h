#pragma once
// A table that says how a footballer with a head goal runs, by where he, the ball and his place are. Trees do that for
// those in a match; tools may ask here.
#include <functional>

#include "config/tables/free_move.h"
#include "core/ordered_map.h"
#include "football/goal_types.h"
#include "modules/module.h"

struct Player;

struct PlayerMoveTypeDataModule : ModuleSingleton<PlayerMoveTypeDataModule> {
    struct PlayerMoveTypeData {
        MoveType moveType{};
        std::vector<std::function<bool(const Player&)>> conditions;    ///< all have to hold
        bool CheckCondition(const Player& player) const;
    };
    OrderedMap<XGoalHeadTypeEnum, std::vector<PlayerMoveTypeData>> moveTypeDict;

    void OnGameStart() override;                       ///< throws TableError for a rule that nobody can read
    /// By the first rule that holds for his running head goal.
    MoveType GetMoveType(const Player& player, MoveType defaultType) const;
    MoveType GetMoveType(const Player& player) const;
};
