/*
 * Turns pass settings into numbers for a kick: the launch of a lob, the speed a ball should have
 * on arrival, and the time a receiver has to spare. The methods read their settings and change
 * none of them; results go back by return value, and in one case also through a reference. Lob
 * calculation also takes gravity and ball radius from the ConstConfig singleton.
 */
#include "config/settings/passing.h"

#include "config/setting_class.h"
#include "config/settings/constants.h"

SETTING_CLASSES(PassBallConfig, PassHighConfig)

using Lob = PassBallConfig::KickBallSpeedCalculateParams;

Lob::Result Lob::calculate(XNumber d, XNumber h, const Param& param) {
    if (d <= 0) return {};
    const ConstConfig& constants = ConstConfig::Singleton();
    Result kick;
    // The minimum is applied last, so it wins over v1_max. It must be above zero, because the next
    // line divides by v1.
    kick.v1 = XIntMath::Max(XIntMath::Min(param.mul * d + param.add, param.v1_max), param.v1_min);
    kick.t = d / kick.v1;
    // Solves h + v2*t + g*t*t/2 = 0 for v2, with g negative for a fall. With g = -10, t = 2 and a
    // drop of 1, v2 = 10 - 0.5 = 9.5.
    kick.v2 = -constants.GravityValue * kick.t / 2 - XIntMath::Max(h - constants.BallRadius, 0) / kick.t;
    // The bounds are shares of v1, so they limit how steep the kick is; t keeps its earlier value.
    kick.v2 = XIntMath::Max(XIntMath::Min(kick.v2, kick.v1 * param.n_max), kick.v1 * param.n_min);
    return kick;
}

XNumber PassBallConfig::PassArrivedSpeeds::getValue(XNumber dis, XNumber property, XNumber correction) const {
    const auto speed = [&](const PassArrivedSpeed& passer) { return speedAt(passer.dis2Speed, dis) + correction; };
    // Without a table the answer is a bare 0, to which no correction is added.
    if (passArrivedSpeeds.empty()) return 0;
    if (property <= passArrivedSpeeds.front().property) return speed(passArrivedSpeeds.front());
    if (property >= passArrivedSpeeds.back().property) return speed(passArrivedSpeeds.back());
    // Finds the neighbours in skill and blends their speeds: skills 50 and 100 with speeds 6 and
    // 10 give 8 for skill 75.
    for (size_t i = 0; i + 1 < passArrivedSpeeds.size(); ++i) {
        const PassArrivedSpeed &worse = passArrivedSpeeds[i], &better = passArrivedSpeeds[i + 1];
        if (worse.property <= property && property <= better.property)
            return XIntMath::Interpolation(property, worse.property, better.property, speed(worse), speed(better));
    }
    return 0;
}

bool PassBallConfig::UnhurriedTime::getUnhurriedTime(
    XVector2 posTarget, XVector2 posReceiver, XVector2 posDefencer, XNumber timeReceiver, XNumber timeDefencer,
    XNumber timeBall, BallKickType lastKick, XNumber& timeDiff) const {
    const XNumber ahead = timeDefencer - timeReceiver;
    XNumber margin = XIntMath::Min(timeReceiver - timeBall, ahead);
    // A receiver who gets there before the ball or after the defender has a negative margin; for a
    // through pass it counts as none.
    if (lastKick == BallKickType::PassThrough && margin < 0) margin = 0;
    // The earlier he is, the sooner he is rid of the ball, unless the defender comes from another side.
    const XNumber angle = XVector2::Angle(posReceiver - posTarget, posDefencer - posTarget);
    const XNumber extra = ahead >= receiverAndDefencer ? deplymentAdd.getValue(angle) : 0;
    // From refMax on, the curve is not consulted and he counts as wholly unready.
    const XNumber ready =
        angle >= deploymentNeed.refMax ? 0 : XIntMath::Clamp01(margin / deploymentNeed.getValue(angle) + extra);
    // Ready 0 costs disposeBallMax, ready 1 disposeBallMin. With 0.8 and 0.2, ready 0.5 and 1
    // second ahead, 0.5 remains. It is written even when the result is false.
    timeDiff = ahead - XIntMath::Interpolation(ready, 0, 1, disposeBallMax, disposeBallMin);
    return timeDiff >= absoluteUnhurriedTime;
}
