#include "config/interpolation.h"

#include <gtest/gtest.h>

TEST(Interpolation, ClampsRoundsAndPrefersTheEarlierSegment) {
    const struct { InterpolationConfig segment; XNumber input; int raw; } cases[] = {
        {{0, 10, 0, 100}, 5, 50 * 1024}, {{0, 10, 0, 100}, -3, 0},      {{0, 10, 0, 100}, 12, 100 * 1024},
        {{0, 3, 0, 1}, 1, 341},          {{4, 4, 7, 9}, 100, 7 * 1024}, {{0, 10, 100, 0}, XNumber::create_row(2560), 75 * 1024},
    };
    for (const auto& [segment, input, raw] : cases) EXPECT_EQ(segment.GetInterpolation(input).raw, raw) << segment.max;

    const InterpolationArray function{{{0, 10, 1, 2}, {10, 20, 5, 6}, {30, 40, 7, 8}}};
    EXPECT_EQ(function.GetInterpolation(-1), 1);
    EXPECT_EQ(function.GetInterpolation(10), 2);
    EXPECT_EQ(function.GetInterpolation(25), 0);
    EXPECT_EQ(function.GetInterpolation(50), 8);
}
