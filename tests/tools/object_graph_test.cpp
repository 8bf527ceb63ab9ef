#include <gtest/gtest.h>

#include "config/settings/match.h"
#include "core/log.h"
#include "football/record_info.h"
#include "net/services/battle_room.h"
#include "tools/memory_report.h"
#include "tools/memory_snapshot.h"
#include "tools/object_graph.h"

struct ObjectGraph : testing::Test {
    RecordInfo record;
    LogSink before = setLogSink([](LogType, std::string_view) {});
    ObjectGraph() { BattleService::Singleton().played.record = &record; }
    ~ObjectGraph() override {
        BattleService::Singleton().played = {};
        setLogSink(before);
    }
};

TEST_F(ObjectGraph, TwoSnapshotsTellWhatHasChangedMeanwhile) {
    const VMMemory::Snapshot first = VMMemory::collect();
    EXPECT_TRUE(VMMemory::calDiff(first, VMMemory::collect()).empty());

    record.matchInfo.pBallId = 7;
    record.frameList.resize(3);
    record.matchInfo.teamA = TeamInfo{.name = "Derby"};
    const std::vector<Diff_VMType> changes = VMMemory::calDiff(first, VMMemory::collect());
    ASSERT_EQ(changes.size(), 1u);
    EXPECT_EQ(changes[0].type, "RecordInfo");
    EXPECT_GT(changes[0].memory_to, changes[0].memory_from);
    ASSERT_EQ(changes[0].instances.size(), 1u);
    const std::vector<Diff_VMField>& fields = changes[0].instances[0].fields;
    const auto ball = std::ranges::find(fields, "matchInfo.pBallId", &Diff_VMField::key);
    ASSERT_NE(ball, fields.end());
    EXPECT_EQ(ball->value_from + " " + ball->value_to, "0 7");
    const std::string table = VMMemory::table(changes);
    EXPECT_NE(table.find("\nModified\tRecordInfo\trecording\tmatchInfo.pBallId\t0\t7\t"), table.npos) << table;
}

TEST_F(ObjectGraph, LargeThingsAndWhoHoldsThemAreFound) {
    record.frameList.resize(5000);
    record.matchInfo.teamB = TeamInfo();
    const std::string table = ProfilerMemory::codeTable();
    EXPECT_NE(table.find("\trecording.frameList\n"), table.npos) << table;
    EXPECT_EQ(ProfilerObject::logObject({"EmblemInfo"}), "recording.matchInfo.teamB.emblem");
    EXPECT_EQ(ProfilerObject::logObject({"NoSuchThing"}), "");
}
