/*
 * Paints pictures for windows, head bars, emojis and a backdrop from formulas. A shape is a
 * function from a place, 0 to 1 each way with y upwards, to a colour, and `paint` gets one such
 * function for a whole picture. A table gives each window part its name, shape and border. Both
 * the sheet and the texts that tell where a sprite lies in it go through that table by index, so
 * they agree as long as they share the same cell arithmetic.
 */
#include "tools/models/canvas.h"
#include "tools/models/models.h"

using namespace engine;

namespace {

// Makes 512 by 1024 pixels with room for 32 parts, beyond which the table below must not grow.
constexpr int cellSize = 128, cells = 4, rows = 8;               // side by side in one picture, so that windows need few draw calls
constexpr int edge = 4;                                          // pixels in which a part goes on: smaller copies mix them in

/// How deep a place lies inside a rectangle with round corners, all in shares of a cell.
float depthInRoundBox(vec2 at, float half, float radius) {
    // Folds the four corners into one and measures from the centre of its arc. The result is above
    // 0 inside, 0 on the rim and below 0 outside. With half 0.49 and radius 0.2 the middle gives
    // 0.2 + 0.29 = 0.49, and the place {0.99, 0.5} gives 0.2 - 0.2 = 0.
    const vec2 from{std::abs(at.x - 0.5f) - half + radius, std::abs(at.y - 0.5f) - half + radius};
    const vec2 out{std::max(from.x, 0.0f), std::max(from.y, 0.0f)};
    return radius - length(out) - std::min(std::max(from.x, from.y), 0.0f);
}

Colour inside(bool is, float light = 1) { return {light, light, light, is ? 1.0f : 0.0f}; }

Colour panel(vec2 at) { return inside(depthInRoundBox(at, 0.49f, 0.2f) > 0); }
Colour button(vec2 at) {                                         // lit from above
    const float depth = depthInRoundBox(at, 0.49f, 0.2f);
    return inside(depth > 0, depth < 0.04f ? 0.8f : 0.88f + 0.12f * at.y);
}
Colour frame(vec2 at) {
    const float depth = depthInRoundBox(at, 0.49f, 0.2f);
    return inside(depth > 0 && depth < 0.045f);
}
Colour disc(vec2 at) { return inside(distance(at, {0.5f, 0.5f}) < 0.48f); }
Colour ring(vec2 at) { return inside(std::abs(distance(at, {0.5f, 0.5f}) - 0.42f) < 0.06f); }
Colour tick(vec2 at) {
    return inside(std::min(distanceToLine(at, {0.2f, 0.5f}, {0.42f, 0.26f}), distanceToLine(at, {0.42f, 0.26f}, {0.82f, 0.76f})) < 0.075f);
}
Colour cross(vec2 at) {
    return inside(std::min(distanceToLine(at, {0.25f, 0.25f}, {0.75f, 0.75f}), distanceToLine(at, {0.25f, 0.75f}, {0.75f, 0.25f})) < 0.07f);
}
Colour arrow(vec2 at) {                                          // to the right
    return inside(std::min(distanceToLine(at, {0.36f, 0.22f}, {0.64f, 0.5f}), distanceToLine(at, {0.64f, 0.5f}, {0.36f, 0.78f})) < 0.07f);
}
Colour star(vec2 at) {
    const vec2 from = at - vec2{0.5f, 0.48f};
    // The angle from straight up, folded to 0 to 36 degrees: ten equal halves of points become
    // one, so a single edge is enough to test.
    const float turn = std::abs(std::remainder(std::atan2(from.x, from.y), 72 * radians));
    // The edge between a point of the star and the notch beside it.
    const vec2 seen{std::cos(turn) * length(from), std::sin(turn) * length(from)}, point{0.48f, 0}, notch{0.195f * std::cos(36 * radians), 0.195f * std::sin(36 * radians)};
    // Positive on the side where the centre lies. The `::` asks for the product of two vectors,
    // not the shape `cross`.
    return inside(::cross(notch - point, seen - point) > 0);
}
Colour plain(vec2) { return Colour::white(); }
/// Dark below, clear above: under captions.
Colour fade(vec2 at) { return {1, 1, 1, 1 - at.y}; }

/// How good a connection is: so many of four bars are lit.
template <int lit> Colour signal(vec2 at) {
    // A bar and its gap take one unit, 0.7 of it bar, so the fourth ends at 3.7 / 4.4 = 0.84 of
    // the width. Heights go 0.3, 0.53, 0.76, 0.99.
    const float place = at.x * 4.4f;
    const int bar = toInt(place);
    const bool isInBar = bar < 4 && place - static_cast<float>(bar) < 0.7f && at.y < 0.3f + 0.23f * static_cast<float>(bar);
    return {1, 1, 1, !isInBar ? 0 : bar < lit ? 1 : 0.3f};
}
Colour battery(vec2 at) {                                        // lying, with its contact at the right
    const vec2 from{std::abs(at.x - 0.46f), std::abs(at.y - 0.5f)};
    const bool isShell = from.x < 0.44f && from.y < 0.24f && (from.x > 0.39f || from.y > 0.19f);
    return inside(isShell || (at.x > 0.9f && at.x < 0.97f && from.y < 0.1f));
}
Colour bolt(vec2 at) {
    // Just above the middle it spans 0.29 to 0.63, just below, turned round, 0.37 to 0.71; this
    // jump makes the kink.
    const vec2 seen = at.y < 0.5f ? vec2{1, 1} - at : at;        // its halves are alike, turned round
    return inside(seen.x > 0.26f + 0.55f * (seen.y - 0.44f) && seen.x < 0.62f + 0.12f * (seen.y - 0.44f) && seen.y < 0.97f);
}

// Shapes that ask for a trick; each may also be drawn the other way.
constexpr float stroke = 0.06f;
Colour aside(vec2 at) {
    // Folding about the centre lets one half stroke and one barb serve for an arrow with heads at
    // both ends.
    const vec2 right{0.5f + std::abs(at.x - 0.5f), 0.5f + std::abs(at.y - 0.5f)};
    return inside(std::min(distanceToLine(right, {0.5f, 0.5f}, {0.92f, 0.5f}), distanceToLine(right, {0.92f, 0.5f}, {0.74f, 0.68f})) < stroke);
}
Colour around(vec2 at) { return inside(std::abs(distance(at, {0.5f, 0.5f}) - 0.4f) < stroke || distance(at, {0.5f, 0.5f}) < 0.12f); }
Colour ahead(vec2 at) {                                          // and to one side
    return inside(std::min(distanceToLine(at, {0.5f, 0.1f}, {0.5f, 0.8f}), distanceToLine(at, {0.14f, 0.8f}, {0.86f, 0.8f})) < stroke);
}
Colour back(vec2 at) { return ahead({at.x, 1 - at.y}); }

// What a recorded match marks on its bar.
Colour goalScored(vec2 at) { return inside(distance(at, {0.5f, 0.5f}) < 0.46f && std::abs(distance(at, {0.5f, 0.5f}) - 0.24f) > 0.05f); }
Colour hand(vec2 at) {
    // Taking 0.14 off the distance widens the palm to 0.058 + 0.14 = 0.198 on each side, while
    // thumb and fingers keep 0.058.
    float nearest = std::min(distanceToLine(at, {0.42f, 0.28f}, {0.58f, 0.28f}) - 0.14f, distanceToLine(at, {0.3f, 0.28f}, {0.12f, 0.5f}));
    constexpr float tips[] = {0.76f, 0.88f, 0.88f, 0.74f};
    for (int i = 0; i < 4; ++i) nearest = std::min(nearest, distanceToLine(at, {0.32f + 0.14f * float(i), 0.4f}, {0.3f + 0.155f * float(i), tips[i]}));
    return inside(nearest < 0.058f);
}
Colour handAndBall(vec2 at) {
    // Places times 1.3 shrink the hand to 1 / 1.3 = 77 % towards the lower left, which frees the
    // corner for the ball.
    return inside(hand({at.x * 1.3f, at.y * 1.3f}).a > 0 || distance(at, {0.84f, 0.84f}) < 0.15f);
}
/// A goal from ahead, and where the ball went.
template <int x, int y> Colour goalAndBall(vec2 at) {
    // Whole hundredths, so that each pair makes a plain function for the table. The frame breaks
    // off 0.05 short of the ball.
    const vec2 ball{x / 100.0f, y / 100.0f};
    const float frame = std::min({distanceToLine(at, {0.1f, 0.15f}, {0.1f, 0.7f}), distanceToLine(at, {0.1f, 0.7f}, {0.7f, 0.7f}),
                                  distanceToLine(at, {0.7f, 0.15f}, {0.7f, 0.7f})});
    return inside(distance(at, ball) < 0.15f || (frame < 0.055f && distance(at, ball) > 0.2f));
}

// The border is in pixels of the 120 that a sprite has; 0 means none. With 30 it encloses the
// round corners, which end at (0.01 + 0.2) * 120 = 25.2.
struct Part { const char* name; Colour (*colourAt)(vec2); int border; };
constexpr Part parts[] = {
    {"parts/panel", panel, 30}, {"parts/button", button, 30}, {"parts/frame", frame, 30}, {"parts/disc", disc, 0},
    {"parts/ring", ring, 0}, {"parts/tick", tick, 0}, {"parts/cross", cross, 0}, {"parts/arrow", arrow, 0},
    {"parts/star", star, 0}, {"parts/plain", plain, 0}, {"parts/fade", fade, 0}, {"sprite/gesture/gesture_aside", aside, 0},
    {"sprite/gesture/gesture_around", around, 0}, {"sprite/gesture/gesture_ahead", ahead, 0}, {"sprite/gesture/gesture_back", back, 0},
    {"parts/signal_good", signal<4>, 0}, {"parts/signal_fair", signal<2>, 0}, {"parts/signal_poor", signal<1>, 0},
    {"parts/battery", battery, 0}, {"parts/bolt", bolt, 0}, {"sprite/icon/moment/icon_moment_goal", goalScored, 0},
    {"sprite/icon/moment/icon_moment_parried", handAndBall, 0}, {"sprite/icon/moment/icon_moment_saved", hand, 0},
    {"sprite/icon/moment/icon_moment_wide", goalAndBall<84, 88>, 0}, {"sprite/icon/moment/icon_moment_post", goalAndBall<70, 42>, 0}};

}  // namespace

Picture paintHeadBar() {
    constexpr int width = 225, height = 43;                      // arrow, slot and charge lie as `MeshFightHeadBar` says
    return paint(width, height, [](vec2 at) {
        // In pixels from the lower left. The arrow has its tip at {7, 1} and reaches 0.65 * 10.25
        // = 6.7 to each side where the slot begins.
        const vec2 place{at.x * width, at.y * height};
        if (place.y >= 29) return Colour{1, 0.95f - 0.8f * at.x, 0.15f, 1};
        if (place.y > 11.25f) return Colour{0.03f, 0.05f, 0.08f, 0.75f};
        return inside(place.y > 1 && std::abs(place.x - 7) < 0.65f * (place.y - 1));       // points down at him
    });
}

/// Behind a footballer who is shown alone: a beam of light on dark stripes.
Picture paintBackdrop() {
    return paint(512, 288, [](vec2 at) {
        // The beam is brightest at 0.3 of the width. A pair of stripes is 512 / 16 = 32 pixels
        // wide and leans to the left as it rises.
        const float light = std::exp(-8 * (at.x - 0.3f) * (at.x - 0.3f)) * (0.35f + 0.65f * at.y), slope = at.x * 16 + at.y * 5;
        const float stripe = slope - std::floor(slope) < 0.5f ? 1 : 0.86f, floor = at.y < 0.16f ? 1.5f : 1;
        return Colour{(0.03f + 0.1f * light) * stripe * floor, (0.08f + 0.22f * light) * stripe * floor, (0.17f + 0.42f * light) * stripe * floor, 1};
    });
}

/// What one writes as #01 to #08, three moods, a ball, two cards, a heart, a star.
Picture paintEmojis() {
    constexpr int wide = 4, high = 4, side = 64;               // the upper half is free for more
    constexpr Colour yellow{1, 0.82f, 0.25f, 1}, dark{0.25f, 0.14f, 0.05f, 1}, red{0.87f, 0.16f, 0.2f, 1};
    const auto face = [=](vec2 at, int mood) {
        const vec2 from = at - vec2{0.5f, 0.5f};
        const bool isEye = std::min(distance(at, {0.34f, 0.62f}), distance(at, {0.66f, 0.62f})) < 0.065f;
        // With mood 1 the middle of the mouth drops by 0.06 and its corners hardly move, which
        // smiles; -1 turns the curve over, 0 leaves it straight.
        const float bend = static_cast<float>(mood) * (0.9f * from.x * from.x - 0.06f);
        const bool isMouth = std::abs(from.x) < 0.24f && std::abs(at.y - 0.32f - bend) < 0.035f;
        return length(from) > 0.46f ? Colour::clear() : isEye || isMouth ? dark : yellow;
    };
    const auto card = [](vec2 at, Colour colour) { return std::abs(at.x - 0.5f) < 0.27f && std::abs(at.y - 0.5f) < 0.4f ? colour : Colour::clear(); };
    return paint(side * wide, side * high, [=](vec2 at) {
        const vec2 place{at.x * wide, at.y * high};
        const int column = toInt(place.x), number = toInt(place.y) * wide + column;
        const vec2 in{place.x - static_cast<float>(column), place.y - std::floor(place.y)}, from = in - vec2{0.5f, 0.5f};
        switch (number) {
            case 0: return face(in, 1);
            case 1: return face(in, 0);
            case 2: return face(in, -1);
            case 3: {                                  // a dark patch in the middle, and five around it
                // Shifted by 36 degrees, the patches sit at 36, 108 and 180 degrees from the top
                // and so on. Their centres at 0.42 lie so near the rim at 0.45 that it cuts them
                // off.
                const float turn = std::remainder(std::atan2(from.x, from.y) + 36 * radians, 72 * radians);
                const vec2 inWedge{std::sin(turn) * length(from), std::cos(turn) * length(from)};
                const bool isDark = length(from) < 0.14f || distance(inWedge, {0, 0.42f}) < 0.11f;
                return length(from) > 0.45f ? Colour::clear() : isDark ? Colour{0.1f, 0.1f, 0.12f, 1} : Colour::white();
            }
            case 4: return card(in, yellow);
            case 5: return card(in, red);
            case 6: {
                // The shift by 0.25 centres the heart: without it the lobes would reach 1.4 / 2.6
                // = 0.54 above the middle, out of the cell.
                const float x = std::abs(from.x) * 2.6f, y = from.y * 2.6f + 0.25f;
                return x * x + (y - 0.75f * std::sqrt(x)) * (y - 0.75f * std::sqrt(x)) < 1 ? red : Colour::clear();
            }
            case 7: return star(in).a > 0 ? yellow : Colour::clear();
            default: return Colour::clear();
        }
    });
}

Picture paintWindowParts() {
    return paint(cellSize * cells, cellSize * rows, [](vec2 at) {
        const vec2 place = at * vec2{cells, rows};
        const int column = toInt(place.x), row = toInt(place.y);
        const size_t number = static_cast<size_t>(row * cells + column);
        constexpr float margin = static_cast<float>(edge) / cellSize;
        // Stretches the inner 120 pixels to 0 to 1. In the edge a shape is asked for places from
        // -0.033 to 1.033, so it goes on there.
        const auto inner = [](float share) { return (share - margin) / (1 - 2 * margin); };
        return number < std::size(parts) ? parts[number].colourAt({inner(place.x - column), inner(place.y - row)}) : Colour::clear();
    });
}

std::vector<std::pair<std::string, std::string>> windowSprites() {
    std::vector<std::pair<std::string, std::string>> files;
    for (int i = 0; i < static_cast<int>(std::size(parts)); ++i) {
        // Leaves out the edge that `paintWindowParts` fills. The star, at index 8, gets the area
        // [4, 260, 120, 120]: column 0, row 2, and 2 * 128 + 4 = 260.
        const int border = parts[i].border, size = cellSize - 2 * edge;
        const auto list = [](std::initializer_list<int> numbers) {
            std::string text;
            for (const int one : numbers) text += (text.empty() ? "[" : ", ") + std::to_string(one);
            return text + "]";
        };
        files.emplace_back(parts[i].name, "{ \"texture\": \"ui/parts\", \"area\": " +
                                              list({i % cells * cellSize + edge, i / cells * cellSize + edge, size, size}) +
                                              (border ? ", \"border\": " + list({border, border, border, border}) : "") +
                                              ", \"pixelsPerUnit\": 200 }\n");
    }
    return files;
}
