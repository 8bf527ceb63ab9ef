#include "ui/widgets/drag_item.h"

#include <cmath>

#include "core/clock.h"

using namespace engine;

void UIDragItem::passOn(Touch& touch, PointerEvent event) const {
    if (const Handle<Node> above = UIList ? UIList->node : node->parent()) passUp(touch, event, above);
}

void UIDragItem::pointerDown(Touch&) { enableDrag = {}; }

void UIDragItem::pointerDragStart(Touch& touch) {
    if (!enableDrag) {
        const vec2 way = touch.at - touch.start;
        const float angle = std::atan2(std::abs(way.y), std::abs(way.x)) / radians;
        const float rested = static_cast<float>(frameClock.unscaledNow) - touch.time;
        enableDrag = rested > delayTime && angle <= dragAngle && length(way) < fixedDistance;
    }
    if (!*enableDrag) return passOn(touch, PointerEvent::dragStart);
    if (onBeginDrag) dragObj = onBeginDrag();
    if (onBeginDragLua) onBeginDragLua();
}

void UIDragItem::pointerDrag(Touch& touch) {
    if (!enableDrag.value_or(false)) return passOn(touch, PointerEvent::drag);
    if (!dragObj) return;
    if (const Handle<Box> around = dragObj->parent() ? dragObj->parent()->box() : nullptr)
        if (const std::optional<vec2> at = toLocal(*around, touch.at, touch.camera.get())) dragObj->setLocalPosition({at->x, at->y, 0});
    if (onDrag) onDrag();
    if (onDragLua) onDragLua();
}

void UIDragItem::pointerDragEnd(Touch& touch) {
    if (!enableDrag.value_or(false)) passOn(touch, PointerEvent::dragEnd);
}

void UIDragItem::pointerUp(Touch& touch) {
    if (enableDrag.value_or(false)) {
        if (onEndDrag) onEndDrag();
        if (onEndDragLua) onEndDragLua();
    } else if (length(touch.at - touch.start) <= clickDistance) {
        if (onClick) onClick();
        if (onClickLua) onClickLua();
    }
}

void UIDragItem::RemoveAllListeners() {
    onClick = onEndDrag = onDrag = onClickLua = onBeginDragLua = onEndDragLua = onDragLua = nullptr;
    onBeginDrag = nullptr;
    onGetParam = nullptr;
    dragObj = {};
}

void UIDragDrop::tell(const Touch& touch, const std::function<void(const std::any&)>& callback, const std::function<void()>& ofScript) {
    const Handle<UIDragItem> item = touch.dragged ? touch.dragged->get<UIDragItem>() : nullptr;
    if (!item || !item->isDragged()) return;
    if (callback) callback(item->onGetParam ? item->onGetParam() : std::any());
    if (ofScript) ofScript();
}
