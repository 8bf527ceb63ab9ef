// The same frames give the same match: every record of it, in another match of this process, in another run, with every
// compiler and on every processor.
#include <fstream>
#include <filesystem>

#include "match/allocations.h"
#include "match/checks/check_match.h"
#include "match/checks/difference.h"
#include "match/kinds/set_up.h"
#include "match/real_match.h"
#include "match/thumb.h"
#include "serialization/json.h"

namespace {

constexpr int frames = 3600;

/// A whole match of two full sides, in a hundred seconds. Computers play it, or a user on side A.
struct Derby : PlayedMatch {
    MatchHash hash;
    int greedyFrames = 0;                              ///< that took memory from the heap

    explicit Derby(bool hasUser = false) : PlayedMatch(inHaste(hasUser)), hasUser(hasUser) {}
    uint64_t next() {
        if (hasUser) frame.TeamAInputs = FrameInput{.Operation = tireless(match, match.FrameIndex).word};
        const size_t before = allocations;
        step();
        greedyFrames += allocations > before;
        return hash(match);
    }

  private:
    bool hasUser;

    static MatchInfo inHaste(bool hasUser) {
        MatchInfo setUp = readSetUp("derby");
        setUp.wholeTime = 100;
        if (hasUser) setUp.teamA->controllType = ControllerType::Manual;
        return setUp;
    }
};

/// Beside the test program, for `.ci/run`, which compares those of all compilers: a line for each frame. They are
/// numbered on through both matches, the user's first; 0 is the settings. To see where two of them part, FOOTBALL_DUMP=812
/// writes all records as they are after frame 812.
class Notes {
  public:
    Notes() { add(MatchHash().ofSettings(), everySettingOfRules); }
    void add(const Derby& derby, uint64_t hash) {
        add(hash, [&](const VisitGroup& visit) { everyGroup(derby.match, visit); });
    }

  private:
    void add(uint64_t hash, const VisitMatch& records) {
        const int frame = noted++;
        hashes << frame << " " << std::hex << hash << std::dec << "\n";
        const char* const wanted = std::getenv("FOOTBALL_DUMP");
        if (!wanted || std::atoi(wanted) != frame) return;
        std::ofstream dump(folder / "match_records.txt");
        records([&](const std::string& whose, const Record& record, const void* address) {
            eachField(record, [&](const Field& field) {
                dump << whose << " " << record.name << "." << field.name << ": "
                     << toJson(*field.type, field.of(address)) << "\n";
            });
        });
    }

    int noted = 0;
    std::filesystem::path folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    std::ofstream hashes{folder / "match_hashes.txt"};
};

using WholeMatch = RealMatches;

TEST_F(WholeMatch, IsTheSameToTheLastBit) {
    std::vector<uint64_t> hashes;
    Notes notes;
    for (const bool hasUser : {true, false}) {
        SCOPED_TRACE(hasUser ? "a user plays" : "computers play");
        hashes.clear();
        Derby a(hasUser), b(hasUser);
        ASSERT_EQ(a.match.playerList.size(), 22u);
        for (int frame = 0; frame < (hasUser ? frames / 2 : frames); ++frame) {
            hashes.push_back(a.next());
            if (b.next() != hashes.back())
                FAIL() << "after frame " << a.match.FrameIndex << ": " << firstDifference(a.match, b.match);
            notes.add(a, hashes.back());
        }
        EXPECT_EQ(firstDifference(a.match, b.match), "");
        EXPECT_TRUE(hasUser || a.match.over) << "it has seen both halves";
    }
    Derby later;
    for (int frame = 0; frame < 500; ++frame)
        ASSERT_EQ(later.next(), hashes[frame]) << "frame " << frame << ": something is left of matches before it";
}

TEST_F(WholeMatch, EndsHoweverItIsSetUp) {
    const auto asItIs = [](MatchInfo&) {};
    const struct { const char* what; void (*change)(MatchInfo&); bool usersWatch; MatchStateEnum sees; } cases[] = {
        {"all scenes", [](MatchInfo& info) { info.skipOpenShow = false; }, true, MatchStateEnum::eEntry},
        {"nobody who watches", asItIs, false, MatchStateEnum::eHalfTimeBreak},
        {"penalties", [](MatchInfo& info) { info.needPenaltyBattle = true, info.wholeTime = 5; }, true,
         MatchStateEnum::PenaltyKick},
        {"five backs", [](MatchInfo& info) { info.teamA->formationID = 53200; }, true, MatchStateEnum::eHalfTimeBreak}};
    for (const auto& [what, change, usersWatch, sees] : cases) {
        SCOPED_TRACE(what);
        MatchInfo setUp = readSetUp("derby");
        setUp.wholeTime = 8;                           // too short for goals
        change(setUp);
        PlayedMatch played(std::move(setUp));
        if (usersWatch) played.frame.TeamAInputs = played.frame.TeamBInputs = FrameInput();
        StandstillWatch watch;
        std::string wrong;
        bool seen = false;
        while (!played.match.over && wrong.empty()) {
            played.step();
            seen = seen || played.match.GameStateType() == sees;
            wrong = watch.afterFrame(played.match);
            for (const std::string& fault : findFaults(played.match)) wrong += fault + "\n";
        }
        EXPECT_EQ(wrong, "") << whereabouts(played.match);
        EXPECT_TRUE(seen);
    }
}

/// All lists get their room while the match is made. Only what is told in words takes some: a whistle, a card, a goal, or
/// a scene that the highlights will show, and a replay.
TEST_F(WholeMatch, TakesNoMemoryWhileItRuns) {
#ifndef NDEBUG
    GTEST_SKIP() << "here each frame is checked, which takes some";
#endif
    Derby derby;
    for (int frame = 0; frame < frames; ++frame) {
        derby.greedyFrames = 0;
        const MatchStateEnum state = derby.match.GameStateType();
        const bool showedScene = derby.match.playMode != PlayMode::Normal;
        derby.next();
        const auto& moments = derby.match.moments;
        const bool keepsScene = !moments.empty() && moments.back().eventTime == derby.match.realTimePassed;
        const bool showsScene = showedScene || derby.match.playMode != PlayMode::Normal;
        if (derby.greedyFrames == 0 || derby.match.GameStateType() != state || keepsScene || showsScene) continue;
        Derby again;
        for (int i = 0; i < frame; ++i) again.next();
        allocationsToName = 3;
        again.next();
        FAIL() << "frame " << frame << " does: see above who";
    }
}

}  // namespace
