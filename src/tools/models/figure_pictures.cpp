// The masks of the sample figure: what is skin and hair, and how kits are cut.
#include "tools/models/canvas.h"
#include "tools/models/letters.h"
#include "tools/models/models.h"

using namespace engine;

namespace {

/// Which of the kit's seven colours a place has: shirt, its second colour and its trim; shorts and their stripe, socks and
/// their tops. The front is at x = 0.75, the back at 0.25, the sides between.
int kitColourAt(KitPattern pattern, vec2 at) {
    using namespace kitLayout;
    const vec2 limb{at.x * 2 - std::floor(at.x * 2), at.y};          // a limb has half of the width
    const auto side = [](float x) { return std::min(std::abs(x - 0.5f), std::min(x, 1 - x)); };
    if (at.y > socks - 0.02f) return at.y > socks + 0.115f ? 6 : 5;
    if (at.y > 0.5f) return side(limb.x) < 0.045f ? 4 : 3;
    if (at.y > sleeves - 0.01f) return at.y < sleeves + 0.014f ? 2 : pattern == KitPattern::sash || pattern == KitPattern::halves ? 1 : 0;
    const float up = (at.y - hem) / (collar - hem);
    if (up > 0.965f) return 2;
    switch (pattern) {
        case KitPattern::plain: return side(at.x) < 0.03f ? 1 : 0;
        case KitPattern::stripes: return toInt(at.x * 14 + 0.5f) % 2;
        case KitPattern::sash: return at.x > 0.5f && std::abs((at.x - 0.75f) - (up - 0.48f) * 0.5f) < 0.06f ? 1 : 0;
        case KitPattern::hoops: return toInt(up * 8) % 2;
        case KitPattern::halves: return at.x > 0.25f && at.x < 0.75f ? 1 : 0;
        case KitPattern::quarters: return (at.x > 0.25f && at.x < 0.75f) != (up > 0.55f) ? 1 : 0;
    }
    return 0;
}

}  // namespace

Picture paintNumber(int number) {
    const std::string text = std::to_string(number);
    return paint(64, 64, [&](vec2 at) {
        const float wide = text.size() > 1 ? 0.48f : 0.6f, left = 0.5f - wide * text.size() / 2;
        const int place = toInt(std::floor((at.x - left) / wide));
        const bool isBeside = place < 0 || place >= static_cast<int>(text.size());
        const vec2 inBox{(at.x - left) / wide - place, at.y * letterHeight};
        return Colour{1, 1, 1, !isBeside && isInLetter(text[place], inBox, 0.13f) ? 1.0f : 0.0f};
    });
}

// Dyes: 0 skin, 1 hair, 2 boots, 3 their trim, 4 lips, 5 eyes; 7 is white. The face looks out at u = 0.75.
int bodyDyeAt(vec2 at) {
    if (at.y < 0.1f) return 2;
    if (at.y < 0.25f) return 1;
    if (at.y < 0.5f) return 0;
    const vec2 face{std::abs(at.x - 0.75f), at.y};       // both halves are alike
    if (inEllipse(face, {0.062f, 0.738f}, {0.013f, 0.017f})) return 5;
    if (inEllipse(face, {0.062f, 0.738f}, {0.028f, 0.017f})) return 7;
    if (distanceToLine(face, {0.032f, 0.780f}, {0.095f, 0.776f}) < 0.008f) return 1;
    return distanceToLine(face, {0, 0.612f}, {0.036f, 0.618f}) < 0.007f ? 4 : 0;
}

Picture paintBody() {
    return paint(256, 256, [](vec2 at) { return dye(bodyDyeAt(at)); });
}

Picture paintKit(KitPattern pattern) {
    return paint(512, 512, [pattern](vec2 at) { return dye(kitColourAt(pattern, at)); });
}

Picture paintKitIn(KitPattern pattern, int width, const std::array<Colour, 7>& colours) {
    return paint(width, width, [&](vec2 at) { return colours[size_t(kitColourAt(pattern, at))]; });
}

Picture paintRelief() {
    return paint(512, 512, [](vec2 at) { return Colour{0.5f + 0.16f * std::sin(at.x * 160 * 360 * radians), 0.5f, 0.98f, 1}; });
}

XCloth2D weaveKit(KitPattern pattern, int width) {
    XCloth2D kit(width, 2 * width);
    constexpr int fine = 3;
    for (int y = 0; y < 2 * width; ++y)
        for (int x = 0; x < width; ++x) {
            std::array<float, XCloth2D::allColours> shares{};
            for (int i = 0; i < fine * fine; ++i) {
                const vec2 at{(x + (i % fine + 0.5f) / fine) / width, (y + (i / fine + 0.5f) / fine) / (2 * width)};
                shares[static_cast<size_t>(kitColourAt(pattern, at))] += 1.0f / (fine * fine);
            }
            const std::span<const float> all(shares);
            kit.setLayers(x, y, y < width ? all.first(XCloth2D::lowerColours) : all.subspan(XCloth2D::lowerColours));
        }
    return kit;
}
