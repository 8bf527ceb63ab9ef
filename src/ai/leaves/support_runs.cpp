// Who offers himself for a pass, in which way, and at which of his team's points.
#include "ai/ai_param.h"
#include "ai/leaf_view.h"
#include "config/settings/support_runs.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"
#include "modules/formations.h"
#include "modules/goal_tables.h"
#include "modules/supports.h"

using GroundDataConfig::RegionData;
using Point = RuntimeSupply::SupplyPoint;

namespace {

// Dropping the height keeps every distance and angle below flat on the pitch.
XVector2 soon(const Player& player) { return player.positionAfter200ms.xz(); }
XVector2 runsTo(const Player& player) { return player.motionEntity.pMoveTargetPoint.xz(); }

/// WRITES the point for his run. At most so many men run in one way: those who are nearest to where they want to go.
struct ConditionCouldSupply {
    // Besides naming the kind of point, this decides through GetGoalBySupplyType which head goal
    // counts as already running this way.
    SupplyType supplyType{};
    bool Passive = false;                              ///< he only offers himself: rules are milder
    // Applies only where GetSupplyJob knows the goal and the host already has a point of his own;
    // otherwise holds() searches without ranking anybody.
    int PlayerNumber = 1;
    bool donotKill = false;                            ///< he runs ahead freely, even beside an opponent
    FIELDS(ConditionCouldSupply, supplyType, Passive, PlayerNumber, donotKill)

    bool holds(const LeafView& now) const;
};

/// Points of one kind, as one man sees them.
struct PointSearch {
    const ConditionCouldSupply& wish;
    const LeafView& now;
    // Members are initialised in the order they are declared: team reads host, supports reads
    // team, and goal reads wish. Moving one above its source would read an unset reference.
    Player& host = now.host;
    MatchTeam& team = *host.team;
    RuntimeSupply& supports = *team.runtimeSupply;
    XGoalHeadTypeEnum goal = GetGoalBySupplyType(wish.supplyType);
    // Taken once when the search is built, so all rules of one search measure from the same ball
    // position.
    XVector2 ball = now.ball.GetBasePositionWithoutDelayTime();
    // Men and points of a type that do not count as taking a place.
    std::span<Player* const> withoutMen = {};
    // holds() changes this and withoutMen between two searches, so the result of find() depends on
    // when it is called.
    SupplyType withoutType = SupplyType::None;

    Point* find() const;

  private:
    bool runsAlready() const { return host.isInExpectGoal(goal); }
    // The order matters: isRejected reads through point.pos at once, so a missing point or
    // position has to be ruled out first.
    bool allows(Point* point, bool isInGoal) const { return point && point->pos && !isRejected(*point, isInGoal); }
    Point* allowed(Point* point) const { return allows(point, runsAlready()) ? point : nullptr; }
    Point* nearest(XVector2 from, bool isInGoal) const;
    Point* keepOrNearest() const;
    Point* trunk() const;
    bool isRejected(const Point& point, bool isInGoal) const;
    bool isNearOtherRun(const Point& point, bool isInGoal, bool avoidsPoints, bool avoidsShadow) const;
    bool isNearMate(XVector2 place, bool isInGoal, bool avoidsRuns, bool avoidsPlaces) const;
    XNumber apart(bool isInGoal) const;
};

// ---- choosing a point ----

Point* PointSearch::find() const {
    // The fixed indexes below rely on the order of this list: SupplyFrontal needs at least five
    // points, SupplySideFront at least two.
    const auto points = supports.GetListPointByType(wish.supplyType);
    const int place = int(host.formationCurrent.formationPoint);
    const auto* const formation = FormationModule::Instance().GetFormationKickerById(team.formationID);
    // A list too short for the index is no match, so a formation may name fewer men.
    const auto isAt = [&](const IntList& list, size_t i) { return i < list.size() && list[i] == place; };
    using enum SupplyType;
    switch (wish.supplyType) {
        case SupplySafe:
        case SupplyCloseFront:
        case SupplyCloseBack:
        case SupplyLeaveBehind:
        case SupplyDefenceFightBack: return keepOrNearest();
        case SupplyFrontal:
            // A man named in the formation gets this one point or nothing; if it is rejected he
            // does not fall back to the nearest. Only men not named there choose freely.
            if (formation && isAt(formation->positionSupplyFrontal, 1)) return allowed(&points[4]);
            if (formation && isAt(formation->positionSupplyFrontal, 0)) return allowed(&points[3]);
            return keepOrNearest();
        case SupplySideFront: {
            if (!formation) return nullptr;
            const IntList& men = formation->positionSupplySideFront;
            // Places 1 and 3 of the list share the second point, places 0 and 2 the first. A man
            // who is not in the list gets none.
            if (isAt(men, 3) || isAt(men, 1)) return allowed(&points[1]);
            return isAt(men, 2) || isAt(men, 0) ? allowed(&points[0]) : nullptr;
        }
        case SupplyPositionAttack:
        case SupplyPositionAttackNegative: {
            // The basic points are looked up by formation place, and places beyond Ten have none
            // here.
            if (place > int(FormationPoint::Ten)) return nullptr;
            const auto name = wish.supplyType == SupplyPositionAttack
                                  ? RuntimeSupply::GetPredictBasicByLocation(FormationPoint(place))
                                  : RuntimeSupply::GetPredictBasicNegativeByLocation(FormationPoint(place));
            Point* const own = &supports.GetSupplyPointByName(name);
            const bool isFree = !AIParameterConfig::Singleton().avoidParallel.shouldAvoidParallel || wish.donotKill;
            // A free point skips every rule and may even lack a position, which is why holds()
            // tests chosen->pos before measuring to it.
            return isFree ? own : allowed(own);
        }
        case SupplyTrunk: return team.isTrunk_Exist ? trunk() : nullptr;
        default: return nullptr;
    }
}

// Returns null when every point is rejected. Of two equally near points the earlier in the list
// wins, since only a strictly smaller distance replaces the best.
Point* PointSearch::nearest(XVector2 from, bool isInGoal) const {
    Point* best = nullptr;
    XNumber least = XNumber::MaxValue;
    for (Point& point : supports.GetListPointByType(wish.supplyType)) {
        if (!allows(&point, isInGoal)) continue;
        const XNumber distance = XVector2::Distance(*point.pos, from);
        if (distance < least) least = distance, best = &point;
    }
    return best;
}

Point* PointSearch::keepOrNearest() const {
    Point* const own = supports.GetSupplyPointByPlayer(host, withoutMen, withoutType);
    // His own point is judged by the milder limits. Once it fails, all points, his own included,
    // are judged as for a newcomer, so he does not hang on to a bad one.
    return host.Goal() == goal && allows(own, true) ? own : nearest(soon(host), false);
}

/// In the middle before the goal.
Point* PointSearch::trunk() const {
    // This name is what holds() stored at the end of an earlier call, so the search remembers the
    // last choice. It may belong to another kind of point, hence the type test below.
    Point& own = supports.GetSupplyPointByName(host.aiParam->SupplyName.GetValue());
    const bool keeps = runsAlready() && own.type == SupplyType::SupplyTrunk && own.pos;
    // With this setting on, the trunk points go through the full table of rules; with it off, only
    // the block test further down counts.
    if (AIParameterConfig::Singleton().avoidParallel.shouldAvoidParallel)
        return keeps && allows(&own, true) ? &own : nearest(host.position2D(), runsAlready());

    const auto points = supports.GetListPointByType(SupplyType::SupplyTrunk);
    const bool isOneOpen = std::ranges::any_of(points, [&](const Point& point) {
        return point.pos && IsTargetPointNoBlockController(host, *point.pos, now.ball, runsAlready(), wish.Passive);
    });
    // Past this line at least one point has a position, so the list is not empty and min_element
    // yields a point that can be dereferenced. Points without a position sort last through
    // MaxValue.
    if (!isOneOpen || keeps) return isOneOpen ? &own : nullptr;
    return &*std::ranges::min_element(points, {}, [&](const Point& point) {
        return point.pos ? XVector2::Distance(*point.pos, host.position2D()) : XNumber::MaxValue;
    });
}

// ---- what speaks against a point. The table says which rules count for its kind; who runs there already keeps it more
// easily ----

XNumber PointSearch::apart(bool isInGoal) const {
    // The distance to keep depends on how far the ball is from the opponents' goal, measured along
    // the pitch only. Passive halves it: 8 becomes 4.
    const SupplyAvoidCoincideDis& limits = AIParameterConfig::Singleton().supplyAvoidCoincideDis;
    const XNumber toGoal = XIntMath::Abs(ball.x - team.oppTeam->OwnDoor->getCenter().x);
    const XNumber distance = (isInGoal ? limits.disCoincideMin : limits.disCoincideMax).getValue(toGoal);
    return wish.Passive ? distance / 2 : distance;
}

// The first rule that speaks against the point ends the test. isInGoal means he runs there
// already; most limits are then milder, so that he does not flicker between two points when a
// value hovers around one limit.
bool PointSearch::isRejected(const Point& point, bool isInGoal) const {
    const SupplyPointModule& tables = SupplyPointModule::Instance();
    const auto* const rules = tables.GetConfigByType(point.type);
    // Rules are numbered from 1 and stored from 0, so rule 17 reads exclude[16]. A kind without a
    // table entry has none of the numbered rules.
    const auto counts = [&](int rule) { return rules && rules->exclude[size_t(rule - 1)] == 1; };
    const XVector2 place = *point.pos, way = place - ball, goalCentre = team.oppTeam->OwnDoor->getCenter();
    const XVector2 ahead = team.GetAttackDir(ball);
    // Somebody else has the point. If the host is bound to it as well, this rule does not count
    // against him.
    if (counts(2) && point.IsBind(withoutMen, withoutType) && !point.IsBind(host, withoutMen, withoutType)) return true;
    if (isNearOtherRun(point, isInGoal, counts(3), counts(7))) return true;

    // The ball is on its way there.
    if (counts(4) && now.ball.isStable() && now.match.authorityController &&
        XVector2::Angle(now.ball.curVelDirectionH, way) < (isInGoal ? 10 : 15))
        return true;
    // Without an entry for his formation place the rule falls away and he may run any distance.
    const auto* const reach =
        counts(5) ? tables.GetDistanceByKey(int(host.formationCurrent.formationPoint), team.formationID) : nullptr;
    if (reach) {                                       // too far from his place
        // Measured separately along and across the pitch, so the limit is a rectangle around his
        // base position, not a circle.
        const XVector2 off = GetBasePosition(host) - place;
        const XNumber alongPitch = wish.Passive ? (isInGoal ? reach->disx2_long : reach->disx1_long)
                                                : (isInGoal ? reach->disx2 : reach->disx1);
        const XNumber across = wish.Passive ? (isInGoal ? reach->disy2_long : reach->disy1_long)
                                            : (isInGoal ? reach->disy2 : reach->disy1);
        if (XIntMath::Abs(off.x) > alongPitch || XIntMath::Abs(off.y) > across) return true;
    }
    if (counts(6)) {                                   // on his way he would pass close to the ball
        // Two crossings mean that he enters and leaves a circle of 7 around the ball; a man who
        // starts inside it crosses at most once and passes. A chord above 3 means his way comes
        // nearer than about 6.8 to the ball.
        const auto crossing = Math2DStruct::Circle{ball, 7}.PointWithLineSegment(soon(host), place);
        if (crossing.count == 2 && XVector2::Distance(crossing.point1, crossing.point2) > 3) return true;
    }
    if (counts(8) && !IsTargetPointNoBlockController(host, place, now.ball, isInGoal, wish.Passive)) return true;
    if (counts(9) && XIntMath::Abs(way.x) < (isInGoal ? 3 : 5)) return true;           // level with the ball
    const RegionData* const pitch =
        counts(10) ? team.GetRegion(isInGoal ? RegionData::Match_All : RegionData::NarrowMatchAll) : nullptr;
    if (pitch && !pitch->CheckIn(place)) return true;
    const auto toLine = [&](XNumber x) { return XIntMath::Abs(goalCentre.x - x); };
    // Negative means nearer to the goal line than the offside cursor. A point 1 beyond it gives
    // -1: a newcomer is turned away, a man already running there may go on until he is more than 2
    // beyond.
    if (counts(11) && toLine(place.x) - toLine(team.GetOffsideCursor()) < (isInGoal ? -2 : 0)) return true;
    if (counts(12) && IsBlockCondition(GetMyDefencerPlayer(host), ball, place)) return true;
    // The host's own marker would stand between the ball and the point.
    if (counts(13) && XVector2::Angle(goalCentre - ball, way) <= (isInGoal ? 30 : 40)) return true;
    if (counts(14) && XVector2::Dot(now.ball.GetAverageVector2(), ahead) >= (isInGoal ? 1 : 3) &&
        XVector2::Angle(ahead, way) < (isInGoal ? 7 : 12))                             // there the ball will be carried
        return true;
    // Called even when rules 3 and 15 are both off, because its last test, about a mate who has
    // arrived, does not depend on the table.
    if (isNearMate(place, isInGoal, counts(3), counts(15))) return true;
    return counts(17) && !wish.donotKill && AIParameterConfig::Singleton().avoidParallel.shouldAvoidParallel &&
           isParallel(host, place, ball, isInGoal);
}

/// Somebody runs to a point beside it, or to one that hides it from the ball.
bool PointSearch::isNearOtherRun(const Point& point, bool isInGoal, bool avoidsPoints, bool avoidsShadow) const {
    const XVector2 way = *point.pos - ball;
    // With the ball, a mate's point at 10 and this one at 20, 12 degrees apart, a newcomer is
    // refused (below 15) and a runner is not (10). A Passive man is accepted either way, at limits
    // of 8 and 5.
    const XNumber angle = wish.Passive ? (isInGoal ? 5 : 8) : (isInGoal ? 10 : 15);
    return std::ranges::any_of(supports.mListSupply, [&](const Point& other) {
        // Only points that somebody else is bound to matter. The two named frontal points never
        // stand in the way of another.
        if (other.name == SupplyPointName::SupplyFrontalPointLeftFront ||
            other.name == SupplyPointName::SupplyFrontalPointRightFront || !other.pos ||
            !other.IsBind(withoutMen, withoutType) || other.IsBind(host, {}, SupplyType::None))
            return false;
        const XVector2 his = *other.pos - ball;
        return (avoidsPoints && XVector2::Distance(*other.pos, *point.pos) < apart(isInGoal)) ||
               (avoidsShadow && his.magnitude() < way.magnitude() && XVector2::Angle(way, his) < angle);
    });
}

bool PointSearch::isNearMate(XVector2 place, bool isInGoal, bool avoidsRuns, bool avoidsPlaces) const {
    const XNumber near = isInGoal ? 1 : 3;
    return std::ranges::any_of(team.playerList, [&](const Player* mate) {
        if (mate == &host || mate->IsGk()) return false;
        const XVector2 his = runsTo(*mate), base = team.GetNoDelayedBasePosition(*mate), at = mate->position2D();
        const XGoalTypeEnum action = mate->executionCom.mCurrentActionGoalType;
        const bool isAtBall =
            InCollection(action, ChildGoalType::IsTouchBall) || InCollection(action, ChildGoalType::CannotControlBall);
        // A mate busy with the ball blocks both the spot he heads for and the one where he stands;
        // any other mate only the first.
        if (avoidsRuns && (XVector2::Distance(place, his) < apart(isInGoal) ||
                           (isAtBall && XVector2::Distance(place, at) < apart(isInGoal))))
            return true;
        if (avoidsPlaces) {
            const bool isRunningBack = wish.supplyType == SupplyType::SupplyDefenceFightBack;
            // Middle backers hold their base position only against men who run back to defend; a
            // mate in Top_PositionAttack holds his against every kind of run.
            const bool keepsPlace = (isRunningBack && IsMiddleBacker(*mate)) ||
                                    mate->Goal() == XGoalHeadTypeEnum::Top_PositionAttack;
            if (keepsPlace && XVector2::Distance(place, base) <= near) return true;
            if (mate->Goal() == XGoalHeadTypeEnum::Top_SetTargetPoint && XVector2::Distance(his, place) <= near)
                return true;
        }
        // He stands in his place and is served already: nobody goes between him and the ball.
        const bool hasArrived = XVector2::Distance(base, his) <= near && XVector2::Distance(his, at) <= near;
        const XNumber toHim = XVector2::Distance(his, ball);
        // With such a mate at 14 from the ball, a point at 10 and 8 degrees beside his line is
        // refused. One at 16 passes, since it lies behind him.
        return hasArrived && toHim <= (isInGoal ? 15 : 17) && XVector2::Distance(place, ball) <= toHim &&
               XVector2::Angle(place - ball, his - ball) <= (isInGoal ? 10 : 20);
    });
}

// ---- who runs ----

bool ConditionCouldSupply::holds(const LeafView& now) const {
    PointSearch search{*this, now};
    Player& host = now.host;
    Point* const own = search.supports.GetSupplyPointByPlayer(host);
    const auto* const job = SupplyPointModule::Instance().GetSupplyJob(search.goal);
    Point* chosen = nullptr;
    // Nothing to rank by, so the search alone decides and PlayerNumber is not looked at.
    if (!job || !own) {
        chosen = search.find();
    } else {
        const bool runsAlready = host.Goal() == search.goal;
        if (!runsAlready) {
            // In this first search, men already bound to this kind of point do not count, since
            // the ranking below decides who must give way. The setting has to be reset before the
            // second search, which must see those ahead of him.
            search.withoutType = supplyType;
            chosen = search.find();
            search.withoutType = SupplyType::None;
            if (!chosen) return false;
        }
        // All who run like this, the nearest to his target first.
        const auto way = [&](const Player* player) {
            // The newcomer is measured to the point he would take, the others to where they are
            // running. tolerateDis is added to his way, so he displaces a runner only if he is
            // clearly nearer: at 10 with a tolerance of 2 he ranks as 12.
            const bool isNew = player == &host && chosen && chosen->pos;
            const XVector2 target = isNew ? *chosen->pos : runsTo(*player);
            return XVector2::Distance(GetBasePosition(*player), target) + (isNew ? job->tolerateDis : 0);
        };
        // Scratch list of the match: its former content is lost, and withoutMen points into it, so
        // nothing may change it until the last search is done.
        std::vector<Player*>& runners = now.match.tempPlayers1;
        runners.clear();
        // Each man is inserted in order, behind those with an equal way. The host always joins,
        // even without the goal, so he must be in his team's playerList for the lookup below to
        // find him.
        for (Player* const mate : host.team->playerList)
            if (mate == &host || mate->executionCom.inputGoalType == search.goal)
                runners.insert(std::ranges::upper_bound(runners, way(mate), {}, way), mate);
        const auto place = std::ranges::find(runners, &host);
        const int rank = int(place - runners.begin());
        // Men ranked behind him do not block his choice; those ahead do. So the nearer man chooses
        // first.
        search.withoutMen = {place + 1, runners.end()};

        const Point* const wanted = runsAlready ? own : chosen;
        // Only men ahead of him can take his point, so the first in rank is never displaced.
        const bool isTaken = std::any_of(runners.begin(), place, [&](const Player* runner) {
            return search.supports.GetSupplyPointByPlayer(*runner) == wanted;
        });
        // With PlayerNumber 2, rank 2 is refused, and so is a runner at rank 1 whose point a man
        // ahead of him holds. He stops instead of looking for another.
        if (rank >= PlayerNumber || (runsAlready && isTaken && rank == PlayerNumber - 1)) return false;
        // The old binding must go before the new search, or his lost point would still count as
        // his own.
        if (runsAlready && isTaken) own->ClearBind(host);
        // Only a newcomer whose point nobody ahead holds keeps the first result; everybody else is
        // judged again, now against the men ahead of him.
        if (runsAlready || isTaken) chosen = search.find();
    }
    // On failure the name keeps its old value, so callers must go by the returned answer and not
    // by the name.
    if (chosen) host.aiParam->SupplyName.SetValue(chosen->name);
    return chosen;
}

}  // namespace

// Only the condition is listed; PointSearch is its helper and lives no longer than one call of
// holds().
static constexpr Leaf leaves[] = {leaf<ConditionCouldSupply>};
extern const std::span<const Leaf> supportRunLeaves = leaves;
