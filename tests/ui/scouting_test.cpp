#include <gtest/gtest.h>

#include "core/tasks.h"
#include "engine/engine.h"
#include "resources/manager.h"
#include "ui/effects/register.h"
#include "ui/framework/ui_manager.h"
#include "ui/scouting/scout_scene.h"

using namespace engine;

/// A row of ten before which a camera moves, in steps of a twentieth of a second.
struct Scouting : testing::Test {
    Engine engine{{.step = 0.05}};
    Handle<ScoutOpenController> stage;
    Handle<Camera> eye;
    std::string told;  // what has called back

    Scouting() {
        registerResourceTypes();
        registerEffects();
        registerScouting();
        XCoroutineManager::Singleton().setHandlers([](Routine routine) { return start(std::move(routine)); },
                                                   [](RoutineId id) { stop(id); });
        setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
            std::string_view content;
            if (path.starts_with("figure")) content = R"({"name": "figure", "components": [{"type": "ShownMesh"}]})";
            if (path == "gold.json" || path == "dust.json")
                content =
                    R"({"name": "effect", "components": [{"type": "ShownMesh"}, {"type": "AutoDel", "m_fDelDelay": 60}]})";
            return content.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(content.begin(), content.end()));
        });
        const Handle<Node> root = newNode("scout"), view = newNode("cameraView", root);
        view->setPosition({0, 1.5f, -9});
        eye = newNode("camera", view)->add<Camera>();
        root->setActive(false);
        stage = root->add<ScoutOpenController>();
        stage->scoutCamera = eye;
        stage->chooseParticleResPath = "gold", stage->chooseParticleBlackResPath = "dust";
        for (int i = 0; i < 10; ++i) stage->playerPrefabResPaths.push_back("figure" + std::to_string(i));
        root->setActive(true);
        engine.frame();
    }
    ~Scouting() override {
        setAssetSource({});
        XCoroutineManager::Singleton().setHandlers({}, {});
    }
    void wait(double seconds) {
        for (int i = 0; i < int(seconds * 20 + 0.5); ++i) engine.frame();
    }
    Action tell(std::string what) {
        return [this, what] { told += what; };
    }
    vec3 place() const { return eye->node->position(); }
    int seen(std::string_view name) const {
        int count = 0;
        for (int i = 0; i < stage->node->childCount(); ++i)
            count += stage->node->child(i)->name == name && stage->node->child(i)->active();
        return count;
    }
};

TEST_F(Scouting, TheCameraGoesBackAlongTheRowAndUpToAFigure) {
    stage->CameraFocusOn(6, 3, tell("there"), false, false);
    float farthest = 0;
    for (int i = 0; i < 200 && told.empty(); ++i) engine.frame(), farthest = std::min(farthest, place().z);
    EXPECT_EQ(told, "there");
    EXPECT_EQ(farthest, -9);
    EXPECT_EQ(place(), (vec3{18, 1.5f, -5}));

    stage->CameraFocusOn(10, 3, tell(" nobody"), false, false);
    EXPECT_EQ(told, "there nobody");
    stage->CameraFocusOn(-3, 40, {}, true, true);  // at once, and no farther than the far line
    wait(1);
    EXPECT_EQ(place(), (vec3{0, 1.5f, -9}));
}

TEST_F(Scouting, AFingerPullsTheRowNoFartherThanItsEnd) {
    stage->CameraFocusOn(4, 20, {}, false, false);
    wait(2);
    stage->EnableDragCamera(true);
    for (const float x : {15.f, 18.f}) {  // the second time it goes on from where it is
        stage->SetDragingPointDownState(true);
        wait(0.5);
        stage->SetDragOffset({-3, 0});
        wait(0.5);
        stage->SetDragingPointDownState(false);
        EXPECT_EQ(place(), (vec3{x, 1.5f, -9}));
    }
    stage->SetDragingPointDownState(true);
    stage->SetDragOffset({-100, 0});
    wait(3);
    EXPECT_EQ(place().x, 27);
}

TEST_F(Scouting, AFlightEndsTheWayAlongTheRow) {
    stage->CameraFocusOn(6, 3, {}, false, false);
    wait(0.5);
    stage->PlayVideo(0, 0, 0, 0, true);
    const vec3 start = place();
    wait(1);
    EXPECT_EQ(place(), start) << "two lead the camera at once";
}

TEST_F(Scouting, AllAreChosenInTurnUntilSomebodySkips) {
    stage->Prepare("", false);
    stage->PlayChooseEffectAtAll(0, 0, 0.1f, 0.5f, 2, 1, tell("done"));
    EXPECT_EQ(seen("effect"), 1);
    wait(0.5);
    EXPECT_EQ(seen("effect"), 6);
    wait(1.2);
    EXPECT_EQ(seen("effect"), 10);
    EXPECT_EQ(told, "done");

    stage->Hide();
    wait(0.1);
    EXPECT_EQ(stage->node->childCount(), 1);
    stage->Prepare("", false);
    stage->PlayChooseEffectAtAll(0, 0, 0.1f, 0.5f, 2, 1, tell(", skipped"));
    stage->ManualSkip();
    stage->ManualSkip();
    wait(3);
    EXPECT_EQ(seen("effect"), 0);
    EXPECT_EQ(told, "done, skipped");
    stage->PlayChooseEffectAt(10, 5, tell(", nobody there"));
    EXPECT_EQ(told, "done, skipped, nobody there");
}

/// "Back" in the middle of it all: what runs can't tidy up after itself.
TEST_F(Scouting, HidingLeavesNoSkipButtonAndACameraThatSees) {
    struct Closing : UIManager {
        std::string closed;
        void close(std::string_view path) override { closed += path; }
    };
    auto own = std::make_unique<Closing>();
    const Closing& windows = *own;
    UIManager::set(std::move(own));
    const uint32_t layers = eye->lens.sees;
    stage->Prepare("", false);
    stage->PlayChooseEffectAtAll(0, 0, 0.1f, 0.5f, 2, 1, {});
    wait(0.3);
    eye->lens.sees = 0;                                // as while a film plays
    stage->Hide();
    EXPECT_EQ(eye->lens.sees, layers);
    EXPECT_EQ(windows.closed, "UI/Scout/ScoutAnimeSkip");
    UIManager::set(std::make_unique<UIManager>());
}

TEST_F(Scouting, TheFirstStageStays) {
    const Handle<ScoutOpenController> second = newNode("another")->add<ScoutOpenController>();
    EXPECT_FALSE(second);
    EXPECT_TRUE(ScoutOpenController::instance == stage);
    destroyNow(stage->node);
    EXPECT_FALSE(ScoutOpenController::instance);
}
