// The sides of a coach match: whom they steer, who marks and supports whom, and where they belong.
#include "coach/team/match_team.h"

#include "coach/match/football.h"
#include "coach/match/game_match.h"
#include "coach/match/match_ground.h"
#include "coach/set_up.h"
#include "coach/team/calculators.h"
#include "football/sync_setting.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"

namespace {

/// Everybody stands in his place of the formation. A has the ball, and attacks towards +x.
struct CoachTeams : RealMatches {
    PlayedCoachMatch played{(startCoachModules(), coachSetUp(readSetUp("derby")))};
    CGameMatch& match = played.match;
    RunningCoachMatch draws{match};
    CFootball& ball = *match.ball;
    CMatchTeam &a = *match.TeamA, &b = *match.TeamB;
    CPlayer &passer = *match.GetPlayer(1006), &mate = *match.GetPlayer(1009);

    CoachTeams() {
        match.changeRunning();
        a.SetAttackState(true, true);
        b.SetAttackState(false, true);
        putBall({});
        frame();
        for (CPlayer* player : match.playerList) player->TransportTo(player->GetBasePosition());
    }
    void putBall(XVector2 place) { ball.reset({place.x, ball.radius, place.y}); }
    void frame() {
        match.realTimePassed += SyncSetting::interval;
        ball.LogicUpdate();
        for (CMatchTeam* team : {&a, &b}) team->LogicUpdate(SyncSetting::interval);
        ball.onPredictUpdate(SyncSetting::interval);
    }
};

TEST_F(CoachTeams, SteerWhoHasTheBallOrGetsIt) {
    match.authorityController = &passer;
    frame();
    EXPECT_EQ(a.GetControllPlayer(), &passer);
    a.SetRecivePassPlayer(&passer, &mate);
    match.authorityController = nullptr;
    frame();
    EXPECT_EQ(a.GetControllPlayer(), &mate);
    match.authorityController = match.GetPlayer(2005);
    frame();
    EXPECT_EQ(a.GetControllPlayer(), &mate) << "the other side's man does not count";
}

/// A long pass along the ground leaves the steered defender behind: who is where it goes takes over.
TEST_F(CoachTeams, StopAPassWithWhoIsWhereItGoes) {
    CPlayer &beaten = *match.GetPlayer(2007), &next = *match.GetPlayer(2005);
    passer.TransportTo({-10, 20});
    putBall({-10, 20});
    match.authorityController = &passer;
    beaten.TransportTo({-8, 20});
    next.TransportTo({15, 20});
    for (CPlayer* player : b.playerList) player->SetTargetMovePoint(player->position2D());
    b.SetControllPlayer(&beaten);
    frame();
    ball.Kick(&passer, {20, 0, 0});
    ball.SetKickType(BallKickType::Pass).SetTargetPoint({15, 0, 20});
    match.authorityController = nullptr;
    for (int i = 0; i < 15 && b.GetControllPlayer() == &beaten; ++i) frame();
    EXPECT_EQ(b.GetControllPlayer(), &next);
}

TEST_F(CoachTeams, MeetAHighBallWhereItComesDown) {
    CPlayer& next = *match.GetPlayer(2005);
    match.authorityController = &passer;
    frame();
    ball.Kick(&passer, {12, 12, 0});
    ball.SetKickType(BallKickType::PassHigh);
    XNumber fall;
    const XVector2 landing = ball.GetBouncePointByIndex(0, fall);
    next.TransportTo(landing);
    ball.SetTargetPoint({landing.x, 0, landing.y});
    frame();
    EXPECT_TRUE(ball.IsHighBallNow);
    HighBallSwitch(b);
    EXPECT_EQ(b.passHighFutureController, &next);
    b.passHighFutureControllerBallKickCount = ball.kickedCount;
    HighBallSwitch(b);
    EXPECT_EQ(b.passHighFutureController, nullptr) << "only once for each ball";
}

/// However strong who stands beside him: a shot that he shall catch would go in.
TEST_F(CoachTeams, DoNotShoveTheirGoalkeeper) {
    CPlayer &keeper = *match.GetPlayer(2000), &back = *match.GetPlayer(2003);
    keeper.info->config.strong = 0;
    match.changeState({MatchStateEnum::eRunning}, 100);
    const auto wayOf = [&](CPlayer& man, CPlayer& other) {
        const XVector2 place = man.position2D();
        man.SetTargetMovePoint(place);
        man.TransportTo(place);
        mate.TransportTo({});
        other.TransportTo(place + XVector2(0, 1));
        match.FixedUpdate();
        return XVector2::Distance(man.position2D(), place);
    };
    EXPECT_LT(wayOf(keeper, back), 0.1_x);
    EXPECT_GT(wayOf(keeper, mate), 0.1_x);
    match.authorityController = &back;
    a.SetAttackState(false, true);
    b.SetAttackState(true, true);
    b.SetControllPlayer(&back);
    EXPECT_GT(wayOf(keeper, back), 0.1_x) << "who has the ball could not reach it";
}

TEST_F(CoachTeams, MarkWhoIsDangerous) {
    for (int i = 0; i < 5; ++i) frame();
    int marked = 0;
    for (const CPlayer* attacker : a.playerList) {
        const CPlayer* const marker = b.defenseMatrixData->GetPlayerDefenser(attacker);
        if (!marker) continue;
        ++marked;
        EXPECT_EQ(marker->team, &b);
        EXPECT_FALSE(marker->IsGk() || marker == b.GetControllPlayer()) << marker->ID;
        EXPECT_FALSE(attacker->IsGk() || attacker == a.GetControllPlayer()) << attacker->ID;
    }
    EXPECT_GE(marked, 4);
}

TEST_F(CoachTeams, OfferThemselvesForAThrowInAndAreMarked) {
    match.ballOutPosition = {5, 0, match.groundData->height / 2};
    ball.reset(match.ballOutPosition);
    match.changeStateNow({MatchStateEnum::eThrowIning, TeamCamp::A});
    match.authorityController = &passer;
    a.throwInSupportData->Reset();
    for (CMatchTeam* team : {&a, &b}) team->UpdateThrowInData();
    std::vector<int> supporters;
    for (const auto& support : a.throwInSupportData->supportDataList) {
        supporters.push_back(support.supporterID);
        EXPECT_TRUE(match.comGround->CheckIn(support.supportPos));
        EXPECT_LE(XVector2::Distance(support.supportPos, ball.position2D()), 25);
        const XVector2 nearest = b.GetNearest(support.supportPos)->position2D();
        EXPECT_GT(XVector2::Distance(nearest, support.supportPos), 1.5_x) << "section " << support.section;
    }
    std::ranges::sort(supporters);
    EXPECT_EQ(supporters.size(), 3u);
    EXPECT_TRUE(std::ranges::adjacent_find(supporters) == supporters.end()) << "nobody goes to two places";
    EXPECT_FALSE(std::ranges::count(supporters, passer.ID) || std::ranges::count(supporters, 1000));
    EXPECT_TRUE(b.throwInSupportData->supportDataList.empty());

    int markers = 0;
    for (const CPlayer* defender : b.playerList) {
        const CPlayer* const man = b.throwInObstructData->GetThrowInObstructTarget(defender);
        markers += man != nullptr;
        EXPECT_NE(man, &passer) << "he throws";
    }
    EXPECT_GE(markers, 3);
}

TEST_F(CoachTeams, ChangeEndsAtHalfTime) {
    using enum GroundDataConfig::FormationData::FormationType;
    const auto box = [&] { return a.GetRegion(GroundDataConfig::RegionData::PenaltyArea)->Center(); };
    const XVector2 kickoff = a.GetKickoffPosition(3, Attack), area = box(), spot = a.penaltyPosition;
    const XNumber goal = a.OwnDoor->getCenter().x, line = a.GetBottomLine(), left = a.GetLeftSideLine();
    const XVector2 place = a.GetAttackPosition(FormationPoint::Three);
    a.changeSide();
    b.changeSide();
    EXPECT_EQ(a.GetKickoffPosition(3, Attack), -kickoff);
    EXPECT_EQ(box(), -area);
    EXPECT_EQ(a.penaltyPosition, -spot);
    EXPECT_EQ(a.OwnDoor->getCenter().x, -goal);
    EXPECT_EQ(a.GetBottomLine(), -line);
    EXPECT_EQ(a.GetLeftSideLine(), -left);
    frame();
    EXPECT_LE(XVector2::Distance(a.GetAttackPosition(FormationPoint::Three), -place), 1);
    EXPECT_EQ(a.GetForwardDir(), XVector2::left);
}

}  // namespace
