#pragma once
// 16-bit floats, in which meshes and packed poses are stored.
#include <bit>
#include <cstdint>

struct HalfHelper {
    /// Exact for every half, endless and undefined ones included.
    static constexpr float HalfToSingle(uint16_t half) {
        const uint32_t sign = uint32_t(half & 0x8000) << 16, exponent = half >> 10 & 31, mantissa = half & 0x3FF;
        if (exponent == 0) {
            const float tiny = float(mantissa) / (1 << 24);
            return sign ? -tiny : tiny;
        }
        return std::bit_cast<float>(sign | (exponent == 31 ? 255 : exponent + 112) << 23 | mantissa << 13);
    }

    /// Cuts off what does not fit, without rounding. 65536 and more become infinite, below 2^-24 remains a signed zero.
    static constexpr uint16_t SingleToHalf(float single) {
        const uint32_t bits = std::bit_cast<uint32_t>(single), mantissa = bits & 0x7FFFFF;
        const int exponent = int(bits >> 23 & 255) - 127;
        uint32_t half = 0;
        if (exponent == 128) half = 0x7C00 | mantissa >> 13;
        else if (exponent > 15) half = 0x7C00;
        else if (exponent >= -14) half = uint32_t(exponent + 15) << 10 | mantissa >> 13;
        else if (exponent >= -24) half = (mantissa | 0x800000) >> (-exponent - 1);
        return static_cast<uint16_t>((bits >> 16 & 0x8000) | half);
    }
};
