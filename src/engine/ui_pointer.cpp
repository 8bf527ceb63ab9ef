#include "engine/ui_pointer.h"

#include "core/clock.h"
#include "engine/input.h"
#include "engine/ui_graphic.h"

namespace engine {
namespace {

using Handler = void (Component::*)(Touch&);
constexpr Handler handlers[] = {
    &Component::pointerEnter, &Component::pointerExit, &Component::pointerDown, &Component::pointerUp, &Component::pointerClick,
    &Component::pointerDrag, &Component::pointerDrop, &Component::pointerScroll, &Component::pointerWhileSelected,
    &Component::pointerSelect, &Component::pointerDeselect, &Component::pointerMove, &Component::pointerDragReady,
    &Component::pointerDragStart, &Component::pointerDragEnd, &Component::pointerSubmit, &Component::pointerCancel};
static_assert(std::size(handlers) == static_cast<size_t>(PointerEvent::count));

struct State {
    std::vector<std::unique_ptr<Touch>> touches;
    std::map<int, std::vector<Handle<Node>>> entered;  // by finger: all nodes it is in, the outermost first
    std::set<int> late;                                // fingers that were down while windows were off
    Handle<Node> selected;
    vec2 direction;                                    // held on keys or gamepad
    double nextMove = 0;
    bool padHeld = false;                              // the gamepad's first button
};
State& state() { static State only; return only; }

Handle<Node> handlerAbove(PointerEvent kind, Handle<Node> node) {
    for (; node; node = node->parent())
        for (const auto& part : node->components())
            if (part->active() && part->handles(static_cast<int>(kind))) return node;
    return {};
}

/// The nodes that the finger has left get `exit`, from the inside out; the new ones get `enter`.
void enter(Touch& touch, Handle<Node> over) {
    std::vector<Handle<Node>> now;
    for (Handle<Node> node = over; node; node = node->parent()) now.insert(now.begin(), node);
    const std::vector<Handle<Node>> before = std::exchange(state().entered[touch.finger], now);
    touch.over = over;
    for (auto node = before.rbegin(); node != before.rend(); ++node)
        if (*node && !std::ranges::count(now, *node)) pass(touch, PointerEvent::exit, *node);
    for (const Handle<Node>& node : now)
        if (node && !std::ranges::count(before, node)) pass(touch, PointerEvent::enter, node);
}

void press(Touch& touch) {
    const Touched hit = graphicAt(touch.at);
    const Handle<Node> node = hit.graphic ? hit.graphic->node : Handle<Node>();
    touch.camera = hit.camera;
    touch.touched = node;
    touch.time = static_cast<float>(frameClock.unscaledNow);
    enter(touch, node);
    if (touch.isLate) return;
    const Handle<Node> selects = handlerAbove(PointerEvent::select, node);
    if (selects != state().selected) ui::select({});
    touch.pressed = passUp(touch, PointerEvent::down, node);
    if (!touch.pressed) touch.pressed = handlerAbove(PointerEvent::click, node);
    if (selects) ui::select(selects);
    if (!touch.dragged) touch.dragged = handlerAbove(PointerEvent::drag, node);
    if (touch.dragged) pass(touch, PointerEvent::dragReady, touch.dragged);
}

void move(Touch& touch) {
    const Touched hit = graphicAt(touch.at);
    enter(touch, hit.graphic ? hit.graphic->node : Handle<Node>());
    if (!touch.dragged) return;
    if (!touch.dragging && distance(touch.at, touch.start) >= ui::dragDistance) {
        touch.dragging = true;
        pass(touch, PointerEvent::dragStart, touch.dragged);
    }
    if (!touch.dragging || touch.delta == vec2{}) return;
    if (touch.pressed && touch.pressed != touch.dragged) {         // a list moves away under a button
        pass(touch, PointerEvent::up, touch.pressed);
        touch.pressed = {};
    }
    pass(touch, PointerEvent::drag, touch.dragged);
}

void lift(Touch& touch) {
    const Touched hit = graphicAt(touch.at);
    const Handle<Node> over = hit.graphic ? hit.graphic->node : Handle<Node>();
    if (touch.pressed) {
        const Handle<Node> pressed = touch.pressed;
        pass(touch, PointerEvent::up, pressed);
        if (touch.pressed == pressed && handlerAbove(PointerEvent::click, over) == pressed) pass(touch, PointerEvent::click, pressed);
    }
    if (touch.dragging) passUp(touch, PointerEvent::drop, over);
    if (touch.dragging && touch.dragged) pass(touch, PointerEvent::dragEnd, touch.dragged);
    touch.dragging = false;
    touch.pressed = touch.dragged = {};
    enter(touch, {});
    state().entered.erase(touch.finger);
}

void take(const Finger& finger) {
    auto& touches = state().touches;
    const auto known = std::ranges::find(touches, finger.id, [](const auto& touch) { return touch->finger; });
    if (!ui::enabled) {
        finger.phase == FingerPhase::ended ? void(state().late.erase(finger.id)) : void(state().late.insert(finger.id));
        if (known == touches.end()) return;
        const std::unique_ptr<Touch> touch = std::move(*known);
        touches.erase(known);
        touch->pressed = {};
        return lift(*touch);
    }
    if (known == touches.end()) {
        const bool isLate = state().late.erase(finger.id) > 0;
        if (finger.phase == FingerPhase::ended) return;
        Touch& touch = *touches.emplace_back(std::make_unique<Touch>());
        touch.finger = finger.id;
        touch.isLate = isLate;
        // A quick finger may have swiped on before this picture: that movement comes with the next one.
        touch.at = finger.phase == FingerPhase::began ? finger.start : finger.at;
        touch.start = isLate ? finger.start : touch.at;
        return press(touch);
    }
    Touch& touch = **known;
    touch.delta = finger.at - touch.at;
    touch.at = finger.at;
    if (finger.phase != FingerPhase::ended || touch.delta != vec2{}) move(touch);
    if (finger.phase != FingerPhase::ended) return;
    const auto ended = std::ranges::find(touches, finger.id, [](const auto& one) { return one->finger; });
    const std::unique_ptr<Touch> last = std::move(*ended);
    touches.erase(ended);
    lift(*last);
}

/// Keys and gamepads move the selection and press what is selected.
void takeKeys() {
    Touch touch;
    if (state().selected) pass(touch, PointerEvent::whileSelected, state().selected);
    const auto key = [](Key low, Key high) { return static_cast<float>(input::held(high)) - static_cast<float>(input::held(low)); };
    vec2 held{key(Key::LeftArrow, Key::RightArrow), key(Key::DownArrow, Key::UpArrow)};
    if (held == vec2{}) held = {std::round(input::axis("Horizontal")), std::round(input::axis("Vertical"))};
    const bool isNew = std::exchange(state().direction, held) != held;
    if (held != vec2{} && state().selected && (isNew || frameClock.unscaledNow >= state().nextMove)) {
        // Half a second to let go, then at a steady pace.
        state().nextMove = frameClock.unscaledNow + (isNew ? 0.5 : 1 / std::max(ui::movesPerSecond, 1.0f));
        touch.direction = held;
        pass(touch, PointerEvent::move, state().selected);
    }
    const bool padPressed = !std::exchange(state().padHeld, input::padHeld(0)) && state().padHeld;
    if (state().selected && (input::wentDown(Key::Return) || padPressed)) pass(touch, PointerEvent::submit, state().selected);
    if (state().selected && input::wentDown(Key::Escape)) pass(touch, PointerEvent::cancel, state().selected);
}

}  // namespace

bool pass(Touch& touch, PointerEvent kind, Handle<Node> node) {
    bool isHandled = false;
    for (size_t i = 0; node && i < node->components().size(); ++i) {
        Component& part = *node->components()[i];
        if (!part.active() || !part.handles(static_cast<int>(kind))) continue;
        isHandled = true;
        guarded(node.get(), [&] { (part.*handlers[static_cast<size_t>(kind)])(touch); });
    }
    return isHandled;
}

Handle<Node> passUp(Touch& touch, PointerEvent kind, Handle<Node> node) {
    const Handle<Node> found = handlerAbove(kind, node);
    if (found && kind == PointerEvent::dragStart) touch.dragged = found;       // who may hand it on
    if (found) pass(touch, kind, found);
    return found;
}

Handle<Node> ui::selected() { return state().selected; }
void ui::select(Handle<Node> node) {
    if (node == state().selected) return;
    Touch touch;
    const Handle<Node> before = std::exchange(state().selected, node);
    if (before) pass(touch, PointerEvent::deselect, before);
    if (node && state().selected == node) pass(touch, PointerEvent::select, node);
}

bool ui::isTouched(Handle<Node> node) {
    return std::ranges::any_of(state().entered, [&](const auto& one) { return std::ranges::count(one.second, node) > 0; });
}

void ui::takeInput() {
    for (const Finger& finger : std::vector(input::fingers())) take(finger);
    if (!ui::enabled) return;
    if (const float wheel = input::wheel(); wheel != 0) {
        Touch touch;
        touch.at = touch.start = input::mouse();
        touch.wheel = wheel;
        const Touched hit = graphicAt(touch.at);
        touch.camera = hit.camera;
        if (hit.graphic) passUp(touch, PointerEvent::scroll, touch.over = hit.graphic->node);
    }
    takeKeys();
}

void ui::clear() {
    state() = {};
    ui::enabled = true;
}

}  // namespace engine
