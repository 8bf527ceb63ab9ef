#include "net/protocol/chat_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList chatMessages = messageTypes<
    C2SChat, S2CChat, S2CChatterOffline, C2SGetSomeOneInfo, S2CGetSomeOneInfo, ServerNotice, S2CUpdateFootballerListAdd,
    S2CUpdateFootballerListSub, C2SQueryNotice, Notice, S2CQueryNotice, S2CNoticeForbiddenMods, S2CNoticeRevertChat,
    c2s_report, s2c_report>;
