// Values that every compiler and machine must reach to the last bit: a match depends on them.

#include <gtest/gtest.h>

#include "math/bone_turn.h"
#include "math/decimal.h"
#include "math/near.h"
#include "math/random.h"
#include "math/rotations.h"

namespace {

class Checksum {                                         // CRC-32 over little-endian 32-bit integers
  public:
    void add(int32_t value) {
        for (int shift = 0; shift < 32; shift += 8) {
            state ^= static_cast<uint32_t>(value) >> shift & 255;
            for (int bit = 0; bit < 8; ++bit) state = state >> 1 ^ (state & 1 ? 0xEDB88320 : 0);
        }
    }
    void add(XNumber n) { add(n.raw); }
    void add(XVector2 v) { for (XNumber c : {v.x, v.y}) add(c); }
    void add(XVector3 v) { for (XNumber c : {v.x, v.y, v.z}) add(c); }
    void add(XVector4 v) { for (XNumber c : {v.x, v.y, v.z, v.w}) add(c); }
    void add(XQuaternion q) { for (XNumber c : {q.x, q.y, q.z, q.w}) add(c); }
    uint32_t value() const { return ~state; }

  private:
    uint32_t state = ~0u;
};

uint32_t checksumOf(const auto& table) {
    Checksum sum;
    for (int entry : table) sum.add(entry);
    return sum.value();
}

TEST(Golden, Tables) {
    EXPECT_EQ(checksumOf(XTriangleTable::cosTable), 0x76783bfbu);
    EXPECT_EQ(checksumOf(XTriangleTable::asinTable), 0x7ca45f1fu);
    EXPECT_EQ(checksumOf(XTriangleTable::atanTable), 0x531ae2a1u);
}

TEST(Golden, Draws) {
    XRandom::setSeed(12345);
    for (int draw : {80, 41, 28, 55, 84, 75, 2, 1}) EXPECT_EQ(XRandom::Range(0, 100), draw);
}

TEST(Golden, TenThousandStepsThroughTheOperations) {
    XRandom::setSeed(1);
    Checksum sum;
    for (int i = 0; i < 10000; ++i) {
        const XNumber x = XRandom::Range(-60_x, 60_x);
        const XNumber y = XRandom::Range(0_x, 10_x);
        const XNumber z = XRandom::Range(-40_x, 40_x);
        const XNumber a = XRandom::Range(-180_x, 180_x);
        const XVector3 v(x, y, z);
        const XQuaternion q = XQuaternion::AngleAxis(a, v);
        sum.add(x * z);
        sum.add(x / z);
        sum.add(v.normalized());
        sum.add(v.magnitude());
        sum.add(XVector2::Angle180({x, z}, {y, a}));
        sum.add(XIntMath::Atan2(x, z));
        sum.add(XIntMath::Sin(a));
        sum.add(q);
        sum.add(q * XVector3(z, y, x));
        sum.add(q * XQuaternion::AngleAxis(x, XVector3::up));
    }
    EXPECT_EQ(sum.value(), 0xc401106bu);
}

// What the chain above leaves out. A second model in another language reached the same value.
TEST(Golden, TheOtherOperations) {
    XRandom::setSeed(2);
    Checksum sum;
    for (int i = 0; i < 5000; ++i) {
        const XNumber x = XRandom::Range(-60_x, 60_x);
        const XNumber y = XRandom::Range(-2_x, 10_x);
        const XNumber z = XRandom::Range(-40_x, 40_x);
        const XNumber a = XRandom::Range(-180_x, 180_x);
        const XNumber t = XRandom::Range(-1_x, 2_x);
        const int64_t n = (int64_t{XRandom::Next(31)} << 31 | 12345) >> i % 62;
        const XVector2 p(x, z), r(y, a);
        const XVector3 v(x, y, z), u(t, a, y);
        const auto addAll = [&sum](auto... results) { (sum.add(results), ...); };

        addAll(XIntMath::Sqrt_Int(static_cast<int>(n & 0x7fffffff)), XIntMath::Sqrt_Long(n),
               static_cast<int>(XIntMath::Sqrt_LongLong(n)), XIntMath::Sqrt(XIntMath::Abs(y)));
        addAll(x / 7, a % y, a.approach(x, 5), XNumber::xlerp(x, z, t), XIntMath::Lerp(x, z, t),
               XIntMath::Interpolation(x, -30, 20, y, a), XIntMath::InverseLerp(x, z, a), XIntMath::Power(t, -3),
               XIntMath::Tan(a), XIntMath::Asin(t), XIntMath::Acos(t), XIntMath::Atan(y));
        addAll(p * t, p / y, p * r, p.magnitude(), p.normalized(), (p * 0.02_x).normalized(), p.sqrMagnitude(),
               XVector2::Distance(p, r), XVector2::Dot(p, r), XVector2::Cross(p, r), XVector2::Project(p, r),
               XVector2::Angle360(p, r), p.getYaw(), p.Rotate(a), p.rotate(a), XVector2::Lerp(p, r, t),
               XIntMath::Lerp(p, r, t));
        addAll(v * t, v / a, XVector3::DotUnit(v, u), XVector3::Cross(v, u), XVector3::ProjectOnPlane(v, u),
               XVector3::Angle(v, u), XVector3::Angle(v * 50, u * 0.01_x), v.rotate(a), XVector3::Lerp(v, u, t),
               XIntMath::Lerp(v, u, t), XVector3::DistanceXZ(v, u));
        const XVector4 d(x, y, z, t), e(a, z, t, y);
        addAll(d.normalized(), XVector4::Project(d, e), XVector4::MoveTowards(d, e, 3), XVector4::Lerp(d, e, t));
        const XQuaternion f = XQuaternion::Euler(x, a, z), g = XQuaternion::AngleAxisY(a);
        addAll(f, f.ToEuler(), XQuaternion::FromToRotation(v, u), (f + g).normalized(), XQuaternion::Lerp(f, g, t),
               XQuaternion::Angle(f, g), f * t, f.magnitude());
        const XFloat big = XFloat(x) * a * z - XFloat(y) * t;
        addAll(XNumber(big / a), XNumber(XFloat::Sqrt(XFloat::Max(big, t))), XNumber(big % y), big < x ? 1 : 0);
    }
    EXPECT_EQ(sum.value(), 0x1a96427bu);
}

// Angles and comparisons of lengths mostly do without divisions and roots. That must not show.
TEST(Golden, ShortWaysEndWhereTheLongOnesDo) {
    XRandom::setSeed(3);
    const auto place = [] { return XVector2(XRandom::Range(-20_x, 20_x), XRandom::Range(-20_x, 20_x)); };
    for (int i = 0; i < 100000; ++i) {
        const XVector2 a = place(), b = i % 4 ? place() : a * XRandom::Range(-2_x, 2_x);
        const int64_t squareA = XVector2::exactDot(a, a), squareB = XVector2::exactDot(b, b);
        const auto isPlain = [](int64_t square) { return square >= 1 << 20 && square < 1 << 30; };
        if (isPlain(squareA) && isPlain(squareB)) {
            const int64_t lengths = XIntMath::Sqrt_LongLong(squareA * squareB);
            const auto cosine10 = XNumber::create_row(XVector2::exactDot(a, b) * 10240 / lengths);
            ASSERT_EQ(XVector2::Angle(a, b), XIntMath::Acos10(cosine10)) << a << b;
        }
        const int root = XIntMath::Sqrt_Long(squareA);
        for (int more = -4; more <= 4; ++more)
            ASSERT_EQ(compareRoot(squareA, XNumber::create_row(root + more)), (more < 0) - (more > 0)) << a << more;
    }
}

// Bones turn by instructions of their own, and no bit may show it. Small turns come near the edges between two results.
TEST(Golden, BonesTurnAsRotationsDo) {
    const auto check = [](XQuaternion a, XQuaternion b, XNumber t) {
        ASSERT_EQ(BoneTurn(a) * BoneTurn(b), a * b) << a << b;
        ASSERT_EQ(BoneTurn(a) * BoneTurn(b).inverse(), a * XQuaternion::Inverse(b)) << a << b;
        ASSERT_EQ(BoneTurn::lerp(a, b, t), XQuaternion::Lerp(a, b, t)) << a << b << t;
    };
    const auto row = [](auto... parts) { return XQuaternion{XNumber::create_row(parts)...}; };
    check(row(-3, -1, 22, 1024), row(34, 0, -13, 1022), 0);             // a part of 8.9999999 steps
    check(XQuaternion::zero, XQuaternion::identity, 1);
    XRandom::setSeed(4);
    const auto turn = [&row](int most) {
        const auto part = [](int size) { return XRandom::Range(-size, size + 1); };
        const int x = part(most), y = part(most), z = part(most);
        return most < 1000 ? row(x, y, z, 1018 + part(12)) : row(x, y, z, part(most)).normalized();
    };
    for (int i = 0; i < 100000 && !HasFatalFailure(); ++i) {
        constexpr int most[] = {4, 20, 100, 1000};
        const XQuaternion a = turn(most[i % 4]), b = turn(most[i / 4 % 4]);
        check(a, b, XNumber::create_row(XRandom::Range(0, 1025)));
        check(a * XNumber::create_row(XRandom::Range(300, 2000)), b, XNumber::half);         // blends are shorter than 1
    }
}

}
