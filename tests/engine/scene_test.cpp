// Nodes and components through their lives: who is called when, and what handles read.
#include <gtest/gtest.h>

#include <random>

#include "engine/engine.h"

using namespace engine;

namespace {

// Shared by all Tellers, so one list shows the order between them. The fixture clears it before
// each test.
std::vector<std::string> trace;

// Writes down every callback it gets. The tests compare whole lists, so a callback too many fails
// them just like a missing one.
struct Teller : Component {
    std::string name = "?";
    Handle<Teller> friend_;
    void say(const char* what) { trace.push_back(name + " " + what); }
    void created() override { say("created"); }
    void switchedOn() override { say("on"); }
    void started() override { say("started"); }
    void fixedStep() override { say("fixed"); }
    // The action is taken out of the member before it is called, so it runs once and may even
    // destroy its own Teller: the function lives on until the call is over.
    void everyFrame() override { say("frame"); if (act) std::exchange(act, nullptr)(); }
    void lateFrame() override { say("late"); }
    void switchedOff() override { say("off"); }
    void ending() override { say("ending"); }
    void hear(std::string word) { say(word.c_str()); }
    std::function<void()> act;
    // These fields can be set from a template and are written by save(); the action is not among
    // them.
    FIELDS(Teller, name, friend_)
};

std::string told() {
    std::string all;
    for (const std::string& line : std::exchange(trace, {})) all += (all.empty() ? "" : ", ") + line;
    return all;
}

// An engine whose assets come from a map in memory. Paths that are not in the map read as missing
// files.
struct Scene : testing::Test {
    std::map<std::string, std::string> files;
    Scene() {
        trace.clear();
        registerType<Teller>("Teller").call("Hear", &Teller::hear);
        setAssetSource([this](const std::string& path) -> std::optional<std::vector<uint8_t>> {
            const auto found = files.find(path);
            if (found == files.end()) return {};
            return std::vector<uint8_t>(found->second.begin(), found->second.end());
        });
    }
    // The source holds a pointer to this fixture, so it must be taken away before the map goes.
    ~Scene() override { setAssetSource({}); }
    Engine engine{{.step = 0.02}};
    Handle<Teller> teller(std::string name, Handle<Node> parent = {}) {
        // add() wakes the component before the name is set, so under an active parent "created"
        // and "on" are told by "?". Tests throw these lines away with told() or expect the
        // question mark.
        const Handle<Teller> made = newNode(name, parent)->add<Teller>();
        made->name = name;
        return made;
    }
};

}  // namespace

TEST_F(Scene, CallbacksComeInTheFramesOrder) {
    const Handle<Teller> a = teller("a"), b = teller("b");
    told();
    engine.frame();
    EXPECT_EQ(told(), "a started, b started, a fixed, b fixed, a frame, b frame, a late, b late");

    // Born in the frame phase: awake at once, started in the next frame. Marked for the end: works until then.
    a->act = [&] {
        teller("c");
        destroy(b);
        EXPECT_TRUE(b);
    };
    const Handle<Node> nodeOfB = b->node;
    engine.frame();
    // The new Teller shows up as "?" and gets neither frame nor late in the frame it was born in.
    // b still works through both and ends after the last late call.
    EXPECT_EQ(told(), "a fixed, b fixed, a frame, ? created, ? on, b frame, a late, b late, b off, b ending");
    EXPECT_FALSE(b);
    // destroy() was given the component, so its node lives on without it.
    EXPECT_TRUE(nodeOfB);
    EXPECT_THROW(b->say("ghost"), EmptyHandle);
    engine.frame();
    EXPECT_EQ(told(), "c started, a fixed, c fixed, a frame, c frame, a late, c late");
}

/// Says everything that a frame does, in its order: an object is made, switched, ended, and a scene loaded, each from
/// another phase.
TEST_F(Scene, AFrameKeepsItsOrderWhateverHappensInIt) {
    files["scenes/next.json"] = R"({"name": "next", "components": [{"type": "Teller", "name": "new"}]})";
    const Handle<Teller> a = teller("a"), b = teller("b"), kept = teller("kept");
    keepOverScenes(kept->node);
    const Connection loaded = sceneLoaded.add([](const std::string& name) { trace.push_back("loaded " + name); });
    // The Teller comes in as a parameter because a coroutine keeps its parameters but not the
    // captures of the lambda that made it.
    const auto routine = [](Handle<Teller> who) -> Routine {
        who->say("routine starts");
        co_await nextFrame();
        who->say("routine goes on");
        co_await endOfFrame();
        who->say("routine at the end");
        who->node->setActive(false);
    };
    engine.frame();
    told();
    a->act = [&] {
        // start() runs the routine at once up to its first wait, so its line comes right after "a
        // frame".
        start(routine(a), a);
        b->setOn(false);
        loadScene("next");
        // The old scene can no longer be found from here on, although its nodes end only after the
        // late calls.
        EXPECT_FALSE(findNode("a"));
    };
    engine.frame();
    // b is already off, so it tells just of its ending. The routine of a does not go on, because
    // its owner ends with the old scene.
    EXPECT_EQ(told(), "a fixed, b fixed, kept fixed, a frame, a routine starts, b off, new created, new on, kept frame, "
                      "a late, kept late, a off, a ending, b ending");
    start(routine(kept), kept);
    engine.frame();
    // The first line is told by start() itself. In the frame, the loaded scene is announced before
    // its components start; nextFrame() goes on between the fixed and the frame calls, and
    // endOfFrame() after the late ones.
    EXPECT_EQ(told(), "kept routine starts, loaded next, new started, kept fixed, new fixed, kept routine goes on, "
                      "kept frame, new frame, kept late, new late, kept routine at the end, kept off");
    kept->node->setActive(true);
    engine.frame();
    // Switching on again repeats neither created nor started.
    EXPECT_EQ(told(), "kept on, kept fixed, new fixed, kept frame, new frame, kept late, new late");
}

TEST_F(Scene, AnExceptionEndsOnlyItsCallback) {
    const Handle<Teller> a = teller("a");
    teller("b");
    engine.frame();
    told();
    // Calling through an empty handle throws in the middle of the frame phase. The late call of a
    // and everything of b must come all the same.
    a->act = [] { Handle<Teller>()->say("nobody"); };
    engine.frame();
    EXPECT_EQ(told(), "a fixed, b fixed, a frame, b frame, a late, b late");
}

TEST_F(Scene, SleepingNodesHaveNoLifeYet) {
    const Handle<Node> house = newNode("house");
    house->setActive(false);
    const Handle<Teller> a = teller("a", house);
    engine.frame();
    // A component that has not been awake tells of no ending either.
    destroyNow(a);
    EXPECT_EQ(told(), "");
    teller("b", house);
    // Waking calls created and on at once, without a frame. Started waits for a frame, and none
    // comes before the house sleeps again.
    house->setActive(true);
    house->setActive(false);
    EXPECT_EQ(told(), "b created, b on, b off");
    EXPECT_FALSE(findNode("b"));
    EXPECT_TRUE(house->find("b", Inactive::see));
}

TEST_F(Scene, TemplatesWakeWhenTheyAreComplete) {
    // The boss names its friend by an id that comes later in the text, so the link can be set only
    // once all nodes are made. The layout matters to the last blank, since save() must give back
    // the same text.
    files["pair.json"] = R"({
  "name": "pair",
  "components": [
    {
      "type": "Teller",
      "name": "boss",
      "friend_": "#mate"
    }
  ],
  "nodes": [
    {
      "id": "mate",
      "name": "second",
      "position": [
        1,
        0.1,
        0
      ],
      "rotation": [
        0,
        90,
        0
      ],
      "components": [
        {
          "type": "Teller",
          "name": "mate"
        }
      ]
    }
  ]
}
)";
    // The name differs from the file's in its capital letter, and the file must be found
    // nevertheless.
    const Handle<Node> pair = instantiate(load<Template>("Pair"));
    // The names are right from the first line on: unlike add(), a template fills in the fields
    // before it wakes anything.
    EXPECT_EQ(told(), "boss created, boss on, mate created, mate on");
    EXPECT_EQ(pair->get<Teller>()->friend_->name, "mate");
    // 0.1 has no exact binary form, so this also checks that numbers are written in their short
    // form.
    EXPECT_EQ(save(pair), files["pair.json"]);

    const Handle<Node> copy = clone(pair, {}, Keep::local);
    // A handle to something inside the copied tree must point to its counterpart in the copy, not
    // back to the original.
    EXPECT_EQ(copy->get<Teller>()->friend_, copy->child("second")->get<Teller>());
    EXPECT_NE(copy->get<Teller>()->friend_, pair->get<Teller>()->friend_);
    told();
    pair->send("Hear", "whistle", Reach::tree);
    EXPECT_EQ(told(), "boss whistle, mate whistle");
}

TEST_F(Scene, BrokenTemplatesLeaveTheProgramRunning) {
    files["torn.json"] = "{ \"name\": ";
    // This template uses itself; building it must come to an end and still give a node.
    files["circle.json"] = R"({"nodes": [{"use": "circle"}]})";
    files["odd.json"] = R"({"name": 7, "components": 3})";
    // An unknown type, a name that is no text and an unknown field are each passed over. The
    // Teller is still made and keeps its default name "?".
    files["wrong.json"] = R"({"name": "w", "components": [{"type": "Nobody"}, {"type": "Teller", "name": 5, "goals": 1}]})";
    EXPECT_EQ(instantiate(load<Template>("torn"))->name, "broken");
    EXPECT_TRUE(instantiate(load<Template>("circle")));
    EXPECT_FALSE(instantiate(load<Template>("odd")));
    EXPECT_EQ(instantiate(load<Template>("wrong"))->get<Teller>()->name, "?");
    EXPECT_FALSE(instantiate(load<Template>("nowhere")));
}

TEST_F(Scene, PlacesFollowTheParents) {
    const Handle<Node> a = newNode("a"), b = newNode("b", a);
    a->setPosition({10, 0, 0});
    a->setEuler({0, 90, 0});
    b->setLocalPosition({0, 0, 2});
    // A turn of 90 degrees about y takes the child's z axis to the world's x axis, so 10 + 2 = 12.
    EXPECT_NEAR(b->position().x, 12, 1e-4);
    // Without a parent, local and world are the same, so position and turn must now show up in the
    // local values.
    b->setParent({}, Keep::world);
    EXPECT_NEAR(b->localPosition().x, 12, 1e-4);
    EXPECT_NEAR(b->localEuler().y, 90, 1e-3);
    EXPECT_THROW(a->setParent(a, Keep::world), std::logic_error);
}

// Makes, moves, copies, switches and ends nodes at random, also from inside callbacks. The fixed
// seed makes a failure repeatable, and the checks at the end want nothing to be left over.
TEST_F(Scene, SurvivesARandomLife) {
    std::mt19937 random(7);
    std::vector<Handle<Node>> nodes;
    const auto any = [&]() -> Handle<Node> { return nodes.empty() ? Handle<Node>() : nodes[random() % nodes.size()]; };
    for (int i = 0; i < 100000; ++i) {
        const Handle<Node> one = any(), other = any();
        switch (random() % 9) {
            case 0: case 1: nodes.push_back(newNode("n", other)); nodes.back()->add<Teller>(); break;
            case 2: if (one) destroy(one); break;
            case 3: if (one) destroyNow(one); break;
            case 4:
                // Hanging a node under itself or its own descendant is refused with this
                // exception, which is an expected outcome here.
                if (one) try { one->setParent(other, Keep::local); } catch (const std::logic_error&) {}
                break;
            // A copy takes all descendants along, so the limit on children slows the growth of the
            // trees.
            case 5: if (one && one->childCount() < 4) nodes.push_back(clone(one, {}, Keep::world)); break;
            case 6: if (one) one->setActive(random() % 2); break;
            case 7:
                // The action runs in a later frame and destroys its own node while that node is
                // being called. `other` may have hung below it and be gone by then, so it is asked
                // again.
                if (const Handle<Teller> part = one ? one->get<Teller>() : Handle<Teller>())
                    part->act = [part, other] { destroyNow(part->node); if (other) destroyNow(other); };
                break;
            // Reached for 8 alone, so a frame comes about once in 9 * 20 = 180 steps, and many
            // changes pile up between two frames.
            default: if (random() % 20 == 0) engine.frame();
        }
        trace.clear();
        // Handles of ended nodes turn false by themselves. Without this, any() would soon pick
        // mostly dead ones and the steps would do nothing.
        std::erase_if(nodes, [](Handle<Node> node) { return !node; });
    }
    for (Handle<Node> root : sceneRoots()) destroyNow(root);
    for (Handle<Node> node : nodes) EXPECT_FALSE(node);
    // Sleeping ones are counted too, so a Teller left behind on a switched-off node would show.
    EXPECT_TRUE(everywhere<Teller>(Inactive::see).empty());
}
