#include "platform/profilers.h"

#include <gtest/gtest.h>

TEST(Profilers, SaySizesAndCosts) {
    const std::pair<int64_t, const char*> sizes[] = {{1024, "1024B"}, {1025, "1KB"}, {-2048, "-2KB"}, {1 << 20, "1024KB"}, {(1 << 20) + 1, "1.0MB"}};
    for (const auto& [size, text] : sizes) EXPECT_EQ(ProfilerTimer::size2string(size), text);

    XProfilerCellData cell;
    cell.add(0.002f);
    cell.add(0.004f);
    cell.update();
    cell.add(0.001f);
    cell.update();
    EXPECT_EQ(cell.TotalCount * 10 + cell.FrameMaxCount, 32);
    EXPECT_TRUE(cell.ToCSVString().starts_with("3\t1\t4\t7\t")) << cell.ToCSVString();
}

TEST(Profilers, UploadEveryFrameOfTheRun) {
    std::string sent;
    ProfilerFPS::post = [&](const std::string& text) { sent = text; };
    ProfilerFPS::counter_end();                        // off
    ProfilerFPS::enable = true;
    for (int battle = 0; battle < 2; ++battle) {
        ProfilerFPS::counter_begin();
        ProfilerFPS::counter_end();
        ProfilerFPS::upload(7);
    }
    ProfilerFPS::enable = false;
    EXPECT_EQ(sent.substr(0, 9), "seed:7\n0\t");
    EXPECT_NE(sent.find("\n1\t"), sent.npos);
}
