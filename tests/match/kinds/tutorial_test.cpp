// What is different in a lesson: walls on the pitch, and who gets a pass.
#include <gtest/gtest.h>

#include "config/settings/passing.h"
#include "config/settings/team_ai.h"
#include "match/ball/ball_predictor.h"
#include "match/decisions/pass_choice.h"
#include "match/kinds/tutorial/obstacles.h"
#include "match/small_match.h"

namespace {

/// Two metres wide, across the way along the pitch.
GoalWall wallAt(XNumber x) {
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
        if (c.flies != XVector3()) ball.Kick(nullptr, c.flies);
        ball.curVelocity = c.flies;
        const int kicks = ball.kickedCount;
        ASSERT_EQ(bounceBall(wallAt(0), match), c.isTurned) << c.why;
        if (!c.isTurned) continue;
        EXPECT_EQ(ball.LastKickType(), BallKickType::ObstacleWall);
        EXPECT_EQ(ball.kickedCount, kicks + 1);
        const XVector3 now = ball.GetPredictVelocity(0);
        EXPECT_NEAR(float(now.x), float(-c.flies.x) / 2, 0.3) << "mirrored, and half as fast";
        EXPECT_NEAR(float(now.z), 2.5, 0.3);
    }
}

TEST(LessonWalls, MenSlideAlongThem) {
    struct Case { XVector2 from, to, ends; bool isHeld; };
    for (const Case& c : {Case{{-0.7_x, 0}, {-0.4_x, 0.2_x}, {-0.7_x, 0.2_x}, true}, Case{{-0.7_x, 1.2_x}, {-0.4_x, 1.2_x}, {-0.4_x, 1.2_x}, false},
                          Case{{-0.9_x, 0}, {-0.6_x, 0}, {-0.6_x, 0}, false}}) {
        SmallMatch match;
        Player& man = match.man(1001);
        for (Player* other : match.playerList) other->setPosition({30, 0, 0});
        man.setPosition(c.to.x0z());
        man.motionEntity.playerLastPosition = c.from.x0z();
        holdMen(wallAt(0), match);
        EXPECT_LT(XVector2::Distance(man.position2D(), c.ends), 0.01_x) << man.position2D();
        const XNumber soon = match.realTimePassed + SyncSetting::interval;
        EXPECT_EQ(man.obstacleWallBlockData.IsBlocked(soon), c.isHeld);
        EXPECT_EQ(man.obstacleWallBlockData.blockDir, c.isHeld ? XVector2::right : XVector2()) << "from him to the wall";
    }
}

struct Lesson final : SmallMatch {
    Lesson() { kind = lessonKind; }
};

/// The pupil aims 20 m along the pitch. Nobody asks how well his team-mates are placed.
TEST(LessonPasses, GoToWhomThePupilAimsAt) {
    PassBallConfig& config = PassBallConfig::Singleton();
    XNumber& least = AIParameterConfig::Singleton().passDisMinNewbie;
    const Restored kept(config.commonChooseTarget);
    const Restored led(config.newbiePassTargetTendencies);
    const Restored reach(least);
    config.commonChooseTarget = {.limitAngle = 60, .hipHeight = 0.5_x, .limitDis = 3, .weighting = {0, 90, 1, 2}};
    config.newbiePassTargetTendencies = {{.controllerId = 1001, .tendencyId = 1003, .tendencyRate = 0.5_x}};
    least = 15;
    struct Case { const char* why; int from; XVector2 first, second; XNumber hips; int gets; };
    for (const Case& c : {Case{"the nearer one to where he aims", 1000, {19, 4}, {19, -5}, 0.9_x, 1002},
                          Case{"the lesson leads him to the other one", 1001, {19, 4}, {19, -5}, 0.9_x, 1003},
                          Case{"one lies on the ground", 1000, {19, 4}, {19, -5}, 0.3_x, 1003},
                          Case{"one is too near, one out of his way", 1000, {2, 0}, {0, 20}, 0.9_x, 0}}) {
        Lesson match;
        Player& pupil = match.man(c.from);
        for (Player* man : match.playerList) man->pose.hip.y = 0.9_x;
        const auto put = [&](int id, XVector2 place) {
            match.place(id, place.x, place.y);
            match.man(id).positionAfter400ms = place.x0z();
        };
        put(1000, {-30, 0});
        put(1001, {-30, 0});
        put(c.from, {});
        put(1002, c.first);
        put(1003, c.second);
        match.man(1002).pose.hip.y = c.hips;
        pupil.pInputInfo.chargingInputWorld = {1, 0, 0};
        const PassParam pass = getAutoSelectPassTargetParam(pupil, 0.5_x, 20, false);
        EXPECT_EQ(pass.targetPlayer ? pass.targetPlayer->ID : 0, c.gets) << c.why;
        EXPECT_EQ(pass.targetPos, (XVector3{c.gets ? 10 : 15, 0, 0})) << c.why;
    }
}

}  // namespace
