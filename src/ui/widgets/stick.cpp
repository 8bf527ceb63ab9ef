#include "ui/widgets/stick.h"

#include <cmath>

#include "config/settings/constants.h"
#include "ui/lists/container.h"
#include "ui/widgets/click_logger.h"
#include "ui/widgets/drag_item.h"
#include "ui/widgets/feedback.h"
#include "ui/widgets/gates.h"
#include "ui/widgets/gestures.h"
#include "ui/widgets/hold_buttons.h"
#include "ui/widgets/holders.h"
#include "ui/widgets/move_wheel.h"
#include "ui/widgets/movers.h"
#include "ui/widgets/penalty_aim.h"
#include "ui/widgets/text_checks.h"
#include "ui/widgets/toggles.h"
#include "ui/widgets/zone_button.h"

using engine::Box;
using engine::Handle;

static vec2 flat(vec3 point) { return {point.x, point.y}; }
static vec2 unit(vec2 way) { return length(way) > 0 ? way * (1 / length(way)) : vec2{}; }

void VirtualJoystick_Moved::measure() {
    isMeasured = true;
    const auto area = TransArea->corners(), drag = TransDragArea->corners();
    low = flat(node->toLocal(area[0]));
    high = flat(node->toLocal(area[2]));
    reach = node->toLocal(drag[2]).y - node->toLocal(drag[0]).y;
    rest = flat(TransFixed->node->localPosition());
}

void IVirtualJoystick::showOrHide(bool show) {
    for (const Handle<Box>& part : {TransFixed, TransMoved})
        if (part) for (const Handle<engine::Graphic>& graphic : part->node->all<engine::Graphic>(engine::Inactive::see)) graphic->tint = show ? ColorShow : ColorHide;
}
void VirtualJoystick_Moved::showOrHide(bool show) {
    IVirtualJoystick::showOrHide(show);
    if (TransArrow) TransArrow->node->setActive(false);
}

void VirtualJoystick_Moved::pointerDown(engine::Touch& touch) {
    if (finger && finger != touch.finger) return;      // a second finger cannot take it
    if (!isMeasured) measure();
    const std::optional<vec2> at = engine::toLocal(*node->box(), touch.at, touch.camera.get());
    if (!at) return;
    finger = touch.finger;
    base = stopMove ? (low + high) * 0.5f : vec2{std::clamp(at->x, low.x, high.x), std::clamp(at->y, low.y, high.y)};
    showOrHide(true);
    lastArea = 1;
    lastDir = {};
    TransFixed->node->setLocalPosition({base.x, base.y, 0});
    move(*at);
}

void VirtualJoystick_Moved::switchedOn() { shownFrame = frameClock.frame; }

void VirtualJoystick_Moved::pointerEnter(engine::Touch& touch) {
    const bool hasWaited = touch.isLate || frameClock.frame <= shownFrame + 1;     // windows were off, or the stick was hidden
    if (finger || (touch.pressed ? touch.pressed != node : !hasWaited)) return;
    touch.pressed = touch.dragged = node;
    touch.dragging = true;
    const vec2 now = std::exchange(touch.at, touch.start);     // the base lies where it lay before
    pointerDown(touch);
    touch.at = now;
    pointerDrag(touch);
}

void VirtualJoystick_Moved::pointerDrag(engine::Touch& touch) {
    if (touch.finger != finger) return;
    if (const std::optional<vec2> at = engine::toLocal(*node->box(), touch.at, touch.camera.get())) move(*at);
}

/// Between two radii the direction of the last move counts, so that a trembling thumb doesn't turn the footballer.
void VirtualJoystick_Moved::move(vec2 at) {
    const ConstConfig& config = ConstConfig::Singleton();
    const vec2 way = at - base, straight = unit(way);
    const float distance = std::min(length(way), reach);
    vec2 direction;
    if (distance < float(config.vituralStickArea01)) {
        lastArea = 1;
    } else if (distance < float(config.vituralStickArea02)) {
        direction = lastArea == 2 ? lastDir : lastArea == 1 ? straight : vec2{};
        lastDir = straight;
        lastArea = 2;
    } else {
        direction = straight;
        lastArea = 3;
    }
    const vec2 knob = base + direction * distance;
    TransMoved->node->setLocalPosition({knob.x, knob.y, 0});
    if (TransArrow) {
        TransArrow->node->setActive(length(direction) > 0);
        TransArrow->node->setLocalPosition({base.x, base.y, 0});
        TransArrow->node->setLocalEuler({0, 0, -std::atan2(direction.x, direction.y) * 180 / float(M_PI)});
    }
    tell(direction);
}

bool VirtualJoystick_Moved::letGo() {
    if (!finger) return false;
    finger = {};
    showOrHide(false);
    for (const Handle<Box>& part : {TransFixed, TransMoved}) part->node->setLocalPosition({rest.x, rest.y, 0});
    return true;
}

// ---- other sticks ----

void UIStickButton::tell(vec2 direction) {
    inputDir = {XNumber(direction.x), XNumber(direction.y)};
    if (onValueChanged) onValueChanged(inputDir, true);
}
/// Pressed, it points nowhere at first.
void UIStickButton::pointerDown(engine::Touch& touch) {
    VirtualJoystick_Moved::pointerDown(touch);
    if (finger == touch.finger && onValueChanged) onValueChanged({}, true);
}

void VirtualJoystick_Fixed::pointerDown(engine::Touch& touch) {
    showOrHide(true);
    pointerDrag(touch);
}
void VirtualJoystick_Fixed::pointerDrag(engine::Touch& touch) {
    const std::optional<vec2> at = TransMoved ? engine::toLocal(*TransFixed, touch.at, touch.camera.get()) : std::nullopt;
    if (!at) return;
    const vec2 offset = length(*at) > MaxDistance ? unit(*at) * MaxDistance : *at;
    TransMoved->node->setPosition(TransFixed->node->toWorld({offset.x, offset.y, 0}));
    On_JoystickMove(offset);
}
void VirtualJoystick_Fixed::pointerUp(engine::Touch&) {
    if (TransMoved) TransMoved->node->setPosition(TransFixed->node->position());
    showOrHide(false);
    On_JoystickMoveEnd();
}

void registerWidgets() {
    engine::registerType<ClientLoggerComponent>("ClientLoggerComponent");
    engine::registerType<UIDragItem>("UIDragItem");
    engine::registerType<UIDragDrop>("UIDragDrop");
    engine::registerType<PenaltyAttackControl>("PenaltyAttackControl");
    engine::registerType<PenaltyDefenceControl>("PenaltyDefenceControl");
    const auto letsGo = [](engine::ComponentType& type) {
        for (const char* call : {"OnEnableInput", "OnDisableInput"}) type.call(call, &VirtualJoystick_Moved::release);
    };
    letsGo(engine::registerType<VirtualJoystick_Moved>("VirtualJoystick_Moved"));
    letsGo(engine::registerType<UIStickButton>("UIStickButton"));
    engine::registerType<VirtualJoystick_Fixed>("VirtualJoystick_Fixed");
    registerZoneButtons();
    registerHoldButtons();
    registerMovers();
    registerLists();
    registerToggles();
    registerGestures();
    registerFeedback();
    registerTextChecks();
    registerGates();
    registerHolders();
    engine::registerType<UIDragButton_Spmove>("UIDragButton_Spmove").call("OnDisableInput", &UIDragButton_Spmove::hide);
}
