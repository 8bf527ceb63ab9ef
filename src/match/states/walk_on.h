#pragma once
#include "match/states/match_state.h"

struct OpeningCameraConfigItem;
struct OpeningUIConfigItem;

/// The opening show: both teams come out of the tunnel, line up, walk to the centre circle and wait for the kick-off,
/// which `kickCamp` takes. It runs by match time, also where nobody watches. Both sides together can skip it.
struct MatchState_Entry final : MatchBaseState {
    ENUM_INSIDE(SubState, first, second, third, four)      // in the tunnel, in a row, to the circle, at their places
    SubState st = SubState::first;
    const OpeningCameraConfigItem* cameraConfig = nullptr;  ///< what is seen now
    int cameraIndex = 0;
    const OpeningUIConfigItem* uiConfig = nullptr;          ///< the next window, or the open one
    int uiIndex = 0;
    bool isOpen = false;
    FIELDS_WITH_BASE(MatchState_Entry, MatchBaseState, st, cameraIndex, uiIndex, isOpen)

    SubState GetSubState() const { return st; }
    void OnEnter() override;
    UpdateFlag OnLogicUpdate(XNumber deltaTime) override;
    void OnLeave() override;

  private:
    void lineUp();
    void goToCircle();
    void takePlaces();
    void waitAtPlaces();
    void updateCamera();
    void updateWindow();
    /// DRAWS its movement. False, and nothing else, past the last one.
    bool SetCameraIndex(int index);
    void SetUIIndex(int index);
};
