// Questions that measure: from point to point, from line to line, between directions.
#include "coach/ai/view.h"
#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "core/crc.h"
#include "match/pitch/goal_door.h"

using Place = coach::PositionType;
using Direction = coach::Vector2Type;

namespace {

// Compares the distance between two places with a fixed number. If either place cannot be found
// the answer is no, whatever the comparison, so "less than" does not hold for a missing place
// either.
struct CConditionDistanceVSConstance {
    Place A{}, B{};
    CompareType compareType{};
    // Chooses how `apart` measures the distance; both distances in CConditionDistanceVSDistance
    // share one such setting.
    XYType valueType = XYType::XY;
    XNumber dis;
    FIELDS(CConditionDistanceVSConstance, A, B, compareType, valueType, dis)
    bool holds(const CoachView& now) const {
        const auto a = now.GetPositionFromType(A), b = now.GetPositionFromType(B);
        return a && b && CompareNumber(apart(*a, *b, valueType), dis, compareType);
    }
};

/// One distance against another.
struct CConditionDistanceVSDistance {
    Place A{}, B{}, C{}, D{};
    CompareType compareType{};
    XYType valueType = XYType::XY;
    XNumber x;                                         ///< is added to the second one
    FIELDS(CConditionDistanceVSDistance, A, B, C, D, compareType, valueType, x)
    bool holds(const CoachView& now) const {
        const auto a = now.GetPositionFromType(A), b = now.GetPositionFromType(B), c = now.GetPositionFromType(C),
                   d = now.GetPositionFromType(D);
        // With A and B 12 apart, C and D 10 apart and x at 3, it compares 12 with 13. All four
        // places must exist. A negative x makes the second distance count for less.
        return a && b && c && d && CompareNumber(apart(*a, *b, valueType), apart(*c, *d, valueType) + x, compareType);
    }
};

// ---- lines across the pitch ----

struct CConditionDistanceBetweenPointAndLine {
    // Measures along the pitch's length only: the place's y plays no part.
    Place point{};
    LineEnum line{}, referLine{};
    XNumber dis = 5;
    CompareType compareType{};
    FIELDS(CConditionDistanceBetweenPointAndLine, point, line, referLine, dis, compareType)
    bool holds(const CoachView& now) const {
        const auto place = now.GetPositionFromType(point);
        // `line` is what the distance is measured to, `referLine` goes to `beyond` as the
        // reference. Swapping the two asks a different question.
        const XNumber other = now.GetLineByType(line), reference = now.GetLineByType(referLine);
        return place && CompareNumber(beyond(place->x, other, reference), dis, compareType);
    }
};

// The same measurement as CConditionDistanceBetweenPointAndLine, but each line can be taken from
// either team. Place A and line A are separate settings that merely share a letter.
struct CConditionDisAtoLineAvsLineBtoLineA {
    AILineType lineA{};
    bool isOppLineA = false;
    AILineType lineB{};
    bool isOppLineB = false;
    Place A{};
    CompareType compareType{};
    XNumber configValue;
    FIELDS(CConditionDisAtoLineAvsLineBtoLineA, lineA, isOppLineA, lineB, isOppLineB, A, compareType, configValue)
    bool holds(const CoachView& now) const {
        const auto place = now.GetPositionFromType(A);
        const XNumber a = (isOppLineA ? now.host.oppTeam : now.host.team)->GetLineByType(lineA);
        const XNumber b = (isOppLineB ? now.host.oppTeam : now.host.team)->GetLineByType(lineB);
        // Line B is the one measured to and line A the reference, so they go in as b, a and not in
        // the order of the fields.
        return place && CompareNumber(beyond(place->x, b, a), configValue, compareType);
    }
};

/// The gap between two lines; negative when the first is nearer to the other goal.
struct CConditionDistanceBetweenTwoLine {
    LineEnum line1Type = LineEnum::BackLine, line2Type = LineEnum::BackLineNow;
    CompareType compareType{};
    XNumber distance;
    FIELDS(CConditionDistanceBetweenTwoLine, line1Type, line2Type, compareType, distance)
    bool holds(const CoachView& now) const {
        // The centre of the opponents' own goal decides the sign, so the result reads the same
        // whichever way the host's side plays.
        const XNumber goal = now.host.oppTeam->OwnDoor->getCenter().x;
        const XNumber first = now.GetLineByType(line1Type), second = now.GetLineByType(line2Type);
        const XNumber gap = XIntMath::Abs(first - second);
        // With that goal at x = 50, a first line at 30 and a second at 20 are 20 and 30 away,
        // which gives -10. The other way round it gives 10. A setting such as "less than 0"
        // therefore asks whether the first line is farther forward.
        return CompareNumber(XIntMath::Abs(first - goal) < XIntMath::Abs(second - goal) ? -gap : gap, distance,
                             compareType);
    }
};

/// On the line or beyond it. While it is the halfway line: anywhere in the other half.
struct CConditionPointIsOffLine {
    Place pointType{};
    bool OffLineIsMine = true;                         ///< the one that holds for his side
    FIELDS(CConditionPointIsOffLine, pointType, OffLineIsMine)
    bool holds(const CoachView& now) const {
        const auto place = now.GetPositionFromType(pointType);
        // The side whose attackers the line holds for. Its own goal also tells which half is the
        // other one.
        CMatchTeam& attackers = OffLineIsMine ? *now.host.team : *now.host.oppTeam;
        const XNumber line = attackers.GetOffsideCursor();
        if (!place) return false;
        // A cursor of 0 has no sign to compare with, so the own goal serves instead: with that
        // goal at -50, a place at 5 gives -250 and counts, as does the halfway line itself.
        // Otherwise the place must lie in the line's half and at least as far out: for a line at
        // 30, both 30 and 32 count, -32 does not.
        return line == 0 ? place->x * attackers.OwnDoor->getCenter().x <= 0
                         : place->x * line > 0 && XIntMath::Abs(place->x) >= XIntMath::Abs(line);
    }
};

// ---- areas and directions ----

struct CConditionCheckPointInRegion {
    Place pointType{};
    std::string region = "Match_All";
    bool isOppTeamRegion = false;                      ///< as his own side sees the pitch, unlike its name
    int hash = 0;                                      // worked out once, so not listed
    FIELDS(CConditionCheckPointInRegion, pointType, region, isOppTeamRegion)
    void OnInit() { hash = CRCHelper::CRC32(region); }
    // Relies on OnInit having run, since the region is looked up by its hash and not by its name.
    // A region the team does not have gives no.
    bool holds(const CoachView& now) const {
        const auto place = now.GetPositionFromType(pointType);
        const auto* const area = (isOppTeamRegion ? now.host.team : now.host.oppTeam)->GetRegion(hash);
        return place && area && area->CheckIn(*place);
    }
};

// Compares the angle between two directions with a limit. Reversing one of them turns 30 degrees
// into 150; reversing both changes nothing.
struct CConditionVector2Angle {
    Direction dirA{};
    bool isReverseA = false;
    Direction dirB{};
    bool isReverseB = false;
    CompareType compare = CompareType::Greater;
    XNumber angle = 10;                                ///< degrees; somebody who stands still has no direction: 0
    FIELDS(CConditionVector2Angle, dirA, isReverseA, dirB, isReverseB, compare, angle)
    bool holds(const CoachView& now) const {
        const auto a = now.GetVector2FromType(dirA), b = now.GetVector2FromType(dirB);
        // A direction that cannot be found fails the question. One that is found but zero goes on
        // as angle 0, so it can still satisfy "less than 10".
        if (!a || !b) return false;
        const XVector2 first = isReverseA ? -*a : *a, second = isReverseB ? -*b : *b;
        // A zero vector has no direction to normalize, so it must be caught before the angle is
        // taken.
        const bool areBoth = first != XVector2() && second != XVector2();
        return CompareNumber(areBoth ? XVector2::Angle(first.normalized(), second.normalized()) : XNumber(0), angle,
                             compare);
    }
};

}  // namespace

// A new question has to be added here as well, or coachPlaceLeaves does not contain it.
static constexpr Leaf leaves[] = {
    leaf<CConditionDistanceVSConstance>, leaf<CConditionDistanceVSDistance>,
    leaf<CConditionDistanceBetweenPointAndLine>, leaf<CConditionDisAtoLineAvsLineBtoLineA>,
    leaf<CConditionDistanceBetweenTwoLine>, leaf<CConditionPointIsOffLine>, leaf<CConditionCheckPointInRegion>,
    leaf<CConditionVector2Angle>,
};
// Declared `extern` so that other source files can link to it; the array itself stays private to
// this one.
extern const std::span<const Leaf> coachPlaceLeaves = leaves;
