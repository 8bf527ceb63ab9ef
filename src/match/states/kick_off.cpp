#include "match/states/kick_off.h"

#include "config/settings/constants.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/narrator.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"

using enum XGoalHeadTypeEnum;
using SubState = MatchState_MidfielderKickoff::SubState;

void MatchState_MidfielderKickoff::OnEnter() {
    GameMatch& match = *mOwner;
    match.setAttackers(kickCamp);
    match.TeamA->InitControllMode();
    match.TeamB->InitControllMode();
    // A user may press at the first sight of it: later his buttons would no longer be those that he has pressed.
    if (kickTeam().controllerType == ControllerType::Manual) kickTeam().pControllMode.setProperty(ControllMode::Kickoff);
    startTime = 0;
    restBall(XVector3::up * ConstConfig::Singleton().BallRadius);
    deploy();
    match.comGround->onMsgDeploy();
    match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, false);
    match.audience->UICrossFade01(true);
    const bool showsScore = match.matchTimePassed > 0 && !match.IsMatch(MatchTypeEnum::Practice_11v11);
    state = showsScore ? SubState::waitOpenScore : SubState::waitDeploy;
    match.audience->resetCamera();
}

void MatchState_MidfielderKickoff::deploy() {
    GameMatch& match = *mOwner;
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        const auto type = team->camp == kickCamp ? MatchTeam::FormationType::Attack : MatchTeam::FormationType::Defense;
        for (Player* player : team->playerList) {
            place(*player, team->GetKickoffPosition(int(player->formationOrigionRuning.formationPoint), type));
            player->executionCom.inputGoalType = Top_WaitKickOff;
        }
        team->pGoalKeeperTimeCountDown.setProperty(-1);
        team->readyReceiver = nullptr;
    }
    ResetRefereeAndLinesMan();

    Player* const taker = kickTeam().GetNearest(match.ball->position);
    kickTeam().SetControllPlayer(taker);
    match.authorityController = taker;
    taker->setParameter(Player::pFrequency, 1);
    taker->UpdateMoveSpeed(0);
    taker->setTargetMoveSpeed(0);
    otherTeam().SetControllPlayer(otherTeam().GetNearest(match.ball->position));

    match.audience->changeCamera({});
    match.onMidDeploy();
    match.playSound2D(15);
    if (match.matchTimePassed == 0) match.narrator->Focus(NarratorEvent::EnterFirstHalf);
}

MatchBaseState::UpdateFlag MatchState_MidfielderKickoff::OnLogicUpdate(XNumber deltaTime) {
    GameMatch& match = *mOwner;
    const ConstConfig& config = ConstConfig::Singleton();
    const XNumber clock = match.matchTimePassed;
    if (clock != 0 && clock != GameMatch::standerWholeTime) match.TickMatchTime(deltaTime);
    startTime += deltaTime;
    switch (state) {
        case SubState::waitOpenScore:
            if (startTime < XNumber::half) break;
            if (!isAskedFor()) match.audience->openWindow("Fight_kickoff");
            state = SubState::waitDeploy;
            break;
        case SubState::waitDeploy:
            if (startTime >= config.middleFieldKickOffUIShowTime) match.audience->closeWindow("Fight_kickoff");
            if (startTime >= config.middleFieldKickOffManualDelayTime || (startTime >= XNumber::half && isAskedFor())) letPlay();
            break;
        case SubState::waitKickoff:
            if (kickTeam().GetPlayer(Top_KickOff)) {
                startTime = 0;
                state = SubState::kickoff;
                match.kickOffed = false;
            } else if (startTime >= config.middleFieldKickOffWaitTime) {
                kickByItself();
            }
            break;
        case SubState::kickoff:
            if (match.kickOffed) match.changeRunning();
            break;
    }
    return UpdateFlag::Continue;
}

/// The user who kicks off need not see the score.
bool MatchState_MidfielderKickoff::isAskedFor() const {
    return mOwner->comManual->poolOf(kickCamp).hashCommand(CmdType::KickOff);
}

void MatchState_MidfielderKickoff::letPlay() {
    offerWin();
    startTime = 0;
    state = SubState::waitKickoff;
    mOwner->SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
    mOwner->audience->closeWindow("Fight_kickoff");
    mOwner->audience->UICrossFade01(false);
}

/// Who practises against the computer and leads by far may end the match here.
void MatchState_MidfielderKickoff::offerWin() {
    GameMatch& match = *mOwner;
    if (!match.IsMatch(MatchTypeEnum::Practice_Local) || match.judgeWin_Never) return;
    const int own = match.GetPlayTeam()->score, others = match.GetOpponentTeam()->score;
    if (own - others < match.room->getDefaultValueInt(157)) return;
    match.room->offerEarlyWin(own, others, [&match](bool accepts, bool neverAgain) {
        const RunningMatch running(match);
        if (accepts) match.TerminateAndLeave();
        else match.judgeWin_Never = neverAgain;
    });
}

/// The user has let his time pass.
void MatchState_MidfielderKickoff::kickByItself() {
    Player* const taker = kickTeam().GetNearest(mOwner->ball->position);
    Player* const receiver = kickTeam().GetMiddleFieldKickOffPlayer(*taker);
    if (!receiver) return;
    Execution& execution = taker->executionCom;
    execution.passTarget = receiver;
    execution.passPosition = receiver->position2D();
    execution.inputGoalType = Top_KickOff;
    execution.passNeedNow = true;
}
