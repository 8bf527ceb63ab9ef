#include "net/protocol/matchmaking_messages.h"

#include "net/protocol/registry.h"

using namespace msg_struct;

const MessageList matchmakingMessages = messageTypes<
    c2s_match, s2c_match, s2c_match_ai, c2s_cancel_match, s2c_cancel_match, c2s_get_room_info, s2c_get_room_info,
    c2s_reset_room_id, s2c_reset_room_id, c2s_end_game_in_advance>;
