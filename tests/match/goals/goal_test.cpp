// What a footballer does: trees of goals, and when one action may take another's place.
#include <gtest/gtest.h>

#include "config/settings/match.h"
#include "config/settings/passing.h"
#include "football/footballer_card.h"
#include "match/goals/goal_manager.h"
#include "match/goals/kick_goal.h"
#include "match/player/property.h"
#include "match/small_match.h"
#include "match/team/crosses.h"
#include "match/touches/touches.h"
#include "modules/abilities.h"
#include "modules/goal_tables.h"

namespace {

using enum XGoalStatusEnum;
using enum XGoalHeadTypeEnum;

/// An action that notes what is done with it.
struct Deed : XBaseActionGoal {
    std::string& log;
    char name;
    bool isLeft = true, mayBegin = true, breaksCollisions = false;
    Deed(std::string& log, char name) : log(log), name(name) {}

    XGoalStatusEnum onCheckGoalStatus() override { return log += name, isLeft ? eUnaccomplished : eAccomplished; }
    void onExcute() override { log += "!"; }
    void onEnter() override { log += "<"; }
    void onLeave() override { log += ">"; }
    void onReset() override { log += "0"; }
    void onLeave_Child() override { log += "/"; }
    bool onCouldExcute_AnyOne(int) override { return mayBegin; }
    bool couldBreakPassAction(XGoalHeadTypeEnum) override { return breaksCollisions; }
};

// ---- goals that choose ----

TEST(Goals, ASequenceGoesOnWithWhatIsLeft) {
    std::string log;
    XBaseSequenceGoal sequence;
    EXPECT_EQ(sequence.onCheckGoalStatus(), eAccomplished);
    std::array<Deed*, 3> deeds;
    for (int i = 0; i < 3; ++i)
        deeds[i] = static_cast<Deed*>(sequence.mChilds.emplace_back(std::make_unique<Deed>(log, char('a' + i))).get());
    deeds[0]->isLeft = false;
    EXPECT_EQ(sequence.onCheckGoalStatus(), eUnaccomplished);
    EXPECT_EQ(sequence.getExpectActionGoal(), deeds[1]);
    deeds[1]->isLeft = deeds[2]->isLeft = false;
    EXPECT_EQ(sequence.onCheckGoalStatus(), eAccomplished);
    EXPECT_EQ(sequence.getExpectActionGoal(), deeds[1]) << "it keeps its last choice";
    EXPECT_EQ(log, "ababc");
}

TEST(Goals, AChoiceThatDoesNotExistLeavesNothingToDo) {
    struct Chooses final : XBaseSelectorGoal {
        int choice = 0;
        int onSelectIndex() override { return choice; }
    } selector;
    std::string log;
    EXPECT_EQ(selector.onCheckGoalStatus(), eAccomplished);
    for (const char name : {'a', 'b'}) selector.mChilds.push_back(std::make_unique<Deed>(log, name));
    for (const auto& [choice, status, index] :
         {std::tuple(1, eUnaccomplished, 1), {2, eAccomplished, 0}, {-1, eAccomplished, 0}}) {
        selector.choice = choice;
        EXPECT_EQ(selector.onCheckGoalStatus(), status);
        EXPECT_EQ(selector.mIndex, index);
    }
    EXPECT_EQ(log, "b");
}

// ---- the configuration ----

XGoalConfig configOf(std::string_view heads) {
    return XGoalConfig::parse(R"({"pHeadGoals": [)" + std::string(heads) + "]}", "");
}

TEST(GoalConfig, AReferenceIsACopyOfTheOtherTree) {
    SmallMatch match;
    Player& player = match.man(1000);
    const XGoalConfig config = configOf(R"(
        {"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}},
        {"pHeadGoalType": "Top_Control", "pNode": {"pGoalType": "Common_Sequence", "pChilds": [
            {"pGoalType": "TargetPoint"}, {"pIsHeadReference": true, "pGoalHeadType": "Top_GetBall"}]}},
        {"pHeadGoalType": "Top_GetBall", "pNode": {"pGoalType": "ShouldDribble", "pChilds": [
            {"pGoalType": "Idle"}, {"pIsHeadReference": true, "pGoalHeadType": "Top_Shoot"}]}})");
    XGoalManager manager(player, config);
    TopGoal& control = *manager.GetHeadGoal(Top_Control);
    player.motionEntity.leavePos = {3, 4};
    EXPECT_EQ(control.Update(), eUnaccomplished);
    EXPECT_EQ(player.motionEntity.pMoveTargetPoint, XVector3(3, 0, 4));

    const XBaseGoal& chosen = *control.goal->getExpectActionGoal();
    EXPECT_EQ(chosen.pType, XGoalTypeEnum::Idle) << "what is missing is replaced by standing";
    EXPECT_EQ(chosen.pRefHeadType, Top_Shoot);
    EXPECT_EQ(chosen.top, &control);
    manager.GetHeadGoal(Top_GetBall)->Update();
    EXPECT_NE(manager.GetHeadGoal(Top_GetBall)->goal->getExpectActionGoal(), &chosen);
}

TEST(GoalConfig, RefusesWhatNobodyCouldLiveWith) {
    const std::string none = R"({"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}})";
    const std::pair<std::string, const char*> cases[] = {
        {"", "there is no Top_None, in which everybody begins"},
        {none + "," + none, "Top_None stands there twice"},
        {none + R"(, {"pHeadGoalType": "Top_Pass", "pNode": {"pGoal": "Idle"}})",
         ": nothing is called pHeadGoals[1].pNode.pGoal"},
        {none + R"(, {"pHeadGoalType": "Top_Pass", "pNode": {"pGoalType": 2114}})",
         "Top_Pass: there is no goal 2114 FreeMoveTurnAndRun"},
        {none +
             R"(, {"pHeadGoalType": "Top_Pass", "pNode": {"pGoalType": "Idle", "pChilds": [{"pGoalType": "Idle"}]}})",
         "Top_Pass: Idle is an action and has no children"},
        {none + R"(, {"pHeadGoalType": "Top_Pass", "pNode": {"pIsHeadReference": true, "pGoalHeadType": "Top_Shoot"}},
                     {"pHeadGoalType": "Top_Shoot", "pNode": {"pIsHeadReference": true, "pGoalHeadType": "Top_Pass"}})",
         "Top_Pass: Top_Pass leads back to itself"},
    };
    for (const auto& [heads, error] : cases) {
        try {
            configOf(heads);
            ADD_FAILURE() << error;
        } catch (const std::runtime_error& thrown) {
            EXPECT_STREQ(thrown.what(), error);
        }
    }
}

// ---- the manager ----

/// A footballer who can pass, with an opponent. He stands at (0, 0), the ball is two metres ahead.
struct GoalManager : testing::Test {
    const Restored<decltype(XGoalTypeEnumModule::mDict_child)> kinds{XGoalTypeEnumModule::Instance().mDict_child};
    const Restored<decltype(InterruptDataModule::mCouldInterruptActions)> breaks{InterruptDataModule::Instance().mCouldInterruptActions};
    SmallMatch match;
    Player& player = match.man(1001);
    Player& opponent = match.man(2001);
    PlayerStateMachine& motion = *(player.stateMachine = makeOwned<PlayerStateMachine>(player));
    std::string log;
    Deed *stand = nullptr, *pass = nullptr, *collide = nullptr;
    XGoalManager manager{player, configOf(R"(
        {"pHeadGoalType": "Top_None", "pNode": {"pGoalType": "Idle"}},
        {"pHeadGoalType": "Top_Pass", "pNode": {"pGoalType": "Idle"}},
        {"pHeadGoalType": "Top_Collision", "pNode": {"pGoalType": "Idle"}})")};
    Area3DDataConfigItem touch, hisTouch;

    GoalManager() {
        stand = root(Top_None, 'n', XGoalTypeEnum::Idle);
        pass = root(Top_Pass, 'p', XGoalTypeEnum::PassKick);
        collide = root(Top_Collision, 'c', XGoalTypeEnum::Collision);
        manager.standBy();
        motion.pInterruptType = ActionInterruptType::AnyOne;
        match.ball->position = {0, 0, 2};
        match.TeamB->controllPlayer = &opponent;
        for (Player* other : match.TeamB->playerList) other->TransportTo({20, 20});
        touch.animHash = 7, hisTouch.animHash = 8;
        touch.anim_type = 1, touch.touchFoot = 2;
        touch.preJudgeTime = hisTouch.preJudgeTime = 0.4_x, touch.preJudgeTimeOut = 0.5_x;
        const int passing = int(XGoalTypeEnum::PassKick), standing = int(XGoalTypeEnum::Idle);
        XGoalTypeEnumModule::Instance().mDict_child = {{passing, {.id = passing, .IsTouchBall = true}}};
        InterruptDataModule::Instance().mCouldInterruptActions = {{standing, {standing, {1}, {1}}}};
    }
    Deed* root(XGoalHeadTypeEnum head, char name, XGoalTypeEnum type) {
        auto deed = std::make_unique<Deed>(log, name);
        deed->mOwner = &player;
        deed->pType = type;
        deed->pRefHeadType = head;
        Deed* const made = deed.get();
        manager.GetHeadGoal(head)->goal = std::move(deed);
        return made;
    }
    std::string frame(XGoalHeadTypeEnum asked) {
        log.clear();
        manager.onLogicUpdate(asked);
        return log;
    }
    void play(Player& man, const Area3DDataConfigItem& row, XNumber time) {
        man.LastArea3DRes.conf = &row;
        man.animation = {.hash = row.animHash, .time = time, .length = 1};
    }
    const Execution& state() const { return player.executionCom; }
};

TEST_F(GoalManager, ANewWishIsEnteredStartedAndLeft) {
    EXPECT_EQ(frame(Top_Pass), "><p/!");
    EXPECT_EQ(state().mCurrentActionGoal, pass);
    EXPECT_EQ(state().currentGoalType, Top_Pass);
    pass->mayBegin = false;
    EXPECT_EQ(frame(Top_Pass), "p");
    pass->isLeft = false;
    EXPECT_EQ(frame(Top_Pass), "p>n/!") << "done: he stands in the same frame";
    EXPECT_EQ(state().pLastRunningHeadGoalType, Top_Pass);
    EXPECT_EQ(frame(Top_Pass), "><p>n!") << "and the same wish is a new one";
    EXPECT_EQ(frame(Top_GetBall), "n!") << "nobody has told him how";
}

TEST_F(GoalManager, OnlyACollisionReachesWhoMayNotBeStopped) {
    motion.pInterruptType = ActionInterruptType::Never;
    EXPECT_EQ(frame(Top_Pass), "");
    EXPECT_EQ(frame(Top_Collision), "><c/!");
    EXPECT_EQ(frame(Top_Collision), "");
    collide->breaksCollisions = true;
    EXPECT_EQ(frame(Top_Collision), "c!");
}

TEST_F(GoalManager, ATouchIsSafeWhileTheBallIsAtTheFoot) {
    frame(Top_Pass);
    const auto mayBeBroken = [&](XNumber time) {
        play(player, touch, time);
        return manager.canExcuteGoal(*stand);
    };
    EXPECT_TRUE(mayBeBroken(0.3_x));
    EXPECT_FALSE(mayBeBroken(0.45_x));
    EXPECT_TRUE(mayBeBroken(0.6_x));
    touch.anim_type = 5;                               // not in the table: only when an opponent is in the way
    EXPECT_FALSE(mayBeBroken(0.3_x));
    player.motionEntity.kickBallPos = {0, 0, 2};
    opponent.TransportTo({0, 1});
    EXPECT_TRUE(mayBeBroken(0.3_x));
    opponent.TransportTo({20, 20});
    player.motionEntity.kickMotionOffset = {1, 0, 0};
    EXPECT_TRUE(mayBeBroken(0.45_x)) << "the ball is gone";
}

TEST_F(GoalManager, WhoComesLateGivesTheTouchUp) {
    const Restored after(MatchCommonConfig::Singleton().inferiorKickTime);
    MatchCommonConfig::Singleton().inferiorKickTime = 0.25_x;
    frame(Top_Pass);
    play(player, touch, 0);
    play(opponent, hisTouch, 0.2_x);
    EXPECT_FALSE(manager.IsKickBreak()) << "0.2 s late";
    play(opponent, hisTouch, 0.3_x);
    EXPECT_TRUE(manager.IsKickBreak());
    play(opponent, hisTouch, 0.4_x);
    EXPECT_FALSE(manager.IsKickBreak()) << "he has had it already";
}

TEST_F(GoalManager, StandingWhereHeShouldMakesAGoalStable) {
    for (int i = 0; i < 4; ++i) frame(Top_Pass);
    EXPECT_EQ(manager.currentStableTime, SyncSetting::interval * 3);
    player.motionEntity.pMoveTargetPoint = {2.1_x, 0, 0};
    frame(Top_Pass);
    EXPECT_EQ(manager.currentStableTime, 0);
}

TEST(TopGoal, SupportForACrossLeadsToTheGapThatIsKeptForHim) {
    SmallMatch match;
    TopGoal goal(&match.man(1001), Top_SupplyCross);
    EXPECT_EQ(goal.GetMovePosition(), XVector2());
    auto& gap = match.TeamA->runtimeCross->GetListCrossRegion().emplace_back();
    gap.center = {30, 5};
    gap.BindPlayer(&match.man(1001));
    EXPECT_EQ(goal.GetMovePosition(), XVector2(30, 5));
}

// ---- kicks ----

TEST(KickGoal, ATouchHelpsOrHurtsTheKickThatFollows) {
    struct Pass final : XBaseKickGoal {
        std::vector<XNumber> strengths;                ///< with which he kicked
        XGoalStatusEnum onCheckGoalStatus() override { return eUnaccomplished; }
        void OnKick(XNumber) override { strengths.push_back(mOwner->property->GetPropertyValue(PropertyType::strong)); }
        SimpleKickParam param() { return touchParam(nullptr); }
    } pass;
    SmallMatch match;
    Player& player = match.man(1001);
    auto& buffs = BufferModule::Instance().mDict_buffers;
    const Restored after(buffs);
    buffs = {};
    const auto add = [&](BuffId id, int strength) {
        buffs.insert(int(id), {int(id), {int(PropertyType::strong)}, {strength}, 0, 1, 0, 0, 1000, 1000});
    };
    add(BuffId::KickFirst, 10);
    add(BuffId::NoSuitFoot, -30);
    PlayerPropertyConfigData card;
    card.setValue(80);
    card.expert_foot = int(FeetStatus::Right);
    std::vector<int> started;
    player.propertyA = &card;
    player.property = makeOwned<PlayerProperty>(card, 1, started);
    pass.mOwner = &player, pass.ball = match.ball.get(), pass.pType = XGoalTypeEnum::PassKick;

    Area3DDataConfigItem leftFoot;
    leftFoot.anim_type = 1, leftFoot.touchFoot = int(FeetStatus::Left), leftFoot.animHash = 7;
    const TimedCall kick = pass.param().Hook_BallOut;
    kick(0);
    match.ball->curVelocity = {5, 0, 0};
    kick(0);                                           // at the first touch
    player.LastArea3DRes.conf = &leftFoot;
    player.animation.hash = 7;
    kick(0);
    EXPECT_EQ(pass.strengths, (std::vector<XNumber>{80, 90, 60}));
}

TEST(KickGoal, AnAnimationLimitsSpeedAndDirectionOfAPass) {
    using GoalStateData::Pass;
    const Restored after(PassBallConfig::Singleton().angleLimit);
    PassBallConfig::Singleton().angleLimit = {10, 30, 40, 20};     // degrees, by the metres that it goes
    Area3DDataConfigItem touch;
    touch.speedLimitMin = 10, touch.speedLimitMax = 20;
    const struct { XNumber wanted, possible; } speeds[] = {{5, 10}, {15, 15}, {30, 20}};
    for (const auto& [wanted, possible] : speeds) {
        XVector3 velocity{0, 0, wanted};
        EXPECT_EQ(Pass::LimitKickBallVelocity1(&touch, velocity), wanted != possible);
        EXPECT_EQ(velocity.z, possible);
    }
    const struct { XNumber yaw, distance, possible; } ways[] = {{30, 10, 30}, {60, 10, 40}, {-60, 30, -20}};
    for (const auto& [yaw, distance, possible] : ways) {
        XVector3 velocity = XVector3(0, 0, 15).rotate(yaw);
        EXPECT_EQ(Pass::LimitKickBallVelocityDir({0, 1}, &touch, velocity, distance), yaw != possible);
        EXPECT_LT(XIntMath::Abs(velocity.xz().getYaw() - possible), 0.5_x) << "to the side on which he aimed";
        EXPECT_LT(XIntMath::Abs(velocity.magnitude() - 15), 0.1_x);
    }
    XVector3 velocity{0, 0, 30};
    EXPECT_FALSE(Pass::LimitKickBallVelocity1(nullptr, velocity));
}

}  // namespace
