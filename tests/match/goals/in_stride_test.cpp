#include "match/goals/in_stride.h"

#include <gtest/gtest.h>

#include "match/small_match.h"

/// 1002 is a user's man, and runs along x at 6 m/s. An opponent has touched the ball since he last did.
TEST(InStride, RunningFeetTakeALooseBallAlong) {
    struct Tangle {
        const char* why;
        bool takes;
        XVector3 place{0.2_x, 0.1_x, 0.1_x}, velocity;
        BallKickType touch = BallKickType::Capsule;
        XNumber since;                                 ///< seconds
        XVector3 stick = XVector3::right;
        bool isTheirs = false, isUsers = true;
    };
    const Tangle tangles[] = {
        {.why = "a leg has stopped it dead under him", .takes = true},
        {.why = "it is beside him", .takes = false, .place = {0.2_x, 0.1_x, 0.7_x}},
        {.why = "his foot will be there in the next frame", .takes = false, .place = {0.6_x, 0.1_x, 0}},
        {.why = "it flies past his chest", .takes = false, .place = {0.2_x, 1.2_x, 0}},
        {.why = "nobody takes a hard ball in passing", .takes = false, .velocity = {-15, 0, 0}},
        {.why = "he has not taken in yet that it was stolen", .takes = false, .touch = BallKickType::Steal, .since = 0.05_x},
        {.why = "now he has", .takes = true, .touch = BallKickType::Steal, .since = 0.15_x},
        {.why = "an opponent has it", .takes = false, .isTheirs = true},
        {.why = "and turns with the stick", .takes = true, .stick = {0, 0, -1}},
        {.why = "computers among themselves play as they did", .takes = false, .isUsers = false},
    };
    for (const Tangle& now : tangles) {
        SmallMatch match;
        match.TeamA->controllerType = now.isUsers ? ControllerType::Manual : ControllerType::AI;
        match.TeamB->controllerType = ControllerType::AI;
        match.TeamA->SetControllPlayer(1002);
        match.be(MatchStateEnum::eRunning);
        Player &man = match.man(1002), &opponent = match.man(2002);
        man.pose.hip.y = 0.9_x;
        man.setForward(XVector3::right);
        man.motionEntity.recordVelocity = {6, 0};
        man.pInputInfo.setInputWorldDirection(now.stick);
        Football& ball = *match.ball;
        ball.Kick(&opponent, now.place, now.velocity, 0, {});
        ball.SetKickType(now.touch);
        ball.position = now.place;
        ball.lastBeKickedTime = match.realTimePassed - now.since;
        match.authorityController = now.isTheirs ? &opponent : nullptr;
        takeInStride(man);
        ASSERT_EQ(ball.pLastKickPlayer() == &man, now.takes) << now.why;
        if (!now.takes) continue;
        EXPECT_GT(ball.curVelocity.x, 3) << now.why;
        EXPECT_EQ(ball.curVelocity.z < -2, now.stick.z < 0) << now.why;
    }
}
