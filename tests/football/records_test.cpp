/*
 * Tests the stored form of the football records: their exact bytes and sizes, the compact pose,
 * and snapshots that are read into existing ones. Records are filled in code, written, and
 * compared as hex text or read back through a Reader. The remaining tests cover the setters that
 * find ratings and formation places by name. Record classes are registered before commands are
 * stored, and matchDefaults is shared state that has to be put back after use.
 */
#include <gtest/gtest.h>

#include "football/coach_records.h"
#include "football/commands.h"
#include "football/lobby_records.h"
#include "football/record_info.h"
#include "football/register.h"
#include "football/verify_records.h"
#include "serialization/filled.h"

TEST(FootballRecords, SurviveWritingAndReading) {
    registerFootballRecords();
    expectAllRecordsSurvive(60);
}

TEST(FootballRecords, HaveTheAgreedBytes) {
    registerFootballRecords();
    // The hex text has two digits a byte and a blank between bytes, 3n - 1 characters for n bytes.
    // The 35 characters of an empty frame give (35 + 1) / 3 = 12.
    const auto size = [](const auto& value) { return (stored(value).size() + 1) / 3; };

    FrameInfo frame;
    // 258 is 0x0102 and is stored with the low byte first. The eight bytes after it are a
    // four-byte presence mark for each team.
    frame.FrameNum = 258;
    EXPECT_EQ(stored(frame), "02 01 00 00 00 00 00 00 00 00 00 00");
    // Team B's mark turns to 1, and its input follows: the operation 5, then four zero bytes for
    // the command that is not there.
    frame.TeamBInputs.emplace().Operation = 5;
    EXPECT_EQ(stored(frame), "02 01 00 00 00 00 00 00 01 00 00 00 05 00 00 00 00 00 00 00");
    frame.TeamBInputs->Command = std::make_shared<CmdThrowInTest>();
    // The 14 is the length of the name CmdThrowInTest: a command is stored with its class name, so
    // renaming the class changes the bytes.
    EXPECT_EQ(size(frame), 20 + 4 + 14 + 1 + 4 + 4 + 1u);

    CmdSubsJobs jobs;
    jobs.jobs.resize(2);
    EXPECT_EQ(size(jobs), 37u);
    EXPECT_EQ(size(CmdPropertyReset()), 1u);
    EXPECT_EQ(size(PlayerSnapData()), 199u);
    EXPECT_EQ(size(PlayerSnapLMData()), 106u);

    // An interrupted match stands behind its length.
    EXPECT_EQ(stored(VerifyRebattle()), "00 00 00 00");
    RebattleInfo half;
    half.start_time = 45;
    // The 41 characters are 14 bytes. 0x5A says that 90 bytes follow, and start_time, 45 or 0x2D,
    // begins six bytes after that length.
    EXPECT_EQ(stored(VerifyRebattle{half}).substr(0, 41), "5A 00 00 00 00 00 00 00 00 00 2D 00 00 00");
    EXPECT_EQ(size(VerifyResultData()), 3 * 4 + 4 + 2 * 25 + 14 + 25 + 4 + 2 * 36u);

    // The order of a card's fields is not that of the class.
    PlayerPropertyConfigData card;
    // Different values make neighbours recognisable in the bytes: gk_reaction must stand right
    // before base_strong, and RunPose right before DribbleBeat.
    card.strong = 1, card.gk_reaction = 2, card.base_strong = 3, card.RunPose = 4, card.DribbleBeat = 5;
    const std::string bytes = stored(card);
    EXPECT_NE(bytes.find("02 00 00 00 03 00 00 00"), bytes.npos);
    EXPECT_NE(bytes.find("04 00 00 00 05 00 00 00"), bytes.npos);
}

TEST(FootballRecords, CompactPoseKeepsRootAndTurnsShort) {
    PlayerSnapData pose;
    pose.Position3D = {XNumber::create_row(-1536), 7, 2};
    pose.Yaw = -90;
    pose.HipY.raw = 973;
    // About -0.707 in both x and w. A quaternion and its negative are the same turn, so the
    // compact form may return it with the signs reversed.
    const XQuaternion turned{XNumber::create_row(-724), 0, 0, XNumber::create_row(-724)};
    pose.Rotations.fill(turned);
    const PlayerSnapLMData compact(pose);
    // Skips the first byte and compares the next nine. The last two, CD 03, are the hip height,
    // 0x03CD = 973, kept without loss.
    EXPECT_EQ(stored(compact).substr(3, 26), "00 06 02 20 00 80 96 CD 03");

    const PlayerSnapData back(compact);
    // The compact form has no room for the root's height: the 7 comes back as 0, while x and z are
    // exact.
    EXPECT_EQ(back.Position3D, XVector3(pose.Position3D.x, 0, 2));
    EXPECT_EQ(back.Yaw, -90);
    EXPECT_EQ(back.HipY.raw, 973);
    const XQuaternion bone = back.Rotations[11];                   // the same turn, with its largest part positive
    EXPECT_NEAR(bone.x.raw, 724, 3);
    EXPECT_NEAR(bone.w.raw, 724, 3);
    // All rotations went in as one turn whose y is 0, yet this one comes back with a y of its own.
    // It is not carried over like number 11.
    EXPECT_EQ(XQuaternion(back.Rotations[8]).y.raw, -221);

    pose.Yaw = 190;
    // A yaw comes back within half a turn either way: 190 - 360 = -170.
    EXPECT_EQ(PlayerSnapData(PlayerSnapLMData(pose)).Yaw, -170);
}

TEST(FootballRecords, SnapshotsAreReadOverOlderOnes) {
    // The older snapshot has 22 players whose yaw is their index, the stored one only two with yaw
    // 0, so it shows afterwards which players were written over.
    MatchSnapData old, stored;
    old.playerList.resize(22);
    for (size_t i = 0; i < 22; ++i) old.playerList[i].Yaw = int(i);
    stored.realTime = 3;
    stored.playerList.resize(2);
    for (const bool isCompact : {false, true}) {
        Writer out;
        isCompact ? write(out, MatchSnapLMData(stored)) : write(out, stored);
        MatchSnapData slot = old, narrow;
        // Reading uses up a Reader, so the second attempt needs its own over the same bytes.
        Reader in(out.bytes()), again(out.bytes());
        isCompact ? readCompactOver(in, slot) : readOver(in, slot);
        EXPECT_TRUE(in.ok() && in.left() == 0) << in.error();
        EXPECT_EQ(slot.realTime, 3);
        EXPECT_EQ(slot.playerList[1].Yaw, 0);
        // Players beyond those stored keep their old values; the list is not shortened to two.
        EXPECT_EQ(slot.playerList[2].Yaw, 2);
        isCompact ? readCompactOver(again, narrow) : readOver(again, narrow);
        // The list being read over must already have room for the stored players. With an empty
        // one the read fails instead of growing it.
        EXPECT_FALSE(again.ok());
    }
}

TEST(FootballRecords, SetUpInCodeDiffersFromOneThatIsRead) {
    matchDefaults.wholeTime = 240;
    MatchInfo info = newMatchInfo(77);
    EXPECT_EQ(info.wholeTime, 240);
    EXPECT_EQ(info.matchStartServerTime, 77);
    EXPECT_GT(info.pSceneTimestamp, 1'700'000'000);
    info.teamB.emplace().camp = TeamCamp::B;
    Writer out;
    write(out, info);
    // Cleared before reading, so that the 240 found below can only come from the bytes. It also
    // puts the shared defaults back for other tests.
    matchDefaults = {};
    Reader in(out.bytes());
    auto read = ::read<MatchInfo>(in);
    EXPECT_EQ(read.wholeTime, 240);
    EXPECT_EQ(read.GetTeamInfo(TeamCamp::A), nullptr);
    // The pointer leads into the record itself and holds only as long as that record does; a team
    // that is not there gives null.
    EXPECT_EQ(read.GetTeamInfo(TeamCamp::B), &*read.teamB);
}

TEST(FootballRecords, RatingsStayBelowTheCap) {
    PlayerPropertyConfigData card;
    // The two numbers are added and then capped: 290 + 20 = 310 becomes 300.
    card.setPropertyValue("speed", 290, 20, 300);
    card.setPropertyValue("base_speed", 81, 0, 300);
    card.setPropertyValue("name", 1, 1, 300);
    EXPECT_EQ(card.speed, 300);
    EXPECT_EQ(card.base_speed, 81);
    card.setValue(81);
    // A negative value leaves the ratings alone, or the 81 set before could not become 76 below.
    card.setValue(-1);
    // 81 * 0.95 is 76.95, cut down to 76. Base ratings are not scaled, so base_speed stays at 81.
    card.scale(0.95_x, 300);
    EXPECT_EQ(card.rating(PropertyType::gk_reaction), 76);
    EXPECT_EQ(card.base_speed, 81);
}

TEST(FootballRecords, ScriptsFillFormationsByName) {
    FormationUIConfigData formation;
    // The setter counts places from 1 and the getters from 0: place 1 is read at index 0, place 11
    // at index 10.
    formation.SetFormationPosition(0, "GK");
    formation.SetFormationPosition(1, "GK");
    formation.SetFormationPosition(11, "goalie");
    EXPECT_EQ(formation.GetPlayerFormationPositionByIndex(0), FormationPosition::GK);
    // A name that is no known position is kept as text, while the position itself reads as None.
    EXPECT_EQ(formation.GetPlayerFormationPositionByIndex(10), FormationPosition::None);
    EXPECT_EQ(formation.GetPlayerFormationPositionStrByIndex(10), "goalie");
    EXPECT_EQ(formation.GetPlayerFormationPositionStrByIndex(11), "None");

    formation.SetVectorValue("sp11", 1.5f, -2);
    // Names outside sp1 to sp11 are passed over; even "id", which is a real field, stays 0.
    for (const char* other : {"sp12", "id", ""}) formation.SetVectorValue(other, 1, 1);
    EXPECT_EQ(formation.GetSPositionByIndex(10), XVector2(1.5_x, -2));
    // An index past the eleventh player gives this far-off point instead of failing.
    EXPECT_EQ(formation.GetPositionByIndex(11), XVector2(0, 10000));
    EXPECT_EQ(formation.id, 0);
}
