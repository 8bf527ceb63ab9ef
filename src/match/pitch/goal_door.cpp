/*
 * Builds a goal from eight corners, tells when the ball passes through its mouth, and works out
 * where shots may go. Goal detection is split in two: crossDoor() is pure geometry, while
 * updateBall() adds the direction and keeps the inside flag that reset() clears. The shot methods
 * rest on the mouth's corners, put in order of z for the shooting side.
 */
#include "match/pitch/goal_door.h"

#include "config/settings/constants.h"
#include "config/settings/match.h"
#include "math/random.h"

using PlaneType = DoorPlane::Type;

// Neighbouring planes share corners. The centre is the middle of the diagonal from a front foot to
// the opposite top corner at the back.
GoalDoor::GoalDoor(DoorType type, XVector3 pos01, XVector3 pos02, XVector3 pos03, XVector3 pos04, XVector3 pos11,
                   XVector3 pos12, XVector3 pos13, XVector3 pos14)
    : pDoorType(type), mForwardPlane{PlaneType::Forward, pos01, pos02, pos03, pos04},
      mBackPlane{PlaneType::Back, pos11, pos12, pos13, pos14},
      mRightPlane{PlaneType::Right, pos11, pos12, pos02, pos01},
      mLeftPlane{PlaneType::Left, pos04, pos03, pos13, pos14}, mTopPlane{PlaneType::Top, pos02, pos12, pos13, pos03},
      mCenterPos((pos01 + pos13) / 2) {}

// The left goal gets its corners by mirroring, so the first post lies towards -z on the right goal
// and towards +z on the left one. The methods that sort posts by z depend on this.
static XVector3 ofSide(DoorType type, XVector3 corner) {
    return type == DoorType::RightDoor ? corner : corner.XZMirror();
}

GoalDoor::GoalDoor(DoorType type, const GoalDoorConfig& c)
    : GoalDoor(type, ofSide(type, c.pos01), ofSide(type, c.pos02), ofSide(type, c.pos03), ofSide(type, c.pos04),
               ofSide(type, c.pos11), ofSide(type, c.pos12), ofSide(type, c.pos13), ofSide(type, c.pos14)) {}

void GoalDoor::reset() {
    pIsBallInside = false;
    for (DoorPlane* net : {&mTopPlane, &mBackPlane, &mLeftPlane, &mRightPlane}) net->pIsColliding = false;
}

// ---- Goals ----

bool GoalDoor::crossDoor(XVector3 cur, XVector3 next) const {
    const DoorPlane& mouth = mForwardPlane;
    const XNumber goalLine = mouth.pos01.x, radius = ConstConfig::Singleton().BallRadius;
    if (cur == next || XIntMath::Abs(cur.x - goalLine) > 1.5_x) return false;

    // The centre of the ball must pass this plane, one radius beyond the goal line, for the whole
    // ball to be over.
    const XNumber behind = goalLine > 0 ? goalLine + radius : goalLine - radius;
    const XNumber before = behind - cur.x, after = next.x - behind;
    // Equal signs mean that the step passes the plane, in either direction. A point exactly on it
    // belongs to the -x side, so a ball that stops there is not counted again on the next step.
    // This also rules out a zero divisor below.
    if ((before >= 0) != (after > 0)) return false;
    // With the plane at 52.1, a step from 51.9 to 52.3 gives 0.2 and 0.2, so height and width are
    // checked halfway along it.
    const XVector3 there = cur + (next - cur) * (before / (before + after));
    return there.y <= mouth.pos02.y && there.z >= XIntMath::Min(mouth.pos01.z, mouth.pos04.z) &&
           there.z <= XIntMath::Max(mouth.pos01.z, mouth.pos04.z);
}

bool GoalDoor::updateBall(XVector3 cur, XVector3 next, XVector3 curVel) {
    if (!crossDoor(cur, next)) return false;
    const bool isInwards = (mForwardPlane.pos01.x < 0) != (curVel.x > 0);
    // A ball coming out through the mouth without having been recorded inside must not turn the
    // flag on.
    if (!pIsBallInside && !isInwards) return false;
    pIsBallInside = !pIsBallInside;                    // a ball that was inside has come out again
    return pIsBallInside;
}

// ---- Shots ----

XVector3 GoalDoor::getShootTargetPos(bool isHit, XNumber radius, XVector3 ballPos) const {
    const auto [foot, top, otherTop, otherFoot] =
        std::tie(mForwardPlane.pos01, mForwardPlane.pos02, mForwardPlane.pos03, mForwardPlane.pos04);
    if (ShootTargetOffsetPos) return *ShootTargetOffsetPos + XVector3(foot.x, 0, 0);

    const auto between = [](XNumber from, XNumber to) { return XIntMath::Lerp(from, to, XRandom::Range(0_x, 1_x)); };
    // The radius takes the sign of the first post's z, so subtracting it from that post, or adding
    // it to the other, moves towards the middle on both goals.
    const XNumber inwards = foot.z > 0 ? radius : -radius, bar = top.y - radius, post = XIntMath::Abs(foot.z);
    if (isHit) {
        const XNumber y = between(foot.y, bar);
        return {foot.x, y, between(foot.z - inwards, otherFoot.z + inwards)};
    }
    const XNumber y = between(foot.y, bar + 2);
    const XVector2 toGoal = getCenter() - ballPos.xz();
    // From nearer than 20 m a high miss may pass anywhere over the bar, up to 1 m beyond either
    // post. Lower or longer misses go wide below.
    if (y >= bar && toGoal.magnitude() < 20) return {foot.x, y, between(post + 1, -post - 1)};
    const XNumber wide = between(XIntMath::Abs(foot.z - inwards), post + 1);
    return {foot.x, y, XRandom::Range(0, 2) != 0 ? -wide : wide};
}

// Expects the side that shoots at this goal: Left for the right goal, Right for the left one. With
// the other side the min and max corners would change places.
GoalDoor::ShootRange GoalDoor::mouthSeenBy(TeamPosition teamPosition) const {
    const DoorPlane& mouth = mForwardPlane;
    return teamPosition == TeamPosition::Left ? ShootRange{mouth.pos01, mouth.pos04, mouth.pos02, mouth.pos03}
                                              : ShootRange{mouth.pos04, mouth.pos01, mouth.pos03, mouth.pos02};
}

GoalDoor::ShootRange GoalDoor::GetShootSuccessRange(TeamPosition teamPosition, bool isShootTrueRange) const {
    const ShootRange mouth = mouthSeenBy(teamPosition);
    const XNumber width = mouth.door_down_maxZ.z - mouth.door_down_minZ.z;
    const XNumber height = mouth.door_up_maxZ.y - mouth.door_down_minZ.y;
    // With a width of 7.2 and goalr 0.06, the ends lie at 3.54 either way for the true range and
    // at 3.66 with the frame. The range is rebuilt around z = 0 with its lower edge on the ground.
    const XNumber frame = isShootTrueRange ? -ConstConfig::Singleton().goalr : ConstConfig::Singleton().goalr;
    const XNumber low = -width / 2 - frame, high = width / 2 + frame, top = height + frame;
    return {{mouth.door_down_minZ.x, 0, low}, {mouth.door_down_maxZ.x, 0, high}, {mouth.door_up_minZ.x, top, low},
            {mouth.door_up_maxZ.x, top, high}};
}

// Unlike the range above, this one starts from the real corners and also lifts the lower ones off
// the ground by the radius.
GoalDoor::ShootRange GoalDoor::GetShootSuccessRange1(TeamPosition teamPosition) const {
    const XNumber r = ConstConfig::Singleton().goalr;
    const ShootRange mouth = mouthSeenBy(teamPosition);
    return {mouth.door_down_minZ + XVector3(0, r, r), mouth.door_down_maxZ + XVector3(0, r, -r),
            mouth.door_up_minZ + XVector3(0, -r, r), mouth.door_up_maxZ + XVector3(0, -r, -r)};
}

GoalDoor::ShootDirections GoalDoor::GetShootSuccessDirection(TeamPosition teamPosition, XVector3 oPos,
                                                             bool isShootTrueRange) const {
    const ShootRange range = GetShootSuccessRange(teamPosition, isShootTrueRange);
    const XVector2 minZ = (range.door_down_minZ - oPos).xz(), maxZ = (range.door_down_maxZ - oPos).xz();
    // The Left side shoots towards +x and so has +z on its left; for the other side it is the
    // reverse.
    return teamPosition == TeamPosition::Left ? ShootDirections{maxZ, minZ} : ShootDirections{minZ, maxZ};
}

XNumber GoalDoor::getEnergyByPosition(XVector3 position) const {
    const XNumber radius = ConstConfig::Singleton().BallRadius;
    const XNumber low = mForwardPlane.pos01.y + radius, bar = mForwardPlane.pos02.y - radius;
    // These are ground points, so their y holds the pitch's z, and this is half the mouth's width
    // less the radius.
    const XNumber half = XIntMath::Abs(upPosition().y - downPosition().y) / 2 - radius;
    // Beside the mouth one scale runs up to 2 m over the bar; within its width the scale starts
    // again at the bar. With low 0.1 and bar 2.3, a height of 1.2 gives 0.5 inside but about 0.26
    // beside, and 3.3 over the bar gives 0.5.
    if (XIntMath::Abs(position.z) >= half) return XIntMath::InverseLerp(low, bar + 2, position.y);
    return position.y < bar ? XIntMath::InverseLerp(low, bar, position.y)
                            : XIntMath::InverseLerp(bar, bar + 2, position.y);
}
