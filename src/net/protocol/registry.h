#pragma once
// All messages, by their numbers: for traces, and for whoever gets bytes and a number.
#include "net/protocol/message.h"

struct MessageType {
    NetMsgId id;                                       ///< `msg_star_id` for a record that has none of its own
    const Record& (*type)();
};

/// Null for a number whose bytes are no message: see `NetMsgId`.
const Record* findMessage(int msgId);
/// All of them, also those without a number.
const std::vector<MessageType>& allMessages();

// Each family lists what it has, in the source file of its name.
using MessageList = std::span<const MessageType>;
#define MESSAGE_FAMILIES \
    roomMessages, loginMessages, accountMessages, mailMessages, resultMessages, guildMessages, friendMessages, \
    chatMessages, teamActivityMessages, lineupMessages, footballerMessages, coachMessages, clubMessages, \
    matchmakingMessages, activityMessages, shopMessages, raffleMessages, privilegeMessages, taskMessages, \
    matchDetailRecords, cupMessages, welcomeMessages, serviceMessages, achievementMessages, playerRecords, \
    lineupRecords, resultRecords, itemMessages, lobbyRecords, serverRecords
extern const MessageList MESSAGE_FAMILIES;

template <class M> constexpr MessageType messageType() {
    if constexpr (requires { M::msgId; }) return {M::msgId, &M::template fieldList<M>};
    else return {NetMsgId::msg_star_id, &M::template fieldList<M>};
}
template <class... M> inline constexpr MessageType messageTypes[] = {messageType<M>()...};
