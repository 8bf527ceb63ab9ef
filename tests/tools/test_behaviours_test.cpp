#include "tools/test_behaviours.h"

#include <gtest/gtest.h>

#include "engine/engine.h"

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

TEST(ZYRoll, LeadsBackToTheSameRotation) {
    const quat quarter{0.70710677f, 0, 0, 0.70710677f};
    EXPECT_NEAR(length(ZYRollTest::quat2ZYRoll(quarter) - vec3{1, 0, 0}), 0, 1e-5);
    for (const quat& one : {quarter, quat::euler(20, -70, 35), quat{0, 0, 0, 1}}) {
        const quat back = ZYRollTest::ZYRoll2Quat(ZYRollTest::quat2ZYRoll(one));
        EXPECT_NEAR(std::abs(back.x * one.x + back.y * one.y + back.z * one.z + back.w * one.w), 1, 1e-5);
        EXPECT_GE(back.w, 0);
    }
}
