#pragma once
// How fast must a ball be kicked along the ground? A rolling ball slows down evenly in each of four bands of speed, so
// all answers are formulas.
#include "football/ball_roll.h"

struct BallRollCalculator {
    /// How far it rolls in a time.
    static XNumber calculate_len(XNumber kickSpeed, XNumber deltaTime, const BallRollConfig& cfg);
    /// The speed, up to 100 m/s, with which it rolls so far in a time; within 1 % of the way.
    static XNumber calculate_speed(XNumber length, XNumber deltaTime, const BallRollConfig& cfg);
    /// The speed with which it still has the speed `vt` after a way.
    static XNumber GetBallRollSpeedByEndSpeed(XNumber s, XNumber vt);
};

/// The same question as `BallRollCalculator` answers, but without the fastest band: kicks at players' feet rely on it.
struct KickBallSpeedPredictor {
    static XNumber GetBallRollSpeedByEndSpeed(XNumber s, XNumber endSpeed);

    struct CrossSection { XNumber v01, v02, vt1, vt2; };
    /// A ball slows down by a1 to v1, then something lasts t2, covers s2 and leaves it with v2, then it slows down by
    /// a3 until the time t, when it has come s. The two speeds with which that can begin, and those with which it ends.
    static CrossSection GetCrossSectionBallRollSpeed(XNumber s, XNumber t, XNumber v1, XNumber v2, XNumber a1,
                                                     XNumber a3, XNumber t2, XNumber s2);
};
