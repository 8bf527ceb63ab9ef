// Whatever the script wants comes to pass: in play, or in a clip that has shown it.
#include "coach/diary.h"
#include "coach/set_up.h"
#include "coach/team/match_team.h"
#include "core/format.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/team/statistics.h"

namespace {

using enum CoachPlanEvent;

struct CoachScripts : RealMatches {
    CoachScripts() { startCoachModules(); }

    /// A short match: its clock waits for the script.
    static CMatchInfo onScript(std::vector<CoachScriptData> entries) {
        CMatchInfo setUp = coachSetUp(readSetUp("derby"));
        setUp.wholeTime = 60;
        setUp.coachScripts = std::move(entries);
        return setUp;
    }
};

struct Entry {
    CoachPlanEvent first, second = Null, fail = Null;
    bool succeeds = true;
    bool isGoal() const {
        const CoachPlanEvent last = second == Null ? first : second;
        return succeeds && ((last >= HeadShoot && last <= SlingShoot) || last == PenaltyShoot || last == FreeKick);
    }
    CoachScriptData of(int side, int chapter) const {
        return {.chapter = chapter, .team = side, .event1 = int(first), .event1_result = second != Null || succeeds,
                .event2 = int(second), .event2_result = succeeds, .event2_fail = int(fail)};
    }
};

TEST_F(CoachScripts, HaveAllKindsOfEvents) {
    std::vector<Entry> entries;
    for (const EnumNames::Value& kind : enumNames(CoachPlanEvent()).all())
        if (kind.value != 0) entries.push_back({CoachPlanEvent(kind.value)});
    for (const CoachPlanEvent start : {PassMatch, PassCenter, SideBreak, AllIn, DefenceSingle, Sweeper, HighPressing})
        for (const CoachPlanEvent shot : {HeadShoot, LongShoot, SlingShoot}) entries.push_back({start, shot});
    for (const CoachPlanEvent fail : {MissShoot, PostShoot, SaveShoot, CatchShoot})
        entries.push_back({PassCenter, BreakShoot, fail, false});
    for (const CoachPlanEvent end : {PenaltyShoot, FreeKick, OutSideLine, OutBotLine, PassBall, Dribble, GiveOpp})
        entries.push_back({SideBreak, end});

    std::vector<CoachScriptData> script;               // for one side after the other
    int goals[2] = {0, 0};
    for (const Entry& entry : entries)
        for (const int side : {0, 1}) {
            script.push_back(entry.of(side, int(script.size()) + 1));
            goals[side] += entry.isGoal();
        }
    PlayedCoachMatch played(onScript(script));
    CGameMatch& match = played.match;
    std::string diary;
    CoachDiary watcher(match, [&](const std::string& news) { diary += formatText("{0} {1}\n", match.FrameIndex, news); });
    while (match.curPlan && match.FrameIndex < 200'000) {
        const CoachScriptData entry = *match.curPlan;
        const size_t done = match.finishedPlan4UI.size();
        const int count = match.completedNotNullPlanCount;
        played.step();
        watcher.afterFrame();
        ASSERT_TRUE(match.completedNotNullPlanCount == count || match.finishedPlan4UI.size() > done)
            << describe(entry) << " took too long\n" << diary.substr(diary.size() - std::min<size_t>(diary.size(), 3000));
    }
    EXPECT_FALSE(match.curPlan);
    EXPECT_EQ(match.TeamA->score, goals[0]);
    EXPECT_EQ(match.TeamB->score, goals[1]);
}

TEST_F(CoachScripts, GoOnAfterClips) {
    using enum MatchStateEnum;
    struct { Entry entry; int score, shots; MatchStateEnum next; } const cases[] = {
        {{SideBreak, LongShoot}, 1, 1, eMidfielderKickoff},
        {{SideBreak, LongShoot, CatchShoot, false}, 0, 1, eCatchingBall},
        {{SideBreak, LongShoot, MissShoot, false}, 0, 1, eGoalKick},
        {{PenaltyShoot, Null, CatchShoot, false}, 0, 1, eCatchingBall},
        {{CoachPlanEvent::FreeKick, Null, MissShoot, false}, 0, 1, eGoalKick},
        {{FoulCard}, 0, 0, FreeKick_Direct},
        {{OutSideLine}, 0, 0, eThrowIning},
    };
    for (const auto& [entry, score, shots, next] : cases) {
        PlayedCoachMatch played(onScript({entry.of(1, 1), entry.of(0, 2)}));
        CGameMatch& match = played.match;
        while (match.GameStateType() != eRunning) played.step();
        match.curPlan->highlightPlayed = match.needUpdatePlan = true;
        played.step();
        EXPECT_EQ(match.curPlan->chapter, 2) << nameOf(entry.first);
        EXPECT_EQ(match.TeamB->score, score);
        EXPECT_EQ(match.TeamB->statiticsData->shootKickCount, shots);
        while (match.GameStateType() == eRunning || match.GameStateType() == Dead) played.step();
        EXPECT_EQ(match.GameStateType(), next);
        EXPECT_EQ(match.mStateMachine->currentState->kickCamp, TeamCamp::A) << "the other side restarts";
    }
}

}  // namespace
