#include "modules/lobby/player.h"

#include "config/settings/login.h"
#include "core/log.h"
#include "core/timers.h"
#include "net/protocol/account_messages.h"
#include "net/protocol/item_messages.h"
#include "net/protocol/service_messages.h"
#include "net/services/game_server.h"
#include "platform/phone_services.h"
#include "platform/sdk.h"
#include "platform/services/client_logger.h"
#include "platform/services/lumeno.h"
#include "platform/services/sdk_player.h"

void GamePlayerModule::OnGameStart() {
    if (!GameOnlineManager::MainConnection) return;
    talk::listen<msg_struct::S2CAddExp>(*GameOnlineManager::MainConnection, [this](const msg_struct::S2CAddExp& news) {
        const bool isNew = level.getProperty() != news.level;
        level.setProperty(news.level);
        if (isNew) uploadUserInfo(UserStage::levelUp);
    });
    talk::listen<msg_struct::S2CRename>(*GameOnlineManager::MainConnection, [this](const msg_struct::S2CRename& answer) {
        if (answer.ret == 0) nickName.setProperty(answer.newname);
    });
}

void GamePlayerModule::OnLogOut() {
    login_ip.clear();
    login_port = vipLevel = serverId = 0;
    createRoleTimestamp = 0;
}

std::string GamePlayerModule::folder() const {
    const std::string& name = nickName.getProperty();
    return formatText("{0}_{1}", id, name.empty() ? "MARL" : name);
}

void GamePlayerModule::setGuideGroupId(int group) {
    guideGroupId = group;
    using msg_struct::c2s_key_value, msg_struct::s2c_key_value;
    const c2s_key_value news{.type = c2s_key_value::KeyValueTypeE::kAdd, .key = "guide_group_id", .value = std::to_string(group)};
    gameServer::ask<s2c_key_value>(news, [](const s2c_key_value& answer) { gameServer::showErrorCode(answer.ret); });
}

void GamePlayerModule::faultTrapPostUserInfo() const {
    FaultTrap::postUserInfo(std::to_string(id), nickName.getProperty(), LoginConfig::Singleton().serverListType);
}

void GamePlayerModule::SetPlayerData(const SimplePlayerData& player, int server, int64_t lastBattleSeconds, const std::string& ip, int port) {
    const std::string uid = std::to_string(player.PlayerId);
    lastBattleTs = lastBattleSeconds * 1000;
    AppsFlyer::trackEvent("login");
    runGuarded("crash reports", [&] {
        FaultTrap::setUserInfo(formatText("{0}-{1}", LoginConfig::Singleton().serverListType, server), uid, player.NickName);
    });
    Lumeno::setUserInfo(uid, player.NickName);
    login_ip = ip;
    login_port = port;
    id = player.PlayerId;
    nickName.setProperty(player.NickName);
    level.setProperty(player.PlayerLevel);
    teamShortName.setProperty(player.TeamShortName);
    runGuarded("crash reports", [&] { faultTrapPostUserInfo(); });
    ModuleManager::OnGameLogin(player);
    XTimeManager::Singleton().setServerOffsetTime(player.timestamp, player.timezone);
    ClientLogger::Singleton().loggedIn();
    guideGroupId = std::max(player.guideGroupId, 1);
    serverId = server;
    createRoleTimestamp = player.createRoleTimestamp;
    XLogger::LogErrorFormat("serverId: {0}", server);
    uploadUserInfo(UserStage::enterServer);
    runGuarded("accounts", [] { SdkManager::tell("vlGameLoginSuccess"); });
    ClientLogger::Singleton().sendUserCertification();
    if (player.NickName.empty()) XLogger::LogError("string.IsNullOrEmpty(NickName) == true");
}
