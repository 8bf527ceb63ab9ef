// The boards around the pitch.
#include "presentation/advertising.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "config/settings/match.h"
#include "engine/engine.h"
#include "serialization/data_files.h"

/// A game with these rows of boards, and films of two names.
struct Boards : testing::Test {
    const std::filesystem::path before = std::filesystem::current_path(),
                                folder = testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name();
    const float pause = (DataFiles::init(false, testing::TempDir(), ""), float(MatchCommonConfig::Singleton().matchAdSwitchInterval));
    engine::Engine engine{{.step = 0.02}};
    const engine::Handle<engine::Node> board = engine::newNode("board");
    VideoAdvertisement films;

    Boards() {
        std::filesystem::create_directories(folder / "data/config/match");
        std::filesystem::create_directories(folder / "data/video");
        std::filesystem::current_path(folder);
        for (const char* film : {"a", "b"}) std::ofstream(std::string("data/video/") + film + ".mp4") << film;
    }
    ~Boards() override {
        std::filesystem::current_path(before);
        std::filesystem::remove_all(folder);
    }
    void begin(std::string_view rows) {
        std::ofstream("data/config/match/advertising_board.csv")
            << "name\tname_na\ttype\tnumPerCycle\tlimitNum\ntext\ttext\tint\tint\tint\nname\tname_na\ttype\tnumPerCycle\tlimitNum\n" << rows;
        films.Init(board);
        films.Play();
    }
    void frame() { engine.frame(), films.Update(0.02f); }
};

TEST_F(Boards, FilmsTakeTurns) {
    begin("a\ta\t1\t2\t0\nb\tb\t1\t1\t0\n");
    std::string shown;
    int plays = 0;
    const Connection ends = board->get<engine::VideoPlayer>()->ended.add([&] {
        const std::string& file = board->get<engine::VideoPlayer>()->address;
        shown += file[file.size() - 5], ++plays;
    });
    for (double time = 0; plays < 6 && time < 10 * (pause + 1); time += 0.02) frame();
    EXPECT_EQ(shown, "aabaab");
}

TEST_F(Boards, TheOnlyFilmGoesOnWhenTheUserIsBack) {
    begin("a\ta\t1\t0\t0\n");
    const auto player = board->get<engine::VideoPlayer>();
    for (int i = 0; i < 3; ++i) frame();
    ASSERT_TRUE(player->playing());
    films.Pause();
    EXPECT_FALSE(player->playing());
    films.Play();
    for (int i = 0; i < 3; ++i) frame();
    EXPECT_TRUE(player->playing());
}
