#pragma once
// How a match ended, as its servers want to know it.
#include "net/services/battle_room.h"

/// A number under which the match can be found again: the room's, or one that the device makes up.
std::string getMatchId(const BattleRoomData& room);
bool isWon(const GameMatch* match);                     ///< by the user; false without one
/// Without a match, of one that was never taken up again: it ended as it stood when the line was cut.
msg_struct::PlayerBattleResults getPlayerBattleResults(const BattleRoomData& room, const BattleService::Played& played);
/// Developers' matches are counted out elsewhere. `recordName` is that of the recording.
void sendDetails(const GameMatch& match, const std::string& recordName);
