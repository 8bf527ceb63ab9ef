#pragma once
// Lines and directions by which both match modes attack and defend. x runs along the pitch; a side on the right defends
// the goal at +x.
#include "football/formation.h"
#include "football/sides.h"
#include "math/vectors.h"

/// From a place towards a goal: along the pitch while it is far, straight at its middle when it is near. Zero in the
/// middle of the goal itself.
XVector2 attackDirection(XVector2 from, XVector2 goalCentre);

/// Whether a slot belongs to the back line: it lies there, or counts as such in this formation.
bool isDefender(const Formation& slot, int formationId);

/// The two men of a side who are nearest to its own goal line, and the offside line that the second one makes.
struct LastTwo {
    TeamPosition side;
    XNumber last, second;

    explicit constexpr LastTwo(TeamPosition side)
        : side(side), last(side == TeamPosition::Right ? XNumber::MinValue : XNumber::MaxValue), second(last) {}

    constexpr bool isDeeper(XNumber x, XNumber than) const { return side == TeamPosition::Right ? x > than : x < than; }
    enum class Place { neither, last, second };
    /// Which of them he is now. As the last one he makes the old one the second. Two men on one line count as two.
    constexpr Place add(XNumber x) {
        if (isDeeper(x, last)) {
            second = last;
            last = x;
            return Place::last;
        }
        if (!isDeeper(x, second)) return Place::neither;
        second = x;
        return Place::second;
    }
    /// Level with the second man, or with the ball when it is nearer to the goal line. Never in the attackers' half;
    /// a ball beyond the goal lines does not count.
    constexpr XNumber offsideLine(XNumber ballX, XNumber halfLength) const {
        XNumber line = second;
        if (ballX >= -halfLength && ballX <= halfLength && isDeeper(ballX, line)) line = ballX;
        return isDeeper(line, 0) ? line : 0;
    }
};
