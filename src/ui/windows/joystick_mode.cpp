#include "ui/windows/joystick_mode.h"

#include "core/clock.h"
#include "presentation/gamepad.h"
#include "ui/windows/fight_window.h"

void FightWindow_Joystick::onOpened() {
    component<engine::Switch>(toggle)->setQuietly(false);
    initShowButtons();
}

void FightWindow_Joystick::initShowButtons() {
    fightWindow.useJoystickMode(isHidingButtons);
    node(button)->setActive(isHidingButtons);
    node(tips)->setActive(false);
    delayHideTipsTime = 0;
}

void FightWindow_Joystick::onLateUpdate() {
    if (delayHideTipsTime > 0 && (delayHideTipsTime -= frameClock.delta) <= 0) node(tips)->setActive(false);
    const bool isPulledOut = std::exchange(hasPad, JoystickManager::HasJoystick()) && !hasPad;
    if (isPulledOut) component<engine::Switch>(toggle)->set(false);    // else nothing could steer any more
    const bool wanted = component<engine::Switch>(toggle)->isOn();
    if (std::exchange(isHidingButtons, wanted) != wanted) initShowButtons();
}

void FightWindow_Joystick::OnClickButton() {
    constexpr float shown = 2;
    if (delayHideTipsTime > 0) return component<engine::Switch>(toggle)->set(false);
    node(tips)->setActive(true);
    delayHideTipsTime = shown;
}
