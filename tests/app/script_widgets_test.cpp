// A window whose template has the rarer parts, and whose script works with them by their own fields and methods.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "app/register.h"
#include "app/script_functions.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "football/match_info.h"
#include "presentation/looks/channels.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/data_files.h"
#include "ui/framework/windows.h"
#include "ui/widgets/hold_buttons.h"
#include "ui/widgets/movers.h"

constexpr const char* workshopTemplate = R"({"name": "workshop", "components": [{"type": "Box", "extra": [400, 400]}, {"type": "UILayer"},
    {"type": "UIIgnoreEventDelayCall"}, {"type": "UICloseNotHide"}, {"type": "UIAnimator"}, {"type": "UILoadingAction"},
    {"type": "UIGroup", "pGroup": 4, "pMutexGroups": [4]}, {"type": "UILanguage", "pLanguages": [{"pLanguageId": 7, "pDescription": "Tools"}]},
    {"type": "UILocalization", "components": [{"localization_key": "TOOLS", "textComponent": "#title"}]},
    {"type": "UIContext", "pComponents": [{"pComponent": "#press"}, {"pComponent": "#place"}, {"pComponent": "#item"}, {"pComponent": "#shelf"},
                                          {"pComponent": "#panel"}, {"pComponent": "#field"}, {"pComponent": "#page"}, {"pComponent": "#title"}]}],
    "nodes": [{"id": "press", "name": "press", "components": [{"type": "Box"}, {"type": "Picture"}, {"type": "PressButton"}]},
              {"id": "place", "name": "place", "components": [{"type": "Box", "extra": [100, 100]}, {"type": "UITouch"}]},
              {"id": "item", "name": "item", "components": [{"type": "Box"}, {"type": "UIDragItem"}]},
              {"id": "shelf", "name": "shelf", "components": [{"type": "Box"}, {"type": "UIDragDrop"}]},
              {"id": "panel", "name": "panel", "components": [{"type": "Box"}, {"type": "UIDragMover2"}]},
              {"id": "field", "name": "field", "components": [{"type": "Box"}, {"type": "TextField"},
                                                              {"type": "InputFieldVerify", "ignoreSpaceChar": true}, {"type": "InputFieldExtend"}]},
              {"id": "page", "name": "page", "components": [{"type": "Box"}, {"type": "UIPrefab", "prefabPath": "UI/Hall/Page"}]},
              {"id": "title", "name": "title", "components": [{"type": "Box"}, {"type": "Label"}, {"type": "LuaComponent", "luaFilePath": "Hall/Lamp",
                  "fieldParams": [{"name": "button", "value": "#press", "component": "PressButton"}]}]}]})";

constexpr const char* workshopScript = R"(
    local Workshop = { told = "" }
    function Workshop:tell(what) self.told = self.told .. what .. " " end
    function Workshop:onOpen()
        local cs = self.cs
        self.button = cs:getComponent("PressButton", 0)
        self.button.pressFunc = PressButton.PressFunc(function(pressed) self:tell(pressed and "down" or "up") end)
        cs:getComponent("UITouch", 1):setListener(function(at) self:tell("touch") end)
        local item, shelf = cs:getComponent("UIDragItem", 2), cs:getComponent("UIDragDrop", 3)
        item.onGetParam = function() return { name = "saw" } end
        shelf.onDragDrop = function(tool) self:tell(tool.name) end
        self.panel = cs:getComponent("UIDragMover2", 4)
        self.panel:addListener(function(x, y) self:tell("panel") end)
        cs:getComponent("UILoadingAction", -1).HookProgress = function(progress) self:tell(progress) end
        self:tell(tostring(self.button))
        self:tell(cs:getUIPrefab(6):getText(0).text)
    end
    function Workshop:send(place, what) LuaObsoleteHelper.SendMessage(self.cs:getComponent("Box", place), what, true) end
    function Workshop:fails() return select(2, pcall(function() self.button.weight = 1 end)) end
    return Workshop)";

/// Its parameter is a component, whose callback it calls.
constexpr const char* lampScript = R"(
    local Lamp = {}
    function Lamp:new() return setmetatable({ params = {} }, { __index = Lamp }) end
    function Lamp:Start() self.params.button.pressFunc(true) end
    return Lamp)";

class ScriptWidgets : public testing::Test {
  protected:
    std::filesystem::path folder = std::filesystem::temp_directory_path() / ("widgets_test" + std::to_string(getpid()));
    ScriptWidgets() {
        DataFiles::init(true, folder.string(), "");
        write("Global", "Global = {}");
        offerGameToScripts();
        LuaHelper::init(true, true);
    }
    ~ScriptWidgets() override {
        LuaHelper::close();
        DataFiles::init(false, "", "");
        std::filesystem::remove_all(folder);
    }
    static void write(const std::string& name, std::string_view text) {
        ASSERT_TRUE(XLz4File::writeString(ResPath::ResRoot01 + "LuaScripts/" + name + ".lua", text));
    }
};

TEST_F(ScriptWidgets, WorkByTheirOwnFieldsAndMethods) {
    write("Hall/Workshop", workshopScript);
    write("Hall/Lamp", lampScript);
    engine::Engine engine{{.step = 0.05}};
    registerAllRecords();
    engine::nameLayers({"Default", "", "", "", "", "UI"});
    engine::setAssetSource([](const std::string& path) {
        const std::string page = R"({"name": "page", "components": [{"type": "Box"}, {"type": "UIContext", "pComponents": [{"pComponent": "#text"}]}],
            "nodes": [{"id": "text", "name": "text", "components": [{"type": "Box"}, {"type": "Label", "text": "page"}]}]})";
        const std::string text = path == "ui/hall/workshop.json" ? workshopTemplate : path == "ui/hall/page.json" ? page : "";
        return text.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(text.begin(), text.end()));
    });
    UIManager::set(std::make_unique<Windows>());
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Hall/Workshop"), UIManager::Opened::now);
    UIView* const window = UIManager::Singleton().getOpendWindow("UI/Hall/Workshop");
    const auto told = [] {
        const std::string text = serviceField<std::string>("Hall/Workshop", "told").value_or("nothing");
        setServiceField("Hall/Workshop", "told", std::string());
        return text;
    };
    EXPECT_TRUE(told().ends_with("workshop/press page "));
    EXPECT_EQ(window->component<engine::Label>(7)->text(), "TOOLS");
    EXPECT_EQ(window->getLanguage(0), "Tools");

    engine.frame();
    EXPECT_EQ(told(), "down ");
    callService("Hall/Workshop", "send", 0, "OnPointerDown");
    callService("Hall/Workshop", "send", 0, "OnPointerUp");
    callService("Hall/Workshop", "send", 1, "OnPointerDown");
    EXPECT_EQ(told(), "down up touch ");
    engine::Touch touch{.finger = 1, .at = {5, 0}, .start = {0, 0}};
    touch.dragged = window->node(2);
    engine::pass(touch, engine::PointerEvent::down, window->node(2));
    engine::pass(touch, engine::PointerEvent::dragStart, window->node(2));
    engine::pass(touch, engine::PointerEvent::drop, window->node(3));
    EXPECT_EQ(told(), "saw ");
    window->component<UIDragMover2>(4)->setTranPosition({3, 4});
    EXPECT_EQ(told(), "panel ");
    window->component<UILoadingAction>(-1)->HookProgress(0.5f);
    EXPECT_EQ(told(), "0.5 ");
    window->component<engine::TextField>(5)->set("a b");
    window->component<engine::TextField>(5)->ended("a b");
    EXPECT_EQ(window->component<engine::TextField>(5)->get(), "ab");
    const std::string problem = callService<std::string>("Hall/Workshop", "fails").value_or("");
    EXPECT_TRUE(problem.find("PressButton of ") != problem.npos && problem.ends_with("workshop/press has no field weight")) << problem;

    const engine::Handle<PressButton> button = window->component<PressButton>(0);
    UIManager::Singleton().close("UI/Hall/Workshop");
    EXPECT_TRUE(button);                               // it is on its way out, which ends after two seconds at the latest
    for (int frame = 0; frame < 42; ++frame) engine.frame();
    EXPECT_FALSE(button);
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

/// A click may end the row that it came from. What it asks for after that still comes.
TEST_F(ScriptWidgets, ARowsButtonFillsItsOwnListAnew) {
    write("Hall/Rows", R"(
        local Row = {}
        Row.__index = Row
        function Row:onAddListeners() self.cs:setButtonListener(self.cs:getComponent("PushButton", -1), function() self.choose(self.number) end) end
        local Rows = { told = "" }
        function Rows:fill(count)
            local function choose(number)
                self:fill(count + 1)
                self.cs:setButtonListener(self.cs:getComponent("PushButton", 1), function() self.told = self.told .. number .. " of " .. count .. ", " end)
            end
            local rows = {}
            for i = 1, count do rows[i] = setmetatable({ prefab = self.cs:getGameObject(2), number = i, choose = choose }, Row) end
            local list = self.cs:getComponent("UIListContainer", 0)
            list:setLuaDatas(rows)
            list:display()
        end
        function Rows:onOpen() self:fill(3) end
        return Rows)");
    engine::Engine engine{{.step = 0.05}};
    registerAllRecords();
    engine::nameLayers({"Default", "", "", "", "", "UI"});
    engine::setAssetSource([](const std::string& path) {
        const std::string text = path != "ui/hall/rows.json" ? "" : R"({"name": "rows", "components": [{"type": "Box", "extra": [400, 400]}, {"type": "UILayer"},
            {"type": "UIIgnoreEventDelayCall"}, {"type": "UIContext", "pComponents": [{"pComponent": "#list"}, {"pComponent": "#other"}, {"pComponent": "#row"}]}],
            "nodes": [{"id": "other", "name": "other", "components": [{"type": "Box"}, {"type": "Picture"}, {"type": "PushButton"}]},
                {"id": "list", "name": "list", "components": [{"type": "Box", "extra": [400, 300]}, {"type": "Picture"}, {"type": "ScrollView", "content": "#content"},
                    {"type": "UIListGridVerticalContainer", "rowNum": 2, "CellSpaceX": 8, "CellSpaceY": 8, "RtContent": "#content"}],
                 "nodes": [{"id": "content", "name": "content", "components": [{"type": "Box", "extra": [400, 76]}], "nodes": [{"id": "row", "name": "row",
                     "active": false, "components": [{"type": "Box", "extra": [190, 76]}, {"type": "Picture"}, {"type": "PushButton"}, {"type": "UIContext"}]}]}]}]})";
        return text.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(text.begin(), text.end()));
    });
    UIManager::set(std::make_unique<Windows>());
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Hall/Rows"), UIManager::Opened::now);
    UIView* const window = UIManager::Singleton().getOpendWindow("UI/Hall/Rows");
    const auto press = [](engine::Handle<engine::PushButton> button) { engine::Touch touch; button->pointerClick(touch); };
    for (int round = 0; round < 3; ++round) {
        engine.frame();
        const auto buttons = window->node(0)->all<engine::PushButton>(engine::Inactive::skip);
        ASSERT_GT(buttons.size(), 1u);
        press(buttons[1]);
        engine.frame();
        press(window->component<engine::PushButton>(1));
    }
    EXPECT_EQ(serviceField<std::string>("Hall/Rows", "told"), "2 of 3, 2 of 4, 2 of 5, ");
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

/// Where the lobby has a card of its own, it takes the place of what the window draws; and only the newest one lives.
TEST_F(ScriptWidgets, TheLobbysCardsStandInTheProgramsWindows) {
    write("Coach/CoachCardBattle", R"(
        local Card = { open = 0, text = "" }
        function Card:new() return setmetatable({}, { __index = Card }) end
        function Card:onOpen() Card.open, Card.text = Card.open + 1, self.CSCoachStr .. self.cs:getComponent("Label", 0).text end
        function Card:onClose() Card.open = Card.open - 1 end
        return Card)");
    engine::Engine engine{{.step = 0.05}};
    registerAllRecords();
    engine::nameLayers({"Default", "", "", "", "", "UI"});
    engine::setAssetSource([](const std::string& path) {
        const std::string window = R"({"name": "board", "components": [{"type": "Box"}, {"type": "UILayer"}, {"type": "UIContext",
            "pComponents": [{"pComponent": "#coach"}, {"pComponent": "#own"}, {"pComponent": "#stars"}]}], "nodes": [
            {"id": "coach", "name": "coach", "components": [{"type": "Box"}, {"type": "UIPrefab", "prefabPath": "UI/Coach/CoachCardBattle"}],
             "nodes": [{"id": "own", "name": "own", "components": [{"type": "Box"}]}]},
            {"id": "stars", "name": "stars", "components": [{"type": "Box"}, {"type": "UIPrefab", "prefabPath": "UI/Common/TeamScoreStarView"}]}]})";
        const std::string card = R"({"name": "card", "components": [{"type": "Box"}, {"type": "UIContext", "pComponents": [{"pComponent": "#text"}]}],
            "nodes": [{"id": "text", "name": "text", "components": [{"type": "Box"}, {"type": "Label", "text": "!"}]}]})";
        const std::string text = path == "ui/board.json" ? window : path == "ui/coach/coachcardbattle.json" ? card : "";
        return text.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(text.begin(), text.end()));
    });
    UIManager::set(std::make_unique<Windows>());
    registerWindow<UIWindow>("UI/Board");
    UIManager::Singleton().open("UI/Board");
    UIView& board = *UIManager::Singleton().getOpendWindow("UI/Board");
    const auto told = [] {
        return serviceField<std::string>("Coach/CoachCardBattle", "text").value_or("") +
               std::to_string(serviceField<int>("Coach/CoachCardBattle", "open").value_or(-1));
    };
    EXPECT_FALSE(board.ShowTeamScoreStar(board.component<UIPrefab>(2), 80));       // no script
    EXPECT_TRUE(board.ShowCoachCard(board.component<UIPrefab>(0), CoachInfo{.CoachID = 7}));
    EXPECT_NE(told().find("\"CoachID\":7"), std::string::npos) << told();
    EXPECT_FALSE(board.node(1)->active());
    EXPECT_TRUE(board.ShowCoachCard(board.component<UIPrefab>(0), std::nullopt));
    EXPECT_EQ(told(), "!1");
    UIManager::Singleton().close("UI/Board");
    EXPECT_EQ(told(), "!0");
    UIManager::set(std::make_unique<UIManager>());
    engine::setAssetSource({});
}

/// While the user changes one colour, a kit is painted anew in the same picture.
TEST_F(ScriptWidgets, AKitEditorPaintsItsPictureAnew) {
    XCloth2D pattern(64, 128);
    pattern.setLayers(0, 0, std::array{1.0f, 0.0f, 0.0f});
    const Bytes bytes = pattern.toBytes();
    write("Editor", R"(local Editor = { colours = {} }
        for i = 1, 7 do Editor.colours[i] = { r = 0, g = 0, b = 0, a = 1 } end
        function Editor:open(bytes)
            self.kit = XCloth2D.New(bytes)
            self.picture = self.kit:parseWithoutCompressAndReadable(self.colours)
            return self.kit:toBytes() == bytes and self.kit:parse(self.colours) ~= self.picture
        end
        function Editor:isSame(one, other) return one == other end
        function Editor:redden() self.colours[1].r = 1; self.kit:parse(self.colours, self.kit:getPixels(), 0) end
        return Editor)");
    EXPECT_TRUE(callService<bool>("Editor", "open", std::string(bytes.begin(), bytes.end())).value_or(false));
    const auto picture = serviceField<ResManger::Texture>("Editor", "picture");
    ASSERT_TRUE(picture && *picture);
    EXPECT_TRUE(*callService<bool>("Editor", "isSame", *picture, *picture));
    EXPECT_EQ((*picture)->pixel(0, 0).r, 0);
    callService("Editor", "redden");
    EXPECT_EQ((*picture)->pixel(0, 0).r, 1);
    EXPECT_EQ((*picture)->pixel(0, 100).r, 1);         // white, as before
}
