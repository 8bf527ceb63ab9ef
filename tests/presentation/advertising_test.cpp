// The boards around the pitch.
#include "presentation/advertising.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "config/settings/match.h"
#include "engine/engine.h"
#include "serialization/data_files.h"

TEST(Advertising, FilmsTakeTurns) {
    DataFiles::init(false, testing::TempDir(), "");
    const double pause = float(MatchCommonConfig::Singleton().matchAdSwitchInterval);
    const std::filesystem::path before = std::filesystem::current_path(), folder = std::filesystem::path(testing::TempDir()) / "boards";
    std::filesystem::create_directories(folder / "data/config/match");
    std::filesystem::create_directories(folder / "data/video");
    std::filesystem::current_path(folder);
    std::ofstream("data/config/match/advertising_board.csv")
        << "name\tname_na\ttype\tnumPerCycle\tlimitNum\ntext\ttext\tint\tint\tint\nname\tname_na\ttype\tnumPerCycle\tlimitNum\n"
           "a\ta\t1\t2\t0\nb\tb\t1\t1\t0\n";
    for (const char* film : {"a", "b"}) std::ofstream(std::string("data/video/") + film + ".mp4") << film;

    engine::Engine engine{{.step = 0.02}};
    const engine::Handle<engine::Node> board = engine::newNode("board");
    VideoAdvertisement films;
    films.Init(board);
    films.Play();
    std::string shown;
    int plays = 0;
    const Connection ends = board->get<engine::VideoPlayer>()->ended.add([&] {
        const std::string& file = board->get<engine::VideoPlayer>()->address;
        shown += file[file.size() - 5], ++plays;
    });
    for (double time = 0; plays < 6 && time < 10 * (pause + 1); time += 0.02) engine.frame(), films.Update(0.02f);
    std::filesystem::current_path(before);
    std::filesystem::remove_all(folder);
    EXPECT_EQ(shown, "aabaab");
}
