// Where the camera of the match stands.
#include "presentation/match_camera.h"

#include <gtest/gtest.h>

#include "animation/avatar.h"
#include "animation/blend_tree.h"
#include "config/settings/presentation.h"
#include "engine/engine.h"
#include "football/sync_setting.h"
#include "match/small_match.h"
#include "modules/cameras.h"
#include "presentation/render_time.h"
#include "serialization/data_files.h"

struct MatchCamera : testing::Test {
    engine::Engine engine{{.mode = engine::Mode::offscreen, .step = 1.0 / 60}};
    SmallMatch match;
    engine::Handle<engine::Camera> seen;
    std::unique_ptr<GameCamera> camera;

    MatchCamera() {
        DataFiles::init(false, testing::TempDir(), "");
        BattleCameraConfigModule::Instance().OnGameStart();
        seen = engine::newNode("camera", engine::newNode("cameraset"))->add<engine::Camera>();
        look(1);
        match.be(MatchStateEnum::eRunning);
    }
    void look(int view) {
        camera = std::make_unique<GameCamera>(match, *BattleCameraConfigModule::Instance().GetConfigById(view));
        camera->reset();
    }
    void frame() {
        camera->onLogicUpdate(SyncSetting::interval);
        camera->onLateUpdate(SyncSetting::intervalFloat() / 2);
    }
};

TEST_F(MatchCamera, EveryViewOfPlayFollowsTheBallToTheEndsOfThePitch) {
    for (int view = 1; const auto* const row = BattleCameraConfigModule::Instance().GetConfigById(view); ++view) {
        look(view);
        for (const auto& [x, z] : {std::pair(0, 0), {0, 34}, {0, -34}, {48, 34}, {-48, 34}, {-48, -34}, {48, -34}}) {
            const XVector3 ball = match.ball->position = {x, 0, z};
            for (int i = 0; i < 200; ++i) frame();
            const vec3 at = seen->toView(toFloat(ball));
            EXPECT_TRUE(at.x > 0.03f && at.x < 0.97f && at.y > 0.05f && at.y < 0.95f && at.z > 0)
                << "view " << row->id << ", ball " << ball.x << " " << ball.z << ": " << at.x << " " << at.y;
        }
    }
}

TEST_F(MatchCamera, ChangesOfTheStateEnterItAndPutBackTheLens) {
    camera->reset();
    EXPECT_EQ(seen->lens.fov, 30);
    match.ball->position = {40, 0, 0};
    camera->changeState(CameraStateEnum::Penalty);
    EXPECT_EQ(seen->lens.fov, 15);
    EXPECT_GT(seen->node->forward().x, 0.9f) << "towards the goal on the ball's side";
    EXPECT_FALSE(camera->IsCameraStateNormal());
    camera->changeState_NotEqual(CameraStateEnum::Normal);
    EXPECT_EQ(seen->lens.fov, 30);

    LockCameraDataConfigItem shot;
    shot.relativeCoordinates = {0, 1.7_x, 4};
    shot.fieldOfView = {40, 20};
    shot.cameraTime = 2;
    shot.speedLimit = 1;                               // he stands still: the camera stays where it is
    shot.lockPlayer = true;
    const QAVAnimator motions;
    match.man(1001).rootAniCtrl = makeOwned<QAVAvatar>(1001, motions, match.realTimePassed);
    match.place(1001, 10, 5);
    camera->changeState(CameraStateEnum::Feature, CloseUp{&match.man(1001), &shot});
    renderTime = 0.5f;
    for (int i = 0; i < 4; ++i) frame();
    EXPECT_NEAR(seen->lens.fov, 20, 0.1f);
    EXPECT_NEAR(distance(seen->node->position(), vec3{10, 0, 5}), length(vec3{0, 1.7f, 4}), 0.1f);
    EXPECT_NEAR(seen->toView({10, 1.5f, 5}).x, 0.5f, 0.01f);
}

TEST_F(MatchCamera, TheCameraOfACornerTurnsWithTheArrow) {
    match.pAimArrowOnGround.position = {48, 0, 31};
    match.pAimArrowOnGround.aimRotationY = 40;
    camera->changeState(CameraStateEnum::CornerKick);
    const auto turned = [&] { return wrapAngle(seen->node->euler().y + 180); };
    EXPECT_NEAR(turned(), 40, 0.1f);
    match.pAimArrowOnGround.aimRotationY = 100;
    renderTime = 1;                                    // 30 degrees a second
    frame();
    EXPECT_NEAR(turned(), 70, 0.1f);
    EXPECT_NEAR(seen->toView({48, 0, 31}).x, 0.5f, 0.01f);
}

TEST_F(MatchCamera, TheCameraOfAFreeKickLooksAlongTheArrow) {
    match.pAimArrowOnGround.position = {-20, 0, 10};
    match.pAimArrowOnGround.aimDirection = XVector3(-3, 0, -1).normalized();
    camera->changeState(CameraStateEnum::FreeKick);
    EXPECT_NEAR(seen->toView({-50, 0, 0}).x, 0.5f, 0.01f) << "towards the goal,";
    match.pAimArrowOnGround.aimDirection = {-1, 0, 0};
    frame();
    EXPECT_NEAR(seen->toView({-50, 0, 10}).x, 0.5f, 0.01f) << "and at once to where he aims";
}

TEST_F(MatchCamera, AShotOfAReplayStaysAtItsPlaceOrChasesTheBall) {
    match.ball->position = match.ball->lastPosition = {-40, 0, 0};
    CameraReplay shot{
        .pos_start = {-30, 3, 20}, .angle_speed = 10, .angle_min = {-60, 0, -40}, .angle_max = {60, 5, 40},
        .focus_speed_limt = 100, .focus_param = {0, 40}, .focus_segs = {{10, 50}, {60, 20}}};
    const CameraReplay* const param = &shot;
    camera->changeState(CameraStateEnum::Replay_GoalAB, param);
    renderTime = 0.1f;
    for (const bool chases : {false, true}) {
        if (chases) shot.pos_speed_limt = 10, shot.pos_min = {-60, 1, -40}, shot.pos_max = {60, 9, 40};
        const vec3 before = seen->node->position();
        match.ball->position = match.ball->lastPosition = {chases ? -10 : -20, 0, 0};
        for (int i = 0; i < 100; ++i) camera->onLateUpdate(0);
        EXPECT_EQ(seen->node->position() == before, !chases);
        const vec3 ball = seen->toView(toFloat(match.ball->position));
        EXPECT_NEAR(ball.x, 0.5f, 0.02f);
        EXPECT_NEAR(seen->lens.fov, 50 - 30 * (ball.z - 10) / 50, 0.5f);
    }
}
