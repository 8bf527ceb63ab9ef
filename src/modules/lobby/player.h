#pragma once
// Who is logged in to the game server. The lobby's scripts say so, once the server has let him in.
#include "core/property.h"
#include "football/lobby_teams.h"
#include "modules/module.h"

struct GamePlayerModule : ModuleSingleton<GamePlayerModule> {
    int64_t id = 0;                                    ///< below 1 before the first login; a logout keeps it
    XProperty<std::string> nickName, teamShortName;
    XProperty<int> level{0};
    XProperty<int> delay{0};                           ///< milliseconds to the game server, as the scripts measure them
    int vipLevel = 0, serverId = 0;
    int64_t createRoleTimestamp = 0, lastBattleTs = 0; ///< seconds, and milliseconds, since 1970
    std::string login_ip;                              ///< of the game server, also while it is being tried
    int login_port = 0, guideGroupId = 1;
    std::vector<LuaClothData> clothDatas;              ///< the player's kits, as the lobby's scripts know them

    void OnGameStart() override;
    void OnLogOut() override;
    /// All modules hear of it, and so do the services that report crashes, speed and events.
    void SetPlayerData(const SimplePlayerData& player, int server, int64_t lastBattleSeconds, const std::string& ip, int port);
    std::string folder() const;                        ///< on a server that collects matches
    void setGuideGroupId(int group);                   ///< the server keeps it, too
    /// Tells the crash reports who plays.
    void faultTrapPostUserInfo() const;
};
