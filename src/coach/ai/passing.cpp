// To whom he passes, and whether somebody is in the way.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/match_team.h"
#include "football/sync_setting.h"
#include "match/pitch/ground_data.h"
#include "math/geometry2d.h"

// Answers questions about passing and offers them as a table of leaves, each asked with a view of
// the match as one player sees it. Two of them also act: CConditionMarkGetBallPayer and
// choosePassOut store the chosen man in the host's AITarget, so whatever makes the pass has to
// come after them. When they fail, they leave the earlier target as it was. The others work out
// whether a run crosses the ball's way, who is farther forward and whether opponents stand in
// between. getCrossPoint serves the pass that goes out and lengthens the line through the receiver
// to the touch line.
XVector2 getCrossPoint(const CPlayer& host, const CPlayer& target) {
    const XVector2 from = host.position2D(), to = target.position2D();
    const XNumber half = host.match.groundData->height / 2, touchLine = to.y > 0 ? half : -half;
    // Both are absolute, so the point lies on the extended line only if the target is nearer to
    // his touch line than the host, or across the middle from him. `across` is a divisor: the two
    // must differ in y. choosePassOut picks a mate at least 3 away in that direction.
    const XNumber across = XIntMath::Abs(to.y - from.y), left = XIntMath::Abs(touchLine - to.y);
    // With half the height at 34, a pass from (0, 0) through (10, 20) has 14 of 20 left, so x is
    // 10 + 10 * 0.7 = 17. y becomes 33, one unit inside the line. x is not limited to the pitch's
    // length.
    return {to.x + (to.x - from.x) * (left / across), touchLine > 0 ? touchLine - 1 : touchLine + 1};
}

namespace {

/// DRAWS where it wants a pass to go wrong. Null where there is nobody.
CPlayer* receiverOf(const CoachView& now, coach::PassType type, XVector2 better, XNumber room, XNumber length) {
    using enum coach::PassType;
    const CPlayer& host = now.host;
    const CoachScriptData* const plan = now.plan();
    // Id 0 means that the script names nobody, and the nearest team-mate takes his place. For
    // another id there is no such fallback: if GetPlayer finds nobody, the question fails.
    const auto scripted = [&](int id) { return id ? now.match.GetPlayer(id) : host.GetNearestTeammate(); };
    const auto inZone = [&](bool event1, bool asTheySeeIt) {
        return plan && (event1 ? plan->event1_zone : plan->event2_zone)
                   ? now.GetPassPlayerInEventArea(event1, false, asTheySeeIt)
                   : host.GetNearestTeammate();
    };
    switch (type) {
        case Pass:
        case PassHigh:
        case PassThrough:
        case PassThroughHigh: return now.HavebetterAttackPositionTeammate(better.x, better.y, room, length);
        // FormationPoint::Zero is the goalkeeper's place, as CConditionNoOneBlockMe uses it.
        case PassFailed: return host.oppTeam->GetNearest(host.position2D(), FormationPoint::Zero);
        case BigFoot: return host.GetNearestTeammate();
        case PassToEvent1Player: return scripted(plan ? plan->event1_player : 0);
        case PassToEvent2Player: return scripted(plan ? plan->event2_player : 0);
        case PassToEvent1Area: return inZone(true, false);
        case PassToEvent2Area: return inZone(false, false);
        case PassToOppEvent1Area: return inZone(true, true);
        case PassCenterFailed:
            // An even chance between two opponents. Every call draws anew, so a second call may
            // name the other one; callers should keep the first answer.
            return host.oppTeam->GetFormationPlayer(XRandom::Success(50) ? FormationPoint::Two : FormationPoint::Three);
        case PassCenterFailedWithTeammate: return now.PassCenterFailedWithTeamMate();
        case PassST: {
            // Here a missing plan or player gives null, not the nearest team-mate as in
            // `scripted`.
            const CPlayer* const first = plan ? now.match.GetPlayer(plan->event1_player) : nullptr;
            return first ? host.team->GetNearest(first->position2D(), &host) : nullptr;
        }
        case PassSideOut: break;                       // that has a question of its own
    }
    return nullptr;
}

/// WRITES him down for the pass.
struct CConditionMarkGetBallPayer {
    coach::PassType type{};
    XVector2 realativePosition;                        ///< how much better he stands, at least
    XNumber distanceDefencer, passDistance = 9999;     ///< the room around him, and the longest pass
    FIELDS(CConditionMarkGetBallPayer, type, realativePosition, distanceDefencer, passDistance)
    bool holds(const CoachView& now) const {
        // Asked once and kept, because some types draw: the man who is tested must be the man who
        // is stored.
        CPlayer* const receiver = receiverOf(now, type, realativePosition, distanceDefencer, passDistance);
        if (receiver) now.host.AITarget = receiver;
        return receiver;
    }
};

// Makes the same search as the four ordinary passes in receiverOf, but leaves AITarget alone. It
// suits a check that must not change whom he passes to.
struct CConditionTeammatesInAttakePosition {
    XVector2 relativePosition;
    XNumber distanceDefencer, passDistance = 9999;
    FIELDS(CConditionTeammatesInAttakePosition, relativePosition, distanceDefencer, passDistance)
    bool holds(const CoachView& now) const {
        return now.HavebetterAttackPositionTeammate(relativePosition.x, relativePosition.y, distanceDefencer,
                                                    passDistance);
    }
};

/// For a pass that goes out: somebody near a touch line, past whom it runs. WRITES him down for the pass.
bool choosePassOut(const CoachView& now) {
    const XVector2 from = now.host.position2D();
    const auto wide = [](const CPlayer* player) { return XIntMath::Abs(player->position.z); };
    CPlayer *widest = nullptr, *widestOpposite = nullptr;
    for (CPlayer* const mate : now.host.team->playerList) {
        const XVector2 way = mate->position2D() - from;
        // Keeps mates who are more to the side than ahead or behind: 10 across and 8 along stays,
        // 10 across and 12 along does not. The host himself is 0 away and drops out here too.
        if (XIntMath::Abs(way.y) < 3 || XIntMath::Abs(way.x) > XIntMath::Abs(way.y)) continue;
        if (!widest || wide(mate) > wide(widest)) widest = mate;
        // A negative product means the other side of the pitch's long middle line. If the host
        // stands exactly on that line, nobody counts as opposite.
        if (from.y * mate->position.z < 0 && (!widestOpposite || wide(mate) > wide(widestOpposite)))
            widestOpposite = mate;
    }
    if (!now.plan() || !widest || XIntMath::Abs(from.y) > 24) return false;
    // The widest mate will do if he is less than 10 from the touch line and at least as wide as
    // the host. Otherwise the widest one on the other side is taken, from 17 off the middle. With
    // half the height at 34, a mate at 26 is 8 away and passes; one at 22 is 12 away and does not.
    if (now.match.groundData->height / 2 - wide(widest) >= 10 || XIntMath::Abs(from.y) > wide(widest)) {
        if (!widestOpposite || wide(widestOpposite) < 17) return false;
        widest = widestOpposite;
    }
    now.host.AITarget = widest;
    return true;
}

/// On his run he would cross the ball's way.
struct CConditionMyBaseWillPassBall {
    // The radius around the ball's base position, and how far ahead the ball is followed while
    // nobody carries it.
    XNumber disCircle, disSegment;
    FIELDS(CConditionMyBaseWillPassBall, disCircle, disSegment)
    bool holds(const CoachView& now) const {
        const XVector2 base = now.host.GetBasePosition(), soon = now.host.PredictPoint();
        const CPlayer* const steered = now.host.team->GetControllPlayer();
        std::optional<XVector2> first, second;
        Math2D::Cross_CircleAndSegment(now.ball.GetBasePosition(), disCircle, base, soon, first, second);
        // Touching the circle counts only when his predicted place has no perpendicular foot on
        // the steered player's path, that is, when he does not end up alongside it.
        if ((first || second) && steered && !Math2D::PointToLineSegmentVertical(soon, {base, steered->PredictPoint()}))
            return true;
        const bool isCarried = now.match.authorityController || now.ball.CheckKickType(BallKickType::StopBall) ||
                               now.ball.CheckKickType(BallKickType::Dribble);
        const XVector2 from = now.ball.GetPredictPos(SyncSetting::ms200).xz();
        // A carried ball is followed along its own velocity, a free one straight along the attack
        // for disSegment.
        const XVector2 way = isCarried ? now.ball.curVelocity.xz() : now.host.team->GetAttackDir() * disSegment;
        return Math2D::Point_Cross_SegmentAndSegment(base, soon, from, from + way).has_value();
    }
};

/// A team-mate is farther up the pitch. Near the goal line that does not count.
struct CConditionHasAttackTeamPlayer {
    XNumber dis = 1;
    FIELDS(CConditionHasAttackTeamPlayer, dis)
    bool holds(const CoachView& now) const {
        const CPlayer& host = now.host;
        // Turns the difference in x so that forward is positive for both directions of play:
        // attacking towards negative x, a mate at -10 is 5 ahead of a host at -5.
        const int ahead = host.GetAttackDir().x > 0 ? 1 : -1;
        return XIntMath::Abs(host.position.x - host.oppTeam->GetBottomLine()) > 20 &&
               std::ranges::any_of(host.team->playerList, [&](const CPlayer* mate) {
                   return mate != &host && (mate->position.x - host.position.x) * ahead >= dis;
               });
    }
};

/// The way to their goalkeeper is free.
struct CConditionNoOneBlockMe {
    XNumber distance = 1;
    FIELDS(CConditionNoOneBlockMe, distance)
    bool holds(const CoachView& now) const {
        const CPlayer* const keeper = now.host.oppTeam->GetFormationPlayer(FormationPoint::Zero);
        return keeper && std::ranges::none_of(now.host.oppTeam->playerList, [&](const CPlayer* opponent) {
            const XVector2 his = opponent->position2D();
            // There is no foot when the opponent stands before the start or past the end of the
            // line, and then he blocks nothing. One exactly at `distance` does block. The
            // goalkeeper is left out because the line ends at him.
            const auto foot = Math2D::PointToLineSegmentVertical(his, {now.host.position2D(), keeper->position2D()});
            return opponent != keeper && foot && XVector2::Distance(his, *foot) <= distance;
        });
    }
};

}  // namespace

// A question with settings enters through its type, one without through a name and a lambda. What
// is not listed here is not offered by coachPassLeaves.
static constexpr Leaf leaves[] = {
    leaf<CConditionMarkGetBallPayer>, leaf<CConditionTeammatesInAttakePosition>, leaf<CConditionMyBaseWillPassBall>,
    leaf<CConditionHasAttackTeamPlayer>, leaf<CConditionNoOneBlockMe>,
    {"CConditionOutSideLinePassTarget", [](const CoachView& now) { return choosePassOut(now); }},
};
// `extern` is needed because a const at namespace scope would otherwise be visible in this source
// file only. The span points into the static array, which lives as long as the program.
extern const std::span<const Leaf> coachPassLeaves = leaves;
