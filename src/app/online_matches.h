#pragma once
// From the lobby's search for an opponent into the match, and back to where a match was left.
#include <cstdint>
#include <string>

/// What the rooms of the servers want of the game. Once, when the connections are there.
void leadRoomsIntoMatches();
/// What the lobby's scripts ask for: a search, a room, a recorded match.
void offerOnlineMatchesToScripts();

/// The game server has let the player in. `roomId`: where he still has a place, or below 1; `leftMatch` describes that
/// match.
void goOnAfterLogin(int64_t roomId, const std::string& leftMatch, bool needChangeState);
