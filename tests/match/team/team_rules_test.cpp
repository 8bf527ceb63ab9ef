// Rules over points and lines, and calculators with a memory.
#include <gtest/gtest.h>

#include "config/settings/ball.h"
#include "config/settings/defending.h"
#include "config/settings/match.h"
#include "config/settings/team_ai.h"
#include "match/ball/ball_predictor.h"
#include "match/rules/defence_areas.h"
#include "match/rules/lagging_ball.h"
#include "match/team/crosses.h"
#include "match/team/marking.h"
#include "match/team/passive_play.h"
#include "match/small_match.h"

namespace {

TEST(LaggingBall, GoesStraightWhenNearAndAtFullSpeedWhenFar) {
    const BallAftering limits{.vxMax{{{0, 100, 12, 12}}}, .vyMax = 6, .disMax = 10, .disMin = 5};
    const auto goes = [&](XVector2 ball, XVector2 speed) {
        return XVector2::Distance(chaseBall({}, ball, limits, 0) / SyncSetting::interval, speed) < 0.02_x;
    };
    EXPECT_TRUE(goes({0.3_x, 0.2_x}, {})) << "it is there";
    EXPECT_TRUE(goes({3, -4}, {4.5_x, -6}));
    EXPECT_TRUE(goes({30, 40}, {12, 6}));
    EXPECT_TRUE(goes({-30, 1}, {-12, 0.4_x})) << "the other way is short";
}

TEST(DefenceAreas, ReachOutAsTheSideAndTheManStand) {
    using enum FormationSide;
    const auto isArea = [](const std::optional<RectangleSimple>& area, XNumber x1, XNumber x2, XNumber y1, XNumber y2) {
        return area && area->xmin == x1 && area->xmax == x2 && area->ymin == y1 && area->ymax == y2;
    };
    const GuardedPlace central{{-20, 0}, TeamPosition::Left, MiddlePosition, {}, -30};
    EXPECT_TRUE(isArea(central.active().area, -22, -14, -4, 4));
    const XNumber unit = 4.44_x;
    const XVector2 ball(-20, 9);                       // 10 m before the goal at -30: the area reaches back farthest
    EXPECT_TRUE(isArea(central.triggering(ball, -30).area, -20 - 3 * unit, -20 + unit, -4 * unit, 4 * unit));
    EXPECT_TRUE(isArea(central.dispense(ball, -30).area, -20 - 3 * (unit * 1.5_x), -20 + unit * 1.5_x,
                       -4 * (unit * 1.5_x), 4 * (unit * 1.5_x)));

    const GuardedPlace winger{{20, 10}, TeamPosition::Right, RightPosition, RightPosition, 30};
    EXPECT_TRUE(isArea(winger.active().area, 14, 22, 4, 12));      // its touch line is at +y
    EXPECT_TRUE(isArea(winger.active().areaPlus, 14, 20, 4, 12));  // up to 10 m before the line
    EXPECT_TRUE(winger.active().CheckInExtend({13, 3}, 1));
    EXPECT_FALSE(winger.active().CheckIn({13, 3}));
    EXPECT_FALSE((GuardedPlace{{}, TeamPosition::Left, AllPosition, {}, 0}.active().HasValue()));
}

/// Side A attacks a back line at x = 30 whose men stand at z = -10, 0 and 20. The touch lines are at -26.1 and 26.1.
TEST(Crosses, AttackersWaitInTheGapsOfTheBackLine) {
    SupplyCross& settings = AIParameterConfig::Singleton().supplyCross;
    const Restored after(settings);
    settings = {};
    settings.disVacancyPlayer = {1, 3};
    settings.disRegionMin = 5;
    settings.disCrossAway = 2;
    settings.disNear = 12;
    SmallMatch match;
    match.be(MatchStateEnum::eRunning);
    match.ball->mBasePositionWithoutDelayTime = {20, 5};
    match.TeamB->bearPressureLine = 30;
    match.place(2000, 45);
    match.place(2001, 30, -10);
    match.place(2002, 30, 0);
    match.place(2003, 30, 20);
    RuntimeCross& crosses = *match.TeamA->runtimeCross;
    const auto waitingPlaces = [&] {
        crosses.LogicUpdate();
        std::vector<XNumber> places;
        for (const auto& region : crosses.mListCrossRegion) places.push_back(region.center.y);
        return places;
    };
    // Level with the ball first, then beside the men who are nearer to it.
    EXPECT_EQ(waitingPlaces(), (std::vector<XNumber>{5, -2, -12, 22}));
    EXPECT_EQ(crosses.mListCrossRegion[0].center.x, 30);

    crosses.mListCrossRegion[1].BindPlayer(&match.man(1001));
    crosses.mListCrossRegion[0].BindPlayer(&match.man(1002));
    match.man(1001).executionCom.currentGoalType = XGoalHeadTypeEnum::Top_SupplyCross;
    match.place(2002, 32, 1);                          // a little off the line: he still belongs to it
    settings.disSortToEnd = 12;                        // nobody else beside somebody who waits
    EXPECT_EQ(waitingPlaces(), (std::vector<XNumber>{5, -1, 22, -12}));
    EXPECT_EQ(crosses.GetRegionIndex(crosses.GetBindRegion(&match.man(1001))), 2);
    EXPECT_FALSE(crosses.GetBindRegion(&match.man(1002))) << "he does something else by now";

    match.place(2002, 34, 1);
    EXPECT_EQ(waitingPlaces().size(), 3u);
    EXPECT_FALSE(crosses.GetBindRegion(&match.man(1001))) << "his gap has other edges";
}

TEST(CornerKick, AMarkerKeepsHisManUnlessAnotherStandsFarBetter) {
    using Region = GroundDataConfig::RegionData;
    SmallMatch match(8);
    Region box("PenaltyArea"), around("PenaltyAreaBig");
    box.rectList = {{{30, 15}, {45, -15}}};
    around.rectList = {{{20, 20}, {45, -20}}};
    match.TeamB->regionList = {box, around};
    match.setAttackers(TeamCamp::A);
    match.be(MatchStateEnum::eCornerKick);
    match.place(1001, 35, 0);
    match.place(1002, 40, 0);
    match.place(2002, 42, 1);
    match.place(2003, 37, 0);
    RuntimeDefenceCornerKickData& corner = *match.TeamB->defenceCornerKickData;
    const auto markers = [&] {
        corner.LogicUpdate();
        std::vector<int> found;
        for (const int attacker : {1001, 1002}) {
            const Player* marker = corner.defencerOf(&match.man(attacker));
            found.push_back(marker ? marker->ID : 0);
        }
        return found;
    };
    EXPECT_EQ(markers(), (std::vector{2003, 2002}));
    match.place(2003, 41.5_x, 0);                      // nearer to 1002 than his marker, but not by much
    EXPECT_EQ(markers(), (std::vector{2003, 2002}));
    match.place(1001, 25, 0);                          // he left the area and is still watched
    EXPECT_EQ(markers(), (std::vector{2003, 2002}));
    match.be(MatchStateEnum::eRunning);
    EXPECT_EQ(markers(), (std::vector{0, 0}));
}

TEST(AttackHeat, FollowsTheBallToTheGoalAndBack) {
    SmallMatch match;
    MatchTeam& team = *match.TeamA;
    const XNumber goal = match.TeamB->OwnDoor->getCenter().x;
    const auto heatAfter = [&](XNumber toGoal, int frames) {
        match.ball->position.x = goal - toGoal;
        for (int i = 0; i < frames; ++i) team.UpdateAttackHeat();
        return team.attheat;
    };
    match.IsAttackStateChange = true;
    EXPECT_EQ(heatAfter(80, 1), 0);
    EXPECT_LT(XIntMath::Abs(heatAfter(47.5_x, 1) - 50), 0.2_x);
    EXPECT_EQ(heatAfter(25, 1), 100);
    match.IsAttackStateChange = false;
    EXPECT_LT(heatAfter(70, 10), 85);
    EXPECT_GE(heatAfter(70, 10), 60) << "by 2 a frame at most";
    EXPECT_EQ(heatAfter(70, 60), 0);
    match.authorityController = &match.man(1001);      // he runs at the last line with the ball before him
    match.ball->mBasePositionPre = {team.GetOffsideCursor() - 10, 0};
    match.place(1001, match.ball->position.x - 1);
    EXPECT_EQ(heatAfter(70, 1), 100);
}

TEST(Attention, GrowsWhereThePlayGoes) {
    SmallMatch match;
    MatchTeam& team = *match.TeamA;
    team.betterSuitGetBallPlayer = match.authorityController = &match.man(1001);
    match.ball->position = {1, 0, 0};
    match.place(1002, 10);                             // ahead of him
    match.place(1003, -10);                            // behind him
    const auto attentionAfter = [&](int frames) {
        for (int i = 0; i < frames; ++i) team.UpdateAttention();
        std::vector<XNumber> found;
        for (int id : {1001, 1002, 1003}) found.push_back(match.man(id).motionEntity.attentionPosition);
        return found;
    };
    EXPECT_EQ(attentionAfter(1), (std::vector<XNumber>{100, 3, 0}));
    EXPECT_EQ(attentionAfter(2), (std::vector<XNumber>{100, 13, 0}));
    match.place(1002, -10);
    EXPECT_EQ(attentionAfter(3), (std::vector<XNumber>{100, 16, 0})) << "it grows on a little, then falls";
}

TEST(PreparedGoal, NamesWhoScoresAndWhoHelped) {
    SmallMatch match;
    match.be(MatchStateEnum::eRunning);
    match.IsMatchStateChange = false;
    Football& ball = *match.ball;
    MatchTeam& team = *match.TeamA;
    const auto shoot = [&](Player& kicker, XVector3 velocity) {
        ball.setLastKickPlayer(&kicker);
        ball.mBallPredictor->Reset({40, 0.11_x, 0});
        ball.position = {40, 0.11_x, 0};
        ball.mBallPredictor->kick(velocity);
        ball.lastBeKickedTime = ball.lastKickParam.beKickedTime = ball.predictStartTime = match.realTimePassed;
        match.realTimePassed += SyncSetting::interval;
        team.updatePrepareGoalMan();
    };
    shoot(match.man(1001), {-5, 0, 0});
    EXPECT_FALSE(team.prepareGoalMan);
    shoot(match.man(1002), {25, 1, 0});
    EXPECT_EQ(team.prepareGoalMan, &match.man(1002));
    EXPECT_EQ(team.assistGoalMan, &match.man(1001));
    shoot(match.man(2002), {25, 1, 0});                // off a defender
    EXPECT_EQ(team.prepareGoalMan, &match.man(1002)) << "it stays his goal";
    shoot(match.man(2002), {25, 15, 0});               // over the bar
    EXPECT_FALSE(team.prepareGoalMan);
    ball.teamAlastKicker = &match.man(1002);
    shoot(match.man(2002), {25, 1, 0});
    EXPECT_EQ(team.prepareGoalMan, &match.man(2002)) << "an own goal";
    EXPECT_EQ(team.celebratePlayer, &match.man(1002));
}

TEST(PassivePlay, BoilsOverAfterManyPassesInTheOwnHalf) {
    PassivePassConfig& settings = MatchCommonConfig::Singleton().passivePassConfig;
    const Restored after(settings);
    settings.timeAndDeal = {{.times = 2, .dealType = 3}};
    settings.hotValueUp = 1.35_x;
    settings.coefficientAndStayTime = {};
    settings.passiveGameSeriousCoefficientScale = {{20, 5}};
    settings.timeAndHotValueStarts = {{.times = 1, .hotValueStart = 3, .hotValueMax = 100}};
    SmallMatch match;
    match.be(MatchStateEnum::eRunning);
    MatchTeam& team = *match.TeamA;
    PassiveGameChecker checker(team);
    const Player &passer = match.man(1001), &receiver = match.man(1002);
    match.place(1001, -20);
    match.ball->position.x = -20;
    for (int pass = 0; pass < 13; ++pass) checker.PassKickCheck(passer, &receiver, {-15, 0});
    EXPECT_GT(checker.hotValue, 90);
    checker.PassKickCheck(passer, &match.man(2001), {-15, 0});         // lost: it cools down
    EXPECT_LT(checker.hotValue, 80);
    checker.PassKickCheck(passer, &receiver, {-31, 0});                // back by more than 10 m, and near the goal
    EXPECT_EQ(checker.teamNegetivePassTimes, 1);
    EXPECT_EQ(checker.hotValue, 3) << "less is needed for the next one";
    EXPECT_EQ(match.GameStateType(), MatchStateEnum::eRunning) << "nothing follows the first time";
    checker.hotValue = 99;
    checker.PassKickCheck(passer, &receiver, {-15, 0});
    const bool isPause = match.GameStateType() == MatchStateEnum::Dead;    // where the tables want one
    EXPECT_EQ(isPause ? MatchStateEnum(match.CurrentState()->commonMode) : match.GameStateType(), MatchStateEnum::eGoalKick);
    EXPECT_EQ(match.CurrentState()->GetKickCamp(), TeamCamp::B);
    EXPECT_EQ(team.statiticsData->negativePassTime, 1);
}

}  // namespace
