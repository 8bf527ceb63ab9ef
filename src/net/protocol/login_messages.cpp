/*
 * Gathers the types exchanged with the login server in one list, loginMessages.
 */
#include "net/protocol/login_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList loginMessages = messageTypes<
    c2l_gate_addr, l2c_gate_addr, c2lLoginValtori, l2cLoginValtori, c2lGetZonesInfo, c2lGetZonesInfoTest,
    l2cGetZonesInfo>;
