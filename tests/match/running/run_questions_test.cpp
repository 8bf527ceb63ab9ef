#include "match/running/run_questions.h"

#include <gtest/gtest.h>

TEST(RunQuestions, TellRunsApart) {
    FreeMoveTypeMoudle::Instance().OnGameStart();
    using A = AnimationHashs;
    const struct { int anim; bool ahead, back; } runs[] = {
        {A::hash_RunandWalk, true, false}, {A::hash_runWithoutBall, true, false}, {A::hash_BackMove, false, true}, {0, false, false}};
    for (const auto& [anim, ahead, back] : runs) {
        EXPECT_EQ(IsConfigForwardAction(anim), ahead);
        EXPECT_EQ(IsConfigBackMoveAction(anim), back);
        EXPECT_FALSE(IsHoverMoveNor(anim) || IsCorssMoveNor(anim) || IsCrossBackNor(anim));
        EXPECT_EQ(GetAngleF2T(anim), back ? 180 : 0);
    }
    EXPECT_TRUE(IsNotSpecialMoveType(MoveType::SpeedUp) && !IsNotSpecialMoveType(MoveType::RunInTime));

    const FreeMoveLoopActionCutinPointConfigItem::StepRange rows[] = {{0, 1}, {1, 2}, {2, 3}, {3, 4}};
    EXPECT_EQ(GetStepRange(rows, true, true).rangeDown, 3);
    EXPECT_EQ(GetStepRange(rows, true, false).rangeDown, 1);
    EXPECT_EQ(GetStepRange(rows, false, true).rangeDown, 2);

    EXPECT_EQ(GetInputForceValue(30, 1), 0);           // a stroke that its way needs
    EXPECT_EQ(GetInputForceValue(10, 1), 0.2_x);
    EXPECT_EQ(GetInputForceValue(30, 0.1_x), -0.1_x);
    EXPECT_EQ(GetNearPoint({0, 0}, {2, 0}, {0, 2}), XVector2(2, 0));

    EXPECT_EQ(GetNormalizedTime(1.5_x, 1, WrapMode::PingPong), 0.5_x);
    EXPECT_EQ(GetNormalizedTime(1.5_x, 1, WrapMode::Loop), 0.5_x);
    EXPECT_EQ(GetNormalizedTime(1.5_x, 1, WrapMode::Once), 1);
    StopBallSpeedDataConfigItem row;
    row.section = {6, 7};                              // from 75 to 105 degrees
    EXPECT_LT(XVector3::Distance(GetKickDir(row, XVector3::forward, 2), XVector3::right), 0.01_x);
    row.section = {StopBallActionDataModule::noInputOutDir};
    EXPECT_EQ(GetKickDir(row, XVector3::forward, 2), XVector3());
}
