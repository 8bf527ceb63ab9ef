// One logic frame: all that happens in one interval of play. The order is part of the rules.
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/player/player.h"
#include "coach/settings.h"
#include "coach/sync_checker.h"
#include "coach/team/match_team.h"
#include "core/lists.h"
#include "football/sync_setting.h"
#include "match/rules/tactics_state.h"

void CGameMatch::FixedUpdate(const ICommand* frame) {
    const RunningCoachMatch running(*this);
    if (frame) execute(*frame);
    mTransitionAnim->onLogicUpdate(SyncSetting::interval);
    mTransitionCrossFade->onLogicUpdate(SyncSetting::interval);
    if (playMode == coach::PlayMode::HD) {
        UpdateHD(SyncSetting::interval);
        if (GameStateType() == MatchStateEnum::eEntry) mStateMachine->LogicUpdate(SyncSetting::interval);
    } else if (playMode == coach::PlayMode::Normal) {
        if (LuaTransState < 1) LogicUpdate(SyncSetting::interval);
        else waitForWindow();
    }
    if (musicTree) musicTree->OnUpdate(CoachMatchView(*this));
    if (syncChecker) syncChecker->nextFrame(*this);
}

/// For a second a window covers the pitch.
void CGameMatch::waitForWindow() {
    if (LuaTransPauseTime == 0) {
        audience.showTransition(LuaTransState);
        for (CPlayer* player : playerList) player->TransportTo(player->position2D());
    }
    LuaTransPauseTime += SyncSetting::interval;
    if (LuaTransPauseTime < 1) return;
    LuaTransPauseTime = 0;
    LuaTransState = 0;
}

void CGameMatch::LogicUpdate(XNumber deltaTime) {
    ++FrameIndex;
    realTimePassed += deltaTime;
    judgeHalfEnd();

    // What has become of the last frame's decisions.
    ball->LogicUpdate();
    for (CPlayer* player : playerList) player->RecordUpdate();
    if (mStateMachine->LogicUpdate(deltaTime) == CMatchBaseState::UpdateFlag::End) return;

    // Who has the ball, and what both sides make of it.
    lastAuthorty = authorityController;
    if (CheckUpdateFlag(UpdateFlag::Authority)) UpdateBallControllAuthority();
    if (lastAuthorty && lastAuthorty != authorityController) authortyControllerPreviousNotNull = lastAuthorty;
    requestAuthorityControllList.clear();
    requestGetAuthorityImmediatelyList.clear();
    requestDropAuthorityControll = false;
    if (CheckUpdateFlag(UpdateFlag::TeamAttackState)) UpdateTeamAttackState();
    updateBaseMatchState();
    TeamA->LogicUpdate(deltaTime);
    TeamB->LogicUpdate(deltaTime);
    audience.updateCoachCamera(deltaTime);

    // What everybody does.
    actionCollisionSuccessPlayerId = 0;
    if (!CheckUpdateFlag(UpdateFlag::NoUpdateOperate)) {
        TeamA->UpdateAI();
        TeamB->UpdateAI();
    }
    for (CPlayer* player : playerList) if (player != player->team->GetControllPlayer()) player->UpdateAI();
    updatePlan();
    for (CPlayer* player : playerList) player->LogicUpdate();
    updatePhysicShove();
    if (CheckUpdateFlag(UpdateFlag::UpdateOffside) && updateOffSide()) return;
    if (CheckUpdateFlag(UpdateFlag::UpdateFoulSliding) && updateFoulSliding()) return;

    // Where that leads.
    ball->onPredictUpdate(deltaTime);
    if (GameStateType() != MatchStateEnum::eEntry) comGround->onLogicUpdate(deltaTime);
    CheckHDRecords();
}

void CGameMatch::updateBaseMatchState() { followMatchState(*this); }

void CGameMatch::UpdateTeamAttackState() {
    const auto attack = [](CMatchTeam& team) {
        team.SetAttackState(true);
        team.oppTeam->SetAttackState(false);
    };
    if (authorityController) return attack(*authorityController->team);
    const CPlayer* const kicker = ball->pLastKickPlayer();
    if (!kicker) return;
    if (const CPlayer* const receiver = GetPlayer(ball->lastKickParam.receiverID)) return attack(*receiver->team);
    using enum BallKickType;
    constexpr BallKickType kept[] = {Pass, PassHigh, PassThrough, PassThroughHigh, Shoot, StopBall};
    if (contains(kept, ball->LastKickType())) attack(*kicker->team);
}

// ---- the end of a half. The clock alone does not decide it: its part of the script has to be done, too, and no attack is
// broken off ----

void CGameMatch::judgeHalfEnd() {
    const bool isFirst = halfState == HalfType::FirstHalf, isSecond = halfState == HalfType::SecondHalf;
    if (!team2JudgeMatchEnd) {
        if (isFirst && matchTimePassed < half && planProgress() >= XNumber::half) forceNextIsEmptyPlan = true;
        if ((isFirst && matchTimePassed >= half) || (isSecond && matchTimePassed >= standerWholeTime))
            team2JudgeMatchEnd = &GetDefenceTeam();
    }
    if (isFirst && matchTimePassed + firstHalfOverTime > half && planProgress() >= XNumber::half && IsInLeaveState()) {
        matchTimePassed = half;
        halfState = HalfType::SecondHalf;
        kickCamp = matchInfo.kickoffSide == TeamCamp::A ? TeamCamp::B : TeamCamp::A;
        team2JudgeMatchEnd = nullptr;
        midfieldKickOffFromHalfBreak = true;
        changeState({MatchStateEnum::eHalfTimeBreak, kickCamp});
    } else if (isSecond && matchTimePassed + secondHalfOverTime >= standerWholeTime && planProgress() >= 1 &&
               IsInLeaveState()) {
        team2JudgeMatchEnd = nullptr;
        matchTimePassed = standerWholeTime;
        changeState({MatchStateEnum::Leave});
    }
}

/// The ball is far from the goal of those who defended when the time ran out. After some more minutes it is also enough
/// that they have it, that it lies free, or that it has not lain still for long.
bool CGameMatch::IsInLeaveState() {
    const MatchStateEnum state = GameStateType();
    if (!team2JudgeMatchEnd || (state != MatchStateEnum::eRunning && state != MatchStateEnum::eCatchingBall)) return false;
    const bool isFirst = halfState == HalfType::FirstHalf;
    const XNumber end = isFirst ? half : standerWholeTime, over = isFirst ? firstHalfOverTime : secondHalfOverTime;
    if (end + standerWholeTime / 18 <= matchTimePassed + over) {
        if (authorityController && authorityController->team == team2JudgeMatchEnd) return true;
        using enum BallKickType;
        constexpr BallKickType shots[] = {Shoot, FreeKick, PenaltyKick};
        const auto mayShoot = [](const CMatchTeam& team) {
            return !team.GetControllPlayer() || team.GetControllPlayer()->isInShootTopGoal();
        };
        const bool liesFree = !contains(shots, ball->LastKickType()) && ball->curVelocity.magnitude() < 1;
        if (liesFree && !mayShoot(*TeamA) && !mayShoot(*TeamB)) return true;
        if (ball->curVelocity == XVector3::zero) timeZeroSpeed = realTimePassed;
        if (timeZeroSpeed != 0 && realTimePassed - timeZeroSpeed > 30) return true;
    }
    return XIntMath::Abs(ball->position.x - team2JudgeMatchEnd->GetBottomLine()) > 40;
}

// ---- the clock ----

void CGameMatch::TickRunningMatchTime(bool hd) {
    const XNumber speed = wholeTime() > 0 ? standerWholeTime / wholeTime() : XNumber::one;
    tickMatchTimePassed(SyncSetting::interval * speed, hd);
}

void CGameMatch::TickMatchTime(XNumber deltaTime) { tickMatchTimePassed(deltaTime, false); }

/// What the spectators see comes to the half's end together with the expected time. Once the script is done it hurries.
void CGameMatch::tickMatchTimePassed(XNumber deltaTick, bool hd) {
    const bool isFirst = halfState == HalfType::FirstHalf;
    matchTimePassedExpected += deltaTick;
    const XNumber end = isFirst ? half : standerWholeTime;
    if ((isFirst || halfState == HalfType::SecondHalf) && matchTimePassedExpected > end) {
        (isFirst ? firstHalfOverTime : secondHalfOverTime) += matchTimePassedExpected - end;
        matchTimePassedExpected = end;
    }
    const CCommonConfig& settings = CCommonConfig::Singleton();
    const XNumber expected = matchTimePassedExpected, preEnd = settings.matchPreEndTime;
    XNumber rate = 1;
    if (hd) rate = settings.aTimeSpeed_HigLight;
    else if (planProgress() >= 1 && realTimePassed < preEnd && preEnd < wholeTime())
        rate = (wholeTime() - realTimePassed) / (preEnd - realTimePassed);
    else if (expected == half || expected == standerWholeTime) rate = settings.aTimeSpeed_Max;
    else if (expected < half) rate = (half - matchTimePassed) / (half - expected);
    else if (expected < standerWholeTime) rate = (standerWholeTime - matchTimePassed) / (standerWholeTime - expected);
    matchTimePassed = XIntMath::Min(matchTimePassed + deltaTick * rate, end);
}
