// Who plays honestly is never called a cheat: a phone plays a whole match, and the server comes to the same when it plays
// that again.
#include <random>

#include "app/battle_state.h"
#include "app/game_manager.h"
#include "app/phone.h"
#include "config/settings/match.h"
#include "engine/input.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "net/services/battle_entry.h"
#include "net/services/battle_room.h"
#include "net/services/verification.h"
#include "scripting/script.h"
#include "serialization/binary.h"
#include "serialization/json.h"
#include "ui/framework/ui_manager.h"
#include "ui/windows/notices.h"

struct Verification : Phone {
    GameBattleState* phone = nullptr;
    std::mt19937 thumbs;
    size_t checked = 0;                                // values of play, without those of the way off the pitch

    Verification() {
        script("Hurry", R"(
            local json, BattleService = require("cjson"), require("BattleService")
            local usual = BattleService.GetMatchConfig
            local Hurry = { seconds = 60 }             -- that a match lasts
            function BattleService:GetMatchConfig(gameType)
                local rules = json.decode(usual(self, gameType))
                rules.matchtime = Hurry.seconds
                return json.encode(rules)
            end
            local GamePlayerService = require("GamePlayerService")
            GamePlayerService:getDefaultvalueconfig(92).stringvalue = "99999:100000"    -- everybody counts as tired
            return Hurry)");
        callService("SettingService", "choose", "Tired men", 1);
        callService("BattleService", "TakeTeam", 1001);
    }

    void enterOnline(GameType kind) {
        setServiceField("BattleService", "oppTeamInfoStr", *callService<std::string>("BattleService", "BuildAITeamInfo", 1002));
        const LuaRoomData room{.roomId = "7", .holding = true, .gameType = int(kind), .randomSeed = 5, .FootballField = 1};
        setServiceField("BattleService", "roomInfoStr", XJsonUtility::ToJson(room));
        ASSERT_TRUE(enterBattle_online());
    }
    GameMatch& match() { return const_cast<GameMatch&>(*phone->playedMatch()); }
    void press() {
        constexpr const char* keys[] = {"w", "a", "s", "d", "j", "k", "l", "u", "space"};
        const auto kind = thumbs() % 3 ? engine::InputEvent::keyDown : engine::InputEvent::keyUp;
        engine::input::inject({.kind = kind, .text = keys[thumbs() % std::size(keys)]});
    }
    static void giveUp() {
        UIManager::Singleton().getOpendWindow(FightWindow::path)->component<engine::PushButton>(FightWindow::giveUp)->clicked();
        UIManager::Singleton().getOpendWindow(Notice::two)->component<engine::PushButton>(1)->press();
    }
    static void leaveToComputer(GameMatch& match, bool isOn) {
        auto rest = std::make_shared<CmdAutoControl>();
        rest->isOwnerTeam = true;
        rest->isOn = isOn;
        match.room->sendCommand(rest);
    }
    /// Until the match is over; `meanwhile` sees each picture.
    VerifyResultData play(const std::function<void(GameMatch&)>& meanwhile) {
        thumbs.seed(7);
        phone = dynamic_cast<GameBattleState*>(GameManager::Singleton().stateMachine().current());
        while (phone->InitProgress() < 1) game->frame();
        while (match().halfState != HalfType::Over) {
            press();
            game->frame();
            if (meanwhile) meanwhile(match());
        }
        checked = BattleService::Singleton().room->snapHashs.size();
        for (int frame = 0; frame < 20; ++frame) game->frame();    // all walk off, which counts for nobody
        Writer out;
        write(out, verificationRecord({phone->recorded(), "7", "1.2", match().TeamA->score, match().TeamB->score,
                                       BattleService::Singleton().room->snapHashs}));
        Reader in(out.bytes());
        return read<VerifyResultData>(in);
    }

    /// Plays the match that has been entered. The server agrees with an honest phone, and sees who lies.
    void agreeOn(const std::function<void(GameMatch&)>& meanwhile, bool isLostByRule = false) {
        const VerifyResultData job = play(meanwhile);
        EXPECT_EQ(match().GetPlayTeam()->statiticsData->giveUp, isLostByRule);
        EXPECT_EQ(match().GetPlayTeam()->subsRecord.size(), 0u) << "the user replaces tired men himself";
        const auto judge = [&](auto lie) {
            VerifyResultData told = job;
            lie(told);
            verifyMatch(told, "1.2");
            return told.KeyDataResult;
        };
        const VerifyResult honest = judge([](auto&) {});
        EXPECT_FALSE(honest.IsTeamACheat || honest.IsTeamBCheat);
        EXPECT_EQ(honest.ScoreTeamA, job.KeyDataTeamA.ScoreTeamA);
        EXPECT_EQ(honest.ScoreTeamB, job.KeyDataTeamA.ScoreTeamB);
        const VerifyResult liar = judge([](auto& told) {
            ++told.KeyDataTeamA.ScoreTeamA;
            told.Record_.Frames[0].TeamBCmd = {9};
        });
        EXPECT_TRUE(liar.IsTeamACheat) << "a command that nobody can read hides nothing";
        ASSERT_GE(checked, 3u);
        EXPECT_TRUE(judge([&](auto& told) { ++told.KeyDataTeamB.SnapHashs[checked - 2]; }).IsTeamBCheat);
        const VerifyResult unplayable = judge([](auto& told) {
            told.Record_.TeamA.Formation.Mains.clear();
            told.KeyDataResult.ScoreTeamA = 9;
        });
        EXPECT_FALSE(unplayable.IsTeamACheat || unplayable.IsTeamBCheat);
        EXPECT_EQ(unplayable.ScoreTeamA, 0) << "who sends what nobody can play again names his own score";
    }
    static bool after(const GameMatch& match, int minute) { return match.matchTimePassed > 60 * minute; }
};

TEST_F(Verification, AgreesOnAMatchThatTheComputerLedForAWhile) {
    enterOnline(GameType::MatchAI);
    int pressed = 0;
    agreeOn([&](GameMatch& match) {
        if (after(match, 20 + 5 * pressed) && pressed < 2) leaveToComputer(match, ++pressed == 1);
    });
    EXPECT_GT(match().GetOpponentTeam()->subsRecord.size(), 0u) << "the computer replaces tired men of its own side";
}

TEST_F(Verification, AgreesOnAMatchAwayThatWasGivenUp) {
    enterBattle_AITeam(1002, false, GameType::LocalLeague1);
    agreeOn([](GameMatch& match) { if (after(match, 30)) giveUp(); }, true);
}

/// As the user was asked, since he led by so much.
TEST_F(Verification, AgreesOnAMatchThatWasWonEarly) {
    enterBattle_AITeam(1002, true, GameType::LocalLeague1);
    agreeOn([](GameMatch& match) {
        const RunningMatch running(match);
        if (after(match, 40)) match.TerminateAndLeave();
    });
}

TEST_F(Verification, AgreesOnAStageThatOpensLateWithACorner) {
    const MatchStageInfo stage{.stageId = 4, .stageType = 3, .ai_team_id = 1002, .start_time = 60, .oppScore = 1,
                               .openMatchState = int(RebattleState::CornerKick), .openBallPosX = 52, .openBallPosZ = 30,
                               .playground = 1};
    GameManager::Singleton().changeStateNoCloseUI(GameStateEnum::Battle, *enterBattle_Stage(stage, 0));
    agreeOn({});
}

/// Here by a few passes, whatever they are, for which there is time enough.
TEST_F(Verification, AgreesOnAMatchLostByPassivePlay) {
    PassivePassConfig& rule = MatchCommonConfig::Singleton().passivePassConfig;
    rule.hotValueMax = 0;
    rule.timeAndHotValueStarts.clear();
    rule.timeAndDeal = {{.times = 5, .dealType = 1, .key = "CODETEXT_PASSIVE_LOSE"}};
    setServiceField("Hurry", "seconds", 1200);
    enterOnline(GameType::MatchAI);
    bool isLed = false;
    agreeOn([&](GameMatch& match) { if (!std::exchange(isLed, true)) leaveToComputer(match, true); }, true);
}
