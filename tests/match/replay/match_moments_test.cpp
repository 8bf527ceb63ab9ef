// What is worth watching again is kept in clips, and can be played when the match is over.
#include <unistd.h>

#include <filesystem>

#include "match/audience.h"
#include "match/ball/football.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/match_team.h"
#include "serialization/data_files.h"

namespace {

/// Side A shoots, and the match goes on for some seconds.
struct Shot : PlayedMatch {
    struct : MatchAudience {
        bool keepsClips() const override { return true; }
        bool watchesEnd() const override { return true; }
    } spectators;

    Shot() : PlayedMatch(readSetUp("derby")) {
        match.audience = &spectators;
        openPlay();
        for (int i = 0; i < 60; ++i) step();
    }
    void shoot(XVector3 from, XVector3 velocity) {
        kick(velocity, from);
        match.ball->setLastKickPlayer(match.GetPlayer(1009));
        match.ball->setLastKickType(BallKickType::Shoot);
        match.ball->lastKickParam.beKickedTime = match.realTimePassed;
    }
};

struct Moments : RealMatches {
    const std::string before = ResPath::MatchMoment;
    const std::string folder = testing::TempDir() + "moments" + std::to_string(getpid()) + "/";
    Moments() { ResPath::MatchMoment = folder; }
    ~Moments() override {
        ResPath::MatchMoment = before;
        std::filesystem::remove_all(folder);
    }
};

}  // namespace

TEST_F(Moments, AGoalCanBeWatchedAfterTheMatchWithThoseWhoWerePlayingThen) {
    Shot played;
    GameMatch& match = played.match;
    match.GetPlayer(1005)->TransportTo({-20, 30});     // as for a free kick: the film begins after that, and does not end there
    played.step();
    played.shoot({48, 0, -2}, {30, 3, 0});
    for (int i = 0; i < 100; ++i) played.step();
    ASSERT_EQ(match.moments.size(), 1u);
    MatchMoment& goal = match.moments[0];
    EXPECT_EQ(goal.type, MomentType::Goal);
    EXPECT_EQ(goal.camp, TeamCamp::A);
    ASSERT_TRUE(std::filesystem::exists(folder + "1.snap"));

    // The goalkeeper is sent off, somebody else takes his place in the line-up, and later the match ends.
    const MatchPlayerInfo* const keeper = match.GetPlayer(1000)->info;
    {
        const RunningMatch running(match);
        match.SetFoulCard(match.GetPlayer(1000), ReferManCard::RedCard, true);
        match.RedCardShutPlayer();
        match.TerminateAndLeave();
    }
    Player* const standIn = match.TeamA->GetGoalkeeper();
    standIn->formationOrigion.formationPoint = FormationPoint::Zero;
    bool isDressedAnew = false;
    standIn->onSubsModified = [&] { isDressedAnew = true; };
    for (int i = 0; i < 100; ++i) played.step();
    const size_t men = match.playerList.size();
    bool begun = false;
    ASSERT_TRUE(match.playMoment(goal, [&] { begun = true; }));
    EXPECT_EQ(match.playerList.size(), men + 1);
    EXPECT_EQ(match.playerList[0]->info, keeper) << "he is back for it";
    EXPECT_TRUE(match.playerList[0]->formationOrigion.formationPoint == FormationPoint::Zero);
    EXPECT_TRUE(standIn->formationOrigion.formationPoint != FormationPoint::Zero && isDressedAnew);
    XNumber furthest;
    for (int i = 0; i < 400; ++i) {
        played.step();
        furthest = std::max(furthest, match.ball->position.x);
    }
    EXPECT_TRUE(begun);
    EXPECT_EQ(match.playMode, PlayMode::Replay) << "again and again";
    EXPECT_GT(furthest, 49) << "the ball goes in once more";

    std::filesystem::resize_file(folder + "1.snap", 100);
    EXPECT_FALSE(match.playMoment(goal, {})) << "a clip that is not whole";
}

/// Whoever shoots after the whistle may hit the post just as everybody is placed for the free kick.
TEST_F(Moments, AShotWhoseEndIsCutOffIsNone) {
    Shot played;
    played.shoot({20, 0, 0}, {10, 0, 0});
    played.match.GetPlayer(1005)->TransportTo({-20, 30});
    played.step();
    {
        const RunningMatch running(played.match);
        played.match.takeMoment(MomentType::ShootBounce, *played.match.GetPlayer(1009));
    }
    ASSERT_EQ(played.match.moments.size(), 1u);
    for (int i = 0; i < 20; ++i) played.step();
    EXPECT_TRUE(played.match.moments.empty());
}

/// A save and what follows it are one moment, and it is the save that counts, unless the ball goes in.
TEST_F(Moments, OneThatGoesOnIsNotCountedTwice) {
    struct Case { MomentType second, kept; };
    for (const Case& c : {Case{MomentType::ShootOff, MomentType::CatchOff}, Case{MomentType::Goal, MomentType::Goal}}) {
        Shot played;
        const RunningMatch running(played.match);
        played.match.takeMoment(MomentType::CatchOff, *played.match.GetPlayer(2000));
        played.step();
        played.match.takeMoment(c.second, *played.match.GetPlayer(1009));
        ASSERT_EQ(played.match.moments.size(), 1u);
        EXPECT_EQ(played.match.moments[0].type, c.kept);
    }
}
