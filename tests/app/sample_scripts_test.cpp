// The sample scripts answer what a match asks them.
#include <fstream>
#include <set>

#include "animation/motions.h"
#include "app/frames/record_file.h"
#include "app/packed_game.h"
#include "app/register.h"
#include "app/script_functions.h"
#include "coach/clips.h"
#include "coach/match/game_match.h"
#include "coach/set_up.h"
#include "core/regex.h"
#include "engine/engine.h"
#include "engine/ui_controls.h"
#include "football/commands.h"
#include "football/footballer_card.h"
#include "football/game_type.h"
#include "football/lobby_records.h"
#include "football/lobby_teams.h"
#include "match/headless/played_match.h"
#include "match/kinds/match_factory.h"
#include "match/kinds/set_up.h"
#include "match/team/match_team.h"
#include "net/services/battle_answers.h"
#include "net/services/battle_entry.h"
#include "net/services/verification.h"
#include "platform/services/sdk_player.h"
#include "presentation/coach/camera.h"
#include "presentation/input_manager.h"
#include "presentation/looks/assembly.h"
#include "presentation/register.h"
#include "resources/manager.h"
#include "resources/settings.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/binary.h"
#include "serialization/json.h"
#include "ui/framework/windows.h"
#include "ui/lists/container.h"
#include "ui/windows/control_layout.h"
#include "ui/windows/guidance.h"
#include "ui/windows/toggle_menu.h"

static std::string textOf(const std::filesystem::path& file) {
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
}

struct SampleScripts : PackedGame {
    SampleScripts() {
        offerGameToScripts();
        LuaHelper::init(true, true);
    }
    ~SampleScripts() override { LuaHelper::close(); }
    template <class Row> static Row parsed(const std::string& json) { return XJsonUtility::FromJson<Row>(json); }
};

/// A key without a text would be shown as it is.
TEST_F(SampleScripts, HaveATextForEveryKeyOfCodeAndTables) {
    const Regex key("[\"\t]((CODETEXT|COMMON|UI|FIGHT|PVP)_[A-Z0-9_]*[A-Z0-9])[\"\t\n]");
    std::set<std::string> keys, without;
    for (const char* folder : {"src", "data/config", "data/scripts", "data/ui"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            const std::string kind = file.path().extension();
            if (kind != ".cpp" && kind != ".csv" && kind != ".lua" && kind != ".json") continue;
            const std::string text = textOf(file.path());
            for (const Regex::Match& found : key.matches(text)) keys.emplace(found.groups[1]);
        }
    EXPECT_GT(keys.size(), 30u);
    for (const std::string& each : keys) if (GetLocalizedText(each) == each) without.insert(each);
    EXPECT_EQ(without, std::set<std::string>());
}

TEST_F(SampleScripts, KnowTheNumbersThatAMatchReads) {
    ASSERT_TRUE(LuaHelper::enable);
    for (const int number : {84, 85, 86, 91, 113, 114, 157}) EXPECT_GT(getDefaultValueInt(number), 0) << number;
    for (const int text : {92, 115, 116, 117}) EXPECT_NE(getDefaultValueStr(text), "") << text;
    EXPECT_EQ(getDefaultValueInt(194), 50'000'000);
    EXPECT_EQ(getDefaultValueInt(-1), 0);
    for (const GameType kind : {GameType::None, GameType::Match, GameType::MatchAI, GameType::Training, GameType::LocalLeague1})
        EXPECT_GT(callService<MatchPropertyConfig>("BattleService", "GetMatchConfig", kind)->matchtime, 0) << nameOf(kind);
}

TEST_F(SampleScripts, NameKeysAndButtonsThatExist) {
    EXPECT_NO_THROW(InputManager().useButtons(*callService<std::string>("JoystickService", "CSGetUsedCustomHandButtons")));
}

/// Who tackles does not want a high pass as soon as his man has the ball.
TEST_F(SampleScripts, AKickHasToBeAskedForAnewWhenTheButtonsChange) {
    InputManager manager;
    manager.useButtons(*callService<std::string>("JoystickService", "CSGetUsedCustomHandButtons"));
    for (const auto& [key, inDefence, inAttack] : {std::tuple{"l", 3u, 0u}, {"i", 0u, 0u}, {"Space", 63u, 63u}}) {
        engine::input::reset();
        engine::input::inject({.kind = engine::InputEvent::keyDown, .text = key});
        engine::input::beginFrame();
        for (const ControllMode mode : {ControllMode::Defend, ControllMode::Attack}) {
            manager.setControllMode(mode);
            manager.onUpdate();
            frameClock.advance(SyncSetting::intervalFloat() + 0.001);
            EXPECT_EQ(InputWord{manager.GetCurrentLocalInput(TeamCamp::A)}.button(), mode == ControllMode::Attack ? inAttack : inDefence)
                << key << " " << nameOf(mode);
        }
    }
    engine::input::reset();
}

TEST_F(SampleScripts, RememberHowOftenANewcomerWasHelped) {
    const auto count = [] { return callService<int>("SettingService", "getCountNewPlayerStrong"); };
    EXPECT_EQ(count(), 0);
    callService("SettingService", "setCountNewPlayerStrong");
    LuaHelper::close();
    LuaHelper::init(true, true);
    EXPECT_EQ(count(), 1);
}

TEST_F(SampleScripts, KeepWhatTheUserHasSet) {
    const GameSettingModule& settings = GameSettingModule::Instance();
    int heard = 0;
    const Connection listening = GameSettingModule::changed.add([&] { ++heard; });
    EXPECT_TRUE(settings.enableBGM());
    for (const auto& [name, number] : {std::pair("Music", 1), {"Sounds", 3}, {"Tricks", 2}, {"Stick", 2}, {"Change men", 2}, {"Who defends", 2},
                                      {"Pictures a second", 2}})
        callService("SettingService", "choose", name, number);
    settings.SetCameraMode(3);
    EXPECT_EQ(heard, 7);
    for (const char* time : {"at once", "after a restart"}) {
        EXPECT_FALSE(settings.enableBGM()) << time;
        EXPECT_EQ(settings.battleSoundVolume(), 0.4f) << time;
        EXPECT_EQ(settings.EnableManualSwitch(), 1) << time;
        EXPECT_EQ(settings.fps(), 2) << time;
        EXPECT_EQ(settings.cameraMode(), 3) << time;
        const MatchUILayout own = MatchUILayout::load(false), usual = MatchUILayout::load(true);
        EXPECT_TRUE(own.useFixedStick && !usual.useFixedStick) << time;
        EXPECT_EQ(own.guesture + usual.guesture, "21") << time;
        const auto pulls = [](const MatchUILayout& layout) {
            return std::ranges::count(layout.getState(ControllMode::Defend)->cmds, "SwitchStick", &LuaLayout::layout);
        };
        EXPECT_EQ(pulls(own) - pulls(usual), 1) << time;
        LuaHelper::close();
        LuaHelper::init(true, true);
    }
}

TEST_F(SampleScripts, LeaveRoomForTheButtonThatSkipsAScene) {
    engine::setAssetSource(DataFiles::loadRawBytes);
    engine::Engine engine{{}};
    registerPresentationTypes();
    const engine::Handle<engine::Node> sheet = engine::newNode("sheet"), window = ResManger::loadViewObj("UI/Fight/FightSkip");
    sheet->add<engine::Box>();
    sheet->add<engine::Sheet>();
    window->setParent(sheet, engine::Keep::local);
    engine.frame();
    const auto fromLowerRight = [&](vec3 corner) {
        const vec3 at = window->toLocal(corner);
        const vec2 size = window->box()->size();
        return vec2{at.x - size.x / 2, at.y + size.y / 2};
    };
    const auto corners = window->find("button", engine::Inactive::see)->box()->corners();
    const vec2 low = fromLowerRight(corners[0]), high = fromLowerRight(corners[2]);
    ASSERT_GT(high.y - low.y, 50);
    const MatchUILayout layout = MatchUILayout::load(false);
    for (int mode = 1; mode < 50; ++mode)
        if (const LuaCmdTables* const state = layout.getState(ControllMode(mode)))
            for (const LuaLayout& button : state->cmds) {
                const float half = 64 * button.scale, top = half * (button.layout.find("Up") == std::string::npos ? 1 : 3);
                const vec2 at = button.position;
                EXPECT_FALSE(at.x - half < high.x && at.x + half > low.x && at.y - half < high.y && at.y + top > low.y)
                    << "mode " << mode << ", " << button.layout << " at " << at.x << ", " << at.y;
            }
}

TEST_F(SampleScripts, OpenTheScoutsWithTheFirstLesson) {
    constexpr int scouts = 1;
    const GuidanceModule& guidance = GuidanceModule::Instance();
    EXPECT_FALSE(guidance.IsFunctionOpened(scouts));
    EXPECT_TRUE(guidance.IsFunctionOpened(scouts + 1)) << "what no row locks";
    EXPECT_NE(guidance.getFunctionOpenConfig(scouts)->describe, "");
    callService("StageService", "ReportLesson", 1, "100");
    EXPECT_TRUE(guidance.IsFunctionOpened(scouts));
}

TEST_F(SampleScripts, TeachInTheUsersLanguage) {
    const std::string translator = ResPath::ResRoot01 + ResPath::ResLua + "MultiLanguage.lua";
    XFile::autoCreateDirectory(translator);
    XLz4File::writeString(translator, "return { translate = function(_, text) return '~' .. text end }");
    LuaHelper::close();
    LuaHelper::init(true, true);
    const auto lesson = callService<StoryGuideConfigData>("StageService", "CSGetStoryGuideConfig", 3, false);
    ASSERT_TRUE(lesson);
    for (const std::string& text : {lesson->name, lesson->info, lesson->guideInfo, lesson->text_failed.at(0),
                                    GuidanceModule::Instance().getFunctionOpenConfig(1)->describe})
        EXPECT_TRUE(text.starts_with("~")) << text;
}

TEST_F(SampleScripts, BuildEveryTeamOfTheComputer) {
    const auto teams = GetConfigs<AITeamConfigData>("t_ai_team_config", GET_CONFIG_TYPE::ALL, "", "");
    ASSERT_GE(teams.size(), 2u);
    EXPECT_FALSE(callService<LuaTeamInfo>("BattleService", "BuildAITeamInfo", -1));
    for (const AITeamConfigData& team : teams) {
        EXPECT_EQ(GetConfigs<AITeamConfigData>("t_ai_team_config", GET_CONFIG_TYPE::Equals, "id", std::to_string(team.id)).size(), 1u);
        const auto info = callService<LuaTeamInfo>("BattleService", "BuildAITeamInfo", team.id);
        ASSERT_TRUE(info) << team.id;
        EXPECT_EQ(info->name, team.team_full_name_na);
        const auto lineup = parsed<LuaLineup>(info->lineup);
        EXPECT_EQ(lineup.footballerUid.size(), 11u);
        const auto kits = parsed<std::vector<LuaClothData>>(info->clothes);
        EXPECT_EQ(kits.at(5).colors.size(), 10u);
        for (const LuaClothData& kit : kits) {
            EXPECT_EQ(kit.replaceIds, team.replaceIds) << team.id;
            const bool hasTwoColours = kit.templateId != 1, isOneOfThem = kit.colors[7] == kit.colors[0] || kit.colors[7] == kit.colors[1];
            EXPECT_FALSE(hasTwoColours && isOneOfThem) << team.id << ": half of each number can't be seen";
        }
        EXPECT_EQ(parsed<std::vector<LuaFootballer>>(info->footballers).at(17).FootballerID % 100, 18);
        const auto cards = *serviceField<std::vector<PlayerPropertyConfigData>>("BattleService", "oppTeamFootballers");
        ASSERT_EQ(cards.size(), 18u);
        for (const PlayerPropertyConfigData& card : cards) EXPECT_GT(card.base_speed * card.speed * card.score, 0) << card.ID;

        const auto formation = callService<FormationUIConfigData>("TeamManageService", "CSGetFormationUIConfigData", team.ai_formation_id);
        ASSERT_TRUE(formation) << team.ai_formation_id;
        EXPECT_EQ(formation->GetPlayerFormationPositionByIndex(0), FormationPosition::GK);
        for (int slot = 0; slot < 11; ++slot) {
            EXPECT_NE(formation->GetPlayerFormationPositionByIndex(slot), FormationPosition::None) << slot;
            EXPECT_LE(formation->GetPositionByIndex(slot).magnitude(), 480) << slot;
        }
        EXPECT_TRUE(callService<FormationConfigData>("TeamManageService", "CSGetFormationConfig", team.ai_formation_id));
    }
}

TEST_F(SampleScripts, MayKeepAPlaceOfTheBenchFree) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Injury.lua", R"(
        require("BattleService").ownTeamFootballers[12] = false
        return {})"));
    callService("BattleService", "TakeTeam", 1001);
    const auto bench = [] {
        const std::optional<MatchInfo> setUp = enterBattle_AITeam(1002, true, GameType::LocalLeague1);
        std::set<int> men;
        if (setUp) for (const auto& man : setUp->teamA->benchPlayerList) men.insert(man->config.ID);
        return men;
    };
    const std::set<int> all = bench();
    callService("Injury", "run");
    const std::set<int> rest = bench();
    EXPECT_EQ(rest.size() + 1, all.size());
    EXPECT_TRUE(std::ranges::includes(all, rest));
}

TEST_F(SampleScripts, ChooseBothTeamsOfACoachMatch) {
    startCoachModules();
    callService("BattleService", "PrepareCoachMatch", 1001, 1002);
    const std::optional<CMatchInfo> match = enterCoachBattle();
    ASSERT_TRUE(match);
    EXPECT_NE(match->teamA->name, match->teamB->name);
    EXPECT_NE(match->teamA->playerList[9]->config.ID, match->teamB->playerList[9]->config.ID);
    EXPECT_FALSE(match->coachScripts.empty());
}

/// By their kits, or by their pieces on the board.
TEST_F(SampleScripts, TellTheTeamsOfACoachMatchApart) {
    startCoachModules();
    for (const auto& [own, other] : {std::pair(1012, 1002), {1001, 1010}}) {
        callService("BattleService", "PrepareCoachMatch", own, other);
        const std::optional<CMatchInfo> match = enterCoachBattle();
        ASSERT_TRUE(match);
        const ClothInfo &a = match->teamA->cloth, &b = match->teamB->cloth;
        const auto isAlike = [&](size_t part) {
            return *callService<bool>("ClothModuleService", "IsClothColorSimiliar", std::vector{a.colors[part]}, std::vector{b.colors[part]});
        };
        EXPECT_FALSE(*callService<bool>("ClothModuleService", "CSIsClothColorSimiliar", a.colors, b.colors, a.clothId, b.clothId)) << own;
        EXPECT_FALSE(isAlike(0) && isAlike(1)) << own;
    }
}

/// Full matches share the setting. Its fourth view is none of play in a coach match, but that of the board.
TEST_F(SampleScripts, ChooseAViewOfPlayForCoachMatches) {
    const engine::Engine game({.mode = engine::Mode::headless});
    startCoachModules();
    PlayedCoachMatch played(coachSetUp(readSetUp("derby")));
    for (const auto& [mode, row] : {std::pair(2, 2), {4, 1}}) {
        GameSettingModule::Instance().SetCameraMode(mode);
        EXPECT_EQ(&CGameCamera(played.match).view, CoachModule::Instance().GetCameraCfg(row)) << mode;
    }
}

// A service that lacks a function answers 0, where no service at all would leave the caller his own default.
TEST_F(SampleScripts, LackNoFunctionThatTheProgramCalls) {
    const std::map<std::string, std::vector<std::string>> called{
        {"BattleRecordService", {"ToNumber36"}},
        {"BattleService", {"BuildAITeamInfo", "BuildCoachBattleInEditor", "CSComputeExpectedScore", "GetMatchConfig", "OnCoachBattleEnd",
                           "OnCoachBattleEnter", "RefreshCoachBattleEventView", "RefreshCoachBattleView"}},
        {"GamePlayerService", {"CSGetInputValidConfigData", "CSGetIphoneXConfigData", "CSGetPlayerUIAnimationConfigDataList", "getDefaultvalueconfig"}},
        {"GetConfigs", {"GetConfigs"}},
        {"SDKService", {"ccStartRecord", "ccStopRecord", "onSdkMsgCallback"}},
        {"TeamManageService", {"CSGetAIClothColorConfigDataById", "CSGetFormationConfig", "CSGetFormationUIConfigData",
                               "CSGetFormationUIConfigDataList", "CSGetLineupAverageScores", "CSGetModelNumbers", "CSGetPlayerPropertyConfigData",
                               "CSGetPlayerPropertyValue", "CSGetPlayerScoreInLineup", "CSGetRefereeClothDatas", "CSGetScoreColor",
                               "GetPlayerUIPropertys", "GetSelfLineupAverageScore", "GetStuntConfigById"}}};
    for (const auto& [service, functions] : called)
        for (const std::string& function : functions) EXPECT_TRUE(*serviceField<ScriptFunction>(service, function)) << service << "." << function;

    EXPECT_EQ(toString36(1295), "1295_ZZ");
    const std::vector<int> lineup{43300, 101, 0, 1, 102, 0, 1};
    EXPECT_GT(callService<std::vector<int>>("TeamManageService", "CSGetLineupAverageScores", lineup, false)->at(3), 50);
    EXPECT_GT(callService<int>("TeamManageService", "GetSelfLineupAverageScore", true), 50);
    const std::vector<std::string> twins{R"({"FootballerID": 110})", R"({"FootballerID": 210})"};
    EXPECT_EQ(callService<std::vector<int>>("TeamManageService", "CSGetModelNumbers", twins), (std::vector{9, 10}));
    const std::vector black(10, colour{0, 0, 0, 1});
    EXPECT_GT(callService<RefereeClothColors>("TeamManageService", "CSGetRefereeClothDatas", 1, black, 1, black)->colors[0].r, 0.5f);
    EXPECT_GT(callService<colour>("TeamManageService", "CSGetScoreColor", 110)->a, 0);
    EXPECT_GT(callService<int>("TeamManageService", "CSGetPlayerPropertyValue", 110, 9, 1, "shoot"), 268);
    EXPECT_GT(callService<int>("TeamManageService", "CSGetPlayerScoreInLineup", std::vector{110, 0, 1, 43300, 9}), 60);
}

// What came true is told of the side that did it, and whether a shot went in is seen by the score.
TEST_F(SampleScripts, TellTrueNewsOfACoachMatch) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Reader.lua", R"(
        local Window, News = require("Fight/CoachBattleWindow"), 5
        Window.write = function(self, place, text) if place == News then self.text = text end end
        local function side(name, score)
            return { name = name, score = score, control_ball_time = 1, shoot_count = 0, foul_count = 0 }
        end
        return { hear = function(self, entries, scoreA, scoreB)
            Window.text = ""
            Window:onOpen()
            Window:refresh({ matchTime = 700, teamA = side("Reds", 0), teamB = side("Blues", 0) })
            Window:refresh({ matchTime = 720, teamA = side("Reds", scoreA), teamB = side("Blues", scoreB) })
            Window:tell(entries)
            return Window.text
        end })"));
    const struct { int event1, event2, team, scoreA, scoreB; const char* news; } cases[] = {
        {404, 0, 0, 1, 0, "12'  Reds  shot: goal!"}, {202, 401, 1, 0, 0, "12'  Blues  header: no goal"},
        {500, 105, 1, 0, 1, "12'  Blues  penalty: goal!"}, {106, 0, 0, 1, 0, "12'  Reds  free kick: goal!"},
        {106, 0, 0, 0, 0, "12'  Reds  free kick"}, {102, 0, 0, 0, 0, "12'  Blues  goal kick"},
        {500, 530, 0, 0, 0, "12'  Reds  foul"}, {201, 0, 0, 0, 0, ""}};
    for (const auto& [event1, event2, team, scoreA, scoreB, news] : cases) {
        const std::vector<CoachScriptData4UI> done{{.team = team, .event1 = event1, .event2 = event2, .finishMatchTime = 720}};
        EXPECT_EQ(callService<std::string>("Reader", "hear", XJsonUtility::ToJson(done), scoreA, scoreB), news) << event1 << " " << event2;
    }
}

// Who taps "End" twice wants the result, too. A record that has stopped brings none.
TEST_F(SampleScripts, LeadFromACoachMatchToItsResult) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Reader.lua", R"(
        local Window, End, now, press, goesNow = require("Fight/CoachBattleWindow"), 9, 0
        LuaObsoleteHelper = { getRealtimeSinceStartup1000 = function() return now end,
                              EndCoachBattle = function(isRecord) goesNow = isRecord end }
        Window.cs = { getComponent = function(self, kind, place) return place end,
                      setButtonListener = function(self, place, heard) if place == End then press = heard end end }
        Window:onAddListeners()
        Window:onOpen()
        return { leavesAt = function(self, time, matchTime)
            now, Window.time = time, matchTime
            press()
            return goesNow
        end })"));
    const auto leavesAt = [](int time, int matchTime) { return callService<bool>("Reader", "leavesAt", time, matchTime); };
    EXPECT_EQ(leavesAt(5000, 720), false);
    EXPECT_EQ(leavesAt(5200, 720), false);
    EXPECT_EQ(leavesAt(9000, 720), true);
    EXPECT_EQ(leavesAt(5000, 0), true) << "there is no result yet";
}

// A window's logic may be a script: it hears its buttons, writes into its texts, and ends with its window.
TEST_F(SampleScripts, AreTheLogicOfWindows) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Hall/Shop.lua", R"(
        local Shop = { sold = 0 }
        function Shop:onAddListeners() self.cs:setButtonListener(self.cs:getComponent("PushButton", 0), self.sell) end
        function Shop:sell()
            self.sold = self.sold + 1
            self.cs:getComponent("Label", 1).text = "sold " .. self.sold
            if self.sold == 2 then self.cs:closeSelf() end
        end
        return Shop)"));
    engine::Engine engine{{}};
    registerResourceTypes();
    registerUIViews();
    engine::nameLayers({"Default", "", "", "", "", "UI"});
    engine::setAssetSource([](const std::string& path) {
        const std::string text = path == "ui/hall/shop.json" ? R"({"name": "shop", "components": [{"type": "Box"}, {"type": "UILayer"},
            {"type": "UIIgnoreEventDelayCall"}, {"type": "UIContext", "pComponents": [{"pComponent": "#sell"}, {"pComponent": "#sold"}]}],
            "nodes": [{"id": "sell", "name": "sell", "components": [{"type": "Box"}, {"type": "PushButton"}]},
                      {"id": "sold", "name": "sold", "components": [{"type": "Box"}, {"type": "Label"}]}]})" : "";
        return text.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(text.begin(), text.end()));
    });
    UIManager::set(std::make_unique<Windows>());
    EXPECT_EQ(UIManager::Singleton().openLuaWindow("Hall/Nowhere"), UIManager::Opened::no);
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Hall/Shop"), UIManager::Opened::now);
    UIView* const window = UIManager::Singleton().getOpendWindow("UI/Hall/Shop");
    ASSERT_TRUE(window);
    const engine::Handle<engine::PushButton> button = window->component<engine::PushButton>(0);
    button->press();
    EXPECT_EQ(window->component<engine::Label>(1)->text(), "sold 1");
    button->press();
    EXPECT_FALSE(UIManager::Singleton().isOpen("UI/Hall/Shop"));
    EXPECT_EQ(serviceField<bool>("Hall/Shop", "hadClosed"), true);
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

/// Rows that are known already don't come again, whether the list has begun or not.
TEST_F(SampleScripts, HandOverAGrowingListAgainAndAgain) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Hall/News.lua", R"(
        local News = {}
        function News:bring(first, last)
            local rows = {}
            for i = first, last do rows[#rows + 1] = { prefab = self.cs:getGameObject(1), idx = i, size = { x = 50, y = i } } end
            self.cs:getComponent("UIListContainer", 0):setLuaDatasCache(rows)
        end
        function News:onOpen() self:bring(1, 4) self:bring(3, 6) end
        return News)"));
    engine::Engine engine{{}};
    registerAllRecords();
    engine::nameLayers({"Default", "", "", "", "", "UI"});
    engine::setAssetSource([](const std::string& path) {
        const std::string text = path == "ui/hall/news.json" ? R"({"name": "news", "components": [{"type": "Box"}, {"type": "UILayer"},
            {"type": "UIContext", "pComponents": [{"pComponent": "#list"}, {"pComponent": "#row"}]}],
            "nodes": [{"id": "list", "name": "list", "components": [{"type": "Box"}, {"type": "ScrollView"}, {"type": "UIListVerticalContainer"}],
                       "nodes": [{"name": "content", "components": [{"type": "Box"}],
                                  "nodes": [{"id": "row", "name": "row", "active": false, "components": [{"type": "Box"}]}]}]}]})" : "";
        return text.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(text.begin(), text.end()));
    });
    UIManager::set(std::make_unique<Windows>());
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Hall/News"), UIManager::Opened::now);
    const engine::Handle<UIListContainer> list = UIManager::Singleton().getOpendWindow("UI/Hall/News")->component<UIListContainer>(0);
    engine.frame();
    EXPECT_EQ(list->RtContent->size(), vec2(50, 1 + 2 + 3 + 4 + 5 + 6));
    callService("Hall/News", "bring", 5, 8);
    EXPECT_EQ(list->Count(), 8);
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

/// The lobby as it is. A row's node goes on to the next row, whose team alone it must stand for. In the hall his captain
/// waits, and nobody sees him before his first pose.
TEST_F(SampleScripts, LetTheUserChooseHisTeamFromAList) {
    engine::setAssetSource(DataFiles::loadRawBytes);
    engine::Engine engine{{.step = 0.05}};
    registerAllRecords();
    registerPresentationTypes();
    UIManager::set(std::make_unique<Windows>());
    ASSERT_TRUE(engine::loadScene("Hall"));
    const auto pass = [&] { for (int i = 0; i < 3; ++i) engine.frame(); };
    QAVMotionModule::Instance().OnGameStart();
    while (QAVMotionModule::Instance().isLoading()) engine.frame();
    const engine::Handle<engine::Node> place = engine::findNode("captain");
    engine::Handle<engine::Node> captain;
    const auto anotherStandsThere = [&] {
        const engine::Handle<engine::Node> before = captain;
        for (int i = 0; i < 500 && captain == before; ++i) {
            engine.frame();
            if (place->childCount() > 0) captain = place->child(0);
        }
        return captain != before && captain->find("Head_Bone", engine::Inactive::see)->position().y > 1.4f;
    };
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Main/MainWindow"), UIManager::Opened::now);
    UIWindow* const lobby = UIManager::Singleton().getOpendWindow("UI/Main/MainWindow");
    EXPECT_EQ(dynamic_cast<Windows&>(UIManager::Singleton()).getFrontWindow(), lobby);
    EXPECT_TRUE(anotherStandsThere());
    lobby->component<engine::PushButton>(1)->press();
    pass();
    UIView* const choice = UIManager::Singleton().getOpendWindow("UI/Main/TeamChoice");
    ASSERT_TRUE(choice);
    const engine::Handle<UIListContainer> list = choice->component<UIListContainer>(0);
    const int all = list->Count();
    EXPECT_GT(all, 8);
    XProperty<int>& kind = choice->component<UIToggle>(3)->selectedToggleId;
    int sorted = 0;
    for (const int strength : {1, 2, 3}) kind.setProperty(strength), sorted += list->Count();
    EXPECT_EQ(sorted, all);
    kind.setProperty(0);
    list->Scroll->setAt({0, 0});                       // there and back
    pass();
    list->goToIndex(0);
    pass();
    std::vector<engine::Handle<UIContext>> rows;
    for (const auto& row : list->RtContent->node->all<UIContext>(engine::Inactive::skip)) rows.push_back(row);
    std::ranges::sort(rows, std::greater(), [](const auto& row) { return row->node->localPosition().y; });
    ASSERT_GT(rows.size(), 3u);
    EXPECT_LT(rows.size(), 8u);
    const std::string third = rows[2]->getComponent<engine::Label>(0)->text;
    rows[1]->getComponent<engine::PushButton>(-1)->press();        // the opponent's
    EXPECT_TRUE(UIManager::Singleton().isOpen("UI/Main/TeamChoice"));
    rows[2]->getComponent<engine::PushButton>(-1)->press();
    EXPECT_FALSE(UIManager::Singleton().isOpen("UI/Main/TeamChoice"));
    EXPECT_EQ(lobby->component<engine::Label>(2)->text(), third);
    EXPECT_TRUE(anotherStandsThere());
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

TEST_F(SampleScripts, ShowTheFootballersOfATeam) {
    engine::setAssetSource(DataFiles::loadRawBytes);
    engine::Engine engine{{.step = 0.05}};
    registerAllRecords();
    UIManager::set(std::make_unique<Windows>());
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Main/MainWindow"), UIManager::Opened::now);
    UIManager::Singleton().getOpendWindow("UI/Main/MainWindow")->component<engine::PushButton>(6)->press();
    UIView* const squad = UIManager::Singleton().getOpendWindow("UI/Main/SquadWindow");
    ASSERT_TRUE(squad);
    std::set<std::string> names;
    for (int i = 0; i < 20; ++i) {                     // all round, and on
        squad->component<engine::PushButton>(2)->press();
        engine.frame();
        names.insert(squad->component<engine::Label>(3)->text());
    }
    EXPECT_EQ(names.size(), 18u);
    const auto figures = [&] {
        for (int i = 0; i < 40; ++i) engine.frame();     // a slow device needs one for each part
        return engine::everywhere<ModelAvatar>(engine::Inactive::see);
    };
    ASSERT_EQ(figures().size(), 1u) << "one man at a time";
    EXPECT_EQ(figures()[0]->node->name, "103") << "and it is the one whose name stands beside him";
    squad->component<engine::PushButton>(2)->press();
    squad->component<engine::PushButton>(0)->press();
    EXPECT_TRUE(figures().empty()) << "nobody comes to a window that has closed";
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

TEST_F(SampleScripts, GetFiguresAsTheyWantThem) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Main/SquadWindow.lua", R"(local window = {}
        function window:onOpen()
            self.cs:LoadHighModel("102", false, 1, function() error("he was asked for before") end, 1, {}, "")
            self.cs:LoadHighModel("105", true, 2, function(man) man.name = "wanted" end, 1, { 1 }, "yellow")
        end
        return window)"));
    LuaHelper::OnGameStart();
    engine::setAssetSource(DataFiles::loadRawBytes);
    engine::Engine engine{{.step = 0.05}};
    registerAllRecords();
    registerPresentationTypes();
    UIManager::set(std::make_unique<Windows>());
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Main/SquadWindow"), UIManager::Opened::now);
    for (int i = 0; i < 40; ++i) engine.frame();
    const auto figures = engine::everywhere<ModelAvatar>(engine::Inactive::see);
    ASSERT_EQ(figures.size(), 1u);
    const engine::Handle<engine::Node> man = figures[0]->node;
    EXPECT_EQ(man->name, "wanted");
    const auto part = [&](const char* name) { return man->child(name) ? man->child(name)->get<engine::ShownSkin>() : engine::Handle<engine::ShownSkin>(); };
    ASSERT_TRUE(part("glove") && part("cloth") && part("pants") && part("shoes"));
    EXPECT_NE(part("cloth")->mesh->name.find("_polo"), std::string::npos);
    EXPECT_EQ(part("pants")->mesh->name, "trousers");
    EXPECT_EQ(toByte(part("shoes")->materials.front()->get<Colour>("_AlbedoColor").r), 0xe9);
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

/// Its node and its script go on with other rows, or come back.
TEST_F(SampleScripts, GetNoFigureForARowThatHasScrolledAway) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Hall/Rows.lua", R"(
        local Row = {}
        Row.__index = Row
        function Row:onOpen()
            if self.number > 4 then return end
            self.cs:LoadHighModel("102", false, 1, function(man) self.man = man end, 1, {}, "")
        end
        function Row:onClose()
            if self.man then self.cs:destroy(self.man) end
            self.man = nil
        end
        local Rows = {}
        function Rows:onOpen()
            local rows = {}
            for i = 1, 40 do rows[i] = setmetatable({ prefab = self.cs:getGameObject(1), number = i }, Row) end
            self.cs:getComponent("UIListContainer", 0):setLuaDatas(rows)
            self.cs:getComponent("UIListContainer", 0):display()
        end
        return Rows)"));
    LuaHelper::OnGameStart();
    engine::setAssetSource([](const std::string& path) {
        if (path != "ui/hall/rows.json") return DataFiles::loadRawBytes(path);
        const std::string_view text = R"({"name": "rows", "components": [{"type": "Box", "extra": [400, 400]}, {"type": "UILayer"},
            {"type": "UIContext", "pComponents": [{"pComponent": "#list"}, {"pComponent": "#row"}]}],
            "nodes": [{"id": "list", "name": "list", "components": [{"type": "Box", "extra": [400, 300]}, {"type": "Picture"}, {"type": "ScrollView", "content": "#content"},
                    {"type": "UIListVerticalContainer", "RtContent": "#content"}],
                 "nodes": [{"id": "content", "name": "content", "components": [{"type": "Box", "extra": [400, 100]}], "nodes": [{"id": "row", "name": "row",
                     "active": false, "components": [{"type": "Box", "extra": [190, 100]}, {"type": "UIContext"}]}]}]}]})";
        return std::optional(std::vector<uint8_t>(text.begin(), text.end()));
    });
    engine::Engine engine{{.step = 0.05}};
    registerAllRecords();
    registerPresentationTypes();
    UIManager::set(std::make_unique<Windows>());
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Hall/Rows"), UIManager::Opened::now);
    const engine::Handle<UIListContainer> list = UIManager::Singleton().getOpendWindow("UI/Hall/Rows")->component<UIListContainer>(0);
    const auto figures = [&] {
        for (int i = 0; i < 60; ++i) engine.frame();
        return engine::everywhere<ModelAvatar>(engine::Inactive::see).size();
    };
    engine.frame();
    list->goToIndex(30);
    EXPECT_EQ(figures(), 0u);
    for (const int row : {0, 30, 0}) list->goToIndex(row), engine.frame();
    EXPECT_EQ(figures(), 3u) << "one for each, though they have asked twice";
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

TEST_F(SampleScripts, DecorateEachWindowForTheSeason) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/EventService.lua", R"(return { seen = "",
        CSGetEventEffect3D = function(self, window) return window == "Main/MainWindow" and "prefabs/scout/chosen,,models/effects/flags" or "" end,
        CSGetEventEffect2D = function(self, window, root) self.seen = self.seen .. window .. (root:active() and "; " or "") end })"));
    LuaHelper::OnGameStart();
    engine::setAssetSource(DataFiles::loadRawBytes);
    engine::Engine engine{{.step = 0.05}};
    registerAllRecords();
    auto own = std::make_unique<Windows>();
    Windows& windows = *own;
    UIManager::set(std::move(own));
    const engine::Handle<engine::Node> stage = windows.stage().modelObjRoot;
    const int before = stage->childCount();
    ASSERT_EQ(windows.openLuaWindow("Main/MainWindow"), UIManager::Opened::now);
    EXPECT_EQ(stage->childCount(), before + 2);
    windows.close("Main/MainWindow");
    for (int frame = 0; frame < 40; ++frame) engine.frame();           // it may shrink away first
    EXPECT_EQ(stage->childCount(), before);
    windows.openLuaWindow("Main/SquadWindow");
    windows.onEventEffectDataChanged();
    EXPECT_EQ(serviceField<std::string>("EventService", "seen"), "Main/MainWindow; Main/SquadWindow; Main/SquadWindow; ");
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

TEST_F(SampleScripts, HaveTheProgramsHelp) {
    ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/Asker.lua",
        "return {ask = function(self, what) return tostring(load('return LuaObsoleteHelper.' .. what)()) end}"));
    const struct { const char *question, *answer; } cases[] = {
        {"getShortName('FC')", ""},
        {"getShortName('4rovers')", "ROV"},
        {"checkNameIllegal('Otto 7!', '[A-Za-z0-9]', 8)", "Otto7"},
        {"checkNameIllegal('Otto 7!', '[A-Za-z0-9]', 3)", "Otto"},     // one letter less, and no more
        {"replaceGangGangN('a\\\\nb')", "a\nb"},
        {"GetHashCode('hello')", "99162322"},
        {"getPinyin('\xE4\xB8\x81')", "D"},
        {"CheckInTimeSpan(0, 4000000000)", "0"},
        {"CheckInTimeSpan(4000000000, 0)", "1"},
        {"TimeFormat('yyyy', '1000000000000', false)", "2001"},
        {"randomRange(7, 8)", "7"},
        // And what the phone's services know.
        {"Quit and SdkManager.SystemLanguage2CountryCode(15)", "de-DE"},
        {"Quit and SdkManager.GetHttpFileMD5('news', 'none')", "nil"},
        {"Quit and SdkManager.logger.os_name", "ad"},
        {"Quit and (function() SdkManager.selectedServerName = 'north' end)()", "nil"},
    };
    for (const auto& [question, answer] : cases) EXPECT_EQ(callService<std::string>("Asker", "ask", question), answer) << question;
    EXPECT_EQ(std::exchange(selectedServerName, ""), "north");
    EXPECT_THROW(callService<std::string>("Asker", "ask", "randomRange(8, 7)"), ScriptError);
    // What they make of the program's classes takes arguments, and may refuse them.
    EXPECT_EQ(callService<std::string>("Asker", "ask", "Quit and LuaDownloader.New('news', 5, 'A0').size"), "5");
    EXPECT_EQ(callService<std::string>("Asker", "ask", "Quit and LuaDownloader.New('news'):SaveToFile('a', 'b', true)"), "-1");
    EXPECT_THROW(callService<std::string>("Asker", "ask", "Quit and LuaDownloader.New('news'):SetCallback(nil, nil)"), ScriptError);
}

TEST_F(SampleScripts, OnAutoplayTheUsersSideIsAboutAsGoodAsTheOther) {
    startMatchModules();
    callService("BattleService", "TakeTeam", 1001);
    std::optional<MatchInfo> setUp = enterBattle_AITeam(1002, true, GameType::LocalLeague1);
    ASSERT_TRUE(setUp);
    const PlayedMatch played(*setUp);
    EXPECT_NEAR(played.match.TeamA->_autoDiff.dynamicAtt, played.match.TeamB->_autoDiff.dynamicAtt, 1);
}

/// The server plays the match of a phone again. It notices a goal or a step that was made up.
TEST_F(SampleScripts, MatchesOfTheLobbyAreVerifiedByPlayingThemAgain) {
    startMatchModules();
    registerAllRecords();
    callService("BattleService", "TakeTeam", 1001);
    localChance.seed(7);
    std::optional<MatchInfo> setUp = enterBattle_AITeam(1002, true, GameType::LocalLeague1);
    ASSERT_TRUE(setUp);
    EXPECT_NE(setUp->teamB->ai_team_propertycoefficient, 1);           // its table says how good the footballers of a side are
    setUp->teamA->controllType = ControllerType::AI;
    setUp->teamA->controllerAIID = 8;
    RecordInfo played{.matchInfo = *setUp};
    BattleAnswers room;
    room.rules.setGameType(setUp->pGameType);
    const std::unique_ptr<GameMatch> match = MatchFactory::create(*setUp);
    match->room = &room;
    match->Create(*setUp);
    match->Back2Init();
    std::vector<int> values;
    match->HookVerifyHash = [&](int, int value) { values.push_back(value); };
    auto change = std::make_shared<CmdSubsAutoMode>();
    change->camp = TeamCamp::A;
    for (int i = 0; i < 1000; ++i) {
        FrameInfo frame{.FrameNum = i};
        if (i == 300) frame.TeamAInputs = FrameInput{.Operation = FrameInfo::absent, .Command = change};
        played.frameList.push_back(frame);
        match->FixedUpdate(frame);
    }
    ASSERT_GE(values.size(), 6u);
    Writer out;
    write(out, verificationRecord({played, "77", "1.2", match->TeamA->score, match->TeamB->score, values}));

    Writer redCard;
    write(redCard, std::shared_ptr<ICommand>(std::make_shared<CmdCards>()));
    const struct { const char* lie; std::function<void(VerifyResultData&)> tell; bool aLies, bLies; } cases[] = {
        {"none", [](VerifyResultData&) {}, false, false},
        {"a goal", [](VerifyResultData& job) { ++job.KeyDataTeamA.ScoreTeamA; }, true, false},
        {"a step", [](VerifyResultData& job) { ++job.KeyDataTeamB.SnapHashs[4]; }, false, true},
        {"a better footballer", [](VerifyResultData& job) { job.Record_.TeamA.Players[9].Level = 60; }, true, true},
        {"a red card for the other side", [&](VerifyResultData& job) {
             job.Record_.Frames[400].TeamACmd.assign(redCard.bytes().begin(), redCard.bytes().end());
         }, true, true},
        {"thumbs of the computer", [](VerifyResultData& job) { job.Record_.Frames[400].TeamBOp = 1; }, true, true},
    };
    for (const auto& [lie, tell, aLies, bLies] : cases) {
        Reader in(out.bytes());
        VerifyResultData job = read<VerifyResultData>(in);
        ASSERT_TRUE(in.ok());
        tell(job);
        verifyMatch(job, "1.3");
        EXPECT_EQ(job.KeyDataResult.Version, "1.3");
        EXPECT_EQ(job.KeyDataResult.IsTeamACheat, aLies) << lie;
        EXPECT_EQ(job.KeyDataResult.IsTeamBCheat, bLies) << lie;
    }
}
