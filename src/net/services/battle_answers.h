#pragma once
// What the lobby's scripts answer a match, as far as it counts: the phone that plays a match and the server that plays it
// again must hear the same.
#include "match/audience.h"
#include "net/services/battle_rules.h"

struct BattleAnswers : BattleRoom {
    BattleRules rules;                                 ///< of its kind of game

    PlaygroundConfigData groundOf(int sceneId) override;
};
