#include "match/rules/lagging_ball.h"

#include "config/settings/ball.h"
#include "football/sync_setting.h"

namespace {

/// The axis that needs longer goes at full speed. The other one need not hurry, unless its way is long too.
XNumber otherSpeed(XNumber way, XNumber fullSpeed, XNumber slowerWay, XNumber slowerSpeed, const BallAftering& limits) {
    const XNumber straight = way * slowerSpeed / slowerWay;
    return XIntMath::Interpolation(way, limits.disMin, limits.disMax, XIntMath::Min(fullSpeed, straight), fullSpeed);
}

}  // namespace

XVector2 chaseBall(XVector2 point, XVector2 ball, const BallAftering& limits, XNumber goalLineX) {
    if (XVector2::Distance(ball, point) <= 0.4_x) return point;
    const XVector2 way = ball - point;
    const XNumber wayX = XIntMath::Abs(way.x), wayZ = XIntMath::Abs(way.y);
    XNumber x = limits.vxMax.GetInterpolation(XIntMath::Abs(ball.x - goalLineX)), z = limits.vyMax;
    if (wayX / x >= wayZ / z) z = otherSpeed(wayZ, z, wayX, x, limits);
    else x = otherSpeed(wayX, x, wayZ, z, limits);
    return point + XVector2(way.x > 0 ? x : -x, way.y > 0 ? z : -z) * SyncSetting::interval;
}
