// Replays. Every frame of play leaves a snapshot, and a replay shows some of them again while the match stands still. All
// devices show it in the same frames, since play goes on right after it.
#include "config/tables/camera.h"
#include "core/log.h"
#include "football/coach_records.h"
#include "football/sync_setting.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/narrator.h"
#include "match/pitch/ground_component.h"
#include "match/replay/clip_files.h"
#include "match/replay/snapshots.h"
#include "match/replay/transitions.h"
#include "modules/replays.h"

// ---- snapshots ----

/// Calls `each(man, his pose in each of the snapshots)` for footballers and officials.
template <class Each, class... Snaps> static void everyPose(const GameMatch& match, Each each, Snaps&... snaps) {
    const size_t count = std::min({match.playerList.size(), snaps.playerList.size()...});
    for (size_t i = 0; i < count; ++i) each(*match.playerList[i], snaps.playerList[i]...);
    if (match.refereeMan) each(*match.refereeMan, snaps.referees...);
    if (match.leftLinesman) each(*match.leftLinesman, snaps.leftLinesman...);
    if (match.rightLinesman) each(*match.rightLinesman, snaps.rightLinesman...);
}

void GameMatch::TakeSnapShootData(MatchSnapData& data) const {
    data.realTime = realTimePassed;
    data.ballpos = ball->position;
    data.rotate_w = ball->rotate_w;
    everyPose(*this, [](const Player& man, PlayerSnapData& pose) { man.TakeSnapShootData(pose); }, data);
}

void GameMatch::ApplySnapShootData(const MatchSnapData& previous, const MatchSnapData& current) {
    realTimePassed = current.realTime;
    ball->lastPosition = previous.ballpos;
    ball->position = current.ballpos;
    ball->rotate_w = current.rotate_w;
    const auto apply = [](Player& man, const PlayerSnapData& before, const PlayerSnapData& now) {
        man.ApplySnapShootData(before, now);
    };
    everyPose(*this, apply, previous, current);
}

// ---- the replay's clock ----

void GameMatch::Replay(XNumber startTime, XNumber endTime) {
    startTime = std::max(startTime, snapManager->beginTime);
    endTime = std::min(endTime, snapManager->endTime);
    if (playMode != PlayMode::Replay) {
        replayTempRealTime = realTimePassed;
        playMode = PlayMode::Replay;
        beforeReplay = newSnapshot();
        TakeSnapShootData(beforeReplay);
    }
    isNormalSkipping = false;
    replayStartTime = replayCurrentTime = startTime;
    replayEndTime = endTime;
    replayNeedSkip = false;
    replayNeedStop = true;
    if (needTakeReplay && !IsMatchNewbie()) openFightSkip();
}

void GameMatch::replayLogicUpdate() {
    if (teamAWannaSkip && teamBWannaSkip && halfState != HalfType::Over) replayNeedSkip = true;
    const bool isFirst = replayCurrentTime == replayStartTime;
    const XNumber previous = replayCurrentTime;
    if (replayCurrentTime < replayEndTime) {
        replayCurrentTime = std::min(replayCurrentTime + SyncSetting::interval * replayTimeScale, replayEndTime);
        if (replayCurrentTime >= replaySpeedData.time) replaySpeed = replayTimeScale = replaySpeedData.speed;
        ReplyTimeHook(replayCurrentTime);
    }
    showSnapshots(previous, replayCurrentTime);
    if (isFirst) onReplayFirst();
    if (IsMatchNewbie()) tutorial(*this).onReplayUpdate(SyncSetting::interval);
    onUpdateTransition(SyncSetting::interval);
    if (replayNeedSkip) {
        replayNeedBack2Normal = true;
        replayEndCallback = replayRealEndCallBack;
    }
    const bool isOver = replayNeedSkip || replayCurrentTime >= replayEndTime - 0.2_x * replayTimeScale;
    if (!replayNeedStop || !isOver) return;
    onExitReplay([this] { OnReplayEnd(); }, false);
    replayNeedStop = false;
}

void GameMatch::showSnapshots(XNumber previousTime, XNumber time) {
    const auto previous = snapManager->getTimeData(previousTime), current = snapManager->getTimeData(time);
    if (!previous || !current) return XLogger::LogError("回放的数据找不到");
    const MatchSnapData shown = ::lerp(*current->left, *current->right, current->lerp);
    ApplySnapShootData(::lerp(*previous->left, *previous->right, previous->lerp), shown);
    if (IsMatchNewbie()) tutorial(*this).OnApplySnapShootData(shown);
}

void GameMatch::onReplayFirst() {
    if (!room->isPlayBack() && !IsMatchNewbie()) {
        audience->showWindow("FightWindow", false);
        audience->showWindow("FightHeadBarWindow", false);
    }
    audience->showMinimap(false);
    audience->resetCamera();
    for (Player* player : playerList) player->ResetMotion();
    for (Player* official : {refereeMan, leftLinesman, rightLinesman}) if (official) official->ResetMotion();
    audience->clearPassArrow(true);
    ball->HideBallFallingTarget();
    replayTimeScale = replaySpeed;
}

void GameMatch::PlayCoachRecord(const std::string& name) {
    std::optional<CoachRecordInfo> clip = loadRecordedClip("CoachRecords/" + name + ".snap");
    if (!clip || playMode != PlayMode::Normal) return;
    // Its own snapshots come back afterwards.
    const auto own = std::make_shared<Owned<SnapManager>>(std::move(snapManager));
    snapManager = makeOwned<SnapManager>(std::move(clip->SnapDatas));
    Replay(snapManager->beginTime, snapManager->endTime);
    replaySpeedData = {snapManager->endTime, 1};
    replayNeedBack2Normal = true;
    replayRealEndCallBack = replayEndCallback = [this, own] { snapManager = std::move(*own); };
}

void GameMatch::onExitReplay(std::function<void()> other, bool closeBattleInfo) {
    if (closeBattleInfo) audience->hideBattleInfo(mTransitionAnim->secondRestTime);
    playTransition([this, other = std::move(other)] {
        isNormalSkipping = false;
        const std::function<void()> end = replayEndCallback;   // it may start the next replay
        if (!end) return XLogger::LogError("异常的退出了,是不是强制离开了???");
        const bool isLast = replayNeedBack2Normal;
        // What follows finds everybody where play left him, and the time at which it did.
        if (isLast && playMode == PlayMode::Replay) ApplySnapShootData(beforeReplay, beforeReplay);
        end();
        if (isLast && other) other();
    });
}

void GameMatch::OnReplayEnd() {
    realTimePassed = replayTempRealTime;
    replayNeedSkip = false;
    if (!needTakeReplay) return;
    if (playMode != PlayMode::Substitution) playMode = PlayMode::Normal;
    audience->closeWindow("FightSkip");
    audience->showWindow("FightWindow", true);
    audience->showWindow("FightHeadBarWindow", true);
    replaySpeed = replayTimeScale = 1;
    audience->hideOffsideLine();
}

/// Whoever watches a recorded match can only skip its end.
void GameMatch::openFightSkip() {
    if (!room->isPlayBack() || !CurrentState() || GameStateType() == MatchStateEnum::Leave)
        audience->openWindow("FightSkip");
}

// ---- one stretch of time ----

void GameMatch::EnterReplay(XNumber startTime, XNumber endTime, XNumber speed, std::function<void()> begin,
                            std::function<void()> end) {
    replayNeedBack2Normal = true;
    replayRealEndCallBack = replayEndCallback = std::move(end);
    replaySpeedData = {0, speed};
    crossTransition([=, this, begin = std::move(begin)] {
        comGround->onMsgDeploy();
        Replay(startTime, endTime);
        if (begin) begin();
    });
}

// ---- several lenses, one after the other ----

void GameMatch::EnterABListPlay(ReplayType type, XNumber delay, XNumber timeEvent, std::function<void()> end) {
    const int area = ReplayDataModule::GetArea(ball->lastKickData.lastKickPos);
    auto lenses = ReplayDataModule::Instance().GetConfigList(type, area);
    if (lenses.empty()) return playTransition(std::move(end), delay);      // or the match would wait for ever
    // It does not reach back beyond the last stoppage.
    XNumber reach = realTimePassed - lastMatchStateChangedTime - SyncSetting::ms166;
    if (GameStateType() == MatchStateEnum::eCornerKick) reach = XNumber::MaxValue;
    else if (ball->LastKickType() == BallKickType::FreeKick || ball->LastLastKickType == BallKickType::FreeKick)
        reach += SyncSetting::ms666;
    else if (reach < 0) reach = lenses[0]->timeBefore;

    const XNumber kickTime = ball->lastKickParam.beKickedTime;
    replayRealEndCallBack = std::move(end);
    replayList = {type, std::move(lenses), timeEvent, kickTime, reach};
    if (replayList.lenses[0]->replayPoint == int(ReplayPoint::LastKickTime)) replayList.eventTime = kickTime;
    openFightSkip();
    playTransition([this] { if (halfState != HalfType::Over) showLens(0); }, delay);
}

void GameMatch::showLens(size_t index) {
    constexpr size_t mostLenses = 3;
    if (halfState == HalfType::Over) return;
    const ReplayLensConfigItem& lens = *replayList.lenses[index];
    const CameraReplay* const camera = ReplayDataModule::Instance().GetRandomCameraByList(lens.cameras);
    XNumber key = replayList.eventTime;
    if (index > 0) key = lens.replayPoint == int(ReplayPoint::LastKickTime) ? replayList.kickTime : realTimePassed;
    if (replayList.type == ReplayType::GoalKick || replayList.type == ReplayType::PenaltyKick)
        narrator->Focus(NarratorEvent(int(NarratorEvent::GoalReplay_1) + int(index)));
    if (index == 0) comGround->onMsgDeploy();
    Replay(key - std::min(replayList.reach, lens.timeBefore), replayList.eventTime + lens.timeAfter);
    replaySpeed = lens.ratioBefore;
    if (index > 0) replayTimeScale = replaySpeed;
    replaySpeedData = {key, lens.ratioAfter};
    replayNeedBack2Normal = index + 1 == std::min(replayList.lenses.size(), mostLenses);
    if (replayNeedBack2Normal) replayEndCallback = replayRealEndCallBack;
    else replayEndCallback = [=, this] { showLens(index + 1); };
    audience->changeCamera({.state = CameraStateEnum::Replay_GoalAB, .replay = camera});
}
