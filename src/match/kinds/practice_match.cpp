#include "match/kinds/practice_match.h"

#include "config/settings/team_ai.h"
#include "football/commands.h"
#include "match/appeals.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/narrator.h"
#include "match/pitch/ground_component.h"
#include "match/pitch/ground_data.h"
#include "match/report.h"
#include "match/states/dead_pause.h"
#include "match/team/match_team.h"
#include "modules/match_data.h"

// ---- it begins ----

void MatchPractice_11v11::Loading() {
    halfState = HalfType::FirstHalf;
    kickCamp = matchInfo->kickoffSide;
    createTeams();
}

void MatchPractice_11v11::InitCompleted() {
    reMatchCountdownTime.setProperty(0);
    kickIdProperty.setProperty(0);
    kickPos = {8, 0};
    cornerKickSide = 0;
    heardFromPitch = {comGround->pHandlerOnGoal.add([this](TeamCamp camp) { onGoal(camp); }),
                      comGround->pHandlerOnKickOut.add([this](XVector2 outPoint) { onKickOut(outPoint); })};
}

void MatchPractice_11v11::InitCompletedLate() {
    practiceTypeProperty.setProperty(PracticeType::FreeBattle);
    aiLevel = AIParameterConfig::Singleton().practiceAILevel.mid_ailevel;
    GetOpponentTeam()->SetAiLevel(aiLevel);
    deploySingleTrainning();
}

void MatchPractice_11v11::Back2Init() {
    GameMatch::Back2Init();
    const RunningMatch running(*this);
    TeamA->InitRuntimeData();
    TeamB->InitRuntimeData();
    switchMatch(MatchStateEnum::eMidfielderKickoff, true, false);
}

// ---- what the user changes ----

bool MatchPractice_11v11::executeOwnCmd(const ICommand& command) {
    if (const auto* type = dynamic_cast<const CmdReqChangePractice11PracticeType*>(&command)) {
        SetPracticeType(type->type);
    } else if (const auto* level = dynamic_cast<const CmdReqChangePractice11AILevel*>(&command)) {
        SetPracticeAILevel(level->aiLevel);
    } else if (const auto* taker = dynamic_cast<const CmdReqChangePlayerId*>(&command)) {
        kickIdProperty.setProperty(taker->playerId);
        restart();
    } else if (const auto* place = dynamic_cast<const CmdReqChangePractice11KickPos*>(&command)) {
        kickPos = place->kickPos;
        restart();
    } else if (const auto* defence = dynamic_cast<const CmdReqChangePractice11SigleTrainDefenceType*>(&command)) {
        defenceType = defence->defenceType;
        restart();
    } else {
        return false;
    }
    return true;
}

void MatchPractice_11v11::SetPracticeType(PracticeType type) {
    if (CheckPracticeType(type)) return;
    practiceTypeProperty.setProperty(type);
    restart();
    if (type == PracticeType::FreeBattle) changeSide = XRandom::Success(50);
    GetOpponentTeam()->SetAiLevel(isSingle() ? AIParameterConfig::Singleton().practiceAILevel.sigle_ailevel : aiLevel);
    deploySingleTrainning();
}

void MatchPractice_11v11::SetPracticeAILevel(int choice) {
    if (isSingle()) return;
    const MatchPractice11v11AILevel& levels = AIParameterConfig::Singleton().practiceAILevel;
    const int offered[] = {levels.low_ailevel, levels.mid_ailevel, levels.high_ailevel};
    if (choice >= 0 && choice < int(std::size(offered))) aiLevel = offered[choice];
    GetOpponentTeam()->SetAiLevel(aiLevel);
    if (realTimePassed > 0) restart();
}

void MatchPractice_11v11::deploySingleTrainning() {
    if (isSingle()) {
        const Player* const chosen = GetPlayer(kickIdProperty.getProperty());
        const MatchTeam& own = *GetPlayTeam();
        if ((!chosen || chosen->team != &own) && !own.playerList.empty()) kickIdProperty.setProperty(own.playerList.back()->ID);
        return;
    }
    for (Player* player : playerList) {
        player->resting = false;
        player->aiLogicId = 0;
        player->ResetPhysicalPower();
    }
}

// ---- one attempt after the other ----

MatchStateEnum MatchPractice_11v11::nextAttempt(MatchStateEnum follows, bool keepsCorner) {
    switch (GetCurPracticeType()) {
        case PracticeType::FreeKick:
            kickCamp = TeamCamp::A;
            return IsFreeKickDirect(kickPos.x) ? MatchStateEnum::FreeKick_Direct : MatchStateEnum::FreeKick_InDirect;
        case PracticeType::PenaltyKick: kickCamp = TeamCamp::A; return MatchStateEnum::PenaltyKick;
        case PracticeType::PenaltyKick_GK: kickCamp = TeamCamp::B; return MatchStateEnum::PenaltyKick;
        case PracticeType::CornerKick:
            if (!keepsCorner) cornerKickSide = 1 - cornerKickSide;
            ball->LastOutPosition.z = cornerKickSide == 1 ? 1 : -1;
            kickCamp = TeamCamp::A;
            return MatchStateEnum::eCornerKick;
        case PracticeType::SingleTraining: return MatchStateEnum::SigleTrainning;
        default: return follows;
    }
}

void MatchPractice_11v11::switchMatch(MatchStateEnum follows, bool atOnce, bool keepsCorner) {
    const bool isPenalty = CheckPracticeType(PracticeType::PenaltyKick) || CheckPracticeType(PracticeType::PenaltyKick_GK);
    if (follows == MatchStateEnum::eRunning && !isPenalty) return changeState(follows, kickCamp);
    if (follows != MatchStateEnum::eRunning) reMatchCountdownTime.setProperty(0);

    const MatchStateEnum next = nextAttempt(follows, keepsCorner);
    const bool isFreeKick = CheckPracticeType(PracticeType::FreeKick), isShort = transitionImmediately || isFreeKick;
    audience->showMinimap(!isSingle());
    const MatchStateDeadConfigItem* const pause = MatchDataModule::Instance().getDeadData(next);
    if (pause && pause->crossUI) audience->UICrossFade01(true);
    const auto begin = [=, this, side = kickCamp, place = kickPos.x0z()] {
        if (isFreeKick) mStateMachine->changeState(next, side, 0, place);
        else mStateMachine->changeState(next, side, next == MatchStateEnum::eMidfielderKickoff ? 3 : 0);
    };
    if (atOnce) begin();
    else mStateMachine->changeState(MatchStateEnum::Dead, kickCamp, int(next),
                                    DeadPause{.endTime = isShort ? 0.5_x : 1.5_x, .state = next, .callback = begin,
                                              .transitionImmediately = transitionImmediately});
    transitionImmediately = false;
}

/// The others have the ball, or a corner has been cleared.
bool MatchPractice_11v11::isAttemptOver() const {
    const MatchStateEnum state = GameStateType();
    if (GetCurPracticeType() < PracticeType::FreeKick || !CurrentState()) return false;
    if (state != MatchStateEnum::eRunning) return state == MatchStateEnum::eCatchingBall || state == MatchStateEnum::OffSide;
    const Player* const holder = authorityController;
    if (isSingle()) return holder && (holder->camp == matchInfo->mySide) != usersSideAttacks();
    if (holder && holder->camp != kickCamp) return true;
    const XNumber goalLine = GetTeam(kickCamp)->oppTeam->GetBottomLine();
    return CheckPracticeType(PracticeType::CornerKick) && XIntMath::Abs(ball->position.x - goalLine) > 40;
}

void MatchPractice_11v11::onLogicUpdate(XNumber deltaTime, const FrameInfo&) {
    constexpr XNumber switchMatchWaitDelay = 1.5_x;
    if (isSingle() && authorityController && (authorityController->camp == matchInfo->mySide) == usersSideAttacks())
        reMatchCountdownTime.setProperty(0);           // they have won it back
    if (const XNumber left = reMatchCountdownTime.getProperty(); left > 0) {
        reMatchCountdownTime.setProperty(left - deltaTime);
        if (left <= deltaTime) {
            transitionImmediately = true;
            switchMatch(MatchStateEnum::eMidfielderKickoff, false, false);
        }
    } else if (isAttemptOver()) {
        reMatchCountdownTime.setProperty(switchMatchWaitDelay);
    }
    if (!std::exchange(stateNeedChange, false)) return;
    if (std::exchange(changeSide, false)) {
        TeamA->changeSide();
        TeamB->changeSide();
    }
    switchMatch(MatchStateEnum::eMidfielderKickoff, false, true);
}

// ---- goals and balls that are out ----

void MatchPractice_11v11::setFoulSliding(const CollisionInfo& contact, Player& struck) {
    if (CheckPracticeType(PracticeType::FreeBattle)) GameMatch::setFoulSliding(contact, struck);
}

void MatchPractice_11v11::onGoal(TeamCamp teamCamp) {
    const TeamCamp other = GetTeam(teamCamp)->oppositeCamp();
    if (ball->CheckKickType(BallKickType::FreeKick_InDirect)) return changeState(MatchStateEnum::eGoalKick, other);
    report->SaveBRShootDetail(true, false);
    UpdateRelex();
    kickCamp = other;
    switchMatch(MatchStateEnum::eMidfielderKickoff, false, false);
}

void MatchPractice_11v11::onKickOut(XVector2 outPoint) {
    report->SaveBRShootDetail(false, false);
    const MatchStateEnum state = GameStateType();
    const Player* const kicker = ball->pLastKickPlayer();
    switch (state) {
        using enum MatchStateEnum;
        case Dead: case eThrowIning: case OffSide: return;
        case FreeKick_InDirect: case FreeKick_Direct: case FreeKick_Quick: return;
        case FoulSliding: if (GetCurPracticeType() <= PracticeType::FreeBattle) return; break;
        default: break;
    }
    const MatchGroundPositionEnum where = comGround->getMatchGroundPosition(outPoint.x0z());
    const bool isLeft = where == MatchGroundPositionEnum::OutOfLeft;
    const bool isOverGoalLine = isLeft || where == MatchGroundPositionEnum::OutOfRight;
    const bool neverCameIn = ball->CheckKickType(BallKickType::ThrowIn) && groundData->IsOut(ball->kickPoint, ball->radius);
    MatchStateEnum follows = MatchStateEnum::eMidfielderKickoff;
    const bool isPlayed = state == MatchStateEnum::eRunning || state == MatchStateEnum::PenaltyKick;
    if (kicker && (isOverGoalLine ? isPlayed : !neverCameIn)) {
        ball->LastOutPosition = outPoint.x0z();
        kickCamp = kicker->team->oppositeCamp();
        UpdateRelex();
        claimBall(*this, outPoint);
        if (!isOverGoalLine) follows = MatchStateEnum::eThrowIning;
        else follows = isLeft != kicker->team->isLeft() ? MatchStateEnum::eGoalKick : MatchStateEnum::eCornerKick;
    }
    switchMatch(follows, false, false);
}
