// A whole window as a player meets it: it opens with its animation, a finger scrolls its list and presses its buttons.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/animation.h"
#include "engine/backends/backends.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/ui_scroll.h"

using namespace engine;

namespace {

// Each test gets its own engine and a freshly loaded window. The members are built before the
// constructor's body runs, so the engine is there when the scene is loaded.
struct SampleWindow : testing::Test {
    SampleWindow() {
        loadScene("windows");
        window = findNode("Squad");
    }
    // The comma sets the source of the assets before the backends are opened and the engine is
    // built.
    Engine game{{.mode = Mode::offscreen}, (readAssetsFrom("data"), openOffscreen())};
    Handle<Node> window;

    Handle<Node> part(const char* path) const { return window->child("panel")->child(path); }
    void frames(int count) { while (count-- > 0) game.frame(); }
    // Corners 0 and 2 lie opposite each other, so half their sum is the centre. It is the place at
    // this moment: ask again after the node has moved.
    static vec2 middle(Handle<Node> node) {
        const auto corners = node->box()->corners();
        return ((corners[0] + corners[2]) / 2).xy();
    }
    // Each event gets a frame of its own, so that down, move and up are never handled together.
    void finger(InputEvent::Kind kind, vec2 at) {
        input::inject({.kind = kind, .id = 1, .at = at});
        game.frame();
    }
    void tap(vec2 at) {
        finger(InputEvent::fingerDown, at);
        finger(InputEvent::fingerUp, at);
    }
    // Leaves the finger down, so that a test can look at the list while it is held; the caller has
    // to lift it. Each step is measured from the start, so the last one lands exactly on from +
    // way.
    void drag(vec2 from, vec2 way, int steps) {
        finger(InputEvent::fingerDown, from);
        for (int i = 1; i <= steps; ++i) finger(InputEvent::fingerMove, from + way * (static_cast<float>(i) / static_cast<float>(steps)));
    }
    /// For people: SHOW_PICTURES=folder.
    void show(const char* name) const {
        if (const char* folder = std::getenv("SHOW_PICTURES"))
            std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << encodePng(const_cast<Engine&>(game).picture());
    }
};

}  // namespace

TEST_F(SampleWindow, OpensWithItsAnimationAndCostsFewDrawCalls) {
    frames(1);
    // The horizontal scale of the title, taken while the window still grows. It serves as the
    // measure for the open window below.
    const float small = part("title")->matrix().x.x;
    EXPECT_TRUE(window->get<ClipPlayer>()->playing());
    show("opening");
    frames(30);
    EXPECT_FALSE(window->get<ClipPlayer>()->playing());
    EXPECT_GT(part("title")->matrix().x.x, small * 1.2f);
    EXPECT_LE(game.counts().calls, 8);
    show("open");
}

TEST_F(SampleWindow, AFingerScrollsTheListAndPressesItsButtons) {
    // The opening animation must be over, because taps are aimed at the places of nodes, and these
    // would still move.
    frames(40);
    const Handle<ScrollView> list = part("list")->get<ScrollView>();
    const Handle<Node> row = list->content->node->child("row 3");
    // Clicks of every button in the window are written down by name, so a press that reaches the
    // wrong one shows as well.
    std::vector<std::string> clicks;
    std::vector<Connection> listening;
    for (const Handle<PushButton>& button : window->all<PushButton>(Inactive::see))
        listening.push_back(button->clicked.add([&clicks, name = button->node->name] { clicks.push_back(name); }));

    tap(middle(row));
    EXPECT_EQ(clicks, std::vector<std::string>{"row 3"});
    // The list starts at 1, and the value falls as a finger pushes the content up. A tap must not
    // move it.
    EXPECT_NEAR(list->at().y, 1, 1e-4f);

    // The list goes with the finger, and the button under it lets go without a click.
    const vec2 start = middle(row);
    // Steps of 15 pixels: the first stays below the 25 that start a drag, the second reaches 30.
    // These 30 are not made up for, so the row moves 120.
    drag(start, {0, 150}, 10);
    EXPECT_NEAR(middle(row).y, start.y + 150 - 30, 1);         // it begins to drag after 25 pixels, at the second step
    finger(InputEvent::fingerUp, start + vec2{0, 150});
    EXPECT_EQ(clicks.size(), 1u);
    const float lifted = list->at().y;
    frames(10);
    EXPECT_LT(list->at().y, lifted);                           // it glides on
    // The list is still gliding here. This touch stops it, and the count of clicks stays at one.
    tap(start);
    EXPECT_EQ(clicks.size(), 1u) << "who stops it wants none of its buttons";
    show("scrolled");
    drag(start, {0, -500}, 10);
    EXPECT_GT(list->at().y, 1);                                // pulled over its end
    show("pulled");
    finger(InputEvent::fingerUp, start - vec2{0, 500});
    frames(120);
    EXPECT_NEAR(list->at().y, 1, 1e-4f);                       // and back

    // A row that the mask hides takes no touch, though it lies there.
    clicks.clear();
    // Its box still has a place outside the visible part of the list, and the tap is aimed there.
    tap(middle(list->content->node->child("row 12")));
    EXPECT_TRUE(clicks.empty());
    tap(middle(part("play")));
    tap(middle(part("close")));
    // Comparing the whole list also shows that row 12 sent no late click.
    EXPECT_EQ(clicks, (std::vector<std::string>{"play", "close"}));
}

TEST_F(SampleWindow, ControlsFollowTheFingerAndTheKeys) {
    frames(40);
    const Handle<Slider> slider = part("pressing")->get<Slider>();
    const vec2 knob = middle(slider->handle->node);
    // The finger goes far beyond the end of the slider, and the value must stop at exactly 0.
    drag(knob, {-600, 0}, 4);
    EXPECT_EQ(slider->get(), 0);
    // The finger lifts where the knob was before. The tap that follows sets the value from its own
    // place: the middle gives 0.5.
    finger(InputEvent::fingerUp, knob);
    tap(middle(part("pressing")));
    EXPECT_NEAR(slider->get(), 0.5f, 0.01f);

    const Handle<Switch> offside = part("offside")->get<Switch>();
    tap(middle(part("offside")));
    EXPECT_FALSE(offside->isOn());

    const Handle<TextField> field = part("name")->get<TextField>();
    std::vector<std::string> ended;
    const Connection listening = field->ended.add([&](const std::string& text) { ended.push_back(text); });
    tap(middle(part("name")));
    ASSERT_TRUE(field->isFocused());
    input::inject({.kind = InputEvent::typed, .text = "Süd <b>1"});
    frames(1);
    // Backspace takes the 1 away again. What looks like a tag is kept as plain text.
    input::inject({.kind = InputEvent::keyDown, .text = "Backspace"});
    frames(1);
    input::inject({.kind = InputEvent::typed, .text = "and much more than fits"});
    frames(1);
    // The text stops at 16 characters: seven up to the bracket and nine of the new ones. The ü
    // counts as one, though it takes two bytes in UTF-8.
    EXPECT_EQ(field->get(), "Süd <b>and much ");
    show("typing");
    // A tap elsewhere ends the typing, and the listener hears the final text once.
    tap(middle(part("title")));
    EXPECT_EQ(ended, std::vector<std::string>{"Süd <b>and much "});

    // Fingers that are down while windows are off do nothing until they have lifted.
    ui::enabled = false;
    finger(InputEvent::fingerDown, middle(part("offside")));
    ui::enabled = true;
    finger(InputEvent::fingerUp, middle(part("offside")));
    EXPECT_FALSE(offside->isOn());
    // A new touch, with both down and up while windows are on, flips the switch again.
    tap(middle(part("offside")));
    EXPECT_TRUE(offside->isOn());
}
