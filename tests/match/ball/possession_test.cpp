// Who goes for the ball, in whole matches with the real data.
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/running/arrival.h"
#include "match/team/match_team.h"

namespace {

/// 1009 has the ball in the middle. Whom a test does not place stands behind the goals.
struct Possession : RealMatches {
    std::unique_ptr<PlayedMatch> played = std::make_unique<PlayedMatch>(readSetUp("derby"));
    GameMatch& match = played->match;
    Football& ball = *match.ball;

    Possession() {
        played->openPlay();
        for (Player* player : match.playerList) player->TransportTo({player->team->isLeft() ? -60 : 60, player->ID % 1000});
        place(1009, {0, 0});
        match.TeamA->SetControllPlayer(1009);
        ball.resetPos({1, 0, 0});
        steps(2);
    }
    void place(int id, XVector2 at) { match.GetPlayer(id)->TransportTo(at); }
    void steps(int frames) { while (frames-- > 0) played->step(); }
    /// 1009 passes along x, towards a point.
    void pass(XVector3 velocity, XVector3 target) {
        const RunningMatch running(match);
        ball.Kick(match.GetPlayer(1009), velocity);
        ball.SetKickType(BallKickType::Pass).SetTargetPoint(target);
        match.RequestDropBallControllAuthority();
    }
    std::vector<int> chasers() const {
        std::vector<int> goes;
        for (const Player* player : match.playerList)
            if (player->WhetherGetBall != WhetherGetBall::NotGetBall) goes.push_back(player->ID);
        return goes;
    }
};

TEST_F(Possession, APassThroughOpponentsIsTheOnesInItsWay) {
    match.TeamB->info->SwitchMode = int(SwitchMode::Manual);        // it steers him, and nobody else
    match.TeamB->SetControllPlayer(2006);
    place(2005, {12, 5});
    place(2006, {14, -1});
    place(2004, {20, 7});
    place(2003, {9, -8});
    EXPECT_EQ(chasers(), std::vector{1009});
    pass({14, 0, 0}, {16, 0, 0});
    steps(2);
    EXPECT_EQ(chasers(), std::vector{1009}) << "nobody has taken it in yet";
    steps(8);
    EXPECT_EQ(ball.superSuitGetBallPlayer, match.GetPlayer(2006));
    EXPECT_LT(XVector2::Distance(getGetballPoint(*match.GetPlayer(2006)), {14, 0}), 2.5_x) << "where he has got to by then";
    steps(20);
    EXPECT_EQ(chasers(), std::vector{2006}) << "the other one has given it up";
    EXPECT_TRUE(match.TeamB->isAttackingPre) << "his side will attack";
    match.GetPlayer(2006)->unStableTime = match.realTimePassed + 1;
    steps(1);
    EXPECT_EQ(match.GetPlayer(2006)->WhetherGetBall, WhetherGetBall::NegativeGetBall) << "he has just lost one";
}

/// An opponent will be there before him.
TEST_F(Possession, AUsersManGoesOnToAPassThatIsForHimUntilSomebodyTouchesIt) {
    match.TeamA->controllerType = ControllerType::Manual;
    Player &passer = *match.GetPlayer(1009), &man = *match.GetPlayer(1010), &other = *match.GetPlayer(1008);
    for (const bool isTouched : {false, true}) {
        match.TeamA->SetControllPlayer(1010);
        place(1010, {25, 0});
        place(2006, {12, 0});
        ball.resetPos({1, 0, 0});
        pass({14, 0, 0}, {25, 0, 0});
        ball.SetReceiverID(man.ID);
        match.TeamA->SetRecivePassPlayer(&passer, &man, XGoalTypeEnum::PassKick);
        if (isTouched) {
            const RunningMatch running(match);
            ball.Kick(&other, {14, 0, 0});
            ball.SetKickType(BallKickType::Clearance);
        }
        steps(6);
        EXPECT_EQ(match.TeamA->GetControllPlayer(), &man);
        EXPECT_EQ(man.WhetherGetBall != WhetherGetBall::NotGetBall, !isTouched);
    }
}

/// Neither is clearly nearer, and the opponent doesn't go for it.
TEST_F(Possession, AUsersManGetsTheBallThatLiesBetweenHimAndAnother) {
    match.TeamA->controllerType = ControllerType::Manual;
    Player &man = *match.GetPlayer(1009), &other = *match.GetPlayer(2006);
    const auto asks = [&](XNumber since) {
        const RunningMatch running(match);
        match.authorityController = nullptr;
        place(1009, {0, 0});
        place(2006, {0.9_x, 0});
        match.ball->resetPos({0.4_x, 0, 0});
        match.ball->lastBeKickedTime = match.realTimePassed - since;
        match.TeamB->betterSuitGetBallPlayer = &other;
        other.WhetherGetBall = WhetherGetBall::NotGetBall;
        match.RequestGetBallControllAuthority(man);
        match.updateAuthority();
        return match.authorityController;
    };
    EXPECT_EQ(asks(0.5_x), nullptr) << "they still fight for it";
    EXPECT_EQ(asks(1.5_x), &man);
}

TEST_F(Possession, NobodyRunsForADeadBall) {
    match.godGetBall->disable = true;
    steps(1);
    EXPECT_EQ(chasers(), std::vector<int>());
    EXPECT_EQ(ball.superSuitGetBallPlayer, nullptr);
    EXPECT_TRUE(match.TeamA->readyController()) << "who defends next if it is lost";
}

/// The farther, the later; and who has to turn is later than who runs there already.
TEST_F(Possession, ArrivalTimesFollowWayAndFacing) {
    Player& man = *match.GetPlayer(1005);
    place(1005, {0, 10});
    man.setYaw(90);                                    // along x
    steps(1);
    XNumber last;
    for (const int metres : {1, 5, 12, 30}) {
        const XNumber time = getFreemoveArriveTimeTable(man, {metres, 10}, false);
        EXPECT_GT(time, last) << metres;
        EXPECT_LT(time, 1.2_x + XNumber(metres) / 6) << metres;
        last = time;
    }
    man.motionEntity.moveState = MoveState::ForwardMove;
    man.SpeedValue = 7;
    const XNumber ahead = getFreemoveArriveTimeTable(man, {5, 10}, false), behind = getFreemoveArriveTimeTable(man, {-5, 10}, false);
    EXPECT_LT(ahead, 1);
    EXPECT_GT(behind, ahead + 1);
}

/// He runs to where he is in time, on the ball's way, and does not wait at its end.
TEST_F(Possession, HeMeetsAPassOnItsWay) {
    place(1010, {18, 4});
    pass({14, 0, 0}, {25, 0, 0});
    steps(2);
    Player& man = *match.GetPlayer(1010);
    const RunningMatch running(match);
    CommonRunToPoint run(man, ball, RunToPointType::StopBall);
    run.ComputePoint();
    ASSERT_TRUE(run.targetPoint);
    EXPECT_LT(XIntMath::Abs(run.targetPoint->z), 0.5_x);
    EXPECT_GT(run.targetPoint->x, 10);
    EXPECT_LT(run.targetPoint->x, 26);
}

/// As long as it rolls he waits for it. Then he has to go on with it, or both would rest for ever.
TEST_F(Possession, AThroughBallThatHasStoppedShortIsNotAwaited) {
    place(1010, {3, 1});
    pass({6, 0, 0}, {25, 0, 0});
    ball.SetKickType(BallKickType::PassThrough);
    steps(1);
    Player& man = *match.GetPlayer(1010);
    const auto waits = [&] {
        man.isCanStopBallTime = -1;                    // he thinks once a frame
        return IsCanStopBall(man);
    };
    const RunningMatch running(match);
    EXPECT_TRUE(waits());
    ball.curVelocity = {};
    ball.curVelDirectionH = {};
    man.TransportTo(ball.position2D() + XVector2(0, 0.2_x));
    EXPECT_FALSE(waits());
}

/// Between the near end of the ball's way and the far one: the first place where he is before it.
TEST_F(Possession, HeCutsOffARollingBallWhereHeFirstCan) {
    Player& man = *match.GetPlayer(1010);
    pass({14, 0, 0}, {25, 0, 0});
    steps(2);
    const RunningMatch running(match);
    const XVector2 near(5, 0), far(20, 0), way(1, 0);
    const auto found = [&](XVector2 from) {
        man.TransportTo(from);
        return CommonRunToPoint::RollBallHalfLogic(man, near, far, way);
    };
    EXPECT_EQ(found({5, 0.5_x}), near.x0z()) << "he is there already";
    EXPECT_FALSE(found({5, 40})) << "too far away";

    const auto place = found({16, 6});
    ASSERT_TRUE(place);
    const auto isInTime = [&](XNumber x) {
        XNumber toBall;
        return CommonRunToPoint::isFasterThanBall2(man, {x, 0}, way, toBall, 0);
    };
    EXPECT_GT(place->x, near.x);
    EXPECT_LT(place->x, far.x);
    EXPECT_TRUE(isInTime(place->x + 1));
    EXPECT_FALSE(isInTime(place->x - 2));
}

TEST_F(Possession, OnlyWhoIsNearMakesHimShieldTheBall) {
    Player &man = *match.GetPlayer(1010), &opponent = *match.GetPlayer(2005);
    place(1010, {18, 0.5_x});
    pass({14, 0, 0}, {25, 0, 0});
    steps(2);
    const RunningMatch running(match);
    CommonRunToPoint run(man, ball, RunToPointType::StopBall);
    run.ComputePoint();                                // now he is on his way there
    for (const auto& [metres, shields] : {std::pair(4, true), std::pair(7, false)}) {
        opponent.TransportTo(man.position2D() + XVector2(0, metres + XNumber::half));
        opponent.positionAfter200ms = opponent.position();
        man.executionCom.protectedStopBallAgainstTarget = &opponent;
        run.ComputePoint();
        EXPECT_EQ(man.executionCom.protectedStopBallAgainstTarget, &opponent) << "he knows about him";
        EXPECT_EQ(man.motionEntity.isInProtectedBallState, shields) << metres;
    }
}

/// A shot: first he sees it, then he goes to where it crosses his reach.
TEST_F(Possession, AKeeperReactsAndThenMovesBeforeAShot) {
    Player& keeper = **std::ranges::find_if(match.TeamB->playerList, [](const Player* player) { return player->IsGk(); });
    const XNumber line = match.TeamB->GetBottomLine(), side = line > 0 ? 1 : -1;
    keeper.TransportTo({line - side, 0});
    {
        const RunningMatch running(match);
        ball.Kick(match.GetPlayer(1009), {line - 22 * side, 0, 0}, {side * 20, 2, 2}, 0);
        ball.SetKickType(BallKickType::Shoot);
    }
    const auto judged = [&]() -> JudgeGKCatchingBallMovePoint& {
        const RunningMatch running(match);
        return getJudgeGKCatchingBallMovePoint(keeper);
    };
    steps(1);
    EXPECT_TRUE(judged().IsInReactionTime());
    EXPECT_TRUE(judged().isExpendgoalOn(keeper));
    for (int frame = 0; frame < 20 && judged().IsInReactionTime(); ++frame) steps(1);
    EXPECT_FALSE(judged().IsInReactionTime());
    EXPECT_GT(judged().movePoint.y, 0.5_x) << "the ball flies to that side";
    EXPECT_LT(judged().movePoint.y, 3);
}

}  // namespace
