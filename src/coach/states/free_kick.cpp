/*
 * Sets up a free kick and judges which spots a pass from it may aim at. On entry a plan is made
 * for the kick point and names the taker; then the kicking side, the ball, the taker and the other
 * side are placed, in that order. FreeKickMode is how the shared plan asks about coach teams.
 * Leaving undoes the flag, the wall list and the countdown that belong to the kick.
 */
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/player/player.h"
#include "coach/states/set_pieces.h"
#include "coach/team/coach_mode.h"
#include "coach/team/match_team.h"
#include "match/rules/free_kick_plan.h"
#include "match/rules/set_pieces.h"

using Flag = CGameMatch::UpdateFlag;

namespace {
struct FreeKickMode : CoachMode {
    static FeetStatus expertFoot(const CPlayer& player) { return FeetStatus(player.info->config.expert_foot); }
    static XNumber skill(const CPlayer& player, PropertyType type) { return player.GetPropertyValueByType(type); }
    static CPlayer* manAt(const CMatchTeam& team, FormationLine line, FormationSide side) {
        return team.GetFormationPlayer(line, side);
    }
    static CPlayer* keeper(const CMatchTeam& team) { return team.GetFormationPlayer(FormationPoint::Zero); }
    static CPlayer* usualTaker(const CMatchTeam& team, FoulGoalType kick) {
        return team.GetFormationPlayer(FormationPoint(team.GetDefaultKickPlayerPoint(kick)));
    }
    static CPlayer* bestKicker(const CMatchTeam& team) { return bestAt(team, PropertyType::freekick); }
    static bool isOffside(CMatchTeam& team, XNumber x) {
        // The left team attacks towards greater x, so the comparison turns with the side. A man
        // level with the line is not offside.
        return team.isLeft() ? x > team.GetOffsideCursor() : x < team.GetOffsideCursor();
    }
};
}  // namespace

XVector3 CMatchState_FreeKick::goal() const { return otherTeam().OwnDoor->getLineCenterPosition(); }

/// The script may name the taker, if he plays for this side.
void CMatchState_FreeKick::OnEnter() {
    CMatchTeam &kicks = kickTeam(), &others = otherTeam();
    mKickPoint = freeKickPoint(kicks, param.place.xz(), *match.groundData).x0z();
    setAttackers();
    match.SetUpdateFlag(Flag::TeamAttackState, false);
    const bool isScripted = match.curPlan && match.curPlan->event1 == int(CoachPlanEvent::FreeKick);
    // The script names a taker only if its first event is a free kick; otherwise the plan gets
    // null and has no wish to follow.
    CPlayer* const wished = isScripted ? kicks.GetPlayer(match.curPlan->event1_player) : nullptr;
    FreeKickPlan<FreeKickMode> plan{*match.groundData, kicks, others, mKickPoint.xz(), wished, wallPlayers};
    if (plan.isNear()) match.needDelayChangeState = true;
    plan.make();
    kickPlayer = plan.taker;

    match.kickOffed = false;
    // The whole side is placed before the taker, because place resets each man and would send the
    // taker back from the ball to his place in the formation.
    placeSide(kicks);
    const XVector2 ball = ballPoint();
    match.ball->reset(ball.x0z());
    take(kickPlayer);
    if (kickPlayer) {
        const XNumber distance = FreeKickConfig::Singleton().kickPlayerDisToKickPoint;
        // The direction runs from the goal through the ball, so he stands behind it. With the goal
        // at (50, 0), the ball at (30, 0) and a distance of 2, he waits at (28, 0).
        stand(*kickPlayer, ball + (ball - goal().xz()).normalized() * distance);
    }
    kicks.pFreeKickTimeCountDown.setProperty(FreeKickConfig::Singleton().timeoutSecond);
    placeSide(others);
    match.comGround->onMsgDeploy();
    kicks.defenderHelper = others.defenderHelper = nullptr;
    match.TeamA->oldBestPlayer = match.TeamA->areaBestPlayer = nullptr;
    match.TriggerPlanEvent(CoachActionEventType::FreeKick_InDirect, kickPlayer);
}

void CMatchState_FreeKick::placeSide(CMatchTeam& team) {
    // kickCamp is set by the state machine before Enter, so it already tells which side kicks. The
    // tables are indexed by each man's current formation point and need an entry for it.
    const auto& places =
        team.camp == kickCamp ? team.runtimeFreeKickAttackPosition : team.runtimeFreeKickDefencePosition;
    for (CPlayer* player : team.playerList) place(*player, places[size_t(player->formationCurrent.formationPoint)]);
}

/// A metre towards the zone in which the script wants it, so that it surely lies there.
XVector2 CMatchState_FreeKick::ballPoint() const {
    const XVector2 ball = mKickPoint.xz();
    const auto* const zone =
        match.curPlan && match.curPlan->event1_zone ? kickTeam().GetZone(match.curPlan->event1_zone) : nullptr;
    // Without a plan, a zone or any rectangle in it, the ball stays on the kick point.
    if (!zone || zone->rectList.empty()) return ball;
    const auto distance = [&](const GroundDataConfig::RectData& part) {
        return XVector2::Distance(part.Center(), ball);
    };
    // The nearest rectangle is judged by its centre, not its edge. From (10, 0) towards a centre
    // at (14, 0) the ball goes to (11, 0). mKickPoint itself does not move, and the area checks
    // below measure from there.
    return ball + (std::ranges::min_element(zone->rectList, {}, distance)->Center() - ball).normalized();
}

void CMatchState_FreeKick::onKicked() {
    // One class serves both kinds of free kick, and myType tells them apart. Only the indirect one
    // marks the ball here.
    if (myType == MatchStateEnum::FreeKick_InDirect) match.ball->setLastKickType(BallKickType::FreeKick_InDirect);
}

void CMatchState_FreeKick::OnLeave() {
    wallPlayers.clear();
    match.SetUpdateFlag(Flag::TeamAttackState, true);
    // The machine calls Leave before it writes a new kickCamp, so kickTeam() is still the side
    // whose countdown OnEnter started, even when a free kick follows a free kick.
    kickTeam().pFreeKickTimeCountDown.setProperty(-1);
    CSetPiece::OnLeave();
}

bool CMatchState_FreeKick::isTowardsGoal(XVector3 pos) const {
    return !kickPlayer || XVector3::Angle(goal() - mKickPoint, pos - mKickPoint) <= AngleFreeKick;
}
bool CMatchState_FreeKick::checkPosInRightArea_pass(XVector3 pos) const {
    // Without a taker every spot passes, whatever its distance.
    return !kickPlayer || (XVector3::DistanceXZ(pos, mKickPoint) <= 30 && isTowardsGoal(pos));
}
bool CMatchState_FreeKick::checkPosInRightArea_passHigh(XVector3 pos) const {
    const XNumber distance = XVector3::DistanceXZ(pos, mKickPoint);
    // Unlike the check above, the distance counts even without a taker, and both ends belong to
    // the range. A spot 5 away may suit a low pass but never a high one.
    return distance >= 10 && distance <= 30 && isTowardsGoal(pos);
}
