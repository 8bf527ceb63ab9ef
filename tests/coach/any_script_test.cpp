// A match shows what its script says, whatever the script says.
#include <map>
#include <random>

#include "coach/diary.h"
#include "coach/player/player.h"
#include "coach/set_up.h"
#include "coach/team/match_team.h"
#include "core/format.h"
#include "core/lists.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"

namespace {

using enum CoachPlanEvent;

bool isIn(CoachPlanEvent event, CoachPlanEvent first, CoachPlanEvent last) { return event >= first && event <= last; }
bool isShot(CoachPlanEvent event) { return isIn(event, HeadShoot, SlingShoot); }
bool winsBall(CoachPlanEvent event) {
    return event == DefenceSingle || isIn(event, StrongSB, QuickChange) || isIn(event, StealSuccess, SlidingSuccess);
}
bool isWithBall(CoachPlanEvent event) { return isIn(event, PassMatch, AllIn) || isIn(event, PassBall, Dribble); }
/// Nothing follows from these: the ball is out of play, or with the other side.
bool endsEntry(CoachPlanEvent event) {
    constexpr CoachPlanEvent ends[] = {OutSideLine, OutBotLine, PenaltyShoot, Outline, GiveOpp, GivePenalty, Foul, FoulCard};
    return isShot(event) || contains(ends, event);
}

/// Draws entries such as a server might send.
struct ScriptWriter {
    std::mt19937 random{20};
    std::vector<CoachPlanEvent> events = [] {
        std::vector<CoachPlanEvent> all;
        for (const EnumNames::Value& kind : enumNames(CoachPlanEvent()).all()) {
            const auto event = CoachPlanEvent(kind.value);
            if (event != Null && event != SpecialNull && !isIn(event, MissShoot, CatchShoot)) all.push_back(event);
        }
        return all;
    }();

    int upTo(int count) { return int(random() % unsigned(count)); }
    template <class T> T one(const std::vector<T>& of) { return of[size_t(upTo(int(of.size())))]; }
    bool mostly() { return upTo(3) != 0; }

    int zoneFor(CoachPlanEvent event) {
        if (upTo(2) == 0) return 0;
        if (isShot(event)) return one(std::vector{2, 4, 8, 9, 10});
        if (event == PassCenter) return one(std::vector{3, 11});
        if (event == SideBreak) return one(std::vector{6, 7});
        return event == PenaltyShoot ? 9 : event == PassMatch || event == AllIn ? one(std::vector{2, 5, 6, 7}) : 0;
    }
    int manOf(int side) { return upTo(2) ? (side == 0 ? 1001 : 2001) + upTo(10) : 0; }

    CoachScriptData entry(int chapter) {
        const int side = upTo(2);
        const CoachPlanEvent first = one(events), second = endsEntry(first) || upTo(3) == 0 ? Null : one(events);
        CoachScriptData made{.chapter = chapter, .team = side, .event1 = int(first), .event1_result = mostly(),
                             .event1_player = manOf(side), .event1_zone = zoneFor(first), .event2 = int(second)};
        if (second != Null) {
            made.event2_result = mostly();
            made.event2_player = manOf(side);
            made.event2_zone = isShot(second) ? zoneFor(second) : 0;
        }
        if (upTo(2)) made.event2_fail = int(one(std::vector{MissShoot, PostShoot, SaveShoot, CatchShoot}));
        return made;
    }
};

struct AnyScript : RealMatches {
    AnyScript() { startCoachModules(); }
};

TEST_F(AnyScript, ComesTrue) {
    constexpr int matches = 40, length = 25;
    ScriptWriter writer;
    int late = 0, named = 0, right = 0;
    std::string lateOnes;
    for (int seed = 1; seed <= matches; ++seed) {
        CMatchInfo setUp = coachSetUp(readSetUp("derby"));
        setUp.pRandomSeed = seed;
        setUp.coachScripts.clear();
        for (int i = 1; i <= length; ++i) setUp.coachScripts.push_back(writer.entry(i));
        PlayedCoachMatch played(std::move(setUp));
        CGameMatch& match = played.match;
        std::map<TeamCamp, int> winners;
        TeamCamp owner{};
        const Connection touches = match.onCoachActionEvent.add([&](CoachActionEventType type, const CPlayer* player) {
            using enum CoachActionEventType;
            const bool isWon = type == ManualSteal || type == SlidingSuccess || type == InterceptBall;
            if (isWon) winners[player->camp] = player->ID;
            if (isWon || type == CoachActionEventType::Dribble || type == StopBall) owner = player->camp;
        });
        int goals[2] = {0, 0};
        while (match.curPlan && match.FrameIndex < 100'000) {
            const CoachScriptData entry = *match.curPlan;
            const size_t told = match.finishedPlan4UI.size();
            const int done = match.completedNotNullPlanCount;
            const TeamCamp ownerSoFar = owner;
            played.step();
            if (match.completedNotNullPlanCount == done) continue;

            const bool hasSecond = entry.event2 != 0, succeeds = hasSecond ? entry.event2_result : entry.event1_result;
            const auto last = CoachPlanEvent(hasSecond ? entry.event2 : entry.event1);
            if (match.finishedPlan4UI.size() == told) {
                ++late;
                lateOnes += describe(entry) + "\n";
            } else if (last != FreeKick) {             // from far away it is a pass
                goals[entry.team] += succeeds && (isShot(last) || last == PenaltyShoot);
                EXPECT_TRUE(match.TeamA->score == goals[0] && match.TeamB->score == goals[1])
                    << "seed " << seed << ", " << describe(entry) << ": " << match.TeamA->score << ":" << match.TeamB->score;
            }
            const bool isLost = !hasSecond && !succeeds && (winsBall(last) || isWithBall(last));
            EXPECT_TRUE(!isLost || ownerSoFar != entry.teamCamp()) << "seed " << seed << ", " << describe(entry);
            goals[0] = match.TeamA->score;
            goals[1] = match.TeamB->score;
            const int man = hasSecond ? entry.event2_player : entry.event1_player;
            if (winsBall(last) && succeeds && man) {
                ++named;
                right += winners[entry.teamCamp()] == man;
            }
            winners.clear();
        }
        EXPECT_FALSE(match.curPlan) << "seed " << seed;
    }
    EXPECT_LE(late, 10) << "given up:\n" << lateOnes;
    EXPECT_GE(right * 10, named * 9) << right << " of " << named << " balls were won by the man whom the script names";
}

}  // namespace
