#include "app/game_manager.h"

#include "app/console/record_player.h"
#include "app/frames/coach_frames.h"
#include "app/frames/record_file.h"
#include "app/online_matches.h"
#include "app/register.h"
#include "app/script_functions.h"
#include "coach/set_up.h"
#include "config/preferences.h"
#include "config/settings/all.h"
#include "config/settings/constants.h"
#include "config/settings/login.h"
#include "config/settings/scripts.h"
#include "config/settings/switches.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "core/utf8.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "engine/shown.h"
#include "football/match_info.h"
#include "match/kinds/set_up.h"
#include "match/kinds/tutorial/stage.h"
#include "match/register.h"
#include "match/rules/throw_in.h"
#include "modules/bad_words.h"
#include "modules/lobby/line_up.h"
#include "modules/lobby/player.h"
#include "modules/lobby/qualifying.h"
#include "modules/show/cloth.h"
#include "modules/show/emblem.h"
#include "modules/show/player_models.h"
#include "net/http/http_dns.h"
#include "net/http/network_settings.h"
#include "net/http/request.h"
#include "net/services/battle_entry.h"
#include "net/services/battle_room.h"
#include "net/services/online.h"
#include "net/transport/ping.h"
#include "net/transport/talk.h"
#include "platform/log_handler.h"
#include "platform/phone.h"
#include "platform/phone_services.h"
#include "platform/profilers.h"
#include "platform/sdk.h"
#include "platform/services/client_logger.h"
#include "platform/services/lumeno.h"
#include "platform/services/parvex.h"
#include "platform/services/quillet.h"
#include "platform/services/script_functions.h"
#include "platform/services/sdk_player.h"
#include "presentation/audio.h"
#include "presentation/commentary.h"
#include "presentation/gamepad.h"
#include "presentation/looks/team_looks.h"
#include "resources/settings.h"
#include "resources/update/lists.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/data_files.h"
#include "tools/analysis.h"
#include "ui/framework/windows.h"
#include "ui/widgets/hold_buttons.h"
#include "ui/windows/guidance.h"
#include "ui/windows/notices.h"
#include "ui/windows/opening_video.h"
#include "ui/windows/waiting.h"

static void joinModules() {
    joinMatchModules();
    ModuleManager::join<AudioModule>();
    ModuleManager::join<NarratorModule>();
    ModuleManager::join<ClothModule>();
    ModuleManager::join<TeamEmblemModule>();
    ModuleManager::join<PlayerModelModule>();
    ModuleManager::join<LocalizationDataModule>();
    ModuleManager::join<GameSettingModule>();
    ModuleManager::join<GamePlayerModule>();
    ModuleManager::join<QualifyingModule>();
    ModuleManager::join<NoticeModule>();
    ModuleManager::join<BadWordsModule>();
    ModuleManager::join<GuidanceModule>();
}

GameManager& newGameManager() {
    engine::registerType<GameManager>("GameManager");
    [[maybe_unused]] static const bool offered = (registerAllRecords(), offerGameToScripts(), joinModules(), AllSettings::add<PatchConfig>(), true);
    const auto made = engine::instantiate(engine::load<engine::Template>("root"));
    const auto node = made ? made : engine::newNode("[GameManager]");
    const auto root = node->get<GameManager>();
    return root ? *root : *node->add<GameManager>();
}

// ---- the start, in its order ----

void GameManager::created() {
    SettingsToReload::begin();                         // windows read some before anything else starts
    singleton = this;
    if (engine::app().mode != engine::Mode::headless) UIManager::set(std::make_unique<Windows>());
    engine::keepOverScenes(node);
    quitting = engine::app().quitting.add([this] { quit(); });
    sceneLoading = engine::sceneLoaded.add([this](const std::string& scene) { if (states) states->OnLevelWasLoaded(scene); });
}

/// Smooth pictures cost a phone twice the work.
static void usePictureRate() {
    constexpr int smooth = 2;
    engine::screen().frameRate = GameSettingModule::Instance().fps() == smooth ? 60 : 30;
}

void GameManager::started() {
    ProfilerTimer::scriptMemory = LuaHelper::GetLuaMemory;
    creationProfile = {ProfilerTimer::begin, ProfilerTimer::end};
    ProfilerTimer::begin();
    matchDefaults.wholeTime = matchTime;
    logThrowInMarking = ShowLogThrowInObstructorData;
    engine::screen().fullScreen = fullScreen;
    if (XAnalysis::injected) XAnalysis::init();
    settingsChanged = GameSettingModule::changed.add(usePictureRate);
    XTimeManager::Singleton().setWorldTimeScale(1);
    noGraphic = pBootState == GameStateEnum::Judge || pBootState == GameStateEnum::Verify;
    if (pBootState != GameStateEnum::Update) SettingsToReload::finish();
    lastInteractiveTime = Clock::real();
    XCoroutineManager::Singleton().setHandlers([this](Routine routine) { return engine::start(std::move(routine), engine::Handle<Component>(this)); }, stop);
    states = std::make_unique<GameStateMachine>();
    GameSettingModule::onlineBoot = onlineBoot();
    XCacheBuffer::setEnable(true);
    if (recordSnapData) RecordPlayerWindow::makeRoomForRecords();
    startServices();
    ProfilerTimer::end("GameManager.Start");

    if (pBootState == GameStateEnum::Update) return changeStateNoLoading(GameStateEnum::Update);
    const auto goOn = [this] { SdkManager::InitGasUrl(), init(pBootState); };
    checkAndRequestPermission("android.permission.WRITE_EXTERNAL_STORAGE");
    if (pBootState == GameStateEnum::Login) SplashWindow::show(goOn);
    else goOn();
}

/// The one that came with the program. Patches change the other.
static std::string packagedVersion() {
    const std::string file = ResPath::ResRoot02 + "LocalSettings/LoginConfig.json";
    std::string version = LoginConfig::Singleton().getVersion();
    if (XFile::Exists(file)) runGuarded(file, [&] { version = XJsonUtility::FromJson<LoginConfig>(XRawFile::loadString(file).value_or("{}"), file).version; });
    return version;
}

static Lumeno::Place whereIsThePlayer() {
    const GameManager& game = GameManager::Singleton();
    constexpr std::pair<GameStateEnum, Lumeno::Place> places[] = {{GameStateEnum::Login, Lumeno::Place::login},
        {GameStateEnum::Main, Lumeno::Place::lobby}, {GameStateEnum::Battle, Lumeno::Place::battle}};
    for (const auto& [state, place] : places)
        if (game.CheckCurrentGameState(state)) return place;
    return Lumeno::Place::elsewhere;
}

/// Finds the servers of the start-up update, too. An edition may have its own.
static void useNameService() {
    const NetworkSettings& network = NetworkSettings::get();
    XHttpDns::setDnsUrl(network.httpDns);
    XHttpDns::setDnsUrl(SdkManager::data.httpdns);
    XHttpDns::setAccess(network.httpDnsProject, network.httpDnsToken);
}

void GameManager::startServices() {
    SdkManager::LoadSdkData(DataFiles::loadRawString("sdk_data.json").value_or("{}"));
    useNameService();
    if (!SdkManager::data.ipv6.empty()) Ipv6Network::setIpv6Only(SdkManager::data.ipv6);
    if (!SdkManager::data.frame_times.empty())
        ProfilerFPS::post = [](const std::string& text) {
            const HttpRequest::Options options{.headers = {"Content-Type: application/json; charset=utf-8"},
                                               .connectSeconds = 5, .stalledSeconds = 5, .body = text};
            const std::string error = HttpRequest::fetch(SdkManager::data.frame_times, options, [](std::string_view) { return true; });
            if (!error.empty()) XLogger::LogErrorFormat("frame times: {0}", error);
        };
    Lumeno::setUrl(formatText(SdkManager::data.lumeno, SdkManager::data.xm_game_id));
    Lumeno::where = whereIsThePlayer;
    startQuillet(packagedVersion(), LoginConfig::Singleton().getVersion());
    BadWordsModule::reviewNickname = EnvManager::reviewNickname;
    BadWordsModule::reviewWords = [](const std::string& channel, const std::string& words) {
        return EnvManager::reviewWords(std::to_string(GamePlayerModule::Instance().level.getProperty()), channel, words);
    };
    SdkManager::game = {
        .callback = [this](const std::string& json) { OnSdkMsgCallback(json); },
        .learn = learnFromSdk,
        .tellScripts = [](const std::string& json) { return LuaHelper::loaded && callService("SDKService", "onSdkMsgCallback", json); },
        .logout = [this] { logout(); },
        .askToExit = [this] {
            using enum GameStateEnum;
            const auto isPlayed = [this](GameStateEnum match) { return CheckCurrentGameState(match); };
            if (std::ranges::none_of(std::array{Battle, CoachBattle, CoachBattleTest}, isPlayed)) NoticeModule::Instance().ShowExitView();
        },
        .openUrl = [](const std::string& url) { engine::app().openUrl(url); },
        .tip = [](const std::string& key) { NoticeModule::Instance().ShowLocalizedFloatTips(key); }};
    SdkManager::Init(sdkOfThisDevice());
    for (const std::string& message : std::exchange(cacheSdkMsgList, {})) SdkManager::OnSdkMsgCallback(message);
    ClientLogger::Singleton().sendActiveLog();
}

/// The user's emblem changes when the server has agreed.
static void hearOfEmblems(TcpConnection& server) {
    talk::listen<msg_struct::S2CSetDefaultTeamEmblem>(server, [](const auto& news) { TeamEmblemModule::Instance().setSelfEmblemInfoById(news); });
    talk::listen<msg_struct::S2CSaveCustomTeamEmblem>(server, [](const auto& news) { TeamEmblemModule::Instance().S2CSaveCustomTeamEmblem(news); });
}

void GameManager::init(GameStateEnum first) {
    LuaHelper::quit = [] { engine::app().quit(); };
    const ScriptConfig& limits = ScriptConfig::Singleton();
    LuaHelper::mostWork = limits.mostSeconds;
    LuaHelper::init(DataFiles::useAB, FuncSwitchConfig::Singleton().UseLua, size_t(limits.mostMemory) << 20);
    setServiceField("_G", "LuaObsoleteHelper.delayTime", 0);
    GameOnlineManager::Init();
    hearOfEmblems(*GameOnlineManager::MainConnection);
    leadRoomsIntoMatches();
    constexpr int64_t enoughForShadows = 2560ll << 20;
    if (engine::device::memory() < enoughForShadows) FuncSwitchConfig::Singleton().EnableRealtimeShadowInHall = false;
    LuaHelper::OnGameStart();
    usePictureRate();
    ProfilerTimer::end("Lua");
    const auto goOn = [this, first] { afterOpenVideo(first); };
    if (onlineBoot()) UIManager::Singleton().openOnTheWay(Openning_Video::path, goOn);
    else goOn();                                       // who only wants to see a match has no time for films
}

void GameManager::afterOpenVideo(GameStateEnum first) {
    engine::setMasterVolume(static_cast<float>(XPlayerPrefs::Singleton().Audio));
    AudioModule::Instance().isReviewed = [this] { return isReviewed(); };
    TeamLooks::hidesNames = [this] { return auditFlag == 1; };
    XLogHandler::Write2Console = OpenLogConsole || LoginConfig::Singleton().OpenConsoleLog || pBootState == GameStateEnum::Verify;
    XLogHandler::Write2File = OpenLogFile;
    XLogHandler::Write2Web = OpenLogWeb;
    XLogHandler::viewerAddress = logViewerAddress;
    XLogHandler::start();
    LuaHelper::setLogEnable();
    ModuleManager::OnGameStart();
    ProfilerTimer::end("ModuleManager");
    try {
        enterFirstState(first);
    } catch (...) {
        failure = std::current_exception();
        throw;
    }
    constexpr double memoryLogInterval = 30;
    if (LoginConfig::Singleton().couldUseGM()) XTimeManager::Singleton().intervalCall(memoryLogInterval, ProfilerTimer::log);
    inited = true;
    Wifi4GController::onWifiChanged(reachability());
    SdkManager::OnWifiStateChangedCallback = [](int) { Wifi4GController::onWifiChanged(reachability()); };
}

void GameManager::enterFirstState(GameStateEnum first) {
    if (first == GameStateEnum::Battle) return enterLocalBattle();
    if (first == GameStateEnum::CoachBattle) return enterLocalCoachBattle();
    if (first != GameStateEnum::CoachBattleTest) return changeState(first);
    noGraphic = true;
    engine::newNode("camera", engine::newNode("cameraset"))->add<engine::Camera>();
    changeStateNoLoading(first);
}

static void watchCoachRecord(GameManager& game) {
    if (const auto record = readCoachRecord(ResPath::Records + game.recordName + ".rep")) game.changeState(GameStateEnum::CoachBattle, *record);
}

MatchInfo GameManager::localSetUp() const {
    if (!localMatch.empty()) return readSetUp(localMatch);
    const std::optional<MatchInfo> drawn = enterBattle_Local(teamACfg, teamBCfg);
    return drawn ? *drawn : readSetUp("derby");
}

void GameManager::enterLocalCoachBattle() {
    if (pPlayRecord) return watchCoachRecord(*this);
    CMatchInfo match = coachSetUp(localSetUp());
    if (!coachBattleUseConfig) {
        callService("BattleService", "BuildCoachBattleInEditor");
        takeCoachScripts(match);
    }
    changeState(GameStateEnum::CoachBattle, match);
}

void GameManager::watchRecord() {
    if (recordName.find("_coach_") != std::string::npos) return watchCoachRecord(*this);       // as they are named
    if (const auto record = readRecordFile(ResPath::Records + recordName + ".rep")) changeStateNoCloseUI(GameStateEnum::Battle, *record);
}

/// The lobby rates its cards; those of a set-up have come without it.
static void rate(std::optional<TeamInfo>& team) {
    if (!team) return;
    for (auto* const men : {&team->playerList, &team->benchPlayerList})
        for (std::optional<MatchPlayerInfo>& man : *men)
            if (man) man->config.score = man->recordConfig.score = GetPlayerScoreInLineup(man->config, team->formationID, -1);
}

void GameManager::enterLocalBattle() {
    if (pPlayRecord) return watchRecord();
    MatchInfo setUp = localSetUp();
    for (std::optional<TeamInfo>* const team : {&setUp.teamA, &setUp.teamB}) rate(*team);
    if (pMatchType != MatchTypeEnum::Local_11v11) playAs(setUp, pMatchType);
    TeamInfo& own = *setUp.GetTeamInfo(setUp.mySide);
    const bool isOnlyWatched = XAnalysis::injected || pMatchType == MatchTypeEnum::AI_11v11;
    if (!isOnlyWatched) own.controllType = ControllerType::Manual;     // somebody is here to play, as he likes it
    own.AutoPassToPassThrough = GameSettingModule::Instance().AutoPassToPassThrough();
    if (pMatchType == MatchTypeEnum::Practice_Newbie && NewbieStageId > 0)
        beginTutorial(setUp, {.stageId = NewbieStageId, .sub_stageId = NewbieStageId, .stageType = 1, .stageName = std::to_string(NewbieStageId)});
    changeStateNoCloseUI(GameStateEnum::Battle, setUp);
}

// ---- the frame ----

void GameManager::everyFrame() {
    if (states->unloading()) return;
    if (!noGraphic) XTimeManager::Singleton().onUpdate();
    if (!inited) return;
    if (noGraphic) {
        HttpRequest::update();                         // records go to who collects them, though no timer runs
        return states->OnUpdate();
    }
    for (int pass = 0; pass < 2; ++pass) ThreadHelper::onUpdate();             // a task's own task still runs in this frame
    states->OnUpdate();
    Lumeno::Update();
    if (const auto hook = Hook_AfterUpdate) runGuarded("Hook_AfterUpdate", hook);
    LuaHelper::Update();
    const bool isLobby = CheckCurrentGameState(GameStateEnum::Login) || CheckCurrentGameState(GameStateEnum::Main);
    if (UIEscButton::isAsked() && onlineBoot() && isLobby && !GuidanceModule::Instance().IsGuiding()) UIEscButton::Excute();
}

void GameManager::lateFrame() {
    if (noGraphic || states->unloading()) return;
    if (!inited) return UIManager::Singleton().lateUpdate();           // the opening windows lead on to the rest of the start
    states->OnLateUpdate();
    UIManager::Singleton().lateUpdate();
    dimScreen();
    LuaHelper::LateUpdate();
}

void GameManager::fixedStep() {
    if (!inited || noGraphic || states->unloading()) return;
    states->OnFixdUpdate();
    LuaHelper::FixedUpdate();
}

void GameManager::dimScreen() {
    constexpr double patience = 30;                    // seconds without a touch
    constexpr float dimmed = 0.1f, asTheDevice = -1;
    if (!engine::input::fingers().empty()) lastInteractiveTime = Clock::real();
    const float wanted = Clock::real() > lastInteractiveTime + patience ? dimmed : asTheDevice;
    if (std::exchange(screenBrightness, wanted) == wanted || !GameSettingModule::Instance().IsEnablePowerSavingMode()) return;
    runGuarded("setScreenBrightness", [&] { phone::call(phone::activity, "setScreenBrightness", {double(wanted)}); });
}

// ---- pause and end ----

void GameManager::paused(bool isPaused) {
    if (!inited) return;
    XLogger::LogFormat("[ON_APPLICATION_PAUSE] {0}", isPaused);
    EventOnApplicationPause(isPaused);
    if (!CheckCurrentGameState(GameStateEnum::Login)) runGuarded("crash reports", [] { GamePlayerModule::Instance().faultTrapPostUserInfo(); });
    LuaHelper::OnApplicationPause(isPaused);
    // The shop's gift cards are only redeemed after a login, and the player may come back with one.
    if (!isPaused && FuncSwitchConfig::Singleton().enable_google_play_giftcard_logic && CheckCurrentGameState(GameStateEnum::Main) &&
        lowerCase(SdkManager::getAppChannel()).find("google_play") != std::string::npos)
        runGuarded("gift cards", [] { SdkManager::tell("vlGameLoginSuccess"); });
}

void GameManager::quit() {
    if (!inited) return;
    states->OnApplicationQuit();
    GameOnlineManager::Close();
    ModuleManager::OnGameQuit();
    JoystickManager::OnQuit();
    LuaHelper::OnGameQuit();
    XLogHandler::reset();
}

void GameManager::ending() {
    if (inited) SdkManager::sdk().Exit(true);
    JoystickManager::OnDetory();
    SdkManager::game = {};
    AudioModule::Instance().isReviewed = TeamLooks::hidesNames = [] { return false; };
    Quillet::Stop();
    XCoroutineManager::Singleton().setHandlers(nullptr, nullptr);
    singleton = nullptr;
    if (engine::app().mode != engine::Mode::headless) UIManager::set(std::make_unique<UIManager>());
    GameOnlineManager::Dispose();                      // windows and their scripts have said goodbye
    BattleService::Singleton().game = {}, BattleService::Singleton().played = {};
}

void GameManager::logout() {
    uploadUserInfo(UserStage::leaveServer);
    LuaHelper::logout();
}
void GameManager::onGameLogout() { ModuleManager::OnGameLogout(); }
void GameManager::OnResRelease(int instanceId) {
    ModuleManager::OnResRelease(instanceId);
    LuaHelper::OnResRelease(instanceId);
}

// ---- states and matches ----

void GameManager::changeStateAutoLoading(GameStateEnum id, std::any param) {
    if (UIManager::Singleton().NeedLoading()) changeState(id, std::move(param));
    else changeStateNoCloseUI(id, std::move(param));
}

bool GameManager::isInPve() const { return match() && match()->pSyncType == FrameSyncType::PVE; }
bool GameManager::isInPvm() const { return match() && match()->pSyncType == FrameSyncType::PVM; }
bool GameManager::isInPractice11() const { return match() && match()->pMatchType == MatchTypeEnum::Practice_11v11; }
bool GameManager::isInLocalMatch() const { return match() && match()->pMatchType == MatchTypeEnum::Practice_Local; }

bool GameManager::MemoryEnough() { return ResManger::memoryEnough(); }

// ---- messages ----

void GameManager::OnSdkMsgCallback(const std::string& json) {
    // Never the text, which may hold login tokens.
    XLogger::LogFormat("====> OnGameSdkCallback message: {0}, {1} bytes", SdkManager::kindOf(json), json.size());
    if (SdkManager::Inited()) SdkManager::OnSdkMsgCallback(json);
    else cacheSdkMsgList.push_back(json);
}

/// The text is from outside: nothing in it counts but the {0} itself.
static std::string fillNumbers(std::string text, std::string_view numbers) {
    constexpr std::string_view place = "{0}";
    for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += numbers.size()) text.replace(at, place.size(), numbers);
    return text;
}

std::string GameManager::overtimeText(std::string_view document, bool serverDown, std::string_view language, std::string_view numbers) {
    std::string text(document);
    try {
        const Json words = parseJson(document)[serverDown ? "serverdown" : "overtime"];
        text = words[language].asText();
        if (text.empty()) text = words["default"].asText();
    } catch (const JsonError&) {                       // then it is the text itself
    }
    return fillNumbers(text, numbers);
}

void GameManager::DisplayConnectOvertimeMsg(int code, int accountId, bool serverDown) {
    XCoroutineManager::Singleton().startCoroutine(tellOvertime(code, accountId, serverDown));
}

Routine GameManager::tellOvertime(int code, int accountId, bool serverDown) {
    const std::string numbers = formatText("{0}_{1}_{2}", TcpConnection::step, code, accountId);
    const std::shared_ptr<HttpRequest> document = HttpRequest::get(SdkManager::data.url_overtime);
    co_await until([&] { return document->done(); });
    const std::string language = GameSettingModule::getCurrentLanguageKey();
    std::string text = document->error().empty() ? overtimeText(document->text(), serverDown, language, numbers) : "";
    if (text.empty()) text = fillNumbers(GetLocalizedText("COMMON_LOGIN_CONNECT_OVERTIME"), numbers);
    UIManager::Singleton().open(Notice::one, NoticeParam{.content = text});
}
