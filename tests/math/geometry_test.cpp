// The geometry as the rules of the game lean on it: which way each turn goes, and the oddities that must stay, because
// every phone and every recorded match has them. The bits are in geometry_golden_test.cpp.

#include <gtest/gtest.h>

#include "math/capsule.h"
#include "math/geometry3d.h"
#include "math/zones.h"

using namespace Math2DStruct;

// Each pair of names looks alike and turns the opposite way.
TEST(Geometry, EachTurnGoesItsOwnWay) {
    const XVector2 up = XVector2::up, right = XVector2::right;
    EXPECT_EQ(Math2D::Angle_Dir2Dir(up, right), 90);
    EXPECT_EQ(XVector2::Angle180(up, right), -90);
    EXPECT_EQ(Math2D::Angle_Dir2Dir360(right, up), 270);
    EXPECT_EQ(Math2D::Angle_Dir2Dir360(up, right, false), -270);
    EXPECT_EQ(Math2D::Angle_Dir2Dir(up, -up), 180);

    EXPECT_GT(Math2D::Rotate_Dir2Dir(90, up).x, 0.99_x);
    EXPECT_EQ(Matrix3x3::BuildR(90).Transform(right), up);

    EXPECT_EQ(Math3D::Angle_Direction2Direction(XVector3::right, XVector3::forward), -90);
    EXPECT_EQ(MathUtil::GetRealAngle(XVector3::right, XVector3::forward), 90);
}

TEST(Geometry, OdditiesStay) {
    // A triangle without area contains every point, or none.
    EXPECT_TRUE(Math2D::IsPointInOrOnTriangle({30, 30}, {0, 0}, {1, 1}, {2, 2}));
    EXPECT_FALSE(Math2D::IsPointInTriangle({1, 1}, {0, 0}, {1, 1}, {2, 2}));

    // The area ahead of the ball grows when somebody is looked for beyond its circles, and stays grown.
    ShapeOo ahead{{0, 0}, 1, {0, 10}, 1, 30};
    ahead.checkIn({5, 5}, {});
    EXPECT_EQ(ahead.r02, 1.1_x);

    // Of two crossings the farther one is told only when its side is visited first.
    const RectangleSimple pitch(-50, 50, -30, 30);
    EXPECT_EQ(pitch.getCrossPoint({0, -40}, {0, 40}).count, 1);
    EXPECT_EQ(pitch.getCrossPoint({0, 40}, {0, -40}).count, 2);

    // A ball that flies square to a post has to pass more than its radius beside it, above the crossbar too.
    const XCapsule3D post{{0, 0, 0}, {0, 2, 0}, 0.1_x};
    XCapsule3D::CrossData hit;
    EXPECT_TRUE(post.cross({-1, 3, 0}, {1, 3, 0}, hit));
    EXPECT_EQ(hit.CrossNormal, XVector3::left);
    EXPECT_FALSE(post.cross({-1, 3, 0}, {1, 3.1_x, 0}, hit));
    EXPECT_EQ(hit.CrossPos, XVector3::zero);
}

// A ball that stops one centimetre short of a post touches it, one that stops three short does not.
TEST(Geometry, PostsReachOut) {
    const XCapsule3D post{{0, 0, 0}, {0, 2, 0}, 0.1_x};
    XCapsule3D::CrossData hit;
    EXPECT_TRUE(post.cross({-1, 1, 0}, {-0.110_x, 1, 0}, hit));
    EXPECT_FALSE(post.cross({-1, 1, 0}, {-0.130_x, 1, 0}, hit));
}
