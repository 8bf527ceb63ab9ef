#pragma once
#include "football/lobby_teams.h"
#include "modules/module.h"

/// How far the user has come in ranked matches. The server says so at each login, and after each of them.
struct QualifyingModule : ModuleSingleton<QualifyingModule> {
    int curRankLevel = 1, rankGameStar = 0;            ///< the stars are those within the rank
    void OnLogin(const SimplePlayerData& player) override {
        curRankLevel = player.CurrentDanId;
        rankGameStar = player.RankGameStar;
    }
    static bool needGetRank() { return false; }        ///< so the lobby never has to ask for it
};
