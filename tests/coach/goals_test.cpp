// What footballers of a coach match do when they are told to: each head goal is a whole action.
#include "coach/goals/goal.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/set_up.h"
#include "coach/team/match_team.h"
#include "football/sync_setting.h"
#include "match/kinds/set_up.h"
#include "match/pitch/goal_door.h"
#include "match/real_match.h"

namespace {

using enum CXGoalHeadTypeEnum;

/// One footballer acts, and the ball rolls; all others stand where they are put.
struct CoachGoals : RealMatches {
    PlayedCoachMatch played{(startCoachModules(), coachSetUp(readSetUp("derby")))};
    CGameMatch& match = played.match;
    RunningCoachMatch draws{match};
    CFootball& ball = *match.ball;
    CPlayer &host = *match.GetPlayer(1005), &mate = *match.GetPlayer(1006), &keeper = *match.GetPlayer(1000);
    const XVector2 ahead = host.team->GetForwardDir();

    CoachGoals() {
        match.changeRunning();
        for (CPlayer* player : match.playerList) player->TransportTo({0, -30});
    }
    void putBall(XVector2 place) { ball.reset({place.x, ball.radius, place.y}); }
    void act(CPlayer& player, CXGoalHeadTypeEnum goal) {
        match.realTimePassed += SyncSetting::interval;
        player.RecordUpdate();
        ball.LogicUpdate();
        player.ExpectHeadGoalType = goal;
        player.LogicUpdate();
        ball.onPredictUpdate(SyncSetting::interval);
    }
    /// Seconds until he plays the ball; -1 when he doesn't within ten.
    XNumber timeUntilKick(CPlayer& player, CXGoalHeadTypeEnum goal) {
        const int before = ball.kickedCount;
        const XNumber start = match.realTimePassed;
        while (match.realTimePassed - start < 10) {
            act(player, goal);
            if (ball.kickedCount != before) return match.realTimePassed - start;
        }
        return -1;
    }
};

TEST_F(CoachGoals, RunToTheBallAndPlayIt) {
    struct Case {
        CXGoalHeadTypeEnum goal;
        BallKickType kick;
        XNumber wait;                                  ///< seconds that he lets pass before he takes a restart
        bool flies = false;
    };
    for (const auto& [goal, kick, wait, flies] : {
             Case{Top_Dribble, BallKickType::Dribble, 0}, Case{Top_StopBall, BallKickType::StopBall, 0},
             Case{Top_Pass, BallKickType::Pass, 0}, Case{Top_PassThrough, BallKickType::PassThrough, 0},
             Case{Top_PassHigh, BallKickType::PassHigh, 0, true}, Case{Top_Shoot, BallKickType::Shoot, 0, true},
             Case{Top_CornerKick, BallKickType::CornerKick, 3}, Case{Top_FreeKick_InDirect, BallKickType::FreeKick, 3},
             Case{Top_PenaltyKick, BallKickType::PenaltyKick, 3}, Case{Top_ThrowIn, BallKickType::ThrowIn, 3}}) {
        const bool isRestart = wait > 0;
        host.TransportTo({});
        mate.TransportTo(ahead * 20);
        putBall(isRestart ? ahead : ahead * 5);
        host.passTarget = &mate;
        host.passPosition = mate.position2D();
        host.dribbleDirection = host.shootDirection = ahead;
        host.shootForce = 50;
        act(host, Top_None);

        const XNumber time = timeUntilKick(host, goal);
        EXPECT_GE(time, wait) << nameOf(goal);
        EXPECT_LT(time, wait + 2.5_x) << nameOf(goal);
        EXPECT_EQ(ball.LastKickType(), kick) << nameOf(goal);
        act(host, Top_None);
        act(host, Top_None);
        const XNumber speed = XVector2::Dot(ball.curVelocity.xz(), ahead);
        EXPECT_EQ(speed > 3, kick != BallKickType::StopBall) << nameOf(goal) << " at " << speed;
        EXPECT_TRUE(isRestart || (ball.position.y > ball.radius * 2) == flies) << nameOf(goal);
    }
}

/// The script decides. Out of his box he leaves the ball alone.
TEST_F(CoachGoals, KeepersCatchOrParry) {
    const XVector2 goal = keeper.GetDefenseDoor().getCenter();
    const auto shootAtHim = [&](bool saves, XNumber fromLine) {
        keeper.TransportTo(goal + ahead * fromLine);
        putBall(goal + ahead * (fromLine + 12));
        ball.Kick(&mate, (-ahead * 15).x0z());
        ball.SetKickType(BallKickType::Shoot);
        keeper.IsKickBallSuccessfully = saves;
        for (int frame = 0; frame < 40 && ball.CheckKickType(BallKickType::Shoot); ++frame)
            act(keeper, Top_GK_CatchingBall);
        return ball.LastKickType();
    };
    EXPECT_EQ(shootAtHim(true, 3), BallKickType::CatchingBallSuccess);
    EXPECT_EQ(match.GameStateType(), MatchStateEnum::eCatchingBall);
    match.changeRunning();
    EXPECT_EQ(shootAtHim(false, 3), BallKickType::CatchingBallKeepOff);
    EXPECT_NE(shootAtHim(true, 25), BallKickType::CatchingBallSuccess);

    // With the ball in his hands he walks out, and punts it once.
    keeper.TransportTo(goal + ahead * 3);
    putBall(keeper.position2D());
    const int before = ball.kickedCount;
    EXPECT_GE(timeUntilKick(keeper, Top_GK_KeeperControll), 3);
    for (int frame = 0; frame < 20; ++frame) act(keeper, Top_GK_KeeperControll);
    EXPECT_EQ(ball.kickedCount, before + 1);
    EXPECT_GT(XVector2::Distance(ball.position2D(), keeper.position2D()), 5);
}

TEST_F(CoachGoals, RunnersGetUpSpeedAndStop) {
    host.TransportTo({});
    host.formationCurrent = mate.formationCurrent;
    XNumber longest, lastStep;
    host.team->SetAttackState(true, true);
    int frames = 0;
    const auto step = [&] { return XVector2::Distance(host.position2D(), host.lastPosition.xz()); };
    for (; frames < 400 && !host.IsArrive; ++frames) {
        act(host, Top_ResetPosition);
        EXPECT_LE(step() - lastStep, 0.02_x) << "frame " << frames << ": he speeds up by 10 m/s² at most";
        lastStep = step();
        longest = std::max(longest, lastStep);
    }
    EXPECT_TRUE(host.IsArrive);
    EXPECT_LE(longest, 0.42_x) << "nobody runs faster than 8.2 m/s";
    EXPECT_LE(XVector2::Distance(host.position2D(), host.GetBasePosition()), 1.5_x);
}

TEST_F(CoachGoals, NobodyRunsOnAsFastAsHeIsShoved) {
    host.TransportTo({});
    host.SetTargetMovePoint(ahead * 30);
    act(host, Top_None);
    host.MoveTo(host.position2D() + ahead);
    act(host, Top_ResetPosition);
    EXPECT_LT(host.moveSpeed, 9);
}

/// His man is far away.
TEST_F(CoachGoals, MarkersKeepTheirPlaceUntilTheirManComes) {
    CPlayer& marker = *match.GetPlayer(2003);
    marker.TransportTo(marker.GetBasePosition() - ahead * 10);
    marker.SetTargetMovePoint(marker.position2D());
    marker.AITarget = &host;
    for (int frame = 0; frame < 200; ++frame) act(marker, Top_DefenceNoneControllerPlayer);
    EXPECT_LE(XVector2::Distance(marker.position2D(), marker.GetBasePosition()), 1.5_x);
}

/// Where he will come through their line, not where he is now.
TEST_F(CoachGoals, DefendersDropBackIntoTheirMansWay) {
    CPlayer& defender = *match.GetPlayer(2003);
    CMatchTeam& defence = *defender.team;
    putBall(defence.OwnDoor->getCenter() - ahead * 20);
    ball.LogicUpdate();
    defence.LogicUpdate(SyncSetting::interval);
    const XVector2 place = XVector2(defence.GetDefenseNeedGoBackLine(), 25) - ahead * 8;
    host.TransportTo(place);
    defender.AITarget = &host;
    act(defender, Top_ContractDefence);
    const XVector2 way = defender.targetMovePoint - place;
    EXPECT_EQ(defender.targetMovePoint.x, defence.GetDefenseNeedGoBackLine());
    EXPECT_LT(XVector2::Angle(way, host.GetAttackDir()), 1);
    EXPECT_LT(way.y, -1) << "he runs towards the goal, too";
}

TEST_F(CoachGoals, TreesAreChecked) {
    const auto problemOf = [](const char* node) {
        std::string all = R"({"headGoals": [)";
        for (const EnumNames::Value& head : enumNames(CXGoalHeadTypeEnum()).all()) {
            const std::string tree = head.name == "Top_Pass" ? node : R"({"goalType": "Idle"})";
            all += R"({"headGoalType": ")" + head.name + R"(", "node": )" + tree + "},";
        }
        all.back() = ']';
        try {
            checkCoachGoals(all + "}");
        } catch (const std::runtime_error& error) { return std::string(error.what()); }
        return std::string();
    };
    EXPECT_EQ(problemOf(R"({"goalType": "FreeMove"})"), "");
    for (const auto& [node, problem] : {
             std::pair(R"({"goalType": "FreeMove", "pChilds": [{"goalType": "Idle"}]})", "目标配置错误"),
             std::pair(R"({"goalType": 5452})", "goalType: 5452, headType: 1051"),
             std::pair(R"({"headReference": true, "goalHeadType": "Top_Pass"})", "leads back to itself")})
        EXPECT_NE(problemOf(node).find(problem), std::string::npos) << problemOf(node);
}

}  // namespace
