#include "net/services/battle_room.h"

#include "core/patience.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "football/commands.h"
#include "football/register.h"
#include "net/transport/talk.h"
#include "online/room_server.h"
#include "serialization/binary.h"

using namespace msg_struct;

struct Room : testing::Test {
    static void SetUpTestSuite() { registerFootballRecords(); }
    RoomServer server;
    BattleService home, away;
    std::string told[2];
    std::vector<std::string> frames[2];

    void SetUp() override {
        for (BattleService* service : {&home, &away}) {
            const int side = service == &away;
            service->room = std::make_unique<BattleRoomData>();
            service->room->roomType = BattleRoomType::online_pvp;
            service->room->ip = "127.0.0.1";
            service->room->port = server.port;
            service->room->selfHolding = side == 0;
            service->room->ownTeam.playerId = side + 1;
            service->room->frames.callback = [this, side](const FrameInfo& frame) { frames[side].push_back(frame.ToString()); };
            service->game.load = [this, side] { told[side] += "load "; };
            service->game.fight = [this, side] { told[side] += "fight "; };
            service->connectBattleServer();
        }
    }
    template <class Test> bool soon(Test test) {
        return happens(test, [&] {
            server.step();
            XTimeManager::Singleton().onUpdate();
            ThreadHelper::onUpdate();
            home.update();
            away.update();
        });
    }
    void enter() {
        ASSERT_TRUE(soon([&] { return home.room->state.getProperty() == RoomStateE::KAllPlayerInRoom && away.room->state.getProperty() == RoomStateE::KAllPlayerInRoom; }));
        home.C2RsReadyToLoad();
        away.C2RsReadyToLoad();
        ASSERT_TRUE(soon([&] { return told[0] == "load " && told[1] == "load "; }));
        home.C2RsLoadProcess(100);
        for (int i = 0; i < 20; ++i) server.step();
        EXPECT_EQ(told[0], "load ") << "the other one is still loading";
        away.C2RsLoadProcess(100);
        ASSERT_TRUE(soon([&] { return told[0] == "load fight " && told[1] == "load fight "; }));
        server.plays = true;
    }
};

TEST_F(Room, BothDevicesGetTheSameFramesWithBothInputs) {
    enter();
    home.C2RsClientInput(7, nullptr);
    auto command = std::make_shared<CmdAutoControl>();
    away.C2RsClientInput(9, command);
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 50 && frames[1].size() >= 50; }));
    for (size_t i = 0; i < 50; ++i) ASSERT_EQ(frames[0][i], frames[1][i]);
    const auto has = [&](uint32_t word, TeamCamp camp) { return std::ranges::any_of(server.played, [&](const FrameInfo& frame) { return frame.getOperation(camp) == word; }); };
    EXPECT_TRUE(has(7, TeamCamp::A));
    EXPECT_TRUE(has(9, TeamCamp::B));
    EXPECT_TRUE(std::ranges::any_of(server.played, [](const FrameInfo& frame) { return frame.getCommand<CmdAutoControl>(TeamCamp::B); }));
}

/// Of a changed program, or a newer one. The room's server passes commands on as they are.
TEST_F(Room, ACommandThatNobodyKnowsDoesNotStopTheMatch) {
    enter();
    server.forged = "CmdCards";
    away.C2RsClientInput(9, std::make_shared<CmdCards>());
    ASSERT_TRUE(soon([&] { return std::ranges::any_of(server.played, [](const FrameInfo& frame) { return frame.getCommand<CmdCards>(TeamCamp::B); }); }));
    const size_t later = server.played.size() + 150;
    EXPECT_TRUE(soon([&] { return frames[0].size() >= later && frames[1].size() >= later; }));
}

TEST_F(Room, WhoLosesTheServerOrAFrameComesBackWithoutMissingAny) {
    enter();
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20; }));
    shutdown(server.clients[0].socket, SHUT_RDWR);     // shows when it sends
    for (int i = 0; i < 50; ++i) {
        home.C2RsClientInput(uint32_t(i), nullptr);
        soon([n = 0]() mutable { return ++n > 3; });
    }
    server.isLossy = true;                             // so many are lost that it asks for them
    EXPECT_TRUE(soon([&] { return frames[1].size() >= 250; }));
    server.isLossy = false;
    EXPECT_TRUE(soon([&] { return frames[0].size() >= 300 && frames[1].size() >= 300; }));
    for (size_t i = 0; i < std::min({frames[0].size(), frames[1].size(), server.played.size()}); ++i) {
        ASSERT_EQ(frames[0][i], server.played[i].ToString()) << i;
        ASSERT_EQ(frames[1][i], server.played[i].ToString()) << i;
    }
}

/// A phone that has lost its network does not even find the room's server by its name.
TEST_F(Room, WithoutANetworkThePlayerIsAskedAndGoesOnOnceItIsBack) {
    enter();
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20; }));
    int asked = 0;
    home.game.lost = [&] { ++asked; };
    home.room->ip = "no such host.";
    for (const int attempt : {1, 2}) {
        home.reconnectBattle();
        ASSERT_TRUE(soon([&] { return asked == attempt; }));
    }
    home.C2RsClientInput(9, nullptr);
    home.room->ip = "localhost";
    home.reconnectBattle();
    const size_t missed = server.played.size();
    ASSERT_TRUE(soon([&] { return frames[0].size() > missed + 20; }));
    for (size_t i = 0; i < frames[0].size(); ++i) ASSERT_EQ(frames[0][i], server.played[i].ToString()) << i;
    EXPECT_TRUE(std::ranges::any_of(server.played, [](const FrameInfo& frame) { return frame.getOperation(TeamCamp::A) == 9; }));
}

/// Its last answer came in no time, and the next question has none for many seconds.
TEST_F(Room, WhoGetsNoFramesSeesThatTheLineIsBad) {
    enter();
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20; }));
    EXPECT_LT(home.pingDelay.getProperty(), 200);
    server.plays = false;
    EXPECT_TRUE(soon([&] { return home.pingDelay.getProperty() >= 1000; }));
}

/// The room repeats a word until there is another one, and plays a command once: this server as well.
TEST_F(Room, WhatThePlayerDoesWhileTheLinkIsMadeAnewReachesTheRoom) {
    enter();
    uint32_t word = 0;
    int commands = 0;
    server.heard = [&](const FrameInput& input) { word = input.Operation, commands += input.Command != nullptr; };
    const auto wish = std::make_shared<CmdReqSubstitution>();
    home.C2RsClientInput(5, wish);
    ASSERT_TRUE(soon([&] { return commands == 1 && home.room->unanswered.empty(); }));
    home.reconnectBattle();
    home.C2RsClientInput(6, wish);
    home.C2RsClientInput(6, std::make_shared<CmdSubsJobs>());
    home.C2RsClientInput(7, nullptr);
    ASSERT_TRUE(soon([&] { return home.room->unanswered.empty(); }));
    soon([n = 0]() mutable { return ++n > 100; });
    EXPECT_EQ(commands, 3) << "a wish that comes again would take itself back";
    EXPECT_EQ(word, 7u);
    const auto count = [&](auto type) { return std::ranges::count_if(server.played, [&](const FrameInfo& frame) { return frame.getCommand<decltype(type)>(TeamCamp::A); }); };
    EXPECT_EQ(count(CmdReqSubstitution()), 2);
    EXPECT_EQ(count(CmdSubsJobs()), 1) << "a frame has room for one command";
}

TEST_F(Room, ACommandThatTheRoomHasDroppedIsSentAgain) {
    enter();
    server.dropsCommands = 1;
    home.C2RsClientInput(5, std::make_shared<CmdReqSubstitution>());
    home.C2RsClientInput(5, std::make_shared<CmdSubsJobs>());
    ASSERT_TRUE(soon([&] { return home.room->unanswered.empty(); }));
    const auto count = [&](auto type) { return std::ranges::count_if(server.played, [&](const FrameInfo& frame) { return frame.getCommand<decltype(type)>(TeamCamp::A); }); };
    EXPECT_EQ(count(CmdReqSubstitution()), 1);
    EXPECT_EQ(count(CmdSubsJobs()), 1);
}

TEST_F(Room, WhoComesBackLearnsWhatTheOtherHasDone) {
    ASSERT_TRUE(soon([&] { return home.room->state.getProperty() == RoomStateE::KAllPlayerInRoom; }));
    server.place.roomState = RoomStateE::KAllPlayerInRoom;
    server.place.away.emplace().players = {{.playerId = 2, .isReady = true, .clothId = 5}};
    home.reconnectBattle();
    ASSERT_TRUE(soon([&] { return home.room->oppTeam.clothId.getProperty() == 5; }));
    home.C2RsReadyToLoad();
    EXPECT_EQ(told[0], "load ") << "the other one was ready before";

    std::optional<bool> byOther;
    home.game.end = [&](auto, bool other) { byOther = other; };
    server.place.roomState = RoomStateE::KInBattle;
    server.place.away->isDisconnTimeout = true;
    home.reconnectBattle();
    ASSERT_TRUE(soon([&] { return byOther.has_value(); })) << "no frame will ever come";
    EXPECT_TRUE(*byOther);
}

TEST_F(Room, WhoEntersLastLearnsThatTheOtherIsReady) {
    away.close();
    ASSERT_TRUE(soon([&] { return home.room->state.getProperty() == RoomStateE::KAllPlayerInRoom; }));
    home.C2RsReadyToLoad();
    ASSERT_TRUE(soon([&] { return server.readyToLoad.contains(1); }));
    away.connectBattleServer();
    ASSERT_TRUE(soon([&] { return away.room->state.getProperty() == RoomStateE::KAllPlayerInRoom; }));
    away.C2RsReadyToLoad();
    EXPECT_TRUE(soon([&] { return told[0] == "load " && told[1] == "load "; }));
}

/// Else the other one waits for ever.
TEST_F(Room, WhoLoadsOrEndsWithoutALinkSaysSoWhenHeIsBack) {
    ASSERT_TRUE(soon([&] { return home.room->state.getProperty() == RoomStateE::KAllPlayerInRoom && away.room->state.getProperty() == RoomStateE::KAllPlayerInRoom; }));
    home.C2RsReadyToLoad();
    away.C2RsReadyToLoad();
    ASSERT_TRUE(soon([&] { return told[0] == "load " && told[1] == "load "; }));
    server.place.roomState = RoomStateE::KInLoad;
    away.C2RsLoadProcess(100);
    home.reconnectBattle();
    home.C2RsLoadProcess(100);
    ASSERT_TRUE(soon([&] { return told[0] == "load fight " && told[1] == "load fight "; }));

    server.plays = true;
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20; }));
    server.place.roomState = RoomStateE::KInBattle;
    home.reconnectBattle();
    home.C2RsEndBattle();
    EXPECT_TRUE(soon([&] { return server.ended == 1; }));
}

/// The other one has played to the end meanwhile, and nobody sends another frame.
TEST_F(Room, WhoComesBackToARoomThatIsOverEndsHisMatchByHimself) {
    enter();
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20; }));
    server.plays = false;
    server.playFrame();                                // the last one
    server.place.roomState = RoomStateE::KEndBattle;
    home.reconnectBattle();
    ASSERT_TRUE(soon([&] { return frames[0].size() == server.played.size(); }));
    EXPECT_EQ(home.room->state.getProperty(), RoomStateE::KInBattle) << "he has not seen it yet";
    home.C2RsEndBattle();
    EXPECT_EQ(home.room->state.getProperty(), RoomStateE::KEndBattle);
}

/// Its server may delete a room soon after the end: one reads his result by then, the other still sees the last minutes.
TEST_F(Room, WhoHasPlayedToTheEndOrHasAllFramesDoesNotNeedItAnyMore) {
    std::string refused;
    for (BattleService* device : {&home, &away}) device->game.refused = [&](int) { refused = "back to the lobby"; };
    enter();
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20; }));
    server.plays = false;
    home.C2RsEndBattle();
    server.place.roomState = RoomStateE::KEndBattle;
    server.playFrame();
    away.reconnectBattle();
    ASSERT_TRUE(soon([&] { return frames[1].size() == server.played.size(); }));
    server.place.Result = RoomResultCodeE::KRoomNotExist;
    for (BattleService* device : {&home, &away}) {
        device->reconnectBattle();
        EXPECT_TRUE(soon([&] { return device->countWaiting(0), device->room->state.getProperty() == RoomStateE::KEndBattle || !refused.empty(); }));
        EXPECT_EQ(refused, "") << "his rewards are still to come";
    }
}

/// Also before the other one has come.
TEST_F(Room, WhoSaysWithoutALinkThatHeIsReadySaysItAgain) {
    using enum RoomStateE;
    ASSERT_TRUE(soon([&] { return home.room->state.getProperty() == KAllPlayerInRoom && away.room->state.getProperty() == KAllPlayerInRoom; }));
    home.close();
    home.C2RsReadyToLoad();
    server.place.home.emplace().players = {{.playerId = 1}};
    for (const RoomStateE state : {KInit, KAllPlayerInRoom}) {
        server.readyToLoad.clear();
        server.place.roomState = state;
        home.reconnectBattle();
        ASSERT_TRUE(soon([&] { return server.readyToLoad.contains(1); })) << nameOf(state);
    }
    away.C2RsReadyToLoad();
    EXPECT_TRUE(soon([&] { return told[0] == "load " && told[1] == "load "; }));
}

/// He hears of it at once, or when his own link is back.
TEST_F(Room, WhoseOpponentLeavesBeforeTheMatchLeavesToo) {
    using enum RoomStateE;
    using Reason = Rs2CNotice_EndBattle::Reason;
    int left = 0;
    home.game.refused = [&](int) { ++left; };
    ASSERT_TRUE(soon([&] { return home.room->state.getProperty() == KAllPlayerInRoom && away.room->state.getProperty() == KAllPlayerInRoom; }));
    MessageServer::Client& link = *std::ranges::find(server.clients, 1, &MessageServer::Client::playerId);
    server.say(link, Rs2CNotice_EndBattle{.reason = Reason::TeamAwayDisconnTimeout});
    EXPECT_TRUE(soon([&] { return left == 1; }));
    server.say(link, Rs2CNotice_RoomState{.state = KEndBattle});
    EXPECT_TRUE(soon([&] { return left == 2; }));
    server.place.roomState = KAllPlayerInRoom;
    server.place.away.emplace().isDisconnTimeout = true;
    home.reconnectBattle();
    EXPECT_TRUE(soon([&] { return left == 3; }));

    server.place.roomState = KEndBattle;
    server.place.away->players = {{.playerId = 2, .isReady = true}};
    home.reconnectBattle();
    EXPECT_TRUE(soon([&] { return left == 4; }));
    home.room->state.setProperty(KInit);               // his game has been started anew
    home.reconnectBattle();
    EXPECT_TRUE(soon([&] { return left == 5; }));
    EXPECT_EQ(told[0], "");
    server.place.home.emplace().players = {{.playerId = 1, .isReady = true}};
    home.reconnectBattle();
    EXPECT_TRUE(soon([&] { return told[0] == "load "; })) << "he left while both loaded: that match is won";
    EXPECT_EQ(left, 5);
}

TEST_F(Room, AMatchThatHasFramesCountsThoughTheServerHasForgottenWhoWasReady) {
    home.game.refused = [&](int) { told[0] += "refused "; };
    ASSERT_TRUE(soon([&] { return home.room->state.getProperty() == RoomStateE::KAllPlayerInRoom; }));
    home.room->state.setProperty(RoomStateE::KInit);   // his game has been started anew
    server.played.emplace_back();
    server.place.roomState = RoomStateE::KEndBattle;
    home.reconnectBattle();
    ASSERT_TRUE(soon([&] { return !told[0].empty(); }));
    EXPECT_EQ(told[0], "load ");
}

TEST_F(Room, ARoomWhoseDevicesDisagreeIsOver) {
    enter();
    bool isTold = false;
    home.game.end = [&](auto, bool) { isTold = true; };
    const Rs2CNotice_EndBattle news{.reason = Rs2CNotice_EndBattle::Reason::VerifyDataNotEqual};
    for (auto& client : server.clients) server.say(client, news);
    ASSERT_TRUE(soon([&] { return isTold; }));
    EXPECT_EQ(home.room->state.getProperty(), RoomStateE::KEndBattle) << "or the match waits for frames";
    EXPECT_FALSE(home.isConnected());
}

TEST(FrameOrder, EachFrameOnceAndInItsTurn) {
    FrameOrder order;
    std::string handed;
    order.callback = [&](const FrameInfo& frame) { handed += std::to_string(frame.FrameNum); };
    for (const int number : {0, 3, 0, 2, 2, 1, 5, 4, 3}) EXPECT_TRUE(order.take({.FrameNum = number}));
    EXPECT_EQ(handed, "012345");
    bool isFine = true;
    for (int number = 7; isFine && number < 200; ++number) isFine = order.take({.FrameNum = number});
    EXPECT_FALSE(isFine) << "6 is lost";
}

/// He was in the background, say, and reads that the room is over before its last frames have come.
TEST_F(Room, WhoIsBehindWhenTheRoomEndsStillGetsTheLastFrames) {
    enter();
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20; }));
    server.plays = false;
    for (int i = 0; i < 30; ++i) server.played.push_back({.FrameNum = int(server.played.size())});
    const auto tellHome = [&] {
        for (auto& client : server.clients) if (client.playerId == 1) server.say(client, Rs2CNotice_RoomState{.state = RoomStateE::KEndBattle});
    };
    tellHome();
    EXPECT_TRUE(soon([&] { return frames[0].size() == server.played.size(); }));
    server.place.historyFrame.clear();
    tellHome();                                        // as to everybody who comes back
    soon([n = 0]() mutable { return ++n > 50; });
    EXPECT_TRUE(server.place.historyFrame.empty()) << "he has come back once more, and would do so for ever";
    EXPECT_EQ(home.room->state.getProperty(), RoomStateE::KInBattle) << "he has not seen the end yet";
    EXPECT_TRUE(home.onMainTcpReconnect()) << "nor does a new login take him away";
    home.C2RsEndBattle();
    EXPECT_EQ(home.room->state.getProperty(), RoomStateE::KEndBattle);
}

/// One device reads first why the room ends, and the other one that it does.
struct EndedRoom : Room {
    void endsOnce(Rs2CNotice_EndBattle::Reason reason);
};
TEST_F(EndedRoom, EndsTheMatchOfBothIfOneGivesUp) { endsOnce(Rs2CNotice_EndBattle::Reason::TeamAwayAdmit); }
TEST_F(EndedRoom, LeavesNobodyWithoutFramesIfTheDevicesDisagree) { endsOnce(Rs2CNotice_EndBattle::Reason::VerifyDataNotEqual); }

void EndedRoom::endsOnce(Rs2CNotice_EndBattle::Reason reason) {
    enter();
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20 && frames[1].size() >= 20; }));
    int ends[2] = {}, questions = 0;
    for (BattleService* device : {&home, &away}) {
        device->game.end = [&ends, device, side = device == &away](auto, bool) { ++ends[side], device->C2RsEndBattle(); };
        device->game.lost = [&] { ++questions; };
    }
    const Rs2CNotice_EndBattle why{.reason = reason};
    const bool isAdmitted = why.reason == Rs2CNotice_EndBattle::Reason::TeamAwayAdmit;
    server.plays = false;
    server.place.roomState = RoomStateE::KEndBattle;
    server.place.away.emplace().isAdmit = isAdmitted;
    for (auto& client : server.clients) {
        if (client.playerId == 1) server.say(client, why);
        server.say(client, Rs2CNotice_RoomState{.state = RoomStateE::KEndBattle});
        if (client.playerId == 2) server.say(client, why);
    }
    if (!isAdmitted) away.room->port = 1;              // whose server has gone
    for (BattleService* device : {&home, &away})
        EXPECT_TRUE(soon([&] { return device->countWaiting(0), device->room->state.getProperty() == RoomStateE::KEndBattle; }));
    EXPECT_EQ(ends[0], 1);
    EXPECT_EQ(ends[1], isAdmitted) << "else he plays on alone";
    EXPECT_EQ(questions, 0);
}
