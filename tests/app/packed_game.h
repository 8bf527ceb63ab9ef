#pragma once
// The packed game as the build has made it, beside the tests. Who changes a package makes one of his own.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "serialization/data_files.h"
#include "serialization/package.h"

struct PackedGame : testing::Test {
    /// Where the game may write.
    const std::string folder = std::filesystem::temp_directory_path() / ("packed_game_" + std::to_string(getpid()));

    PackedGame() { DataFiles::init(true, folder, std::filesystem::read_symlink("/proc/self/exe").replace_filename("package")); }
    ~PackedGame() override {
        openPackage("");
        DataFiles::useAB = false;
        std::filesystem::remove_all(folder);
    }
};
