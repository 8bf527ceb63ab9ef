#pragma once
// Play stands still: a goal is celebrated, the teams change ends, the match is over.
#include <span>

#include "match/states/match_state.h"

struct LockCameraDataConfigItem;
struct OpeningCameraConfigItem;

/// A goal. `kickCamp` let it in. It is entered with the seconds until the first close-up; the kind of match ends it.
struct MatchState_Cheers final : MatchBaseState, ISetParam<XNumber> {
    ENUM_INSIDE(SubState, None, Delay, Cheer)
    SubState mSubState = SubState::None;
    XNumber mDelayTime;
    int celebrate_hash = 0;                            ///< the scorer's animation; 0 for none
    std::span<const LockCameraDataConfigItem> cameraList;   ///< close-ups that are still to come
    XNumber timeCounter;                               ///< seconds left for the present one
    Player* focusPlayer = nullptr;                     ///< whom it shows
    bool isSecondCamera = false;
    FIELDS_WITH_BASE(MatchState_Cheers, MatchBaseState,
        mSubState, mDelayTime, celebrate_hash, timeCounter, focusPlayer, isSecondCamera)

    void setParam(XNumber delay) override { mDelayTime = delay; }
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;

  private:
    void LockCamera(bool isFirst);
    void arrangeSecondShot();
};

/// Between the halves. `kickCamp` kicks off the second one, when the teams have changed ends behind a curtain.
struct MatchState_HalfBreak final : MatchBaseState {
    ENUM_INSIDE(SubState, none, walk, info)
    SubState mSubState = SubState::none;
    FIELDS_WITH_BASE(MatchState_HalfBreak, MatchBaseState, mSubState)

    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;

  private:
    void endBreak();
};

/// The match is over, and nothing can follow. Where somebody watches, the footballers walk off, and some windows tell
/// how it went.
struct MatchState_Leave final : MatchBaseState {
    int cameraIndex = 0, currentUIIndex = 0;           ///< of the closing shots and windows
    bool uiOpen = false;
    bool waitCrossFade = false;                        ///< for the first second
    bool needStopLogic = false;                        ///< everybody has left the pitch

    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;

  private:
    void begin();
    void skip();
    void showCamera(int index);
    void updateWindow();
    void openWindow(std::string_view name);
};
