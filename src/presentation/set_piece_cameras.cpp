#include <cmath>

#include "match/game_match.h"
#include "presentation/camera_states.h"
#include "presentation/render_time.h"

// ---- behind the arrow ----

void AimCamera::onEnter() {
    before = lens();
    rotationBefore = mOwner->camera->node->localRotation();
    lens().fov = 40;
    lens().far = 300;
    lens().near = seat.near;
}

void AimCamera::onLeave() {
    lens().fov = before.fov;
    lens().far = before.far;
    lens().near = before.near;
    mOwner->camera->node->setLocalRotation(rotationBefore);
}

float AimCamera::aimed() const {
    const AimArrowOnGround& arrow = match().pAimArrowOnGround;
    const vec3 ahead = toFloat(arrow.aimDirection);
    return seat.atOnce ? std::atan2(-ahead.x, -ahead.z) / radians : float(arrow.aimRotationY);
}

void AimCamera::onReset() {
    angle = aimed();
    apply();
}

void AimCamera::onUpdate(float) {
    constexpr float degreesPerSecond = 30;
    const float aim = aimed(), step = seat.atOnce ? 360 : renderTime * degreesPerSecond;
    if (angle == aim) return;
    angle += std::clamp(aim - angle, -step, step);
    apply();
}

void AimCamera::apply() {
    const AimArrowOnGround& arrow = match().pAimArrowOnGround;
    const vec3 ahead = quat::turn(vecUp, angle) * vec3{0, 0, -1};
    const vec3 at = toFloat(seat.fromBase ? arrow.basePosition : arrow.position) - ahead * seat.behind;
    place({at.x, seat.height, at.z}, {seat.pitch, angle - 180, 0});
}

CameraState_CornerKick::CameraState_CornerKick() : AimCamera({.behind = 6.6f, .height = 5, .pitch = 19.5f}) {}
CameraState_FreeKick::CameraState_FreeKick() : AimCamera({.behind = 6.6f, .height = 2.4f, .pitch = 9, .atOnce = true}) {}
CameraState_GoalKick::CameraState_GoalKick()
    : AimCamera({.behind = 7.35f, .height = 1.75f, .fromBase = true, .near = 4.8f}) {}

// ---- penalty ----

void CameraState_Penalty::onEnter() { fovBefore = std::exchange(lens().fov, 15.0f); }
void CameraState_Penalty::onLeave() { lens().fov = fovBefore; }
void CameraState_Penalty::onReset() {
    const bool isRight = ballPosition().x > 0;
    place({isRight ? 16.7f : -16.7f, 3.5f, 0}, {6.8f, isRight ? 90.0f : 270.0f, 0});
}
