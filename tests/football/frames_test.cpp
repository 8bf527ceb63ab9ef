/*
 * Tests how each team's input travels in a frame: an operation word, in which stick, button,
 * gesture and mode share the bits, and an optional command beside it. Frames are built in code or
 * read back as a run of history, and the record classes are registered before commands are
 * written, read or printed. The tick settings are static and shared by the whole program, so the
 * test that changes them ends on the default.
 */
#include <gtest/gtest.h>

#include "football/commands.h"
#include "football/input_word.h"
#include "football/register.h"
#include "football/sync_setting.h"
#include "serialization/binary.h"

TEST(Frames, SideWithoutInputWishesToSkip) {
    FrameInfo frame;
    // A side with no input at all answers with the skip bit, 0x100000. An input that is present
    // but empty answers 0, which does not skip.
    EXPECT_EQ(frame.getOperation(TeamCamp::A), 0x100000u);
    EXPECT_TRUE(frame.getSkip(TeamCamp::A));
    frame.TeamAInputs.emplace().Command = std::make_shared<CmdCards>();
    EXPECT_EQ(frame.getOperation(TeamCamp::A), 0u);
    EXPECT_FALSE(frame.getSkip(TeamCamp::A));
    EXPECT_TRUE(frame.getCommand<CmdCards>(TeamCamp::A));
    EXPECT_FALSE(frame.getCommand<CmdSubsJobs>(TeamCamp::A));
    EXPECT_FALSE(frame.getCommand(TeamCamp::B));
    registerFootballRecords();
    // The text prints 0 for team B, which has no input, although getOperation gives 0x100000 for
    // such a side.
    EXPECT_EQ(frame.ToString(), "frame:0, teamA_op:0, teamB_op:0, teamA_cmd:CmdCards, teamB_cmd:");
}

TEST(Frames, HistoryIsNumberedFromTheNextFrame) {
    registerFootballRecords();
    FrameInput input;
    input.Operation = 9;
    input.Command = std::make_shared<CmdPropertyReset>();
    Writer out;
    out.count(3);
    for (int i = 0; i < 3; ++i) {
        write(out, std::optional<FrameInput>());
        write(out, std::optional(input));
    }
    Reader in(out.bytes());
    // 120 is the number of the first frame read, so three frames are 120, 121 and 122.
    const auto frames = readHistoryFrames(in, 120);
    ASSERT_TRUE(in.ok() && in.left() == 0 && frames.size() == 3);
    EXPECT_EQ(frames[2].FrameNum, 122);
    EXPECT_EQ(frames[2].getOperation(TeamCamp::B), 9u);
    EXPECT_TRUE(frames[2].getCommand<CmdPropertyReset>(TeamCamp::B));

    // Bytes that end too early give an empty list, not the frames that came before the cut.
    Reader cut(out.bytes().first(40));
    EXPECT_TRUE(readHistoryFrames(cut, 120).empty());
    EXPECT_FALSE(cut.ok());
}

TEST(Frames, InputWordKeepsItsFields) {
    InputWord play;
    // A y of one raw step, 1/1024, is too fine for the stick's bits and comes back as 0.
    play.addStick({-1, XNumber::create_row(1)});
    play.addButton(63);
    play.addGesture(11);
    play.addControllMode(ControllMode::FreeKick_Quick, false);
    EXPECT_EQ(play.word, 0x81u | 63 << 8 | 11 << 22 | 10 << 26);
    EXPECT_EQ(play.getHVDirection(), XVector2(-1, 0));
    EXPECT_TRUE(play.getCodeState(63));
    EXPECT_EQ(play.getGestureId(), 11);
    EXPECT_EQ(play.getControllMode(false), ControllMode::FreeKick_Quick);

    InputWord penalty;
    penalty.addPenaltyAim({1, 0});
    penalty.addPenaltyEnergy(1);
    EXPECT_EQ(penalty.getPenaltyInputPoint(), XVector2(1, 0));
    EXPECT_EQ(penalty.getPenaltyInputEnergy(), 1);
    EXPECT_FALSE(penalty.getSkip());

    InputWord lesson;
    // The flag given when the mode is added must be given again when it is read: true here, false
    // for the free kick above.
    lesson.addControllMode(ControllMode::NewPlayer_HideUI, true);
    EXPECT_EQ(lesson.getControllMode(true), ControllMode::NewPlayer_HideUI);
}

TEST(Frames, TheStickPointsWhereTheThumbDoes) {
    for (int angle = -180; angle < 180; angle += 7) {
        const XVector2 thumb = XVector2::right.rotate(angle);
        InputWord word;
        word.addStick(thumb);
        EXPECT_LE(XVector2::Angle(word.getHVDirection(), thumb), 4.2_x) << angle;
    }
}

TEST(Frames, LastFiftyMilliseconds) {
    const auto expect = [](int interval, int fps, int scale) {
        EXPECT_EQ(SyncSetting::interval.raw, interval);
        EXPECT_EQ(SyncSetting::logic_fps.raw, fps);
        EXPECT_EQ(SyncSetting::scale.raw, scale);
    };
    // Raw values count 1024ths: 50 ms are 51.2, cut to 51; the rate is 1024 * 1024 / 51 = 20560
    // and the scale 30 * 51 = 1530. Setting 0 below changes none of them.
    expect(51, 20560, 1530);
    SyncSetting::set(0);
    expect(51, 20560, 1530);
    SyncSetting::set(40);
    expect(40, 26214, 1200);
    SyncSetting::set(SyncSetting::defaultMs);
    expect(51, 20560, 1530);
}
