#include "ui/widgets/movers.h"

#include <cmath>

#include "core/clock.h"
#include "presentation/showroom.h"

using engine::Box;
using engine::Handle;
using engine::PointerEvent;
using engine::Touch;

// ---- panels ----

std::optional<vec2> UIDragMover::fingerAt(const Touch& touch) const {
    return engine::toLocal(*node->parent()->box(), touch.at, touch.camera.get());
}

void UIDragMover::pointerDown(Touch& touch) {
    const std::optional<vec2> at = fingerAt(touch);
    if (!at) return;
    offset = node->localPosition().xy() - *at;
    couldMove = true;
}
void UIDragMover::pointerDrag(Touch& touch) {
    if (const std::optional<vec2> at = couldMove ? fingerAt(touch) : std::nullopt) moveTo(*at + offset);
}

/// A place within the parent becomes the box's own offset, whatever its anchors are.
void UIDragMover2::moveTo(vec2 place) {
    setTranPosition(node->get<Box>()->offset() + place - node->localPosition().xy());
}

void UIDragMover2::setTranPosition(vec2 place) {
    Box& box = *node->get<Box>();
    box.offset = place;
    if (dragArea) {                                    // back by as much as an edge has left it
        const auto outer = dragArea->corners(), inner = box.corners();
        const auto back = [](float low, float high, float from, float to) { return std::max(low - from, 0.0f) + std::min(high - to, 0.0f); };
        const vec3 out{back(outer[0].x, outer[2].x, inner[0].x, inner[2].x), back(outer[0].y, outer[2].y, inner[0].y, inner[2].y), 0};
        const vec3 here = node->parent()->matrix().inverse().direction(out);
        box.offset = place + vec2{here.x, here.y};
    }
    dragFunc(box.offset().x, box.offset().y);
}

// ---- an item that moves itself ----

void UIDragButton2::passOn(Touch& touch, PointerEvent event) const {
    if (const Handle<engine::Node> above = UIList ? UIList->node : node->parent()) engine::passUp(touch, event, above);
}

void UIDragButton2::pointerDown(Touch&) {
    isOwn = false;
    startPlace = node->position();
    onPointerDownCallback();
}

void UIDragButton2::pointerDragStart(Touch& touch) {
    const vec2 way = touch.at - touch.start;
    const float angle = std::atan2(std::abs(way.y), std::abs(way.x)) / radians;
    isOwn = static_cast<float>(frameClock.unscaledNow) - touch.time > delayTime && angle <= dragAngle;
    if (!isOwn) passOn(touch, PointerEvent::dragStart);
}

void UIDragButton2::pointerDrag(Touch& touch) {
    if (!isOwn) return passOn(touch, PointerEvent::drag);
    const Box& box = *node->get<Box>();
    const auto from = engine::toWorld(box, touch.start, touch.camera.get()), to = engine::toWorld(box, touch.at, touch.camera.get());
    if (!from || !to) return;
    node->setPosition(startPlace + *to - *from);
    onDragCallback();
}

void UIDragButton2::pointerDragEnd(Touch& touch) {
    if (!isOwn) passOn(touch, PointerEvent::dragEnd);
    isOwn = false;
}

void UIDragButton2::pointerUp(Touch& touch) { touch.at == touch.start ? onClick() : onEndDragCallback(); }

// ---- swipes and touches ----

void UIDragDirection::pointerDragStart(Touch& touch) {
    dragStartPosition = dragedPosition = touch.at;
    dragingOver = false;
    if (onDragState) onDragState(true);
}

void UIDragDirection::pointerDrag(Touch& touch) {
    const vec2 way = touch.at - dragedPosition;
    if (const float far = length(way); !dragingOver && far > distanceOffset) {
        dragingOver = oncePerDrag;
        dragedPosition = touch.at;
        if (onDragDir) onDragDir(way * (1 / far));
    }
    if (onDragOffset) onDragOffset((touch.at - dragStartPosition) * (distanceOffset > 0 ? 1 / distanceOffset : 1));
}

Handle<HighModelAnimatorController> DragRotate::animCtr() {
    const auto found = target ? target->get<HighModelAnimatorController>() : Handle<HighModelAnimatorController>();
    if (found && std::exchange(lastTransform, target) != target) found->SetNoOnlyHallAnim(noOnlyHallAnim);
    return found;
}

void DragRotate::pointerDown(Touch& touch) {
    basePosition = touch.at;
    downFrameCount = frameClock.frame;
}

void DragRotate::pointerUp(Touch&) {
    constexpr int tap = 10;                            // pictures
    if (const auto figure = animCtr(); figure && switchAnimOnClick && frameClock.frame - downFrameCount <= tap) figure->switchAnim = true;
}

void DragRotate::pointerDrag(Touch& touch) {
    if (const auto figure = animCtr(); figure && !figure->canDragModel()) return;
    const vec2 way = touch.at - std::exchange(basePosition, touch.at);
    if (target) target->setLocalRotation(quat::turn(vecUp, std::copysign(length(way) / dis2angle, -way.x)) * target->localRotation());
}

void UITouch::check(const Touch& touch) const {
    const Box& box = *node->get<Box>();
    const std::optional<vec2> at = engine::toLocal(box, touch.at, touch.camera.get());
    const engine::Area area = box.rect();
    if (at && area.width > 0 && area.height > 0) OnTouch({clamp01((at->x - area.x) / area.width), clamp01((at->y - area.y) / area.height)});
}

void registerMovers() {
    engine::registerType<UIDragMover>("UIDragMover");
    engine::registerType<UIDragMover2>("UIDragMover2");
    engine::registerType<UIDragButton2>("UIDragButton2");
    engine::registerType<UIDragDirection>("UIDragDirection");
    engine::registerType<UIEventTransfer>("UIEventTransfer");
    engine::registerType<DragRotate>("DragRotate");
    engine::registerType<UITouch>("UITouch");
}
