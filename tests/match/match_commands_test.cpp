// What frames bring to a match: the users' commands, and the play modes that they set or meet.
#include "football/commands.h"
#include "football/register.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/checks/difference.h"
#include "match/kinds/drills.h"
#include "match/kinds/match_factory.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/match_team.h"

namespace {

struct Frames : RealMatches {
    PlayedMatch played{readSetUp("derby")};
    GameMatch& match = played.match;

    Frames() { played.openPlay(); }
    /// One frame with a command of that side.
    template <class Command> void send(TeamCamp side, Command command) {
        auto& input = side == TeamCamp::A ? played.frame.TeamAInputs : played.frame.TeamBInputs;
        input = FrameInput{.Command = std::make_shared<Command>(std::move(command))};
        played.step();
        input.reset();
    }
};

TEST_F(Frames, CommandsCountForTheSideThatSentThemWhateverTheMatchIsDoing) {
    match.playMode = PlayMode::Pause;
    const int frameBefore = match.FrameIndex;
    CmdAutoControl byHand;
    byHand.isOwnerTeam = true;
    send(TeamCamp::B, byHand);
    EXPECT_EQ(match.TeamB->controllerType, ControllerType::Manual);
    EXPECT_EQ(match.TeamA->controllerType, ControllerType::AI) << "though this device is side A's";
    EXPECT_EQ(match.FrameIndex, frameBefore);

    match.playMode = PlayMode::Normal;
    CmdSwitchStickInput point;
    point.data = 62;                                   // the stick of side B
    point.direction = {0, 1};
    const Connection seen = match.LogicHook.add([&](int) {
        EXPECT_EQ(match.TeamB->switchStickInputDirection, XVector2(0, 1)) << "before anything else in the frame";
    });
    send(TeamCamp::A, point);
    EXPECT_EQ(match.FrameIndex, frameBefore + 1);
}

/// A changed phone may send what no window does. Both devices and the verification would play it.
TEST_F(Frames, AgainstAPersonOnlyTheThumbsOfASideSpeakForIt) {
    registerFootballRecords();
    played.setUp.pSyncType = FrameSyncType::PVP;
    CmdCards red;
    red.card = ReferManCard::RedCard;
    red.playerId = 1009;
    red.playerIdFoul = 2000;
    send(TeamCamp::A, red);
    EXPECT_TRUE(match.GetPlayer(2000));
    CmdFreeKickTest penalty;
    penalty.freeKickType = CmdFreeKickTest::FreeKickType::PenaltyKick;
    penalty.kickCamp = TeamCamp::A;
    send(TeamCamp::A, penalty);
    EXPECT_EQ(match.GameStateType(), MatchStateEnum::eRunning);

    CmdSubsAutoMode changes;
    changes.camp = TeamCamp::B;
    changes.mode = match.TeamB->subsAutoMode.getProperty() == SubsAutoMode::None ? SubsAutoMode::Auto : SubsAutoMode::None;
    send(TeamCamp::A, changes);
    EXPECT_NE(match.TeamB->subsAutoMode.getProperty(), changes.mode);
    send(TeamCamp::B, changes);
    EXPECT_EQ(match.TeamB->subsAutoMode.getProperty(), changes.mode);

    match.TeamB->controllerType = ControllerType::Manual;
    CmdAutoControl computer;
    computer.isOn = true;
    for (uint32_t word = 1; word < 300; ++word) {      // he is there
        played.frame.TeamBInputs = FrameInput{.Operation = word / 60};
        send(TeamCamp::A, computer);
        ASSERT_EQ(match.TeamB->controllerType, ControllerType::Manual) << word;
    }
    for (int frame = 0; frame < 102; ++frame) played.step();
    EXPECT_EQ(match.TeamB->controllerType, ControllerType::AI) << "side B has lost its player";
    played.frame.TeamBInputs = FrameInput{.Operation = 7};
    played.step();
    EXPECT_EQ(match.TeamB->controllerType, ControllerType::Manual) << "who is back";
}

TEST_F(Frames, SomebodyStandsInTheGoalWhenTheGoalkeeperIsSentOff) {
    CmdCards red;
    red.card = ReferManCard::RedCard;
    red.playerId = 1009;
    red.playerIdFoul = 2000;
    send(TeamCamp::A, red);
    CmdFreeKickTest penalty;
    penalty.freeKickType = CmdFreeKickTest::FreeKickType::PenaltyKick;
    penalty.kickCamp = TeamCamp::A;
    send(TeamCamp::A, penalty);
    for (int left = 300; left > 0 && match.GameStateType() != MatchStateEnum::PenaltyKick; --left) played.step();
    for (int frame = 0; frame < 60; ++frame) played.step();
    EXPECT_FALSE(match.GetPlayer(2000));
    const Player* const standIn = match.TeamB->GetGoalkeeper();
    ASSERT_TRUE(standIn && standIn->IsGk());
    EXPECT_GT(XIntMath::Abs(standIn->position().x), 40);
}

TEST_F(Frames, AReplayShowsThePastAndLeavesTheMatchAsItWas) {
    played.kick({12, 8, 3});
    for (int frame = 0; frame < 60; ++frame) played.step();
    std::vector<XVector3> places;                      // when play stopped
    const auto standing = [&] {
        std::vector<XVector3> all{match.ball->position, XVector3(match.realTimePassed, 0, 0)};
        for (const Player* player : match.playerList) all.push_back(player->position());
        return all;
    };
    bool hasEnded = false;
    XNumber earliest = 1000;
    const auto enter = [&] {                           // two seconds back, one second long, at half speed
        const RunningMatch running(match);
        match.EnterReplay(match.realTimePassed - 2, match.realTimePassed - 1, 0.5_x, [&] { places = standing(); },
                          [&] { EXPECT_EQ(standing(), places); hasEnded = true; });
        while (match.playMode == PlayMode::Normal) played.step();
    };
    const auto framesToTheEnd = [&] {
        int frames = 0;
        for (; match.playMode == PlayMode::Replay && frames < 200; ++frames) {
            played.step();
            earliest = std::min(earliest, match.realTimePassed);
        }
        EXPECT_TRUE(std::exchange(hasEnded, false));
        EXPECT_EQ(match.realTimePassed, places[1].x);
        return frames;
    };
    played.frame.TeamAInputs = FrameInput();           // somebody watches
    enter();
    EXPECT_NEAR(framesToTheEnd(), 38 + 20, 3) << "and the curtain";
    EXPECT_NEAR(float(places[1].x - earliest), 2, 0.1);
    played.step();
    EXPECT_EQ(match.realTimePassed, places[1].x + SyncSetting::interval);

    enter();
    played.frame.TeamAInputs.reset();                  // nobody does
    EXPECT_LT(framesToTheEnd(), 25);
}

TEST_F(Frames, APracticeBeginsItsDrillAgainAndAgain) {
    MatchInfo setUp = readSetUp("derby");
    setUp.pMatchType = MatchTypeEnum::Practice_11v11;
    const std::unique_ptr<GameMatch> practice = MatchFactory::create(setUp);
    practice->Create(setUp);
    practice->Back2Init();
    FrameInfo frame;
    const auto until = [&](MatchStateEnum state) {
        for (int left = 200; left > 0 && practice->GameStateType() != state; --left) practice->FixedUpdate(frame);
        return practice->GameStateType() == state;
    };
    const auto choose = [&](PracticeType type) {
        CmdReqChangePractice11PracticeType wish;
        wish.type = type;
        frame.TeamAInputs = FrameInput{.Command = std::make_shared<CmdReqChangePractice11PracticeType>(wish)};
        practice->FixedUpdate(frame);
        frame.TeamAInputs.reset();
    };
    choose(PracticeType::PenaltyKick_GK);
    ASSERT_TRUE(until(MatchStateEnum::PenaltyKick));
    for (int i = 0; i < 10; ++i) practice->FixedUpdate(frame);
    choose(PracticeType::CornerKick);
    ASSERT_TRUE(until(MatchStateEnum::eCornerKick));
    for (int i = 0; i < 40; ++i) practice->FixedUpdate(frame);
    EXPECT_LT(XIntMath::Abs(practice->TeamB->GetGoalkeeper()->position().z), 2) << "he takes no corner, nor comes short for one";
    for (int i = 0; i < 10; ++i) practice->FixedUpdate(frame);
    const XNumber corner = practice->ball->position.z;
    EXPECT_GT(XIntMath::Abs(corner), 20);

    {
        const RunningMatch running(*practice);
        practice->mStateMachine->changeState(MatchStateEnum::eRunning, TeamCamp::A, 0);
        practice->ball->reset({-20, 0, 0});            // cleared
    }
    ASSERT_TRUE(until(MatchStateEnum::eCornerKick));
    for (int i = 0; i < 10; ++i) practice->FixedUpdate(frame);
    EXPECT_LT(practice->ball->position.z * corner, 0) << "from the other side";
}

TEST_F(Frames, DrillsGoOnAndADuelBeginsAnewWhenPlayStops) {
    using enum MatchTypeEnum;
    std::unique_ptr<GameMatch> drill;
    MatchInfo setUp;
    FrameInfo frame;
    for (const MatchTypeEnum type : {Practice_1, Practice_2, Practice_Ball, Practice_Defense, Practice_StopBall, TestPass, Practice_GoalKeeper,
                                     Practice_FreeMove, Practice_1v1}) {
        drill = nullptr;                               // it goes by the old set-up
        setUp = readSetUp("derby");
        setUp.pMatchType = type;
        drill = MatchFactory::create(setUp);
        drill->Create(setUp);
        drill->Back2Init();
        for (int i = 0; i < 60; ++i) drill->FixedUpdate(frame);
        EXPECT_EQ(drill->GameStateType(), MatchStateEnum::eRunning) << nameOf(type);
    }
    Player& attacker = *drill->GetPlayer(1000);
    attacker.TransportTo({-10, 0});
    {
        const RunningMatch running(*drill);
        drill->changeState(MatchStateEnum::eThrowIning, TeamCamp::B);
    }
    drill->FixedUpdate(frame);
    EXPECT_GT(attacker.position().x, 14);
    EXPECT_EQ(drill->GameStateType(), MatchStateEnum::eRunning);
}

TEST_F(Frames, InTheDrillOfRunningAManGoesWhereTheUserPointsAndAnotherOneToAndFro) {
    MatchInfo setUp = readSetUp("derby");
    setUp.pMatchType = MatchTypeEnum::Practice_FreeMove;
    const std::unique_ptr<GameMatch> drill = MatchFactory::create(setUp);
    drill->Create(setUp);
    drill->Back2Init();
    const auto command = std::make_shared<CmdFreeMoveTrainPractice>();
    command->state = int(MoveState::ForwardMove);
    command->Rotations = drill->playerList[0]->rootAniCtrl->LocalRotations;
    command->HipY = drill->playerList[0]->rootAniCtrl->HipY;
    command->dis = 5;
    drill->FixedUpdate({.TeamAInputs = FrameInput{.Command = command}});
    const XVector2 there(-12, -9);
    dynamic_cast<MatchDrill&>(*drill).clickedPoint = [&] { return std::optional(there); };
    int turns = 0;
    bool goesRight = false;
    for (int i = 0; i < 400; ++i) {
        drill->FixedUpdate({});
        const XNumber speed = drill->playerList[1]->motionEntity.playerRealVelocity.x;
        if (XIntMath::Abs(speed) > 1) turns += std::exchange(goesRight, speed > 0) != (speed > 0);
    }
    EXPECT_LT(XVector2::Distance(drill->playerList[0]->position2D(), there), 1);
    EXPECT_GE(turns, 3);
}

TEST_F(Frames, AGoalkeeperIsShotAtAgainAndAgain) {
    int shots = 0, saves = 0;
    for (const int seed : {1, 2, 3}) {                 // in one drill he may well miss them all
        MatchInfo setUp = readSetUp("derby");
        setUp.pMatchType = MatchTypeEnum::Practice_GoalKeeper;
        setUp.pRandomSeed = seed;
        const std::unique_ptr<GameMatch> drill = MatchFactory::create(setUp);
        drill->Create(setUp);
        drill->Back2Init();
        const FrameInfo frame;
        bool isFlying = false;
        for (int i = 0; i < 1200; ++i) {
            drill->FixedUpdate(frame);
            saves += drill->ball->isKickedThisTime() && drill->ball->pLastKickPlayer() == drill->TeamA->GetControllPlayer();
            const XNumber speed = drill->ball->curVelocity.magnitude();
            shots += speed > 5 && !isFlying;
            isFlying = speed > 0;
        }
    }
    EXPECT_GE(shots, 12);
    EXPECT_LE(shots, 36);
    EXPECT_GE(saves, 1);
}

}  // namespace
