#include "match/player/ball_questions.h"

#include <gtest/gtest.h>

#include "match/small_match.h"

TEST(BallQuestions, TellWhereTheBallIsAndWhatHeIsAbout) {
    SmallMatch match;
    Player& man = match.man(1001);
    match.place(1001, 10, 5);
    man.setForward(XVector3::right);
    match.ball->reset({14, 0, 2});
    EXPECT_EQ(getDistance_Ball2Forward(man), 3);
    EXPECT_EQ(getPoint_Cross_PlayerAndBall(man), XVector2(14, 2)) << "it is at rest";
    match.ball->curVelocity = {0, 3, 5};
    EXPECT_EQ(getPoint_Cross_PlayerAndBall(man), XVector2(14, 5));

    match.place(1002, 0);
    match.place(1003, 7, 5);
    EXPECT_EQ(GetMinDisPlayer2Point(std::vector{&match.man(1002), &match.man(1003)}, man.position2D()), 3);

    using enum XGoalHeadTypeEnum;
    const struct { XGoalHeadTypeEnum goal; bool aims, hurries; } goals[] = {
        {Top_PassThrough, true, true}, {Top_GetBall, false, true}, {Top_FreeMoves, false, false}};
    for (const auto& [goal, aims, hurries] : goals) {
        man.executionCom.currentGoalType = goal;
        EXPECT_EQ(IsAimTargetPlayer(man), aims);
        EXPECT_EQ(IsAimUrgencyPlayer(man), hurries);
    }
    using enum MatchTypeEnum;
    EXPECT_TRUE(IsPlayerController(TeamCamp::B, Online_1v1) && IsPlayerController(TeamCamp::A, Local_11v11));
    EXPECT_FALSE(IsPlayerController(TeamCamp::B, Local_11v11) || IsPlayerController(TeamCamp::A, AI_11v11));
}
