#include "coach/states/set_pieces.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/team/calculators.h"
#include "coach/team/match_team.h"
#include "config/settings/set_pieces.h"
#include "football/sync_setting.h"
#include "match/pitch/ground_data.h"
#include "match/rules/set_pieces.h"
#include "match/team/statistics.h"

using Layout = CMatchTeam::FormationType;
using enum CXGoalHeadTypeEnum;

CMatchBaseState::UpdateFlag CSetPiece::OnLogicUpdate(XNumber deltaTime) {
    match.TickMatchTime(deltaTime);
    if (match.kickOffed) {
        onKicked();
        match.changeRunning();
    }
    return UpdateFlag::Continue;
}

// ---- kick-off ----

void CMatchBaseState::lineUpForKickOff() {
    for (CMatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        const Layout type = team->camp == kickCamp ? Layout::Attack : Layout::Defense;
        for (CPlayer* player : team->playerList) {
            place(*player, team->GetKickoffPosition(int(player->formationCurrent.formationPoint), type));
            player->forward = match.ball->position - player->position;
            player->ExpectHeadGoalType = Top_WaitKickOff;
        }
        team->pGoalKeeperTimeCountDown.setProperty(-1);
    }
    const XVector2 ball = match.ball->position2D();
    CPlayer* const taker = kickTeam().GetNearest(ball);
    take(taker);
    if (taker) {
        taker->SetTargetMoveSpeed(0);
        taker->SetMoveSpeed(0);
        taker->IsArrive = true;
    }
    otherTeam().SetControllPlayer(otherTeam().GetNearest(ball));
    match.audience.playSound2D(15);
    match.TriggerPlanEvent(CoachActionEventType::MidfieldKickOff, taker);
}

void CMatchState_MidfielderKickoff::OnEnter() {
    setAttackers();
    match.TeamA->InitControllMode();
    match.TeamB->InitControllMode();
    startTime = 0;
    restBall(XVector2::zero);
    match.ball->kickPoint = match.ball->position2D();
    lineUpForKickOff();
    match.comGround->onMsgDeploy();
    match.kickOffed = false;
    state = match.matchTimePassed > 0 ? SubState::waitOpenScore : SubState::waitDeploy;
    match.midfieldKickOffFromHalfBreak = false;
}

CMatchBaseState::UpdateFlag CMatchState_MidfielderKickoff::OnLogicUpdate(XNumber deltaTime) {
    if (match.matchTimePassed <= CGameMatch::standerWholeTime) match.TickMatchTime(deltaTime);
    startTime += deltaTime;
    switch (state) {
        case SubState::waitOpenScore:
            if (startTime >= XNumber::half) state = SubState::waitDeploy;
            break;
        case SubState::waitDeploy:
            if (startTime < CGoalConfig::Singleton().kickball_wait_time) break;
            startTime = 0;
            state = SubState::waitKickoff;
            break;
        case SubState::waitKickoff: {
            const auto kicks = [](const CPlayer* player) { return player->CurrentHeadGoalType == Top_KickOff; };
            if (std::ranges::none_of(kickTeam().playerList, kicks)) break;
            startTime = 0;
            state = SubState::kickoff;
            [[fallthrough]];
        }
        case SubState::kickoff:
            if (match.kickOffed) match.changeRunning();
            break;
    }
    return UpdateFlag::Continue;
}

// ---- throw-in ----

void CMatchState_ThrowIning::OnEnter() {
    match.ballOutPosition = match.ball->LastOutPosition;
    match.kickOffed = false;
    match.Reset();
    setAttackers();
    match.TeamA->LogicUpdate(SyncSetting::interval);   // both sides take in what has happened
    match.TeamB->LogicUpdate(SyncSetting::interval);
    deploy();
    for (CMatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) team->throwInSupportData->Reset();
    match.TeamA->UpdateThrowInData();
    match.TeamB->UpdateThrowInData();
    match.TriggerPlanEvent(CoachActionEventType::ThrowInDeploy, match.authorityController);
}

void CMatchState_ThrowIning::deploy() {
    const XVector2 out = match.ballOutPosition.xz(), where = throwerPlace(out, *match.groundData);
    constexpr XNumber inHisHands = 3.996_x;
    match.ball->reset({where.x, inHisHands, where.y});
    otherTeam().UpdateThrowInRuntimePositions(out);
    kickPlayer = kickTeam().GetFormationPlayer(kickTeam().UpdateThrowInRuntimePositions(out));
    take(kickPlayer);
    if (kickPlayer) stand(*kickPlayer, where);
    for (CMatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        const Layout type = team->camp == kickCamp ? Layout::Attack : Layout::Defense;
        for (CPlayer* player : team->playerList)
            if (player != kickPlayer)
                stand(*player, team->GetThrowInFormationPosition(player->formationCurrent.formationPoint, type));
    }
    kickTeam().pThrowInTimeCountDown.setProperty(ThrowInConfig::Singleton().timeoutSecond);
}

CMatchBaseState::UpdateFlag CMatchState_ThrowIning::OnLogicUpdate(XNumber deltaTime) {
    match.TeamA->UpdateThrowInData();
    match.TeamB->UpdateThrowInData();
    return CSetPiece::OnLogicUpdate(deltaTime);
}

void CMatchState_ThrowIning::onKicked() {
    match.authorityController = nullptr;
    match.comGround->onMsgDeploy();
}

// ---- goal kick ----

void CMatchState_GoalKick::OnEnter() {
    setAttackers();
    CMatchTeam& team = kickTeam();
    kickPlayer = team.GetFormationPlayer(FormationPoint::Zero);
    take(kickPlayer);
    match.comGround->onMsgDeploy();
    const XVector2 spot = match.comGround->goalKickBallPosition;
    restBall(spotFor(spot, team.isLeft(), match.ball->LastOutPosition.z > 0));
    placeSide(team);
    placeSide(otherTeam());
    team.pGoalKickTimeCountDown.setProperty(GoalKickConfig::Singleton().timeoutSecond);
    match.TriggerPlanEvent(CoachActionEventType::GoalKick, kickPlayer);
    match.kickOffed = false;
}

void CMatchState_GoalKick::placeSide(CMatchTeam& team) {
    const bool kicks = team.camp == kickCamp;
    const XNumber side = match.ball->LastOutPosition.z > 0 ? 1 : -1;
    for (CPlayer* player : team.playerList) {
        const FormationPoint point = player->formationCurrent.formationPoint;
        XVector2 where = team.GetGoalKickFormationPosition(point, kicks ? Layout::Attack : Layout::Defense);
        if (kicks && point == FormationPoint::Zero) where.y = side * XIntMath::Abs(where.y);
        place(*player, where);
    }
}

// ---- corner ----

CPlayer* CMatchState_CornerKick::chooseTaker() const {
    const CMatchTeam& team = kickTeam();
    const bool isLeftCorner = team.isLeft() != (match.ball->LastOutPosition.z < 0);
    const int point = team.GetDefaultKickPlayerPoint(isLeftCorner ? FoulGoalType::leftCornerKickLocationIndex
                                                                  : FoulGoalType::rightCornerKickLocationIndex);
    CPlayer* const taker = team.GetFormationPlayer(FormationPoint(point));
    return taker ? taker : bestAt(team, PropertyType::passcross, false);
}

void CMatchState_CornerKick::OnEnter() {
    setAttackers();
    CMatchTeam& team = kickTeam();
    ++team.statiticsData->cornerKickCount;
    kickPlayer = chooseTaker();
    take(kickPlayer);
    const XVector2 spot = spotFor(match.comGround->cornerKickBallPosition, team.isLeft(),
                                  match.ball->LastOutPosition.z <= 0);
    restBall(spot);
    if (kickPlayer) team.InitCornerKickAttackFormationPosition(kickPlayer->formationCurrent.formationPoint);
    placeSide(*match.TeamA);
    placeSide(*match.TeamB);
    if (kickPlayer) {                                  // he comes from outside the pitch
        const XVector2 outwards = spot.y < 0 ? XVector2::down : XVector2::up;
        stand(*kickPlayer, runUp(spot, outwards, FeetStatus(kickPlayer->info->config.expert_foot), 65, 3));
        kickPlayer->passTarget = nullptr;
    }
    team.pCornerKickTimeCountDown.setProperty(CornerKickConfig::Singleton().timeoutSecond);
    match.comGround->onMsgDeploy();
    match.kickOffed = false;
}

void CMatchState_CornerKick::placeSide(CMatchTeam& team) {
    const Layout type = team.camp == kickCamp ? Layout::Attack : Layout::Defense;
    for (CPlayer* player : team.playerList)
        place(*player, team.GetCornerKickFormationPosition(player->formationCurrent.formationPoint, type));
}

// ---- takers ----

CPlayer* bestAt(const CMatchTeam& team, PropertyType type, bool withKeeper) {
    CPlayer* best = nullptr;
    XNumber most;
    for (CPlayer* player : team.playerList) {
        const XNumber value = player->GetPropertyValueByType(type);
        if ((best && value <= most) || (player->IsGk() && !withKeeper)) continue;
        best = player;
        most = value;
    }
    return best;
}
