// The package says what the data say.
#include "tools/packer/packer.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "config/check.h"
#include "serialization/data_files.h"

namespace fs = std::filesystem;

TEST(Package, HoldsTheSameDataAndIsOnlyWrittenWhereTheyChanged) {
    const std::string folder = fs::temp_directory_path() / ("football_package_" + std::to_string(getpid()));
    const auto packAgain = [&] {
        PackageWriter package(folder + "//");          // as shells complete it, and scripts join it
        pack(package);
        return package.written();
    };
    EXPECT_GT(packAgain(), 180u);
    EXPECT_EQ(packAgain(), 0u);
    EXPECT_EQ(checkDataAndPackage(folder).faults, std::vector<std::string>());
    for (const char* file : {"music/kick.wav", "matchwalls/pitch.json"}) EXPECT_TRUE(fs::exists(folder + "/assets/" + file)) << file;

    // A package that is older than the data, and files that nobody packs any more.
    const std::string buffs = folder + "/assets/config/match/matchstateconfig";
    ASSERT_TRUE(XLz4File::writeBytes(buffs, std::vector<uint8_t>(4)));
    XFile::WriteAllText(folder + "/assets/config/match/forgotten", "x");
    const auto faults = checkDataAndPackage(folder).faults;
    ASSERT_EQ(faults.size(), 1u);
    EXPECT_EQ(faults[0].find("data/config/match/MatchStateConfig.csv: the package says otherwise"), 0u);
    EXPECT_EQ(packAgain(), 2u);
    EXPECT_FALSE(fs::exists(folder + "/assets/config/match/forgotten"));
    fs::remove_all(folder);
}
