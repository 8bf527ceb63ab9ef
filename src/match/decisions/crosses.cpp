/*
 * Chooses to whom and where a cross goes. chooseCross finds the flank region first, then a
 * receiver by force, then a place: on a given player's run, ahead of the chosen one, or across the
 * pitch when nobody waits. With `Toggle_UseNewBioPassPoint` the skill, lowered by opponents in the
 * way, also decides on success, and the place is then bent into a miss or corrected. Several steps
 * draw random numbers, so their order affects the results that follow.
 */
#include "match/decisions/crosses.h"

#include "config/settings/match.h"
#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/targets.h"
#include "match/decisions/through_ball.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "math/geometry2d.h"

using GroundDataConfig::RegionData;

const RegionData* GetBiographyRegion(const Player& passer) {
    const MatchTeam& team = *passer.team;
    // The ball's place in 200 ms decides, so a ball about to enter the flank already counts, and
    // one about to leave it no longer does.
    const XVector2 ball = passer.ball->positionAfter200ms.xz();
    if (team.IsInRegion(RegionData::Biography_Origin_L, ball))
        return team.GetRegion(RegionData::Biography_Destination_R);
    if (team.IsInRegion(RegionData::Biography_Origin_R, ball))
        return team.GetRegion(RegionData::Biography_Destination_L);
    return nullptr;
}

namespace {

XVector2 goalOf(const Player& passer) { return passer.oppTeam->OwnDoor->getCenter(); }
XNumber skillOf(const Player& passer) { return passer.property->GetPropertyValue(PropertyType::passcross); }
XNumber shareOf(XNumber skill) { return PropertyPercentage1::calValue(skill, 1); }
const PassBallConfig::BiographyConfig& config() { return PassBallConfig::Singleton().biographyConfig; }

// ---- to whom ----

/// He would hardly get it: offside, falling back, beside the passer, far from the goal, or with a marker at him.
bool isPoor(const Player& passer, const Player& man) {
    const XVector2 place = man.positionAfter400ms.xz(), velocity = man.motionEntity.recordVelocity;
    const XNumber goal = goalOf(passer).x, line = passer.team->GetOffsideCursor();
    const XNumber forward = XVector2::Dot(velocity, GetAttackDir(man));
    // The marker sets the standard: a marked man has to run forward faster than firstSpeedMin,
    // while a free one may even stand and is ruled out only when he falls back at 4 or more.
    const Player* const marker = passer.oppTeam->defenseDeployByOffsideData->GetPDSDefencer(&man);

    if (marker ? forward <= config().firstSpeedMin : forward <= -4) return true;
    // Compared by distance to the goal line: nearer to it than the offside line means offside.
    if (XIntMath::Abs(line - goal) > XIntMath::Abs(man.position().x - goal)) return true;
    if (XIntMath::Abs(passer.position().z - place.y) < config().PassDistanceMin) return true;
    if (XIntMath::Abs(place.x - goal) > config().firstDistancePass) return true;
    if (!marker) return false;

    const XNumber room = XVector2::Distance(marker->positionAfter400ms.xz(), place);
    const bool isAtLine = XIntMath::Abs(place.x - line) < config().offsideDistance;
    // Below firstDistanceMin the marker is too close in any case. Between that and firstDistance
    // it spoils the pass only for a slow man near the offside line.
    return room < config().firstDistanceMin ||
           (room < config().firstDistance && isAtLine && velocity.magnitude() < config().speed);
}

/// Whoever is nearest to where the force takes the ball across the pitch. A poor one only when all are poor.
Player* chooseReceiver(const Player& passer, const RegionData& region, XNumber force) {
    const XNumber across = XIntMath::Interpolation(XIntMath::Max(force, config().F), 0, 100, 0, 40);
    // The aim lies on the other side of the passer's z. From 25 with force 75 the ball crosses 30
    // metres and the aim is -5; a weak kick counts as at least force F.
    const XNumber from = passer.position().z, aim = from - across * XIntMath::Sign(from);
    Player* best = nullptr;
    bool bestIsPoor = true;
    XNumber least = XNumber::MaxValue;
    for (Player* man : passer.team->playerList) {
        if (!region.CheckIn(man->positionAfter400ms.xz())) continue;
        const bool poor = isPoor(passer, *man);
        const XNumber off = XIntMath::Abs(aim - man->positionAfter400ms.xz().y);
        // Within the same class the nearer one wins; between classes a good one replaces a poor
        // one however far off he is. Because bestIsPoor starts as true, the first poor man is
        // still accepted as a fallback.
        if (poor == bestIsPoor ? off >= least : poor) continue;
        best = man;
        bestIsPoor = poor;
        least = off;
    }
    return best;
}

// ---- where to ----

/// Some steps ahead of the receiver. The better the passer, the less it strays. DRAWS three times, or twice.
XVector2 aheadOf(const Player& passer, const Player& receiver) {
    const XVector2 from = receiver.position2D(), goal = goalOf(passer);
    // A skill share of 0.8 strays by up to 18 degrees to either side, a share of 1 not at all.
    const XNumber skill = shareOf(skillOf(passer)), strays = (1 - skill) * 90, turn = XRandom::Range(-strays, strays);
    const XVector2 direction =
        GetPassThroughAttackDir(receiver.positionAfter200ms.xz(), passer.oppTeam->GetBottomLine(), goal).rotate(turn);

    const Player* const keeper = passer.oppTeam->GetPlayer(FormationPoint::Zero);
    // At a share of 0.8 between 50 and 60 percent of the way to the keeper may be used, so a
    // better passer keeps the ball farther from him.
    const XNumber share = XRandom::Range(XNumber::half, 1 - skill / 2);
    const XNumber room = keeper ? XVector2::Distance(from, keeper->position2D()) * share : 100;
    const bool isFlat = passer.property->CheckSpmoveNoRatio(SpmoveLogicId::PassLowEquation);
    XNumber run = XIntMath::Min(isFlat ? 8 : 12, room);

    const XVector2 end = from + direction * run, corner(0, passer.match->groundData->height / 2);
    // A run that would end outside is cut where it crosses the goal line between the touchlines.
    // On the line itself nothing is left, and the return below comes before the third draw.
    if (!passer.team->IsInRegion(RegionData::Match_All, end))
        if (const auto out = Math2D::Point_Cross_SegmentAndSegment(from, end, XVector2(goal.x, 0) - corner,
                                                                   XVector2(goal.x, 0) + corner))
            run = XVector2::Distance(from, *out);
    if (run <= 0) return from;
    // Up to about 30 degrees the run stays whole; at 90 degrees a third of it is left.
    const XNumber kept = XIntMath::Min(1, 1.333_x - XIntMath::Abs(turn) / 90);
    return from + direction * (kept * XRandom::Range(run / 2, run));
}

/// Nobody waits there: as far across the pitch as the force takes it, yet not too far back over the passer's head.
XVector2 acrossPitch(const Player& passer, XNumber force) {
    const PassHighConfig& settings = PassHighConfig::Singleton();
    const PassHighConfig::Biography& limits = settings.biography;
    const XVector3 ball3D = passer.ball->positionAfter200ms;
    const XVector2 ball = ball3D.xz(), facing = ball - passer.position2D();
    const XNumber side = ball.x > 0 ? 1 : -1, length = limits.disBest.getValue(force);
    // Multiplying by the side before and after the clamp lets one pair of limits serve both halves
    // of the pitch.
    const XNumber x = side * XIntMath::Clamp(ball.x * side, limits.xNoTargetMin, limits.xNoTargetMax);
    const XNumber along = x - ball.x;
    // The depth is fixed first and the width takes the rest of the length: length 35 with 21 along
    // leaves 28 across. When the depth alone exceeds the length, the maximum keeps the root at 0.
    const XNumber across = XIntMath::Sqrt(XIntMath::Max(0, length * length - along * along));
    XVector2 way(along, ball.y > 0 ? -across : across);

    const XNumber most = limits.angleExcursionMax;
    // A kick too far back from the passer's facing is turned to the limit on the goal's side, with
    // its length unchanged.
    if (XVector2::Angle(way, facing) > most) {
        const bool isClockwise = Math2D::Angle_Dir2Dir(facing, goalOf(passer) - ball) > 0;
        way = facing.rotate(isClockwise ? most : -most).normalized() * way.magnitude();
    }
    const XNumber turn = XVector2::Angle(way, facing);
    // The loss grows evenly from angleDisSub and reaches rateDisSub at the largest angle. The
    // divisor is positive here, since the turn has already been held to `most`.
    if (turn > limits.angleDisSub)
        way = way * (1 - (turn - limits.angleDisSub) / (most - limits.angleDisSub) * limits.rateDisSub);
    const bool isHeader = ball3D.y >= settings.commonPassHigh.passHighHeadBallMinY;
    if (isHeader && way.magnitude() > limits.disHeadMax) way = way.normalized() * limits.disHeadMax;
    return ball + way;
}

// ---- `Toggle_UseNewBioPassPoint`: the passer's skill decides beforehand whether it succeeds ----

/// A good defender in the way makes him worse.
XNumber skillAgainst(const Player& passer, const Player& receiver) {
    const XVector2 from = passer.position2D();
    std::optional<XNumber> best;
    for (const Player* opponent : passer.oppTeam->playerList) {
        const XVector2 his = opponent->position2D();
        // An opponent has to be near both the passer and the line to the receiver. Of those only
        // the highest `station` counts, so two defenders do not add up; with none the skill stays
        // whole.
        if (XVector2::Distance(his, from) >= config().playerObstructDis) continue;
        if (Math2D::Disance_Point2Line(his, from, receiver.position2D()) >= config().lineObstructDis) continue;
        const XNumber station = opponent->property->GetPropertyValue(PropertyType::station);
        best = best ? XIntMath::Max(*best, station) : station;
    }
    const auto& contest = MatchCommonConfig::Singleton().attributionConfig.biographyFightConfig;
    return skillOf(passer) * (best ? PropertyFight::Attribution_difference(skillOf(passer), *best, contest) : 1);
}

/// Where the receiver will be when it comes. DRAWS once, or twice near the goal.
XVector2 meets(const Player& passer, const Player& receiver, XNumber skill) {
    const XVector2 his = receiver.positionAfter400ms.xz(), ball = passer.ball->position2D(), goal(goalOf(passer).x, 0);
    const XNumber side = XIntMath::Abs(passer.position().z - his.y) * config().energyRatio;
    const XNumber lacks = 1 - shareOf(skill), errs = config().basicTimeProperty + config().fixTimeProperty * lacks;
    const bool isFar = XVector2::Distance(goal, his) > config().DoorpointDisMax;
    XNumber time = XRandom::Range(config().ballArriveBasicTime - errs, config().ballArriveBasicTime + errs) +
                   side * (isFar ? config().DoorpointDisMaxRatio : config().DoorpointDisMinRatio);
    // This replaces the drawn time, but the draw above has already been made, so the number of
    // draws is the same with or without the move.
    if (passer.property->CheckSpmoveNoRatio(SpmoveLogicId::PassCrossAccurate))
        time = config().cardPassTime + side * config().cardPassTimeRatio;

    const XVector2 velocity = receiver.motionEntity.recordVelocity, ahead = GetAttackDir(receiver);
    const XNumber forward = XVector2::Dot(velocity, ahead);
    // A receiver who is hardly going forward is followed as he runs. Otherwise he is taken to run
    // straight at the goal, at no more than 7 whatever his speed.
    const XVector2 run = forward < config().speed_attack_first
                             ? velocity
                             : ahead * XIntMath::Clamp(forward, config().speed_start_ave, 7);
    const XVector2 place = receiver.position2D() + run * time, way = place - ball;
    XVector2 lands = place + way.normalized() * PassActionDataModule::Instance().GetPassHighSpeedBioDistance(
                                                    passer.ball->position.y, way.magnitude());
    if (passer.team->IsInRegion(RegionData::CrossingCorrectProperty, lands)) {
        const XNumber width = config().basicDistanceProperty + config().fixDistanceProperty * lacks;
        lands.y += XRandom::Range(-width, width);
    }
    return lands;
}

/// DRAWS, for a long cross by a weak passer.
bool fails(const Player& passer, const Player* receiver) {
    const XNumber best = MatchCommonConfig::Singleton().property_param_O, skill = skillOf(passer);
    const XNumber length = receiver ? XVector2::Distance(passer.position2D(), receiver->position2D()) : 30;
    // Strong passers and short crosses leave before the draw. Against a best value of 100, a skill
    // of 80 or a length of 20 metres cannot fail; without a receiver 30 metres are assumed.
    if (skill >= best * 0.8_x || length <= 20) return false;
    return XRandom::Success(100 * XIntMath::Interpolation(skill, best * 0.6_x, best * 0.8_x, config().maxPassMissRatio,
                                                          config().minPassMissRatio));
}

/// Over everybody: to the far flank, or behind the goal line when a team-mate could still reach it.
XVector2 failed(const Player& passer, XVector2 place) {
    const XVector2 way = place - passer.ball->position2D(), step = way / 8;
    const XNumber goal = goalOf(passer).x;
    // At least one step is taken, even when the place is already wide. From a ball at y 30 to a
    // place at -5 a step is -4.375, so the third ends at -18.125. The test on step.y prevents an
    // endless loop when the pass does not go across.
    do place += step;
    while (XIntMath::Abs(place.y) < 15 && step.y != 0);
    const bool isReached = std::ranges::any_of(passer.team->playerList, [&](const Player* mate) {
        return XVector2::Distance(mate->GetPredictPosition(0.4_x).xz(), place) <= 6;
    });
    // Two metres behind the goal line, so that the mate who could have reached it does not.
    if (isReached) place.x = goal + 2 * XIntMath::Sign(goal);
    if (XIntMath::Abs(place.x) < 35) place.x = place.x > 0 ? 35 : -35;
    return place;
}

/// Inside the pitch, not too near the goal, and where the receiver runs.
XVector2 succeeded(const Player& passer, const Player* receiver, XVector2 place, XNumber skill) {
    const XNumber goal = goalOf(passer).x;
    // When the way crosses the goal line, the place is set back from the crossing point towards
    // the passer by dis2BackLine.
    if (const auto out =
            Math2D::Point_Cross_SengmentAndLine(passer.position2D(), place, XVector2(goal, 0), XVector2(0, 1)))
        place = *out + (*out - place).normalized() * config().dis2BackLine;
    const XNumber depth = XIntMath::Lerp(config().distanceGoalDoorMin, config().distanceGoalDoor, shareOf(skill));
    const XNumber deepest = goal - XIntMath::Sign(goal) * depth;
    // Only within 6 metres of the middle is the place pulled out of the keeper's reach; wide of
    // that it may lie closer to the goal line.
    if (XIntMath::Abs(deepest) < XIntMath::Abs(place.x) && XIntMath::Abs(place.y) < 6) place.x = deepest;

    if (!receiver) return place;
    const XVector2 velocity = receiver->motionEntity.recordVelocity, his = receiver->position2D();
    if (velocity.magnitude() <= config().speedCorrect) return place;
    if (XVector2::Angle(velocity, place - his) <= config().angleCorrect) return place;
    // The place is dropped onto a line through the receiver, halfway between his attack direction
    // and his actual run, so that he need not turn for it.
    return Math2D::PointToLineVertical(place, his, GetAttackDir(*receiver) + velocity.normalized());
}

}  // namespace

Cross chooseCross(Player& passer, XNumber force, Player* meant) {
    const RegionData* const region = GetBiographyRegion(passer);
    const bool isForeseen = FuncSwitchConfig::Singleton().Toggle_UseNewBioPassPoint;
    // canPass depends on the region alone, even for a given receiver. Outside both regions no
    // receiver is sought, and the long ball below applies.
    Cross cross{region != nullptr, meant ? meant : region ? chooseReceiver(passer, *region, force) : nullptr};
    XNumber skill = skillOf(passer);
    if (cross.receiver) {
        if (isForeseen) skill = skillAgainst(passer, *cross.receiver);
        cross.place = meant        ? PassThroughHighDecision::onHisRun(passer, *meant)
                      : isForeseen ? meets(passer, *cross.receiver, skill)
                                   : aheadOf(passer, *cross.receiver);
    } else {
        cross.place = acrossPitch(passer, force);
        // The nearest team-mate is named only after the place is known. The failure test and the
        // correction below then treat him like a chosen receiver.
        cross.receiver = passer.team->GetNearest(cross.place.x0z());
    }
    if (!isForeseen) return cross;
    // The draw uses the passer's plain skill; the value lowered by opponents affects only the
    // place of a cross that succeeds.
    const bool isFailure = fails(passer, cross.receiver);
    cross.pointType = isFailure ? BiographyPointType::Fail : BiographyPointType::Success;
    cross.place = isFailure ? failed(passer, cross.place) : succeeded(passer, cross.receiver, cross.place, skill);
    return cross;
}
