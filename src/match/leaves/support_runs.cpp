// Who offers himself for a pass, in which way, and at which of his team's points.
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/decisions/support_mode.h"
#include "match/decisions/supporters.h"
#include "match/game_match.h"
#include "match/leaves/ai_param.h"
#include "match/leaves/leaf_view.h"
#include "match/player/questions.h"
#include "match/rules/support_points.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"
#include "modules/formations.h"
#include "modules/goal_tables.h"

using Point = RuntimeSupply::SupplyPoint;

namespace {

/// WRITES the point for his run. At most so many men run in one way: those who are nearest to where they want to go.
struct ConditionCouldSupply {
    SupplyType supplyType{};
    bool Passive = false;                              ///< he only offers himself: rules are milder
    int PlayerNumber = 1;
    bool donotKill = false;                            ///< he runs ahead freely, even beside an opponent
    FIELDS(ConditionCouldSupply, supplyType, Passive, PlayerNumber, donotKill)

    bool holds(const LeafView& now) const;
};

/// Points of one kind, as one man sees them.
struct PointSearch {
    const ConditionCouldSupply& wish;
    const LeafView& now;
    Player& host = now.host;
    MatchTeam& team = *host.team;
    RuntimeSupply& supports = *team.runtimeSupply;
    XGoalHeadTypeEnum goal = GetGoalBySupplyType(wish.supplyType);
    XVector2 ball = now.ball.GetBasePositionWithoutDelayTime();
    // Men and points of a type that do not count as taking a place.
    std::span<Player* const> withoutMen = {};
    SupplyType withoutType = SupplyType::None;

    Point* find() const;

    // What `findSupportPoint` asks.
    Point* findAnew() {
        withoutType = wish.supplyType;
        Point* const found = find();
        withoutType = SupplyType::None;
        return found;
    }
    Point* pointOf(const Player& player) const { return supports.GetSupplyPointByPlayer(player); }
    void leave(Point& point, const Player& player) const { point.ClearBind(player); }
    bool hasGoal(const Player& player) const { return player.Goal() == goal; }
    bool wantsGoal(const Player& player) const { return player.executionCom.inputGoalType == goal; }

  private:
    bool runsAlready() const { return host.isInExpectGoal(goal); }
    bool allows(Point* point, bool isInGoal) const { return point && point->pos && !isRejected(*point, isInGoal); }
    Point* allowed(Point* point) const { return allows(point, runsAlready()) ? point : nullptr; }
    Point* nearest(XVector2 from, bool isInGoal) const;
    Point* keepOrNearest() const;
    Point* trunk() const;
    bool isRejected(const Point& point, bool isInGoal) const;
};

// ---- choosing a point ----

Point* PointSearch::find() const {
    const auto points = supports.GetListPointByType(wish.supplyType);
    const int place = int(host.formationCurrent.formationPoint);
    const auto* const formation = FormationModule::Instance().GetFormationKickerById(team.formationID);
    const auto isAt = [&](const IntList& list, size_t i) { return i < list.size() && list[i] == place; };
    using enum SupplyType;
    switch (wish.supplyType) {
        case SupplySafe:
        case SupplyCloseFront:
        case SupplyCloseBack:
        case SupplyLeaveBehind:
        case SupplyDefenceFightBack: return keepOrNearest();
        case SupplyFrontal:
            if (formation && isAt(formation->positionSupplyFrontal, 1)) return allowed(&points[4]);
            if (formation && isAt(formation->positionSupplyFrontal, 0)) return allowed(&points[3]);
            return keepOrNearest();
        case SupplySideFront: {
            if (!formation) return nullptr;
            const IntList& men = formation->positionSupplySideFront;
            if (isAt(men, 3) || isAt(men, 1)) return allowed(&points[1]);
            return isAt(men, 2) || isAt(men, 0) ? allowed(&points[0]) : nullptr;
        }
        case SupplyPositionAttack:
        case SupplyPositionAttackNegative: {
            if (place > int(FormationPoint::Ten)) return nullptr;
            const auto name = wish.supplyType == SupplyPositionAttack
                                  ? RuntimeSupply::GetPredictBasicByLocation(FormationPoint(place))
                                  : RuntimeSupply::GetPredictBasicNegativeByLocation(FormationPoint(place));
            Point* const own = &supports.GetSupplyPointByName(name);
            const bool isFree = !AIParameterConfig::Singleton().avoidParallel.shouldAvoidParallel || wish.donotKill;
            return isFree ? own : allowed(own);
        }
        case SupplyTrunk: return team.isTrunk_Exist ? trunk() : nullptr;
        default: return nullptr;
    }
}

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
    return host.Goal() == goal && allows(own, true) ? own : nearest(SupportRuns::soon(host), false);
}

/// In the middle before the goal.
Point* PointSearch::trunk() const {
    Point& own = supports.GetSupplyPointByName(host.aiParam->SupplyName.GetValue());
    const bool keeps = runsAlready() && own.type == SupplyType::SupplyTrunk && own.pos;
    if (AIParameterConfig::Singleton().avoidParallel.shouldAvoidParallel)
        return keeps && allows(&own, true) ? &own : nearest(host.position2D(), runsAlready());

    const auto points = supports.GetListPointByType(SupplyType::SupplyTrunk);
    const bool isOneOpen = std::ranges::any_of(points, [&](const Point& point) {
        return point.pos && IsTargetPointNoBlockController(host, *point.pos, runsAlready(), wish.Passive);
    });
    if (!isOneOpen || keeps) return isOneOpen ? &own : nullptr;
    return &*std::ranges::min_element(points, {}, [&](const Point& point) {
        return point.pos ? XVector2::Distance(*point.pos, host.position2D()) : XNumber::MaxValue;
    });
}

// ---- what speaks against a point ----

bool PointSearch::isRejected(const Point& point, bool isInGoal) const {
    const auto* const rules = SupplyPointModule::Instance().GetConfigByType(point.type);
    if (rules && rules->exclude[1] == 1 && point.IsBind(withoutMen, withoutType) &&
        !point.IsBind(host, withoutMen, withoutType))
        return true;
    const auto isTaken = [&](const Point& other) {
        return !other.players.empty() && other.name != SupplyPointName::SupplyFrontalPointLeftFront &&
               other.name != SupplyPointName::SupplyFrontalPointRightFront && other.IsBind(withoutMen, withoutType) &&
               !other.IsBind(host, {}, SupplyType::None);
    };
    const auto keepsPlace = [&](const Player& mate, XVector2 place, XNumber near) {
        const bool isRunningBack = wish.supplyType == SupplyType::SupplyDefenceFightBack;
        const bool stays =
            (isRunningBack && IsMiddleBacker(mate)) || mate.Goal() == XGoalHeadTypeEnum::Top_PositionAttack;
        return (stays && XVector2::Distance(place, SupportRuns::formationPlace(mate)) <= near) ||
               (mate.Goal() == XGoalHeadTypeEnum::Top_SetTargetPoint &&
                XVector2::Distance(SupportRuns::target(mate), place) <= near);
    };
    return PlaceRules<SupportRuns>{host, point.type, wish.Passive, wish.donotKill}.reject(
        *point.pos, isInGoal, supports.mListSupply, isTaken, keepsPlace);
}

bool ConditionCouldSupply::holds(const LeafView& now) const {
    PointSearch search{*this, now};
    LentList runners(now.match.lists);
    Point* const chosen = findSupportPoint<SupportRuns>(search, now.host, PlayerNumber, runners);
    if (chosen) now.host.aiParam->SupplyName.SetValue(chosen->name);
    return chosen;
}

}  // namespace

static constexpr Leaf leaves[] = {leaf<ConditionCouldSupply>};
extern const std::span<const Leaf> supportRunLeaves = leaves;
