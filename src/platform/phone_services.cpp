#include "platform/phone_services.h"

#include <algorithm>

#include "core/log.h"
#include "platform/phone.h"
#include "platform/sdk.h"
#include "serialization/json.h"

// ---- where players came from ----

void AppsFlyer::init() { enable = !SdkManager::AppIsInland(); }

void AppsFlyer::trackEvent(const std::string& eventName, const std::string& jsonParam) {
    if (!enable) return;
    try {
        const Json about = jsonParam.empty() ? Json("") : parseJson(jsonParam);
        phone::call("com.valtori.advertSdk.base.AdvertQm3", "trackEvent", {eventName, toJson(Json::object().set("appsflyer", about))});
    } catch (const std::exception& failure) {
        XLogger::EditorLogErrorFormat("[ERROR] appsflyer track event: {0} | {1}", failure.what(), jsonParam);
    }
}

void AppsFlyer::trackMatchEvent(GameType gameType) {
    using enum GameType;
    struct Event { const char* name; std::initializer_list<GameType> types; };
    static const Event events[] = {
        {"first_quickmatch", {Match, MatchAI}},
        {"first_ranking", {Rank, RankAI}},
        {"first_challenge", {CupRound1, CupRound2, CupRound3, CupRound1AI, CupRound2AI, CupRound3AI}}};
    for (const auto& [name, types] : events)
        if (std::ranges::find(types, gameType) != types.end()) trackEvent(name);
}

// ---- reminders ----

static const std::string activityClass = "com.wbv.football.MainActivity()";

static void plan(const std::string& method, phone::Values reminder) {
    try {
        reminder.emplace_back("GMT" + SdkManager::getTimeZone());
        phone::call(activityClass, method, reminder);
    } catch (const std::exception& failure) {
        XLogger::EditorLogErrorFormat("push message error.{0}", failure.what());
    }
}

void PushManager::PushMessage(int id, const std::string& title, const std::string& msg, int delaySecond) {
    constexpr int64_t soon = 2;
    plan("PushMessage", {"alarm" + std::to_string(id), title, msg, delaySecond < 1 ? soon : int64_t{delaySecond}});
}
void PushManager::PushMessageRepeat(int id, const std::string& title, const std::string& msg, int hour, int weekMode) {
    plan("PushMessageRepeat", {"repeat_alarm" + std::to_string(id), title, msg, hour, weekMode});
}
void PushManager::ClearAllPush() { phone::call(activityClass, "clearAllPush"); }
std::string PushManager::GetDeviceId() { return phone::ask<std::string>("com.valtori.pushclient.PushManager", "getDevId", {}); }

// ---- the review of names and chat ----

/// Its failures leave the review to the game's own list of words.
static std::string review(const std::string& method, const phone::Values& arguments) {
    std::string answer;
    if (EnvManager::IsInitialized())
        runGuarded(method, [&] { answer = phone::ask<std::string>("com.valtori.environment.EnvManager", method, arguments); });
    return answer;
}

void EnvManager::initSDK(const std::string& gameId, const std::string& secretKey, const std::string& host) {
    if (started || !phone::isThere()) return;
    started = runGuarded("EnvManager", [&] { phone::call("com.valtori.environment.EnvManager", "initSDK", {phone::Activity(), gameId, secretKey, host}); });
}
void EnvManager::enableLog(bool enable) {
    runGuarded("EnvManager", [&] { phone::call("com.valtori.environment.EnvManager", "enableLog", {enable}); });
}
std::string EnvManager::reviewNickname(const std::string& nickname) { return review("reviewNicknameV2", {nickname}); }
std::string EnvManager::reviewWords(const std::string& level, const std::string& channel, const std::string& content) {
    return review("reviewWordsV2", {level, channel, content});
}

// ---- crashes ----

static std::string trap(const std::string& method, const phone::Values& arguments) {
    std::string answer;
    runGuarded("FaultTrap", [&] { answer = phone::ask<std::string>("com.valtori.faulttrap.FaultTrap4QM3", method, arguments); });
    return answer;
}

void FaultTrap::setProjectInfo(const std::string& projectId, const std::string& appKey) { trap("setProjectInfo", {projectId, appKey}); }
void FaultTrap::setVersion(const std::string& engineVersion, const std::string& resVersion) { trap("setVersion", {engineVersion, resVersion}); }
void FaultTrap::setUrl(const std::string& url) { trap("setUrl", {url}); }
void FaultTrap::startFaultTrap4CS() { trap("start", {phone::Activity()}); }
void FaultTrap::setUserInfo(const std::string& serverName, const std::string& uid, const std::string& userName) {
    trap("setUserInfo", {serverName, uid, userName});
}
std::string FaultTrap::postScriptDump(const std::string& identify, const std::string& content) { return trap("postScriptDump", {identify, content}); }
std::string FaultTrap::postMessage(const std::string& title, const std::string& msg) { return trap("postMessage", {title, msg}); }
std::string FaultTrap::postUserInfo(const std::string& uid, const std::string& userName, const std::string& serverName) {
    return trap("postUserInfo", {uid, userName, serverName});
}
std::string FaultTrap::postUserInfo(const std::string& urs, const std::string& uid, const std::string& userName, const std::string& serverName) {
    return trap("postUserInfo", {urs, uid, userName, serverName});
}
