#include "ui/effects/colours.h"

#include "engine/ui_text.h"
#include "resources/manager.h"

using engine::FlatMesh;
using engine::Handle;
using engine::Vertex;

namespace {

/// Where the first vertices lie, and their part of the texture.
struct Extent {
    vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f}, uvLow = low, uvHigh = high;
    explicit Extent(std::span<const Vertex> vertices) {
        const auto widen = [](vec2& low, vec2& high, vec2 at) {
            low = {std::min(low.x, at.x), std::min(low.y, at.y)}, high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        };
        for (const Vertex& vertex : vertices) widen(low, high, vertex.position.xy()), widen(uvLow, uvHigh, vertex.uv[0]);
    }
    vec2 size() const { return high - low; }
    vec2 middle() const { return (low + high) * 0.5f; }
};

Vertex corner(vec2 at, vec2 uv, colour color) { return {.position = {at.x, at.y, 0}, .colour = color, .uv = {uv}}; }

colour clamped(colour c) { return {clamp01(c.r), clamp01(c.g), clamp01(c.b), clamp01(c.a)}; }

colour converted(colour c, ColorSpace space) {
    const auto toLinear = [](float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); };
    const auto toGamma = [](float v) { return v <= 0.0031308f ? v * 12.92f : 1.055f * std::pow(v, 1 / 2.4f) - 0.055f; };
    switch (space) {
        case ColorSpace::Linear: return {toLinear(c.r), toLinear(c.g), toLinear(c.b), c.a};
        case ColorSpace::Gamma: return {toGamma(c.r), toGamma(c.g), toGamma(c.b), c.a};
        default: return c;
    }
}

}  // namespace

// ---- strips ----

void ColorImage::modify(FlatMesh& mesh) {
    if (mesh.corners.size() < 6) return;
    const std::vector<Vertex> source = mesh.triangles();
    const Extent all{std::span<const Vertex>(source).first(6)};
    const float alpha = source[0].colour.a, count = float(colors.size());
    const float step = all.size().x / count, stepU = (all.uvHigh.x - all.uvLow.x) / count;
    mesh.clear();
    for (size_t i = 0; i < colors.size(); ++i) {
        const Colors& strip = colors[i];
        const float x = all.low.x + step * float(i), u = all.uvLow.x + stepU * float(i);
        mesh.quad({corner({x, all.low.y}, {u, all.uvLow.y}, strip.leftBottom.withAlpha(alpha)),
                   corner({x, all.high.y}, {u, all.uvHigh.y}, strip.leftTop.withAlpha(alpha)),
                   corner({x + step, all.high.y}, {u + stepU, all.uvHigh.y}, strip.rightTop.withAlpha(alpha)),
                   corner({x + step, all.low.y}, {u + stepU, all.uvLow.y}, strip.rightBottom.withAlpha(alpha))});
    }
}

// ---- gradients ----

void UIGradient::modify(FlatMesh& mesh) {
    const engine::Area area = node->box()->rect();
    if (area.width == 0 || area.height == 0) return;
    const float turn = float(angle) * radians, shift = mix(left, right, center);
    const vec2 way = normalized(vec2{std::cos(turn) * area.height / area.width, std::sin(turn)});
    const colour from = bottomColor, span = topColor() + from * -1;
    for (Vertex& vertex : mesh.vertices) {
        const float across = (vertex.position.x - area.x) / area.width - 0.5f, up = (vertex.position.y - area.y) / area.height - 0.5f;
        const float share = 0.5f + way.y * across + way.x * up + shift;
        vertex.colour = clamped(vertex.colour * converted(from + span * share, colorSpace));
    }
}

colour UIMultiGradient::GetLerpColor(float fromBottom) const {
    const float at = clamp01(1 - fromBottom);
    const auto upper = std::ranges::find_if(colors, [&](const Stop& stop) { return at <= stop.range; });
    const auto lower = std::find_if(colors.rbegin(), colors.rend(), [&](const Stop& stop) { return at >= stop.range; });
    if (upper == colors.end() || lower == colors.rend()) return colour::clear();
    const float share = &*upper == &*lower ? 1 : (at - lower->range) / (upper->range - lower->range);
    return lerp(lower->color, upper->color, share);
}

static Vertex between(const Vertex& a, const Vertex& b, float share) {
    const vec3 tangent = lerp(a.tangent.xyz(), b.tangent.xyz(), share);
    return {.position = lerp(a.position, b.position, share), .colour = lerp(a.colour, b.colour, share),
            .uv = {lerp(a.uv[0], b.uv[0], share), lerp(a.uv[1], b.uv[1], share)}, .normal = lerp(a.normal, b.normal, share),
            .tangent = {tangent.x, tangent.y, tangent.z, 0}};
}

/// A quad has colours in its corners only, so each becomes a grid with a line for every colour.
void UIMultiGradient::divide(FlatMesh& mesh) const {
    const std::vector<Vertex> source = mesh.triangles();
    const size_t lines = colors.size();
    mesh.clear();
    if (lines < 2) return;
    const auto share = [&](size_t line) { return float(line) / float(lines - 1); };
    for (size_t from = 0; from + 6 <= source.size(); from += 6) {
        const auto first = uint32_t(mesh.vertices.size());
        for (size_t i = 0; i < lines; ++i)
            for (size_t j = 0; j < lines; ++j)
                mesh.vertices.push_back(between(between(source[from], source[from + 4], share(i)),
                                                between(source[from + 1], source[from + 2], share(i)), share(j)));
        for (uint32_t i = 0; i + 1 < lines; ++i)
            for (uint32_t j = 0; j + 1 < lines; ++j) {
                const uint32_t low = first + i * uint32_t(lines) + j, next = low + uint32_t(lines);
                mesh.triangle(low, low + 1, next + 1);
                mesh.triangle(next + 1, next, low);
            }
    }
}

void UIMultiGradient::modify(FlatMesh& mesh) {
    divide(mesh);
    if (mesh.vertices.empty()) return;
    const Extent all(mesh.vertices);
    const vec2 middle = all.middle();
    const float sine = std::sin(float(angle) * radians), cosine = std::cos(float(angle) * radians);
    const auto height = [&](const Vertex& vertex) {
        return middle.y + sine * (vertex.position.x - middle.x) + cosine * (vertex.position.y - middle.y);
    };
    float low = all.low.y, high = all.high.y;
    for (size_t i = 1; i < mesh.vertices.size(); ++i)
        low = std::min(low, height(mesh.vertices[i])), high = std::max(high, height(mesh.vertices[i]));
    for (Vertex& vertex : mesh.vertices)
        vertex.colour = clamped(vertex.colour * converted(GetLerpColor((height(vertex) - low) / (high - low)), colorSpace));
}

// ---- texts with a picture in their letters ----

void UITextGradientMaskEx::modify(FlatMesh& mesh) {
    constexpr vec2 inLetter[] = {{0, 1}, {1, 1}, {1, 0}, {0, 0}};
    const Handle<engine::Graphic> text = node->get<engine::Graphic>();
    const Extent all(mesh.vertices);
    const auto share = [](float at, float low, float size) { return size > 0 ? clamp01((at - low) / size) : 0; };
    for (size_t i = 0; i < mesh.vertices.size(); ++i) {
        Vertex& vertex = mesh.vertices[i];
        vertex.uv[1] = style == GradientStyle::Split ? inLetter[i % 4]
                                                     : vec2{share(vertex.position.x, all.low.x, all.size().x),
                                                            share(vertex.position.y, all.low.y, all.size().y)};
        vertex.colour = text->colour;
    }
}

void UITextGradientMask::created() {
    const Handle<engine::Graphic> text = node->get<engine::Graphic>();
    if (!text) return;
    oldMat = text->material;
    mat = ResManger::loadMaterial("material/uitext_gradient_mask");    // the text itself brings its letters
    if (mat) mat->name = "UIGradientMask 28", mat->set("_MaskTex", mask);
    Handle<UITextGradientMaskEx> places = node->get<UITextGradientMaskEx>();
    if (!places) places = node->add<UITextGradientMaskEx>();
    places->style = style;
}
void UITextGradientMask::wear(const engine::Asset<engine::Material>& worn) {
    if (const Handle<engine::Graphic> text = node->get<engine::Graphic>()) text->material = worn;
}

// ---- the hexagon ----

void HexagonImage::SetValue(int index, float value) {
    if (index < 0 || size_t(index) >= values.size()) return;
    values[size_t(index)] = clamp01(value);
    markShape();
}

void HexagonImage::modify(FlatMesh& mesh) {
    if (mesh.vertices.empty()) return;
    const Extent all(mesh.vertices);
    const colour own = mesh.vertices[0].colour;
    /// The six corners where all values are 1, in shares of the picture.
    const float low = 0.5f - yFactor, high = 0.5f + yFactor;
    const vec2 farthest[] = {{low, 1}, {high, 1}, {0, 0.5f}, {1, 0.5f}, {low, 0}, {high, 0}};
    const vec2 middle = all.middle(), uvMiddle = (all.uvLow + all.uvHigh) * 0.5f;
    std::array<Vertex, 6> outer, inner;
    for (size_t i = 0; i < 6; ++i)
        outer[i] = corner(lerp(middle, all.low + all.size() * farthest[i], values[i]),
                          lerp(uvMiddle, all.uvLow + (all.uvHigh - all.uvLow) * farthest[i], values[i]), own);

    mesh.clear();
    const auto triangle = [&](const Vertex& a, const Vertex& b, const Vertex& c, colour color) {
        const auto first = uint32_t(mesh.vertices.size());
        for (Vertex vertex : {a, b, c}) vertex.colour = color, mesh.vertices.push_back(vertex);
        mesh.triangle(first, first + 1, first + 2);
    };
    const Vertex centre = corner(middle, uvMiddle, own);
    constexpr size_t ring[] = {0, 1, 3, 5, 4, 2};      // clockwise
    const auto fill = [&](const std::array<Vertex, 6>& around, colour color) {
        for (size_t i = 0; i < 6; ++i) triangle(around[ring[i]], around[ring[(i + 1) % 6]], centre, color);
    };
    if (type == Type::Plane) return fill(outer, own);

    for (size_t i = 0; i < 6; ++i) {
        const vec2 at = outer[ring[i]].position.xy(), before = outer[ring[(i + 5) % 6]].position.xy(),
                   after = outer[ring[(i + 1) % 6]].position.xy();
        const float half = (angle(at - after, at - middle) + angle(at - before, at - middle)) / 2 * radians;
        vec2 outward = normalized(at - before) + normalized(at - after);
        if (half > float(M_PI) / 2) outward = -outward;
        // A corner in the middle has no inside: there the band ends in a point.
        const float depth = half > 0.01f ? thickness / std::sin(half) : 0;
        const vec2 inside = at - normalized(outward) * depth;
        inner[ring[i]] = outer[ring[i]];
        inner[ring[i]].position = {inside.x, inside.y, 0};
    }
    const colour line = type == Type::Multi ? lineColor() : own;
    for (size_t i = 6; i-- > 0;) {
        const size_t from = ring[(i + 1) % 6], to = ring[i];
        triangle(outer[from], outer[to], inner[from], line);
        triangle(inner[from], inner[to], outer[to], line);
    }
    if (type == Type::Multi) fill(inner, planeColor);
}
