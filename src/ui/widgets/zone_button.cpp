#include "ui/widgets/zone_button.h"

#include "core/clock.h"

void UIZoneButton::pointerDown(engine::Touch& touch) {
    isDown = true;
    stepsLeft = -1;
    follow(touch, false);
}

void UIZoneButton::pointerEnter(engine::Touch& touch) {
    if (isDown || touch.pressed == node) return;
    pointerDown(touch);
    if (touch.pressed) engine::pass(touch, engine::PointerEvent::up, touch.pressed);
    touch.pressed = touch.dragged = node;              // from now on the finger is ours
    touch.dragging = true;
}

void UIZoneButton::pointerDrag(engine::Touch& touch) { if (isDown) follow(touch, true); }

void UIZoneButton::follow(const engine::Touch& touch, bool isDrag) {
    const std::optional<vec2> at = engine::toLocal(*node->box(), touch.at, touch.camera.get());
    const vec2 half = node->box()->size() * 0.5f;
    const float highest = hasUp ? 3 * half.y : half.y, lowest = hasDown ? -3 * half.y : -half.y;
    if (!at || std::abs(at->x) > half.x || at->y > highest || at->y < lowest) return release();
    const bool isAbove = at->y > half.y, isBelow = at->y < -half.y;
    const bool mustSlide = !isDrag && ((isAbove && needDragOutUp) || (isBelow && needDragOutDown));
    setZone(mustSlide || (!isAbove && !isBelow) ? Zone::Center : isAbove ? Zone::Up : Zone::Down);
}

void UIZoneButton::release() {
    if (!isDown) return;
    isDown = false;
    stepsLeft = DELAYFRAMECOUNT;
    if (stepsLeft <= 0 && frameClock.unscaledNow - heldSince >= shortest) letGo();
}

void UIZoneButton::fixedStep() {
    if (isDown || now == Zone::None) return;
    if (--stepsLeft <= 0 && frameClock.unscaledNow - heldSince >= shortest) letGo();
}

void UIZoneButton::letGo() {
    isDown = false;
    setZone(Zone::None);
}

void UIZoneButton::setZone(Zone zone) {
    if (zone == now) return;
    now = zone;
    heldSince = frameClock.unscaledNow;
    display();
    if (onHold) onHold(zone);
}

void UIZoneButton::display() {
    if (markUp) markUp->setDrawAlpha(now == Zone::Up ? 1 : 0.35f);
    if (markDown) markDown->setDrawAlpha(now == Zone::Down ? 1 : 0.35f);
    if (const auto own = node->get<engine::Graphic>()) own->tint = now == Zone::None ? Colour::white() : Colour{0.7f, 0.85f, 1, own->tint.a};
}
