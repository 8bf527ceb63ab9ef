#pragma once
// Things that follow fingers, and components that tell where these go.
#include "engine/ui_controls.h"
#include "scripting/script_callbacks.h"
#include "ui/lists/container.h"

struct HighModelAnimatorController;

/// A panel that is moved with a finger.
struct UIDragMover : engine::Component {
    void pointerDown(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch&) override { couldMove = false; }
    void pointerDragReady(engine::Touch&) override {}

  protected:
    virtual void moveTo(vec2 place) { node->setLocalPosition({place.x, place.y, node->localPosition().z}); }

  private:
    std::optional<vec2> fingerAt(const engine::Touch&) const;
    vec2 offset;                                       // of the panel from the finger
    bool couldMove = false;
};

/// One that stays in an area, and tells where it is.
struct UIDragMover2 : UIDragMover {
    engine::Handle<engine::Box> dragArea;              ///< none: it may go anywhere
    ScriptEvent<float, float> dragFunc;                ///< its place, as its box has it
    ScriptEvent<> dragFinishFunc;
    void setTranPosition(vec2 place);
    void ClampPosition() { if (dragArea) setTranPosition(node->get<engine::Box>()->offset); }
    void RemoveAllListeners() { dragFunc.clear(), dragFinishFunc.clear(); }
    void pointerUp(engine::Touch& touch) override { UIDragMover::pointerUp(touch), dragFinishFunc(); }
    FIELDS(UIDragMover2, dragArea)

  protected:
    void moveTo(vec2 place) override;
};

/// An item of a list that moves itself when it has been held for a moment. A drag that is not its own scrolls the list.
struct UIDragButton2 : engine::Component {
    ScriptEvent<> onClick;
    Event<> onPointerDownCallback, onDragCallback, onEndDragCallback;
    engine::Handle<UIListContainer> UIList;            ///< none: the nearest one above it
    float delayTime = 0;                               ///< seconds that it has to be held
    float dragAngle = 90;                              ///< from the horizontal: a steeper start scrolls
    void pointerDown(engine::Touch&) override;
    void pointerDragStart(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerDragEnd(engine::Touch&) override;
    void pointerUp(engine::Touch&) override;
    void pointerDragReady(engine::Touch& touch) override { passOn(touch, engine::PointerEvent::dragReady); }
    void RemoveAllListeners() { onClick.clear(), onPointerDownCallback.clear(), onDragCallback.clear(), onEndDragCallback.clear(); }
    FIELDS(UIDragButton2, delayTime, dragAngle, UIList)

  private:
    void passOn(engine::Touch&, engine::PointerEvent) const;
    bool isOwn = false;
    vec3 startPlace;
};

/// Tells swipes.
struct UIDragDirection : engine::Component {
    std::function<void(vec2 direction)> onDragDir;     ///< of length 1, as soon as the finger has gone far enough
    std::function<void(vec2 way)> onDragOffset;        ///< in shares of that distance
    std::function<void(bool)> onDragState, onDragPointDownState;
    float distanceOffset = 50;                         ///< pixels
    bool oncePerDrag = true;
    void pointerDown(engine::Touch& touch) override { if (onDragPointDownState && !touch.dragging) onDragPointDownState(true); }
    void pointerUp(engine::Touch&) override { if (onDragPointDownState) onDragPointDownState(false); }
    void pointerDragStart(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerDragEnd(engine::Touch&) override { if (onDragState) onDragState(false); }
    FIELDS(UIDragDirection, distanceOffset, oncePerDrag)

  private:
    vec2 dragStartPosition, dragedPosition;            // of the finger; the second as last told
    bool dragingOver = false;
};

/// Hands what happens here to another node, so that a visible area can drive something elsewhere.
struct UIEventTransfer : engine::Component {
    engine::Handle<engine::Node> target;
    bool dragDisableClick = false;                     ///< the click that ends a drag is none
    void pointerDragStart(engine::Touch& touch) override { bOnDrag = true, relay(touch, engine::PointerEvent::dragStart); }
    void pointerDrag(engine::Touch& touch) override { relay(touch, engine::PointerEvent::drag); }
    void pointerDragEnd(engine::Touch& touch) override { relay(touch, engine::PointerEvent::dragEnd), bOnDrag = false; }
    void pointerDragReady(engine::Touch& touch) override { relay(touch, engine::PointerEvent::dragReady); }
    void pointerClick(engine::Touch& touch) override { if (!dragDisableClick || !bOnDrag) relay(touch, engine::PointerEvent::click); }
    void pointerDown(engine::Touch& touch) override { relay(touch, engine::PointerEvent::down); }
    void pointerExit(engine::Touch& touch) override { relay(touch, engine::PointerEvent::exit); }
    void pointerUp(engine::Touch& touch) override { relay(touch, engine::PointerEvent::up); }
    void pointerScroll(engine::Touch& touch) override { relay(touch, engine::PointerEvent::scroll); }
    void pointerSubmit(engine::Touch& touch) override { relay(touch, engine::PointerEvent::submit); }
    FIELDS(UIEventTransfer, target, dragDisableClick)

  private:
    void relay(engine::Touch& touch, engine::PointerEvent event) const { if (target) engine::pass(touch, event, target); }
    bool bOnDrag = false;
};

/// Turns a figure by dragging. Tapped, it does something else.
struct DragRotate : engine::Component {
    engine::Handle<engine::Node> target;
    float dis2angle = 1;                               ///< pixels for each degree
    bool noOnlyHallAnim = true;                        ///< it may do all that it can, not only what suits the lobby
    bool switchAnimOnClick = true;
    void pointerDown(engine::Touch& touch) override;
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch&) override;
    void pointerDragReady(engine::Touch&) override {}
    FIELDS(DragRotate, target, dis2angle, noOnlyHallAnim, switchAnimOnClick)

  private:
    engine::Handle<HighModelAnimatorController> animCtr();
    engine::Handle<engine::Node> lastTransform;
    vec2 basePosition;
    int downFrameCount = 0;
};

/// Tells where it is touched, in shares of its width and height.
struct UITouch : engine::Component {
    ScriptEvent<vec2> OnTouch;
    void pointerDown(engine::Touch& touch) override { check(touch); }
    void pointerDrag(engine::Touch& touch) override { check(touch); }
    void pointerDragReady(engine::Touch&) override {}
    Connection addListener(std::function<void(vec2)> callback) { return OnTouch.add(std::move(callback)); }
    void RemoveAllListeners() { OnTouch.clear(); }
    FIELDS(UITouch)

  private:
    void check(const engine::Touch&) const;
};

void registerMovers();
