// Whole coach matches: their script comes true, and the same script and seed give the same match.
#include "coach/diary.h"
#include "coach/difference.h"
#include "coach/match/football.h"
#include "coach/set_up.h"
#include "coach/team/match_team.h"
#include "core/format.h"
#include "football/register.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"

namespace {

struct CoachMatches : RealMatches {
    CoachMatches() {
        startCoachModules();
        registerFootballRecords();
    }

    static CMatchInfo derby(int seed) {
        CMatchInfo setUp = coachSetUp(readSetUp("derby"));
        setUp.pRandomSeed = seed;
        return setUp;
    }
};

constexpr int longest = 10000;                         // frames, which are eight minutes

TEST_F(CoachMatches, FollowTheirScript) {
    int throughBalls = 0, clearances = 0;
    for (const int seed : {1, 2, 3}) {
        PlayedCoachMatch played(derby(seed));
        CGameMatch& match = played.match;
        std::string diary;
        CoachDiary watcher(match, [&](const std::string& news) { diary += formatText("{0} {1}\n", match.FrameIndex, news); });
        const Connection events = match.onCoachActionEvent.add([&](CoachActionEventType type, const CPlayer*) {
            throughBalls += type == CoachActionEventType::PassThrough;
            clearances += type == CoachActionEventType::HighBallToCBArea;
        });
        // What the script says, and what the windows heard of it.
        int goals[2] = {0, 0};
        for (const CoachScriptData& entry : played.setUp.coachScripts) {
            const bool isShot = entry.event2 >= int(CoachPlanEvent::HeadShoot) && entry.event2 < int(CoachPlanEvent::PassBall);
            const bool isPenalty = entry.event1 == int(CoachPlanEvent::PenaltyShoot);
            goals[entry.team] += (isShot && entry.event2_result) || (isPenalty && entry.event1_result);
        }
        for (int frame = 0; frame < longest && !match.over; ++frame) {
            played.step();
            watcher.afterFrame();
        }
        EXPECT_TRUE(match.over) << "seed " << seed << "\n" << diary;
        std::vector<int> told;
        for (const auto& entry : match.finishedPlan4UI) told.push_back(entry.chapter);
        std::vector<int> written;
        for (const CoachScriptData& entry : played.setUp.coachScripts) written.push_back(entry.chapter);
        EXPECT_EQ(told, written) << "seed " << seed << ": entries came out of order or took too long\n" << diary;
        EXPECT_EQ(match.TeamA->score, goals[0]) << "seed " << seed << "\n" << diary;
        EXPECT_EQ(match.TeamB->score, goals[1]) << "seed " << seed << "\n" << diary;
        if (HasFailure()) return;
    }
    EXPECT_GT(throughBalls, 0);
    EXPECT_GT(clearances, 0);
}

TEST_F(CoachMatches, AreTheSameToTheLastBit) {
    PlayedCoachMatch a(derby(7)), b(derby(7));
    MatchHash hashA, hashB;
    for (int frame = 0; frame < longest && !a.match.over; ++frame) {
        a.step();
        b.step();
        ASSERT_EQ(hashA(a.match), hashB(b.match)) << "frame " << frame << ": " << firstDifference(a.match, b.match);
    }
    EXPECT_EQ(firstDifference(a.match, b.match), "");
}

}  // namespace
