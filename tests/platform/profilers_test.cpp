#include "platform/profilers.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <regex>

#include "core/clock.h"
#include "core/format.h"
#include "platform/stack_path.h"
#include "serialization/data_files.h"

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
    // A clock may tick within a frame, but no time has passed since a frame that never was.
    EXPECT_TRUE(std::regex_match(sent, std::regex("seed:7\n0\t\\d+\t0\n1\t\\d+\t\\d+\n"))) << sent;
}

TEST(TimeRecorder, KeepsSlowStepsApartWithWhatCameBefore) {
    const std::string folder = testing::TempDir() + "steps/";
    ResPath::Logs = folder;
    XDirectory::Delete(folder);
    TimeRecorder::log("nobody hears it");
    TimeRecorder::writeFile();
    EXPECT_TRUE(XDirectory::GetFiles(folder, "*", SearchOption::TopDirectoryOnly).empty());
    TimeRecorder::enable = true;
    int tries = 0;
    double began = 0;
    do {                                               // on a busy machine any step may be slow
        began = Clock::real();
        TimeRecorder::log("start {0}", ++tries);
        TimeRecorder::log("quick {0}", tries);
    } while (Clock::real() - began > 0.03);
    usleep(40'000);
    TimeRecorder::log("slow");
    TimeRecorder::writeFile();
    TimeRecorder::enable = false;
    const auto files = XDirectory::GetFiles(folder, "*.log", SearchOption::TopDirectoryOnly);
    ASSERT_EQ(files.size(), 2u);
    const std::string slow = XFile::ReadAllText(files[0].ends_with("_Error.log") ? files[0] : files[1]).value_or("");
    EXPECT_TRUE(slow.starts_with("[Log]")) << slow;
    EXPECT_NE(slow.find(formatText("quick {0}\n[Error]", tries)), slow.npos) << slow;
    EXPECT_EQ(slow.find(formatText("start {0}\n", tries)), slow.npos) << slow;
}

TEST(StackPath, SaysWhereAWalkIs) {
    StackPath path;
    path.push("Config"), path.push("list"), path.pushBracket(), path.push(3), path.push("name");
    EXPECT_EQ(path.ToString(), "Config.list[3].name");
    path.pop(), path.push("id");
    EXPECT_EQ(path.ToString(), "Config.list[3].id");
}
