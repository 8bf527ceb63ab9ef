// The conventions that everything on the screen rests on: which way is right, up and forward, and which way turns go.
#include "math/floats.h"

#include <gtest/gtest.h>

static void expectNear(vec3 a, vec3 b, float tolerance = 1e-4f) {
    EXPECT_LT(distance(a, b), tolerance)
        << a.x << " " << a.y << " " << a.z << " is not " << b.x << " " << b.y << " " << b.z;
}

TEST(Floats, TurnsFollowTheLeftHandedWorld) {
    expectNear(quat::euler(0, 90, 0).forward(), vecRight);
    expectNear(quat::euler(90, 0, 0).forward(), -vecUp);
    expectNear(quat::euler(0, 0, 90).right(), vecUp);
    // z first, then x, then y
    expectNear(quat::euler(90, 90, 90) * vecRight, quat::turn(vecUp, 90) * (quat::turn(vecRight, 90) * vecUp));
}

TEST(Floats, RotationsSurviveTheWayThroughAnglesAxesAndMatrices) {
    for (float x = -170; x <= 170; x += 34)
        for (float y = 0; y < 360; y += 45)
            for (float z = -150; z <= 150; z += 50) {
                // Pitches beyond 90 can come back as other angles for the same turn, so the
                // rotations are compared and not the angles.
                const quat q = quat::euler(x, y, z);
                EXPECT_LT(angle(q, quat::euler(q.euler())), 0.1f) << x << " " << y << " " << z;
                EXPECT_LT(angle(q, quat::axes(q.right(), q.up(), q.forward())), 0.1f) << x << " " << y << " " << z;
                // The uneven scale shows whether the inverse undoes scale, turn and shift in the
                // right order.
                const mat4 place = mat4::place({1, 2, 3}, q, {2, 0.5f, 3});
                expectNear(place.inverse().point(place.point({4, 5, 6})), {4, 5, 6}, 1e-3f);
            }
    // Looking straight down, y and z turn about the same line, so many pairs of angles mean one
    // rotation.
    const quat down = quat::euler(90, 30, 0);
    EXPECT_LT(angle(down, quat::euler(down.euler())), 0.1f);
    const quat nearlyUp = quat{-64, 721, 721, 63} * (1 / 1024.0f);      // from fixed point: not quite of length 1
    EXPECT_LT(angle(nearlyUp, quat::euler(nearlyUp.euler())), 0.3f);
    expectNear(quat::look({0, -1, 0}).forward(), -vecUp);               // no side to look from
    // Between opposite directions each half turn about a perpendicular axis will do, so the test
    // asks just where forward ends up.
    expectNear(quat::between(vecForward, -vecForward) * vecForward, -vecForward);
}

TEST(Floats, InterpolationClampsAndTakesTheShorterWay) {
    const quat a = quat::euler(0, 350, 0), b = quat::euler(0, 10, 0);
    // The negated quaternion is the same turn, but blending its numbers as they stand would go the
    // long way round instead of through 0.
    for (const quat middle : {lerp(a, b, 0.5f), lerp(a, -b, 0.5f), slerp(a, -b, 0.5f)})
        expectNear(middle.forward(), vecForward);
    expectNear(lerp(a, b, 7).forward(), b.forward());
    EXPECT_EQ(mix(2.0f, 4.0f, -1), 2);
    // A factor that is not a number counts as 0.
    EXPECT_EQ(mix(2.0f, 4.0f, std::nanf("")), 2);
    // The result is not wrapped: 350 goes on by half of 20 to 360, not to 0.
    EXPECT_NEAR(lerpAngle(350, 10, 0.5f), 360, 1e-3f);
}

TEST(Floats, IntegersSaturate) {
    EXPECT_EQ(toInt(-1.9f), -1);
    EXPECT_EQ(toInt(3e9f), 2147483647);
    // Written as a difference because 2147483648 does not fit an int.
    EXPECT_EQ(toInt(-3e9f), -2147483647 - 1);
    EXPECT_EQ(toInt(std::nanf("")), 0);
    // 0.5 * 255 is 127.5, which rounds up.
    EXPECT_EQ(toByte(0.5f), 128);
    EXPECT_EQ(toByte(7), 255);
}

TEST(Floats, TurnsAsTheMatchDoes) {
    const XQuaternion fixed = XQuaternion::Euler(20, 70, 40);
    const vec3 seen = toFloat(fixed) * vec3{1, 2, 3};
    expectNear(seen, toFloat(fixed * XVector3(1, 2, 3)), 0.02f);
    expectNear(seen, quat::euler(20, 70, 40) * vec3{1, 2, 3}, 0.02f);
}

TEST(Floats, CamerasSeeForwardWithRightOnTheRight) {
    // With 90 degrees from top to bottom, half the height at depth 10 is 10, and an aspect of 2
    // makes half the width 20: the point below is the upper right corner.
    const mat4 lens = mat4::perspective(90, 2, 1, 100);
    const vec4 corner = lens * vec4{20, 10, 10, 1};
    EXPECT_NEAR(corner.x / corner.w, 1, 1e-4f);
    EXPECT_NEAR(corner.y / corner.w, 1, 1e-4f);
    const vec4 nearest = lens * vec4{0, 0, 1, 1}, farthest = lens * vec4{0, 0, 100, 1};
    EXPECT_NEAR(nearest.z / nearest.w, -1, 1e-4f);
    EXPECT_NEAR(farthest.z / farthest.w, 1, 1e-4f);
}
