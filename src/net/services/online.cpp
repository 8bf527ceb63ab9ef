#include "net/services/online.h"

#include "core/timers.h"
#include "net/http/network_settings.h"
#include "net/services/battle_room.h"
#include "net/services/game_server.h"
#include "net/transport/ping.h"
#include "scripting/script.h"

/// A phone that has come home: its connections are dead, though nobody has told them. They get a moment to connect anew.
static void leaveCarrier() {
    constexpr double moment = 5;
    XLogger::LogError("触发了wifi切4g效果...");
    Wifi4GController::needReconnect = true;
    XTimeManager::Singleton().delayCall(moment, [] {
        if (!std::exchange(Wifi4GController::needReconnect, false)) return;
        BattleService::Singleton().onTcpDisconnected();
        if (GameOnlineManager::MainConnection) GameOnlineManager::MainConnection->OnDisconnected();
    });
}

void GameOnlineManager::Init() {
    LoginConnection = std::make_shared<TcpConnection>();
    MainConnection = std::make_shared<TcpConnection>(NetworkSettings::get().mainKey);
    Wifi4GController::On4G2Wifi = leaveCarrier;
}

void GameOnlineManager::Close() {
    for (const auto& connection : {MainConnection, LoginConnection}) {
        if (!connection) continue;
        connection->OnDisconnected.clear();
        connection->close();
    }
}

void GameOnlineManager::Dispose() {
    MainConnection = nullptr;
    LoginConnection = nullptr;
}

bool gameServer::showErrorCode(int code) {
    if (code != 0 && tellError) tellError(code);
    else if (code != 0) XLogger::LogErrorFormat("the game server refuses: {0}", code);
    return code != 0;
}
