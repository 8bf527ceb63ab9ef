// Leaves of the behaviour trees, asked about a match of two against two.
#include <gtest/gtest.h>

#include "ai/tree_files.h"
#include "match/goals/goal_manager.h"
#include "match/leaves/ai_param.h"
#include "match/leaves/leaf_view.h"
#include "match/leaves/register.h"
#include "match/small_match.h"
#include "modules/goal_tables.h"

namespace {

struct Leaves : testing::Test {
    SmallMatch match;
    Player& host = match.man(1001);
    Player& opponent = match.man(2001);
    static void SetUpTestSuite() { registerTreeNodes(); }

    bool holds(std::string_view leaf) {
        const Task root = parseTree(leaf, "test");
        root->OnAwake(viewKind<LeafView>);
        const LeafView now(host);
        return root->OnUpdate({&viewKind<LeafView>, &now}) == TaskStatus::Success;
    }
};

TEST_F(Leaves, OwnState) {
    EXPECT_FALSE(holds(R"("ConditionHasInput")"));
    host.pInputInfo.inputWord = XVector3::right;
    EXPECT_TRUE(holds(R"("ConditionHasInput")"));

    host.SpeedValue = 4;
    host.motionEntity.playerRealVelocity = {0, 0, 6};
    EXPECT_TRUE(holds(R"("ConditionCheckMyLogicSpeed")")) << "at most 5 by default";
    EXPECT_FALSE(holds(R"({"ConditionCheckMyLogicSpeed": {"speedType": "RecordSpeed"}})"));
    EXPECT_FALSE(holds(R"({"ConditionCheckMyLogicSpeed": {"aimPlayer": "DefenderHelper"}})")) << "there is none";

    const char* const theirsPasses =
        R"({"ConditionCheckSelfGoal": {"goalType": "Top_Pass", "check": "OppTeamCtlCurGoal"}})";
    EXPECT_FALSE(holds(theirsPasses));
    match.TeamB->controllPlayer = &opponent;
    opponent.executionCom.currentGoalType = XGoalHeadTypeEnum::Top_Pass;
    EXPECT_TRUE(holds(theirsPasses));
}

TEST_F(Leaves, KnowWhoDefends) {
    const LeafView now(host);
    EXPECT_EQ(&now.GetDefenseTeam(), host.team) << "nobody attacks yet";
    match.TeamA->isAttackOperateMode = true;
    EXPECT_EQ(&now.GetDefenseTeam(), match.TeamB.get());
    EXPECT_EQ(&now.GetAttackTeam(), match.TeamA.get());
    match.TeamB->isAttackOperateMode = true;
    EXPECT_EQ(&now.GetDefenseTeam(), host.team);
}

TEST_F(Leaves, KnowDirections) {
    using enum Vector2Type;
    const LeafView now(host);
    match.place(1001, 3, 4);
    EXPECT_EQ(now.GetVector2FromType(HostToBall), XVector2()) << "nobody has the ball yet";
    match.TeamB->mainMarkedPlayer = &opponent;         // the other side: his own defends
    match.place(2001, 10, 0);
    EXPECT_EQ(now.GetVector2FromType(HostToBall), XVector2(-3, -4));
    EXPECT_EQ(now.GetVector2FromType(AttackController2MyLine), XVector2(-7, 4));
    EXPECT_EQ(now.GetVector2FromType(MyControllerToBallBasePosition), XVector2()) << "nobody is steered";
    EXPECT_EQ(now.GetVector2FromType(MyDoorToOppDoor), XVector2(1, 0));
    EXPECT_EQ(now.GetVector2FromType(oppGoalCenter2OppGoalNearPost).x, 0);
}

TEST_F(Leaves, ASecondDecisionHoldsWhileItLiesOnTheWay) {
    using enum XGoalHeadTypeEnum;
    auto& rows = PlayerDataModule::Instance().needSecondaryGoalList;
    const Restored after(rows);
    rows = {{int(Top_SupplyFrontal), true, true}};
    host.aiParam = makeOwned<AIParam>();
    host.pXGoalManager = makeOwned<XGoalManager>(host, XGoalConfig::parse(R"({"pHeadGoals": [
        {"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}},
        {"pHeadGoalType": "Top_SupplyFrontal", "pNode": {"pGoalType": "Idle"}}]})", "test"));
    const LeafView now(host);
    Execution& execution = host.executionCom;
    execution.inputGoalType = Top_SupplyFrontal;
    EXPECT_EQ(now.CheckNeedDone(), TaskStatus::Failure) << "the tree goes on";

    execution.secondaryGoalType = Top_SupplyFrontal;   // whose place is his target; the first one's is (0, 0)
    execution.inputGoalType = Top_None;
    match.place(1001, 20, 0);
    host.motionEntity.pMoveTargetPoint = {10, 0, 0};
    EXPECT_EQ(now.CheckNeedDone(), TaskStatus::Success);
    host.motionEntity.pMoveTargetPoint = {10, 0, 5};
    EXPECT_EQ(now.CheckNeedDone(), TaskStatus::Failure);
    EXPECT_FALSE(execution.secondaryGoalType);

    match.TeamA->controllPlayer = &host;
    EXPECT_EQ(now.CheckNeedDone(), TaskStatus::Success) << "whoever is steered does as he is told";
}

TEST_F(Leaves, SeeHowMuchOfTheGoalIsOpen) {
    match.TeamA->controllerType = ControllerType::AI;
    match.ball->reset({36, 0, 0});
    const auto isOpen = [&](int degrees) {
        return holds(R"({"ConditionCouldShoot": {"couldShootValue": )" + std::to_string(degrees) + "}}");
    };
    for (const int id : {2000, 2001, 2002, 2003}) match.place(id, 0, 20);
    EXPECT_TRUE(isOpen(30)) << "the whole mouth, 7 metres from 10 metres away";
    EXPECT_FALSE(isOpen(45));
    match.place(2001, 40, 0);                          // covers a metre of it in the middle
    EXPECT_FALSE(isOpen(30));
    EXPECT_TRUE(isOpen(15));
    match.place(2001, 36.3_x, 0);
    EXPECT_FALSE(isOpen(1)) << "at the ball he covers everything";
}

TEST_F(Leaves, ShootPastTheOtherGoalInTheWeakestSides) {
    match.TeamA->controllerType = ControllerType::AI;
    match.TeamA->_autoDiff.level1 = 60;
    match.TeamA->controllPlayer = &host;
    for (const int end : {-48, 48}) {                  // a pitch may name any of its corners
        match.pitch.cornerKickBallPosition = {end, 31};
        holds(R"("ActionShoot")");
        EXPECT_EQ(host.executionCom.shootDir.x, 48);
    }
}

TEST_F(Leaves, KnowWhoHidesThemFromTheBall) {
    const char* const isHidden = R"({"ConditionIAmSupplyInBackOfOthers": {"a1": 20, "b1": 8}})";
    match.place(1001, 10, 0);
    match.place(2001, 5, 0);
    match.place(2002, 5, 5);
    EXPECT_TRUE(holds(isHidden)) << "an opponent hides him from the ball";
    match.place(2001, 5, 4);
    EXPECT_FALSE(holds(isHidden));
}

/// Who errs does so until something else happens; who doesn't is asked again after three seconds.
TEST_F(Leaves, ErrForAWhile) {
    match.TeamA->controllerType = ControllerType::AI;
    match.TeamA->_autoDiff.level0 = 0;
    const char* const errs = R"("ConditionIMayJudgeByMistake")";
    EXPECT_FALSE(holds(errs));
    match.TeamA->_autoDiff.level0 = 100;
    EXPECT_FALSE(holds(errs));
    match.realTimePassed += 4;
    EXPECT_TRUE(holds(errs));
    match.TeamA->_autoDiff.level0 = 0;
    match.realTimePassed += 4;
    EXPECT_TRUE(holds(errs));
}

}  // namespace
