/*
 * Checks what a footballer keeps and loses on a reset, and some of his smaller rules, from
 * momentum and facing to charging and shoves. In the reset tests a fresh player stands beside a
 * used one; after the reset the fields that still differ are listed, so one that is newly kept or
 * forgotten shows up by name. Several others call one rule repeatedly, and since each call builds
 * on the state the last one left, their order matters.
 */
#include "match/player/player.h"

#include <gtest/gtest.h>

#include "match/game_match.h"
#include "match/goals/goal_manager.h"
#include "match/player/motion_records.h"
#include "match/rules/momentum.h"
#include "serialization/compare.h"

namespace {

/// All differences between two footballers, each as "group.field".
std::vector<std::string> differences(const Player& a, const Player& b) {
    // Both players are walked in the same order, so the nth group of a belongs to the nth address
    // kept here. The names found come out in that order too, which the expected lists rely on.
    std::vector<const void*> parts;
    eachGroup(b, [&](const Record&, const void* at) { parts.push_back(at); });
    std::vector<std::string> found;
    size_t part = 0;
    eachGroup(a, [&](const Record& record, const void* at) {
        const void* other = parts[part++];
        eachField(record, [&](const Field& field) {
            if (!firstDifference(*field.type, field.of(at), field.of(other)).empty())
                found.push_back(std::string(record.name) + "." + field.name);
        });
    });
    return found;
}

TEST(Motion, ResetForgetsTheRunAndKeepsTheRest) {
    Player fresh, used;
    Motion& motion = used.motionEntity;
    motion.ResetSpeed({3, 0, 4});
    EXPECT_EQ(used.SpeedValue, 5);
    motion.moveState = MoveState::BackMove;
    motion.targetSpeedLimit = 2;
    motion.pAvoidPushPlayer = &used;
    motion.HoldAngleSupplyPoint.point = XVector2(1, 2);
    motion.protectedStopBallPoint.reset();
    motion.pPlanRunList.resize(3);
    motion.collisionInfo.AvailableTimeTo = 9;
    motion.collisionInfo.forceSize = ForceSize::Big;
    motion.kickBallCount = 2;
    motion.setLastUsedDirection(XVector3::right);
    // Makes sure that the lines above changed plenty, or the short list after the reset would
    // prove little.
    EXPECT_GE(differences(fresh, used).size(), 20u);

    motion.OnReset();
    EXPECT_EQ(differences(fresh, used), (std::vector<std::string>{
        "MotionTargetKept.pLastLastUseDirection", "MotionTouchKept.kickBallCount", "MotionContactKept.collisionInfo"}));
    // The group still differs, yet this time in it went from 9 to 0: part of a kept group is reset
    // as well.
    EXPECT_EQ(motion.collisionInfo.AvailableTimeTo, 0);
}

TEST(Motion, MomentumSettlesAndTurnsWithHysteresis) {
    XNumber active;
    StableState state{};
    // active and state live outside the loop, so each run goes on where the last one ended. A
    // frame moves active by 18: two make 36, five more would make 126, but speed 6 stops at 120.
    const auto run = [&](XNumber speed, int frames) {
        while (frames--) updateMomentum(active, state, speed, 18, 18);
        return state;
    };
    using enum StableState;
    EXPECT_EQ(run(6, 1), StableIdle);
    EXPECT_EQ(run(6, 1), NoStableForward);             // 36
    EXPECT_EQ(run(6, 5), StableQuickForword);          // 120, by way of 108
    EXPECT_EQ(run(3, 1), StableQuickForword);          // a jog brings him down to 100, no further
    EXPECT_EQ(run(3, 3), StableNormalForword);
    EXPECT_EQ(active, 100);
    EXPECT_EQ(run(0, 2), NoStableForward);             // 64
    EXPECT_EQ(run(0, 4), StableIdle);
    EXPECT_EQ(run(-3, 6), StableBack);                 // -100
    EXPECT_EQ(run(0, 1), StableBack);                  // -82: still settled
    EXPECT_EQ(run(0, 1), NoStableBack);
    EXPECT_EQ(run(0, 1), StableIdle) << "once he is no longer settled, standing still ends it at once";
}

TEST(Player, AResetEndsThePlayAndKeepsTheMan) {
    GameMatch match;
    Player fresh, man;
    // Both men get the same match, ID, machine and goals and one reset, so what differs later
    // comes from what man goes through.
    for (Player* const player : {&fresh, &man}) {
        player->match = &match;
        player->ID = 1007;
        player->stateMachine = makeOwned<PlayerStateMachine>(*player);
        player->pXGoalManager = makeOwned<XGoalManager>(*player, XGoalConfig::parse(
            R"({"pHeadGoals": [{"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}}]})", "test"));
        player->Reset();
    }
    int announced = 0;
    // Listens only after both first resets, so the 2 below is setting him to attack and the reset
    // taking it back.
    const Connection listener = match.onPlayerAttackPreChange.add([&](int id) { announced += id == 1007; });
    man.setIsAttacking(true);
    man.formationCurrent.formationPoint = FormationPoint::Five;
    man.formationOrigionRuning.formationPoint = FormationPoint::Seven;
    man.dis_m_fp = 3;
    man.waitPlayerId = 1003;
    man.executionCom.passTarget = &fresh;
    man.executionCom.passEnergy = 0.5_x;
    man.motionEntity.isFollowBall = true;
    man.curPhysical = 70;
    man.MotionRevise_SpeedScale();
    man.stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{1});

    man.Reset();
    EXPECT_EQ(announced, 2);
    EXPECT_EQ(differences(fresh, man), (std::vector<std::string>{
        "PlayerFormationKept.formationCurrent", "PlayerFormationKept.formationOrigionRuning",
        "PlayerStaminaKept.curPhysical", "ExecutionKickKept.passEnergy"}));
    // The reset copies formationOrigionRuning over formationCurrent: Five is gone, and both fields
    // differ from the fresh man's.
    EXPECT_EQ(man.formationCurrent.formationPoint, FormationPoint::Seven);
}

TEST(Motion, WhoWalksOffLooksAtSomebodyElse) {
    GameMatch match;
    std::array<Player, 4> men;
    for (Player& man : men) {
        man.match = &match;
        match.playerList.push_back(&man);
    }
    std::array<std::array<int, 4>, 4> seen{};
    for (int i = 0; i < 400; ++i) {
        Player& man = men[i % 4];
        man.motionEntity.UpdateLeaveData();
        ASSERT_TRUE(man.motionEntity.playerInEye);
        ++seen[i % 4][man.motionEntity.playerInEye - men.data()];
    }
    // A hundred looks each: everybody else must turn up at least once, and he himself not at all.
    for (int man = 0; man < 4; ++man)
        for (int other = 0; other < 4; ++other) EXPECT_EQ(seen[man][other] == 0, man == other) << man << other;
}

TEST(Player, PlaceAndFacingGoTogether) {
    Player player;
    player.setForward({0, 0, -2});
    EXPECT_EQ(player.yaw(), 180);
    player.TransportTo({10, 5});
    // Facing back, his right is -x and his ahead is -z: 10 - 1 = 9 and 5 - 2 = 3.
    EXPECT_EQ(player.local2World(XVector2(1, 2)), XVector3(9, 0, 3)) << "to the right and ahead of one who looks back";
    EXPECT_EQ(player.positionAfter400ms, player.position());
    EXPECT_EQ(player.lastRenderPosition, player.position()) << "or he is seen sliding there";
    player.setForward({-1, 0, 0});
    EXPECT_EQ(player.yaw(), -90);
}

TEST(Player, APretendedTurnTakesWholeFramesAndKeepsTheTime) {
    Player player;
    player.ClearMotion();
    player.MotionRevise_FakeTrans(40, 0.12_x);
    EXPECT_EQ(player.delayRotateTime, XNumber::create_row(4 * 51)) << "at least 0.2 s";
    player.MotionRevise_FakeTrans(40, 0.3_x);
    // The second call replaces the first instead of adding to it. 0.3 s is 307 raw, and 307 / 51
    // gives 6 whole frames.
    EXPECT_EQ(player.delayRotateTime, XNumber::create_row(6 * 51));
    player.animation.loops = true;
    // While the pretended turn lasts, the animation's own loop doesn't show.
    EXPECT_FALSE(player.MotionIsLoop());
    EXPECT_EQ(player.CurMotionTime(), 0);
    player.delayRotateTime = 0;
    EXPECT_TRUE(player.IsInFakeTransEnd());
    EXPECT_EQ(player.MotionNorTime(), 1);
    player.ClearMotion();
    player.MotionRevise_DelayRotate(0, 1);
    EXPECT_EQ(player.motionReviseType, MotionReviseType::None);
}

TEST(Player, ChargingIsAnnounced) {
    Player player;
    PlayerInput& input = player.pInputInfo;
    using Shown = std::vector<std::pair<bool, XNumber>>;
    Shown shown;
    const Connection bar =
        input.EventOnCharge.add([&](bool charging, XNumber energy) { shown.emplace_back(charging, energy); });
    input.setInputWorldDirection(XVector3::right);
    input.setInputWorldDirection(XVector3::zero);
    EXPECT_EQ(input.chargingInputWorld, XVector3::right) << "a charged kick goes where the stick pointed last";
    input.setIsCharging(true);
    input.setEnergy(0.4_x);
    input.setEnergy(0.4_x);
    input.setIsCharging(false);                        // the bar stays: the kick is still to come
    EXPECT_EQ(shown, (Shown{{true, 0}, {true, 0.4_x}}));
    EXPECT_EQ(input.chargingInputWorld, XVector3::zero);
}

TEST(Player, ShovesAreRareButMadeUpFor) {
    Player opponent;
    DelayPhysicShove limit;
    EXPECT_TRUE(limit.couldUpdate(&opponent, 10));
    EXPECT_FALSE(limit.couldUpdate(&opponent, 12));
    // The next shove falls due 2.5 after the last due time, not after the call, so one moment can
    // make up for several. After 20 comes 22.5, and the loop ends.
    int shoves = 0;
    while (limit.couldUpdate(&opponent, 20)) ++shoves;
    EXPECT_EQ(shoves, 4);                              // due at 12.5, 15, 17.5 and 20
}

}  // namespace
