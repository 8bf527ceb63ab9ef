/*
 * Joins all families into one table, sorted by id once on first use, and finds a message's fields
 * in it by binary search.
 */
#include "net/protocol/registry.h"

#include <algorithm>

const std::vector<MessageType>& allMessages() {
    static const auto all = [] {
        std::vector<MessageType> types;
        for (const MessageList& family : {MESSAGE_FAMILIES}) types.insert(types.end(), family.begin(), family.end());
        std::ranges::stable_sort(types, {}, &MessageType::id);
        return types;
    }();
    return all;
}

const Record* findMessage(int msgId) {
    const auto found = std::ranges::lower_bound(allMessages(), NetMsgId(msgId), {}, &MessageType::id);
    // 0 finds nothing, whatever the table holds; of equal ids the first listed wins.
    return msgId && found != allMessages().end() && found->id == NetMsgId(msgId) ? &found->type() : nullptr;
}
