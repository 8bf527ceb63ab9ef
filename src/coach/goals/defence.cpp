// Defenders without the ball: they mark their man, block the attacker, or drop back to their side's line.
#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/player/defending.h"
#include "coach/settings.h"
#include "coach/tables.h"
#include "coach/team/match_team.h"
#include "config/settings/defending.h"
#include "football/sync_setting.h"
#include "match/pitch/goal_door.h"
#include "match/rules/defence_areas.h"
#include "match/rules/defending_places.h"
#include "math/geometry2d.h"

namespace {

/// His man comes to the line to which his side drops back: he meets him there.
bool contract(CPlayer& host) {
    const CPlayer* const man = host.AITarget;
    if (!man) return true;
    const CMatchGround& ground = *host.match.comGround;
    const XVector2 his = man->position2D();
    const XNumber line = host.team->GetDefenseNeedGoBackLine();
    const auto crossing = Math2D::Point_Cross_RayAndRay(his, man->team->GetAttackDir(his),
                                                        {line, ground.getDownRightZ()}, XVector2::up);
    host.SetTargetMovePoint(crossing ? ground.getClampPoint(*crossing) : XVector2(line, his.y));
    return true;
}

/// In the attacker's way, as he will be in a moment.
bool blockAttacker(CPlayer& host) {
    const CPlayer* const attacker = host.oppTeam->GetControllPlayer();
    if (!attacker) return true;
    const CMatchTeam& team = *host.team;
    const XVector2 now = GetCoachFP(host), attack = host.oppTeam->GetAttackDir(now);
    const XVector2 fp = now + attack * SyncSetting::ms100 * attacker->moveSpeed, first = fp + attack * 0.8_x;
    const DefendedGoal goal{team.OwnDoor->getCenter(), team.GetForwardDir(), team.GetBottomLine()};
    const XVector2 meets = GetLinePos(host, *attacker, CPlayerConfig::Singleton().moveSpeed.FastSpeed, attack, first);
    const XVector2 point = atLeastAhead(blockingPoint(host.position2D(), first, attack, meets, goal), fp, attack);
    host.SetTargetMovePoint(GetAvoidDefenceControllerCorrect(host, point));
    return true;
}

// ---- marking ----

/// Into the box that holds both parts of an area.
XVector2 clampInto(const DefenceAreaResult& area, XVector2 place) {
    if (!area.HasValue()) return place;
    const RectangleSimple first = area.area ? *area.area : *area.areaPlus,
                          second = area.areaPlus ? *area.areaPlus : first;
    return {XIntMath::Clamp(place.x, std::min(first.xmin, second.xmin), std::max(first.xmax, second.xmax)),
            XIntMath::Clamp(place.y, std::min(first.ymin, second.ymin), std::max(first.ymax, second.ymax))};
}

/// Between his man and the goal, the nearer the ball is to it the closer; but only in the area that he guards.
bool mark(CPlayer& host) {
    const CPlayer* const man = host.AITarget;
    if (!man) return true;
    const XNumber depth = XIntMath::Abs(host.team->OwnDoor->getCenter().x - GetCoachFP(host).x);
    const XNumber ahead = 4 * DefenceConfig::Singleton().defencePressureRatio.GetInterpolation(depth);
    const XVector2 his = man->PredictPoint(), place = his + host.oppTeam->GetAttackDir(his).normalized() * ahead;
    const DefenceAreaResult guarded = host.GetDefenceActiveArea();
    if (!guarded.CheckInExtend(place, 2)) return true;
    host.SetTargetMovePoint(
        clampInto(guarded, besideAttacker(place, his, host.team->GetOffsideCursor(), *host.match.comGround)));
    return true;
}

// ---- after a tackle ----

/// Who has missed the ball stands for a moment.
bool hasToStand(CPlayer& host) {
    const XNumber now = host.match.realTimePassed;
    const bool misses = !host.IsKickBallSuccessfully &&
                        XVector3::Distance(host.match.ball->position, host.position) <=
                            CCDataModule::Instance().getCanKickBallDis(host.CurrentHeadGoalType);
    if (misses) host.KeepStandTime_Start = now;
    if (now - host.KeepStandTime_Start > CGoalConfig::Singleton().manualSteal_keepStandTime) return false;
    host.SetTargetMovePoint(host.position2D());
    return true;
}

constexpr CoachGoalKind kinds[] = {
    {CXGoalTypeEnum::ContractDefence, {.isDone = contract}},
    {CXGoalTypeEnum::DefenceControllerBlock, {.isDone = blockAttacker}},
    {CXGoalTypeEnum::DefenceNoneController, {.isDone = mark}},
    {CXGoalTypeEnum::KeepStand, {.chooses = hasToStand}},
};

}  // namespace

const CoachGoalTable defenceGoals = kinds;
