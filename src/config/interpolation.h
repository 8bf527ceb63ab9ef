#pragma once
// Tuning values that follow a situation: a factor that grows from 0.3 to 0.9 as a distance grows from 5 m to 20 m.
// Beyond its ends a range gives what it gives there, and one without length gives the first value.
#include "serialization/values.h"

struct InterpolationConfig {
    XNumber min, max, from, to;
    constexpr XNumber GetInterpolation(XNumber value) const {
        return XIntMath::Interpolation(value, min, max, from, to);
    }
    FIELDS(InterpolationConfig, min, max, from, to)
};

struct Interpolation {
    XNumber refMin, refMax, valueFrom, valueTo;
    constexpr XNumber getValue(XNumber refValue) const {
        return XIntMath::Interpolation(refValue, refMin, refMax, valueFrom, valueTo);
    }
    FIELDS(Interpolation, refMin, refMax, valueFrom, valueTo)
};

/// Segments from low to high input. Where two meet, the earlier one counts; a gap between two gives zero.
struct InterpolationArray {
    std::vector<InterpolationConfig> array;
    XNumber GetInterpolation(XNumber value) const {
        if (array.empty()) return 0;
        if (value < array.front().min) return array.front().from;
        if (value > array.back().max) return array.back().to;
        for (const InterpolationConfig& segment : array)
            if (segment.min <= value && value <= segment.max) return segment.GetInterpolation(value);
        return 0;
    }
    FIELDS(InterpolationArray, array)
};

/// A point of a curve of speeds, which run in order of rising distance.
struct Dis2Speed {
    XNumber dis, speed;
    FIELDS(Dis2Speed, dis, speed)
};
inline XNumber speedAt(const std::vector<Dis2Speed>& curve, XNumber dis) {
    if (curve.empty()) return 0;
    if (dis <= curve.front().dis) return curve.front().speed;
    if (dis >= curve.back().dis) return curve.back().speed;
    for (size_t i = 0; i + 1 < curve.size(); ++i)
        if (curve[i].dis <= dis && dis <= curve[i + 1].dis)
            return XIntMath::Interpolation(dis, curve[i].dis, curve[i + 1].dis, curve[i].speed, curve[i + 1].speed);
    return 0;
}
