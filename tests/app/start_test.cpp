// The order of the start, of a frame, of a pause and of the end, as scripts, states and windows see it.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "app/coach_battle_state.h"
#include "app/game_manager.h"
#include "coach/team/match_team.h"
#include "config/settings/switches.h"
#include "core/patience.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "modules/lobby/player.h"
#include "modules/module.h"
#include "net/protocol/account_messages.h"
#include "net/protocol/login_messages.h"
#include "online/message_server.h"
#include "platform/log_handler.h"
#include "presentation/register.h"
#include "resources/update/login_servers.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/data_files.h"
#include "transport/web_server.h"
#include "ui/framework/ui_manager.h"

namespace fs = std::filesystem;
using Trace = std::vector<std::string>;

static Trace trace;
static Trace taken() { return std::exchange(trace, {}); }

struct TracedWindows : UIManager {
    Opened open(std::string_view path, std::any) override { trace.push_back("window " + std::string(path)); return Opened::no; }
};

static bool sceneIsGone = true;
struct TracedState : GameStateActionBase {
    void onEnter(const std::any&) override { trace.push_back("enter"); }
    void onLeave() override { trace.push_back("leave"); }
    std::function<bool()> unLoadScene() override { return [] { return sceneIsGone; }; }
    void onUpdate() override { trace.push_back("update"); }
    void onLateUpdate() override { trace.push_back("late"); }
    void onFixdUpdate() override { trace.push_back("fixed"); }
    void onApplicationQuit() override { trace.push_back("quit"); }
};

class Start : public testing::Test {
  protected:
    fs::path folder = fs::temp_directory_path() / ("start_test" + std::to_string(getpid()));
    LogSink before = setLogSink([](LogType, std::string_view line) {
        if (line.starts_with('[')) line.remove_prefix(line.find("] ") + 2);    // time and level
        if (line.starts_with("<color=red>")) line = line.substr(11, line.size() - 19);
        if (!line.starts_with("start of ")) trace.emplace_back(line);          // modules have tests of their own
    });
    std::unique_ptr<engine::Engine> game;

    Start() {
        DataFiles::init(false, folder.string(), "");
        engine::setAssetSource(DataFiles::loadRawBytes);
        FuncSwitchConfig::Singleton().UseLua = true;
        UIManager::set(std::make_unique<TracedWindows>());
        script("Global", R"(Global = {}
            for _, name in ipairs({"OnGameStart", "Update", "LateUpdate", "FixedUpdate", "OnApplicationPause", "OnGameQuit"}) do
                Global[name] = function(self, value) print("lua " .. name .. (value == nil and "" or " " .. tostring(value))) end
            end)");
        for (const char* service : {"LocalizationDataService", "SettingService", "NoticeService"}) script(service, "return {}");
        script("SDKService", "return { onSdkMsgCallback = function(self, text) print('lua ' .. text:match('On%a+')) end }");
        trace.clear();
        game = std::make_unique<engine::Engine>(engine::Options{.step = 0.02});
        registerPresentationTypes();
    }
    ~Start() override {
        game = nullptr;
        LuaHelper::close();
        ModuleManager::reset();
        GameManager::noGraphic = false;
        UIManager::set(std::make_unique<UIManager>());
        setLogSink(before);
        fs::remove_all(folder);
    }
    void script(const std::string& name, std::string_view text) {
        ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/" + name + ".lua", text));
    }
    GameManager& boot(GameStateEnum state) {
        GameManager& root = newGameManager();
        root.pBootState = state;
        root.OpenLogConsole = true;
        return root;
    }
    GameManager& bootTraced() {
        GameManager& root = boot(GameStateEnum::Empty);
        game->frame();
        root.stateMachine().AddState<TracedState>(GameStateEnum::UnKnown);
        root.changeStateNoCloseUI(GameStateEnum::UnKnown);
        taken();
        return root;
    }
};

TEST_F(Start, OpensWhatLiesOnTheWayAndEntersTheFirstState) {
    GameManager& root = boot(GameStateEnum::Login);
    root.OnSdkMsgCallback(R"({"callbackType": "OnLoginDone", "code": 0, "data": "secret"})");      // too early: it waits
    game->frame();
    EXPECT_EQ(taken(), (Trace{
        "====> OnGameSdkCallback message: OnLoginDone, 60 bytes", "onSdkMsgCallback got null lua sdkservice: OnLoginDone, 60 bytes",
        "window UI/Update/SplashWindow", "lua OnGameStart", "there is no script GamePlayerService", "window UI/Login/Openning_Video",
        "GameStateMachine 45 change game state:Login", "window UI/Loading/LoadingWindow", "window UI/Login/LoginWindow",
        "lua FixedUpdate", "====> OnGameSdkCallback message: OnFinishInit, 50 bytes", "lua OnFinishInit", "lua Update", "lua LateUpdate"}));
    EXPECT_EQ(engine::sceneName(), "Hall");
    for (int i = 0; i < 100 && ModuleManager::progress < 1; ++i) game->frame();
    EXPECT_EQ(ModuleManager::progress, 1);
}

TEST_F(Start, PassesFramesPausesAndTheEndOnInTheirOrder) {
    GameManager& root = bootTraced();
    const uint64_t ticker = XTimeManager::Singleton().tickUpdate([] { trace.push_back("timer"); });
    GameManager::Hook_AfterUpdate = [] { trace.push_back("hook"); };
    ThreadHelper::addTask([] { trace.push_back("task"); ThreadHelper::addTask([] { trace.push_back("its task"); }); });
    game->frame();
    EXPECT_EQ(taken(), (Trace{"fixed", "lua FixedUpdate", "timer", "task", "its task", "update", "hook", "lua Update", "late", "lua LateUpdate"}));

    GameManager::noGraphic = true;
    game->frame();
    EXPECT_EQ(taken(), Trace{"update"});
    GameManager::noGraphic = false;
    GameManager::Hook_AfterUpdate = [] { throw std::runtime_error("broken"); };
    game->frame();
    EXPECT_TRUE(std::ranges::count(taken(), "lua Update")) << "a broken hook stops the scripts";
    GameManager::Hook_AfterUpdate = nullptr;
    XTimeManager::Singleton().cancelCall(ticker);

    script("Caller", "return { go = function() GameManager.changeStateNoCloseUI('Empty'); return GameManager.CheckCurrentGameState('Empty') end }");
    EXPECT_EQ(callService<bool>("Caller", "go"), true);
    root.changeStateNoCloseUI(GameStateEnum::UnKnown);
    EXPECT_EQ(taken(), (Trace{"leave", "enter"}));

    root.paused(true);
    EXPECT_EQ(taken(), (Trace{"[ON_APPLICATION_PAUSE] True", "lua OnApplicationPause true"}));
    game = nullptr;
    EXPECT_EQ(taken(), (Trace{"quit", "lua OnGameQuit"}));
}

TEST_F(Start, NothingTicksWhileASceneUnloadsAndFurtherChangesWait) {
    GameManager& root = bootTraced();
    FuncSwitchConfig::Singleton().forceLowBXanim = true;
    sceneIsGone = false;
    root.changeStateNoLoading(GameStateEnum::CoachBattle);
    root.changeStateNoLoading(GameStateEnum::UnKnown);
    game->frame();
    EXPECT_EQ(taken(), Trace{"leave"});
    EXPECT_TRUE(root.CheckCurrentGameState(GameStateEnum::UnKnown));
    sceneIsGone = true;
    game->frame();
    const Trace then = taken();
    ASSERT_GE(then.size(), 4u);
    EXPECT_EQ(Trace(then.begin(), then.begin() + 4), (Trace{"GameStateMachine 73 change game state:CoachBattle",
        "entering a game state: a coach match needs a set-up", "GameStateMachine 89 change game state:UnKnown", "enter"}));
    FuncSwitchConfig::Singleton().forceLowBXanim = false;
}

TEST_F(Start, WordsForASilentServerComeFromOutsideAndAreNoFormat) {
    const char* document = R"({"overtime": {"en": "", "default": "late {0} {1}"}, "serverdown": {"en": "down: {0}"}})";
    EXPECT_EQ(GameManager::overtimeText(document, false, "en", "1_2_{0}"), "late 1_2_{0} {1}");
    EXPECT_EQ(GameManager::overtimeText(document, true, "en", "1"), "down: 1");
    EXPECT_EQ(GameManager::overtimeText("closed {0}", true, "en", "1"), "closed 1");
    EXPECT_EQ(GameManager::overtimeText("{}", true, "en", "1"), "");
}

struct Lamp : engine::Component {
    int watts = 60;
    FIELDS(Lamp, watts)
};

TEST_F(Start, ScriptsSeeSceneObjectsUntilTheyEnd) {
    script("Keeper", R"(local Keeper = {}
        function Keeper:take(lamp) self.lamp = lamp; lamp.watts = lamp.watts + 15 end
        function Keeper:watts() return self.lamp.watts or -1 end
        return Keeper)");
    bootTraced();
    const auto lamp = engine::newNode("lamp")->add<Lamp>();
    callService("Keeper", "take", lamp);
    EXPECT_EQ(lamp->watts, 75);
    EXPECT_EQ(callService<int>("Keeper", "watts"), 75);
    EXPECT_EQ(serviceField<engine::Handle<Lamp>>("Keeper", "lamp"), lamp);
    engine::destroyNow(lamp);
    EXPECT_EQ(callService<int>("Keeper", "watts"), -1);
    EXPECT_FALSE(*serviceField<engine::Handle<Lamp>>("Keeper", "lamp"));
}

TEST_F(Start, ShowsACoachMatchToTheScriptsUntilTheyLeaveIt) {
    script("BattleService", R"(return {
        coachBattleData = { teamA = {}, teamB = {} },
        OnCoachBattleEnter = function(self) self.entered = 1 end,
        BuildCoachBattleInEditor = function(self) self.coachExpectData = '{"TeamAControlRate": 77}' end,
        RefreshCoachBattleView = function(self) self.goals = self.coachBattleData.teamA.score + self.coachBattleData.teamB.score end,
        RefreshCoachBattleEventView = function(self, entries) self.entries = entries end,
        OnCoachBattleEnd = function(self) GameManager.changeState("Main") end })");
    GameManager& root = boot(GameStateEnum::CoachBattle);
    const auto until = [&](auto&& happens) {
        for (int frame = 0; frame < 20000; ++frame, game->frame()) if (happens()) return true;
        return false;
    };
    game->frame();
    ASSERT_TRUE(until([&] { return root.GetCurrentGameStateLoadingProgress(GameStateEnum::CoachBattle) == 1; }));
    CGameMatch& match = *CoachGameBattleState::Instance->playedMatch();
    match.normalTimeScale = 20;
    match.SetTimeScale();
    EXPECT_EQ(serviceField<int>("BattleService", "entered"), 1);
    EXPECT_EQ(match.matchInfo.expectData.TeamAControlRate, 77);
    EXPECT_TRUE(until([] { return serviceField<int>("BattleService", "goals") == 1; })) << "they hear of no goal";
    EXPECT_EQ(match.TeamA->score + match.TeamB->score, 1);
    EXPECT_NE(serviceField<std::string>("BattleService", "entries").value_or("").find("\"chapter\""), std::string::npos);

    CoachGameBattleState::pause.setProperty(true);
    const int stands = match.FrameIndex;
    for (int frame = 0; frame < 10; ++frame) game->frame();
    EXPECT_EQ(match.FrameIndex, stands);
    CoachGameBattleState::pause.setProperty(false);
    EXPECT_TRUE(until([&] { return root.CheckCurrentGameState(GameStateEnum::Main); })) << "it has no end";
    EXPECT_FALSE(CoachGameBattleState::Instance);
}

/// First while the match loads, then while it is played: it ends as soon as the call is over.
TEST_F(Start, ScriptsMayLeaveACoachMatchInAnyCall) {
    script("BattleService", R"(return {
        coachBattleData = { teamA = {}, teamB = {} }, matches = 0, views = 0,
        OnCoachBattleEnter = function(self)
            self.matches = self.matches + 1
            if self.matches == 1 then LuaObsoleteHelper.EndCoachBattle(true) end
        end,
        RefreshCoachBattleView = function(self)
            self.views = self.views + 1
            LuaObsoleteHelper.EndCoachBattle(true)
        end })");
    GameManager& root = boot(GameStateEnum::CoachBattle);
    game->frame();
    for (const int views : {0, 1}) {
        if (views) root.enterLocalCoachBattle();
        ASSERT_TRUE(root.CheckCurrentGameState(GameStateEnum::CoachBattle));
        for (int frame = 0; frame < 2000 && !root.CheckCurrentGameState(GameStateEnum::Main); ++frame) game->frame();
        EXPECT_TRUE(root.CheckCurrentGameState(GameStateEnum::Main));
        EXPECT_FALSE(CoachGameBattleState::Instance);
        EXPECT_EQ(serviceField<int>("BattleService", "views"), views);
    }
    EXPECT_EQ(serviceField<int>("BattleService", "matches"), 2);
}

TEST_F(Start, ANewLevelGuidesThePlayerAtOnce) {
    script("GuidanceService", R"(return { asked = "", CheckHallGuide = function(self, delay) self.asked = self.asked .. delay .. " " end })");
    boot(GameStateEnum::Main);
    const auto asked = [] { return serviceField<std::string>("GuidanceService", "asked").value_or(""); };
    game->frame();
    happens([&] { return !asked().empty(); }, [&] { game->frame(); });
    EXPECT_EQ(asked(), "1.5 ");                        // the lobby has opened
    XProperty<int>& level = GamePlayerModule::Instance().level;
    for (const int now : {3, 3, 2}) level.setProperty(now);
    EXPECT_EQ(asked(), "1.5 0.0 ");
    level.setProperty(0);
}

TEST_F(Start, WhoIsLedOnFromTheLobbyIsNotGuidedThere) {
    script("GuidanceService", R"(return { asked = "", CheckHallGuide = function(self, delay) self.asked = self.asked .. delay .. " " end })");
    script("State/EnterGameMainState", R"(return { openSomeUI = function() GameManager.changeState("Empty") end })");
    GameManager& root = boot(GameStateEnum::Main);
    game->frame();
    ASSERT_TRUE(happens([&] { return root.CheckCurrentGameState(GameStateEnum::Empty); }, [&] { game->frame(); }));
    XProperty<int>& level = GamePlayerModule::Instance().level;
    level.setProperty(3);
    EXPECT_EQ(serviceField<std::string>("GuidanceService", "asked"), "");
    level.setProperty(0);
}

TEST_F(Start, TheLobbyHearsFromWhichMatchOneComes) {
    script("State/EnterGameMainState", "return { openSomeUI = function(self, match) self.heard = match end }");
    script("Caller", "return { go = function(self, way) load('GameManager.' .. way)() end }");
    GameManager& root = boot(GameStateEnum::Empty);
    game->frame();
    const auto heard = [] { return serviceField<int>("State/EnterGameMainState", "heard").value_or(0); };
    for (const char* way : {"changeState('Main', 16)", "changeState('Main', 'TIPS', 16)", "changeStateNoLoading('Main', 16)",
                            "changeStateAutoLoading('Main', 16)", "changeStateNoCloseUI('Main', 16)"}) {
        root.changeStateNoLoading(GameStateEnum::Empty);
        callService("Caller", "go", way);
        EXPECT_TRUE(happens([&] { return heard() == 16; }, [&] { game->frame(); })) << way;
        setServiceField("State/EnterGameMainState", "heard", 0);
    }
}

/// The login server and the game server in one.
struct LoginServer : MessageServer {
    std::string account;
    void take(Client& from, int id, const Bytes& body) override {
        using namespace msg_struct;
        if (id == idOf<c2l_gate_addr>) {
            account = decode<c2l_gate_addr>(body).account;
            say(from, l2c_gate_addr{.ip = "127.0.0.1:" + std::to_string(port), .AccountID = 5});
        } else if (id == idOf<C2SLogin> && decode<C2SLogin>(body).AccountID == 5) {
            say(from, S2CLogin{.playerID = 42});
        }
    }
};

/// The script is the example of the documents.
TEST_F(Start, AScriptLogsInAtTheNearestServer) {
    std::ifstream page("docs/online.md");
    std::string text(std::istreambuf_iterator<char>(page), {});
    const size_t begin = text.find("```lua\n") + 7;
    script("Login", text.substr(begin, text.find("```", begin) - begin));
    script("Global", R"(Global = { OnGameQuit = function()
        print("still there: " .. tostring(LuaMsgHelper.New().main:connected()))
        LuaMsgHelper.New().main:sendMsg(65542, "goodbye") end })");
    GameManager& root = boot(GameStateEnum::Empty);
    game->frame();
    LoginServer server;
    auto& all = LoginServers::Singleton().serverList;
    all.clear();
    for (const int delay : {70, 20, -2}) {
        all.push_back(std::make_shared<LoginServers::ServerInfo>());
        all.back()->delay = delay;
        all.back()->login = {delay == 20 ? "127.0.0.1:" + std::to_string(server.port) : "127.0.0.1:1"};
    }
    callService("Login", "start", "otto");
    EXPECT_TRUE(happens([&] { return root.CheckCurrentGameState(GameStateEnum::Main); }, [&] { server.step(), game->frame(); }));
    EXPECT_EQ(server.account, "otto");
    EXPECT_EQ(GamePlayerModule::Instance().id, 42);
    taken();
    game = nullptr;                                    // the connections are closed, but scripts may still ask for them
    EXPECT_TRUE(std::ranges::count(taken(), "still there: false"));
    all.clear();
    GamePlayerModule::Instance().id = 0;
    GamePlayerModule::Instance().login_ip.clear();
}

/// At the last progress there is nothing left to wait for.
TEST_F(Start, AScriptMayReleaseADownloadFromItsProgress) {
    boot(GameStateEnum::Empty);
    game->frame();
    WebServer server(std::map<std::string, std::string>{{"/news", "today"}});
    script("News", R"(local News = {}
        function News:load(url, last)
            self.file = LuaDownloader.New(url)
            self.file:SetCallback(function(share)
                if share >= last then self.isReleased = true; self.file:Release() end
            end, function() self.isDone = true end)
            self.file:Start()
        end
        return News)");
    for (const double last : {0., 1.}) {
        const auto is = [](const char* what) { return serviceField<bool>("News", what).value_or(false); };
        setServiceField("News", "isReleased", false);
        callService("News", "load", server.url("/news"), last);
        EXPECT_TRUE(happens([&] { return is("isReleased"); }, [&] { game->frame(); }));
        EXPECT_FALSE(happens([&] { return is("isDone"); }, [&] { game->frame(); }, 0.2));
    }
}
