// What the report of a match says to its server.
#include "match/report.h"

#include "core/lists.h"
#include "match/ball/football.h"
#include "match/kinds/match_factory.h"
#include "match/kinds/set_up.h"
#include "match/narrator.h"
#include "match/pitch/goal_door.h"
#include "match/player/statistics.h"
#include "match/real_match.h"
#include "match/states/match_state.h"
#include "match/team/match_team.h"

namespace {

struct Report : RealMatches {
    PlayedMatch played{setUp()};
    GameMatch& match = played.match;
    MatchReport& report = *match.report;
    MatchDetailsData& half = report.details.first_half;
    Report() { played.openPlay(); }

  private:
    static MatchInfo setUp() {
        MatchInfo derby = readSetUp("derby");
        ++derby.pRandomSeed;                           // the usual one has no shot
        return derby;
    }
};

TEST_F(Report, NamesThePartOfTheGoal) {
    const XNumber wide = match.TeamA->OwnDoor->HalfWidth(), high = match.TeamA->OwnDoor->Height(), line = 49;
    struct Case { XVector3 place; int part; };
    for (const Case& c : {Case{{line, high - 0.1_x, wide - 0.1_x}, 1}, Case{{line, high - 0.1_x, 0.1_x - wide}, 2},
                          Case{{-line, high - 0.1_x, 0.1_x - wide}, 1}, Case{{line, 0.1_x, wide - 0.1_x}, 3},
                          Case{{line, high - 0.2_x, 1}, 10}, Case{{line, high - 0.2_x, -1}, 20},
                          Case{{-line, 0.2_x, -1}, 30}, Case{{-line, 0.2_x, 1}, 40}, Case{{line, high, 0}, 0},
                          Case{{line, 1, wide}, 0}})
        EXPECT_EQ(report.Position2ShootDetailDoorLocation(c.place), c.part) << c.place;
}

TEST_F(Report, KeepsAShotOnceAndSaysWhatHasBecomeOfIt) {
    Player& striker = *match.GetPlayer(1009);
    report.tmpBRShootData = {.shoot_team = TeamCamp::A, .shoot_footballer = {striker.info->config.ID, 1}};
    played.kick({20, 3, 0}, XVector3{38, 0, 1});
    match.ball->setLastKickPlayer(&striker);
    match.ball->setLastKickType(BallKickType::Shoot);
    for (int i = 0; i < 40; ++i) played.step();
    ASSERT_EQ(match.TeamA->score, 1);
    ASSERT_EQ(half.team_a.shoot.size(), 1u);
    EXPECT_EQ(half.team_a.shoot[0].result, 1);
    report.SaveBRShootDetail(false, false);
    EXPECT_EQ(half.team_a.shoot.size(), 1u);
    EXPECT_TRUE(half.team_b.shoot.empty());
}

TEST_F(Report, CountsTheGoalsOfAPracticeToo) {
    MatchInfo setUp = readSetUp("derby");
    setUp.pMatchType = MatchTypeEnum::Practice_11v11;
    for (const bool isGoal : {true, false}) {
        const std::unique_ptr<GameMatch> practice = MatchFactory::create(setUp);
        practice->Create(setUp);
        practice->Back2Init();
        practice->FixedUpdate({});
        {
            const RunningMatch running(*practice);
            Player& striker = *practice->GetPlayer(1009);
            practice->mStateMachine->changeState(MatchStateEnum::eRunning, TeamCamp::A, 0);
            practice->report->tmpBRShootData = {.shoot_team = TeamCamp::A, .shoot_footballer = {striker.info->config.ID, 1}};
            practice->ball->reset({45, 1, isGoal ? 0 : 12});
            practice->ball->Kick(&striker, {25, 0, 0});
        }
        const auto& shots = practice->report->details.first_half.team_a.shoot;
        for (int i = 0; i < 40 && shots.empty(); ++i) practice->FixedUpdate({});
        ASSERT_EQ(shots.size(), 1u);
        EXPECT_EQ(shots[0].result, isGoal);
    }
}

TEST_F(Report, SaysWhoGotAPass) {
    struct Case { int toucher, result; };
    for (const Case& c : {Case{1009, 1}, Case{1008, 2}, Case{2003, 5}}) {
        const RunningMatch running(match);
        Player& passer = *match.GetPlayer(1006);
        match.ball->Kick(&passer, {10, 0, 0});
        match.ball->SetKickType(BallKickType::Pass);
        match.ball->lastKickParam.receiverID = 1009;
        report.tmpBRPassBallData = {.uid = passer.info->config.ID};
        match.ball->Kick(match.GetPlayer(c.toucher), {});
        ASSERT_FALSE(half.team_a.pass.empty());
        EXPECT_EQ(half.team_a.pass.back().result, c.result) << c.toucher;
        half.team_a.pass.clear();
    }
}

/// His head takes the ball and plays it on a frame later: that is one touch.
TEST_F(Report, CountsAWonHeaderOnce) {
    const RunningMatch running(match);
    Player &man = *match.GetPlayer(1009), &other = *match.GetPlayer(2005);
    for (Player* player : {&man, &other}) player->executionCom.mCurrentActionGoalType = XGoalTypeEnum::PassHead;
    match.ball->Kick(&other, {});
    updateStatistics(man);
    match.ball->Kick(&man, {});
    man.motionEntity.ballTaken.kickedCount = match.ball->kickedCount;
    match.ball->Kick(&man, {10, 0, 0});
    for (int frame = 0; frame < 2; ++frame) updateStatistics(man);
    const auto& counts = report.GetPlayerDetails(man)->playerEventCount;
    EXPECT_EQ(counts[size_t(PlayerEventType::HeadGoal) - 1], 1);
    EXPECT_EQ(counts[size_t(PlayerEventType::HeadGoalSuccess) - 1], 1);
}

/// The commentary hears of every shot and pass, too. A whistle may stop the last one before anything comes of it.
TEST_F(Report, TellsTheMatchThatWasPlayed) {
    using enum NarratorEvent;
    constexpr NarratorEvent shots[] = {Shoot, ShootHead, ShootFlip, ShootFlipHead, FreeKickShoot},
                            passes[] = {PassKick, PassHead, PassHigh, PassHighHead, PassCenter, PassThrough,
                                        PassThroughHigh, FreeKickPass, CornerKickPass};
    size_t shot = 0, passed = 0, shotsTold = 0, shotsCounted = 0, passesTold = 0;
    while (!match.over) {
        played.step();
        for (int i = 0; i < 10; ++i) {
            const Narrator::EventData event = match.narrator->getHistoryEventData(i);
            if (event.timeIndex != match.realTimePassed) continue;
            shot += contains(shots, event.nEvent);
            passed += contains(passes, event.nEvent);
        }
    }
    for (const MatchDetailsData* part : {&half, &report.details.second_half})
        for (const MatchDetailsTeamData* side : {&part->team_a, &part->team_b}) {
            shotsTold += side->shoot.size();
            shotsCounted += size_t(side->shoot_plan_a_count);
            passesTold += side->pass.size();
        }
    ASSERT_GT(shot, 0u);                               // some matches are poor in them
    EXPECT_LE(shotsTold, shot);
    EXPECT_GE(shotsTold + 1, shot);
    EXPECT_LE(shotsCounted, shot);
    EXPECT_LE(passesTold, passed);
    EXPECT_GE(passesTold + 5, passed);
}

}  // namespace
