#include "ui/framework/script_pointer.h"

#include <algorithm>

using engine::Component;
using engine::Handle;
using engine::PointerEvent;
using engine::Touch;

namespace {

template <auto handler>
void point(Handle<Component> component, const std::optional<PointerEventData>& event) {
    Touch touch = event.value_or(PointerEventData()).touch();
    ((*component).*handler)(touch);
}

struct PointerMethod {
    ScriptMethod method;
    PointerEvent event;
};
const PointerMethod pointerMethods[] = {
    {method<&point<&Component::pointerEnter>>("OnPointerEnter"), PointerEvent::enter},
    {method<&point<&Component::pointerExit>>("OnPointerExit"), PointerEvent::exit},
    {method<&point<&Component::pointerDown>>("OnPointerDown"), PointerEvent::down},
    {method<&point<&Component::pointerUp>>("OnPointerUp"), PointerEvent::up},
    {method<&point<&Component::pointerClick>>("OnPointerClick"), PointerEvent::click},
    {method<&point<&Component::pointerDragStart>>("OnBeginDrag"), PointerEvent::dragStart},
    {method<&point<&Component::pointerDrag>>("OnDrag"), PointerEvent::drag},
    {method<&point<&Component::pointerDragEnd>>("OnEndDrag"), PointerEvent::dragEnd},
    {method<&point<&Component::pointerDrop>>("OnDrop"), PointerEvent::drop}};

const PointerMethod* find(std::string_view name) {
    const auto found = std::ranges::find(pointerMethods, name,
                                         [](const PointerMethod& one) { return std::string_view(one.method.name); });
    return found == std::end(pointerMethods) ? nullptr : found;
}

}  // namespace

const ScriptMethod* pointerMethod(std::string_view name) {
    const PointerMethod* const found = find(name);
    return found ? &found->method : nullptr;
}

void sendMessage(Handle<engine::Node> to, const std::string& name, bool needReceiver) {
    if (!to) return;
    bool isHeard = false;
    if (const PointerMethod* const pointer = find(name)) {
        Touch touch;
        isHeard = engine::pass(touch, pointer->event, to);
    } else {
        isHeard =
            std::ranges::any_of(to->components(), [&](const auto& part) { return part->type().calls.contains(name); });
        to->send(name);
    }
    if (!isHeard && needReceiver) XLogger::LogErrorFormat("{0} has nothing that hears {1}", to->path(), name);
}
