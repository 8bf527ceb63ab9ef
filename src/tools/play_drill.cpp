/*
 * Plays a match of the wanted kind frame by frame until it is over, a fault turns up, the frame
 * limit is reached or a balancing run has ended. The exit code is 1 if there were faults and 0
 * otherwise, even when the frames ran out.
 */
#include "tools/play_drill.h"

#include <iostream>

#include "match/checks/check_match.h"
#include "match/headless/played_match.h"
#include "match/kinds/benches/bench.h"
#include "match/kinds/match_factory.h"
#include "match/kinds/set_up.h"

int playDrill(const MatchWishes& wishes, MatchTypeEnum kind) {
    startMatchModules();
    MatchInfo setUp = readSetUp(wishes.what);
    if (wishes.seed) setUp.pRandomSeed = *wishes.seed;
    playAs(setUp, kind);
    const std::unique_ptr<GameMatch> match = MatchFactory::create(setUp);
    match->Create(setUp);
    match->Back2Init();
    // Null for kinds that are not a `BalancingRun`. Those print their diary as they go; a
    // balancing run keeps it silent and prints its report at the end.
    BalancingRun* const run = dynamic_cast<BalancingRun*>(match.get());
    if (run) run->tryOut();
    MatchDiary diary(*match, [&](const std::string& news) { if (!run) std::cout << match->FrameIndex << "  " << news << "\n"; });

    FrameInfo frame;
    std::vector<std::string> faults;
    while (faults.empty() && !match->over && match->FrameIndex < wishes.frames && !(run && run->isOver())) {
        ++frame.FrameNum;
        match->FixedUpdate(frame);
        diary.afterFrame();
        faults = findFaults(*match);
    }
    if (run) std::cout << run->report();
    std::cout << nameOf(kind) << ": " << match->FrameIndex << " frames\n";
    for (const std::string& fault : faults) std::cout << fault << "\n";
    return faults.empty() ? 0 : 1;
}
