#pragma once
// Bodies that meet, or would. What happened to whom is written down for him; his goals play it.
#include "football/player_state.h"
#include "math/number.h"

struct Area3DDataConfigItem;
struct CollisionInfo;
struct GameMatch;
struct MatchTeam;
struct Player;

// ---- steps of the logic frame, in its order ----

/// Each footballer is hit once at most, by the first who does. DRAWS, when the two steered ones meet.
void updateCapsuleCollision(GameMatch& match);
void updateAvoid_jump(GameMatch& match);               ///< who jumps over somebody on the ground
void updateAvoid_normal(GameMatch& match);             ///< whom each runner steps around
void updateAvoid_push(GameMatch& match);               ///< the first who has to hold against somebody. DRAWS his movement
void updateBlockOut(GameMatch& match);                 ///< who stands in an opponent's way to the ball
/// Nobody's way changes faster than a body can follow.
void blendPosOffset(GameMatch& match);
/// Two who shove each other, and two who stand in one another. Comes after they have moved. DRAWS who is stronger.
void updatePhysicShove(GameMatch& match);

// ---- a contact is judged once, when he who was hit feels it ----

/// How hard it really was for him as he stood; `None`: he hardly noticed.
ForceSize fixCollisionSize(const Player& player, const CollisionInfo& contact);
bool judgeFoulSliding(const Player& struck, const CollisionInfo& contact);

// ---- questions ----

bool judgeGoToBlockOutState(Player& player);           ///< he may shield the ball with his body now
XNumber getPhysicShoveDis(const Player& player);       ///< how much room his body takes when others lean on it

/// The two steered ones, when one of them dribbles: who is weaker may lose his balance though no limb hit him.
struct FirstContact {
    explicit FirstContact(GameMatch& match);           ///< both sides steer somebody

    GameMatch& match;
    Player &a, &b;

    bool isOn() const;                                 ///< they meet now
    Player* findLoser() const;                         ///< DRAWS three times. WRITES him down, or is null for nobody
};
