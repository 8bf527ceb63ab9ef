#include "match/player/ball_questions.h"

#include <gtest/gtest.h>

#include "match/kinds/set_up.h"
#include "match/real_match.h"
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

/// His foot takes a pass along before it plays it on.
TEST_F(RealMatches, WhoPlaysAPassOnAtOnceKnowsWhoseItWas) {
    PlayedMatch played(readSetUp("derby"));
    played.openPlay();
    GameMatch& match = played.match;
    const RunningMatch running(match);
    Player &man = *match.GetPlayer(1009), &passer = *match.GetPlayer(1007), &opponent = *match.GetPlayer(2005);
    match.ball->Kick(&passer, {9, 0, 0});
    match.ball->setLastKickType(BallKickType::Pass);
    for (int frame = 0; frame < 2; ++frame) {
        match.realTimePassed += SyncSetting::interval;  // or somebody has just played it
        man.motionEntity.isHoldingBallThisTime = true;
        man.motionEntity.isNeedAddCount = frame == 0;
        man.onPredictUpdate2();
        ASSERT_EQ(match.ball->pLastKickPlayer(), &man);
        const BallTaken before = playedBefore(man);
        EXPECT_EQ(before.kicker, &passer);
        EXPECT_EQ(before.kickType, BallKickType::Pass);
        EXPECT_GT(before.velocity.x, 8);
    }
    match.ball->Kick(&opponent, {9, 0, 0});
    EXPECT_EQ(playedBefore(man).kicker, &opponent);
}
