#include "ui/effects/tilt.h"

#include "core/clock.h"
#include "engine/input.h"
#include "engine/ui_box.h"
#include "resources/manager.h"
#include "ui/framework/covered.h"

using engine::Handle;
using engine::Node;

// ---- one value for all ----

Handle<UIGyroManager> UIGyroManager::GetInstance() {
    static Handle<UIGyroManager> instance;
    if (!instance) {
        const Handle<Node> root = ResManger::newGameObject("[UIGyroManager]", "tilt");
        engine::keepOverScenes(root);
        instance = root->add<UIGyroManager>();
    }
    return instance;
}
float UIGyroManager::GetTouchX() { return engine::input::tilt().x; }

bool UIGyroManager::stepTo(float goal) {
    const float way = goal - curX;
    if (std::abs(way) <= moveMaxDelta) return true;
    curX += way > 0 ? moveMaxDelta : -moveMaxDelta;
    return false;
}

void UIGyroManager::fixedStep() {
    if (UIGyroRotaterY::enabledCount() <= 0) return;
    constexpr float stillSeconds = 1, deafSeconds = 0.35f;
    const float tilt = GetTouchX(), away = tilt - lastPullbackX;
    switch (eState) {
        using enum EGyroState;
        case eNormal:
            targetX = away;
            if (std::abs(targetX) > beginMoveThreshold) eState = eMoving;
            break;
        case eMoving:
            targetX = away;
            if (stepTo(targetX)) eState = eReach;
            break;
        case eReach:
            targetX = curX = away;
            lastPullbackX = tilt;
            eState = eBeginWaitForPullBack;
            break;
        case eBeginWaitForPullBack:
            waitPullTimer = stillSeconds;
            eState = eWaitingForPullBack;
            break;
        case eWaitingForPullBack:
            targetX = away;
            if (std::abs(targetX) > beginMoveThreshold) eState = eNormal;
            else if ((waitPullTimer -= frameClock.fixedDelta) < 0) eState = ePullBackStart;
            break;
        case ePullBackStart:
            targetX = 0;
            eState = ePullBackMove;
            break;
        case ePullBackMove:
            if (stepTo(targetX)) eState = ePullBackReach;
            break;
        case ePullBackReach:
            curX = targetX;
            lastPullbackX = tilt;
            waitPullEnterNormalTimer = deafSeconds;
            eState = ePullBackEnteringNormal;
            break;
        case ePullBackEnteringNormal:
            if ((waitPullEnterNormalTimer -= frameClock.fixedDelta) < 0) eState = eNormal;
            break;
    }
    if (std::abs(curX - lastX) <= 0.000001f) return;
    lastX = curX;
    UIGyroRotaterY::SetGyroValue(curX, 1);
}

// ---- around an axis ----

void UIGyroRotaterY::begin() {
    if (isBegun || !pureTrans) return;
    pureTransInitPos = pureTrans->position();
    pureTransInitRot = pureTrans->rotation();
    pureTrans->setPosition(pureTransInitPos - vecForward * targetOffsetZ);
    UIGyroManager::GetInstance();
    rotateCenterPos = pureTrans->toWorld(centerLocalOffset);
    worldOffset = pureTrans->matrix().direction(centerLocalOffset);
    localRotateCenterRot = pureTrans->localRotation();
    isBegun = true;
}

void UIGyroRotaterY::BindTrans(Handle<Node> other) {
    if (other == pureTrans) return;
    Clear();
    pureTrans = other;
    begin();
}
void UIGyroRotaterY::Clear() {
    if (!std::exchange(isBegun, false)) return;
    if (pureTrans) pureTrans->setPosition(pureTransInitPos), pureTrans->setRotation(pureTransInitRot);
    pureTrans = {};
}
void UIGyroRotaterY::InitByOtherComponent(const UIGyroRotaterY& other) {
    centerLocalOffset = other.centerLocalOffset, centerRotateRange = other.centerRotateRange, selfRotateRange = other.selfRotateRange;
}

void UIGyroRotaterY::everyFrame() {
    if (!isBegun || !pureTrans || isCovered(*node)) return;
    const auto turn = [](vec2 range) { return quat::turn(vecUp, mix(range.x, range.y, magnitude)); };
    const auto moves = [](vec2 range) { return std::abs(range.y - range.x) > 1; };
    if (moves(centerRotateRange)) pureTrans->setPosition(rotateCenterPos - turn(centerRotateRange) * worldOffset);
    if (moves(selfRotateRange)) pureTrans->setLocalRotation(turn(selfRotateRange) * localRotateCenterRot);
}

// ---- with gravity ----

/// Of a window's box that from its anchors, of anything else the local one.
static vec3 getPosition(const Node& node) {
    const engine::Box* const box = node.box();
    return box ? vec3{box->offset().x, box->offset().y, node.localPosition().z} : node.localPosition();
}
static void setPosition(Node& node, vec3 place) {
    if (engine::Box* const box = node.box()) box->offset = place.xy();
    else node.setLocalPosition(place);
}

void UINeedGyro::setTarget(Handle<Node> next) {
    resetRunningTarget();
    runningTarget = next;
    if (next) targetOriginPos = getPosition(*next), targetOriginEuler = next->localEuler();
    setOn(bool(next));
}
void UINeedGyro::resetRunningTarget() {
    if (!runningTarget) return;
    setPosition(*runningTarget, targetOriginPos);
    runningTarget->setLocalEuler(targetOriginEuler);
}

void UINeedGyro::lateFrame() {
    if (!runningTarget || isCovered(*node)) return;
    const vec3 pull = normalized(engine::input::tilt());
    const float aside = (pull.x + 1) / 2, along = std::abs(pull.y), away = std::abs(pull.z), seconds = frameClock.delta;
    quat turn = runningTarget->localRotation();
    const struct { const vec3& range; float input; vec3 axis; } channels[] = {
        {xRotationRange, along, vecRight}, {yRotationRange, aside, vecUp}, {zRotationRange, away, vecForward}};
    for (const auto& [range, input, axis] : channels)
        if (range.z != 0) turn = slerp(turn, quat::euler(axis * mix(range.x, range.y, input)), seconds * range.z);
    runningTarget->setLocalRotation(turn);
    if (hPositionRange.z == 0 && vPositionRange.z == 0) return;
    const vec3 at = getPosition(*runningTarget);
    setPosition(*runningTarget, {mix(at.x, mix(hPositionRange.x, hPositionRange.y, aside), seconds * hPositionRange.z),
                                 mix(at.y, mix(vPositionRange.x, vPositionRange.y, along), seconds * vPositionRange.z), at.z});
}
