#pragma once
// Bodies that meet. What happened is written down for the one who was hit, in `CollisionInfo`; his goals play it.

struct GameMatch;
struct MatchTeam;
struct Player;

/// Once a frame. Each footballer is hit once at most, by the first who does. DRAWS, when the two steered ones meet.
void updateCapsuleCollision(GameMatch& match);

/// The two steered ones, when one of them dribbles: who is weaker may lose his balance though no limb hit him.
struct FirstContact {
    explicit FirstContact(GameMatch& match);           ///< both sides steer somebody

    GameMatch& match;
    Player &a, &b;

    bool isOn() const;                                 ///< they meet now
    Player* findLoser() const;                         ///< DRAWS three times. WRITES him down, or is null for nobody
};
