// What begins from the lobby, played with its scripts.
#include "app/battle_state.h"
#include "app/phone.h"
#include "core/tasks.h"
#include "engine/input.h"
#include "engine/ui_controls.h"
#include "engine/ui_graphic.h"
#include "engine/ui_pointer.h"
#include "football/controls.h"
#include "match/team/match_team.h"
#include "resources/settings.h"
#include "ui/framework/ui_manager.h"
#include "ui/scouting/scout_scene.h"
#include "ui/windows/fight_window.h"

struct LobbyMatches : Phone {
    template <class Test> bool until(Test test) {
        for (int frame = 0; frame < 3000; ++frame, game->frame())
            if (GameBattleState::Instance && GameBattleState::Instance->InitProgress() == 1 && test(*GameBattleState::Instance->playedMatch())) return true;
        return false;
    }
    engine::Handle<engine::Node> again() {
        UIWindow& window = *UIManager::Singleton().getOpendWindow(FightWindow::path);
        window.component<engine::PushButton>(FightWindow::menuButton)->press();
        for (int frame = 0; frame < 3; ++frame) game->frame();
        return window.node(FightWindow::menu)->find("again", engine::Inactive::see);
    }
};

TEST_F(LobbyMatches, ADrillBeginsAgainFromItsMenu) {
    script("Drill", "return { run = function() LuaObsoleteHelper.StartDrill(14, 8) end }");
    const auto isLate = [](const GameMatch& match) { return match.FrameIndex > 60; };
    ASSERT_TRUE(until(isLate));
    const engine::Handle<engine::Node> button = again();
    ASSERT_TRUE(button && button->active());
    const auto corners = button->box()->corners();
    for (const auto kind : {engine::InputEvent::fingerDown, engine::InputEvent::fingerUp}) {
        engine::input::inject({.kind = kind, .at = ((corners[0] + corners[2]) / 2).xy()});
        game->frame();
    }
    ASSERT_TRUE(until([](const GameMatch& match) { return match.FrameIndex < 60; }));
    ASSERT_TRUE(until(isLate));
    const GameMatch& match = *GameBattleState::Instance->playedMatch();
    EXPECT_TRUE(match.IsMatch(MatchTypeEnum::Practice_Defense));
    EXPECT_EQ(match.TeamA->pControllMode.getProperty(), ControllMode::Defend) << "he can press";
}

TEST_F(LobbyMatches, TheMenuOfTheTrainingMarksWhatIsTrained) {
    script("Training", "return { run = function() LuaObsoleteHelper.StartPracticeFight(2, 8) end }");
    const char* const menu = "Fight/Fight_practice_pause";
    constexpr int penalties = 2;
    ASSERT_TRUE(until([&](const GameMatch&) { return UIManager::Singleton().isOpen(std::string("UI/") + menu); }));
    UIManager::Singleton().getOpendWindow(std::string("UI/") + menu)->component<engine::PushButton>(penalties)->press();
    for (int frame = 0; frame < 10; ++frame) game->frame();
    ASSERT_EQ(UIManager::Singleton().openLuaWindow(menu), UIManager::Opened::now);
    const UIView& again = *UIManager::Singleton().getOpendWindow(std::string("UI/") + menu);
    EXPECT_GT(again.component<engine::Graphic>(penalties)->colour().b, again.component<engine::Graphic>(0)->colour().b);
}

TEST_F(LobbyMatches, InTheCupADrawIsDecided) {
    for (const bool isCup : {true, false}) {
        ASSERT_EQ(UIManager::Singleton().openLuaWindow("Main/MainWindow"), UIManager::Opened::now);
        UIView* const lobby = UIManager::Singleton().getOpendWindow("UI/Main/MainWindow");
        lobby->component<engine::Switch>("cup")->set(isCup);
        lobby->component<engine::PushButton>(0)->press();
        ASSERT_TRUE(until([&](const GameMatch& match) { return match.matchInfo->needPenaltyBattle == isCup; }));
        EXPECT_FALSE(again()->active()) << "this is no drill";
        GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Empty);
    }
}

TEST_F(LobbyMatches, WhoAimsAtAPenaltyOnAutoplayTakesItHimself) {
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Main/MainWindow"), UIManager::Opened::now);
    UIManager::Singleton().getOpendWindow("UI/Main/MainWindow")->component<engine::PushButton>(0)->press();
    ASSERT_TRUE(until([](const GameMatch& match) { return match.GameStateType() == MatchStateEnum::eMidfielderKickoff; }));
    const UIWindow& window = *UIManager::Singleton().getOpendWindow(FightWindow::path);
    window.component<engine::Switch>(FightWindow::autoControl)->set(true);
    GameMatch& match = const_cast<GameMatch&>(*GameBattleState::Instance->playedMatch());
    ASSERT_TRUE(until([](const GameMatch& now) { return now.GameStateType() == MatchStateEnum::eRunning; }));
    ASSERT_EQ(match.GetPlayTeam()->controllerType, ControllerType::AI);
    {
        const RunningMatch running(match);
        match.changeState(MatchStateEnum::PenaltyKick, match.GetPlayTeam()->camp);
    }
    ASSERT_TRUE(until([&](const GameMatch&) { return window.node(FightWindow::penaltyAttack)->active(); }));
    const auto corners = window.node(FightWindow::penaltyAttack)->box()->corners();
    engine::input::inject({.kind = engine::InputEvent::fingerDown, .at = ((corners[0] + corners[2]) / 2).xy()});
    for (int frame = 0; frame < 3; ++frame) game->frame();
    EXPECT_EQ(match.GetPlayTeam()->controllerType, ControllerType::Manual);
}

TEST_F(LobbyMatches, HelpANewcomerLessEachTime) {
    GameSettingModule::onlineBoot = true;              // he has come by the login, though there is no server
    for (const int before : {0, 1, 2, 3, 4}) {
        ASSERT_EQ(UIManager::Singleton().openLuaWindow("Main/MainWindow"), UIManager::Opened::now);
        UIManager::Singleton().getOpendWindow("UI/Main/MainWindow")->component<engine::PushButton>(0)->press();
        ASSERT_TRUE(until([](const GameMatch& match) { return match.FrameIndex > 0; }));
        const GameMatch& match = *GameBattleState::Instance->playedMatch();
        EXPECT_EQ(match.TeamA->info->NewPlayerStrongCount, before);
        EXPECT_EQ(match.IsNewGamePlayer(*match.TeamA), before < 3);
        match.room->endBattle();
        GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Empty);
    }
    GameSettingModule::onlineBoot = false;
}

TEST_F(LobbyMatches, AFingerThatComesBeforeTheScoutsWaitsForThem) {
    std::string said;
    const LogSink before = setLogSink([&](LogType type, std::string_view line) { if (type == LogType::Exception) said += line; });
    while (!engine::ui::enabled) game->frame();        // the game has only just begun
    ThreadHelper::addTask([] { UIManager::Singleton().openLuaWindow("Scout/ScoutWindow"); });
    game->frame();
    ASSERT_TRUE(UIManager::Singleton().isOpen("UI/Scout/ScoutWindow"));
    const vec2 middle{float(engine::screen().width) / 2, float(engine::screen().height) / 2};
    for (const auto kind : {engine::InputEvent::fingerDown, engine::InputEvent::fingerUp}) {
        engine::input::inject({.kind = kind, .at = middle});
        game->frame();
    }
    setLogSink(before);
    EXPECT_EQ(said, "") << "who taps Scouting twice drags a row that does not stand yet";
}

TEST_F(LobbyMatches, TheCameraGoesBackToWhomAnotherFingerMeets) {
    ASSERT_EQ(UIManager::Singleton().openLuaWindow("Scout/ScoutWindow"), UIManager::Opened::now);
    const UIView& window = *UIManager::Singleton().getOpendWindow("UI/Scout/ScoutWindow");
    for (int frame = 0; frame < 150; ++frame) game->frame();       // the film, and the camera's way to the first man
    const engine::Handle<engine::Node> eye = ScoutOpenController::instance->scoutCamera->node;
    const float before = eye->position().x, width = float(engine::screen().width), middle = float(engine::screen().height) / 2;
    using enum engine::InputEvent::Kind;
    for (const auto& [kind, at] : {std::pair(fingerDown, 0.7f), std::pair(fingerMove, 0.6f), std::pair(fingerMove, 0.3f)}) {
        engine::input::inject({.kind = kind, .at = {width * at, middle}});
        for (int frame = 0; frame < 10; ++frame) game->frame();
    }
    EXPECT_GT(eye->position().x, before + 1);
    window.component<engine::PushButton>("one")->press();
    for (int frame = 0; frame < 30; ++frame) game->frame();
    EXPECT_NEAR(eye->position().x, before, 0.01f);
}
