#pragma once
#include "match/states/match_state.h"

/// A goalkeeper holds the ball in his hands. His goals decide when he lets it go; then play goes on. `kickCamp` is his
/// side.
struct MatchState_CatchingBall final : MatchBaseState {
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
};
