// The files that developers compare when two devices have computed different matches.
#include <filesystem>

#include "config/settings/switches.h"
#include "match/checks/sync_checker.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

namespace fs = std::filesystem;

struct SyncCheckers : RealMatches {
    const fs::path folder = fs::temp_directory_path() / ("football_frames_" + std::to_string(getpid()));
    const std::string records = std::exchange(ResPath::Records, (folder / "Records/").string());
    ~SyncCheckers() override {
        ResPath::Records = records;
        FuncSwitchConfig::Singleton().enableSyncChecker = false;
        fs::remove_all(folder);
    }
    /// What the match has written when it is over.
    std::string play(int frames) {
        fs::remove_all(folder);
        fs::create_directories(ResPath::Records);
        {
            PlayedMatch played(readSetUp("derby"));
            for (int frame = 0; frame < frames; ++frame) played.step();
        }
        if (!fs::exists(folder / "FrameInfos")) return {};
        return XFile::ReadAllText(fs::directory_iterator(folder / "FrameInfos")->path().string()).value_or("");
    }
};

TEST_F(SyncCheckers, WriteTheSameForTheSameFramesAndNothingUnasked) {
    EXPECT_EQ(play(1), "");
    FuncSwitchConfig::Singleton().enableSyncChecker = true;
    const std::string first = play(400), second = play(400);
    EXPECT_EQ(first, second);
    const Json frames = parseJson(first)["frameInfos"];
    EXPECT_EQ(frames.size(), 400u);
    EXPECT_TRUE(std::ranges::any_of(frames.items(), [](const Json& frame) { return frame["kickInfos"].size() > 0; }));
}
