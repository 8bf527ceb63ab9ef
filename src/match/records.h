#pragma once
// Small records that the match keeps.
#include <functional>

#include "football/match_state.h"
#include "football/officials.h"
#include "football/sides.h"
#include "football/substitution.h"
#include "match/fields.h"

struct ReplayLensConfigItem;

/// Somebody who stood offside when the ball was played.
struct OffsideData {
    Player* player = nullptr;
    XNumber OffsideTime;                               ///< match time of that touch
    XVector3 OffsidePos;                               ///< where he stood
    FIELDS(OffsideData, player, OffsideTime, OffsidePos)
};

/// A foul, from the contact to the card.
struct FoulSliding {
    bool pNeedHandle = false;                          ///< the referee has still to whistle
    XVector3 pPosition;
    TeamCamp pTeamCamp{};                              ///< who committed it
    Player* player_foul = nullptr;
    Player* player_beFoul = nullptr;
    ReferManCard card = ReferManCard::None;
    FIELDS(FoulSliding, pNeedHandle, pPosition, pTeamCamp, player_foul, player_beFoul, card)
};

/// What the referee makes of a foul, and how he shows it.
struct FoulVerdict {
    ReferManCard card = ReferManCard::None;
    FoulShowType showType = FoulShowType::NoCardWarning_Referee;
};

/// A man who has been sent off and still stands on the pitch. The pictures take him out by themselves.
struct RedCardPlayer {
    int index_id = -1;                                 ///< his `ID`; -1 for nobody
    int index_math = -1;                               ///< his place in the match's list
    bool redCardEndGame = false, isHasYelloCard = false;
    FIELDS(RedCardPlayer, index_id, index_math, redCardEndGame, isHasYelloCard)
};

/// A replay changes its speed at a time.
struct ReplaySpeedData {
    XNumber time, speed = 1;
    FIELDS(ReplaySpeedData, time, speed)
};

/// A replay through several lenses.
struct ReplayList {
    ReplayType type{};
    std::vector<const ReplayLensConfigItem*> lenses;
    XNumber eventTime, kickTime;                       ///< match times of what is shown, and of the kick that led to it
    XNumber reach;                                     ///< seconds that it may go back before the event
};

/// When an idle movement may be chosen again.
struct IdleCold {
    int hash = 0;
    XNumber time;
    FIELDS(IdleCold, hash, time)
};

/// A substitution that is announced: one goes off, another comes on.
struct SubsUpDownList {
    TeamCamp camp{};
    SubsUpDownInfo down, up;
    std::function<void()> eventRefresh;                ///< it has changed
};
