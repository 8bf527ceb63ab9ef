// Walls that stand on the pitch in a lesson.
#include <gtest/gtest.h>

#include "game/tutorial/obstacles.h"
#include "match/ball/ball_predictor.h"
#include "small_match.h"

namespace {

/// Two metres wide, across the way along the pitch.
GoalWall wallAt(XNumber x) {
    // The corners go round a rectangle in the plane of constant x, from z = -1 to 1 and 2 high.
    GoalWall wall{{x, 0, 1}, {x, 2, 1}, {x, 2, -1}, {x, 0, -1}};
    wall.onInit();
    return wall;
}

TEST(LessonWalls, TurnTheBallBeforeItIsThrough) {
    struct Case { XVector3 from, flies; bool isTurned; const char* why; };
    for (const Case& c : {Case{{-0.5_x, 0.5_x, 0}, {20, 0, 5}, true, "from the front"}, Case{{0.5_x, 0.5_x, 0}, {-20, 0, 5}, true, "from behind"},
                          Case{{-0.5_x, 0.5_x, 1.5_x}, {20, 0, 0}, false, "beside it"}, Case{{-3, 0.5_x, 0}, {20, 0, 0}, false, "too far away yet"},
                          Case{{-0.5_x, 0.5_x, 0}, {}, false, "at rest"}}) {
        SmallMatch match;
        Football& ball = *match.ball;
        ball.resetPos(c.from);
        // The ball at rest is not kicked at all. For the others the velocity is then set by hand,
        // so that the wall meets exactly the one in the table.
        if (c.flies != XVector3()) ball.Kick(nullptr, c.flies);
        ball.curVelocity = c.flies;
        // Counted after the throw, so the one kick more below is the wall's own.
        const int kicks = ball.kickedCount;
        ASSERT_EQ(bounceBall(wallAt(0), match), c.isTurned) << c.why;
        if (!c.isTurned) continue;
        EXPECT_EQ(ball.LastKickType(), BallKickType::ObstacleWall);
        EXPECT_EQ(ball.kickedCount, kicks + 1);
        const XVector3 now = ball.GetPredictVelocity(0);
        // A ball with x = 20 comes back with -10, while z keeps its sign and drops from 5 to 2.5.
        EXPECT_NEAR(float(now.x), float(-c.flies.x) / 2, 0.3) << "mirrored, and half as fast";
        EXPECT_NEAR(float(now.z), 2.5, 0.3);
    }
}

TEST(LessonWalls, MenSlideAlongThem) {
    struct Case { XVector2 from, to, ends; bool isHeld; };
    // The first man loses his way in x but keeps the 0.2 in z. The second passes beyond the wall's
    // end at z = 1, and the third stops 0.6 short of it, which is still far enough.
    for (const Case& c : {Case{{-0.7_x, 0}, {-0.4_x, 0.2_x}, {-0.7_x, 0.2_x}, true}, Case{{-0.7_x, 1.2_x}, {-0.4_x, 1.2_x}, {-0.4_x, 1.2_x}, false},
                          Case{{-0.9_x, 0}, {-0.6_x, 0}, {-0.6_x, 0}, false}}) {
        SmallMatch match;
        Player& man = match.man(1001);
        for (Player* other : match.playerList) other->setPosition({30, 0, 0});
        man.setPosition(c.to.x0z());
        // The wall judges the step between two positions, so the earlier one must be set as well.
        man.motionEntity.playerLastPosition = c.from.x0z();
        holdMen(wallAt(0), match);
        EXPECT_LT(XVector2::Distance(man.position2D(), c.ends), 0.01_x) << man.position2D();
        // The block has to last into the next frame, hence the question for one interval later.
        const XNumber soon = match.realTimePassed + SyncSetting::interval;
        EXPECT_EQ(man.obstacleWallBlockData.IsBlocked(soon), c.isHeld);
        EXPECT_EQ(man.obstacleWallBlockData.blockDir, c.isHeld ? XVector2::right : XVector2()) << "from him to the wall";
    }
}

}  // namespace
