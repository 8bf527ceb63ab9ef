#pragma once
// The touches of a dribble, by the situation that they serve.
#include <array>
#include <span>

#include "config/tables/dribble.h"
#include "core/ordered_map.h"
#include "football/ball_roll.h"
#include "football/touch_search.h"
#include "match/touches/area_checker.h"
#include "modules/module.h"

struct DribbleAreaDataModule : ModuleSingleton<DribbleAreaDataModule> {
    struct Situation {
        FeetStatus useFoot{};                          ///< that he favours
        int turnType = 3;                              ///< how he turns right round: 1, 2, 3 for either way
        int gestureId = 0;                             ///< the trick, 0 for none
        bool speedUp = false;
        int direction = 0;                             ///< degrees from his facing, -180 to 180
    };

    void OnGameStart() override;
    /// A man with two good feet gets those with the right one first.
    std::span<const Area3DItem> GetDribbleCfgs(DribbleCfgType type, const Situation& now) const;
    /// A row by its id; null for an unknown one.
    const DribbleKickAreaDataConfigItem* GetDribbleCfg(DribbleCfgType type, int id) const;
    bool IdIsShoveDribble(int area3DId) const;         ///< a touch out of a duel
    /// How the ball slows down after it. Null for an unknown one, which is logged.
    const BallRollConfig* getAccCfg(int id) const;
    const BallRollConfig* getAccCfg(const DribbleKickAreaDataConfigItem& touch, TarKickSpeedType speed) const;
    // After a touch whose next steps are planned.
    const BallRollConfig& stableNormalCfg() const { return *ballRollCfgs.find(11); }
    const BallRollConfig& stableSpeedUpCfg() const { return *ballRollCfgs.find(21); }

  private:
    struct Table {
        std::vector<DribbleKickAreaDataConfigItem> rows;
        OrderedMap<int, std::vector<Area3DItem>> bySituation;
    };
    std::array<Table, 16> cfgList;                     // by `DribbleCfgType`
    OrderedMap<int, BallRollConfig> ballRollCfgs;

    static int key(const Situation& situation);
    static void parseConfs(Table& table, std::string_view path, bool gesture);
};
