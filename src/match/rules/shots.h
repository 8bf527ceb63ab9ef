#pragma once
// Shots, as both match modes reckon with them.
#include <algorithm>
#include <optional>
#include <vector>

#include "config/settings/constants.h"
#include "match/ball/flight_segment.h"
#include "match/pitch/goal_door.h"
#include "math/geometry2d.h"

/// The speed for a force, from two lists side by side; nothing beyond their ends.
inline std::optional<XNumber> speedForForce(XNumber force, const std::vector<XNumber>& forces,
                                            const std::vector<XNumber>& speeds) {
    for (size_t i = 0; i + 1 < std::min(forces.size(), speeds.size()); ++i)
        if (forces[i] <= force && force <= forces[i + 1])
            return XIntMath::Interpolation(force, forces[i], forces[i + 1], speeds[i], speeds[i + 1]);
    return {};
}

/// The ball goes in, or narrowly past a post. Where it first comes down decides whether it flies over the bar or may
/// roll in. `sinceKick`: seconds.
template <class Ball> bool goesIntoGoal(const Ball& ball, const GoalDoor& door, XNumber sinceKick) {
    const XNumber line = door.getCenter().x, halfWidth = door.HalfWidth() + 2 * ConstConfig::Singleton().goalr;
    const XVector2 end = ball.getPredictEndPos().xz();
    if (XIntMath::Abs(end.x) < XIntMath::Abs(line)) return false;
    const PredictEquation* const first = ball.GetPredictEquation(0);
    XNumber untilThen;
    const bool flies = first && !first->roll();
    const XVector2 ground = flies ? ball.GetBouncePointByIndex(0, untilThen) : ball.position2D();
    if (XIntMath::Abs(ground.x) < XIntMath::Abs(line))
        return Math2D::Point_Cross_SegmentAndSegment({line, halfWidth}, {line, -halfWidth}, ground, end).has_value();
    if (!first) return false;
    const XVector3 crossing = ball.GetPredictPos(first->GetAxisTime(1, line) - sinceKick);
    return XIntMath::Abs(crossing.z) <= halfWidth && crossing.y <= door.Height() && crossing.x * line > 0;
}
