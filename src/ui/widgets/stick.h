#pragma once
// Sticks for thumbs. They show how far the finger is from their base, and tell it.
#include "engine/ui_controls.h"
#include "math/vectors.h"

struct IVirtualJoystick : engine::Component {
    engine::Handle<engine::Box> TransFixed, TransMoved;        ///< the base and the knob
    Colour ColorHide{1, 1, 1, 0.5f}, ColorShow = Colour::white();      ///< at rest and in use
    Event<vec2> On_JoystickMove;
    Event<> On_JoystickMoveEnd;

    void pointerDragReady(engine::Touch&) override {}
    void created() override { showOrHide(false); }
    virtual void showOrHide(bool show);
    FIELDS(IVirtualJoystick, TransFixed, TransMoved, ColorHide, ColorShow)
};

/// The stick under the left thumb. Its base appears where the finger goes down, and the knob follows the finger. It tells a
/// direction of length 1, or none while the finger is near the middle.
struct VirtualJoystick_Moved : IVirtualJoystick {
    engine::Handle<engine::Box> TransArea;                     ///< where the base may lie
    engine::Handle<engine::Box> TransDragArea;                 ///< as far as it is high, the knob travels
    engine::Handle<engine::Box> TransArrow;                    ///< shows the direction
    bool stopMove = false;                                     ///< the base stays in the middle of its area

    void pointerDown(engine::Touch&) override;
    void pointerEnter(engine::Touch&) override;                ///< a thumb that has waited for the stick goes on
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch& touch) override { if (touch.finger == finger && letGo()) tellEnd(); }
    void switchedOn() override;
    void switchedOff() override { release(); }
    void showOrHide(bool show) override;
    virtual void release() { if (letGo()) tellEnd(); }         ///< the finger did not lift: a window takes the stick away
    FIELDS_WITH_BASE(VirtualJoystick_Moved, IVirtualJoystick, TransArea, TransDragArea, TransArrow, stopMove)

  protected:
    virtual void tell(vec2 direction) { On_JoystickMove(direction); }
    virtual void tellEnd() { On_JoystickMoveEnd(); }
    bool letGo();                                              ///< false when nobody held it
    std::optional<int> finger;                                 // that owns the stick

  private:
    void measure();
    void move(vec2 at);
    vec2 low, high, rest, base;                                // of the area; and where the base lies
    float reach = 0;
    bool isMeasured = false;
    int shownFrame = -2;
    int lastArea = 1;
    vec2 lastDir;
};

/// A stick in place of one of a match's buttons.
struct UIStickButton final : VirtualJoystick_Moved {
    std::function<void(XVector2 direction, bool pressed)> onValueChanged;
    void pointerDown(engine::Touch&) override;
    void pointerEnter(engine::Touch&) override {}              ///< another man has to be asked for anew
    void release() override { if (letGo() && onValueChanged) onValueChanged({}, false); }      ///< only who lifts his finger has chosen
    void forget() { onValueChanged = nullptr, letGo(); }       ///< finger and listener: it serves anew

  protected:
    void tell(vec2 direction) override;
    void tellEnd() override { if (onValueChanged) onValueChanged(inputDir, false); }

  private:
    XVector2 inputDir;
};

/// Its base stays where it is, and it tells how far the knob has been pulled.
struct VirtualJoystick_Fixed final : IVirtualJoystick {
    float MaxDistance = 30;                                    ///< units
    void pointerDown(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch&) override;
    FIELDS_WITH_BASE(VirtualJoystick_Fixed, IVirtualJoystick, MaxDistance)
};

void registerWidgets();
