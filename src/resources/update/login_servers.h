#pragma once
// The servers from which the login screen lets the player choose, and the addresses in the login settings.
#include <functional>
#include <memory>

#include "config/settings/login.h"
#include "core/routine.h"
#include "resources/update/lists.h"

struct LoginServers {
    struct ServerInfo {
        std::string id, timezone, name, gid, region;
        int state = 0;
        std::string tips, ptk3, noticeUrl, narratorUrl, record, compactUrl;
        int delay = 0;                                 ///< milliseconds; -1 while it is measured, -2 when that failed
        std::vector<std::string> login;                ///< "host:port"
        FIELDS(ServerInfo, id, timezone, name, gid, region, state, tips, ptk3, noticeUrl, narratorUrl, record, compactUrl, delay, login)

        void LoadFrom(const ServerList::CommonInfo& info);
        std::string getLoginAddress() const;           ///< any of them; empty when there is none
        bool pinging() const { return delay != -1; }   ///< it has an answer
    };
    using Server = std::shared_ptr<ServerInfo>;

    static LoginServers& Singleton();
    std::vector<Server> serverList, origionServerList;

    /// Measures how far away the server is.
    static void tryGetDelay(const Server&);
    /// Asks again how the server is; `reload` takes everything anew. A later question replaces an earlier one.
    static void CheckState(const Server& server, std::function<void()> callback) { ask(server, std::move(callback), false); }
    static void Reload(const Server& server, std::function<void()> callback) { ask(server, std::move(callback), true); }

    // The full list is kept for `ResetServerList`. An empty region changes nothing.
    void FilterServerListWithRegion(const std::string& region) { filter(region, true); }
    void FilterServerListWithoutRegion(const std::string& region) { filter(region, false); }
    void ResetServerList();
    /// The one with this id, or else the one nearest to the player by his clock. `zone` is his, "+8".
    Server getServerInfo(const std::string& serverId, const std::string& zone = ownZone()) const;
    static std::string ownZone();

  private:
    void filter(const std::string& region, bool keep);
    static void ask(const Server&, std::function<void()> callback, bool reload);
    static Routine asking(Server, std::function<void()> callback, bool reload);
};

/// An address of the login settings with its places filled in.
std::string parseAddress(const LoginConfig& config, std::string address);
/// Where commentary is loaded from; empty when nowhere.
std::string getNarratorHost(const LoginConfig& config);

/// `LoginConfig`, with these servers as its lists.
void offerLoginServersToScripts();
