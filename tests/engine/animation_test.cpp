// Clips and tweens: what they show at which time, and what they call.
#include <gtest/gtest.h>

#include "core/crc.h"
#include "engine/animation.h"
#include "engine/engine.h"
#include "engine/ui_graphic.h"

using namespace engine;

namespace {

// Stands in for a game's component: a clip's event finds it by the registered name "Hear", and the
// argument is kept in the order of the calls.
struct Listening : Component {
    std::vector<std::string> heard;
    void hear(std::string word) { heard.push_back(word); }
};

// A key is a time and a value, then the slopes before and after it. With slopes of 10 between 0
// and 10 the position runs in a straight line, 2.5 after a quarter of a second. A track with a
// single key holds its value.
constexpr const char* slide = R"({ "tracks": [ {"path": "panel", "field": "position.x", "keys": [[0, 0, 10, 10], [1, 10, 10, 10]]},
                                               {"path": "panel", "field": "Picture.colour.a", "keys": [[0, 1], [1, 0.5]]},
                                               {"path": "panel", "field": "Box.extra", "keys": [[0, 50]]} ],
                                   "events": [ {"time": 0, "call": "Hear", "argument": "go"}, {"time": 0.5, "call": "Hear", "argument": "half"} ] })";
// Goes off at 0.5 and on again at 1, where the loop starts over.
constexpr const char* blink = R"({ "mode": "loop", "tracks": [ {"path": "panel", "field": "active", "keys": [[0, 1], [0.5, 0, 0, 0], [1, 0]]} ] })";

struct Playing : testing::Test {
    Playing() {
        registerType<Listening>("Listening").call("Hear", &Listening::hear);
        // Runs after all members are made, so the asset source is already in place for load.
        player->list = {load<Clip>("slide"), load<Clip>("blink")};
    }
    ~Playing() override { setAssetSource({}); }
    static void provide() {
        setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
            // A clip is asked for by its name with ".clip" added. Any other path yields nothing,
            // not an empty file.
            const std::string_view text = path == "slide.clip" ? slide : path == "blink.clip" ? blink : "";
            return text.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(text.begin(), text.end()));
        });
    }
    // The comma sets the asset source before the engine is built. The engine is the first member,
    // so it exists when the nodes below are made. Each frame lasts a quarter of a second.
    Engine engine{{.step = 0.25}, (provide(), Backends())};
    Handle<Node> root = newNode("root"), panel = newNode("panel", root);
    Handle<Box> box = panel->add<Box>();
    Handle<SpritePicture> picture = panel->add<SpritePicture>();
    Handle<Listening> ears = root->add<Listening>();
    Handle<ClipPlayer> player = root->add<ClipPlayer>();
};

}  // namespace

TEST_F(Playing, ClipsMoveFieldsAndCallAtTheirTimes) {
    // The player also finds a clip by the checksum of its name with "Base Layer." in front, though
    // its list holds plain "slide".
    ASSERT_TRUE(player->play(static_cast<uint32_t>(CRCHelper::CRC32("Base Layer.slide"))));
    EXPECT_EQ(box->size(), (vec2{50, 50}));                    // shown at once, layout included
    engine.frame();
    EXPECT_NEAR(panel->localPosition().x, 2.5f, 1e-4f);
    EXPECT_EQ(ears->heard, std::vector<std::string>{"go"});
    // Time is now 0.5: the second event is due, and the colour is halfway between 1 and 0.5.
    engine.frame();
    EXPECT_EQ(ears->heard.size(), 2u);
    EXPECT_NEAR(picture->colour().a, 0.75f, 1e-4f);
    // The queued clip waits for the end of the first, which comes at 1.0, two frames on. The
    // position then stays at its last value, as "blink" does not touch it.
    player->queue("blink");
    engine.frame();
    engine.frame();                                            // the first has ended, at its end
    EXPECT_NEAR(panel->localPosition().x, 10, 1e-4f);
    EXPECT_TRUE(player->playing("blink"));
    // Three quarters into "blink", between its keys at 0.5 and 1.
    for (int i = 0; i < 3; ++i) engine.frame();
    EXPECT_FALSE(panel->active());
    engine.frame();                                            // and round again
    EXPECT_TRUE(panel->active());
    EXPECT_FALSE(player->play("nothing"));
}

TEST_F(Playing, TweensGlideAndEndWithTheirNode) {
    int done = 0, steps = 0;
    // keep() lets the tween outlast its end, so that it can be played back by its id.
    const TweenId there = tween::move(panel, {4, 0, 0}, 1).keep().onStep([&] { ++steps; }).onDone([&] { ++done; });
    engine.frame();
    EXPECT_EQ(panel->localPosition().x, 1);
    tween::complete(there);
    EXPECT_EQ(panel->localPosition().x, 4);
    tween::playBack(there);
    for (int i = 0; i < 4; ++i) engine.frame();
    EXPECT_EQ(panel->localPosition().x, 0);
    // Done once by complete and once at the end of the way back. The steps are one frame, the
    // completion and four frames back.
    EXPECT_EQ(done, 2);
    EXPECT_EQ(steps, 6);

    // No value on the tween's way, so a call that never came would show.
    float seen = -1;
    panel->setLocalEuler({0, 170, 0});
    tween::rotate(panel, {0, -170, 0}, 1);                     // the short way, through 180
    // Snapping rounds to whole numbers: a quarter of the way is 2.5 and arrives as 3.
    tween::value(0, 10, 1, [&](float value) { seen = value; }, panel).snap();
    frameClock.scale = 0;
    engine.frame();
    EXPECT_EQ(seen, 0);                                        // the game stands still
    frameClock.scale = 1;
    engine.frame();
    EXPECT_EQ(seen, 3);
    // From 170 to -170 the short way is 20 degrees, and a quarter of that is 5.
    EXPECT_NEAR(panel->localEuler().y, 175, 0.01f);
    // The value's tween was tied to the panel and ends with it; otherwise the next frame would
    // bring 5.
    destroyNow(panel);
    engine.frame();
    EXPECT_EQ(seen, 3);
}
