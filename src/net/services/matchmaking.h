#pragma once
// The search for an opponent. When the server has found one, the lobby's scripts hear of the room, and
// `enterBattle_online` leads into it.
#include <functional>

#include "football/game_type.h"

struct MatchService {
    /// `answered`: whether the server searches. It refuses a game that is too old, for example. Scripts may have asked
    /// it, too. Once, when the connections are there.
    static void listen(std::function<void(bool searches)> answered);
    static bool reqStartMatch(GameType gameType);      ///< false without a connection: nobody will answer
    static void reqCancelMatch(std::function<void()> cancelled);
    /// Who has left others alone waits before he may search again: so many seconds.
    static int getShowMatchingWaitTimeoutViewLeftTime();
};
