// Where a shot goes, and what the goalkeeper has to do with it; and how passes bow in the air.
#include "match/decisions/shots.h"

#include <gtest/gtest.h>

#include "config/tables/contact.h"
#include "match/ball/flight_segment.h"
#include "match/pitch/goal_door.h"
#include "match/small_match.h"
#include "match/touches/passes.h"
#include "math/geometry2d.h"

namespace {

// What the shots share: 1001 shoots at the goal of team B, which 2000 keeps. The goal line lies at
// x = line, and the mouth reaches from -post to post in y.
struct Shots : testing::Test {
    SmallMatch match;
    Player& shooter = match.man(1001);                 // attacks to the right
    Player& keeper = match.man(2000);
    const AutoDifficultData difficulty;
    const XNumber line = match.pitch.width / 2, post = match.TeamB->OwnDoor->HalfWidth();

    Shots() { match.TeamA->usersDiff = match.TeamB->usersDiff = &difficulty; }
    /// How many of 200 shots end in the mouth; `missed` gets where the others cross the line.
    int inMouth(XVector2 from, XVector2 aim, XNumber energy = 50, XNumber* nearestMiss = nullptr) {
        int count = 0;
        for (int i = 0; i < 200; ++i) {
            // The absolute value folds both halves of the goal together, so one comparison with
            // post is enough. A shot exactly at post counts as a miss.
            const XNumber y = XIntMath::Abs(
                GetShootPoint(XGoalTypeEnum::ShootKick, shooter, from, (aim - from).normalized(), energy, 0).point.y);
            count += y < post;
            // Only the miss closest to the goal is kept. The value is lowered but not set at the
            // start, so the caller has to begin with a large one.
            if (nearestMiss && y >= post) *nearestMiss = std::min(*nearestMiss, y);
        }
        return count;
    }
};

TEST_F(Shots, HaveTheirLeastPowerAndTheirRange) {
    // A ball behind a goal line is mirrored back into the pitch: 1 m beyond becomes 1 m before it,
    // and 2 m becomes 2 m.
    EXPECT_EQ(CheckBallPos(match, {line + 1, 3}), XVector2(line - 1, 3));
    EXPECT_EQ(CheckBallPos(match, {-line - 2, 3}), XVector2(-line + 2, 3));
    const XVector2 goal = match.TeamB->OwnDoor->getCenter();
    EXPECT_EQ(GetMinEnergy(shooter, goal - XVector2(9, 0)), 0);
    EXPECT_EQ(GetMinEnergy(shooter, goal - XVector2(30, 0)), 25);
    // A wish of 0.1 is raised to the least energy for 30 m, which is the 25 from the line above.
    EXPECT_EQ(GetCorrectEnergy(shooter, goal - XVector2(30, 0), 0.1_x), 25);

    const XVector2 from(line - 20, 0);
    const ShootRange range = GetShootHorizontalRange(shooter, from);
    EXPECT_GE(range.v2_left.y, post) << "he may aim a little wide";
    // Both edges are alike because the shot starts on the middle line, at y = 0.
    EXPECT_EQ(range.v2_left.y, -range.v2_right.y);
    EXPECT_EQ(GetInAngleDir({1, 0}, range), XVector2(1, 0));
    // A direction inside the range comes back unchanged; one outside turns to an edge, (0, 1) to
    // the left one and (-1, -1) to the right one.
    EXPECT_EQ(GetInAngleDir({0, 1}, range), range.v2_left);
    EXPECT_EQ(GetInAngleDir({-1, -1}, range), range.v2_right);
    const XVector2 unaided = GetCorrectInputDir(shooter, from, {});
    EXPECT_GT(unaided.x, 0.9_x) << "without a stick he shoots at the goal";
}

TEST_F(Shots, HitTheRightForceWhoeverComesNearIt) {
    EXPECT_EQ(getShootForce(0.5_x, 50), 50);
    // A small error is forgiven: 0.55 gives exactly the same force as 0.5. Well below it the force
    // drops, and at 1 it is about twice the 50 that was asked for.
    EXPECT_EQ(getShootForce(0.55_x, 50), 50);
    EXPECT_LT(getShootForce(0.3_x, 50), 50);
    EXPECT_NEAR(float(getShootForce(1, 50)), 100, 0.5);
    EXPECT_EQ(getShootForce(0, 10), 10) << "there is nothing below a weak one";
}

TEST_F(Shots, DrawByWeight) {
    int first = 0;
    const XNumber weights[] = {3, 0, 1};
    for (int i = 0; i < 1000; ++i) {
        const int index = GetIndex(weights);
        EXPECT_NE(index, 1);
        first += index == 0;
    }
    // The weights add up to 4, so index 0 should come in 3 of 4 draws, 750 of 1000. The spread of
    // such a count is about 14, so a margin of 60 hardly ever fails by chance.
    EXPECT_NEAR(first, 750, 60);
    EXPECT_EQ(GetIndex({}), -1);
}

TEST_F(Shots, GoInFromNearAndWideFromFar) {
    match.place(2000, 0, 20);                          // the goal is empty
    const XVector2 goal(line, 0);
    EXPECT_GT(inMouth({line - 12, 0}, goal), 190);
    XNumber nearestMiss = XNumber::MaxValue;
    // The aim is 3 m outside the post, so a nearest miss beyond post + 2 means that the misses
    // stray less than 1 m inwards.
    inMouth({line - 12, 0}, {line, post + 3}, 50, &nearestMiss);
    EXPECT_GT(nearestMiss, post + 2) << "what misses goes where it was aimed";
    EXPECT_LT(inMouth({line - 45, 0}, goal, 90), 100) << "too long and too hard";
}

TEST_F(Shots, KeepClearOfAGoalkeeperWhomTheyBeat) {
    match.place(2000, line, 0);
    const XVector2 from(line - 15, 0);
    // The goalkeeper stands at y = 0 and the shots are aimed straight at him, so the mean of the
    // absolute y is their mean distance from him.
    const auto meanDistance = [&] {
        XNumber sum;
        for (int i = 0; i < 300; ++i)
            sum += XIntMath::Abs(GetShootPoint(XGoalTypeEnum::ShootKick, shooter, from, {1, 0}, 50, 0).point.y);
        return sum / 300;
    };
    // With both values true he holds the ball, with both false he is beaten. Only this differs
    // between the two means, which must lie more than half a metre apart.
    keeper.catchsuccessValue = keeper.catchoffValue = true;
    const XNumber held = meanDistance();
    keeper.catchsuccessValue = keeper.catchoffValue = false;
    EXPECT_GT(meanDistance(), held + XNumber::half);
}

TEST_F(Shots, FlyIntoTheCornerAtWhichAUserPoints) {
    // The shooter counts as a user's man here: his team is manual, he is the one it controls, and
    // the match is running.
    match.TeamA->controllerType = ControllerType::Manual;
    match.TeamA->SetControllPlayer(&shooter);
    match.be(MatchStateEnum::eRunning);
    match.place(2000, line - 2, 0.5_x);
    keeper.catchsuccessValue = keeper.catchoffValue = true;    // he gets there all the same
    const XVector2 from(line - 15, -4);
    for (const XNumber corner : {post - 1, 1 - post}) {
        for (int i = 0; i < 100; ++i) {
            const XVector2 way = (XVector2(line, corner) - from).normalized();
            // The sign of the corner turns both corners to the positive side. The aim is 1 m
            // inside the post, so post - 1.4 leaves 0.4 m of scatter towards the middle.
            EXPECT_GT(GetShootPoint(XGoalTypeEnum::ShootKick, shooter, from, way, 50, 0).point.y * XIntMath::Sign(corner), post - 1.4_x);
        }
    }
}

TEST_F(Shots, GoToThePostAtWhichAUserPointsByNowThoughHisFootSwingsForTheOther) {
    match.TeamA->controllerType = ControllerType::Manual;
    match.TeamA->SetControllPlayer(&shooter);
    match.be(MatchStateEnum::eRunning);
    match.place(2000, line - 2, 0);
    keeper.catchsuccessValue = keeper.catchoffValue = true;
    match.ball->resetPos({line - 5, 0, 0});
    // The foot swings towards (5, -3), the negative side, while the stick below points at post - 1
    // on the positive side, 5 m ahead. A result above post - 2 shows that the stick decides.
    const ShootActionResult touch{.forward = {1, 0}, .dir = AngleToDrection(Math2D::Angle_Dir2Dir({1, 0}, {5, -3}))};
    for (int i = 0; i < 100; ++i)
        EXPECT_GT(GetShootResult(XGoalTypeEnum::ShootKick, shooter, XVector2(5, post - 1).normalized(), 50, touch).shootPoint.y, post - 2);
}

TEST_F(Shots, WithTheHeadGoWhereAUserPointsAlsoBesideAMarker) {
    match.TeamA->controllerType = ControllerType::Manual;
    match.TeamA->SetControllPlayer(&shooter);
    match.be(MatchStateEnum::eRunning);
    const XVector2 from(line - 6, 0);
    match.place(1001, from.x, from.y);
    match.place(2001, from.x - 1, from.y);
    match.man(2001).executionCom.currentGoalType = XGoalHeadTypeEnum::Top_Clearance;       // he jumps, too
    // The middle coordinate of a 3D place is the height, so the ball hangs 2 m up at the shooter's
    // spot, and from.y goes into z.
    match.ball->resetPos({from.x, 2, from.y});
    Area3DDataConfigItem header;
    header.speedLimitMax = 20;
    for (const int side : {1, -1}) {
        // The line is 6 m ahead, so this way crosses it 2 m beside the middle. Scatter of up to 13
        // degrees around it is allowed, hence hits are counted apart.
        const XVector2 ahead(1, 0), way = XVector2(6, 2 * side).normalized();
        ShootActionResult touch{.forward = ahead, .dir = AngleToDrection(Math2D::Angle_Dir2Dir(ahead, way))};
        touch.res.conf = &header;
        int hits = 0;
        for (int i = 0; i < 100; ++i) {
            const XVector2 place = GetShootResult(XGoalTypeEnum::ShootHead, shooter, way, 50, touch).shootPoint;
            EXPECT_LT(XVector2::Angle(place - from, way), 13);
            hits += XIntMath::Abs(place.y) < post;
        }
        EXPECT_GT(hits, 50) << "and more often into it than past the post";
    }
}

TEST(LongPasses, BowAsTheFootTurnsThemAndComeDownWhereTheyAreAimed) {
    SmallMatch match;
    Player& passer = match.man(1001);
    Area3DDataConfigItem touch;
    passer.LastArea3DRes.conf = &touch;
    // The touch and the animation that the passer plays get the same hash, so the two belong
    // together.
    passer.animation.hash = touch.animHash = 1;
    const struct { int radian_type, bowsTo; } feet[] = {{0, 0}, {1, 1}, {-1, -1}};     // what turns right starts to the left
    for (const auto& [radian_type, bowsTo] : feet) {
        // The passer holds a pointer to this touch, so the change reaches him without setting it
        // again.
        touch.radian_type = radian_type;
        PredictEquation flight;
        flight.calculate_through({}, GetPassThroughHighResult(passer, {20, 10, 0}, 0,
                                                              FootballConfig::Singleton().passThroughHighAccelerate, 1));
        const XNumber half = flight.GetPosition2D(flight.duration / 2).y, end = flight.GetPosition2D(flight.duration).y;
        // Half-way through the flight, anything within 0.03 of the straight line counts as no bow:
        // 0.05 gives 1, 0.02 gives 0. The check below wants the bow gone again by the landing.
        EXPECT_EQ(half > 0.03_x ? 1 : half < -0.03_x ? -1 : 0, bowsTo) << half.ToString();
        EXPECT_NEAR(float(end), 0, 0.1);
    }
}

}  // namespace
