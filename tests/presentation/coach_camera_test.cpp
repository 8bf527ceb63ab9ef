// How the camera of a coach match films recorded clips.
#include "presentation/coach/camera.h"

#include "coach/clips.h"
#include "coach/match/football.h"
#include "coach/player/player.h"
#include "coach/set_up.h"
#include "engine/engine.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"

struct CoachCamera : RealMatches {
    static constexpr int longShot = int(CoachRecorderType::LongShootSuccess);
    static constexpr int shooter = 10, keeper = 11;    // codes of its key players

    engine::Engine engine{{.mode = engine::Mode::offscreen, .step = 1.0 / 20}};
    std::unique_ptr<PlayedCoachMatch> played;
    engine::Handle<engine::Camera> seen;
    std::unique_ptr<CGameCamera> camera;
    CoachRecorderConfigItem clip{.type = longShot, .key0_id = 9, .key1_id = 11};
    std::vector<CoachRecorderCameraConfigItem> shots;

    CoachCamera() {
        startCoachModules();
        played = std::make_unique<PlayedCoachMatch>(coachSetUp(readSetUp("derby")));
        seen = engine::newNode("camera", engine::newNode("cameraset"))->add<engine::Camera>();
        camera = std::make_unique<CGameCamera>(played->match);
        played->match.HDConf = &clip;
        played->match.recordCameraConfigs = &shots;
        stand(9, {20, 0, 5});
        stand(11, {45, 0, 0});
        ball({10, 0, -5});
    }
    void stand(size_t index, XVector3 place) {
        CPlayer& man = *played->match.playerList[index];
        man.LastHDData.Position3D = man.CurHDData.Position3D = place;
    }
    void ball(XVector3 place) { played->match.ball->position = played->match.ball->lastPosition = place; }
    void frame() {
        camera->onLogicUpdate(0.05_x);
        camera->onRenderUpdate(1, 0.05f);
    }
    void film(const std::vector<CoachRecorderCameraConfigItem>& with) {
        shots = with;
        camera->changeState(coach::CameraStateEnum::HD);
        frame();
    }
    bool isInTheMiddle(vec3 place) const {
        return distance(seen->toView(place) * vec3{1, 1, 0}, vec3{0.5f, 0.5f, 0}) < 0.02f;
    }
};

static CoachRecorderCameraConfigItem shotOf(int code) {
    return {.cameraTime = 1, .startReference = code, .lockReference = true, .lookHeight = 1,
            .relativeCoordinates = {4, 2, -6}, .followReference = true, .fieldOfView = {40, 20}, .cameraStopTime = 9};
}

TEST_F(CoachCamera, AShotGoesWithWhomItBelongsTo) {
    film({shotOf(shooter)});
    EXPECT_LT(distance(seen->node->position(), {24, 2, -1}), 0.01f);
    stand(9, {25, 0, 8});
    frame();
    EXPECT_LT(distance(seen->node->position(), {29, 2, 2}), 0.01f);
    EXPECT_TRUE(isInTheMiddle({25, 1, 8}));
    clip.mirror_type = int(coach::HDMirrorType::LeftRight);
    film({shotOf(keeper)});
    EXPECT_LT(distance(seen->node->position(), {41, 2, -6}), 0.01f) << "the clip runs the other way, the shot doesn't";
}

TEST_F(CoachCamera, FollowsTheBallAfterTheLastShotAndWhereOneDoesNotFit) {
    const auto ballIsSeen = [&] {
        const vec3 at = seen->toView(toFloat(played->match.ball->position));
        return at.x > 0.1f && at.x < 0.9f && at.y > 0.1f && at.y < 0.9f && at.z > 0;
    };
    constexpr int otherClips = 5;                      // a code of centre backs
    film({shotOf(otherClips), shotOf(shooter)});
    for (int i = 0; i < 30; ++i) frame();
    EXPECT_TRUE(ballIsSeen());
    EXPECT_GT(seen->node->position().y, 10);

    film({shotOf(shooter), shotOf(keeper)});
    for (int i = 0; i < 25; ++i) frame();
    EXPECT_TRUE(isInTheMiddle({45, 1, 0})) << "the second shot";
    for (int i = 0; i < 20; ++i) frame();
    EXPECT_TRUE(ballIsSeen()) << "it still looks where the last shot did";
    for (int i = 0; i < 100; ++i) ball({10 - XNumber(i) / 3, 0, 10}), frame();
    EXPECT_TRUE(ballIsSeen());
}

TEST_F(CoachCamera, TheBoardIsAsBeforeAfterAClip) {
    const engine::Lens before = seen->lens;
    const vec3 place = seen->node->position();
    const float speed = played->match.runningTimeScale;
    CoachRecorderCameraConfigItem slow = shotOf(shooter);
    slow.replySpeed = 0.5_x;
    film({slow});
    EXPECT_EQ(played->match.runningTimeScale, 0.5f);
    EXPECT_NE(seen->lens.sees, before.sees);
    camera->changeState(coach::CameraStateEnum::Entry);          // a kick-off follows the teams' walk onto the pitch
    frame();
    camera->changeState(coach::CameraStateEnum::Normal);
    EXPECT_EQ(played->match.runningTimeScale, speed);
    EXPECT_EQ(seen->lens.sees, before.sees);
    EXPECT_EQ(seen->lens.fov, before.fov);
    EXPECT_EQ(seen->node->position(), place);
}
