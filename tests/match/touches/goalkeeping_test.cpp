// What situations cannot show of a goalkeeper: how he looks up his throws, and his penalties.
#include "match/ball/football.h"
#include "match/kinds/set_up.h"
#include "match/pitch/goal_door.h"
#include "match/real_match.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/goalkeeping.h"

namespace {

using Goalkeepers = RealMatches;

TEST_F(Goalkeepers, KnowTheGoalInSevenParts) {
    const PlayedMatch played(readSetUp("derby"));
    const MatchTeam& team = *played.match.TeamB;       // on the right, so that the shooter's left is at +z
    const GoalDoor& goal = *team.OwnDoor;
    const XNumber line = goal.getCenter().x;
    const struct { XNumber z, y; int area; } points[] = {{3.5_x, 2.3_x, 1},  {3.5_x, 1, 2},       {3.5_x, 0.2_x, 3},
                                                         {-3.5_x, 1.7_x, 4}, {-3.5_x, 1.69_x, 5}, {-3.5_x, 0, 6},
                                                         {0, 2, 7}};
    for (const auto& [z, y, area] : points)
        EXPECT_EQ(GKSavePenaltyModule::GetPenaltyDoorArea(team, {line, y, z}), area) << z << " " << y;
    for (int area = 1; area <= 7; ++area) {
        const XVector2 middle = GKSavePenaltyModule::GetPenaltyDoorRateByArea(goal, area);
        EXPECT_EQ(GKSavePenaltyModule::GetPenaltyDoorAreaRatio(goal, middle), area);
    }
}

TEST_F(Goalkeepers, ThrowAsFarAsTheTableSays) {
    const GKDataModule& throws = GKDataModule::Instance();
    const auto between = throws.GetGKHandThrowSpeedData(2, 16.5_x, false);
    EXPECT_LT(throws.GetGKHandThrowSpeedData(2, 16, false).v_x, between.v_x);
    EXPECT_LT(between.v_x, throws.GetGKHandThrowSpeedData(2, 17, false).v_x);
    EXPECT_EQ(throws.GetGKHandThrowSpeedData(9, 40, false).v_x, throws.GetGKHandThrowSpeedData(2.5_x, 90, false).v_x)
        << "neither higher nor farther than the last row";
    const auto twice = throws.GetGKHandThrowSpeedData(2, 20, true);
    EXPECT_LT(twice.v_x, throws.GetGKHandThrowSpeedData(2, 20, false).v_x) << "it bounces once on its way";
    EXPECT_EQ(throws.GetGKHandThrowSpeedData(2, 50, true).distance, 35) << "and not at the end of a long one";
}

TEST_F(Goalkeepers, SaveAPenaltyOnTheSideForWhichTheyHaveDecided) {
    for (const bool isRight : {true, false}) {
        PlayedMatch played(readSetUp("derby"));
        GameMatch& match = played.match;
        played.openPlay();
        match.changeState(MatchStateEnum::PenaltyKick, TeamCamp::A);
        for (int i = 0; i < 300 && match.GameStateType() != MatchStateEnum::PenaltyKick; ++i) played.step();
        ASSERT_EQ(match.GameStateType(), MatchStateEnum::PenaltyKick);
        for (int i = 0; i < 20; ++i) played.step();
        Player& keeper = *match.TeamB->GetGoalkeeper();
        keeper.executionCom.penaltyInputPoint = {isRight ? 0.1_x : 0.9_x, 0.1_x};
        for (int i = 0; i < 2; ++i) played.step();
        const Player* const taker = match.getAssignedKickPlayer();
        played.kick({14, 2, 2.5_x}, match.ball->position);
        match.ball->setLastKickPlayer(match.GetPlayer(taker->ID));
        match.ball->setLastKickType(BallKickType::PenaltyKick);
        for (int i = 0; i < 60; ++i) played.step();
        EXPECT_EQ(match.TeamB->statiticsData->bePenaltySavedCount, isRight) << whereabouts(match);
        EXPECT_EQ(match.TeamA->score, !isRight);
    }
}

}  // namespace
