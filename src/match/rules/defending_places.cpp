/*
 * Computes single points for defenders from the attacker's position and direction, the defender's
 * own place and the goal. The functions keep no state, except that one hands its choice back
 * through a reference so that the next call can favour it.
 */
#include "match/rules/defending_places.h"

#include "match/pitch/match_ground.h"
#include "math/geometry2d.h"

static constexpr XNumber nearest = 0.8_x;              // metres to the attacker

XVector2 aheadOfGoalLine(XVector2 place, XVector2 fp, XVector2 attack, XVector2 meets, const DefendedGoal& goal) {
    const bool isDeep = XIntMath::Abs(meets.x) > XIntMath::Abs(goal.centre.x) || goal.away(meets) <= 10;
    if (!isDeep) return meets;
    const auto crossing =
        Math2D::Point_Cross_SengmentAndLine(fp, meets, goal.centre + goal.forward * 10, XVector2::up);
    // The point ten metres before the goal counts only if it leaves more than 4 metres along the
    // pitch to the attacker. Otherwise a point on his way competes with `meets`, and the one
    // farther from the goal line wins.
    if (crossing && XIntMath::Abs(crossing->x - fp.x) > 4) return *crossing;
    const XVector2 ahead =
        fp + attack * XIntMath::Interpolation(Math2D::Disance_Point2LineDir(place, fp, attack), 0.4_x, 6, 0, 4);
    return goal.away(meets) < goal.away(ahead) ? ahead : meets;
}

XVector2 blockingPoint(XVector2 place, XVector2 first, XVector2 attack, XVector2 meets, const DefendedGoal& goal) {
    const XVector2 foot = Math2D::PointToLineVertical(place, first, attack);
    const XVector2 level = XVector2::Dot(foot - first, attack) < 0 ? first : foot;
    if (goal.away(meets) <= 10 && XVector2::Distance(meets, first) > nearest)
        meets = Math2D::Point_Cross_SengmentAndLine(first, meets, goal.centre + goal.forward * 10, XVector2::up)
                    .value_or(meets);
    // An attack parallel to the goal line has no crossing; then `first` stands in, and the point
    // nearer to the attacker wins.
    const XVector2 end = Math2D::Point_Cross_LineAndLine(Math2D::Line(first, attack),
                                                         Math2D::Line({goal.line, 0}, XVector2::up))
                             .value_or(first);
    return XVector2::Distance(meets, end) > XVector2::Distance(level, end) ? level : meets;
}

XVector2 atLeastAhead(XVector2 point, XVector2 fp, XVector2 attack) {
    const XVector2 way = point - fp;
    return XVector2::Dot(way, attack) > 0 && way.magnitude() >= nearest ? point : fp + attack * nearest;
}

XVector2 nearestGap(XVector2 soon, XVector2 fp, XVector2 attack, XNumber depth, int& last) {
    XVector2 side = attack.rotate(90);                 // towards the long axis of the pitch
    if (XIntMath::Abs(side.y + fp.y) >= XIntMath::Abs(-side.y + fp.y)) side = -side;
    const XVector2 gaps[] = {fp + side * 2, fp - side * 2, fp + attack * depth + side * 2,
                             fp + attack * depth - side * 2};
    // The metre keeps him from hopping between gaps: at 5 metres from his last one and 4.5 from
    // another, he stays.
    const auto score = [&](int i) { return XVector2::Distance(soon, gaps[i]) - (i + 1 == last ? 1 : 0); };
    int best = 0;
    for (int i = 1; i < 4; ++i)
        if (score(i) < score(best)) best = i;
    last = best + 1;
    return gaps[best];
}

XVector2 keptClearOf(XVector2 his, XVector2 place, bool goesRight) {
    // At 1.5 metres apart the place moves 2.5 along the pitch; from 4 on it stays.
    const XVector2 shift(XIntMath::Clamp(4 - XVector2::Distance(place, his), 0, 4), 0);
    return goesRight ? place + shift : place - shift;
}

XVector2 besideAttacker(XVector2 place, XVector2 attacker, XNumber offsideLine, const MatchGroundBase& ground) {
    const XNumber his = offsideLine - attacker.x, own = offsideLine - place.x;
    if (his * own < 0) {
        // With the attacker 2 metres from the line and the place 6 beyond it, he stands level with
        // him, 0.25 aside.
        const XNumber toLine = XIntMath::Abs(his) / (XIntMath::Abs(his) + XIntMath::Abs(own));
        place = attacker + XVector2(0, XIntMath::Sign(place.y - attacker.y) * toLine);
    }
    return ground.CheckIn(place) ? place : ground.getOutPoint(attacker, place - attacker);
}
