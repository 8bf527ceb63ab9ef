#include "ui/windows/substitution_plan.h"

#include <gtest/gtest.h>

/// Four on the pitch (0 to 3) and three on the bench (4 to 6). Number 3 was sent off, and 6 has been changed before.
struct Substitutions : testing::Test {
    static SubstitutionPlan plan(int left) {
        std::vector<SubstitutionPlayerInfo> lineUp(4), bench(3);
        lineUp[3].yellowCard = 2;
        bench[2].couldFight = false;
        return {lineUp, bench, left};
    }
    static std::string told(const SubstitutionPlan& plan) {
        std::string text;
        for (const SubsJob& job : plan.jobs()) text += std::string(nameOf(job.type)) + std::to_string(job.fromIdx) + ">" + std::to_string(job.toIdx) + " ";
        return text;
    }
};

TEST_F(Substitutions, BecomeWhatTheTeamHasToDo) {
    struct { const char* what; std::vector<std::pair<int, int>> moves; int left; const char* jobs; } const cases[] = {
        {"a change", {{4, 1}}, 1, "Up0>1 Down1>0 "},
        {"and taken back", {{4, 1}, {1, 4}}, 2, ""},
        {"two on the pitch", {{1, 2}}, 2, "Switch2>1 Switch1>2 "},
        {"the substitute is replaced: he keeps his seat", {{4, 1}, {1, 5}}, 1, "Up1>1 Down1>1 "},
        {"another one off for him who went off", {{4, 1}, {2, 4}}, 1, "Up0>1 Down2>0 Switch1>2 "},
        {"two that cross: each seat names who leaves it and who takes it", {{5, 1}, {4, 2}}, 0, "Up1>1 Down1>1 Up0>2 Down2>0 "},
    };
    for (const auto& each : cases) {
        SubstitutionPlan now = plan(2);
        for (const auto& [from, to] : each.moves) EXPECT_TRUE(now.exchange(from, to)) << each.what;
        EXPECT_EQ(told(now), each.jobs) << each.what;
        EXPECT_EQ(now.restCount(), each.left) << each.what;
    }
}

TEST_F(Substitutions, MoveTheGapsOfTwoWhoWereSentOff) {
    std::vector<SubstitutionPlayerInfo> lineUp(5);
    lineUp[3].yellowCard = lineUp[4].yellowCard = 2;
    SubstitutionPlan now(lineUp, {}, 0);
    EXPECT_TRUE(now.exchange(3, 1));
    EXPECT_TRUE(now.exchange(4, 3));                   // the second gap comes to where the first one was
    EXPECT_EQ(told(now), "Switch4>1 Switch1>4 ");
    EXPECT_TRUE(now.exchange(1, 4));
    EXPECT_EQ(told(now), "");
}

TEST_F(Substitutions, KeepToTheLaws) {
    struct { const char* what; int from, to; } const refused[] = {
        {"along the bench", 4, 5}, {"for one who was sent off", 4, 3}, {"the other way round", 3, 4}, {"the goal stays kept", 0, 3},
        {"who went off stays off", 6, 1}, {"with himself", 1, 1}};
    for (const auto& each : refused) EXPECT_FALSE(plan(3).exchange(each.from, each.to)) << each.what;
    EXPECT_TRUE(plan(3).exchange(3, 1));               // the gap may move

    SubstitutionPlan last = plan(1);
    EXPECT_TRUE(last.exchange(4, 1));
    EXPECT_FALSE(last.exchange(5, 2));                 // none is left,
    EXPECT_TRUE(last.exchange(1, 4));                  // unless one is taken back
    EXPECT_TRUE(last.exchange(5, 2));
}
