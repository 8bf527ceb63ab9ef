// The net catches the ball: it gives way, slows it down and throws it back a little. Where it is tied to the frame and
// to the ground it gives less.
#include "config/settings/constants.h"
#include "football/sync_setting.h"
#include "match/pitch/goal_door.h"
#include "math/geometry3d.h"

XNumber DoorPlane::getDistance(XVector3 position) const {
    return Math3D::Distance_Point2RectArea(position, pos01, pos02, pos03, pos04);
}

XVector3 DoorPlane::getNormal() const { return XVector3::Cross(pos01 - pos03, pos02 - pos04).normalized(); }

XNumber DoorPlane::getMinFixdDistance(XVector3 position, XNumber radius) const {
    const XNumber toGround = XIntMath::Abs(position.y - pos01.y);
    XNumber distance = 0;
    switch (pType) {
        case Type::Forward: return 0;
        case Type::Top: distance = XIntMath::Abs(position.x - pos01.x); break;
        case Type::Left: distance = XIntMath::Min(XIntMath::Abs(position.x - pos01.x), toGround); break;
        case Type::Right: distance = XIntMath::Min(XIntMath::Abs(position.x - pos04.x), toGround); break;
        case Type::Back: distance = toGround; break;
    }
    return (distance - radius) * (distance - radius);
}

XNumber DoorPlane::getFixdDistance(XVector3 position) const {
    const XNumber toFoot = Math3D::Distance_Point2Segment(position, pos01, pos04);
    switch (pType) {
        case Type::Left: return XIntMath::Min(Math3D::Distance_Point2Segment(position, pos01, pos02), toFoot);
        case Type::Right: return XIntMath::Min(Math3D::Distance_Point2Segment(position, pos03, pos04), toFoot);
        case Type::Top:
        case Type::Back: return toFoot;
        case Type::Forward: break;
    }
    return 0;
}

XNumber GoalDoor::getElasticFactor(bool toPlane) {
    const ConstConfig& settings = ConstConfig::Singleton();
    return toPlane ? settings.InDoorElasticFactor : settings.OutDoorElasticFactor;
}

GoalDoor::NetResponse GoalDoor::getAcceleartion(bool hasGoal, const BallStep& step) {
    const XVector3 right = touch(mRightPlane, step, false).velocity;
    const XVector3 left = touch(mLeftPlane, step, false).velocity;
    XVector3 top = touch(mTopPlane, step, hasGoal).velocity;
    if (top != XVector3::zero && !pIsBallInside) top -= XVector3::up * ConstConfig::Singleton().GravityValue / 2;
    NetResponse response = touch(mBackPlane, step, false);
    response.velocity = right.ignoreX() + left.ignoreX() + top + response.velocity;
    return response;
}

GoalDoor::NetResponse GoalDoor::touch(DoorPlane& plane, const BallStep& step, bool hasGoal) const {
    const XVector3 middle = (plane.pos01 + plane.pos03) / 2, normal = (mCenterPos - middle).normalized();
    const XVector3 way = step.nextPos - step.curPos;
    const XNumber distance = plane.getDistance(step.nextPos);
    const auto side = [&](XVector3 point) { return XVector3::Dot(point - middle, normal); };
    const auto wasAway = [&] { return plane.getDistance(step.curPos) > step.radius; };

    const auto noContact = [&] { return NetResponse{{}, step.curPos, 0}; };
    const auto leave = [&] {
        plane.pIsColliding = false;
        return noContact();
    };
    const auto keepOn = [&](bool toPlane) {
        plane.pIsColliding = true;
        return press(plane, step, normal, toPlane, hasGoal);
    };
    // The net takes a part of the speed, turns what is left along it, and pushes the ball to this side.
    const auto firstTouch = [&](int towards) {
        plane.pIsColliding = true;
        const XVector3 damped = step.velocity * ConstConfig::Singleton().DoorDampingFlexFactor;
        const XNumber into = XVector3::Dot(damped, normal);
        return NetResponse{-(damped - normal * into) + normal * (XIntMath::Abs(into) * towards), step.curPos, 0};
    };

    if (pIsBallInside) {
        if (side(step.nextPos) <= 0) return plane.pIsColliding ? keepOn(false) : firstTouch(1);
        if (distance > step.radius) return leave();
        return !plane.pIsColliding && wasAway() ? firstTouch(1) : keepOn(true);
    }
    if (!plane.pIsColliding) {
        if (distance < step.radius) return firstTouch(-1);
        if (XVector3::Dot(way, normal) <= 0) return leave();
        const bool sameSide = side(step.nextPos) * side(step.curPos) > 0;
        if (sameSide || plane.getDistance(step.curPos) + distance > way.magnitude() + step.radius) return noContact();
        return firstTouch(-1);
    }
    if (!Math3D::Is_PointInRectZone(step.curPos, plane.pos01, plane.pos02, plane.pos03, plane.pos04)) return leave();
    if (XVector3::Dot(way, normal) > 0) return keepOn(true);
    return side(step.curPos) < 0 && wasAway() ? leave() : keepOn(false);
}

/// The ball stays in the net, which pulls like a spring until it gives no more.
GoalDoor::NetResponse GoalDoor::press(const DoorPlane& plane, const BallStep& step, XVector3 normal, bool toPlane,
                                      bool hasGoal) const {
    const ConstConfig& settings = ConstConfig::Singleton();
    const XVector3 velocity = step.velocity;
    const XNumber tied = plane.getMinFixdDistance(step.curPos, step.radius);
    const XNumber limit = tied <= 0.15_x ? -13.33_x * tied * tied + 4 * tied : 1;
    const XNumber depth = plane.getDistance(step.nextPos) + step.radius;
    if (depth < limit) {
        const XNumber pull = getElasticFactor(toPlane) * depth, direction = toPlane ? -1 : 1;
        const XVector3 along = XVector3::Project(velocity, plane.pos01 - plane.pos02).normalized();
        const XVector3 spring = normal * (pull / settings.BallMass) * direction;
        const XVector3 friction =
            along * (settings.DoorFrictionFactor * getElasticFactor(toPlane) * depth / settings.BallMass) * direction;
        return {(spring + friction) * step.fDeltaTime, step.curPos, 0};
    }

    const XNumber turn = (XVector3::Dot(velocity, normal) > 0) == pIsBallInside ? 1 : -1;
    XVector3 stopped = (velocity * -XNumber::half + XVector3::Project(velocity, normal) * turn) *
                       settings.DoorDampingRigFactor * 1.4_x;
    if (plane.pType == DoorPlane::Type::Top && !hasGoal) {
        // On the roof the ball comes to rest once it would not rise any more.
        const XNumber frame = SyncSetting::interval;
        const XNumber rise =
            (stopped + velocity).magnitude() * frame + XNumber::half * stopped.magnitude() * frame * frame;
        if (rise + XNumber::half * settings.GravityValue * frame * frame <= 0)
            stopped = {0, -velocity.y - settings.GravityValue * step.fDeltaTime, 0};
    }
    return {stopped, XVector3::Lerp(step.curPos, step.nextPos, limit / depth), step.fDeltaTime * limit / depth};
}
