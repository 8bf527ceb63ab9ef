#include "presentation/coach/ball_render.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "core/clock.h"
#include "football/sync_setting.h"
#include "presentation/ball_render.h"

using namespace engine;

CBallRender::~CBallRender() { if (seen) destroyNow(seen); }

void CBallRender::load() {
    seen = makeBall(ball.match.matchInfo.pBallId);
    if (seen) seen->setLayer("player", Reach::tree);
}

void CBallRender::OnRenderStateChanged(CRenderState state) {
    const bool isBoard = state == CRenderState::Normal;
    minBallPosY = isBoard ? 0.4f : float(ball.radius);
    if (seen) seen->setLocalScale(vecOne * (isBoard ? 4.f : 1.f));
}

/// On the ground it turns as far as it has come. In the air the kick's spin counts, too, but never makes it faster.
void CBallRender::onRenderUpdate(float t) {
    if (!seen) return;
    const vec3 before = seen->position(), at = lerp(toFloat(ball.lastPosition), toFloat(ball.position), t);
    seen->setPosition({at.x, std::max(at.y, minBallPosY), at.z});
    constexpr float degrees = 57.29578f;
    const vec3 way = seen->position() - before;
    const float roll = length(way) * degrees / (2 * float(ball.radius));
    const float spin = std::min(roll, float(ball.rotate_w) * degrees / 10);
    const bool isRolling = toFixed(at.y) <= ball.radius;
    turnBall(seen, way, isRolling ? roll : (spin + roll) / 2 * frameClock.delta / SyncSetting::intervalFloat());
}
