#pragma once
// A view onto a larger content, moved by fingers.
#include "engine/ui_controls.h"

namespace engine {

ENUM(Ends, elastic, hard, open)                                  // at the content's edges: pulls back, stops, or goes on

struct ScrollView : Component {
    Handle<Box> content, window;                                 ///< what moves; where it shows (none: the view's own box)
    bool horizontal = true, vertical = true;
    Ends ends = Ends::elastic;
    float elasticity = 0.1f;                                     ///< seconds until it is back, about
    bool inertia = true;
    float slowing = 0.135f;                                      ///< the share of its speed that is left after a second
    float wheelStep = 30;                                        ///< units for each notch
    Handle<ScrollBar> barAcross, barUp;
    vec2 velocity;                                               ///< units a second
    /// Once a frame, whatever moved the content, code included.
    Event<vec2> changed;

    /// 0..1, and beyond while it is pulled over its ends: left is 0, top is 1. Content that fits reads 0 across and 1 upward.
    vec2 at() const;
    void setAt(vec2);
    void stop() { velocity = {}; }

    void pointerDragReady(Touch&) override;
    void pointerDragStart(Touch&) override;
    void pointerDrag(Touch&) override;
    void pointerDragEnd(Touch&) override { isDragged = false; }
    void pointerScroll(Touch&) override;
    void switchedOn() override;
    void switchedOff() override;
    FIELDS(ScrollView, content, window, horizontal, vertical, ends, elasticity, inertia, slowing, wheelStep, barAcross, barUp)

    /// For the frame loop: glides on, then reports.
    static void advanceAll(float delta);

  private:
    /// The content's lower left corner in the window, its size there, and the window's.
    struct Placed {
        vec2 corner, size, window;
        bool operator==(const Placed&) const = default;
    };
    const Box& frame() const { return window ? *window : *node->box(); }
    Placed placed() const;
    void moveBy(vec2 step);
    void advance(float delta);
    void showBars();
    bool isDragged = false;
    vec2 fingerStart, cornerStart, lastCorner;
    Placed reported;
    std::vector<Connection> listening;
};

}  // namespace engine
