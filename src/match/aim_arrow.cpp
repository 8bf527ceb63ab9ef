/*
 * Turns the arrow of a set piece frame by frame and lets the camera's yaw follow it within a
 * range. `resetAimRotationY` takes the middle of that range from the present direction, so
 * `aimDirection` must be set before it is called. `setDirection` then measures against that
 * middle.
 */
#include "match/aim_arrow.h"

#include "math/geometry2d.h"

namespace {

XNumber yawOf(XVector3 direction) { return Math2D::Angle_Dir2Dir(XVector2::down, direction.xz()); }

/// A thumb trembles: nine raw steps are nothing.
XNumber steady(XNumber now, XNumber target) { return XIntMath::Abs(target - now).raw <= 9 ? now : target; }

}  // namespace

void AimArrowOnGround::onEnable(bool isUsers, XNumber best) {
    isEnable = true;
    isSeen = isUsers;
    // For anybody else the values below keep what they had, as they serve the user's own view.
    if (!isSeen) return;
    bestEnergy = best;
    setCurve(nullptr, 0, Bend::Straight);
}

XVector3 AimArrowOnGround::setDirection(XVector3 target, bool atOnce) {
    if (target == aimDirection || target == XVector3::zero) return aimDirection;
    target = {steady(aimDirection.x, target.x), steady(aimDirection.y, target.y), steady(aimDirection.z, target.z)};
    const XNumber angle = Math2D::Angle_Dir2Dir(aimDirection.xz(), target.xz());
    if (XIntMath::Abs(angle) <= 3) return aimDirection = target;

    // With 10 degrees to go, seven calls turn one degree each and the eighth takes the last three.
    // Normalizing restores length 1 after the rotation; the factor does not change the direction.
    aimDirection = atOnce ? target : (aimDirection.rotate(angle > 0 ? 1 : -1) * 500).normalized();
    // The camera follows the arrow, but never so far that the goal leaves the picture.
    const XVector2 middle = Math2D::Rotate_Dir2Dir(middleRotationY, XVector2::down);
    const XNumber aside = Math2D::Angle_Dir2Dir(middle, aimDirection.xz());
    // With a middle of 90 and a range of 20, an arrow 35 degrees aside gives 110. Clamping the
    // difference, not the yaw itself, avoids trouble where angles wrap around.
    aimRotationY = middleRotationY + XIntMath::Clamp(aside, -deltaAimRotationY, deltaAimRotationY);
    return aimDirection;
}

void AimArrowOnGround::resetAimRotationY(XNumber deltaRotationY) {
    aimRotationY = middleRotationY = yawOf(aimDirection);
    deltaAimRotationY = deltaRotationY;
}
