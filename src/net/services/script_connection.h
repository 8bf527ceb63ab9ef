#pragma once
// The lobby's scripts write and read the messages of the game's servers themselves. These hand them the two connections:
//
//     local server = LuaMsgHelper.New().main
//     server:registerMsg(1002, function() local news = pb.decode("News", server.tmpBuf) end)
//     server:connect(ip, port, function(isConnected) server:sendMsg(1001, pb.encode("Hello", hello)) end)
#include <memory>

#include "net/transport/tcp_connection.h"
#include "scripting/script.h"

struct LuaConnection {
    std::weak_ptr<TcpConnection> connection;           ///< scripts may outlive it
    std::string tmpBuf;                                ///< the message that a handler is called for
    FIELDS(LuaConnection, tmpBuf)

    void sendMsg(int msgId, const std::string& msg);
    /// For every message of this number, for good. `self` keeps this object alive as long.
    void registerMsg(const ScriptFunction& self, int msgId, ScriptFunction function);
    void unregisterMsg(int msgId, const ScriptFunction& function);
    void connect(const std::string& ip, int port, ScriptFunction function);
    void close();
    bool connected() const;
};

struct LuaMsgHelper {
    LuaConnection login, main;
    LuaMsgHelper();
    FIELDS(LuaMsgHelper, login, main)
};

void offerConnectionsToScripts();
/// The module "pb".
void offerMessagesToScripts();
