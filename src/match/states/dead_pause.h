#pragma once
// The pause between the whistle and the restart.
#include <functional>

#include "football/match_state.h"
#include "serialization/values.h"

/// What the state `Dead` is entered with.
struct DeadPause {
    XNumber endTime;                                   ///< seconds
    MatchStateEnum state{};                            ///< that follows,
    std::function<void()> callback;                    ///< and how the match gets there
    bool transitionImmediately = false;                ///< the curtain falls at once, not at the end
    bool isLockCamera = false;                         ///< cameras look at those who caused it,
    XNumber delayCamera;                               ///< after so many seconds
    XNumber newTime, newTimeProbability;               ///< another length after a foul without a card, 0 to 1
};
