#include "tools/models/canvas.h"
#include "tools/models/models.h"

using namespace engine;

namespace {

constexpr int cellSize = 128, cells = 4;                         // four by four in one picture, so that windows need few draw calls
constexpr int edge = 4;                                          // pixels in which a part goes on: smaller copies mix them in

/// How deep a place lies inside a rectangle with round corners, all in shares of a cell.
float depthInRoundBox(vec2 at, float half, float radius) {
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
    const float turn = std::abs(std::remainder(std::atan2(from.x, from.y), 72 * radians));
    // The edge between a point of the star and the notch beside it.
    const vec2 seen{std::cos(turn) * length(from), std::sin(turn) * length(from)}, point{0.48f, 0}, notch{0.195f * std::cos(36 * radians), 0.195f * std::sin(36 * radians)};
    return inside(::cross(notch - point, seen - point) > 0);
}
Colour plain(vec2) { return Colour::white(); }
/// Dark below, clear above: under captions.
Colour fade(vec2 at) { return {1, 1, 1, 1 - at.y}; }

struct Part { const char* name; Colour (*colourAt)(vec2); int border; };
constexpr Part parts[] = {{"panel", panel, 30}, {"button", button, 30}, {"frame", frame, 30}, {"disc", disc, 0},
                          {"ring", ring, 0}, {"tick", tick, 0}, {"cross", cross, 0}, {"arrow", arrow, 0},
                          {"star", star, 0}, {"plain", plain, 0}, {"fade", fade, 0}};

}  // namespace

Picture paintHeadBar() {
    constexpr int width = 225, height = 43;                      // arrow, slot and charge lie as `MeshFightHeadBar` says
    return paint(width, height, [](vec2 at) {
        const vec2 place{at.x * width, at.y * height};
        if (place.y >= 29) return Colour{1, 0.95f - 0.8f * at.x, 0.15f, 1};
        if (place.y > 11.25f) return Colour{0.03f, 0.05f, 0.08f, 0.75f};
        return inside(place.y > 1 && std::abs(place.x - 7) < 0.65f * (place.y - 1));       // points down at him
    });
}

Picture paintWindowParts() {
    return paint(cellSize * cells, cellSize * cells, [](vec2 at) {
        const vec2 place = at * cells;
        const int column = toInt(place.x), row = toInt(place.y);
        const size_t number = static_cast<size_t>(row * cells + column);
        constexpr float margin = static_cast<float>(edge) / cellSize;
        const auto inner = [](float share) { return (share - margin) / (1 - 2 * margin); };
        return number < std::size(parts) ? parts[number].colourAt({inner(place.x - column), inner(place.y - row)}) : Colour::clear();
    });
}

std::vector<std::pair<std::string, std::string>> windowSprites() {
    std::vector<std::pair<std::string, std::string>> files;
    for (int i = 0; i < static_cast<int>(std::size(parts)); ++i) {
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
