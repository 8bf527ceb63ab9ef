#pragma once
// What fingers and keys do to windows.
//
// A component takes part by overriding `pointerDown(Touch&)` and its like. The topmost graphic under the finger that takes
// touches is hit; the event goes to the nearest node at or above it that handles this kind, `enter` and `exit` to all.
//
//     finger goes down    enter, down, select, dragReady
//     25 pixels further   dragStart, drag; if another node was pressed than the one that drags, that one gets `up`
//     finger lifts        up, click if still on the pressed node, drop, dragEnd, exit
#include "core/event.h"
#include "engine/node.h"

namespace engine {

struct Camera;

/// The numbers are those that scripts use.
ENUM(PointerEvent, enter, exit, down, up, click, drag, drop, scroll, whileSelected, select, deselect, move, dragReady,
     dragStart, dragEnd, submit, cancel, count)

/// A finger on its way over the windows. Keys bring one too, without a place.
struct Touch {
    int finger = -1;
    vec2 at, start, delta;                                       ///< pixels from the lower left; delta: since the last frame
    Handle<Camera> camera;                                       ///< of the sheet that was hit; none for overlay sheets
    Handle<Node> over;                                           ///< the graphic's node under the finger now
    // A component may take a finger over by writing these.
    Handle<Node> pressed, dragged;                               ///< who got `down`, and who gets `drag`
    Handle<Node> touched;                                        ///< the graphic's node on which the finger went down
    bool dragging = false;
    bool isLate = false;                                         ///< went down before windows came back: it presses nothing, but may be taken over
    float wheel = 0;                                             ///< with `scroll`
    vec2 direction;                                              ///< with `move`
    float time = 0;                                              ///< when the finger went down, in unscaled seconds
};

/// Offers the pointer events of its node to others, as events. Those without a listener go on to the nodes above.
struct PointerHooks : Component {
    std::array<Event<Touch&>, static_cast<size_t>(PointerEvent::count)> events;
    Event<Touch&>& on(PointerEvent kind) { return events[static_cast<size_t>(kind)]; }
    bool handles(int kind) const override { return !events[static_cast<size_t>(kind)].empty(); }

    void pointerEnter(Touch& touch) override { on(PointerEvent::enter)(touch); }
    void pointerExit(Touch& touch) override { on(PointerEvent::exit)(touch); }
    void pointerDown(Touch& touch) override { on(PointerEvent::down)(touch); }
    void pointerUp(Touch& touch) override { on(PointerEvent::up)(touch); }
    void pointerClick(Touch& touch) override { on(PointerEvent::click)(touch); }
    void pointerDrag(Touch& touch) override { on(PointerEvent::drag)(touch); }
    void pointerDrop(Touch& touch) override { on(PointerEvent::drop)(touch); }
    void pointerScroll(Touch& touch) override { on(PointerEvent::scroll)(touch); }
    void pointerWhileSelected(Touch& touch) override { on(PointerEvent::whileSelected)(touch); }
    void pointerSelect(Touch& touch) override { on(PointerEvent::select)(touch); }
    void pointerDeselect(Touch& touch) override { on(PointerEvent::deselect)(touch); }
    void pointerMove(Touch& touch) override { on(PointerEvent::move)(touch); }
    void pointerDragReady(Touch& touch) override { on(PointerEvent::dragReady)(touch); }
    void pointerDragStart(Touch& touch) override { on(PointerEvent::dragStart)(touch); }
    void pointerDragEnd(Touch& touch) override { on(PointerEvent::dragEnd)(touch); }
    void pointerSubmit(Touch& touch) override { on(PointerEvent::submit)(touch); }
    void pointerCancel(Touch& touch) override { on(PointerEvent::cancel)(touch); }
};

/// Hands an event to the components of this very node. Whether any of them handles it.
bool pass(Touch&, PointerEvent, Handle<Node>);
/// The same, to the nearest node from here upward that handles it; gives that node. Who gets the start of a drag
/// this way gets the rest, too.
Handle<Node> passUp(Touch&, PointerEvent, Handle<Node>);

namespace ui {

inline bool enabled = true;                                      ///< off: nothing reaches windows; fingers that are down then press nothing later on
inline float dragDistance = 25;                                  ///< pixels before a finger drags
inline float movesPerSecond = 30;                                ///< of the selection, while a direction is held

Handle<Node> selected();
void select(Handle<Node>);                                       ///< none: nothing is selected
bool isTouched(Handle<Node>);                                    ///< a finger is on it or on what stands below it in the tree

/// For the frame loop.
void takeInput();
void clear();

}  // namespace ui
}  // namespace engine
