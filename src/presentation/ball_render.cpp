#include "presentation/ball_render.h"

#include "config/settings/switches.h"
#include "engine/device.h"
#include "engine/template.h"
#include "football/match_info.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "presentation/flat_shadow.h"
#include "presentation/goal_net.h"
#include "presentation/render_time.h"
#include "scripting/script.h"

using namespace engine;

// ---- the mark ----

BallLandRender::~BallLandRender() { if (mark) destroyNow(mark); }

void BallLandRender::load() {
    mark = instantiate(engine::load<Template>("models/balls/landing_mark"));
    if (mark) mark->setActive(false);
}

void BallLandRender::onRenderUpdate() {
    if (!mark) return;
    constexpr float seconds = 0.2f;                    // until it is there, or gone
    const float step = renderTime / seconds;
    shown = clamp01(shown + (ball.showLandTarget ? step : -step));
    mark->setActive(shown > 0);
    if (ball.showLandTarget) mark->setPosition(toFloat(ball.landTargetPos));
    mark->setLocalScale(vecOne * std::max(shown, 0.01f));
}

// ---- the ball ----

/// The club knows its balls' names; empty without its scripts.
static std::string GetBallResName(int ballId) {
    return callService<std::string>("ClubService", "CSGetBall", ballId).value_or("");
}

Handle<Node> makeBall(int ballId) {
    const std::string name = GetBallResName(ballId);
    const Handle<Node> ball = instantiate(load<Template>("models/balls/" + (name.empty() ? "leather" : name)));
    if (ball && quality().shadows == Shadow::none) addFlatShadow(ball);
    for (const Handle<XClothDoor>& net : everywhere<XClothDoor>(Inactive::see)) {
        if (PerformanceTestConfig::Singleton().CloseCloth) net->setOn(false);
        else net->setBall(ball);
    }
    return ball;
}

void turnBall(Handle<Node> ball, vec3 way, float degrees) {
    const vec3 axis = cross(vecUp, normalized(way));
    if (length(axis) > 0.5f) ball->setRotation(quat::turn(axis, degrees) * ball->rotation());
}

BallRender::~BallRender() { if (seen) destroyNow(seen); }

Routine BallRender::load() {
    seen = makeBall(ball.match->matchInfo->pBallId);
    land.load();
    loadProgress->setValue(1);
    co_return;
}

void BallRender::onRenderUpdate(float t) {
    if (loadProgress->getValue() < 1 || !seen) return;
    const vec3 before = seen->position();
    seen->setPosition(lerp(toFloat(ball.lastPosition), toFloat(ball.position), clamp01(t)));
    roll(seen->position() - before);
    land.onRenderUpdate();
}

/// On the ground it turns as far as it has come. In the air it keeps the turn that the kick gave it.
void BallRender::roll(vec3 way) {
    constexpr float degrees = 57.29578f;
    const float radius = float(ball.radius), interval = SyncSetting::intervalFloat();
    const bool isRolling = toFixed(seen->position().y) <= ball.radius;
    const float turned = isRolling ? length(way) / (2 * radius) : float(ball.rotate_w) * renderTime / interval;
    turnBall(seen, way, turned * degrees);
}
