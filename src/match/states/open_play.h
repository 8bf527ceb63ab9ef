#pragma once
#include "match/states/match_state.h"

/// The ball is in play and the clock runs. The match itself notices what ends it: a goal, a foul, a ball that is out.
struct MatchState_Running final : MatchBaseState {
    XNumber deltaTick;                                 ///< seconds on the spectators' clock in each frame
    XNumber mNextTime2Sound;                           ///< `lastTime` at which the spectators are heard again
    XNumber lastRecordThermodymicTime;                 ///< match time of the last entry in the heat maps
    const Player* brCurBallController = nullptr;       ///< whose dribble is measured, for the report
    int brDribbleStartFrame = 0;
    XNumber brDribbleTotalDistance;                    ///< metres
    FIELDS_WITH_BASE(MatchState_Running, MatchBaseState, deltaTick, mNextTime2Sound, lastRecordThermodymicTime)

    void Init() override;
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;

  private:
    void tireFootballers();
    void countPossession(XNumber deltaTime);
    void soundCrowd();
    void recordWays();
    void recordDribbles();
};
