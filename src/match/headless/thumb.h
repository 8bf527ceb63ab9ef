#pragma once
// A user's thumbs in situations and lessons.
#include <string>
#include <vector>

#include "football/input_word.h"

struct GameMatch;

/// What they do for some frames.
struct Thumb {
    int frames = 1;
    std::vector<XNumber> stick;                        ///< along the pitch and across it; absent: at rest
    std::string holds;                                 ///< a button, as "Attack_Pass", or "Shield"; empty: none
    std::vector<XNumber> aims;                         ///< at a part of the goal: 0 to 1 across it and up
    FIELDS(Thumb, frames, stick, holds, aims)
};

/// What the device of side A sends in this frame, of which the first is 1. Throws std::runtime_error for a button that
/// does not exist.
InputWord wordOf(const std::vector<Thumb>& thumbs, int frame, const GameMatch& match);
