#include "platform/sdk.h"

#include <ctime>
#include <map>

#include "core/languages.h"
#include "core/log.h"
#include "core/tasks.h"
#include "core/utf8.h"
#include "platform/phone.h"
#include "platform/phone_services.h"
#include "serialization/json_values.h"

using Values = SimpleJsonExtension;

/// An empty object for what is none. The parser's own complaint would quote the message.
static Json parseJsonObject(const std::string& json) try {
    const Json parsed = parseJson(json);
    if (!parsed.isObject()) throw JsonError("no object");
    return parsed;
} catch (const JsonError&) {
    XLogger::LogErrorFormat("a message of the phone's services is no JSON object, {0} bytes", json.size());
    return Json::object();
}

std::string SdkManager::kindOf(const std::string& json) { return Values::GetString(parseJsonObject(json), "callbackType"); }

static std::string answer(std::string_view type, int code, const std::string& data) {
    return toJson(Json::object().set("callbackType", type).set("code", code).set("data", data));
}

void SdkManager::LoadSdkData(const std::string& json) {
    data = {};
    runGuarded("sdk_data", [&] { data = XJsonUtility::FromJson<SdkData>(json, "sdk_data"); });
}

void SdkManager::Init(std::unique_ptr<ISdkBase> sdk) {
    const std::string helper = "com.wbv.helper.CommonHelper";
    runGuarded("the device's country", [&] {
        nativeCountry = phone::ask<std::string>(helper, "getCountry", {phone::Activity()});
        nativeLanguage = phone::ask<std::string>(helper, "getLanguage", {});
    });
    std::ranges::transform(nativeCountry, nativeCountry.begin(), [](char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; });
    nativeLanguage = lowerCase(nativeLanguage);
    EnvManager::enableLog(false);
    EnvManager::initSDK(data.xm_game_id, data.env_key, data.env_host);
    runGuarded("reminders", PushManager::InitSDK);
    AppsFlyer::init();
    service = std::move(sdk);
    service->Init();
}

/// Some services send an object, others the text of one.
static Json answerOf(const Json& message) {
    return message["data"].isObject() ? message["data"] : parseJsonObject(Values::GetString(message, "data"));
}

static void extendFunctionAnswered(const Json& answered) {
    const std::string method = Values::GetString(answered, "methodId");
    if (method == "rejectCaptureScreen" && SdkManager::OnZVRecordBeRejected) SdkManager::OnZVRecordBeRejected();
    if (method == "startRecord" && SdkManager::OnZVStartRecordCallback) SdkManager::OnZVStartRecordCallback();
}

void SdkManager::handleCallback(const std::string& json) {
    const Json message = parseJsonObject(json);
    const std::string type = Values::GetString(message, "callbackType");
    const bool isFunction = type == "OnExtendFuncCall";
    const Json function = isFunction ? answerOf(message) : Json::object();
    if (isFunction) extendFunctionAnswered(function);
    runGuarded(type, [&] { game.learn(type, Values::GetInt(message, "code"), function); });
    if (type == "OnWifiStateChangedCallback" && OnWifiStateChangedCallback) OnWifiStateChangedCallback(Values::GetInt(message, "data"));
    if (game.tellScripts(json)) return;

    XLogger::LogErrorFormat("onSdkMsgCallback got null lua sdkservice: {0}, {1} bytes", type, json.size());
    if (type != "OnRequestPermissionsResult" || !OnRequestPermissionCallback) return;
    runGuarded("permissions", [&] {
        for (const Json& one : message["data"].items())
            if (const int result = Values::GetInt(one, "result")) OnRequestPermissionCallback(Values::GetString(one, "permission"), result);
    });
}

// ---- accounts and payments ----

static std::map<std::string, std::string>& ownProperties() { static std::map<std::string, std::string> once; return once; }

void SdkManager::setPropStr(const std::string& key, const std::string& value) {
    if (key.empty() || value.empty()) return;
    if (phone::isThere()) phone::call(phone::sdk, "setPropStr", {key, value});
    else ownProperties()[key] = value;
}
std::string SdkManager::getPropStr(const std::string& key) {
    if (phone::isThere()) return phone::ask<std::string>(phone::sdk, "getPropStr", {key});
    const auto found = ownProperties().find(key);
    return found == ownProperties().end() ? "" : found->second;
}
void SdkManager::setPropInt(const std::string& key, int value) {
    if (phone::isThere() && !key.empty()) phone::call(phone::sdk, "setPropInt", {key, value});
    else setPropStr(key, std::to_string(value));
}
int SdkManager::getPropInt(const std::string& key, int defaultVal) {
    if (phone::isThere()) return int(phone::ask<int64_t>(phone::sdk, "getPropInt", {key, defaultVal}, defaultVal));
    return int(Json(getPropStr(key)).asInt(defaultVal));
}
bool SdkManager::hasFeature(const std::string& feature) { return phone::ask<bool>(phone::sdk, "hasFeature", {feature}); }
void SdkManager::tell(const std::string& method) { phone::call(phone::sdk, method); }

void SdkManager::openWebView(const std::string& url, int64_t playerId, int level) {
    if (service) service->vlOpenWebView(formatText("{0}?uid={1}&level={2}", url, playerId, level));
}
void SdkManager::extendFuncOpenGMPage(const std::string& url) {
    extendFunc(toJson(Json::object().set("methodId", "vlOpenGMPage").set("refer", url)));
}
void SdkManager::vlSetFloatBtnVisible(bool visible) {
    extendFunc(toJson(Json::object().set("methodId", "vlSetFloatBtnVisible").set("visible", visible ? "true" : "false")));
}
void SdkManager::vlSetLanguage(const std::string& languageCode) {
    if (languageCode.empty()) return;
    setPropStr("LANGUAGE_CODE", languageCode);
    extendFunc(toJson(Json::object().set("methodId", "setLanguage").set("langID", languageCode)));
}

// ---- where the player is ----

std::string SdkManager::getTimeZone() {
    const std::time_t now = std::time(nullptr);
    std::tm here{};
    localtime_r(&now, &here);
    const long hours = here.tm_gmtoff / 3600;
    return (hours < 0 ? "" : "+") + std::to_string(hours);
}
std::string SdkManager::SystemLanguage2CountryCode(const std::string& language) {
    if (!nativeCountry.empty() && !nativeLanguage.empty()) return nativeLanguage + "-" + nativeCountry;
    return std::string(SystemLanguage::of(language).tag);
}
std::string SdkManager::SystemLanguage2CountryCodeWithoutLang(const std::string& language) {
    return nativeCountry.empty() ? std::string(SystemLanguage::of(language).tag.substr(3)) : nativeCountry;
}
std::string SdkManager::SystemLanguage2CountryCallingCode(const std::string& language) {
    return nativeCountry.empty() ? std::string(SystemLanguage::of(language).callingCode) : nativeCountry;
}

// ---- without a service ----

// Like any service, it answers once the game runs, so that the scripts hear it.
void NoneSdk::Init() { ThreadHelper::addTask([] { SdkManager::game.callback(answer("OnFinishInit", 0, "")); }); }

void NoneSdk::vlOpenWebView(const std::string& url) {
    SdkManager::game.openUrl(url);
    SdkManager::game.callback(answer("OnWebViewNativeCall", 1, toJson(Json::object().set("action", "finish").set("url", url))));
}

std::string NoneSdk::joinQQGroup(const std::string&, const std::string&, const std::string& otherKey) {
    constexpr std::string_view chatService = "https://chat.example";
    SdkManager::game.openUrl(std::string(chatService) + "/wpa/qunwpa?idkey=" + otherKey);
    return "success";
}

void NoneSdk::vlExtendFunc(const std::string& json) {
    const Json call = parseJsonObject(json);
    const std::string page = Values::GetString(call, "refer");
    if (Values::GetString(call, "methodId") == "vlOpenGMPage" && !page.empty()) SdkManager::game.openUrl(page);
}
