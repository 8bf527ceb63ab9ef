/*
 * Turns touches on the strip and the square into a colour. Each choice updates `chosen` and moves
 * a cursor, then publish() works out the colour, keeps it and tells the listeners. SetColor takes
 * the same path, so listeners hear of it too.
 */
#include "ui/windows/colour_panel.h"

Hsv Hsv::of(colour c) {
    const float most = std::max({c.r, c.g, c.b}), range = most - std::min({c.r, c.g, c.b});
    if (range <= 0) return {0, 0, most};
    // Blue (0, 0, 1) gives 4, so a hue of 4/6. For (1, 0, 0.5) it is -0.5, which wraps to 5.5.
    const float sixth = most == c.r   ? (c.g - c.b) / range
                        : most == c.g ? 2 + (c.b - c.r) / range
                                      : 4 + (c.r - c.g) / range;
    return {(sixth < 0 ? sixth + 6 : sixth) / 6, range / most, most};
}
Hsv::operator colour() const {
    const auto channel = [this](float shift) {
        const float at = std::fmod(shift + h * 6, 6.0f);
        return v - v * s * clamp01(std::min(at, 4 - at));
    };
    return {channel(5), channel(3), channel(1), 1};
}

void ColorPanelView::onAddListeners() {
    listen(component<UITouch>(hueStrip)->OnTouch, [this](vec2 at) { chooseHue(at.x), publish(); });
    listen(component<UITouch>(square)->OnTouch, [this](vec2 at) { chooseShade(at), publish(); });
}

/// In the panel's own places: a share of a picture, from its lower left.
static void put(engine::Handle<engine::Node> cursor, const engine::Box& picture, vec2 share) {
    const engine::Area area = picture.rect();
    cursor->setLocalPosition({area.x + share.x * area.width, area.y + share.y * area.height, 0});
}

std::optional<colour> ColorPanelView::stripColour(float place) const {
    const auto& strips = component<ColorImage>(hueStrip)->colors;
    if (strips.empty()) return {};
    // Zero must be caught here, since ceil(0) - 1 would wrap as an unsigned number.
    if (place <= 0) return strips.front().leftBottom;
    const float at = place * float(strips.size());
    // A border belongs to the strip on its left: with 6 strips, 0.5 is the right end of number 2.
    const size_t number = std::min(size_t(std::ceil(at)) - 1, strips.size() - 1);
    return lerp(strips[number].leftBottom, strips[number].rightBottom, at - float(number)).withAlpha(1);
}

void ColorPanelView::chooseHue(float place) {
    const std::optional<colour> full = stripColour(place);
    if (!full) return;
    put(node(hueCursor), *node(hueStrip)->box(), {place, 0.5f});
    // Stands only if the square has no colours; otherwise the strip's real colour replaces it
    // below.
    chosen.h = 1 - place;
    maxV = 1;
    const auto shades = component<ColorImage>(square);
    if (shades->colors.empty()) return;
    shades->colors.front().rightTop = *full;
    shades->MarkDirty();
    const Hsv strip = Hsv::of(*full);
    chosen.h = strip.h, maxV = strip.v;
}

void ColorPanelView::chooseShade(vec2 place) {
    chosen.s = place.x, chosen.v = place.y;
    put(node(squareCursor), *node(square)->box(), place);
}

/// The square is as bright as its hue at the right, and white at the left.
void ColorPanelView::publish() {
    const float s = clamp01(chosen.s);
    now = Hsv{chosen.h, s, clamp01(chosen.v) * (1 + (maxV - 1) * s)};
    changed(now);
}

void ColorPanelView::SetColor(colour wanted) {
    const Hsv aim = Hsv::of(wanted);
    // The hue goes first because it sets maxV, by which the brightness is divided to undo
    // publish().
    chooseHue(1 - aim.h);
    const float brightest = 1 + (maxV - 1) * aim.s;
    chooseShade({aim.s, brightest > 0 ? clamp01(aim.v / brightest) : 0});
    publish();
}
