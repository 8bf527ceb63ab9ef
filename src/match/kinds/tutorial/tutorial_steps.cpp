// The course of a step: title, instruction, attempts with a pause between them, and what follows.
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/pitch/ground_component.h"
#include "match/states/dead_pause.h"
#include "match/team/match_team.h"

using Answer = LessonPage::Answer;

// ---- a frame ----

void MatchPractice_Newbie::stepLogicUpdate(XNumber deltaTime, const FrameInfo* frame) {
    pausedTimeCount = 0;
    const auto* const answer = frame ? frame->getCommand<CmdNewbieUIEventData>(TeamCamp::A) : nullptr;
    if (answer && handleWindow(answer->type)) return;
    updateTeamSwitchMode(*TeamA, teamASwitchModeUpdateDelayTime);
    updateTeamSwitchMode(*TeamB, teamBSwitchModeUpdateDelayTime);
    updateGetBallVirtuosity();
    updateDelayTimeToPause(deltaTime);
    if (std::exchange(practiceInfoCallback, false)) return startPlay();
    if (isJustEnter) {
        switchMatch(getNextMatchState());
        setTryNum(0);
        isJustEnter = false;
        return;
    }
    if (frame) updateCurSubState(deltaTime);
    updateConrolMode(deltaTime);
    if (curSubState == SubState::Continue) return judgeAttempt(frame);
    if (curSubState != SubState::Delay) return showDefendTips(false);
    subStateDelayTime -= deltaTime;
    if (subStateDelayTime > 0) return;
    playPassSound();
    curSubState = SubState::Success;
    switchMatch(getNextMatchState());
}

void MatchPractice_Newbie::updateTeamSwitchMode(MatchTeam& team, int& frames) {
    if (frames >= 1 && --frames == 0) team.matchNewbieStopUpdateController = false;
}

void MatchPractice_Newbie::updateConrolMode(XNumber deltaTime) {
    const ControllMode mode = runningConfigEx->control_mode == 0 ? ControllMode::Attack : ControllMode(runningConfigEx->control_mode);
    XProperty<ControllMode>& buttons = TeamA->pControllMode;
    if (mode == ControllMode::PenaltyDefend) {         // once it is taken, there is nothing left to choose
        if (buttons.getProperty() == mode && !ball->CheckKickType(BallKickType::Reset)) buttons.setProperty(ControllMode::PenaltyDefend_HideUI);
        return;
    }
    showDefendTips(mode == ControllMode::NewPlayer_Defend_Notice && !needMatchGuide);
    if (delayTimeToUpdateControlMode <= 0) return;
    delayTimeToUpdateControlMode -= deltaTime;
    if (delayTimeToUpdateControlMode <= 0) buttons.setProperty(mode);
}

/// In the first frame after a trick its player has shown it; trees ask for that.
void MatchPractice_Newbie::updateGetBallVirtuosity() {
    Player* const holder = authorityController;
    if (lastAuthority != holder) {
        lastAuthority = holder;
        if (holder) holder->newbieGetBallVirtuosity = false;
    }
    if (!holder || holder->newbieGetBallVirtuosity) return;
    if (holder->isInActionGoal(XGoalTypeEnum::DribbleGesture)) lastAuthorityInGoalDribbleGesture = true;
    else if (std::exchange(lastAuthorityInGoalDribbleGesture, false)) holder->newbieGetBallVirtuosity = true;
}

// ---- windows ----

void MatchPractice_Newbie::openPage(const LessonPage& page) const { lessonAudience->openPage(page); }

/// In a recorded tutorial the answer comes from the record, and the window still stands there.
bool MatchPractice_Newbie::handleWindow(Answer answer) {
    if (room->isPlayBack()) lessonAudience->closePage(answer);
    switch (answer) {
        case Answer::NeedShowTips: showTips(); return true;
        case Answer::PracticeInfoCallback: practiceInfoCallback = true; return false;
        case Answer::OpenTalkCallback:
            curSubState = SubState::Continue;
            playMode = PlayMode::Normal;
            lessonAudience->allowTouches(true);
            if (const int whistle = runningStoryGuideConfigData.whistlerId; whistle > 0) playSound2D(whistle);
            return true;
        case Answer::GuideFailedNoticeCallback:
            failNoticeCallback = summaryBack = true;
            curSubState = SubState::Reset;
            if (runningConfig->storyLogicIds.size() <= 1) setNum(0), setTryNum(0);
            switchMatch(getNextMatchState());
            return true;
        case Answer::SummaryCallback:
            curSubState = SubState::Success;
            summaryBack = true;
            switchMatch(getNextMatchState());
            return true;
        case Answer::Restart: restart(); return true;
        case Answer::GuideAgain: guideAgain(); return true;
        case Answer::None: break;
    }
    return false;
}

void MatchPractice_Newbie::restart() {
    isJustEnter = true;
    curSubState = SubState::Reset;
    setNum(0);
    setTryNum(0);
    switchMatch(getNextMatchState());
    TeamA->score = TeamB->score = 0;
}

void MatchPractice_Newbie::guideAgain() {
    if (curSubState != SubState::Continue) return;
    playMode = PlayMode::Normal;
    showGuide(-1);
    delayTimeToPause = -1;
    manualMatchGuide = true;
    switchMatch(MatchStateEnum::Dead);
}

void MatchPractice_Newbie::updateCurSubState(XNumber deltaTime) {
    if (waitTime > 0) {
        waitTime -= deltaTime;
        const bool wasOffside = GameStateType() == MatchStateEnum::Dead && lastMatchState == MatchStateEnum::OffSide;
        if (wasOffside) audience->showOffsideLine(offsideDatas.OffsidePos.x, realTimePassed, realTimePassed + 1);
    }
    if (waitTime > 0) return;
    const auto end = [&](int own, int others) {
        curSubState = SubState::ShowUI;
        GetPlayTeam()->score = own;
        GetOpponentTeam()->score = others;
    };
    switch (curSubState) {
        case SubState::WaitShowUI_Title:
            curSubState = SubState::ShowUI;
            openPage({.answer = Answer::NeedShowTips, .text = runningStoryGuideConfigData.name});
            if (!room->isPlayBack()) reportStep("0");
            break;
        case SubState::WaitShowUI_End:
            end(1, 0);
            halfState = HalfType::Over;
            GameOver();
            break;
        case SubState::WaitShowUI_Fail:
            end(0, 1);
            showFailure();
            reportStep("-1");
            break;
        case SubState::WaitShowUI_Summary:
            if (runningConfig->next_id == -1) lessonAudience->finishGuide();
            curSubState = SubState::ShowUI;
            openPage({.answer = Answer::SummaryCallback, .summary = runningStoryGuideConfigData.summary});
            break;
        case SubState::Offside:
            curSubState = SubState::Fail;
            switchMatch(getNextMatchState());
            break;
        default: break;
    }
}

/// A newcomer is told why, and tries again; others may also leave.
void MatchPractice_Newbie::showFailure() {
    if (!matchInfo->newbieGuiding) return openPage({.answer = Answer::Restart});
    const std::vector<std::string>& texts = runningStoryGuideConfigData.text_failed;
    const size_t wanted = size_t(std::max(0, activeTextFailedIndex)), index = wanted < texts.size() ? wanted : 0;
    openPage({.answer = Answer::GuideFailedNoticeCallback, .text = texts.empty() ? "" : texts[index]});
}

void MatchPractice_Newbie::reportStep(const std::string& result) const {
    lessonAudience->reportLesson(runningStoryGuideConfigData.id, runningStoryGuideConfigData.logName, result);
}

void MatchPractice_Newbie::playPassSound() {
    if (!needMatchGuide && passSoundId > 0) playSound2D(passSoundId);
}

// ---- he plays ----

void MatchPractice_Newbie::startPlay() {
    // Since the set piece began, the tips have placed everybody anew.
    const MatchStateEnum state = getNextMatchState();
    if (state != MatchStateEnum::eRunning) mStateMachine->changeState(state, kickCamp, 0, runningConfigEx->ballPos.x0z());
    if (needMatchGuide) {
        showGuide(runningConfig->guideCartoon);
        if (isReplay) playDemonstration();
    }
    setRunningSubState();
}

void MatchPractice_Newbie::setRunningSubState() {
    comGround->onMsgDeploy();
    if (playMode != PlayMode::Pause) curSubState = SubState::Continue;
    lessonAudience->allowTouches(true);
    const StoryGuideConfigData& guide = runningStoryGuideConfigData;
    if (!needMatchGuide && playMode == PlayMode::Normal && guide.whistlerId > 0) playSound2D(guide.whistlerId);
    if (guide.musicId > 0) audience->playMusic(guide.musicId);
}

// ---- from one attempt to the next ----

MatchStateEnum MatchPractice_Newbie::getNextMatchState() const {
    if (curSubState == SubState::Success && runningConfig->next_id == -1) return MatchStateEnum::Dead;
    switch (ControllMode(runningConfigEx->control_mode)) {
        using enum ControllMode;
        case FreeKick_InDirect: return MatchStateEnum::FreeKick_InDirect;
        case FreeKick_Direct: return MatchStateEnum::FreeKick_Direct;
        case PenaltyKick: case PenaltyDefend: return MatchStateEnum::PenaltyKick;
        case NewPlayer_CornerKick: case NewPlayer_Tactical_CornerKick: return MatchStateEnum::eCornerKick;
        default: return MatchStateEnum::eRunning;
    }
}

void MatchPractice_Newbie::switchMatch(MatchStateEnum matchState) {
    if (curSubState == SubState::Fail && endFailedStep()) return;
    if (curSubState == SubState::Success && endPassedStep(matchState)) return;
    if (matchState == MatchStateEnum::Dead) SetUpdateFlag(UpdateFlag::ManualOperate, false);
    lessonAudience->allowTouches(false);
    const bool isAtOnce = std::exchange(summaryBack, false) || isReplay;
    const XNumber pause = isAtOnce                          ? 0
                          : curSubState == SubState::Success ? 2
                          : curSubState == SubState::Reset   ? 1 : XNumber::half;
    audience->UICrossFade02(true);
    if (isJustEnter) return deadCallback(matchState);
    mStateMachine->changeState(MatchStateEnum::Dead, kickCamp, int(matchState),
                               DeadPause{.endTime = pause, .state = matchState, .callback = [=, this] { deadCallback(matchState); }});
}

bool MatchPractice_Newbie::endFailedStep() {
    const int most = runningConfig->fail_num;
    const bool isLost = most < 0 || (most >= 1 && (tryNum >= most || most - tryNum < getNeedCompleteNum() - num));
    if (!isLost) return false;
    UpdateRelex();
    if (!matchInfo->newbieGuiding) newbieMatchStepId = runningConfig->next_id;
    waitTime = 1;
    curSubState = SubState::WaitShowUI_Fail;
    mStateMachine->changeState(MatchStateEnum::Dead, kickCamp, 0, DeadPause{});
    return true;
}

bool MatchPractice_Newbie::endPassedStep(MatchStateEnum matchState) {
    if (needMatchGuide) {
        showGuide(-1);
        audience->changeCamera({});
        return false;
    }
    if (runningStoryGuideConfigData.summary > 0 && std::exchange(needShowSummary, false)) {
        waitTime = 1;
        curSubState = SubState::WaitShowUI_Summary;
        return true;
    }
    UpdateRelex();
    newbieMatchStepId = runningConfig->next_id;
    if (newbieMatchStepId != -1) return false;
    mStateMachine->changeState(matchState, kickCamp, 0, DeadPause{});
    waitTime = 2;
    curSubState = SubState::WaitShowUI_End;
    audience->UICrossFade01(true);
    return true;
}

void MatchPractice_Newbie::deadCallback(MatchStateEnum matchState) {
    audience->UICrossFade02(false);
    audience->hideOffsideLine();
    if (std::exchange(manualMatchGuide, false)) {
        needMatchGuide = runningConfig->guideStoryLogicId != 0;
        changeRunning();
        return showTips();
    }
    const auto setButtons = [this] { SetUpdateFlag(UpdateFlag::OperateMode, runningConfigEx->control_mode == 0); };
    switch (curSubState) {
        case SubState::Success:
            if (needMatchGuide) {                      // now he does it himself
                needMatchGuide = false;
                needShowSummary = true;
                initMatchWithRunningConfig();
                changeRunning();
                SetUpdateFlag(UpdateFlag::ManualOperate, true);
                setButtons();
                return setRunningSubState();
            }
            [[fallthrough]];
        case SubState::WaitShowUI_Title: case SubState::ShowUI:
            if (runningConfig->next_id != -1) setMatchByConfig(getStoryListConfigById(newbieMatchStepId));
            break;
        case SubState::Reset: nextAttempt(!std::exchange(failNoticeCallback, false)); break;
        default: nextAttempt(false); break;
    }
    mStateMachine->changeState(matchState, kickCamp, 0, runningConfigEx->ballPos.x0z());
    setButtons();
}

void MatchPractice_Newbie::nextAttempt(bool isSuccess) {
    constexpr int startsAgain = 1;                     // successes must follow each other
    const bool hasFailed = curSubState != SubState::Reset;
    randStoryLogicConfig(false, isSuccess);
    const bool isTalking = curSubState == SubState::ShowUI;
    setAll();
    initConditions();
    if (hasFailed && runningConfig->com_type == startsAgain) setNum(0);
    setRunningSubState();
    if (isTalking) curSubState = SubState::ShowUI;     // nothing counts until he has read it
}
