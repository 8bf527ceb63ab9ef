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

/// How far along the wall a man stands from its middle: the first one there, the others by turns to either side.
constexpr XNumber getWallOffset(int playerCount, int index) {
    const XNumber aside = XNumber::half * ((index + 1) / 2);
    return (index % 2 ? -aside : aside) - (playerCount % 2 ? 0 : 0.25_x);
}

/// A place that is too near to the ball, moved away from it; along the border where the pitch ends there.
inline XVector2 fixPosition(XVector2 ball, XVector2 place, XNumber least, const GroundData& pitch) {
    const XVector2 way = place - ball;
    if (way.magnitude() > least) return place;
    XVector2 moved = ball + way.normalized() * least;
    // The other side of a right-angled triangle, towards where the place was.
    const auto other = [&](XNumber side, XNumber towards) {
        const XNumber length = XIntMath::Sqrt(XIntMath::Max(least * least - side * side, 0));
        return towards >= 0 ? length : -length;
    };
    const XVector2 most = pitch.pRightUp();
    if (XIntMath::Abs(moved.x) > most.x) {
        moved.x = moved.x > 0 ? most.x : -most.x;
        moved.y = ball.y + other(moved.x - ball.x, way.y);
    }
    if (XIntMath::Abs(moved.y) > most.y) {
        moved.y = moved.y > 0 ? most.y : -most.y;
        moved.x = ball.x + other(moved.y - ball.y, way.x);
    }
    return moved;
}
