// Kicks, and who has the ball after them.
#include <gtest/gtest.h>

#include "config/settings/receiving.h"
#include "match/ball/ball_predictor.h"
#include "match/player/property.h"
#include "match/small_match.h"

namespace {

// The references point into the match, so it has to be declared before them: members are set up in
// the order they stand.
struct Kicks : testing::Test {
    SmallMatch match;
    Football& ball = *match.ball;
    Player& kicker = match.man(1001);
    const XNumber frame = SyncSetting::interval;
};

TEST_F(Kicks, WithinAFrameTakeTheBallFromItsOldWay) {
    ball.Kick(&kicker, {10, 0, 0});
    match.realTimePassed += 1;
    // Both places are noted before the second kick, which replaces the path from its own moment
    // on.
    const XVector3 soon = ball.GetPredictPos(frame / 4), touch = ball.GetPredictPos(frame / 2);
    ball.Kick(&match.man(1002), touch, {0, 0, 10}, frame / 2);
    EXPECT_EQ(ball.GetPredictPos(frame / 4), soon);
    EXPECT_EQ(ball.GetPredictPos(frame / 2), touch);
    const XVector3 later = ball.GetPredictPos(1);
    // The second kick has no speed along x, so from the touch onwards x stays put while z grows.
    EXPECT_EQ(later.x, touch.x);
    EXPECT_GT(later.z, 5);
    EXPECT_EQ(ball.kickedCount, 2);
    // The player before the last one is remembered too, and is now the first kicker.
    EXPECT_EQ(ball.lastLastKickPlayer, &kicker);
}

TEST_F(Kicks, AtAnImpossibleTimeCountThoughTheBallGoesOn) {
    ball.Kick(&kicker, {10, 0, 0});
    const XVector3 later = ball.GetPredictPos(1);
    // The moment lies just past the end of the frame. The path is left as it was and the given
    // place is not used, but the kick still counts and its player becomes the last kicker.
    ball.Kick(&match.man(1002), {}, {0, 0, 10}, frame + XNumber::deviation);
    EXPECT_EQ(ball.GetPredictPos(1), later);
    EXPECT_EQ(ball.kickedCount, 2);
    EXPECT_EQ(ball.pLastKickPlayer(), &match.man(1002));
}

TEST_F(Kicks, ThatAreOnlyTriedLeaveNoTrace) {
    ball.Kick(&kicker, {10, 0, 0});
    // The ball is moved on by a frame first, so the state to be restored is one in the middle of a
    // path.
    match.realTimePassed += frame;
    ball.onPredictUpdate(frame);
    const XVector3 later = ball.GetPredictPos(1);
    ball.enterPredictMode();
    ball.Kick(&match.man(2001), {0, 0, 10});
    // Inside the mode the kick really changes the path; without this check, a kick that did
    // nothing would pass the test as well.
    EXPECT_GT(ball.GetPredictPos(1).z, 5);
    ball.exitPredictMode();
    // Leaving the mode brings back the path, the count and the last kicker together.
    EXPECT_EQ(ball.GetPredictPos(1), later);
    EXPECT_EQ(ball.kickedCount, 1);
    EXPECT_EQ(ball.pLastKickPlayer(), &kicker);
}

/// The second touch of a ball that somebody has only just dribbled.
TEST_F(Kicks, TwoAtOnceBecomeAPokeTowardsWhereTheBetterTacklerRuns) {
    Player& tackler = match.man(2001);
    // The gap in ratings decides who wins the ball, so the two are set as far apart as 0 and 200.
    kicker.property->SetSameData(0);
    tackler.property->SetSameData(200);
    tackler.setYaw(90);                                // he looks along x
    tackler.executionCom.currentGoalType = XGoalHeadTypeEnum::Top_GetBall;
    ball.Kick(&kicker, {0, 0, 4});
    ball.setLastKickType(BallKickType::Dribble);
    match.TeamA->controllerType = match.TeamB->controllerType = ControllerType::AI;
    // One frame after the first touch still counts as at once; with two frames the kick that was
    // asked for comes back unchanged.
    const struct { XNumber delay; bool isPoke; } cases[] = {{0, true}, {frame, true}, {2 * frame, false}};
    for (const auto& [delay, isPoke] : cases) {
        match.realTimePassed = 10 + delay;
        const XVector3 kicked = ball.ShortTimeKickBallCorrect(&tackler, {0, 0, 6}, 0, true);
        // The poke keeps the speed of 6 but turns it from z to x, the way the tackler faces, and
        // adds a downward 10.
        EXPECT_EQ(kicked, isPoke ? XVector3(6, -10, 0) : XVector3(0, 0, 6)) << delay.ToString();
    }
    match.realTimePassed = 10;
    // One team played by a user is enough, even though the tackler belongs to the other. The poke
    // is then 5 along x with no downward part.
    match.TeamA->controllerType = ControllerType::Manual;
    EXPECT_EQ(ball.ShortTimeKickBallCorrect(&tackler, {0, 0, 6}, 0, true), XVector3(5, 0, 0)) << "where a user plays it stays on the ground";
    tackler.executionCom.currentGoalType = XGoalHeadTypeEnum::Top_None;
    EXPECT_EQ(ball.ShortTimeKickBallCorrect(&tackler, {0, 0, 6}, 0, true), XVector3(0, 0, 6)) << "he was not after it";
}

/// The ball lies in the middle. 1001 asks for it from the left; 2001 stands at `x`.
TEST(Authority, GoesToWhoIsClearlyNearerOrNearerOnTheSameSide) {
    // Keeps the shared setting and puts it back at the end, so it must be made before the next
    // line writes over it.
    const Restored after(GetBallConfig::Singleton().requestAuthority);
    GetBallConfig::Singleton().requestAuthority = {.disDiffBlock = 0.3_x, .angleBlock = 45, .disGK = 2};
    // 1001 is always 1 away. At -0.9 the other is nearer by only 0.1, less than 0.3, but on the
    // same side, which is enough. At 0.9 the gap is the same from the opposite side, and nobody
    // gets the ball. At 0.5 the gap is 0.5, which decides from any side.
    const struct { XNumber x; bool asks; int holder; const char* why; } cases[] = {
        {-1.1_x, true, 1001, "a little behind him"},
        {-0.9_x, true, 2001, "a little before him"},
        {-0.9_x, false, 0, "one who does not ask is only in the way"},
        {0.9_x, true, 0, "from both sides alike nobody gets it"},
        {0.5_x, true, 2001, "clearly nearer from the other side"},
        {1.5_x, false, 1001, "clearly farther"},
    };
    for (const auto& [x, asks, holder, why] : cases) {
        // A new match for each case, so that no holder or request is left from the one before.
        SmallMatch match;
        // Moves this player far away, out of the contest.
        match.place(2000, 40);
        match.place(1001, -1);
        match.place(2001, x);
        match.TeamB->betterSuitGetBallPlayer = &match.man(2001);
        match.RequestGetBallControllAuthority(match.man(1001));
        if (asks) match.RequestGetBallControllAuthority(match.man(2001));
        match.updateAuthority();
        EXPECT_EQ(match.authorityController ? match.authorityController->ID : 0, holder) << why;
        // No requests were made since the last update, so this one must leave the holder as he
        // was.
        match.updateAuthority();
        EXPECT_EQ(match.lastAuthorty, match.authorityController) << "requests hold for one frame";
    }
}

TEST(Authority, IsGivenUpUnlessTheKickerHimselfWantsItAtOnce) {
    SmallMatch match;
    Player& man = match.man(1001);
    for (const bool wantsIt : {false, true}) {
        // Set again in each round, because the first round ends without a holder.
        match.authorityController = &man;
        match.ball->Kick(&man, {5, 0, 0});
        match.RequestDropBallControllAuthority();
        // Asked after the drop and in the same update, and still it wins: the kicker keeps the
        // ball.
        if (wantsIt) match.RequestGetBallControllAuthorityImmediately(man);
        match.updateAuthority();
        EXPECT_EQ(match.authorityController, wantsIt ? &man : nullptr);
    }
}

}  // namespace
