#pragma once
// What a footballer does, counted for the report of the match. Most of it is noticed here, once a frame; the rest is
// told by those who see it happen.
#include "football/player_state.h"

struct Player;

void AddDataCount(const Player& player, PlayerEventType type);
/// A team-mate's pass has reached him, and no outfield player stands between him and the goal.
void ThreatPassCount(const Player& player);
/// Last of all that he does in a frame. WRITES whether the defenders whom he faces are effective, as trees do.
void updateStatistics(Player& player);
