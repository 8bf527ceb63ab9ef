#include "platform/services/sdk_player.h"

#include "config/settings/login.h"
#include "config/settings/switches.h"
#include "core/log.h"
#include "core/tasks.h"
#include "engine/device.h"
#include "modules/lobby/player.h"
#include "net/http/request.h"
#include "net/transport/digests.h"
#include "platform/phone.h"
#include "platform/sdk.h"
#include "platform/services/quillet.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"

void uploadUserInfo(UserStage stage) {
    constexpr const char* stages[] = {"USERINFO_STAGE_CREATE_ROLE", "USERINFO_STAGE_ENTER_SERVER", "USERINFO_STAGE_LEVEL_UP",
                                      "USERINFO_STAGE_LEAVE_SERVER"};
    const GamePlayerModule& player = GamePlayerModule::Instance();
    const std::pair<const char*, std::string> facts[] = {
        {"USERINFO_STAGE", stages[int(stage)]}, {"USERINFO_UID", std::to_string(player.id)},
        {"USERINFO_NAME", player.nickName.getProperty()}, {"USERINFO_GRADE", std::to_string(player.level.getProperty())},
        {"USERINFO_HOSTID", std::to_string(player.serverId)}, {"USERINFO_ROLE_CTIME", std::to_string(player.createRoleTimestamp)},
        {"USERINFO_HOSTNAME", selectedServerName.empty() ? LoginConfig::Singleton().serverListType : selectedServerName}};
    runGuarded("user info", [&] {
        for (const auto& [name, value] : facts) SdkManager::setPropStr(name, value);
        if (!SdkManager::hasFeature("PARVEX_GUEST_LOGIN_STATE")) SdkManager::tell("vlUpLoadUserInfo");
    });
}

static Routine askForProducts() {
    const std::string path = "query_product?platform=ad&pay_channel=huawei_sea";
    const std::string address = SdkManager::getPropStr("PARVEX_JF_PTK3_URL");
    if (address.empty()) co_return;                    // this edition sells nothing
    const std::string sign = signText(SdkManager::getPropStr("JF_LOG_KEY"), "GET/" + SdkManager::data.jf_game_id + "/sdk/" + path);
    XLogger::LogFormat("{0}{1}, signed {2}", address, path, sign);
    const auto list = HttpRequest::begin(address + path, {.headers = {"X-Client-Sign: " + sign}});
    co_await until([&] { return list->done(); });
    if (list->status() == 200 && LuaHelper::loaded) callService("ChargeService", "setHuaweiSeaShopList", list->text());
}
void requestProductsHuaweiOversea() { XCoroutineManager::Singleton().startCoroutine(askForProducts()); }

void startQuillet(const std::string& engineVersion, const std::string& resVersion) {
    Quillet::Init(SdkManager::data.xm_game_id, SdkManager::data.quillet_key, engineVersion, resVersion, !FuncSwitchConfig::Singleton().disableQuillet);
}

Reachability reachability() {
    using engine::device::Network;
    constexpr int64_t unknown = -1;
    int64_t said = unknown;
    runGuarded("getReachability", [&] { said = phone::ask<int64_t>(phone::activity, "getReachability", {}, unknown); });
    if (said != unknown) return Reachability(said);
    switch (engine::device::network()) {
        case Network::none: return Reachability::none;
        case Network::unknown: return Reachability::carrier;
        default: return Reachability::local;
    }
}

int checkPermission(const std::string& permission) {
    constexpr int64_t granted = 0;                     // a desktop asks for none
    return int(phone::ask<int64_t>(phone::activity, "checkPermission", {permission}, granted));
}
void openPermissionManager() {
    phone::call("com.wbv.helper.PermissionHelper", "openPerssionManagerSimple", {phone::Activity()});
}
void checkAndRequestPermission(const std::string& permission) {
    phone::call(phone::activity, "checkAndRequestPermission", {permission});
}
