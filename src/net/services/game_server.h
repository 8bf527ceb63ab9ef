#pragma once
// What the program's services say to the game server. Without a connection nothing is said: after the next login they
// ask again what has no answer yet.
#include "net/services/online.h"
#include "net/transport/talk.h"

namespace gameServer {

inline TcpConnection* connection() {
    TcpConnection* const main = GameOnlineManager::MainConnection.get();
    return main && main->Connected() ? main : nullptr;
}
template <class M> void say(const M& message) { if (TcpConnection* const way = connection()) talk::say(*way, message); }
/// A question that is asked again has its answer taken by the first one: callbacks keep nothing of their own.
template <class Answer, class M, class Callback> void ask(const M& message, Callback callback) {
    if (TcpConnection* const way = connection()) talk::ask<Answer>(*way, message, std::move(callback));
}

/// Tells the user what the server refuses; false for 0, which is no error.
bool showErrorCode(int code);
inline std::function<void(int code)> tellError;        ///< set by the notices; without them the log has it

}  // namespace gameServer
