// What an attempt has come to: obstacles first, then the step's own condition.
#include "core/lists.h"
#include "match/appeals.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/report.h"
#include "match/team/match_team.h"

using MatchNewbie::ConditionBase;
using MatchNewbie::ConditionResult;

/// How successes of a step add up: `com_type` of its row.
enum class Counting { startsAgain = 1, endsAttempt = 3, goesOn = 4 };

void MatchPractice_Newbie::judgeAttempt(const FrameInfo* frame) {
    if (GameStateType() == MatchStateEnum::OffSide) {
        curSubState = SubState::Offside;
        waitTime = 1;
        return;
    }
    activeTextFailedIndex = 0;
    if (specialConditionsResult()) {
        const IntList& handOver = runningConfigEx->aiControlBarrierId;
        if (handOver.size() == 3 && handOver[0] == -1) handOverToAI();
        const int before = num;
        judgeSmallGoals();
        checkConditionResult(judgeObstacles());
        judgeStep();
        // Nobody goes on with a ball in the net, also where no goal was asked for.
        if (std::exchange(isInNet, false) && num == before && curSubState == SubState::Continue) curSubState = SubState::Fail;
    } else {
        checkConditionResult(ConditionResult::Fail);
        curSubState = SubState::Fail;
    }
    if (ball->CheckKickType(BallKickType::Shoot)) lastShootKickBallTypeTime = ball->lastBeKickedTime;
    if (curSubState == SubState::Success && confirmSuccess()) return;
    if (frame && curSubState != SubState::Continue) switchMatch(getNextMatchState());
}

// ---- obstacles ----

void MatchPractice_Newbie::handOverToAI() {
    TeamA->controllerType = ControllerType::AI;
    TeamA->aiLogicIdForController = runningConfigEx->aiControlBarrierId[1];
    if (runningConfigEx->aiControlBarrierId[2] == 1) clearAllInput();
}

void MatchPractice_Newbie::passObstacle(const ConditionBase& passed) {
    const IntList& handOver = runningConfigEx->aiControlBarrierId;
    if (handOver.size() == 3 && passed.refObstacleId == handOver[0]) handOverToAI();
    const PauseLogic* const pause = getValidPauseLogic();
    if (pause && pause->obstacleId == passed.refObstacleId) delayTimeToPause = pause->delayTime;
}

/// A ball in a small goal is a goal like any other, and there is one ball.
void MatchPractice_Newbie::judgeSmallGoals() {
    for (const Group& group : storyBarrierObstacleGroup)
        for (const auto& obstacle : group) {
            if (!obstacle->door || obstacle->con->check(*this) != ConditionResult::Success) continue;
            showGuideWithObstacleIdIfNeeded(obstacle->config.id);
            return onGoal(obstacle->scorers());
        }
}

/// All active areas of a group together: he may be in any of them. Nothing when there is none.
std::optional<ConditionResult> MatchPractice_Newbie::judgeAreas(const Group& group) {
    std::optional<ConditionResult> common;
    for (const auto& obstacle : group) {
        if (!obstacle->rect() || !obstacle->con->active) continue;
        common = obstacle->con->check(*this);
        if (common == ConditionResult::Continue) break;
        if (common == ConditionResult::Fail) checkFailedType(false, obstacle->config.id);
    }
    if (!common) return {};
    for (const auto& obstacle : group) if (obstacle->rect() && obstacle->con->active) obstacle->con->result = *common;
    return common;
}

ConditionResult MatchPractice_Newbie::judgeObstacles() {
    for (const Group& group : storyBarrierObstacleGroup) {
        if (judgeAreas(group) == ConditionResult::Fail) return ConditionResult::Fail;
        for (const auto& obstacle : group) {
            if (!obstacle->con || obstacle->rect()) continue;
            ConditionBase& asked = *obstacle->con;
            const ConditionResult answer = asked.check(*this);
            if (answer == ConditionResult::Continue) continue;
            const bool isSuccess = answer == ConditionResult::Success;
            if (isSuccess) {
                showGuideWithObstacleIdIfNeeded(asked.refObstacleId);
                passObstacle(asked);
            } else {
                checkFailedType(false, asked.refObstacleId);
            }
            if (asked.affectResult() || (isSuccess ? asked.affectSuccess() : asked.affectFail())) return answer;
        }
    }
    return ConditionResult::Continue;
}

// ---- the step ----

void MatchPractice_Newbie::judgeStep() {
    if (curSubState == SubState::Continue && condition) {
        const ConditionResult result = condition->check(*this);
        const bool isOffside = needJudgeOffside && judgeKickerOffSide();       // the whistle follows in a moment
        if (!isOffside) checkConditionResult(result);
    }
    if (curSubState == SubState::Continue && num >= getNeedCompleteNum()) curSubState = SubState::Success;
}

void MatchPractice_Newbie::checkConditionResult(ConditionResult result) {
    if (result == ConditionResult::Continue) return;
    const int need = getNeedCompleteNum(), most = runningConfig->fail_num;
    const Counting counting{runningConfig->com_type};
    if (result == ConditionResult::Success) {
        setNum(num + 1);
        showSuccessFlag();
        if (!needMatchGuide) reportStep(std::to_string(num));
        if (counting == Counting::goesOn) setTryNum(tryNum + 1);
        if (counting != Counting::endsAttempt) return;
        curSubState = num < need ? SubState::Reset : SubState::Success;
        if (num < need) playPassSound();
    } else if (counting != Counting::goesOn) {
        curSubState = SubState::Fail;
    } else if (most >= 1) {                            // as long as the attempts that are left could still be enough
        if (tryNum < most) setTryNum(tryNum + 1);
        if (tryNum >= most || most - tryNum < need - num) curSubState = SubState::Fail;
    }
}

/// Some set-ups want a kick to be charged.
bool MatchPractice_Newbie::specialConditionsResult() {
    constexpr int charged = 1;
    if (!contains(runningConfigEx->specialCondition, charged)) return true;
    const Player* const steered = TeamA->GetControllPlayer();
    const bool hasKicked = steered && steered == ball->pLastKickPlayer() && ball->lastBeKickedTime + SyncSetting::interval >= realTimePassed;
    if (!hasKicked || (!steered->pInputInfo.pIsCharging() && steered->pInputInfo.pEnergy() > 0)) return true;
    checkFailedType(true, charged);
    return false;
}

void MatchPractice_Newbie::checkFailedType(bool isCondition, int id) {
    const auto isIt = [&](const FailedType& type) { return type.idIsCondition == isCondition && type.id == id; };
    const auto found = std::ranges::find_if(failedTypeList, isIt);
    if (found != failedTypeList.end()) activeTextFailedIndex = found->text_failed_index;
}

/// The ball may still come to rest first. Without a goal, a shot or a ball that is out, the success does not hold.
bool MatchPractice_Newbie::confirmSuccess() {
    enum { shortly, whenSettled };
    const auto wait = [this](XNumber seconds) {
        curSubState = SubState::Delay;
        subStateDelayTime = seconds;
        return true;
    };
    if (runningConfigEx->completeCondition == shortly) return wait(XNumber::half);
    if (runningConfigEx->completeCondition != whenSettled) {
        playPassSound();
        return false;
    }
    const bool cameOffPost = ball->CheckKickType(BallKickType::PostBounceKick);
    struct { XNumber since, lasts; bool counts = true; } const events[] = {
        {lastGoalTime, XNumber::half}, {lastKickOutTime, XNumber::half}, {lastShootKickBallTypeTime, 1},
        {ball->lastBeKickedTime, XNumber::half, cameOffPost}};
    for (const auto& event : events)
        if (event.counts && realTimePassed - event.since <= event.lasts) return wait(event.lasts - (realTimePassed - event.since));
    curSubState = SubState::Continue;
    return true;
}

// ---- goals and balls that are out ----

void MatchPractice_Newbie::onGoal(TeamCamp teamCamp) {
    if (teamCamp == TeamCamp::A) lastGoalTime = realTimePassed;
    isInNet = true;
    for (const Group& group : storyBarrierObstacleGroup)
        for (const auto& obstacle : group) if (obstacle->con) obstacle->con->onGoal(teamCamp);
    if (condition) condition->onGoal(teamCamp);
    report->SaveBRShootDetail(true, false);
}

void MatchPractice_Newbie::onKickOut(XVector2 outPoint) {
    lastKickOutTime = realTimePassed;
    claimBall(*this, outPoint);
    if (curSubState == SubState::Continue) {
        curSubState = SubState::Fail;
        switchMatch(getNextMatchState());
    }
    report->SaveBRShootDetail(false, false);
}

// ---- marks over heads ----

void MatchPractice_Newbie::showSuccessFlag() {
    showDefendTips(false);
    Player* const praised = TeamA->readyController() ? TeamA->readyController() : TeamA->GetControllPlayer();
    if (!praised) return;
    praised->needShowNewbieSuccess = true;
    praised->newbieSuccessShowTime = num < getNeedCompleteNum() ? XNumber::half : 2;
}

void MatchPractice_Newbie::showDefendTips(bool shown) {
    for (Player* player : playerList) player->needShowNewbieDefendTips = false;
    Player* const steered = shown ? TeamA->GetControllPlayer() : nullptr;
    if (!steered) return;
    steered->needShowNewbieDefendTips = true;
    steered->newbieDefendTipPressOnStatus = steered->pInputInfo.pDefendDown ? 1 : 2;
}
