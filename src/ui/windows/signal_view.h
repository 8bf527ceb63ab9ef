#pragma once
#include <ctime>

#include "engine/device.h"
#include "ui/framework/view.h"

/// How long a message takes to the server, how full the battery is, and what time it is. A tap hides the details, in
/// all windows that show them.
struct SignalView : UIView {
    static inline XProperty<bool> isOnDetail{true};
    enum Part { delay, detail, signal, smallSignal, batteryText, battery, charging, clock };

    /// The picture for so many milliseconds.
    static std::string iconOf(int milliseconds, engine::device::Network network);
    struct Level {
        float filled;
        Colour tint;
    };
    static Level levelOf(int percent);

  private:
    void onAddListeners() override;
    void onOpened() override;
    void onLateUpdate() override;
    void showDelay(int milliseconds);
    void showPhone();                                  ///< its battery and its clock

    std::time_t shownMinute = 0;                       // without a server nothing else comes to show them
};

/// Shows it where a template wants it.
struct SignalStrip : UIViewBehaviour {
    void viewBegins() override;
    void viewEnds() override;
    void lateFrame() override;

  private:
    std::unique_ptr<SignalView> view;
};
