#pragma once
// The two long-lived connections to the game's servers: one to log in and to choose a server, one for everything after.
#include <memory>

#include "net/transport/tcp_connection.h"

struct GameOnlineManager {
    static inline std::shared_ptr<TcpConnection> MainConnection, LoginConnection;
    /// Once, before scripts and services want them.
    static void Init();
    /// The game ends, and nobody shall connect anew. Scripts may still ask for the connections, until `Dispose`.
    static void Close();
    static void Dispose();
};
