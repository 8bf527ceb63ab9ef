// How the match changes its state, and what every change brings with it.
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/replay/transitions.h"
#include "match/shove.h"
#include "match/states/dead_pause.h"
#include "match/states/match_state.h"
#include "match/team/match_team.h"
#include "modules/match_data.h"

void GameMatch::changeState(MatchStateEnum state, TeamCamp kickCamp, bool quickExitDead) {
    changeAfterPause(state, kickCamp, quickExitDead, [=, this] { mStateMachine->changeState(state, kickCamp, 0); });
}

void GameMatch::changeAfterPause(MatchStateEnum state, TeamCamp kickCamp, bool quickExitDead,
                                 std::function<void()> change) {
    saveRebattleData(state, kickCamp);
    const MatchStateDeadConfigItem* row = MatchDataModule::Instance().getDeadData(state);
    if (!row) return change();
    if (row->crossUI && !quickExitDead) audience->UICrossFade01(true);
    const DeadPause pause{.endTime = quickExitDead ? 0.1_x : row->lasts, .state = state, .callback = std::move(change),
                          .isLockCamera = row->isLockCamera, .delayCamera = row->cameraDelay, .newTime = row->newTime,
                          .newTimeProbability = quickExitDead ? 0 : row->newTimeProbability};
    mStateMachine->changeState(MatchStateEnum::Dead, kickCamp, int(state), pause);
}

void GameMatch::changeRunning() {
    rebattleSyncTime = realTimePassed;
    mStateMachine->changeState(MatchStateEnum::eRunning, TeamCamp::A, 0);
}

void GameMatch::changeMidFielderKickoff(TeamCamp camp, int mode) {
    rebattleSyncTime = realTimePassed;
    saveRebattleData(RebattleState::MidKick, camp);
    mStateMachine->changeState(MatchStateEnum::eMidfielderKickoff, camp, mode);
}

void GameMatch::onCatchingBall(TeamCamp camp) {
    const MatchStateEnum state = GameStateType();
    if (state != MatchStateEnum::PenaltyKick && state != MatchStateEnum::eRunning) return;
    if (!mTransitionAnim->isRunning()) onCaughtBall(camp);
}

// ---- taking up a match that was interrupted ----

void GameMatch::saveRebattleData(MatchStateEnum state, TeamCamp kickCamp) {
    rebattleSyncTime = realTimePassed;
    const TeamCamp other = kickCamp == TeamCamp::A ? TeamCamp::B : TeamCamp::A;
    switch (state) {
        using enum MatchStateEnum;
        case eMidfielderKickoff: case eHalfTimeBreak: case Cheers:
            return saveRebattleData(RebattleState::MidKick, kickCamp);
        case eThrowIning: return saveRebattleData(RebattleState::ThrowInKick, kickCamp);
        case eGoalKick: case eCatchingBall: return saveRebattleData(RebattleState::DoorKick, kickCamp);
        case eCornerKick: return saveRebattleData(RebattleState::CornerKick, kickCamp);
        case FreeKick_InDirect: case FreeKick_Direct: case FreeKick_Quick:
            return saveRebattleData(RebattleState::FreeKick, kickCamp);
        case MatchStateEnum::PenaltyKick: return saveRebattleData(RebattleState::PenaltyKick, kickCamp);
        case OffSide: case MatchStateEnum::FoulSliding: return saveRebattleData(RebattleState::FreeKick, other);
        default: return;
    }
}

void GameMatch::saveRebattleData(RebattleState state, TeamCamp kickCamp) {
    if (!rebattleInfo) {
        rebattleInfo.emplace();
        if (matchInfo->rebattleInfo.sended) return;    // just taken up: the server knows
    }
    rebattleInfo->sended = true;
    rebattleInfo->state = state;
    rebattleInfo->kickCamp = int(kickCamp);
    TeamA->saveRebattleData(rebattleInfo->teamA);
    TeamB->saveRebattleData(rebattleInfo->teamB);
    rebattleInfo->start_time = int(matchTimePassed / 60);
    const bool haveChangedEnds = TeamA->info && TeamA->position != TeamA->info->location;
    const int way = haveChangedEnds ? -1 : 1;
    rebattleInfo->ballPosX = way * int(ball->position.x);
    rebattleInfo->ballPosZ = way * int(ball->position.z);
    room->saveRebattle(*rebattleInfo);
}

// ---- entering and leaving ----

void GameMatch::CheckFormation() {
    if (!kind.changesPlaces) return;
    TeamA->CheckFormation();
    TeamB->CheckFormation();
}

void GameMatch::EnterState(MatchStateEnum state) {
    ball->UpdateActivation();
    comGround->onEnterMatchState(state);
    comShove->onEnterMatchState();
    stateConfig = MatchDataModule::Instance().getStateData(state);
    for (MatchTeam* team : {TeamA.get(), TeamB.get()}) {
        team->ClearFormationCurrent();
        team->needUpdateControllerAI = true;
        team->ResetAllPlayerAIChance();
    }
    for (Player* player : playerList) {
        Motion& motion = player->motionEntity;
        motion.RLC = ChangeMoveType::Hold;
        motion.isNearerOnX = motion.isNearerOnY = true;
        motion.attentionPosition_variation = motion.attentionGoal_variation = 0;
        motion.attentionPosition = motion.attentionGoal = 0;
    }
    IsMatchStateChange = true;
    OnEnterState(state);
    onMatchStateChange();
}

void GameMatch::LeaveState(MatchStateEnum state) {
    comGround->onLeaveMatchState(state);
    if (state == MatchStateEnum::eHalfTimeBreak) for (Player* player : playerList) player->updatePhysicalNext();
    OnLeaveState(state);
}
