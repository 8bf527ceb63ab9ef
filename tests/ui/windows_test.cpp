#include "ui/framework/windows.h"

#include "config/settings/switches.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "match/team/statistics.h"
#include "resources/manager.h"
#include "ui/effects/register.h"
#include "ui/framework/covered.h"
#include "ui/widgets/stick.h"
#include "ui/widgets/zone_button.h"
#include "ui/windows/early_win.h"
#include "ui/windows/guidance.h"
#include "ui/windows/match_screen.h"
#include "ui/windows/notices.h"
#include "ui/windows/replay_bar.h"
#include "ui/windows/settlement.h"
#include "ui/windows/waiting.h"

using namespace engine;

static std::string trace;

struct TracedPart : UIView {
    void onOpened() override { trace += "part "; }
    void onClose() override { trace += "part-ends "; }
};
struct TracedWindow : UIWindow {
    XProperty<int>* goals = nullptr;
    void setParam(const std::any& param) override {
        if (auto* given = std::any_cast<XProperty<int>*>(&param)) goals = *given;
    }
    void onCacheComponents() override { trace += "cache "; }
    void onAddListeners() override { onClick(0, [this] { closeSelf(); }); }
    void onOpened() override {
        if (goals) bindProperty(*goals, [](int value) { trace += std::to_string(value) + " "; });
        showView<TracedPart>(context());
    }
    void onStart() override { trace += "start "; }
    void onClose() override { trace += "close "; }
};

/// Templates by their names: markers in short.
static std::string windowTemplate(const std::string& path) {
    const std::map<std::string, std::string> marks{
        {"ui/hall.json", R"({"type": "UILayer", "pLayer": "Active"}, {"type": "UIHideBackWindow"}, {"type": "UIIgnoreEventDelayCall"})"},
        {"ui/menu.json", R"({"type": "UILayer", "pLayer": "Popup"}, {"type": "UIGroup", "pGroup": 1, "pMutexGroups": [1]}, {"type": "UIIgnoreEventDelayCall"})"},
        {"ui/other.json", R"({"type": "UILayer", "pLayer": "Popup"}, {"type": "UIGroup", "pGroup": 1, "pMutexGroups": [1], "pDependGroups": [2]})"},
        {"ui/hint.json", R"({"type": "UILayer", "pLayer": "Notice"}, {"type": "UIGroup", "pGroup": 2}, {"type": "UIIgnoreEventDelayCall"})"},
        {"ui/full.json", R"({"type": "UILayer", "pLayer": "Popup"}, {"type": "UIWidth"}, {"type": "UIHideBackWindow"}, {"type": "UIAnimator"}, {"type": "UIIgnoreEventDelayCall"})"}};
    const auto found = marks.find(path);
    return found == marks.end() ? "" : R"({"name": "w", "components": [{"type": "Box"}, {"type": "UIContext", "pComponents": [{"pComponent": "#b"}]}, )" + found->second +
        R"(], "nodes": [{"id": "b", "name": "b", "components": [{"type": "Box"}, {"type": "Picture"}, {"type": "PushButton"}]}]})";
}

struct WindowsTest : testing::Test {
    Engine engine{{.step = 0.05}};
    std::unique_ptr<Windows> own;
    Windows* windows = nullptr;
    WindowsTest() {
        registerResourceTypes();
        registerUIViews();
        nameLayers({"Default", "", "", "", "", "UI"});
        setAssetSource([](const std::string& path) -> std::optional<std::vector<uint8_t>> {
            const std::string text = windowTemplate(path);
            return text.empty() ? std::nullopt : std::optional(std::vector<uint8_t>(text.begin(), text.end()));
        });
        for (const char* name : {"UI/hall", "UI/menu", "UI/other", "UI/hint", "UI/full", "UI/none"}) registerWindow<TracedWindow>(name);
        FuncSwitchConfig::Singleton().HideInvisibleUI = true;
        auto made = std::make_unique<Windows>();
        windows = made.get();
        UIManager::set(std::move(made));
        XCoroutineManager::Singleton().setHandlers([](Routine routine) { return start(std::move(routine)); }, [](RoutineId id) { frameRoutines().stop(id); });
        trace.clear();
    }
    ~WindowsTest() override {
        UIManager::set(std::make_unique<UIManager>());
        XCoroutineManager::Singleton().setHandlers(nullptr, nullptr);
        setAssetSource({});
    }
    void pass(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            XTimeManager::Singleton().onUpdate();
            windows->lateUpdate();
            engine.frame();
        }
    }
    std::string open() const {                         // from the back to the front
        std::string all;
        for (const char* name : {"hall", "menu", "other", "hint", "full"}) if (windows->isOpen("UI/" + std::string(name))) all += name + std::string(" ");
        return all;
    }
};

TEST_F(WindowsTest, AWindowLivesFromItsParameterToItsEnd) {
    XProperty<int> goals{1};
    EXPECT_EQ(windows->open("UI/hall", &goals), UIManager::Opened::now);
    EXPECT_EQ(windows->open("UI/hall"), UIManager::Opened::already);
    pass(2);
    goals.setProperty(2);
    windows->getOpendWindow("UI/hall")->component<PushButton>(0)->press();
    goals.setProperty(3);
    pass(2);
    EXPECT_EQ(trace, "cache 1 part start 2 close part-ends ");
    EXPECT_EQ(windows->open("UI/none"), UIManager::Opened::no);
    EXPECT_EQ(windows->open("UI/unknown"), UIManager::Opened::no);
}

TEST_F(WindowsTest, AThumbOnAButtonLetsGoWhileItsWindowStillHearsIt) {
    registerWidgets();
    windows->open("UI/hall");
    pass(2);
    const Handle<Node> place = windows->getOpendWindow("UI/hall")->node(0);
    const Handle<UIZoneButton> button = place->add<UIZoneButton>();
    trace.clear();
    button->onHold = [](UIZoneButton::Zone zone) { trace += zone == UIZoneButton::Zone::None ? "released " : "pressed "; };
    Touch thumb{.at = {place->position().x, place->position().y}};
    button->pointerDown(thumb);
    windows->close("UI/hall");
    EXPECT_EQ(trace, "pressed released close part-ends ");
}

TEST_F(WindowsTest, GroupsReplaceEachOtherAndTakeTheirPartsAlong) {
    for (const char* name : {"UI/hint", "UI/menu", "UI/hall", "UI/other"}) windows->open(name);
    EXPECT_EQ(open(), "hall other hint ");
    EXPECT_EQ(windows->getOpendWindow("UI/hall")->mTransform->parent()->name, "[Canvas_0]");       // the lowest layer
    EXPECT_EQ(windows->getOpendWindow("UI/hint")->mTransform->parent()->name, "[Canvas_2]");
    windows->close("UI/other");
    EXPECT_EQ(open(), "hall ");
}

TEST_F(WindowsTest, WhatIsBehindIsNotDrawnUntilTheFrontWindowGoes) {
    const auto isSeen = [&](const char* name) { return !isCovered(*windows->getOpendWindow(name)->mTransform); };
    int calls = 0;
    windows->AddWindowVisibleTask("UI/hall", [&] { ++calls; });
    windows->open("UI/full");
    windows->open("UI/hall");
    windows->open("UI/hint");
    EXPECT_FALSE(isSeen("UI/hall"));
    EXPECT_TRUE(isSeen("UI/full"));
    EXPECT_TRUE(isSeen("UI/hint"));
    EXPECT_EQ(calls, 0);
    windows->close("UI/full");                         // its way out has no clip: it goes after two seconds
    EXPECT_TRUE(isSeen("UI/hall"));
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(trace.find("close"), trace.npos);
    pass(45);
    EXPECT_NE(trace.find("close"), trace.npos);
}

/// Its parts are switched on and off: sounds, clips and scripts begin with that.
struct SwitchedPart : Component {
    void switchedOn() override { trace += "on "; }
    void switchedOff() override { trace += "off "; }
    FIELDS(SwitchedPart)
};

TEST_F(WindowsTest, AWindowIsSwitchedOnOnceAndHearsNothingOfThoseBeforeIt) {
    windows->open("UI/hall");
    windows->getOpendWindow("UI/hall")->mTransform->add<SwitchedPart>();
    trace.clear();
    windows->open("UI/full");
    windows->open("UI/menu");                          // behind it
    pass(3);
    windows->close("full");
    pass(45);
    EXPECT_EQ(trace.find("on "), trace.npos) << trace;
    EXPECT_EQ(trace.find("off "), trace.npos) << trace;
}

TEST_F(WindowsTest, AWindowWhoseRootIsDestroyedIsPassedOver) {
    windows->open("UI/hall");
    windows->open("UI/other");
    destroyNow(windows->getOpendWindow("UI/hall")->mTransform);
    EXPECT_EQ(windows->open("UI/full"), UIManager::Opened::now);
    pass(2);
    EXPECT_TRUE(windows->isOpen("hall")) << "by its short name";
    windows->close("hall");
    windows->CloseAll();
    pass(45);
    EXPECT_EQ(open(), "");
}

TEST_F(WindowsTest, InputComesBackWithTheLastLockOrAfterFiveSeconds) {
    windows->open("UI/other");                         // locks for a moment
    EXPECT_FALSE(ui::enabled);
    windows->enableInput(false, true);
    pass(10);
    EXPECT_FALSE(ui::enabled);
    windows->enableInput(true, true);
    EXPECT_TRUE(ui::enabled);
    windows->enableInput(false, true);
    windows->enableInput(false, true);
    windows->enableInput(true, false);
    EXPECT_TRUE(ui::enabled);
    windows->enableInput(false, true);
    pass(110);
    EXPECT_TRUE(ui::enabled);
}

/// With the templates that the game has.
struct OwnWindowsTest : WindowsTest {
    std::vector<std::string> errors;
    LogSink before;
    OwnWindowsTest() {
        readAssetsFrom("data");
        registerEffects();
        registerNotices();
        registerWaitingWindows();
        registerMatchWindows();
        before = setLogSink([this](LogType type, std::string_view line) {
            if (type == LogType::Warning || line.find("color=red") != line.npos) errors.emplace_back(line);
        });
    }
    ~OwnWindowsTest() override { setLogSink(before); }
};

TEST_F(OwnWindowsTest, EveryWindowHasATemplateWithWhatItNeeds) {
    for (const std::string& path : registeredWindows()) {
        if (!load<Template>(path)) continue;           // of other tests
        EXPECT_EQ(windows->open(path), UIManager::Opened::now) << path;
        pass(2);
        windows->close(path);
        pass(1);
        EXPECT_TRUE(errors.empty()) << path << ": " << errors.front();
        errors.clear();
    }
}

TEST_F(OwnWindowsTest, ANoticeIsAnsweredOnceAndMayAskAgain) {
    int answers = 0;
    std::function<void()> ask = [&] { windows->open(Notice::two, NoticeParam{.content = "Leave?", .confirm = [&] { if (++answers < 3) ask(); }}); };
    ask();
    for (int i = 0; i < 5; ++i) if (UIWindow* const notice = windows->getOpendWindow(Notice::two)) notice->component<PushButton>(1)->press();
    EXPECT_EQ(answers, 3);
    windows->open(Notice::one, NoticeParam{.confirm = [&] { ++answers; }, .time2AutoClose = 1});
    pass(25);
    EXPECT_FALSE(windows->isOpen(Notice::one));
    EXPECT_EQ(answers, 3);
}

/// The window of the tips stays open behind them.
TEST_F(OwnWindowsTest, ATipDoesNotStandInForTheLoadingWindow) {
    NoticeModule::Instance().ShowFloatTips("locked");
    EXPECT_TRUE(windows->isOpen(FloatTipsWindow::path));
    EXPECT_TRUE(windows->NeedLoading());
    windows->open(Notice::one, NoticeParam());
    EXPECT_FALSE(windows->NeedLoading());
}

TEST_F(OwnWindowsTest, WhoLeadsByFarMayNeverWantToBeAskedAgain) {
    std::vector<std::pair<bool, bool>> answers;
    for (const bool neverAgain : {false, true}) {
        windows->open(Notice::advanceWin, EarlyWinNotice{"You lead 4 : 1.", [&](bool accepts, bool never) { answers.emplace_back(accepts, never); }});
        UIWindow* const notice = windows->getOpendWindow(Notice::advanceWin);
        ASSERT_TRUE(notice);
        notice->component<Switch>(4)->set(neverAgain);
        notice->component<PushButton>(0)->press();
        EXPECT_FALSE(windows->isOpen(Notice::advanceWin));
    }
    EXPECT_EQ(answers, (std::vector<std::pair<bool, bool>>{{false, false}, {false, true}}));
}

TEST(Guides, TellTheirStepsInOneText) {
    const GuideContent arrow{GuideEnum::Arrow, "Press here;MainWindow/list/play;10,-20;x,5;90;2"};
    EXPECT_EQ(arrow.tips(), "Press here");
    EXPECT_EQ(arrow.guideWindowName(), "MainWindow");
    EXPECT_EQ(arrow.componentPath(), "list/play");
    EXPECT_EQ(arrow.arrowOffset(), (vec2{10, -20}));
    EXPECT_EQ(arrow.tipsOffset(), (vec2{0, 5}));
    EXPECT_EQ(arrow.rotationZOffside(), 90);
    EXPECT_EQ(arrow.viewType(), 2);
    EXPECT_EQ((GuideContent{GuideEnum::ExtraWindow, "Guide/Cup;a;;c"}.extraWindowParams()), (std::vector<std::string>{"a", "", "c"}));
    EXPECT_EQ((GuideContent{GuideEnum::Talk, "Hello"}.viewType()), 0);
}

TEST(Settlement, CountsWhatScoredAsOnTarget) {
    MatchStatiticsData home, guest;
    home.shootKickCount = 3, home.shootHitCount = 1, home.goalCount = 2;
    guest.shootKickCount = 1, guest.shootHitCount = 2;
    guest.yellowCardList = {{7, 2}, {9, 1}}, guest.redCardList = {{7, 1}};
    std::string all;
    for (const MatchFigure& figure : settlementFigures(home, guest)) all += figure.home + " " + figure.guest + ", ";
    EXPECT_EQ(all, "3 1, 2 1, 0% 100%, 0 0, 0 0, 66% 100%, 0% 0%, 0/0 3/1, ");
}

TEST(ReplayBar, MarksStandBesideEachOther) {
    const std::vector<RecordMomentInfo> moments{{.frame = 0}, {.frame = 0}, {.frame = 10}, {.frame = 500}};
    EXPECT_EQ(ReplayBar::placesOf(moments, 1000, 800, 30), (std::vector<float>{0, 30, 60, 400}));
}
