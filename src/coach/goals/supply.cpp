// Attackers without the ball: where they offer themselves.
#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/settings.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "core/log.h"
#include "match/pitch/goal_door.h"
#include "match/rules/supporting.h"

namespace {

/// Beside a gap in their back line, on the line or beyond it.
bool waitForCross(CPlayer& host) {
    const SupplyCross& config = AIParameterConfig::Singleton().supplyCross;
    CMatchTeam& team = *host.team;
    CRuntimeCross::CrossRegion* const region = team.runtimeCross->GetBindRegion(&host);
    if (!region) return true;
    CrossGap now(region->vacancyPos1.value, region->vacancyPos2.value);
    const CrossGap gap = host.deleteCrossArea ? CrossGap(host.cross_p1, host.cross_p2) : now;
    const CrossRun run{host.position2D(), host.GetAttackDir(), team.GetOffsideCursor()};

    const bool isOnHisWay = host.CurrentHeadGoalType == CXGoalHeadTypeEnum::Top_SupplyCross &&
                            XIntMath::Abs(run.from.x - host.targetMovePoint.x) > config.disArrived &&
                            region->CheckIn(host.targetMovePoint.y, gap.p1, gap.p2);
    if (!isOnHisWay) host.offsideCross = !isOffside(team, run.from.x);
    const XNumber beyond = host.offsideCross ? CAIParamConfig::Singleton().supplyCross.disForward : -config.disBack;
    const XNumber x = run.depth(beyond, host.oppTeam->GetBottomLine());

    std::optional<XVector2> place = run.through(gap, x);
    if (!place) {
        XLogger::LogError("教练模式 子目标 CXGoal_SupplyCross 无交点");
        place = XVector2(x, 0);
    }
    now.half = gap.half;
    const XNumber z = region->CheckIn(place->y, gap.p1, gap.p2) ? now.keptInside(place->y) : now.besideEdge(place->y);
    host.SetTargetMovePoint(host.shouldRunHorizontal && host.offsideCross ? run.heldBack(x, z) : XVector2(place->x, z));
    return true;
}

/// Before the line, where the script wants the header.
bool waitForHeader(CPlayer& host) {
    const auto& config = CAIParamConfig::Singleton().supplyHeading;
    const auto& plan = host.match.curPlan;
    CMatchTeam& team = *host.team;
    const XNumber line = team.GetOffsideCursor();
    const XNumber x = line > team.OwnDoor->getCenter().x ? line - config.disToOffLine : line + config.disToOffLine;
    const bool isCross = plan && plan->event2 == int(CoachPlanEvent::PassCenter);
    const XVector2 limit = isCross ? config.posZPassCenterLimit : config.posZNormalLimit;
    XVector2 place(x, XIntMath::Clamp(host.position.z, limit.x, limit.y));
    const auto* const zone = plan && plan->event2_zone != 0 ? team.GetZone(plan->event2_zone) : nullptr;
    if (zone && !zone->CheckIn(place)) place = zone->Center();
    host.SetTargetMovePoint(keptInPlay(team, host.position2D(), place));
    return true;
}

/// Two metres before the line, ready to run through.
bool waitForThroughBall(CPlayer& host) {
    CMatchTeam& team = *host.team;
    XVector2 place = XVector2(team.GetOffsideCursor(), host.position.z) - team.GetForwardDir() * 2;
    const auto* const inside = team.GetRegion(GroundDataConfig::RegionData::NarrowMatchAll);
    if (inside && !inside->CheckIn(place))
        place = {XIntMath::Clamp(place.x, inside->XMin(), inside->XMax()),
                 XIntMath::Clamp(place.y, inside->ZMin(), inside->ZMax())};
    host.SetTargetMovePoint(place);
    return true;
}

/// At the point near the ball that he has chosen.
bool supportBall(CPlayer& host) {
    if (!host.supplyName) return true;
    CMatchTeam& team = *host.team;
    const auto name = CRuntimeSupply::PointName(*host.supplyName);
    const std::optional<XVector2> point = team.runtimeSupply->GetSupplyPointByName(name).pos;
    if (!point) return true;
    team.runtimeSupply->BindPlayer(name, host);
    XVector2 place = awayFromMarker(host, *point);
    if (isOffside(team, place.x)) place.x = team.GetOffsideCursor();
    host.SetTargetMovePoint(place);
    return true;
}

/// In the zone in which the script wants him to have the ball; from there he breaks along the line.
bool goToScriptedZone(CPlayer& host) {
    const auto& plan = host.match.curPlan;
    if (!plan || plan->event1_player != host.ID) return true;
    CMatchTeam& team = *host.team;
    const auto* const zone = team.GetZone(plan->event1_zone);
    if (!zone) return true;
    const bool breaksAway = plan->event1 == int(CoachPlanEvent::SideBreak) && zone->CheckIn(host.position2D());
    host.SetTargetMovePoint(breaksAway ? XVector2(team.GetOffsideCursor(), zone->Center().y)
                                       : keptInPlay(team, host.position2D(), zone->Center()));
    return true;
}

constexpr CoachGoalKind kinds[] = {
    {CXGoalTypeEnum::SupplyCross, {.isDone = waitForCross}},
    {CXGoalTypeEnum::SupplyHeading, {.isDone = waitForHeader}},
    {CXGoalTypeEnum::SupplyPuncture, {.isDone = waitForThroughBall}},
    {CXGoalTypeEnum::SupplySafe, {.isDone = supportBall}},
    {CXGoalTypeEnum::SupplyTargetRegion, {.isDone = goToScriptedZone}},
};

}  // namespace

const CoachGoalTable supplyGoals = kinds;
