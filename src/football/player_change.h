#pragma once
// Substitutions, as the server is told of them with the result.
#include "serialization/fields.h"

/// A footballer who came on or went off.
struct changePlayerInBattle {
    int footballer_id = 0;                             ///< his card
    std::string name;
    int changeType = 0;                                ///< 1 on, 2 off
    int changeTime = 0;                                ///< milliseconds on the match clock
    FIELDS(changePlayerInBattle, footballer_id, name, changeType, changeTime)
};
