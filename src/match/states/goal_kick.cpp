#include "config/settings/constants.h"
#include "config/settings/set_pieces.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/ground_component.h"
#include "match/rules/set_pieces.h"
#include "match/states/set_pieces.h"
#include "match/team/match_team.h"

using Layout = MatchTeam::FormationType;
using enum XGoalHeadTypeEnum;

void MatchState_GoalKick::OnEnter() {
    mOwner->setAttackers(kickCamp);
    state = SubState::delay;
    mOwner->SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, false);
}

MatchBaseState::UpdateFlag MatchState_GoalKick::OnLogicUpdate(XNumber deltaTime) {
    mOwner->TickMatchTime(deltaTime);
    if (state == SubState::delay) {
        state = SubState::waitKicking;
        deploy();
        return UpdateFlag::Continue;
    }
    updateAim(kickPlayer->executionCom.inputGoalType == Top_GoalKick &&
              kickPlayer->motionEntity.goalKickType != GoalKickType::Idle);
    if (mOwner->kickOffed) mOwner->changeRunning();
    return UpdateFlag::Continue;
}

void MatchState_GoalKick::deploy() {
    GameMatch& match = *mOwner;
    MatchTeam& team = kickTeam();
    take(team.GetGoalkeeper());
    match.comGround->onMsgDeploy();
    const XVector2 spot =
        spotFor(match.comGround->goalKickBallPosition, team.isLeft(), match.ball->LastOutPosition.z > 0);
    match.ball->reset({spot.x, ConstConfig::Singleton().BallRadius, spot.y});
    placeSide(team);
    placeSide(otherTeam());

    team.pGoalKickTimeCountDown.setProperty(GoalKickConfig::Singleton().timeoutSecond);
    kickPlayer->motionEntity.goalKickType = GoalKickType::Idle;
    kickPlayer->executionCom.inputGoalType = Top_GoalKick;
    aim(match.ball->position, team.oppTeam->OwnDoor->getLineCenterPosition());
    match.pAimArrowOnGround.basePosition = (match.ball->position + kickPlayer->position()) / 2;
    match.pAimArrowOnGround.resetAimRotationY(60);
    match.audience->UICrossFade01(false);
    followAim(CameraStateEnum::GoalKick);
    otherTeam().updateController_minDis2Ball();
    ResetRefereeAndLinesMan();

    match.ForceDefenceManualSwitch();
    state = SubState::kicking;
    match.kickOffed = false;
    match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
}

void MatchState_GoalKick::placeSide(MatchTeam& team) {
    const bool kicks = team.camp == kickCamp;
    const XNumber outZ = mOwner->ball->LastOutPosition.z;
    for (Player* player : team.playerList) {
        player->ResetMatchState();
        const FormationPoint point = player->formationCurrent.formationPoint;
        XVector2 where = team.GetGoalKickFormationPosition(point, kicks ? Layout::Attack : Layout::Defense);
        if (kicks && point == FormationPoint::Zero)    // the goalkeeper stands where the ball went out
            where.y = outZ > 0 ? XIntMath::Abs(where.y) : -XIntMath::Abs(where.y);
        place(*player, where);
        player->motionEntity.targetForward = mOwner->ball->position - player->position();
    }
}

XVector3 MatchState_GoalKick::fixArrowDirection(XVector3 direction) {
    if (direction == XVector3::zero || !kickPlayer) return direction;
    const XVector3 toGoal = kickPlayer->oppTeam->OwnDoor->getLineCenterPosition() - mOwner->ball->position;
    return limitAim(toGoal.normalized(), direction, 60);
}

void MatchState_GoalKick::OnLeave() {
    resetCamera();
    if (kickPlayer) kickPlayer->team->resetCamera();
    kickPlayer = nullptr;
}
