#pragma once
// The pause between the whistle and the restart.
#include <functional>
#include <span>

#include "match/states/match_state.h"

struct LockCameraDataConfigItem;

/// What the state `Dead` is entered with.
struct DeadPause {
    XNumber endTime;                                   ///< seconds
    MatchStateEnum state{};                            ///< that follows,
    std::function<void()> callback;                    ///< and how the match gets there
    bool transitionImmediately = false;                ///< the curtain falls at once, not at the end
    bool isLockCamera = false;                         ///< cameras look at those who caused it,
    XNumber delayCamera;                               ///< after so many seconds
    XNumber newTime, newTimeProbability;               ///< another length after a foul without a card, 0 to 1
    FIELDS(DeadPause,
        endTime, state, transitionImmediately, isLockCamera, delayCamera, newTime, newTimeProbability)
};

/// Nobody plays and nobody steers. Without a callback the pause lasts until somebody else changes the state.
struct MatchState_Dead final : MatchBaseState, ISetParam<DeadPause> {
    DeadPause mParam;
    uint32_t oldFlags = 0;                             ///< `updateFlag` before it; what it switched off comes back
    MatchStateEnum state{};                            ///< that follows, as the pause sees it
    bool canSkip = false;
    std::span<const LockCameraDataConfigItem> cameraList;   ///< close-ups that are still to come
    XNumber timeCounter;                               ///< seconds left for the present one
    bool isSecondCamera = false;                       ///< the referee has the fouler before him
    FIELDS_WITH_BASE(MatchState_Dead, MatchBaseState, mParam, oldFlags, state, canSkip, timeCounter, isSecondCamera)

    void setParam(DeadPause param) override { mParam = std::move(param); }
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;
    MatchStateEnum GetNextState() const { return MatchStateEnum(commonMode); }

  private:
    bool wantsToSkip() const;
    void finish();
    void LockCamera(bool isFirst);
    void nextCamera(bool isFirst);
    void showOffside();
    void showFoul();
};
