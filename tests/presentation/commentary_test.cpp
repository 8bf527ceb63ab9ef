// What the commentator says, and when.
#include "presentation/commentary.h"

#include <gtest/gtest.h>

#include "config/config_reader.h"
#include "serialization/data_files.h"

static NarratorEventConfigItem line(int type, int priority, XNumber delay, std::string audios) {
    NarratorEventConfigItem row;
    row.type = type, row.priority = priority, row.delay = delay, row.audiolist = std::move(audios);
    row.InitAudios();
    return row;
}

TEST(Commentary, AWayToSayALineRestsOrIsSaidOnlyOnce) {
    const NarratorEventConfigItem row = line(1, 0, 0, "5;0;7:40:10:0|0;0;8:40:0:1|0;3;0:0:0:0");
    DataCell cell(row);
    RandomSequence chances;
    std::vector<int> heard;
    for (const XNumber now : {0_x, 1_x, 2_x, 9_x, 10_x, 11_x})
        heard.push_back(cell.GetRandomAudios(now, chances) ? cell.suffixClipId : 0);
    std::ranges::sort(heard.begin(), heard.begin() + 2);
    EXPECT_EQ(heard, (std::vector{7, 8, 0, 0, 7, 0})) << "one rests, one is never said again, one has no weight";
}

TEST(Commentary, SentencesWaitByTheirImportanceAndGrowOld) {
    const NarratorEventConfigItem rows[] = {line(0, 5, 2, ""), line(1, 2, 3, ""), line(2, 3, 3, ""), line(3, 6, 0, "")};
    const std::vector<DataCell> cells(std::begin(rows), std::end(rows));
    WaitingSentences waiting;
    const auto next = [&](bool isSpeaking) {
        const auto* const turn = waiting.next(isSpeaking);
        return turn ? turn->data->config.type : -1;
    };
    waiting.add(cells[0]);
    waiting.add(cells[1]);
    waiting.add(cells[2]);                             // takes the place of the less important one
    EXPECT_EQ(next(true), -1) << "he doesn't interrupt himself";
    EXPECT_EQ(next(false), 0);
    EXPECT_EQ(next(false), 2);
    EXPECT_EQ(next(false), -1);

    waiting.add(cells[0]);
    waiting.add(cells[3]);
    EXPECT_EQ(next(true), 3) << "a goal interrupts everything,";
    EXPECT_EQ(next(false), -1) << "and nobody wants to know any more what was before it";

    waiting.add(cells[0]);
    waiting.age(2);
    waiting.age(0.05_x);
    EXPECT_EQ(next(false), -1) << "that is old news";
    waiting.add(cells[1]);
    EXPECT_EQ(next(false), 1);
}

TEST(Commentary, EveryLineOfTheTableHasItsClips) {
    DataFiles::init(false, testing::TempDir(), "");
    auto rows = ConfigReader::ReadCSV<NarratorEventConfigItem>("match/NarratorEvent");
    EXPECT_FALSE(rows.empty());
    for (NarratorEventConfigItem& row : rows) {
        row.InitAudios();
        EXPECT_FALSE(row.units.empty()) << row.type;
        for (const auto& unit : row.units)
            for (const IntList& clips : {unit.prefixAudios, unit.suffixAudios})
                for (int id = clips.empty() ? 0 : clips.front(); id > 0 && id <= clips.back(); ++id)
                    EXPECT_TRUE(DataFiles::loadRawBytes("narrator/english/" + std::to_string(id) + ".ogg"))
                        << row.type << ": " << id;
    }
}
