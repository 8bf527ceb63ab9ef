#include "config/preferences.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "serialization/data_files.h"

namespace fs = std::filesystem;

struct HelpWindow {
    struct Pages {
        std::vector<int> seen;
        FIELDS(Pages, seen)
    };
    struct Tips {
        int shown = 0;
        FIELDS(Tips, shown)
    };
};

namespace {

struct Preferences : testing::Test {
    const std::string folder = fs::temp_directory_path() / ("football_preferences_" + std::to_string(getpid()));
    Preferences() { DataFiles::init(false, folder, ""); }
    ~Preferences() override { fs::remove_all(folder); }
};

}  // namespace

TEST_F(Preferences, OutliveTheRun) {
    XPlayerPrefs first = XPlayerPrefs::load();
    EXPECT_TRUE(first.Audio == 1 && first.showPermissionAsk && !first.canPassOpenning && !first.exitBattleData);
    first.exitBattleData = {7'000'000'000, GameType::Training};
    EXPECT_TRUE(first.SaveAccountData(7, HelpWindow::Pages{{1}}));
    EXPECT_TRUE(first.SaveAccountData(7, HelpWindow::Tips{3}));
    EXPECT_TRUE(first.SaveAccountData(7, HelpWindow::Pages{{1, 2}}));

    const XPlayerPrefs second = XPlayerPrefs::load();
    EXPECT_EQ(second.exitBattleData->roomId, 7'000'000'000);
    EXPECT_EQ(second.GetAccountData<HelpWindow::Pages>(7)->seen, (std::vector{1, 2}));
    EXPECT_EQ(second.GetAccountData<HelpWindow::Tips>(7)->shown, 3);
    EXPECT_FALSE(second.GetAccountData<HelpWindow::Pages>(8));
    const Json stored = parseJson(*XFile::ReadAllText(XPlayerPrefs::FilePath()));
    EXPECT_EQ(stored["accountDatas"]["7"].size(), 2u);
    EXPECT_EQ(stored["accountDatas"]["7"][0]["typeName"].asText(), "HelpWindow+Pages");
}

TEST_F(Preferences, ABrokenFileIsSetAsideAndTheDefaultsServe) {
    for (const char* broken : {"", R"({"Audio": 0, )", R"({"Audio": "loud"})"}) {
        ASSERT_TRUE(XFile::WriteAllText(XPlayerPrefs::FilePath(), broken));
        EXPECT_EQ(XPlayerPrefs::load().Audio, 1);
        EXPECT_EQ(XFile::ReadAllText(XPlayerPrefs::FilePath() + ".broken"), broken);
        EXPECT_FALSE(XFile::Exists(XPlayerPrefs::FilePath()));
    }
}

TEST_F(Preferences, AnObjectOfEachClassHasAFileOfItsOwn) {
    EXPECT_FALSE(XPrefsTool::load<HelpWindow::Tips>());
    EXPECT_TRUE(XPrefsTool::save(HelpWindow::Tips{5}));
    EXPECT_EQ(XPrefsTool::load<HelpWindow::Tips>()->shown, 5);
}
