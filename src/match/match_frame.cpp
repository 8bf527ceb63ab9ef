// One logic frame: all that happens in one interval of play.
//
// The order is part of the rules. Later steps read what earlier ones wrote, side A comes before side B, and in a pass
// over the footballers the later ones see what the earlier ones have done. So no two passes may be joined.
// docs/logic_frame.md tells what each part is for.
#include "config/settings/running.h"
#include "config/tables/free_move.h"
#include "match/ball/body_contacts.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/checks/sync_checker.h"
#include "match/dance.h"
#include "match/data_collector.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/input/manual_control.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/match_steps.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/match_wall.h"
#include "match/player/collisions.h"
#include "match/player/motion_state.h"
#include "match/replay/coach_recorder.h"
#include "match/replay/snapshots.h"
#include "match/replay/transitions.h"
#include "match/shove.h"
#include "match/team/difficulty.h"
#include "match/team/match_team.h"
#include "match/team/steering.h"
#include "math/geometry2d.h"

namespace {

void measureMotion(Player& player) {
    player.KinematicsLogicUpdate();
    player.forceSetHeadArrowYellow = false;
}

void stepMotion(Player& player, XNumber deltaTime) {
    player.stateMachine->onLogicUpdate(deltaTime);
    Motion& motion = player.motionEntity;
    motion.angleForwardSpeed = Math2D::Angle_Dir2Dir(motion.lastForword2D, player.Forward2D);
}

/// The ball's smoothed way begins anew with a real kick, and with open play.
void updateBallsCalm(GameMatch& match) {
    Football& ball = *match.ball;
    const bool isKicked = ball.isKickedThisTime() && ball.LastKickType() != BallKickType::Dribble;
    const bool begins =
        match.GameStateType() == MatchStateEnum::eRunning && match.CurrentState()->lastTime == SyncSetting::interval;
    if (isKicked || begins) ball.ResetAverageVector();
    else ball.UpdateAverageVector();
    ball.UpdateActivation();
}

/// Who stands on the ball's way.
void updateArrivals(GameMatch& match) {
    for (Player* player : match.playerList) {
        const FreeMovesDataConfigItem* const run = player->motionEntity.moveTypeConfig;
        player->motionEntity.isArriveLine =
            isArriveStopLine(*player, run ? run->disIdle : 0, FreeMoveConfig::Singleton().FreeMoveIdleDis_far);
    }
}

void updateTeams(GameMatch& match, XNumber deltaTime) {
    match.TeamA->LogicUpdate(deltaTime);
    match.TeamB->LogicUpdate(deltaTime);
    match.godGetBall->Update(*match.TeamA, *match.TeamB);
    GodAttackStatePre::update(*match.TeamA, *match.TeamB);
    match.TeamA->readyReceiver = match.TeamB->readyReceiver = nullptr;
    UpdateAI_ControllerMode(match);
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) UpdateMainMarkedPlayer(*team);
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) updatePassTargetBeforeGet(*team);
}

/// Within the formations. Both sides change pairs before either steps in for the man on the ball.
void updatePlaces(GameMatch& match) {
    if (!match.kind.changesPlaces) return;
    match.TeamA->UpdateFormationCommonChange();
    match.TeamB->UpdateFormationCommonChange();
    match.TeamA->UpdateFormationAttackChange();
    match.TeamB->UpdateFormationAttackChange();
}

void decide(GameMatch& match, Player& player) {
    player.LogicUpdate();
    CollisionInfo& contact = player.motionEntity.collisionInfo;
    if (match.CheckUpdateFlag(GameMatch::UpdateFlag::UpdateFoulSliding) && std::exchange(contact.fouled, false))
        match.setFoulSliding(contact, player);
}

void updateRecordVelocity(GameMatch& match) {
    for (Player* player : match.playerList) player->motionEntity.updateRecordVelocity();
    for (Player* official : {match.leftLinesman, match.rightLinesman, match.refereeMan})
        if (official) official->motionEntity.updateRecordVelocity();
}

void endNews(GameMatch& match) {
    match.IsAttackStateChange = match.IsMatchStateChange = false;
    for (Player* player : match.playerList) player->motionEntity.isLockTargetPoint = false;
}

void onVerifyUpdate(const GameMatch& match) {
    const int every = match.VerifyIntervalFrame;
    if (match.HookVerifyHash && match.FrameIndex % every == 0)
        match.HookVerifyHash(match.FrameIndex / every, match.calVerifyHash());
}

}  // namespace

void GameMatch::LogicUpdate(XNumber deltaTime, const FrameInfo& frame) {
    const RunningMatch running(*this);
    frameInfo = frame;
    ++FrameIndex;
    realTimePassed += deltaTime;
    LogicHook(FrameIndex);
    if (syncChecker) syncChecker->nextFrame(*this);

    // What has become of the last frame's decisions.
    ball->UpdateBounceGuard();
    ball->LogicUpdate(deltaTime);
    for (Player* player : playerList) measureMotion(*player);
    for (Player* player : playerList) stepMotion(*player, deltaTime);
    if (mStateMachine->LogicUpdate(deltaTime) == MatchStateMachine::UpdateFlag::End) return;

    // Who has the ball, and what both sides make of it.
    updateAuthority();
    if (CheckUpdateFlag(UpdateFlag::TeamAttackState)) UpdateTeamAttackState(*this);
    CalcReadyTargetPlayerList(*TeamA, *TeamB);
    updateBallsCalm(*this);
    DecisionPKResult(*this);
    updateArrivals(*this);
    updateBaseMatchState();
    const bool operateA = TeamA->isAttackOperateMode, operateB = TeamB->isAttackOperateMode;
    updateTeams(*this, deltaTime);
    if (IsMatchNewbie()) tutorial(*this).updateObstacles(deltaTime);
    comShove->onLogicUpdate();
    comDance->onLogicUpdate();
    updateCapsuleCollision(*this);
    updateAvoid_jump(*this);
    updateAvoid_normal(*this);
    updateAvoid_push(*this);
    updateBlockOut(*this);
    updatePlaces(*this);

    // What everybody does.
    updateSteered(*this);
    UpdateHelpAI(*this, operateA, operateB);
    hook_onLogicUpdatePrePlayer(deltaTime);
    for (Player* player : playerList) decide(*this, *player);
    for (Player* player : playerList) player->onLateLogicUpdate();
    if (CheckUpdateFlag(UpdateFlag::UpdateOffside)) updateOffSide();
    if (CheckUpdateFlag(UpdateFlag::UpdateFoulSliding)) updateFoulSliding();
    onLogicUpdate(deltaTime, frame);

    // Where that leads, one interval ahead. It comes last: nobody may decide by places that others have not reached.
    ball->onPredictUpdate(deltaTime);
    for (Player* player : playerList) player->onPredictUpdate1();
    for (Player* player : playerList) player->onPredictUpdate2();
    blendPosOffset(*this);
    for (Player* player : playerList) player->onPredictUpdate3();
    updatePhysicShove(*this);
    handleCapsules(*this);
    updateRecordVelocity(*this);
    mMatchWall->onLogicUpdate();
    if (GameStateType() != MatchStateEnum::eEntry) comGround->onLogicUpdate(deltaTime);
    AutoDifficultyModule::Instance().AutoDifficulty(*this);
    UpdateConditionCheckGotoStealWatingTime(*this);

    for (const Owned<IDataCollector>& collector : dataCollectors) collector->Collect(*this);
    endNews(*this);
    onUpdateTransition(SyncSetting::interval);
    if (needTakeSnap()) snapManager->setSnap([this](MatchSnapData& snap) { TakeSnapShootData(snap); });
    updateMoment();
    if (coachRecorder) coachRecorder->OnUpdate();
    UpdateMusicAI(*this);
    onVerifyUpdate(*this);
}

int GameMatch::calVerifyHash() const {
    return int(uint32_t(ball->position.x.raw) + uint32_t(ball->position.y.raw) + uint32_t(ball->position.z.raw));
}
