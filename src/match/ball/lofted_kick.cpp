/*
 * Solves a lofted pass in closed form: a rise slowed to a standstill, then a fall from rest at a
 * rate of its own.
 */
#include "match/ball/lofted_kick.h"

#include "config/settings/constants.h"

KickResult GetPassThroughHighResult(XVector3 velocity, XNumber y0, const FootballConfig::PassThroughHighAccelerate& c,
                                    XNumber axParam) {
    const XNumber rise = XIntMath::Abs(velocity.y);
    const XVector2 direction = velocity.xz().normalized();
    KickResult result;
    result.type = KickResult::CurveType::ThroughHigh;
    result.v = velocity;
    result.a = {-axParam * direction.x, c.ay_0, -axParam * direction.y};
    result.ay2 = c.ay_0 * c.ay_a;
    result.t0 = rise / c.ay_0;
    const XNumber top = y0 + rise / 2 * result.t0 - ConstConfig::Singleton().BallRadius;
    // A top below the ball's radius would put a negative number under the root, so it counts as no
    // fall.
    result.t2 = XIntMath::Sqrt(XIntMath::Max(2 * top / result.ay2, 0));
    result.t1 = result.t0 + result.t2;
    return result;
}
