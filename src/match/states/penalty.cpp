#include "match/states/penalty.h"

#include "config/settings/set_pieces.h"
#include "config/settings/shooting.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/shots.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/narrator.h"
#include "match/pitch/ground_component.h"
#include "match/rules/set_pieces.h"
#include "match/team/match_team.h"

using Flag = GameMatch::UpdateFlag;

bool MatchState_PenaltyKick::isShootOut() const { return mOwner->halfState == HalfType::PenaltyGoalBattle; }

void MatchState_PenaltyKick::OnEnter() {
    GameMatch& match = *mOwner;
    mSubState = SubState::Wait2UpdatePoss;
    match.SetUpdateFlag(Flag::ManualOperate, true);
    match.SetUpdateFlag(Flag::Authority, true);
    match.setAttackers(kickCamp);
    needAutoKick = false;
    match.audience->showMinimap(false);
    match.ball->ResetAverageVector();
    if (isShootOut()) return;                          // then it goes by the list
    kickPlayer = chooseTaker();
    // The user who trains his goalkeeper keeps the taker whom he has chosen for his own penalties.
    if (kickCamp == TeamCamp::A) match.SetPracticeKickerIdOnly(kickPlayer->ID);
}

Player* MatchState_PenaltyKick::chooseTaker() const {
    const MatchTeam& team = kickTeam();
    if (Player* const wished = team.GetPlayer(mOwner->practiceKickerId())) return wished;
    const FormationPoint point{team.GetDefaultKickPlayerPoint(FoulGoalType::penaltyKickLocationIndex)};
    Player* const taker = team.GetFormationPlayer(FormationState::FormationOrigion, point);
    return taker ? taker : GetPropertyMaxPlayer(team, PropertyType::penalty, true);
}

void MatchState_PenaltyKick::deploy() {
    GameMatch& match = *mOwner;
    MatchTeam &kicks = kickTeam(), &others = otherTeam();
    mSubState = SubState::Idle;
    match.ball->reset(others.penaltyPosition.x0z());
    match.TeamA->LogicUpdate(0);
    match.TeamB->LogicUpdate(0);
    if (isShootOut()) {
        const int turn = kicks.penaltyBattleCount % int(kicks.penaltyList.size());
        kickPlayer = kicks.penaltyList[size_t(std::max(0, turn - 1))];
    }
    match.narrator->Focus(isShootOut() ? NarratorEvent::PGB_ChangePlayer : NarratorEvent::PG_Deploy, kickPlayer);
    kicks.InitRuntimePeneltyKickAttackPositionList(*kickPlayer);
    placeSide(kicks);
    take(kickPlayer);
    placeTaker();
    placeSide(others);
    gk = others.GetGoalkeeper();
    others.SetControllPlayer(gk);
    gk->executionCom.penaltyGKNeedCatch = false;
    ResetRefereeAndLinesMan();
    match.audience->changeCamera({.state = CameraStateEnum::Penalty});
    match.comGround->onMsgDeploy();
    showControls();

    const XVector3 ball = match.ball->position, goal = others.OwnDoor->getCenter().x0z();
    mShootBestForce = std::min(XVector3::DistanceXZ(goal, ball) / ShootConfig::Singleton().shootEnergyParamA, 1_x);
    aim(ball, goal);
    match.pAimArrowOnGround.bestEnergy = mShootBestForce;
    lookAlongAim();
    match.pAimArrowOnGround.resetAimRotationY(30);
    match.pAimArrowOnGround.upAngle = GetMinEnergy(*kickPlayer, ball.xz()) * 0.3_x;
}

void MatchState_PenaltyKick::placeSide(MatchTeam& team) {
    const bool kicks = team.camp == kickCamp;
    const XVector2 back = isShootOut() ? otherTeam().GetForwardDir() * 15 : XVector2::zero;
    for (Player* player : team.playerList) {
        const FormationPoint point = player->formationCurrent.formationPoint;
        const XVector2 where = kicks ? team.GetAttackPosition(point) : team.GetDefencePosition(point);
        place(*player, player->IsGk() ? where : where + back);
    }
}

void MatchState_PenaltyKick::placeTaker() {
    const XNumber end = mOwner->ball->position.x > 0 ? 1 : -1, side = kickPlayer->usedFoot == FeetStatus::Left ? -1 : 1;
    kickPlayer->TransportTo({end * 30.34_x, end * side * 1.2_x});
    faceBall(*kickPlayer);
}

MatchBaseState::UpdateFlag MatchState_PenaltyKick::OnLogicUpdate(XNumber deltaTime) {
    GameMatch& match = *mOwner;
    match.TickMatchTime(deltaTime);
    const auto isOver = [&] { return (mWaitTime -= deltaTime) <= 0; };
    switch (mSubState) {
        case SubState::Wait2UpdatePoss: deploy(); break;
        case SubState::Idle: prepare(); break;
        case SubState::Wait2Kick: waitForKick(); break;
        case SubState::Wait2Catch: {
            const BallKickType kick = match.ball->LastKickType();
            const bool isInPlay = kick == BallKickType::PenaltyKick || kick == BallKickType::CatchingBallSuccess;
            if (!isOver() && isInPlay) break;
            mSubState = SubState::Wait2Runing;
            mWaitTime = isShootOut() ? 1 : 0;
            break;
        }
        case SubState::Wait2GoalKick:
            if (!isOver()) break;
            match.changeState(MatchStateEnum::eGoalKick, otherTeam().camp);
            match.narrator->Focus(NarratorEvent::GoalKick);
            break;
        case SubState::Wait2Cheers:
            if (isOver()) match.changeState(MatchStateEnum::Cheers, otherTeam().camp);
            break;
        case SubState::Wait2Runing:
            if (!isOver()) break;
            mSubState = SubState::None;
            match.changeRunning();
            break;
        case SubState::Wait2Deploy: case SubState::None: break;
    }
    return UpdateFlag::Continue;
}

/// Half a second for everybody to see who takes it. His user may already aim, and charge the shot.
void MatchState_PenaltyKick::prepare() {
    if (lastTime < XNumber::half) return;
    mSubState = SubState::Wait2Kick;
    kickTeam().pPenaltyKickTimeCountDown.setProperty(PenaltyKickConfig::Singleton().timeoutSecond);
}

void MatchState_PenaltyKick::waitForKick() {
    XProperty<XNumber>& countdown = kickTeam().pPenaltyKickTimeCountDown;
    if (mOwner->ball->CheckKickType(BallKickType::PenaltyKick)) {
        mOwner->pAimArrowOnGround.onDisable();
        mSubState = SubState::Wait2Catch;
        mWaitTime = 2;
        gk->executionCom.penaltyGKNeedCatch = true;
        countdown.setProperty(0);
        return;
    }
    updateAim(false);
    Execution& execution = kickPlayer->executionCom;
    execution.penaltyKickTargetPoint = getShootTargetPoint(execution.penaltyInputPoint);
    needAutoKick = countdown.getProperty() <= 0 && mOwner->kind.hurriesPenalties;
}

void MatchState_PenaltyKick::waitFor(SubState next) {
    mSubState = next;
    mWaitTime = 3;
    gk->executionCom.penaltyGKNeedCatch = false;
}

void MatchState_PenaltyKick::OnLeave() {
    mOwner->pAimArrowOnGround.onDisable();
    mOwner->audience->showMinimap(mOwner->GetMapActiveState());
    mOwner->SetUpdateFlag(Flag::OperateMode, true);
    mOwner->SetUpdateFlag(Flag::Authority, false);
    kickTeam().resetCamera();
    if (gk) gk->executionCom.penaltyGKNeedCatch = false;
}

// ---- the taker's user ----

void MatchState_PenaltyKick::ChangeKickPlayer(int playerId) {
    if (isShootOut()) return;                          // it goes by the list
    changeTaker([=, this] {
        Player* const other = kickTeam().GetPlayer(playerId);
        if (!other) return;
        kickTeam().InitRuntimePeneltyKickAttackPositionList(*other);
        placeSide(kickTeam());
        take(other);
        placeTaker();
    });
}

bool MatchState_PenaltyKick::isTaken() const {
    return (mSubState != SubState::Idle && mSubState != SubState::Wait2Kick) ||
           mOwner->ball->CheckKickType(BallKickType::PenaltyKick);
}

XVector3 MatchState_PenaltyKick::getShootTargetPoint(XVector2 inputPointNormal) const {
    return penaltyTarget(*kickPlayer->oppTeam->OwnDoor, inputPointNormal, mOwner->ball->radius);
}

XVector3 MatchState_PenaltyKick::fixArrowDirection(XVector3 direction) {
    if (!kickPlayer) return direction;
    // While he holds the button the stick still aims.
    const PlayerInput& input = kickPlayer->pInputInfo;
    if (input.pEnergy() > 0 && !input.isPressing()) return mOwner->pAimArrowOnGround.aimDirection;
    if (direction == XVector3::zero) return direction;
    constexpr XNumber corner = 17.5_x;                 // degrees: just inside the post
    const XVector3 toGoal = kickPlayer->oppTeam->OwnDoor->getLineCenterPosition() - mOwner->ball->position;
    return limitAim(toGoal.normalized(), direction, corner);
}
