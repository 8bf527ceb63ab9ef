// Touches: where the ball must be, who is in the way, and where a defence expects the man who has it.
#include <gtest/gtest.h>

#include "config/settings/defending.h"
#include "match/decisions/targets.h"
#include "match/small_match.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touches.h"

namespace {

TEST(Touches, TheBallMayBeMovedIntoTheBoxButNotUp) {
    Area3DDataConfigItem touch;
    touch.x_min = -1, touch.x_max = 1, touch.y_min = 0.5_x, touch.y_max = 2, touch.z_min = 0, touch.z_max = 0.5_x;
    const XVector3 slack(0.25_x, 0.25_x, 0.25_x);
    const struct { XVector3 ball; bool isIn; XVector3 share, fix; } cases[] = {
        {{1, 2, 0.25_x}, true, {1, 1, 0.5_x}, {}},
        {{1.25_x, 0.25_x, -0.25_x}, true, {1, 0, 0}, {-0.25_x, 0.25_x, 0.25_x}},
        {{0, 2.01_x, 0}, false, {}, {}},
        {{1.26_x, 1, 0}, false, {}, {}},
    };
    for (const auto& [ball, isIn, share, fix] : cases) {
        Area3DResult result;
        EXPECT_EQ(checkIn(touch, {ball, slack, 90}, result), isIn) << ball.ToString();
        EXPECT_EQ(result.InArea, isIn);
        EXPECT_EQ(XVector3(result.XParam, result.YParam, result.ZParam), share) << ball.ToString();
        // The fix comes back turned by the angle that went in with the ball, here 90. A refused
        // ball leaves both share and fix at zero.
        EXPECT_EQ(result.ballFix, fix.rotate(90)) << ball.ToString();
    }
}

/// He stands at (0, 0) and will touch the ball at (0, 4).
struct SomebodyInTheWay : testing::Test {
    SmallMatch match;
    // A reference into the match, so it must be declared after it.
    Player& player = match.man(1001);
    Area3DDataConfigItem touch;

    SomebodyInTheWay() {
        touch.animHash = 7, touch.touchFoot = 1, touch.preJudgeTimeOut = 0.5_x;
        // The player holds a pointer to this very object, so a test can still change the touch
        // later, as StopsATouch does with danger.
        player.LastArea3DRes.conf = &touch;
        player.animation.hash = 7;
        player.motionEntity.kickBallPos = {0, 0, 4};
        // With the others far off, the one man whom cancels() moves decides the answer.
        for (Player* opponent : match.TeamB->playerList) opponent->TransportTo({20, 20});
    }
    bool cancels(XVector2 opponent, XGoalHeadTypeEnum goal = XGoalHeadTypeEnum::Top_Pass) {
        match.man(2001).TransportTo(opponent);
        return needCancelKick(player, goal);
    }
};

TEST_F(SomebodyInTheWay, StopsATouch) {
    // The half width shrinks towards the ball: at y = 1 a man 1 m aside is in the way and one at
    // 1.1 is not, at y = 3 the limit lies between 0.3 and 0.4.
    const std::pair<XVector2, bool> places[] = {
        {{0, 2}, true}, {{1, 1}, true}, {{-1, 1}, true},
        {{0.4_x, 3}, false}, {{0.3_x, 3}, true},       // the cone is narrow near the ball
        {{0, -0.5_x}, false}, {{0, 4.2_x}, false}, {{1.1_x, 1}, false}};
    for (const auto& [place, cancelled] : places) EXPECT_EQ(cancels(place), cancelled) << place.ToString();
    // Danger makes a man behind the ball count too, until the animation reaches preJudgeTimeOut.
    touch.danger = true;
    EXPECT_TRUE(cancels({0, 4.2_x}));
    player.animation.time = 0.5_x;
    EXPECT_FALSE(cancels({0, 4.2_x})) << "the ball has left";
}

TEST_F(SomebodyInTheWay, IsNoMatterToWhoAttacks) {
    match.TeamA->isAttacking = true;
    EXPECT_FALSE(cancels({0, 2}));
    EXPECT_TRUE(cancels({0, 2}, XGoalHeadTypeEnum::Top_GetBall)) << "but he only just gets it";
}

TEST(ForwardPoint, LeadsTheManWhoHasTheBall) {
    SmallMatch match;
    Player& man = match.man(1001);
    match.TeamA->isAttacking = true;
    // Nobody is marked yet, so the answer is zero. It is kept for this frame, which is why the
    // next call still gives zero with man and ball in place.
    EXPECT_EQ(GetControllerFP(match).controllerFP, XVector2());
    match.TeamA->mainMarkedPlayer = &man;
    match.place(1001, 5, 5);
    match.ball->reset({5, 0, 6});
    match.ball->setLastKickType(BallKickType::Dribble);
    EXPECT_EQ(GetControllerFP(match).controllerFP, XVector2()) << "one answer a frame";
    match.realTimePassed += SyncSetting::interval;
    EXPECT_EQ(GetControllerFP(match).controllerFP, XVector2(5, 5.4_x)) << "the ball is near and rests: 0.4 m ahead";
    EXPECT_EQ(GetControllerFP(match).controllerFPreferDir, XVector2(0, 1));
    man.motionEntity.playerRealVelocity = {0, 0, 1};
    man.motionEntity.pMoveTargetPoint = {5, 0, 9};
    match.realTimePassed += SyncSetting::interval;
    // At 1 m/s he gets as many metres further as the setting has seconds, so the expectation
    // follows the setting when it is tuned.
    const XNumber ahead = DefenceConfig::Singleton().conf_fp.fp_PredictTime;
    EXPECT_EQ(GetControllerFP(match).controllerFP, XVector2(5, 5.4_x + ahead)) << "where he runs to";
}

}  // namespace
