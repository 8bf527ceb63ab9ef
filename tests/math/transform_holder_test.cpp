#include "math/transform_holder.h"

#include <gtest/gtest.h>

TEST(TransformHolder, TurnsAndIsGivenBackAsItWas) {
    TransformHolder held;
    TransformHolder::CopyData before;
    before.copyFrom(held);
    EXPECT_EQ(held.forward(), XVector3::zero);
    held.setForward({0, 7, -2});
    EXPECT_EQ(held.forward2D(), XVector2(0, -1));
    EXPECT_LT(XVector3::Distance(held.right(), XVector3::left), 0.01_x);
    held.Rotate(90);
    held.position() = {1, 2, 3};
    EXPECT_LT(XVector3::Distance(held.local2World({0, 0, 2}), {-1, 2, 3}), 0.02_x);
    before.copyTo(held);
    TransformHolder::CopyData after;
    after.copyFrom(held);
    EXPECT_EQ(after, before);
}
