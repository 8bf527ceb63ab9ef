// Steals, tackles and interceptions: which movements are in question, and where the ball goes. What comes of them in play is in
// situations/winning_the_ball.json.
#include <gtest/gtest.h>

#include "match/decisions/steal_chance.h"
#include "match/goals/head_goal.h"
#include "match/goals/stealing.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/small_match.h"
#include "match/touches/tackles.h"

namespace {

TEST(Steal, GoesByHowTheBallRollsFromWhereHeRuns) {
    SmallMatch match;
    Player& man = match.man(1001);
    man.motionEntity.playerRealVelocity = {0, 0, 3};
    const auto classOf = [&](XNumber angle) {
        match.ball->curVelocity = XVector3(0, 0, 4).rotate(angle);
        return int(StealActionDataModule::getAngleValue(man));
    };
    const std::pair<int, int> cases[] = {{0, 16},   {10, 1},   {30, 2},    {85, 4},    {95, 5},    {170, 8},
                                         {-10, 16}, {-30, 15}, {-85, 13},  {-95, 12},  {-150, 10}, {-170, 9}};
    for (const auto& [angle, expected] : cases) EXPECT_EQ(classOf(angle), expected) << angle;
    match.ball->curVelocity = {};
    EXPECT_EQ(int(StealActionDataModule::getAngleValue(man)), 1) << "it lies still";
    man.motionEntity.playerRealVelocity = {};
    man.setForward(XVector3::back);
    EXPECT_EQ(classOf(170), 16) << "who stands goes by his facing";
}

TEST(Steal, IsAlwaysDaredWhenNobodyHasTheBall) {
    SmallMatch match;
    Player& man = match.man(1001);
    man.lastCheckCouldStealResult = false;
    couldSteal(man);
    EXPECT_TRUE(man.lastCheckCouldStealResult);
    EXPECT_EQ(man.timecouldSteal, match.realTimePassed);
}

TEST(LooseBall, GoesToTheNearestManWhomNobodyCovers) {
    SmallMatch match;
    const Player& winner = match.man(1001);
    match.ball->resetPos({});
    const auto stand = [&](int id, XNumber angle, XNumber away) {
        const XVector2 place = XVector2(0, away).rotate(angle);
        match.place(id, place.x, place.y);
    };
    const auto receiver = [&] { return SecureStealOrInterceptKickDir(winner, XVector2::up); };
    for (const int id : {1000, 2000, 2001, 2002, 2003}) stand(id, 180, 30);
    match.place(1001, 0, -1);
    stand(1002, 5, 8);
    stand(1003, -20, 9);
    EXPECT_EQ(receiver(), match.man(1002).position2D());
    stand(2001, 12, 5);
    EXPECT_EQ(receiver(), match.man(1003).position2D()) << "an opponent stands near the way to the other one";
    stand(1003, -32, 9);
    EXPECT_FALSE(receiver()) << "it does not go so far aside";
}

TEST(LooseBall, HopsUnlessItIsHardlyTouchedOrHitHard) {
    const auto lift = [](XNumber speed, XVector3 ball) { return hopping(XVector3::forward, speed, ball).y; };
    EXPECT_EQ(lift(0.9_x, {}), 0);
    EXPECT_EQ(lift(1, {}), 1.2_x);
    EXPECT_EQ(lift(10, {0, 0, -20}), 2.4_x);
    EXPECT_EQ(lift(10.1_x, {0, 0, -20}), 0);
}

TEST(Interception, GoesByWhereTheBallPasses) {
    SmallMatch match;
    Player& man = match.man(1001);
    match.place(1001, 0);
    man.setForward(XVector3::forward);
    const struct { XVector3 ball, velocity; int side; } cases[] = {
        {{3, 0, 3}, {-5, 0, 0}, 5},                    // across his view
        {{-1, 0, 6}, {1, 0, -3}, 1},
        {{1, 0, 6}, {-1, 0, -3}, 4},
        {{4, 0, -3}, {0, 0, -5}, -1},                  // it is past him
    };
    for (const auto& [ball, velocity, side] : cases) {
        match.ball->resetPos(ball);
        match.ball->curVelocity = velocity;
        EXPECT_EQ(InterceptActionDataModule::GetFaceToBall(man), side) << ball.ToString();
    }
}

/// Two run side by side, one with the ball.
struct StepBlock : RealMatches {
    PlayedMatch played{readSetUp("derby")};
    Player &man = *played.match.GetPlayer(1003), &carrier = *played.match.GetPlayer(2009);

    StepBlock() {
        played.openPlay();
        played.match.TeamB->SetControllPlayer(&carrier);
        played.match.TeamA->isAttackOperateMode = false;
    }
    XGoalTypeEnum chosen(XVector2 place, XNumber speed) {
        for (Player* const runner : {&man, &carrier}) {
            runner->TransportTo(runner == &man ? place : XVector2());
            runner->setForward(XVector3::left);
            Motion& motion = runner->motionEntity;
            motion.CurVelocity = motion.playerRealVelocity = XVector3::left * speed;
            motion.recordVelocity = motion.realVelocity = XVector2::left * speed;
        }
        played.match.ball->resetPos({-1.2_x, 0.11_x, 0});
        played.match.realTimePassed += 1;              // he has had time since the last step
        TopGoal& wanted = *man.pXGoalManager->GetHeadGoal(XGoalHeadTypeEnum::Top_StepBlock);
        wanted.Enter();
        wanted.Update();
        return wanted.goal->getExpectActionGoal()->pType;
    }
};

TEST_F(StepBlock, NeedsAManWhoRunsAtHisSide) {
    EXPECT_EQ(chosen({0, 1}, 4.5_x), XGoalTypeEnum::StepBlock2);
    EXPECT_EQ(chosen({0, -1}, 4.5_x), XGoalTypeEnum::StepBlock2);
    EXPECT_NE(chosen({0, 2.5_x}, 4.5_x), XGoalTypeEnum::StepBlock2) << "too far aside";
    EXPECT_NE(chosen({1.5_x, 0.3_x}, 4.5_x), XGoalTypeEnum::StepBlock2) << "he is behind him";
    EXPECT_NE(chosen({0, 1}, 2), XGoalTypeEnum::StepBlock2) << "a man who hardly moves is no runner";
}

}  // namespace
