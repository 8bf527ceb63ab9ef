#pragma once
#include "engine/animation.h"

/// From one place or turn to another, as a curve leads.
struct AnimatioinCurveWithSE {
    vec3 start, end;
    engine::Curve curve;
    vec3 Evaluate(float time) const { return start + (end - start) * std::clamp(curve.at(time), 0.0f, 1.0f); }
    FIELDS(AnimatioinCurveWithSE, start, end, curve)
};
