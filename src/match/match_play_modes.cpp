// What a match does with a frame, by its play mode. Only in `Normal` time goes by; the users' commands count in all.
#include "config/settings/switches.h"
#include "football/sync_setting.h"
#include "match/audience.h"
#include "match/checks/check_match.h"
#include "match/game_match.h"
#include "match/input/input_commands.h"
#include "match/input/manual_control.h"
#include "match/replay/transitions.h"

/// After a goal there is nothing to kick: who presses such a button wants to play on. At first he may still mean his shot. A press that
/// comes before they have cheered at all is remembered.
static bool hasSeenEnough(const GameMatch& match, const FrameInfo& frame, TeamCamp camp) {
    constexpr XNumber joy = 0.75_x;                    // seconds
    constexpr uint32_t lastKick = 9, help = 61, press = 62;        // those lie where kicks do; a sprint goes on while the others cheer
    UserPresence& user = match.comManual->userOf(camp);
    const uint32_t button = InputWord{frame.getOperation(camp)}.button();
    const bool isKick = (button > 0 && button <= lastKick) || button == help || button == press;
    const bool isNew = !std::exchange(user.holdsKick, isKick) && isKick;
    const XNumber since = match.GameStateType() == MatchStateEnum::Cheers ? match.CurrentState()->lastTime : 0;
    user.wantsOn = since >= blink && (user.wantsOn || isNew);
    return user.wantsOn && since >= joy;
}

void GameMatch::FixedUpdate(const FrameInfo& frame) {
    constexpr int lastFrameOfTest = 200;
    if (PerformanceTestConfig::Singleton().CloseLogic && frame.FrameNum > lastFrameOfTest) return;
    const RunningMatch running(*this);
    executeCmd(frame, TeamCamp::A);
    executeCmd(frame, TeamCamp::B);
    teamAWannaSkip = frame.getSkip(TeamCamp::A) || hasSeenEnough(*this, frame, TeamCamp::A);
    teamBWannaSkip = frame.getSkip(TeamCamp::B) || hasSeenEnough(*this, frame, TeamCamp::B);
    switch (playMode) {
        case PlayMode::Pause: return onLogicUpdate_pause(frame, SyncSetting::interval);
        case PlayMode::Normal:
            LogicUpdate(SyncSetting::interval, frame);
            if (playMode == PlayMode::Normal) skipIfBothWish();
#ifndef NDEBUG
            checkMatch(*this);
#endif
            return;
        case PlayMode::Moment: return onUpdateTransition(SyncSetting::interval);
        case PlayMode::Replay: return replayLogicUpdate();
        case PlayMode::Substitution:
            onUpdateTransition(SyncSetting::interval);
            return subsLogicUpdate(SyncSetting::interval);
    }
}

void GameMatch::onUpdateTransition(XNumber deltaTime) {
    mTransitionAnim->onLogicUpdate(deltaTime);
    mTransitionCrossFade->onLogicUpdate(deltaTime);
}

void GameMatch::skipIfBothWish() {
    if (!teamAWannaSkip || !teamBWannaSkip || isNormalSkipping) return;
    if (GameStateType() == MatchStateEnum::Cheers && replayRealEndCallBack) {      // and the replay that would follow
        audience->closeWindow("FightSkip");
        isNormalSkipping = true;
        stopTransition();
        replayNeedBack2Normal = false;
        replayEndCallback = replayRealEndCallBack;
        onExitReplay({}, true);
    } else if (mTransitionAnim->isRunning()) {
        audience->closeWindow("FightSkip");
        mTransitionAnim->skip();
    }
}
