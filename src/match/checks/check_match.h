#pragma once
// Does a match still hold together? Debug builds ask after every frame, so that a fault shows in the frame that made it
// and not minutes later, when somebody trips over it.
#include <string>
#include <vector>

struct GameMatch;

/// What is wrong, as "player 1007: stands outside of the stadium, at (95.2, 3.1)". Writes and draws nothing.
std::vector<std::string> findFaults(const GameMatch& match);

/// Throws std::logic_error with all faults, if there are any.
void checkMatch(const GameMatch& match);
