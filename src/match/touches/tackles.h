#pragma once
// Winning the ball: the animations for steals, interceptions and slide tackles, and how fast the ball leaves them.
#include "config/tables/tackle.h"
#include "core/ordered_map.h"
#include "football/goal_types.h"
#include "football/kicks.h"
#include "match/touches/area_checker.h"
#include "modules/module.h"

/// Standing steals. Which ones are in question goes by how the ball rolls, seen from the way that he runs.
struct StealActionDataModule : ModuleSingleton<StealActionDataModule> {
    void OnGameStart() override;

    // May he take the ball now, and how? WRITE to whom of his team-mates a steal may play it. DRAW when it does.
    StealActionResult getStealResult(XGoalTypeEnum goal, Player& player, StealMode mode) const;
    /// Out of reach: with the foot that comes nearest to it. His leg may still meet it.
    StealActionResult getLunge(const Player& player) const;
    /// With the animations that cannot fail.
    StealActionResult getGuaranteeStealResult(XGoalTypeEnum goal, Player& player, StealMode mode) const;
    /// Against a feint that he sees through, or does not.
    StealActionResult getPredictStealResult(XGoalTypeEnum goal, Player& player, PredictStealType type) const;

    static StealAngle getAngleValue(const Player& player);

  private:
    OrderedMap<int, StealActionDataConfigItem> mConfigMap;         ///< by block + 10 · angle
    OrderedMap<int, IntList> mDictPredictSteal;
    OrderedMap<int, StealSpeedDataConfigItem> mSpeedMap;           ///< by 10 · id + corner of its box
    OrderedMap<int, StealActionDirectionDataConfigItem> mStealActionDirectionMap;
    mutable IntList animIdCheckCacheList1, animIdCheckCacheList2;  // scratch of one search
    struct Search;

    StealActionResult search(XGoalTypeEnum goal, Player& player, StealMode mode, bool isGuarante) const;
};

/// Getting into the way of a ball that somebody else shall have.
struct InterceptActionDataModule : ModuleSingleton<InterceptActionDataModule> {
    struct Active {
        InterceptActionResult ret;
        XNumber kickBallSpeed;
    };

    void OnGameStart() override;
    InterceptActionResult getResult(XGoalTypeEnum goal, Player& player) const;
    // These always find something where the table has a row: he throws himself into the way, wherever the ball is.
    InterceptActionResult getCrossResult(Player& player) const;
    InterceptActionResult getResult_InterceptShoot(Player& player) const;
    /// He kicks it away.
    Active getInterceptBallActiveActionDataResult(XGoalTypeEnum goal, Player& player) const;

    /// On which side of him he meets the ball's way, 1 to 5; -1 behind him.
    static int GetFaceToBall(const Player& player);
    /// The same for the way from the ball to his goal, 1 to 6.
    static int GetFaceToBallInShoot(const Player& player);

  private:
    OrderedMap<int, InterceptActionDataConfigItem> mDit_normal;
    OrderedMap<int, IntList> list_urgency;             ///< by side + 10 · kind of way
    OrderedMap<int, InterceptShootActionDataConfigItem> list_interceptShoot;
    IntList interceptBallActiveActionArea3DList;       ///< touches, and the speeds beside them
    NumberList interceptBallActiveActionKickBallSpeedList;
};

struct SlideTackleActionDataModule : ModuleSingleton<SlideTackleActionDataModule> {
    void OnGameStart() override;
    std::span<const Area3DItem> GetAnims() const { return list_slideTackleActions; }
    /// How he gets up after a slide; null for one that ends on his feet.
    const SlideTackleGetupDataConfigItem* getGetupID(int id) const { return mDictGetUp.find(id); }
    /// A slide that does not reach the ball: `XParam` and `YParam` are the seconds between which he turns to it.
    Area3DResult getFakeResult(Player& player) const;

  private:
    std::vector<SlideTackleActionDataConfigItem> rows;
    std::vector<Area3DItem> list_slideTackleActions;
    OrderedMap<int, SlideTackleGetupDataConfigItem> mDictGetUp;
    std::vector<SlideTackleFakeActionDataConfigItem> fakeSlideTackleActionConfigs;
};
