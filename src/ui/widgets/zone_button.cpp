#include "ui/widgets/zone_button.h"

#include "core/clock.h"

void UIZoneButton::switchedOn() {
    shownFrame = frameClock.frame;
    if (takesOver && disableFrame == frameClock.frame) pointerDown(lastData);
    display();
}
void UIZoneButton::switchedOff() {
    disableFrame = isDown ? frameClock.frame : -1;
    letGo();
}

void UIZoneButton::pointerDown(engine::Touch& touch) {
    isDown = true;
    stepsLeft = -1;
    follow(touch, false);
}

void UIZoneButton::pointerEnter(engine::Touch& touch) {
    const bool hasRested = frameClock.frame <= shownFrame + 1 || (touch.isLate && !touch.pressed);
    if (!takesOver || isDown || (hasRested && !goesOn)) return;
    pointerDown(touch);
    if (touch.pressed && touch.pressed != node) engine::pass(touch, engine::PointerEvent::up, touch.pressed);
    touch.pressed = touch.dragged = node;              // from now on the finger is ours
    touch.dragging = true;
}

void UIZoneButton::pointerDrag(engine::Touch& touch) { if (isDown) follow(touch, true); }

void UIZoneButton::follow(const engine::Touch& touch, bool isDrag) {
    lastData = touch;
    const std::optional<vec2> at = engine::toLocal(*node->box(), touch.at, touch.camera.get());
    const vec2 half = node->box()->size() * 0.5f;
    const float highest = hasUp ? 3 * half.y : half.y, lowest = hasDown ? -3 * half.y : -half.y;
    if (!at || std::abs(at->x) > half.x || at->y > highest || at->y < lowest) return release();
    const bool isAbove = at->y > half.y, isBelow = at->y < -half.y;
    const bool mustSlide = !isDrag && ((isAbove && needDragOutUp) || (isBelow && needDragOutDown));
    if (mustSlide) setZone(isBelow && hasUp ? Zone::None : now == Zone::None ? Zone::Center : now);
    else setZone(isAbove ? Zone::Up : isBelow ? Zone::Down : Zone::Center);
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

void UIZoneButton::forget() {
    onHold = nullptr;
    letGo();
    disableFrame = -1;
}

void UIZoneButton::setZone(Zone zone) {
    if (zone == now) return;
    now = zone;
    heldSince = frameClock.unscaledNow;
    display();
    playEffect(zone != Zone::None);
    if (onHold) onHold(zone);
}

void UIZoneButton::display() {
    if (markUp) markUp->setDrawAlpha(now == Zone::Up ? 1 : 0.35f);
    if (markDown) markDown->setDrawAlpha(now == Zone::Down ? 1 : 0.35f);
    if (const auto own = node->get<engine::Graphic>()) own->tint = now == Zone::None ? Colour::white() : Colour{0.7f, 0.85f, 1, own->tint.a};
}

/// It runs to its end when the finger has gone.
void UIZoneButton::playEffect(bool isHeld) const {
    if (!effectAnim) return;
    effectAnim->setMode(isHeld ? engine::PlayMode::loop : engine::PlayMode::once);
    if (isHeld && !effectAnim->playing()) effectAnim->play();
}

// ---- buttons that follow the finger ----

std::optional<vec2> UIDragButton4_Hold::place(const engine::Touch& touch) const {
    return engine::toLocal(*node->parent()->box(), touch.at, touch.camera.get());
}

void UIDragButton4_Hold::pointerDown(engine::Touch& touch) {
    const std::optional<vec2> at = place(touch);
    if (!at) return;
    start = *at;
    pull(touch);
}

void UIDragButton4_Hold::pull(const engine::Touch& touch) {
    const std::optional<vec2> at = place(touch);
    if (!at) return;
    vec2 way = *at - start;
    if (const float far = length(way); far > MaxDistance) way = way * (MaxDistance / far);
    mode = length(way) <= MaxDistance / 2 ? ModeType::Center : modeOf(way);
    show(mode);
    node->setLocalPosition({start.x + way.x, start.y + way.y, rest.z});       // its middle goes under the finger
    tell(true);
}

UIDragButton4_Hold::ModeType UIDragButton4_Hold::modeOf(vec2 way) const {
    const float enough = MaxDistance / 3;
    return way.y > enough ? ModeType::Up : way.y < -enough ? ModeType::Down : way.x < -enough ? ModeType::Left : ModeType::Right;
}

void UIDragButton4_Hold::show(ModeType shown) const {
    const engine::Asset<engine::Sprite>* const sprites[] = {&Sprite_Center, &Sprite_Up, &Sprite_Down, &Sprite_Left, &Sprite_Right};
    const auto& sprite = *sprites[static_cast<int>(shown)];
    if (const auto picture = node->get<engine::SpritePicture>(); picture && sprite) picture->sprite = sprite;
}

void UIDragButton4_Hold::putBack() {
    show(ModeType::Center);
    node->setLocalPosition(rest);
}
void UIDragButton4_Hold::pointerUp(engine::Touch&) {
    putBack();
    tell(false);
}

void UIDragButton4::tell(bool pressed) {
    const std::function<void()>* const calls[] = {&onClick_Center, &onClick_Up, &onClick_Down, &onClick_Left, &onClick_Right};
    if (const auto& call = *calls[static_cast<int>(mode)]; !pressed && call) call();
}

void registerZoneButtons() {
    engine::registerType<UIZoneButton>("UIZoneButton").call("OnDisableInput", &UIZoneButton::letGo);
    engine::registerType<UIDragButton_FixedHold>("UIDragButton_FixedHold");
    engine::registerType<UIDragButton_FixedHold2>("UIDragButton_FixedHold2");
    engine::registerType<UIDragButton_UpDown>("UIDragButton_UpDown");
    engine::registerType<UIHoldUpDownButton>("UIHoldUpDownButton");
    engine::registerType<UIHoldUpButton>("UIHoldUpButton");
    engine::registerType<UIHoldDownButton>("UIHoldDownButton");
    engine::registerType<UIDragButton4_Hold>("UIDragButton4_Hold");
    engine::registerType<UIDragButton4>("UIDragButton4");
    engine::registerType<UIDragButton>("UIDragButton");
}
