#pragma once
// Which places are free for a footballer who offers himself for a pass, and who may take one. Both match modes decide
// alike.
//
// `Runs` extends a mode by how its footballers run: where to, and what they do.
#include <span>

#include "config/settings/support_runs.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/regions.h"
#include "math/geometry2d.h"
#include "math/zones.h"
#include "modules/supports.h"

/// Somebody at `at`, who heads for `his`, stands or is about to stand where the ball would have to pass.
inline bool blocksWay(XVector2 at, XVector2 his, XVector2 ballBase, XVector2 place) {
    const XVector2 toHim = his - ballBase, toPlace = place - ballBase;
    return toHim.magnitude() <= toPlace.magnitude() + 1 && XVector2::Angle(toHim, toPlace) <= 10 &&
           XVector2::Distance(at, his) <= 4;
}

/// His run to `target` stays out of the way of his side's steered footballer. `isInGoal`: he runs there already.
template <class Runs>
bool keepsClear(const typename Runs::Player& owner, XVector2 target, bool isInGoal, bool onlySegment) {
    const auto& team = *owner.team;
    const auto* const carrier = Runs::carrier(team);
    if (!carrier) return true;
    const XVector2 from = owner.position2D(), base = Runs::ballPlace(team), his = carrier->position2D();
    const XVector2 way = Runs::ballVelocity(team), run = target - from, ahead = team.GetAttackDir(from);
    const XNumber length = way.magnitude() * (isInGoal ? 1.5_x : 2), ballToHim = XVector2::Distance(base, his);
    const auto crossesRun = [&](XVector2 a, XVector2 b) {
        return Math2D::Point_Cross_SegmentAndSegment(from, target, a, b).has_value();
    };
    if (Runs::hasBall(team)) {
        if (crossesRun(base, base + ahead * length)) return false;
    } else if (ballToHim > 5 && XVector2::Distance(from, his) > 9) {
        return true;
    }

    const XNumber radius = isInGoal ? std::min<XNumber>(ballToHim + 2, 4) : std::min<XNumber>(ballToHim + 3, 5);
    if (XVector2::Distance(from, base) <= radius) return onlySegment;
    if (XVector2::Distance(his, from) <= radius / 2 && XVector2::Dot(his - from, run) > 0) return false;
    const int crossings = Math2DStruct::Circle{base, radius}.PointWithLineSegment(from, target).count;
    const XNumber alongside = isInGoal ? 8 : 10;
    if (crossings == 2) return false;
    if (crossings == 1 && (XVector2::Angle(run, ahead) < alongside || XVector2::Angle(run, way) < alongside))
        return false;
    if (crossesRun(base, base + way.normalized() * length)) return false;

    // Nor between him and the opponent who presses him.
    return std::ranges::none_of(team.oppTeam->playerList, [&](const auto* opponent) {
        return Runs::presses(*opponent) &&
               XVector2::DistanceSquare(opponent->position2D(), his) < (isInGoal ? 25 : 36) &&
               crossesRun(opponent->position2D(), his);
    });
}

/// To an opponent near him.
template <class Runs>
bool runsParallel(const typename Runs::Player& owner, XVector2 place, XVector2 ballBase, bool isInGoal) {
    const AvoidParallel& avoid = AIParameterConfig::Singleton().avoidParallel;
    const XVector2 from = owner.position2D();
    const bool isLong = XVector2::Distance(place, from) > (isInGoal ? avoid.myDisArrivedMax : avoid.myDisArrivedMin);
    const bool isNearBall =
        XVector2::Distance(ballBase, from) <= (isInGoal ? avoid.disBallLimitMin : avoid.disBallLimitMax);
    if (!avoid.shouldAvoidParallel || !isLong || !isNearBall) return false;
    return std::ranges::any_of(owner.oppTeam->playerList, [&](const auto* opponent) {
        const XVector2 his = opponent->position2D(), run = Runs::wayPoint(*opponent) - his;
        return !opponent->IsGk() && XVector2::Distance(his, from) <= (isInGoal ? avoid.disNearMin : avoid.disNearMax) &&
               run.magnitude() > avoid.oppDisArrived &&
               XVector2::Angle(place - from, run) < (isInGoal ? avoid.angleParallelMin : avoid.angleParallelMax);
    });
}

/// What speaks against a place. The table says which rules count for its kind; who runs there already (`isInGoal`)
/// keeps it more easily.
template <class Runs> struct PlaceRules {
    using Player = typename Runs::Player;
    using RegionData = GroundDataConfig::RegionData;

    Player& host;
    SupplyType type{};
    bool isPassive = false;                            ///< he only offers himself: rules are milder
    bool runsFreely = false;                           ///< even beside an opponent
    typename Runs::Team& team = *host.team;
    XVector2 ball = Runs::ballBase(team);

    /// `others`: the points of his side. `isTaken(point)`: somebody else runs there. `keepsPlace(mate, near)`: so does
    /// he.
    template <class Points, class Taken, class Keeps>
    bool reject(XVector2 place, bool isInGoal, const Points& others, Taken isTaken, Keeps keepsPlace) const {
        const SupplyPointModule& tables = SupplyPointModule::Instance();
        const auto* const rules = tables.GetConfigByType(type);
        const auto counts = [&](int rule) { return rules && rules->exclude[size_t(rule - 1)] == 1; };
        const XVector2 way = place - ball, goalCentre = team.oppTeam->OwnDoor->getCenter(),
                       ahead = team.GetAttackDir(ball);
        if (isNearOtherRun(place, isInGoal, counts(3), counts(7), others, isTaken)) return true;

        // The ball is on its way there.
        if (counts(4) && Runs::isBallRolling(team) &&
            XVector2::Angle(Runs::ballDirection(team), way) < (isInGoal ? 10 : 15))
            return true;
        const auto* const reach =
            counts(5) ? tables.GetDistanceByKey(int(host.formationCurrent.formationPoint), team.formationID) : nullptr;
        if (reach) {                                   // too far from his place
            const XVector2 off = Runs::basePosition(host) - place;
            const XNumber alongPitch = isPassive ? (isInGoal ? reach->disx2_long : reach->disx1_long)
                                                 : (isInGoal ? reach->disx2 : reach->disx1);
            const XNumber across = isPassive ? (isInGoal ? reach->disy2_long : reach->disy1_long)
                                             : (isInGoal ? reach->disy2 : reach->disy1);
            if (XIntMath::Abs(off.x) > alongPitch || XIntMath::Abs(off.y) > across) return true;
        }
        if (counts(6)) {                               // on his way he would pass close to the ball
            const auto crossing = Math2DStruct::Circle{ball, 7}.PointWithLineSegment(Runs::soon(host), place);
            if (crossing.count == 2 && XVector2::Distance(crossing.point1, crossing.point2) > 3) return true;
        }
        if (counts(8) && !keepsClear<Runs>(host, place, isInGoal, isPassive)) return true;
        if (counts(9) && XIntMath::Abs(way.x) < (isInGoal ? 3 : 5)) return true;       // level with the ball
        const RegionData* const pitch =
            counts(10) ? team.GetRegion(isInGoal ? RegionData::Match_All : RegionData::NarrowMatchAll) : nullptr;
        if (pitch && !pitch->CheckIn(place)) return true;
        const auto toLine = [&](XNumber x) { return XIntMath::Abs(goalCentre.x - x); };
        if (counts(11) && toLine(place.x) - toLine(team.GetOffsideCursor()) < (isInGoal ? -2 : 0)) return true;
        const Player* const marker = counts(12) ? team.oppTeam->defenseMatrixData->GetPlayerDefenser(&host) : nullptr;
        if (marker && blocksWay(marker->position2D(), Runs::headsFor(*marker), ball, place)) return true;
        if (counts(13) && XVector2::Angle(goalCentre - ball, way) <= (isInGoal ? 30 : 40)) return true;
        if (counts(14) && XVector2::Dot(Runs::ballVelocity(team), ahead) >= (isInGoal ? 1 : 3) &&
            XVector2::Angle(ahead, way) < (isInGoal ? 7 : 12))                         // there the ball will be carried
            return true;
        if (isNearMate(place, isInGoal, counts(3), counts(15), keepsPlace)) return true;
        return counts(17) && !runsFreely && AIParameterConfig::Singleton().avoidParallel.shouldAvoidParallel &&
               runsParallel<Runs>(host, place, ball, isInGoal);
    }

  private:
    XNumber apart(bool isInGoal) const {
        const SupplyAvoidCoincideDis& limits = AIParameterConfig::Singleton().supplyAvoidCoincideDis;
        const XNumber toGoal = XIntMath::Abs(ball.x - team.oppTeam->OwnDoor->getCenter().x);
        const XNumber distance = (isInGoal ? limits.disCoincideMin : limits.disCoincideMax).getValue(toGoal);
        return isPassive ? distance / 2 : distance;
    }

    /// Somebody runs to a point beside it, or to one that hides it from the ball.
    template <class Points, class Taken>
    bool isNearOtherRun(XVector2 place, bool isInGoal, bool avoidsPoints, bool avoidsShadow, const Points& others,
                        Taken isTaken) const {
        const XVector2 way = place - ball;
        const XNumber angle = isPassive ? (isInGoal ? 5 : 8) : (isInGoal ? 10 : 15);
        return std::ranges::any_of(others, [&](const auto& other) {
            if (!other.pos || !isTaken(other)) return false;
            const XVector2 his = *other.pos - ball;
            return (avoidsPoints && XVector2::Distance(*other.pos, place) < apart(isInGoal)) ||
                   (avoidsShadow && his.magnitude() < way.magnitude() && XVector2::Angle(way, his) < angle);
        });
    }

    template <class Keeps>
    bool isNearMate(XVector2 place, bool isInGoal, bool avoidsRuns, bool avoidsPlaces, Keeps keepsPlace) const {
        const XNumber near = isInGoal ? 1 : 3;
        return std::ranges::any_of(team.playerList, [&](const Player* mate) {
            if (mate == &host || mate->IsGk()) return false;
            const XVector2 his = Runs::target(*mate), base = Runs::formationPlace(*mate), at = mate->position2D();
            if (avoidsRuns && (XVector2::Distance(place, his) < apart(isInGoal) ||
                               (Runs::isAtBall(*mate) && XVector2::Distance(place, at) < apart(isInGoal))))
                return true;
            if (avoidsPlaces && keepsPlace(*mate, place, near)) return true;
            // He stands in his place and is served already: nobody goes between him and the ball.
            const bool hasArrived = XVector2::Distance(base, his) <= near && XVector2::Distance(his, at) <= near;
            const XNumber toHim = XVector2::Distance(his, ball);
            return hasArrived && toHim <= (isInGoal ? 15 : 17) && XVector2::Distance(place, ball) <= toHim &&
                   XVector2::Angle(place - ball, his - ball) <= (isInGoal ? 10 : 20);
        });
    }
};

/// At most so many men run in one way: those who are nearest to where they want to go. `search` knows the goal that
/// they have, who runs to which point, and finds one for the host. The list is lent for a moment.
template <class Runs, class Search, class Player = typename Runs::Player>
auto findSupportPoint(Search& search, Player& host, int most, std::vector<Player*>& runners) {
    auto* const own = search.pointOf(host);
    const auto* const job = SupplyPointModule::Instance().GetSupplyJob(XGoalHeadTypeEnum(int(search.goal)));
    if (!job || !own) return search.find();
    auto* chosen = own;
    const bool runsAlready = search.hasGoal(host);
    if (!runsAlready) {
        chosen = search.findAnew();
        if (!chosen) return chosen;
    }
    // All who run like this, the nearest to his target first.
    const auto way = [&](const Player* player) {
        const bool isNew = player == &host && !runsAlready && chosen->pos;
        const XVector2 target = isNew ? *chosen->pos : Runs::target(*player);
        return XVector2::Distance(Runs::basePosition(*player), target) + (isNew ? job->tolerateDis : 0);
    };
    runners.clear();
    for (Player* const mate : host.team->playerList)
        if (mate == &host || search.wantsGoal(*mate))
            runners.insert(std::ranges::upper_bound(runners, way(mate), {}, way), mate);
    const auto place = std::ranges::find(runners, &host);
    const int rank = int(place - runners.begin());
    search.withoutMen = {place + 1, runners.end()};

    const bool isTaken = std::any_of(runners.begin(), place, [&](Player* runner) { return search.pointOf(*runner) == chosen; });
    if (rank >= most || (runsAlready && isTaken && rank == most - 1)) return decltype(chosen){};
    if (runsAlready && isTaken) search.leave(*own, host);
    return runsAlready || isTaken ? search.find() : chosen;
}
