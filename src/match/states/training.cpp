#include "match/states/training.h"

#include "config/settings/constants.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/team/match_team.h"

using enum XGoalHeadTypeEnum;

void MatchState_Newbie::OnEnter() {
    mOwner->audience->changeCamera({});
    mOwner->audience->UICrossFade01(false);
    mOwner->audience->showMinimap(false);
}

// How one side defends: with nobody but the goalkeeper, or with the user himself.
static constexpr int nobody = 0, user = 3;
// What somebody does in a practice, by `Player::aiLogicId`.
static constexpr int usual = 0, waiting = 10000, defending = 10001;

void MatchState_SigleTrainning::OnEnter() {
    GameMatch& match = *mOwner;
    MatchTeam &own = *match.GetPlayTeam(), &others = *match.GetOpponentTeam();
    const bool userDefends = match.GetSigleDefenceType() == user;
    kickCamp = (userDefends ? others : own).camp;
    match.setAttackers(kickCamp);
    match.TeamA->InitControllMode();
    match.TeamB->InitControllMode();
    restBall({userDefends != own.isLeft() ? 8 : -8, ConstConfig::Singleton().BallRadius, 0});
    placeUsersSide(own);
    placeOthers(others);
    match.audience->changeCamera({});
    match.onMidDeploy();
    match.comGround->onMsgDeploy();
    match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, false);
    match.audience->UICrossFade01(true);
    match.audience->resetCamera();
    state = SubState::waitDeploy;
}

void MatchState_SigleTrainning::takePart(Player& player, XVector2 where, int logic, XGoalHeadTypeEnum goal) {
    place(player, where);
    player.resting = false;
    player.aiLogicId = logic;
    player.executionCom.inputGoalType = goal;
    player.team->SetControllPlayer(&player);
}

void MatchState_SigleTrainning::rest(Player& player, XVector2 where) {
    place(player, where);
    player.resting = true;
    player.aiLogicId = waiting;
    player.executionCom.inputGoalType = Top_Practice_Dead;
}

/// Two metres from the ball, to the side of his foot.
void MatchState_SigleTrainning::giveBall(Player& player, XGoalHeadTypeEnum goal, int logic) {
    const XVector2 ball = mOwner->ball->position2D(), fromGoal = ball - player.oppTeam->OwnDoor->getCenter();
    const XNumber turn = player.usedFoot == FeetStatus::Left ? -45 : 45;
    takePart(player, ball + fromGoal.rotate(turn).normalized() * 2, logic, goal);
    mOwner->authorityController = &player;
}

void MatchState_SigleTrainning::placeUsersSide(MatchTeam& team) {
    Player* const chosen = team.GetPlayer(mOwner->practiceKickerId());
    Player* const kicker = chosen ? chosen : team.playerList.front();
    for (size_t i = 0; i < team.playerList.size(); ++i) {
        Player& player = *team.playerList[i];
        player.ResetPhysicalPower();
        if (&player != kicker) rest(player, {5 * int(i), -100});
        else if (team.camp == kickCamp) giveBall(player, Top_GetBall, usual);
        else takePart(player, {team.isLeft() ? -20 : 20, 1}, usual, Top_GetBall);
    }
}

void MatchState_SigleTrainning::placeOthers(MatchTeam& team) {
    bool isComplete = mOwner->GetSigleDefenceType() == nobody;
    for (size_t i = 0; i < team.playerList.size(); ++i) {
        Player& player = *team.playerList[i];
        if (player.IsGk()) {
            const int point = int(player.formationOrigionRuning.formationPoint);
            takePart(player, team.GetKickoffPosition(point, MatchTeam::FormationType::Defense), usual, Top_Guard);
        } else if (std::exchange(isComplete, true)) {
            rest(player, {5 * int(i), -105});
        } else if (team.camp == kickCamp) {
            giveBall(player, Top_WaitKickOff, defending);
        } else {
            takePart(player, {team.isLeft() ? -30 : 30, 1}, defending, Top_WaitKickOff);
        }
    }
}

MatchBaseState::UpdateFlag MatchState_SigleTrainning::OnLogicUpdate(XNumber deltaTime) {
    GameMatch& match = *mOwner;
    const XNumber clock = match.matchTimePassed;
    if (clock != 0 && clock != GameMatch::standerWholeTime) match.TickMatchTime(deltaTime);
    if (state == SubState::waitDeploy) {
        state = SubState::deployed;
        match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
        match.audience->UICrossFade01(false);
    } else if (state == SubState::deployed) {
        state = SubState::done;
        match.changeRunning();
    }
    return UpdateFlag::Continue;
}
