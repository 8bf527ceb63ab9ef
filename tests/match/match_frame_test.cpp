// Whole matches of 22 footballers, three officials and the ball, with the real data.
#include <gtest/gtest.h>

#include "ai/tree_files.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/kinds/set_up.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/ground_component.h"
#include "match/real_match.h"
#include "match/small_match.h"
#include "match/team/difficulty.h"
#include "match/team/match_team.h"
#include "modules/animation_lists.h"

namespace {

struct Ticking : RealMatches {
    /// The sample sides in open play.
    struct OpenPlay : PlayedMatch {
        OpenPlay() : PlayedMatch(readSetUp("derby")) { openPlay(); }
    };
};

TEST_F(Ticking, ThePitchTellsOnceOfGoalsAndOfBallsThatAreOut) {
    OpenPlay played;
    MatchGroundComponent& ground = *played.match.comGround;
    std::vector<std::string> told;
    bool isOffPost = false;
    const Connection goals = ground.pHandlerOnGoal.add([&](TeamCamp camp) { told.push_back("goal " + std::string(nameOf(camp))); });
    const Connection outs = ground.pHandlerOnKickOut.add([&](XVector2 place) { told.push_back(place.y > 0 ? "out above" : "out below"); });
    const auto afterKick = [&](XVector3 from, XVector3 velocity) {
        told.clear();
        {
            const RunningMatch running(played.match);
            played.match.stopTransition();             // nobody kicks off after a goal
            played.match.changeRunning();
        }
        ground.onMsgDeploy();
        for (MatchTeam* team : {played.match.TeamA.get(), played.match.TeamB.get()})
            team->GetGoalkeeper()->TransportTo({0, -30});      // nobody saves it
        played.kick(velocity, from);
        for (int frame = 0; frame < 60; ++frame) {
            played.step();
            isOffPost |= played.match.ball->LastKickType() == BallKickType::PostBounceKick;
        }
        return told;
    };
    using Told = std::vector<std::string>;
    EXPECT_EQ(afterKick({38, 0, 1}, {20, 3, 0}), Told{"goal A"});
    EXPECT_EQ(played.match.celebratePlayer->camp, TeamCamp::A) << "nobody has touched it: whoever is nearest";
    EXPECT_EQ(afterKick({-38, 0, 1}, {-20, 3, 0}), Told{"goal B"});
    EXPECT_EQ(afterKick({0, 0, 22}, {0, 0, 12}), Told{"out above"});
    EXPECT_EQ(afterKick({38, 0, 3.66_x}, {25, 2, 0}), Told()) << "it comes back off the post";
    EXPECT_TRUE(isOffPost);
}

TEST_F(Ticking, WhoIsAheadOfTheExpectedScoreGetsAHarderGame) {
    OpenPlay played;
    GameMatch& match = played.match;
    played.setUp.expectedScore = {2, 0, 0};             // the user shall win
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
    EXPECT_EQ(adjusted(*match.TeamB, false), (std::array{1, 8, 8, 55}));
    EXPECT_EQ(adjusted(*match.TeamA, true), (std::array{7, 2, 4, 10})) << "the user steers the man who defends";
}

// ---- who decides when ----

/// Writes a mark at whom it is asked about.
MatchTrees::Tree marking(int mark) {
    auto tree = std::make_shared<XBehaviorTree>("marking");
    tree->mTask = parseTree("{\"ActionSetAllocation\": {\"stroyId\": " + std::to_string(mark) + "}}", "test");
    tree->mTask->OnAwake(viewKind<LeafView>);
    return tree;
}

TEST_F(Ticking, AGlanceEndsWithTheManAtWhomItGoes) {
    auto& lookAhead = IKDataModule::Instance().mNoIKGoals;
    const Restored after(lookAhead);
    lookAhead.insert(int(XGoalTypeEnum::FreeMoveTransMoves), 1);           // runners do, so that heads are rarely free
    OpenPlay played;
    int glances = 0;
    for (int frame = 0; frame < 300; ++frame) {
        played.step();
        for (const Player* const man : played.match.playerList) {
            const IKHeadComponent& head = man->ikHeadComponent;
            if (head.tarType != IKHeadComponent::TType::Player) continue;
            ++glances;
            ASSERT_TRUE(head.targetPlayer) << frame;
        }
    }
    EXPECT_GT(glances, 0);
}

TEST_F(Ticking, FootballersDecideInTurnsAndAllAtOnceWhenTheBallIsWon) {
    OpenPlay played;
    MatchLocal_11v11& match = played.match;
    match.trees.others = marking(1);
    match.trees.steered = marking(2);
    const auto decisions = [&](int frames) {           // by footballer
        std::map<const Player*, int> made;
        for (int frame = 0; frame < frames; ++frame) {
            for (Player* player : match.playerList) player->motionEntity.StroyId = 0;
            Execution& steered = match.GetPlayer(2005)->executionCom;
            if (steered.passTarget) steered.currentGoalType = XGoalHeadTypeEnum::Top_Pass;     // he keeps passing
            played.step();
            for (Player* player : match.playerList)
                if (player->motionEntity.StroyId == (player->team->GetControllPlayer() == player ? 2 : 1)) ++made[player];
        }
        return made;
    };
    const Player &keeper = *match.GetPlayer(2000), &back = *match.GetPlayer(2002);
    match.TeamA->SetControllPlayer(1005);
    match.TeamB->SetControllPlayer(2005);
    played.setUp.pMatchType = MatchTypeEnum::Practice_Property;        // sides keep whom they steer
    match.godGetBall->disable = true;                  // who goes for the ball decides in every frame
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
    match.GetPlayer(2005)->executionCom.passTarget = match.GetPlayer(2002);
    auto made = decisions(4);
    EXPECT_EQ(made[&back], 0) << "he waits for the pass";
    EXPECT_EQ(made[&keeper], 4);
}

}  // namespace
