// How play stops and begins again in a whole match, with the real data. Nobody here can play the ball yet, so the tests
// play it for them.
#include "game/match/set_up.h"
#include "match/ball/football.h"
#include "match/pitch/ground_data.h"
#include "match/real_match.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"

namespace {

using enum MatchStateEnum;
using Kick = BallKickType;
using Restarts = RealMatches;

/// Side A is on the left and kicks off.
struct Played : PlayedMatch {
    std::vector<MatchStateEnum> states;                // each time that another one was on after a frame

    explicit Played(MatchInfo of = readSetUp("derby")) : PlayedMatch(std::move(of)) {}
    bool stepUntil(MatchStateEnum state, int frames = 600) {
        for (; frames > 0 && match.GameStateType() != state; --frames) {
            step();
            if (states.empty() || states.back() != match.GameStateType()) states.push_back(match.GameStateType());
        }
        return match.GameStateType() == state;
    }
    /// The ball flies off as if he had played it.
    void kickAs(int kicker, Kick type, XVector3 from, XVector3 velocity) {
        kick(velocity, from);
        match.ball->setLastKickPlayer(match.GetPlayer(kicker));
        match.ball->setLastKickType(type);
        match.ball->kickPoint = from.xz();
    }
};

TEST_F(Restarts, AMatchBeginsAndWaitsForItsKickOff) {
    MatchInfo setUp = readSetUp("derby");
    setUp.skipOpenShow = false;
    Played played(setUp);
    ASSERT_TRUE(played.stepUntil(eMidfielderKickoff)) << "nobody wants to see the teams walk on";
    GameMatch& match = played.match;
    const MatchTeam &kicks = *match.TeamA, &others = *match.TeamB;
    for (int i = 0; i < 300; ++i) played.step();
    EXPECT_EQ(match.GameStateType(), eMidfielderKickoff) << "until somebody plays the ball";
    EXPECT_EQ(match.matchTimePassed, 0);
    EXPECT_EQ(match.authorityController, kicks.GetControllPlayer());
    EXPECT_LT(XVector2::Distance(kicks.GetControllPlayer()->position2D(), {}), 2);
    for (const Player* player : others.playerList) EXPECT_GT(player->position().x, 0) << player->ID;
    for (const Player* player : kicks.playerList) EXPECT_LT(player->position().x, 1) << player->ID;
    const Player* const receiver = kicks.GetControllPlayer()->executionCom.passTarget;
    ASSERT_TRUE(receiver) << "his time is up";
    EXPECT_EQ(receiver->team, &kicks);
}

TEST_F(Restarts, WhatFollowsWhenTheBallIsOutOrInTheGoal) {
    struct Case {
        const char* what;
        int kicker;
        Kick kick;
        XVector3 from, velocity;
        std::vector<MatchStateEnum> states;            // after open play
        TeamCamp takes;
        XVector2 ball;                                 // where it lies then
        int taker = 0;                                 // if that is certain
    };
    constexpr TeamCamp A = TeamCamp::A, B = TeamCamp::B;
    const Case cases[] = {
        {"over the upper touch line",
         1007, Kick::Pass, {10, 0, 25}, {0, 0, 14}, {Dead, eThrowIning}, B, {10, 31.7_x}},
        {"beside the corner flag",
         2007, Kick::Pass, {47, 0, -25}, {0, 0, -14}, {Dead, eThrowIning}, A, {45.15_x, -31.7_x}},
        {"past the goal that they attack",
         1009, Kick::Shoot, {40, 0, 12}, {20, 1, 0}, {Dead, eGoalKick}, B, {42.65_x, 6}, 2000},
        {"past their own goal",
         2003, Kick::Clearance, {40, 0, -12}, {20, 1, 0}, {Dead, eCornerKick}, A, {48.1_x, -31.1_x}},
        {"the goalkeeper turns it round the post",
         1000, Kick::CatchingBallKeepOff, {-40, 0, 6}, {-20, 1, 0}, {eCornerKick}, B, {-48.1_x, 31.1_x}},
        {"a goal", 1009, Kick::Shoot, {38, 0, 1}, {20, 3, 0}, {Cheers, eMidfielderKickoff}, B, {}},
        {"an own goal", 1003, Kick::Clearance, {-38, 0, 1}, {-20, 3, 0}, {Cheers, eMidfielderKickoff}, A, {}},
        {"an indirect free kick into the goal",
         1009, Kick::FreeKick_InDirect, {38, 0, 1}, {20, 3, 0}, {Dead, eGoalKick}, B, {42.65_x, 6}, 2000},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Played played;
        played.openPlay();
        GameMatch& match = played.match;
        played.kickAs(c.kicker, c.kick, c.from, c.velocity);
        played.states.clear();
        ASSERT_TRUE(played.stepUntil(c.states.back()));
        played.step();
        std::erase(played.states, eRunning);
        EXPECT_EQ(played.states, c.states);
        EXPECT_EQ(match.CurrentState()->GetKickCamp(), c.takes);
        EXPECT_LT(XVector2::Distance(match.ball->position2D(), c.ball), 0.05_x) << match.ball->position2D();
        const Player* const taker = match.authorityController;
        ASSERT_TRUE(taker);
        EXPECT_EQ(taker->camp, c.takes);
        EXPECT_EQ(taker, match.GetTeam(c.takes)->GetControllPlayer());
        EXPECT_LT(XVector2::Distance(taker->position2D(), match.ball->position2D()), 6.5_x);
        EXPECT_TRUE(!c.taker || taker->ID == c.taker) << taker->ID;
        for (const Player* player : match.playerList)
            EXPECT_FALSE(match.groundData->IsOut(player->position2D(), 4)) << player->ID;

        for (int i = 0; i < 100; ++i) played.step();
        EXPECT_EQ(match.GameStateType(), c.states.back()) << "it waits for the taker";
        if (c.states.back() == eMidfielderKickoff) continue;
        match.kickOffed = true;
        played.step();
        EXPECT_EQ(match.GameStateType(), eRunning);
    }
}

TEST_F(Restarts, GoalsCountForTheSideThatAttacksThere) {
    Played played;
    played.openPlay();
    played.kickAs(1009, Kick::Shoot, {38, 0, 1}, {20, 3, 0});
    ASSERT_TRUE(played.stepUntil(Cheers));
    EXPECT_EQ(played.match.TeamA->score, 1);
    ASSERT_TRUE(played.stepUntil(eMidfielderKickoff));
    played.openPlay();
    played.kickAs(1003, Kick::Clearance, {-38, 0, 1}, {-20, 3, 0});
    ASSERT_TRUE(played.stepUntil(Cheers));
    EXPECT_EQ(played.match.TeamA->score, 1);
    EXPECT_EQ(played.match.TeamB->score, 1);
    EXPECT_EQ(played.match.TeamA->statiticsData->ownGoalCount, 1);
}

/// A half goes on while the ball is near the goal of those who defend.
TEST_F(Restarts, HalvesEndWhenNoGoalIsInDanger) {
    Played played;
    played.openPlay();
    GameMatch& match = played.match;
    match.matchTimePassed = 2699;
    played.kickAs(1009, Kick::Pass, {-20, 0, 0}, {});
    for (int i = 0; i < 40; ++i) played.step();
    EXPECT_EQ(match.GameStateType(), eRunning);
    EXPECT_GT(match.firstHalfOverTime, 10);
    played.kickAs(1009, Kick::Pass, {20, 0, 0}, {});
    ASSERT_TRUE(played.stepUntil(eHalfTimeBreak));
    EXPECT_EQ(match.halfState, HalfType::SecondHalf);
    ASSERT_TRUE(played.stepUntil(eMidfielderKickoff));
    EXPECT_EQ(match.CurrentState()->GetKickCamp(), TeamCamp::B);
    EXPECT_FALSE(match.TeamA->isLeft()) << "they have changed ends";
    EXPECT_GT(match.TeamA->GetControllPlayer()->position().x, 0);

    played.openPlay();
    match.matchTimePassed = 5400;
    played.kickAs(1009, Kick::Pass, {-20, 0, 0}, {});    // now that is far from side A's goal
    ASSERT_TRUE(played.stepUntil(Leave));
    EXPECT_TRUE(match.over);
}

}  // namespace
