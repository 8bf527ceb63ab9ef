// What the commentator says of a goal.
#include "app/phone.h"
#include "match/narrator.h"
#include "match/small_match.h"
#include "presentation/commentary.h"

/// The goal, the cheers and the replay come in one frame, and he speaks of one thing after the other.
TEST_F(Phone, TheCommentatorCallsAGoalAGoalAndThenNamesTheScorer) {
    SmallMatch match;
    MatchPlayerInfo cards[2];
    Player &scorer = match.man(1003), &other = match.man(2003);
    scorer.info = &cards[0], other.info = &cards[1];
    cards[0].config.narrate_id = 7, cards[1].config.narrate_id = 8;
    Commentary voice(match);
    std::vector<std::pair<int, int>> said;             // line, and whom it names
    const auto listen = [&] {
        const UnitDebugInfo& now = voice.getPlayingUnit();
        if (now.nextId && (said.empty() || said.back().first != now.nextId)) said.emplace_back(now.nextId, now.playerClipId ? now.player_narrator_id : 0);
    };
    match.narrator->FocusGoal(*match.TeamA), listen();
    match.narrator->Focus(NarratorEvent::Cheers, &scorer), listen();
    match.narrator->Focus(NarratorEvent::GoalReplayEnter), listen();
    match.narrator->Focus(NarratorEvent::None, &other), listen();
    for (int frame = 0; frame < 50; ++frame) game->frame(), voice.logicUpdate(0.1_x), listen();
    EXPECT_EQ(said, (std::vector{std::pair(1, 0), {6, 7}}));
}
