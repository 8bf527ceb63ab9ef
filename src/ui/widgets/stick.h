#pragma once
// The stick under the left thumb. Its base appears where the finger goes down, and the knob follows the finger.
#include "engine/ui_controls.h"

struct VirtualJoystick_Moved : engine::Component {
    engine::Handle<engine::Box> TransFixed, TransMoved;        ///< the base and the knob
    engine::Handle<engine::Box> TransArea;                     ///< where the base may lie
    engine::Handle<engine::Box> TransDragArea;                 ///< as far as it is high, the knob travels
    engine::Handle<engine::Box> TransArrow;                    ///< shows the direction
    bool stopMove = false;                                     ///< the base stays in the middle of its area

    /// With a direction of length 1, or none while the finger is near the middle.
    Event<vec2> On_JoystickMove;
    Event<> On_JoystickMoveEnd;

    void pointerDown(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch& touch) override { if (touch.finger == finger) release(); }
    void pointerDragReady(engine::Touch&) override {}
    void created() override { showOrHide(false); }
    void switchedOff() override { release(); }
    void release();
    FIELDS(VirtualJoystick_Moved, TransFixed, TransMoved, TransArea, TransDragArea, TransArrow, stopMove)

  private:
    void measure();
    void showOrHide(bool show);
    void move(vec2 at);
    vec2 low, high, rest, base;                                // of the area; and where the base lies
    float reach = 0;
    bool isMeasured = false;
    std::optional<int> finger;                                 // that owns the stick
    int lastArea = 1;
    vec2 lastDir;
};
void registerWidgets();
