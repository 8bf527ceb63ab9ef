// Where a defender marks an attacker who does not have the ball, and where the second man stands against the one who has.
#include <array>

#include "config/settings/defending.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defenders.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/supporters.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/rules/defence_areas.h"
#include "match/rules/defending_places.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "modules/defending.h"

// ---- the second man ----

XVector2 OffsideCorrect(const Player& owner, XVector2 fp, XVector2 linePos, XVector2 refer) {
    const DefendedGoal goal{owner.team->OwnDoor->getCenter(), owner.team->GetForwardDir(), owner.team->GetBottomLine()};
    const XVector2 place = owner.position2D();
    // His own place decides, not the point he is sent to: the correction starts once he is himself
    // less than 5 from the goal line.
    return goal.away(place) >= 5 ? linePos : aheadOfGoalLine(place, fp, refer, linePos, goal);
}

// Picks a base point, then shifts it along the attack by a share of the distance to where he would
// meet the attacker. The base is behind the forward point if the steered man cannot defend it, in
// a gap beside him if he is late, or else in front of it. Empty when no attacker is marked as the
// main one.
std::optional<XVector2> GetHelperPoint(Player& owner) {
    const Player* const attacker = owner.oppTeam->mainMarkedPlayer;
    if (!attacker) return {};
    const DefenceConfig& settings = DefenceConfig::Singleton();
    const ControllerForwardPoint look = GetControllerFP(*owner.match);
    const XVector2 fp = look.controllerFP, goal = owner.team->OwnDoor->getCenter();
    const XVector2 soon = owner.positionAfter200ms.xz(), attack = attacker->team->GetAttackDir(fp);
    const XVector2 fromBall = attacker->team->GetAttackDir();
    const XNumber depth = XIntMath::Abs(fp.x - goal.x);
    Player* const steered = owner.team->GetControllPlayer();
    // A reference into the player, so the kind of gap outlasts this call. It is handed to
    // nearestGap, and a value other than 0 also makes closesGap easier to satisfy the next time.
    int& last = owner.motionEntity.defenceHelpLastPointType;

    XVector2 point;
    bool avoids = true;
    if (depth > 20 && steered && !CanDefend_Fp(owner, fp) &&
        !calConditionDefenderCannotDefence(*owner.team, *steered, fp, fromBall,
                                           owner.ball->GetBasePositionWithoutDelayTime())) {
        point = fp - fromBall;
    } else {
        const auto closesGap = [&] {
            if (!steered) return false;
            const bool canMeet = DefenderCanMeetToManualDefenceClassicalPoint(*steered, fp, true);
            // How much farther the steered man is from his classic point than the helper is from
            // his own. At 7 against 4 it is 3: too much for the limit of 2 that holds at first,
            // but within the 4 that holds once a gap was chosen. This keeps the helper from
            // switching to and fro.
            const XNumber late = XVector2::Distance(steered->positionAfter200ms.xz(), GetDefencePointClassic(*steered)) -
                                 XVector2::Distance(soon, GetDefencePointClassic(owner));
            // A duel rules the gap out before anything else is asked. Outside one, CheckHas lets
            // it through however late the steered man is.
            return !isInDuel(*steered) && (late < (canMeet ? 2 : -4) + (last == 0 ? 0 : 2) || CheckHas(*steered));
        };
        if (closesGap()) {
            point = nearestGap(soon, fp, attack, XIntMath::Interpolation(depth, 20, 30, 2, 5), last);
        } else {
            const XNumber ahead = XVector2::Dot(GetBasePosition(owner) - fp, attack);
            const XNumber farthest = depth <= owner.team->autoDiff().defenderHelperDis
                                         ? settings.defendHelpConfig.GetInterpolation(depth)
                                         : XIntMath::Interpolation(depth, 20, 30, 1, 5);
            // The farther his base position lies beyond the forward point along the attack, the
            // farther out he stands, from 1 up to the farthest that the depth allows.
            point = fp + fromBall * XIntMath::Interpolation(ahead, 1, 4, 1, farthest);
            last = 0;
            // This point is left as it is, without the correction that keeps him out of the
            // controller's way.
            avoids = false;
        }
    }
    // The floor gives a standing defender a speed to meet the attacker with; his real one would be
    // near zero.
    const XNumber speed = XIntMath::Max(5.5_x, owner.motionEntity.playerRealVelocity.magnitude());
    const XVector2 meeting = GetLinePos(owner, *attacker, speed, (goal - point).normalized(), point);
    const XNumber share = settings.manualDefenceHelpM.GetInterpolation(XVector2::Distance(soon, point));
    // Only the distance to the meeting counts, not its direction: 4 away with a share of 0.5 moves
    // the place 2 along the attack.
    XVector2 place = point + attack * XVector2::Distance(meeting, point) * share;
    if (avoids) place = GetAvoidDefenceControllerCorrect(owner, place);
    return OffsideCorrect(owner, point, place, look.controllerFPreferDir);
}

// ---- marking ----

namespace {

/// The points from which a marker chooses, in the order in which they are tried.
struct MarkingPoints {
    // Room for the four kinds that pointsAround adds, at most once each. A fifth kind needs a
    // larger array, since add does not check.
    std::array<PointTypeData, 4> all;
    int count = 0;

    void add(DefenceType type, XVector2 point, XNumber distance) { all[size_t(count++)] = {type, point, distance}; }
    std::span<const PointTypeData> list() const { return {all.data(), size_t(count)}; }
    // The pointer leads into this object and must not outlive it.
    const PointTypeData* find(DefenceType type) const {
        for (const PointTypeData& entry : list())
            if (entry.defenceType == type) return &entry;
        return nullptr;
    }
};

// Collects the points around the attacker's place that this defender may use. A wish in adncAIData
// replaces the settings for his line and side altogether, and its defenceMidApproach switches both
// the slope and the forward point. Apart from the last fallback, a point must lie in his active
// area, widened by 2.
MarkingPoints pointsAround(Player& defender, XVector2 place, DefenceType last, XVector2 fp) {
    using enum DefenceType;
    const DefenceConfig& settings = DefenceConfig::Singleton();
    const MatchTeam& team = *defender.team;
    const auto& wish = defender.executionCom.adncAIData;
    const FormationLine line = defender.formationCurrent.formationLine;
    const FormationSide side = defender.formationCurrent.formationSide;
    const bool slope = wish ? wish->defenceMidApproach : settings.IsInLocationsMidApproachSlope(line, side);
    bool passLine = wish ? wish->defencePassLine : settings.IsInLocationsPassLine(line, side);
    bool breakThrough = wish ? wish->defenceBreakThrough : settings.IsInLocationsBreakThrough(line, side);
    bool forward = wish ? wish->defenceMidApproach : settings.IsInLocationsMidApproachForward(line, side);

    // Scales how far from the attacker he stands, by the depth of the forward point and by his own
    // station property. The pass line keeps a fixed 4.
    const XNumber unit = settings.defencePressureRatio.GetInterpolation(XIntMath::Abs(team.OwnDoor->getCenter().x - fp.x)) *
                         defender.property->getValueByProperty(PropertyType::station, settings.bPropertyFrom,
                                                               settings.bPropertyTo, settings.bResultFrom, settings.bResultTo,
                                                               settings.bResultMin, settings.bResultMax);
    const DefenceAreaResult area = GetDefenceActiveArea(defender);
    const auto guards = [&](XVector2 point) { return area.CheckInExtend(point, 2); };
    MarkingPoints points;
    if (slope) {
        const XVector2 point = place + defender.oppTeam->GetAttackDir(place).normalized() * (4 * unit);
        if (guards(point)) {
            points.add(MidApproach_Slope, point, 4 * unit);
            const bool isKept = last == MidApproach_Slope &&
                                defender.Goal() == XGoalHeadTypeEnum::Top_DefenceNoneControllerPlayer;
            // Once the slope point is nearly level with the forward point, it is left as the only
            // one. With 4 between them across the pitch, a fresh choice still tries the others,
            // while a kept one drops them.
            if (XIntMath::Abs(fp.y - place.y) < (isKept ? 5 : 3)) passLine = breakThrough = forward = false;
        }
    }
    if (passLine) {
        const XVector2 ball = defender.ball->GetBasePositionWithoutDelayTime();
        const XVector2 point = place + (ball - place).normalized() * 4;
        const XNumber angle = XVector2::Angle((place - fp).normalized(), XVector2::right);
        const XNumber limit = settings.defenceNoneController_angle_DefencePass.GetInterpolation(XVector2::Distance(fp, place));
        // Leaves out an attacker who lies too straight behind the forward point as seen by the
        // defender's side: with a limit of 30, the left team needs an angle below 150 and the
        // right team one above 30.
        if (guards(point) && (team.isLeft() ? angle < 180 - limit : angle > limit)) points.add(PassLine, point, 4);
    }
    if (breakThrough) {
        const BreakThroughWay way = getDefenceBreakThroughDir(*defender.ball, place, team.position);
        // The limits apply before the scaling: 10 across gives 3.2 and 30 across is held at 5,
        // each then multiplied by unit, so the result can leave the range of 2 to 5.
        const XNumber distance = XIntMath::Clamp(0.12_x * way.across + 2, 2, 5) * unit;
        const XVector2 point = place + way.dir * distance;
        if (guards(point)) points.add(BreakThrough, point, distance);
    }
    if (forward) {
        const XVector2 point = place + defender.oppTeam->GetForwardDir() * (5 * unit);
        // Tried last on purpose: with nothing else found, it is taken even outside his area, so
        // that whoever is allowed this point has at least one.
        if (points.count == 0 || guards(point)) points.add(MidApproach_Forward, point, 5 * unit);
    }
    return points;
}

/// Near where he belongs, and in the attacker's way. Who is near the ball anyway does not count.
PointTypeData bestOf(const MarkingPoints& points, const Player& defender, const Player* attacker) {
    const XVector2 ball = defender.ball->GetBasePositionWithoutDelayTime(), home = GetBasePosition(defender);
    const PointTypeData* best = nullptr;
    XNumber bestScore;
    for (const PointTypeData& entry : points.list()) {
        const XNumber toBall = XVector2::Distance(entry.point, ball);
        if (toBall <= 6) continue;
        // The lowest score wins, so without an attacker the point farthest from the ball is taken.
        XNumber score = -toBall;
        if (attacker) {
            const XNumber aside = XVector2::Angle(GetAttackDir(*attacker), entry.point - attacker->positionAfter200ms.xz());
            // The way from home counts in full up to 30 degrees off the attacker's direction and
            // half at 90: a point 10 from home at 90 degrees scores 5 and beats one 6 away at 30.
            score = XVector2::Distance(home, entry.point) * XIntMath::Interpolation(aside, 30, 90, 1, 0.5_x);
        }
        // The first entry sets bestScore before it is ever read. Equal scores keep the earlier
        // entry, so the order of adding matters.
        if (!best || score < bestScore) best = &entry, bestScore = score;
    }
    // With no points, or all of them within 6 of the ball, the caller gets a default entry.
    return best ? *best : PointTypeData{};
}

// The rules go from the steadiest to the freest: hold while his man drops back, take the only
// point, keep last time's kind, and only then compare scores.
PointTypeData choosePoint(const MarkingPoints& points, const Player& defender, const Player* attacker, DefenceType last,
                          XVector2 fp) {
    const Motion& motion = defender.motionEntity;
    if (attacker && attacker->motionEntity.stableState == StableState::StableBack &&
        XIntMath::Abs(fp.x - defender.team->GetBackLine()) >= 20) {
        const XVector2 now = motion.pMoveTargetPoint.xz();         // his man drops back: no need to follow
        for (const PointTypeData& entry : points.list())
            if (XVector2::Distance(entry.point, now) <= 1.5_x) return entry;
        // None of the points is near his present target, so he holds that target together with its
        // kind and distance.
        return {last, now, motion.pointData.distance};
    }
    if (points.count == 1) return points.all[0];
    const PointTypeData* const kept = points.find(last);
    // The old kind is kept only while he is still marking and still has the same man; its point is
    // the newly computed one.
    if (kept && defender.Goal() == XGoalHeadTypeEnum::Top_DefenceNoneControllerPlayer &&
        defender.executionCom.targetLast == attacker) return *kept;
    return bestOf(points, defender, attacker);
}

/// Another point is so near that he can do that job too, while his own man does not run at the goal.
bool NeedBothDefence(const Player& defender, XVector2 first, XVector2 second, bool isKept) {
    if (const Player* const man = defender.team->defenseMatrixData->GetPlayerNeedDefenseTarget(&defender)) {
        if (XVector2::Dot(man->motionEntity.recordVelocity, GetAttackDir(*man)) >= (isKept ? 4 : 5)) return false;
        if (man->Goal() == XGoalHeadTypeEnum::Top_SupplyCross) return false;
    }
    // The limits hold for each axis by itself. A point 2.5 away along x is too far to begin a
    // double job, but near enough to go on with one.
    const XNumber limit = isKept ? 3 : 2;
    return XIntMath::Abs(second.x - first.x) <= limit && XIntMath::Abs(second.y - first.y) <= limit;
}

// Helping comes before blocking, and at most one of the two replaces his point. GetHelperPoint is
// asked each time, so its memory of the last gap changes even when the help is turned down.
XVector2 doubledUp(Player& defender, XVector2 point, XVector2 fp) {
    Motion& motion = defender.motionEntity;
    const std::optional<XVector2> help = GetHelperPoint(defender);
    const bool helps = help && NeedBothDefence(defender, point, *help, motion.BothDefeneHelp == 1);
    const XVector2 block = helps ? XVector2() : GetDefenderBlockPoint(defender, fp);
    const bool blocks = !helps && NeedBothDefence(defender, point, block, motion.BothDefenceBlock == 1);
    // Written only after both tests, which read last time's values to choose the wider or the
    // narrower limits.
    motion.BothDefeneHelp = helps, motion.BothDefenceBlock = blocks;
    return helps ? *help : blocks ? block : point;
}

/// So small a change of his point leaves him where he is.
XNumber ignoredChange(const Player& defender, const Player* attacker) {
    if (!attacker || attacker->motionEntity.playerRealVelocity.magnitude() <= 1.5_x) return 0.4_x;
    // The man he is set on now comes before the attacker passed in, when there is one.
    const Player& man = defender.executionCom.target ? *defender.executionCom.target : *attacker;
    return DefendModule::Instance().GetDefenceFlashVagueDistance(
        defender.team->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, man.position2D()),
        XVector2::Distance(defender.ball->position2D(), defender.position2D()),
        XVector2::Angle(man.motionEntity.playerRealVelocity.xz(), GetAttackDir(man)));
}

}  // namespace

// Chooses a marking point, moves it ahead of a running attacker, lets a nearby helping or blocking
// job replace it, and then corrects it for the defence, for team-mates and offside, and for the
// controller. The attacker may be null; the place is then all there is to go by.
PointTypeData getTargetPos(Player& defender, Player* attacker, XVector2 place, DefenceType last) {
    const XVector2 fp = GetControllerFP(*defender.match).controllerFP;
    PointTypeData chosen = choosePoint(pointsAround(defender, place, last, fp), defender, attacker, last, fp);
    // A reference into the result: the steps below move the point, while its kind and distance
    // stay as they were chosen.
    XVector2& point = chosen.point;
    if (attacker) {
        const StableState run = attacker->motionEntity.stableState;
        const XNumber ahead = run == StableState::StableNormalForword ? 1.5_x : run == StableState::StableQuickForword ? 2 : 0;
        point += GetAttackDir(*attacker) * ahead;
    }
    point = fixDefenceTargetPos(defender, doubledUp(defender, point, fp), place);
    point = GetAvoidDefenceControllerCorrect(defender, CheckGoalPositionBeTaken(point, defender, *defender.ball, true));
    const XVector2 now = defender.motionEntity.pMoveTargetPoint.xz();
    // Compared last, after all corrections, so that what is ignored is the change he would really
    // make: with a standing attacker, a shift of 0.3 is within 0.4 and he keeps his old target.
    if (XVector2::Distance(now, point) <= ignoredChange(defender, attacker)) point = now;
    return chosen;
}
