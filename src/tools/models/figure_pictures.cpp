// The masks of the sample figure: what is skin and hair, and how kits are cut.
#include "tools/models/canvas.h"
#include "tools/models/models.h"

using namespace engine;

namespace {

using Stroke = std::vector<vec2>;

/// Part of an ellipse, in degrees against the clock from the right.
Stroke arc(vec2 centre, vec2 radius, float from, float to) {
    Stroke points;
    for (int i = 0; i <= 24; ++i) {
        const float angle = (from + (to - from) * i / 24) * radians;
        points.push_back(centre + radius * vec2{std::cos(angle), std::sin(angle)});
    }
    return points;
}

/// In a box 1 wide and 1.6 high.
const std::vector<Stroke>& strokesOf(int digit) {
    static const std::vector<Stroke> digits[10] = {
        {arc({0.5f, 0.8f}, {0.33f, 0.63f}, 0, 360)},
        {{{0.25f, 1.14f}, {0.56f, 1.42f}, {0.56f, 0.17f}}},
        {arc({0.5f, 1.07f}, {0.33f, 0.36f}, 170, -38), {{0.76f, 0.85f}, {0.17f, 0.17f}, {0.85f, 0.17f}}},
        {arc({0.47f, 1.12f}, {0.31f, 0.31f}, 150, -90), arc({0.47f, 0.49f}, {0.36f, 0.32f}, 90, -150)},
        {{{0.68f, 0.17f}, {0.68f, 1.42f}, {0.13f, 0.5f}, {0.88f, 0.5f}}},
        {{{0.79f, 1.42f}, {0.27f, 1.42f}, {0.22f, 0.84f}}, arc({0.47f, 0.56f}, {0.36f, 0.39f}, 132, -150)},
        {arc({0.5f, 0.54f}, {0.33f, 0.37f}, 0, 360), arc({0.87f, 0.54f}, {0.70f, 0.90f}, 180, 102)},
        {{{0.15f, 1.42f}, {0.85f, 1.42f}, {0.4f, 0.17f}}},
        {arc({0.5f, 1.11f}, {0.28f, 0.32f}, 0, 360), arc({0.5f, 0.49f}, {0.35f, 0.33f}, 0, 360)},
        {arc({0.5f, 1.06f}, {0.33f, 0.37f}, 0, 360), arc({0.13f, 1.06f}, {0.70f, 0.90f}, 0, -78)},
    };
    return digits[digit];
}

}  // namespace

Picture paintNumber(int number) {
    const std::string text = std::to_string(number);
    return paint(64, 64, [&](vec2 at) {
        const float wide = text.size() > 1 ? 0.48f : 0.6f, left = 0.5f - wide * text.size() / 2;
        const int place = toInt(std::floor((at.x - left) / wide));
        if (place < 0 || place >= static_cast<int>(text.size())) return Colour{1, 1, 1, 0};
        const vec2 inBox{(at.x - left) / wide - place, at.y * 1.6f};
        for (const Stroke& stroke : strokesOf(text[place] - '0'))
            for (size_t i = 0; i + 1 < stroke.size(); ++i)
                if (distanceToLine(inBox, stroke[i], stroke[i + 1]) < 0.13f) return Colour::white();
        return Colour{1, 1, 1, 0};
    });
}

// Dyes: 0 skin, 1 hair, 2 boots, 3 their trim, 4 lips, 5 eyes. The face looks out at u = 0.75.
Picture paintBody() {
    return paint(256, 256, [](vec2 at) {
        if (at.y < 0.1f) return dye(2);
        if (at.y < 0.25f) return dye(1);
        if (at.y < 0.5f) return dye(0);
        const vec2 face{std::abs(at.x - 0.75f), at.y};   // both halves are alike
        if (inEllipse(face, {0.062f, 0.738f}, {0.013f, 0.017f})) return dye(5);
        if (inEllipse(face, {0.062f, 0.738f}, {0.028f, 0.017f})) return dye(7);
        if (distanceToLine(face, {0.032f, 0.780f}, {0.095f, 0.776f}) < 0.008f) return dye(1);
        if (distanceToLine(face, {0, 0.612f}, {0.036f, 0.618f}) < 0.007f) return dye(4);
        return dye(0);
    });
}

// Dyes: 0 and 1 shirt, 2 and 4 shorts, 3 and 5 socks. The front is at u = 0.75, the back at 0.25, the sides between.
Picture paintKit(KitPattern pattern) {
    return paint(512, 512, [pattern](vec2 at) {
        if (at.y < 0.5f) at.x = at.x * 2 - std::floor(at.x * 2);
        const float side = std::min(std::abs(at.x - 0.5f), std::min(at.x, 1 - at.x));
        if (at.y < 0.21f) return dye(at.y > 0.15f ? 5 : 3);                                    // socks and their tops
        if (at.y < 0.37f) return dye(side < 0.035f ? 4 : 2);
        const float hem = 0.012f;
        if (at.y < 0.5f) return dye(at.y < 0.38f + 2 * hem || (pattern == KitPattern::sash && at.y > 0.45f) ? 1 : 0);
        if (at.y > 0.985f) return dye(1);
        switch (pattern) {
            case KitPattern::plain: return dye(side < 0.03f ? 1 : 0);
            case KitPattern::stripes: return dye(toInt(at.x * 14 + 0.5f) % 2);
            case KitPattern::sash: {
                const float across = (at.x - 0.75f) * 1.0f - (at.y - 0.74f) * 0.95f;           // front only
                return dye(at.x > 0.5f && std::abs(across) < 0.055f ? 1 : 0);
            }
        }
        return dye(0);
    });
}
