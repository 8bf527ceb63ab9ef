#pragma once
// Taking the ball: the animations for it, by directions, and how the ball leaves the foot.
//
// Directions are seen from where he looks. The ball comes from one of four sides: before him 1, left 2, right 3, behind
// him 4; opponents stand in one of four quarters. It leaves in one of 24 sectors of 15 degrees, clockwise from 1 on, or
// in 25 if nobody asks for a direction.
#include <array>
#include <span>

#include "config/tables/stop_ball.h"
#include "core/ordered_map.h"
#include "football/kicks.h"
#include "football/moves.h"
#include "match/touches/area_checker.h"
#include "modules/module.h"

/// For which directions a touch serves, and whether it is a first or a second choice.
struct StopBallActionCfg {
    std::array<bool, 4> indirs{};
    std::array<bool, 25> outdirs{};
    bool first = false, second = false;
};
struct StopBallProtectedCfg : StopBallActionCfg {
    std::array<bool, 4> oppdirs{};
};

struct StopBallActionDataModule : ModuleSingleton<StopBallActionDataModule> {
    static constexpr int noInputOutDir = 25;
    static int GetInDir(XNumber angle) {
        return -45 <= angle && angle <= 45 ? 1 : -135 <= angle && angle < -45 ? 2 : 45 < angle && angle <= 135 ? 3 : 4;
    }

    void OnGameStart() override;
    std::span<const Area3DItem> GetConfigs(StopBallType type, int indir, int outdir) const {
        return tables[size_t(type)].cells[size_t(GetKey(indir, outdir))];
    }

  private:
    struct Table {
        std::vector<std::unique_ptr<StopBallActionCfg>> touches;
        std::array<std::vector<Area3DItem>, 100> cells;
    };
    std::array<Table, 4> tables;                       // by `StopBallType`
    static int GetKey(int indir, int outdir) { return 25 * indir + outdir - 26; }
    static void load(Table& table, std::string_view path);
};

/// With an opponent at his back.
struct StopBallProtectedActionDataModule : ModuleSingleton<StopBallProtectedActionDataModule> {
    void OnGameStart() override;
    std::span<const Area3DItem> GetConfigs(int indir, int outdir, int defenderdir) const {
        return cells[size_t(GetKey(indir, outdir, defenderdir))];
    }

  private:
    std::vector<std::unique_ptr<StopBallProtectedCfg>> touches;
    std::array<std::vector<Area3DItem>, 400> cells;
    static int GetKey(int indir, int outdir, int oppdir) { return 100 * indir + 4 * outdir + oppdir - 105; }
};

/// How the ball leaves the foot that has stopped it. A touch has eight rows for each of its sectors and feet: the
/// corners of its box, between which speeds are blended.
struct StopBallSpeedDataModule : ModuleSingleton<StopBallSpeedDataModule> {
    using Row = StopBallSpeedDataConfigItem;
    struct Touch {
        XVector2 kickDir;                              ///< where he takes the ball
        XNumber angle;                                 ///< the same in degrees from his facing
        int area3dId = 0, outdir = 0;
        XVector3 mixParam;                             ///< where in the box he meets it
    };
    struct Leaves {
        XVector3 velocity;
        bool preferred_foot = false;
        const Row* cfg = nullptr;                      ///< null where the table has nothing for the touch
    };

    void OnGameStart() override;
    Leaves GetStopBallSpeed(const Player& player, XVector3 ballVelocity, const Touch& touch,
                            StopBallSpeedType type) const;
    XNumber GetStopBallSpeedAngle(int area3dId, int outdir, FeetStatus useFoot) const;     ///< degrees
    static TarKickSpeedType GetTarKickSpeedType(StopBallSpeedType type);

  private:
    std::vector<Row> rows;
    OrderedMap<int, std::vector<const Row*>> byTouch;
    using Corners = std::array<const Row*, 8>;
    std::optional<Corners> GetStopSpeedData(int id, int section, FeetStatus useFoot) const;
};
