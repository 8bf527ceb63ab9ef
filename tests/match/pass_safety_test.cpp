// Passes and those who might cut them out, in whole matches with the real data.
#include "game/match/set_up.h"
#include "match/ball/football.h"
#include "match/decisions/pass_safety.h"
#include "match/decisions/team_questions.h"
#include "match/real_match.h"
#include "match/team/match_team.h"

namespace {

/// 1009 has the ball in the middle and passes to 1010, 18 m ahead. Opponents stand behind their goal.
struct PassSafety : RealMatches {
    std::unique_ptr<PlayedMatch> played = std::make_unique<PlayedMatch>(readSetUp("derby"));
    GameMatch& match = played->match;
    Football& ball = *match.ball;

    PassSafety() {
        played->openPlay();
        for (Player* player : match.playerList) player->TransportTo({player->team->isLeft() ? -60 : 60, player->ID % 1000});
        match.GetPlayer(1009)->TransportTo({0, 0});
        match.GetPlayer(1010)->TransportTo({18, 0});
        match.TeamA->SetControllPlayer(1009);
        ball.resetPos({1, 0, 0});
        played->step();
    }
    PassSafeJudgeResult judge(XVector3 velocity) {
        const RunningMatch running(match);
        const FutureController opponents{match.GetPlayer(2005), match.GetPlayer(2005)};
        return PassSafeJudge(*match.GetPlayer(1009), opponents, {{18, 0}, *match.GetPlayer(1010), FuturePosType::Pass, &velocity});
    }
    void stand(XVector2 place) {
        match.GetPlayer(2005)->TransportTo(place);
        played->step();
    }
};

TEST_F(PassSafety, OpponentsSpoilItsWayOrItsEnd) {
    const XVector3 ballBefore = ball.GetPredictPos(1);
    EXPECT_EQ(judge({15, 0, 0}), PassSafeJudgeResult::AllSafe);
    EXPECT_EQ(ball.GetPredictPos(1), ballBefore) << "it was only a thought";
    stand({9, 12});
    EXPECT_EQ(judge({15, 0, 0}), PassSafeJudgeResult::AllSafe) << "he is too far";
    stand({9, 0.3_x});
    const PassSafeJudgeResult inItsWay = judge({15, 0, 0});
    EXPECT_TRUE(inItsWay == PassSafeJudgeResult::None || inItsWay == PassSafeJudgeResult::GetBallSafe);
}

/// With spin a ball turns when it bounces, if that helps the receiver.
TEST_F(PassSafety, ABounceTurnsAwayFromAnOpponent) {
    const auto play = [&](XVector2 opponent, int spin) {
        stand(opponent);
        {
            const RunningMatch running(match);
            ball.Kick(match.GetPlayer(1009), {1, 0.11_x, 0}, {14, 0.8_x, 0}, 0);
            ball.SetKickType(BallKickType::Pass).SetReceiverID(1010).SetTargetPointAndRotate({18, 0, 0}, spin);
        }
        for (int frame = 0; frame < 16 && !ball.isBounceGuard; ++frame) stand(opponent);
        return ball.isBounceGuard;
    };
    EXPECT_TRUE(play({10, 0.3_x}, 1));
    EXPECT_LT(ball.getPredictEndPos().z, -0.5_x) << "past him";
    EXPECT_LT(ball.lastKickParam.targetPoint.z, -1);
    EXPECT_FALSE(play({10, 0.3_x}, 0)) << "without spin";
}

/// He has to turn before he can run to the ball, so it rolls slowly: once.
TEST_F(PassSafety, APassWaitsForWhoTurns) {
    Player& receiver = *match.GetPlayer(1010);
    const auto playedInTime = [&](XNumber yaw) {
        {
            const RunningMatch running(match);
            ball.reset({1, 0.11_x, 0});
            ball.Kick(match.GetPlayer(1009), {16, 0, 0});
            ball.SetKickType(BallKickType::Pass).SetReceiverID(1010).SetTargetPoint({18, 0, 0});
        }
        const XVector3 end = ball.getPredictEndPos();
        for (int frame = 0; frame < 30; ++frame) {
            receiver.TransportTo({18, 3});
            receiver.setYaw(yaw);
            receiver.executionCom.mCurrentActionGoalType = XGoalTypeEnum::FreeMoveTransMoves;
            receiver.motionEntity.pMoveTargetPoint = {18, 0, 0};
            played->step();
        }
        return ball.getPredictEndPos().x < end.x - 1;
    };
    EXPECT_FALSE(playedInTime(180)) << "he looks at where the ball comes";
    EXPECT_TRUE(playedInTime(0));
}

}  // namespace
