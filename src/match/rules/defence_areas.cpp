/*
 * Turns a defender's place into rectangles on the pitch. One helper lays a rectangle around the
 * place, mirrored for team and flank; its reaches are fixed for the active area and follow the
 * ball for the other two. A lane starts from the finished area, so where there is no area there is
 * no lane either.
 */
#include "match/rules/defence_areas.h"

#include "config/settings/defending.h"

bool DefenceAreaResult::CheckInExtend(XVector2 point, XNumber extra) const {
    return (area && area->CheckInExtend(point, extra)) || (areaPlus && areaPlus->CheckInExtend(point, extra));
}

XNumber DefenceAreaResult::getYmin() const {
    if (!area || !areaPlus) return area ? area->ymin : areaPlus ? areaPlus->ymin : 0;
    return std::min(area->ymin, areaPlus->ymin);
}

XNumber DefenceAreaResult::getYmax() const {
    if (!area || !areaPlus) return area ? area->ymax : areaPlus ? areaPlus->ymax : 0;
    return std::min(area->ymax, areaPlus->ymax);
}

DefenceAreaResult GuardedPlace::active() const {
    DefenceAreaResult found{around({.ahead = 6, .behind = 2, .outwards = 2, .inwards = 6}, 4), {}};
    if (found.area && laneSide)
        found.areaPlus = lane(*found.area, DefenceConfig::Singleton().defenceActiveAreaPlusXDis2Line);
    return found;
}

DefenceAreaResult GuardedPlace::triggering(XVector2 ball, XNumber goalX) const {
    const DefenceConfig& settings = DefenceConfig::Singleton();
    DefenceAreaResult found{reactionArea(ball, goalX, 1), {}};
    if (!found.area || !laneSide) return found;
    RectangleSimple& strip = found.areaPlus.emplace(lane(*found.area, settings.defenceTriggeringAreaPlusXDis2Line));
    if (const XNumber width = settings.defenceTriggeringAreaPlusYDis; width != 0) {
        // The strip keeps its outer side, at +y for the right team's right flank and the left
        // team's left one. With a width of 3, a strip from 10 to 18 becomes 15 to 18 there, and 10
        // to 13 on the other flank.
        const bool isUpper = (*laneSide == FormationSide::RightPosition) == (position == TeamPosition::Right);
        (isUpper ? strip.ymin : strip.ymax) = isUpper ? strip.ymax - width : strip.ymin + width;
    }
    return found;
}

DefenceAreaResult GuardedPlace::dispense(XVector2 ball, XNumber goalX) const {
    // Each reach is half as long again as for triggering, but the lane is the triggering one, made
    // larger by 2.
    DefenceAreaResult found{reactionArea(ball, goalX, 1.5_x), triggering(ball, goalX).areaPlus};
    if (found.areaPlus) found.areaPlus->Extend(2);
    return found;
}

/// In the middle of the pitch he reaches `eitherWay` across it, elsewhere out to his touch line and in to the middle.
std::optional<RectangleSimple> GuardedPlace::around(const Reach& reach, XNumber eitherWay) const {
    if (side >= FormationSide::AllPosition) return {};
    const int forward = position == TeamPosition::Left ? 1 : -1;
    const bool isCentral = side == FormationSide::MiddlePosition;
    const int out = side < FormationSide::MiddlePosition ? -forward : forward;   // its right is at -y for the left team
    const XNumber outwards = isCentral ? eitherWay : reach.outwards, inwards = isCentral ? eitherWay : reach.inwards;
    return RectangleSimple(place.x + reach.ahead * forward, place.x - reach.behind * forward,
                           place.y + outwards * out, place.y - inwards * out);
}

std::optional<RectangleSimple> GuardedPlace::reactionArea(XVector2 ball, XNumber goalX, XNumber scale) const {
    // With the ball 20 metres from his place along the pitch and 30 from the goal, `unit` is 2.84
    // and `back` about 2.1: he reaches 4 metres ahead and 6 behind.
    const XNumber unit = scale * XIntMath::Clamp(4.44_x - 0.08_x * XIntMath::Abs(place.x - ball.x), 1.5_x, 5);
    const XNumber back = XIntMath::Clamp(4.112_x - 0.067_x * XIntMath::Abs(goalX - ball.x), 1, 3);
    return around({3 / back * unit, back * unit, 6 * unit, 2 * unit}, 4 * unit);
}

/// From the front of an area to a line beyond the one that bears the pressure.
RectangleSimple GuardedPlace::lane(const RectangleSimple& area, XNumber beyondLine) const {
    const bool isRight = position == TeamPosition::Right;
    // For the left team, a line at -20 and 5 beyond it give -15.
    const XNumber end = bearPressureLine + (isRight ? -beyondLine : beyondLine);
    return {isRight ? area.xmin : area.xmax, end, area.ymin, area.ymax};
}
