#include "scripting/script.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "core/log.h"
#include "core/patience.h"
#include "football/lobby_news.h"
#include "football/lobby_records.h"
#include "football/sync_setting.h"
#include "scripting/lua_helper.h"
#include "scripting/lua_watcher.h"
#include "scripting/owner.h"
#include "scripting/scene_objects.h"
#include "scripting/script_callbacks.h"
#include "scripting/table.h"
#include "serialization/data_files.h"

namespace fs = std::filesystem;

/// Scripts in the update folder of a game that has no package.
class Scripts : public testing::Test {
  protected:
    fs::path folder = fs::temp_directory_path() / ("script_test" + std::to_string(getpid()));
    std::vector<std::string> log;
    LogSink before = setLogSink([this](LogType, std::string_view text) { log.emplace_back(text); });

    Scripts() {
        DataFiles::init(true, folder.string(), "");
        write("Global", "Global = { search_paths = {'services'} }");
    }
    ~Scripts() override {
        LuaHelper::close();
        setLogSink(before);
        fs::remove_all(folder);
    }
    void write(const std::string& name, std::string_view text) {
        ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/" + name + ".lua", text));
    }
    static void start() { LuaHelper::init(true, true); }
};

TEST_F(Scripts, ServicesAnswerWithTypedValues) {
    write("services/Club", R"(
        local Club = { name = "Harbour", score = { home = 3 } }
        function Club:sum(...) local all = 0; for _, one in ipairs({...}) do all = all + one end; return all end
        function Club:echo(value) return value end
        function Club.plain(value) return value end
        function Club:team(id)
            local team = FormationUIConfigData.New()
            team.id, team.name = id, "4-3-3"
            team:SetVectorValue("p2", 1.5, -2)
            team:SetFormationPosition(2, "GK")
            return team
        end
        function Club:rules() return '{"matchtime": 240, "stop": 1}' end
        function Club:rows() return {'{"id": 7}', {id = 8, team_full_name = "B"}} end
        function Club:bench() return {{id = 7}, false, {id = 9}} end
        function Club:rewards(data) data:addReward(5, 2, 1); data:addReward(5, 3, 1); data:addReward(5, 3, 29); return data end
        return Club)");
    start();
    EXPECT_EQ(callService<int>("Club", "sum", 1, 2.5f, int64_t{3}), 6);
    EXPECT_EQ(callService<std::string>("Club", "echo", "Fenmertá"), "Fenmertá");
    EXPECT_EQ(callServiceFunction<int>("Club", "plain", 5), 5);
    EXPECT_EQ(callService<FormationPosition>("Club", "echo", FormationPosition::GK), FormationPosition::GK);
    EXPECT_EQ(callService<int64_t>("Club", "echo", int64_t{1} << 60), int64_t{1} << 60);
    EXPECT_EQ(callService<int64_t>("Club", "echo", 1766534400123.5), 1766534400123);   // a time that was divided
    EXPECT_EQ(callService<std::vector<XVector2>>("Club", "echo", std::vector<XVector2>{{1, 2}, {3, 4}})->at(1), XVector2(3, 4));

    const auto team = callService<FormationUIConfigData>("Club", "team", 43300);
    ASSERT_TRUE(team);
    EXPECT_EQ(team->GetPositionByIndex(1), XVector2(1.5_x, -2));
    EXPECT_EQ(team->GetPlayerFormationPositionByIndex(1), FormationPosition::GK);
    EXPECT_EQ(callService<MatchPropertyConfig>("Club", "rules")->matchtime, 240);      // from JSON
    const auto rows = callService<std::vector<AITeamConfigData>>("Club", "rows");
    EXPECT_EQ(rows->at(0).id * 10 + rows->at(1).id, 78);
    const auto bench = callService<std::vector<std::optional<AITeamConfigData>>>("Club", "bench");
    EXPECT_TRUE(bench->at(0) && !bench->at(1) && bench->at(2)) << "false keeps a place free";
    const auto rewards = callService<BattleRewardData4Lua>("Club", "rewards", BattleRewardData4Lua());
    ASSERT_EQ(rewards->rewards.size(), 1u);
    EXPECT_EQ(rewards->rewards[0].itemNums, std::vector<int64_t>{5});

    EXPECT_EQ(serviceField<int>("Club", "score.home"), 3);
    EXPECT_TRUE(setServiceField("Club", "score.away", 4));
    EXPECT_EQ(serviceField<int>("Club", "score.away"), 4);

    EXPECT_EQ(callService<int>("Club", "nothing"), 0);                                // the service is there
    EXPECT_FALSE(callService<FormationUIConfigData>("Club", "nothing"));
    log.clear();
    EXPECT_EQ(callService<int>("Nobody", "sum").value_or(30), 30);
    EXPECT_FALSE(callService("Nobody", "sum"));
    EXPECT_EQ(log, std::vector<std::string>{"there is no script Nobody"});
}

static void failInProgram() { throw std::runtime_error("no disk"); }

TEST_F(Scripts, ErrorsTellTheirPlaceAndEndOnlyTheirCall) {
    write("Global", R"(Global = {}
        function Global:Update() error("no ball") end
        function Global:OnGameStart() self.started = true end)");
    write("Typo", "return {");
    write("Slips", R"(local Slips = {}
        function Slips:misspell() FormationUIConfigData.New().nmae = "x" end
        function Slips:wrongType() return {} end
        function Slips:inProgram() Program.fail() end
        function Slips:endless() local t = {}; t.cfgList = {t}; return t end
        return Slips)");
    offerFunctions("Program", {method<&failInProgram>("fail")});
    start();
    const auto errorOf = [](auto&& act) -> std::string {
        try { act(); } catch (const ScriptError& error) { return error.what(); }
        return "none";
    };
    EXPECT_TRUE(errorOf([] { callService("Typo", "x"); }).starts_with("Typo.lua:1: unexpected symbol"));
    const std::string misspelt = errorOf([] { callService("Slips", "misspell"); });
    EXPECT_TRUE(misspelt.starts_with("Slips.lua:2: FormationUIConfigData has no field nmae")) << misspelt;
    EXPECT_NE(misspelt.find("stack traceback"), misspelt.npos);
    EXPECT_TRUE(errorOf([] { callService<int>("Slips", "wrongType"); }).starts_with("a number is wanted here, not a table"));
    EXPECT_TRUE(errorOf([] { callService("Slips", "inProgram"); }).starts_with("Slips.lua:4: no disk"));
    EXPECT_NE(errorOf([] { callService<MatchChatData>("Slips", "endless"); }).find("too deeply"), std::string::npos);

    log.clear();
    LuaHelper::OnGameStart();
    for (int frame = 0; frame < 3; ++frame) LuaHelper::Update();
    ASSERT_EQ(log.size(), 2u);                         // there is no service for the frame's length, and one error
    EXPECT_TRUE(log[1].starts_with("Global.Update: Global.lua:2: no ball"));
    EXPECT_EQ(SyncSetting::interval, XNumber::create(0, 50));
    start();                                           // keeps the running scripts
    EXPECT_EQ(log.size(), 3u);
    EXPECT_TRUE(LuaHelper::enable);
}

static void callAgain() { callService("Wild", "program"); }

TEST_F(Scripts, WhatNeverEndsOrWantsEverythingGetsAnError) {
    write("Wild", R"(local Wild = {all = {}}
        function Wild:loop() while true do end end
        function Wild:loopCaught() while true do pcall(function() while true do end end) end end
        function Wild:loopInside() while true do coroutine.wrap(function() while true do end end)() end end
        function Wild:gather() while true do self.all[#self.all + 1] = string.rep("x", 100000) .. #self.all end end
        function Wild:recurse() self:recurse() self:recurse() end
        function Wild.pattern() return string.gsub("a", "a", Wild.pattern) end
        function Wild:program() Program.again() end
        function Wild:quit() os.exit(0, true) end
        function Wild:unnamed() error(setmetatable({}, {__tostring = function() error("again") end})) end
        function Wild:hook() debug.sethook(print, "", 1) end
        function Wild:works() self.all = {}; return 7 end
        return Wild)");
    offerFunctions("Program", {method<&callAgain>("again")});
    const double before = std::exchange(LuaHelper::mostWork, 0.1);
    bool hasQuit = false;
    LuaHelper::quit = [&] { hasQuit = true; };
    LuaHelper::init(true, true, 20 << 20);
    const struct { const char *function, *error; } cases[] = {
        {"loop", "Wild.lua:2: this does not end"}, {"loopCaught", "this does not end"}, {"loopInside", "this does not end"},
        {"gather", "not enough memory"}, {"recurse", ""}, {"pattern", "stack overflow"},
        {"program", "too deeply"}, {"quit", "the game ends"}, {"unnamed", "again"}, {"hook", "sethook"}};
    for (const auto& [function, error] : cases) {
        try {
            callService("Wild", function);
            ADD_FAILURE() << function << " has come to an end";
        } catch (const ScriptError& failure) {
            EXPECT_NE(std::string(failure.what()).find(error), std::string::npos) << function << ": " << failure.what();
        }
        EXPECT_EQ(callService<int>("Wild", "works"), 7) << "after " << function;
    }
    EXPECT_TRUE(hasQuit);
    LuaHelper::mostWork = before;
    LuaHelper::quit = {};
}

TEST_F(Scripts, TheGameGoesOnWithoutThem) {
    fs::remove_all(folder);
    start();
    EXPECT_EQ(log.size(), 1u);
    EXPECT_FALSE(LuaHelper::enable);
    LuaHelper::OnGameStart();
    EXPECT_FALSE(LuaHelper::loaded);
    EXPECT_FALSE(callService("Club", "x"));

    write("Global", "Global = nil + 1");
    start();
    ASSERT_EQ(log.size(), 2u);
    EXPECT_TRUE(log[1].starts_with("the game goes on without scripts: Global.lua:1:")) << log[1];
    EXPECT_EQ(LuaHelper::GetLuaMemory(), 0);
}

static ScriptFunction listener;
static void listen(ScriptFunction given) { listener = std::move(given); }

TEST_F(Scripts, FunctionsEndWithTheirOwner) {
    write("Window", R"(local Window = {count = 0}
        function Window.open() Program.listen(function(by) Window.count = Window.count + by; return Window.count end) end
        function Window.fail() error("no") end
        return Window)");
    offerFunctions("Program", {method<&listen>("listen")});
    start();
    const auto open = *serviceField<ScriptFunction>("Window", "open"), fail = *serviceField<ScriptFunction>("Window", "fail");
    LuaUDataGC window;
    const auto openInWindow = [&] { const LuaUDataGC::Scope ours(window); open(); };
    openInWindow();
    EXPECT_EQ(listener.operator()<int>(2), 2);
    window.onGcUdatas();
    EXPECT_FALSE(listener.operator()<int>(2));
    openInWindow();
    listener.keep();
    window.onGcUdatas();
    EXPECT_EQ(listener.operator()<int>(2), 4);

    EXPECT_THROW([&] { const LuaUDataGC::Scope ours(window); fail(); }(), ScriptError);
    open();                                            // the error has closed the scope: nobody owns this one
    window.onGcUdatas();
    EXPECT_EQ(listener.operator()<int>(2), 6);
    LuaHelper::close();
    EXPECT_FALSE(listener);
}

TEST_F(Scripts, MayEndAFunctionThemselves) {
    write("Ping", R"(local Ping = {count = 0}
        local function heard() Ping.count = Ping.count + 1; return Ping.count end
        function Ping.send(before, after)
            if before then Program.disown(heard) end
            Program.listen(heard)
            if after then Program.disown(heard) end
        end
        function Ping.disown() Program.disown(heard) end
        function Ping.finish() return Program.finish(heard) end
        return Ping)");
    offerFunctions("Program", {method<&listen>("listen"), method<&LuaUDataGC::disown>("disown"), method<&LuaUDataGC::end>("finish")});
    start();
    const auto send = *serviceField<ScriptFunction>("Ping", "send");
    int count = 0;
    for (const auto& [before, after] : {std::pair(true, false), {false, true}}) {
        for (int i = 0; before && i < 2; ++i) callServiceFunction("Ping", "disown");
        {
            LuaUDataGC window;
            const LuaUDataGC::Scope ours(window);
            send(false, after);
        }
        EXPECT_EQ(listener.operator()<int>(), ++count) << "the window has taken it along";
        EXPECT_EQ(callServiceFunction<bool>("Ping", "finish"), true);
        EXPECT_FALSE(listener);
        EXPECT_EQ(callServiceFunction<bool>("Ping", "finish"), false) << "twice";
    }
    {
        LuaUDataGC window;
        const LuaUDataGC::Scope ours(window);
        send(true, false);
        listener = {};                                 // it has been called, and is over
        callServiceFunction("Ping", "finish");
        send(false, false);
    }
    EXPECT_FALSE(listener) << "nobody has asked for this one";
}

struct Bell {
    ScriptEvent<int> rung;
    std::function<int(int)> answer = [](int times) { return -times; };
    std::string name = "bell";
    int size() const { return static_cast<int>(name.size()); }
    FIELDS(Bell, name)
};
static int volume = 3;
static int addVolume(int more) { return volume + more; }

/// Whoever wrote the scripts may have written them for objects, with a colon.
TEST_F(Scripts, MayTakeTablesOfFunctionsForObjects) {
    write("Asker", R"(Asker = { ask = function(self, what) return tostring(load('return ' .. what)()) end })");     // it returns nothing
    offerFunctions("Program", {method<&addVolume>("add")}, {classField<&volume>("volume")});
    offerEnumeration<FormationPosition>("Place.On");
    start();
    const struct { const char *question, *answer; } cases[] = {
        {"Program.add(1)", "4"}, {"Program:add(1)", "4"}, {"Program.Singleton:add(1)", "4"}, {"Program.New():add(1)", "4"},
        {"Program.Singleton.volume", "3"}, {"Program.nothing", "nil"}, {"Place.On.GK", "16"}};
    for (const auto& [question, answer] : cases) EXPECT_EQ(callService<std::string>("Asker", "ask", question), answer) << question;
    callService("Asker", "ask", "(function() Program.Singleton.volume = 5; Program.own = 7; return 0 end)()");
    EXPECT_EQ(volume, 5);
    EXPECT_EQ(callService<std::string>("Asker", "ask", "Program.own"), "7");
}

TEST_F(Scripts, HaveValuesAndCallbacksThatAreNoFields) {
    write("Tower", R"(local Tower = { heard = 0 }
        function Tower:hang(bell)
            self.bell = bell
            bell.rung = function(times) self.heard = self.heard + times end
            bell:listen(bell.rung)                      -- once more
            self.program, bell.answer = bell.answer(4), function(times) return times * 2 end
            bell.name = nil
            self.left = bell.name .. bell.size
        end
        function Tower:rings() self.bell:ring(1) return self.heard end
        function Tower:leave() self.bell:leave(self.bell.rung) return self:rings() end
        function Tower:fails() self.bell.size = 2 end
        return Tower)");
    offerRecord<Bell>({addsCallback<&Bell::rung>("listen"), dropsCallback<&Bell::rung>("leave"),
                       {"ring", [](ScriptCall& call) { Bell& self = call.self<Bell>(); self.rung(call.take<int>()); }}},
                      "Bell", {callback<&Bell::rung>("rung"), callback<&Bell::answer>("answer"), property<&Bell::size>("size")});
    start();
    LuaUDataGC window;
    {
        const LuaUDataGC::Scope ours(window);
        ScriptTable::ofScript("Tower").call("hang", Bell());
    }
    EXPECT_EQ(serviceField<int>("Tower", "program"), -4);
    EXPECT_EQ(serviceField<std::string>("Tower", "left"), "0");
    EXPECT_EQ(callService<int>("Tower", "rings"), 2);
    EXPECT_EQ(callService<int>("Tower", "leave"), 3);
    EXPECT_THROW(callService("Tower", "fails"), ScriptError);
    window.onGcUdatas();
    EXPECT_EQ(callService<int>("Tower", "rings"), 3);  // the window's callbacks have ended with it
}

TEST_F(Scripts, AreReadAnewWhenSomebodyWritesThem) {
    constexpr struct { const char *path, *module, *folder; } cases[] = {
        {"C:\\proj\\LuaScripts\\ui\\main\\window.lua", "main.window", "ui"}, {"/x/LuaScripts/service/a.b.lua", "a.b", "service"},
        {"/x/LuaScripts/other/x.lua", "", "LuaScripts"}, {"D:/common/game/LuaScripts/ui/x.lua", "game.LuaScripts.ui.x", "common"}};
    for (const auto& [path, module, top] : cases) {
        const LuaWatcher::Change change = LuaWatcher::changeOf(path);
        EXPECT_EQ(change.module, module) << path;
        EXPECT_EQ(change.folder, top) << path;
    }
    write("LuaWatcher", "return { OnFileChanged = function(self, path, module, folder) self.heard = folder .. ':' .. module end }");
    start();
    const fs::path scripts = folder / "watched";
    for (const auto& [place, expected] : {std::pair("ui", "ui:goal"), {"Match/Rules", "LuaScripts:Match.Rules.goal"}}) {
        const fs::path inside = scripts / place;
        fs::create_directories(inside);
        LuaWatcher::WatcherStrat(scripts.string());
        std::string heard;
        happens([&] { return heard == expected; }, [&, i = 0]() mutable {      // the thread may not look yet
            XFile::WriteAllText((inside / "goal.txt").string(), "");
            std::ofstream(inside / "goal.lua") << ++i;
            usleep(10'000);
            LuaWatcher::deliver();
            heard = serviceField<std::string>("LuaWatcher", "heard").value_or("");
        });
        LuaWatcher::WatcherStop();
        EXPECT_EQ(heard, expected);
    }
}
