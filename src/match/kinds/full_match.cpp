#include "match/kinds/full_match.h"

#include "config/settings/presentation.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/decisions/supporters.h"
#include "match/narrator.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_state.h"
#include "match/team/match_team.h"

void MatchLocal_11v11::Loading() {
    halfState = HalfType::FirstHalf;
    kickCamp = matchInfo->kickoffSide;
    createTeams();
    std::vector<int> looks = PlayerModelConfig::Singleton().refereeModelIdList;
    const auto official = [&](PlayerType type) { return everybody.emplace_back(makeOwned<Player>(type, looks)).get(); };
    refereeMan = official(PlayerType::RefereeMan);
    leftLinesman = official(PlayerType::LinesMan);
    rightLinesman = official(PlayerType::LinesMan);
}

void MatchLocal_11v11::InitCompletedLate() {
    audience->playMusic(MatchAudience::murmur);
}

/// They wait beside the far touch line.
void MatchLocal_11v11::InitCompleted() {
    handFlag_leftMan = handFlag_rightMan = LinesManHandFlag::Right;
    handCard_referMan = ReferManCard::None;
    const auto place = [](Player& official, int id, XNumber x, XGoalHeadTypeEnum goal) {
        official.ID = id;
        official.Reset();
        official.TransportTo({x, -50});
        official.setForward(XVector3::forward);
        official.executionCom.inputGoalType = goal;
    };
    place(*leftLinesman, 0, -2, XGoalHeadTypeEnum::Top_Linesman);
    place(*rightLinesman, 1, 2, XGoalHeadTypeEnum::Top_Linesman);
    place(*refereeMan, -1, 0, XGoalHeadTypeEnum::Top_RefereeMan);
    if (refereeMan->position2D().y >= groundData->pLeftDown().y) refereeMan->setForward(XVector3::back);
    team2JudgeMatchEnd = nullptr;
    heardFromPitch = {comGround->pHandlerOnGoal.add([this](TeamCamp camp) { onGoal(camp); }),
                      comGround->pHandlerOnKickOut.add([this](XVector2 outPoint) { onKickOut(outPoint); }),
                      comGround->pHandlerOnPenaltyFailure.add([this] { onPenaltyFailure(); })};
}

/// He waits beside the centre circle, on the side of those who kick off.
void MatchLocal_11v11::onMidDeploy() {
    const XVector2 place{4.86_x, -7.97_x};
    refereeMan->Reset();
    refereeMan->executionCom.inputGoalType = XGoalHeadTypeEnum::Top_RefereeMan;
    refereeMan->TransportTo(GetTeam(kickCamp)->isLeft() ? place : XVector2(-place.x, place.y));
    refereeMan->setForward((ball->position2D() - refereeMan->position2D()).x0z());
}

void MatchLocal_11v11::Back2Init() {
    GameMatch::Back2Init();
    const RunningMatch running(*this);
    rebattleSyncTime = realTimePassed;
    if (resume()) return;
    if (matchInfo->skipOpenShow) {
        audience->openChat(true);
        changeMidFielderKickoff(matchInfo->kickoffSide, 100);
    } else {
        changeState(MatchStateEnum::eEntry, matchInfo->kickoffSide);
    }
}

void MatchLocal_11v11::onLogicUpdate(XNumber deltaTime, const FrameInfo&) {
    const MatchStateEnum state = GameStateType();
    if (state != MatchStateEnum::eEntry && state != MatchStateEnum::eHalfTimeBreak && state != MatchStateEnum::Leave) {
        leftLinesman->setForward(XVector3::back);
        rightLinesman->setForward(XVector3::forward);
    }
    if (halfState == HalfType::PenaltyGoalBattle) updateShootOut();
    else judgeHalfEnd();                               // a shoot-out begins in the next frame
    for (Player* official : {refereeMan, leftLinesman, rightLinesman}) {
        official->KinematicsLogicUpdate();
        official->stateMachine->onLogicUpdate(deltaTime);
        official->LogicUpdate();
        official->onLateLogicUpdate();
        official->onPredictUpdate1();
        official->dicCommonNormalizedTime.fill({});
    }
    saveResumePoint();
}

// ---- the end of each half ----

void MatchLocal_11v11::judgeHalfEnd() {
    const bool isFirst = halfState == HalfType::FirstHalf;
    if (!isFirst && halfState != HalfType::SecondHalf) return;
    const XNumber end = isFirst ? standerWholeTime / 2 : standerWholeTime;
    if (matchTimePassed < end) return;
    const Player* const shooter = ball->CheckKickType(BallKickType::Shoot) ? ball->pLastKickPlayer() : nullptr;
    if (!team2JudgeMatchEnd && shooter) team2JudgeMatchEnd = shooter->oppTeam;     // it may still go in
    if (!team2JudgeMatchEnd)                           // who defends now
        for (MatchTeam* team : {TeamB.get(), TeamA.get()}) if (!team->isAttackOperateMode) team2JudgeMatchEnd = team;
    if ((isFirst ? firstHalfOverTime : secondHalfOverTime) <= 0 || !IsInLeaveState()) return;

    narrator->Focus(isFirst ? NarratorEvent::FirstHalfEnd : NarratorEvent::SecondHalfEnd);
    team2JudgeMatchEnd = nullptr;
    TimeZeroSpeed = 0;
    matchTimePassed = end;
    if (isFirst) {
        MatchTeam& own = *GetPlayTeam();
        const bool asks = own.substitutionState.getProperty() == SubstitutionState::Requesting;    // asking twice takes it back
        if (own.info->HalfStateReqSwitch == 1 && !asks && room->couldExchange()) own.reqEnterSubs();
        halfState = HalfType::SecondHalf;
        kickCamp = GetTeam(matchInfo->kickoffSide)->oppositeCamp();
        changeState(MatchStateEnum::eHalfTimeBreak, kickCamp);
    } else if (matchInfo->needPenaltyBattle && TeamA->score == TeamB->score) {
        halfState = HalfType::PenaltyGoalBattle;
        penaltyState = PenaltyBattleState::StepSubs;
    } else {
        TerminateAndLeave();
    }
}

/// Play goes on while the ball is near the goal of those who defend. After five minutes more it also ends when they
/// have won it, when it is harmless, or when it never came to rest.
bool MatchLocal_11v11::IsInLeaveState() {
    const MatchStateEnum state = GameStateType();
    const bool isPlayed = state == MatchStateEnum::eRunning || state == MatchStateEnum::eCatchingBall;
    if (!isPlayed || !team2JudgeMatchEnd) return false;
    const XNumber overTime = halfState == HalfType::FirstHalf ? firstHalfOverTime : secondHalfOverTime;
    if (overTime >= standerWholeTime / 18) {
        if (authorityController && authorityController->team == team2JudgeMatchEnd) return true;
        const auto isCalm = [](const MatchTeam& team) {
            return team.controllPlayer && !team.controllPlayer->isInShootTopGoal();
        };
        const BallKickType kick = ball->LastKickType();
        if (kick != BallKickType::Shoot && kick != BallKickType::FreeKick && kick != BallKickType::PenaltyKick &&
            ball->curVelocity.magnitude() < 1 && isCalm(*TeamA) && isCalm(*TeamB) &&
            BallThreatValue(*this, ball->position2D()) < 70) return true;
        if (ball->curVelocity == XVector3::zero) TimeZeroSpeed = realTimePassed;
        if (TimeZeroSpeed != 0 && realTimePassed - TimeZeroSpeed > 30) return true;
    }
    return XIntMath::Abs(ball->position.x - team2JudgeMatchEnd->GetBottomLine()) > 40;
}
