// Drills and benches with the few men that they keep.
#include "config/config_reader.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/checks/check_match.h"
#include "match/decisions/defending_places.h"
#include "match/goals/goal_kinds.h"
#include "match/kinds/benches/pass_balancing.h"
#include "match/kinds/benches/property_practice.h"
#include "match/kinds/benches/shoot_training.h"
#include "match/kinds/benches/shot_balancing.h"
#include "match/kinds/benches/steal_balancing.h"
#include "match/kinds/match_factory.h"
#include "match/kinds/set_up.h"
#include "match/pitch/lesson_ground.h"
#include "match/real_match.h"
#include "match/small_match.h"
#include "match/team/match_team.h"
#include "match/touches/dribble_touches.h"
#include "match/touches/touch_areas.h"

namespace {

struct Benches : RealMatches {
    MatchInfo setUp;
    std::unique_ptr<GameMatch> match;

    template <class Kind = GameMatch> Kind& begin(MatchTypeEnum type) {
        match = nullptr;                               // it goes by the old set-up
        setUp = readSetUp("derby");
        playAs(setUp, type);
        match = MatchFactory::create(setUp);
        match->Create(setUp);
        match->Back2Init();
        return dynamic_cast<Kind&>(*match);
    }
    /// How many frames it took; 0 when it never happened.
    template <class Happens> int framesUntil(Happens happens, int most = 2000) {
        for (int frame = 1; frame <= most; ++frame) {
            match->FixedUpdate({});
            if (happens()) return frame;
        }
        return 0;
    }
    template <class Command> void send(const Command& command) {
        FrameInfo frame;
        frame.TeamAInputs = FrameInput{.Command = std::make_shared<Command>(command)};
        match->FixedUpdate(frame);
    }
};

TEST_F(Benches, EachGoesOnWithItsFewMen) {
    for (const EnumNames::Value& kind : enumNames(MatchTypeEnum{}).all()) {
        const auto type = MatchTypeEnum(kind.value);
        if (type == MatchTypeEnum::Practice_Newbie) continue;
        begin(type);
        if (auto* const run = dynamic_cast<BalancingRun*>(match.get())) run->tryOut();
        std::vector<std::string> faults;
        framesUntil([&] { return !(faults = findFaults(*match)).empty(); }, 200);
        EXPECT_TRUE(faults.empty()) << kind.name << ": " << faults.front();
    }
}

TEST_F(Benches, ADrillOffersWhatItTrains) {
    begin(MatchTypeEnum::Practice_2);
    for (const int mate : {0, 1}) {
        const XVector2 place = match->TeamA->playerList[size_t(mate)]->position2D();
        EXPECT_FALSE(framesUntil([&] { return XVector2::Distance(match->TeamA->playerList[size_t(mate)]->position2D(), place) > 3; }, 200))
            << "he stays, to be passed to";
    }
    begin(MatchTypeEnum::Practice_Defense);
    EXPECT_FALSE(framesUntil([&] { return match->TeamA->pControllMode.getProperty() != ControllMode::Defend; }, 300));
}

TEST_F(Benches, TheSingleTrainingGoesOnWithoutThoseWhoHaveNoPart) {
    begin(MatchTypeEnum::Practice_11v11);
    CmdReqChangePractice11PracticeType choose;
    choose.type = PracticeType::SingleTraining;
    send(choose);
    const auto isAside = [](const Player* man) { return man->position2D().y < -80; };
    ASSERT_TRUE(framesUntil([&] { return std::ranges::any_of(match->playerList, isAside); }, 200));
    const std::vector<std::string> faults = findFaults(*match);
    EXPECT_TRUE(faults.empty()) << faults.front();
}

TEST_F(Benches, ShootersTrainEachKindOfShot) {
    auto& training = begin<MatchShootTrain>(MatchTypeEnum::ShootTrain);
    training.totalTrainTimes = 4;
    training.Run();
    ASSERT_TRUE(framesUntil([&] { return training.isOver(); }, 20000));
    const std::string report = training.report();
    for (const char* kind : {"Shoot\t", "ShootFlip\t", "ShootPush\t"}) EXPECT_NE(report.find(kind), report.npos) << report;
    EXPECT_EQ(std::ranges::count(report, '\n'), 3);
    EXPECT_EQ(training.getLeftTrainTimes(), 0);
}

TEST_F(Benches, ShotsFromAllPlacesAreCountedForEachRowOfAbilities) {
    auto& run = begin<QorShootTrain>(MatchTypeEnum::QorShootTrain);
    run.tryOut();
    ASSERT_TRUE(framesUntil([&] { return run.isOver(); }, 60000));
    ASSERT_EQ(run.controller.resultDicts.size(), 3);
    int goals = 0, saves = 0;
    for (const auto& row : run.controller.resultDicts) {
        ASSERT_EQ(row.size(), 3);
        for (const QorShootResult& shots : row) {
            EXPECT_EQ(shots.totalShoot, 10);
            EXPECT_EQ(shots.shootHitCount + shots.kickOutCount + shots.gkCatchCount, 10);
            goals += shots.shootHitCount, saves += shots.gkCatchCount;
        }
    }
    EXPECT_GT(goals, 5);
    EXPECT_GT(saves, 5);
}

TEST_F(Benches, PassesArriveAndBeginAgain) {
    auto& run = begin<QorPassTrain>(MatchTypeEnum::QorPassTrain);
    run.tryOut();
    ASSERT_TRUE(framesUntil([&] { return run.isOver(); }, 6000));
    EXPECT_GE(run.received, 8);
}

TEST_F(Benches, EachAttemptToStealIsJudged) {
    auto& run = begin<QorStealTrain>(MatchTypeEnum::QorStealTrain);
    // Whether he gets it depends on where in his stride the dribbler comes: from here in most attempts.
    run.LoadDataFromEditor({.playerAPos = {5.5_x, 0}, .playerBPos = {0, 0}, .playerBMoveType = QorTrainMoveType::全速, .runCount = 12});
    run.Start();
    ASSERT_TRUE(framesUntil([&] { return run.isOver(); }, 12 * 700));
    ASSERT_EQ(run.results.size(), 12);
    const auto& all = run.multiResultCouter;
    EXPECT_GT(all.aCounter, 0) << run.report();
    EXPECT_EQ(all.c1Conter[0], all.aCounter);
    EXPECT_NE(run.multiResultStr.find("12 / 12"), run.multiResultStr.npos);
}

TEST_F(Benches, AfterAFoulTheNextAttemptCounts) {
    auto& run = begin<QorStealTrain>(MatchTypeEnum::QorStealTrain);
    run.LoadDataFromEditor({.playerAStealValue = 1, .playerAPos = {8, 0}, .playerBMoveType = QorTrainMoveType::全速, .runCount = 100});
    run.Start();
    ASSERT_TRUE(framesUntil([&] { return run.isOver(); }, 100 * 700));
    EXPECT_NE(run.multiResultStr.find("条件6:0 "), run.multiResultStr.npos) << run.report();
}

TEST_F(Benches, RunsAreMeasuredFromTheStartToTheTarget) {
    auto& bench = begin<MatchPractice_Property>(MatchTypeEnum::Practice_Property);
    EXPECT_LT(bench.testPoint(18).magnitude(), 0.01_x);
    CmdPropertyTypeSelect choose;
    choose.practiceType = PracticePropertyType::RunSpeed;
    send(CmdPropertyReset());
    send(choose);
    int arrived = 0;
    for (const int id : {testedPlayer, testedOpponent}) {
        PracticeData_RunSpeed& run = *bench.GetPlayer(id)->practice__runSpeed;
        run.sprintSpeed = id == testedPlayer ? 7 : 8;
        run.speedUp = 4;
        run.startPos = bench.testPoint(id == testedPlayer ? 16 : 23);
        run.targetPos = bench.testPoint(id == testedPlayer ? 20 : 27);
        run.forward = XVector3::right;
    }
    bench.startRuns([&](PracticeData_RunSpeed& run) {
        ++arrived;
        EXPECT_LT(run.x1, run.x2);
        EXPECT_LT(run.x2, run.x3);
        EXPECT_LT(run.x3, run.x4);
        const XNumber way = XVector2::Distance(run.pos_x3, run.pos_x4), speed = way / (run.x4 - run.x3);
        EXPECT_NEAR(float(speed), float(run.sprintSpeed), 0.5);
    });
    EXPECT_TRUE(framesUntil([&] { return arrived == 2; }, 600));
}

TEST_F(Benches, ADribbleADuelAndAThousandShotsEnd) {
    auto& bench = begin<MatchPractice_Property>(MatchTypeEnum::Practice_Property);
    const auto choose = [&](PracticePropertyType type) {
        CmdPropertyTypeSelect command;
        command.practiceType = type;
        send(CmdPropertyReset());
        send(command);
    };
    int before = 600;
    for (const int speed : {50, 300}) {
        choose(PracticePropertyType::Dribble);
        bool isThere = false;
        PracticeData_Dribble dribble;
        dribble.dribbleSpeed = speed;
        bench.startDribble(dribble, [&] { isThere = true; });
        const int took = framesUntil([&] { return isThere; }, 600);
        EXPECT_TRUE(took);
        EXPECT_LT(took, std::exchange(before, took));
    }

    bench.TeamA->controllerType = ControllerType::Manual;              // a developer sits there
    choose(PracticePropertyType::ShoveEvent);
    CmdPropertyShoveEvent duel;
    duel.aPosition = {42, -24}, duel.bPosition = {40, -25};
    send(duel);
    Player& defender = *bench.GetPlayer(testedPlayer);
    EXPECT_TRUE(defender.practice_shoveEvent->enable_log3);
    EXPECT_TRUE(framesUntil([&] { return XVector2::Distance(defender.position2D(), bench.GetPlayer(testedOpponent)->position2D()) < 1; }, 60));
    bench.ball->setLastKickPlayer(&defender);          // he wins it
    match->FixedUpdate({});
    EXPECT_FALSE(defender.practice_shoveEvent->enable_log3);

    choose(PracticePropertyType::Shoot);
    PracticeData_Shoot shot;
    shot.energy = 60;
    shot.shootConfig = {{PracticeShootType::脚射门Shoot, XGoalHeadTypeEnum::Top_Shoot, bench.ball->radius}};
    const auto countShots = [&](bool hasKeeper) {
        shot.isNeedGk = hasKeeper;
        bench.shootMany(shot, 30);
        const PracticeShootResults& all = bench.shooting().results;
        EXPECT_GE(all.countSuccess + all.countFailure + all.countNoOutofRange, 30);
        EXPECT_GT(all.countShootIn, 0);
        return all;
    };
    EXPECT_EQ(countShots(false).countGKCatch, 0);
    EXPECT_GT(countShots(true).countGKCatch, 0);
}

TEST_F(Benches, ATrainedStealPlaysTheBallFromTheCornerOfItsBox) {
    auto& bench = begin<MatchPractice_Property>(MatchTypeEnum::Practice_Property);
    EXPECT_FALSE(bench.trainSteal({}));
    constexpr int standing = 4000;
    ASSERT_TRUE(bench.trainSteal({.touch = Area3DDataModule::Instance().getConfig(standing), .kickSpeed = 6}));
    const Player& man = *match->GetPlayer(testedPlayer);
    ASSERT_TRUE(framesUntil([&] { return man.practice_dribble->steal.state == StealTraining::State::Running; }, 100));
    EXPECT_EQ(match->ball->pLastKickPlayer(), &man);
    EXPECT_NEAR(float(match->ball->curVelocity.xz().magnitude()), 6, 1);
}

TEST_F(Benches, ATrainedTouchSendsTheBallWhereItsRowSays) {
    auto& bench = begin<MatchPractice_Property>(MatchTypeEnum::Practice_Property);
    EXPECT_FALSE(bench.trainTouch({}));
    const int first = ConfigReader::ReadCSV<DribbleKickAreaDataConfigItem>("match/DribbleTrainKickAreaData").front().id;
    const auto* const row = DribbleAreaDataModule::Instance().GetDribbleCfg(DribbleCfgType::Train, first);
    Player& man = *match->GetPlayer(testedPlayer);
    for (const XNumber share : {0, 1}) {
        ASSERT_TRUE(bench.trainTouch({.data = row, .dirFactor = share, .xParam = XNumber::half, .zParam = XNumber::half,
                                      .inputType = DribbleTraining::InputType::KickTime}));
        const DribbleTraining& touch = man.practice_dribble->touch;
        ASSERT_TRUE(framesUntil([&] { return touch.forceNerverInterrupt; }, 100));
        EXPECT_EQ(man.stateMachine->playerState->pStateId(), PlayerStateEnum::eDribbleKick);
        ASSERT_TRUE(framesUntil([&] { return !touch.forceNerverInterrupt; }, 100));
        EXPECT_EQ(match->ball->pLastKickPlayer(), &man);
        EXPECT_LT(XVector2::Angle(match->ball->curVelDirectionH, touch.targetDribbleForward.xz()), 1);
        const XNumber speed = row->getKickSpeed(TarKickSpeedType::Normal, share, XNumber::half, XNumber::half);
        EXPECT_NEAR(float(match->ball->curVelocity.xz().magnitude()), float(speed * man.Scale), 0.5);
    }
}

TEST_F(Benches, ATrainedFirstTouchTakesTheBallWhereItShallGo) {
    auto& bench = begin<MatchPractice_Property>(MatchTypeEnum::Practice_Property);
    constexpr int inside = 2100;
    const auto* const touch = Area3DDataModule::Instance().getConfig(inside);
    const Player& man = *match->GetPlayer(testedPlayer);
    for (const int side : {1, -1}) {
        const XVector3 way = XVector3::right.rotate(side * 60);
        ASSERT_TRUE(bench.trainStop({.touch = touch, .kickDir = way, .outDir = side > 0 ? 5 : 21, .ballVelocity = XVector3::left * 12,
                                     .inputType = StopTraining::InputType::KickTime}));
        const StopTraining& stop = man.practice_dribble->stop;
        ASSERT_TRUE(framesUntil([&] { return stop.holdsStick; }, 100)) << side;
        EXPECT_EQ(match->ball->pLastKickPlayer(), &man);
        EXPECT_LT(XVector3::Angle(match->ball->curVelocity.ignoreY(), way), 30) << side;
        ASSERT_TRUE(framesUntil([&] { return man.inputWorldDirection() == way; }, 20)) << "he runs after it";
    }
}

TEST_F(Benches, ATrainedKickGetsTheSpeedAndTheDirectionThatWereChosen) {
    auto& bench = begin<MatchPractice_Property>(MatchTypeEnum::Practice_Property);
    constexpr int standing = 4000;
    const auto* const touch = Area3DDataModule::Instance().getConfig(standing);
    ASSERT_TRUE(bench.trainKick({.touch = touch, .hAngle = 20, .vAngle = 30, .kickMaxSpeed = 18, .forceOnGround = true}));
    const Player& man = *match->GetPlayer(testedPlayer);
    ASSERT_TRUE(framesUntil([&] { return match->ball->pLastKickPlayer() == &man; }, 100));
    const XVector3 velocity = match->ball->curVelocity;
    EXPECT_NEAR(float(velocity.magnitude()), 18, 1);
    EXPECT_NEAR(float(XVector3::Angle(velocity, velocity.ignoreY())), 30, 3);
    EXPECT_GT(velocity.y, 0);
    EXPECT_NEAR(float(XVector2::Angle(velocity.xz(), XVector2(1, 0))), 20, 1);
}

// ---- runs for the tutorial's lessons ----

struct LessonMatch final : SmallMatch, LessonGround {
    std::optional<XVector2> getObstaclePositionById(int id) const override { return XVector2(10 * id, 0); }
    std::optional<Quadrangle> getObstacleQuadrangleMinMaxPositionByAreaId(int) const override {
        return Quadrangle{{-20, -20}, {-20, -1}, {20, -1}, {20, -20}};
    }
    XVector2 run(XGoalTypeEnum type, int id) {
        const GoalKind* const kind = findGoalKind(type);
        const std::unique_ptr<XBaseGoal> goal = kind->make();
        goal->kind = kind;
        goal->mOwner = &man(id);
        goal->ball = ball.get();
        goal->onCheckGoalStatus();
        return man(id).motionEntity.pMoveTargetPoint.xz();
    }
};

TEST(Lessons, SupportersStayInTheirAreaAndShareTheMarkers) {
    AIParameterConfig& settings = AIParameterConfig::Singleton();
    const Restored easy(settings.easySupply);
    const Restored pyramid(settings.pyramidSupply);
    settings.easySupply = {{.doorId_A = -1, .doorId_B = 1, .areaId = 1, .kFrom = 0, .kTo = 1, .rFrom = 4, .rTo = 8}};
    settings.pyramidSupply = {{{1, 2}}};
    LessonMatch match;
    match.place(1001, 0, -5);
    match.place(1002, 1, -5);
    EXPECT_LT(XVector2::Distance(match.run(XGoalTypeEnum::SupplyEasy, 1001), XVector2(-6, 0).rotate(-45)), 0.1_x) << "the first place inside";

    EXPECT_EQ(match.run(XGoalTypeEnum::SupplyPyramid, 1002), XVector2(10, 0));
    EXPECT_EQ(match.run(XGoalTypeEnum::SupplyPyramid, 1001), XVector2(10, 0)) << "the lower number has the choice";
    match.ball->setLastKickType(BallKickType::Pass);
    match.ball->lastKickParam.beKickedTime = match.realTimePassed;
    EXPECT_EQ(match.run(XGoalTypeEnum::SupplyPyramid, 1002), XVector2(20, 0));
}

TEST(Lessons, ADefenderKeepsToTheAreaThatTheLessonGivesHim) {
    LessonMatch match;
    match.man(2001).executionCom.adncAIData.emplace();
    EXPECT_EQ(fixDefenceTargetPos(match.man(2001), {30, 5}, {30, 5}), XVector2(20, -1)) << "the corner next to it";
}

}  // namespace
