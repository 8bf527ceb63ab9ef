#include "engine/ui_scroll.h"

namespace engine {
namespace {

std::vector<Handle<ScrollView>>& views() { static std::vector<Handle<ScrollView>> all; return all; }

/// The further it is pulled beyond its end, the less it follows.
float stretched(float beyond, float room) {
    const float pull = std::abs(beyond) * 0.55f / std::max(room, 1.0f);
    return std::copysign((1 - 1 / (pull + 1)) * room, beyond);
}

/// The corner's place on one axis when the content lies at its lower end, and at its upper end. Content that fits has only
/// one place.
struct Stretch { float low, high; };
Stretch across(float spare) { return {std::min(spare, 0.0f), 0}; }
Stretch upward(float spare) { return {spare, std::max(spare, 0.0f)}; }
float outside(Stretch reach, float at) { return at - std::clamp(at, reach.low, reach.high); }

}  // namespace

/// In the window's own coordinates, from its lower left. Content that is scaled counts as large as it looks.
ScrollView::Placed ScrollView::placed() const {
    if (!content) return {};
    const Box& view = frame();
    const Area outer = view.rect();
    const std::array<vec3, 4> corners = content->corners();
    const mat4 inward = view.node->matrix().inverse();
    const vec2 low = inward.point(corners[0]).xy(), high = inward.point(corners[2]).xy();
    return {low - vec2{outer.x, outer.y}, high - low, {outer.width, outer.height}};
}

vec2 ScrollView::at() const {
    const Placed now = placed();
    const vec2 spare = now.window - now.size;
    return {spare.x < -0.01f ? now.corner.x / spare.x : 0, spare.y < -0.01f ? now.corner.y / spare.y : 1};
}

void ScrollView::setAt(vec2 wanted) {
    const Placed now = placed();
    const vec2 spare = now.window - now.size;
    velocity = {};
    moveBy(vec2{spare.x < 0 ? spare.x * wanted.x : 0, spare.y < 0 ? spare.y * wanted.y : spare.y} - now.corner);
}

void ScrollView::moveBy(vec2 step) {
    if (step == vec2{} || !content) return;
    const vec3 way = frame().node->matrix().direction({step.x, step.y, 0});
    content->node->setPosition(content->node->position() + way);
}

/// A finger that stops it does not press what happens to pass below. Items that are dragged themselves are left alone:
/// they would take `up` for a tap.
void ScrollView::pointerDragReady(Touch& touch) {
    constexpr float pressable = 100;                   // units a second
    const float speed = length(std::exchange(velocity, {}));
    if (speed < pressable || touch.dragged != node || touch.pressed == node) return;
    pass(touch, PointerEvent::up, touch.pressed);
    touch.pressed = {};
}

void ScrollView::pointerDragStart(Touch& touch) {
    const std::optional<vec2> finger = toLocal(frame(), touch.at, touch.camera.get());
    if (!finger || !content) return;
    isDragged = true;
    fingerStart = *finger;
    cornerStart = lastCorner = placed().corner;
}

void ScrollView::pointerDrag(Touch& touch) {
    const std::optional<vec2> finger = toLocal(frame(), touch.at, touch.camera.get());
    if (!finger || !isDragged || !active()) return;
    const Placed now = placed();
    const vec2 spare = now.window - now.size;
    const auto follow = [&](float from, float way, Stretch reach, float room) {
        const float wanted = from + way, beyond = outside(reach, wanted);
        if (beyond == 0 || ends == Ends::open) return wanted;
        return wanted - beyond + (ends == Ends::elastic ? stretched(beyond, room) : 0);
    };
    const vec2 way = *finger - fingerStart;
    moveBy({horizontal ? follow(cornerStart.x, way.x, across(spare.x), now.window.x) - now.corner.x : 0,
            vertical ? follow(cornerStart.y, way.y, upward(spare.y), now.window.y) - now.corner.y : 0});
}

void ScrollView::pointerScroll(Touch& touch) {
    const Placed now = placed();
    const vec2 spare = now.window - now.size;
    const auto step = [&](float at, float way, Stretch reach) { return std::clamp(at + way, reach.low, reach.high) - at; };
    if (vertical) moveBy({0, step(now.corner.y, -touch.wheel * wheelStep, upward(spare.y))});
    else if (horizontal) moveBy({step(now.corner.x, touch.wheel * wheelStep, across(spare.x)), 0});
}

void ScrollView::advance(float delta) {
    if (!content || delta <= 0) return;
    const Placed now = placed();
    const vec2 spare = now.window - now.size;
    if (isDragged) {
        velocity = lerp(velocity, (now.corner - lastCorner) / delta, delta * 10);      // as fast as the finger lately was
        lastCorner = now.corner;
    } else {
        const auto glide = [&](bool moves, float& speed, float at, Stretch reach) {
            const float beyond = outside(reach, at);
            if (!moves) return speed = 0;
            if (beyond != 0 && ends != Ends::open) {                                   // back to the end
                speed = 0;
                const bool isThere = ends == Ends::hard || std::abs(beyond) < 0.5f;
                return isThere ? -beyond : -beyond * (1 - std::exp(-delta / std::max(elasticity, 0.001f)));
            }
            speed = inertia ? speed * std::pow(slowing, delta) : 0;
            if (std::abs(speed) < 1) speed = 0;
            return speed * delta;
        };
        moveBy({glide(horizontal, velocity.x, now.corner.x, across(spare.x)), glide(vertical, velocity.y, now.corner.y, upward(spare.y))});
    }
    const Placed moved = placed();
    if (std::exchange(reported, moved) == moved) return;
    showBars();
    changed(at());
}

void ScrollView::showBars() {
    const vec2 share = at();
    const auto show = [](const Handle<ScrollBar>& bar, float window, float size, float value) {
        if (!bar) return;
        bar->size = size > 0 ? clamp01(window / size) : 1;
        bar->setQuietly(clamp01(value));
    };
    show(barAcross, reported.window.x, reported.size.x, share.x);
    show(barUp, reported.window.y, reported.size.y, share.y);
}

void ScrollView::switchedOn() {
    views().push_back(this);
    if (barAcross) listening.push_back(barAcross->changed.add([this](float value) { setAt({value, at().y}); }));
    if (barUp) listening.push_back(barUp->changed.add([this](float value) { setAt({at().x, value}); }));
}
void ScrollView::switchedOff() {
    std::erase(views(), Handle<ScrollView>(this));
    listening.clear();
    isDragged = false;
    velocity = {};
}

void ScrollView::advanceAll(float delta) {
    for (const Handle<ScrollView>& view : std::vector(views()))
        if (view && view->active()) guarded(view->node.get(), [&] { view->advance(delta); });
}

}  // namespace engine
