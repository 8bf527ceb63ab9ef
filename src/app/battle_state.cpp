#include "app/battle_state.h"

#include <stdexcept>

#include "animation/avatar.h"
#include "animation/motions.h"
#include "app/console/record_player.h"
#include "app/frames/record_file.h"
#include "app/game_manager.h"
#include "app/match_scene.h"
#include "config/settings/match.h"
#include "config/settings/switches.h"
#include "core/clock.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "football/input_word.h"
#include "football/quick_battle.h"
#include "football/sync_setting.h"
#include "match/data_collector.h"
#include "match/kinds/benches/bench.h"
#include "match/kinds/drills.h"
#include "match/kinds/match_factory.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/replay/coach_recorder.h"
#include "match/replay/snapshots.h"
#include "match/team/match_team.h"
#include "modules/cameras.h"
#include "modules/lobby/player.h"
#include "modules/module.h"
#include "net/services/battle_results.h"
#include "net/services/battle_room.h"
#include "platform/profilers.h"
#include "platform/services/client_logger.h"
#include "platform/services/lumeno.h"
#include "presentation/advertising.h"
#include "presentation/free_move_point.h"
#include "presentation/render_time.h"
#include "presentation/scene_parts.h"
#include "resources/manager.h"
#include "resources/settings.h"
#include "scripting/script.h"
#include "tools/analysis.h"
#include "ui/framework/windows.h"
#include "ui/windows/notices.h"

float GameBattleState::InitProgress() const {
    return 0.3f + 0.3f * otherInit + (render ? 0.4f * render->progress() : 0);
}

// ---- loading ----

static bool isPractice(MatchTypeEnum type) { return type == MatchTypeEnum::Practice_11v11 || type == MatchTypeEnum::Practice_Newbie; }

void GameBattleState::onEnter(const std::any& param) {
    const auto* const played = std::any_cast<RecordInfo>(&param);
    const auto* const info = std::any_cast<MatchInfo>(&param);
    if (!played && !info) throw std::invalid_argument("a match needs a set-up");
    isPlayBack = played;
    recordReplaySpeed = 1;
    setUp = played ? played->matchInfo : *info;
    room.rules.setGameType(setUp.pGameType);
    otherInit = 0;
    pause.setProperty(false);
    UIManager::Singleton().CloseAllButBattleBG();
    AudioModule::Instance().setBGMEnable(false, isPractice(setUp.pMatchType) ? MatchCommonConfig::Singleton().practiceBGMVolume : 0);
    ResManger::unloadAllUnused();
    record = std::make_unique<RecordInfo>(played ? *played : RecordInfo{.matchInfo = setUp});
    input = std::make_unique<InputManager>(setUp.pMatchType == MatchTypeEnum::Practice_Newbie);
    JoystickManager::InitKeyMap();
    input->initCustomHandButtonLogic();
    input->addCommand = [this](std::shared_ptr<ICommand> command) { commands.push_back(std::move(command)); };
    if (played) frameSync = std::make_unique<ReplayManager>(*record, [this] { endMatch(); });
    else if (isOnline()) frameSync = joinRoom();
    else frameSync = std::make_unique<PVEManager>(*record, [this] { return nextInput(); });
    const float interval = SyncSetting::intervalFloat();
    pacing.begin(isOnline() ? 1.2f * interval : 3 / interval, 2);      // alone it is a minute: as good as no limit
    enterRoom();
    Lumeno::setSceneAndStageId(setUp.pSceneId, setUp.stageInfo ? setUp.stageInfo->stageId : 0);
    Lumeno::Prepare();
    Lumeno::UploadInfo();
    loading = XCoroutineManager::Singleton().startCoroutine(load());
    runGuarded("State/EnterBattleState", [] { callService("State/EnterBattleState", "onEnter"); });
}

/// A match that cannot begin leads back to the lobby.
Routine GameBattleState::load() {
    bool isThere = false;
    try {
        co_await OnPreLoading();
        isThere = true;
    } catch (...) {
        logCurrentException("loading a match");
        GameManager::failure = std::current_exception();
    }
    loading = {};
    XTimeManager::Singleton().cancelCall(std::exchange(listening, 0));
    if (!isThere) co_return leaveBattle();
    const std::shared_ptr<BattleRoomData> online = BattleService::Singleton().room;
    if (online) BattleService::Singleton().C2RsLoadProcess(100);
    if (online && isOnline() && online->isOpponentLeaveRoom)
        UIManager::Singleton().open(
            Notice::one, NoticeParam{.content = GetLocalizedText("PVP_OPPONENT_LEAVE_ROOM"), .confirm = [] {
                GameManager::Singleton().changeStateNoLoading(GameStateEnum::Main);
            }});
}

Routine GameBattleState::OnPreLoading() {
    Instance = this;
    Commentary::isReviewed = GameManager::Singleton().isReviewed();
    MatchVenueShowTypeController::shown =
        isPractice(setUp.pMatchType) ? MatchVenueShowType::VenueAndDetail : FuncSwitchConfig::Singleton().Match_ShowType;
    Advertising::mayShowVideo = !isPractice(setUp.pMatchType) && !Commentary::isReviewed;
    co_await ModuleManager::onStartCor();
    co_await QAVMotionModule::Instance().loaded();
    groundConfigData = sceneOf(setUp);
    co_await engine::loadSceneLater(groundConfigData.res);
    setQuality(groundConfigData.res);
    ProfilerTimer::end("scene");

    for (auto* team : {&setUp.teamA, &setUp.teamB}) translateNames(*team);
    QAVAvatar::HFreqFrame = GameSettingModule::Instance().MotionAccuracy();
    mMatch = MatchFactory::create(setUp);
    mMatch->audience = &screen;
    mMatch->room = &room;
    if (mMatch->IsMatchNewbie()) {
        lesson = std::make_unique<LessonScreen>(screen, room);
        tutorial(*mMatch).lessonAudience = lesson.get();
    }
    mMatch->Create(setUp);
    if (GameManager::Singleton().writeCoachRecord)
        mMatch->coachRecorder = makeOwned<CoachRecorder>(*mMatch, "CoachRecords/");
    BattleService::Singleton().played.match = mMatch.get();
    mMatch->HookVerifyHash = [](int number, int value) { BattleService::Singleton().c2sVerifyHash(number, value); };
    ProfilerTimer::end("match");
    const bool isBench = dynamic_cast<const BenchMatch*>(mMatch.get());
    const int firstView = isBench ? BenchMatch::firstView : std::max(1, GameSettingModule::Instance().cameraMode());
    const BattleCameraConfigModule& views = BattleCameraConfigModule::Instance();
    const auto* const chosen = views.GetConfigById(firstView);
    if (const auto* const view = chosen ? chosen : views.GetConfigById(1)) screen.begin(*mMatch, *view);
    if (fastEndBattle) {
        endAtOnce();
        co_return;
    }
    otherInit = 0.5f;
    render = std::make_unique<MatchRender>(*mMatch, groundConfigData.res);
    screen.render = render.get();
    screen.shown = {mMatch.get(), input.get(), isPlayBack, render.get(), screen.camera.get(), &pause, screen.cover.get()};
    co_await render->load();
    ProfilerTimer::end("figures");
    screen.showMinimap(false);                         // until the match wants it
    mMatch->Back2Init();
    if (auto* const bench = dynamic_cast<BalancingRun*>(mMatch.get())) bench->tryOut();
    show(0);
    openWindows();
    if (mMatch->IsMatchPractice11v11() && !isPlayBack) openPractice();
    if (auto* const drill = dynamic_cast<MatchDrill*>(mMatch.get())) drill->clickedPoint = [this] { return clickedPoint(); };
    if (setUp.pMatchType == MatchTypeEnum::Practice_FreeMove && !isPlayBack) {
        runs = engine::newNode("FreeMovePoint");
        runs->add<FreeMoveShow>()->match = mMatch.get();
    }
    if (isOnline()) co_await catchUp();
    followSnapshots();
    co_await nextFrame();
    otherInit = 1;
}

/// The record player shows a match as it was seen, in place of playing its frames again. For that, matches keep all that
/// is seen of them.
void GameBattleState::followSnapshots() {
    if (!GameManager::Singleton().recordSnapData) return;
    if (!isPlayBack) {
        mMatch->snapManager->callback = [this](const MatchSnapData& snap) { record->snapDatas.push_back(snap); };
        return;
    }
    if (record->snapDatas.empty()) return;
    record->frameList.clear();
    frameSync = std::make_unique<PVEManager>(*record, [] { return FrameInput(); });    // who brings none wants to skip it
    mMatch->snapManager->setSnapDatas(record->snapDatas);
    const RunningMatch running(*mMatch);
    mMatch->Replay(0, mMatch->snapManager->endTime);
    mMatch->replayNeedSkip = mMatch->replayNeedStop = false;
    screen.closeWindow("FightSkip");
    screen.camera->changeState(CameraStateEnum::ReplayFree, std::shared_ptr<const FreeFlight>(RecordPlayerWindow::data));
}

void GameBattleState::endAtOnce() {
    const RunningMatch running(*mMatch);
    const QuickScore score = drawQuickScore(fastEndBattle, mMatch->random);
    mMatch->GetPlayTeam()->score = score.own;
    mMatch->GetOpponentTeam()->score = score.other;
    mMatch->halfState = HalfType::Over;
    mMatch->GameOver();
    leaveBattle();
}

/// A match that goes on where it was left plays its beginning unseen. On the training ground it may rest from the first
/// frame on, until the user has chosen.
bool GameBattleState::mayBeSeen() const {
    if (!GameManager::Singleton().onlineBoot() || !mMatch) return true;
    if (isPractice(setUp.pMatchType)) return pause.getProperty() || mMatch->realTimePassed > XNumber::half;
    if (mMatch->GameStateType() == MatchStateEnum::Leave) return true;
    const bool isStory =
        setUp.pMatchType == MatchTypeEnum::StoryStage && setUp.stageInfo && setUp.stageInfo->start_time >= 1;
    const int minute = isStory ? setUp.stageInfo->start_time : setUp.rebattleInfo.start_time;
    const XNumber played = mMatch->matchTimePassed + mMatch->firstHalfOverTime + mMatch->secondHalfOverTime;
    return minute < 1 || played > (isStory ? 1.8_x : 1_x) + 60 * minute;
}

void GameBattleState::writeRecord() {
    if (!frameSync || !mMatch || !mMatch->matchInfo || isPlayBack) return;
    frameSync->Finish();
    if (!needRecord(setUp.pMatchType)) return;
    addMoments(*record, *mMatch);
    const auto& online = BattleService::Singleton().room;
    std::string& name = record->matchInfo.recordFileNameInfo;
    if (name.empty())
        name = recordName(formatText("{0}_{1}", nameOf(setUp.mySide), online ? toString36(online->roomId) : "0"));
    keepRecord(name + (setUp.pSyncType == FrameSyncType::PVP ? "_pvp" : "_pve"), [this] { return packRecord(*record); },
               GamePlayerModule::Instance().folder());
    sendDetails(*mMatch, name);
}

void GameBattleState::watchAgain() {
    ThreadHelper::addTask([again = *record] { GameManager::Singleton().changeState(GameStateEnum::Battle, again); });
}

/// In the next frame, unless somebody else has ended it by then: now the match is in the middle of one.
void GameBattleState::leaveBattle() {
    if (!record) return;
    if (mMatch && mMatch->halfState != HalfType::Over) BattleService::Singleton().C2SAdvanceEndPVEGame();
    ThreadHelper::addTask([this, left = record.get()] {
        if (record.get() != left) return;
        if (mMatch) for (const Owned<IDataCollector>& collector : mMatch->dataCollectors) collector->Save();    // also of half a match
        // A match that could not begin will not do so the next time either.
        if (XAnalysis::injected && !GameManager::Singleton().onlineBoot() && otherInit == 1) {
            GameManager::Singleton().changeStateNoLoading(GameStateEnum::Empty);
            return GameManager::Singleton().enterLocalBattle();
        }
        const GameType game = setUp.pGameType;         // the lobby need not know that nobody else was found
        const bool isSearched = game == GameType::MatchAI || game == GameType::RankAI;
        const MatchTypeEnum type = isSearched ? MatchTypeEnum::Online_11v11 : setUp.pMatchType;
        GameManager::Singleton().changeStateNoLoading(GameStateEnum::Main, type);
    });
}

void GameBattleState::endMatch() {
    const RunningMatch running(*mMatch);
    mMatch->TerminateAndLeave();
}

void GameBattleState::onLeave() {
    if (loading) XCoroutineManager::Singleton().stopCoroutine(std::exchange(loading, {}));
    XTimeManager::Singleton().cancelCall(std::exchange(listening, 0));
    BattleService::Singleton().leaveMatch();
    Lumeno::setSceneAndStageId(0, 0);
    writeRecord();
    pacing.end();
    if (XAnalysis::injected) XAnalysis::output();
    UIManager::Singleton().setAllEnable(true);
    screen.closeWindows();                             // before what they read
    screen.shown = {};
    if (runs) runs->setActive(false), engine::destroy(std::exchange(runs, {}));     // it would look at the match once more
    lesson = nullptr;
    BattleService::Singleton().release();
    BattleService::Singleton().game.end = {};
    frameSync = nullptr;
    input = nullptr;
    commands.clear();
    screen.render = nullptr;
    render = nullptr;
    screen.end();
    mMatch = nullptr;
    record = nullptr;
    Instance = nullptr;
    MatchVenueShowTypeController::shown.reset();       // training has no spectators, the lobby does
    Advertising::mayShowVideo = false;
    XTimeManager::Singleton().setWorldTimeScale(1);
    restoreQuality();
    ResManger::unloadAllUnused();
}

// ---- the frame pump ----

FrameInput GameBattleState::nextInput() {
    FrameInput next{.Operation = input->GetCurrentLocalInput(setUp.mySide)};
    if (XAnalysis::injected) next.Operation |= InputWord::skip;        // nobody is there to watch
    if (commands.empty()) return next;
    next.Command = std::move(commands.front());
    commands.pop_front();
    return next;
}

void GameBattleState::onUpdate() {
    if (mMatch && !isPlayBack) ClientLogger::Singleton().recordFps(frameClock.unscaledDelta);
    pictures.time += frameClock.unscaledDelta, ++pictures.count;
    if (pictures.time >= 3) pictures = {.average = float(pictures.count) / pictures.time};
    if (!pause.getProperty()) nextUpdate(pacing.lasted(frameClock.delta) * recordReplaySpeed);
}

void GameBattleState::runFrame() {
    const FrameInfo frame = frameSync->DequeueFrame();
    const auto isLeaving = [this] { return mMatch->GameStateType() == MatchStateEnum::Leave; };
    const bool wasLeaving = isLeaving();
    const bool wasReplay = mMatch->playMode == PlayMode::Replay;
    mMatch->FixedUpdate(frame);
    if (wasReplay && mMatch->playMode != PlayMode::Replay) input->endReplay();
    if (isLeaving() && !wasLeaving) recordReplaySpeed = 1;         // or the closing show would rush by
    screen.onLogicUpdate(*mMatch);
}

void GameBattleState::nextUpdate(float deltaTime) {
    if (mMatch->over) return;
    input->setControllMode(mMatch->GetPlayTeam()->pControllMode.getProperty());
    input->onUpdate();
    BattleService::Singleton().update();
    frameSync->OnUpdate(deltaTime);
    const int waiting = frameSync->FrameCount();
    BattleService::Singleton().countWaiting(waiting);
    show(pacing.run(waiting, deltaTime, [this] { runFrame(); }));
    if (XAnalysis::injected && mMatch->GameStateType() == MatchStateEnum::Leave) leaveBattle();
}

void GameBattleState::show(float deltaTime) {
    renderTime = deltaTime;
    render->onRenderUpdate(pacing.lerp());
    screen.onRenderUpdate(pacing.deltaTimeRender * float(mMatch->replayTimeScale));
}
