#pragma once
// Paints pictures from formulas.
#include "engine/texture.h"
#include "math/floats.h"

/// The colour of each place, 0..1 from the lower left, with smooth edges.
template <class ColourAt> engine::Picture paint(int width, int height, ColourAt&& colourAt) {
    engine::Picture picture{width, height, {}};
    picture.pixels.reserve(size_t{4} * width * height);
    constexpr int fine = 3;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            Colour sum = Colour::clear();
            for (int i = 0; i < fine * fine; ++i)
                sum = sum +
                      colourAt(vec2{(x + (i % fine + 0.5f) / fine) / width, (y + (i / fine + 0.5f) / fine) / height});
            for (const float channel : {sum.r, sum.g, sum.b, sum.a})
                picture.pixels.push_back(toByte(channel / (fine * fine)));
        }
    return picture;
}

/// A place in a mask that shows the dye of this number, 0 to 6; 7 is white. The shade darkens it.
constexpr Colour dye(int number, float shade = 1) {
    constexpr uint8_t codes[] = {0b000, 0b001, 0b010, 0b100, 0b011, 0b101, 0b110, 0b111};      // blue, green, red
    const uint8_t code = codes[number];
    return {float(code & 1), float(code >> 1 & 1), float(code >> 2 & 1), shade};
}

/// In more or less light, and opaque.
constexpr Colour shaded(Colour colour, float light) { return (colour * light).withAlpha(1); }

inline float distanceToLine(vec2 point, vec2 from, vec2 to) {
    const vec2 way = to - from;
    const float share = clamp01(dot(point - from, way) / std::max(dot(way, way), 1e-9f));
    return distance(point, from + way * share);
}
constexpr bool inEllipse(vec2 point, vec2 centre, vec2 radius) {
    const vec2 from = (point - centre) / radius;
    return dot(from, from) < 1;
}
