#pragma once
// Plays a match without a screen and tells what happens.
#include <optional>
#include <string>

struct MatchWishes {
    std::string what{};                                ///< a set-up of data/matches/, or a file of situations
    int frames = 20000;                                ///< a match that is over ends before that
    std::optional<int> seed;                           ///< in place of the set-up's own
    int matches = 0;                                   ///< so many are measured; see `measureMatches` and `playVariants`
    std::string before{};                              ///< a file with the table of other matches, to print beside
    std::string hashes{};                              ///< the file for a hash of each frame, to find where two part
    std::string collected{};                           ///< the folder for what "tools/collectors.h" measures; empty: nothing
};

/// The exit code: 0 when all went well, 1 for a match that does not go on and for situations that end otherwise.
int playMatch(const MatchWishes& wishes);
/// Plays so many variants of each situation in a file, five at most, and names those that end otherwise in some: then 1.
int playVariants(const MatchWishes& wishes);
/// Plays so many matches with chances of their own, on all cores or as many as JOBS says, and prints a table of what each
/// side did: the mean of a match, and its error. 1 when one of them does not go on.
int measureMatches(const MatchWishes& wishes);
/// The same teams on the script of "config/coach/CoachTemporaryScript": 1 when an entry does not come true.
int playCoachMatch(const MatchWishes& wishes);
