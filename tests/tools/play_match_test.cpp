#include "tools/play_match.h"

#include <gtest/gtest.h>

#include "serialization/files.h"

TEST(PlayVariants, NamesWhatHangsOnTenCentimetres) {
    const std::string file = testing::TempDir() + "variants.json";
    ASSERT_TRUE(XFile::WriteAllText(file, R"([
        {"it": "His place moves with him", "frames": 5, "ball": [9, 9], "men": [{"who": 1009, "at": [0, 4]}],
         "ends": [{"who": 1009, "at": [0, 4], "within": 0.05}, {"at": [9, 9], "within": 0.05}]},
        {"it": "It just misses the post", "ball": [44, 0, 3.46], "flies": [25, 2, 0], "frames": 20, "never": ["PostBounceKick"]},
        {"it": "It never holds", "ball": [0, 0], "frames": 1, "then": ["goal A"]}
    ])"));
    testing::internal::CaptureStdout();
    EXPECT_EQ(playVariants({.what = file, .matches = 5}), 1);
    const std::string told = testing::internal::GetCapturedStdout();
    EXPECT_EQ(told.find("His place"), told.npos) << told;
    EXPECT_NE(told.find("holds in 4 of 5: It just misses the post\n"), told.npos) << told;
    EXPECT_NE(told.find("holds in 0 of 5: It never holds\n"), told.npos) << told;
}
