#pragma once
// The two long-lived connections to the game's servers: one to log in and to choose a server, one for everything after.
#include <memory>

#include "net/transport/tcp_connection.h"
#include "serialization/fields.h"

/// What the makers of the servers hand out, from "network.json". The game plays alone without it.
struct NetworkSettings {
    std::string mainKey;                               ///< six letters that mix the messages to the game server
    std::string httpDns;                               ///< the service that resolves names: "https://.../v2/?domain={0}"
    std::string httpDnsProject, httpDnsToken;
    FIELDS(NetworkSettings, mainKey, httpDns, httpDnsProject, httpDnsToken)
};

struct GameOnlineManager {
    static inline std::unique_ptr<TcpConnection> MainConnection, LoginConnection;
    /// Once, before scripts and services want them.
    static void Init();
    static void Dispose();
};
