// Who hears what when fingers touch windows.
#include <gtest/gtest.h>

#include <sstream>

#include "engine/engine.h"
#include "engine/input.h"
#include "engine/ui_controls.h"

using namespace engine;

namespace {

// Touch areas on a sheet that write down what they hear. A test injects finger events, lets the
// interface take them in and compares the list from told().
struct Touching : testing::Test {
    Engine engine{{.step = 0.02}};
    Handle<Node> sheet = newNode("sheet");
    std::vector<std::string> heard;

    Touching() {
        sheet->add<Box>();
        sheet->add<Sheet>();
    }
    /// Tells of the events of these kinds.
    Handle<Node> area(const char* name, Handle<Node> parent, vec2 at, vec2 size, const std::string& kinds) {
        const Handle<Node> node = newNode(name, parent);
        const Handle<Box> box = node->add<Box>();
        // Anchors and pivot in the lower left corner make `at` the distance from the parent's
        // lower left corner, so nested areas add up: the caption at {10, 10} in a button at {100,
        // 100} begins at 110.
        box->anchorLow = box->anchorHigh = box->pivot = vec2{0, 0};
        box->offset = at, box->extra = size;
        node->add<TouchArea>();
        const Handle<PointerHooks> hooks = node->add<PointerHooks>();
        // Each word must be the name of a PointerEvent, as its value is used without a check.
        std::istringstream words(kinds);
        for (std::string kind; words >> kind;)
            hooks->on(*valueOf<PointerEvent>(kind)).set([this, name = std::string(name), kind](Touch&) { heard.push_back(name + " " + kind); });
        return node;
    }
    /// Headless frames take no input.
    void finger(InputEvent::Kind kind, vec2 at, int id = 1) {
        // The order matters: beginFrame hands over what was injected, and takeInput then sends it
        // to the areas.
        input::inject({.kind = kind, .id = id, .at = at});
        input::beginFrame();
        ui::takeInput();
    }
    std::string told() {
        // The list is emptied as it is read, so each call tells of what happened since the one
        // before.
        std::string all;
        for (const std::string& line : std::exchange(heard, {})) all += (all.empty() ? "" : ", ") + line;
        return all;
    }
};

}  // namespace

TEST_F(Touching, EventsComeInTheirOrderToTheNearestWhoHandlesThem) {
    const Handle<Node> list = area("list", sheet, {0, 0}, {400, 400}, "enter exit dragReady dragStart drag dragEnd scroll");
    const Handle<Node> button = area("button", list, {100, 100}, {100, 100}, "enter exit down up click select deselect");
    // The caption lies on top but handles nothing, so its events climb to the button, and the
    // button leaves dragging to the list. The finger still counts as touching the caption.
    const Handle<Node> caption = area("caption", button, {10, 10}, {80, 80}, "");
    area("goal", sheet, {500, 0}, {100, 400}, "drop enter exit");

    finger(InputEvent::fingerDown, {150, 150});
    // Entering goes from the outer area to the inner one, leaving goes the other way round.
    EXPECT_EQ(told(), "list enter, button enter, button down, button select, list dragReady");
    EXPECT_TRUE(ui::isTouched(caption));
    // 10 pixels are too few for a drag, so lifting the finger still clicks.
    finger(InputEvent::fingerMove, {160, 150});
    finger(InputEvent::fingerUp, {160, 150});
    EXPECT_EQ(told(), "button up, button click, button exit, list exit");

    // Further than 25 pixels the list takes over, and the button lets go without a click.
    finger(InputEvent::fingerDown, {150, 150});
    told();
    finger(InputEvent::fingerMove, {150, 180});
    EXPECT_EQ(told(), "list dragStart, button up, list drag");
    // The list keeps the drag although the finger is now outside it, while enter and exit follow
    // what lies under the finger.
    finger(InputEvent::fingerMove, {550, 180});
    EXPECT_EQ(told(), "button exit, list exit, goal enter, list drag");
    finger(InputEvent::fingerUp, {550, 180});
    // The goal hears of the drop before the drag ends, so it can still use what the drag holds.
    EXPECT_EQ(told(), "goal drop, list dragEnd, goal exit");

    finger(InputEvent::fingerDown, {450, 10});                 // beside everything: nothing stays selected
    EXPECT_EQ(told(), "button deselect");
}

TEST_F(Touching, ASwipeThatIsFasterThanAPictureBeginsWhereTheFingerCameDown) {
    area("ball", sheet, {0, 0}, {100, 100}, "down up dragStart drag dragEnd");
    // Down, move and up all arrive before a single frame.
    input::inject({.kind = InputEvent::fingerDown, .id = 1, .at = {50, 50}});
    input::inject({.kind = InputEvent::fingerMove, .id = 1, .at = {300, 300}});
    finger(InputEvent::fingerUp, {300, 300});
    EXPECT_EQ(told(), "ball down");
    // Nothing new was injected: the move and the lift had been held back after the press. The ball
    // hears of them although the finger is by now far outside, at 300 against an edge at 100.
    input::beginFrame();
    ui::takeInput();
    EXPECT_EQ(told(), "ball dragStart, ball drag, ball up, ball dragEnd");
}

TEST_F(Touching, AComponentMayTakeOverAFinger) {
    area("first", sheet, {0, 0}, {100, 100}, "down up drag dragEnd");
    const Handle<Node> second = area("second", sheet, {100, 0}, {100, 100}, "up drag dragEnd");
    second->get<PointerHooks>()->on(PointerEvent::enter).set([&](Touch& touch) {
        // The first area must hear its up before `pressed` is overwritten, since afterwards the
        // touch no longer knows it.
        pass(touch, PointerEvent::up, touch.pressed);
        // The finger moves just 20 pixels here, too few to begin a drag by itself. With `dragged`
        // set too, the drags go to the second area, and the first hears none although it listens
        // for them.
        touch.dragging = true;
        touch.pressed = touch.dragged = second;
    });
    finger(InputEvent::fingerDown, {90, 50});
    finger(InputEvent::fingerMove, {110, 50});
    finger(InputEvent::fingerMove, {120, 50});
    finger(InputEvent::fingerUp, {120, 50});
    EXPECT_EQ(told(), "first down, first up, second drag, second drag, second up, second dragEnd");
}

TEST_F(Touching, WhatEndsOrHidesDuringItsOwnEventHearsNoMore) {
    const Handle<Node> closing = area("closing", sheet, {0, 0}, {100, 100}, "up click exit");
    // The node is gone while its own down is still being told, so the lift that follows must find
    // nobody to send up, click or exit to.
    closing->get<PointerHooks>()->on(PointerEvent::down).set([&](Touch&) { destroyNow(closing); });
    finger(InputEvent::fingerDown, {50, 50});
    finger(InputEvent::fingerUp, {50, 50});
    EXPECT_EQ(told(), "");

    area("behind", sheet, {0, 0}, {100, 100}, "click");
    const Handle<Node> front = area("front", sheet, {0, 0}, {100, 100}, "click");
    // Only the depth changes, so the front area would still cover the other one if depth did not
    // count.
    front->setLocalPosition({front->localPosition().x, front->localPosition().y, 1500});       // parked out of sight
    finger(InputEvent::fingerDown, {50, 50});
    finger(InputEvent::fingerUp, {50, 50});
    EXPECT_EQ(told(), "behind click");
}

TEST_F(Touching, KeysMoveTheSelectionAndPressIt) {
    std::vector<Handle<PushButton>> buttons;
    int clicks = 0;
    // The last button stands slightly off the row and column of the others, so the search for a
    // neighbour must not demand an exact line.
    for (const vec2 at : {vec2{0, 0}, vec2{200, 0}, vec2{0, 200}, vec2{220, 210}}) {
        buttons.push_back(area("button", sheet, at, {100, 100}, "")->add<PushButton>());
        buttons.back()->clicked.set([&] { ++clicks; });
    }
    buttons[1]->usable = false;
    ui::select(buttons[0]->node);
    // Press and release go into separate frames.
    const auto key = [&](const char* name) {
        finger(InputEvent::fingerMove, {});
        input::inject({.kind = InputEvent::keyDown, .text = name});
        input::beginFrame();
        ui::takeInput();
        input::inject({.kind = InputEvent::keyUp, .text = name});
        input::beginFrame();
        ui::takeInput();
    };
    key("Up");
    EXPECT_EQ(ui::selected(), buttons[2]->node);
    key("Right");
    EXPECT_EQ(ui::selected(), buttons[3]->node);
    key("Return");
    EXPECT_EQ(clicks, 1);
    key("Right");
    EXPECT_EQ(ui::selected(), buttons[3]->node);               // there is nothing further
}
