// How play stops and begins again in a whole match, with the real data.
#include <set>

#include "config/tables/contact.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/headless/thumb.h"
#include "match/input/manual_control.h"
#include "match/kinds/set_up.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/real_match.h"
#include "match/states/free_kick.h"
#include "match/states/set_pieces.h"
#include "match/states/whistle.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/touches/shots.h"
#include "modules/formations.h"

namespace {

using enum MatchStateEnum;
using Kick = BallKickType;
using Restarts = RealMatches;

/// Side A is on the left and kicks off.
struct Played : PlayedMatch {
    std::vector<MatchStateEnum> states;                // each time that another one was on after a frame

    explicit Played(MatchInfo of = readSetUp("derby")) : PlayedMatch(std::move(of)) {}
    bool stepUntil(MatchStateEnum state, int frames = 600) {
        for (; frames > 0 && match.GameStateType() != state; --frames) {
            step();
            if (states.empty() || states.back() != match.GameStateType()) states.push_back(match.GameStateType());
        }
        return match.GameStateType() == state;
    }
    /// The ball flies off as if he had played it.
    void kickAs(int kicker, Kick type, XVector3 from, XVector3 velocity) {
        kick(velocity, from);
        match.ball->setLastKickPlayer(match.GetPlayer(kicker));
        match.ball->setLastKickType(type);
        match.ball->kickPoint = from.xz();
    }
};

TEST_F(Restarts, AMatchBeginsWithItsKickOff) {
    MatchInfo setUp = readSetUp("derby");
    setUp.skipOpenShow = false;
    Played played(setUp);
    ASSERT_TRUE(played.stepUntil(eMidfielderKickoff)) << "nobody wants to see the teams walk on";
    GameMatch& match = played.match;
    const MatchTeam &kicks = *match.TeamA, &others = *match.TeamB;
    for (int i = 0; i < 10; ++i) played.step();
    EXPECT_EQ(match.matchTimePassed, 0);
    EXPECT_EQ(match.authorityController, kicks.GetControllPlayer());
    EXPECT_LT(XVector2::Distance(kicks.GetControllPlayer()->position2D(), {}), 2);
    for (const Player* player : others.playerList) EXPECT_GT(player->position().x, 0) << player->ID;
    for (const Player* player : kicks.playerList) EXPECT_LT(player->position().x, 1) << player->ID;
    ASSERT_TRUE(played.stepUntil(eRunning));
    EXPECT_EQ(match.ball->LastKickType(), Kick::Kickoff);
    EXPECT_EQ(match.ball->pLastKickPlayer()->team, &kicks);
}

TEST_F(Restarts, WhatFollowsWhenTheBallIsOutOrInTheGoal) {
    struct Case {
        const char* what;
        int kicker;
        Kick kick;
        XVector3 from, velocity;
        std::vector<MatchStateEnum> states;            // after open play
        TeamCamp takes;
        XVector2 ball;                                 // where it lies then
        int taker = 0;                                 // if that is certain
    };
    constexpr TeamCamp A = TeamCamp::A, B = TeamCamp::B;
    const Case cases[] = {
        {"over the upper touch line",
         1007, Kick::Pass, {10, 0, 25}, {0, 0, 14}, {Dead, eThrowIning}, B, {10, 31.7_x}},
        {"beside the corner flag",
         2007, Kick::Pass, {47, 0, -25}, {0, 0, -14}, {Dead, eThrowIning}, A, {45.15_x, -31.7_x}},
        {"past the goal that they attack",
         1009, Kick::Shoot, {40, 0, 12}, {20, 1, 0}, {Dead, eGoalKick}, B, {42.65_x, 6}, 2000},
        {"past their own goal",
         2003, Kick::Clearance, {40, 0, -12}, {20, 1, 0}, {Dead, eCornerKick}, A, {47.8_x, -31.05_x}},
        {"the goalkeeper turns it round the post",
         1000, Kick::CatchingBallKeepOff, {-40, 0, 6}, {-20, 1, 0}, {eCornerKick}, B, {-47.8_x, 31.05_x}},
        {"a goal", 1009, Kick::Shoot, {38, 0, 1}, {20, 3, 0}, {Cheers, eMidfielderKickoff}, B, {}},
        {"an own goal", 1003, Kick::Clearance, {-38, 0, 1}, {-20, 3, 0}, {Cheers, eMidfielderKickoff}, A, {}},
        {"an indirect free kick into the goal",
         1009, Kick::FreeKick_InDirect, {38, 0, 1}, {20, 3, 0}, {Dead, eGoalKick}, B, {42.65_x, 6}, 2000},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Played played;
        played.openPlay();
        GameMatch& match = played.match;
        played.kickAs(c.kicker, c.kick, c.from, c.velocity);
        played.states.clear();
        ASSERT_TRUE(played.stepUntil(c.states.back()));
        played.step();
        std::erase(played.states, eRunning);
        EXPECT_EQ(played.states, c.states);
        EXPECT_EQ(match.CurrentState()->GetKickCamp(), c.takes);
        for (int i = 0; i < 600 && !match.authorityController; ++i) played.step();     // a save is shown again first
        EXPECT_LT(XVector2::Distance(match.ball->position2D(), c.ball), 0.05_x) << match.ball->position2D();
        const Player* const taker = match.authorityController;
        ASSERT_TRUE(taker);
        EXPECT_EQ(taker->camp, c.takes);
        EXPECT_EQ(taker, match.GetTeam(c.takes)->GetControllPlayer());
        EXPECT_LT(XVector2::Distance(taker->position2D(), match.ball->position2D()), 6.5_x);
        EXPECT_TRUE(!c.taker || taker->ID == c.taker) << taker->ID;
        for (const Player* player : match.playerList)
            EXPECT_FALSE(match.groundData->IsOut(player->position2D(), 4)) << player->ID;

        ASSERT_TRUE(played.stepUntil(eRunning)) << "he takes it: " << whereabouts(match);
        EXPECT_EQ(match.ball->pLastKickPlayer(), taker);
        const bool isWithGoodFoot = c.states.back() != eGoalKick || taker->getCurA3dCfg()->touchFoot == int(taker->expertFoot());
        EXPECT_TRUE(isWithGoodFoot);
    }
}

TEST_F(Restarts, WhatFollowsAFoul) {
    struct Case {
        const char* what;
        int fouler;
        XVector3 foul, ball;
        int owner;                                     // who has the ball, if anybody
        std::vector<MatchStateEnum> states;            // after open play
        TeamCamp takes;
        XVector2 restart;                              // where the ball lies then
    };
    constexpr TeamCamp A = TeamCamp::A, B = TeamCamp::B;
    const MatchStateEnum foul = FoulSliding;
    const Case cases[] = {
        {"in midfield", 1006, {-5, 0, 10}, {20, 0, -10}, 0, {foul, Dead, FreeKick_Direct}, B, {-5, 10}},
        {"before the goal", 2003, {25, 0, 5}, {0, 0, 0}, 0, {foul, Dead, FreeKick_Direct}, A, {25, 5}},
        {"in the fouler's penalty area", 1003, {-40, 0, 5}, {0, 0, 0}, 0, {foul, Dead, PenaltyKick}, B, {-37.15_x, 0}},
        {"in the other side's goal area", 1009, {45, 0, 2}, {0, 0, 0}, 0, {foul, Dead, eGoalKick}, B, {42.65_x, -6}},
        {"and they have the ball there", 1006, {25, 0, 10}, {25, 0, 10}, 2006, {foul, FreeKick_Quick}, B, {25, 10}},
        {"and they attack with it", 1006, {-10, 0, 10}, {-10, 0, 10}, 2006, {foul, eRunning}, A, {}},
        {"and they set off with it from their own half", 1006, {12, 0, 10}, {12, 0, 10}, 2006, {foul, eRunning}, A, {}},
        {"and it has got to a mate farther up", 1006, {28, 0, 10}, {0, 0, 10}, 2006, {foul, eRunning}, A, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Played played;
        played.openPlay();
        GameMatch& match = played.match;
        played.kick({}, c.ball);
        {
            const RunningMatch running(match);
            if (Player* const owner = match.GetPlayer(c.owner)) owner->TransportTo(c.ball.xz());
            Player* const fouler = match.GetPlayer(c.fouler);
            match.setFoulSliding({.foulPosition = c.foul, .player = fouler}, *match.GetTeam(c.takes)->playerList[5]);
            match.SetUpdateFlag(GameMatch::UpdateFlag::UpdateFoulSliding, true);
        }
        played.states.clear();
        ASSERT_TRUE(played.stepUntil(c.states[0]));
        match.authorityController = match.GetPlayer(c.owner);
        ASSERT_TRUE(played.stepUntil(c.states.back()));
        EXPECT_EQ(played.states, c.states);
        EXPECT_EQ(match.CurrentState()->GetKickCamp(), c.takes);
        if (match.GameStateType() == eRunning) continue;           // advantage
        played.step();
        EXPECT_LT(XVector2::Distance(match.ball->position2D(), c.restart), 0.05_x) << match.ball->position2D();
        const Player* const taker = match.authorityController;
        ASSERT_TRUE(taker);
        EXPECT_EQ(taker->camp, c.takes);
        EXPECT_LT(XVector2::Distance(taker->position2D(), match.ball->position2D()), 7.5_x);
    }
}

/// At first the ball goes along with the foot that rolls it there.
TEST_F(Restarts, AQuickFreeKickIsNotTakenBeforeTheBallIsRolledToItsPlace) {
    Played played;
    played.openPlay();
    GameMatch& match = played.match;
    Player &passer = *match.GetPlayer(1006), &taker = *match.GetPlayer(1007);
    {
        const RunningMatch running(match);
        match.changeState(FreeKick_Quick, TeamCamp::A, QuickFreeKick{&passer, &taker, {10, 0, 5}});
    }
    played.step();
    for (const auto style : {Football::KickBallStyle::Reset, Football::KickBallStyle::Normal}) {
        EXPECT_EQ(match.getAssignedPassPlayer(), &passer);
        const RunningMatch running(match);
        match.ball->kickStyle = style;
        match.ball->Kick(&passer, {5, 0, 0});
        match.ball->SetKickType(Kick::FreeKick2Point);
        match.ball->kickStyle = Football::KickBallStyle::Normal;
        played.step();
    }
    EXPECT_EQ(match.GameStateType(), FreeKick_Quick);
    EXPECT_FALSE(match.getAssignedPassPlayer()) << "now it is the taker's turn";
}

/// He still has to get there and to put the ball right, and his user cannot know for how long.
TEST_F(Restarts, WhoAsksForAQuickFreeKickTooEarlyGetsItAllTheSame) {
    MatchInfo setUp = readSetUp("derby");
    setUp.teamA->controllType = ControllerType::Manual;
    Played played(setUp);
    played.openPlay();
    GameMatch& match = played.match;
    Player& taker = *match.GetPlayer(1006);
    {
        const RunningMatch running(match);
        match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
        taker.TransportTo({-35, 5});
        match.ball->resetPos({-30, 0, 5});
        match.changeState(FreeKick_Quick, TeamCamp::A, QuickFreeKick{nullptr, &taker, {-30, 0, 5}});
    }
    ASSERT_TRUE(played.stepUntil(FreeKick_Quick));
    const std::vector<Thumb> press{{.frames = 4, .stick = {1, 0}, .holds = "Free_Pass_Quick"}};
    for (int frame = 1; frame < 100 && match.GameStateType() == FreeKick_Quick; ++frame) {
        played.frame.TeamAInputs = FrameInput{.Operation = wordOf(press, frame, match).word, .Command = {}};
        played.step();
    }
    EXPECT_EQ(match.GameStateType(), eRunning);
}

TEST_F(Restarts, AfterAFoulTheWhistleWaitsForAUsersManWhoWillBeFirstAtTheFreeBall) {
    for (const XVector2 his : {XVector2(4, 10), XVector2(-8, 10)}) {
        MatchInfo setUp = readSetUp("derby");
        setUp.teamA->controllType = ControllerType::Manual;
        Played played(setUp);
        played.openPlay();
        GameMatch& match = played.match;
        played.kickAs(2002, Kick::Capsule, {10, 0, 10}, {});
        {
            const RunningMatch running(match);
            for (Player* const player : match.playerList) if (!player->IsGk()) player->TransportTo({-10, player->position2D().y});
            match.GetPlayer(1009)->TransportTo(his);
            match.setFoulSliding({.foulPosition = {10, 0, 10}, .player = match.GetPlayer(2002)}, *match.GetPlayer(1005));
            match.SetUpdateFlag(GameMatch::UpdateFlag::UpdateFoulSliding, true);
        }
        played.states.clear();
        ASSERT_TRUE(played.stepUntil(FoulSliding));
        EXPECT_TRUE(played.stepUntil(his.x > 0 ? eRunning : Dead, 45)) << his;
        EXPECT_EQ(match.ball->pLastKickPlayer(), match.GetPlayer(his.x > 0 ? 1009 : 2002));
    }
}

/// They never stand still, so a marker may be a step behind or on the wrong side for a moment.
TEST_F(Restarts, AtACornerDefendersStandCloseToTheMenBeforeTheirGoal) {
    int men = 0, close = 0, goalSide = 0;
    for (const int side : {-20, 20}) {
        MatchInfo setUp = readSetUp("derby");
        setUp.teamA->controllType = ControllerType::Manual;        // who takes his time
        Played played(setUp);
        played.openPlay();
        GameMatch& match = played.match;
        {
            const RunningMatch running(match);
            match.ball->LastOutPosition = {50, 0, side};
            match.changeStateNoDead(eCornerKick, TeamCamp::A, match.ball->LastOutPosition);
        }
        const XVector2 goal = match.TeamB->OwnDoor->getCenter();
        const auto toGoal = [&](const Player* player) { return XVector2::Distance(player->position2D(), goal); };
        for (int frame = 0; frame < 100; ++frame) {
            played.step();
            if (frame < 50) continue;                  // on their way
            for (const Player* man : match.TeamA->playerList) {
                if (toGoal(man) > 14) continue;
                const auto marks = [&](const Player* other) {
                    return !other->IsGk() && XVector2::Distance(other->position2D(), man->position2D()) < 1.5_x;
                };
                ++men;
                close += std::ranges::any_of(match.TeamB->playerList, marks);
                goalSide += std::ranges::any_of(match.TeamB->playerList, [&](const Player* other) {
                    return marks(other) && toGoal(other) < toGoal(man);
                });
            }
        }
        ASSERT_EQ(match.GameStateType(), eCornerKick);
    }
    EXPECT_GE(men, 400);
    EXPECT_GE(close, men * 85 / 100);
    EXPECT_GE(goalSide, men * 60 / 100);
}

TEST_F(Restarts, AWallStandsTenMetresFromAFreeKickNearTheGoal) {
    for (const auto& [distance, men] : {std::pair{45, 0}, {35, 0}, {25, 2}, {20, 3}, {14, 4}, {10, 3}, {6, 2}}) {
        SCOPED_TRACE(distance);
        Played played;
        played.openPlay();
        GameMatch& match = played.match;
        const XVector3 place(match.TeamB->OwnDoor->getCenter().x - distance, 0, 15);
        {
            const RunningMatch running(match);
            match.changeStateNoDead(FreeKick_Direct, TeamCamp::A, place);
        }
        const std::span<Player* const> wall = match.CurrentState()->getWallPlayers();
        ASSERT_EQ(wall.size(), size_t(men));
        for (const Player* player : wall) {
            EXPECT_EQ(player->camp, TeamCamp::B);
            EXPECT_NEAR(float(XVector2::Distance(player->position2D(), place.xz())), 10, 0.3f);
        }
        const Player& taker = *match.getAssignedKickPlayer();
        EXPECT_NEAR(float(XVector2::Distance(taker.position2D(), place.xz())), 2, 0.05f);
        for (const Player* player : match.playerList) {
            const XNumber room = player->camp == TeamCamp::A ? 8.4_x : 9.4_x;
            EXPECT_TRUE(player == &taker || XVector2::Distance(player->position2D(), place.xz()) > room) << player->ID;
            EXPECT_TRUE(match.groundData->CheckIn(player->position2D())) << player->ID;
        }
        int told = 0;
        for (int i = 0; i < 50; ++i) {
            played.step();
            const int movement = match.TeamB->GetGoalkeeper()->animation.hash;
            told += std::ranges::any_of(ShootingNoGoalModule::Instance().GetGKRemindHashs(), [&](const auto& gesture) { return gesture.hash == movement; });
        }
        EXPECT_EQ(match.GameStateType(), FreeKick_Direct) << "it waits for the taker";
        EXPECT_TRUE(men == 0 || told > 15) << "the goalkeeper tells them where to stand: " << told;
        const RuntimeDefenceFreeKickData& marking = *match.TeamB->defenceFreeKickData;
        int marked = 0;
        for (const auto& [attacker, marker] : marking.pairs) {
            EXPECT_NE(attacker, &taker);
            EXPECT_FALSE(marker && match.amIAssignedWallPlayer(*marker)) << "he stands in the wall";
            marked += marker != nullptr;
        }
        EXPECT_GE(marked, 1);
        EXPECT_TRUE(marking.specialPlayer);
        EXPECT_TRUE(men == 0 || marking.lineDefencers.empty());
        ASSERT_TRUE(played.stepUntil(eRunning, 200)) << whereabouts(match);
        EXPECT_EQ(match.ball->pLastKickPlayer(), &taker);
    }
}

TEST_F(Restarts, TheWallIsInTheAirWhenAFreeKickPasses) {
    int men = 0, inAir = 0;
    for (int seed = 1; seed <= 12; ++seed) {
        MatchInfo setUp = readSetUp("derby");
        setUp.pRandomSeed = seed;
        Played played(setUp);
        played.openPlay();
        GameMatch& match = played.match;
        const XVector3 place(match.TeamB->OwnDoor->getCenter().x - 20, 0, 5);
        match.changeStateNoDead(FreeKick_Direct, TeamCamp::A, place);
        const std::span<Player* const> all = match.CurrentState()->getWallPlayers();
        const std::vector<Player*> wall(all.begin(), all.end());       // the state ends with the kick
        const auto away = [&] { return XVector2::Distance(match.ball->position2D(), place.xz()); };
        for (int i = 0; i < 300 && away() < 10; ++i) played.step();
        men += int(wall.size());
        for (const Player* man : wall) inAir += IsInAir(*man);
    }
    EXPECT_GE(men, 30);
    EXPECT_GT(inAir, men / 2);
}

/// The curtain needs a moment to fall, and by then the first one may have kicked.
TEST_F(Restarts, AUserGetsAnotherTakerOnlyForHisOwnKickAndWhileItWaits) {
    struct Case { const char* what; TeamCamp asks; bool isKicked, comes; };
    for (const Case& c : {Case{"in time", TeamCamp::A, false, true}, {"too late", TeamCamp::A, true, false},
                          {"the other side asks", TeamCamp::B, false, false}}) {
        SCOPED_TRACE(c.what);
        Played played;
        played.openPlay();
        GameMatch& match = played.match;
        {
            const RunningMatch running(match);
            match.changeStateNoDead(FreeKick_Direct, TeamCamp::A, XVector3(20, 0, 10));
        }
        const Player* const first = match.getAssignedKickPlayer();
        auto wish = std::make_shared<CmdReqChangePlayerId>();
        wish->playerId = first->ID == 1009 ? 1007 : 1009;
        (c.asks == TeamCamp::A ? played.frame.TeamAInputs : played.frame.TeamBInputs) = FrameInput{0, wish};
        played.step();
        played.frame.TeamAInputs.reset();
        played.frame.TeamBInputs.reset();
        match.kickOffed = c.isKicked;
        bool hasJumped = false;
        for (int frame = 0; frame < 40; ++frame) {
            const XVector2 before = match.GetPlayer(wish->playerId)->position2D();
            played.step();
            hasJumped |= XVector2::Distance(before, match.GetPlayer(wish->playerId)->position2D()) > 1;
        }
        EXPECT_EQ(hasJumped, c.comes);
        if (c.isKicked) continue;
        ASSERT_TRUE(match.getAssignedKickPlayer());
        EXPECT_EQ(match.getAssignedKickPlayer()->ID, c.comes ? wish->playerId : first->ID);
    }
}

/// The user's side has a free kick or a corner.
struct UsersKick : Played {
    explicit UsersKick(MatchStateEnum kind) : Played([] {
        MatchInfo setUp = readSetUp("derby");
        setUp.teamA->controllType = ControllerType::Manual;
        return setUp;
    }()) {
        openPlay();
        frame.TeamAInputs = FrameInput{};
        const RunningMatch running(match);
        match.ball->LastOutPosition = {49, 0, 6};
        match.changeStateNoDead(kind, TeamCamp::A, XVector3(20, 0, 10));
    }
};

TEST_F(Restarts, WhenAUserPicksAnotherTakerTheWallStays) {
    UsersKick played(FreeKick_Direct);
    GameMatch& match = played.match;
    const auto wall = [&] {
        const std::span<Player* const> men = match.CurrentState()->getWallPlayers();
        return std::vector(men.begin(), men.end());
    };
    const std::vector<Player*> first = wall();
    ASSERT_FALSE(first.empty());
    for (const int taker : {1007, 1008, 1009, 1006, 1007, 1005}) {
        {
            const RunningMatch running(match);
            match.CurrentState()->ChangeKickPlayer(taker);
        }
        for (int i = 0; i < 15; ++i) played.step();
        EXPECT_EQ(match.getAssignedKickPlayer()->ID, taker);
        EXPECT_EQ(wall(), first);
    }
}

TEST_F(Restarts, WhoWantsAnotherTakerAsHisTimeRunsOutHoldsNobodyUp) {
    UsersKick played(FreeKick_Direct);
    GameMatch& match = played.match;
    for (int i = 0; i < 400 && !(i > 20 && match.TeamA->pFreeKickTimeCountDown.getProperty() < 0.4_x); ++i) played.step();
    {
        const RunningMatch running(match);
        match.CurrentState()->ChangeKickPlayer(match.getAssignedKickPlayer()->ID == 1009 ? 1007 : 1009);
    }
    EXPECT_TRUE(played.stepUntil(eRunning, 100));
}

TEST_F(Restarts, WhoPicksAnotherTakerBeforeTheReplayOfACornerGetsHimAfterIt) {
    Played played;
    played.openPlay();
    GameMatch& match = played.match;
    for (int i = 0; i < 100; ++i) played.step();
    match.ball->LastOutPosition = {49, 0, 6};
    {
        const RunningMatch running(match);
        match.changeStateNoDead(eCornerKick, TeamCamp::A, CornerKickParam{.NeedReplay = true, .RealTime = match.realTimePassed});
    }
    auto wish = std::make_shared<CmdReqChangePlayerId>();
    wish->playerId = 1007;
    played.frame.TeamAInputs = FrameInput{0, wish};
    played.step();
    played.frame.TeamAInputs.reset();
    for (int i = 0; i < 1000 && !match.getAssignedKickPlayer(); ++i) played.step();
    ASSERT_TRUE(match.getAssignedKickPlayer());
    EXPECT_EQ(match.getAssignedKickPlayer()->ID, 1007);
    EXPECT_TRUE(played.stepUntil(eRunning));
}

TEST_F(Restarts, WhoTapsThePassAgainAndAgainTakesHisKick) {
    using enum CmdType;
    for (const auto& [kind, pass] : {std::pair(FreeKick_Direct, Free_Pass_Direct), std::pair(eCornerKick, Corner_Pass)}) {
        UsersKick played(kind);
        GameMatch& match = played.match;
        for (int i = 0; i < 240 && match.GameStateType() == kind; ++i) {
            InputWord word;
            word.addControllMode(match.TeamA->pControllMode.getProperty(), false);
            if (i % 3 == 0) word.addButton(match.comManual->poolOf(TeamCamp::A).getCommand(pass).mCodeVlue);
            played.frame.TeamAInputs = FrameInput{word.word};
            played.step();
        }
        EXPECT_EQ(match.GameStateType(), eRunning) << nameOf(kind);
    }
}

/// Side A passes to a man who stood behind the last defenders.
TEST_F(Restarts, WhoGetsThePassInAnOffsidePlaceIsPunished) {
    for (const bool isOffside : {true, false}) {
        Played played;
        played.openPlay();
        GameMatch& match = played.match;
        const auto touch = [&](int id, Kick type, XVector3 from, XVector3 velocity) {
            const RunningMatch running(match);
            match.ball->resetPos(from);
            match.ball->Kick(match.GetPlayer(id), velocity, {});
            match.ball->SetKickType(type);
            match.updateOffSide();
        };
        for (Player* player : match.TeamB->playerList)
            if (!player->IsGk()) player->TransportTo({20, player->position().z});
        match.GetPlayer(1009)->TransportTo({isOffside ? 30 : 19, 5});
        touch(1006, Kick::Pass, {0, 0, 0}, {15, 0, 2});
        played.step();
        touch(1009, Kick::StopBall, match.GetPlayer(1009)->position(), {});
        EXPECT_EQ(match.GameStateType(), isOffside ? OffSide : eRunning);
        if (!isOffside) continue;
        played.frame.TeamAInputs.emplace();            // side A has a user, who does not skip
        for (int i = 0; i < 100 && match.playMode != PlayMode::Replay; ++i) played.step();
        EXPECT_EQ(match.playMode, PlayMode::Replay) << "it is shown again";
        ASSERT_TRUE(played.stepUntil(FreeKick_InDirect));
        EXPECT_EQ(match.CurrentState()->GetKickCamp(), TeamCamp::B);
        EXPECT_EQ(match.TeamA->statiticsData->offsideCount, 1);
        EXPECT_LT(XVector2::Distance(match.ball->position2D(), {30, 5}), 0.2_x) << "where he stood then";
    }
}

TEST_F(Restarts, AnInterruptedMatchGoesOnWhereItWas) {
    struct Case { RebattleState state; MatchStateEnum restart; XVector2 ball; };
    for (const Case& c : std::vector<Case>{{RebattleState::MidKick, eMidfielderKickoff, {}},
                                           {RebattleState::ThrowInKick, eThrowIning, {10, 31.7_x}},
                                           {RebattleState::FreeKick, FreeKick_InDirect, {10, 11.2_x}},
                                           {RebattleState::CornerKick, eCornerKick, {-47.8_x, 31.05_x}}}) {
        SCOPED_TRACE(nameOf(c.state));
        MatchInfo setUp = readSetUp("derby");
        setUp.rebattleInfo = {.state = c.state, .start_time = 60, .ballPosX = 10, .ballPosZ = 31, .kickCamp = 2};
        setUp.rebattleInfo.teamA = {.score = 2, .scoreInfos = {"12'30\"|Somebody", "9|44"}, .redCards = {{1004, 1}}};
        Played played(setUp);
        ASSERT_TRUE(played.stepUntil(c.restart, 100));
        played.step();
        GameMatch& match = played.match;
        EXPECT_EQ(match.halfState, HalfType::SecondHalf);
        EXPECT_GE(match.matchTimePassed, 3600);
        EXPECT_EQ(match.TeamA->score, 2);
        EXPECT_EQ(match.TeamA->goalInfoList[1].scorer, match.GetPlayer(1009)->name);
        EXPECT_EQ(match.playerList.size(), 21u);
        EXPECT_EQ(match.CurrentState()->GetKickCamp(), TeamCamp::B);
        EXPECT_LT(XVector2::Distance(match.ball->position2D(), c.ball), 0.1_x) << match.ball->position2D();
    }
}

TEST_F(Restarts, ARedCardTakesAManOffTheMomentPlayRestsAndOthersFillHisPlace) {
    Played played;
    played.openPlay();
    GameMatch& match = played.match;
    match.SetFoulCard(match.GetPlayer(1000), ReferManCard::RedCard, true);
    EXPECT_EQ(match.playerList.size(), 22u);
    played.kickAs(1007, Kick::Pass, {10, 0, 25}, {0, 0, 14});
    ASSERT_TRUE(played.stepUntil(eThrowIning));
    played.step();
    EXPECT_EQ(match.playerList.size(), 21u);
    EXPECT_EQ(match.TeamA->playerList.size(), 10u);
    EXPECT_TRUE(match.TeamA->GetPlayer(FormationPoint::Zero)) << "somebody has to go between the posts";
}

TEST_F(Restarts, NobodyMarksAManWhoWasSentOff) {
    Played played;
    played.openPlay();
    GameMatch& match = played.match;
    Player* const off = match.GetPlayer(1009);
    match.SetFoulCard(off, ReferManCard::RedCard, true);
    played.kickAs(1007, Kick::Pass, {10, 0, 25}, {0, 0, 14});
    ASSERT_TRUE(played.stepUntil(eThrowIning));
    for (int frame = 0; frame < 600; ++frame) {
        played.step();
        for (const Player* man : match.TeamB->playerList) ASSERT_NE(Defencer(*man), off) << man->ID << " in frame " << frame;
    }
}

TEST_F(Restarts, WhoeverIsSentOffTheLeastImportantPlaceStaysEmpty) {
    for (const int formation : {34300, 43300, 53200}) {
        MatchInfo setUp = readSetUp("derby");
        setUp.teamA->formationID = formation;
        Played played(setUp);
        MatchTeam& team = *played.match.TeamA;
        const FormationPoint last{FormationModule::Instance().GetFormationKickerById(formation)->positionRank.back()};
        const std::vector<Player*> all = team.playerList;
        for (Player* off : all) {
            team.playerList = all;
            std::erase(team.playerList, off);
            team.CheckFormation();
            std::set<FormationPoint> taken;
            for (const Player* player : team.playerList) taken.insert(player->formationCurrent.formationPoint);
            EXPECT_EQ(taken.size(), 10u) << formation << " without " << off->ID;
            EXPECT_FALSE(taken.contains(last)) << formation << " without " << off->ID;
        }
        team.playerList = all;
    }
}

TEST_F(Restarts, WhenTheBallGoesOutJustAsTheRefereeLetsPlayGoOnHeGivesTheFreeKick) {
    Played played(readSetUp("derby"));
    GameMatch& match = played.match;
    played.openPlay();
    match.setFoulSliding({.foulPosition = {-5, 0, 10}, .player = match.GetPlayer(1005)}, *match.GetPlayer(2005));
    match.SetUpdateFlag(GameMatch::UpdateFlag::UpdateFoulSliding, true);
    ASSERT_TRUE(played.stepUntil(FoulSliding));
    match.ball->resetPos({-5, 0, 36});
    played.step();
    dynamic_cast<MatchState_FoulSliding&>(*match.CurrentState()).mSubState = MatchState_FoulSliding::SubState::JudgeAttackWin;
    EXPECT_TRUE(played.stepUntil(FreeKick_Direct));
}

/// Only his own device tells the server, but on both the match stops: or they would no longer play the same one.
TEST_F(Restarts, BetweenTwoPlayersTheSeventhManSentOffStopsBothMatches) {
    struct : BattleRoom {
        int admitted = 0;
        void admitDefeatForFouls() override { ++admitted; }
    } room;
    for (const TeamCamp own : {TeamCamp::A, TeamCamp::B}) {
        MatchInfo setUp = readSetUp("derby");
        setUp.pSyncType = FrameSyncType::PVP;
        setUp.mySide = own;
        Played played(setUp);
        GameMatch& match = played.match;
        match.room = &room;
        played.openPlay();
        for (const int off : {1007, 1008, 1009, 1010}) {
            EXPECT_FALSE(match.SetFoulCard(match.GetPlayer(off), ReferManCard::RedCard, false));
            match.RedCardShutPlayer();
        }
        match.setFoulSliding({.foulPosition = {-5, 0, 10}, .player = match.GetPlayer(1005)}, *match.GetPlayer(2005));
        match.SetUpdateFlag(GameMatch::UpdateFlag::UpdateFoulSliding, true);
        ASSERT_TRUE(played.stepUntil(FoulSliding));
        auto& foul = dynamic_cast<MatchState_FoulSliding&>(*match.CurrentState());
        foul.card = ReferManCard::RedCard;
        foul.mSubState = MatchState_FoulSliding::SubState::JudgeDefendWin;
        for (int i = 0; i < 100; ++i) played.step();
        EXPECT_EQ(match.GameStateType(), FoulSliding);
        EXPECT_EQ(room.admitted, 1);
        match.comManual->userOf(TeamCamp::A).isReplaced = true;
        EXPECT_TRUE(played.stepUntil(FreeKick_Direct)) << "a device that has gone can't admit it";
        EXPECT_EQ(match.TeamA->playerList.size(), 6u);
    }
}

TEST_F(Restarts, MostPenaltiesOfAComputerGoAtTheGoal) {
    int wide = 0;
    for (int seed = 1; seed <= 40; ++seed) {
        MatchInfo setUp = readSetUp("derby");
        setUp.pRandomSeed = seed;
        Played played(setUp);
        played.openPlay();
        GameMatch& match = played.match;
        match.changeStateNoDead(PenaltyKick, TeamCamp::A, XVector3());
        for (int i = 0; i < 200 && !match.ball->CheckKickType(Kick::PenaltyKick); ++i) played.step();
        ASSERT_TRUE(match.ball->CheckKickType(Kick::PenaltyKick));
        played.step();                                           // it has left his foot
        const GoalDoor& goal = *match.TeamB->OwnDoor;
        wide += XIntMath::Abs(match.ball->getPredictPosByX(goal.getCenter().x).z) > goal.HalfWidth();
    }
    EXPECT_LT(wide, 13);
}

TEST_F(Restarts, AShootOutEndsWhenOneSideCannotBeCaught) {
    MatchInfo setUp = readSetUp("derby");
    setUp.needPenaltyBattle = true;
    Played played(setUp);
    played.openPlay();
    MatchLocal_11v11& match = played.match;
    match.matchTimePassed = 5400;
    match.halfState = HalfType::SecondHalf;
    played.kickAs(1009, Kick::Pass, {}, {});                     // no goal is near
    // Side A scores with each kick, just inside the post where no goalkeeper gets. Side B never does.
    int kicks = 0;
    std::vector<int> takers;
    while (played.stepUntil(PenaltyKick, 400) && ++kicks < 20) {
        match.requestDropAuthorityControll = true;               // it has just bounced off the goalkeeper in his net
        played.step();
        EXPECT_EQ(match.authorityController, match.getAssignedKickPlayer());
        const bool isA = match.CurrentState()->GetKickCamp() == TeamCamp::A;
        takers.push_back(match.getAssignedKickPlayer()->ID);
        EXPECT_EQ(isA, kicks % 2 == 1);
        const XNumber end = match.ball->position.x > 0 ? 1 : -1;
        for (int i = 0; i < 20; ++i) played.step();
        played.kickAs(takers.back(), Kick::PenaltyKick, match.ball->position, {end * 30, isA ? 3 : 20, 7.5_x});
        while (match.GameStateType() == PenaltyKick) played.step();
    }
    EXPECT_EQ(kicks, 6) << "3:0, and side B has two left";
    EXPECT_EQ(match.TeamA->penaltyBattleScore, 3);
    EXPECT_EQ(match.TeamB->penaltyBattleScore, 0);
    EXPECT_EQ(match.TeamA->score, 0) << "the result stays a draw";
    EXPECT_EQ(match.GameStateType(), Leave);
}

TEST_F(Restarts, GoalsCountForTheSideThatAttacksThere) {
    Played played;
    played.openPlay();
    played.kickAs(1009, Kick::Shoot, {38, 0, 1}, {20, 3, 0});
    ASSERT_TRUE(played.stepUntil(Cheers));
    EXPECT_EQ(played.match.TeamA->score, 1);
    ASSERT_TRUE(played.stepUntil(eMidfielderKickoff));
    played.openPlay();
    played.kickAs(1003, Kick::Clearance, {-38, 0, 1}, {-20, 3, 0});
    ASSERT_TRUE(played.stepUntil(Cheers));
    EXPECT_EQ(played.match.TeamA->score, 1);
    EXPECT_EQ(played.match.TeamB->score, 1);
    EXPECT_EQ(played.match.TeamA->statiticsData->ownGoalCount, 1);
}

/// A half goes on while the ball is near the goal of those who defend.
TEST_F(Restarts, HalvesEndWhenNoGoalIsInDanger) {
    Played played;
    played.openPlay();
    GameMatch& match = played.match;
    match.godGetBall->disable = true;                    // side A defends, and nobody relieves it
    match.matchTimePassed = 2699;
    played.kickAs(1009, Kick::Pass, {-20, 0, 0}, {});
    for (int i = 0; i < 40; ++i) played.step();
    EXPECT_EQ(match.GameStateType(), eRunning);
    EXPECT_GT(match.firstHalfOverTime, 10);
    played.kickAs(1009, Kick::Pass, {20, 0, 0}, {});
    ASSERT_TRUE(played.stepUntil(eHalfTimeBreak));
    EXPECT_EQ(match.halfState, HalfType::SecondHalf);
    ASSERT_TRUE(played.stepUntil(eMidfielderKickoff));
    EXPECT_EQ(match.CurrentState()->GetKickCamp(), TeamCamp::B);
    EXPECT_FALSE(match.TeamA->isLeft()) << "they have changed ends";
    EXPECT_GT(match.TeamA->GetControllPlayer()->position().x, 0);

    played.openPlay();
    match.matchTimePassed = 5400;
    played.kickAs(1009, Kick::Shoot, {-30, 0, 10}, {-10, 2, 0});
    for (int i = 0; i < 10; ++i) played.step();
    EXPECT_EQ(match.GameStateType(), eRunning) << "a shot flies";
    played.kickAs(1009, Kick::Pass, {20, 0, 0}, {});     // now that is far from side B's goal
    ASSERT_TRUE(played.stepUntil(Leave));
    EXPECT_TRUE(match.over);
}

/// They have changed ends by then, and begin anew on those of the first half.
TEST_F(Restarts, AMatchThatIsResumedInTheSecondHalfGoesOnWhereItWasLeft) {
    Played left;
    left.openPlay();
    left.match.matchTimePassed = 2700;
    left.kickAs(1009, Kick::Pass, {20, 0, 0}, {});
    ASSERT_TRUE(left.stepUntil(eHalfTimeBreak) && left.stepUntil(eRunning));
    left.match.matchTimePassed = 2700;
    left.kickAs(2007, Kick::Pass, {38, 0, 25}, {0, 0, 14});
    ASSERT_TRUE(left.stepUntil(eThrowIning));
    left.step();
    ASSERT_TRUE(left.match.rebattleInfo);

    MatchInfo setUp = readSetUp("derby");
    setUp.rebattleInfo = *left.match.rebattleInfo;
    Played resumed(setUp);
    ASSERT_TRUE(resumed.stepUntil(eThrowIning));
    resumed.step();
    EXPECT_EQ(resumed.match.halfState, HalfType::SecondHalf);
    const auto toOwnGoal = [](const GameMatch& match) {
        return match.TeamA->OwnDoor->getDistance(match.ball->position);
    };
    EXPECT_LT(toOwnGoal(left.match), 40);
    EXPECT_LT(XIntMath::Abs(toOwnGoal(resumed.match) - toOwnGoal(left.match)), 2);
}

}  // namespace
