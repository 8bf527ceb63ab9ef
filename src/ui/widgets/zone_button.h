#pragma once
// A button with up to three commands: in its middle, and in a zone of its own size above and below. The finger presses it
// and slides to the zone that it wants; each change is told, and only one zone is held at a time.
//
// The kinds below differ in their zones, in whether a finger may slide onto them, and in how long they stay held.
#include "engine/animation.h"
#include "engine/ui_controls.h"

struct UIZoneButton : engine::Component {
    enum class Zone { None, Center, Up, Down };

    bool hasUp = false, hasDown = false;
    bool needDragOutUp = false, needDragOutDown = false;       ///< reached only by sliding out of the middle
    int DELAYFRAMECOUNT = 0;                                   ///< fixed steps for which it stays held after the finger has left
    float shortest = 0.05f;                                    ///< seconds that a press lasts at least: a match must see it
    bool takesOver = true;                                     ///< a finger that slides onto it presses it
    bool goesOn = false;                                       ///< also takes a finger that lay there before it appeared, or before windows came back
    engine::Handle<engine::ClipPlayer> effectAnim;             ///< plays while it is held
    engine::Handle<engine::Graphic> markUp, markDown;          ///< seen while their zone is held
    std::function<void(Zone)> onHold;

    Zone zone() const { return now; }
    void pointerDown(engine::Touch&) override;
    void pointerEnter(engine::Touch&) override;
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch&) override { release(); }
    void pointerDragReady(engine::Touch&) override {}
    void fixedStep() override;
    void created() override { display(); }
    void switchedOn() override;                                ///< a window that sorts itself anew doesn't shake the finger off
    void switchedOff() override;
    void letGo();                                              ///< at once
    void forget();                                             ///< finger and listener, who hears nothing more: it serves anew
    FIELDS(UIZoneButton, hasUp, hasDown, needDragOutUp, needDragOutDown, DELAYFRAMECOUNT, shortest, takesOver, effectAnim, markUp, markDown)

  private:
    void follow(const engine::Touch&, bool isDrag);
    void release();
    void setZone(Zone);
    void display();
    void playEffect(bool isHeld) const;
    Zone now = Zone::None;
    bool isDown = false;
    double heldSince = 0;
    int stepsLeft = -1;                                        // until a release is told
    int disableFrame = -1;                                     // in which it was switched off under a finger
    int shownFrame = -1;
    engine::Touch lastData;
};

// ---- pressed here, and held as long as the finger is in a zone ----

struct UIDragButton_FixedHold : UIZoneButton { UIDragButton_FixedHold() { hasUp = true, takesOver = false; } };
struct UIDragButton_FixedHold2 : UIZoneButton { UIDragButton_FixedHold2() { hasDown = true, takesOver = false; } };
struct UIDragButton_UpDown : UIZoneButton { UIDragButton_UpDown() { hasUp = hasDown = true, takesOver = false, shortest = 0; } };

// ---- held a little longer than that ----

struct UIHoldUpDownButton : UIZoneButton { UIHoldUpDownButton() { hasUp = hasDown = true, shortest = 0, DELAYFRAMECOUNT = 10; } };
struct UIHoldUpButton : UIZoneButton { UIHoldUpButton() { hasUp = true, shortest = 0, DELAYFRAMECOUNT = 10; } };
struct UIHoldDownButton : UIZoneButton { UIHoldDownButton() { hasDown = true, shortest = 0, DELAYFRAMECOUNT = 10; } };

// ---- buttons that follow the finger a little way ----

/// Its mode is the direction in which it has been pulled, if that is far enough.
struct UIDragButton4_Hold : engine::Component {
    ENUM_INSIDE(ModeType, Center, Up, Down, Left, Right)
    float MaxDistance = 15;                                    ///< units that it can be pulled
    engine::Asset<engine::Sprite> Sprite_Center, Sprite_Up, Sprite_Down, Sprite_Left, Sprite_Right;
    std::function<void(ModeType, bool pressed)> onClick;       ///< with every move of the finger

    void pointerDown(engine::Touch&) override;
    void pointerDrag(engine::Touch& touch) override { pull(touch); }
    void pointerUp(engine::Touch&) override;
    void pointerDragReady(engine::Touch&) override {}
    void created() override { rest = node->localPosition(); }
    void switchedOff() override { putBack(); }
    FIELDS(UIDragButton4_Hold, MaxDistance, Sprite_Center, Sprite_Up, Sprite_Down, Sprite_Left, Sprite_Right)

  protected:
    virtual void tell(bool pressed) { if (onClick) onClick(mode, pressed); }
    virtual ModeType modeOf(vec2 offset) const;                ///< of one that is far enough
    ModeType mode = ModeType::Center;

  private:
    void pull(const engine::Touch&);
    void putBack();
    void show(ModeType) const;
    std::optional<vec2> place(const engine::Touch&) const;
    vec2 start;                                                // of the finger, in the parent's space
    vec3 rest;
};
/// Tells where it was when the finger lifts.
struct UIDragButton4 : UIDragButton4_Hold {
    std::function<void()> onClick_Center, onClick_Up, onClick_Down, onClick_Left, onClick_Right;
  protected:
    void tell(bool pressed) override;
};
/// Near or far: `Center`, or else `Up`.
struct UIDragButton : UIDragButton4_Hold {
    std::function<void()> onClick, onDragClick;
  protected:
    void tell(bool pressed) override { if (const auto& told = mode == ModeType::Center ? onClick : onDragClick; !pressed && told) told(); }
    ModeType modeOf(vec2) const override { return ModeType::Up; }
};

void registerZoneButtons();
