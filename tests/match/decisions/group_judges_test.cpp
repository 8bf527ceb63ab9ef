/*
 * Places three players at known distances from the ball and checks whom one judge object picks for
 * the kick-off and whom to wait for the ball, and which animation each of them then gets. The
 * judge keeps its picks from call to call, so the steps build on one another and their order
 * matters: judge, move the ball, judge again, reset, judge a smaller group.
 */
#include "match/decisions/group_judges.h"

#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"

struct GroupJudges : RealMatches {};

TEST_F(GroupJudges, TheTwoNearestWaitForTheKickOffAndTheOthersWarmUpUntilAReset) {
    PlayedMatch played(readSetUp("derby"));
    GameMatch& match = played.match;
    const RunningMatch running(match);
    Player &far = *match.GetPlayer(1007), &left = *match.GetPlayer(1008), &right = *match.GetPlayer(1009);
    Player* const group[] = {&far, &left, &right};
    const auto place = [](Player& player, XVector2 at) {
        player.TransportTo(at);
        player.executionCom.currentGoalType = XGoalHeadTypeEnum::Top_None;
    };
    place(far, {0, 0.9_x});
    place(left, {18, 0});
    place(right, {22, 0});
    match.ball->resetPos({20, 0, 0});

    GroupJudgeNearestPlayers judge;
    judge.Judge(group, *match.ball);
    EXPECT_EQ(judge.pPlayerKickOff, &left) << "as near as the other one, but he comes first";
    EXPECT_EQ(judge.pPlayerWaitBall, &right);

    // Warming up is plain standing most of the time, but not always.
    const auto stands = [&](Player& player) {
        const auto& info = judge.getDanceInfo(player);
        // The animation of a man who warms up varies, so one look proves nothing: a single other
        // animation in 60 tries means that he does not just stand.
        for (int i = 0; i < 60; ++i)
            if (info.getAnimationHash(player) != AnimationHashs::Stand_f_mid) return false;
        return true;
    };
    EXPECT_TRUE(stands(left) && stands(right));
    EXPECT_FALSE(stands(far));
    far.executionCom.currentGoalType = XGoalHeadTypeEnum::Top_WaitKickOff;
    EXPECT_TRUE(stands(far)) << "at the centre spot";

    // The ball is now 0.9 from far, 18 from left and 22 from right, so a new judgement would pick
    // far and left. The old picks hold until Reset.
    match.ball->resetPos({0, 0, 0});
    judge.Judge(group, *match.ball);
    EXPECT_EQ(judge.pPlayerKickOff, &left) << "it has judged";
    judge.Reset();
    judge.Judge(group, *match.ball);
    EXPECT_EQ(judge.pPlayerKickOff, &far);
    EXPECT_EQ(judge.pPlayerWaitBall, &left);
    far.executionCom.currentGoalType = XGoalHeadTypeEnum::Top_None;
    EXPECT_TRUE(stands(far));
    EXPECT_FALSE(stands(right)) << "no longer one of the two";

    judge.Reset();
    judge.Judge(std::span(group).last(1), *match.ball);
    EXPECT_EQ(judge.pPlayerKickOff, &right);
    EXPECT_EQ(judge.pPlayerWaitBall, &left) << "there is no second man: the last one stays";
}
