#include "presentation/head_bar.h"

#include <cmath>

#include "core/clock.h"
#include "core/utf8.h"
#include "engine/template.h"

using namespace engine;

namespace {

// Where the parts lie in their picture of 225 by 43 pixels.
constexpr vec2 arrowEnd{14.0f / 225, 11.0f / 43};
constexpr vec2 slotLow{0, 45.0f / 172}, slotHigh{1, 113.0f / 172};
constexpr vec2 fillLow{0, 29.0f / 43}, fillHigh{44.0f / 45, 1};
// And on the bar.
constexpr float arrowHeight = -35, sliderHeight = -20;
constexpr vec2 arrowHalf{8, 8.8f}, sliderHalf{112.5f, 9};

}  // namespace

void MeshFightHeadBar::appear(bool forGood) {
    stays = forGood;
    ft = FadeType::In;
    fadeStartTime = static_cast<float>(frameClock.now);
}

void MeshFightHeadBar::setEnabled(bool enabled) {
    if (!shown) {
        font = Font::usual();
        mesh = makeAsset<Mesh>();
        shown = node->add<ShownMesh>();
        shown->mesh = mesh;
        shown->materials = {load<Material>("ui/head_bar"), load<Material>("ui/head_name")};     // shared by all bars
        shown->castShadow = shown->receiveShadow = false;
    }
    if (enabled != shown->on()) fadeStartTime = static_cast<float>(frameClock.now);    // nobody has seen the name meanwhile
    shown->setOn(enabled);
}

void MeshFightHeadBar::fade() {
    const float passed = static_cast<float>(frameClock.now) - fadeStartTime;
    if (ft == FadeType::In) {
        change(textAlpha, clamp01(passed / fadeIn));
        if (passed >= fadeIn) ft = stays ? FadeType::Stay : FadeType::WaitOut;
    } else if (ft == FadeType::WaitOut && passed >= maintain) {
        ft = FadeType::Out;
        fadeStartTime += passed;
    } else if (ft == FadeType::Out) {
        change(textAlpha, clamp01(1 - passed / fadeOut));
        if (passed >= fadeOut) ft = FadeType::Stay;
    }
}

void MeshFightHeadBar::DoUpdate() {
    fade();
    if (needUpdate || fontVersion != font->version()) build();
    needUpdate = false;
}

void MeshFightHeadBar::build() {
    font->request(text, quality, TextStyle::normal);   // may begin the font's picture anew, before places in it are read
    fontVersion = font->version();
    *mesh = Mesh();
    mesh->sections.resize(2);
    if (showArrow) addArrow();
    if (showArrow && sliderValue > 0) addSlider();
    addName();
    mesh->changed();
}

void MeshFightHeadBar::add(const Quad& quad, int section) {
    const uint32_t first = static_cast<uint32_t>(mesh->vertices.size());
    for (const vec2 corner : quad.corners) mesh->vertices.push_back({corner.x, corner.y, quad.depth});
    const vec2 low = quad.uvLow, high = quad.uvHigh;
    mesh->uv[0].insert(mesh->uv[0].end(), {low, {low.x, high.y}, high, {high.x, low.y}});
    mesh->colours.insert(mesh->colours.end(), 4, quad.colour);
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh->sections[size_t(section)].push_back(first + corner);
}

void MeshFightHeadBar::addArrow() {
    // The root makes a tired man's arrow look fuller than he is, so that one sees the last quarter go.
    const float full = std::min(10.0f, std::sqrt(static_cast<float>(std::max(0, physicalPower)))) / 10;
    const float sine = std::sin(arrowAngle * radians), cosine = std::cos(arrowAngle * radians);
    const auto turned = [&](float x, float y) { return vec2{x * cosine + y * sine, y * cosine - x * sine + arrowHeight}; };
    const auto part = [&](float share, float depth, Colour colour) {
        const float top = arrowHalf.y * (2 * share - 1);
        add({{turned(-arrowHalf.x, -arrowHalf.y), turned(-arrowHalf.x, top), turned(arrowHalf.x, top), turned(arrowHalf.x, -arrowHalf.y)},
             {}, {arrowEnd.x, arrowEnd.y * share}, depth, colour}, 0);
    };
    if (showBackgroundColor) part(1, 0.0001f, Colour::black());
    part(full, 0, arrowColor);
}

void MeshFightHeadBar::addSlider() {
    const auto box = [&](vec2 low, vec2 high, vec2 uvLow, vec2 uvHigh, float depth, Colour colour) {
        low.y += sliderHeight, high.y += sliderHeight;
        add({{low, {low.x, high.y}, high, {high.x, low.y}}, uvLow, uvHigh, depth, colour}, 0);
    };
    const vec2 inner = sliderHalf - vec2{1.4f, 1.4f};
    box(-sliderHalf, sliderHalf, slotLow, slotHigh, 0.002f, Colour::white());
    box(-inner, {inner.x * (2 * sliderValue - 1), inner.y}, fillLow, {fillHigh.x * sliderValue, fillHigh.y}, 0.001f, Colour::white());
    for (int i = 1; i < 5; ++i) {
        const float x = sliderHalf.x * (0.4f * static_cast<float>(i) - 1), y = sliderHalf.y - 0.25f;
        box({x - 1, -y}, {x + 1, y}, slotLow, slotHigh, 0, Colour::black());
    }
}

void MeshFightHeadBar::addName() {
    constexpr float unit = size / quality;
    std::vector<Glyph> letters;
    float width = 0;
    for (size_t at = 0; at < text.size();)
        if (const Glyph* const glyph = font->glyph(nextCharacter(text, at), quality, TextStyle::normal)) {
            letters.push_back(*glyph);
            width += glyph->advance * unit;
        }
    vec2 pen{-width / 2, showArrow ? 0 : (arrowHeight + sliderHeight) / 2};
    for (const Glyph& each : letters) {
        const vec2 low = pen + vec2{each.box.x, each.box.y} * unit, high = low + vec2{each.box.width, each.box.height} * unit;
        add({{low, {low.x, high.y}, high, {high.x, low.y}}, each.uvLow, each.uvHigh, 0, Colour{1, 1, 1, textAlpha}}, 1);
        pen.x += each.advance * unit;
    }
    shown->materials[1]->set("_MainTex", font->texture());
}

// ---- where it hangs ----

static constexpr float distanceToCamera = 1.5f, parked = -100;     // metres

void MeshFightHeadBar::hang(Handle<Node> camera) {
    node->setParent(camera, Keep::local);
    node->setLocalScale({0.0006f, 0.0006f, 1});
    node->setLocalPosition({0, 0, parked});
}

vec2 placeInView(vec3 point, const View& view) {
    constexpr vec2 middle{0.5f, 0.5f};
    const vec3 seen = view.toView(point);
    vec2 at{seen.x, seen.y};
    if (seen.z < 0) at = middle + normalized(middle - at) * 2;
    return at;
}

void MeshFightHeadBar::placeOver(vec3 head, const View& view) {
    const vec2 at = placeInView(head, view);
    const float height = 2 * distanceToCamera * std::tan(view.fov * radians / 2), width = height * view.aspect();
    const auto along = [](float size, float share) { return 0.99f * size * (clamp01(share) - 0.5f); };
    node->setLocalPosition({along(width, at.x), along(height, at.y), distanceToCamera});
    const vec2 back = vec2{std::clamp(at.x, 0.01f, 0.99f), std::clamp(at.y, 0.01f, 0.99f)} - at;
    SetArrowAngle(length(back) > 0 ? std::atan2(back.x, back.y) / radians : 0);
}
