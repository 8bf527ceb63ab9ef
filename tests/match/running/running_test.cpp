// Footballers with bodies: made for a match, sent to a point, and carried there by their animations.
#include <gtest/gtest.h>

#include "animation/motions.h"
#include "animation/test_motions.h"
#include "config/tables/free_move.h"
#include "football/animation_hashes.h"
#include "match/headless/errand.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/running/free_move.h"
#include "match/small_match.h"
#include "modules/animation_lists.h"
#include "modules/formations.h"

namespace {

/// A second of running on a circle.
MotionClip circling(const char* name, int metres, int degrees) {
    MotionClip clip{name, {standing()}};
    for (int i = 1; i <= 30; ++i) {
        const XNumber yaw = XNumber(degrees * i) / 30;
        clip.frames.push_back(standing(clip.frames.back().position + XVector2::createForwardByYaw(yaw) * (XNumber(metres) / 30), yaw));
    }
    return clip;
}

/// Standing, and running at up to 8 m/s, with turns of up to 120 degrees a second.
MotionSource runs() {
    const auto turning = [](const char* left, const char* ahead, const char* right) {
        return MotionNode{{}, QAVParameter::direction, {{{left}, -90}, {{ahead}, 0}, {{right}, 90}}};
    };
    const MotionNode slow = turning("spot left", "stand", "spot right"), fast = turning("left", "ahead", "right");
    return {{going("stand", 0), circling("spot left", 0, -120), circling("spot right", 0, 120),
             circling("left", 8, -120), circling("ahead", 8, 0), circling("right", 8, 120)},
            {{"Base.RunWithoutBall", true, false, {{}, QAVParameter::MoveSpeed, {{slow, 0}, {fast, 8}}}},
             {"Base.Dance.Stand_f_mid", true, false, {"stand"}},
             {"Base.Scram_Stand", false, false, {"stand"}}}};
}

struct PracticeMatch : SmallMatch {
    using SmallMatch::SmallMatch;
    PracticePropertyType practice = PracticePropertyType::None;
    PracticePropertyType GetPracticeType() const override { return practice; }
};

/// A footballer in a match of his own.
struct Runner {
    TeamInfo side;
    MatchPlayerInfo card;
    PracticeMatch match{2};
    std::unique_ptr<Player> made;

    Runner() {
        static const bool isRead = [] {
            QAVMotionModule::Instance().controller = read(motionFiles(runs()));
            for (ModuleBase* const module : std::initializer_list<ModuleBase*>{
                     &FreeMoveTypeMoudle::Instance(), &FreeMovesStopDisMoudle::Instance(), &TransMoveActionData2Module::Instance(),
                     &FormationModule::Instance(), &IKDataModule::Instance()}) module->OnGameStart();
            return true;
        }();
        EXPECT_TRUE(isRead);
        match.TeamA->info = match.TeamB->info = &side;
        match.TeamA->formationID = side.formationID;
        match.TeamA->controllerType = ControllerType::AI;
        card.uniqID = 1009;
        card.config.height = 180;
        card.config.runActionType = card.config.expert_foot = 1;
        for (int type = 0; type < int(PropertyType::max); ++type) card.config.rating(PropertyType(type)) = 150;
        made = std::make_unique<Player>(*match.TeamA, card);
        made->oppTeam = match.TeamB.get();
        match.TeamA->playerList.push_back(made.get());
        match.info.wholeTime = 300;
        match.be(MatchStateEnum::eRunning);
    }
    Player& man() { return *made; }

    /// The footballer's part of a logic frame.
    void frame() {
        match.realTimePassed += SyncSetting::interval;
        man().KinematicsLogicUpdate();
        man().stateMachine->onLogicUpdate(SyncSetting::interval);
        man().LogicUpdate();
        man().onLateLogicUpdate();
        man().onPredictUpdate1();
        man().onPredictUpdate2();
        man().onPredictUpdate3();
        man().motionEntity.updateRecordVelocity();
    }
    Errand& sendTo(XVector2 point) { return ::sendTo(man(), point); }
    /// A line of his way, for people.
    std::string told() {
        const Player& m = man();
        return formatText("{0} s: {1} looks {2}, {3} m/s, {4}", match.realTimePassed, m.position2D(), m.yaw(),
                          m.motionEntity.CurVelocity.magnitude(), nameOf(m.stateMachine->playerState->pStateId()));
    }
};

struct Running : testing::Test, Runner {};

TEST_F(Running, HeTurnsRunsToThePointAndStands) {
    for (const XVector2 point : {XVector2(20, 5), XVector2(0, -25), XVector2(-3, 1)}) {
        SCOPED_TRACE(point.ToString());
        man().TransportTo({});
        man().Reset();
        const Errand& run = sendTo(point);
        std::string way;
        XNumber fastest, last;
        for (int i = 0; i < 200; ++i) {
            frame();
            way += told() + "\n";
            const XNumber speed = man().motionEntity.CurVelocity.magnitude();
            EXPECT_LT(XIntMath::Abs(speed - last), 1.5_x) << "frame " << i;
            fastest = std::max(fastest, last = speed);
        }
        EXPECT_GT(fastest, run.point.x < 0 ? 1 : 5);
        EXPECT_LT(run.distance(), 0.6_x);
        EXPECT_EQ(man().motionEntity.CurVelocity, XVector3());
        EXPECT_EQ(man().motionEntity.moveState, MoveState::Idle);
        EXPECT_EQ(man().animation.hash, AnimationHashs::Stand_f_mid);
        if (HasFailure()) std::puts(way.c_str());
    }
}

TEST_F(Running, TheWayIsTheSameInEveryMatch) {
    const auto wayOf = [](Runner& runner) {
        runner.sendTo({12, 8});
        std::vector<XVector3> way;
        for (int i = 0; i < 120; ++i) {
            runner.frame();
            way.push_back({runner.man().position2D().x, runner.man().yaw(), runner.man().position2D().y});
        }
        return way;
    };
    const std::vector<XVector3> way = wayOf(*this);
    Runner later;
    EXPECT_EQ(wayOf(later), way);
}

// ---- the motion driver ----

TEST_F(Running, ANewAnimationWaitsUntilHeIsInItsPose) {
    man().ResetMotion();
    man().flagNoFade = false;
    man().motionEntity.CurVelocity = {0, 0, 4};
    man().MotionRevise_AssignPatchTime(0.07_x);
    man().PlayMotion(CRCHelper::CRC32("Base.RunWithoutBall"), 0);
    const XNumber interval = SyncSetting::interval;
    man().onPredictUpdate1();
    EXPECT_EQ(man().animation.time, 0);
    EXPECT_EQ(man().position(), XVector3(0, 0, 4 * interval)) << "he goes on as he came";
    man().onPredictUpdate1();
    EXPECT_EQ(man().animation.time, 2 * interval - 0.07_x);
    EXPECT_EQ(man().patchTime, 0);
}

TEST_F(Running, ASlowTurnLeadsHimTheNewWayAtOnce) {
    man().setYaw(0);
    man().ResetMotion();
    man().setParameter(Player::pMoveSpeed, 8);
    man().PlayMotion(CRCHelper::CRC32("Base.RunWithoutBall"), 0);
    man().MotionRevise_DelayRotate(90, 0.3_x);
    for (int i = 0; i < 10; ++i) {
        man().onPredictUpdate1();
        const XVector3 step = man().position() - man().motionEntity.playerLastPosition;
        EXPECT_NEAR(float(step.x), 0.4f, 0.02f) << i;
        EXPECT_NEAR(float(step.z), 0, 0.02f) << i;
        EXPECT_NEAR(float(man().yaw()), std::min(90.0f, 15 * float(i + 1)), 1) << i;
    }
}

// ---- stamina ----

TEST_F(Running, WhoIsOutOfBreathSprintsAgainOnlyAfterARest) {
    const auto frames = [&](XNumber speed, auto until) {
        man().motionEntity.playerRealVelocity = {speed, 0, 0};
        int count = 0;
        while (!until() && ++count < 5000) man().updatePhysical();
        return count / 20;
    };
    EXPECT_NEAR(frames(8, [&] { return !man().canSpeedUp; }), 60, 25);
    EXPECT_LT(man().curPhysical, 30);
    EXPECT_LT(frames(5.5_x, [&] { return man().canSpeedUp; }), 20) << "a run is rest enough";
    EXPECT_NEAR(float(man().curPhysical), 40, 0.5f);
    EXPECT_LT(man().upperPhysical, 100);
    frames(0, [&] { return man().curPhysical == man().upperPhysical; });
    man().curPhysical = 10;
    match.be(MatchStateEnum::eMidfielderKickoff);
    man().updatePhysical();
    EXPECT_EQ(man().curPhysical, man().upperPhysical) << "while play rests he gets his breath back at once";
}

TEST_F(Running, ThePracticeStampsTheMomentsOfARun) {
    match.practice = PracticePropertyType::RunSpeed;
    man().practice__runSpeed = makeOwned<PracticeData_RunSpeed>();
    PracticeData_RunSpeed& r = *man().practice__runSpeed;
    r.enable_x2 = r.enable_x3 = r.enable_x4 = true;
    r.sprintSpeed = 5;
    r.speedUp = 1;
    r.targetPos = {-30, 0};
    int ended = 0;
    r.callback = [&](PracticeData_RunSpeed&) { ++ended; };
    frame();
    EXPECT_TRUE(r.enable_x2) << "he has not begun to run";
    sendTo({0, -30});
    for (int i = 0; i < 60; ++i) frame();
    EXPECT_FALSE(r.enable_x3);
    EXPECT_GT(r.x3, r.x2 + 0.5_x);
    EXPECT_EQ(ended, 0);
    man().TransportTo(r.targetPos);
    frame();
    frame();
    EXPECT_EQ(ended, 1);
    EXPECT_GT(r.x4, r.x3);
}

// ---- creation ----

TEST_F(Running, OfficialsLookDifferentWhileTheListLasts) {
    const struct { IntList looks, drawnFrom; } cases[] = {{{7, 8, 9, 10}, {4, 3, 2}}, {{7, 8}, {2}}, {{7}, {}}, {{}, {}}};
    for (const auto& [looks, drawnFrom] : cases) {
        IntList left = looks;
        RandomSequence draws = match.random;
        for (const PlayerType type : {PlayerType::RefereeMan, PlayerType::LinesMan, PlayerType::LinesMan}) {
            const Player official(type, left);
            EXPECT_EQ(official.ID, int(type));
            EXPECT_FALSE(official.canSpeedUp);
        }
        for (const int count : drawnFrom) draws.Range(0, count);
        EXPECT_EQ(match.random.seed, draws.seed) << looks.size();
        EXPECT_EQ(left.size(), looks.size() - std::min<size_t>(looks.size(), 3));
    }
}

}  // namespace
