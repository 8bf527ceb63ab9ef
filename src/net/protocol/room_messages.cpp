#include "net/protocol/room_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList roomMessages = messageTypes<C2RsEnterRoom, C2RsPing, Rs2CNotice_ExitRoom>;
