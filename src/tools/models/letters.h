#pragma once
// Digits and capital letters made of strokes, for shirts and boards.
#include <string_view>

#include "math/floats.h"

constexpr float letterHeight = 1.6f;                     // of the box in which a letter stands
float letterWidth(char letter);                          ///< at most 1; 0.5 for a blank
/// Whether a place in the letter's box lies in its strokes.
bool isInLetter(char letter, vec2 at, float thickness);
/// The same for a text that fills a box of the height 1, its letters standing side by side.
bool isInText(std::string_view text, vec2 at, float thickness);
float textWidth(std::string_view text);                  ///< where the height is 1
