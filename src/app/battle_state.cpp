#include "app/battle_state.h"

#include <cmath>
#include <stdexcept>

#include "animation/avatar.h"
#include "animation/motions.h"
#include "app/console/record_player.h"
#include "app/frames/record_file.h"
#include "app/game_manager.h"
#include "config/settings/constants.h"
#include "config/settings/login.h"
#include "config/settings/match.h"
#include "config/settings/switches.h"
#include "core/clock.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "engine/debug_gui.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/shown.h"
#include "football/commands.h"
#include "football/input_word.h"
#include "football/quick_battle.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/data_collector.h"
#include "match/kinds/benches/bench.h"
#include "match/kinds/drills.h"
#include "match/kinds/match_factory.h"
#include "match/kinds/tutorial/tutorial_match.h"
#include "match/replay/coach_recorder.h"
#include "match/replay/snapshots.h"
#include "match/team/match_team.h"
#include "modules/cameras.h"
#include "modules/lobby/line_up.h"
#include "modules/lobby/player.h"
#include "modules/module.h"
#include "net/services/battle_results.h"
#include "net/services/battle_room.h"
#include "platform/services/client_logger.h"
#include "platform/services/lumeno.h"
#include "presentation/advertising.h"
#include "presentation/flat_shadow.h"
#include "presentation/free_move_point.h"
#include "presentation/render_time.h"
#include "presentation/scene_parts.h"
#include "resources/manager.h"
#include "resources/settings.h"
#include "scripting/script.h"
#include "serialization/data_files.h"
#include "tools/analysis.h"
#include "ui/framework/windows.h"
#include "ui/windows/head_bars.h"
#include "ui/windows/kicker.h"
#include "ui/windows/notices.h"
#include "ui/windows/practice.h"
#include "ui/windows/property_benches.h"

float GameBattleState::InitProgress() const {
    return 0.3f + 0.3f * otherInit + (render ? 0.4f * render->progress() : 0);
}

// ---- loading ----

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
    const bool isPractice = setUp.pMatchType == MatchTypeEnum::Practice_11v11 || setUp.pMatchType == MatchTypeEnum::Practice_Newbie;
    AudioModule::Instance().setBGMEnable(false, isPractice ? MatchCommonConfig::Singleton().practiceBGMVolume : 0);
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
    pacing.begin(isOnline() ? 1.2f * interval : 3 / interval, 2);
    enterRoom();
    Lumeno::setSceneAndStageId(setUp.pSceneId, setUp.stageInfo ? setUp.stageInfo->stageId : 0);
    Lumeno::Prepare();
    Lumeno::UploadInfo();
    loading = XCoroutineManager::Singleton().startCoroutine(load());
    runGuarded("State/EnterBattleState", [] { callService("State/EnterBattleState", "onEnter"); });
}

bool GameBattleState::isOnline() const {
    return !isPlayBack && setUp.pSyncType == FrameSyncType::PVP && BattleService::Singleton().room;
}

/// The lobby's servers follow the match. One that is watched, or that began without the lobby, interests nobody.
void GameBattleState::enterRoom() {
    BattleService& service = BattleService::Singleton();
    if (isPlayBack) service.release();
    if (!service.room) return;
    service.room->info = setUp;
    service.played = {.match = nullptr, .record = record.get()};
    service.C2SStartPVEGame();
}

/// Both devices play what the server sends.
std::unique_ptr<FrameSyncManager> GameBattleState::joinRoom() {
    BattleService& service = BattleService::Singleton();
    auto source = std::make_unique<PVPManager>(*record, PVPManager::Room{
        .input = [this] { return nextInput(); },
        .send = [&service](const FrameInput& now) { service.C2RsClientInput(now.Operation, now.Command); },
        .isOver = [&service] { return !service.room || service.room->state.getProperty() == msg_struct::RoomStateE::KEndBattle; },
        .onlySkip = [this] { return input->GetCurrentLocalInputOnlySkip(); },
        .own = setUp.mySide});
    service.room->frames.callback = [frames = source.get()](const FrameInfo& frame) { frames->OnPlayFrameData(frame); };
    listening = XTimeManager::Singleton().tickUpdate([&service] { service.update(); });
    return source;
}

/// Who comes late to a match plays at once what he has missed, and neither sees nor hears it. What ends the match while
/// it loads has to wait for that too.
Routine GameBattleState::catchUp() {
    BattleService& service = BattleService::Singleton();
    mMatch->isFastReach = true;
    for (double rested = Clock::real(); mMatch->isFastReach && frameSync->FrameCount() > FramePacing::tooManyFrames;) {
        runFrame();
        if (Clock::real() - rested < 1) continue;
        otherInit = std::lerp(0.6f, 0.99f, std::min(float(FramePacing::tooManyFrames) / float(frameSync->FrameCount() + 1), 1.f));
        co_await nextFrame();
        rested = Clock::real();
    }
    if (!std::exchange(mMatch->isFastReach, false)) frameSync->clearAll();     // it has ended meanwhile
    service.game.end = [this](msg_struct::Rs2CNotice_EndBattle::Reason reason, bool byOther) {
        endByServer(reason, byOther);
    };
    service.judgeAdmit();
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

static bool isReviewed() {
    const int edition = GameManager::Singleton().auditFlag;
    return edition == 1 || edition == 2;
}

void GameBattleState::translateNames(std::optional<TeamInfo>& team) {
    if (!team) return;
    for (auto* men : {&team->playerList, &team->benchPlayerList})
        for (auto& man : *men)
            if (man) for (PlayerPropertyConfigData* card : {&man->config, &man->recordConfig}) card->name = getName(*card, isReviewed());
}

static bool isPractice(MatchTypeEnum type) { return type == MatchTypeEnum::Practice_11v11 || type == MatchTypeEnum::Practice_Newbie; }

Routine GameBattleState::OnPreLoading() {
    Instance = this;
    Commentary::isReviewed = isReviewed();
    MatchVenueShowTypeController::shown =
        isPractice(setUp.pMatchType) ? MatchVenueShowType::VenueAndDetail : FuncSwitchConfig::Singleton().Match_ShowType;
    Advertising::mayShowVideo = !isPractice(setUp.pMatchType) && !Commentary::isReviewed;
    co_await ModuleManager::onStartCor();
    co_await QAVMotionModule::Instance().loaded();
    groundConfigData = ClubGroundModule::Instance().GetGround(setUp.pSceneId, setUp.pSceneTimestamp, setUp.pSceneTimezone)
                           .value_or(PlaygroundConfigData{.res = "pitch"});
    co_await engine::loadSceneLater(groundConfigData.res);
    setQuality(groundConfigData.res);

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
    const bool isBench = dynamic_cast<const BenchMatch*>(mMatch.get());
    const int firstView = isBench ? BenchMatch::firstView : std::max(1, GameSettingModule::Instance().cameraMode());
    if (const auto* const view = BattleCameraConfigModule::Instance().GetConfigById(firstView))
        screen.begin(*mMatch, *view);
    if (fastEndBattle) {
        endAtOnce();
        co_return;
    }
    otherInit = 0.5f;
    render = std::make_unique<MatchRender>(*mMatch, groundConfigData.res);
    screen.render = render.get();
    screen.shown = {mMatch.get(), input.get(), isPlayBack, render.get(), screen.camera.get(), &pause, screen.cover.get()};
    co_await render->load();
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

/// The frame in which somebody points is recorded with the place.
std::optional<XVector2> GameBattleState::clickedPoint() {
    const int frame = mMatch->FrameIndex;
    if (isPlayBack) {
        const std::optional<XVector3> click = frameSync->GetClick(frame);
        return click ? std::optional(XVector2(click->y, click->z)) : std::nullopt;
    }
    const auto& fingers = engine::input::fingers();
    const auto camera = engine::mainCamera();
    if (fingers.empty() || !camera) return {};
    const vec2 at = fingers.front().at;
    const engine::Ray ray = camera->ray({at.x / float(engine::screen().width), at.y / float(engine::screen().height)});
    const vec3 place = groundPoint(ray);
    constexpr float farthest = 200;                    // else he points at the sky
    if (ray.direction.y >= 0 || length(place - ray.start) > farthest) return {};
    const XVector2 point = toFixed(place).xz();
    record->clickList.push_back({frame, point.x, point.y});
    return point;
}

void GameBattleState::openWindows() {
    const PerformanceTestConfig& test = PerformanceTestConfig::Singleton();
    if (test.CloseAllUI || test.CloseFightUI || test.CloseDisplay) {
        UIManager::Singleton().CloseAll();
        return UIManager::Singleton().setAllEnable(!test.CloseAllUI);
    }
    const bool hasOwnWindows = setUp.pMatchType == MatchTypeEnum::Practice_Property || setUp.pMatchType == MatchTypeEnum::Practice_FreeMove;
    if (!hasOwnWindows) UIManager::Singleton().open(FightWindow::path, FightControls{
        .match = mMatch.get(), .input = input.get(), .pause = &pause, .isFastForwarding = &pacing.isFastForwarding, .isPlayBack = isPlayBack,
        .leave = [this] { leaveBattle(); }, .nextCamera = [this] { showNextView(); },
        .giveUp = [this] { giveUp(); }, .camera = [this] { return screen.camera ? screen.camera->view->id : 1; }, .rules = &room.rules, .record = record.get(),
        .setSpeed = [this](float speed) { SetRecordReplaySpeed(speed); }, .restart = [this] { watchAgain(); }});
    for (const char* over : {MeshFightHeadBarWindow::path, KickerPanel::path}) UIManager::Singleton().open(over, screen.shown);
    const auto effects = ClubGroundModule::Instance().GetGroundEffectConfig(groundConfigData.res);
    if (effects && !effects->extra_window.empty()) {
        registerWindow<FightExtraWindow>(effects->extra_window);
        UIManager::Singleton().open(effects->extra_window, screen.shown);
    }
    if (mMatch->GameStateType() == MatchStateEnum::eEntry)         // which had nothing to hide when it began
        for (const char* window : {"FightWindow", "FightHeadBarWindow"}) screen.showWindow(window, false);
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

/// A script says with what the training begins, or lets the user choose.
void GameBattleState::openPractice() {
    UIManager::Singleton().open(PracticePanel::path, screen.shown);
    if (GameManager::Singleton().pBootState == GameStateEnum::Battle) UIManager::Singleton().open(Practice_ChargingWindow::path, screen.shown);
    constexpr const char* choice = "Fight/Fight_practice_pause";
    const int first = callService<int>(choice, "quickStartPracticeType").value_or(0);
    if (first < int(PracticeType::FreeBattle) || first > int(PracticeType::SingleTraining)) {
        UIManager::Singleton().openLuaWindow(choice);
        return;
    }
    auto command = std::make_shared<CmdReqChangePractice11PracticeType>();
    command->type = PracticeType(first);
    room.sendCommand(std::move(command));
}

/// A shadow map for 25 figures is too much for small phones: there, and under floodlights, shadows lie flat on the ground.
void GameBattleState::setQuality(const std::string& scene) {
    constexpr int ofFloodlights = 2;
    engine::Quality& quality = engine::quality();
    const auto* const pitch = ClubGroundModule::Instance().GetGroundEffectConfig(scene);
    hasFloodlights = pitch && pitch->player_shadow_type == ofFloodlights;
    const bool hasShadowMap = !hasFloodlights && GameManager::MemoryEnough() && GameSettingModule::Instance().useRealShadowInMatch();
    quality.shadows = hasShadowMap ? engine::Shadow::hard : engine::Shadow::none;
    quality.shadowMap = 2048;
    quality.shadowDistance = 90;
    quality.skinWeights = PerformanceTestConfig::Singleton().blendWeights;
    engine::Shader::find("lit")->maxDetail = GameSettingModule::Instance().nbrBaseMaxLOD();
}
void GameBattleState::restoreQuality() { engine::Shader::find("lit")->maxDetail = ConstConfig::Singleton().nbrBaseHighLOD; }

/// A match that goes on where it was left plays its beginning unseen. On the training ground it may rest from the first
/// frame on, until the user has chosen.
bool GameBattleState::mayBeSeen() const {
    if (!GameManager::Singleton().onlineBoot() || !mMatch) return true;
    if (isPractice(setUp.pMatchType)) return pause.getProperty() || mMatch->realTimePassed > XNumber::half;
    if (mMatch->GameStateType() == MatchStateEnum::Leave) return true;
    const bool isStory =
        setUp.pMatchType == MatchTypeEnum::StoryStage && setUp.stageInfo && setUp.stageInfo->start_time >= 1;
    const int minute = isStory ? setUp.stageInfo->start_time : setUp.rebattleInfo.start_time;
    return minute < 1 || mMatch->matchTimePassed > (isStory ? 1.8_x : 1_x) + 60 * minute;
}

void GameBattleState::showNextView() {
    if (!screen.camera) return;
    if (const auto* const next = BattleCameraConfigModule::Instance().GetNextConfigById(screen.camera->view->id)) screen.camera->view = next;
    if (!isPlayBack) GameSettingModule::Instance().SetCameraMode(screen.camera->view->id);
    screen.resetCamera();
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

/// The other one has given up or is gone, or the devices no longer play the same match.
void GameBattleState::endByServer(msg_struct::Rs2CNotice_EndBattle::Reason reason, bool byOther) {
    const bool differs = reason == msg_struct::Rs2CNotice_EndBattle::Reason::VerifyDataNotEqual;
    const MatchTeam &own = *mMatch->GetPlayTeam(), &other = *mMatch->GetOpponentTeam();
    if (!differs) (byOther ? mMatch->GetOpponentTeam() : mMatch->GetPlayTeam())->GiveUp();
    if (differs || byOther)
        UIManager::Singleton().open(
            Notice::one, NoticeParam{.content = differs ? GetLocalizedText("CODETEXT_FIGHT_UNSYNC")
                                                        : formatText(GetLocalizedText("CODETEXT_PVP_OPPONENT_GIVEUP"),
                                                                     own.score, other.score),
                                     .time2AutoClose = 3});
    endMatch();
}

/// Against another player the server ends the match.
void GameBattleState::giveUp() {
    if (mMatch->halfState == HalfType::Over) return;   // the result stands
    BattleService& service = BattleService::Singleton();
    if (service.room && !service.room->isPve()) return service.C2RsAdmitDefeat();
    mMatch->GetPlayTeam()->GiveUp();
    endMatch();
    for (const char* window : {"Penaltykicklist", "FightSkip"}) screen.closeWindow(window);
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
    BattleService::Singleton().played = {};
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

void GameBattleState::onGUI() const {
    if (!mMatch) return;
    const engine::gui::Style style{.size = 22};
    const auto tell = [&style](const char* name, const std::string& value, float x, float y) {
        engine::gui::label(name, style, {100, y, 200, 50});
        engine::gui::label(value, style, {x, y, 100, 50});
    };
    const InputWord own{mMatch->getClientInput(setUp.mySide)};
    const vec2 stick = toFloat(own.getHVDirection());
    engine::gui::line({50, 50}, {50 + 50 * stick.x, 50 - 50 * stick.y});
    tell("Kick Ball Count: ", toText(mMatch->ball->kickedCount), 320, 300);
    tell("FPS:", formatText("{0:F1}", 1 / std::max(frameClock.unscaledDelta, 0.001f)), 300, 350);
    tell("FPS_avg:", formatText("{0:F1}", pictures.average), 300, 400);
}

void GameBattleState::runFrame() {
    const FrameInfo frame = frameSync->DequeueFrame();
    const auto isLeaving = [this] { return mMatch->GameStateType() == MatchStateEnum::Leave; };
    const bool wasLeaving = isLeaving();
    const bool wasReplay = mMatch->playMode == PlayMode::Replay;
    mMatch->FixedUpdate(frame);
    if (wasReplay && mMatch->playMode != PlayMode::Replay) input->clearAllVirtual(ControllMode::Attack);       // it meant the replay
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
