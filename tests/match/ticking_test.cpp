// Whole matches of 22 footballers, three officials and the ball, with the real data.
#include <gtest/gtest.h>

#include "ai/register.h"
#include "ai/tree_files.h"
#include "ai/leaf_view.h"
#include "animation/motion_files.h"
#include "football/animation_hashes.h"
#include "football/frame.h"
#include "game/match/difference.h"
#include "game/match/full_match.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/goals/goal_manager.h"
#include "match/pitch/ground_component.h"
#include "match/player/motion_records.h"
#include "match/player/motion_state.h"
#include "match/player/running.h"
#include "match/team/match_team.h"
#include "modules/abilities.h"
#include "modules/difficulty.h"
#include "modules/formations.h"
#include "modules/free_move.h"
#include "modules/ground_data.h"
#include "modules/match_data.h"
#include "modules/motion.h"

namespace {

TeamInfo side(TeamCamp camp) {
    TeamInfo team{.name = std::string(nameOf(camp)), .camp = camp, .controllType = ControllerType::AI};
    team.location = camp == TeamCamp::A ? TeamPosition::Left : TeamPosition::Right;
    for (int place = 0; place < 11; ++place) {
        MatchPlayerInfo man{.uniqID = int(camp) * 1000 + place};
        man.config.ID = man.uniqID;
        man.config.height = 175 + place;
        man.config.runActionType = man.config.expert_foot = 1;
        for (int type = 0; type < int(PropertyType::max); ++type) man.config.rating(PropertyType(type)) = 100 + 5 * place;
        team.playerList.push_back(man);
    }
    return team;
}

struct Ticking : testing::Test {
    std::unique_ptr<const QAVAnimator> motionsBefore = std::move(QAVMotionModule::Instance().controller);

    Ticking() {
        registerTreeNodes();
        syncRun(loadQAVMotion(motionFilesBelow("data"), QAVMotionModule::Instance().controller));
        for (ModuleBase* const module : std::initializer_list<ModuleBase*>{
                 &GroundDataModule::Instance(), &FormationModule::Instance(), &AutoDifficultyModule::Instance(),
                 &FreeMoveTypeMoudle::Instance(), &MatchDataModule::Instance(), &BufferModule::Instance()})
            module->OnGameStart();
    }
    ~Ticking() override { QAVMotionModule::Instance().controller = std::move(motionsBefore); }
};

struct RunAhead final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return XGoalStatusEnum::eUnaccomplished; }
    bool onCouldExcute_AnyOne(int animation) override { return animation == AnimationHashs::Stand_f_mid; }
    void onExcute() override {
        mOwner->setTargetMoveSpeed(4);
        mOwner->MotionRevise_NoPatchTime();
        mOwner->MotionRevise_ForwardApprox();
        mOwner->stateMachine->enterState(PlayerStateEnum::eFreeMoveTransMoves,
                                         FreeMoveParam{.animHash = GetForwardAnim(*mOwner->motionEntity.moveTypeConfig, *mOwner)});
    }
};

/// A match in open play.
struct PlayedMatch {
    MatchInfo info{.pMatchType = MatchTypeEnum::Local_11v11, .mySide = TeamCamp::A, .kickoffSide = TeamCamp::A,
                   .pRandomSeed = 7, .teamA = side(TeamCamp::A), .teamB = side(TeamCamp::B)};
    MatchLocal_11v11 match;
    FrameInfo frame;

    PlayedMatch() {
        match.Create(info);
        match.Back2Init();
        const RunningMatch running(match);
        match.changeRunning();
        step();                                        // now the formations stand
        for (Player* player : match.playerList) player->TransportTo(player->team->GetBasePosition(*player));
    }
    /// All but the goalkeepers, ahead.
    void run() {
        const RunningMatch running(match);
        for (Player* player : match.playerList) {
            if (player->IsGk()) continue;
            TopGoal& nothing = *player->pXGoalManager->GetHeadGoal(XGoalHeadTypeEnum::Top_None);
            auto run = std::make_unique<RunAhead>();
            run->mOwner = player;
            run->top = &nothing;
            run->kind = nothing.goal->kind;
            run->pType = XGoalTypeEnum::FreeMoveTransMoves;
            run->pRefHeadType = XGoalHeadTypeEnum::Top_FreeMoves;
            nothing.goal = std::move(run);
            player->pXGoalManager->standBy();
            player->setForward(player->team->GetForwardDir().x0z());
        }
    }
    void kick(XVector3 velocity, std::optional<XVector3> from = {}) {
        Football& ball = *match.ball;
        if (from) ball.resetPos(*from);
        ball.mBallPredictor->Reset(ball.position);
        ball.mBallPredictor->kick(velocity);
        ball.predictStartTime = match.realTimePassed;
    }
    void step() {
        ++frame.FrameNum;
        match.LogicUpdate(SyncSetting::interval, frame);
    }
};

/// A run, and two kicks, the second one into the net.
void playFrame(PlayedMatch& played) {
    if (played.match.FrameIndex == 5) played.run();
    if (played.match.FrameIndex == 20) played.kick({14, 6, 3});
    if (played.match.FrameIndex == 160) played.kick({-20, 3, 0}, XVector3(-38, 0, 1));
    played.step();
}

TEST_F(Ticking, MatchesInTurnAndLaterAgreeInEveryRecord) {
    auto a = std::make_unique<PlayedMatch>(), b = std::make_unique<PlayedMatch>();
    ASSERT_EQ(a->match.playerList.size(), 22u);
    ASSERT_EQ(firstDifference(a->match, b->match), "") << "as they were made";
    for (int frame = 1; frame <= 300; ++frame) {
        playFrame(*a);
        playFrame(*b);
        ASSERT_EQ(firstDifference(a->match, b->match), "") << "after frame " << frame;
    }
    EXPECT_GT(a->match.matchTimePassed, 200) << "the spectators' clock runs faster";
    EXPECT_TRUE(a->match.comGround->mNetSoundPlayed);
    const Player& runner = *a->match.GetPlayer(1009);
    EXPECT_GT(XVector2::Distance(runner.position2D(), runner.team->GetBasePosition(runner)), 10);

    b.reset();
    PlayedMatch later;
    for (int frame = 1; frame <= 300; ++frame) playFrame(later);
    EXPECT_EQ(firstDifference(a->match, later.match), "") << "nothing is left of matches before it";
}

TEST_F(Ticking, ThePitchTellsOnceOfGoalsAndOfBallsThatAreOut) {
    PlayedMatch played;
    MatchGroundComponent& ground = *played.match.comGround;
    std::vector<std::string> told;
    const Connection goals = ground.pHandlerOnGoal.add([&](TeamCamp camp) { told.push_back("goal " + std::string(nameOf(camp))); });
    const Connection outs = ground.pHandlerOnKickOut.add([&](XVector2 place) { told.push_back(place.y > 0 ? "out above" : "out below"); });
    const auto afterKick = [&](XVector3 from, XVector3 velocity) {
        told.clear();
        ground.onMsgDeploy();
        played.kick(velocity, from);
        for (int frame = 0; frame < 60; ++frame) played.step();
        return told;
    };
    using Told = std::vector<std::string>;
    EXPECT_EQ(afterKick({38, 0, 1}, {20, 3, 0}), Told{"goal A"});
    EXPECT_EQ(played.match.celebratePlayer->camp, TeamCamp::A) << "nobody has touched it: whoever is nearest";
    EXPECT_EQ(afterKick({-38, 0, 1}, {-20, 3, 0}), Told{"goal B"});
    EXPECT_EQ(afterKick({0, 0, 22}, {0, 0, 12}), Told{"out above"});
    EXPECT_EQ(afterKick({38, 0, 3.66_x}, {25, 2, 0}), Told()) << "it comes back off the post";
    EXPECT_EQ(played.match.ball->LastKickType(), BallKickType::PostBounceKick);
}

TEST_F(Ticking, WhoIsAheadOfTheExpectedScoreGetsAHarderGame) {
    PlayedMatch played;
    GameMatch& match = played.match;
    played.info.expectedScore = {2, 0, 0};             // the user shall win
    match.matchTimePassed = 5400;
    match.TeamB->score = 1;
    match.TeamA->info->controllType = ControllerType::Manual;
    const auto adjusted = [&](MatchTeam& team, bool limited) {
        AutoDifficultyModule::Instance().AutoDifficultyCalc(team, limited);
        const AutoDifficultData& now = team._autoDiff;
        return std::array{now.dynamicAtt, now.dynamicDefControl, now.dynamicDefNoControl, now.level1};
    };
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        team->info->controllerAIID = 5;                // attacks with 5, defends with 4; may go to 3..7 and 2..6
        team->SetAiLevel(5);
    }
    EXPECT_EQ(adjusted(*match.TeamB, true), (std::array{3, 6, 6, 30})) << "three goals too good";
    EXPECT_EQ(adjusted(*match.TeamB, true), (std::array{3, 6, 6, 30}));
    EXPECT_EQ(adjusted(*match.TeamB, false), (std::array{1, 8, 8, 10}));
    EXPECT_EQ(adjusted(*match.TeamA, true), (std::array{7, 2, 4, 70})) << "the user steers the man who defends";
}

// ---- who decides when ----

/// Writes a mark at whom it is asked about.
MatchTrees::Tree marking(int mark) {
    auto tree = std::make_shared<XBehaviorTree>("marking");
    tree->mTask = parseTree("{\"ActionSetAllocation\": {\"stroyId\": " + std::to_string(mark) + "}}", "test");
    tree->mTask->OnAwake(viewKind<LeafView>);
    return tree;
}

TEST_F(Ticking, FootballersDecideInTurnsAndAllAtOnceWhenTheBallIsWon) {
    PlayedMatch played;
    MatchLocal_11v11& match = played.match;
    match.trees.others = marking(1);
    match.trees.steered = marking(2);
    const auto decisions = [&](int frames) {           // by footballer
        std::map<const Player*, int> made;
        for (int frame = 0; frame < frames; ++frame) {
            for (Player* player : match.playerList) player->motionEntity.StroyId = 0;
            played.step();
            for (Player* player : match.playerList)
                if (player->motionEntity.StroyId == (player->team->GetControllPlayer() == player ? 2 : 1)) ++made[player];
        }
        return made;
    };
    const Player &keeper = *match.GetPlayer(2000), &back = *match.GetPlayer(2002);
    match.TeamA->SetControllPlayer(1005);
    match.TeamB->SetControllPlayer(2005);
    for (MatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        team->suitGetBallPlayer = nullptr;
        team->_autoDiff.freq = 2;
    }
    match.setAttackers(TeamCamp::A);
    decisions(1);
    const auto calm = decisions(4);                    // 0.2 seconds
    EXPECT_EQ(calm.size(), 22u);
    for (const auto& [player, count] : calm)
        EXPECT_EQ(count, player->IsGk() ? 4 : player->team->GetControllPlayer() == player ? 2 : 1) << player->ID;

    match.setAttackers(TeamCamp::B);
    EXPECT_EQ(decisions(1).size(), 22u);
    match.TeamB->passTargetBeforeGet = match.GetPlayer(2002);
    auto made = decisions(4);
    EXPECT_EQ(made[&back], 0) << "he waits for the pass";
    EXPECT_EQ(made[&keeper], 4);
}

}  // namespace
