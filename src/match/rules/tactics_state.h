#pragma once
// The match state by which tactics go. After some set pieces it lags behind.
#include "football/match_state.h"

/// Both sides keep their places until the ball has been played again, or has come down.
template <class Match> void followMatchState(Match& match) {
    const MatchStateEnum state = match.GameStateType();
    const bool lags = state == MatchStateEnum::eRunning && match.baseMatchState != state && match.needDelayChangeState;
    auto& wait = match.baseMatchStateData;
    if (lags && !wait.needWait) {
        wait = {true, match.ball->kickedCount, match.realTimePassed + match.ball->getTime2BasePositionWithoutDelayTime()};
        return;
    }
    const bool isPlayed = match.ball->kickedCount > wait.kickCount;
    if (lags && !isPlayed && match.realTimePassed < wait.landTime) return;
    if (lags) match.needDelayChangeState = false;
    wait.needWait = false;
    match.baseMatchState = state;
}
