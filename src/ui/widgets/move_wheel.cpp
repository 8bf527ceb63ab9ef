#include "ui/widgets/move_wheel.h"

#include "engine/device.h"
#include "math/vectors.h"

/// From the top to the left, 0 to 360 degrees.
static float angleFromTop(vec2 way) { return float(XVector2::Angle360({0, 1}, {XNumber(way.x), XNumber(way.y)})); }

void UIDragButton_Spmove::Unit::setAlpha(float alpha) const {
    const auto fade = [alpha](engine::Graphic& graphic) {
        Colour colour = graphic.colour;
        colour.a = alpha;
        graphic.colour = colour;
    };
    if (img) fade(*img);
    if (name) fade(*name);
}

void UIDragButton_Spmove::created() {
    if (!childRoot) return setOn(false);
    halfAngle = 180 / static_cast<float>(std::max<size_t>(1, units.size()));
    scale = node->localScale().x;
    centerPos = childRoot->localPosition().xy();
    for (Unit& unit : units)
        if (unit.img) unit.angle = angleFromTop((unit.img->node->localRotation() * unit.img->node->localPosition()).xy());
    hide();
}

void UIDragButton_Spmove::hide() {
    constexpr vec2 away{9999, 9999};                   // switched off, it would not be laid out when it is needed
    childRoot->setActive(false);
    node->box()->offset = away;
}

const UIDragButton_Spmove::Unit* UIDragButton_Spmove::chosen() const {
    for (const Unit& unit : units) if (selectAngle && unit.overlaps(*selectAngle, halfAngle)) return &unit;
    return nullptr;
}

void UIDragButton_Spmove::follow(const engine::Touch& touch) {
    selectAngle.reset();
    if (const auto at = engine::toLocal(*childRoot->box(), touch.at, touch.camera.get())) {
        const vec2 way = *at - centerPos;
        const float far = length(way) * scale;
        if (minRadius < far && far <= maxRadius) selectAngle = angleFromTop(way);
    }
    for (const Unit& unit : units) unit.setAlpha(selectAngle && unit.overlaps(*selectAngle, halfAngle) ? 1 : normalAlpha);
}

void UIDragButton_Spmove::pointerDown(engine::Touch& touch) {
    node->setIndex(-1);
    childRoot->setActive(true);
    follow(touch);
    const auto sheet = engine::sheetOf(*node);
    const float free = limitRadius * (sheet ? sheet->scale() : 1);
    const auto inside = [free](float at, float low, int size) { return std::max(std::min(at, static_cast<float>(size) - free), low); };
    // The thumb comes from the left: that edge needs no room.
    const vec2 middle{inside(touch.at.x, 0, engine::screen().width), inside(touch.at.y, free, engine::screen().height)};
    if (const auto at = engine::toWorld(*node->box(), middle, touch.camera.get())) node->setPosition(*at);
}

void UIDragButton_Spmove::pointerUp(engine::Touch&) {
    const Unit* const unit = chosen();
    Handler_Code(unit ? unit->code_logic : 0);
    hide();
}
