// What the user sees on the grass.
#include "presentation/aim_marks.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "match/small_match.h"

struct Marks : testing::Test {
    engine::Engine engine{{.step = 1.0 / 60}};
    SmallMatch match;
    static engine::Handle<engine::Node> seen(const char* name) { return engine::findNode(name); }
};

TEST_F(Marks, TheArrowOfAPassAimsThenPointsAtItsReceiverAndGoes) {
    Player &passer = match.man(1001), &receiver = match.man(1002);
    match.place(1001, 0, 0);
    match.place(1002, 0, 10);
    passer.team->controllPlayer = &passer;
    passer.team->isAttacking = true;
    PassArrow arrow(match);
    arrow.showArrow(&passer, {5, 0});                  // nobody chooses: a search for everybody's passes
    arrow.onRenderUpdate(1);
    EXPECT_FALSE(seen("pass"));
    arrow.enableInput = true;
    arrow.showArrow(&passer, {5, 0});
    arrow.onRenderUpdate(1);
    ASSERT_TRUE(seen("pass"));
    EXPECT_NEAR(seen("pass")->forward().x, 1, 0.01f);
    EXPECT_FALSE(seen("receiver"));
    arrow.lockArrow(&passer, &receiver);
    arrow.onRenderUpdate(1);
    EXPECT_NEAR(seen("pass")->forward().z, 1, 0.01f);
    EXPECT_NEAR(seen("pass")->localScale().z, 10, 0.01f);
    EXPECT_NEAR(seen("receiver")->position().z, 10, 0.01f);
    match.realTimePassed += 1;
    arrow.onRenderUpdate(1);                           // it begins to fade
    match.realTimePassed += 1;
    arrow.onRenderUpdate(1);
    EXPECT_FALSE(seen("pass"));
    EXPECT_FALSE(seen("receiver"));
}

TEST_F(Marks, OnlyWhoKicksOrKeepsHimselfHasMarksInTheGoal) {
    AimArrowOnDoor own(TeamCamp::A, ControllerType::Manual), computers(TeamCamp::A, ControllerType::AI);
    for (AimArrowOnDoor* arrow : {&own, &computers}) arrow->onEnable(TeamCamp::A, 48);
    EXPECT_FALSE(computers.isShown());
    own.onRenderUpdate();
    ASSERT_TRUE(seen("catch"));
    EXPECT_GT(seen("catch")->position().y, 100) << "no way is chosen yet";
    own.setCatchDirection({1, 0});
    own.onRenderUpdate();
    EXPECT_EQ(seen("catch")->position().y, 1);
    own.onDisable();
    own.onEnable(TeamCamp::B, 48);
    EXPECT_FALSE(own.isShown());
}

TEST_F(Marks, TheLineOfAnOffsideShowsOnlyInItsReplay) {
    GroundMarks marks(match);
    marks.showOffsideLine(20, 3, 5);
    std::string shown;
    for (int second = 1; second < 7; ++second) {
        match.realTimePassed = second;
        match.playMode = second == 4 ? PlayMode::Normal : PlayMode::Replay;
        marks.onRenderUpdate(1);
        shown += seen("offside") ? '|' : '.';
    }
    EXPECT_EQ(shown, "..|.|.");
}
