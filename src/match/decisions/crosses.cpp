#include "match/decisions/crosses.h"

#include "config/settings/passing.h"
#include "game/match/game_match.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

using GroundDataConfig::RegionData;

const RegionData* GetBiographyRegion(const Player& passer) {
    const MatchTeam& team = *passer.team;
    const XVector2 ball = passer.ball->positionAfter200ms.xz();
    if (team.IsInRegion(RegionData::Biography_Origin_L, ball))
        return team.GetRegion(RegionData::Biography_Destination_R);
    if (team.IsInRegion(RegionData::Biography_Origin_R, ball))
        return team.GetRegion(RegionData::Biography_Destination_L);
    return nullptr;
}

namespace {

XVector2 goalOf(const Player& passer) { return passer.oppTeam->OwnDoor->getCenter(); }
XVector2 soon(const Player& player) { return player.positionAfter400ms.xz(); }

// ---- to whom ----

/// He would hardly get it: offside, falling back, beside the passer, far from the goal, or with a marker at him.
bool isPoor(const Player& passer, const Player& man) {
    const auto& config = PassBallConfig::Singleton().biographyConfig;
    const XVector2 place = soon(man), velocity = man.motionEntity.recordVelocity;
    const XNumber goal = goalOf(passer).x, line = passer.team->GetOffsideCursor();
    const XNumber forward = XVector2::Dot(velocity, GetAttackDir(man));
    const Player* const marker = passer.oppTeam->defenseDeployByOffsideData->GetPDSDefencer(&man);

    if (marker ? forward <= config.firstSpeedMin : forward <= -4) return true;
    if (XIntMath::Abs(line - goal) > XIntMath::Abs(man.position().x - goal)) return true;
    if (XIntMath::Abs(passer.position().z - place.y) < config.PassDistanceMin) return true;
    if (XIntMath::Abs(place.x - goal) > config.firstDistancePass) return true;
    if (!marker) return false;

    const XNumber room = XVector2::Distance(soon(*marker), place);
    const bool isAtLine = XIntMath::Abs(place.x - line) < config.offsideDistance;
    return room < config.firstDistanceMin ||
           (room < config.firstDistance && isAtLine && velocity.magnitude() < config.speed);
}

/// Whoever is nearest to where the force takes the ball across the pitch. A poor one only when all are poor.
Player* chooseReceiver(const Player& passer, const RegionData& region, XNumber force) {
    const XNumber across = XIntMath::Interpolation(
        XIntMath::Max(force, PassBallConfig::Singleton().biographyConfig.F), 0, 100, 0, 40);
    const XNumber from = passer.position().z, aim = from - across * XIntMath::Sign(from);
    Player* best = nullptr;
    bool bestIsPoor = true;
    XNumber least = XNumber::MaxValue;
    for (Player* man : passer.team->playerList) {
        if (!region.CheckIn(soon(*man))) continue;
        const bool poor = isPoor(passer, *man);
        const XNumber off = XIntMath::Abs(aim - soon(*man).y);
        if (poor == bestIsPoor ? off >= least : poor) continue;
        best = man;
        bestIsPoor = poor;
        least = off;
    }
    return best;
}

// ---- where to ----

/// Towards the goal line, and the nearer that is the more towards the goal itself.
XVector2 runsTo(XVector2 from, XVector2 goal) {
    const XVector2 ahead = goal.x < from.x ? XVector2::left : XVector2::right;
    const XNumber turn = XIntMath::Max(0, 1 - 0.032_x * XIntMath::Abs(from.x - goal.x));
    return (ahead * (1 - turn) + (goal - from).normalized() * turn).normalized();
}

/// Some steps ahead of the receiver. The better the passer, the less it strays. DRAWS three times, or twice.
XVector2 aheadOf(const Player& passer, const Player& receiver) {
    const XVector2 from = receiver.position2D(), goal = goalOf(passer);
    const XNumber skill =
        PropertyPercentage1::calValue(passer.property->GetPropertyValue(PropertyType::passcross), 1);
    const XNumber strays = (1 - skill) * 90, turn = XRandom::Range(-strays, strays);
    const XVector2 direction = runsTo(receiver.positionAfter200ms.xz(), goal).rotate(turn);

    const Player* const keeper = passer.oppTeam->GetPlayer(FormationPoint::Zero);
    const XNumber share = XRandom::Range(XNumber::half, 1 - skill / 2);
    const XNumber room = keeper ? XVector2::Distance(from, keeper->position2D()) * share : 100;
    const bool isFlat = passer.property->CheckSpmoveNoRatio(SpmoveLogicId::PassLowEquation);
    XNumber run = XIntMath::Min(isFlat ? 8 : 12, room);

    const XVector2 end = from + direction * run, corner(0, passer.match->groundData->height / 2);
    if (!passer.team->IsInRegion(RegionData::Match_All, end))
        if (const auto out = Math2D::Point_Cross_SegmentAndSegment(from, end, XVector2(goal.x, 0) - corner,
                                                                   XVector2(goal.x, 0) + corner))
            run = XVector2::Distance(from, *out);
    if (run <= 0) return from;
    const XNumber kept = XIntMath::Min(1, 1.332_x - XIntMath::Abs(turn) / 90);
    return from + direction * (kept * XRandom::Range(run / 2, run));
}

/// Nobody waits there: as far across the pitch as the force takes it, yet not too far back over the passer's head.
XVector2 acrossPitch(const Player& passer, XNumber force) {
    const PassHighConfig& settings = PassHighConfig::Singleton();
    const auto& config = settings.biography;
    const XVector3 ball3D = passer.ball->positionAfter200ms;
    const XVector2 ball = ball3D.xz(), facing = ball - passer.position2D();
    const XNumber side = ball.x > 0 ? 1 : -1, length = config.disBest.getValue(force);
    const XNumber x = side * XIntMath::Clamp(ball.x * side, config.xNoTargetMin, config.xNoTargetMax);
    const XNumber along = x - ball.x;
    const XNumber across = XIntMath::Sqrt(XIntMath::Max(0, length * length - along * along));
    XVector2 way(along, ball.y > 0 ? -across : across);

    const XNumber most = config.angleExcursionMax;
    if (XVector2::Angle(way, facing) > most) {
        const bool isClockwise = Math2D::Angle_Dir2Dir(facing, goalOf(passer) - ball) > 0;
        way = facing.rotate(isClockwise ? most : -most).normalized() * way.magnitude();
    }
    const XNumber turn = XVector2::Angle(way, facing);
    if (turn > config.angleDisSub)
        way = way * (1 - (turn - config.angleDisSub) / (most - config.angleDisSub) * config.rateDisSub);
    const bool isHeader = ball3D.y >= settings.commonPassHigh.passHighHeadBallMinY;
    if (isHeader && way.magnitude() > config.disHeadMax) way = way.normalized() * config.disHeadMax;
    return ball + way;
}

}  // namespace

Cross chooseCross(Player& passer, XNumber force) {
    const RegionData* const region = GetBiographyRegion(passer);
    if (Player* const receiver = region ? chooseReceiver(passer, *region, force) : nullptr)
        return {true, receiver, aheadOf(passer, *receiver)};
    const XVector2 place = acrossPitch(passer, force);
    return {region != nullptr, passer.team->GetNearest(place.x0z()), place};
}
