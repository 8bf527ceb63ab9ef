#pragma once
// What a match cannot do without. It is asked in one place, when a match is made, so that rules can rely on their data: a
// damaged phone refuses the match and says why, where it would crash, stand still, or play another one than its opponent.
#include <string>
#include <vector>

struct CMatchInfo;
struct MatchInfo;

/// What is missing or damaged of the data that all matches share, a line each, which names the file. The packer asks, too.
std::vector<std::string> damagedMatchData();

/// Throws std::runtime_error with it. Whoever judges matches asks at his start, or each would seem to be damaged.
void requireMatchData();

/// Throws std::runtime_error with all that makes this match impossible: its data, its formations, its footballers.
void requireAll(const MatchInfo& setUp);
/// The same of the sides of a coach match. Each needs a goalkeeper and somebody else.
void requireSides(const CMatchInfo& setUp);
