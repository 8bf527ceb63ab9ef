#pragma once
// Things that fingers pick up in a window, and places that take them.
#include <any>
#include <functional>

#include "engine/ui_controls.h"
#include "ui/lists/container.h"

/// A drag that is not its own goes on to whoever stands above it in the tree, so that lists still scroll.
struct UIDragItem : engine::Component {
    std::function<void()> onClick, onEndDrag, onDrag;
    std::function<void()> onClickLua, onBeginDragLua, onEndDragLua, onDragLua;     ///< for scripts, behind those
    std::function<engine::Handle<engine::Node>()> onBeginDrag;     ///< gives what follows the finger
    std::function<std::any()> onGetParam;              ///< what a place gets to know of it
    float clickDistance = 10;                          ///< pixels that a finger may slip in a click
    float dragAngle = 90;                              ///< from the horizontal: a steeper start scrolls
    float delayTime = 0;                               ///< seconds that the finger has to rest before
    float fixedDistance = 50;                          ///< pixels: a quicker start scrolls
    engine::Handle<engine::Node> dragObj;
    engine::Handle<UIListContainer> UIList;            ///< gets drags that are not its own; none: the one above

    void pointerDown(engine::Touch&) override;
    void pointerDragStart(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerDragEnd(engine::Touch&) override;
    void pointerUp(engine::Touch&) override;
    void pointerDragReady(engine::Touch& touch) override { passOn(touch, engine::PointerEvent::dragReady); }
    bool isDragged() const { return enableDrag.value_or(false); }      ///< and not scrolled past
    void RemoveAllListeners();
    FIELDS(UIDragItem, clickDistance, dragAngle, delayTime, fixedDistance, dragObj, UIList)

  private:
    void passOn(engine::Touch& touch, engine::PointerEvent event) const;
    std::optional<bool> enableDrag;                    // whether the drag is its own; decided as it begins
};

/// Told of items that are dragged over it.
struct UIDragDrop : engine::Component {
    std::function<void(const std::any&)> onDragEnter, onDragExit, onDragDrop;
    std::function<void()> onDragEnterLua, onDragExitLua, onDragDropLua;            ///< for scripts, behind those
    void pointerEnter(engine::Touch& touch) override { tell(touch, onDragEnter, onDragEnterLua); }
    void pointerExit(engine::Touch& touch) override { tell(touch, onDragExit, onDragExitLua); }
    void pointerDrop(engine::Touch& touch) override { tell(touch, onDragDrop, onDragDropLua); }
    void RemoveAllListeners() {
        onDragEnter = onDragExit = onDragDrop = nullptr;
        onDragEnterLua = onDragExitLua = onDragDropLua = nullptr;
    }
    FIELDS(UIDragDrop)

  private:
    static void tell(const engine::Touch& touch, const std::function<void(const std::any&)>& callback,
                     const std::function<void()>& ofScript);
};
