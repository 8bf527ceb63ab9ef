#pragma once
// What footballers and the referee do while the ball is dead: animations, by what has happened. Whoever asks for one
// DRAWS among several. 0 means that there is none.
#include "config/tables/celebration.h"
#include "core/ordered_map.h"
#include "football/officials.h"
#include "modules/module.h"

struct RelaxActionModule : ModuleSingleton<RelaxActionModule> {
    OrderedMap<int, int> dic_actionName;               ///< animations by number
    OrderedMap<int, IntList> dic_actionData;           ///< such numbers, by `GetKey`
    OrderedMap<int, IntList> dic_finalRelaxData;
    std::vector<FoulShowActionDataConfigItem> foulShows;               ///< of the referee
    std::vector<PlayerFoulShowActionDataConfigItem> list_FoulShowPlayer;

    void OnGameStart() override;
    /// `type`: 2 after the whistle for half-time or the end, else 1. `emotion`: 1 ahead, 2 behind, 3 neither.
    static int GetKey(int type, int transType, int speed, int emotion) {
        return type * 1000 + transType * 100 + speed * 10 + emotion;
    }
    int GetRelaxAction(int key) const;
    /// After the final whistle; at half-time everybody takes it as a draw.
    int GetFinalRelax(int myScore, int oppScore, bool isHalfTime) const;
    const FoulShowActionDataConfigItem* GetFoulShowDataByType(FoulShowType type) const;   ///< null when there is none
    int GetPlayerFoulShowHashByByType(FoulShowType type) const;
    bool IsFoulShowRefereeAction(int hash) const;
};
