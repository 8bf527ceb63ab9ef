#include "presentation/audio.h"

#include <gtest/gtest.h>

#include "config/config_reader.h"
#include "serialization/data_files.h"

TEST(Audio, EverySoundOfTheTableHasItsFiles) {
    DataFiles::init(false, testing::TempDir(), "");
    const auto rows = ConfigReader::ReadCSV<SoundEffectConfigItem>("SoundEffect");
    EXPECT_FALSE(rows.empty());
    for (const SoundEffectConfigItem& row : rows)
        for (size_t from = 0, to = 0; to != std::string::npos; from = to + 1) {
            to = row.name.find(',', from);
            const std::string file = "music/" + row.name.substr(from, to - from) + ".wav";
            EXPECT_TRUE(DataFiles::loadRawBytes(file)) << row.id << ": " << file;
        }
}
