/*
 * Fits the velocity of a kick to what the animation of the touch can give. Two functions correct
 * it in place and report whether they did; the third only judges a candidate.
 */
#include "match/goals/goal_data.h"

#include "config/settings/passing.h"
#include "config/tables/contact.h"
#include "math/geometry2d.h"
#include "math/rotations.h"

using GoalStateData::Pass;

/// Where a table's lowest speed is above its highest, the lowest counts.
static XNumber speedWithin(const Area3DDataConfigItem& touch, XNumber speed) {
    return std::max(std::min(speed, touch.speedLimitMax), touch.speedLimitMin);
}

bool Pass::LimitKickBallVelocity1(const Area3DDataConfigItem* touch, XVector3& velocity) {
    if (!touch) return false;
    const XNumber speed = velocity.magnitude(), possible = speedWithin(*touch, speed);
    if (possible == speed) return false;
    velocity = velocity.normalized() * possible;
    return true;
}

bool Pass::LimitKickBallVelocityDir(XVector2 dir, const Area3DDataConfigItem* touch, XVector3& velocity,
                                    XNumber distance) {
    if (!touch) return false;
    const XNumber speed = velocity.magnitude(), possible = speedWithin(*touch, speed);
    const XNumber limit = PassBallConfig::Singleton().angleLimit.getValue(distance);
    const XNumber angle = Math2D::Angle_Dir2Dir(dir, velocity.xz());
    const bool isTurned = XIntMath::Abs(angle) > limit;
    XVector3 way = velocity.normalized();
    if (isTurned) {
        // The wanted direction with the old horizontal speed and `y`, so the climb stays as steep.
        // It is then turned by the limit, with the sign of the angle: with a limit of 10, -25
        // becomes -10.
        const XVector2 ahead = dir.normalized() * velocity.xz().magnitude();
        way = XQuaternion::AngleAxisY(angle > 0 ? limit : -limit) * XVector3(ahead.x, velocity.y, ahead.y).normalized();
    }
    velocity = way * possible;
    return isTurned || possible != speed;
}

bool Pass::LimitKickBallVelocityForChoosePoint(const Area3DDataConfigItem* touch, XVector3 velocity) {
    if (!touch) return false;
    const auto& config = PassBallConfig::Singleton().passSafePosition;
    const XNumber speed = velocity.magnitude();
    // Uses the animation's own speeds with a margin, not the limits above. With a minimum of 3 and
    // a margin of 5 the lower bound is 0, so nothing is too slow.
    return speed > touch->animSpeedMax + config.speedMaxAdd ||
           speed < std::max(touch->animSpeedMin - config.speedMinSub, XNumber::zero);
}
