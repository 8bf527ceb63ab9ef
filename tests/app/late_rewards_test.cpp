// A tutorial is won on a line that answers after five seconds.
#include "app/battle_state.h"
#include "app/phone.h"
#include "core/patience.h"
#include "match/team/match_team.h"
#include "modules/lobby/player.h"
#include "net/protocol/achievement_messages.h"
#include "net/protocol/result_messages.h"
#include "net/services/battle_entry.h"
#include "net/services/online.h"
#include "online/message_server.h"
#include "platform/sdk.h"
#include "platform/services/client_logger.h"
#include "resources/settings.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/lesson.h"

using namespace msg_struct;

struct SlowServer : MessageServer {
    std::vector<std::pair<double, std::function<void()>>> answers;     // and when
    double now = 0;
    bool isGenerous = true;
    int won = 0;                                       // stages of which it has heard

    void take(Client& from, int id, const Bytes&) override {
        const auto answer = [&](auto message) { answers.push_back({now + 5, [&from, message] { say(from, message); }}); };
        if (id == idOf<c2sGetPveVerifyFlag>) answer(s2cGetPveVerifyFlag{.flag = true});
        if (id != idOf<C2SStageAchieve>) return;
        ++won;
        S2CStageAchieve thanks;
        if (isGenerous) thanks.Rewards.emplace_back().Rewards.push_back({.ItemID = 5, .ItemNum = 300});
        answer(thanks);
    }
    void pass(double seconds) {
        now += seconds;
        for (auto& [when, answer] : std::exchange(answers, {}))
            if (when <= now) answer();
            else answers.push_back({when, std::move(answer)});
        step();
    }
};

struct LateRewards : Phone {
    SlowServer server;

    LateRewards() {
        GameSettingModule::onlineBoot = true;
        GamePlayerModule::Instance().id = 42;
        GameOnlineManager::MainConnection = std::make_unique<TcpConnection>();
        GameOnlineManager::MainConnection->connect("127.0.0.1", server.port, [](bool) {});
        EXPECT_TRUE(soon([] { return GameOnlineManager::MainConnection->Connected(); }));
        script("Shop", R"(
            local notices = require("NoticeService")
            notices.shown = 0
            function notices:showBattleRewards(rewards) self.shown = self.shown + 1 end
            return {})");
    }
    ~LateRewards() override {
        GameOnlineManager::Dispose();
        GamePlayerModule::Instance().id = 0;
        GameSettingModule::onlineBoot = false;
    }
    bool soon(const std::function<bool()>& test) {
        return happens(test, [&] { server.pass(0.1), game->frame(); });
    }
    void winTutorial() {
        const MatchStageInfo stage{.stageId = 1, .sub_stageId = 1, .stageType = 1, .stageName = "1"};
        GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Battle, *enterBattle_Stage(stage, 0));
        ASSERT_TRUE(soon([] { return GameBattleState::Instance && GameBattleState::Instance->InitProgress() == 1; }));
        GameMatch& match = const_cast<GameMatch&>(*GameBattleState::Instance->playedMatch());
        const RunningMatch running(match);
        match.GetPlayTeam()->score = 1;
        match.TerminateAndLeave();
    }
    static bool isOver() { return UIManager::Singleton().isOpen(Fight_Newbie_End::path); }
    static bool isRewarded() { return serviceField<int>("NoticeService", "shown") == 1; }
};

TEST_F(LateRewards, AreSeenByWhoIsStillThere) {
    winTutorial();
    EXPECT_TRUE(soon([] { return isRewarded() || isOver(); }));
    EXPECT_TRUE(isRewarded());
}

TEST_F(LateRewards, LeadToTheEndWhenThereAreNone) {
    server.isGenerous = false;
    winTutorial();
    EXPECT_TRUE(soon([] { return isRewarded() || isOver(); }));
    EXPECT_FALSE(isRewarded());
    EXPECT_EQ(server.won, 1);
    EXPECT_TRUE(soon([] { return !GameBattleState::Instance; })) << "back to the lobby";
}

TEST_F(LateRewards, AreNotLostOnAPhoneThatCannotTellItsVersion) {
    struct OldService : NoneSdk {
        std::string getVersion() override { throw std::runtime_error("no such method"); }
    };
    SdkManager::Init(std::make_unique<OldService>());
    for (int picture = 0; picture < 300; ++picture) ClientLogger::Singleton().recordFps(0.03f);        // enough for a report
    winTutorial();
    EXPECT_TRUE(soon([&] { return server.won == 1; }));
    SdkManager::Init(std::make_unique<NoneSdk>());
}

TEST_F(LateRewards, AreNotLostWhenHeLeavesAtOnce) {
    winTutorial();
    GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Empty);
    EXPECT_TRUE(soon([&] { return server.won == 1; }));
}
