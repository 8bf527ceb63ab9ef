#pragma once
// What a goalkeeper can do with a ball that comes: catch it, parry it, dive in vain, and throw it out again.
#include "config/settings/passing.h"
#include "config/tables/goalkeeper.h"
#include "core/ordered_map.h"
#include "football/kicks.h"
#include "modules/module.h"

struct Football;
class GoalDoor;
struct MatchTeam;
struct Player;

/// His saves, by from where the ball comes.
struct GkSaveAreaModule : ModuleSingleton<GkSaveAreaModule> {
    using Zones = std::vector<const Area3DDataConfigItem*>;
    /// From ahead of him, seen from his right or left; from his sides; from behind.
    enum BallDirType { Dir_Zero, Dir_One, Dir_Two, Dir_Three, Dir_Four };

    void OnGameStart() override;
    /// In the order in which he tries them. A slow ball may come from anywhere.
    const Zones& getCatchZones(CatchType type, const Football& ball, const Player& player, int cheatAngle) const;
    static BallDirType ballComingDir(const Football& ball, const Player& player, int cheatAngle);
    // Null where there is none.
    const PointList* getCatchMoveCfgs(int animHash) const { return CatchMoves.find(animHash); }
    const GKCatchSuccessValueConfigItem* getGKCatchSuccessConfigById(int id) const {
        return dict_catchSuccessValue.find(id);
    }

  private:
    struct Kind {
        std::vector<Zones> byDirection;
        Zones all;
    };
    std::array<Kind, 3> kinds;                         // to hold it, to parry it, to miss it
    OrderedMap<int, PointList> CatchMoves;             // ways of his body, by the animation's hash
    OrderedMap<int, GKCatchSuccessValueConfigItem> dict_catchSuccessValue;
};

/// Penalties: the goal in seven areas, as the shooter sees them. 1 to 3 lie on his left, from top to bottom, 4 to 6 on
/// his right, and 7 is the middle.
struct GKSavePenaltyModule : ModuleSingleton<GKSavePenaltyModule> {
    void OnGameStart() override;
    const GkSavePenalty2ConfigItem* GetConfigByArea(int area) const;       ///< null: there is no such area
    static int GetPenaltyDoorArea(const MatchTeam& gkTeam, XVector3 pos);
    /// Metres from the post on his left, and up.
    static int GetPenaltyDoorArea(const GoalDoor& door, XNumber x, XNumber y);
    // The same in shares of the goal's width and height; an area has the place in its middle.
    static int GetPenaltyDoorAreaRatio(const GoalDoor& door, XVector2 ratio);
    static XVector2 GetPenaltyDoorRateByArea(const GoalDoor& door, int area);

  private:
    std::vector<GkSavePenalty2ConfigItem> mArray_penalty;
};

/// Throws over more than a few metres.
struct GKDataModule : ModuleSingleton<GKDataModule> {
    struct SpeedData {
        XNumber v_x, v_y, time, distance;
    };
    void OnGameStart() override;
    /// A throw that comes down after this distance, or bounces for the second time there.
    SpeedData GetGKHandThrowSpeedData(XNumber ballPosY, XNumber distance, bool useSecondDistance) const;

  private:
    std::vector<GKHandThrowSpeedDataConfigItem> handThrowSpeedDataConfigs;
    XNumber minBallHeight, maxBallHeight;
};
