#pragma once
// Messages over a connection, by their types.
//
//     talk::listen<Rs2CEnterRoom>(link.tcp, [](const Rs2CEnterRoom& answer) { ... });
//     talk::say(link.tcp, C2RsEnterRoom{.RoomId = room, .PlayerId = me});
//
// `Way` is anything with `send` and `registerMsg`: both legs of a room's link, and the game server's connection.
#include "core/log.h"
#include "net/protocol/message.h"
#include "net/transport/tcp_connection.h"
#include "serialization/json.h"

namespace talk {

/// Keeps the last messages for the report of a failure. Their text is only made for such a report.
inline std::function<void(std::string_view name, std::function<std::string()> text)> remember;

/// What a log shows of a message: all of it, but the size alone of a secret or of a whole recorded match.
template <class M> std::string textOf(const M& message) {
    constexpr size_t readable = 64 * 1024;
    const size_t size = encode(message).size();
    if (MsgUtils::isPrivate(idOf<M>) || size > readable) return formatText("{0} bytes", size);
    return ProtoBufExtension::ToJson(message);
}

template <class M> void trace(std::string_view kind, std::string_view colour, std::string_view way, const M& message) {
    if (remember && !MsgUtils::isFrequency(idOf<M>))
        remember("msg_struct." + std::string(M::fieldListName), [message] { return textOf(message); });
    if (!logEnabled()) return;
    const std::string text = formatText("{0}<b><color=#{1}>{2}{3}</color></b> \n{4}", kind, colour, way, M::fieldListName, textOf(message));
    MsgUtils::isFrequency(idOf<M>) ? XLogger::LogWarning(text) : XLogger::Log(text);
}

template <class M, class Way> auto say(Way& way, const M& message) {
    trace("", Way::colour, "[->]", message);
    return way.send(idOf<M>, encode(message));
}
/// A body that is no such message is logged by the connection.
template <class M, class Way, class Callback> void listen(Way& way, Callback callback) {
    way.registerMsg(idOf<M>, [callback = std::move(callback)](TcpConnection::Body body) {
        const M message = decode<M>(body);
        trace("[PUSH]", Way::colour, "[<-]", message);
        callback(message);
    });
}
/// Answers come in the order of their questions.
template <class Answer, class M, class Callback> void ask(TcpConnection& way, const M& message, Callback callback) {
    way.registerMsgOnce(idOf<Answer>, [callback = std::move(callback)](TcpConnection::Body body) {
        const Answer answer = decode<Answer>(body);
        trace("", TcpConnection::answerColour, "[<-]", answer);
        callback(answer);
    });
    say(way, message);
}

}  // namespace talk
