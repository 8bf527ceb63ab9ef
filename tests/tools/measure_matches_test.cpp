#include <gtest/gtest.h>

#include "serialization/files.h"
#include "tools/play_match.h"

static std::string tableOf(const MatchWishes& wishes, const char* jobs) {
    setenv("JOBS", jobs, 1);
    testing::internal::CaptureStdout();
    EXPECT_EQ(measureMatches(wishes), 0);
    return testing::internal::GetCapturedStdout();
}

TEST(MeasureMatches, AreTheSameInEachProcessAndBesideThemselves) {
    MatchWishes wishes{.what = "uneven", .frames = 400, .matches = 3};
    const std::string table = tableOf(wishes, "1");
    EXPECT_EQ(tableOf(wishes, "3"), table);
    EXPECT_NE(table.find("\nTop_KickOff "), table.npos) << table;

    wishes.before = testing::TempDir() + "table.txt";
    ASSERT_TRUE(XFile::WriteAllText(wishes.before, table));
    EXPECT_EQ(tableOf(wishes, "3").find('*'), table.npos) << "nothing has changed";
    wishes.seed = 20;
    EXPECT_NE(tableOf(wishes, "3").find('*'), table.npos);
}
