#include <random>

#include "core/patience.h"
#include "core/tasks.h"
#include "core/timers.h"
#include "net/transport/ping.h"
#include "net/transport/room_link.h"
#include "net/transport/udp_logger.h"
#include "transport/local_port.h"

using Bytes = std::vector<uint8_t>;

/// A server on this machine, with one client.
struct Server {
    Socket listening{socket(AF_INET, SOCK_STREAM, 0)}, client;
    int port = listenHere(listening);
    void accept() { client = Socket(::accept(listening, nullptr, nullptr)); }
    void say(const Bytes& bytes) { EXPECT_EQ(::send(client, bytes.data(), bytes.size(), 0), ssize_t(bytes.size())); }
    Bytes hear(size_t count) {
        Bytes bytes(count);
        EXPECT_EQ(recv(client, bytes.data(), count, MSG_WAITALL), ssize_t(count));
        return bytes;
    }
};

/// Frames, until it holds.
template <class Test> bool soon(Test test, double seconds = 60) {
    return happens(test, [] { XTimeManager::Singleton().onUpdate(), ThreadHelper::onUpdate(); }, seconds);
}

TEST(Tcp, MessagesAreCutFromTheStreamAndAnswersComeInOrder) {
    Server server;
    TcpConnection connection("abc");
    std::string log;
    connection.connect("localhost", server.port, [&](bool success) { log += success ? "connected " : "failed "; });
    ASSERT_TRUE(soon([&] { return !log.empty(); }));
    server.accept();

    const auto tell = [&](const char* who) {
        return [&log, who](TcpConnection::Body body) { log += who + std::string(body.begin(), body.end()) + " "; };
    };
    connection.registerMsgOnce(7, tell("first:"));
    connection.registerMsgOnce(7, tell("second:"));
    connection.registerMsg(7, tell("every:"));
    connection.registerMsg(8, [](TcpConnection::Body) { throw std::runtime_error("a handler's own trouble"); });
    // "hi" and "ho" mixed with the key; the second message comes in two pieces, after one that fails and an unknown one.
    server.say({0, 0, 0, 7, 0, 0, 0, 2, 'h' ^ 'a', 'i' ^ 'b', 0, 0, 0, 8, 0, 0, 0, 0, 0, 0, 9, 9, 0, 0, 0, 0, 0, 0, 0, 7, 0, 0});
    ASSERT_TRUE(soon([&] { return log.find("first") != log.npos; }));
    server.say({0, 2, 'h' ^ 'a', 'o' ^ 'b'});
    ASSERT_TRUE(soon([&] { return log.find("second") != log.npos; }));
    EXPECT_EQ(log, "connected every:hi first:hi every:ho second:ho ");

    EXPECT_TRUE(connection.send(0x01020304, Bytes{'x', 'x', 'x', 'x'}));
    EXPECT_EQ(server.hear(12), (Bytes{1, 2, 3, 4, 0, 0, 0, 4, 'x' ^ 'a', 'x' ^ 'b', 'x' ^ 'c', 'x' ^ 'a'}));
}

TEST(Tcp, ALostServerShowsWhenWeSendAndAMissingOneWhenWeConnect) {
    auto server = std::make_unique<Server>();
    const int port = server->port;
    TcpConnection connection;
    int lost = 0, connected = 0, failed = 0;
    const Connection listening = connection.OnDisconnected.add([&] { ++lost; });
    const auto count = [&](bool success) { ++(success ? connected : failed); };
    connection.connect("127.0.0.1", port, count);
    ASSERT_TRUE(soon([&] { return connected == 1; }));
    connection.close();
    EXPECT_FALSE(connection.send(1, {}));
    EXPECT_FALSE(connection.send(1, {}));
    EXPECT_EQ(lost, 1);
    connection.connect("127.0.0.1", port, count);
    ASSERT_TRUE(soon([&] { return connected == 2; }));
    server.reset();
    EXPECT_TRUE(soon([&] { return !connection.send(1, {}); }));
    EXPECT_EQ(lost, 2);
    EXPECT_FALSE(connection.Connected()) << "or others go on talking to nobody";
    connection.connect("127.0.0.1", port, count);
    EXPECT_TRUE(soon([&] { return failed == 1; }));
    EXPECT_FALSE(soon([&] { return connected + failed > 3; }, 1));
    connection.connect("no such host.", port, count);
    EXPECT_TRUE(soon([&] { return failed == 2; })) << "a phone without a network finds no name";
}

TEST(Tcp, AnImpossibleLengthEndsTheConnectionAndWhoeverHearsItMayConnectAnew) {
    Server server;
    TcpConnection connection;
    int connected = 0;
    const auto connect = [&] { connection.connect("127.0.0.1", server.port, [&](bool success) { connected += success; }); };
    connection.OnDisconnected.set(connect);
    connect();
    ASSERT_TRUE(soon([&] { return connected == 1; }));
    server.accept();
    server.say({0, 0, 0, 1, 0xff, 0xff, 0xff, 0xff});
    EXPECT_TRUE(soon([&] { return connected == 2; }));
}

// ---- KCP ----

/// Two ends of a line that loses, repeats and overtakes.
struct BadLine {
    std::mt19937 chance{5};
    unsigned lost = 33;                                // of a hundred; as many come twice
    std::vector<std::pair<uint32_t, Bytes>> way[2];    // when it arrives, and what
    uint32_t now = 0;
    KCP::Output into(int side) {
        return [this, side](std::span<const uint8_t> datagram) {
            const unsigned luck = unsigned(chance() % 100);
            for (int copies = luck < lost ? 0 : luck < 2 * lost ? 2 : 1; copies > 0; --copies)
                way[side].push_back({now + 10 + uint32_t(chance() % 60), {datagram.begin(), datagram.end()}});
        };
    }
    void arrive(KCP& to, int side) {
        for (size_t i = 0; i < way[side].size();)
            if (way[side][i].first > now) ++i;
            else {
                const Bytes datagram = std::move(way[side][i].second);
                way[side].erase(way[side].begin() + ptrdiff_t(i));
                EXPECT_EQ(to.Input(datagram), 0);
            }
    }
};

TEST(Kcp, EveryMessageArrivesOnceAndInOrderOverABadLine) {
    for (const bool fast : {true, false}) {
        BadLine line{.lost = fast ? 33u : 5u};
        const KCP::Tuning tuning = fast ? KCP::Tuning{16, 30, true, 2, false} : KCP::Tuning{};
        KCP here(9, tuning, line.into(0)), there(9, tuning, line.into(1));
        uint32_t sent = 0, heard = 0;
        for (line.now = 0; heard < 500 && line.now < 600000; line.now += 5) {
            if (sent < 500 && line.now % 20 == 0) {
                ++sent;
                EXPECT_EQ(here.Send(Bytes(1 + sent * 7 % 900, uint8_t(sent))), 0);
            }
            here.Update(line.now);
            there.Update(line.now);
            line.arrive(there, 0);
            line.arrive(here, 1);
            for (Bytes message; there.Recv(message);) {
                ++heard;
                ASSERT_EQ(message, Bytes(1 + heard * 7 % 900, uint8_t(heard)));
            }
        }
        EXPECT_EQ(heard, 500u);
        EXPECT_LT(line.now, fast ? 20000u : 100000u);
    }
}

/// The last answer is repeated while nobody speaks. What is lost after that must come again as soon as ever.
TEST(Kcp, APauseIsNotTakenForASlowLine) {
    BadLine line{.lost = 0};
    const KCP::Tuning tuning{16, 30, true, 2, false};
    KCP here(9, tuning, line.into(0)), there(9, tuning, line.into(1));
    constexpr uint32_t second = 5000;                  // when he does something again
    uint32_t arrived = 0;
    for (Bytes message; arrived < second && line.now < 2 * second; line.now += 5) {
        if (line.now == 0 || line.now == second) here.Send(Bytes(10));
        line.lost = line.now >= second && line.now < second + 20 ? 100 : 0;
        here.Update(line.now);
        there.Update(line.now);
        line.arrive(there, 0);
        line.arrive(here, 1);
        if (there.Recv(message)) arrived = line.now;
    }
    EXPECT_GT(arrived, second);
    EXPECT_LT(arrived, second + 1000);
}

TEST(Kcp, TheLastAcknowledgementsAreRepeatedAndBadDatagramsRefused) {
    std::vector<Bytes> from;
    KCP here(1, {.interval = 16, .congestionControl = false}, [&](auto datagram) { from.push_back({datagram.begin(), datagram.end()}); });
    KCP there(1, {.interval = 16}, [&](auto datagram) { from.push_back({datagram.begin(), datagram.end()}); });
    here.Send(Bytes(10, 1));
    here.Update(0);
    ASSERT_EQ(from.size(), 1u);
    Bytes datagram = std::exchange(from, {})[0];
    EXPECT_EQ(there.Input(datagram), 0);
    std::string acks;
    for (uint32_t now = 0; now < 6 * 16; now += 16) {
        there.Update(now);
        acks += std::exchange(from, {}).empty() ? '-' : 'a';
    }
    EXPECT_EQ(acks, "a-a-a-");

    struct { size_t at; uint8_t value; int refusal; } const cases[] = {{0, 2, -1}, {20, 11, -2}, {4, 90, -3}};
    for (const auto& each : cases) {
        Bytes broken = datagram;
        broken[each.at] = each.value;
        EXPECT_EQ(there.Input(broken), each.refusal);
    }
    EXPECT_EQ(here.Send({}), -1);
    EXPECT_EQ(here.Send(Bytes(973, 1)), -1);
}

TEST(RoomLink, MessagesGoBothWaysOverUdp) {
    // The other side, as the room server would answer: the same layers, by hand.
    Socket server(socket(AF_INET6, SOCK_DGRAM, 0));
    sockaddr_in6 here{.sin6_family = AF_INET6, .sin6_addr = IN6ADDR_LOOPBACK_INIT};
    socklen_t length = sizeof here;
    if (bind(server, reinterpret_cast<sockaddr*>(&here), length) != 0) GTEST_SKIP() << "no IPv6 on this machine";
    getsockname(server, reinterpret_cast<sockaddr*>(&here), &length);
    sockaddr_in6 client{};
    Fec fec;
    KCP kcp(77, {.interval = 16}, [&](auto datagram) { fec.send(datagram); });
    fec.callback_send = [&](const Bytes& bytes) { sendto(server, bytes.data(), bytes.size(), 0, reinterpret_cast<sockaddr*>(&client), length); };
    fec.callback_recv = [&](auto content) { kcp.Input(content); };

    UdpConnection link;
    Bytes answer;
    link.registerMsg(34, [&](TcpConnection::Body body) { answer.assign(body.begin(), body.end()); });
    link.connect(77, "::1", ntohs(here.sin6_port), [&](bool) { link.send(30, Bytes{1, 2, 3}); });
    Bytes question;
    uint32_t now = 0;
    EXPECT_TRUE(soon([&] {
        link.update();
        Bytes datagram(1024);
        const ssize_t got = recvfrom(server, datagram.data(), datagram.size(), MSG_DONTWAIT, reinterpret_cast<sockaddr*>(&client), &length);
        if (got > 0) fec.recv({datagram.data(), size_t(got)});
        if (question.empty() && kcp.Recv(question)) {
            fec.callback_send({});                     // an empty datagram says nothing, and ends nothing
            kcp.Send(Bytes{34, 9, 8});
        }
        kcp.Update(now += 5);
        return !answer.empty();
    }));
    EXPECT_EQ(question, (Bytes{30, 1, 2, 3}));
    EXPECT_EQ(answer, (Bytes{9, 8}));
    EXPECT_THROW(link.send(30, Bytes(256)), std::length_error);
}

TEST(UdpLogger, CountsWhatIsLostAndWhatComesLate) {
    const auto datagram = [](uint32_t sequence, uint32_t segment, uint32_t time) {
        Bytes all;
        const auto put = [&](uint32_t value, int bytes) {
            for (int i = 0; i < bytes; ++i) all.push_back(uint8_t(value >> (8 * i)));
        };
        constexpr uint32_t push = 81;
        put(sequence, 4), put(77, 4), put(push, 1), put(0, 1), put(128, 2), put(time, 4), put(segment, 4), put(0, 4),
            put(2, 4), put(0, 2);
        return all;
    };
    UDPLogger::append(true, datagram(30, 1, 100));     // nobody looks yet
    UDPLogger::start();
    for (const auto& [sequence, segment, time] :
         {std::tuple(41u, 11u, 100u), {42, 12, 130}, {42, 12, 130}, {45, 13, 176}, {46, 15, 900}, {47, 14, 920}, {48, 16, 950}})
        UDPLogger::append(true, datagram(sequence, segment, time));
    UDPLogger::append(false, datagram(50, 50, 50));
    UDPLogger::append(true, Bytes{1, 2});
    using Counts = std::map<uint32_t, uint32_t>;
    EXPECT_EQ(UDPLogger::counted().drop, (Counts{{43, 2}}));
    EXPECT_EQ(UDPLogger::counted().lag, (Counts{{11, 0}, {13, 46}, {15, 724}, {16, 50}}));
    UDPLogger::isOn = false;
}

TEST(Ipv6Network, IsKnownByTheAddressThatANameGets) {
    Routines routines(frameClock);
    XCoroutineManager::Singleton().setHandlers([&](Routine routine) { return routines.start(std::move(routine)); }, {});
    for (const auto& [name, isOnly] : {std::pair("::1", true), {"127.0.0.1", false}}) {
        Ipv6Network::setIpv6Only(name);
        EXPECT_TRUE(happens([&] { return Ipv6Network::isIpv6Only == isOnly; }, [&] { frameClock.advance(0.001), routines.onFrame(); })) << name;
    }
    XCoroutineManager::Singleton().setHandlers({}, {});
}

TEST(Ping, AServerWithoutAnAddressIsTold) {
    int result = 0;
    Routines routines(frameClock);
    routines.start(XPing::crPing("no such host.:80", [&](int milliseconds) { result = milliseconds; }));
    happens([&] { return result != 0; }, [&] { frameClock.advance(0.001), routines.onFrame(); });     // the name is looked up meanwhile
    EXPECT_EQ(result, -2);
}
