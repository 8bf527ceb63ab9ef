#pragma once
// Colours stand in the set-up of a match, too, which has no other floats.
#include <cstdint>

/// Red, green, blue and opacity, 0..1. Values are used as authored, without linear conversion.
struct colour {
    float r = 0, g = 0, b = 0, a = 1;

    static constexpr colour white() { return {1, 1, 1, 1}; }
    static constexpr colour black() { return {0, 0, 0, 1}; }
    static constexpr colour clear() { return {0, 0, 0, 0}; }
    /// 0xRRGGBB
    static constexpr colour rgb(uint32_t hex) {
        return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, 1};
    }

    constexpr colour operator+(colour c) const { return {r + c.r, g + c.g, b + c.b, a + c.a}; }
    constexpr colour operator*(colour c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    constexpr colour operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr bool operator==(const colour&) const = default;
    constexpr colour withAlpha(float alpha) const { return {r, g, b, alpha}; }
};
using Colour = colour;                                  // for classes with a member called colour
