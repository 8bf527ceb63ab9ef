#pragma once
// What fingers do, as scripts know it. They hear of it (`LuaComponent`), and may do the same to any component:
//
//     button:OnPointerDown(event)
//     LuaObsoleteHelper.SendMessage(button, "OnPointerClick", true)       -- to all components of that node
#include "engine/ui_pointer.h"
#include "scripting/script_class.h"

struct PointerEventData {
    int pointerId = -1;
    vec2 position, delta, pressPosition;               ///< pixels from the lower left
    engine::Handle<engine::Node> pointerEnter, pointerPress, pointerDrag;
    bool dragging = false;
    FIELDS(PointerEventData, pointerId, position, delta, pressPosition, pointerEnter, pointerPress, pointerDrag,
           dragging)

    static PointerEventData of(const engine::Touch& touch) {
        return {touch.finger, touch.at,      touch.delta,   touch.start,
                touch.over,   touch.pressed, touch.dragged, touch.dragging};
    }
    engine::Touch touch() const {
        return {.finger = pointerId, .at = position, .start = pressPosition, .delta = delta, .over = pointerEnter,
                .pressed = pointerPress, .dragged = pointerDrag, .dragging = dragging};
    }
};

/// A method that every component has, such as "OnPointerDown"; null for other names.
const ScriptMethod* pointerMethod(std::string_view name);
/// Calls one of those, or a call that is registered under the name, on all components of the node. With `needReceiver`
/// it is an error when none has it.
void sendMessage(engine::Handle<engine::Node> to, const std::string& name, bool needReceiver);
