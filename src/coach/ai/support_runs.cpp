// Attackers without the ball: who waits for a cross, and who offers himself for a pass.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "match/rules/cross_runs.h"
#include "match/rules/support_points.h"

namespace {

/// How footballers of a coach match run.
struct Runs : CoachMode {
    using Mode = CoachMode;

    // Gives back the footballer himself, by reference, so whatever the shared rules store through
    // it stays with him after the question.
    static auto& memory(auto& player) { return player; }
    static XVector2 target(const CPlayer& player) { return player.targetMovePoint; }
    // The shared rules ask for target and way point separately, but here both are the one
    // `targetMovePoint`. In the same way base position and formation place are one below.
    static XVector2 wayPoint(const CPlayer& player) { return player.targetMovePoint; }
    static XVector2 basePosition(const CPlayer& player) { return player.GetBasePosition(); }
    static XVector2 formationPlace(const CPlayer& player) { return player.GetBasePosition(); }
    static XVector2 headsFor(const CPlayer& player) {
        // A man with an action other than free movement is judged by where that action takes him;
        // his move target counts only when he is idle or moves freely. The pointer is tested
        // first, before the type is asked for.
        const bool isBusy = player.CurrentActionGoal && player.CurrentActionGoalType() != CXGoalTypeEnum::FreeMove;
        return isBusy ? player.PredictPoint() : player.targetMovePoint;
    }
    static XNumber speedOnHisWay(const CPlayer& player) { return player.moveSpeed; }
    static bool keepsToTarget(const CPlayer&) { return false; }
    // Judged by the kind of his current goal, not by his distance from the ball. Either of the two
    // kinds is enough.
    static bool isAtBall(const CPlayer& player) {
        const CCDataModule& tables = CCDataModule::Instance();
        return tables.CheckGoalType(player.CurrentActionGoalType(), ChildGoalType::IsTouchBall) ||
               tables.CheckGoalType(player.CurrentActionGoalType(), ChildGoalType::CannotControlBall);
    }
    static bool presses(const CPlayer& player) {
        return player.CurrentHeadGoalType == CXGoalHeadTypeEnum::Top_DefenceControllerBlock;
    }

    // The ready controller goes before the steered man. The result is null when the side has
    // neither.
    static const CPlayer* carrier(const Team& team) {
        return team.readyController ? team.readyController : team.GetControllPlayer();
    }
    // False for both sides while nobody controls the ball, so `!hasBall` does not mean that the
    // other side has it.
    static bool hasBall(const Team& team) {
        return team.match.authorityController && team.match.authorityController->team == &team;
    }
    static bool isBallRolling(const Team& team) { return team.match.authorityController; }
    static XVector2 disturbingBall(const Team& team) { return ballBase(team); }
    static XVector2 ballPlace(const Team& team) { return team.match.ball->position2D(); }
    static XVector2 ballDirection(const Team& team) { return team.match.ball->curVelDirectionH; }
    static XVector2 ballVelocity(const Team& team) { return ballDirection(team); }

    static XNumber longestCross(const CPlayer&, bool isOwn) {
        const auto& limits = CAIParamConfig::Singleton().supplyCross;
        return isOwn ? limits.disBall2PointLimitMax : limits.disBall2PointLimitMin;
    }
    static constexpr bool narrowedGapsMove = false;
};

struct CConditionCouldSupplyCross {
    int PlayerNumber = 1;
    FIELDS(CConditionCouldSupplyCross, PlayerNumber)
    bool holds(const CoachView& now) const {
        // Both lists are lent by the match for this one question. What the search puts into them
        // is not read here; only whether it found a gap counts.
        LentList runners(now.match.lists), behind(now.match.lists);
        return findGapForCross<Runs>(now.host, PlayerNumber, runners, behind);
    }
};

/// The seven points around the ball, as one man sees them.
struct PointSearch {
    using Point = CRuntimeSupply::SupplyPoint;

    static constexpr CXGoalHeadTypeEnum goal = CXGoalHeadTypeEnum::Top_SupplySafe;

    CPlayer& host;
    PlaceRules<Runs> rules;
    // Initialised from `host`, so it has to stay declared after it: members are set up in the
    // order of their declaration.
    CRuntimeSupply& supports = *host.team->runtimeSupply;
    std::span<CPlayer* const> withoutMen = {};         ///< who do not count as taking a place

    Point* pointOf(const CPlayer& player) const { return supports.GetSupplyPointByPlayer(&player); }
    void leave(Point& point, const CPlayer& player) const { point.ClearBind(&player); }
    bool hasGoal(const CPlayer& player) const { return player.CurrentHeadGoalType == goal; }
    bool wantsGoal(const CPlayer& player) const { return player.ExpectHeadGoalType == goal; }

    // The same search again, because this struct keeps no result that would have to be dropped
    // first.
    Point* findAnew() const { return find(); }
    Point* find() const {
        Point* const own = pointOf(host);
        // A man already on such a run keeps his point as long as the rules allow it, even if
        // another is nearer by now. Otherwise he could change his mind with each small shift of
        // the distances.
        if (hasGoal(host) && own && allows(*own, true)) return own;
        Point* best = nullptr;
        XNumber least = XNumber::MaxValue;
        for (Point& point : supports.mListSupply) {
            if (!allows(point, false)) continue;
            // `allows` has refused points without a position, so `pos` can be read here. Distance
            // counts from where he will be, not from where he is.
            const XNumber distance = XVector2::Distance(*point.pos, host.PredictPoint());
            // Only a smaller distance replaces the best, so of equals the earlier in the list
            // wins: 12, 9, 9 gives the second point.
            if (distance < least) least = distance, best = &point;
        }
        return best;
    }

  private:
    bool isTaken(const Point& point) const {
        // A point he is bound to himself is never taken, even if others share it. For the rest one
        // bound man is enough, unless he is listed in `withoutMen`.
        return !point.IsBind(&host) && std::ranges::any_of(point.players, [&](const CPlayer* player) {
            return !contains(withoutMen, player);
        });
    }
    bool allows(const Point& point, bool isInGoal) const {
        const auto* const table = SupplyPointModule::Instance().GetConfigByType(rules.type);
        // Without a row for this type, or with another value than 1 in `exclude[1]`, a taken point
        // is not refused here; the rules below still get to know that it is taken.
        if (!point.pos || (table && table->exclude[1] == 1 && isTaken(point))) return false;
        return !rules.reject(
            *point.pos, isInGoal, supports.mListSupply, [&](const Point& other) { return isTaken(other); },
            [](const CPlayer& mate, XVector2 place, XNumber near) {
                // A mate attacking by position counts by his base position, not by where he stands
                // now, and a distance of exactly `near` still counts.
                return mate.CurrentHeadGoalType == CXGoalHeadTypeEnum::Top_PositionAttack &&
                       XVector2::Distance(place, mate.GetBasePosition()) <= near;
            });
    }
};

/// WRITES the point for his run.
struct CConditionCouldSupplySafe {
    bool Passive = false;                              ///< he only offers himself: rules are milder
    int PlayerNumber = 1;
    bool donotKill = false;                            ///< he runs freely, even beside an opponent
    FIELDS(CConditionCouldSupplySafe, Passive, PlayerNumber, donotKill)
    bool holds(const CoachView& now) const {
        // The braces fill the members in order: host first, then the rules with his support type
        // and the two flags. The later members keep their defaults, so every bound man counts.
        PointSearch search{now.host, {now.host, SupplyType::SupplySafe, Passive, donotKill}};
        LentList runners(now.match.lists);
        const auto* const chosen = findSupportPoint<Runs>(search, now.host, PlayerNumber, runners);
        // Stores the point as its index, which works because the chosen one lies inside
        // `mListSupply`: the third point gives 2. If none is found the former index stays, so it
        // means something only after a true answer.
        if (chosen) now.host.supplyName = int(chosen - search.supports.mListSupply.data());
        return chosen;
    }
};

}  // namespace

static constexpr Leaf leaves[] = {leaf<CConditionCouldSupplyCross>, leaf<CConditionCouldSupplySafe>};
extern const std::span<const Leaf> coachSupportLeaves = leaves;
