#pragma once
// Who plays with a gamepad can put the buttons on the screen away. Two taps bring them back: one may be a mistake.
#include "ui/framework/view.h"

struct FightWindow;

struct FightWindow_Joystick final : UIView {
    explicit FightWindow_Joystick(FightWindow& window) : fightWindow(window) {}

  private:
    enum Part { button, tips, toggle };
    void onAddListeners() override { onClick(button, [this] { OnClickButton(); }); }
    void onOpened() override;
    void onLateUpdate() override;
    void initShowButtons();
    void OnClickButton();

    FightWindow& fightWindow;
    bool isHidingButtons = false, hasPad = false;
    float delayHideTipsTime = 0;                       ///< seconds in which a second tap counts
};
