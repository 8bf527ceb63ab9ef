#pragma once
// How a goal is celebrated, and how the others take it. All choices DRAW, but where there is only one.
#include "config/tables/celebration.h"
#include "config/tables/free_move.h"
#include "core/ordered_map.h"
#include "modules/module.h"

struct CelebrateModule : ModuleSingleton<CelebrateModule> {
    std::vector<CelebrateGetScorePlayerDataConfigItem> list_GetScoreAction;
    IntList ids_attacker;                              ///< animations of the scorer's team-mates
    OrderedMap<int, IntList> mDict_GetScorePlayerType; ///< which celebrations a card may choose; 0: all others
    std::vector<CelebrateDefenceActionDataConfigItem> list_celebrate_defence;

    void OnGameStart() override;
    /// The scorer's animation, by his card; 0 for none.
    int GetActionCameraListHash(int playerTemplateId) const;
    int GetActionCameraList(int action) const;         ///< which close-ups go with it, as `cameraTeam` of their table
    int GetActionPlayerAttacker() const;
    int GetCelebrateDefenceHash(bool isGoalkeeper) const;
};

/// How fast linesmen run along their line.
struct LinesmanMovesDataMoudle : ModuleSingleton<LinesmanMovesDataMoudle> {
    OrderedMap<int, LinesmanMovesDataConfigItem> config;           ///< by `LinesmanMoveType`

    void OnGameStart() override;
    const LinesmanMovesDataConfigItem* GetConfigByMoveType(int moveType) const { return config.find(moveType); }
};
