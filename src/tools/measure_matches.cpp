/*
 * Plays one match many times with consecutive seeds and prints each figure's mean and standard
 * error, next to those of an earlier table if one is named. measureMatches reads the set-up,
 * playAll forks a child for each match, and play runs one there and writes its figures to memory
 * that parent and children share. The parent reads this memory only after it has waited for the
 * last child. rowsOf then averages, and print writes rows in the layout that readRows takes apart
 * again.
 */
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <sstream>
#include <thread>

#include "match/headless/played_match.h"
#include "match/kinds/set_up.h"
#include "net/services/battle_answers.h"
#include "tools/match_figures.h"
#include "tools/play_match.h"

namespace {

// none has to stay 0: a fresh anonymous mapping is filled with zeros, so a slot that no child came
// to write reads as none.
enum class End { none, over, stuck };                  // none: its process has died

/// What each match's process leaves for the one that prints the table.
class Results {
  public:
    explicit Results(int matches) : size(size_t(matches) * each * sizeof(double)) {
        // MAP_SHARED lets the parent see what children write after the fork; a private mapping
        // would give each child a copy of its own.
        void* const shared = mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        if (shared == MAP_FAILED) throw std::runtime_error("there is no memory for so many matches");
        numbers = static_cast<double*>(shared);
    }
    ~Results() { munmap(numbers, size); }
    Results(const Results&) = delete;

    // Only as many pairs as there are titles fit into a slot; one more would run into the next
    // match's.
    void write(int match, End end, const std::vector<std::array<double, 2>>& values) {
        double* at = numbers + size_t(match) * each;
        *at++ = double(end);
        for (const auto& [a, b] : values) *at++ = a, *at++ = b;
    }
    End endOf(int match) const { return End(numbers[size_t(match) * each]); }
    // With 50 titles a match takes 101 numbers, so match 2, title 3, side 1 is at 2 * 101 + 1 + 3
    // * 2 + 1 = 210.
    double value(int match, size_t title, size_t side) const { return numbers[size_t(match) * each + 1 + title * 2 + side]; }

  private:
    // each must be declared before size: members are initialised in this order, and size is
    // computed from each.
    const size_t each = 1 + 2 * MatchFigures::titles().size(), size;
    double* numbers;
};

/// An exception ends the process.
void play(MatchInfo setUp, BattleRoom& room, int frames, int match, Results& results) noexcept {
    PlayedMatch played(std::move(setUp), room);
    MatchFigures figures(played.match);
    StandstillWatch watch;
    bool goesOn = true;
    while (goesOn && !played.match.over && played.match.FrameIndex < frames) {
        const int before = played.match.FrameIndex;
        played.step();
        // A step that leaves FrameIndex as it was adds nothing to the figures.
        if (played.match.FrameIndex != before) figures.afterFrame();
        goesOn = watch.afterFrame(played.match).empty();
    }
    // Reaching the limit of frames counts as over too; only the watch makes a match stuck.
    results.write(match, goesOn ? End::over : End::stuck, figures.values());
}

/// A process for each match: what one breaks is none of the others' business.
void playAll(const MatchInfo& setUp, int matches, int frames, Results& results) {
    BattleAnswers room;
    room.rules.setGameType(setUp.pGameType);
    const char* const jobs = std::getenv("JOBS");
    // atoi gives 0 for text that is no number, and hardware_concurrency may return 0; at least one
    // process runs all the same.
    const int most = std::max(1, jobs ? std::atoi(jobs) : int(std::thread::hardware_concurrency()));
    // Text still in the buffer would be copied into each child and could come out again there.
    std::cout.flush();
    int running = 0;
    for (int match = 0; match < matches; ++match) {
        if (running == most) wait(nullptr), --running;
        const pid_t child = fork();
        if (child < 0) throw std::runtime_error("no more processes can be started");
        ++running;
        if (child != 0) continue;
        MatchInfo own = setUp;
        // With first seed 1, match 4 plays seed 5, the number by which measureMatches names it if
        // it fails.
        own.pRandomSeed += match;
        play(std::move(own), room, frames, match, results);
        // The child must end here, or it would go on with the parent's loop and fork matches
        // itself. _exit also skips the exit handlers inherited from the parent.
        _exit(0);
    }
    while (running-- > 0) wait(nullptr);
}

struct Mean { double value = 0, error = 0; };
using Row = std::array<Mean, 2>;

// The error is the sample deviation over the root of n. For 1, 2 and 3 the mean is 2 and the
// squares add up to 2, so it is sqrt(2 / 2 / 3) = 0.58. No values give 0 and 0, a single one has
// error 0.
Mean meanOf(const std::vector<double>& values) {
    Mean mean;
    const double n = double(values.size());
    for (const double value : values) mean.value += value / n;
    if (n < 2) return mean;
    for (const double value : values) mean.error += (value - mean.value) * (value - mean.value);
    mean.error = std::sqrt(mean.error / (n - 1) / n);
    return mean;
}

/// By title, without those in which nothing happened.
std::map<std::string, Row> rowsOf(const Results& results, int matches) {
    std::map<std::string, Row> rows;
    for (size_t title = 0; title < MatchFigures::titles().size(); ++title) {
        Row row;
        for (const size_t side : {0, 1}) {
            std::vector<double> values;
            for (int match = 0; match < matches; ++match)
                if (const double value = results.value(match, title, side); results.endOf(match) == End::over && !std::isnan(value))
                    values.push_back(value);
            row[side] = meanOf(values);
        }
        if (row[0].value != 0 || row[1].value != 0) rows[MatchFigures::titles()[title].text] = row;
    }
    return rows;
}

// print pads titles to this width and readRows cuts there, so a table printed with another width
// cannot be read back.
constexpr int titleWidth = 40;
// Numbers read back have two decimals and may be off by 0.005 each.
constexpr double rounding = 0.01;

/// A table that was printed earlier.
std::map<std::string, Row> readRows(const std::string& file) {
    std::ifstream lines(file);
    if (!lines) throw std::runtime_error(file + " cannot be read");
    std::map<std::string, Row> rows;
    for (std::string line; std::getline(lines, line);) {
        if (line.size() <= titleWidth) continue;
        std::istringstream numbers(line.substr(titleWidth));
        Row row;
        // A row needs four numbers after its title; the earlier means that may follow them are not
        // read.
        if (numbers >> row[0].value >> row[0].error >> row[1].value >> row[1].error)
            rows[line.substr(0, line.find_last_not_of(' ', titleWidth - 1) + 1)] = row;
    }
    return rows;
}

void print(const std::map<std::string, Row>& rows, const std::map<std::string, Row>& before) {
    const auto rowOf = [](const auto& all, const std::string& title) {
        const auto found = all.find(title);
        return found == all.end() ? Row() : found->second;
    };
    bool isFigure = true;                              // of goals only those that began are shown
    for (const auto& [title, heading] : MatchFigures::titles()) {
        if (!heading.empty()) std::cout << "\n" << heading << "\n", isFigure = false;
        if (!isFigure && !rows.contains(title) && !before.contains(title)) continue;
        const Row now = rowOf(rows, title), then = rowOf(before, title);
        std::cout << std::left << std::setw(titleWidth) << title << std::right << std::fixed;
        for (const Mean& mean : now) std::cout << std::setprecision(2) << std::setw(9) << mean.value << std::setw(7) << mean.error;
        for (size_t side = 0; side < 2 && !before.empty(); ++side) {
            const double change = std::abs(now[side].value - then[side].value);
            // For 12.00 with error 0.30 against 13.00 with 0.40 the limit is 2 * 0.50 + 0.01 =
            // 1.01, so a change of 1.00 gets no star.
            const bool isMoreThanChance = change > 2 * std::hypot(now[side].error, then[side].error) + rounding;
            std::cout << std::setw(side ? 9 : 12) << then[side].value << (isMoreThanChance ? " *" : side ? "" : "  ");
        }
        std::cout << "\n";
    }
}

}  // namespace

int measureMatches(const MatchWishes& wishes) {
    startMatchModules();
    // Read before the matches are played, so that a wrong file name fails at once.
    const std::map<std::string, Row> before = wishes.before.empty() ? std::map<std::string, Row>() : readRows(wishes.before);
    MatchInfo setUp = readSetUp(wishes.what);
    const int first = setUp.pRandomSeed = wishes.seed.value_or(1);
    Results results(wishes.matches);
    playAll(setUp, wishes.matches, wishes.frames, results);

    std::string stuck, broken;
    int fine = 0;
    for (int match = 0; match < wishes.matches; ++match) {
        const End end = results.endOf(match);
        if (end == End::over) ++fine;
        else (end == End::stuck ? stuck : broken) += " " + std::to_string(first + match);
    }
    const std::string title = wishes.what + ", " + std::to_string(fine) + " matches from seed " + std::to_string(first);
    std::cout << std::left << std::setw(titleWidth) << title << std::right;
    for (const auto* team : {&setUp.teamA, &setUp.teamB}) std::cout << std::setw(9) << (*team)->shortName << std::setw(7) << "+-";
    if (!before.empty()) std::cout << std::setw(12) << "before" << std::setw(11) << "before";
    std::cout << "\n";
    print(rowsOf(results, wishes.matches), before);
    if (!stuck.empty()) std::cout << "\nstood still, and are not counted:" << stuck << "\n";
    if (!broken.empty()) std::cout << "\nended with an error:" << broken << "\n";
    return fine == wishes.matches ? 0 : 1;
}
