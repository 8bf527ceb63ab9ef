// Passes and those who might cut them out, in whole matches with the real data.
#include "match/ball/football.h"
#include "match/decisions/pass_choice.h"
#include "match/decisions/pass_position.h"
#include "match/decisions/pass_receiver.h"
#include "match/decisions/pass_safety.h"
#include "match/decisions/team_questions.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

namespace {

/// 1009 has the ball in the middle and passes to 1010, 18 m ahead. Opponents stand behind their goal.
struct PassSafety : RealMatches {
    std::unique_ptr<PlayedMatch> played = std::make_unique<PlayedMatch>(readSetUp("derby"));
    // This and the ball below are references into *played, so played has to be declared, and thus
    // built, before them.
    GameMatch& match = played->match;
    Football& ball = *match.ball;

    PassSafety() {
        played->openPlay();
        // The last digits of the ID give the second coordinate, so team mates do not stand on one
        // another: 1005 goes to (-60, 5), 2005 to (60, 5).
        for (Player* player : match.playerList) place(*player, {player->team->isLeft() ? -60 : 60, player->ID % 1000});
        place(*match.GetPlayer(1009), {0, 0});
        place(*match.GetPlayer(1010), {18, 0});
        match.TeamA->SetControllPlayer(1009);
        ball.resetPos({1, 0, 0});
        played->step();
    }
    void place(Player& player, XVector2 at) {
        player.TransportTo(at);
        player.motionEntity.ResetSpeed(XVector3::zero);
    }
    // Asks about a pass from 1009 to 1010 with 2005 as the one opponent who counts, without
    // kicking the ball. The velocity goes in by address, which holds because the parameter
    // outlives the call.
    PassSafeJudgeResult judge(XVector3 velocity) {
        const RunningMatch running(match);
        const FutureController opponents{match.GetPlayer(2005), match.GetPlayer(2005)};
        return PassSafeJudge(*match.GetPlayer(1009), opponents, {{18, 0}, *match.GetPlayer(1010), FuturePosType::Pass, &velocity});
    }
    // Unlike judge(), this really kicks: the ball starts again just above the ground, 1 m ahead of
    // the passer, and then carries its kick type, receiver and target.
    void pass(XVector3 velocity) {
        const RunningMatch running(match);
        ball.reset({1, 0.11_x, 0});
        ball.Kick(match.GetPlayer(1009), velocity);
        ball.SetKickType(BallKickType::Pass).SetReceiverID(1010).SetTargetPoint({18, 0, 0});
    }
    /// A frame in which nobody does anything.
    void roll() {
        // Only the ball and the match clock move on, by the same interval. The players get no
        // update, so they stay where a test has put them.
        const RunningMatch running(match);
        ball.onPredictUpdate(SyncSetting::interval);
        match.realTimePassed += SyncSetting::interval;
        ball.UpdateBounceGuard();
        ball.LogicUpdate(SyncSetting::interval);
    }
    // Moves 2005, the opponent whom judge() asks about, and lets one whole frame run from there.
    void stand(XVector2 at) {
        place(*match.GetPlayer(2005), at);
        played->step();
    }
};

TEST_F(PassSafety, OpponentsSpoilItsWayOrItsEnd) {
    const XVector3 ballBefore = ball.GetPredictPos(1);
    EXPECT_EQ(judge({15, 0, 0}), PassSafeJudgeResult::AllSafe);
    EXPECT_EQ(ball.GetPredictPos(1), ballBefore) << "it was only a thought";
    // He is level with the middle of the ball's way but 12 m beside it; the second place below is
    // only 0.3 m beside it.
    stand({9, 12});
    EXPECT_EQ(judge({15, 0, 0}), PassSafeJudgeResult::AllSafe) << "he is too far";
    stand({9, 0.3_x});
    const PassSafeJudgeResult inItsWay = judge({15, 0, 0});
    EXPECT_TRUE(inItsWay == PassSafeJudgeResult::None || inItsWay == PassSafeJudgeResult::GetBallSafe);
}

TEST_F(PassSafety, AMarkedManCannotBeServed) {
    const auto safeOfTwenty = [&] {                    // the places that they think of are drawn
        const RunningMatch running(match);
        int safe = 0;
        for (int i = 0; i < 20; ++i) safe += receiverIsSafe(*match.GetPlayer(1010), *match.GetPlayer(1009));
        return safe;
    };
    EXPECT_EQ(safeOfTwenty(), 20);
    // The three stand at (16, -1), (16, 0) and (16, 1), a wall 2 m in front of the receiver at
    // (18, 0). 2005 then also steps onto the line of the pass.
    for (const int id : {2002, 2003, 2004}) place(*match.GetPlayer(id), {16, id - 2003});
    stand({5, 0});
    EXPECT_LT(safeOfTwenty(), 10);
}

/// A marker in front of him counts on the offside line. He who stands far before it gets the ball, whichever goal it is.
TEST_F(PassSafety, AStrikerIsMarkedAlikeBeforeBothGoals) {
    for (const int side : {1, -1}) {
        MatchTeam& team = side == 1 ? *match.TeamA : *match.TeamB;
        // The sides swap by arithmetic: own 1000 gives other 2000, and own 2000 gives other 1000.
        // Multiplying x by side mirrors the places in the same way.
        const int own = side == 1 ? 1000 : 2000, other = 3000 - own;
        // Everybody is sent away again in each round, as the first round leaves its men in front
        // of one goal.
        for (Player* player : match.playerList) place(*player, {player->team->isLeft() ? -60 : 60, player->ID % 1000});
        place(*match.GetPlayer(own + 9), {10 * side, 0});
        place(*match.GetPlayer(own + 10), {42 * side, 0});
        place(*match.GetPlayer(own + 8), {38 * side, 8});
        place(*match.GetPlayer(other + 5), {41.5_x * side, 0});
        played->step();
        // The marking is written by hand after the frame has run, so the choice below sees this
        // pair whatever the frame worked out. In a record, host is the man who is marked and
        // defenser his marker.
        for (auto& record : team.oppTeam->defenseMatrixData->pdses)
            if (record.host == match.GetPlayer(own + 10)) record.defenser = match.GetPlayer(other + 5);
        const RunningMatch running(match);
        const Player* const receiver =
            CalPassTarget::Choose(team, match.GetPlayer(own + 9), {{side, 0}, {10 * side, 0}, {42 * side, 0}, 1},
                                  CalPassTarget::ChoosePlayer::PassTarget);
        ASSERT_TRUE(receiver);
        EXPECT_EQ(receiver->ID, own + 10);
    }
}

/// With spin a ball turns when it bounces, if that helps the receiver.
TEST_F(PassSafety, ABounceTurnsAwayFromAnOpponent) {
    // He is put back before each frame, so he cannot wander off while the frames run.
    for (int frame = 0; frame < 40; ++frame) stand({12, 0.3_x});   // until both sides have settled
    const auto bounces = [&](int spin) {
        // The small lift of 0.8 makes the ball hop, so it comes down on its way. The loop stops at
        // the first bounce guard, or after 16 frames, and then the answer is false.
        pass({12, 0.8_x, 0});
        ball.SetTargetPointAndRotate({18, 0, 0}, spin);
        for (int frame = 0; frame < 16 && !ball.isBounceGuard; ++frame) roll();
        return ball.isBounceGuard;
    };
    EXPECT_FALSE(bounces(0));
    EXPECT_TRUE(bounces(1));
    // The ball is still in the state of the second run, with spin. The opponent stands at 0.3, so
    // an end below -0.5 lies on his other side, and the stored target has moved there from 0, too.
    EXPECT_LT(ball.getPredictEndPos().z, -0.5_x) << "past him";
    EXPECT_LT(ball.lastKickParam.targetPoint.z, -0.5_x);
}

/// He has to turn before he can run to the ball, so it rolls slowly: once.
TEST_F(PassSafety, APassWaitsForWhoTurns) {
    Player& receiver = *match.GetPlayer(1010);
    receiver.TransportTo({18, 3});
    receiver.executionCom.mCurrentActionGoalType = XGoalTypeEnum::FreeMoveTransMoves;
    receiver.motionEntity.pMoveTargetPoint = {18, 0, 0};
    // Compares where the ball would end right after the kick with where it would end 30 frames
    // later. An end that has come more than 1 m closer means that the ball lost speed on the way.
    const auto isSlowedDown = [&](XNumber yaw) {
        receiver.setYaw(yaw);
        pass({16, 0, 0});
        const XVector3 end = ball.getPredictEndPos();
        for (int frame = 0; frame < 30; ++frame) roll();
        return ball.getPredictEndPos().x < end.x - 1;
    };
    EXPECT_FALSE(isSlowedDown(180)) << "he looks at where the ball comes";
    EXPECT_TRUE(isSlowedDown(0));
}

TEST_F(PassSafety, AUsersLoftedPassComesDownNearItsMan) {
    // How far past the receiver the ball comes down: he stands at x = 18, so a negative result is
    // short of him. Each call also checks that 1010 is the man chosen.
    const auto wayBeyondHim = [&](XNumber charge) {
        const RunningMatch running(match);
        const LoftedTarget target = chooseLoftedTarget(*match.GetPlayer(1009), charge, 40);
        EXPECT_EQ(target.receiver, match.GetPlayer(1010));
        return target.place.x - 18;
    };
    EXPECT_LT(XIntMath::Abs(wayBeyondHim(0.1_x)), 2);
    EXPECT_GT(wayBeyondHim(0.4_x), 5) << "nobody marks him: the user may send him ahead";
}

}  // namespace
