#include "platform/services/client_logger.h"

#include <algorithm>

#include "config/settings/login.h"
#include "config/settings/switches.h"
#include "core/date_text.h"
#include "core/log.h"
#include "core/regex.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "core/utf8.h"
#include "engine/device.h"
#include "modules/lobby/player.h"
#include "net/http/request.h"
#include "net/services/online.h"
#include "net/transport/digests.h"
#include "net/transport/talk.h"
#include "platform/phone.h"
#include "platform/sdk.h"
#include "platform/services/metrix.h"
#include "platform/services/sdk_player.h"
#include "resources/settings.h"
#include "scripting/script.h"

static std::string engineVersion() { return LoginConfig::Singleton().version.substr(0, LoginConfig::Singleton().version.find('.')); }
static std::string now() { return dateText("yyyy-MM-dd HH:mm:ss"); }
static std::string flag(bool value) { return value ? "1" : "0"; }
static std::string number(int64_t value) { return std::to_string(value); }
static const GamePlayerModule& player() { return GamePlayerModule::Instance(); }

/// A fact that the phone may not know stays empty: no report is worth a match's end.
template <class Ask> static auto known(std::string_view fact, Ask ask) {
    decltype(ask()) answer{};
    runGuarded(fact, [&] { answer = ask(); });
    return answer;
}
static std::string askPhone(const std::string& method, const phone::Values& arguments = {}) {
    return known(method, [&] { return phone::ask<std::string>(phone::sdk, method, arguments); });
}
static std::string appChannel() { return known("getAppChannel", [] { return SdkManager::getAppChannel(); }); }
static int property(const char* name, int otherwise) {
    return known(name, [&] { return SdkManager::getPropInt(name, otherwise); });
}

// ---- the device ----

std::string ClientLogger::os_name() { return "ad"; }
std::string ClientLogger::os_ver() { return engine::device::system(); }
std::string ClientLogger::mac_addr() { return ""; }
std::string ClientLogger::local_ipAddress() { return ""; }
std::string ClientLogger::location() { return Singleton().locationStr; }
std::string ClientLogger::root_info() { return flag(Singleton().isDeviceRooted); }
std::string ClientLogger::emulator_info() { return flag(Singleton().isEmulator); }
std::string ClientLogger::lang() { return GameSettingModule::getCurrentLanguageKey(); }
int ClientLogger::aid() { return property("USERINFO_AID", 0); }
std::string ClientLogger::udid() { return askPhone("getUdid"); }
std::string ClientLogger::imei() { return ""; }        // no phone tells it any more

std::string ClientLogger::deviceModel() {
    const std::string brand = known("getDeviceBrand", [] { return phone::ask<std::string>("com.wbv.util.Common", "getDeviceBrand", {}); });
    using namespace engine;
    return formatText("{0}#{1}#{2}#{3}#{4}#{5}#{6}", brand, device::model(), device::processor(), device::cores(), device::frequency(),
                      device::graphics().name, device::memory() >> 20);
}

std::string ClientLogger::network() {
    const Reachability link = reachability();
    if (link != Reachability::carrier) return link == Reachability::none ? "nonetwork" : "wifi";
    std::string carrier = "2/3/4G";
    runGuarded("vlGetNetworktype", [&] { carrier = phone::ask<std::string>(phone::sdkUtils, "vlGetNetworktype", {phone::Activity()}, carrier); });
    return carrier;
}

std::string ClientLogger::account_id() {
    const std::string uin = known("UIN", [] { return SdkManager::getPropStr("UIN"); });
    return uin.empty() ? "" : uin + "@" + askPhone("getPlatform") + "." + askPhone("getChannel") + SdkManager::data.account_domain;
}
std::string ClientLogger::old_account_id() {
    constexpr int64_t guest = 2;
    return known("getAuthType", [] { return phone::ask<int64_t>(phone::sdk, "getAuthType", {}); }) == guest ? account_id() : "";
}
std::string ClientLogger::nation() { return SdkManager::SystemLanguage2CountryCallingCode(engine::device::language()); }
std::string ClientLogger::country_code() { return SdkManager::SystemLanguage2CountryCodeWithoutLang(engine::device::language()); }

// ---- events for the game server ----

void ClientLogger::AddC2SClientLogUnit(Log& message, const std::string& key, const std::string& value) {
    message.units.emplace_back();
    message.units.back().key = key;
    message.units.back().value = value;
}

static void add(ClientLogger::Log& message, std::span<const std::pair<const char*, std::string>> units) {
    for (const auto& [key, value] : units) ClientLogger::AddC2SClientLogUnit(message, key, value);
}

ClientLogger::Log ClientLogger::getCommonMsg_1() const {
    Log message;
    const std::string service = known("getVersion", [] { return SdkManager::Inited() ? SdkManager::sdk().getVersion() : ""; });
    const std::pair<const char*, std::string> device[] = {
        {"os_name", os_name()}, {"os_ver", os_ver()}, {"mac_addr", mac_addr()}, {"app_ver", LoginConfig::Singleton().getVersion()},
        {"sdk_ver", service}, {"network", network()}, {"udid", udid()},
        {"app_channel", appChannel()}, {"root", root_info()}, {"emulator", emulator_info()},
        {"device_model", deviceModel()}, {"imei", imei()}, {"location", locationStr}, {"engine_ver", engineVersion()}};
    add(message, device);
    return message;
}

ClientLogger::Log ClientLogger::getCommonMsg_2() const {
    Log message;
    if (!FuncSwitchConfig::Singleton().log_fullCommonMsg2) {
        AddC2SClientLogUnit(message, "engine_ver", engineVersion());
        return message;
    }
    message = getCommonMsg_1();
    const std::pair<const char*, std::string> user[] = {
        {"nation", nation()}, {"lang", lang()},
        {"sauth_login_type", number(property("LOGIN_TYPE", 1))}, {"account_id", account_id()},
        {"old_accountid", old_account_id()}, {"role_id", number(player().id)}, {"role_name", player().nickName.getProperty()},
        {"role_level", number(player().level.getProperty())}, {"vip_level", number(player().vipLevel)}, {"server", Metrix::gid},
        {"capacity", number(callService<int>("TeamManageService", "GetSelfLineupAverageScore", false).value_or(0))}};
    add(message, user);
    return message;
}

std::string CustomExtesion::toJson(const msg_struct::C2SClientLog& message) {
    Json json = Json::object();
    json.set("name", message.name);
    for (const auto& unit : message.units) json.set(unit.key, unit.value);
    return ::toJson(json);
}

void ClientLogger::sendMsg(const Log& message) const {
    const auto& server = GameOnlineManager::MainConnection;
    if (FuncSwitchConfig::Singleton().enableClientLog && server && server->Connected()) talk::say(*server, message);
}

void ClientLogger::sendEvent(const char* name, Log message, Units units) const {
    message.name = name;
    add(message, units);
    sendMsg(message);
}

void ClientLogger::sendChatLog(const std::string& content, const std::string& shield, const std::string& channel, const std::string& roleID) const {
    sendEvent("Chat", getCommonMsg_2(), {{"type", "text"}, {"content", content}, {"channel", channel}, {"chat_time", now()},
                                         {"shield", shield}, {"chat_object", roleID}});
}

void ClientLogger::sendTutorialLog2(const std::string& tutorialId, const std::string& tutorialName, const std::string& details,
                                    const std::string& startTime, int startLevel, int endLevel, int time, const std::string& stepType) const {
    sendEvent("Tutorial", getCommonMsg_2(), {{"tutorial_id", tutorialId}, {"tutorial_name", tutorialName}, {"details", details},
                                             {"begin_time", startTime}, {"begin_role_level", number(startLevel)},
                                             {"end_role_level", number(endLevel)}, {"use_time", number(time)}, {"step_type", stepType}});
}

void ClientLogger::sendMatchNewbieLog(int id, const std::string& name, const std::string& complete) const {
    if (GameSettingModule::onlineBoot)
        sendEvent("MatchNewbie", getCommonMsg_2(), {{"id", number(id)}, {"name", name}, {"complete", complete}, {"time", now()}});
}

void ClientLogger::sendUserCertification() const {
    sendEvent("UserCertification", getCommonMsg_1(), {{"account_id", account_id()}, {"old_accountid", old_account_id()}, {"server", Metrix::gid},
        {"certificate_status", property("REAL_NAME_VERIFIED", 0) ? "1" : "-1"}});
}

void ClientLogger::sendOrderCheckLog(const std::string& pid, const std::string& orderId, int orderStatus, const std::string& orderErrReason,
                                     const std::string& orderChannel, const std::string& orderCurrency) const {
    if (GameSettingModule::onlineBoot)
        sendEvent("OrderClientInfo", getCommonMsg_2(), {{"pid", pid}, {"orderId", orderId}, {"orderStatus", number(orderStatus)},
            {"orderErrReason", orderErrReason}, {"orderChannel", orderChannel}, {"orderCurrency", orderCurrency}});
}

void ClientLogger::sendFrameLockStepLog(int64_t roomId, const std::vector<int>& counts) const {
    sendEvent("FrameLockStep", getCommonMsg_1(), {{"roomId", number(roomId)}, {"counts", toString(std::span(counts))}});
}

void ClientLogger::loggedIn() {
    needSendArriveGameMainLog = true;
    login2GameStartServerTime = XTimeManager::Singleton().getServerTime();
}

void ClientLogger::sendArriveGameMainLog() {
    if (!std::exchange(needSendArriveGameMainLog, false)) return;
    const int64_t waited = XTimeManager::Singleton().getServerTime() - login2GameStartServerTime;
    sendEvent("Load", getCommonMsg_1(), {{"account_id", account_id()}, {"old_accountid", old_account_id()}, {"server", Metrix::gid},
                                         {"reach_game_time", now()}, {"load_time_long", number(waited)}});
    send2DiagnosticCenter("login", "load");
}

// ---- records for the reporting service ----

void ClientLogger::KTRV(Json record) const {
    const std::pair<const char*, std::string> device[] = {
        {"app_ver", LoginConfig::Singleton().getVersion()}, {"udid", udid()}, {"root", flag(isDeviceRooted)}, {"emulator", flag(isEmulator)},
        {"device_model", deviceModel()}, {"imei", imei()}, {"location", locationStr}, {"project", SdkManager::data.xm_game_id},
        {"source", "valtori_p1"}, {"engine_ver", engineVersion()}};
    for (const auto& [key, value] : device) record.set(key, value);
    runGuarded("KTRV", [&] { phone::call(phone::sdk, "KTRV", {toJson(record)}); });
}

void ClientLogger::sendActiveLog() const { KTRV(Json::object().set("type", "Activation").set("active_time", now())); }
void ClientLogger::sendUILoginReachLog() const { KTRV(Json::object().set("type", "LoginUI").set("reach_login_time", now())); }
void ClientLogger::sendUpdateLog(const std::string& oldVersion, const std::string& reached, int status, const std::string& updated, int64_t seconds) const {
    KTRV(Json::object().set("type", "Update").set("reach_update_time", reached).set("old_app_ver", oldVersion)
             .set("update_status", number(status)).set("update_time", updated).set("use_time", number(seconds)));
}

// ---- the center that watches over start and login ----

static void replaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
}

std::string ClientLogger::cleanMessage(std::string message) {
    static const Regex address(R"(((https|http|ftp|rtsp|mms)?:\/\/[^/?]+(/?)(\??)))");
    constexpr int longest = 127;
    if (Regex::Match found; address.find(message, found)) {
        replaceAll(message, std::string(found.groups[0]), "_");
        std::ranges::replace(message, '/', '_');
    }
    size_t end = 0;
    for (int letters = 0; letters < longest && end < message.size(); ++letters) nextCharacter(message, end);
    message.resize(end);
    std::ranges::replace(message, ':', '_');
    return message;
}

void ClientLogger::send2DiagnosticCenter(const std::string& type, const std::string& phase, int code, const std::string& message, int uid,
                                         const std::string& tag3) {
    if (!SdkManager::AppIsInland()) return;
    ThreadHelper::addTask([=] {
        const std::string& center = LoginConfig::Singleton().dcUrl;
        if (center.empty() || type.empty() || phase.empty()) return;
        std::string group = Metrix::gid, channel = appChannel();
        std::erase(group, '-');
        std::ranges::replace(channel, '@', '_');
        Json report = Json::object();
        report.set("project", lowerCase(SdkManager::data.xm_game_id)).set("type", type).set("phase", phase).set("code", code)
            .set("message", cleanMessage(message)).set("uid", uid).set("tag1", group).set("tag2", channel);
        if (!tag3.empty()) report.set("tag3", tag3);
        XLogger::Log(toJson(report));
        XHttpRequest::Post(center, toJson(report));
    });
}

// ---- how smooth a battle is ----

void ClientLogger::Delays::add(float delay) {
    least = least <= 0 ? delay : std::min(least, delay);
    most = std::max(most, delay);
    sum += delay;
    ++count;
}

void ClientLogger::Delays::sample() {
    if (count > 0) samples.push_back({most, least, sum / float(count)});
    most = least = sum = 0;
    count = 0;
}

template <class T, class Show> static std::string listText(const std::vector<T>& values, Show show) {
    std::string text = "[";
    for (const T& value : values) text.append(text.size() > 1 ? "," : "").append(show(value));
    return text + "]";
}

std::string ClientLogger::Delays::text() const {
    return listText(samples, [](const Sample& one) { return formatText("[{0:0.#},{1:0.#},{2:0.#}]", one.most, one.least, one.average); });
}

void ClientLogger::recordFps(float seconds) {
    constexpr int worthASample = 300;
    frameSeconds += seconds;
    if (++frames < worthASample) return;
    if (frameSeconds > 0) rates.push_back(float(frames) / frameSeconds);
    frameSeconds = 0;
    frames = 0;
    udp.sample();
    tcp.sample();
}

void ClientLogger::sendPingLog(const std::string& matchId, bool pve) {
    if (rates.empty() || !GameSettingModule::onlineBoot) return;
    const std::string& version = LoginConfig::Singleton().version;         // the last number is the revision's
    const auto rate = [](float value) { return formatText("{0:0.#}", value); };
    sendEvent("Ping", getCommonMsg_1(), {
        {"t_when", number(XTimeManager::Singleton().getServerTime())}, {"server", Metrix::gid}, {"account_id", account_id()},
        {"role_id", number(player().id)}, {"role_name", player().nickName.getProperty()}, {"role_level", number(player().level.getProperty())},
        {"eng_ver", version.substr(0, version.rfind('.'))}, {"app_channel", appChannel()}, {"network_type", network()},
        {"imei", imei()}, {"mac_addr", mac_addr()}, {"country_code", country_code()}, {"device_height", number(engine::screen().height)},
        {"device_width", number(engine::screen().width)}, {"quality", number(GameSettingModule::Instance().fps())},
        {"fps", listText(rates, rate)}, {"delay_info", udp.text()}, {"game_delay_info", tcp.text()}, {"pve", flag(pve)}, {"match_id", matchId}});
    rates.clear();
    frameSeconds = 0;
    frames = 0;
    udp = tcp = {};
}
