// Where the numbers differ from what one would expect. Matches and stored data rely on every line.

#include <gtest/gtest.h>

#include "math/decimal.h"
#include "math/matrix.h"
#include "math/random.h"
#include "math/short_forms.h"

namespace {

constexpr XNumber raw(int value) { return XNumber::create_row(value); }
constexpr XVector2 raws(int x, int y) { return {raw(x), raw(y)}; }
constexpr XVector3 raws(int x, int y, int z) { return {raw(x), raw(y), raw(z)}; }

// What must not compile, since it would mean something else than it seems to.
template <class A, class B> concept CanDraw = requires(A a, B b) { XRandom::Range(a, b); };
template <class T> concept CanTakeSine = requires(T t) { XIntMath::Sin(t); };
template <class T> concept CanMultiply = requires(T t) { XNumber::one * t; };
static_assert(std::same_as<decltype(XRandom::Range(0, 100)), int>);
static_assert(!CanDraw<int, XNumber> && !CanDraw<double, double>);
static_assert(CanTakeSine<XNumber> && !CanTakeSine<int>);            // 30 degrees or 30/1024 of one?
static_assert(!std::convertible_to<float, XNumber> && !std::convertible_to<XNumber, float>);
static_assert(CanMultiply<int> && !CanMultiply<double> && !CanMultiply<int64_t>);

TEST(Traps, Numbers) {
    const struct { XNumber result; int expected; } rows[] = {
        {0.4_x, 409}, {0.7_x, 716}, {-9.8_x, -10035}, {1.005_x, 1029}, {3_x, 3072},          // constants are cut off
        {XNumber(-1, 500), -1536}, {XNumber(0, -500), -512}, {XNumber(-1, -500), 1536}, {XNumber(-0.0019f), -1},
        {XNumber(1e10f), INT32_MAX}, {XNumber::NegativeInfinity, 0},
        {raw(-1) * 0.5_x, 0}, {raw(-3) * 0.5_x, -1}, {raw(3) * 0.5_x, 2},                    // halves go up
        {-2_x / 3_x, -683}, {raw(-5) / 2, -3}, {raw(-5) / 2_x, -3}, {1_x / 0, 0},            // halves go away from zero
        {-5.5_x % 2, -1536}, {5_x % 0, 5120}, {raw(7) % raw(-1), 0},
        {XNumber::MaxValue + raw(1), INT32_MIN}, {-XNumber::MinValue, INT32_MIN}, {2000_x * 2000, -198967296},
        {XIntMath::Sin(30_x), 511}, {XIntMath::Tan(90_x), 0}, {XIntMath::Cos(XNumber::MinValue), -904},
        {XIntMath::Atan2(0, raw(-1)), 0}, {XIntMath::Atan2(0, -1), 184320}, {XIntMath::Atan2(-1, -1), -138240},
        {XIntMath::Sqrt(2), 1440}, {XIntMath::Log10(10), 1024}, {XIntMath::Log10(2.5_x), 406},
        {XVector2(1.009_x, 0).magnitude(), 1024}, {XVector3(1.009_x, 0, 0).magnitude(), 1033},
        {XVector2::Distance({1.009_x, 0}, {}), 1033}};
    for (const auto& row : rows) EXPECT_EQ(row.result.raw, row.expected) << "row " << &row - rows;

    EXPECT_EQ(static_cast<int>(-1.9_x), -1);
    EXPECT_EQ((-1.9_x).floor(), -2);
    EXPECT_EQ((-2.5_x).round(), -2);
    EXPECT_EQ(XIntMath::Sqrt_Int(256), 16);
    EXPECT_EQ(XIntMath::Sqrt_Int(INT32_MAX), 46340);
    EXPECT_EQ(XIntMath::Sqrt_Long(256), 17);
    EXPECT_EQ(XIntMath::Sqrt_LongLong(-5), 1);
    EXPECT_TRUE(XIntMath::inAngleRange(-170, 150, -160) && !XIntMath::inAngleRange(0, 150, -160));
}

TEST(Traps, AlikeVectorOperationsRoundDifferently) {
    EXPECT_EQ(raws(1, -1) * XNumber::half, raws(0, -1));
    EXPECT_EQ(raws(1, -1, 0) * XNumber::half, raws(1, 0, 0));
    EXPECT_EQ(raws(5, 2) / -2, raws(-3, -2));                                    // 2 / -2 is not -1
    EXPECT_EQ(XVector3::Lerp({}, raws(3, 3, 3), XNumber::half), raws(1, 1, 1));
    EXPECT_EQ(XIntMath::Lerp({}, raws(3, 3, 3), XNumber::half), raws(2, 2, 2));
    EXPECT_EQ(raws(1015, 0).normalized(), raws(1015, 0));
    EXPECT_EQ(raws(1014, 0).normalized(), raws(1024, 0));
    const XVector4 four(1, 2, 3, 4), near = four + XVector4(0, 0, 0, raw(22));
    EXPECT_TRUE(four == near && !four.Equals(near));
}

TEST(Traps, WhichWayTurnsGo) {
    const XVector2 ahead = XVector2::up, right = XVector2::right;                // right is clockwise of ahead
    EXPECT_EQ(XVector2::Angle180(ahead, right), -90);
    EXPECT_EQ(XVector2::Angle360(ahead, right), 270);
    EXPECT_EQ(right.getYaw(), 90);
    EXPECT_EQ(XVector2::createForwardByYaw(90), right);
    EXPECT_EQ(ahead.rotate(90), right);
    EXPECT_EQ(ahead.Rotate(90), -right);
    EXPECT_EQ(XVector3::forward.rotate(90), XVector3::right);
    EXPECT_TRUE(XVector3::Approximately(XQuaternion::AngleAxisY(90) * XVector3::forward, XVector3::right));
    EXPECT_GT(XVector3::Cross(XVector3::forward, XVector3::right).y, 0);
    EXPECT_LT(XVector2::Cross(ahead, right), 0);
}

TEST(Traps, Rotations) {
    const XQuaternion identity = XQuaternion::identity, opposite(0, 0, 0, -1);
    EXPECT_EQ(XQuaternion::zero.normalized(), identity);
    EXPECT_EQ(XQuaternion::AngleAxis(90, {}), identity);
    EXPECT_EQ(identity + opposite, XQuaternion(0, 0, 0, 2));
    EXPECT_EQ(XQuaternion::Lerp(identity, opposite, XNumber::half), identity);
    EXPECT_EQ(XQuaternion(0, 0, 0, 2) * identity, identity);
    EXPECT_EQ(XQuaternion::zero * identity, XQuaternion::zero);
}

TEST(Traps, Chance) {
    RandomSequence all;
    XRandom::running = &all;
    int failures = 0;
    for (int i = 0; i < 100'100; ++i) failures += !XRandom::Success(100);
    EXPECT_NEAR(failures, 100, 40);                                              // once in 1001
    const uint64_t before = all.seed;
    XRandom::RangePointInCircle({}, raw(1));
    EXPECT_EQ(all.seed, before);
    UIRandom::Range(0, 10);
    EXPECT_EQ(all.seed, before);
    EXPECT_THROW(XRandom::Range(5, 5), std::invalid_argument);
    XRandom::running = &XRandom::program;
}

TEST(Traps, ExtendedRange) {
    const auto expect = [](XFloat number, int num, int exp) {
        EXPECT_EQ(number.num, num);
        EXPECT_EQ(number.exp, exp);
    };
    expect(-2.25_x, -2250000, -6);
    expect(XFloat(1) / 3, 3333330, -7);                                          // six digits
    expect(XFloat(10) / 3, 3333333, -6);                                         // seven
    expect(XFloat(3000000, -6) * XFloat(3333333, -7), 9999999, -7);
    expect(XFloat::Sqrt(2), 1414000, -6);
    EXPECT_EQ(XNumber(XFloat(1234567, -3)).raw, 1264196);
    EXPECT_TRUE(XFloat(-50) < -5 && XFloat(-5) < 3 && XFloat(0) < 5 && !(XFloat(5) < 0));
    EXPECT_EQ(XNumber(XFloat(2000) * 2000 / 4000), 1000);
}

TEST(Traps, ShortForms) {
    EXPECT_EQ(XNumber(XNumShort(40)), -24);
    for (int w : {1024, -1, -2048, 2047}) {
        const XQuaternion q(raw(-w), raw(w / 2), raw(1), raw(w));
        const XQuaternion wrapped(raw(w == -2048 ? -2048 : -w), q.y, q.z, q.w);
        EXPECT_EQ(XQuaternion(XQuat48(q)), wrapped);
        EXPECT_EQ(XQuaternion(XQuat48U(q)), wrapped);
    }
    const XQuat48 signedForm = XQuaternion(raw(-1), 0, 0, 1);
    EXPECT_TRUE(signedForm.b0 == 0xFF && signedForm.b1 == 0x0F && signedForm.b4 == 0x40 && signedForm.b5 == 0);
    const XQuat48U offsetForm = XQuaternion::identity;
    EXPECT_TRUE(offsetForm.b1 == 0x88 && offsetForm.b4 == 0xC8 && offsetForm.b0 + offsetForm.b2 + offsetForm.b5 == 0);
}

TEST(Traps, Text) {
    const struct { const char* text; int expected; } rows[] = {
        {"3", 3072}, {"+2", 2048}, {"1.05", 1075}, {"0.123456", 125}, {"-0.25", -256}, {"1 . 5", 1536}};
    for (const auto& row : rows) EXPECT_EQ(XNumber::Parse(row.text).raw, row.expected) << row.text;
    for (const char* text : {"", "1.", ".5", "abc", "1.5x", "99999999999"}) {
        EXPECT_THROW(XNumber::Parse(text), std::invalid_argument) << text;
    }
    EXPECT_EQ(XVector2::Parse("(1.5, -2)"), XVector2(1.5_x, -2));
    EXPECT_EQ(XVector3::Parse("1 2 3"), XVector3(1, 2, 3));
    for (const char* text : {"", "(", "(1, 2)"}) EXPECT_THROW(XVector3::Parse(text), std::invalid_argument) << text;

    EXPECT_EQ(XVector2(1, -0.5_x).ToString(), "(1.000, -0.500)");
    EXPECT_EQ(XVector2(1.25_x, raw(-1)).ToString("0.#"), "(1.3, 0)");
    EXPECT_EQ((-1.25_x).ToString(10), "-1.3");
    EXPECT_EQ((1.25_x).ToString(10), "1.2");
    EXPECT_EQ(XNumber(-1234567).ToString(), "-1234567.000");
    EXPECT_EQ(XFloat(-2.25_x).ToString(), "-2.250000");
}

TEST(Traps, ComplaintsReachTheLog) {
    static std::vector<std::string> lines;
    const auto former = std::exchange(logMathError, [](std::string_view line) { lines.emplace_back(line); });
    EXPECT_EQ(XIntMath::Sqrt(-1), 0);
    EXPECT_EQ(XVector2::one / 0, XVector2::zero);
    EXPECT_EQ(XFloat(1) / 0, 0);
    EXPECT_EQ(XVector3::one / 0, XVector3::zero);                                // in silence
    logMathError = former;
    EXPECT_EQ(lines, (std::vector<std::string>{" Argument of Sqrt shouldn't be negative. -1.000", "除0了", "除0了"}));
}

TEST(Matrix, LiesColumnAfterColumnAndInverts) {
    XMatrix4x4 matrix = XMatrix4x4::transform({1, 2, 3});
    EXPECT_EQ(matrix(3, 1), 2);
    EXPECT_EQ(&matrix(3, 1), &matrix[7]);
    EXPECT_THROW(matrix(0, 4), std::out_of_range);
    EXPECT_EQ(XMatrix4x4::scale({2, 2, 2}).getInverse(), XMatrix4x4::scale(XVector3::one * XNumber::half));
    EXPECT_EQ(matrix.getInverse(), XMatrix4x4::transform({-1, -2, -3}));
    EXPECT_EQ(matrix.inverse(), XMatrix4x4::transform({-1, -2, -3}));
    EXPECT_EQ(XMatrix4x4::zero().inverse(), XMatrix4x4::zero());
    const XQuaternion quarter = XQuaternion::AngleAxisY(90);
    EXPECT_EQ(XMatrix4x4::rotate(quarter).MultiplyPoint({0, 5, 1}).y, 5);
    const XVector3 placed = XMatrix4x4::TRS({1, 2, 3}, toFloat(quarter), {2, 2, 2}).MultiplyPoint3x4({0, 0, 1});
    EXPECT_LT(XVector3::Distance(placed, {3, 2, 3}), 0.02_x);
}

}
