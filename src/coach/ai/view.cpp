/*
 * Answers what the leaves ask about a match or one of its footballers, mostly by turning an enum
 * value into a man, a point, a direction or a line. Nothing is stored between questions, so each
 * answer follows the present state of the match. Where a point or a direction depends on a man who
 * is missing, the optional comes back empty, and callers have to test it. The searches for a man
 * share one measure, the room to his nearest opponent. The free functions at the end feed a
 * footballer's state into the shared rules for scores, defence and braking.
 */
#include "coach/ai/view.h"

#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "match/rules/judgement.h"
#include "match/rules/named_lines.h"

using Point = std::optional<XVector2>;

// The ball is bound by reference right here, so the match must already have one when a view is
// made.
CoachMatchView::CoachMatchView(CGameMatch& match) : match(match), ball(*match.ball) {}
// The base is built first and takes the match from the footballer, so host, match and ball belong
// together.
CoachView::CoachView(CPlayer& host) : CoachMatchView(host.match), host(host) {}

// Points into the match's own `curPlan` and is asked for anew each time. It should not be kept
// beyond a change of the plan.
const CoachScriptData* CoachMatchView::plan() const { return match.curPlan ? &*match.curPlan : nullptr; }

// ---- footballers ----

CPlayer* CoachView::GetAimPlayer(coach::AimPlayer who) const {
    // Which side defends is asked of the match, so the `Defence` values may mean the host's own
    // side or the other one.
    const CMatchTeam& defenders = match.GetDefenceTeam();
    switch (who) {
        using enum coach::AimPlayer;
        case Host: return &host;
        case OppTeamController: return host.oppTeam->GetControllPlayer();
        case HostController: return host.team->GetControllPlayer();
        case DefenceController: return defenders.GetControllPlayer();
        case AttackController: return match.GetAttackTeam().GetControllPlayer();
        case DefenceReadyController: return defenders.readyController;
        case DefenceDefenderHelper: return defenders.defenderHelper;
        case DefenceFutureController: return defenders.futureController;
        case DefencePassHighFutureController: return defenders.passHighFutureController;
        case HostAITarget: return host.AITarget;
        case HostPassTarget: return host.passTarget;
    }
    return nullptr;
}

/// From him to the nearest opponent. Their goalkeeper does not count.
static XNumber roomAround(const CPlayer& player) {
    const CPlayer* const nearest = player.oppTeam->GetNearest(player.position2D(), FormationPoint::Zero);
    // With no opponent to measure from the room is endless, so such a man beats all others in
    // `freest`.
    return nearest ? XVector2::Distance(nearest->position2D(), player.position2D()) : XNumber::MaxValue;
}

/// The one with most room around him, of those who pass a test.
template <class Test> static CPlayer* freest(const std::vector<CPlayer*>& players, Test test) {
    CPlayer* best = nullptr;
    // Starts below any distance, so the first man who passes is taken however tight his room is.
    XNumber most = XNumber::MinValue;
    for (CPlayer* const player : players) {
        const XNumber room = roomAround(*player);
        // The room is compared first, so `test` runs only for men who could still win. One who
        // fails leaves `most` alone and blocks nobody after him. Equals keep the earlier: rooms of
        // 4, 7 and 7 give the second man.
        if (room > most && test(*player, room)) best = player, most = room;
    }
    return best;
}

CPlayer* CoachView::HavebetterAttackPositionTeammate(XNumber distanceX, XNumber distanceY, XNumber distanceDefencer,
                                                     XNumber passDistance) const {
    // Measured from a point beside their goal.
    const XVector2 corner{host.team->isLeft() ? 50 : -50, -32};
    // Distances along and across the pitch without sign, so one comparison serves both directions
    // of play. On the left side a man at (20, 0) is (30, 32) off the corner (50, -32).
    const auto off = [&](const CPlayer& player) {
        const XVector2 way = player.position2D() - corner;
        return XVector2(XIntMath::Abs(way.x), XIntMath::Abs(way.y));
    };
    // The sign of a limit tells its direction: 5 lets through 5 and more, -5 lets through -5 and
    // less, and 0 asks for nothing.
    const auto passes = [](XNumber value, XNumber limit) {
        return limit < 0 ? value <= limit : limit > 0 ? value >= limit : true;
    };
    // The two differences are taken in opposite order: x is positive when the mate is nearer to
    // the corner, y when he is farther from it. With the host at (20, 0) and a mate at (30, 5) on
    // the left side the offsets are (30, 32) and (20, 37), so x gives 10 and y gives 5. Room and
    // pass distance are strict: a value equal to the limit fails.
    return freest(host.team->playerList, [&](const CPlayer& mate, XNumber room) {
        return &mate != &host && passes(off(host).x - off(mate).x, distanceX) &&
               passes(off(mate).y - off(host).y, distanceY) && room > distanceDefencer &&
               XVector2::Distance(host.position2D(), mate.position2D()) < passDistance &&
               !isOffside(*host.team, mate.position.x);
    });
}

// The two flags are independent: `opponents` picks whose men are searched, `opponentsZone` whose
// zone map the number belongs to. So one's own men can be looked for in a zone of the other side.
CPlayer* CoachView::GetPassPlayerInEventArea(bool event1, bool opponents, bool opponentsZone) const {
    if (!plan()) return nullptr;
    const std::vector<CPlayer*>& players = (opponents ? host.oppTeam : host.team)->playerList;
    const auto* const zone =
        (opponentsZone ? host.oppTeam : host.team)->GetZone(event1 ? plan()->event1_zone : plan()->event2_zone);
    // The first of the list is left out, as is the host. `front()` is read only inside the test,
    // which runs only if the list has somebody. Being in the zone is the condition; the room
    // merely ranks those who are.
    return !zone ? nullptr : freest(players, [&](const CPlayer& player, XNumber) {
        return &player != &host && &player != players.front() && zone->CheckIn(player.position2D());
    });
}

CPlayer* CoachView::PassCenterFailedWithTeamMate() const {
    // One of the two is drawn before anybody's distance is known, and only he is examined. So null
    // says nothing about the other, and two calls in a row may answer differently.
    CPlayer* const back =
        host.oppTeam->GetFormationPlayer(XRandom::Success(50) ? FormationPoint::Two : FormationPoint::Three);
    const bool isNearMate = back && std::ranges::any_of(host.team->playerList, [&](const CPlayer* mate) {
        // The host does not count as the mate who is near, and a distance of exactly 5 is too far.
        return mate != &host && XVector2::Distance(mate->position2D(), back->position2D()) < 5;
    });
    return isNearMate ? back : nullptr;
}

// ---- points ----

static Point placeOf(const CPlayer* player) { return player ? Point(player->position2D()) : Point(); }
// These helpers turn a null footballer into an empty point, so the switch below can pass on a
// lookup without testing it.
static Point soon(const CPlayer* player) { return player ? Point(player->PredictPoint()) : Point(); }
static Point targetOf(const CPlayer* player) { return player ? Point(player->targetMovePoint) : Point(); }
static Point classicPoint(CPlayer* player) { return player ? Point(player->GetDefencePointClassic()) : Point(); }

Point CoachView::GetPositionFromType(coach::PositionType type) const {
    const CMatchTeam &ours = *host.team, &theirs = *host.oppTeam;
    // The man steered by the side that defends now, which may be either team. The helper's points
    // below come from the host's own team instead.
    CPlayer* const defender = match.GetDefenceTeam().GetControllPlayer();
    const auto scripted = [&](int CoachScriptData::*player) {
        return plan() ? placeOf(match.GetPlayer(plan()->*player)) : Point();
    };
    switch (type) {
        using enum coach::PositionType;
        case HostPosition: return host.position2D();
        case HostPredictPosition: return host.PredictPoint();
        case HostTargetMovePoint: return host.targetMovePoint;
        case BasePosition: return host.GetBasePosition();
        case HostDefenceMatrixPairPredictPoint: return soon(ours.defenseMatrixData->GetPlayerNeedDefenseTarget(&host));
        case HostDefenceOffsidePairPredictPoint:
            return soon(ours.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&host));

        case BallPosition: return ball.position2D();
        case BallBasePosition: return ball.GetBasePosition();
        case FP: return GetCoachFP(host);

        case OppTeamGoalDoorCenter: return theirs.OwnDoor->getCenter();
        case HostTeamGoalDoorCenter: return ours.OwnDoor->getCenter();
        // The side of the goal follows the side of the pitch he is on: at z = 3 it is 8 above the
        // centre, at z = -3 it is 8 below. Exactly 0 counts as below, and the same holds for the
        // choice of the post.
        case OppDoorSide: return theirs.OwnDoor->getCenter() + XVector2(0, host.position.z > 0 ? 8 : -8);
        case OppDoorPost: return host.position.z > 0 ? theirs.OwnDoor->upPosition() : theirs.OwnDoor->downPosition();

        case OppTeamGKPosition: return placeOf(theirs.GetFormationPlayer(FormationPoint::Zero));
        case HostTeamGKPosition: return placeOf(ours.GetFormationPlayer(FormationPoint::Zero));
        case OppTeamControllerPosition: return placeOf(theirs.GetControllPlayer());
        case DefenderHelperClassicPoint: return classicPoint(ours.defenderHelper);
        case DefenderHelperPredictPoint: return soon(ours.defenderHelper);
        case DefenderHelperTargetPoint: return targetOf(ours.defenderHelper);
        case DefenceControllerClassicPoint: return classicPoint(defender);
        case DefenceControllerPredictPoint: return soon(defender);
        case DefenceControllerTargetPoint: return targetOf(defender);
        case Event1PlayerPosition: return scripted(&CoachScriptData::event1_player);
        case Event2PlayerPosition: return scripted(&CoachScriptData::event2_player);
    }
    // Reached by a value that has no case above; it counts like a missing man.
    return {};
}

// ---- directions ----

Point CoachView::GetVector2FromType(coach::Vector2Type type) const {
    // These are not const because some questions change the team they ask, such as
    // `GetOffsideCursor` further down.
    CMatchTeam &ours = *host.team, &theirs = *host.oppTeam, &attack = match.GetAttackTeam();
    const CMatchTeam& defence = match.GetDefenceTeam();
    CPlayer *const attacker = attack.GetControllPlayer(), *const defender = defence.GetControllPlayer(),
                   *const helper = defence.defenderHelper;
    const XVector2 place = host.position2D(), goal = theirs.OwnDoor->getCenter();
    // Runs from where the first man stands now to where the second does, and is not normalised:
    // its length is the distance between them.
    const auto between = [](const CPlayer* from, const CPlayer* to) {
        return from && to ? Point(to->position2D() - from->position2D()) : Point();
    };
    // Only a direction, of length 1, from where he stands to where he is going.
    const auto run = [](const CPlayer* player) {
        return player ? Point((player->targetMovePoint - player->position2D()).normalized()) : Point();
    };
    // Starts from his predicted point, unlike `run`, so it shows the way that will be left once he
    // gets there.
    const auto toClassicPoint = [](CPlayer* player) {
        return player ? Point((player->GetDefencePointClassic() - player->PredictPoint()).normalized()) : Point();
    };
    // Only the sign of the x distance survives normalising: a line at 30 and a predicted x of 22
    // give (1, 0), a line at 10 gives (-1, 0).
    const auto toLine = [&](XNumber x) { return XVector2(x - host.PredictPoint().x, 0).normalized(); };
    switch (type) {
        using enum coach::Vector2Type;
        // This and the next two keep their length, so a caller can read a distance from them; one
        // who wants only the direction has to normalise.
        case HostToBall: return ball.position2D() - place;
        case HostToOppGoalDoorCenter: return goal - place;
        case BallToOppGoalDoorCenter: return goal - ball.position2D();
        // Depends only on which end the opponents' bottom line is at, not on where the host
        // stands, so he may even be beyond it.
        case HostToOppTeamBottomLine: return XVector2(theirs.GetBottomLine() > 0 ? 1 : -1, 0);
        case AttackDirOnAttacker: return attacker ? Point(attack.GetAttackDir(attacker->PredictPoint())) : Point();
        case AttackPredictPos2DefencePredictPos: return between(attacker, defender);
        case AttackPredictPos2DefenceHelperPredictPos: return between(attacker, helper);
        case DefenceTeamControllerTargetDirection: return run(defender);
        case DefenceTeamControllerPredictPoint2ClassicPoint: return toClassicPoint(defender);
        case HostTargetDirection: return run(&host);
        case HostPredictPoint2ClassicPoint: return toClassicPoint(&host);
        case DefenceDefenderHelperTargetDirection: return run(helper);
        case DefenceDefenderHelperPredictPoint2ClassicPoint: return toClassicPoint(helper);
        case HostAttackDir: return host.GetAttackDir();
        case HostPredict2BearPressureLineVerticalDirection: return toLine(ours.bearPressureLine);
        case HostPredict2RealBackLineVerticalDirection: return toLine(ours.realBackLine);
        case HostPredict2OppOffsideLineVerticalDirection: return toLine(theirs.GetOffsideCursor());
    }
    return {};
}

// Lines are those of the host's team; a caller who wants the other side's needs a view of one of
// its men.
XNumber CoachView::GetLineByType(LineEnum line) const { return lineOf(*host.team, line); }

// ---- judging somebody ----

XNumber attackScore(const CPlayer& player) { return attackScore(player.PredictPoint(), *player.oppTeam->OwnDoor); }

// The caller brings the attack score along, so it need not be worked out again here. The pass is
// measured from the ball's base position to where the man will be and where he is heading.
XNumber passScore(const CPlayer& player, XNumber ownAttackScore) {
    return passScore(player.PredictPoint(), player.targetMovePoint, player.match.ball->GetBasePosition(),
                     ownAttackScore);
}

bool CheckEffectiveDefence(CPlayer& host, XVector2 place, bool was, bool isFpCloseBackLine, bool canBe) {
    const CMatchTeam& attackers = host.match.GetAttackTeam();
    // Without a steered attacker there is nothing to have under control, so the answer is no
    // before any area is looked at.
    if (!attackers.GetControllPlayer()) return false;
    const XVector2 fp = GetCoachFP(host);
    const AreaEffectively area = canBe ? AreaEffectively::CanBe : AreaEffectively::Has;
    // The place is judged relative to `fp` and along the attack direction there, so one area
    // serves any spot on the pitch and both directions of play. `was` takes part in choosing that
    // area.
    return effectiveArea(area, isFpCloseBackLine, was).holds(place - fp, attackers.GetAttackDir(fp));
}

bool IsConditionInNeedStopArea(const CPlayer& host, XVector2 target, bool& wasIn) {
    const XVector2 run = host.targetMovePoint - host.position2D(), way = target - host.position2D();
    // A man without a team counts as steered. Only steered men have the angle between their run
    // and the way to the target measured; for the others 0 is passed, so the turn does not weigh.
    const bool isSteered = !host.team || host.team->GetControllPlayer() == &host;
    return hasToBrake(way, run.normalized(), isSteered ? XVector2::Angle(run, way) : 0, false, wasIn);
}
