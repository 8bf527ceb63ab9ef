// Keeping the ball with one's body, keeping it on the pitch, and headers that are only feigned.
#include <gtest/gtest.h>

#include "football/animation_hashes.h"
#include "match/decisions/ball_line.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/small_match.h"

namespace {

using enum XGoalStatusEnum;

/// A footballer at (0, 0) who looks along +z and can do one thing.
struct OneGoal {
    SmallMatch match;
    Player& man = match.man(1001);
    Player& opponent = match.man(2001);
    Football& ball = *match.ball;
    XGoalManager manager;
    TopGoal& top = *manager.GetHeadGoal(XGoalHeadTypeEnum::Top_Control);

    explicit OneGoal(const std::string& goal)
        : manager(man, XGoalConfig::parse(R"({"pHeadGoals": [
              {"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}},
              {"pHeadGoalType": "Top_Control", "pNode": {"pGoalType": ")" + goal + "\"}}]}", goal)) {
        for (const Player* other : match.playerList) match.place(other->ID, 30, 20);
        match.place(man.ID, 0);
        man.setForward(XVector3::forward);
    }
    XGoalStatusEnum next() {
        match.realTimePassed += SyncSetting::interval;
        return top.Update();
    }
};

TEST(Shielding, HeTurnsWithWhoCameFromBehind) {
    OneGoal shields("KeepBall");
    shields.ball.reset({0, 0, 0.5_x});
    shields.match.authorityController = &shields.man;
    const KeepBallData& shape = shields.top.freemoveData.pData;
    const auto opponentAt = [&](XNumber distance, XNumber angle) {
        const XVector3 place = XVector3::back.rotate(angle) * distance;
        shields.match.place(shields.opponent.ID, place.x, place.z);
        return shields.next();
    };
    EXPECT_EQ(opponentAt(0.4_x, 20), eAccomplished) << "the computer's men would keep it for ever";
    MatchTeam& team = *shields.man.team;
    team.controllerType = ControllerType::Manual;
    team.controllPlayer = &shields.man;
    EXPECT_EQ(opponentAt(0.4_x, 20), eAccomplished) << "he is to play it";
    shields.man.executionCom.currentGoalType = XGoalHeadTypeEnum::Top_GetBall;
    EXPECT_EQ(opponentAt(6, 0), eAccomplished) << "nobody is near";
    EXPECT_EQ(opponentAt(0.4_x, 20), eUnaccomplished);
    EXPECT_EQ(shape.pAnimationHash, AnimationHashs::ProtectBall_Near_BackBlock);
    EXPECT_EQ(shape.pTargetForward, shields.man.forward());

    shields.man.executionCom.mCurrentActionGoalType = XGoalTypeEnum::KeepBall;
    EXPECT_EQ(opponentAt(0.4_x, 50), eUnaccomplished);
    EXPECT_EQ(shape.pAnimationHash, AnimationHashs::ProtectBall_Far_SideStand);
    EXPECT_NEAR(float(XVector3::Angle(shape.pTargetForward, shields.man.forward())), 50, 1) << "his back to him";
    EXPECT_NEAR(float(shape.pTargetPosition.z), 0.1, 0.01) << "nearer to the ball";

    shields.man.pInputInfo.setInputWorldDirection(XVector3::right);
    EXPECT_EQ(opponentAt(0.4_x, 50), eAccomplished) << "he has other plans";
}

TEST(Shielding, ABallIsSavedAtTheLineBesideHimOnly) {
    OneGoal saves("SideLineSaveBall");
    const GroundData& pitch = saves.match.pitch;
    const XNumber touchline = pitch.height / 2, goalLine = pitch.width / 2;
    const struct { XVector3 ball, velocity; XGoalStatusEnum status; const char* why; } cases[] = {
        {{0, 0, touchline - 0.5_x}, {0, 0, 5}, eUnaccomplished, "it rolls out before him"},
        {{0, 0, touchline - 0.5_x}, {0, 0, 4}, eAccomplished, "he has time"},
        {{0, 0, touchline - 3}, {0, 0, 5}, eAccomplished, "it is not at the line yet"},
        {{0, 0, touchline + 0.5_x}, {0, 0, 5}, eAccomplished, "too late"},
        {{goalLine - 0.5_x, 0, 6}, {5, 0, 0}, eUnaccomplished, "beside the other goal"},
        {{goalLine - 0.5_x, 0, 4}, {5, 0, 0}, eAccomplished, "it may go in"},
    };
    for (const auto& [place, velocity, status, why] : cases) {
        const XVector3 way = velocity.normalized(), stands = place - way;
        saves.match.place(saves.man.ID, stands.x, stands.z);
        saves.man.setForward(way);
        saves.ball.reset(place);
        saves.ball.curVelocity = velocity;
        saves.ball.positionAfter166ms = place + velocity * 0.166_x;
        saves.ball.positionAfter200ms = place + velocity * 0.2_x;
        saves.ball.positionAfter333ms = place + velocity * 0.333_x;
        EXPECT_EQ(saves.next(), status) << why;
    }
}

TEST(Shielding, ItIsSeenWhenTheBallLeavesAndWhoIsInItsWay) {
    OneGoal sees("SideLineSaveBall");
    Football& ball = sees.ball;
    const XNumber touchline = sees.match.pitch.height / 2;
    ball.reset({0, 0, touchline - 3});
    EXPECT_FALSE(WillBallOutCrossSideLine(sees.man, 1)) << "it lies there";
    ball.Kick(&sees.man, {0, 0, 10});
    EXPECT_TRUE(WillBallOutCrossSideLine(sees.man, 1));

    ball.positionAfter200ms = {10, 0, 0};
    sees.man.team->isAttacking = true;
    EXPECT_EQ(BallConflict(sees.man, {12, 0}), XVector2(1, 0)) << "3 m are enough";
    EXPECT_EQ(BallConflict(sees.man, {13, 0}), XVector2::zero);
    sees.man.team->isAttacking = false;
    EXPECT_EQ(BallConflict(sees.man, {12, 0}), XVector2::zero);
}

/// He begins to step round a ball at his side only when it is near, but then goes on for longer.
TEST(Shielding, SteppingRoundTheBallIsKeptUp) {
    OneGoal steps("MultiAfter");
    const auto ballBeside = [&](XNumber distance) {
        steps.ball.reset({distance, 0, 0.6_x});
        steps.ball.positionAfter200ms = steps.ball.position;
        return steps.next();
    };
    EXPECT_EQ(ballBeside(2), eAccomplished);
    EXPECT_EQ(ballBeside(1.5_x), eUnaccomplished);
    Execution& does = steps.man.executionCom;
    does.mCurrentActionGoalType = XGoalTypeEnum::MultiAfter;
    does.expectGoalType = does.currentGoalType;
    EXPECT_EQ(ballBeside(2), eUnaccomplished);
    EXPECT_EQ(ballBeside(2.6_x), eAccomplished);
}

/// Somebody follows the ball that he has pushed ahead. One who handles it badly is a danger only from behind.
TEST(Shielding, HeJumpsBetweenTheBallAndWhoCutsHisWay) {
    OneGoal jumps("JumpProtectBall");
    Football& ball = jumps.ball;
    ball.reset({0, 0, 0.4_x});
    ball.Kick(&jumps.man, ball.position, {0, 0, 3}, 0);
    ball.positionAfter200ms = {0, 0, 1};
    const auto runsTo = [&](XVector2 soon) {
        jumps.match.place(jumps.opponent.ID, soon.x, soon.y);
        return jumps.next();
    };
    EXPECT_EQ(runsTo({6, 0.5_x}), eAccomplished) << "he is still far away";
    EXPECT_EQ(runsTo({3, -1.8_x}), eUnaccomplished);
    EXPECT_EQ(runsTo({0.2_x, 3}), eAccomplished) << "he does not cut his way";
}

/// A long ball comes down on him.
TEST_F(RealMatches, HeFeignsAHeaderWithAnOpponentAtHisBack) {
    PlayedMatch played(readSetUp("derby"));
    played.openPlay();
    GameMatch& match = played.match;
    Player &man = *match.GetPlayer(1009), &opponent = *match.GetPlayer(2003);
    const XGoalConfig config = XGoalConfig::parse(R"({"pHeadGoals": [
        {"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}},
        {"pHeadGoalType": "Top_PassHigh", "pNode": {"pGoalType": "FakeHeadKick"}}]})", "feints");
    const auto feigns = [&](XNumber opponentBehind) {
        XGoalManager manager(man, config);
        match.ball->Kick(match.GetPlayer(2000), {20, 0.2_x, 0}, {-14, 9, 0}, 0);
        for (int frame = 0; frame < 40; ++frame) {
            match.realTimePassed += SyncSetting::interval;
            match.ball->LogicUpdate(SyncSetting::interval);
            man.TransportTo(match.ball->GetPredictPos(0.2_x).xz());
            man.setForward(XVector3::right);
            opponent.TransportTo(man.position2D() - XVector2(opponentBehind, 0));
            if (manager.GetHeadGoal(XGoalHeadTypeEnum::Top_PassHigh)->Update() == eUnaccomplished) return true;
        }
        return false;
    };
    EXPECT_FALSE(feigns(4)) << "nobody is there to be fooled";
    EXPECT_TRUE(feigns(1));
}

}  // namespace
