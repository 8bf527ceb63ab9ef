// The files that developers compare when two devices have computed different matches.
#include "config/settings/switches.h"
#include "game/match/set_up.h"
#include "game/match/sync_checker.h"
#include "match/real_match.h"
#include "serialization/json.h"

// Plays the same set-up twice for 400 frames and compares the JSON text of what the sync checker
// recorded. The text is then parsed to see that there is one entry for each frame and that at
// least one frame holds a kick.
TEST(SyncChecker, WritesTheSameForTheSameFramesAndNothingUnasked) {
    const auto computed = [](int frames) {
        PlayedMatch played(readSetUp("derby"));
        for (int frame = 0; frame < frames; ++frame) played.step();
        return played.match.syncChecker ? XJsonUtility::ToJson(played.match.syncChecker->info) : std::string();
    };
    EXPECT_EQ(computed(1), "");
    FuncSwitchConfig::Singleton().enableSyncChecker = true;
    const std::string first = computed(400), second = computed(400);
    // The switch sits in a singleton that outlives this test, so it goes off again before the
    // checks.
    FuncSwitchConfig::Singleton().enableSyncChecker = false;
    EXPECT_EQ(first, second);
    const Json info = parseJson(first);
    EXPECT_EQ(info["frameInfos"].size(), 400u);
    const auto isKicked = [](const Json& frame) { return frame["kickInfos"].size() > 0; };
    EXPECT_TRUE(std::ranges::any_of(info["frameInfos"].items(), isKicked));
}
