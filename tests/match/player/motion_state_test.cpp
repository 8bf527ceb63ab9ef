/*
 * Drives a footballer's state machine frame by frame and checks what its states do to the man and
 * the ball. A test enters a state with a record, moves the animation's time on and then reads the
 * player's motion, his animation or the machine's interrupt type. The time has to move before the
 * machine updates, since the states go by it.
 */
#include "match/player/motion_records.h"

#include <gtest/gtest.h>

#include "config/tables/contact.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"

namespace {

using enum PlayerStateEnum;

/// A footballer with a ball whose animations last a second. Frames go by without a match.
struct MotionStates : testing::Test {
    Player player;
    Football ball;
    PlayerStateMachine machine{player};
    std::vector<int> called;                           ///< frames

    MotionStates() {
        player.ball = &ball;
        player.animation.length = 1;
    }
    int frame() const { return player.animation.time.raw / SyncSetting::interval.raw; }
    TimedActions::Call note() { return [this](XNumber) { called.push_back(frame()); }; }
    void run(int frames) {
        player.animation.length = 1;
        while (frames--) {
            player.animation.time += SyncSetting::interval;
            machine.onLogicUpdate(SyncSetting::interval);
        }
    }
};

TEST_F(MotionStates, ACatchHoldsTheBallUntilSomebodyKicksIt) {
    CatchBallParam save{.AnimationHash = 7, .InTime = 0.3_x, .OutTime = 0.6_x};
    save.Hook_TouchBall = note();
    save.Callback_GetKickedCount = [] { return 0; };
    save.BreakTime = 0.5_x;
    save.Hook_UpTime = note();
    EXPECT_TRUE(machine.changeState(CatchBall, save));
    EXPECT_EQ(player.animation.hash, 7);

    std::vector<int> held;
    int touches = 0;
    for (int i = 0; i < 20; ++i) {
        if (frame() == 8) ball.kickedCount = 1;
        run(1);
        Motion& motion = player.motionEntity;
        // Taking the flag away after each frame shows that the state sets it anew, not that it was
        // left standing.
        if (!std::exchange(motion.isHoldingBallThisTime, false)) continue;
        held.push_back(frame());
        touches += motion.isNeedAddCount;
    }
    EXPECT_EQ(held, (std::vector{6, 7, 8}));
    EXPECT_EQ(touches, 1);
    // A hook fires in the last frame before its time. A frame is 51 raw units and a second 1024:
    // 0.3 s is 307 and frame 6 stands at 306; 0.5 s is 512 and frame 10 at 510.
    EXPECT_EQ(called, (std::vector{6, 10}));

    machine.updateInterruptType();
    EXPECT_EQ(machine.pInterruptType, ActionInterruptType::Never);
}

TEST_F(MotionStates, ACallMaySendHimIntoAnotherState) {
    HoldingKickOffParam kick{.AnimationHash = 1, .OutTime = 0.1_x};
    kick.Hook_BallOut = [&](XNumber left) {
        EXPECT_LT(left, SyncSetting::interval);
        called.push_back(1);
        // The new state replaces the one whose update is still running this hook, so that update
        // must do nothing more for the old one afterwards.
        machine.changeState(SimpleAnimation, SimpleAnimationParam{2});
    };
    machine.changeState(HoldingKickOff, kick);
    run(5);
    EXPECT_EQ(called.size(), 1u);
    EXPECT_EQ(machine.playerState->pStateId(), SimpleAnimation);
    EXPECT_FALSE(player.motionEntity.isHoldingBallThisTime) << "the old state goes on holding the ball";
}

TEST_F(MotionStates, ChangingToTheRunningStateKeepsItsRecord) {
    EXPECT_TRUE(machine.changeState(eIdle, true));
    EXPECT_EQ(player.animation.hash, 0) << "a new machine is idle without having begun";
    machine.Reset();
    EXPECT_EQ(player.animation.hash, AnimationHashs::Stand_f_mid);
    EXPECT_EQ(machine.pInterruptType, ActionInterruptType::Must);
    // Unlike changeState, enterState begins the state again even if it is already running.
    EXPECT_TRUE(machine.enterState(eIdle, false));
    EXPECT_EQ(player.animation.hash, AnimationHashs::hash_Scram_Stand);
    run(19);
    EXPECT_EQ(player.animation.hash, AnimationHashs::Stand_f_mid);

    EXPECT_FALSE(machine.changeState(eFreeMoveSlowDown));
    EXPECT_FALSE(machine.changeState(eMax, true));
    EXPECT_FALSE(machine.changeState(CatchBall, SimpleAnimationParam{1})) << "another state's record";
    EXPECT_THROW(machine.enterState(eIdle, SimpleAnimationParam{1}), std::logic_error);
    EXPECT_EQ(machine.playerState->pStateId(), eIdle);
}

TEST_F(MotionStates, WhoMayBreakOffATouch) {
    Area3DDataConfigItem row;
    row.animHash = 5;
    row.preJudgeTime = 0.5_x;
    row.preJudgeTimeOut = 0.8_x;
    SimpleKickParam kick;
    kick.a3d = player.LastArea3DRes.conf = &row;
    machine.changeState(SimpleKick, kick);
    const auto at = [&](int rawTime) {
        player.animation.time = XNumber::create_row(rawTime);
        machine.updateInterruptType();
        return machine.pInterruptType;
    };
    using enum ActionInterruptType;
    // Nobody may interrupt from just under a frame before preJudgeTime until preJudgeTimeOut: 0.5
    // s is 512 raw, less a frame of 51 is 461, still open, and 0.8 s is 819, open again.
    EXPECT_EQ(at(461), AnyOne);
    EXPECT_EQ(at(462), Never);
    EXPECT_EQ(at(818), Never);
    EXPECT_EQ(at(819), AnyOne);
    player.motionEntity.feetStatus = FeetStatus::Neither;
    EXPECT_EQ(at(100), Never);
    player.animation.interrupt = Must;
    EXPECT_EQ(at(100), Must) << "the animation's own table comes first";
}

TEST_F(MotionStates, HeTurnsStepByStep) {
    machine.changeState(HoldingMove, HoldingMoveParam{1, XVector3::right});
    run(1);
    EXPECT_NEAR(float(player.yaw()), 6, 0.2);          // 120 degrees a second
    run(20);
    // Twenty-one frames at 6 degrees would be about 126, but he stays near the 90 he was sent to.
    EXPECT_NEAR(float(player.yaw()), 87, 3);
}

}  // namespace
