#pragma once
// Where attackers without the ball run, in both match modes.
#include "config/settings/team_ai.h"
#include "match/pitch/regions.h"
#include "match/rules/named_lines.h"
#include "math/zones.h"

/// Onside and on the pitch: back on his way, where it crosses the border. WRITES as `isOffside`.
template <class Team> XVector2 keptInPlay(Team& team, XVector2 from, XVector2 place) {
    if (isOffside(team, place.x)) {
        const XNumber back = AIParameterConfig::Singleton().disPreventOffset;
        place.x = team.GetOffsideCursor() + (team.isLeft() ? -back : back);
    }
    const auto* const inside = team.GetRegion(GroundDataConfig::RegionData::NarrowMatchAll);
    if (!inside || inside->CheckIn(place)) return place;
    const RectangleSimple bounds(inside->XMin(), inside->XMax(), inside->ZMin(), inside->ZMax());
    const auto crossing = bounds.getCrossPoint(place, from);
    if (crossing.count == 1) return crossing.point1;
    if (crossing.count == 2) {
        const bool isFirstNearer = XVector2::DistanceSquare(crossing.point1, place) <=
                                   XVector2::DistanceSquare(crossing.point2, place);
        return isFirstNearer ? crossing.point1 : crossing.point2;
    }
    return {XIntMath::Clamp(place.x, bounds.xmin, bounds.xmax), XIntMath::Clamp(place.y, bounds.ymin, bounds.ymax)};
}

// ---- waiting for a cross ----

/// Between two opponents of the back line, and half inside where there is little room.
struct CrossGap {
    XNumber p1, p2, half;
    CrossGap(XNumber p1, XNumber p2)
        : p1(p1), p2(p2),
          half(XIntMath::Min(AIParameterConfig::Singleton().supplyCross.disCrossAway, (p2 - p1) / 2)) {}
    XNumber besideEdge(XNumber z) const {              ///< the nearer one
        return XIntMath::Abs(z - p1) <= XIntMath::Abs(z - p2) ? p1 + half : p2 - half;
    }
    XNumber keptInside(XNumber z) const {
        return XIntMath::Abs(z - p1) >= half && XIntMath::Abs(z - p2) >= half ? z : besideEdge(z);
    }
};

struct CrossRun {
    XVector2 from, attack;                             ///< his place, and his side's way to the goal from there
    XNumber offside;                                   ///< the line on which the gap opens

    /// At `x`, on his way through the gap. Nothing when he runs along the line.
    std::optional<XVector2> through(const CrossGap& gap, XNumber x) const;
    /// How deep he waits: behind the line or before it (below 0), but not too near to the goal line.
    XNumber depth(XNumber beyondLine, XNumber goalLine) const;
    /// While he runs along the line he stays a little back from `x`.
    XVector2 heldBack(XNumber x, XNumber z) const;
};
