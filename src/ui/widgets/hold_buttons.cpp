#include "ui/widgets/hold_buttons.h"

#include "core/clock.h"
#include "engine/input.h"
#include "platform/sdk.h"
#include "ui/framework/covered.h"

using engine::Handle;
using engine::PushButton;
using engine::Touch;

// ---- held for a while ----

void UIHoldButton::press() {
    if (std::exchange(down, true)) return;
    stepsLeft = 0;
    tell(true);
}

void UIHoldButton::lift() {
    if (!std::exchange(down, false)) return;
    stepsLeft = DELAYFRAMECOUNT;
    if (stepsLeft < 1) tell(false);
}

/// Buttons are often switched off and on again at once, when a window sorts itself anew: the finger still holds them.
void UIHoldButton::switchedOff() {
    const bool wasHeld = std::exchange(down, false), isToldLater = std::exchange(stepsLeft, 0) > 0;
    disableFrame = wasHeld ? frameClock.frame : -1;
    if (wasHeld || isToldLater) tell(false);
}
void UIHoldButton::switchedOn() { if (disableFrame == frameClock.frame) press(); }

// ---- clicked or held ----

void UIClickOrPressButton::pointerDown(Touch& touch) {
    PushButton::pointerDown(touch);
    isPointerDown = true;
    isPointerExit = initDelay = false;
    pointerDownFrame = 0;
}

void UIClickOrPressButton::lateFrame() {
    if (!isPointerDown || isPointerExit) return;
    if (!needMultiInvokePress) {
        if (pointerDownFrame <= clickMaxFrameCount && ++pointerDownFrame > clickMaxFrameCount) pressFunc(true);
        return;
    }
    ++pointerDownFrame;
    if (pointerDownFrame <= intervalInvokeFrame || (pointerDownFrame < delayPressTime && !initDelay) || pressFunc.empty()) return;
    initDelay = true;
    pointerDownFrame = 0;
    pressFunc(true);
}

void UIClickOrPressButton::endPress() {
    if (!isPointerDown || pointerDownFrame <= clickMaxFrameCount) return;
    isPointerDown = false;
    pressFunc(false);
}
void UIClickOrPressButton::pointerUp(Touch& touch) {
    PushButton::pointerUp(touch);
    if (!isPointerExit) endPress();
}
void UIClickOrPressButton::pointerExit(Touch& touch) {
    PushButton::pointerExit(touch);
    isPointerExit = true;
    endPress();
}
/// What was held has ended its press already.
void UIClickOrPressButton::pointerClick(Touch&) { if (std::exchange(isPointerDown, false)) press(); }

// ---- back ----

static std::vector<Handle<PushButton>>& escHostButtonList() { static std::vector<Handle<PushButton>> all; return all; }

void UIEscButton::switchedOn() { escHostButtonList().push_back(node->get<PushButton>()); }
void UIEscButton::switchedOff() { std::erase(escHostButtonList(), node->get<PushButton>()); }

/// A window that waits for others is still switched on, but stands far behind them.
static bool isSeen(const PushButton& button) {
    constexpr float faraway = 1e4f;
    return !isCovered(*button.node) && std::abs(button.node->position().z) < faraway;
}

/// Text fields take their keys first: the one that has ended the typing finds the field idle already.
bool UIEscButton::isAsked() {
    static bool isTyping = false;
    const Handle<engine::Node> selected = engine::ui::selected();
    const Handle<engine::TextField> field = selected ? selected->get<engine::TextField>() : Handle<engine::TextField>();
    const bool wasTyping = std::exchange(isTyping, field && field->isFocused());
    return !wasTyping && !isTyping && engine::input::wentDown(engine::Key::Escape);
}

void UIEscButton::Excute() {
    std::erase_if(escHostButtonList(), [](const auto& button) { return !button; });
    const auto seen = std::ranges::find_if(escHostButtonList().rbegin(), escHostButtonList().rend(),
                                           [](const Handle<PushButton>& button) { return isSeen(*button); });
    if (seen != escHostButtonList().rend()) (*seen)->press();
    else if (SdkManager::Inited()) SdkManager::sdk().Exit(false);
}

void registerHoldButtons() {
    engine::registerType<UIHoldButton>("UIHoldButton");
    engine::registerType<PressButton>("PressButton");
    engine::registerType<UIClickOrPressButton>("UIClickOrPressButton");
    engine::registerType<UIEscButton>("UIEscButton");
}
