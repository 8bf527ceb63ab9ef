#include "match/states/walk_on.h"

#include "config/settings/constants.h"
#include "config/settings/presentation.h"
#include "config/settings/switches.h"
#include "config/tables/camera.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/goals/goal_manager.h"
#include "match/narrator.h"
#include "match/team/match_team.h"
#include "modules/cameras.h"

using enum XGoalHeadTypeEnum;
using Layout = MatchTeam::FormationType;
using Flag = GameMatch::UpdateFlag;

static Layout layoutOf(const MatchTeam& team) { return team.isAttacking ? Layout::Attack : Layout::Defense; }

/// He walks off in this very frame.
static void start(Player& player, XGoalHeadTypeEnum goal) {
    player.SetGoalByAI(goal);
    player.pXGoalManager->onLogicUpdate(goal);
}

void MatchState_Entry::OnEnter() {
    GameMatch& match = *mOwner;
    SetCameraIndex(0);
    SetUIIndex(0);
    st = SubState::first;
    match.setAttackers(kickCamp);
    match.SetUpdateFlag(Flag::ManualOperate, false);
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        for (Player* player : team->playerList) {
            player->Reset();
            player->TransportTo(team->openStartPosition);
            player->setForward(XVector3::forward);
        }
        team->SetControllPlayer(team->playerList.front());
    }
    match.ball->reset(XVector3::forward * 999);        // there is none yet
    match.audience->showWindow("FightHeadBarWindow", false);
    match.audience->showWindow("FightWindow", false);
    match.openFightSkip();
}

MatchBaseState::UpdateFlag MatchState_Entry::OnLogicUpdate(XNumber) {
    GameMatch& match = *mOwner;
    const StartShowConfig& show = StartShowConfig::Singleton();
    const XNumber now = match.realTimePassed;
    const bool bothSkip = match.wantsToSkip(TeamCamp::A) && match.wantsToSkip(TeamCamp::B);
    if (bothSkip || PerformanceTestConfig::Singleton().SkipEntry) {
        match.changeMidFielderKickoff(kickCamp, 100);
        return UpdateFlag::End;
    }
    updateCamera();
    if (st == SubState::first && now >= show.firstStepTime) {
        lineUp();
        return UpdateFlag::End;
    }
    if (st == SubState::second && now >= show.secondStepTime) {
        goToCircle();
        return UpdateFlag::Continue;
    }
    if (st == SubState::third && now >= show.thirdStepTime) {
        takePlaces();
        return UpdateFlag::Continue;
    }
    if (st == SubState::four) {
        if (now < show.fourStepTime) waitAtPlaces();
        else match.changeMidFielderKickoff(kickCamp, 100);
    }
    updateWindow();
    return UpdateFlag::Continue;
}

void MatchState_Entry::lineUp() {
    for (MatchTeam* team : {mOwner->TeamA.get(), mOwner->TeamB.get()})
        for (size_t i = 0; i < team->playerList.size(); ++i) {
            Player& player = *team->playerList[i];
            if (player.Goal() != Top_GotoGround && player.Goal() != Top_None && player.Goal() != Top_GotoLine) continue;
            player.Reset();
            player.TransportTo(team->openPositionList[i]);
            player.setForward(XVector3::back);
            player.motionEntity.pMoveTargetPoint = player.position();
            player.SetGoalByAI(Top_GotoLine);
        }
    mOwner->ball->reset(XVector3::up * ConstConfig::Singleton().BallRadius);
    st = SubState::second;
}

void MatchState_Entry::goToCircle() {
    const XVector2 circle = StartShowConfig::Singleton().gotoCirclePoint;
    for (Player* player : mOwner->playerList) {
        const XVector2 place = player->motionEntity.pMoveTargetPoint.xz();
        player->Reset();
        player->TransportTo(place);
        player->setForward(((player->team->isLeft() ? circle : -circle) - place).x0z());
        start(*player, Top_GotoCircle);
    }
    st = SubState::third;
}

void MatchState_Entry::takePlaces() {
    for (MatchTeam* team : {mOwner->TeamA.get(), mOwner->TeamB.get()})
        for (size_t i = 0; i < team->playerList.size(); ++i) {
            Player& player = *team->playerList[i];
            const XVector2 place = team->GetKickoffPosition(int(i), layoutOf(*team));
            player.Reset();
            player.TransportTo(place);
            player.setForward(-place.x0z());
            start(player, Top_WaitKickOff);
        }
    if (mOwner->refereeMan) faceBall(*mOwner->refereeMan);
    st = SubState::four;
}

void MatchState_Entry::waitAtPlaces() {
    for (Player* player : mOwner->playerList) {
        const int home = int(player->formationOrigionRuning.formationPoint);
        const XVector2 place = player->team->GetKickoffPosition(home, layoutOf(*player->team));
        if (XVector2::Distance(player->position2D(), place) <= XNumber::half) player->SetGoalByAI(Top_WaitKickOff);
    }
}

// ---- what is seen meanwhile. Times in the tables are in milliseconds ----

void MatchState_Entry::updateCamera() {
    if (!cameraConfig || cameraConfig->end_time > mOwner->realTimePassed * 1000) return;
    SetCameraIndex(++cameraIndex);
    if (cameraIndex == 1) mOwner->narrator->Focus(NarratorEvent::MatchEntrySecond);
}

bool MatchState_Entry::SetCameraIndex(int index) {
    const OpeningCameraConfigItem* const shot = CameraModule::Instance().GetEntryCamera(index);
    if (!shot) return false;
    const int movement = shot->anims.empty() ? -1 : XRandom::Range(0, int(shot->anims.size()));
    if (cameraConfig) mOwner->crossTransition({});
    mOwner->audience->useStadiumCamera(shot, movement);
    cameraConfig = shot;
    cameraIndex = index;
    return true;
}

void MatchState_Entry::updateWindow() {
    if (!uiConfig) return;
    const XNumber now = mOwner->realTimePassed * 1000;
    if (isOpen && now >= uiConfig->end_time) {
        SetUIIndex(uiIndex + 1);
    } else if (!isOpen && now >= uiConfig->start_time) {
        isOpen = true;
        if (uiIndex > 1) return;                       // only two have something to tell
        mOwner->audience->openWindow(uiConfig->res);
        mOwner->narrator->Focus(uiIndex == 0 ? NarratorEvent::MatchEntryFirst : NarratorEvent::MatchEntryThird);
    }
}

void MatchState_Entry::SetUIIndex(int index) {
    if (uiConfig) mOwner->audience->closeWindow(uiConfig->res);
    uiConfig = CameraModule::Instance().GetUI(index);
    uiIndex = index;
    isOpen = false;
}

void MatchState_Entry::OnLeave() {
    GameMatch& match = *mOwner;
    if (uiConfig) match.audience->closeWindow(uiConfig->res);
    uiConfig = nullptr;
    match.audience->showTopBar(true);
    match.audience->useStadiumCamera(nullptr, -1);
    match.audience->changeCamera({});
    match.audience->resetCamera();
    match.ball->reset(XVector3::up * ConstConfig::Singleton().BallRadius);
    match.SetUpdateFlag(Flag::ManualOperate, true);
    match.audience->showMinimap(true);
    match.audience->showWindow("FightHeadBarWindow", true);
    match.audience->showWindow("FightWindow", true);
    match.audience->closeWindow("FightSkip");
    match.audience->showTeamEmblems();
    match.audience->openChat(true);
}
