// Questions that measure: from point to point, from line to line, since when, how many.
#include "core/crc.h"
#include "match/ball/football.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/goals/goal_manager.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_component.h"
#include "match/player/property.h"
#include "match/team/match_team.h"

namespace {

// ---- from point to point ----

/// The fixed value, or one that follows an attribute of the host.
template <class Leaf> XNumber threshold(const Leaf& leaf, XNumber fixed, const Player& host) {
    // Works for any leaf that has these field names, which is why both leaves below spell them
    // alike. With useProperty on, the fixed value is not read at all.
    if (!leaf.useProperty) return fixed;
    return host.property->getValueByProperty(leaf.propertyType, leaf.propertyFrom, leaf.propertyTo, leaf.resultFrom,
                                             leaf.resultTo, leaf.resultMin, leaf.resultMax);
}

// The distance between two points against a limit, which is fixed or follows the host's attribute.
struct ConditionDistanceVSConstance {
    PositionType A{}, B{};
    CompareType compareType{};
    XNumber dis;
    XYType valueType = XYType::XY;
    bool useProperty = false;
    PropertyType propertyType = PropertyType::accelerate;
    XNumber propertyFrom = 60, propertyTo = 100, resultFrom, resultTo, resultMin = -999, resultMax = 999;
    FIELDS(ConditionDistanceVSConstance,
        A, B, compareType, dis, valueType, useProperty, propertyType, propertyFrom, propertyTo, resultFrom, resultTo,
        resultMin, resultMax)

    bool holds(const LeafView& now) const {
        const auto a = now.GetPositionFromType(A), b = now.GetPositionFromType(B);
        // If either point does not exist the answer is false for every compareType, even for one
        // that asks for a small distance. The test has to come before the two are read.
        return a && b && CompareNumber(apart(*a, *b, valueType), threshold(*this, dis, now.host), compareType);
    }
};

/// One distance against another.
struct ConditionDistanceVSDistance {
    PositionType A{}, B{}, C{}, D{};
    CompareType compareType{};
    // Example: A and B are 12 apart, C and D are 8, and x is 3. Then 12 is compared with 11, so
    // Greater holds. With useProperty the attribute's value takes the place of x.
    XNumber x;                                         ///< is added to the second one
    XYType valueType = XYType::XY;
    bool useProperty = false;
    PropertyType propertyType = PropertyType::accelerate;
    XNumber propertyFrom = 60, propertyTo = 100, resultFrom, resultTo, resultMin = -999, resultMax = 999;
    FIELDS(ConditionDistanceVSDistance, A, B, C, D, compareType, x, valueType, useProperty, propertyType, propertyFrom,
           propertyTo, resultFrom, resultTo, resultMin, resultMax)

    bool holds(const LeafView& now) const {
        // A missing point is replaced by nowhere instead of ending the question, unlike in
        // ConditionDistanceVSConstance. The comparison is still made then, and its result depends
        // on where nowhere lies.
        const auto between = [&](PositionType from, PositionType to) {
            const XVector2 a = now.GetPositionFromType(from).value_or(nowhere),
                           b = now.GetPositionFromType(to).value_or(nowhere);
            return valueType == XYType::XY ? (a - b).magnitude() : apart(a, b, valueType);
        };
        const XNumber first = between(A, B), second = between(C, D);
        return CompareNumber(first, second + threshold(*this, x, now.host), compareType);
    }
};

/// A rule for each category of run. They stand side by side; the first one that is the host's counts.
struct ConditionDistanceBetweenAsAndBs {
    std::vector<FreeMoveCategory> categoryTypes;
    std::vector<PositionType> A, B;
    std::vector<CompareType> compareType;
    std::vector<XNumber> distance;
    std::vector<XYType> valueType;
    FIELDS(ConditionDistanceBetweenAsAndBs, categoryTypes, A, B, compareType, distance, valueType)

    bool holds(const LeafView& now) const {
        // If his category is not listed, find returns the end, and the index equals the size of
        // the list. The test below turns that down. Of two entries for one category only the first
        // is ever used.
        const size_t rule =
            size_t(std::ranges::find(categoryTypes, now.host.motionEntity.moveCategory) - categoryTypes.begin());
        // The lists are filled one by one and may differ in length, so the shortest sets the
        // limit. With three categories but only two distances, the third category gives false
        // instead of reading past the end.
        if (rule >=
            std::min({categoryTypes.size(), A.size(), B.size(), compareType.size(), distance.size(), valueType.size()}))
            return false;
        const XVector2 a = now.GetPositionFromType(A[rule]).value_or(nowhere),
                       b = now.GetPositionFromType(B[rule]).value_or(nowhere);
        return CompareNumber(apart(a, b, valueType[rule]), distance[rule], compareType[rule]);
    }
};

/// From the host to where the ball will be.
struct ConditionEstimateBallDistance {
    // Kept as text and turned into numbers by OnInit, which has to run before the first question.
    // A later change to the text has no effect until then.
    std::string second = "1", distance = "1";
    CompareType compare{};
    XNumber sec, dis;                                  // worked out once, so not listed
    FIELDS(ConditionEstimateBallDistance, second, distance, compare)
    void OnInit() {
        sec = XNumber::Parse(second);
        dis = XNumber::Parse(distance);
    }
    bool holds(const LeafView& now) const {
        // The ball is taken sec ahead but the host where he stands now, so his own running is not
        // counted in.
        return CompareNumber(XVector2::Distance(now.ball.GetPredictPos(sec).xz(), now.host.position2D()), dis, compare);
    }
};

// ---- lines across the pitch ----

struct ConditionDistanceBetweenPointAndLine {
    // Only x matters, since the lines run across the pitch. Both lines are those of the host's own
    // team.
    PositionType point{};
    LineEnum line{}, referLine{};
    XNumber dis = 5;
    CompareType compareType{};
    FIELDS(ConditionDistanceBetweenPointAndLine, point, line, referLine, dis, compareType)
    bool holds(const LeafView& now) const {
        MatchTeam& team = *now.host.team;
        const XNumber place = now.GetPositionFromType(point).value_or(nowhere).x;
        return CompareNumber(beyond(place, GetLineByType(team, line), GetLineByType(team, referLine)), dis,
                             compareType);
    }
};

// Like ConditionDistanceBetweenPointAndLine, but the limit always comes from an attribute of the
// host and there is no fixed one. The lines and the point are read the same way in both.
struct ConditionDistanceBetweenPointAndLineWithProperty {
    PositionType point{};
    LineEnum line{}, referLine{};
    CompareType compareType{};
    PropertyType propertyType{};
    XNumber propertyLow, disPropertyLow, propertyHigh, disPropertyHigh, disMin, disMax = 100;
    FIELDS(ConditionDistanceBetweenPointAndLineWithProperty, point, line, referLine, compareType, propertyType,
           propertyLow, disPropertyLow, propertyHigh, disPropertyHigh, disMin, disMax)
    bool holds(const LeafView& now) const {
        MatchTeam& team = *now.host.team;
        const XNumber place = now.GetPositionFromType(point).value_or(nowhere).x;
        const XNumber dis = now.host.property->getValueByProperty(propertyType, propertyLow, propertyHigh,
                                                                  disPropertyLow, disPropertyHigh, disMin, disMax);
        return CompareNumber(beyond(place, GetLineByType(team, line), GetLineByType(team, referLine)), dis,
                             compareType);
    }
};

// Each line can come from either team, which the two isOpp flags choose separately.
struct ConditionDisAtoLineAvsLineBtoLineA {
    AILineType lineA{};
    bool isOppLineA = false;
    AILineType lineB{};
    bool isOppLineB = false;
    PositionType A{};
    CompareType compareType{};
    XNumber configValue;
    FIELDS(ConditionDisAtoLineAvsLineBtoLineA, lineA, isOppLineA, lineB, isOppLineB, A, compareType, configValue)
    bool holds(const LeafView& now) const {
        const XNumber a = (isOppLineA ? now.host.oppTeam : now.host.team)->GetLineByType(lineA);
        const XNumber b = (isOppLineB ? now.host.oppTeam : now.host.team)->GetLineByType(lineB);
        // Mind the order: the point is measured against line B, and line A is the one it is
        // referred to.
        return CompareNumber(beyond(now.GetPositionFromType(A).value_or(nowhere).x, b, a), configValue, compareType);
    }
};

/// The gap between two lines; negative when the first is nearer to the other goal.
struct ConditionDistanceBetweenTwoLine {
    LineEnum line1Type = LineEnum::BackLine, line2Type = LineEnum::BackLineNow;
    CompareType compareType{};
    XNumber distance;
    FIELDS(ConditionDistanceBetweenTwoLine, line1Type, line2Type, compareType, distance)
    bool holds(const LeafView& now) const {
        const XNumber goal = now.host.oppTeam->OwnDoor->getCenter().x;
        const XNumber first = GetLineByType(*now.host.team, line1Type),
                      second = GetLineByType(*now.host.team, line2Type);
        const XNumber gap = XIntMath::Abs(first - second);
        // The sign comes from the distances to the other goal, so it means the same for both
        // directions of play. With that goal at x = 52, the first line at 10 and the second at 0,
        // 42 is less than 52 and the gap is -10. Swapped, it is 10.
        return CompareNumber(XIntMath::Abs(first - goal) < XIntMath::Abs(second - goal) ? -gap : gap, distance,
                             compareType);
    }
};

/// The host is beyond a line between two others.
struct ConditionDistanceVSLine {
    ENUM_INSIDE(OffsetDirection, MyDoorStart, OppositeDoorStart)
    LineEnum lineA = LineEnum::BackLine, lineB = LineEnum::BackLine;
    // 0 is line A, 1 is line B, and 0.5 lies halfway.
    XNumber ratio;
    OffsetDirection direction{};
    FIELDS(ConditionDistanceVSLine, lineA, lineB, ratio, direction)
    bool holds(const LeafView& now) const {
        MatchTeam& team = *now.host.team;
        const XNumber line = XIntMath::Lerp(GetLineByType(team, lineA), GetLineByType(team, lineB), ratio);
        const XNumber his = now.host.position().x;
        // Beyond is seen from the goal that direction names, and the comparison of two bools flips
        // it for the right-hand team. For a left team with MyDoorStart, lines at -20 and 10 and a
        // ratio of 0.5 the line is at -5, and a host at 0 is beyond it. Exactly on the line is
        // never beyond.
        return (direction == OffsetDirection::MyDoorStart) == team.isLeft() ? his > line : his < line;
    }
};

struct ConditionIamNearMatchLine {
    AimPlayer aimPlayer{};
    XNumber checkValue;                                ///< metres to a touch line or goal line
    FIELDS(ConditionIamNearMatchLine, aimPlayer, checkValue)
    bool holds(const LeafView& now) const {
        const Player* const player = now.GetAimPlayer(aimPlayer);
        if (!player) return false;
        const GroundData& pitch = *now.match.groundData;
        // Being off the pitch in 200 ms is enough by itself. The other two tests use his place
        // now, and the outer Abs lets them hold on both sides of a line. On a pitch 100 wide, a
        // player at x = 48 is 2 m from the goal line.
        return !pitch.CheckIn(player->positionAfter200ms.xz()) ||
               XIntMath::Abs(pitch.width / 2 - XIntMath::Abs(player->position2D().x)) <= checkValue ||
               XIntMath::Abs(pitch.height / 2 - XIntMath::Abs(player->position2D().y)) <= checkValue;
    }
};

// ---- since when ----

struct ConditionFrameAfterKick {
    // Compares a span of match time, not a number of frames. The limit follows the host's
    // attribute, whoever kicked the ball last.
    CompareType compareType{};
    PropertyType propertyType{};
    XNumber propertyLow, timePropertyLow, propertyHigh, timePropertyHigh, timeMin, timeMax = 100;
    FIELDS(ConditionFrameAfterKick,
        compareType, propertyType, propertyLow, timePropertyLow, propertyHigh, timePropertyHigh, timeMin, timeMax)
    bool holds(const LeafView& now) const {
        const XNumber time = now.host.property->getValueByProperty(propertyType, propertyLow, propertyHigh,
                                                                   timePropertyLow, timePropertyHigh, timeMin, timeMax);
        return CompareNumber(now.match.realTimePassed - now.ball.lastBeKickedTime, time, compareType);
    }
};

// With the defaults it holds once his goal has been stable for more than 5; at exactly 5 it does
// not yet.
struct ConditionHowLongHaveIBeenMyCurrentGoal {
    CompareType comp = CompareType::Greater;
    XNumber time = 5;
    FIELDS(ConditionHowLongHaveIBeenMyCurrentGoal, comp, time)
    bool holds(const LeafView& now) const {
        return CompareNumber(now.host.pXGoalManager->currentStableTime, time, comp);
    }
};

}  // namespace

// The types above are in an unnamed namespace, so a question that is not listed here cannot be
// reached from other files.
static constexpr Leaf leaves[] = {
    leaf<ConditionDistanceVSConstance>, leaf<ConditionDistanceVSDistance>, leaf<ConditionDistanceBetweenAsAndBs>,
    leaf<ConditionEstimateBallDistance>, leaf<ConditionDistanceBetweenPointAndLine>,
    leaf<ConditionDistanceBetweenPointAndLineWithProperty>, leaf<ConditionDisAtoLineAvsLineBtoLineA>,
    leaf<ConditionDistanceBetweenTwoLine>, leaf<ConditionDistanceVSLine>, leaf<ConditionIamNearMatchLine>,
    leaf<ConditionFrameAfterKick>, leaf<ConditionHowLongHaveIBeenMyCurrentGoal>,
};
extern const std::span<const Leaf> distanceLeaves = leaves;
