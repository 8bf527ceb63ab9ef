#include "match/pitch/regions.h"

#include "core/log.h"
#include "math/random.h"

namespace GroundDataConfig {

template <class T> static const T* named(const std::vector<T>& all, std::string_view name) {
    const auto found = std::ranges::find(all, name, &T::name);
    return found == all.end() ? nullptr : &*found;
}

// ---- As people write them ----

XNumber LengthRef::GetLength(const std::vector<Anchor>& anchors) const {
    const Anchor *from = named(anchors, anchorA), *to = named(anchors, anchorB);
    if (!from || !to) return 0;
    switch (type) {
        case XYType::X: return XIntMath::Abs(from->pos.x - to->pos.x);
        case XYType::Y: return XIntMath::Abs(from->pos.y - to->pos.y);
        case XYType::XY: return XVector2::Distance(from->pos, to->pos);
    }
    return 0;
}

XVector2 Point::GetPoint(const std::vector<Anchor>& anchors, const std::vector<LengthRef>& lengthRefs) const {
    const auto length = [&](const std::string& name) {
        const LengthRef* const found = named(lengthRefs, name);
        return found ? found->GetLength(anchors) : 0;
    };
    const Anchor* const anchor = named(anchors, anchorName);
    const XVector2 from = anchor ? anchor->pos : XVector2();
    return {from.x + length(lengthRefX) * factorX, from.y + length(lengthRefY) * factorY};
}

// ---- Rectangles ----

bool RectData::CheckIn(XVector2 pos, XNumber offset) const {
    return XMin() - offset <= pos.x && pos.x <= XMax() + offset && ZMin() - offset <= pos.y && pos.y <= ZMax() + offset;
}

XVector2 RectData::Clamp(XVector2 pos) const {
    return {XIntMath::Clamp(pos.x, XMin(), XMax()), XIntMath::Clamp(pos.y, ZMin(), ZMax())};
}

XVector2 RectData::RandomPoint() const {
    const XNumber x = XRandom::Range(XMin(), XMax());
    const XNumber z = XRandom::Range(ZMin(), ZMax());
    return {x, z};
}

/// Top, bottom, left, right.
static std::array<Math2DStruct::LineSegment, 4> sidesOf(const RectData& rect) {
    const XNumber left = rect.XMin(), right = rect.XMax(), bottom = rect.ZMin(), top = rect.ZMax();
    return {{{{left, top}, {right, top}}, {{left, bottom}, {right, bottom}}, {{left, bottom}, {left, top}},
             {{right, bottom}, {right, top}}}};
}

bool RectData::IntersectionPoint(const Math2DStruct::Line& line, XVector2& p1, XVector2& p2) const {
    p1 = p2 = {};
    bool isFound = false;
    for (const Math2DStruct::LineSegment& side : sidesOf(*this)) {
        const std::optional<XVector2> crossing = side.IntersectionPoint(line);
        if (!crossing) continue;
        (isFound ? p2 : p1) = *crossing;
        if (isFound) return true;
        isFound = true;
    }
    return isFound;
}

XVector2 RectData::VerticalPoint(XVector2 point) const {
    XVector2 nearest;
    XNumber least = XNumber::MaxValue;
    for (const Math2DStruct::LineSegment& side : sidesOf(*this)) {
        const XVector2 foot = Math2D::PointToLineVertical(point, {side.pos1, side.pos2 - side.pos1});
        const XNumber distance = XVector2::Distance(foot, point);
        if (distance < least) nearest = foot, least = distance;
    }
    return nearest;
}

RectData& RectData::CenterInvert() { return *this = RectData{-rightDown, -leftUp}; }

std::string RectData::ToString() const { return formatText("{0},{1}", leftUp.ToString(), rightDown.ToString()); }

// ---- Regions ----

XNumber RegionData::XMin() const {
    XNumber bound = XNumber::MaxValue;
    for (const RectData& rect : rectList) bound = XIntMath::Min(bound, rect.XMin());
    return bound;
}
XNumber RegionData::XMax() const {
    XNumber bound = XNumber::MinValue;
    for (const RectData& rect : rectList) bound = XIntMath::Max(bound, rect.XMax());
    return bound;
}
XNumber RegionData::ZMin() const {
    XNumber bound = XNumber::MaxValue;
    for (const RectData& rect : rectList) bound = XIntMath::Min(bound, rect.ZMin());
    return bound;
}
XNumber RegionData::ZMax() const {
    XNumber bound = XNumber::MinValue;
    for (const RectData& rect : rectList) bound = XIntMath::Max(bound, rect.ZMax());
    return bound;
}

bool RegionData::CheckIn(XVector2 pos, XNumber offset) const {
    return std::ranges::any_of(rectList, [&](const RectData& rect) { return rect.CheckIn(pos, offset); });
}

XVector2 RegionData::Clamp(XVector2 pos) const {
    for (const RectData& rect : rectList) pos = rect.Clamp(pos);
    return pos;
}

XVector2 RegionData::RandomPoint() const {
    if (!rectList.empty()) return rectList.front().RandomPoint();
    XLogger::LogWarningFormat("region:{0}, do not have any rect, check ground data config", name);
    return {};
}

bool RegionData::IntersectionPoints(const Math2DStruct::Line& line, XVector2& p1, XVector2& p2) const {
    p1 = p2 = {};
    return std::ranges::any_of(rectList, [&](const RectData& rect) { return rect.IntersectionPoint(line, p1, p2); });
}

void RegionData::CenterInvert() {
    for (RectData& rect : rectList) rect.CenterInvert();
}

std::string RegionData::ToString() const {
    std::string text = formatText("{0}:", name);
    for (size_t i = 0; i < rectList.size(); ++i) text += formatText("[{0}:{1}]", i, rectList[i].ToString());
    return text;
}

}  // namespace GroundDataConfig
