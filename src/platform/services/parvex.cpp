#include "platform/services/parvex.h"

#include "config/settings/constants.h"
#include "config/settings/login.h"
#include "core/clock.h"
#include "core/log.h"
#include "core/utf8.h"
#include "modules/lobby/player.h"
#include "net/transport/digests.h"
#include "platform/phone.h"
#include "platform/services/client_logger.h"
#include "platform/services/metrix.h"
#include "serialization/json_values.h"

using Values = SimpleJsonExtension;

static int playerId() { return std::max(int(GamePlayerModule::Instance().id), 0); }
static void report(const char* phase, int code = 0, const std::string& message = {}, int uid = 0) {
    ClientLogger::Singleton().send2DiagnosticCenter("login", phase, code, message, uid);
}

std::unique_ptr<ISdkBase> sdkOfThisDevice() {
    if (phone::isThere()) return std::make_unique<Parvex>();
    return std::make_unique<NoneSdk>();
}

// ---- the start ----

void Parvex::Init() {
    report("sdk_init_start");
    if (getAppChannel() == "Kestrumcom") SdkManager::setPropInt("SPLASH", 0);
    const SdkData& data = SdkManager::data;
    const std::pair<const char*, const std::string&> facts[] = {
        {"JF_GAMEID", data.jf_game_id}, {"JF_OPEN_LOG_URL", data.open_log}, {"JF_PAY_LOG_URL", data.pay_log},
        {"JF_LOG_KEY", data.log_key}, {"JF_CLIENT_LOG_URL", data.clientlog}, {"PARVEX_KTRV_URL", data.ktrv}};
    for (const auto& [name, value] : facts) SdkManager::setPropStr(name, value);
    SdkManager::setPropInt("SPLASH_PNG_SCALE_TYPE", 1);
    phone::call(phone::sdkClass, "setCallbackModule", {"[GameManager]"});
    phone::call(phone::sdkClass, "init");              // on the phone's own thread, and its end is an answer
    static bool isFirst = true;
    if (std::exchange(isFirst, false)) SdkManager::tell("handleOnStart"), SdkManager::tell("handleOnResume");
    vlExtendFunc(R"({"methodId":"vlSetGMProp","orientation":"4"})");
    ClientLogger& logger = ClientLogger::Singleton();
    runGuarded("isDeviceRooted",
               [&] { logger.isDeviceRooted = phone::ask<bool>(phone::sdkUtils, "isDeviceRooted", {}); });
    runGuarded("isEmulator",
               [&] { logger.isEmulator = phone::ask<bool>(phone::sdkUtils, "isEmulator", {phone::Activity()}); });
}

void Parvex::InitGasUrl() {
    const std::string& address = LoginConfig::Singleton().jfPtk3Url;
    SdkManager::setPropInt("PARVEX_JF_PTK3", 1);
    SdkManager::setPropStr("PARVEX_JF_PTK3_URL", address);
    if (address.empty()) XLogger::LogError("+++ LoginConfig has empty jfPtk3Url. Please Check the serverinfo.");
}

/// The service can find the nearest of its servers.
static void started() {
    if (!SdkManager::AppIsInland()) SdkManager::setPropInt("EB", 1);
    runGuarded("the network probe", [] {
        const std::string probe = "com.valtori.vlparvex.base.SDKBeacor.getInstance()";
        phone::call(probe, "setContext", {phone::Activity()});
        phone::call(probe, "setBeacorListener", {phone::Value()});
    });
    Json look = Json::object();
    look.set("methodId", "beacorprobe")
        .set("ip", "")
        .set("port", "")
        .set("url", "")
        .set("decision", 1)
        .set("force", "true");
    if (!SdkManager::AppIsInland()) look.set("area", "2");
    SdkManager::extendFunc(toJson(look));
}

// ---- its answers ----

static void functionAnswered(const Json& answer) {
    const std::string method = Values::GetString(answer, "methodId");
    ClientLogger& logger = ClientLogger::Singleton();
    if (method == "isJailBreak") {                     // "Not Jailbroken"
        const std::string says = lowerCase(Values::GetString(answer, "isJailBreak"));
        logger.isDeviceRooted = !says.empty() && says.find("not") == says.npos;
    } else if (method == "getLocation") {
        const Json& place = Values::GetJsonObject(answer, "location");
        const std::string latitude = Values::GetString(place, "lat"), longitude = Values::GetString(place, "log");
        if (!latitude.empty() && !longitude.empty())
            logger.locationStr =
                R"({"longitude":)" + toJson(Json(longitude)) + R"(, "latitude":)" + toJson(Json(latitude)) + "}";
    }
}

void learnFromSdk(const std::string& type, int code, const Json& function) {
    constexpr int fine = 0, missing = 2, logInAgain = 12;
    if (type == "OnFinishInit") {
        const bool isFine = code == fine || code == missing;
        report("sdk_init", isFine ? 0 : code);
        if (isFine) started();
        Metrix::vlParvexsdkInit(isFine);
    } else if (type == "OnExtendFuncCall") {
        functionAnswered(function);
    } else if (type == "OnLoginDone" && code == logInAgain) {
        report("sdk_login", code, "sdk_login_need_relogin", playerId());
    }
}

void Parvex::OnSdkMsgCallback(const std::string& json) {
    constexpr int logInAgain = 12;
    if (SdkManager::kindOf(json) == "OnLoginDone" && Values::GetInt(parseJson(json), "code") == logInAgain) {
        lastLoginTime = never;
        Login();
    }
    SdkManager::handleCallback(json);
}

// ---- who plays ----

void Parvex::Login() {
    if (Clock::real() - lastLoginTime < double(float(ConstConfig::Singleton().vlLoginIntervalTime))) return;
    report("sdk_login_start", 0, {}, playerId());
    SdkManager::tell("vlLogin");
    lastLoginTime = Clock::real();
}

bool Parvex::HasLogin() {
    return phone::ask<bool>(phone::sdk, "hasLogin", {}) && !SdkManager::getPropStr("SESSION").empty() &&
           !GetSdkLoginData().empty();
}

/// One shop hands its token over in a box within a box.
static void takeCoolpadSession(const Json& content) {
    if (phone::ask<std::string>(phone::sdk, "getChannel", {}) != "coolpad_sdk") return;
    const bool isFine = runGuarded("the session of the coolpad shop", [&] {
        const Json message = parseJson(fromBase64(Values::GetString(content, "message")));
        SdkManager::setPropStr("SESSION",
                               Values::GetString(parseJson(Values::GetString(message, "token")), "access_token"));
    });
    if (!isFine) SdkManager::game.tip("[COOLPAD_SDK]");
}

void Parvex::OnLoginGameServerSuccess(const std::string& data) {
    Json content = Json::object();
    try {
        content = parseJson(data);
    } catch (const JsonError&) {                       // which would quote it
        XLogger::LogErrorFormat("the answer to a login is no JSON object, {0} bytes", data.size());
    }
    constexpr int ok = 200;
    const int code = content.isObject() ? Values::GetInt(content, "code") : 0;
    if (code != ok) return XLogger::LogErrorFormat("validateAccessTokenUsingOauthCodePTK code {0}", code);
    const std::string user = Values::GetString(content, "username");
    SdkManager::setPropStr("USERINFO_AID", std::to_string(Values::GetInt(content, "aid")));
    SdkManager::setPropStr("UIN", user.substr(0, user.rfind('@')));
    vlExtendFunc(toJson(Json::object().set("methodId", "vlSetRoleId").set("roleId", user)));
    takeCoolpadSession(content);
    SdkManager::setPropStr("PARVEX_LOGIN_JSON", Values::GetString(content, "parvex_login_json"));
}

// ---- the rest ----

void Parvex::Exit(bool directly) {
    if (directly) SdkManager::tell("exit");
    else if (SdkManager::hasFeature("FEATURE_EXIT_VIEW")) SdkManager::tell("vlOpenExitView");
    else SdkManager::game.askToExit();
}
void Parvex::ShowCompactView(bool isRead) { phone::call(phone::sdk, "vlShowCompactView", {isRead}); }
std::string Parvex::getAppChannel() { return phone::ask<std::string>(phone::sdk, "getAppChannel", {}); }
std::string Parvex::getVersion() { return phone::ask<std::string>(phone::sdk, "getSDKVersion", {getAppChannel()}); }
void Parvex::vlOpenWebView(const std::string& url) { phone::call(phone::sdk, "vlOpenWebView", {url}); }
std::string Parvex::joinQQGroup(const std::string& androidKey, const std::string&, const std::string&) {
    std::string joined;
    runGuarded("joinQQGroup", [&] {
        joined = phone::ask<std::string>("com.wbv.util.Common", "joinQQGroup", {phone::Activity(), androidKey});
    });
    return joined == "true" ? "success" : "fail";
}
void Parvex::vlExtendFunc(const std::string& json) { phone::call(phone::sdk, "vlExtendFunc", {json}); }

void Parvex::vlCheckOrder(const std::string& pid, const std::string& orderDesc, int hostnum) {
    const int64_t id = GamePlayerModule::Instance().id;
    if (id < 1) return XLogger::EditorLogErrorFormat("[ERROR] vlCheckOrder: nobody is logged in");
    SdkManager::setPropStr("USERINFO_UID", std::to_string(id));
    SdkManager::setPropStr("USERINFO_HOSTID", std::to_string(hostnum));
    const VlOrderInfo order{.pid = pid, .orderDesc = orderDesc, .userData = std::to_string(id)};
    phone::call(phone::sdkClass, "vlCheckOrder", {XJsonUtility::ToJson(order)});
}
