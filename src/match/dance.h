#pragma once
// Waiting for the kick-off. The two who are nearest to the ball stand still and look at the play, all others warm up.
#include <span>

#include "match/fields.h"
#include "math/vectors.h"

struct GameMatch;

/// Null where there are not so many. The first of two at the same distance counts as nearer.
struct NearestTwo { Player *nearest = nullptr, *second = nullptr; };
NearestTwo getNearestTwo(std::span<Player* const> players, XVector3 place);
/// What he shows while he waits. DRAWS, unless he stands still.
int getWaitingAnimation(const Player& player, bool isNear2Player);

struct MatchDanceComponent {
    /// What the warm-up movement asks whenever one of its animations is over.
    struct DanceInfo {
        const MatchDanceComponent* dances = nullptr;
        int getAnimationHash(const Player& player) const;   ///< DRAWS, unless he stands still
    };

    explicit MatchDanceComponent(GameMatch& match) : match(match) {}

    void onLogicUpdate() { dirty = true; }             ///< who is nearest is found anew when somebody asks
    DanceInfo getDanceInfo();
    bool isNear2Player(const Player* player) const { return player == pPlayerKickOff || player == pPlayerWaitBall; }

    Player* pPlayerKickOff = nullptr;                  ///< nearest to the ball when that was last asked,
    Player* pPlayerWaitBall = nullptr;                 ///< and the second

  private:
    GameMatch& match;
    bool dirty = true;
};
