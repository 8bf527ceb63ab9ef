#include "platform/sdk.h"

#include "core/log.h"
#include "core/tasks.h"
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
    service = std::move(sdk);
    service->Init();
}

static void extendFunctionAnswered(const Json& answered) {
    const std::string method = Values::GetString(answered, "methodId");
    if (method == "rejectCaptureScreen" && SdkManager::OnZVRecordBeRejected) SdkManager::OnZVRecordBeRejected();
    if (method == "startRecord" && SdkManager::OnZVStartRecordCallback) SdkManager::OnZVStartRecordCallback();
}

void SdkManager::handleCallback(const std::string& json) {
    const Json message = parseJsonObject(json);
    const std::string type = Values::GetString(message, "callbackType");
    if (type == "OnExtendFuncCall") extendFunctionAnswered(parseJsonObject(Values::GetString(message, "data")));
    if (type == "OnWifiStateChangedCallback" && OnWifiStateChangedCallback) OnWifiStateChangedCallback(Values::GetInt(message, "data"));
    if (game.tellScripts(json)) return;

    XLogger::LogErrorFormat("onSdkMsgCallback got null lua sdkservice: {0}, {1} bytes", type, json.size());
    if (type != "OnRequestPermissionsResult" || !OnRequestPermissionCallback) return;
    runGuarded("permissions", [&] {
        for (const Json& one : message["data"].items())
            if (const int result = Values::GetInt(one, "result")) OnRequestPermissionCallback(Values::GetString(one, "permission"), result);
    });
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
