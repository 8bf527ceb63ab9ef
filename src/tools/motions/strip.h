#pragma once
// Pictures of movements, for whoever makes them: moment after moment, from left to right.
#include <span>
#include <string>

#include "animation/blend_tree.h"
#include "engine/backend.h"

struct StripWish {
    std::string state;                                 ///< "Base.RunWithoutBall"
    std::vector<std::pair<QAVParameter, XNumber>> parameters;
    float from = 0, to = 1;                            ///< the part of it that is shown
    float view = 0;                                    ///< degrees: 0 from his right, 90 from behind
};
/// "Base.RunWithoutBall:MoveSpeed=5:from=0.5". Throws std::runtime_error for a word that means nothing.
StripWish parseWish(const std::string& text);

/// A row for each, seen from his right side, over a line for the ground. `backends` are those of an engine without a
/// window.
engine::Picture drawStrips(const QAVAnimator& set, std::span<const StripWish> wishes, engine::Backends backends);
