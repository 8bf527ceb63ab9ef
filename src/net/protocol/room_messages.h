#pragma once
// Between the client and the server of a match room.
#include "net/protocol/message.h"

namespace msg_struct {

struct C2RsEnterRoom : Message {
    int64_t RoomId = 0, PlayerId = 0;
    MESSAGE(C2RsEnterRoom, RoomId, PlayerId)
};

/// The time comes back as it was sent, in milliseconds since the client's start.
struct C2RsPing : Message {
    int64_t ClientSendTime = 0;
    MESSAGE(C2RsPing, ClientSendTime)
};

struct Rs2CNotice_ExitRoom : Message {
    int64_t playerID = 0;
    MESSAGE(Rs2CNotice_ExitRoom, (playerID, .number = 2))
};

}  // namespace msg_struct
