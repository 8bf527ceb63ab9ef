/*
 * Plays matches without a screen and turns the outcome into an exit code, 0 for good. `playMatch`
 * sends a ".json" file to `playFile`, which checks situations or lessons against what they expect;
 * for other input it plays a whole match, watching for standstill and faults and building a hash
 * of its course. `playVariants` instead tests whether situations still hold when they are varied.
 * In the checks, an empty string means that nothing was wrong.
 */
#include "tools/play_match.h"

#include <fstream>
#include <iomanip>
#include <iostream>

#include "core/clock.h"
#include "core/format.h"
#include "match/ball/football.h"
#include "match/checks/check_match.h"
#include "match/checks/difference.h"
#include "match/headless/lesson.h"
#include "match/headless/played_match.h"
#include "match/headless/situation.h"
#include "match/kinds/set_up.h"
#include "match/team/match_team.h"
#include "net/services/battle_answers.h"
#include "tools/analysis.h"
#include "tools/collectors.h"

// `play` returns what went wrong, or an empty string. A failure does not stop the rest, so one run
// reports on all of them; an empty list counts as fine.
template <class Kind, class Play> static int playAll(const std::vector<Kind>& all, Play play) {
    bool fine = true;
    for (const Kind& each : all) {
        const std::string wrong = play(each);
        std::cout << (wrong.empty() ? "as it should be: " : "WRONG: ") << each.it << "\n" << wrong;
        fine = fine && wrong.empty();
    }
    return fine ? 0 : 1;
}

static int playFile(const std::string& file) {
    // The path decides how the file is read: "data/lessons/pass.json" holds lessons,
    // "data/pass.json" situations.
    if (file.find("lessons/") == file.npos) return playAll(readSituations(file), [](const Situation& one) { return play(one); });
    const auto tell = [](const std::string& news) { std::cout << "  " << news << "\n"; };
    return playAll(readLessons(file), [&](const Lesson& one) {
        MatchSnapVideo guidedRun;
        const std::string wrong = play(one, tell, &guidedRun);
        // Written only if the lesson names a file and the run has recorded something, whether or
        // not the lesson went well.
        if (!one.saves.empty() && !guidedRun.snapDatas.empty()) saveSnapVideo(guidedRun, one.saves);
        return wrong;
    });
}

// Counts the situations for which at least one of the variants tried fails; a single one makes the
// exit code 1.
int playVariants(const MatchWishes& wishes) {
    startMatchModules();
    int lucky = 0;
    for (const Situation& situation : readSituations(wishes.what)) {
        std::vector<Situation> variants = variantsOf(situation);
        // Only ever shortens the list: with 50 wished for, 80 variants become 50 and 20 stay 20.
        if (variants.size() > size_t(wishes.matches)) variants.resize(wishes.matches);
        size_t fine = 0;
        std::string faults;
        // The loop must go by reference, because a variant's number is worked out from its address
        // in the vector: the third lies 2 after the start and is called 3.
        for (const Situation& variant : variants) {
            const std::string wrong = play(variant);
            if (wrong.empty()) ++fine;
            else faults += formatText("variant {0}:\n{1}", &variant - variants.data() + 1, wrong);
        }
        if (fine == variants.size()) continue;
        ++lucky;
        std::cout << "holds in " << fine << " of " << variants.size() << ": " << situation.it << "\n" << faults;
    }
    std::cout << lucky << " do not always hold\n";
    return lucky ? 1 : 0;
}

int playMatch(const MatchWishes& wishes) {
    startMatchModules();
    if (wishes.what.ends_with(".json")) return playFile(wishes.what);

    MatchInfo setUp = readSetUp(wishes.what);
    if (wishes.seed) setUp.pRandomSeed = *wishes.seed;
    BattleAnswers room;
    // Has to be read before the next line moves `setUp` away. From there on the set-up is reached
    // through `played.setUp`.
    room.rules.setGameType(setUp.pGameType);
    PlayedMatch played(std::move(setUp), room);
    GameMatch& match = played.match;
    const MatchTeam &a = *match.TeamA, &b = *match.TeamB;
    std::cout << a.name << " - " << b.name << ", seed " << played.setUp.pRandomSeed << "\n";
    const auto tell = [&](const auto&... words) {
        const int seconds = int(match.matchTimePassed);
        std::cout << std::setw(6) << match.FrameIndex << std::setw(4) << seconds / 60 << ":" << std::setfill('0')
                  << std::setw(2) << seconds % 60 << std::setfill(' ') << "  ";
        (std::cout << ... << words) << "\n";
    };
    MatchDiary diary(match, tell);
    DribbleDelayCollector dribbles;
    PlayerVelocityCollector runs;
    // The casts give both pointers the one type that the braced list needs. The empty deleter
    // keeps the match from deleting objects that live on this function's stack.
    for (IDataCollector* const collector : {static_cast<IDataCollector*>(&dribbles), static_cast<IDataCollector*>(&runs)})
        if (!wishes.collected.empty()) match.dataCollectors.emplace_back(collector, [](IDataCollector*) {});     // they stay here
    match.HookVerifyHash = [&](int number, int value) { tell("check ", number, ": ", value); };

    if (XAnalysis::injected) XAnalysis::init();
    StandstillWatch watch;
    MatchHash hash;
    // With an empty name the stream fails to open, which is fine when no hashes are wanted. That
    // is why the check below asks for the name as well.
    std::ofstream hashes(wishes.hashes);
    if (!wishes.hashes.empty() && !hashes) throw std::runtime_error(wishes.hashes + " cannot be written");
    uint64_t whole = hash.ofSettings();                // and of every tenth frame
    if (!wishes.hashes.empty()) hashes << "0 " << std::hex << whole << std::dec << "\n";
    double seconds = 0;
    bool goesOn = true;
    while (goesOn && !match.over && match.FrameIndex < wishes.frames) {
        // A step can leave `FrameIndex` as it was. Comparing with the value from before keeps a
        // tenth frame from being counted twice: if two steps in a row end at 20, only the one that
        // reached it goes into the hash.
        const int before = match.FrameIndex;
        const double start = Clock::real();
        played.step();
        seconds += Clock::real() - start;
        diary.afterFrame();
        // Looking at all records takes longer than a frame.
        const bool looksAtAll = match.FrameIndex != before && match.FrameIndex % 10 == 0;
        // Multiplying before adding makes the order of the frames count, not just their sum.
        if (looksAtAll) whole = whole * 31 + hash(match);
        if (!wishes.hashes.empty()) hashes << match.FrameIndex << " " << std::hex << hash(match) << std::dec << "\n";
        // The watch is asked after every step, the full search for faults only on tenth frames, so
        // a fault may be reported up to nine frames after it arose. Either one ends the match.
        std::string wrong = watch.afterFrame(match);
        if (looksAtAll)
            for (const std::string& fault : findFaults(match)) wrong += (wrong.empty() ? "" : "\n") + fault;
        goesOn = wrong.empty();
        if (!goesOn) tell("STUCK: ", wrong, "\n", whereabouts(match));
    }
    // Both collectors save before the loop starts, as the list is built first; a failure of one
    // does not keep the other from being written. It does make the exit code 1.
    if (!wishes.collected.empty())
        for (const bool isSaved : {dribbles.OnEditorSave(wishes.collected), runs.OnEditorSave(wishes.collected)}) goesOn &= isSaved;
    std::cout << a.name << " " << a.score << " : " << b.score << " " << b.name << "\n"
              << match.FrameIndex << " frames, " << int(seconds / match.FrameIndex * 1e6) << " us each; hash "
              << std::hex << whole << std::dec << "\n";
    if (XAnalysis::injected) std::cout << XAnalysis::table();
    // Reaching the frame limit is no failure here, only a standstill, a fault or a collector that
    // could not save.
    return goesOn ? 0 : 1;
}
