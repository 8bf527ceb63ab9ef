#pragma once
// A decimal number of seven digits and a power of ten, for products that would overflow XNumber on the way. Whole
// numbers and XNumber turn into it by themselves; the way back is written out: XNumber(a * b / c).

#include "math/int_math.h"

struct XFloat {
    int32_t num = 0;                                     // 1,000,000..9,999,999 or its negative; 0 only for zero
    int8_t exp = 0;                                      // the value is num * 10^exp

    static constexpr int MaxNum = 9999999, MinNum = 1000000;
    static const XFloat Zero;

    constexpr XFloat() = default;
    /// Brought to seven digits; further ones are cut off, never rounded.
    constexpr XFloat(int64_t mantissa, int exponent) {
        if (mantissa == 0) return;
        for (; mantissa > MaxNum || mantissa < -MaxNum; mantissa /= 10) ++exponent;
        for (; mantissa < MinNum && mantissa > -MinNum; mantissa *= 10) --exponent;
        num = static_cast<int32_t>(mantissa);
        exp = static_cast<int8_t>(exponent);
    }
    constexpr XFloat(PlainInteger auto whole) : XFloat(int64_t{whole}, 0) {}
    constexpr XFloat(XNumber x) : XFloat(int64_t{x.raw} * 1000 / 1024, -3) {}     // three decimals, cut off
    explicit constexpr operator XNumber() const { return XNumber::create_row(pow_long(int64_t{num} * 1024, exp)); }
    explicit constexpr operator int() const { return static_cast<int>(pow_long(num, exp)); }

    // Only for what is shown. What is not a finite number gives zero.
    explicit constexpr XFloat(std::same_as<float> auto value) {
        if (value == 0 || !(value - value == 0)) return;
        for (; value > -MinNum && value < MinNum; value *= 10) --exp;
        for (; value > MaxNum || value < -MaxNum; value /= 10) ++exp;
        num = static_cast<int32_t>(value);
    }
    explicit constexpr operator float() const {          // for exponents of -10 to 8
        return static_cast<float>(num) * 1e8f / static_cast<float>(pow_long(1, 8 - exp));
    }

    constexpr XFloat operator-() const { return {-int64_t{num}, exp}; }
    friend constexpr XFloat operator+(XFloat a, XFloat b) {
        if (a.num == 0 || b.num == 0) return a.num == 0 ? b : a;
        if (a.exp < b.exp) return b + a;
        const int steps = a.exp - b.exp;
        return steps > 11 ? a : XFloat(pow_long(a.num, steps) + b.num, b.exp);    // what is so much smaller is lost
    }
    friend constexpr XFloat operator-(XFloat a, XFloat b) { return a + -b; }
    friend constexpr XFloat operator*(XFloat a, XFloat b) { return {int64_t{a.num} * b.num, a.exp + b.exp}; }
    /// Six digits, and one more for each step between the exponents. Dividing by zero is logged and gives zero.
    friend constexpr XFloat operator/(XFloat a, XFloat b) {
        if (a.num == 0) return {};
        if (b.num == 0) {
            logMathError("除0了");
            return {};
        }
        const int digits = 6 + XIntMath::Min(XIntMath::Abs(a.exp - b.exp), 5);
        return {pow_long(a.num, digits) / b.num, a.exp - b.exp - digits};
    }
    /// With the sign of a. What is left after dividing by zero is a.
    friend constexpr XFloat operator%(XFloat a, XFloat b) {
        const int64_t divisor = pow_long(b.num, XIntMath::Min(b.exp - a.exp, 11));
        return divisor == 0 ? a : XFloat(a.num % divisor, a.exp);
    }

    friend constexpr bool operator==(XFloat a, XFloat b) { return a.num == b.num && (a.num == 0 || a.exp == b.exp); }
    friend constexpr bool operator<(XFloat a, XFloat b) {
        const bool sameSign = (a.num > 0 && b.num > 0) || (a.num < 0 && b.num < 0);
        return sameSign && a.exp != b.exp ? (a.exp < b.exp) == (a.num > 0) : a.num < b.num;
    }
    friend constexpr bool operator>(XFloat a, XFloat b) { return b < a; }
    friend constexpr bool operator<=(XFloat a, XFloat b) { return !(b < a); }
    friend constexpr bool operator>=(XFloat a, XFloat b) { return !(a < b); }
    static constexpr XFloat Max(XFloat a, XFloat b) { return a < b ? b : a; }
    static constexpr XFloat Min(XFloat a, XFloat b) { return b < a ? b : a; }

    /// Its first four digits are right.
    static constexpr XFloat Sqrt(XFloat a) {
        return {XIntMath::Sqrt_Int(a.exp % 2 == 0 ? a.num : a.num * 10), a.exp >> 1};
    }
    /// num * 10^exp; a negative exponent cuts off.
    static constexpr int64_t pow(int num, int exp) { return pow_long(num, exp); }
    static constexpr int64_t pow_long(int64_t num, int exp) {
        for (; exp > 0; --exp) num *= 10;
        for (; exp < 0; ++exp) num /= 10;
        return num;
    }

    std::string ToString() const;                        // six decimals
    friend std::ostream& operator<<(std::ostream& out, XFloat number);
};

inline constexpr XFloat XFloat::Zero{};
