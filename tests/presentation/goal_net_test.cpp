#include "presentation/goal_net.h"

#include <gtest/gtest.h>

#include "presentation/scene_parts.h"

namespace {

/// A net of 7.4 by 2.4 by 2.2 m, in steps of 0.4 m, its mouth at z = 0.
struct NetTest : testing::Test {
    std::vector<vec3> points;
    std::vector<uint32_t> triangles;
    GoalNet net;

    void panel(vec3 corner, vec3 across, vec3 along, int columns, int rows) {
        const uint32_t first = uint32_t(points.size());
        for (int row = 0; row <= rows; ++row)
            for (int column = 0; column <= columns; ++column)
                points.push_back(corner + across * (float(column) / columns) + along * (float(row) / rows));
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                const uint32_t at = first + uint32_t(row * (columns + 1) + column), next = at + uint32_t(columns) + 1;
                for (const uint32_t corner : {at, at + 1, next, next, at + 1, next + 1}) triangles.push_back(corner);
            }
    }
    NetTest() {
        const vec3 width{7.4f, 0, 0}, height{0, 2.4f, 0}, depth{0, 0, -2.2f}, left{-3.7f, 0, 0};
        panel(left + depth, width, height, 18, 6);                     // back
        panel(left + height, width, depth, 18, 5);                     // top
        panel(left, depth, height, 5, 6);
        panel(left + width, depth, height, 5, 6);
        net.prepare(points, triangles);
    }
    /// The largest way of any point from its place at rest.
    float bulge() const {
        float most = 0;
        for (size_t i = 0; i < points.size(); ++i) most = std::max(most, distance(net.vertex(i), points[i]));
        return most;
    }
};

}  // namespace

TEST_F(NetTest, BulgesAroundTheBallAndSwingsBack) {
    vec3 ball{1, 1, 4};
    net.setBall(ball);
    EXPECT_FALSE(net.step(ball, 0.02f));
    for (; ball.z > -2.7f; ball.z -= 0.4f) net.step(ball, 0.02f);      // 20 cm into the back of the net
    EXPECT_TRUE(net.isInside());
    EXPECT_GT(bulge(), 0.2f);
    EXPECT_LT(bulge(), 0.5f);
    for (size_t i = 0; i < points.size(); ++i) {
        const bool isTied = points[i].z == 0 || points[i].y == 0;      // to the frame, to the ground
        EXPECT_TRUE(!isTied || net.vertex(i) == points[i]);
    }

    for (; ball.z < 3; ball.z += 0.1f) net.step(ball, 0.02f);
    EXPECT_FALSE(net.isInside());
    int steps = 0;
    while (net.step(ball, 0.02f) && steps < 500) ++steps;
    EXPECT_LT(steps, 500);
    EXPECT_LT(bulge(), 0.05f);
}

TEST_F(NetTest, LiesStillForABallBesideTheGoalAndOneThatIsTakenAway) {
    for (const vec3 start : {vec3{6, 1, 4}, {1, 3.5f, 4}}) {
        net.setBall(start);
        for (vec3 ball = start; ball.z > -3; ball.z -= 0.4f) EXPECT_FALSE(net.step(ball, 0.02f));
        EXPECT_FALSE(net.isInside());
    }
    net.setBall({0, 1, 1});
    for (float z = 1; z > -2.6f; z -= 0.4f) net.step({0, 1, z}, 0.02f);
    ASSERT_TRUE(net.isInside());
    net.step({0, 0, 40}, 0.02f);                       // the ball lies on the centre spot again
    EXPECT_FALSE(net.isInside());
}

TEST_F(NetTest, AlsoMovesInHighlightsAfterTheMatch) {
    engine::Engine game{{.step = 1.0 / 60}};
    const engine::Handle<engine::Node> goal = engine::newNode("goal"), ball = engine::newNode("ball");
    const auto mesh = engine::makeAsset<engine::Mesh>();
    for (const vec3 at : points) mesh->vertices.push_back({-at.z, at.y, at.x});
    mesh->sections = {{}, triangles};
    const engine::Handle<engine::ShownMesh> shown = goal->add<engine::ShownMesh>();
    shown->mesh = mesh;
    goal->add<XClothDoor>()->setBall(ball);
    goal->add<BoundsScaler>();
    BoundsScaler::apply();
    for (float x = -1; x < 2.7f; x += 0.4f) ball->setPosition({x, 1, 0}), game.frame();
    EXPECT_NE(shown->mesh->vertices, mesh->vertices);
}
