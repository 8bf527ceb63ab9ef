#pragma once
// The search for an opponent.
#include "net/protocol/lineup_records.h"

namespace msg_struct {

/// `clientSettings`: how the player wants to be helped.
struct c2s_match : Message {
    GameType gameType{};
    std::vector<int> clientSettings;
    MESSAGE(c2s_match, gameType, (clientSettings, .number = 5))
};

struct s2c_match : Message {
    int ret = 0;
    std::optional<battleInfo4Room> playerInRoom;
    int64_t disconnPunishCantMatchTs = 0;
    MESSAGE(s2c_match, ret, playerInRoom, disconnPunishCantMatchTs)
};

/// Nobody was found: the computer plays.
struct s2c_match_ai : Message { MESSAGE(s2c_match_ai) };

struct c2s_cancel_match : Message { MESSAGE(c2s_cancel_match) };
struct s2c_cancel_match : Message { MESSAGE(s2c_cancel_match) };

struct c2s_get_room_info : Message {
    int64_t roomId = 0, playerId = 0;
    MESSAGE(c2s_get_room_info, roomId, playerId)
};

struct s2c_get_room_info : Message {
    int ret = 0;
    std::optional<battleInfo4Room> playerInRoom;
    MESSAGE(s2c_get_room_info, ret, playerInRoom)
};

struct c2s_reset_room_id : Message { MESSAGE(c2s_reset_room_id) };
struct s2c_reset_room_id : Message { MESSAGE(s2c_reset_room_id) };
struct c2s_end_game_in_advance : Message { MESSAGE(c2s_end_game_in_advance) };

}  // namespace msg_struct
