// The match stops to teach: pauses that wait for the right input, animations that show it, and demonstrations.
#include "config/cells.h"
#include "core/log.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/input/manual_control.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/replay/snapshots.h"
#include "match/team/match_team.h"
#include "serialization/binary.h"
#include "serialization/data_files.h"

// ---- pauses ----

/// "time1.5" after the word.
static std::optional<XNumber> timeOf(std::string_view seconds) {
    if (seconds.size() < 2) return {};
    try {
        return XNumber::Parse(seconds);
    } catch (const std::invalid_argument&) {
        XLogger::LogErrorFormat("StoryLogicConfigItem: a pause needs a time: {0}", seconds);
        return {};
    }
}

/// "dir2&time1.5&Attack_Pass": all of these together.
static PauseEnd pauseEndOf(std::string_view text) {
    PauseEnd end;
    for (const std::string_view token : splitAt(text, '&')) {
        if (token == "dir") end.anyDir = true;
        else if (token.starts_with("dir")) {
            if (const auto sector = wholeNumber<int>(token.substr(3))) end.dir = sector;
        }
        else if (token.starts_with("time")) end.quitTime = timeOf(token.substr(4));
        else if (!token.empty()) end.inputCmds.emplace_back(token);
    }
    return end;
}

/// "obstacle,delay,animation,buttons,seconds that these stay,animation at its end". A wrong one is logged and left out.
static std::optional<PauseLogic> pauseOf(std::string_view text, std::string_view ends) {
    if (splitAt(text, ',').size() != 6) return {};
    try {
        CellEntry parts(text);
        PauseLogic pause;
        pause.obstacleId = parts.whole();
        pause.delayTime = parts.number();
        pause.animId = parts.whole();
        pause.controlMode = parts.whole();
        pause.resetControlModeDelayTime = parts.number();
        pause.endAnimId = parts.whole();
        for (const std::string_view end : splitAt(ends, '|')) pause.endConditions.push_back(pauseEndOf(end));
        return pause;
    } catch (const std::invalid_argument& wrong) {
        XLogger::LogErrorFormat("StoryLogicConfigItem, pause {0}: {1}", text, wrong.what());
        return {};
    }
}

void MatchPractice_Newbie::setPauseLogics() {
    runningConfigEx_PauseLogics.clear();
    delayTimeToUpdateControlMode = 0;
    const StoryLogicConfigItem& row = *runningConfigEx;
    if (!row.pauseLogicByTime.empty() && !row.pauseEndByTime.empty()) {
        const auto pauses = splitAt(row.pauseLogicByTime, ';'), ends = splitAt(row.pauseEndByTime, ';');
        for (size_t i = 0; pauses.size() == ends.size() && i < pauses.size(); ++i)
            if (auto pause = pauseOf(pauses[i], ends[i])) runningConfigEx_PauseLogics.push_back(std::move(*pause));
    }
    obstacleGuideDataList.clear();
    const size_t guides = needMatchGuide ? std::min(row.cartoonBarrierIds.size(), row.cartoons.size()) : 0;
    for (size_t i = 0; i < guides; ++i) obstacleGuideDataList.push_back({row.cartoonBarrierIds[i], row.cartoons[i]});
}

PauseLogic* MatchPractice_Newbie::getValidPauseLogic() {
    const auto next = std::ranges::find(runningConfigEx_PauseLogics, false, &PauseLogic::excuted);
    return next == runningConfigEx_PauseLogics.end() ? nullptr : &*next;
}

void MatchPractice_Newbie::updateDelayTimeToPause(XNumber deltaTime) {
    if (delayTimeToPause <= 0) return;
    delayTimeToPause = manualMatchGuide ? 0 : delayTimeToPause - deltaTime;
    if (manualMatchGuide || delayTimeToPause > 0) return;
    playMode = PlayMode::Pause;
    const PauseLogic* const pause = getValidPauseLogic();
    if (!pause) return;
    if (pause->controlMode > 0) TeamA->pControllMode.setProperty(ControllMode(pause->controlMode));
    showGuide(pause->animId);
}

/// Eighths of the circle from +z clockwise, but the one around +z is 8. 0 is also a stick at rest.
static int sectorOf(XVector2 stick) {
    if (stick == XVector2()) return 0;
    const XNumber angle = 360 - XVector2::Angle360(XVector2::up, stick);
    return angle > 337.5_x || angle < 22.5_x ? 8 : int(angle / 45);
}

/// The first rule that asks for another direction, or for more time, keeps the rest from being looked at.
bool MatchPractice_Newbie::endsPause(const PauseLogic& pause, Player& player) {
    const int sector = sectorOf(player.pInputInfo.pInputWorldDirection().xz());
    const auto isHeld = [&](const std::string& name) {
        const std::optional<CmdType> command = valueOf<CmdType>(name);
        return !command || player.pInputInfo.isPressing(*command);
    };
    for (const PauseEnd& end : pause.endConditions) {
        if (end.quitTime && pausedTimeCount <= *end.quitTime) {
            player.pInputInfo.clearAll();
            return false;
        }
        if ((end.dir && *end.dir != sector) || (end.anyDir && sector == 0)) return false;
        if (std::ranges::all_of(end.inputCmds, isHeld)) return true;
    }
    return false;
}

void MatchPractice_Newbie::continuePlay() { playMode = isReplay ? PlayMode::Replay : PlayMode::Normal; }

void MatchPractice_Newbie::onLogicUpdate_pause(const FrameInfo& frame, XNumber deltaTime) {
    const auto* const answer = frame.getCommand<CmdNewbieUIEventData>(TeamCamp::A);
    if (answer && answer->type == LessonPage::Answer::GuideAgain) return guideAgain();
    pausedTimeCount += deltaTime;
    for (const Group& group : storyBarrierObstacleGroup) for (const auto& obstacle : group) obstacle->showPause(true);
    Player* const steered = TeamA->GetControllPlayer();
    if (!steered) return;
    comManual->parsePlayerInput({frame.getOperation(TeamCamp::A)}, *steered, deltaTime);
    PauseLogic* const pause = getValidPauseLogic();
    if (!pause) {
        continuePlay();
        showGuide(-1);
        if (runningConfigEx->control_mode >= 1) TeamA->pControllMode.setProperty(ControllMode(runningConfigEx->control_mode));
    } else if (endsPause(*pause, *steered)) {
        continuePlay();
        showGuide(pause->endAnimId);
        pause->excuted = true;
        delayTimeToUpdateControlMode = pause->resetControlModeDelayTime;
    }
}

// ---- what to do: a window when the step begins, and animations ----

void MatchPractice_Newbie::showTips() {
    initMatchWithRunningConfig();
    const StoryGuideConfigData& guide = runningStoryGuideConfigData;
    practiceInfoCallback = guide.info_ui.empty();      // there is nothing to read
    if (practiceInfoCallback) return;
    curSubState = SubState::ShowUI;
    openPage({.answer = LessonPage::Answer::PracticeInfoCallback, .window = guide.info_ui, .text = guide.opentalk});
}

void MatchPractice_Newbie::showGuide(int guideStep) const {
    constexpr int none = -1;
    if (guideStep == none || guideStep > 0) lessonAudience->showGuide(std::max(0, guideStep));
}

void MatchPractice_Newbie::showGuideWithObstacleIdIfNeeded(int obstacleId) {
    for (ObstacleGuideData& guide : obstacleGuideDataList)
        if (guide.obstacleId == obstacleId && !std::exchange(guide.isGuided, true)) showGuide(guide.guideStep);
}

void MatchPractice_Newbie::updateObstacles(XNumber deltaTime) {
    for (const Group& group : storyBarrierObstacleGroup) for (const auto& obstacle : group) obstacle->logicUpdate(deltaTime, *this);
    for (const Group& group : storyBarrierObstacleGroup) for (const auto& obstacle : group) obstacle->showPause(playMode == PlayMode::Pause);
}

// ---- demonstrations: clips that are played like a replay. Whoever has watched one has passed the guided run ----

void MatchPractice_Newbie::loadSnapVideo(const std::string& fileName) {
    replaySnapVideoStartTime = replaySnapVideoEndTime = 0;
    const std::string path = DataFiles::resolve(ResPath::SnapVideo + fileName + ResSuffix::SnapVideo);
    const std::optional<Bytes> bytes = XFile::Exists(path) ? XLz4File::loadBytes(path) : std::nullopt;
    if (!bytes) return;                                // then he plays it himself
    Reader in(*bytes);
    auto clip = read<std::optional<MatchSnapVideo>>(in);
    if (!in.ok() || !clip || clip->snapDatas.empty()) return XLogger::LogErrorFormat("{0}: {1}", path, in.ok() ? "an empty clip" : in.error());
    snapManager->setSnapDatas(std::move(clip->snapDatas));
    replaySnapVideoStartTime = snapManager->beginTime;
    replaySnapVideoEndTime = snapManager->endTime;
}

void MatchPractice_Newbie::playDemonstration() {
    audience->changeCamera({.state = CameraStateEnum::SnapVideo});
    Replay(replaySnapVideoStartTime, replaySnapVideoEndTime);
    replayNeedBack2Normal = false;
    replayRealEndCallBack = replayEndCallback = [this] {
        OnReplayEnd();
        ApplySnapShootData(beforeReplay, beforeReplay);
        curSubState = SubState::Success;
        switchMatch(getNextMatchState());
    };
}

void MatchPractice_Newbie::onReplayUpdate(XNumber deltaTime) {
    updateObstacles(deltaTime);
    stepLogicUpdate(deltaTime, nullptr);
}

/// Obstacles look at the men themselves, and the bar over his head shows how long the button was held.
void MatchPractice_Newbie::OnApplySnapShootData(const MatchSnapData& shown) {
    for (size_t i = 0; i < std::min(playerList.size(), shown.playerList.size()); ++i)
        playerList[i]->setPosition(shown.playerList[i].Position3D);
    Player* const steered = TeamA->GetControllPlayer();
    if (!steered) return;
    steered->pInputInfo.setEnergy(shown.teamACtrInputEnergy);
    steered->pInputInfo.setIsCharging(true);
}
