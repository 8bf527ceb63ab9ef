#include "match/ball/rolling.h"

#include "config/settings/constants.h"

XNumber BallRollCalculator::calculate_len(XNumber v, XNumber t, const BallRollConfig& cfg) {
    struct Band { XNumber threshold, acceleration; };
    XNumber length = 0;
    for (const auto& [threshold, acceleration] : {Band{cfg.BallRollAccelerationThreshold1, cfg.BallRollAcceleration0},
                                                  {cfg.BallRollAccelerationThreshold2, cfg.BallRollAcceleration1},
                                                  {cfg.BallRollAccelerationThreshold3, cfg.BallRollAcceleration2},
                                                  {0, cfg.BallRollAcceleration3}}) {
        if (v <= threshold) continue;
        const XNumber inBand = (threshold - v) / acceleration, spent = XIntMath::Min(t, inBand);
        length += v * spent + acceleration / 2 * spent * spent;
        if (t <= inBand) break;
        t -= inBand;
        v = threshold;
    }
    return length;
}

XNumber BallRollCalculator::calculate_speed(XNumber length, XNumber deltaTime, const BallRollConfig& cfg) {
    const XNumber tolerance = length / 100;
    XNumber low = 0, high = 100, middle;
    for (int probe = 0; probe < 10; ++probe) {
        middle = (low + high) / 2;
        const XNumber rolled = calculate_len(middle, deltaTime, cfg);
        if (length - tolerance <= rolled && rolled <= length + tolerance) break;
        (rolled < length ? low : high) = middle;
    }
    return middle;
}

// Both walk backwards from the end speed: through its own band first, then through the faster ones.

XNumber BallRollCalculator::GetBallRollSpeedByEndSpeed(XNumber s, XNumber vt) {
    const BallRollConfig& cfg = ConstConfig::Singleton().rollConfig;
    const XNumber thresholds[] = {cfg.BallRollAccelerationThreshold3, cfg.BallRollAccelerationThreshold2,
                                  cfg.BallRollAccelerationThreshold1};
    const XNumber accelerations[] = {cfg.BallRollAcceleration3, cfg.BallRollAcceleration2, cfg.BallRollAcceleration1,
                                     cfg.BallRollAcceleration0};
    int band = 0;
    while (band < 3 && vt > thresholds[band]) ++band;
    for (; band < 3; ++band) {
        const XNumber upper = thresholds[band];
        const XNumber way = (vt * vt - upper * upper) / (2 * accelerations[band]);
        if (s - way <= 0) break;
        s -= way;
        vt = upper;
    }
    return XIntMath::Sqrt(vt * vt - 2 * accelerations[band] * s);
}

XNumber KickBallSpeedPredictor::GetBallRollSpeedByEndSpeed(XNumber s, XNumber e) {
    const BallRollConfig& cfg = ConstConfig::Singleton().rollConfig;
    const XNumber thresholds[] = {cfg.BallRollAccelerationThreshold3, cfg.BallRollAccelerationThreshold2};
    const XNumber accelerations[] = {cfg.BallRollAcceleration3, cfg.BallRollAcceleration2, cfg.BallRollAcceleration1};
    int band = e <= thresholds[0] ? 0 : e < thresholds[1] ? 1 : 2;
    for (; band < 2; ++band) {
        const XNumber upper = thresholds[band];
        const XNumber way = (upper + e) * ((e - upper) / accelerations[band]) * XNumber::half;
        if (s < way) break;
        s -= way;
        e = upper;
    }
    return XIntMath::Sqrt(e * e - 2 * accelerations[band] * s);
}

KickBallSpeedPredictor::CrossSection KickBallSpeedPredictor::GetCrossSectionBallRollSpeed(
    XNumber s, XNumber t, XNumber v1, XNumber v2, XNumber a1, XNumber a3, XNumber t2, XNumber s2) {
    const XNumber k = v2 + a3 * (t - t2 - v1 / a1);
    const XNumber way = s - s2 + v2 * v2 / (2 * a3) - v1 * v1 / (2 * a1);
    // p·v² + q·v + r = 0
    const XNumber p = (a3 - a1) / (2 * a1 * a1), q = k / a1, r = k * k / (2 * a3) - way;
    // The square root moves in steps of 1/32: the factors keep two more decimals below it.
    const XNumber root = XIntMath::Sqrt(XIntMath::Abs(q * q - 4 * p * r) * 10000);
    const XNumber v01 = (-q * 100 + root) / (2 * p) / 100, v02 = (-q * 100 - root) / (2 * p) / 100;
    return {v01, v02, k + a3 / a1 * v01, k + a3 / a1 * v02};
}
