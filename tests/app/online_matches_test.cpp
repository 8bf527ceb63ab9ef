// Matches of which the game server hears: it keeps where they stand, and rewards their end.
#include "app/packed_game.h"
#include "app/register.h"
#include "app/script_functions.h"
#include "config/settings/login.h"
#include "core/log.h"
#include "core/patience.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "match/audience.h"
#include "match/headless/played_match.h"
#include "match/kinds/match_factory.h"
#include "match/team/match_team.h"
#include "modules/lobby/player.h"
#include "modules/lobby/qualifying.h"
#include "net/http/request.h"
#include "net/protocol/result_messages.h"
#include "net/services/battle_answers.h"
#include "net/services/battle_entry.h"
#include "net/services/battle_results.h"
#include "net/services/battle_room.h"
#include "net/services/online.h"
#include "net/services/verification.h"
#include "online/room_server.h"
#include "platform/sdk.h"
#include "resources/settings.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"
#include "serialization/binary.h"
#include "serialization/json.h"
#include "transport/web_server.h"

using namespace msg_struct;

/// It answers everything but what it is told to keep silent about.
struct GameServer : MessageServer {
    ReBattleData kept;                                 ///< of the match that goes on
    std::optional<c2sCompleteGame> completed;
    bool isSilent = false;
    int left = 0;                                      ///< matches that were given up

    void take(Client& from, int id, const Bytes& body) override {
        if (id == idOf<C2SStartPVEGame>) {
            kept = *decode<C2SStartPVEGame>(body).reBattleData;
            say(from, S2CStartPVEGame{.roomID = 77});
        } else if (id == idOf<C2SPVEBattleDelta>) {
            kept.pveBattleDelta = decode<C2SPVEBattleDelta>(body).data;
            say(from, S2CPVEBattleDelta());
        } else if (id == idOf<c2sGetPveVerifyFlag> && !isSilent) {
            say(from, s2cGetPveVerifyFlag{.flag = true});
        } else if (id == idOf<c2sCompleteGame>) {
            completed = decode<c2sCompleteGame>(body);
            s2cCompleteGame answer{
                .gameType = completed->gameType, .gameResult = 1, .battleResults = completed->battleResults};
            answer.reward.push_back({.battleType = battleRewardRecord::battleRewardType::finish});
            answer.rank.emplace().danID = 4;
            answer.reward[0].reward.emplace().Rewards.push_back({.ItemID = 5, .ItemNum = 300});
            say(from, answer);
        } else if (id == idOf<C2SAdvanceEndPVEGame>) {
            ++left;
        }
    }
};

struct OnlineMatches : PackedGame {
    GameServer server;
    BattleService& service = BattleService::Singleton();
    BattleAnswers answers;
    std::unique_ptr<GameMatch> match;
    RecordInfo record;

    OnlineMatches() {
        offerGameToScripts();
        LuaHelper::init(true, true);
        registerAllRecords();
        startMatchModules();
        GameSettingModule::onlineBoot = true;
        GamePlayerModule::Instance().id = 42;
        GameOnlineManager::MainConnection = std::make_unique<TcpConnection>();
        logIn();
        service.game.meet = [this] { service.C2RsReadyToLoad(); };
    }
    ~OnlineMatches() override {
        service.release();
        ThreadHelper::onUpdate();
        service.game = {}, service.played = {};
        match = nullptr;
        GameOnlineManager::Dispose();
        GamePlayerModule::Instance().id = 0;
        GameSettingModule::onlineBoot = false;
        LuaHelper::close();
    }
    template <class Test> bool soon(Test test, double seconds = 60) {
        return happens(test, [&] { server.step(), XTimeManager::Singleton().onUpdate(), ThreadHelper::onUpdate(); }, seconds);
    }
    void logIn() {
        GameOnlineManager::MainConnection->connect("127.0.0.1", server.port, [](bool) {});
        ASSERT_TRUE(soon([] { return GameOnlineManager::MainConnection->Connected(); }));
    }
    /// What the lobby's scripts have when the server could only find the computer.
    void findOpponent() {
        callService("BattleService", "TakeTeam", 1001);
        auto own = XJsonUtility::FromJson<LuaTeamInfo>(*serviceField<std::string>("BattleService", "ownTeamInfoStr"));
        own.accountIDStr = "42";
        own.rankLevel = 3;
        setServiceField("BattleService", "ownTeamInfoStr", XJsonUtility::ToJson(own));
        setServiceField("BattleService", "oppTeamInfoStr",
                        *callService<std::string>("BattleService", "BuildAITeamInfo", 1002));
        setServiceField("BattleService", "roomInfoStr",
                        XJsonUtility::ToJson(LuaRoomData{
                            .roomId = "7", .holding = true, .gameType = int(GameType::MatchAI), .randomSeed = 5}));
    }
    void play(int frames) {
        record = {.matchInfo = service.room->info};
        answers.rules.setGameType(service.room->gameType());
        match = MatchFactory::create(service.room->info);
        match->room = &answers;
        match->Create(service.room->info);
        match->Back2Init();
        match->HookVerifyHash = [this](int index, int hash) { service.c2sVerifyHash(index, hash); };
        service.played = {match.get(), &record};
        service.C2SStartPVEGame();
        while (int(record.frameList.size()) < frames) {
            record.frameList.push_back({.FrameNum = int(record.frameList.size())});
            match->FixedUpdate(record.frameList.back());
        }
    }
};

TEST_F(OnlineMatches, TheServerPlaysTheMatchAgainAndRewardsIt) {
    bool isLoading = false;
    service.game.load = [&] { isLoading = true; };
    findOpponent();
    ASSERT_TRUE(enterBattle_online());
    ASSERT_TRUE(isLoading);
    play(400);
    ASSERT_TRUE(soon([&] { return service.room->roomId == 77; }));

    match->GetPlayTeam()->Goal(HalfType::FirstHalf, 1);
    match->halfState = HalfType::Over;
    server.isSilent = true;
    service.C2RsEndBattle();
    EXPECT_FALSE(soon([&] { return service.room->rewards.HasRewards(); }, 1));
    server.isSilent = false;                           // the line was cut: the next login asks again
    logIn();
    EXPECT_TRUE(service.onMainTcpReconnect());
    ASSERT_TRUE(soon([&] { return service.room->rewards.HasRewards(); }));
    EXPECT_EQ(service.room->rewards.rewards[0].itemNums, std::vector<int64_t>{300});
    EXPECT_EQ(service.room->rewards.goalCount, 1);
    EXPECT_EQ(QualifyingModule::Instance().curRankLevel, 4);
    EXPECT_FALSE(service.onMainTcpReconnect());

    const PlayerBattleResults& results = *server.completed->battleResults;
    EXPECT_EQ(results.TeamA->basic->playerID, 42);
    EXPECT_EQ(results.TeamA->rank, 3);
    EXPECT_EQ(results.TeamA->team.size(), 11u);
    const auto unpacked = XLz4File::unpack(results.pveVerifyData);
    ASSERT_TRUE(unpacked);
    Reader in(*unpacked);
    VerifyResultData job = read<VerifyResultData>(in);
    ASSERT_TRUE(in.ok()) << in.error();
    EXPECT_GE(job.KeyDataTeamA.SnapHashs.size(), 2u);
    verifyMatch(job, "");
    EXPECT_TRUE(job.KeyDataResult.IsTeamACheat) << "the goal was made up";
    job.KeyDataTeamA.ScoreTeamA = job.KeyDataTeamB.ScoreTeamA = 0;
    verifyMatch(job, "");
    EXPECT_FALSE(job.KeyDataResult.IsTeamACheat) << "all else was played";
}

/// Nor does it matter that his line was cut meanwhile.
TEST_F(OnlineMatches, TheServerAlsoHearsOfAMatchThatWasLeftAtOnce) {
    findOpponent();
    ASSERT_TRUE(enterBattle_online());
    play(400);
    ASSERT_TRUE(soon([&] { return service.room->roomId == 77; }));
    match->halfState = HalfType::Over;
    server.isSilent = true;
    service.C2RsEndBattle();
    service.played = {};
    match = nullptr;
    service.release();
    ASSERT_TRUE(enterBattle_online()) << "he plays on";
    EXPECT_FALSE(soon([&] { return server.completed.has_value(); }, 1));
    server.isSilent = false;
    logIn();
    EXPECT_FALSE(service.onMainTcpReconnect()) << "nothing keeps him from the lobby";
    ASSERT_TRUE(soon([&] { return server.completed.has_value(); }));
    EXPECT_EQ(server.completed->roomID, 77);
    EXPECT_FALSE(server.completed->battleResults->pveVerifyData.empty());
    EXPECT_TRUE(soon([&] { return !service.isFinished(77); }));
    EXPECT_FALSE(service.room->rewards.HasRewards()) << "they belong to the match before";
}

/// Its room is over when the other device has ended too, and that one may have lost its line.
TEST_F(OnlineMatches, WhoLeavesAMatchBeforeItsRoomIsOverIsRewardedToo) {
    RoomServer rooms;
    findOpponent();
    setServiceField("BattleService", "roomInfoStr",
                    XJsonUtility::ToJson(LuaRoomData{.roomId = "7", .holding = true, .gameType = int(GameType::Match),
                                                     .replySrvAddr = "127.0.0.1:" + std::to_string(rooms.port)}));
    ASSERT_TRUE(enterBattle_online());
    ASSERT_TRUE(soon([&] { return rooms.step(), service.room->state.getProperty() == RoomStateE::KAllPlayerInRoom; }));
    service.C2RsEndBattle();
    service.leaveMatch();
    service.release();
    ASSERT_TRUE(soon([&] { return rooms.step(), server.completed.has_value(); }));
    EXPECT_EQ(server.completed->roomID, 7);
    EXPECT_EQ(rooms.ended, 1);
}

TEST_F(OnlineMatches, AnInterruptedMatchGoesOnWhereItWas) {
    findOpponent();
    ASSERT_TRUE(enterBattle_online());
    play(1);
    match->TeamA->score = 2;
    match->matchTimePassed = 30 * 60;
    match->saveRebattleData(RebattleState::CornerKick, TeamCamp::B);
    service.C2SPVEBattleSnap(*match->rebattleInfo);
    ASSERT_TRUE(soon([&] { return !server.kept.pveBattleDelta.empty(); }));
    EXPECT_EQ(server.kept.battleInfo4Room->myBattleInfo->lineup->footballerUid.size(), 11u);
    service.release();

    ASSERT_EQ(reEnterBattle(server.kept), ReEntered::match);
    const RebattleInfo& point = service.room->info.rebattleInfo;
    EXPECT_EQ(point.start_time, 30);
    EXPECT_EQ(point.teamA.score, 2);
    EXPECT_EQ(point.state, RebattleState::CornerKick);

    service.C2SAdvanceEndPVEGame();                    // now he has enough of it
    EXPECT_TRUE(soon([&] { return server.left == 1; }));
    service.reqCloseBattle();
    EXPECT_FALSE(service.onMainTcpReconnect());
}

TEST_F(OnlineMatches, ADevelopersMatchIsToldInDetail) {
    findOpponent();
    ASSERT_TRUE(enterBattle_online());
    play(1);
    WebServer statistics(std::map<std::string, std::string>{{"/upload", ""}});
    SdkManager::data.statistics = statistics.url("");
    const LoginConfig before = LoginConfig::Singleton();
    for (const bool isDeveloper : {false, true}) {
        LoginConfig::set({._couldUseGM = isDeveloper});
        sendDetails(*match, "the_record");
    }
    EXPECT_TRUE(soon([&] { HttpRequest::update(); return statistics.answered == 1; }));
    statistics.stop();
    ASSERT_EQ(statistics.asked.size(), 1u);
    EXPECT_TRUE(statistics.asked[0].starts_with("POST /upload/match "));
    LoginConfig::set(before);
    SdkManager::data.statistics.clear();
}
