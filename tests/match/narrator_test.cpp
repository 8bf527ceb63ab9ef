// What the commentary knows.
#include "match/narrator.h"

#include "match/small_match.h"

namespace {

TEST(Commentary, KnowsTheLastTenEventsAndTheirFacts) {
    using enum NarratorEvent;
    SmallMatch match;
    Narrator& narrator = *match.narrator;
    EXPECT_EQ(narrator.getCurrentEvent(), None);
    EXPECT_FALSE(narrator.checkNarratorEvents({{None}}));
    match.ball->position = {10, 0, 0};
    narrator.Focus(PassHigh, &match.man(1001), &match.man(1002));
    match.ball->position = {13, 0, 4};
    narrator.Focus(StopBall, &match.man(1002));
    EXPECT_EQ(narrator.passByStopDistance, 5);
    EXPECT_EQ(narrator.lastKicker, &match.man(1001));
    match.ball->curVelDirectionH = {1, 0};
    narrator.Focus(ShootFlipHead, &match.man(1002));
    EXPECT_FALSE(narrator.passByStopDistance);
    EXPECT_EQ(narrator.lastShootTeam, match.TeamA.get());
    match.TeamA->prepareGoalMan = &match.man(2001);
    narrator.FocusGoal(*match.TeamA);
    EXPECT_TRUE(narrator.lastGoalIsOwnGoal);
    EXPECT_EQ(narrator.narratorEventsBeforeLastGoal[0].nEvent, ShootFlipHead);
    EXPECT_EQ(narrator.narratorEventsBeforeLastGoal[2].nEvent, PassHigh);
    EXPECT_EQ(narrator.narratorEventsBeforeLastGoal[3].nEvent, None);
    for (int i = 0; i < 8; ++i) narrator.Focus(KickOff);
    EXPECT_EQ(narrator.getHistoryEvent(9), ShootFlipHead);
    EXPECT_EQ(narrator.getHistoryEvent(10), None);
}

}  // namespace
