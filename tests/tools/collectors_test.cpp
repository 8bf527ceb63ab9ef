#include "tools/collectors.h"

#include <gtest/gtest.h>

#include "match/headless/played_match.h"
#include "match/kinds/set_up.h"
#include "match/team/match_team.h"
#include "serialization/files.h"

TEST(Collectors, RideAlongUntilTheMatchIsOver) {
    startMatchModules();
    PlayedMatch played(readSetUp("derby"));
    PlayerVelocityCollector runs;
    DribbleDelayCollector dribbles;
    for (IDataCollector* const one : {static_cast<IDataCollector*>(&runs), static_cast<IDataCollector*>(&dribbles)})
        played.match.dataCollectors.emplace_back(one, [](IDataCollector*) {});
    while (played.match.FrameIndex < 400) played.step();
    played.match.GameOver();
    EXPECT_TRUE(played.match.dataCollectors.empty());

    const std::string folder = testing::TempDir() + "figures";
    XDirectory::Delete(folder);
    ASSERT_TRUE(runs.OnEditorSave(folder) && dribbles.OnEditorSave(folder));
    const auto files = XDirectory::GetFiles(folder + "/playerVelocity", "*.csv", SearchOption::AllDirectories);
    EXPECT_EQ(files.size(), played.match.playerList.size());
    TableData rows(XFile::ReadAllText(folder + "/DribbleDelayCollector.csv").value_or(""));
    ASSERT_GT(rows.Length(), 0);
    int touches = 0, lastFrame = 0;
    for (int i = 0; i < rows.Length(); ++i) {
        const LineData& row = *rows.GetLine(i);
        EXPECT_TRUE(played.match.TeamA->GetPlayer(row.GetInt("player_id")));       // the other side is not asked
        EXPECT_GE(row.GetInt("frame"), std::exchange(lastFrame, row.GetInt("frame")));
        touches += !row.GetString("dribble_num").empty();
    }
    EXPECT_GT(touches, 0);
}
