/*
 * Moves the match camera in its different states: a fixed opening seat, the view of play, and
 * views of one man. The view of play sets a new goal in each logic frame and glides towards it in
 * between, by the time since that frame. The views of one man work from his present position at
 * each update. Leaving play shows again what it hid, and leaving the feature shot restores the
 * field of view it found.
 */
#include "animation/avatar.h"
#include "config/settings/presentation.h"
#include "config/settings/switches.h"
#include "config/tables/camera.h"
#include "core/clock.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "presentation/camera_states.h"
#include "presentation/render_time.h"

using namespace engine;

void CameraState_Start::onEnter() { place({0, 12, -50}, {25, 0, 0}); }

// ---- play ----

XVector3 CameraState_Normal::GetFollowPos() const {
    return mOwner->followed ? mOwner->followed->positionAfter166ms : match().ball->position;
}

/// The view's own offset, moved towards the goal that is attacked: most when the ball is on the far side of the pitch,
/// where the picture is widest.
XVector3 CameraState_Normal::getOffset() {
    const XVector3 offset = mOwner->view->offset;
    const MatchStateEnum state = match().GameStateType();
    // In other states attackOffset is neither used nor changed, so it goes on from its old value
    // unless a reset clears it.
    if (state != MatchStateEnum::eRunning && state != MatchStateEnum::FoulSliding) return offset;

    constexpr XNumber side{31, 178}, perFrame{0, 50};  // half the pitch's width
    const XNumber across = match().ball->position.z;
    // The two terms make one curve across the pitch: 0 at across = -side, about 3.9 in the middle
    // (4 * 31.178² / 990.837) and 5 at across = side (10 * 31.178² / 1944.135).
    const XNumber middle = (across + side) * 4 * (across - side) / -XNumber(990, 837);
    const XNumber far = (across + side) * 5 * across / XNumber(1944, 135);
    // Beyond the near line the sum turns negative; as a bound it has to stay positive.
    const XNumber most = XIntMath::Abs(middle + far);
    const bool isToTheRight = match().GetAttackTeam()->GetAttackDir(match().ball->position2D()).x >= 0;
    // Grows by 0.05 a call, so 3.9 takes about 78 calls. If the bound on the attacked side falls
    // below the present offset, the offset drops to it at once.
    attackOffset = isToTheRight ? std::min(most, attackOffset + perFrame) : std::max(-most, attackOffset - perFrame);
    return offset + XVector3(attackOffset, 0, 0);
}

/// The farther it has to go, the faster it goes, and never slower than what it follows.
void CameraState_Normal::Glide::aim(float from, float to) {
    constexpr float perSecond = 30;
    const float way = std::abs(to - from), sign = to < from ? -1 : 1;
    // Measures how far the goal has moved since the last aim, so it has to be read before end is
    // overwritten.
    const float followedSpeed = (to - end) * perSecond * sign;
    start = from;
    end = to;
    // By the cube, a way of 1 gives 0.15 a second, 2 gives 1.2 and 4 gives 9.6.
    speed = 0.15f * way * way * way;
    // Only a lack of less than 0.5 is made up: for a followed speed of 3, 2.6 becomes 3 but 2
    // stays 2.
    if (speed < followedSpeed && followedSpeed - speed < 0.5f) speed = followedSpeed;
}

// Counts from start each time, so the number of pictures drawn does not matter, and the cap keeps
// it from passing end.
float CameraState_Normal::Glide::after(float seconds) const {
    const float way = std::min(speed * seconds, std::abs(end - start));
    return end < start ? start - way : start + way;
}

void CameraState_Normal::SetParam() {
    const vec3 from = mOwner->camera->node->position(), to = toFloat(GetFollowPos() + offsetNew);
    x.aim(from.x, to.x);
    z.aim(from.z, to.z);
}

void CameraState_Normal::onEnter() {
    attackOffset = 0;
    offsetNew = mOwner->view->offset;
    // Placed before SetParam(), which starts both glides from where the camera stands.
    place(toFloat(GetFollowPos() + offsetNew), toFloat(mOwner->view->rotation));
    SetParam();
    mOwner->camera->setOn(true);
    lens().clear = Clear::colour;
    lens().sees &= ~hiddenInPlay();
}

void CameraState_Normal::onLeave() {
    lens().sees |= hiddenInPlay();
    lens().clear = Clear::sky;
}

void CameraState_Normal::onReset() {
    if (match().GameStateType() != MatchStateEnum::eRunning) attackOffset = 0;
    offsetNew = getOffset();
    place(toFloat(GetFollowPos() + offsetNew), toFloat(mOwner->view->rotation));
    lens().fov = 30;
    SetParam();
}

// Finishes the old glide over the whole frame before aiming anew. The other way round, the new
// glide would start from wherever the last picture left the camera.
void CameraState_Normal::onLogicUpdate(XNumber deltaTime) {
    onUpdate(float(deltaTime));
    offsetNew = getOffset();
    SetParam();
}

void CameraState_Normal::onUpdate(float sinceLogicFrame) {
    if (PerformanceTestConfig::Singleton().CameraNoMove && match().FrameIndex > 200) return;
    // Only x and z glide; the height comes straight from the offset.
    placeInBand({x.after(sinceLogicFrame), 0, z.after(sinceLogicFrame)}, float(offsetNew.y));
    if (match().playMode == PlayMode::Pause) x.speed = z.speed = 0;
}

// ---- one man ----

void CameraState_FollowPlayer::onEnter() {
    const BattleCameraConfigConfigItem& view = *mOwner->view;
    const Handle<Node> node = mOwner->camera->node;
    const vec3 seat = ballPosition() + toFloat(view.offset);
    const quat seen = quat::euler(toFloat(view.rotation));
    // Jumps only when it is more than 30 away or turned by more than 45; otherwise onUpdate()
    // slides it over from where it is.
    if (distance(node->position(), seat) > 30 || angle(node->rotation(), seen) > 45)
        placeInBand(seat, float(view.offset.y));
    startTime = Clock::real();
    startRotation = node->rotation();
}

void CameraState_FollowPlayer::onUpdate(float) {
    if (!target) return;
    const CameraFollowPlayer& config = CameraConfig::Singleton().followPlayer;
    const Handle<Node> node = mOwner->camera->node;
    const vec3 to = inBand(toFloat(target->position() + config.offset)), way = to - node->position();
    const float speed = 2 * length(way);
    // Slows down near the seat and is damped when far: a way of 10 gives 20, cut to 5.5, while a
    // way of 0.2 keeps its 0.4.
    const float step = frameClock.delta * (speed > 0.5f ? (speed + 2) * 0.25f : speed);
    // The last step lands exactly on the seat, which also keeps a way of zero from being
    // normalized.
    node->setPosition(length(way) <= step ? to : node->position() + normalized(way) * step);
    constexpr float turningTime = 0.5f;                // seconds until it looks as it should
    const float turned = float(Clock::real() - startTime) / turningTime;
    node->setRotation(lerp(startRotation, quat::euler(toFloat(config.rotation)), turned));
}

void CameraState_FollowPlayerPlus::onUpdate(float) {
    const Handle<CameFollowParam> seat = chase.cam ? chase.cam->get<CameFollowParam>() : Handle<CameFollowParam>();
    if (!seat || !chase.target) return;
    const vec3 man = toFloat(chase.target->position());
    chase.cam->setPosition(man + seat->targetOffset);
    // Turned after it is moved, since the direction depends on where it stands.
    chase.cam->lookAt(man + seat->rootOffset);
}

void CameraState_Feature::onEnter() {
    // Saved before the test for a player, because onLeave() restores it in either case.
    fovBefore = lens().fov;
    shownFor = 0;
    follows = true;
    if (!shot.player) return;
    const XVector3 seat = shot.config->relativeCoordinates;
    // The seat is laid out along his axes once, on entry, so his later turns do not swing the
    // camera round him.
    fromHim = toFloat(shot.player->forward() * seat.z + shot.player->right() * seat.x + XVector3::up * seat.y);
    const vec3 man = toFloat(shot.player->position());
    mOwner->camera->node->setPosition(man + fromHim);
    mOwner->camera->node->lookAt(man + vecUp * 1.3f);
}

void CameraState_Feature::onLeave() {
    lens().fov = fovBefore;
    shot = {};
}

void CameraState_Feature::onUpdate(float sinceLogicFrame) {
    if (!shot.player) return;
    const Handle<Node> node = mOwner->camera->node;
    const vec3 man = toFloat(shot.player->position());
    shownFor += renderTime;

    // Who slows down is no longer followed, until he runs again.
    const float speed = length(toFloat(shot.player->motionEntity.playerRealVelocity));
    const float limit = float(shot.config->speedLimit);
    // The gap of one keeps the camera from flickering between both at the limit: with a limit of 3
    // it lets go at 2.5 and follows again only above 3.5.
    follows = speed > limit + (follows ? -0.5f : 0.5f);
    if (follows) {
        const vec3 before = toFloat(shot.player->rootAniCtrl->LastData.Position3D);
        // Moves from his last logic position to the present one within 1/30 second, so after 1/60
        // it is halfway.
        const vec3 seat = lerp(before, man, clamp01(sinceLogicFrame * 30)) + fromHim;
        node->setPosition(lerp(node->position(), seat, clamp01(renderTime * 15)));
    }
    if (shot.config->lockPlayer) {
        const quat seen = quat::look(man + vecUp * 1.5f - node->position(), vecUp);
        node->setRotation(lerp(node->rotation(), seen, clamp01(renderTime * 5)));
    }
    const XVector2 fov = shot.config->fieldOfView;
    // At least 1, so a time of zero cannot divide by zero. From 40 to 20 in 2 seconds, the field
    // of view is 30 after one second and stays at 20 after two.
    const int seconds = std::max(shot.config->cameraTime, 1);
    lens().fov = std::lerp(float(fov.x), float(fov.y), std::min(1.0f, shownFor / float(seconds)));
}
