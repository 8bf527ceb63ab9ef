#include "platform/services/metrix.h"

#include "config/settings/login.h"
#include "config/settings/switches.h"
#include "core/utf8.h"
#include "modules/lobby/player.h"
#include "platform/phone.h"
#include "platform/sdk.h"
#include "resources/update/login_servers.h"

namespace {

/// One report. The tool has a single document, which each report fills anew.
class Report {
  public:
    Report() {
        constexpr int abroad = 2;
        const GamePlayerModule& player = GamePlayerModule::Instance();
        const LoginConfig& login = LoginConfig::Singleton();
        const std::string patchList = parseAddress(login, login.patchListAddress);
        set("ResetDocument");
        if (!SdkManager::AppIsInland()) set("SetRegion", abroad);
        set("SetLogOpen", DebugSwichConfig::Singleton().EnableSdkDetectLog);
        set("SetProduct", lowerCase(SdkManager::data.xm_game_id));
        set("SetGroupId", Metrix::gid);
        set("SetChannelName", SdkManager::getAppChannel());
        set("SetUserName", player.nickName.getProperty());
        set("SetUserId", std::to_string(player.id));
        set("SetServerName", Metrix::serverName);
        set("SetServerIP", player.login_ip);
        set("SetServerPort", player.login_port);
        set("SetServerListURL", login.serverListType);
        set("SetPatchListURL", patchList);
        set("SetPatchURL", patchList);
    }

    template <class... Arguments> Report& set(const std::string& what, const Arguments&... arguments) {
        phone::call(tool, "vl" + what, {phone::Value(arguments)...});
        return *this;
    }
    Report& props(std::initializer_list<std::pair<const char*, std::string>> facts) {
        for (const auto& [key, value] : facts) set("SetProp", std::string(key), value);
        return *this;
    }
    Report& start(int scene) { return set("SetScene", scene).start(); }
    Report& start() {
        static bool knowsActivity = false;
        if (!knowsActivity) phone::call(tool, "vlInitConfigOfmetrix", {phone::Activity(), phone::Value()});
        knowsActivity = phone::isThere();
        return set("Start");
    }

  private:
    const std::string tool = "com.valtori.parvex.metrix.parvexmetrix";
};

std::string knownId(const std::string& id) { return id.empty() ? "1" : id; }

void tellSdkStep(const char* what, bool result, int scene) {
    constexpr int failed = -30;                        // from the scene of a success
    if (phone::isThere() && FuncSwitchConfig::Singleton().upLoadDetectSdkInfo)
        Report().set(what, result).start(result ? scene : scene + failed);
}
void tellState(const std::string& startType, int scene) {
    if (phone::isThere()) Report().set("SetStartType", startType).start(scene);
}

}  // namespace

void Metrix::vlParvexsdkInit(bool result) { tellSdkStep("SetChannelSDKInitial", result, 37); }
void Metrix::vlParvexsdkSignIn(bool result) { tellSdkStep("SetChannelSDKSignIn", result, 38); }
void Metrix::vlParvexsdkPay(bool result) { tellSdkStep("SetChannelSDKPayment", result, 39); }

void Metrix::vlGameDownServerList(Text startType, bool result, Text serverListUrl, const Facts& facts) {
    if (!phone::isThere()) return;
    Report report;
    report.set("SetStartType", startType).props({{"http_code", facts.http_code}});
    if (result) report.props({{"dl_speed", facts.dl_speed}, {"time_cost", facts.time_cost}, {"file_size", facts.file_size}}).start(33);
    else report.props({{"error_log", facts.error_log}}).set("SetServerListURL", serverListUrl).start(3);
}

void Metrix::vlGameDownPatchList(Text startType, bool result, Text patchListUrl, const Facts& facts) {
    if (!phone::isThere()) return;
    Report report;
    report.set("SetStartType", startType).set("SetPatchListURL", patchListUrl).props({{"http_code", facts.http_code}});
    if (result) report.props({{"dl_speed", facts.dl_speed}, {"time_cost", facts.time_cost}, {"file_size", facts.file_size}}).start(32);
    else report.props({{"error_log", facts.error_log}}).start(2);
}

void Metrix::vlGamePatchCheckResult(Text startType, bool result, const Facts& facts) {
    if (!phone::isThere()) return;
    Report report;
    report.set("SetStartType", startType)
        .props({{"http_code", facts.http_code}, {"patch_check_result", facts.patch_check_result}, {"error_log", facts.error_log}});
    if (!result) return void(report.start(106));
    report.props({{"patch_version", facts.patch_version}, {"download_id", facts.download_id}, {"file_num", facts.file_num},
                  {"file_size", facts.file_size}, {"time_cost", facts.time_cost}, {"download_newpatch", facts.download_newpatch}}).start(206);
}

void Metrix::vlGameDownPatch(Text startType, bool result, Text patchUrl, const Facts& facts) {
    if (!phone::isThere()) return;
    Report report;
    report.set("SetStartType", startType).set("SetPatchURL", patchUrl)
        .props({{"http_code", facts.http_code}, {"patch_version", facts.patch_version}, {"download_id", knownId(facts.download_id)},
                {"file_num", facts.file_num}});
    if (result) report.props({{"file_size", facts.file_size}, {"time_cost", facts.time_cost}, {"dl_speed", facts.dl_speed}}).start(36);
    else report.props({{"error_log", facts.error_log}}).start(6);
}

void Metrix::vlGameDownPatchBegin(Text downloadId, Text url, Text version, int64_t downloadSize) {
    if (!phone::isThere()) return;
    Report().props({{"download_id", knownId(downloadId)}}).set("SetPatchURL", url)
        .props({{"patch_version", version}, {"needdownloadsize", std::to_string(downloadSize)}}).start();
}

void Metrix::vlGameLoginFail(Text startType, Text errorLog, Text loginServerResult, Text gameServerResult) {
    if (!phone::isThere()) return;
    Report().props({{"error_log", errorLog}, {"loginserver_result", loginServerResult}, {"gameserver_result", gameServerResult}})
        .set("SetStartType", startType).start(4);
}
void Metrix::vlGameLoginSuccess(Text startType, int timeCost) {
    if (phone::isThere()) Report().props({{"time_cost", std::to_string(timeCost)}}).set("SetStartType", startType).start(34);
}
void Metrix::vlGameOffline(Text startType) { tellState(startType, 5); }
void Metrix::vlGameDelay(Text startType) { tellState(startType, 1); }
void Metrix::vlGameLostPackets(Text startType) { tellState(startType, 10); }
void Metrix::vlGameNormal(Text startType) { tellState(startType, 11); }

void Metrix::vlSetServerIpAndPort(Text ip, int port) {
    GamePlayerModule& player = GamePlayerModule::Instance();
    if (player.id >= 1) return;
    player.login_ip = ip;
    player.login_port = port;
}
