// Changes of scene, and the memory for replays.
#include <gtest/gtest.h>

#include "config/settings/constants.h"
#include "football/sync_setting.h"
#include "match/audience.h"
#include "match/replay/snapshots.h"
#include "match/replay/transitions.h"

namespace {

TEST(Transitions, TheSceneChangesUnderACurtain) {
    MatchTransitionAnim curtain(MatchAudience::nobody);
    std::string scenes;
    const auto until = [&](size_t changes) {
        int frames = 0;
        for (; scenes.size() < changes && frames < 100; ++frames)
            curtain.onLogicUpdate(SyncSetting::interval);
        return frames;
    };
    const auto open = [&](XNumber delay, char scene) { curtain.open(true, delay, [&, scene] { scenes += scene; }); };
    open(0, 'a');
    const int toCover = until(1);
    EXPECT_EQ(toCover, (0.5_x).raw / SyncSetting::interval.raw + 1);
    open(SyncSetting::interval * 3, 'b');
    open(SyncSetting::interval * 4, 'c');              // the delay starts anew, for another scene
    EXPECT_EQ(until(2), toCover + 4);
    open(10, 'd');
    curtain.skip();
    EXPECT_EQ(until(3), 1);
    open(0, 'e');
    curtain.stop();
    until(4);
    EXPECT_FALSE(curtain.isRunning());
    EXPECT_EQ(scenes, "acd");

    curtain.open(false, 0, [&] { open(0, 'f'); });     // a scene that leads to the next one
    curtain.fastSkip();
    EXPECT_TRUE(curtain.isRunning());
    until(4);
    EXPECT_EQ(scenes, "acdf");
}

TEST(Snapshots, TheOldestGivesWay) {
    SnapManager ring;
    const auto timeOf = [](int frame) { return SyncSetting::interval * frame; };
    const auto take = [&](int frame) {
        ring.setSnap([&](MatchSnapData& snap) {
            snap.realTime = timeOf(frame);
            snap.ballpos.x = frame;
        });
    };
    EXPECT_FALSE(ring.getTimeData(0));
    take(0);
    EXPECT_EQ(ring.getTimeData(0)->right->ballpos.x, 0);
    for (int frame = 1; frame <= SnapManager::capacity; ++frame) take(frame);
    EXPECT_EQ(ring.beginTime, timeOf(1));
    EXPECT_FALSE(ring.getTimeData(0));
    EXPECT_FALSE(ring.getTimeData(timeOf(SnapManager::capacity + 1)));
    for (const int frame : {1, 2, 500, SnapManager::capacity - 1}) {
        const auto found = ring.getTimeData(timeOf(frame) + XNumber::create_row(17));
        ASSERT_TRUE(found) << frame;
        EXPECT_EQ(found->left->ballpos.x, frame);
        EXPECT_EQ(found->lerp.raw, 341);
        EXPECT_EQ(lerp(*found->left, *found->right, found->lerp).ballpos.x.raw, frame * 1024 + 341);
    }
}

}  // namespace
