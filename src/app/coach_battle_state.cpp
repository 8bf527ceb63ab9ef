#include "app/coach_battle_state.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "app/game_manager.h"
#include "app/match_scene.h"
#include "coach/player/player.h"
#include "coach/set_up.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "config/settings/switches.h"
#include "core/clock.h"
#include "core/log.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "football/coach_commands.h"
#include "football/sync_setting.h"
#include "match/kinds/set_up.h"
#include "match/team/statistics.h"
#include "modules/lobby/line_up.h"
#include "modules/lobby/player.h"
#include "modules/module.h"
#include "net/services/battle_entry.h"
#include "net/services/battle_room.h"
#include "platform/profilers.h"
#include "presentation/audio.h"
#include "presentation/coach/plan_view.h"
#include "presentation/commentary.h"
#include "presentation/scene_parts.h"
#include "resources/manager.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/json.h"
#include "tools/analysis.h"
#include "tools/object_graph.h"
#include "ui/framework/markers.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/banners.h"

static constexpr const char* service = "BattleService";

/// A picture may last a tenth of a second. All frames that wait may run in one: the source keeps few.
static void beginPacing(FramePacing& pacing) { pacing.begin(0.1f, FramePacing::tooManyFrames); }

template <class Play> static float run(FramePacing& pacing, CFrameManager& frames, float deltaTime, Play play) {
    frames.OnUpdate(deltaTime);
    return pacing.run(frames.FrameCount(), deltaTime, [&] { play(frames.DequeueFrame().get()); });
}

static void sendMeasured(FramePacing& pacing) {
    pacing.end();
    if (XAnalysis::injected) XAnalysis::output();
}

/// After a match: the lobby's sounds and speed, and nothing of it in memory.
static void tidyUp() {
    constexpr int lobbyMusic = 25;
    AudioModule::Instance().playCrowd(0);
    AudioModule::Instance().setEnableCheckNewbie(false);
    AudioModule::Instance().playBGM(lobbyMusic);
    XTimeManager::Singleton().setWorldTimeScale(1);
    restoreQuality();
    MatchVenueShowTypeController::shown.reset();
    ResManger::unloadAllUnused();
}

// ---- a match that is watched ----

static const std::string windows = "UI/Fight/";
/// In the next frame: a window of the match may ask for it, and ends with the match.
static void leaveMatch() {
    ThreadHelper::addTask([] {
        if (CoachGameBattleState::Instance) GameManager::Singleton().changeState(GameStateEnum::Main);
    });
}

void CoachGameBattleState::Screen::openWindow(std::string_view name) {
    const MatchShown shown{.coachMatch = Instance->playedMatch(), .leaveCoachMatch = leaveMatch};
    UIManager::Singleton().open(windows + std::string(name), shown);
}
void CoachGameBattleState::Screen::closeWindow(std::string_view name) {
    UIManager::Singleton().close(windows + std::string(name));
}
void CoachGameBattleState::Screen::showTransition(int state) {
    callService("Fight/FightTransitionWindow02", "ShowState", state);
}
/// What the scripts do then may end the match, too. The window with the result leads back to the lobby.
void CoachGameBattleState::Screen::endBattle() {
    ThreadHelper::addTask([] {
        if (!Instance) return;
        const GameStateEnum boot = GameManager::Singleton().pBootState;        // a match that is only tried has no such end
        if (boot != GameStateEnum::CoachBattle && boot != GameStateEnum::CoachBattleTest) callService(service, "OnCoachBattleEnd", false);
        if (Instance && !UIManager::Singleton().isOpen(windows + "FightSettlement")) leaveMatch();
    });
}
PlayerPropertyConfigData CoachGameBattleState::Screen::cardOf(int templateId) { return GetOfficialConfig(templateId); }
FormationPosition CoachGameBattleState::Screen::shownPosition(int formationId, FormationPoint place) {
    return GetPlayerFormationPositionInLineup(formationId, int(place));
}

void CoachGameBattleState::onEnter(const std::any& param) {
    const auto* const played = std::any_cast<CRecordInfo>(&param);
    const auto* const info = std::any_cast<CMatchInfo>(&param);
    if (!played && !info) throw std::invalid_argument("a coach match needs a set-up");
    matchInfo = played ? played->matchInfo : *info;
    record = std::make_unique<CRecordInfo>(played ? *played : CRecordInfo{matchInfo, {}});
    otherInit = 0;
    screen.hearsSkip = false;
    beginPacing(pacing);
    pause.setProperty(false);
    UIManager::Singleton().CloseAllButBattleBG();
    ResManger::unloadAllUnused();
    const auto nextCommand = [this]() -> std::shared_ptr<ICommand> {
        if (commands.empty()) return nullptr;
        const auto next = std::move(commands.front());
        commands.pop_front();
        return next;
    };
    frameSync = std::make_unique<CFrameManager>(*record, CFrameManager::Options{
        .isReplay = played != nullptr, .nextCommand = nextCommand,
        .exportScript = GameManager::Singleton().exportCoachScript, .owner = GamePlayerModule::Instance().folder()});
    loading = XCoroutineManager::Singleton().startCoroutine(load());
}

/// A match that cannot begin leads back to the lobby.
Routine CoachGameBattleState::load() {
    try {
        co_await OnPreLoading();
        GameManager::Singleton().stateMachine().stayDuring([this] { begin(); });
        co_return;
    } catch (...) {
        logCurrentException("loading a coach match");
        GameManager::failure = std::current_exception();
    }
    loading = {};
    leaveMatch();
}

Routine CoachGameBattleState::OnPreLoading() {
    Instance = this;
    co_await ModuleManager::onStartCor();
    MatchVenueShowTypeController::shown = FuncSwitchConfig::Singleton().Match_ShowType;
    Commentary::isReviewed = GameManager::Singleton().isReviewed();
    groundConfigData = sceneOf(matchInfo);
    co_await engine::loadSceneLater(groundConfigData.res);
    setQuality(groundConfigData.res);
    ProfilerTimer::end("scene");
    XLogger::Log("CoachGameBattleState load scene res successfully.");
    for (auto* team : {&matchInfo.teamA, &matchInfo.teamB}) translateNames(*team);
    match = std::make_unique<CGameMatch>(matchInfo, screen, &groundConfigData);
    shownCoachMatch = match.get();
    ProfilerTimer::end("match");
    XLogger::Log("CoachGameBattleState match created.");
    plan = engine::newNode("CoachPlan");
    plan->add<CoachPlanView>()->match = match.get();
    screen.begin(*match);
    render = std::make_unique<CMatchRender>(*match, groundConfigData.res);
    co_await render->load(screen.camera->camera);
    ProfilerTimer::end("figures");
    otherInit = 0.5f;
}

/// Everything is there. No waits from here on, so that scripts may also leave the match at once.
void CoachGameBattleState::begin() {
    loading = {};
    lastUpdateLuaDataTime = 1;                         // the scripts look at it with the first picture
    if (LuaHelper::loaded) runGuarded("OnCoachBattleEnter", [] { callService(service, "OnCoachBattleEnter"); });
    XLogger::Log("match scene load completed");
    match->Back2Init();
    show(0);
    otherInit = 1;
    UILoadingAction::CheckAndClose();                  // a window may have stood in for the loading window
}

float CoachGameBattleState::InitProgress() const {
    return 0.3f + 0.3f * otherInit + (render ? 0.4f * render->progress() : 0);
}

void CoachGameBattleState::onUpdate() {
    if (pause.getProperty()) return;
    GameManager::Singleton().stateMachine().stayDuring([this] { nextUpdate(pacing.lasted(frameClock.delta)); });
}

void CoachGameBattleState::nextUpdate(float deltaTime) {
    if (match->over) return;
    if (!match->IsInTransition() && !match->halfBreaking) deltaTime *= match->runningTimeScale;
    show(run(pacing, *frameSync, deltaTime, [this](const ICommand* command) {
        if (dynamic_cast<const CCmdSkipEntry*>(command)) screen.hearsSkip = true;
        match->FixedUpdate(command);
    }));
    if (screen.CoachOnScreen::skipsEntry()) sendCommand(std::make_shared<CCmdSkipEntry>());
    if (!LuaHelper::loaded) return;
    updateLuaData();
    updateScriptEventData();
}

void CoachGameBattleState::show(float deltaTime) {
    render->onRenderUpdate(pacing.lerp());
    screen.onRenderUpdate(pacing.lerp(), deltaTime);
}

void CoachGameBattleState::updateLuaData() {
    constexpr float updateLuaInterval = 0.1f;
    lastUpdateLuaDataTime += frameClock.delta;
    const bool hasNews = !match->finishedPlan4UI.empty();      // they hear it after the score that it belongs to
    if (lastUpdateLuaDataTime < updateLuaInterval && !hasNews) return;
    while (lastUpdateLuaDataTime > updateLuaInterval) lastUpdateLuaDataTime -= updateLuaInterval;

    const auto set = [](const std::string& field, const auto& value) {
        setServiceField(service, "coachBattleData." + field, value);
    };
    set("matchTime", int(match->matchTimePassed));
    for (const CMatchTeam* team : {match->TeamA.get(), match->TeamB.get()}) {
        const std::string side = team->camp == TeamCamp::A ? "teamA." : "teamB.";
        const CPlayer* const steered = team->GetControllPlayer();
        const MatchStatiticsData& counts = *team->statiticsData;
        const auto percent = [](XNumber value) { return std::min(100, int(std::ceil(float(value)))); };
        set(side + "name", team->info.name);
        set(side + "score", team->score);
        set(side + "ctl_idx", steered ? steered->posIdx : -1);
        set(side + "cur_physic", steered ? percent(steered->curPhysical) : 100);
        set(side + "upper_physic", steered ? percent(steered->upperPhysical) : 100);
        set(side + "control_ball_time", int(counts.controllBallTime));
        set(side + "pass_recv_count", counts.passRecvCount);
        set(side + "pass_count", counts.passCount);
        set(side + "shoot_count", counts.shootKickCount);
        set(side + "shoot_hit_count", counts.shootHitCount);
        set(side + "foul_count", counts.foulCount);
    }
    set("curTeam", match->curPlan ? match->curPlan->team : 0);
    set("curEvent1", match->curPlan ? match->curPlan->event1 : 0);
    callService(service, "RefreshCoachBattleView");
}

void CoachGameBattleState::updateScriptEventData() {
    if (match->finishedPlan4UI.empty()) return;
    callService(service, "RefreshCoachBattleEventView", XJsonUtility::ToJson(std::exchange(match->finishedPlan4UI, {})));
}

void CoachGameBattleState::onLeave() {
    shownCoachMatch = nullptr;
    if (loading) XCoroutineManager::Singleton().stopCoroutine(std::exchange(loading, {}));
    if (frameSync && match) frameSync->Finish();
    sendMeasured(pacing);
    frameSync = nullptr;
    commands.clear();
    if (plan) plan->setActive(false), engine::destroy(std::exchange(plan, {}));     // it would look at the match once more
    UIManager::Singleton().CloseAllButBattleBG();      // before what they read; scripts have windows over it, too
    render = nullptr;
    screen.end();
    match = nullptr;
    record = nullptr;
    matchInfo = {};
    Instance = nullptr;
    otherInit = 0;
    BattleService::Singleton().release();
    tidyUp();
}

// ---- many matches that nobody watches ----

void CoachGameBattleStateTest::onEnter(const std::any&) { kasiScriptCount = overtimeScriptCount = 0; }

/// As the scripts wish it, else the match that the game's settings name, with another seed each time.
static CMatchInfo testSetUp(int number) {
    callService(service, "BuildCoachBattleInEditor");
    if (std::optional<CMatchInfo> built = enterCoachBattle()) return std::move(*built);
    CMatchInfo match = coachSetUp(GameManager::Singleton().localSetUp());
    match.pRandomSeed = number;
    return match;
}

/// True while one is on. The next one begins when it is over.
bool CoachGameBattleStateTest::checkGameMatch() {
    if (!record || (match && match->over)) {
        if (curTestNum > testCount) return false;
        if (match) onLeave();
        if (++curTestNum > testCount) return false;
        pause.setProperty(false);
        beginPacing(pacing);
        otherInit = 0;
        late = {};
        XTimeManager::Singleton().setWorldTimeScale(testSpeed);
        matchInfo = testSetUp(curTestNum);
        record = std::make_unique<CRecordInfo>(CRecordInfo{matchInfo, {}});
        frameSync = std::make_unique<CFrameManager>(*record, CFrameManager::Options{
            .exportScript = GameManager::Singleton().exportCoachScript, .owner = GamePlayerModule::Instance().folder()});
        loading = XCoroutineManager::Singleton().startCoroutine(load());
    }
    return otherInit >= 1;
}

/// A match that cannot begin is given up, and the next one has its turn.
Routine CoachGameBattleStateTest::load() {
    try {
        co_await OnPreLoading();
    } catch (...) {
        logCurrentException("loading a coach match");
        frameSync = nullptr;
        match = nullptr;
        record = nullptr;
    }
    loading = {};
}

Routine CoachGameBattleStateTest::OnPreLoading() {
    co_await ModuleManager::onStartCor();
    groundConfigData = sceneOf(matchInfo);
    match = std::make_unique<CGameMatch>(matchInfo, CoachAudience::nobody, &groundConfigData);
    XLogger::Log("CoachGameBattleState match created.");
    match->Back2Init();
    plan = engine::newNode("CoachPlan");
    const auto view = plan->add<CoachPlanView>();
    view->match = match.get();
    view->more = [this] { return progress(); };
    XLogger::Log("match scene load completed");
    otherInit = 1;
}

/// For developers who look on.
std::vector<std::string> CoachGameBattleStateTest::progress() const {
    const auto share = [](int part, int all) { return all ? float(part) / float(all) : 0; };
    const int done = match->completedNotNullPlanCount, kasi = int(late.kasi.size()), overtime = int(late.overtime.size());
    return {formatText("测试剧本进度:{0}/{1}", curTestNum, testCount),
            formatText("发生卡死剧本数:{0}({2:F3}) 发生超时剧本数:{1}({3:F3})", kasiScriptCount, overtimeScriptCount,
                       share(kasiScriptCount, testCount), share(overtimeScriptCount, testCount)),
            formatText("+当前剧本完成事件总数:{0} 完成非空事件总数:{1}", int(match->completedPlanCount), done),
            formatText("+当前剧本事件总数:{0} 卡死事件数:{1}({3:F3}) 超时事件数:{2}({4:F3})", int(match->planCount), kasi, overtime,
                       share(kasi, done), share(overtime, done))};
}

void CoachGameBattleStateTest::onUpdate() {
    if (!checkGameMatch() || pause.getProperty()) return;
    constexpr float faster = 5;
    run(pacing, *frameSync, pacing.lasted(frameClock.delta) * faster, [this](const ICommand* command) { match->FixedUpdate(command); });
    countLate();
}

/// An entry that hangs is no longer one that is only late.
void CoachGameBattleStateTest::countLate() {
    if (!match->curPlan) return;
    const CScriptEventConfig& config = CScriptEventConfig::Singleton();
    const int chapter = match->curPlan->chapter;
    const XNumber time = match->planExecuteTime();
    if (chapter == late.kasiChapter) return;
    if (chapter != late.overtimeChapter && time > config.time_OverTime) {
        if (late.overtime.empty() && late.kasi.empty()) ++overtimeScriptCount;
        late.overtimeChapter = chapter;
        late.overtime.push_back(match->planChangeFrameIndex());
    }
    if (time <= config.time_Repeat) return;
    if (late.kasi.empty()) {
        ++kasiScriptCount;
        if (!late.overtime.empty()) --overtimeScriptCount;
    }
    if (chapter == late.overtimeChapter) late.overtime.pop_back();
    late.kasiChapter = chapter;
    late.kasi.push_back(match->planChangeFrameIndex());
}

void CoachGameBattleStateTest::onLeave() {
    if (loading) XCoroutineManager::Singleton().stopCoroutine(std::exchange(loading, {}));
    if (frameSync && match) {
        const auto joined = [](const std::vector<int>& frames) {
            std::string text;
            for (const int frame : frames) text += (text.empty() ? "" : ",") + std::to_string(frame);
            return text;
        };
        const std::string row = formatText("\t{0}\t{1}\t{2}\t{3}\t{4}\t{5}\t{6}\t{7}", int(match->planCount),
                                           int(match->completedPlanCount), match->completedNotNullPlanCount,
                                           late.kasi.size(), late.overtime.size(), joined(late.kasi),
                                           joined(late.overtime), match->FrameIndex);
        frameSync->Finish("{0}" + row, curTestNum);
    }
    sendMeasured(pacing);
    if (plan) plan->setActive(false), engine::destroy(std::exchange(plan, {}));     // it would look at the match once more
    frameSync = nullptr;
    match = nullptr;
    record = nullptr;
    tidyUp();
}
