// The developers' console, on a game that runs.
#include <gtest/gtest.h>

#include "app/battle_state.h"
#include "app/console/inspector.h"
#include "app/console/record_player.h"
#include "app/console/window_gm.h"
#include "app/game_manager.h"
#include "config/settings/ball.h"
#include "core/clock.h"
#include "engine/engine.h"
#include "football/quick_battle.h"
#include "match/ball/football.h"
#include "match/player/practice.h"
#include "match/team/match_team.h"
#include "modules/module.h"
#include "presentation/register.h"
#include "serialization/data_files.h"
#include "ui/framework/ui_manager.h"

using engine::Handle;

struct Console : testing::Test {
    std::unique_ptr<engine::Engine> game;

    explicit Console(MatchTypeEnum kind = MatchTypeEnum::Local_11v11) {
        DataFiles::init(false, testing::TempDir(), "");
        engine::setAssetSource(DataFiles::loadRawBytes);
        game = std::make_unique<engine::Engine>(engine::Options{.mode = engine::Mode::offscreen, .step = 1.0 / 30});
        registerPresentationTypes();
        GameManager& manager = newGameManager();
        manager.pBootState = GameStateEnum::Battle;
        manager.pMatchType = kind;
        until([&] { return match() && GameManager::Singleton().stateMachine().current()->InitProgress() == 1; });
    }
    ~Console() override {
        game = nullptr;
        ModuleManager::reset();
        fastEndBattle = 0;
    }
    static const GameMatch* match() {
        return GameBattleState::Instance ? GameBattleState::Instance->playedMatch() : nullptr;
    }
    bool until(const std::function<bool()>& happens) {
        for (int frame = 0; frame < 5000; ++frame, game->frame()) if (happens()) return true;
        return false;
    }
    static UIWindow& window(const char* path) { return *UIManager::Singleton().getOpendWindow(path); }
    /// The row that begins with this name, wherever it is in the list; empty when there is none.
    Handle<UIContext> row(const char* path, std::string_view name) {
        game->frame();
        const Handle<UIListContainer> list = window(path).component<UIListContainer>(0);
        for (int index = 0; index < std::max(list->Count(), 1); ++index) {
            list->goToIndex(index);
            for (const Handle<UIContext>& seen : list->node->all<UIContext>(engine::Inactive::skip))
                if (const auto label = seen->getComponent<engine::Label>(0); label && label->text() == name)
                    return seen;
        }
        return {};
    }
    void press(const char* path, std::string_view name) {
        const Handle<UIContext> found = row(path, name);
        ASSERT_TRUE(found) << name;
        found->getComponent<engine::PushButton>(1)->press();
    }
    void type(const char* path, std::string_view name, const char* text) {
        const Handle<UIContext> found = row(path, name);
        ASSERT_TRUE(found) << name;
        found->getComponent<engine::TextField>(2)->set(text);
        found->getComponent<engine::PushButton>(1)->press();
    }
    static void showPage() { window(WindowGM::path).component<engine::PushButton>(1)->press(); }
};

TEST_F(Console, EndsAMatchWithTheScoreThatSomebodyTypes) {
    UIManager::Singleton().open(WindowGM::path);
    showPage();
    press(WindowGM::path, "比赛相关");
    EXPECT_FALSE(row(WindowGM::path, "赢得比赛"));     // nothing has happened yet
    const_cast<GameMatch*>(match())->changeRunning();
    ASSERT_TRUE(until([] { return match()->matchTimePassed > 0; }));
    showPage();
    type(WindowGM::path, "比赛时长设置", "soon");      // refused
    EXPECT_EQ(matchDefaults.wholeTime, 360);
    type(WindowGM::path, "结束比赛", "2:1:0");         // no score
    EXPECT_NE(match()->halfState, HalfType::Over);
    type(WindowGM::path, "结束比赛", "2:1");
    EXPECT_EQ(match()->TeamA->score * 10 + match()->TeamB->score, 21);
    EXPECT_TRUE(until([] { return match()->GameStateType() == MatchStateEnum::Leave; }));

    showPage();                                        // it has given way to the match's end
    press(WindowGM::path, "返回大厅");
    EXPECT_TRUE(until([] { return GameManager::Singleton().CheckCurrentGameState(GameStateEnum::Main); }));
    type(WindowGM::path, "快速战斗", "1");
    GameManager::Singleton().enterLocalBattle();
    EXPECT_TRUE(GameManager::Singleton().CheckCurrentGameState(GameStateEnum::Battle));
    EXPECT_TRUE(until([] { return GameManager::Singleton().CheckCurrentGameState(GameStateEnum::Main); }));
    for (int draw = 0; draw < 100; ++draw)
        for (const auto& [result, wins] : {std::pair(1, 1), {2, -1}, {3, 0}}) {
            const QuickScore score = drawQuickScore(result, XRandom::program);
            EXPECT_EQ((score.own > score.other) - (score.own < score.other), wins);
        }
}

struct ConsoleOnTheBench : Console {
    ConsoleOnTheBench() : Console(MatchTypeEnum::Practice_Property) {}
};

TEST_F(ConsoleOnTheBench, LetsOneManPlayASingleTouch) {
    UIManager::Singleton().open(WindowGM::path);
    showPage();
    press(WindowGM::path, "比赛相关");
    const Player& man = *match()->GetPlayer(testedPlayer);
    for (const auto& [name, wrong, text] : {std::tuple("趟球动作训练", "1:0.5:0.5", "3010:0.5:0.5"),
                                            {"踢球速度训练", "1:20:15", "4000:20:15"}}) {
        const auto hasKicked = [&] { return match()->ball->pLastKickPlayer() == &man; };
        type(WindowGM::path, name, wrong);             // there is no such touch
        EXPECT_FALSE(hasKicked()) << name;
        type(WindowGM::path, name, text);
        EXPECT_TRUE(until(hasKicked)) << name;
        const_cast<GameMatch*>(match())->ball->reset({});
    }
}

TEST_F(Console, ChangesSettingsWhileTheGameRuns) {
    UIManager::Singleton().open(WindowGM::path);
    showPage();
    press(WindowGM::path, "本地配置");
    press(WindowAllConfig::path, "Football配置");
    FootballConfig& live = FootballConfig::Singleton();
    const auto edit = [&](const char* text) {
        const Handle<UIContext> found = row(WindowAnyObj::path, "unStableTime");
        ASSERT_TRUE(found);
        found->getComponent<engine::TextField>(1)->ended(text);
    };
    const XNumber before = live.unStableTime;
    edit("far");
    EXPECT_EQ(live.unStableTime, before);
    edit("0.25");
    EXPECT_EQ(live.unStableTime, 0.25_x);
}

/// It stays open from one match to the next, and bears that there is none.
TEST_F(Console, ShowsARecordAsItWasSeen) {
    enum { watch = 3, play = 31, pause, playAB = 39 };
    GameManager& manager = GameManager::Singleton();
    const auto player = [&](int button) {
        window(RecordPlayerWindow::path).component<engine::PushButton>(button)->press();
    };
    const auto wait = [&](int frames) { while (frames--) game->frame(); };
    ResPath::Records = testing::TempDir() + "seen/";   // others write theirs at the same time
    XDirectory::Delete(ResPath::Records);
    UIManager::Singleton().open(RecordPlayerWindow::path);
    manager.enterLocalBattle();
    ASSERT_TRUE(until([] { return match() && match()->FrameIndex > 100; }));
    manager.changeStateNoCloseUI(GameStateEnum::Empty);
    for (const bool isFirst : {true, false}) {
        wait(2);
        player(pause), player(play);
        player(watch);
        ASSERT_TRUE(until([] { return match() && match()->playMode == PlayMode::Replay && match()->replayCurrentTime > 1; })) << isFirst;
        player(pause);
        const double now = frameClock.now;
        const XNumber seen = match()->replayCurrentTime;
        wait(10);
        EXPECT_EQ(match()->replayCurrentTime, seen);
        EXPECT_EQ(frameClock.now, now) << "everything stands still for a picture";
        player(playAB);
        const auto isBefore = [](const FreeFlight::Point& point) { return match()->replayCurrentTime < point.time; };
        for (int round = 0; round < 2; ++round) {
            EXPECT_TRUE(until([&] { return !isBefore(RecordPlayerWindow::data->pointB); })) << round;
            EXPECT_TRUE(until([&] { return isBefore(RecordPlayerWindow::data->pointB); })) << round;
        }
        manager.changeStateNoCloseUI(GameStateEnum::Empty);
    }
}

TEST(Inspector, TakesOnlyWhatAValueCanHold) {
    XVector2 place{1, 2};
    setPlainText(typeOf<XVector2>, &place, "-0.5", 1);
    EXPECT_EQ(place, XVector2(1, -0.5_x));
    EXPECT_EQ(plainText(typeOf<XVector2>, &place, 1), "-0.500");
    uint8_t small = 7;
    for (const char* text : {"256", "-1", "x", ""})
        EXPECT_ANY_THROW(setPlainText(typeOf<uint8_t>, &small, text)) << text;
    EXPECT_EQ(small, 7);
    float real = 0;
    setPlainText(typeOf<float>, &real, "1.5");
    EXPECT_EQ(real, 1.5f);
}

TEST(ConsoleTexts, BecomeItemsAndColours) {
    const auto items = countedItems("1001:5;abc;2002:x");
    ASSERT_EQ(items.size(), 2u);
    EXPECT_EQ(items[0].id * 10 + items[0].count, 10015);
    EXPECT_EQ(items[1].id + items[1].count, 2002);
    const auto [l, a, b] = rgbtolab(1, 1, 1);
    EXPECT_NEAR(l, 100, 0.01);
    EXPECT_NEAR(std::abs(a) + std::abs(b), 0, 0.1);
}

TEST(RecordPlayer, KeepsItsKeyMomentsAtTheSamePlaces) {
    const RecordTimes times{10, 20, 60, 70};
    const std::pair<XNumber, XNumber> places[] = {{0, 10}, {0.15_x, 15}, {0.3_x, 20}, {0.5_x, 40}, {0.7_x, 60}, {1, 70}};
    for (const auto& [place, time] : places) {
        EXPECT_NEAR(float(times.at(place)), float(time), 0.1f);
        EXPECT_NEAR(float(times.placeOf(time)), float(place), 0.005f);
    }
    EXPECT_EQ((RecordTimes{0, 0, 0, 90}.at(XNumber::half)), 45);         // nothing is watched yet
}
