#pragma once
// Highlight clips for coach matches: matches are played for them, and the best are taken into the game's data.
#include <string>
#include <vector>

#include "football/match_state.h"

/// Plays a set-up of data/matches/ with these chances to its end, with all its ceremonies, and records clips into the
/// folder. With a `piece`, such as a penalty, side A gets that again and again: most matches have none.
void recordClips(const std::string& setUp, int seed, const std::string& folder, std::optional<MatchStateEnum> piece = {});

/// Takes a recorded clip into data/, where coach matches find it: as it is, and seen in the mirror. `cameras` are kinds
/// of shots of "coach/CoachRecorderCamera". Throws std::runtime_error for what is no clip.
void keepClip(const std::string& folder, const std::string& name, const std::string& keptAs, std::vector<int> cameras);
