// Highlight clips: a coach match goes over into them and on from where they end, and they are made to fit.
#include <algorithm>
#include <map>

#include "coach/clips.h"
#include "coach/diary.h"
#include "coach/difference.h"
#include "coach/match/clip_fitting.h"
#include "coach/match/football.h"
#include "coach/player/player.h"
#include "coach/set_up.h"
#include "coach/team/match_team.h"
#include "core/format.h"
#include "football/coach_records.h"
#include "match/kinds/set_up.h"
#include "match/pitch/ground_data.h"
#include "match/real_match.h"
#include "match/replay/snapshots.h"

namespace {

struct CoachClips : RealMatches {
    CoachClips() { startCoachModules(); }
};

struct Watching final : CoachAudience {
    bool showsClips() const override { return true; }
};

CMatchInfo derby(int seed) {
    CMatchInfo setUp = coachSetUp(readSetUp("derby"));
    setUp.pRandomSeed = seed;
    return setUp;
}

/// Mirrored or not, a clip of play has both goalkeepers before their own goals.
void expectKeepersInGoal(const CGameMatch& match) {
    if (match.RenderState.getProperty() != CRenderState::HD || match.HDConf->type == int(CoachRecorderType::Entry)) return;
    for (const CMatchTeam* team : {match.TeamA.get(), match.TeamB.get()}) {
        const XNumber keeper = team->GetFormationPlayer(FormationPoint::Zero)->position.x;
        EXPECT_LT(XIntMath::Abs(keeper - team->GetBottomLine()), 20) << match.HDConf->name << ", frame " << match.FrameIndex;
    }
}

TEST_F(CoachClips, TakeTheirPartInTheScript) {
    Watching audience, another;
    PlayedCoachMatch played(derby(3), audience), same(derby(3), another);
    CGameMatch& match = played.match;
    std::string diary;
    CoachDiary watcher(match, [&](const std::string& news) {
        diary += formatText("{0} {1}\n", match.FrameIndex, news);
    });
    MatchHash hash, hashOfSame;
    int shown = 0;
    for (int frame = 0; frame < 20'000 && !match.over; ++frame) {
        const bool wasShown = match.playMode == coach::PlayMode::HD;
        const CoachRecorderConfigItem* const clip = match.HDConf;
        const XVector3 ball = match.ball->position;
        played.step();
        same.step();
        watcher.afterFrame();
        ASSERT_EQ(hash(match), hashOfSame(same.match)) << "frame " << frame << firstDifference(match, same.match);
        const bool isShown = match.playMode == coach::PlayMode::HD;
        shown += isShown && !wasShown;
        EXPECT_TRUE(isShown || match.GameStateType() != MatchStateEnum::eEntry) << "the board flashes up before the kick-off";
        expectKeepersInGoal(match);
        // What is seen next is where the clip has left everybody, unless a restart is due.
        const bool isOver = wasShown && !isShown && clip->type != int(CoachRecorderType::Entry) &&
                            match.GameStateType() != MatchStateEnum::eCornerKick;
        EXPECT_TRUE(!isOver || XVector3::Distance(ball, match.ball->position) < 3) << clip->name << "\n" << diary;
    }
    ASSERT_TRUE(match.over) << diary;
    EXPECT_GE(shown, 8) << diary;                      // the way on, a kick-off, five goals, and what the script wants
    std::vector<int> told, written;
    for (const auto& entry : match.finishedPlan4UI) told.push_back(entry.chapter);
    for (const CoachScriptData& entry : played.setUp.coachScripts) written.push_back(entry.chapter);
    EXPECT_EQ(told, written) << diary;
    EXPECT_EQ(match.TeamA->score, 3) << diary;
    EXPECT_EQ(match.TeamB->score, 2) << diary;
}

/// All kinds that the server may name for an entry and that have clips, each with an event that it suits.
TEST_F(CoachClips, ComeUpInScriptsThatAskForThem) {
    using enum CoachPlanEvent;
    constexpr struct { int highlight; CoachPlanEvent first, second = Null; bool succeeds = true; CoachPlanEvent fails = Null; } asked[] = {
        {3, SideBreak, PushShoot, false, CatchShoot}, {4, SideBreak, PushShoot, false, SaveShoot}, {6, StealSuccess}, {9, PassMatch, LongShoot},
        {10, PassMatch, LongShoot, false, MissShoot}, {11, PassMatch, BreakShoot}, {12, PassMatch, BreakShoot, false, MissShoot}, {15, PenaltyShoot},
        {16, PenaltyShoot, Null, false}, {17, FreeKick}, {18, FreeKick, Null, false}, {19, PassMatch}, {20, SideBreak}, {21, PenaltyShoot, Null, false},
        {23, PenaltyShoot, Null, false}, {32, StealSuccess}, {33, SlidingSuccess}, {34, GiveOpp}, {35, GiveOpp}, {36, GivePenalty}, {37, OutSideLine},
        {38, OutSideLine}, {39, Foul}, {40, FoulCard}};
    std::map<int, int> shown;
    const auto isMissing = [&](const auto& row) { return shown[row.highlight] == 0; };
    for (int seed = 1; seed <= 100 && std::ranges::any_of(asked, isMissing); ++seed) {     // a run out of play is rare
        CMatchInfo setUp = derby(seed);
        setUp.coachScripts.clear();
        for (const auto& [highlight, first, second, succeeds, fails] : asked) {
            const int chapter = int(setUp.coachScripts.size()) + 1;
            setUp.coachScripts.push_back({.chapter = chapter, .team = (seed + chapter) % 2, .event1 = int(first),
                                          .event1_result = succeeds || second != Null, .event2 = int(second), .event2_result = succeeds,
                                          .event2_fail = int(fails), .highlight = highlight});
        }
        const int first = seed % int(std::size(asked)); // each follows from another one
        std::ranges::rotate(setUp.coachScripts, setUp.coachScripts.begin() + first);
        Watching audience;
        PlayedCoachMatch played(std::move(setUp), audience);
        const CGameMatch& match = played.match;
        while (match.curPlan && match.FrameIndex < 100'000) {
            const bool wasShown = match.curPlan->highlightPlayed;
            const int highlight = match.curPlan->highlight;
            played.step();
            expectKeepersInGoal(match);
            shown[highlight] += !wasShown && match.curPlan && match.curPlan->highlightPlayed;
        }
        EXPECT_FALSE(match.curPlan) << "seed " << seed;
    }
    for (const auto& row : asked) EXPECT_GT(shown[row.highlight], 0) << nameOf(CoachRecorderType(row.highlight));
}

CMatchInfo derbyWithGoal() {
    CMatchInfo setUp = derby(1);
    setUp.coachScripts = {{.chapter = 1, .event1 = int(CoachPlanEvent::PassMatch), .event1_result = true,
                           .event2 = int(CoachPlanEvent::BreakShoot), .event2_result = true,
                           .highlight = int(CoachRecorderType::ShootSuccess)}};
    return setUp;
}

TEST_F(CoachClips, AreNotWaitedForWhenTheyCannotBeRead) {
    for (auto& shot : CoachModule::Instance().recorders[int(CoachRecorderType::ShootSuccess)]) shot.name = "lost";
    Watching audience;
    PlayedCoachMatch played(derbyWithGoal(), audience);
    bool isGivenUp = false;
    for (int frame = 0; frame < 3000 && played.match.TeamA->score == 0; ++frame) {
        played.step();
        isGivenUp = isGivenUp || (played.match.curPlan && played.match.curPlan->highlight == 0);
    }
    EXPECT_TRUE(isGivenUp);
    EXPECT_EQ(played.match.TeamA->score, 1);
}

/// Clips have a part for each of 22 men.
TEST_F(CoachClips, AreNotShownWhenSomebodyIsMissing) {
    Watching audience;
    CMatchInfo setUp = derby(1);
    setUp.teamA->playerList.pop_back();
    PlayedCoachMatch played(std::move(setUp), audience);
    for (int frame = 0; frame < 20'000 && !played.match.over; ++frame) {
        played.step();
        ASSERT_NE(played.match.playMode, coach::PlayMode::HD);
    }
    EXPECT_TRUE(played.match.over);
    EXPECT_EQ(played.match.TeamA->score, 3);
    EXPECT_EQ(played.match.TeamB->score, 2);
}

/// The kick-off that would follow from a goal does not keep anybody from leaving.
TEST_F(CoachClips, EndWithTheMatch) {
    Watching audience;
    PlayedCoachMatch played(derbyWithGoal(), audience);
    CGameMatch& match = played.match;
    for (int frame = 0; frame < 3000 && !match.curPlan->highlightPlayed; ++frame) played.step();
    ASSERT_EQ(match.playMode, coach::PlayMode::HD);
    match.TerminateAndLeave();
    for (int frame = 0; frame < 40 && !match.over; ++frame) played.step();
    EXPECT_TRUE(match.over) << nameOf(match.GameStateType());
}

/// What the goalkeeper turns away goes to the attackers, at the goal where it happened.
TEST_F(CoachClips, EndWithACornerForTheAttackers) {
    Watching audience;
    CMatchInfo setUp = derby(2);
    setUp.coachScripts = {{.chapter = 1, .event1 = int(CoachPlanEvent::SideBreak), .event1_result = true,
                           .event2 = int(CoachPlanEvent::PushShoot), .event2_fail = int(CoachPlanEvent::SaveShoot),
                           .highlight = int(CoachRecorderType::GKPutOff)}};
    PlayedCoachMatch played(setUp, audience);
    CGameMatch& match = played.match;
    for (int frame = 0; frame < 3000 && !match.curPlan->highlightPlayed; ++frame) played.step();
    ASSERT_TRUE(match.curPlan->highlightPlayed);
    const XNumber line = match.groundData->width / 2 + 1;
    const bool isRight = match.TeamA->isLeft();
    for (MatchSnapData& snap : match.HDSnapManager->datas) snap.ballpos = {isRight ? line : -line, 1, 10};
    while (match.playMode == coach::PlayMode::HD) played.step();
    EXPECT_EQ(match.GameStateType(), MatchStateEnum::eCornerKick);
    EXPECT_EQ(match.authorityController->camp, TeamCamp::A);
    EXPECT_EQ(match.ball->position.x > 0, isRight);
    EXPECT_GT(match.ball->position.z, 0);
}

MatchSnapData oneMan(XVector3 place, XNumber yaw) {
    MatchSnapData snap;
    snap.ballpos = place;
    snap.playerList.resize(1);
    snap.playerList[0].Position3D = place;
    snap.playerList[0].Yaw = yaw;
    snap.playerList[0].Rotations[size_t(QAVBoneType::LeftArm)] = XQuaternion::AngleAxisY(30);
    return snap;
}

TEST(ClipFitting, ShowsItOnTheOtherSideOfThePitch) {
    using enum coach::HDMirrorType;
    struct { coach::HDMirrorType type; XVector3 place; XNumber yaw, other; bool changesArms; } const cases[] = {
        {None, {5, 1, 7}, 30, 170, false},
        {UpDown, {5, 1, -7}, 150, 10, true},
        {LeftRight, {-5, 1, 7}, -30, -170, true},
        {Symmetry, {-5, 1, -7}, -150, -10, false}};
    for (const auto& [type, place, yaw, other, changesArms] : cases) {
        SCOPED_TRACE(nameOf(type));
        SnapManager clip({oneMan({5, 1, 7}, 30), oneMan({5, 1, 7}, 170)});
        MirrorHD(clip, type);
        const PlayerSnapData &man = clip.datas[0].playerList[0], before = oneMan({}, 0).playerList[0];
        EXPECT_EQ(clip.datas[0].ballpos, place);
        EXPECT_EQ(man.Position3D, place);
        EXPECT_EQ(man.Yaw, yaw);
        EXPECT_EQ(clip.datas[1].playerList[0].Yaw, other);
        constexpr size_t left = size_t(QAVBoneType::LeftArm), right = size_t(QAVBoneType::RightArm);
        EXPECT_EQ(XQuaternion(man.Rotations[right]) != XQuaternion(before.Rotations[right]), changesArms);
        EXPECT_EQ(XQuaternion(man.Rotations[left]) != XQuaternion(before.Rotations[left]), changesArms);
    }
}

/// He heads it half a metre higher. From the last bounce on the ball rises towards that, and then it comes back.
TEST_F(CoachClips, LetTheBallMeetATallerMan) {
    PlayedCoachMatch played(derby(1));
    CGameMatch& match = played.match;
    constexpr int heights[] = {0, 1, 2, 2, 1, 0, 0};
    std::vector<MatchSnapData> snaps;
    for (const int height : heights) {
        MatchSnapData snap = newSnapshot();
        snap.realTime = int(snaps.size());
        snap.ballpos = {XNumber(int(snaps.size())), height, 0};
        for (PlayerSnapData& man : snap.playerList) man.Position3D = {XNumber(int(snaps.size())), 0, 0};
        snaps.push_back(snap);
    }
    SnapManager clip(std::move(snaps));
    CoachRecordInfo info;
    for (const CPlayer* player : match.playerList) info.Scales.push_back(player->scale);
    info.Scales[4] -= 0.25_x;                          // he was shorter than who plays him now
    info.KickInfos = {{2, 4}};
    FixHDBallPath(match, clip, info);
    const XNumber expected[] = {0, 1.25_x, 2.5_x, 2 + 0.5_x * 2 / 3, 1 + 0.5_x / 3, 0, 0};
    for (size_t i = 0; i < std::size(heights); ++i)
        EXPECT_LE(XIntMath::Abs(clip.datas[i].ballpos.y - expected[i]), 0.01_x) << i;
}

}  // namespace
