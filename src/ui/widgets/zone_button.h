#pragma once
// A button with up to three commands: in its middle, and in a zone of its own size above and below. The finger presses it
// and slides to the zone that it wants; each change is told, and only one zone is held at a time.
#include "engine/ui_controls.h"

struct UIZoneButton : engine::Component {
    enum class Zone { None, Center, Up, Down };

    bool hasUp = false, hasDown = false;
    bool needDragOutUp = false, needDragOutDown = false;       ///< reached only by sliding out of the middle
    int DELAYFRAMECOUNT = 0;                                   ///< fixed steps for which it stays held after the finger has left
    float shortest = 0.05f;                                    ///< seconds that a press lasts at least: a match must see it
    engine::Handle<engine::Graphic> markUp, markDown;          ///< seen while their zone is held
    std::function<void(Zone)> onHold;

    Zone zone() const { return now; }
    void pointerDown(engine::Touch&) override;
    void pointerEnter(engine::Touch&) override;                ///< a finger that slides onto it presses it
    void pointerDrag(engine::Touch&) override;
    void pointerUp(engine::Touch&) override { release(); }
    void pointerDragReady(engine::Touch&) override {}
    void fixedStep() override;
    void created() override { display(); }
    void switchedOff() override { letGo(); }
    void letGo();                                              ///< at once
    FIELDS(UIZoneButton, hasUp, hasDown, needDragOutUp, needDragOutDown, DELAYFRAMECOUNT, shortest, markUp, markDown)

  private:
    void follow(const engine::Touch&, bool isDrag);
    void release();
    void setZone(Zone);
    void display();
    Zone now = Zone::None;
    bool isDown = false;
    double heldSince = 0;
    int stepsLeft = -1;                                        // until a release is told
};
