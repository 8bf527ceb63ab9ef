#pragma once
// Buttons for which it matters how long they are held, and the button that the device's back key presses.
#include "engine/ui_controls.h"
#include "scripting/script_callbacks.h"

/// Held until the finger has been away for a while, so that short taps last long enough for a match.
struct UIHoldButton : engine::Component {
    int DELAYFRAMECOUNT = 10;                          ///< fixed steps from the lift to the release
    std::function<void(bool pressed)> pressFunc;

    void pointerDown(engine::Touch&) override { press(); }
    void pointerEnter(engine::Touch&) override { press(); }    ///< a finger that slides onto it presses it
    void pointerUp(engine::Touch&) override { lift(); }
    void pointerExit(engine::Touch&) override { lift(); }
    void fixedStep() override { if (stepsLeft > 0 && --stepsLeft == 0) tell(false); }
    void switchedOn() override;
    void switchedOff() override;
    FIELDS(UIHoldButton, DELAYFRAMECOUNT)

  private:
    void press();
    void lift();
    void tell(bool pressed) const { if (pressFunc) pressFunc(pressed); }
    bool down = false;
    int stepsLeft = 0;                                 // until a release is told
    int disableFrame = -1;                             // in which it was switched off while held
};

/// A button that also tells when it is pressed and released.
struct PressButton : engine::PushButton {
    ScriptEvent<bool> pressFunc;
    Connection addListener(std::function<void(bool)> callback) { return pressFunc.add(std::move(callback)); }
    void RemoveAllListeners() { pressFunc.clear(); }

    void pointerDown(engine::Touch& touch) override { PushButton::pointerDown(touch), pressFunc(true); }
    void pointerUp(engine::Touch& touch) override { PushButton::pointerUp(touch), pressFunc(false); }
    void pointerExit(engine::Touch& touch) override { PushButton::pointerExit(touch), pressFunc(false); }
    void switchedOff() override { PushButton::switchedOff(), pressFunc(false); }
    FIELDS_WITH_BASE(PressButton, PushButton)
};

/// Either clicked, or held: a long press is no click.
struct UIClickOrPressButton : engine::PushButton {
    int clickMaxFrameCount = 10;                       ///< frames that a click may last
    bool needMultiInvokePress = false;                 ///< tells it again and again while it is held
    int delayPressTime = 30, intervalInvokeFrame = 10; ///< frames: for the first time, and from then on
    ScriptEvent<bool> pressFunc;
    Connection addListener(std::function<void(bool)> callback) { return pressFunc.add(std::move(callback)); }
    void RemoveAllListeners() { pressFunc.clear(); }

    void pointerDown(engine::Touch&) override;
    void pointerUp(engine::Touch&) override;
    void pointerExit(engine::Touch&) override;
    void pointerClick(engine::Touch&) override;
    void lateFrame() override;
    FIELDS_WITH_BASE(UIClickOrPressButton, PushButton, clickMaxFrameCount, needMultiInvokePress, delayPressTime, intervalInvokeFrame)

  private:
    void endPress();
    bool isPointerDown = false, isPointerExit = false, initDelay = false;
    int pointerDownFrame = 0;
};

/// On a button that leads back. The device's back key presses the one that appeared last.
struct UIEscButton : engine::Component {
    void switchedOn() override;
    void switchedOff() override;
    /// The back key went down, and did not just end somebody's typing. To be asked in each frame.
    static bool isAsked();
    /// Leads back. Where no button does, the player is asked whether he wants to leave the game.
    static void Excute();
};

void registerHoldButtons();
