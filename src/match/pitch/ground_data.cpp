#include "match/pitch/ground_data.h"

#include "config/settings/constants.h"

namespace GroundDataConfig {

std::vector<RegionData> Part_Region::regionsFor(TeamPosition side, int sceneId) const {
    const auto scene = std::ranges::find(seceneNames, std::to_string(sceneId));
    const size_t index = scene == seceneNames.end() ? 0 : size_t(scene - seceneNames.begin());
    const std::vector<Anchor> anchors = index < anchorList.size() ? anchorList[index].anchors : std::vector<Anchor>();

    std::vector<RegionData> found;
    for (const Region& region : regions) {
        RegionData& data = found.emplace_back(region.name);
        for (const Quadrangle& corners : region.quadrangle)
            data.rectList.push_back({corners.A.GetPoint(anchors, lengthRefs), corners.B.GetPoint(anchors, lengthRefs)});
        if (side == TeamPosition::Right) data.CenterInvert();
    }
    return found;
}

void Part_Region::AddAnchor() {
    anchorNames.push_back("None");
    for (AnchorList& list : anchorList) list.anchors.push_back({"None", {}});
}

void Part_Region::RemoveAnchor(int index) {
    if (anchorList.empty() || anchorNames.empty()) return;
    anchorNames.erase(anchorNames.begin() + index);
    for (AnchorList& list : anchorList) list.anchors.erase(list.anchors.begin() + index);
}

void Part_Region::CopyAnchor(int index, int indexAnchor) {
    const XVector2 pos = anchorList[indexAnchor].anchors[index].pos;
    for (AnchorList& list : anchorList) list.anchors[index].pos = pos;
}

void Part_Region::AddLengthRef() {
    if (anchorNames.empty()) return;
    lengthRefNames.push_back("None");
    lengthRefs.push_back({"None", anchorNames.front(), anchorNames.front()});
}

void Part_Region::RemoveLengthRef(int index) {
    const auto name = std::ranges::find(lengthRefNames, lengthRefs[index].name);
    if (name != lengthRefNames.end()) lengthRefNames.erase(name);
    lengthRefs.erase(lengthRefs.begin() + index);
}

void Part_Region::AddRegionRect(int index) {
    if (anchorNames.empty() || lengthRefNames.empty()) return;
    const std::string &anchor = anchorNames.front(), &length = lengthRefNames.front();
    const Point point{anchor, length, 0, length, 0};
    regions[index].quadrangle.push_back({point, point});
}

void Part_Region::RemoveRegionRect(int regionIndex, int rectIndex) {
    std::vector<Quadrangle>& rects = regions[regionIndex].quadrangle;
    rects.erase(rects.begin() + rectIndex);
}

}  // namespace GroundDataConfig

MatchGroundPositionEnum GroundData::OutType(XVector2 pos, XNumber offset) const {
    using enum MatchGroundPositionEnum;
    if (XIntMath::Abs(pos.y) > height / 2 + offset) return pos.y > 0 ? OutOfTop : OutOfBottom;
    if (XIntMath::Abs(pos.x) > width / 2 + offset) return pos.x > 0 ? OutOfRight : OutOfLeft;
    return Inner;
}

XVector2 GroundData::LimitInside(XVector2 pos, XNumber offset) const {
    const auto limit = [&](XNumber at, XNumber half) {
        return XIntMath::Max(XIntMath::Min(at, half - offset), offset - half);
    };
    return {limit(pos.x, width / 2), limit(pos.y, height / 2)};
}

int GroundData::Position2GroundLocation(XVector2 pos) const {
    const auto part = [](XNumber at, XNumber length, int count) {
        count = std::max(1, count);
        return std::clamp(int(XIntMath::Clamp(at, 0, length) * count / length), 0, count - 1);
    };
    const ConstConfig& config = ConstConfig::Singleton();
    const int columns = std::max(1, config.groundHorizontalSquareCount);
    return part(pos.x + width / 2, width, columns) +
           columns * part(height / 2 - pos.y, height, config.groundVerticalSquareCount) + 1;
}

std::optional<XVector2> GroundData::CalcCrossPoint(LineSegment line) const {
    if (IsOut(line.pos1) && IsOut(line.pos2)) return {};
    for (const LineSegment& side : {lUp(), lRight(), lDown(), lLeft()})
        if (const auto crossing = Math2D::Point_Cross_SegmentAndSegment(line, side)) return crossing;
    return line.pos2;
}

void GroundData::AddFormationData(const std::string& name, int formationIdx) {
    const size_t index = size_t(std::max(formationIdx, 0));
    if (index < formationList.size()) formationList.push_back(formationList[index].Clone());
    else formationList.emplace_back(1, name);
}

const GroundData::FormationData* GroundData::GetFormationData(int id) const {
    const auto found = std::ranges::find(formationList, id, &FormationData::id);
    return found == formationList.end() ? nullptr : &*found;
}
