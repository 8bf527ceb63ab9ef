#include "match/rules/directions.h"

#include <gtest/gtest.h>

TEST(Directions, MeetTurnAndRunBesideEachOther) {
    const XVector3 ahead(1, 0, 0), aside(0, 0, 1);
    EXPECT_EQ(Geometry2D::Angle(ahead, aside) + Geometry2D::Angle(aside, ahead), 360);
    EXPECT_TRUE(Geometry2D::CheckParallelLine({}, {1, 0}, {}, {-1, 0}));
    EXPECT_FALSE(Geometry2D::CheckParallelLine({}, {1, 0}, {}, {1, 1}));

    const struct { XVector2 point1, dir1, point2, dir2, meeting; } lines[] = {
        {{2, 0}, {0, 1}, {0, 0}, {1, 1}, {2, 2}}, {{0, 3}, {1, 0}, {0, 0}, {1, 1}, {3, 3}},
        {{0, 0}, {1, 1}, {2, 0}, {0, 1}, {2, 2}}, {{0, 0}, {1, 1}, {0, 3}, {1, 0}, {3, 3}},
        {{0, 0}, {1, 1}, {0, 4}, {1, -1}, {2, 2}}};
    for (const auto& [point1, dir1, point2, dir2, meeting] : lines)
        EXPECT_EQ(Geometry2D::PointBetweenTwoLine(point1, dir1, point2, dir2), meeting);
    EXPECT_LT(XVector2::Distance(Geometry2D::Rotation({3, 4}, 90), {0, 5}), 0.05_x);
    EXPECT_EQ(Geometry2D::V3ProjectToDir(ahead, ahead), XVector3());
}
