#include "resources/update/login_servers.h"

#include <cstdlib>
#include <ctime>

#include "core/tasks.h"
#include "engine/device.h"
#include "net/http/http_dns.h"
#include "net/http/network_settings.h"
#include "net/transport/ping.h"
#include "platform/sdk.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

LoginServers& LoginServers::Singleton() {
    static LoginServers all;
    return all;
}

// ---- one server ----

void LoginServers::ServerInfo::LoadFrom(const ServerList::CommonInfo& info) {
    id = info.id, name = info.name, ptk3 = info.ptk3, gid = info.gid, region = info.region, timezone = info.timezone;
    noticeUrl = info.noticeUrl, state = info.state, tips = info.tips, narratorUrl = info.narratorUrl, record = info.record;
    compactUrl = info.compactUrl_ad;
    login = info.login;
}

std::string LoginServers::ServerInfo::getLoginAddress() const {
    return login.empty() ? "" : login[static_cast<size_t>(std::rand()) % login.size()];
}

void LoginServers::tryGetDelay(const Server& server) {
    server->delay = -1;
    XPing::Start(server->getLoginAddress(), [server](int milliseconds) { server->delay = milliseconds; });
}

void LoginServers::ask(const Server& server, std::function<void()> callback, bool reload) {
    static std::map<const ServerInfo*, RoutineId> questions;
    RoutineId& question = questions[server.get()];
    if (question) XCoroutineManager::Singleton().stopCoroutine(question);
    question = XCoroutineManager::Singleton().startCoroutine(asking(server, std::move(callback), reload));
}

Routine LoginServers::asking(Server server, std::function<void()> callback, bool reload) {
    if (engine::device::network() != engine::device::Network::none) {
        const LoginConfig& config = LoginConfig::Singleton();
        const std::string key = config.serverListType;
        XHttpDns request(parseAddress(config, config.serverListAddress));
        while (request.step()) co_await nextFrame();
        if (request.error().empty()) {
            ServerList list;
            runGuarded("the list of servers", [&] { list = XJsonUtility::FromJson<ServerList>(request.text(), "the list of servers"); });
            for (const ServerList::CommonInfo& info : list.getServerAddresses(key)) {
                if (info.id != server->id) continue;
                server->state = info.state;
                if (reload) server->LoadFrom(info), tryGetDelay(server);
                break;
            }
        }
    }
    if (callback) callback();
}

// ---- the choice ----

void LoginServers::filter(const std::string& region, bool keep) {
    if (region.empty()) return;
    if (origionServerList.empty()) origionServerList = serverList;
    std::erase_if(serverList, [&](const Server& server) { return (server->region == region) != keep; });
}

void LoginServers::ResetServerList() {
    if (!origionServerList.empty()) serverList = origionServerList;
}

std::string LoginServers::ownZone() { return SdkManager::getTimeZone(); }

/// The hour of a zone on a dial of 24; nothing for a text that is no zone.
static std::optional<int> dialHour(const std::string& zone) {
    const bool hasSign = zone.size() > 1 && zone.size() <= 3 && (zone[0] == '+' || zone[0] == '-');
    if (!hasSign || zone.find_first_not_of("0123456789", 1) != zone.npos || zone == "-0") return {};
    const int offset = std::stoi(zone);
    return offset < -12 || offset > 14 ? std::nullopt : std::optional((offset + 24) % 24);
}

/// Calls for each zone of each server, in order, until it gives true.
template <class Call> static void eachZone(const std::vector<LoginServers::Server>& servers, Call call) {
    for (const LoginServers::Server& server : servers) {
        const std::string& zones = server->timezone;
        for (size_t start = 0, end; start < zones.size(); start = end + 1) {
            end = std::min(zones.find(',', start), zones.size());
            if (call(server, zones.substr(start, end - start))) return;
        }
    }
}

LoginServers::Server LoginServers::getServerInfo(const std::string& serverId, const std::string& zone) const {
    if (serverList.empty()) return nullptr;
    const auto named = std::ranges::find(serverList, serverId, [](const Server& server) { return server->id; });
    if (!serverId.empty() && named != serverList.end()) return *named;

    Server choice;
    eachZone(serverList, [&](const Server& server, const std::string& its) { return its == zone && (choice = server); });
    const std::optional<int> own = dialHour(zone);
    if (choice || !own) return choice ? choice : serverList.front();
    choice = serverList.front();
    eachZone(serverList, [&, best = 24](const Server& server, const std::string& its) mutable {
        const std::optional<int> hour = dialHour(its);
        if (!hour) return false;
        const int apart = std::abs(*hour - *own), around = std::min(apart, 24 - apart);
        if (around <= best) best = around, choice = server;
        return false;
    });
    return choice;
}

// ---- addresses ----

static void replaceAll(std::string& text, std::string_view from, std::string_view to) {
    if (from.empty()) return;
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
}

static std::string forThisEdition(std::string address) {
    const NetworkSettings& settings = NetworkSettings::get();
    if (!SdkManager::AppIsInland()) replaceAll(address, settings.domesticDomain, settings.overseasDomain);
    return address;
}

std::string parseAddress(const LoginConfig& config, std::string address) {
    replaceAll(address, "{key_serverlist}", config.serverListType);
    if (address.find("{key_appver}") != address.npos) replaceAll(address, "{key_appver}", std::to_string(XVersion(config.version).appVer));
    replaceAll(address, "{key_packlist}", config.packListType);
    replaceAll(address, "{key_patchlist}", config.patchListType);
    replaceAll(address, "{game_id}", SdkManager::data.jf_game_id);
    return forThisEdition(address);
}

std::string getNarratorHost(const LoginConfig& config) {
    return config.narratorUrl.empty() ? "" : forThisEdition(formatText(config.narratorUrl, ResPath::Platform));
}
