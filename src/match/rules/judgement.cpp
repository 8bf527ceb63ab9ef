/*
 * Rates places on the pitch with weights and limits from the AI settings. Attackers get weighted
 * scores, and the shot score is an input of the pass score. Defenders get yes-or-no answers; the
 * caller keeps the last one and hands it in as `wasIn`, which widens the limits so that an answer
 * does not flicker at the edge.
 */
#include "match/rules/judgement.h"

#include "config/settings/team_ai.h"
#include "match/pitch/goal_door.h"
#include "math/decimal.h"

static XNumber percent(XNumber value) { return XIntMath::Clamp(value, 0, 100); }

XNumber openingOf(const GoalDoor& goal, XVector2 place) {
    return XVector2::Angle(goal.downPosition() - place, goal.upPosition() - place);
}

XNumber attackScore(XVector2 place, const GoalDoor& goal) {
    const auto& c = AIParameterConfig::Singleton().attackScore;
    const XNumber near =
        percent(c.attackScoreY1ParamA * XVector2::Distance(place, goal.getCenter()) + c.attackScoreY1const);
    const XNumber open = percent(c.attackScoreY2Param * openingOf(goal, place) + c.attackScoreY2const);
    // Both parts are clamped but the sum is not, so its range depends on the weights.
    return near * c.attackScoreY1weight + open * c.attackScoreY2weight;
}

// A parabola over the distance, zero at -passScoreY2b and -passScoreY2c, and cut off outside 0 to
// 100.
static XNumber passScoreY2(XVector2 place, XVector2 ballBase) {
    const auto& c = AIParameterConfig::Singleton().passScore;
    const XNumber distance = XVector2::Distance(place, ballBase);
    // The product is too large for a fixed-point number before it is divided.
    const XFloat product =
        XFloat(c.passScoreY2a) * XFloat(distance + c.passScoreY2b) * XFloat(distance + c.passScoreY2c);
    return percent(XNumber(product / XFloat(10000)));
}

XNumber passScore(XVector2 place, XVector2 target, XVector2 ballBase, XNumber ownAttackScore) {
    const auto& c = AIParameterConfig::Singleton().passScore;
    const XNumber toRun = XVector2::Distance(place, target);
    return percent(c.attackScoreWeightInPassScore * ownAttackScore +
                   c.passScoreY2weight * passScoreY2(place, ballBase) +
                   c.passScoreY3weight * percent(c.passScoreY3a * toRun + c.passScoreY3b));
}

// ---- defenders ----

bool EffectiveArea::holds(XVector2 way, XVector2 attackDir) const {
    const XNumber distance = way.magnitude(), angle = XVector2::Angle(attackDir, way);
    return distance < near ||
           (angle <= cone && distance <= XIntMath::Interpolation(angle, angleMin, angleMax, ahead, aside));
}

const EffectiveArea& effectiveArea(AreaEffectively area, bool isNearGoal, bool wasIn) {
    // Indexed by area, near the goal, was in: the enum's values must stay 0 and 1 in this order.
    static constexpr EffectiveArea areas[2][2][2] = {
        {{{90, 5, 90, 8, 2, 2}, {105, 5, 90, 10, 3, 2.5_x}}, {{45, 5, 45, 4, 2, 2}, {75, 5, 75, 6, 3, 2.5_x}}},
        {{{75, 30, 90, 5, 1.5_x, 1}, {90, 30, 90, 6, 2, 1.6_x}}, {{30, 15, 30, 2, 1, 1}, {60, 15, 60, 3, 2, 1.6_x}}}};
    return areas[int(area)][isNearGoal][wasIn];
}

bool hasToBrake(XVector2 way, XVector2 ahead, XNumber turn, bool isWide, bool& wasIn) {
    const XNumber radius =
        AIParameterConfig::Singleton().conditionInNeedStopArea_x0;  // of the tightest turn to either side
    const XNumber aside = XIntMath::Abs(XVector2::Dot(way, ahead.rotate(90))), along = XVector2::Dot(way, ahead);
    constexpr XNumber steepness = 3.732_x;             // beyond both circles: 75 degrees
    // Two circles touch at the runner, one on each side; this is the front edge at that sideways
    // distance. With radius 1 it is 1 at aside 1, 0 at aside 2 and -3.732 at aside 3.
    const XNumber reach = aside <= 2 * radius ? XIntMath::Sqrt(XIntMath::Abs(2 * radius * aside - aside * aside))
                                              : -steepness * (aside - 2 * radius);
    const XNumber margin = wasIn ? (isWide ? 3 : 1) : (isWide ? 1 : 0);
    // The margin and the turn limit both need the old answer, so it is overwritten last.
    return wasIn = along < reach + margin || turn >= (wasIn ? 60 : 90);
}
