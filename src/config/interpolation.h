#pragma once
// Tuning values that follow a situation: a factor that grows from 0.3 to 0.9 as a distance grows from 5 m to 20 m.
#include "serialization/values.h"

/// The output for an input, clamped to the range a..b. A range without length gives `from`.
constexpr XNumber interpolated(XNumber input, XNumber a, XNumber b, XNumber from, XNumber to) {
    if (a == b) return from;
    const XNumber clamped = input < a ? a : input > b ? b : input;
    const XNumber share = XIntMath::Clamp01((clamped - a) / (b - a));
    return from + XNumber::create_row(static_cast<int32_t>((int64_t{(to - from).raw} * share.raw + 512) >> 10));
}

struct InterpolationConfig {
    XNumber min, max, from, to;
    constexpr XNumber GetInterpolation(XNumber value) const { return interpolated(value, min, max, from, to); }
    FIELDS(InterpolationConfig, min, max, from, to)
};

struct Interpolation {
    XNumber refMin, refMax, valueFrom, valueTo;
    constexpr XNumber getValue(XNumber refValue) const { return interpolated(refValue, refMin, refMax, valueFrom, valueTo); }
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
