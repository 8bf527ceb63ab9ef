#include "net/services/battle_room.h"

#include <arpa/inet.h>
#include <fcntl.h>

#include "core/tasks.h"
#include "core/timers.h"
#include "football/commands.h"
#include "football/register.h"
#include "net/transport/talk.h"
#include "serialization/binary.h"

using namespace msg_struct;
using Bytes = std::vector<uint8_t>;

/// The server of a room for two, as far as its clients can see.
struct RoomServer {
    struct Client { Socket socket; Bytes received; int64_t playerId = 0; };
    Socket listening{socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)};
    int port = 0;
    std::vector<Client> clients;
    std::vector<FrameInfo> played;
    std::map<int64_t, FrameInput> inputs;              // the last word of each side, until the next frame
    int ready = 0;
    bool plays = false, isLossy = false;               // it leaves out frames

    RoomServer() {
        sockaddr_in here{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof here;
        bind(listening, reinterpret_cast<sockaddr*>(&here), length);
        listen(listening, 4);
        getsockname(listening, reinterpret_cast<sockaddr*>(&here), &length);
        port = ntohs(here.sin_port);
    }
    static void send(Client& to, int id, const Bytes& body) {
        Bytes message;
        for (const uint32_t number : {uint32_t(id), uint32_t(body.size())})
            for (int shift = 24; shift >= 0; shift -= 8) message.push_back(uint8_t(number >> shift));
        message.insert(message.end(), body.begin(), body.end());
        ::send(to.socket, message.data(), message.size(), MSG_NOSIGNAL);
    }
    template <class M> static void say(Client& to, const M& message) { send(to, idOf<M>, encode(message)); }

    void step() {
        for (int one; (one = accept4(listening, nullptr, nullptr, SOCK_NONBLOCK)) >= 0;) clients.push_back({Socket(one), {}, 0});
        for (Client& client : clients) {
            std::array<uint8_t, 4096> piece;
            for (ssize_t length; (length = recv(client.socket, piece.data(), piece.size(), 0)) > 0;)
                client.received.insert(client.received.end(), piece.begin(), piece.begin() + length);
            while (client.received.size() >= 8) {
                const auto number = [&](int at) { uint32_t all = 0; for (int i = 0; i < 4; ++i) all = all << 8 | client.received[size_t(at + i)]; return all; };
                const uint32_t id = number(0), length = number(4);
                if (client.received.size() < 8 + length) break;
                const Bytes body(client.received.begin() + 8, client.received.begin() + 8 + length);
                client.received.erase(client.received.begin(), client.received.begin() + 8 + length);
                take(client, int(id), body);
            }
        }
        if (plays) playFrame();
    }
    Client* other(const Client& client) {
        for (Client& each : clients) if (each.playerId && each.playerId != client.playerId) return &each;
        return nullptr;
    }
    void take(Client& from, int id, const Bytes& body) {
        if (id == idOf<C2RsEnterRoom>) {
            from.playerId = decode<C2RsEnterRoom>(body).PlayerId;
            say(from, Rs2CEnterRoom{.KcpConnID = uint32_t(from.playerId)});
        } else if (id == idOf<C2RsReenterRoom>) {
            const auto question = decode<C2RsReenterRoom>(body);
            for (Client& old : clients) if (old.playerId == question.PlayerId) old.playerId = 0;
            from.playerId = question.PlayerId;
            Writer history;
            write(history, int32_t(played.size() - size_t(question.frameNum)));
            for (size_t i = size_t(question.frameNum); i < played.size(); ++i) write(history, played[i].TeamAInputs), write(history, played[i].TeamBInputs);
            say(from, Rs2CReenterRoom{.roomState = RoomStateE::KInBattle, .kcpConv = 5, .historyFrame = Bytes(history.bytes().begin(), history.bytes().end())});
        } else if (id == idOf<C2RsReadyToLoad>) {
            if (Client* const one = other(from)) say(*one, Rs2CNotice_ReadyToLoad{.playerId = from.playerId});
        } else if (id == idOf<C2RsReadyToBattle> && ++ready == 2) {
            for (Client& each : clients) say(each, Rs2CNotice_RoomState{.state = RoomStateE::KInBattle});
        } else if (id == int(NetMsgId::C2RsClientInput)) {
            Reader in(body);
            inputs[from.playerId] = read<FrameInput>(in);
            EXPECT_TRUE(in.ok()) << in.error();
        }
    }
    void playFrame() {
        FrameInfo frame{.FrameNum = int(played.size()), .TeamAInputs = FrameInput{}, .TeamBInputs = FrameInput{}};
        if (inputs.contains(1)) frame.TeamAInputs = inputs[1];
        if (inputs.contains(2)) frame.TeamBInputs = inputs[2];
        inputs.clear();
        played.push_back(frame);
        if (isLossy && frame.FrameNum % 3 == 0) return;
        Writer out;
        write(out, frame);
        for (Client& each : clients) if (each.playerId) send(each, int(NetMsgId::Rs2CNotice_PlayFrame), {out.bytes().begin(), out.bytes().end()});
    }
};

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
            service->room->ip = "127.0.0.1";
            service->room->port = server.port;
            service->room->selfHolding = side == 0;
            service->room->roomType = BattleRoomType::online_pvp;
            service->room->ownTeam.playerId = side + 1;
            service->room->frames.callback = [this, side](const FrameInfo& frame) { frames[side].push_back(frame.ToString()); };
            service->game.load = [this, side] { told[side] += "load "; };
            service->game.fight = [this, side] { told[side] += "fight "; };
            service->connectBattleServer();
        }
    }
    template <class Test> bool soon(Test test) {
        for (int frame = 0; frame < 1000 && !test(); ++frame) {
            server.step();
            XTimeManager::Singleton().onUpdate();
            ThreadHelper::onUpdate();
            home.update();
            away.update();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return test();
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

TEST_F(Room, WhoLosesTheServerOrAFrameComesBackWithoutMissingAny) {
    enter();
    ASSERT_TRUE(soon([&] { return frames[0].size() >= 20; }));
    shutdown(server.clients[0].socket, SHUT_RDWR);     // shows when it sends
    for (int i = 0; i < 50 && frames[0].size() < server.played.size() + 100; ++i) {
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

TEST(LocalRoom, BeginsAsSoonAsItsUserHasChosenAndLoaded) {
    auto room = std::make_unique<BattleRoomData>();
    room->roomType = BattleRoomType::local2AI;
    room->ownTeam.clothes = {{1, {.clothId = 10}}, {2, {.clothId = 20}}, {3, {.clothId = 30}}, {4, {.clothId = 40}}};
    BattleService service;
    int loads = 0;
    service.game.load = [&] { ++loads; };
    service.enterLocalRoom(std::move(room));
    BattleTeamData &own = service.room->ownTeam, &others = service.room->oppTeam;
    EXPECT_EQ(others.state.getProperty(), BattlePlayerState::KReadyToLoad);
    service.C2RsUniformsInfomation(3);
    service.C2RsUniformsInfomation(5);                 // which he does not have
    TeamInfo dressed;
    own.dress(dressed);
    EXPECT_EQ(dressed.cloth.clothId, 30);
    EXPECT_EQ(dressed.clothGK.clothId, 40);

    service.C2RsReadyToLoad();
    EXPECT_EQ(loads, 1);
    for (int progress = 0, before = 0; progress < 100; progress += 9, before = others.loadProgress.getProperty()) {
        service.C2RsLoadProcess(progress);
        EXPECT_GE(others.loadProgress.getProperty(), before);
        EXPECT_EQ(service.room->state.getProperty(), RoomStateE::KInLoad);
    }
    service.C2RsLoadProcess(100);
    EXPECT_EQ(service.room->state.getProperty(), RoomStateE::KInBattle);
    service.release();
    ThreadHelper::onUpdate();
}
