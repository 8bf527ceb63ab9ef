#pragma once
#include "engine/ui_box.h"
#include "football/lobby_looks.h"

/// Keeps what stands near the edges of the screen clear of a phone's cut-out, whichever way the phone is held.
struct IPhoneXAdaptive : engine::Component {
    float scale = 1;
    bool useLeft = true, useRight = true, useUp = false, useDown = false;
    void started() override;
    void everyFrame() override;
    FIELDS(IPhoneXAdaptive, scale, useLeft, useRight, useUp, useDown)

    /// The cut-out's width in pixels at the left and at the right; nothing where the phone does not tell.
    static std::optional<std::array<int, 2>> getNotchSize();
    /// What the scripts know of this phone, in units of windows. Asked once.
    static const iphonex_devicesConfigData& deviceRow();

  private:
    void adapt(bool isTurned);
    float offsetLeft = 0, offsetRight = 0, offsetUp = 0, offsetDown = 0;  // while the upper end is to the left
    vec2 offset, extra;                                                   // of the box, as its template has them
    std::optional<bool> wasTurned;
};
