#pragma once
// The body duel between the man who has the ball and an opponent who presses into him. There is at most one at a time.
#include "football/match_state.h"
#include "match/fields.h"

struct GameMatch;

struct MatchShoveComponent {
    explicit MatchShoveComponent(GameMatch& match) : match(match) {}

    Player* mPusher = nullptr;
    Player* mBlocker = nullptr;                        ///< who has the ball
    XNumber Counterforce;                              ///< what is left of his resistance, of 100
    int needLeave = 0;                                 ///< frames until a decided duel ends; 0 while it goes on
    FIELDS(MatchShoveComponent, mPusher, mBlocker, Counterforce, needLeave)

    void onLogicUpdate();                              ///< once a frame of open play. DRAWS when a duel is decided
    void onEnterMatchState() { leaveEvent(); }         ///< whichever it is
    bool isInEvent(const Player* player) const { return player && (player == mPusher || player == mBlocker); }
    Player* getEventOpp(const Player* player) const {
        return !isInEvent(player) ? nullptr : player == mPusher ? mBlocker : mPusher;
    }

  private:
    GameMatch& match;

    Player* findBlocker() const;
    void enterEvent(Player& blocker, Player& pusher);
    void updateEvent();
    void leaveEvent();
    void decide(Player& loser, Player& winner);
    void pressFromSide() const;
};
