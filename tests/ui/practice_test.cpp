#include "ui/windows/practice.h"

#include <gtest/gtest.h>

/// Drawn 980 x 500 around the middle, penalty areas 190 wide; in truth 94 x 52 metres, and 15 of them.
static SpotDrawing pitch() {
    return {{{-490, -300}, {-300, 300}, {300, 490}}, {{-47, -32}, {-32, 32}, {32, 47}}, -250, 250, -140, 140, 52};
}

TEST(PracticeSpot, EveryPlaceOfTheDrawingIsOneOfThePitch) {
    const struct { XVector2 drawn, real; } places[] = {
        {{0, 0}, {0, 0}}, {{300, 250}, {32, 26}}, {{395, 0}, {39.5_x, 0}}, {{-490, -250}, {-47, -26}}, {{-150, 125}, {-16, 13}}};
    for (const auto& place : places) {
        EXPECT_NEAR(float(XVector2::Distance(pitch().toPitch(place.drawn), place.real)), 0, 0.1) << place.drawn.ToString();
        EXPECT_NEAR(float(XVector2::Distance(pitch().toDrawing(place.real), place.drawn)), 0, 1) << place.real.ToString();
    }
}

TEST(PracticeSpot, TheBallStaysOnThePitchAndOutOfBothPenaltyAreas) {
    const struct { XVector2 last, wanted, allowed; } moves[] = {
        {{0, 0}, {100, 50}, {100, 50}},
        {{280, 0}, {400, 10}, {300, 10}},              // from the middle: it stops at their edge
        {{400, 200}, {400, 60}, {400, 140}},           // from the touch line, too
        {{-400, -200}, {-400, -20}, {-400, -140}},
        {{0, 0}, {0, 900}, {0, 250}},
        {{400, 200}, {900, 200}, {490, 200}}};
    for (const auto& move : moves) EXPECT_EQ(pitch().allowed(move.wanted, move.last), move.allowed) << move.wanted.ToString();
}
