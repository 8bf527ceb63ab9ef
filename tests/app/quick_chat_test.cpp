// Two devices exchange a few words while they play: this one with its windows, and another player's.
#include "app/battle_state.h"
#include "app/phone.h"
#include "core/clock.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/team/match_team.h"
#include "modules/lobby/player.h"
#include "online/room_server.h"
#include "resources/settings.h"
#include "serialization/json.h"
#include "ui/framework/ui_manager.h"
#include "ui/framework/view.h"
#include "ui/windows/waiting_room.h"

struct QuickChat : Phone {
    RoomServer server;
    BattleService other;
    std::vector<int> heard;                            // by the other one
    static constexpr const char* chat = "UI/Fight/chantview";

    QuickChat() {
        server.isHurried = true;
        GameSettingModule::onlineBoot = true;
        GamePlayerModule::Instance().id = 1;
        setServiceField("BattleService", "oppTeamInfoStr", *callService<std::string>("BattleService", "BuildAITeamInfo", 1002));
        const LuaRoomData room{.roomId = "7", .holding = true, .gameType = int(GameType::Match), .randomSeed = 5, .FootballField = 1,
                               .replySrvAddr = "localhost:" + std::to_string(server.port)};
        setServiceField("BattleService", "roomInfoStr", XJsonUtility::ToJson(room));
        other.room = std::make_shared<BattleRoomData>();
        other.room->roomType = BattleRoomType::online_pvp;
        other.room->ip = "127.0.0.1", other.room->port = server.port;
        other.room->selfHolding = false;
        other.room->ownTeam.playerId = 2;
        other.room->frames.callback = [](const FrameInfo&) {};
        other.game.meet = [this] { other.C2RsReadyToLoad(); };
        other.game.load = [this] { other.C2RsLoadProcess(100); };
        other.game.fight = [this] { server.plays = true; };
        other.game.chat = [this](const Rs2CNotice_Chat& words) { if (words.playerID == 1) heard.push_back(words.chatId); };
    }
    ~QuickChat() override {
        GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Empty);       // or its frames reach the next test
        GamePlayerModule::Instance().id = 0;
        GameSettingModule::onlineBoot = false;
    }
    bool soon(const std::function<bool()>& happens) {
        for (const double end = Clock::real() + 120; Clock::real() < end && !happens();) {     // a busy machine takes its time
            server.step(), server.step();
            other.update();
            game->frame();
        }
        return happens();
    }
    static UIContext& window() { return *UIManager::Singleton().getOpendWindow(chat)->context(); }
    static void press(const char* button) { window().getComponent2<engine::PushButton>(button)->press(); }
    static std::string seen(const std::string& side) {
        return window().getGameObject2(side)->active() ? window().getComponent2<engine::Label>(side + "Text")->text() : "";
    }
    void exchange() {
        ASSERT_TRUE(soon([] { return UIManager::Singleton().isOpen(chat); }));
        press("open");
        press("p2");
        ASSERT_TRUE(soon([&] { return !heard.empty(); }));
        EXPECT_EQ(std::exchange(heard, {}), std::vector{2});
        other.c2RsChat(1);
        ASSERT_TRUE(soon([] { return !seen("guest").empty(); }));
        EXPECT_EQ(seen("home"), "Well played!");
        EXPECT_EQ(seen("guest"), "Good luck!");
    }
};

TEST_F(QuickChat, BeforeAndAfterASubstitution) {
    script("Player", "return { run = function() LuaObsoleteHelper.Fight() end }");
    EXPECT_TRUE(UIManager::Singleton().isOpen(Fight_waiting_uiup_Window::path)) << "before the server has let him in";
    other.connectBattleServer();
    ASSERT_TRUE(soon([] { return GameBattleState::Instance && GameBattleState::Instance->InitProgress() == 1; }));
    exchange();

    GameMatch& match = const_cast<GameMatch&>(*GameBattleState::Instance->playedMatch());
    match.GetPlayTeam()->reqEnterSubs();
    ASSERT_TRUE(soon([&] { return match.GameStateType() == MatchStateEnum::eRunning; }));
    ASSERT_TRUE(soon([&] {                             // the ball goes out, unless somebody stops it, and play rests
        if (match.playMode != PlayMode::Substitution && match.ball->curVelocity.magnitude() < 5) match.ball->Kick(match.playerList[1], {0, 0, 30});
        return match.playMode == PlayMode::Substitution;
    }));
    EXPECT_FALSE(UIManager::Singleton().isOpen(chat));
    auto done = std::make_shared<CmdReqSubstitution>();
    done->camp = match.matchInfo->mySide;
    done->state = SubstitutionState::SubsOver;
    match.room->sendCommand(done);
    exchange();
}

/// The other one never loads his match, and his time is over.
TEST_F(QuickChat, AMatchThatIsWonBeforeItBeginsLeavesTheWaitingRoom) {
    other.game.load = {};
    script("Player", "return { run = function() LuaObsoleteHelper.Fight() end }");
    other.connectBattleServer();
    ASSERT_TRUE(soon([] { return GameBattleState::Instance && GameBattleState::Instance->InitProgress() == 1; }));
    EXPECT_TRUE(UIManager::Singleton().isOpen(Fight_waiting_uiup_Window::path));
    const msg_struct::Rs2CNotice_EndBattle news{.reason = msg_struct::Rs2CNotice_EndBattle::Reason::TeamAwayDisconnTimeout};
    for (auto& client : server.clients) server.say(client, news);
    ASSERT_TRUE(soon([] { return GameBattleState::Instance->playedMatch()->halfState == HalfType::Over; }));
    EXPECT_FALSE(UIManager::Singleton().isOpen(Fight_waiting_uiup_Window::path));
}
