// What a user's thumbs make his footballer want.
#include "config/tables/contact.h"
#include "match/ball/football.h"
#include "match/input/manual_control.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "match/thumb.h"

namespace {

struct ManualControl : RealMatches {
    PlayedMatch played{readSetUp("derby")};
    GameMatch& match = played.match;
    MatchTeam& team = *match.TeamA;
    Player& man = *match.GetPlayer(1007);
    std::optional<RunningMatch> running;

    ManualControl() {
        played.openPlay();
        running.emplace(match);
        man.TransportTo({10, 0});
        man.setForward(XVector3::right);
        match.ball->resetPos({10.5_x, 0, 0});
        team.resetCamera();
    }
    /// What he wants after so many frames with this button and stick.
    XGoalHeadTypeEnum press(ControllMode mode, uint32_t button, XVector2 stick, int frames = 1) {
        InputWord word;
        word.addControllMode(mode, false);
        word.addButton(button);
        if (stick != XVector2()) word.addStick(stick);
        team.pControllMode.setProperty(mode);
        for (int frame = 0; frame < frames; ++frame) match.comManual->parsePlayerInput(word, man, SyncSetting::interval);
        return man.executionCom.inputGoalType;
    }
};

TEST_F(ManualControl, WhoPassesInTheFrameOfHisOwnFirstTouchHasTheBallNoLonger) {
    team.controllerType = ControllerType::Manual;
    team.SetControllPlayer(&man);
    for (Player* const passer : {&man, match.GetPlayer(2007)})         // a computer's man plays as fast against a user
        for (const BallKickType kick : {BallKickType::Dribble, BallKickType::PassThroughHigh}) {
            match.authorityController = passer;
            match.RequestGetBallControllAuthorityImmediately(*passer);
            match.ball->Kick(passer, {10, 8, 0});
            match.ball->SetKickType(kick);
            match.RequestDropBallControllAuthority();
            match.updateAuthority();
            EXPECT_EQ(match.authorityController, kick == BallKickType::Dribble ? passer : nullptr);
        }
}

TEST_F(ManualControl, TheStickRunsAndAChargedPassIsPlayedWhenItsButtonIsUp) {
    using enum XGoalHeadTypeEnum;
    team.isAttacking = true;
    EXPECT_EQ(press(ControllMode::Attack, 0, {0, 1}), Top_FreeMoves);
    EXPECT_GT(man.motionEntity.pMoveTargetPoint.z, man.position().z + 3) << "up on the screen is across the pitch";

    Player& receiver = *match.GetPlayer(1009);
    receiver.TransportTo({25, 0});
    receiver.positionAfter200ms = receiver.positionAfter400ms = receiver.position();
    for (Player* other : match.playerList)
        if (other != &man && other != &receiver) {
            other->TransportTo({-30, other->position2D().y});
            other->positionAfter200ms = other->positionAfter400ms = other->position();
        }
    EXPECT_EQ(press(ControllMode::Attack, 1, {1, 0}, 5), Top_Pass);
    EXPECT_FALSE(man.executionCom.passNeedNow);
    EXPECT_TRUE(man.pInputInfo.pIsCharging());
    EXPECT_EQ(press(ControllMode::Attack, 0, {1, 0}), Top_Pass);
    EXPECT_TRUE(man.executionCom.passNeedNow);
    EXPECT_EQ(man.executionCom.passTarget, &receiver);

    man.pInputInfo.clearAll();
    press(ControllMode::Attack, 0, {});
    EXPECT_EQ(press(ControllMode::Attack, 2, {1, 0}), Top_Shoot) << "in the other half";
    match.ball->resetPos({-20, 0, 0});
    EXPECT_EQ(press(ControllMode::Attack, 2, {1, 0}), Top_Clearance);
}

TEST_F(ManualControl, AKickWaitsForTheBallWithItsAimAndIsForgottenAfterASecondAndAHalf) {
    using enum XGoalHeadTypeEnum;
    team.isAttacking = true;
    match.authorityController = &man;
    press(ControllMode::Attack, 1, {0, 1}, 5);
    EXPECT_EQ(press(ControllMode::Attack, 0, {1, 0}, 28), Top_Pass);
    EXPECT_EQ(man.pInputInfo.chargingInputWorld, XVector3::forward) << "the stick says where he runs by now";
    EXPECT_NE(press(ControllMode::Attack, 0, {1, 0}, 5), Top_Pass);
}

TEST_F(ManualControl, FromAWingAHighPassIsACrossAndGoesWhenTheThumbIsUp) {
    Player& far = *match.GetPlayer(1009);
    man.TransportTo({38, 26});
    far.TransportTo({38, -4});
    far.positionAfter200ms = far.positionAfter400ms = far.position();
    match.ball->resetPos({38.5_x, 0, 26});
    team.isAttacking = true;
    for (const uint32_t button : {3, 7}) {
        Execution& wanted = man.executionCom;
        EXPECT_EQ(press(ControllMode::Attack, button, {0, -1}, 4), XGoalHeadTypeEnum::Top_PassHigh) << button;
        EXPECT_FALSE(wanted.passNeedNow) << button;
        press(ControllMode::Attack, 0, {0, -1});
        EXPECT_TRUE(wanted.passNeedNow) << button;
        EXPECT_EQ(wanted.passTarget, &far) << button;
        EXPECT_NE(wanted.biographyPointType, BiographyPointType::None) << button;
        man.pInputInfo.clearAll();
        press(ControllMode::Attack, 0, {});
        wanted.biographyPointType = BiographyPointType::None;
    }
}

TEST_F(ManualControl, DefendersPressTackleAndSwitch) {
    using enum XGoalHeadTypeEnum;
    match.setAttackers(TeamCamp::B, true);
    match.TeamB->mainMarkedPlayer = match.GetPlayer(2009);
    team.time_defenceChange = team.time_attackMode = -10;
    team.info->DefenceMode = 1;
    EXPECT_EQ(press(ControllMode::Defend, 62, {}), Top_ManualDefence);
    EXPECT_EQ(press(ControllMode::Defend, 0, {}), Top_FreeMoves);
    EXPECT_EQ(press(ControllMode::Defend, 3, {}), Top_Goto_Steal) << "from a stand neither his foot nor a slide gets there";
    match.ball->resetPos({40, 0, 0});
    press(ControllMode::Defend, 0, {}, 20);
    EXPECT_EQ(press(ControllMode::Defend, 3, {}), Top_Goto_Steal) << "from afar he runs at it, too";
    EXPECT_FALSE(team.isNeedManualSwitch);
    press(ControllMode::Defend, 6, {});
    press(ControllMode::Defend, 0, {}, 20);
    EXPECT_TRUE(team.isNeedManualSwitch);

    team.SetControllPlayer(&man);
    match.ball->resetPos({14, 0, 0});
    match.ball->Kick(match.GetPlayer(2009), {-2, 14, 0});
    match.TeamB->GetControllPlayer()->motionEntity.attackFutureController = 2008;
    EXPECT_EQ(press(ControllMode::Defend, 0, {}), Top_ManualDefence) << "it comes down near him";
    EXPECT_EQ(press(ControllMode::Defend, 0, {1, 0}), Top_FreeMoves) << "his user wants him elsewhere";
}

TEST_F(ManualControl, WhoRunsAtABallThatBouncesOffAnOpponentFightsForIt) {
    using enum XGoalHeadTypeEnum;
    constexpr XVector2 there(1, 0), elsewhere(-1, 0);
    Player& opponent = *match.GetPlayer(2009);
    team.controllerType = ControllerType::Manual;
    team.SetControllPlayer(&man);
    team.time_defenceChange = -10;
    opponent.TransportTo({13.5_x, 0});                              // nearer to it than he is
    const auto wants = [&](BallKickType touch, Player* owner, XVector2 stick) {
        match.ball->resetPos({13, 0, 0});
        match.ball->Kick(&opponent, {1, 0, 0});
        match.ball->SetKickType(touch);
        match.authorityController = owner;
        return press(ControllMode::Defend, 0, stick);
    };
    EXPECT_EQ(wants(BallKickType::Capsule, nullptr, there), Top_GetBall);
    EXPECT_EQ(wants(BallKickType::Capsule, &opponent, there), Top_GetBall) << "he stands at it, and has not played it yet";
    EXPECT_EQ(wants(BallKickType::Dribble, &opponent, there), Top_FreeMoves) << "he has it, and his user does not press";
    EXPECT_EQ(wants(BallKickType::Capsule, nullptr, elsewhere), Top_FreeMoves);
}

TEST_F(ManualControl, ALowShotStaysLowHoweverHardItIs) {
    team.controllerType = ControllerType::Manual;
    match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
    team.SetControllPlayer(&man);
    for (Player* opponent : match.TeamB->playerList) opponent->TransportTo({-20, opponent->position2D().y});
    man.TransportTo({34, 2});
    match.ball->resetPos({34.5_x, 0, 2});
    running.reset();
    XNumber highest, fastest;
    for (int frame = 0; frame < 40 && match.ball->position2D().x < 49; ++frame) {
        InputWord word;
        word.addControllMode(team.pControllMode.getProperty(), false);
        word.addStick({1, 0});
        if (frame < 12) word.addButton(9);
        played.frame.TeamAInputs = FrameInput{.Operation = word.word};
        played.step();
        highest = std::max(highest, match.ball->position.y);
        fastest = std::max(fastest, match.ball->curVelocity.magnitude());
    }
    EXPECT_GT(fastest, 16) << "he has shot, and hard";
    EXPECT_LT(highest, 0.7_x);
}

/// An opponent plays the ball away just before his foot is there.
TEST_F(ManualControl, WhoSlidesToAnotherShotMissesABallThatIsGone) {
    team.controllerType = ControllerType::Manual;
    match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
    team.SetControllPlayer(&man);
    man.TransportTo({25, 0});
    match.ball->resetPos({27, 0, 0});
    running.reset();
    Player& opponent = *match.GetPlayer(2005);
    const Connection plays = match.hook_onLogicUpdatePrePlayer.add([&](XNumber) {
        const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
        const bool isNearly = touch && touch->isKick() && touch->preJudgeTime - man.CurMotionTime() < SyncSetting::interval;
        if (isNearly && match.ball->kickedCount == 0) match.ball->Kick(&opponent, {0, 0, 20});
    });
    for (int frame = 0; frame < 15; ++frame) {
        InputWord word;
        word.addControllMode(team.pControllMode.getProperty(), false);
        word.addStick({1, 0});
        if (frame < 8) word.addButton(frame < 2 ? 2 : 8);
        played.frame.TeamAInputs = FrameInput{.Operation = word.word};
        played.step();
    }
    EXPECT_EQ(match.ball->pLastKickPlayer(), &opponent);
}

TEST_F(ManualControl, TheButtonsStayThoseOfAttackUntilSomebodyHasStoppedAShot) {
    team.controllerType = ControllerType::Manual;
    team.SetControllPlayer(&man);
    running.reset();
    const auto after = [&](int frames) {
        while (frames-- > 0) played.step();
        return team.pControllMode.getProperty();
    };
    const auto kick = [&](BallKickType type) {
        match.authorityController = nullptr;
        match.ball->resetPos({20, 0, 0});
        match.ball->Kick(&man, {14, 0, 0});
        match.ball->SetKickType(type);
    };
    kick(BallKickType::Shoot);
    EXPECT_EQ(after(12), ControllMode::Attack);
    kick(BallKickType::Pass);
    EXPECT_EQ(after(9), ControllMode::Attack) << "their goalkeeper will only just get it: that may change once more";
    EXPECT_EQ(after(5), ControllMode::Defend);
}

TEST_F(ManualControl, WhatTheirGoalkeeperThrowsIsDefendedUntilItIsNearlyHis) {
    team.controllerType = ControllerType::Manual;
    team.SetControllPlayer(&man);
    for (Player* opponent : match.TeamB->playerList) opponent->TransportTo({45, opponent->position2D().y});
    match.GetPlayer(1003)->TransportTo({0, 14});
    team.pControllMode.setProperty(ControllMode::Defend);
    running.reset();
    match.authorityController = nullptr;
    match.ball->resetPos({40, 0, 14});
    match.ball->Kick(match.GetPlayer(2000), {-17, 0, 0});
    match.ball->SetKickType(BallKickType::HandThrow);
    for (int frame = 0; frame < 10; ++frame) played.step();
    EXPECT_TRUE(team.haveGetBallPlayer) << "a mate is the first at it";
    EXPECT_EQ(team.pControllMode.getProperty(), ControllMode::Defend);
    for (int frame = 0; frame < 60 && team.pControllMode.getProperty() == ControllMode::Defend; ++frame) played.step();
    EXPECT_EQ(team.pControllMode.getProperty(), ControllMode::Attack);
    EXPECT_EQ(match.ball->pLastKickPlayer(), match.GetPlayer(2000)) << "he can ask for a pass before he has it";
}

/// As the game gives him this man, or a second later.
TEST_F(ManualControl, WhoAsksForAnotherManAsTheGameGivesHimOneHasPointedFromTheManBefore) {
    const uint32_t another = match.comManual->poolOf(TeamCamp::A).getCommand(CmdType::Defend_Switch).mCodeVlue;
    match.ball->resetPos({-40, 0, 0});                 // no pass can be meant
    match.realTimePassed += 10;
    for (const int since : {0, 1}) {
        press(ControllMode::Defend, 0, {});
        team.switchCoolTimer = match.realTimePassed - since;
        press(ControllMode::Defend, another, {1, 0});
        const XVector3 first = man.pInputInfo.chargingInputWorld;
        match.realTimePassed += SyncSetting::interval;
        press(ControllMode::Defend, another, {0, 1});
        EXPECT_EQ(man.pInputInfo.chargingInputWorld == first, since == 0);
    }

    press(ControllMode::Defend, 0, {});
    man.pInputInfo.chargingInputWorld = {};            // as for everybody who has just got his user
    team.switchCoolTimer = match.realTimePassed;
    press(ControllMode::Defend, another, {});
    match.realTimePassed += SyncSetting::interval;
    press(ControllMode::Defend, another, {0, 1});
    EXPECT_NE(man.pInputInfo.chargingInputWorld, XVector3::zero) << "the thumb on the stick may be a little later than the other one";
}

TEST_F(ManualControl, AKickThatAwaitsTheReceiverIsNotAimedWhereHePointedWhenHeWasLastSteered) {
    team.SetControllPlayer(&man);
    press(ControllMode::Attack, 0, {0, 1});
    team.SetControllPlayer(match.GetPlayer(1009));
    match.comManual->poolOf(team.camp).getCommand(CmdType::Attack_Pass).becomeDue();
    team.SetControllPlayer(&man);
    press(ControllMode::Attack, 0, {0, -1});
    ASSERT_TRUE(man.pInputInfo.hasAskedForKick());
    EXPECT_EQ(man.pInputInfo.chargingInputWorld, XVector3::back);
}

/// Behind the taker right is across the pitch, in play it is along it.
TEST_F(ManualControl, APenaltyIsAimedAsTheUserSeesTheGoalAndTheStickForgetsThatAfterwards) {
    match.mStateMachine->changeState(MatchStateEnum::PenaltyKick, TeamCamp::A, 0);
    running.reset();
    for (int frame = 0; frame < 15; ++frame) played.step();
    running.emplace(match);
    for (const int side : {1, -1}) {
        press(ControllMode::PenaltyKick, 0, {side, 0}, 50);   // the arrow turns slowly
        const XVector3 aimed = match.pAimArrowOnGround.aimDirection;
        EXPECT_GT(aimed.x, 0.9_x) << side;
        EXPECT_LT(aimed.z * side, -0.29_x) << side;
    }
    press(ControllMode::PenaltyKick, 2, {1, 0}, 2);
    EXPECT_LT(match.pAimArrowOnGround.aimDirection.z, -0.29_x) << "with the button it turns at once";
    match.changeRunning();
    press(ControllMode::Attack, 0, {1, 0});
    EXPECT_EQ(man.pInputInfo.pInputWorldDirection(), XVector3::right);
}

/// His defender stands twelve metres before a dribbler, and does what his thumbs say for three seconds.
TEST_F(RealMatches, AUserDefendsWithStickAndButton) {
    for (const int defenceMode : {0, 1}) {
        struct End { XVector2 place; XNumber nearest = 100; };   // where he is, and how near he has been to the ball
        const auto defends = [&](uint32_t button, XVector2 stick) {
            MatchInfo setUp = readSetUp("derby");
            setUp.teamA->controllType = ControllerType::Manual;
            setUp.teamA->DefenceMode = defenceMode;
            PlayedMatch played(setUp);
            GameMatch& match = played.match;
            played.openPlay();
            match.SetUpdateFlag(GameMatch::UpdateFlag::ManualOperate, true);
            Player &defender = *match.TeamA->GetControllPlayer(), &dribbler = *match.GetPlayer(2009);
            for (Player* other : match.playerList)
                if (!other->IsGk()) other->TransportTo({other->team->isLeft() ? -40 : 40, other->position2D().y});
            dribbler.TransportTo({1, 0});
            defender.TransportTo({-12, 3});
            match.ball->resetPos({0.5_x, 0, 0});
            match.setAttackers(TeamCamp::B, true);
            match.authorityController = &dribbler;
            End end;
            for (int frame = 0; frame < 60; ++frame) {
                InputWord word;
                word.addControllMode(match.TeamA->pControllMode.getProperty(), false);
                if (button) word.addButton(button);
                if (stick != XVector2()) word.addStick(stick);
                played.frame.TeamAInputs = FrameInput{.Operation = word.word};
                played.step();
                end.place = defender.position2D();
                end.nearest = XIntMath::Min(end.nearest, XVector2::Distance(end.place, match.ball->position2D()));
            }
            return end;
        };
        EXPECT_LT(defends(62, {}).nearest, defends(0, {}).nearest - XNumber::half) << "he presses, and comes nearer than one who waits";
        const XVector2 place = defends(0, {0, -1}).place;
        EXPECT_LT(place.y, -3) << "he runs where the stick points, whoever comes";
        EXPECT_LT(XIntMath::Abs(place.x + 12), 2);
    }
}

struct UsersMatch : PlayedMatch {
    UsersMatch() : PlayedMatch(derby()) { openPlay(); }
    static MatchInfo derby() {
        MatchInfo setUp = readSetUp("derby");
        setUp.teamA->controllType = ControllerType::Manual;
        return setUp;
    }
};

struct UsersSetPiece : UsersMatch {
    UsersSetPiece(MatchStateEnum state, XVector3 ball) {
        const RunningMatch running(match);
        match.ball->LastOutPosition = ball;
        match.changeStateNoDead(state, TeamCamp::A, ball);
    }
};

/// No touch plays a ball at rest to every side and as far as one likes. He kicks it all the same, and a high pass flies.
TEST_F(RealMatches, AUserPlaysEverySetPieceWhereverHeAims) {
    using enum MatchStateEnum;
    struct Case { MatchStateEnum state; uint32_t button; int charge; XVector3 ball; };
    for (const Case& c : {Case{eGoalKick, 1, 8, {-50, 0, 6}}, {eCornerKick, 1, 8, {50, 0, 6}}, {eCornerKick, 3, 1, {50, 0, -6}},
                          {FreeKick_InDirect, 1, 8, {11, 0, -29}}, {FreeKick_Direct, 2, 8, {20, 0, 10}}}) {
        for (int angle = 0; angle < 360; angle += 60) {
            UsersSetPiece played(c.state, c.ball);
            GameMatch& match = played.match;
            XNumber height;
            bool isPlayed = false;                     // and not by a taker who has grown tired of waiting
            for (int frame = 0; frame < 160; ++frame) {
                InputWord word;
                word.addControllMode(match.TeamA->pControllMode.getProperty(), false);
                if (frame >= 30 && frame < 60) word.addStick(XVector2::right.rotate(angle));
                if (frame >= 50 && frame < 50 + c.charge) word.addButton(c.button);
                played.frame.TeamAInputs = FrameInput{.Operation = word.word};
                played.step();
                height = XIntMath::Max(height, match.ball->position.y);
                isPlayed |= frame < 110 && match.GameStateType() == eRunning;
            }
            EXPECT_TRUE(isPlayed) << nameOf(c.state) << " with " << c.button << " at " << angle;
            EXPECT_TRUE(c.button != 3 || height > 1) << angle << ": " << height;
            EXPECT_TRUE(c.button != 2 || match.TeamA->statiticsData->shootKickCount > 0) << angle << ": a shot counts as one";
        }
    }
}

/// He turns his aim, and the picture with it, lets the stick go, and then kicks upwards on the screen.
TEST_F(RealMatches, TheStickMeansThePictureThatHasTurnedWithTheAim) {
    using enum MatchStateEnum;
    struct Case { MatchStateEnum state; XVector3 ball; };
    for (const Case& c : {Case{eCornerKick, {50, 0, -20}}, {eGoalKick, {-52, 0, 10}}, {FreeKick_InDirect, {-15, 0, -10}}}) {
        UsersSetPiece played(c.state, c.ball);
        GameMatch& match = played.match;
        XVector2 aimed, from, flown;
        for (int frame = 0; frame < 140 && flown.magnitude() < 8; ++frame) {
            InputWord word;
            word.addControllMode(match.TeamA->pControllMode.getProperty(), false);
            if (frame >= 20 && frame < 50) word.addStick({-0.4_x, 0.9_x});
            if (frame == 58) aimed = match.pAimArrowOnGround.aimDirection.xz(), from = match.ball->position2D();
            if (frame >= 58 && frame < 64) word.addStick({0, 1}), word.addButton(3);
            played.frame.TeamAInputs = FrameInput{.Operation = word.word};
            played.step();
            if (frame > 58) flown = match.ball->position2D() - from;
        }
        EXPECT_GT(flown.magnitude(), 5) << nameOf(c.state);
        EXPECT_LT(XVector2::Angle(flown, aimed), 10) << nameOf(c.state);
    }
}

struct UsersPenalty : UsersMatch {
    UsersPenalty() {
        const RunningMatch running(match);
        match.mStateMachine->changeState(MatchStateEnum::PenaltyKick, TeamCamp::A, 0);
    }
};

/// The word has the aim and its strength, and no button.
TEST_F(RealMatches, ASwipeTakesAPenaltyWhereItPoints) {
    for (const auto& [across, strength] : {std::pair{0.2_x, 0.2_x}, {0.8_x, 0.9_x}}) {
        UsersPenalty played;
        GameMatch& match = played.match;
        XVector3 place;
        for (int frame = 0; frame < 160 && XIntMath::Abs(place.x) < 45; ++frame) {
            const ControllMode mode = match.TeamA->pControllMode.getProperty();
            InputWord word;
            word.addControllMode(mode, false);
            if (mode == ControllMode::PenaltyKick) {
                word.addPenaltyAim({across, 0.5_x});
                word.addPenaltyEnergy(strength);
            }
            played.frame.TeamAInputs = FrameInput{.Operation = word.word};
            played.step();
            place = match.ball->position;
        }
        EXPECT_GT(place.x, 44) << "nobody has taken it";
        EXPECT_GT(place.z * (across < XNumber::half ? 1 : -1), 1.5_x) << across;
        EXPECT_EQ(place.y > 1, strength > XNumber::half) << place.y << ": a hard one is high";
    }
}

/// Thumbs leave the stick and the button together. Who then sees nothing happen presses again.
TEST_F(RealMatches, APenaltyIsTakenSoonAfterTheFirstPressAndIntoItsCorner) {
    for (const int side : {1, -1}) {
        UsersPenalty played;
        GameMatch& match = played.match;
        int since = 0;                                 // frames since his first press
        for (int frame = 0; frame < 160 && match.ball->position.x < 45; ++frame) {
            const ControllMode mode = match.TeamA->pControllMode.getProperty();
            InputWord word;
            word.addControllMode(mode, false);
            if (mode == ControllMode::PenaltyKick) {
                ++since;
                if (since <= 6) word.addStick({side, 0});
                if (since <= 6 || (since > 16 && since <= 22)) word.addButton(2);
            }
            played.frame.TeamAInputs = FrameInput{.Operation = word.word};
            played.step();
        }
        EXPECT_LT(since, 50) << side;
        EXPECT_LT(match.ball->position.z * side, -1.5_x) << side;
    }
}

TEST_F(RealMatches, AUserPlaysAMatchToItsEnd) {
    for (const int seed : {3, 4}) {
        MatchInfo setUp = readSetUp("derby");
        setUp.pRandomSeed = seed;
        setUp.teamA->controllType = ControllerType::Manual;
        PlayedMatch played(setUp);
        StandstillWatch watch;
        int frame = 0;
        for (; frame < 20000 && played.match.GameStateType() != MatchStateEnum::Leave; ++frame) {
            played.frame.TeamAInputs = FrameInput{.Operation = tireless(played.match, frame).word};
            played.step();
            if (played.match.playMode != PlayMode::Normal) continue;
            ASSERT_EQ(watch.afterFrame(played.match), "") << whereabouts(played.match);
        }
        EXPECT_LT(frame, 20000);
    }
}

}  // namespace
