// The login settings and the servers, for the scripts of a login screen.
#include "resources/update/login_servers.h"
#include "scripting/script_class.h"
#include "scripting/script_object.h"
#include "serialization/action.h"

using ServerInfo = LoginServers::ServerInfo;

/// Scripts hold the servers themselves: a delay that is measured now is written there later.
template <std::vector<LoginServers::Server> LoginServers::*list> static ScriptProperty servers(const char* name) {
    return {name,
            [](ScriptCall& call) {
                std::vector<ScriptObject> objects;
                for (const LoginServers::Server& one : LoginServers::Singleton().*list) objects.emplace_back(one);
                call.give(objects);
            },
            [](ScriptCall& call) {
                call.self<LoginConfig>();
                std::vector<LoginServers::Server> given;
                for (const ScriptObject& one : call.take<std::vector<ScriptObject>>()) given.push_back(one.as<ServerInfo>());
                LoginServers::Singleton().*list = std::move(given);
            }};
}

/// A function of the one `LoginServers`, as a method of the settings.
template <void (LoginServers::*filter)(const std::string&)> static void filterServers(ScriptCall& call) {
    call.self<LoginConfig>();
    (LoginServers::Singleton().*filter)(call.take<std::string>());
}

static LoginServers::Server serverOf(ScriptCall& call) { return call.take<ScriptObject>().as<ServerInfo>(); }
template <void (*ask)(const LoginServers::Server&, std::function<void()>)> static void askServer(ScriptCall& call) {
    const LoginServers::Server server = serverOf(call);
    ask(server, call.take<Action>());
}

void offerLoginServersToScripts() {
    offerRecord<LoginConfig>({
        method<&LoginConfig::getVersion>("getVersion"), method<&LoginConfig::getSvnVer>("getSvnVer"),
        method<&LoginConfig::couldUseGM>("couldUseGM"),
        {"getXVersion", [](ScriptCall& call) { call.give(XVersion(call.self<LoginConfig>().version)); }},
        {"getAppVer", [](ScriptCall& call) {
            const std::string& version = call.self<LoginConfig>().version;
            call.give(version.substr(0, version.rfind('.')));      // without the program's revision
        }},
        {"getServerAdress", [](ScriptCall& call) { call.give(call.self<LoginConfig>().loginAddress); }},
        {"getServerListAddress", [](ScriptCall& call) {
            const LoginConfig& config = call.self<LoginConfig>();
            call.give(parseAddress(config, config.serverListAddress));
        }},
        {"parseAddress", [](ScriptCall& call) {
            const LoginConfig& config = call.self<LoginConfig>();
            call.give(parseAddress(config, call.take<std::string>()));
        }},
        {"getNarratorHost", [](ScriptCall& call) { call.give(getNarratorHost(call.self<LoginConfig>())); }},
        {"ResetServerList", [](ScriptCall&) { LoginServers::Singleton().ResetServerList(); }},
        {"FilterServerListWithRegion", filterServers<&LoginServers::FilterServerListWithRegion>},
        {"FilterServerListWithoutRegion", filterServers<&LoginServers::FilterServerListWithoutRegion>},
        {"getServerInfo", [](ScriptCall& call) {
            call.self<LoginConfig>();
            const LoginServers::Server found = LoginServers::Singleton().getServerInfo(call.take<std::string>());
            if (found) call.give(ScriptObject(found));
        }}},
        "LoginConfig",
        {servers<&LoginServers::serverList>("serverList"), servers<&LoginServers::origionServerList>("origionServerList")});
    offerFunctions("LoginConfig", {}, {{"Singleton", [](ScriptCall& call) {
        call.give(ScriptObject(std::const_pointer_cast<LoginConfig>(LoginConfig::share())));
    }, nullptr}});
    offerRecord<ServerInfo>(
        {method<&ServerInfo::getLoginAddress>("getLoginAddress"), method<&ServerInfo::pinging>("pinging"),
         {"tryGetDelay", [](ScriptCall& call) { LoginServers::tryGetDelay(serverOf(call)); }},
         {"CheckState", askServer<LoginServers::CheckState>}, {"Reload", askServer<LoginServers::Reload>}},
        "LoginConfig.ServerInfo");
}
