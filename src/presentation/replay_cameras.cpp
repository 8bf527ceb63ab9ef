// Replays. The match stands still meanwhile, so these cameras move with the pictures alone.
#include "animation/avatar.h"
#include "config/settings/presentation.h"
#include "config/tables/camera.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/team/match_team.h"
#include "presentation/camera_states.h"
#include "presentation/render_time.h"

using namespace engine;

/// On its way from where it was a logic frame ago.
static vec3 between(XVector3 before, XVector3 now, float sinceLogicFrame) {
    return lerp(toFloat(before), toFloat(now), sinceLogicFrame / SyncSetting::intervalFloat());
}
static vec3 ballBetween(const GameMatch& match, float sinceLogicFrame) {
    return between(match.ball->lastPosition, match.ball->position, sinceLogicFrame);
}

static vec3 within(vec3 at, XVector3 low, XVector3 high) { return min(max(at, toFloat(low)), toFloat(high)); }

// ---- a shot of a replay ----

void CameraState_ReplayGoalAB::onEnter() {
    nearBefore = std::exchange(lens().near, 0.1f);
    const vec3 start = toFloat(shot->pos_start), room = vecOne * 0.2f;
    sway = {.low = start - room, .middle = start, .high = start + room};
}

void CameraState_ReplayGoalAB::onLeave() {
    lens().near = nearBefore;
    mOwner->camera->setOn(true);
}

void CameraState_ReplayGoalAB::onReset() {
    const vec3 start = toFloat(shot->pos_start), ball = ballPosition();
    fromBall = shot->usePlayerInfo ? start : start - ball;
    position = aim = ball + fromBall;
    rotation = quat::look(ball - position);
    fov = fovAim = length(fromBall) * float(shot->focus_param.x) + float(shot->focus_param.y);
    show();
}

void CameraState_ReplayGoalAB::show() const {
    mOwner->camera->node->setPosition(position);
    mOwner->camera->node->setLocalRotation(rotation);
    lens().fov = fov;
}

void CameraState_ReplayGoalAB::onUpdate(float sinceLogicFrame) {
    const vec3 ball = ballBetween(match(), sinceLogicFrame);
    constexpr float nearGoal = 50;                     // metres from the halfway line
    if (shot->pos_speed_limt != 0) {
        aim = within(ball + fromBall, shot->pos_min, shot->pos_max);
        position = approach(position, aim, float(shot->pos_speed_limt) * renderTime);
    } else if (shot->useCameraShake && std::abs(ball.x) >= nearGoal) {
        position = sway.next(position);
    }
    if (shot->angle_speed != 0) {
        const quat seen = quat::look(within(ball, shot->angle_min, shot->angle_max) - aim);
        rotation = lerp(rotation, seen, clamp01(renderTime * float(shot->angle_speed)));
    }
    if (shot->focus_speed_limt != 0) updateFocus(distance(mOwner->camera->node->position(), ball));
    show();
}

/// Like a hand that holds the camera: up and down, less each time.
vec3 CameraState_ReplayGoalAB::Sway::next(vec3 at) {
    const vec3 to = rises ? high : low;
    const vec3 moved{std::lerp(at.x, to.x, 0.35f), std::lerp(at.y, to.y, 0.25f), std::lerp(at.z, to.z, 0.3f)};
    if (std::abs(moved.y - middle.y) < std::abs(to.y - middle.y) * 0.4f || (moved.y > middle.y) != rises) return moved;
    constexpr float calmer = 0.02f;
    (rises ? high : low) += vecOne * (rises ? -calmer : calmer);
    middle = moved;
    rises = !rises;
    return moved;
}

/// The last segment that reaches as far counts.
void CameraState_ReplayGoalAB::updateFocus(float away) {
    const auto& segments = shot->focus_segs;
    for (size_t i = 1; i < segments.size(); ++i) {
        const CameraReplay::FocusSeg &a = segments[i - 1], &b = segments[i];
        const float share = (away - float(a.distance)) / float(b.distance - a.distance);
        if (share <= 1) fovAim = std::lerp(float(a.focus), float(b.focus), clamp01(share));
    }
    const float step = float(shot->focus_speed_limt) * renderTime;
    fov += std::clamp(fovAim - fov, -step, step);
}

// ---- somebody, or the ball, from the stand ----

void CameraState_Replay_OffSide::onReset() {
    if (target) place(toFloat(target->rootAniCtrl->Position3D + mOwner->view->offset), toFloat(mOwner->view->rotation));
}

void CameraState_Replay_OffSide::onUpdate(float) {
    if (!target) return;
    const XVector3 offset = mOwner->view->offset;
    const vec3 from = mOwner->camera->node->position(), to = toFloat(target->rootAniCtrl->Position3D + offset);
    placeInBand(approach(from, to, 2 * distance(from, to) * renderTime), float(offset.y));
}

struct CameraState_Replay_Goal::Side { vec3 offset, rotation; };

CameraState_Replay_Goal::Side CameraState_Replay_Goal::side() const {
    const CameraConfig& config = CameraConfig::Singleton();
    const bool isRight = ballPosition().x > 0;
    return {toFloat(mOwner->view->offset + (isRight ? config.replay_right_offset : config.replay_left_offset)),
            toFloat(mOwner->view->rotation + (isRight ? config.replay_right_rotation : config.replay_left_rotation))};
}

void CameraState_Replay_Goal::onReset() { place(ballPosition() + side().offset, side().rotation); }

void CameraState_Replay_Goal::onUpdate(float sinceLogicFrame) {
    const CameraConfig& config = CameraConfig::Singleton();
    const vec3 from = mOwner->camera->node->position(), to = ballPosition() + side().offset;
    const vec3 at = approach(from, to, 2 * distance(from, to) * sinceLogicFrame);
    const float halfLength = float(config.replay_widthLimit);
    const float near = float(config.replay_zMinLimit), far = float(config.replay_zMaxLimit);
    place({std::clamp(at.x, -halfLength, halfLength), side().offset.y, std::clamp(at.z, near, far)}, side().rotation);
}

// ---- recorded matches ----

void CameraState_ReplayFree::onEnter() {
    const Handle<Node> own = mOwner->camera->node, set = own->parent();
    for (int i = 0; i < set->childCount(); ++i) if (set->child(i) != own) set->child(i)->setActive(false);
    mOwner->camera->setOn(true);
}

void CameraState_ReplayFree::onUpdate(float sinceLogicFrame) {
    if (!flight || flight->pause) return;
    const FreeFlight::Point &a = flight->pointA, &b = flight->pointB;
    const XNumber now = match().realTimePassed;
    if (b.time == 0 || now < a.time || now > b.time) return;
    const float share = clamp01((float(now - a.time) + sinceLogicFrame) / std::max(float(b.time - a.time), 0.001f));
    const Handle<Node> node = mOwner->camera->node;
    lens().fov = std::lerp(a.field, b.field, share);
    if (flight->type == FreeFlight::World) {
        node->setPosition(lerp(a.worldPos, b.worldPos, share));
        return node->setRotation(lerp(a.worldRoa, b.worldRoa, share));
    }
    vec3 base;
    const auto& men = match().playerList;
    if (flight->type == FreeFlight::Ball) base = ballBetween(match(), sinceLogicFrame);
    if (flight->type == FreeFlight::Man && size_t(flight->playerIdx) < men.size()) {
        const Player& man = *men[size_t(flight->playerIdx)];
        base = between(man.rootAniCtrl->LastData.Position3D, man.rootAniCtrl->Position3D, sinceLogicFrame);
    }
    // Round him, not through him: the direction turns and the distance changes.
    const float far = std::lerp(length(a.offset), length(b.offset), share);
    const vec3 offset = slerp(quat(), quat::between(a.offset, b.offset), share) * normalized(a.offset) * far;
    const vec3 turned = lerp(a.rotation, b.rotation, share);               // yaw, roll, pitch
    node->setPosition(base + offset);
    node->setRotation(quat::look(-offset) * quat::euler(turned.z, turned.x, turned.y));
}

// ---- a filmed lesson ----

XVector3 CameraState_SnapVideo::getOffset() {
    constexpr XNumber perFrame{0, 50}, most = 3;
    if (match().GameStateType() != MatchStateEnum::eRunning) return mOwner->view->offset;
    const bool isToTheRight = match().GetAttackTeam()->GetAttackDir(match().ball->position2D()).x >= 0;
    attackOffset = isToTheRight ? std::min(most, attackOffset + perFrame) : std::max(-most, attackOffset - perFrame);
    return mOwner->view->offset + XVector3(attackOffset, 0, 0);
}

void CameraState_SnapVideo::onEnter() {
    attackOffset = 0;
    place(ballPosition() + toFloat(mOwner->view->offset), toFloat(mOwner->view->rotation));
    lens().sees &= ~hiddenInPlay();
}

void CameraState_SnapVideo::onLeave() { lens().sees |= hiddenInPlay(); }

void CameraState_SnapVideo::onReset() {
    place(ballPosition() + toFloat(mOwner->view->offset), toFloat(mOwner->view->rotation));
    lens().fov = 30;
}

void CameraState_SnapVideo::onUpdate(float) {
    const vec3 offset = toFloat(getOffset()), from = mOwner->camera->node->position(), to = ballPosition() + offset;
    const float way = distance(from, to), speed = std::min(20.0f, way * way * 0.3f + 0.2f);
    placeInBand(approach(from, to, speed * renderTime), offset.y);
}
