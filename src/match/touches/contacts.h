#pragma once
// How footballers react when their bodies meet.
#include <unordered_set>

#include "config/tables/contact.h"
#include "core/ordered_map.h"
#include "football/player_state.h"
#include "modules/module.h"

struct Player;

/// How one reacts who is hit.
struct CollisionDataModule : ModuleSingleton<CollisionDataModule> {
    OrderedMap<int, IntList> mConfigMap;               ///< animations, by `getId`
    std::unordered_set<int> listCollision;             ///< all of them

    void OnGameStart() override;
    static int getId(int region, int size, int from) { return region + 10 * size + 100 * from; }
    static int getId(BodyRegion region, ForceSize size, ForceFrom from) {
        return getId(int(region), int(size), int(from));
    }
    bool CheckCollisonHash(int hash) const { return listCollision.contains(hash); }
    int getAnimationHash(Player& player) const;        ///< for his last contact, the one that fits best; -1 for none
};

/// A shoulder that pushes a defender off the ball carrier's way.
struct BlockData {
    blockoutmoveactiondataConfigItem config;
    int anim = 0;
};

struct BlockOutModule : ModuleSingleton<BlockOutModule> {
    std::vector<BlockData> list;
    void OnGameStart() override;
    /// `direction` in whole degrees; null when there is none.
    const BlockData* GetBlockOutAnim(int pusher, int direction) const;
};

/// Stepping into somebody's way: steps to the side, by `Area2DDataConfigItem::id`.
struct StepBlockModule : ModuleSingleton<StepBlockModule> {
    IntList ids_success, ids_failure;
    void OnGameStart() override;
};

/// Limbs against which the ball and other bodies are tested.
struct BodyCapsuleModule : ModuleSingleton<BodyCapsuleModule> {
    std::vector<BodyCapsuleConfigItem> pCapsules;      ///< in the order of their table, by which they name each other
    IntList gkCheckArmCapsuleAnimHashs;                ///< goalkeepers meet the ball with their arms in these; ascending
    void OnGameStart() override;
    bool isGKCheckArmCapusleAnim(int animHash) const;
};
