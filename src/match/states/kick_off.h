#pragma once
#include "match/states/match_state.h"

/// Play begins at the centre spot: each half, and again after each goal. `commonMode` is 100 when the teams have just
/// walked on.
struct MatchState_MidfielderKickoff final : MatchBaseState {
    ENUM_INSIDE(SubState, waitOpenScore, waitDeploy, waitKickoff, kickoff)
    SubState state = SubState::waitDeploy;
    XNumber startTime;                                 ///< seconds since it has been in this one
    FIELDS_WITH_BASE(MatchState_MidfielderKickoff, MatchBaseState, state, startTime)

    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;

  private:
    void deploy();
    bool isAskedFor() const;
    void letPlay();
    void offerWin();
    void kickByItself();
};
