// Highlight clips are recorded while a match runs, and it doesn't notice.
#include "match/replay/coach_recorder.h"

#include <unistd.h>

#include <filesystem>

#include "config/table.h"
#include "config/tables/coach.h"
#include "football/commands.h"
#include "match/checks/difference.h"
#include "match/kinds/set_up.h"
#include "match/pitch/goal_door.h"
#include "match/real_match.h"
#include "match/replay/clip_files.h"
#include "match/team/match_team.h"
#include "serialization/files.h"

namespace {

struct Recorder : RealMatches {
    // The name carries the process id, so test runs side by side don't share a folder. Removing it
    // after each test matters too: the next one in the same process would otherwise find the old
    // config.csv under the same name.
    const std::string folder = testing::TempDir() + "clips" + std::to_string(getpid()) + "/";
    ~Recorder() override { std::filesystem::remove_all(folder); }
};

TEST_F(Recorder, KeepsWhatWasWorthWatching) {
    // Both matches start from the same set-up and take the same steps, so a trace the recorder
    // leaves in its match shows up as a difference.
    PlayedMatch played(readSetUp("derby")), unseen(readSetUp("derby"));
    GameMatch& match = played.match;
    match.coachRecorder = makeOwned<CoachRecorder>(match, folder);
    for (int frame = 0; frame < 250; ++frame) played.step(), unseen.step();
    EXPECT_EQ(firstDifference(match, unseen.match), "");

    const std::string table = folder + "config.csv";
    // A missing file reads as an empty text, so the test fails at the check below rather than on a
    // missing value.
    const auto rows = parseTable<CoachRecorderConfigItem>(XFile::ReadAllText(table).value_or(""), table);
    const auto kickOff = std::ranges::find(rows, int(CoachRecorderType::KickOff), &CoachRecorderConfigItem::type);
    ASSERT_NE(kickOff, rows.end());
    const CoachRecorderConfigItem& row = *kickOff;
    const auto clip = loadRecordedClip(folder + row.name + ".snap");
    ASSERT_TRUE(clip);
    EXPECT_EQ(clip->SnapDatas.front().ballpos.xz(), row.ball_pos);
    const XVector3 kicker = clip->SnapDatas.front().playerList[size_t(row.key0_id)].Position3D;
    EXPECT_LT(XVector2::Distance(kicker.xz(), row.key0_pos), 0.01_x);
    ASSERT_FALSE(clip->KickInfos.empty());
    EXPECT_EQ(clip->KickInfos.front().playerIdx, row.key0_id);

    // A coach match gets it with coarser poses.
    ASSERT_TRUE(writePlayedClip(folder + "packed.snap", *clip));
    const auto sizeOf = [&](const std::string& name) { return std::filesystem::file_size(folder + name + ".snap"); };
    EXPECT_LT(sizeOf("packed"), sizeOf(row.name) * 3 / 4);
    // The two forms aren't interchangeable: what is written for playing can't be read back as a
    // recording.
    EXPECT_FALSE(loadRecordedClip(folder + "packed.snap"));
}

/// The corner comes from the ball's way as it was kicked; the clip shows where it went.
TEST_F(Recorder, KnowsWhereAPenaltyWent) {
    PlayedMatch played(readSetUp("derby"));
    GameMatch& match = played.match;
    match.coachRecorder = makeOwned<CoachRecorder>(match, folder);
    played.openPlay();
    const auto penalty = std::make_shared<CmdFreeKickTest>();
    penalty->freeKickType = CmdFreeKickTest::FreeKickType::PenaltyKick;
    penalty->kickCamp = TeamCamp::A;
    played.frame.TeamAInputs = FrameInput{.Command = penalty};
    played.step();
    // The order is given for a single step; left in the inputs, it would be given again in each of
    // the 300 frames.
    played.frame.TeamAInputs.reset();
    for (int frame = 0; frame < 300; ++frame) played.step();

    const std::string table = folder + "config.csv";
    const auto rows = parseTable<CoachRecorderConfigItem>(XFile::ReadAllText(table).value_or(""), table);
    // Areas count from 1, so a 0 marks the rows without a penalty.
    const auto row = std::ranges::find(rows, true, [](const auto& each) { return each.penalty_area != 0; });
    ASSERT_NE(row, rows.end());
    const auto clip = loadRecordedClip(folder + row->name + ".snap");
    ASSERT_TRUE(clip);
    const GoalDoor& goal = *match.TeamB->OwnDoor;
    // Works because B's goal lies on the positive x side: the first snapshot this holds for shows
    // the ball as it reaches the goal.
    const auto isOver = [&](const MatchSnapData& snap) { return snap.ballpos.x >= goal.getCenter().x; };
    const auto in = std::ranges::find_if(clip->SnapDatas, isOver);
    ASSERT_NE(in, clip->SnapDatas.end());
    EXPECT_EQ(row->penalty_area, CoachRecorder::penaltyArea(in->ballpos, goal.HalfWidth(), goal.Height()));
}

TEST(PenaltyAreas, AreNineInTheGoalAndSixAround) {
    constexpr XNumber halfWidth = 3.66_x, height = 2.44_x;
    // Height and z decide. Inside, the areas run in rows of three, from low to high and from
    // negative to positive z: 1.2 high in the middle is the second of the second row, 3 + 2 = 5.
    // The exact corner at 2.44 and 3.66 still counts as in, which gives 9.
    struct { XVector3 place; int area; } const cases[] = {
        {{50, 0.1_x, -3.6_x}, 1}, {{50, 0.1_x, 0}, 2}, {{50, 0.1_x, 3.6_x}, 3}, {{50, 1.2_x, 0}, 5},
        {{50, 2.4_x, -3.6_x}, 7}, {{50, 2.44_x, 3.66_x}, 9}, {{50, 1, -4}, 10}, {{50, 1, 4}, 11},
        {{50, 3, -1}, 12}, {{50, 3, 1}, 13}, {{50, 3, -4}, 14}, {{50, 3, 4}, 15}};
    for (const auto& [place, area] : cases)
        EXPECT_EQ(CoachRecorder::penaltyArea(place, halfWidth, height), area) << place.ToString();
}

}  // namespace
