#pragma once
// The defensive wall at a free kick. It knows no match, team or player: points, a goal and the pitch are enough.
#include "match/pitch/ground_data.h"

/// From the place of its first man, half a metre for each.
struct WallLine {
    XVector2 start, along;
    XVector2 place(int man) const { return start + along * (XNumber::half * man); }
};

/// Two metres from all lines.
inline XVector2 fixWallPosition(XVector2 place, const GroundData& pitch) {
    const XVector2 most = pitch.pRightUp() - XVector2(2, 2);
    return {XIntMath::Clamp(place.x, -most.x, most.x), XIntMath::Clamp(place.y, -most.y, most.y)};
}

/// The first man stands ten metres from the ball, on its line to the goal. The others line up towards the nearer touch
/// line, or the other way where the pitch ends too soon.
inline WallLine placeWall(XVector2 ball, XVector2 goal, const GroundData& pitch) {
    const auto leftOf = [](XVector2 way) { return -way.cross(); };
    const XVector2 toGoal = (goal - ball).normalized(), start = fixWallPosition(ball + toGoal * 10, pitch);
    const bool ballIsLeft = XVector2::Dot(leftOf(goal.normalized()), ball) >= 0;
    const XVector2 along = ballIsLeft ? leftOf(toGoal) : -leftOf(toGoal);
    return {start, pitch.CheckIn(start + along * 2) ? along : -along};
}
