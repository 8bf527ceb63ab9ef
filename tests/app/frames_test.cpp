// Where matches get their frames from, how fast they run, and the records that play a match again.
#include <filesystem>

#include "app/frames/coach_frames.h"
#include "app/frames/frame_pacing.h"
#include "app/frames/frame_source.h"
#include "app/frames/record_file.h"
#include "coach/clips.h"
#include "coach/difference.h"
#include "coach/set_up.h"
#include "config/settings/login.h"
#include "core/patience.h"
#include "football/commands.h"
#include "football/register.h"
#include "football/sync_setting.h"
#include "match/checks/difference.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/match_team.h"
#include "net/http/request.h"
#include "serialization/data_files.h"
#include "serialization/files.h"
#include "transport/web_server.h"

namespace {

struct Records : RealMatches {
    Records() {
        startCoachModules();
        registerFootballRecords();
    }
};

TEST_F(Records, PlayTheSameMatchAgain) {
    RecordInfo record{.matchInfo = readSetUp("derby")};
    CmdAutoControl byHand;
    byHand.isOwnerTeam = true;
    int frame = 0;
    PVEManager source(record, [&] {
        return frame == 40 ? FrameInput{.Command = std::make_shared<CmdAutoControl>(byHand)} : FrameInput{};
    });
    PlayedMatch first(record.matchInfo);
    for (; frame < 100; ++frame) {
        source.OnUpdate(SyncSetting::intervalFloat());
        first.match.FixedUpdate(source.DequeueFrame());
    }
    EXPECT_EQ(first.match.TeamA->controllerType, ControllerType::Manual);

    const std::string path = testing::TempDir() + "/first.rep";
    ASSERT_TRUE(writeRecordFile(path, record));
    std::optional<RecordInfo> stored = readRecordFile(path);
    ASSERT_TRUE(stored);
    PlayedMatch again(stored->matchInfo);
    bool isOver = false;
    ReplayManager recorded(*stored, [&] { isOver = true; });
    recorded.OnUpdate(100 * SyncSetting::intervalFloat());
    ASSERT_EQ(recorded.FrameCount(), 100);
    while (recorded.FrameCount()) again.match.FixedUpdate(recorded.DequeueFrame());
    EXPECT_EQ(firstDifference(first.match, again.match), "");
    EXPECT_FALSE(isOver);
    recorded.OnUpdate(SyncSetting::intervalFloat());
    EXPECT_TRUE(isOver);

    std::filesystem::resize_file(path, std::filesystem::file_size(path) / 2);
    EXPECT_FALSE(readRecordFile(path));
}

/// The run goes into a file, and out of it comes the same match, with the command that somebody gave.
TEST_F(Records, PlayTheSameCoachMatchAgain) {
    CRecordInfo record{coachSetUp(readSetUp("derby")), {}};
    record.matchInfo.pRandomSeed = 5;
    const auto command = std::make_shared<CCmdFreeKickTest>();
    command->freeKickType = CCmdFreeKickTest::FreeKickType::CornerKick;
    command->kickCamp = TeamCamp::B;
    int frame = 0;
    CFrameManager live(record, {.nextCommand = [&] { return ++frame == 600 ? command : nullptr; }});
    PlayedCoachMatch played(record.matchInfo);
    bool hasCorner = false;
    for (int i = 0; i < 1000; ++i) {
        live.GenerateFrame();
        played.match.FixedUpdate(live.DequeueFrame().get());
        hasCorner = hasCorner || played.match.GameStateType() == MatchStateEnum::eCornerKick;
    }
    EXPECT_TRUE(hasCorner);

    const Bytes packed = packCoachRecord(record);
    const std::string file = testing::TempDir() + "coach.rep";
    ASSERT_TRUE(XRawFile::writeBytes(file, packed));
    std::optional<CRecordInfo> again = readCoachRecord(file);
    ASSERT_TRUE(again);
    CFrameManager replay(*again, {.isReplay = true});
    PlayedCoachMatch replayed(again->matchInfo);
    replay.FastGotoFrame(replayed.match, played.match.FrameIndex);
    EXPECT_EQ(firstDifference(played.match, replayed.match), "");
}

TEST(RecordFiles, EachHasANameOfItsOwnAndGoesToWhoCollectsThem) {
    const std::string folder = std::exchange(ResPath::Records, testing::TempDir() + "collected/");
    const LoginConfig usual = LoginConfig::Singleton();
    WebServer collector(std::map<std::string, std::string>{{"/rep", ""}});
    LoginConfig::set({._couldUseGM = true, .recordAddress = collector.url(""), .version = "1.0.0.7"});
    const std::string name = recordName("A_12");
    EXPECT_TRUE(name.ends_with("_Revision_7_A_12")) << name;
    const auto keep = [&] { return keepRecord(name, [] { return Bytes{1, 2, 3}; }, "42_Zoë"); };
    EXPECT_EQ(keep(), name);
    EXPECT_EQ(keep(), name + "_2");
    EXPECT_TRUE(happens([&] { return collector.answered == 2; }, HttpRequest::update));
    collector.stop();
    ASSERT_EQ(collector.asked.size(), 2u);
    EXPECT_TRUE(collector.asked[0].starts_with("POST /rep?dir=42_Zo%C3%AB&filename=42_Zo%C3%AB%2F" + name)) << collector.asked[0];
    LoginConfig::set(usual);
    std::filesystem::remove_all(std::exchange(ResPath::Records, folder));
}

TEST(RecordFiles, WhatCannotBePackedIsNeitherKeptNorSent) {
    const std::string folder = std::exchange(ResPath::Records, testing::TempDir() + "too_large/");
    const LoginConfig usual = LoginConfig::Singleton();
    LoginConfig::set({._couldUseGM = true});
    EXPECT_EQ(keepRecord("A", [] { return Bytes(); }, "42"), "");
    EXPECT_FALSE(XFile::Exists(ResPath::Records + "A.rep"));
    LoginConfig::set(usual);
    ResPath::Records = folder;
}

/// The room repeats a word until it hears another one.
TEST(OnlineInput, AButtonIsLetGoAlsoWhenACommandHasTravelledWithIt) {
    RecordInfo record;
    FrameInput thumbs{.Operation = 5, .Command = std::make_shared<CmdAutoControl>()};
    std::vector<uint32_t> words;
    PVPManager source(record, {.input = [&] { return std::exchange(thumbs, FrameInput{}); },
                               .send = [&](const FrameInput& sent) { words.push_back(sent.Operation); },
                               .isOver = [] { return false; }});
    for (int frame = 0; frame < 3; ++frame) source.OnUpdate(0.05f);
    EXPECT_EQ(words, (std::vector<uint32_t>{5, 0}));
}

/// Each row: how many frames wait at a picture of 60 ms, and how many of them run in it.
TEST(FramePacing, WorksOffFramesThatWaitWithoutJumps) {
    const float interval = SyncSetting::intervalFloat();
    FramePacing pacing;
    pacing.begin(1.2f * interval, 2);
    const float picture = pacing.lasted(0.5f);
    EXPECT_FLOAT_EQ(picture, 1.2f * interval);
    FramePacing slowDevice;
    slowDevice.begin(60, 2);
    EXPECT_FLOAT_EQ(slowDevice.run(10, 0.3f, [] {}), 2 * interval) << "what is shown does not run ahead";
    int ran = 0;
    for (const auto& [waiting, due, hurries] : {std::tuple{0, 0, false}, {30, 2, false}, {31, 1, true}, {5, 5, true}, {4, 4, false}}) {
        ran = 0;
        pacing.run(waiting, picture, [&] { ++ran; });
        EXPECT_EQ(ran, due) << waiting;
        EXPECT_EQ(pacing.isFastForwarding.getProperty(), hurries) << waiting;
    }
    EXPECT_EQ(pacing.lerp(), 0) << "all that waited has run";
    EXPECT_FLOAT_EQ(pacing.run(7, 0.01f, [] {}), 0.012f) << "a short queue makes time run a little fast";
    EXPECT_FLOAT_EQ(pacing.run(1, 0.01f, [] {}), 0.01f);
}

}  // namespace
