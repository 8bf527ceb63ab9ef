// Values that every compiler and machine must reach to the last bit: a match depends on them.

#include <gtest/gtest.h>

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
    void add(XVector3 v) { for (XNumber c : {v.x, v.y, v.z}) add(c); }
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

}
