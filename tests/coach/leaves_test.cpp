// Leaves of the coach trees, asked about a match that has just begun.
#include "ai/tree_files.h"
#include "coach/ai/view.h"
#include "coach/match/football.h"
#include "coach/set_up.h"
#include "coach/team/match_team.h"
#include "match/kinds/set_up.h"
#include "match/pitch/goal_door.h"
#include "match/real_match.h"

namespace {

struct CoachLeaves : RealMatches {
    PlayedCoachMatch played{(startCoachModules(), coachSetUp(readSetUp("derby")))};
    CGameMatch& match = played.match;
    RunningCoachMatch draws{match};
    CPlayer &host = *match.GetPlayer(1005), &mate = *match.GetPlayer(1006), &opponent = *match.GetPlayer(2005);

    bool holds(std::string_view leaf) {
        const Task root = parseTree(leaf, "test");
        root->OnAwake(viewKind<CoachView>);
        const CoachView now(host);
        return root->OnUpdate({&viewKind<CoachView>, &now}) == TaskStatus::Success;
    }
    /// Everybody else is far away, in a corner.
    void place(std::initializer_list<std::pair<CPlayer*, XVector2>> places) {
        for (CPlayer* player : match.playerList) player->TransportTo({-45, -30});
        for (const auto& [player, point] : places) player->TransportTo(point);
    }
    void happen(CoachActionEventType type, const CPlayer& player, int frame) {
        match.planEvents.push_back({type, player.ID, player.position2D(), frame});
    }
};

TEST_F(CoachLeaves, KnowWhatHasHappened) {
    using enum CoachActionEventType;
    match.curPlan = CoachScriptData{.team = 1, .event1_player = opponent.ID, .event1_zone = 9};
    const char* const shotAfterPass =
        R"({"CConditionCoachEventListWithScript": {"items": [{"type": "Shoot"}, {"type": "Pass"}]}})";
    struct { CoachActionEventType first, second; int frame1, frame2; bool holds; } const cases[] = {
        {Pass, Shoot, 4, 5, true}, {Shoot, Pass, 4, 5, false}, {Pass, Shoot, 5, 5, true}, {Dribble, Shoot, 4, 5, false}};
    for (const auto& [first, second, frame1, frame2, expected] : cases) {
        match.planEvents.clear();
        happen(first, host, frame1);
        happen(second, host, frame2);
        EXPECT_EQ(holds(shotAfterPass), expected) << nameOf(first) << " in frame " << frame1 << ", " << nameOf(second);
    }

    // By whom the script says, and where: in front of the goal that his side attacks.
    const char* const stolen = R"({"CConditionCoachEventInThePast": {"checkCount": 1,
        "eventParam": {"type": "ManualSteal", "flag1": true, "teamcategory": "ConfigTeam"}}})";
    const XVector2 beforeGoal = host.team->OwnDoor->getCenter() * 0.8_x;
    place({{&opponent, beforeGoal}, {&host, beforeGoal}});
    match.planEvents.clear();
    happen(ManualSteal, host, 6);
    EXPECT_FALSE(holds(stolen)) << "it was the other side";
    happen(ManualSteal, opponent, 7);
    EXPECT_TRUE(holds(stolen));
    place({});
    happen(ManualSteal, opponent, 8);
    EXPECT_FALSE(holds(stolen)) << "it was elsewhere, and only the last event counts";
    match.curPlan.reset();
    EXPECT_FALSE(holds(shotAfterPass));
}

TEST_F(CoachLeaves, KnowTheHalfwayLine) {
    const char* const isBeyondIt =
        R"({"CConditionDistanceBetweenPointAndLine": {"point": "HostPosition", "line": "None", "referLine": "OppEndLine", "dis": 0, "compareType": "Greater"}})";
    place({{&host, {10, 0}}});
    const bool isAhead = holds(isBeyondIt);
    place({{&host, {-10, 0}}});
    EXPECT_NE(holds(isBeyondIt), isAhead);
}

TEST_F(CoachLeaves, ChooseReceivers) {
    const XVector2 ahead = host.team->GetForwardDir();
    const char* const betterPlaced = R"({"CConditionMarkGetBallPayer": {"realativePosition": {"x": 5, "y": 0}, "passDistance": 20}})";
    const auto soon = [&] { match.realTimePassed += 1; };      // lines hold for a frame
    place({{&host, {}}, {&mate, ahead * 10}, {&opponent, ahead * 12}});
    EXPECT_FALSE(holds(betterPlaced)) << "he is offside";
    soon();
    match.GetPlayer(2004)->TransportTo(ahead * 40);
    EXPECT_TRUE(holds(betterPlaced));
    EXPECT_EQ(host.AITarget, &mate);
    EXPECT_FALSE(holds(R"({"CConditionMarkGetBallPayer": {"distanceDefencer": 3, "passDistance": 20}})")) << "he is marked";
    EXPECT_EQ(host.AITarget, &mate) << "the last choice stays";
    EXPECT_TRUE(holds(R"({"CConditionMarkGetBallPayer": {"type": "PassFailed"}})"));
    EXPECT_EQ(host.AITarget, &opponent);

    EXPECT_TRUE(holds(R"({"CActionPassBall": {"type": "PassToEvent1Player"}})"));
    EXPECT_EQ(host.ExpectHeadGoalType, CXGoalHeadTypeEnum::Top_Pass);
    opponent.TransportTo(ahead * 21);
    EXPECT_TRUE(holds(R"({"CActionPassBall": {"type": "PassToEvent1Player"}})"));
    EXPECT_EQ(host.ExpectHeadGoalType, CXGoalHeadTypeEnum::Top_PassHigh) << "over 20 metres";
}

TEST_F(CoachLeaves, LeaveThePassToWhomItWasPlayed) {
    place({{&host, {}}, {&mate, host.team->GetForwardDir() * 20}});
    match.ball->reset({0, match.ball->radius, 0});
    match.authorityController = nullptr;
    const auto stopsIt = [&](BallKickType kick) {
        match.ball->Kick(&host, {3, 0, 0});
        match.ball->SetKickType(kick);
        host.ExpectHeadGoalType = CXGoalHeadTypeEnum::Top_None;
        EXPECT_TRUE(holds(R"({"Reference": "Coach_SupportAttack"})"));
        return host.ExpectHeadGoalType == CXGoalHeadTypeEnum::Top_StopBall;
    };
    EXPECT_TRUE(stopsIt(BallKickType::Dribble)) << "nobody else is near it";
    EXPECT_FALSE(stopsIt(BallKickType::PassThroughHigh));
    EXPECT_FALSE(stopsIt(BallKickType::PassSideOut));
}

TEST_F(CoachLeaves, RunWithTheBallAroundOpponents) {
    const XVector2 ahead = host.team->GetForwardDir();
    match.ball->reset({0, match.ball->radius, 0});
    const char* const run = R"({"CActionDribble": {"dribblepoint": {"x": 40, "y": 0}}})";
    place({{&host, -ahead}});
    EXPECT_TRUE(holds(run));
    EXPECT_EQ(host.dribbleDirection, ahead);
    EXPECT_TRUE(host.dribbleSpeedUp);
    opponent.TransportTo(ahead * 4);
    EXPECT_TRUE(holds(run));
    EXPECT_NE(host.dribbleDirection, ahead);
    EXPECT_GE(XVector2::Dot(host.dribbleDirection, ahead), 0) << "aside, not back";
    EXPECT_TRUE(holds(R"({"CActionDribble": {"dribblepoint": {"x": 40, "y": 0}, "couldAvoid": false}})"));
    EXPECT_EQ(host.dribbleDirection, ahead);
}

}  // namespace
