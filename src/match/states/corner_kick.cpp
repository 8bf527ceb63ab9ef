#include "config/settings/constants.h"
#include "config/settings/set_pieces.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/team_questions.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/pitch/ground_component.h"
#include "match/rules/set_pieces.h"
#include "match/states/set_pieces.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

using Layout = MatchTeam::FormationType;
using enum XGoalHeadTypeEnum;

void MatchState_CornerKick::OnEnter() {
    mOwner->setAttackers(kickCamp, true);
    state = SubState::delay;
    mOwner->SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, false);
    mOwner->needDelayChangeState = true;
    kickPlayer = chooseTaker();
    mOwner->SetPracticeKickerIdOnly(kickPlayer->ID);
    if (!mParam.NeedReplay) return;
    state = SubState::replay;
    mOwner->EnterABListPlay(ReplayType::OutofRange, 0.4_x, mParam.RealTime, [this] {
        if (state != SubState::replay || mOwner->CurrentState() != this) return;
        mParam.NeedReplay = false;
        mOwner->enterSubstitutionIfNeed();             // other corners had their chance in the pause
        if (mOwner->playMode != PlayMode::Substitution) deploy();     // else this state is entered again after it
    });
}

Player* MatchState_CornerKick::chooseTaker() const {
    const MatchTeam& team = kickTeam();
    if (Player* const wished = team.GetPlayer(mOwner->practiceKickerId())) return wished;
    if (!mOwner->kind.hasUsualTakers) return team.controllPlayer;
    const bool isLeftCorner = team.isLeft() != (mOwner->ball->LastOutPosition.z < 0);
    const int point = team.GetDefaultKickPlayerPoint(isLeftCorner ? FoulGoalType::leftCornerKickLocationIndex
                                                                  : FoulGoalType::rightCornerKickLocationIndex);
    Player* const taker = team.GetFormationPlayer(FormationState::FormationOrigion, FormationPoint(point));
    return taker ? taker : GetPropertyMaxPlayer(team, PropertyType::passcross, true);
}

MatchBaseState::UpdateFlag MatchState_CornerKick::OnLogicUpdate(XNumber deltaTime) {
    mOwner->TickMatchTime(deltaTime);
    if (state == SubState::delay) {
        state = SubState::waitKicking;
        deploy();
    }
    if (state != SubState::kicking || !mOwner->authorityController) return UpdateFlag::Continue;
    updateAim(kickPlayer->executionCom.inputGoalType == Top_CornerKick &&
              kickPlayer->motionEntity.cornerKickType != CornerKickType::Idle);
    if (mOwner->kickOffed) mOwner->changeRunning();
    return UpdateFlag::Continue;
}

/// On the side where it went out, at the end that they attack.
XVector3 MatchState_CornerKick::ballPoint() const {
    const XVector2 corner = spotFor(mOwner->comGround->cornerKickBallPosition, kickTeam().isLeft(),
                                    mOwner->ball->LastOutPosition.z <= 0);
    return {corner.x, ConstConfig::Singleton().BallRadius, corner.y};
}

void MatchState_CornerKick::deploy() {
    // Until now the ball may have been an opponent's, who then called somebody short as if the corner were his.
    otherTeam().cornerKickSupplyNearPlayerId = 0;
    GameMatch& match = *mOwner;
    MatchTeam& team = kickTeam();
    take(kickPlayer);
    match.ball->reset(ballPoint());
    ++team.statiticsData->cornerKickCount;
    placeSides();
    placeTaker(kickPlayer->expertFoot());

    team.pCornerKickTimeCountDown.setProperty(CornerKickConfig::Singleton().timeoutSecond);
    aim(match.ball->position, otherTeam().penaltyPosition.x0z());
    match.pAimArrowOnGround.resetAimRotationY(30);
    followAim(CameraStateEnum::CornerKick);
    match.audience->UICrossFade01(false);
    otherTeam().updateController_minDis2Ball();
    ResetRefereeAndLinesMan();
    team.statiticsData->RecordExBattleInfo(ExBattleInfo::EventType::Cornerkick, *kickPlayer);

    match.comGround->onMsgDeploy();
    state = SubState::kicking;
    match.kickOffed = false;
    match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
}

void MatchState_CornerKick::placeSides() {
    if (mOwner->IsMatchNewbie()) {
        mOwner->ball->LastOutPosition = mOwner->ball->position;
        for (MatchTeam* team : {mOwner->TeamA.get(), mOwner->TeamB.get()}) tutorial(*mOwner).initTeamCornerKickPosition(*team);
    } else {
        kickTeam().InitCornerKickAttackFormationPosition(kickPlayer->formationOrigionRuning.formationPoint);
    }
    for (MatchTeam* team : {mOwner->TeamA.get(), mOwner->TeamB.get()}) {
        const Layout type = team->camp == kickCamp ? Layout::Attack : Layout::Defense;
        for (Player* player : team->playerList) {
            player->ResetMatchState();
            place(*player, team->GetCornerKickFormationPosition(player->formationCurrent.formationPoint, type));
            player->motionEntity.targetForward = mOwner->ball->position - player->position();
        }
    }
}

/// He comes from outside the pitch.
void MatchState_CornerKick::placeTaker(FeetStatus foot) {
    const XVector2 ball = mOwner->ball->position2D();
    kickPlayer->TransportTo(runUp(ball, ball.y >= 0 ? XVector2::up : XVector2::down, foot, 65, 3));
    faceBall(*kickPlayer);
    kickPlayer->executionCom.passTarget = nullptr;
    kickPlayer->motionEntity.cornerKickType = CornerKickType::Idle;
    kickPlayer->executionCom.inputGoalType = Top_CornerKick;
}

void MatchState_CornerKick::ChangeKickPlayer(int playerId) {
    if (state != SubState::kicking) {                  // a cut now would take the place of the one to the replay, or back
        if (Player* const other = kickTeam().GetPlayer(playerId)) kickPlayer = other;
        return;
    }
    changeTaker([=, this] {
        Player* const other = kickTeam().GetPlayer(playerId);
        if (!other) return;
        take(other);
        placeSides();
        mOwner->ball->reset(ballPoint());
        placeTaker(kickPlayer->usedFoot);
        otherTeam().updateController_minDis2Ball();
    });
}

XVector3 MatchState_CornerKick::fixArrowDirection(XVector3 direction) {
    const Player* const taker = mOwner->authorityController;
    if (direction == XVector3::zero || !taker) return direction;
    const XVector3 goal = taker->oppTeam->OwnDoor->getLineCenterPosition();
    const XVector3 alongLine = XVector3(0, 0, goal.z - taker->position().z).normalized();
    const bool isBehindGoalLine = (direction.x > 0) != (goal.x < 0);
    return isBehindGoalLine ? alongLine : limitAim(alongLine, direction, 45);
}

void MatchState_CornerKick::OnLeave() {
    resetCamera();
    mOwner->SetUpdateFlag(GameMatch::UpdateFlag::OperateMode, true);
    if (kickPlayer) {
        kickPlayer->team->resetCamera();
        kickPlayer->team->cornerKickSupplyNearPlayerId = 0;
    }
    kickPlayer = nullptr;
    mParam = {};
}
