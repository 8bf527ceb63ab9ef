#pragma once
// Where the ball lies at restarts, and where its taker waits. It knows no match: points, a goal and the pitch will do.
#include "football/moves.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"

/// Beside the ball, as far from it as given: where a run-up with this foot begins. `from`: the way to the goal.
inline XVector2 runUp(XVector2 ball, XVector2 from, FeetStatus foot, XNumber angle, XNumber distance) {
    return ball + from.rotate(foot == FeetStatus::Left ? -angle : angle).normalized() * distance;
}

/// Outside the touch line where the ball went out, at least three metres from the goal lines.
inline XVector2 throwerPlace(XVector2 out, const GroundData& pitch) {
    const XNumber most = pitch.width / 2 - 3, touchLine = pitch.height / 2 + XNumber::half;
    return {XIntMath::Clamp(out.x, -most, most), out.y < 0 ? -touchLine : touchLine};
}

/// One of the pitch's spots for the ball. They are drawn for a taker on the right.
constexpr XVector2 spotFor(XVector2 spot, bool isLeft, bool onOtherSide) {
    return {isLeft ? -spot.x : spot.x, onOtherSide ? -spot.y : spot.y};
}

constexpr XNumber penaltyMargin = 0.5_x;               // so far beside the goal one may aim a penalty

/// Where a penalty goes that is aimed at a part of the goal: 0 to 1 across and up, half a metre beside it at the ends.
/// (0, 0): nobody has aimed.
inline XVector3 penaltyTarget(const GoalDoor& door, XVector2 aim, XNumber ballRadius) {
    const XVector2 centre = door.getCenter();
    if (aim == XVector2::zero) return {centre.x, ballRadius, centre.y};
    const XNumber half = door.HalfWidth() + penaltyMargin, top = door.Height() + penaltyMargin;
    const XNumber z = aim.x * (half * 2) - half, y = aim.y * (top + penaltyMargin) - penaltyMargin;
    return {centre.x, y, centre.x > 0 ? -z : z};
}

/// A foul may happen right before the own goal, or over a line: from where the free kick is taken then.
template <class Team> XVector2 freeKickPoint(const Team& team, XVector2 place, const GroundData& pitch) {
    place = pitch.LimitInside(place, 1);
    const XNumber goalLine = team.GetBottomLine();
    if (team.IsInRegion(GroundDataConfig::RegionData::GoalArea, place) && XIntMath::Abs(goalLine - place.x) < 5)
        place.x = goalLine < 0 ? goalLine + 5 : goalLine - 5;
    return place;
}
