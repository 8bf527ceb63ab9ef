#include "coach/match/game_match.h"

#include "ai/tree_files.h"
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/match_ground.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/sync_checker.h"
#include "coach/team/match_team.h"
#include "config/settings/presentation.h"
#include "config/settings/switches.h"
#include "match/pitch/ground_data.h"
#include "match/pitch/grounds.h"
#include "match/requirements.h"
#include "match/team/statistics.h"

CoachAudience CoachAudience::nobody;

// ---- how it comes into being. Footballers and the script draw, so what is made when is part of the rules ----

CGameMatch::CGameMatch(CMatchInfo& setUp, CoachAudience& audience, const PlaygroundConfigData* pitch)
    : matchInfo(setUp), audience(audience), groundConfigData(pitch),
      groundData(&GroundDataModule::Instance().GetGroundAreaConfig()) {
    requireSides(setUp);
    const RunningCoachMatch running(*this);
    normalTimeScale = float(CCommonConfig::Singleton().coachBattleTimeScale);
    random.setSeed(uint64_t(setUp.pRandomSeed));
    mTransitionAnim = makeOwned<MatchTransitionAnim>(audience);
    mTransitionCrossFade = makeOwned<MatchTransitionCrossFade>(audience);
    mStateMachine = makeOwned<CMatchStateMachine>(*this);
    ball = makeOwned<CFootball>(*this);
    Loading();
    comGround = makeOwned<CMatchGround>(*this);
    Reset();
}

CGameMatch::~CGameMatch() {
    writeEventAxis();
    if (syncChecker) syncChecker->write();
}

void CGameMatch::Loading() {
    kickCamp = matchInfo.kickoffSide;
    TeamA = makeOwned<CMatchTeam>(*this, matchInfo.teamA.value());
    TeamB = makeOwned<CMatchTeam>(*this, matchInfo.teamB.value());
    TeamA->oppTeam = TeamB.get();
    TeamB->oppTeam = TeamA.get();
    for (const CMatchTeam* team : {TeamA.get(), TeamB.get()})
        for (int place = 0; CPlayer* player : team->playerList) {
            player->index = int(playerList.size());
            player->posIdx = place++;
            player->oppTeam = team->oppTeam;
            playerList.push_back(player);
        }
    TeamA->InitRuntimeData();
    TeamB->InitRuntimeData();

    std::vector<int> looks = PlayerModelConfig::Singleton().refereeModelIdList;
    refereeMan = makeOwned<CPlayer>(*this, PlayerType::RefereeMan, looks);
    leftLinesman = makeOwned<CPlayer>(*this, PlayerType::LinesMan, looks);
    rightLinesman = makeOwned<CPlayer>(*this, PlayerType::LinesMan, looks);

    othersTree = AICreator::createTree<CoachView>("Coach_MainTree_NoController");
    moveTypeTree = AICreator::createTree<CoachView>("Coach_PlayerMoveType");
    initPlan();
    if (!FuncSwitchConfig::Singleton().Toggle_CloseAudienceSound)
        musicTree = AICreator::createTree<CoachMatchView>("Coach_Music_Atmosphere");
}

void CGameMatch::Back2Init() {
    const RunningCoachMatch running(*this);
    setPlayMode(coach::PlayMode::Normal);
    random.setSeed(uint64_t(matchInfo.pRandomSeed));   // what was drawn until now depends on the script
    if (FuncSwitchConfig::Singleton().enableSyncChecker) syncChecker = makeOwned<CSyncChecker>();
    changeStateNow({MatchStateEnum::eEntry, matchInfo.kickoffSide});
}

void CGameMatch::Reset() {
    mOffsideDatas.clear();
    ball->reset({});
    TeamA->Reset();
    TeamB->Reset();
    triggerFoul = foulCard = false;
}

// ---- questions ----

CPlayer* CGameMatch::GetPlayer(int id) const {
    const auto found = std::ranges::find(playerList, id, &CPlayer::ID);
    return found == playerList.end() ? nullptr : *found;
}
CMatchTeam& CGameMatch::GetTeam(TeamPosition side) const { return TeamA->position == side ? *TeamA : *TeamB; }
CMatchTeam& CGameMatch::GetAttackTeam() const { return TeamA->isAttacking ? *TeamA : *TeamB; }
CMatchTeam& CGameMatch::GetDefenceTeam() const { return TeamA->isAttacking ? *TeamB : *TeamA; }
MatchStateEnum CGameMatch::GameStateType() const {
    return mStateMachine->currentState ? mStateMachine->currentState->myType : MatchStateEnum::eGuide;
}

void CGameMatch::SetUpdateFlag(UpdateFlag flag, bool active) {
    if (active) updateFlag |= uint32_t(flag);
    else updateFlag &= ~uint32_t(flag);
}

// ---- speed. Clips never run faster than they were played ----

void CGameMatch::setPlayMode(coach::PlayMode mode) {
    if (std::exchange(playMode, mode) != mode) SetTimeScale();
}

void CGameMatch::SetTimeScale() {
    const XNumber scale = XIntMath::Clamp(XNumber(normalTimeScale), 0, playMode == coach::PlayMode::Normal ? 20 : 1);
    runningTimeScale = float(scale);
}

// ---- its phases ----

void CGameMatch::changeState(const CStateChange& change, XNumber deadTime) { mStateMachine->changeAfterPause(change, deadTime); }
void CGameMatch::changeStateNow(const CStateChange& change) { mStateMachine->changeState(change); }

void CGameMatch::EnterState(MatchStateEnum state) {
    comGround->onEnterMatchState(state);
    onMatchStateChange();
}

void CGameMatch::LeaveState(MatchStateEnum state) {
    comGround->onLeaveMatchState(state);
    if (state == MatchStateEnum::eHalfTimeBreak) for (CPlayer* player : playerList) player->updatePhysicalNext();
}

void CGameMatch::TerminateAndLeave() {
    const RunningCoachMatch running(*this);
    if (halfState == HalfType::Over) return;
    stopHD();
    changeStateNow({MatchStateEnum::Leave});           // after a pause, a restart that is due would come in its place
}

void CGameMatch::GameOver() { audience.endBattle(); }

// ---- statistics ----

void CGameMatch::UpdateTeamPassData() {
    const auto update = [](CMatchTeam& team, int expected) {
        team.statiticsData->passCount = team.PassCount;
        team.updatePassSuccessRate(XNumber(expected) / 10000);
    };
    update(*TeamA, matchInfo.expectData.TeamAPassRate);
    update(*TeamB, matchInfo.expectData.TeamBPassRate);
}
