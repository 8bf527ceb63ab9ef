/*
 * Geometry for an attacker who waits for a cross: `through` bends his way to the goal so that it
 * passes the offside line inside a gap, while `depth` and `heldBack` limit how far along x he
 * goes.
 */
#include "match/rules/supporting.h"

std::optional<XVector2> CrossRun::through(const CrossGap& gap, XNumber x) const {
    const XVector2 first(offside, gap.p1), second(offside, gap.p2);
    // When his straight way misses the gap, he aims at the end nearer to the middle of the pitch,
    // z = 0.
    XVector2 aim = Math2D::Point_Cross_SengmentAndLine(first, second, from, attack)
                       .value_or(XIntMath::Abs(gap.p1) <= XIntMath::Abs(gap.p2) ? first : second);
    aim.y = gap.keptInside(aim.y);
    const auto place = Math2D::Point_Cross_LineAndLine(from, aim - from, {x, 0}, XVector2::up);
    return place ? place : Math2D::Point_Cross_LineAndLine(from, attack, {x, 0}, XVector2::up);
}

XNumber CrossRun::depth(XNumber beyondLine, XNumber goalLine) const {
    const int ahead = goalLine < 0 ? -1 : 1;
    const XNumber behindLine = offside + beyondLine * ahead,
                  beforeGoal = goalLine - AIParameterConfig::Singleton().supplyCross.disAwayOppBottom * ahead;
    return XIntMath::Abs(behindLine) <= XIntMath::Abs(beforeGoal) ? behindLine : beforeGoal;
}

XVector2 CrossRun::heldBack(XNumber x, XNumber z) const {
    const Interpolation& wanted = AIParameterConfig::Singleton().supplyCross.disBackForHorizontal;
    const XNumber away = XIntMath::Abs(from.x - x), back = XIntMath::Min(wanted.getValue(away), away);
    // `back` is at most `away`, so he is never sent behind his own x: from 10 towards 12 with 5
    // wanted, it gives 10.
    return {x + (x > from.x ? -back : back), z};
}
