#pragma once
// Two footballers run into each other: who has to avoid whom. The match asks once a frame for every pair.
struct Area3DDataConfigItem;
struct Player;

/// Somebody has just gone for his ball, or he has played it, or it was not won by force.
bool avoid_Condition3(const Player& own, const Area3DDataConfigItem* touch);

// ---- pushing: first both hold against each other, then one wins ----

bool isPushBufferMySelf(const Player& player);         ///< he may take part at all
bool IsPushBufferWithOpp(const Player& player, const Player& opp);     ///< he runs into this one now, of either side
bool IsCanPush(const Player& player, const Player* target);            ///< they stand face to face

/// The ball comes at him: a step that lets it pass. WRITES it down for the goal that plays it.
bool findStepAside(Player& player);
