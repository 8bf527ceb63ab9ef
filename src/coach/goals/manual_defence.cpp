// The defender who faces the attacker, and the one who helps him: where they stand up to him.
#include "coach/goals/goal.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/player/defending.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "config/settings/defending.h"
#include "match/pitch/goal_door.h"
#include "match/rules/defending_places.h"

// Counts along the length of the pitch only. With the goal centre at x = -50, a place at x = -30
// is 20 deep, whatever its y.
static XNumber depthFrom(const CMatchTeam& team, XVector2 place) {
    return XIntMath::Abs(place.x - team.OwnDoor->getCenter().x);
}

/// He runs to the point; once he is level with the attack, to where he meets it on its way from there.
static bool faceAttackAt(CPlayer& host, XVector2 point) {
    const CPlayer* const attacker = host.oppTeam->GetControllPlayer();
    // Both depths count from the attackers' own goal, so a positive value puts him nearer his own
    // goal than the point of `GetCoachFP`. That point is the measure even when the caller sends
    // him to another one.
    const XNumber ahead = depthFrom(*host.oppTeam, host.PredictPoint()) - depthFrom(*host.oppTeam, GetCoachFP(host));
    bool& meets = host.manualDefence_meetDefender;
    // The flag from last time widens the limit by 2, so that he does not waver at the edge. With a
    // setting of 1 he starts to meet the attack at 1 and stops only beyond 3.
    meets = ahead <= CGoalConfig::Singleton().manualDefence_dis_meet + (meets ? 2 : 0);
    const XNumber fast = CPlayerConfig::Singleton().moveSpeed.FastSpeed;
    // With nobody on the ball he runs to the plain point, though the flag has been updated all the
    // same.
    if (meets && attacker) point = GetLinePos(host, *attacker, fast, host.oppTeam->GetAttackDir(), point);
    host.SetTargetMovePoint(point);
    return true;
}

/// The steered defender needs no help, or will not get there before the helper: that one closes a gap beside him.
static bool closesGap(CPlayer& host, CPlayer& steered, XVector2 fp) {
    // Positive when the steered defender has farther to go to his place than the helper has to
    // his.
    const XNumber late = XVector2::Distance(steered.PredictPoint(), steered.GetDefencePointClassic()) -
                         XVector2::Distance(host.PredictPoint(), host.GetDefencePointClassic());
    const XNumber limit = steered.CanMeetAttack(fp, true) ? 4 : -2;
    // The extra 2 makes the helper keep to his last choice. If the steered one can meet the
    // attack, a helper who was covering (0) changes to a gap below 2, and one already closing a
    // gap stays there below 4.
    return late < limit - (host.defenceHelpLastPointType == 0 ? 2 : 0) || steered.CheckHas();
}

static XVector2 helpersPoint(CPlayer& host) {
    CMatchTeam& team = *host.team;
    const CMatchTeam& attackers = *host.oppTeam;
    const CPlayer* const attacker = attackers.GetControllPlayer();
    CPlayer* const steered = team.GetControllPlayer();
    const XVector2 fp = GetCoachFP(host), fromAttacker = host.oppTeam->GetAttackDir(),
                   attack = attackers.GetAttackDir(fp);
    if (!attacker || !steered) return fp;
    const XNumber depth = depthFrom(team, fp);
    // A reference to the player's field: what is stored here is what `closesGap` reads next time.
    int& last = host.defenceHelpLastPointType;

    XVector2 point;
    bool avoids = true;
    // The first case leaves `last` alone, so the earlier choice still counts when this case no
    // longer applies.
    if (depth > 20 && !host.CanDefend_Fp(fp) && !calConditionDefenderCannotDefence(team, *steered, fp, fromAttacker)) {
        point = fp - fromAttacker;
    } else if (closesGap(host, *steered, fp)) {
        point = nearestGap(host.PredictPoint(), fp, attack, XIntMath::Interpolation(depth, 20, 30, 2, 5), last);
    } else {                                           // he covers him
        // The cover stands farther off the more his base position lies beyond the point. At a
        // depth of 25 `farthest` is 3, and 2.5 ahead then gives 2 m.
        const XNumber ahead = XVector2::Dot(host.GetBasePosition() - fp, attack),
                      farthest = XIntMath::Interpolation(depth, 20, 30, 1, 5);
        point = fp + fromAttacker * XIntMath::Interpolation(ahead, 1, 4, 1, farthest);
        last = 0;
        avoids = false;
    }
    const DefendedGoal goal{team.OwnDoor->getCenter(), team.GetForwardDir(), team.GetBottomLine()};
    // Reckoned with a speed of at least 5.5, so that a helper who is standing still gets a meeting
    // point as well.
    const XVector2 meets =
        GetLinePos(host, *attacker, XIntMath::Max(5.5_x, host.moveSpeed), (goal.centre - fp).normalized(), point);
    const XNumber share =
        DefenceConfig::Singleton().manualDefenceHelpM.GetInterpolation(XVector2::Distance(host.PredictPoint(), point));
    // He moves on along the attack by a share of the distance to the meeting point: 6 m and a
    // share of 0.5 make 3 m.
    XVector2 place = point + attack * XVector2::Distance(meets, point) * share;
    if (avoids) place = GetAvoidDefenceControllerCorrect(host, place);
    return aheadOfGoalLine(host.position2D(), point, host.GetAttackDir(), place, goal);
}

static constexpr CoachGoalKind kinds[] = {
    {CXGoalTypeEnum::ManualDefence, {.isDone = [](CPlayer& host) { return faceAttackAt(host, GetCoachFP(host)); }}},
    {CXGoalTypeEnum::ManualDefenceBackPoint, {.isDone = [](CPlayer& host) {
         const XNumber back = CGoalConfig::Singleton().dis_ManualDefenceBackPoint;
         return faceAttackAt(host, GetCoachFP(host) + host.oppTeam->GetAttackDir() * back);
     }}},
    {CXGoalTypeEnum::ManualDefenceFail, {.isDone = [](CPlayer& host) { return faceAttackAt(host, host.FailPoint()); }}},
    {CXGoalTypeEnum::ManualDefenceHelp, {.isDone = [](CPlayer& host) {
         host.SetTargetMovePoint(helpersPoint(host));
         return true;
     }}},
};
const CoachGoalTable manualDefenceGoals = kinds;
