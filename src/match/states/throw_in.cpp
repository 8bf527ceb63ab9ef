#include "config/settings/set_pieces.h"
#include "football/sync_setting.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/rules/set_pieces.h"
#include "match/states/set_pieces.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"

using Layout = MatchTeam::FormationType;

void MatchState_ThrowIning::OnEnter() {
    state = SubState::delay;
    mOwner->ballOutPosition = mOwner->ball->LastOutPosition;
    mOwner->audience->changeCamera({});
}

MatchBaseState::UpdateFlag MatchState_ThrowIning::OnLogicUpdate(XNumber deltaTime) {
    GameMatch& match = *mOwner;
    match.TickMatchTime(deltaTime);
    if (state == SubState::delay) {
        state = SubState::waitKicking;
        match.kickOffed = false;
        deploy();
        return UpdateFlag::End;                        // nobody decides by where the others have just been
    }
    match.TeamA->UpdateThrowInData();
    match.TeamB->UpdateThrowInData();
    if (match.kickOffed) {
        match.authorityController = nullptr;
        match.comGround->onMsgDeploy();
        match.changeRunning();
    }
    return UpdateFlag::Continue;
}

void MatchState_ThrowIning::deploy() {
    GameMatch& match = *mOwner;
    match.Reset();
    match.setAttackers(kickCamp);
    match.TeamA->LogicUpdate(SyncSetting::interval);   // both sides take in what has happened
    match.TeamB->LogicUpdate(SyncSetting::interval);

    const XVector2 out = match.ballOutPosition.xz();
    match.ball->reset(throwerPlace(out, *match.groundData).x0z());
    otherTeam().UpdateThrowInRuntimePositions(out);
    Player* const thrower = kickTeam().GetPlayer(kickTeam().UpdateThrowInRuntimePositions(out));
    thrower->pInputInfo.clearAll();
    match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, false);
    placeSides(thrower);

    take(thrower);
    thrower->TransportTo(match.ball->position2D());
    thrower->setForward(out.y < 0 ? XVector3::forward : XVector3::back);
    kickTeam().pThrowInTimeCountDown.setProperty(ThrowInConfig::Singleton().timeoutSecond);
    thrower->executionCom.throwinType = ThrowInType::Hold;
    thrower->executionCom.inputGoalType = XGoalHeadTypeEnum::Top_ThrowIn;
    otherTeam().updateController_minDis2Ball();
    ResetRefereeAndLinesMan();

    match.comGround->onMsgDeploy();
    state = SubState::kicking;
    match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        team->throwInSupportData->Reset();
        team->UpdateThrowInData();
    }
}

void MatchState_ThrowIning::placeSides(const Player* thrower) {
    for (MatchTeam* team : {mOwner->TeamA.get(), mOwner->TeamB.get()}) {
        const Layout type = team->camp == kickCamp ? Layout::Attack : Layout::Defense;
        for (Player* player : team->playerList) {
            player->ResetMatchState();
            if (player == thrower) continue;
            player->TransportTo(team->GetThrowInFormationPosition(player->formationOrigionRuning.formationPoint, type));
            faceBall(*player);
        }
    }
}
