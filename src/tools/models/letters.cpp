/*
 * Decides whether a point lies in the ink of a letter or a line of text, with no font or bitmap.
 * Each character is a set of strokes, and a point is inked when it is near enough to one of their
 * segments. For a text, the point is scaled to letter units and moved left past one letter after
 * another until it falls within one, which alone is then tested. Measuring and testing use the
 * same letter widths, so a measured text fits its ink.
 */
#include "tools/models/letters.h"

#include <vector>

#include "tools/models/canvas.h"

namespace {

using Stroke = std::vector<vec2>;

/// Part of an ellipse, in degrees against the clock from the right.
Stroke arc(vec2 centre, vec2 radius, float from, float to) {
    // 24 chords stand for the curve, 15 degrees each in a full circle. With to below from it runs
    // clockwise: 90 to -90 passes through 0 and gives a bowl open to the left.
    Stroke points;
    for (int i = 0; i <= 24; ++i) {
        const float angle = (from + (to - from) * i / 24) * radians;
        points.push_back(centre + radius * vec2{std::cos(angle), std::sin(angle)});
    }
    return points;
}

// Heights of the strokes' middle lines, not of the ink, which reaches further by the thickness: at
// 0.13 it spans 0.04 to 1.55.
constexpr float low = 0.17f, high = 1.42f, middle = 0.8f;

/// In a box 1 wide and 1.6 high.
const std::vector<Stroke>& strokesOf(char letter) {
    // Indexed by digit, so the order matters. Separate strokes join only where their ends meet:
    // the arc of 2 stops at -38 degrees, near (0.76, 0.85), where its straight stroke starts.
    static const std::vector<Stroke> digits[10] = {
        {arc({0.5f, 0.8f}, {0.33f, 0.63f}, 0, 360)},
        {{{0.25f, 1.14f}, {0.56f, high}, {0.56f, low}}},
        {arc({0.5f, 1.07f}, {0.33f, 0.36f}, 170, -38), {{0.76f, 0.85f}, {0.17f, low}, {0.85f, low}}},
        {arc({0.47f, 1.12f}, {0.31f, 0.31f}, 150, -90), arc({0.47f, 0.49f}, {0.36f, 0.32f}, 90, -150)},
        {{{0.68f, low}, {0.68f, high}, {0.13f, 0.5f}, {0.88f, 0.5f}}},
        {{{0.79f, high}, {0.27f, high}, {0.22f, 0.84f}}, arc({0.47f, 0.56f}, {0.36f, 0.39f}, 132, -150)},
        {arc({0.5f, 0.54f}, {0.33f, 0.37f}, 0, 360), arc({0.87f, 0.54f}, {0.70f, 0.90f}, 180, 102)},
        {{{0.15f, high}, {0.85f, high}, {0.4f, low}}},
        {arc({0.5f, 1.11f}, {0.28f, 0.32f}, 0, 360), arc({0.5f, 0.49f}, {0.35f, 0.33f}, 0, 360)},
        {arc({0.5f, 1.06f}, {0.33f, 0.37f}, 0, 360), arc({0.13f, 1.06f}, {0.70f, 0.90f}, 0, -78)},
    };
    static const std::vector<Stroke> letters[26] = {
        {{{0.12f, low}, {0.5f, high}, {0.88f, low}}, {{0.26f, 0.55f}, {0.74f, 0.55f}}},
        {{{0.5f, high}, {0.2f, high}, {0.2f, low}, {0.5f, low}}, arc({0.5f, 1.12f}, {0.28f, 0.3f}, 90, -90), {{0.2f, 0.82f}, {0.5f, 0.82f}}, arc({0.5f, 0.495f}, {0.33f, 0.325f}, 90, -90)},
        {arc({0.52f, middle}, {0.35f, 0.625f}, 50, 310)},
        {{{0.42f, high}, {0.2f, high}, {0.2f, low}, {0.42f, low}}, arc({0.42f, 0.795f}, {0.42f, 0.625f}, 90, -90)},
        {{{0.82f, high}, {0.2f, high}, {0.2f, low}, {0.82f, low}}, {{0.2f, 0.82f}, {0.7f, 0.82f}}},
        {{{0.82f, high}, {0.2f, high}, {0.2f, low}}, {{0.2f, 0.82f}, {0.7f, 0.82f}}},
        {arc({0.52f, middle}, {0.35f, 0.625f}, 50, 330), {{0.83f, 0.48f}, {0.83f, 0.75f}, {0.55f, 0.75f}}},
        {{{0.18f, low}, {0.18f, high}}, {{0.82f, low}, {0.82f, high}}, {{0.18f, middle}, {0.82f, middle}}},
        {{{0.5f, low}, {0.5f, high}}},
        {{{0.72f, high}, {0.72f, 0.5f}}, arc({0.45f, 0.5f}, {0.27f, 0.33f}, 0, -170)},
        {{{0.2f, low}, {0.2f, high}}, {{0.82f, high}, {0.22f, 0.72f}}, {{0.42f, 0.95f}, {0.85f, low}}},
        {{{0.22f, high}, {0.22f, low}, {0.82f, low}}},
        {{{0.13f, low}, {0.13f, high}, {0.5f, 0.65f}, {0.87f, high}, {0.87f, low}}},
        {{{0.18f, low}, {0.18f, high}, {0.82f, low}, {0.82f, high}}},
        {arc({0.5f, middle}, {0.36f, 0.625f}, 0, 360)},
        {{{0.2f, low}, {0.2f, high}, {0.5f, high}}, arc({0.5f, 1.08f}, {0.32f, 0.34f}, 90, -90), {{0.5f, 0.74f}, {0.2f, 0.74f}}},
        {arc({0.5f, middle}, {0.36f, 0.625f}, 0, 360), {{0.58f, 0.45f}, {0.88f, 0.12f}}},
        {{{0.2f, low}, {0.2f, high}, {0.5f, high}}, arc({0.5f, 1.08f}, {0.32f, 0.34f}, 90, -90), {{0.2f, 0.74f}, {0.5f, 0.74f}, {0.85f, low}}},
        {arc({0.5f, 1.11f}, {0.31f, 0.31f}, 30, 270), arc({0.5f, 0.485f}, {0.33f, 0.315f}, 90, -150)},
        {{{0.12f, high}, {0.88f, high}}, {{0.5f, high}, {0.5f, low}}},
        {{{0.18f, high}, {0.18f, 0.5f}}, arc({0.5f, 0.5f}, {0.32f, 0.33f}, 180, 360), {{0.82f, 0.5f}, {0.82f, high}}},
        {{{0.12f, high}, {0.5f, low}, {0.88f, high}}},
        {{{0.08f, high}, {0.28f, low}, {0.5f, 1.1f}, {0.72f, low}, {0.92f, high}}},
        {{{0.15f, low}, {0.85f, high}}, {{0.15f, high}, {0.85f, low}}},
        {{{0.12f, high}, {0.5f, middle}, {0.88f, high}}, {{0.5f, middle}, {0.5f, low}}},
        {{{0.15f, high}, {0.85f, high}, {0.15f, low}, {0.85f, low}}},
    };
    // Static because a reference to it is returned. Spaces, lower case and signs end here: they
    // take up width but get no ink.
    static const std::vector<Stroke> none;
    if (letter >= '0' && letter <= '9') return digits[letter - '0'];
    return letter >= 'A' && letter <= 'Z' ? letters[letter - 'A'] : none;
}

}  // namespace

float letterWidth(char letter) { return letter == 'I' ? 0.45f : letter == ' ' ? 0.5f : 1; }

bool isInLetter(char letter, vec2 at, float thickness) {
    at.x += (1 - letterWidth(letter)) / 2;               // narrow ones are drawn in the middle
    for (const Stroke& stroke : strokesOf(letter))
        for (size_t i = 0; i + 1 < stroke.size(); ++i)
            if (distanceToLine(at, stroke[i], stroke[i + 1]) < thickness) return true;
    return false;
}

float textWidth(std::string_view text) {
    float width = 0;
    for (const char letter : text) width += letterWidth(letter);
    return width / letterHeight;
}

bool isInText(std::string_view text, vec2 at, float thickness) {
    // From here on x and y are in letter units, the inverse of the division in textWidth.
    at = at * letterHeight;
    for (const char letter : text) {
        // Only the first letter can see a negative x, left of the text. In HI, x = 1.2 is past H
        // and becomes 0.2 in I.
        if (at.x < letterWidth(letter)) return at.x >= 0 && isInLetter(letter, at, thickness);
        at.x -= letterWidth(letter);
    }
    return false;
}
