#include "tools/test_behaviours.h"

#include <gtest/gtest.h>

#include "core/patience.h"
#include "engine/engine.h"
#include "net/transport/redis.h"
#include "transport/local_port.h"

using engine::Handle;
using engine::Node;

struct TestBehaviours : testing::Test {
    engine::Engine game{{.step = 0.25}};
    TestBehaviours() { registerTestBehaviours(); }
};

TEST_F(TestBehaviours, LeadAnObjectAlongAWayThatMarkersShape) {
    using enum PathTestBehaviour::PathType;
    const Handle<Node> traveller = engine::newNode("traveller");
    const Handle<PathTestBehaviour> way = engine::newNode("way")->add<PathTestBehaviour>();
    way->objPoint = traveller;
    way->paths = {{.type = Point, .t1 = 1}, {.type = Line, .p1 = {4, 0, 0}, .t1 = 2},
                  {.type = Bezier, .p1 = {5, 0, 1}, .t1 = 1, .p2 = {6, 0, 0}, .t2 = 1}};
    game.frame();
    for (const auto& [time, x, z] : {std::tuple(-1.f, 0.f, 0.f),
                                     {0.5f, 0.f, 0.f},
                                     {2.f, 2.f, 0.f},
                                     {3.f, 4.f, 0.f},
                                     {4.f, 5.f, 0.5f},
                                     {9.f, 6.f, 0.f}}) {
        way->curTime = time;
        game.frame();
        EXPECT_NEAR(length(traveller->localPosition() - vec3{x, 0, z}), 0, 1e-5) << time;
    }
    const Handle<Node> marker = way->paths[2].trans2;
    way->paths[2].type = Line;                         // it needs one marker now
    game.frame(), game.frame();
    EXPECT_FALSE(marker);
    way->paths[1].trans1->setLocalPosition({0, 0, 8}); // somebody drags the end of the line
    way->curTime = 3;
    game.frame();
    EXPECT_EQ(traveller->localPosition(), (vec3{0, 0, 8}));
}

/// A server that keeps one text, and understands as much as it has to.
struct ListServer {
    Socket listening{socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)}, client;
    int port = listenHere(listening);
    XRedis::Bytes received;
    std::string kept;
    void step() {
        if (!client) client = Socket(accept4(listening, nullptr, nullptr, SOCK_NONBLOCK));
        uint8_t piece[4096];
        for (ssize_t count; client && (count = recv(client, piece, sizeof piece, 0)) > 0;)
            received.insert(received.end(), piece, piece + count);
        const XRedis::Reply question = XRedis::parse(received);        // a question is written like an answer
        if (!question.isWhole) return;
        const bool isPut = std::string(received.begin(), received.end()).find("rpush") != std::string::npos;
        received.clear();
        if (isPut) kept.assign(question.content->begin(), question.content->end());
        const std::string answer =
            isPut ? ":1\r\n" : "*2\r\n$1\r\na\r\n$" + std::to_string(kept.size()) + "\r\n" + kept + "\r\n";
        send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
    }
};

TEST_F(TestBehaviours, CountWhatComesBackFromARedisServer) {
    ListServer server;
    const Handle<Node> node = engine::newNode("tester");
    const Handle<XRedisTester> tester = node->add<XRedisTester>();
    tester->port = server.port;
    ASSERT_TRUE(happens([&] { return tester->rounds == 3; }, [&] { game.frame(), server.step(); }));
    EXPECT_EQ(tester->lost, 0);
    EXPECT_TRUE(happens([&] { return tester->lost == 1; }, [&] { game.frame(), server.kept = "something else", server.step(); }));
}

TEST(ZYRoll, LeadsBackToTheSameRotation) {
    const quat quarter{0.70710677f, 0, 0, 0.70710677f};
    EXPECT_NEAR(length(ZYRollTest::quat2ZYRoll(quarter) - vec3{1, 0, 0}), 0, 1e-5);
    for (const quat& one : {quarter, quat::euler(20, -70, 35), quat{0, 0, 0, 1}}) {
        const quat back = ZYRollTest::ZYRoll2Quat(ZYRollTest::quat2ZYRoll(one));
        EXPECT_NEAR(std::abs(back.x * one.x + back.y * one.y + back.z * one.z + back.w * one.w), 1, 1e-5);
        EXPECT_GE(back.w, 0);
    }
}
