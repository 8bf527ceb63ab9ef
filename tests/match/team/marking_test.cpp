// Who marks whom when a side defends.
#include "match/ball/football.h"
#include "match/kinds/set_up.h"
#include "match/player/questions.h"
#include "match/real_match.h"
#include "match/team/defence_choice.h"
#include "match/team/lines.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

namespace {

// Puts side B in defence against side A, places men and ball by hand, and asks the defence who
// takes, marks, blocks or fills the line. The constructor opens play, gives A the ball and steers
// 1009 and 2009. After that update() moves the clock and runs the marking decisions without
// playing a frame, so a test decides where everybody stands. Tests that ask for more than marking
// call those modules themselves after update(), and the last one plays whole frames.
struct MarkingMen : RealMatches {
    PlayedMatch played{readSetUp("derby")};
    GameMatch& match = played.match;
    MatchTeam &attackers = *match.TeamA, &defenders = *match.TeamB;
    std::optional<RunningMatch> running;

    MarkingMen() {
        played.openPlay();
        running.emplace(match);
        match.setAttackers(TeamCamp::A, true);
        defenders.isAttackingPre = defenders.isAttackOperateMode = false;
        attackers.SetControllPlayer(1009);
        defenders.SetControllPlayer(2009);
        attackers.mainMarkedPlayer = attackers.GetControllPlayer();
        // Each man is put where he already stands, which makes his predicted positions agree with
        // the present one.
        for (Player* player : match.playerList) place(player->ID, player->position2D());
    }
    // Writes the predictions for 200 and 400 ms along with the present place, so that a man counts
    // as standing still whichever of the three is read.
    void place(int id, XVector2 at) {
        Player& player = *match.GetPlayer(id);
        player.TransportTo(at);
        player.positionAfter200ms = player.positionAfter400ms = at.x0z();
    }
    /// The man in the line that is second last, and the place right before him.
    XVector2 atTheLine() { return {defenders.bearPressureLine - 1, defenders.secondLastPlayer->position2D().y}; }
    void update() {
        match.realTimePassed += SyncSetting::interval;
        UpdateRuntimeNeedGoDefenceBackLine(defenders);
        defenders.defenseDeployByOffsideData->LogicUpdate();
        defenders.defenseMatrixData->LogicUpdate();
    }
    Player* markerOf(int id) { return defenders.defenseMatrixData->GetPlayerDefenser(match.GetPlayer(id)); }
    Player* takerOf(int id) { return defenders.defenseDeployByOffsideData->GetPDSDefencer(match.GetPlayer(id)); }
};

TEST_F(MarkingMen, WhoThreatensToGetBehindTheLineIsTaken) {
    place(1009, {0, 0});
    match.ball->reset({0.5_x, 0, 0});
    // atTheLine() reads bearPressureLine and secondLastPlayer, so one round runs before it is
    // asked and another once 1008 has moved there.
    update();
    place(1008, atTheLine());
    update();
    Player* const taker = takerOf(1008);
    ASSERT_TRUE(taker);
    EXPECT_EQ(taker->team, &defenders);
    EXPECT_LT(XVector2::Distance(taker->position2D(), match.GetPlayer(1008)->position2D()), 15);
    // Nothing moves in these five rounds, so a choice that wavers between two equally good men
    // would fail the next check.
    for (int frame = 0; frame < 5; ++frame) update();
    EXPECT_EQ(takerOf(1008), taker) << "nobody changes his man for nothing";
    EXPECT_FALSE(takerOf(1009)) << "somebody else defends against the man with the ball";
    EXPECT_FALSE(markerOf(1009));

    // The goal they defend is on the positive side of x, so at -20 he is far from getting behind
    // anybody and his taker must be free again.
    place(1008, {-20, 0});
    update();
    EXPECT_FALSE(takerOf(1008));
}

TEST_F(MarkingMen, NobodyMarksTwo) {
    match.ball->reset({0.5_x, 0, 0});
    for (int frame = 0; frame < 3; ++frame) update();
    std::map<const Player*, int> men;
    // Attackers without a marker are passed over. A defender named by two attackers would get a
    // count of 2, which the last loop refuses.
    for (const Player* attacker : attackers.playerList)
        if (const Player* marker = markerOf(attacker->ID)) ++men[marker];
    EXPECT_GE(men.size(), 2u);
    for (const auto& [marker, count] : men) EXPECT_EQ(count, 1) << marker->ID;
}

TEST_F(MarkingMen, SomebodyStandsInTheWayAndSomebodyHelps) {
    place(1009, {20, 5});
    match.ball->reset({20.5_x, 0, 5});
    for (int frame = 0; frame < 3; ++frame) update();
    // update() does not run these four, so their results are brought up to date here before they
    // are read.
    defenders.defenceControllerScoreRank->LogicUpdate();
    defenders.selectBestDefenceController->LogicUpdate(defenders);
    defenders.runtimeDefenderBlcoker->Update(defenders);
    updateAuxiliaryDefender(defenders);
    const Player* const blocker = defenders.runtimeDefenderBlcoker->GetDefenderBlocker();
    ASSERT_TRUE(blocker && defenders.bestAuxiliaryDefender);
    EXPECT_GT(GetBasePosition(*blocker).x, 20) << "between the ball and the goal";
    EXPECT_NE(defenders.bestAuxiliaryDefender, defenders.GetControllPlayer());
    EXPECT_GE(defenders.selectBestDefenceController->bestFrontDefencerWB.size(), 2u);
    EXPECT_GT(defenders.defenceControllerScoreRank->GetTopScore(), 0);
}

TEST_F(MarkingMen, SomebodyElseFillsTheBackLine) {
    match.ball->reset({20, 0, 0});
    for (int frame = 0; frame < 3; ++frame) update();
    auto& line = *defenders.runtimeAutoDefenceBackLine;
    // Fills the line from where the men stand now and gives the IDs of the slots that have
    // somebody. It is a set because the order of the slots does not matter here.
    const auto men = [&] {
        line.LogicUpdate(defenders, defenders.defencePositionData.snapRuntime);
        std::set<int> ids;
        for (const auto& slot : line.list_matchData) if (slot.player) ids.insert(slot.player->ID);
        return ids;
    };
    EXPECT_EQ(men(), (std::set{2001, 2002, 2003}));
    place(2002, {-10, 25});
    // He stands exactly at the depth the back line wants, while 2002 is far up the pitch and 25
    // metres to the side.
    place(2006, {defenders.GetDefenseNeedGoBackLine(), 1});
    EXPECT_EQ(men(), (std::set{2001, 2003, 2006})) << "one is lost, another has dropped back";
}

TEST_F(MarkingMen, TheLineDropsBackBeforeTheBall) {
    const auto lineAfter = [&](XNumber ball) {         // metres from their goal line
        for (int frame = 0; frame < 100; ++frame) {
            match.ball->resetPos({ball, 0, 0});        // whoever gets there must not carry it away
            played.step();
        }
        return XIntMath::Abs(defenders.GetBottomLine() - defenders.GetDefenseNeedGoBackLine());
    };
    // Both calls play on in the same match, so the second starts with the line as the first left
    // it, and the ball comes from x = -30 to x = 25, towards their goal.
    const XNumber far = lineAfter(-30);
    EXPECT_LT(lineAfter(25), far);
    EXPECT_GE(far, 10);
}

}  // namespace
