#include "net/services/script_connection.h"

#include "core/log.h"
#include "net/services/online.h"
#include "platform/services/quillet.h"
#include "scripting/script_class.h"
#include "scripting/table.h"

static std::shared_ptr<TcpConnection> present(const std::weak_ptr<TcpConnection>& connection) {
    if (auto held = connection.lock()) return held;
    throw std::runtime_error("the game has no connections");
}

LuaMsgHelper::LuaMsgHelper() {
    login.connection = GameOnlineManager::LoginConnection;
    main.connection = GameOnlineManager::MainConnection;
}

void LuaConnection::sendMsg(int msgId, const std::string& msg) {
    present(connection)->send(msgId, {reinterpret_cast<const uint8_t*>(msg.data()), msg.size()});
}

void LuaConnection::registerMsg(const ScriptFunction& self, int msgId, ScriptFunction function) {
    function.keep();
    present(connection)->registerMsg(msgId, [this, self, function](TcpConnection::Body body) {
        if (!self) return;                             // the scripts have ended, and this object with them
        tmpBuf.assign(body.begin(), body.end());
        function();
    });
}
void LuaConnection::unregisterMsg(int, const ScriptFunction&) { XLogger::LogError("暂时认为取消注册的意义不大 可以在业务层面处理"); }

void LuaConnection::connect(const std::string& ip, int port, ScriptFunction function) {
    if (!function) throw std::invalid_argument("a connection needs a function for its answer");
    constexpr int asked = 301;
    TcpConnection::step = asked;
    function.keep();
    present(connection)->connect(ip, port, [function](bool success) { function(success); });
}
void LuaConnection::close() { present(connection)->close(); }
bool LuaConnection::connected() const {
    const auto held = connection.lock();
    return held && held->Connected();
}

void offerConnectionsToScripts() {
    const ScriptMethod registerMsg{"registerMsg", [](ScriptCall& call) {
        LuaConnection& own = call.self<LuaConnection>();
        const int msgId = call.take<int>();
        own.registerMsg(call.keepSelf(), msgId, call.take<ScriptFunction>());
    }};
    /// The table is the first argument of its function.
    const ScriptMethod registerDisconnect{"registerDisconnect", [](ScriptCall& call) {
        LuaConnection& own = call.self<LuaConnection>();
        const ScriptTable table = call.take<ScriptTable>();
        ScriptFunction function = call.take<ScriptFunction>();
        function.keep();
        static std::vector<Connection> forGood;
        forGood.push_back(present(own.connection)->OnDisconnected.add([table, function] { function(table); }));
    }};
    offerRecord<LuaConnection>({
        method<&LuaConnection::sendMsg>("sendMsg"), registerMsg, method<&LuaConnection::unregisterMsg>("unregisterMsg"),
        method<&LuaConnection::connect>("connect"), method<&LuaConnection::close>("close"),
        method<&LuaConnection::connected>("connected"), registerDisconnect,
        {"recordMsgString2Quillet", [](ScriptCall& call) {
            call.self<LuaConnection>();
            Quillet::RecordMsgString(call.take<std::string>());
        }}});
    offerRecord<LuaMsgHelper>();
    offerMessagesToScripts();
}
