#pragma once
// The body duel between the man who has the ball and an opponent who presses into him. There is at most one at a time.
#include "match/fields.h"

struct MatchShoveComponent {
    Player* mPusher = nullptr;
    Player* mBlocker = nullptr;                        ///< who has the ball
    XNumber Counterforce;                              ///< what is left of his resistance, of 100
    int needLeave = 0;                                 ///< frames until a decided duel ends; 0 while it goes on
    FIELDS(MatchShoveComponent, mPusher, mBlocker, Counterforce, needLeave)

    bool isInEvent(const Player* player) const { return player && (player == mPusher || player == mBlocker); }
    Player* getEventOpp(const Player* player) const {
        return !isInEvent(player) ? nullptr : player == mPusher ? mBlocker : mPusher;
    }
    // How a duel begins, goes and ends comes with the contacts.
};
