#include "core/clock.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/ui_pointer.h"
#include "match/touches/gestures.h"
#include "ui/widgets/gestures.h"
#include "ui/widgets/penalty_aim.h"
#include "ui/widgets/stick.h"
#include "ui/widgets/zone_button.h"
#include "ui/windows/control_layout.h"
#include "ui/windows/fight_window.h"

using namespace engine;

struct Thumbs : testing::Test {
    Engine engine{{.step = 0.02}};
    Handle<Node> sheet = newNode("sheet");
    Thumbs() {
        registerWidgets();
        sheet->add<Box>();
        sheet->add<Sheet>();
        engine.frame();
    }
    Handle<Box> box(const char* name, vec2 offset, vec2 size, Handle<Node> parent) {
        const Handle<Box> made = newNode(name, parent)->add<Box>();
        made->extra = size;
        made->offset = offset;
        return made;
    }
    /// What a real finger does, and time for whoever waits with his answer.
    void move(InputEvent::Kind kind, vec2 at) {
        input::inject({.kind = kind, .id = 1, .at = at});
        for (int i = 0; i < 10; ++i) engine.frame(), input::beginFrame(), ui::takeInput();
    }
    /// A finger at so many units from a box's middle.
    static Touch touch(Handle<Box> box, vec2 from, int finger = 0) {
        const vec3 at = box->node->toWorld({from.x, from.y, 0});
        return {.finger = finger, .at = {at.x, at.y}};
    }
};

TEST_F(Thumbs, AZoneButtonHoldsOneCommandAtATimeAndShortPressesReachTheMatch) {
    const Handle<Box> place = box("button", {}, {100, 100}, sheet);
    const Handle<UIZoneButton> button = place->node->add<UIZoneButton>();
    button->hasUp = button->needDragOutUp = true;
    std::string held;
    button->onHold = [&](UIZoneButton::Zone zone) { held += "-cud"[int(zone)]; };
    const auto press = [&](vec2 at) { Touch finger = touch(place, at); button->pointerDown(finger); };
    const auto slide = [&](vec2 at) { Touch finger = touch(place, at); button->pointerDrag(finger); };
    const auto lift = [&] { Touch finger = touch(place, {}); button->pointerUp(finger); };
    press({0, 60});                                    // above: only sliding gets there
    slide({0, 70});
    slide({0, 10});
    slide({0, 200});                                   // too far: it lets go
    for (int i = 0; i < 5; ++i) engine.frame();
    slide({0, 10});                                    // and does not come back
    press({});
    lift();
    EXPECT_EQ(held, "cuc-c");
    for (int i = 0; i < 5; ++i) engine.frame();
    EXPECT_EQ(held, "cuc-c-");
}

TEST_F(Thumbs, AButtonThatServesAnewForgetsTheFingerOnIt) {
    std::string told;
    const Handle<Box> place = box("button", {}, {100, 100}, sheet);
    const Handle<UIZoneButton> button = place->node->add<UIZoneButton>();
    button->onHold = [&](UIZoneButton::Zone) { told += "old "; };
    Touch finger = touch(place, {});
    button->pointerDown(finger);
    button->forget();
    button->node->setActive(false);
    button->onHold = [&](UIZoneButton::Zone) { told += "new "; };
    button->node->setActive(true);
    button->pointerDrag(finger), button->pointerUp(finger);
    for (int i = 0; i < 5; ++i) engine.frame();
    EXPECT_EQ(told, "old ");
    button->pointerDown(finger);
    EXPECT_EQ(told, "old new ");
    button->forget();                                  // or it reports a release when the test is over
}

/// The buttons change with the ball: who rests on "Press" has not asked for a pass.
TEST_F(Thumbs, AFingerPressesWhatItSlidesOntoAndNotWhatAppearsUnderIt) {
    std::string told;
    const auto button = [&](const char* name) {
        const Handle<Box> place = box(name, {}, {100, 100}, sheet);
        place->node->add<SpritePicture>();
        const Handle<UIZoneButton> made = place->node->add<UIZoneButton>();
        made->onHold = [&told, name](UIZoneButton::Zone zone) { told += (zone == UIZoneButton::Zone::None ? "-" : "+") + std::string(name); };
        return made;
    };
    const Handle<UIZoneButton> press = button("press"), pass = button("pass"), sprint = button("sprint");
    sprint->goesOn = true;
    const auto show = [&](Handle<UIZoneButton> one) { for (const auto& each : {press, pass, sprint}) each->node->setActive(each == one); };
    const auto after = [&](InputEvent::Kind kind, float up) {
        const vec3 at = press->node->position();
        move(kind, {at.x, at.y + up});
        return std::exchange(told, "");
    };
    show(press);
    EXPECT_EQ(after(InputEvent::fingerDown, 0), "+press");
    EXPECT_EQ(after(InputEvent::fingerMove, 200), "-press");
    EXPECT_EQ(after(InputEvent::fingerMove, 0), "+press") << "it slipped off, and comes back";
    show(pass);
    EXPECT_EQ(after(InputEvent::fingerMove, 3), "-press") << "no thumb lies quite still";
    show(sprint);
    EXPECT_EQ(after(InputEvent::fingerMove, 0), "+sprint") << "that goes on, as with keys";
    show(pass);
    EXPECT_EQ(after(InputEvent::fingerMove, 200), "-sprint");
    EXPECT_EQ(after(InputEvent::fingerMove, 0), "+pass") << "now it means it";
    EXPECT_EQ(after(InputEvent::fingerUp, 0), "-pass");
    input::reset();
}

/// The buttons of the next moment are those of the last one, and the finger may lie on the very one that is "Sprint" again.
TEST_F(Thumbs, WhoHoldsSprintGoesOnThoughItsButtonServesAnew) {
    const Handle<Box> pattern = box("button", {}, {100, 100}, sheet);
    pattern->node->add<SpritePicture>();
    pattern->node->add<UIZoneButton>();
    SkillBtnPool pool;
    pool.use(pattern->node);
    std::string told;
    for (const char* moment : {"attack", "defence", "attack"}) {
        pool.push();
        const Handle<UIZoneButton> sprint = pool.pop()->get<UIZoneButton>();
        sprint->goesOn = true;
        sprint->onHold = [&told, moment](UIZoneButton::Zone zone) { told += (zone == UIZoneButton::Zone::None ? "-" : "+") + std::string(moment); };
        sprint->node->setActive(true);
        const vec3 at = pattern->node->position();
        move(told.empty() ? InputEvent::fingerDown : InputEvent::fingerMove, {at.x, at.y});
    }
    move(InputEvent::fingerUp, {});
    EXPECT_EQ(told, "+attack+defence+attack-attack");
    input::reset();
}

TEST_F(Thumbs, AStickButtonAsksForAManOnlyWhenTheFingerLifts) {
    const Handle<Box> place = box("stick", {}, {400, 400}, sheet);
    const Handle<UIStickButton> stick = place->node->add<UIStickButton>();
    stick->TransFixed = box("base", {}, {100, 100}, place->node);
    stick->TransMoved = box("knob", {}, {50, 50}, place->node);
    stick->TransArea = box("area", {}, {10, 10}, place->node);
    stick->TransDragArea = box("travel", {}, {80, 80}, place->node);
    int asked = 0;
    bool isDown = false;
    stick->onValueChanged = [&](XVector2 way, bool pressed) { isDown = pressed, asked += !pressed && way != XVector2::zero; };
    Touch finger = touch(place, {50, 0});
    stick->pointerDown(finger);
    stick->node->setActive(false), stick->node->setActive(true);
    EXPECT_FALSE(isDown) << "a window has taken it away";
    EXPECT_EQ(asked, 0);
    stick->pointerDown(finger), stick->pointerUp(finger);
    EXPECT_EQ(asked, 1);
}

TEST_F(Thumbs, TheStickLiesUnderTheFingerAndOnlyThatFingerMovesIt) {
    const Handle<Box> place = box("stick", {}, {400, 400}, sheet);
    const Handle<VirtualJoystick_Moved> stick = place->node->add<VirtualJoystick_Moved>();
    stick->TransFixed = box("base", {}, {100, 100}, place->node);
    stick->TransMoved = box("knob", {}, {50, 50}, place->node);
    stick->TransArea = box("area", {}, {200, 200}, place->node);
    stick->TransDragArea = box("travel", {}, {80, 80}, place->node);
    vec2 direction{9, 9};
    const Connection moves = stick->On_JoystickMove.add([&](vec2 now) { direction = now; });
    const Connection ends = stick->On_JoystickMoveEnd.add([&] { direction = {7, 7}; });
    Touch first = touch(place, {50, 50}), second = touch(place, {0, 0}, 1);
    stick->pointerDown(first);
    EXPECT_EQ(direction, vec2());
    first = touch(place, {50, 90});
    stick->pointerDrag(first);
    stick->pointerDown(second);
    stick->pointerUp(second);
    EXPECT_EQ(direction, vec2(0, 1));
    stick->pointerUp(first);
    EXPECT_EQ(direction, vec2(7, 7));
    first = touch(place, {190, 0});                    // outside the area: the base lies at its edge
    stick->pointerDown(first);
    EXPECT_EQ(direction, vec2(1, 0));
}

TEST_F(Thumbs, GoOnSteeringAfterACutButPressNothing) {
    const Handle<Box> place = box("stick", {-200, 0}, {300, 300}, sheet), button = box("button", {200, 0}, {100, 100}, sheet);
    const Handle<VirtualJoystick_Moved> stick = place->node->add<VirtualJoystick_Moved>();
    place->node->add<TouchArea>(), button->node->add<TouchArea>();
    stick->TransFixed = box("base", {}, {100, 100}, place->node);
    stick->TransMoved = box("knob", {}, {50, 50}, place->node);
    stick->TransArea = box("area", {}, {200, 200}, place->node);
    stick->TransDragArea = box("travel", {}, {80, 80}, place->node);
    vec2 direction;
    int clicks = 0;
    const Connection moves = stick->On_JoystickMove.add([&](vec2 now) { direction = now; }),
                     ends = stick->On_JoystickMoveEnd.add([&] { direction = {}; }),
                     presses = button->node->add<PushButton>()->clicked.add([&] { ++clicks; });
    const Handle<UIZoneButton> kick = button->node->add<UIZoneButton>();
    const auto fingers = [](InputEvent::Kind kind, vec2 thumb, vec2 other) {
        input::inject({.kind = kind, .id = 1, .at = thumb}), input::inject({.kind = kind, .id = 2, .at = other});
        input::beginFrame();
        ui::takeInput();
    };
    const vec2 from = touch(place, {}).at, to = touch(place, {0, 70}).at, other = touch(button, {}).at;
    fingers(InputEvent::fingerDown, from, other);
    fingers(InputEvent::fingerMove, to, other);
    EXPECT_EQ(direction, vec2(0, 1));
    ui::enabled = false;
    stick->release(), kick->letGo();
    fingers(InputEvent::fingerMove, to, other);
    EXPECT_EQ(direction, vec2());
    for (int i = 0; i < 3; ++i) engine.frame();
    ui::enabled = true;
    fingers(InputEvent::fingerMove, to, other);
    EXPECT_EQ(direction, vec2(0, 1));
    EXPECT_EQ(kick->zone(), UIZoneButton::Zone::None);
    fingers(InputEvent::fingerUp, to, other);
    EXPECT_EQ(direction, vec2());
    EXPECT_EQ(clicks, 0);
    // He keeps it there while the stick is hidden, or puts it back before it comes.
    for (const bool early : {false, true}) {
        const auto down = [&] { fingers(InputEvent::fingerDown, from, other), fingers(InputEvent::fingerMove, to, other); };
        if (!early) down();
        place->node->setActive(false);
        early ? down() : fingers(InputEvent::fingerMove, to, other);
        EXPECT_EQ(direction, vec2());
        place->node->setActive(true);
        fingers(InputEvent::fingerMove, to, other);
        EXPECT_EQ(direction, vec2(0, 1)) << early;
        fingers(InputEvent::fingerUp, to, other);
    }
    input::reset();
}

TEST_F(Thumbs, APenaltyIsAimedWithASwipeFromTheBallWhoseSpeedIsItsForce) {
    const Handle<Box> place = box("aim", {}, {600, 600}, sheet);
    const Handle<PenaltyAttackControl> control = place->node->add<PenaltyAttackControl>();
    control->shootAreaTrans = box("goal", {0, 100}, {400, 100}, place->node);
    control->ballAreaTrans = box("ball", {0, -200}, {50, 50}, place->node);
    XVector2 point;
    XNumber energy;
    control->onAttack = [&](XVector2 at, XNumber force) { point = at, energy = force; };
    const auto swipe = [&](vec2 from, vec2 to, double seconds) {
        control->switchedOn();
        Touch down = touch(place, from), up = touch(place, to), thumb = touch(place, {-290, 290}, 7);       // the other hand's
        control->pointerDown(down);
        frameClock.now += seconds;
        control->pointerDrag(up);
        control->pointerDrag(thumb);
        control->pointerUp(thumb);
        control->pointerUp(up);
    };
    const float centimetre = screen().dpi / 2.54f;
    swipe({0, -200}, {100, 100}, length(vec2{100, 300}) / centimetre / 30);        // 30 cm a second
    EXPECT_EQ(point, XVector2(0.75_x, 0.5_x));
    EXPECT_NEAR(float(energy), 0.34, 0.01);
    swipe({0, -200}, {500, 300}, 0.001);               // beyond the post and the bar
    EXPECT_EQ(point, XVector2(1, 1));
    EXPECT_EQ(energy, 1);
    swipe({0, -80}, {0, 100}, 0.1);                    // not from the ball
    EXPECT_EQ(energy, 0);
}

TEST(FightWindow, TheClockStopsAtItsLastDigits) {
    struct { XNumber seconds; const char* text; } const cases[] = {{61.9_x, "01:01"}, {5999, "99:59"}, {6000, "99:59"}, {0, "00:00"}};
    for (const auto& each : cases) EXPECT_EQ(FightWindow::clockText(each.seconds), each.text);
}

TEST(Gestures, AreToldAsDirectionsAndKnownByTheirShape) {
    const GesturePath rightThenDown{{0, 0}, {20, 0}, {60, 1}, {100, 0}, {100, -30}, {101, -80}};
    EXPECT_EQ(XGesture::calculate(rightThenDown, 0), "24");
    EXPECT_EQ(XGesture::calculate(rightThenDown, 2), "02");            // as a side sees it that attacks to the right
    const GesturePath hisStick{{32767 / 32768.f, 0}, {0.1f, 0}, {0, -32767 / 32768.f}, {0.1f, -0.2f}, {-0.94f, 0.1f}};
    EXPECT_EQ(XGesture_Joystick().calculate(hisStick), "246") << "no gamepad gets quite to the end on all sides";
    struct { const char *pattern, *code; bool isLoop; int score; } const cases[] = {
        {"024", "024", false, 100}, {"024", "02", false, 56}, {"024", "042", false, 67}, {"012", "0120", true, 100}, {"012", "201", true, 100},
        {"24", "", false, 50}};
    for (const auto& [pattern, code, isLoop, score] : cases)
        EXPECT_EQ(GestureDataModule::cal_score(pattern, code, isLoop), score) << pattern << " drawn as " << code;
}
