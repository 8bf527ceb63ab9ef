#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/player/player.h"
#include "coach/states/set_pieces.h"
#include "coach/team/match_team.h"
#include "match/rules/set_pieces.h"

using Flag = CGameMatch::UpdateFlag;

void CMatchState_PenaltyKick::OnEnter() {
    mSubState = SubState::Wait2UpdatePoss;
    match.SetUpdateFlag(Flag::Authority, true);
    setAttackers();
    match.kickOffed = false;
    kickPlayer = chooseTaker();
    deploy();
    match.TriggerPlanEvent(CoachActionEventType::PenaltyKick, kickPlayer);
}

/// The script may name him, if he plays for this side.
CPlayer* CMatchState_PenaltyKick::chooseTaker() const {
    const CMatchTeam& team = kickTeam();
    if (match.curPlan && match.curPlan->event1 == int(CoachPlanEvent::PenaltyShoot))
        if (CPlayer* const player = team.GetPlayer(match.curPlan->event1_player)) return player;
    const FormationPoint point{team.GetDefaultKickPlayerPoint(FoulGoalType::penaltyKickLocationIndex)};
    CPlayer* const taker = team.GetFormationPlayer(point);
    return taker ? taker : bestAt(team, PropertyType::penalty);
}

void CMatchState_PenaltyKick::deploy() {
    CMatchTeam &kicks = kickTeam(), &others = otherTeam();
    mSubState = SubState::Idle;
    match.ball->reset(others.penaltyPosition.x0z());
    if (kickPlayer) kicks.InitRuntimePeneltyKickAttackPositionList(*kickPlayer);
    placeSide(kicks);
    take(kickPlayer);
    if (kickPlayer) {
        const XNumber end = match.ball->position.x > 0 ? 1 : -1;
        stand(*kickPlayer, XVector2(35.34_x, 1.2_x) * end);
        kickPlayer->forward = match.ball->position - kickPlayer->position;
    }
    placeSide(others);
    gk = others.GetFormationPlayer(FormationPoint::Zero);
    others.SetControllPlayer(gk);
    match.comGround->onMsgDeploy();
}

void CMatchState_PenaltyKick::placeSide(CMatchTeam& team) {
    const bool kicks = team.camp == kickCamp, isShootOut = match.halfState == HalfType::PenaltyGoalBattle;
    const XVector2 back = isShootOut ? otherTeam().GetForwardDir() * 15 : XVector2::zero;
    for (CPlayer* player : team.playerList) {
        const FormationPoint point = player->formationCurrent.formationPoint;
        const XVector2 where = kicks ? team.GetAttackPosition(point) : team.GetDefencePosition(point);
        place(*player, player->IsGk() ? where : where + back);
    }
}

void CMatchState_PenaltyKick::OnLeave() {
    match.SetUpdateFlag(Flag::OperateMode, true);
    match.SetUpdateFlag(Flag::Authority, false);
    gk = nullptr;
    CSetPiece::OnLeave();
}

void CMatchState_PenaltyKick::waitFor(SubState next) {
    mSubState = next;
    mWaitTime = 3;
}

XVector3 CMatchState_PenaltyKick::getShootTargetPoint(XVector2 inputPointNormal) const {
    return penaltyTarget(*kickPlayer->oppTeam->OwnDoor, inputPointNormal, match.ball->radius);
}
