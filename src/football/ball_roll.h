#pragma once
#include "serialization/exact_values.h"

/// How a ball slows down on the grass: the faster it rolls, the more. In m/s², and in m/s.
struct BallRollConfig {
    bool needAddRotation = false;                      ///< it starts with more spin, and bounces accordingly
    XNumber BallRollAcceleration0 = -7.75_x;           ///< above the first threshold
    XNumber BallRollAcceleration1 = -7.75_x, BallRollAcceleration2 = -3.15_x;
    XNumber BallRollAcceleration3 = -0.9_x;            ///< below the last one, until it lies still
    XNumber BallRollAccelerationThreshold1 = 8.8_x, BallRollAccelerationThreshold2 = 4.8_x;
    XNumber BallRollAccelerationThreshold3 = 2.4_x;
    bool needCheatJump = false;                        ///< whatever does not roll is a low hop
    FIELDS(BallRollConfig, needAddRotation, BallRollAcceleration0, BallRollAcceleration1, BallRollAcceleration2,
           BallRollAcceleration3, BallRollAccelerationThreshold1, BallRollAccelerationThreshold2,
           BallRollAccelerationThreshold3, needCheatJump)
};
