#pragma once
// Waiting for the kick-off. The two who are nearest to the ball stand still and look at the play, all others warm up.
#include "match/fields.h"

struct GameMatch;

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
    void calculate();

    GameMatch& match;
    bool dirty = true;
};
