/*
 * Plays a coach match step by step without showing it, printing the news of its diary with frame
 * and match time. It ends when the match is over, the frame limit is reached or an entry of the
 * script hangs. Only a match that is over and did not hang gives exit code 0, so running out of
 * frames counts as failure here.
 */
#include <iomanip>
#include <iostream>

#include "coach/diary.h"
#include "coach/set_up.h"
#include "coach/settings.h"
#include "coach/team/match_team.h"
#include "core/clock.h"
#include "football/match_info.h"
#include "match/kinds/set_up.h"
#include "tools/play_match.h"

/// Nobody sees them, but the match goes on from where they end.
struct ClipAudience final : CoachAudience {
    bool showsClips() const override { return true; }
};

int playCoachMatch(const MatchWishes& wishes) {
    startCoachModules();
    MatchInfo teams = readSetUp(wishes.what);
    // Has to come before `coachSetUp`, which is given `teams` as they are then.
    if (wishes.seed) teams.pRandomSeed = *wishes.seed;
    ClipAudience audience;
    PlayedCoachMatch played(coachSetUp(teams), audience);
    CGameMatch& match = played.match;
    std::cout << teams.teamA->name << " - " << teams.teamB->name << ", seed " << teams.pRandomSeed << "\n";
    // 754 seconds print as "12:34". The fill character stays set in the stream, unlike the width,
    // so it is put back to a space for the next column.
    const auto tell = [&](const std::string& news) {
        const int seconds = int(match.matchTimePassed);
        std::cout << std::setw(6) << match.FrameIndex << std::setw(4) << seconds / 60 << ":" << std::setfill('0')
                  << std::setw(2) << seconds % 60 << std::setfill(' ') << "  " << news << "\n";
    };
    CoachDiary diary(match, tell);

    const XNumber longest = CScriptEventConfig::Singleton().time_Repeat;
    double seconds = 0;
    bool goesOn = true;
    int frames = 0;                                    // also those in which a window covers the pitch
    for (; goesOn && !match.over && frames < wishes.frames; ++frames) {
        // Only the step itself is timed; the diary and the printing stay out of the average.
        const double start = Clock::real();
        played.step();
        seconds += Clock::real() - start;
        diary.afterFrame();
        // An entry counts as hanging once it has run longer than `time_Repeat`, unless its
        // `event1` is 0: such an entry may last as long as it likes.
        goesOn = match.planExecuteTime() <= longest || match.curPlan->event1 == 0;
        if (!goesOn) tell("STUCK\n" + whereabouts(match));
    }
    std::cout << teams.teamA->name << " " << match.TeamA->score << " : " << match.TeamB->score << " " << teams.teamB->name
              << "\n" << match.completedNotNullPlanCount << " of " << int(match.planCount) << " entries of the script, " << frames
              << " frames, " << int(seconds / frames * 1e6) << " us each" << (match.over ? "\n" : ", not over\n");
    return goesOn && match.over ? 0 : 1;
}
