// A match that is seen.
#include <gtest/gtest.h>

#include "app/battle_state.h"
#include "app/coach_battle_state.h"
#include "app/game_manager.h"
#include "coach/match/game_match.h"
#include "coach/set_up.h"
#include "coach/team/match_team.h"
#include "config/settings/switches.h"
#include "config/tables/coach.h"
#include "core/timers.h"
#include "engine/engine.h"
#include "engine/input.h"
#include "football/coach_commands.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/checks/difference.h"
#include "match/kinds/full_match.h"
#include "match/kinds/set_up.h"
#include "match/team/match_team.h"
#include "modules/module.h"
#include "net/services/battle_room.h"
#include "presentation/advertising.h"
#include "presentation/register.h"
#include "presentation/scene_parts.h"
#include "serialization/data_files.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/fight_window.h"
#include "ui/windows/highlights.h"
#include "ui/windows/notices.h"
#include "ui/windows/property_benches.h"
#include "ui/windows/settlement.h"
#include "ui/windows/waiting.h"

struct Battle : testing::Test {
    std::unique_ptr<engine::Engine> game;

    Battle() {
        DataFiles::init(false, testing::TempDir(), "");
        engine::setAssetSource(DataFiles::loadRawBytes);
        game = std::make_unique<engine::Engine>(engine::Options{.mode = engine::Mode::offscreen, .step = 1.0 / 60});
        registerPresentationTypes();
    }
    ~Battle() override {
        game = nullptr;
        ModuleManager::reset();
    }
    GameBattleState& enter(MatchTypeEnum kind = MatchTypeEnum::Local_11v11) {
        GameManager& root = newGameManager();
        root.pMatchType = kind;
        root.pBootState = GameStateEnum::Battle;
        auto* state = static_cast<GameBattleState*>(nullptr);
        for (int frame = 0; frame < 1000 && (!state || state->InitProgress() < 1); ++frame) {
            game->frame();
            state = dynamic_cast<GameBattleState*>(root.stateMachine().current());
        }
        return *state;
    }
};

TEST_F(Battle, GoesTheSameWayWhenNobodyWatches) {
    GameBattleState& state = enter();
    ASSERT_EQ(state.InitProgress(), 1);
    const GameMatch& seen = *state.playedMatch();
    while (seen.FrameIndex < 300) game->frame();

    MatchInfo setUp = readSetUp("derby");
    setUp.teamA->controllType = ControllerType::Manual;
    MatchLocal_11v11 unseen;
    unseen.Create(setUp);
    unseen.Back2Init();
    for (const FrameInfo& frame : state.recorded().frameList) unseen.FixedUpdate(frame);
    EXPECT_EQ(firstDifference(seen, unseen), "");

    const RecordInfo record = state.recorded();        // the same again, from its record
    GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Battle, record);
    while (state.InitProgress() < 1 || state.playedMatch()->FrameIndex < unseen.FrameIndex) game->frame();
    EXPECT_EQ(firstDifference(*state.playedMatch(), unseen), "");
}

TEST_F(Battle, LeavesNothingBehindAndBeginsAnew) {
    GameBattleState& state = enter();
    const auto frames = [&](int count) { while (count--) game->frame(); };
    frames(20);
    EXPECT_TRUE(engine::findNode("ball"));
    GameManager& root = GameManager::Singleton();
    XTimeManager::Singleton().setWorldTimeScale(5);
    root.changeStateNoCloseUI(GameStateEnum::Empty);
    EXPECT_EQ(frameClock.scale, 1) << "the lobby moves as always";
    frames(2);
    EXPECT_FALSE(engine::findNode("ball"));
    EXPECT_FALSE(engine::findNode("Fenmerta"));
    EXPECT_FALSE(state.playedMatch());

    root.changeStateNoCloseUI(GameStateEnum::Battle, readSetUp("derby"));
    frames(1);                                         // left while it loads
    root.changeStateNoCloseUI(GameStateEnum::Empty);
    root.changeStateNoCloseUI(GameStateEnum::Battle, readSetUp("derby"));
    while (state.InitProgress() < 1) game->frame();
    frames(20);
    EXPECT_GT(state.playedMatch()->FrameIndex, 3);
}

/// Developers leave out parts of a match to see what they cost.
TEST_F(Battle, IsMeasuredWithoutItsParts) {
    ResPath::Logs = testing::TempDir() + "measured/";
    XDirectory::Delete(ResPath::Logs);
    PerformanceTestConfig::set({});
    PerformanceTestConfig& without = PerformanceTestConfig::Singleton();
    without.CloseScene = without.CloseCloth = without.ClosePlayerModel = without.CloseAllUI = without.FpsUpload = true;
    GameBattleState& state = enter();
    while (state.playedMatch()->FrameIndex < 20) game->frame();
    EXPECT_TRUE(engine::findNode("ball"));
    for (const char* part : {"stands", "boards", "Fenmerta"}) EXPECT_FALSE(engine::findNode(part)) << part;
    EXPECT_FALSE(UIManager::Singleton().isOpen(FightWindow::path));
    const size_t frames = state.recorded().frameList.size();
    GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Empty);
    const auto files = XDirectory::GetFiles(ResPath::Logs, "fps_*", SearchOption::TopDirectoryOnly);
    ASSERT_EQ(files.size(), 1u);
    const std::string rows = XFile::ReadAllText(files[0]).value_or("");
    EXPECT_EQ(size_t(std::ranges::count(rows, '\n')), frames + 1) << "below the seed";

    PerformanceTestConfig::set({});
    PerformanceTestConfig::Singleton().CloseDisplay = true;
    GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Battle, readSetUp("derby"));
    while (state.InitProgress() < 1 || state.playedMatch()->FrameIndex < 20) game->frame();
    EXPECT_FALSE(engine::findNode("ball"));
    PerformanceTestConfig::set({});
}

/// Play rests there until the user has chosen what he trains: so nothing may wait for it.
TEST_F(Battle, TheTrainingGroundOpensFromTheLobbyToo) {
    const GameBattleState& state = enter();
    GameManager& root = GameManager::Singleton();
    root.pBootState = GameStateEnum::Login;
    MatchInfo training = readSetUp("derby");
    training.pMatchType = MatchTypeEnum::Practice_11v11;
    root.changeState(GameStateEnum::Battle, training);
    ASSERT_TRUE(UIManager::Singleton().isOpen(LoadingWindow::path));
    while (state.InitProgress() < 1) game->frame();
    GameBattleState::pause.setProperty(true);          // the page with the choice
    for (int frame = 0; frame < 10; ++frame) game->frame();
    EXPECT_FALSE(UIManager::Singleton().isOpen(LoadingWindow::path));
    root.changeStateNoCloseUI(GameStateEnum::Empty);
    EXPECT_FALSE(MatchVenueShowTypeController::shown) << "the next scene has its spectators again";
}

TEST_F(Battle, AMatchThatCannotBeginLeavesNoWindowOverTheLobby) {
    enter();
    GameManager& root = GameManager::Singleton();
    root.pBootState = GameStateEnum::Login;
    MatchInfo broken = readSetUp("derby");
    broken.teamA->formationID = 7;                     // which nobody has drawn
    root.changeState(GameStateEnum::Battle, broken);
    ASSERT_TRUE(UIManager::Singleton().isOpen(LoadingWindow::path));
    for (int frame = 0; frame < 100; ++frame) game->frame();
    EXPECT_FALSE(UIManager::Singleton().isOpen(LoadingWindow::path));
}

TEST_F(Battle, ACoachMatchLeadsToItsResultAndThenToTheLobby) {
    enter();
    GameManager& root = GameManager::Singleton();
    UIManager& windows = UIManager::Singleton();
    const auto until = [&](auto&& happens) {
        for (int frame = 0; frame < 5000; ++frame, game->frame()) if (happens()) return true;
        return false;
    };
    root.changeState(GameStateEnum::CoachBattle, coachSetUp(readSetUp("derby")));
    EXPECT_TRUE(windows.isOpen(LoadingWindow::path)) << "it loads behind an empty picture";
    ASSERT_TRUE(until([&] { return root.GetCurrentGameStateLoadingProgress(GameStateEnum::CoachBattle) == 1; }));
    CGameMatch& match = *CoachGameBattleState::Instance->playedMatch();
    // Whoever has seen enough of how they walk on says so in a frame.
    CoachGameBattleState::Instance->sendCommand(std::make_shared<CCmdSkipEntry>());
    for (int frame = 0; frame < 60; ++frame) game->frame();
    EXPECT_EQ(match.HDConf->type, int(CoachRecorderType::KickOff));
    std::string presented;                             // while the teams kick off
    ASSERT_TRUE(until([&] {
        if (UIWindow* const banner = windows.getOpendWindow("UI/Fight/Fight_opening"))
            presented = banner->component<engine::Label>(1)->text();
        return match.matchTimePassed > 0;
    }));
    EXPECT_EQ(presented, match.TeamB->info.name);
    ASSERT_TRUE(until([] { return engine::ui::enabled; }));
    match.audience.photographPicture();
    EXPECT_TRUE(engine::ui::enabled) << "its buttons are seen over a cut, too";
    match.audience.fadePhotograph(0);
    match.TeamB->score = 3;
    match.TerminateAndLeave();
    ASSERT_TRUE(until([&] { return windows.isOpen(FightSettlementWindow::path); }));
    UIWindow& result = *windows.getOpendWindow(FightSettlementWindow::path);
    EXPECT_EQ(result.component<engine::Label>(FightSettlementWindow::nameB)->text(), match.TeamB->info.name);
    EXPECT_EQ(result.component<engine::Label>(FightSettlementWindow::scoreB)->text(), "3");
    result.component<engine::PushButton>(FightSettlementWindow::proceed)->press();
    EXPECT_TRUE(until([&] { return root.CheckCurrentGameState(GameStateEnum::Main); }));
    EXPECT_FALSE(CoachGameBattleState::Instance);
    EXPECT_FALSE(windows.isOpen(FightSettlementWindow::path));
}

TEST_F(Battle, EndsInTheLobby) {
    GameBattleState& state = enter();
    GameManager& root = GameManager::Singleton();
    MatchInfo quick = readSetUp("derby");
    quick.wholeTime = 10;
    root.changeStateNoCloseUI(GameStateEnum::Battle, quick);
    const auto press = [](const char* path, int place) {
        UIWindow* const open = UIManager::Singleton().getOpendWindow(path);
        if (open) open->component<engine::PushButton>(place)->press();
        return open != nullptr;
    };
    const auto until = [&](auto&& happens) {
        for (int frame = 0; frame < 20000; ++frame, game->frame()) if (happens()) return true;
        return false;
    };
    ASSERT_TRUE(until([&] { return state.playedMatch() && state.playedMatch()->FrameIndex > 200; }));
    GameMatch& match = const_cast<GameMatch&>(*state.playedMatch());
    if (match.moments.empty()) match.takeMoment(MomentType::ShootOff, *match.playerList[9]);
    ASSERT_FALSE(match.moments.empty());

    ASSERT_TRUE(until([&] { return UIManager::Singleton().isOpen(Fight_Playback::path); }));
    UIWindow& highlights = *UIManager::Singleton().getOpendWindow(Fight_Playback::path);
    const auto isShown = [&](int part) { return highlights.node(part)->active(); };
    const engine::Handle<engine::Node> cells = highlights.node(Fight_Playback::cell)->parent();
    ASSERT_EQ(cells->childCount(), 1 + int(match.moments.size()));
    cells->child(1)->get<engine::PushButton>()->press();
    EXPECT_TRUE(until([&] { return isShown(Fight_Playback::playback) && match.playMode == PlayMode::Replay; }));
    const engine::Handle<engine::Node> back = highlights.node(Fight_Playback::close);
    const auto isBackSeen = [&] { return back->all<engine::Label>(engine::Inactive::see).front()->drawAlpha() == 1; };
    ASSERT_TRUE(until([&] { return !isBackSeen(); })) << "after a while the film is alone";
    for (int frame = 0; frame < 60; ++frame) game->frame();
    const auto corners = back->box()->corners();
    for (const auto kind : {engine::InputEvent::fingerDown, engine::InputEvent::fingerUp}) {
        engine::input::inject({.kind = kind, .at = ((corners[0] + corners[2]) / 2).xy()});
        game->frame();
    }
    for (int frame = 0; frame < 60; ++frame) game->frame();
    EXPECT_TRUE(isBackSeen()) << "who taps where the button was gets it back";
    press(Fight_Playback::path, Fight_Playback::close);
    EXPECT_TRUE(until([&] { return isShown(Fight_Playback::list); }));
    press(Fight_Playback::path, Fight_Playback::skip);
    EXPECT_TRUE(UIManager::Singleton().isOpen(FightSettlementWindow::path));

    EXPECT_TRUE(until([&] { return press(FightSettlementWindow::path, FightSettlementWindow::proceed), root.CheckCurrentGameState(GameStateEnum::Main); }));
    EXPECT_FALSE(state.playedMatch());
    EXPECT_FALSE(Advertising::mayShowVideo) << "the lobby has boards, too";
    EXPECT_EQ(engine::sceneName(), "Hall");

    quick.teamB = {};                                  // nobody to play against
    root.changeStateNoCloseUI(GameStateEnum::Battle, quick);
    for (int frame = 0; frame < 100; ++frame) game->frame();
    EXPECT_TRUE(root.CheckCurrentGameState(GameStateEnum::Main));
}

TEST_F(Battle, PracticeHasNoSpectatorsButTheLobbyAfterIt) {
    const auto hasCrowd = [] {
        using Part = MatchVenueShowTypeController;
        return std::ranges::any_of(engine::everywhere<Part>(engine::Inactive::see), [](const auto& part) { return part->resType == Part::ResType::Audience; });
    };
    enter(MatchTypeEnum::Practice_11v11);
    EXPECT_FALSE(hasCrowd());
    GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Main);
    for (int frame = 0; frame < 1000 && engine::sceneName() != "Hall"; ++frame) game->frame();
    EXPECT_TRUE(hasCrowd());
}

TEST_F(Battle, CanBeGivenUpAndWatchedAtAnySpeed) {
    GameBattleState& state = enter();
    const auto fightWindow = [] { return UIManager::Singleton().getOpendWindow(FightWindow::path); };
    const auto press = [&](int place) { fightWindow()->component<engine::PushButton>(place)->press(); };
    while (state.playedMatch()->matchTimePassed < 3) game->frame();
    std::optional<bool> accepted;
    state.playedMatch()->room->offerEarlyWin(4, 1, [&](bool accepts, bool) { accepted = accepts; });
    EXPECT_TRUE(GameBattleState::pause.getProperty()) << "the match waits for his answer";
    UIManager::Singleton().getOpendWindow(Notice::advanceWin)->component<engine::PushButton>(0)->press();
    EXPECT_EQ(accepted, false);
    EXPECT_FALSE(GameBattleState::pause.getProperty());
    press(FightWindow::pauseButton);
    EXPECT_TRUE(GameBattleState::pause.getProperty());
    press(FightWindow::menuButton);
    fightWindow()->component<engine::PushButton>(FightWindow::giveUp)->clicked();     // which the rules of this match lack
    UIManager::Singleton().getOpendWindow(Notice::two)->component<engine::PushButton>(1)->press();
    EXPECT_EQ(state.playedMatch()->GetPlayTeam()->score, 0);
    EXPECT_EQ(state.playedMatch()->GetOpponentTeam()->score, 3);
    EXPECT_EQ(state.playedMatch()->GameStateType(), MatchStateEnum::Leave);

    RecordInfo record = state.recorded();
    record.momentList = {{.frame = 20, .type = MomentType::Goal}, {.frame = 21, .type = MomentType::ShootOff}};
    GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Battle, record);
    while (state.InitProgress() < 1) game->frame();
    const engine::Handle<UIContext> bar = fightWindow()->component<UIContext>(FightWindow::replay);
    const auto speed = [&] { return bar->getComponent<engine::Label>(5)->text(); };
    EXPECT_EQ(speed(), "X1");
    bar->getComponent<engine::PushButton>(4)->press();
    EXPECT_EQ(speed(), "X2");
    EXPECT_EQ(bar->getGameObject(3)->parent()->childCount(), 4);       // a ground, the pattern, and two marks
    while (state.playedMatch()->FrameIndex < 30) game->frame();
    fightWindow()->component<engine::PushButton>(FightWindow::restart)->clicked();
    for (int frame = 0; frame < 1000 && (frame < 5 || state.InitProgress() < 1); ++frame) game->frame();
    ASSERT_TRUE(state.playedMatch());
    EXPECT_LT(state.playedMatch()->FrameIndex, 30);

    fightWindow()->component<engine::PushButton>(FightWindow::quit)->clicked();
    ASSERT_TRUE(UIManager::Singleton().isOpen(Notice::two));
    GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Empty);
    EXPECT_FALSE(UIManager::Singleton().isOpen(Notice::two));          // nobody can leave a match that is over
}

TEST_F(Battle, TakesTheMenuAwayAsASceneBegins) {
    enter();
    auto& window = dynamic_cast<FightWindow&>(*UIManager::Singleton().getOpendWindow(FightWindow::path));
    window.component<engine::PushButton>(FightWindow::menuButton)->press();
    ASSERT_TRUE(window.node(FightWindow::menu)->active());
    window.fade("", true);
    EXPECT_FALSE(window.node(FightWindow::menu)->active()) << "its settings would let play rest under the shield, for good";
}

TEST_F(Battle, AThumbThatComesToTheStickSteersAndClosesTheMenu) {
    enter();
    const auto& window = *UIManager::Singleton().getOpendWindow(FightWindow::path);
    const auto stick = window.component<VirtualJoystick_Moved>(FightWindow::stick);
    bool steers = false;
    const Connection hears = stick->On_JoystickMove.add([&](vec2) { steers = true; });
    window.component<engine::PushButton>(FightWindow::menuButton)->press();
    engine::input::inject({.kind = engine::InputEvent::fingerDown, .at = stick->node->position().xy()});
    game->frame();
    EXPECT_TRUE(steers);
    EXPECT_FALSE(window.node(FightWindow::menu)->active());
}

TEST_F(Battle, WhoseGamepadIsPulledOutHasTheButtonsOnTheScreenAgain) {
    enter();
    const auto hides = UIManager::Singleton().getOpendWindow(FightWindow::path)->component<engine::Switch>(FightWindow::hideButtons);
    const auto plug = [&](int pads) {
        engine::input::inject({.kind = engine::InputEvent::padCount, .id = pads});
        for (int frame = 0; frame < 3; ++frame) game->frame();
    };
    plug(1);
    hides->set(true);
    plug(1);
    EXPECT_TRUE(hides->isOn());
    plug(0);
    EXPECT_FALSE(hides->isOn());
}

TEST_F(Battle, AGamepadPassesAndDoesNotPressWhatWasTappedLast) {
    enter();
    const auto& window = *UIManager::Singleton().getOpendWindow(FightWindow::path);
    engine::ui::select(window.node(FightWindow::menuButton));
    game->frame();
    engine::input::inject({.kind = engine::InputEvent::padDown});
    game->frame();
    engine::input::inject({.kind = engine::InputEvent::padUp});
    game->frame();
    EXPECT_FALSE(window.node(FightWindow::menu)->active());
}

/// He comes back ten seconds late. The second time his opponent has given up by then.
TEST_F(Battle, WhoComesLateCatchesUpWithTheOtherDevice) {
    GameBattleState& state = enter();
    MatchInfo shared = readSetUp("derby");
    shared.pSyncType = FrameSyncType::PVP;
    for (const bool isOver : {false, true}) {
        GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Empty);
        game->frame();
        auto& room = BattleService::Singleton().room = std::make_unique<BattleRoomData>();
        if (isOver) room->ended = msg_struct::Rs2CNotice_EndBattle::Reason::TeamAwayAdmit;
        GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Battle, shared);
        while (!room->frames.callback) game->frame();
        for (int frame = 0; frame < 200; ++frame) room->frames.take({.FrameNum = frame});
        while (state.InitProgress() < 1) game->frame();
        const GameMatch& match = *state.playedMatch();
        EXPECT_GE(match.FrameIndex, 170);
        EXPECT_FALSE(match.isFastReach) << "from now on he hears it";
        EXPECT_EQ(room->snapHashs.size(), 1u) << "the server compares both devices";
        EXPECT_EQ(match.GameStateType() == MatchStateEnum::Leave, isOver);
        room->roomType = BattleRoomType::online_pvp;
        room->state.setProperty(msg_struct::RoomStateE::KEndBattle);
        match.room->admitDefeatForFouls();
        EXPECT_EQ(match.GameStateType(), MatchStateEnum::Leave) << "without a server he can give up, too";
    }
}

TEST_F(Battle, OnABenchADeveloperMeasuresADribbleAndAShot) {
    enter(MatchTypeEnum::Practice_Property);
    const auto until = [&](auto&& happens) {
        for (int frame = 0; frame < 3000; ++frame, game->frame()) if (happens()) return true;
        return false;
    };
    const auto window = [](const char* path) { return UIManager::Singleton().getOpendWindow(path); };
    const auto choose = [&](const char* bench) {
        ASSERT_TRUE(until([&] { return window(Practice_Property_MainWindow::path) != nullptr; }));
        const auto row = window(Practice_Property_MainWindow::path)->context()->getGameObject2("训练列表")->find(bench, engine::Inactive::skip);
        ASSERT_TRUE(row);
        row->all<engine::PushButton>(engine::Inactive::skip).front()->press();
        for (int frame = 0; frame < 20; ++frame) game->frame();        // the match hears of it
    };
    const auto press = [&](const char* path, const char* button) {
        ASSERT_TRUE(window(path));
        window(path)->component<engine::PushButton>(button)->press();
    };
    const auto pressInPanel = [&](const char* button) {
        ASSERT_TRUE(window(Practice_Property_Shoot::path));
        const auto panel = window(Practice_Property_Shoot::path)->component<UIContext>("functionPanel");
        panel->getComponent2<engine::PushButton>(button)->press();
    };
    choose("趟球训练");
    press(Practice_Property_Dribble::path, "btnstart");
    EXPECT_TRUE(until([&] { return !window(Practice_Property_Dribble::path)->component<engine::Label>("time")->text().empty(); }));
    press(Practice_Property_Dribble::path, "btnBack");

    choose("射门训练");
    pressInPanel("btnShootOnce");
    EXPECT_TRUE(until([&] { return window(Practice_Property_Shoot::path)->context()->getGameObject2("resultPanel")->active(); }));
    pressInPanel("btnBack");
    press(Practice_Property_MainWindow::path, "退出");
    EXPECT_TRUE(until([&] { return GameManager::Singleton().CheckCurrentGameState(GameStateEnum::Main); }));
}
