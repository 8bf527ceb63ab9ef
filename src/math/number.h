#pragma once
// The number of everything that can change a match: a 32-bit count of 1/1024 steps. Every device computes the same
// bits, because each operation has one fixed rounding and overflow wraps. So formulas are contracts: never regroup,
// fuse or widen one, and never swap two operations that look alike.

#include <concepts>
#include <cstdint>
#include <iosfwd>
#include <string>
#include <string_view>

/// Where the few operations that complain write their line. The program sets it at start; nobody hears it before.
inline void (*logMathError)(std::string_view line) = [](std::string_view) {};

/// What turns into a number by itself. Floats do not, nor do 64-bit integers, which could lose their upper half.
template <class T>
concept PlainInteger = std::integral<T> && !std::same_as<T, bool> && sizeof(T) <= sizeof(int32_t);

/// Towards zero; beyond the range the nearest integer there is; 0 for a NaN.
constexpr int toInt(float value) {
    if (value >= 2147483648.0f) return INT32_MAX;
    if (value < -2147483648.0f) return INT32_MIN;
    return value == value ? static_cast<int>(value) : 0;
}

struct XNumber {
    int32_t raw = 0;                                     // the value times 1024

    static constexpr int FRACTION_BITS = 10, INTEGER_BITS = 22;
    static constexpr int FRACTION_MASK = 1023, INTEGER_MASK = -1024, FRACTION_RANGE = 1024, FRACTION_HALF = 512;

    static const XNumber MaxValue, MinValue;             // about +-2 million
    static const XNumber zero, one, two, three, four, five, six, seven, eight, nine, ten, thirty, hundred, thousand;
    static const XNumber myria;                          // 10,000
    static const XNumber half, minus_one;
    static const XNumber epsilon, deviation;             // one step; what approximate comparisons forgive
    static const XNumber NegativeInfinity;               // is 0! The most negative number is MinValue

    constexpr XNumber() = default;
    constexpr XNumber(PlainInteger auto whole) : raw(static_cast<int32_t>(static_cast<uint32_t>(whole) << 10)) {}
    /// Towards zero, like toInt. Never in what can change a match.
    explicit constexpr XNumber(std::same_as<float> auto value) : raw(toInt(value * FRACTION_RANGE)) {}
    /// A whole part and thousandths: (9, 800) is 9.8 and (1, 5) is 1.005. Negative when one of the two is.
    explicit constexpr XNumber(int whole, int thousandths) : XNumber(create(whole, thousandths)) {}

    static constexpr XNumber create(int whole, int thousandths) {
        const int size = magnitude(whole) * FRACTION_RANGE + magnitude(thousandths) * FRACTION_RANGE / 1000;
        return create_row((whole ^ thousandths) < 0 ? -size : size);
    }
    /// A number from its raw value, of which the low 32 bits count.
    static constexpr XNumber create_row(std::integral auto raw) {
        XNumber number;
        number.raw = static_cast<int32_t>(raw);
        return number;
    }

    explicit constexpr operator int() const { return raw > 0 ? floor() : ceiling(); }        // towards zero
    explicit constexpr operator float() const { return static_cast<float>(raw) / FRACTION_RANGE; }

    constexpr int floor() const { return raw >> 10; }
    constexpr int ceiling() const { return (raw + FRACTION_MASK) >> 10; }
    constexpr int round() const { return (raw + FRACTION_HALF) >> 10; }                       // 2.5 is 3, -2.5 is -2
    /// Itself, or the smallest step when it is 0.
    constexpr XNumber NoZero() const { return raw == 0 ? create_row(1) : *this; }

    constexpr XNumber operator-() const { return create_row(-int64_t{raw}); }
    friend constexpr XNumber operator+(XNumber a, XNumber b) { return create_row(int64_t{a.raw} + b.raw); }
    friend constexpr XNumber operator-(XNumber a, XNumber b) { return create_row(int64_t{a.raw} - b.raw); }
    /// To the nearest step, halves up.
    friend constexpr XNumber operator*(XNumber a, XNumber b) {
        return create_row((int64_t{a.raw} * b.raw + FRACTION_HALF) >> 10);
    }
    friend constexpr XNumber operator*(XNumber a, PlainInteger auto n) { return create_row(int64_t{a.raw} * n); }
    friend constexpr XNumber operator*(PlainInteger auto n, XNumber a) { return a * n; }
    /// To the nearest step, halves away from zero. Dividing by zero gives zero.
    friend constexpr XNumber operator/(XNumber a, XNumber b) { return halved(int64_t{a.raw} * 2048, b.raw); }
    friend constexpr XNumber operator/(XNumber a, PlainInteger auto n) { return halved(int64_t{a.raw} * 2, n); }
    /// With the sign of a. What is left after dividing by zero is a.
    friend constexpr XNumber operator%(XNumber a, XNumber b) {
        return b.raw == 0 ? a : create_row(int64_t{a.raw} % b.raw);
    }
    constexpr XNumber& operator+=(XNumber b) { return *this = *this + b; }
    constexpr XNumber& operator-=(XNumber b) { return *this = *this - b; }
    constexpr XNumber& operator*=(auto b) { return *this = *this * b; }
    constexpr XNumber& operator/=(auto b) { return *this = *this / b; }
    constexpr XNumber& operator%=(XNumber b) { return *this = *this % b; }

    friend constexpr bool operator==(XNumber a, XNumber b) { return a.raw == b.raw; }
    friend constexpr bool operator<(XNumber a, XNumber b) { return a.raw < b.raw; }
    friend constexpr bool operator>(XNumber a, XNumber b) { return a.raw > b.raw; }
    friend constexpr bool operator<=(XNumber a, XNumber b) { return a.raw <= b.raw; }
    friend constexpr bool operator>=(XNumber a, XNumber b) { return a.raw >= b.raw; }
    constexpr bool Equals(XNumber other) const { return raw == other.raw; }
    constexpr int CompareTo(XNumber other) const { return (raw > other.raw) - (raw < other.raw); }
    constexpr int GetHashCode() const { return raw; }

    /// One step towards the target, by delta at most and never past it.
    constexpr XNumber approach(XNumber target, XNumber delta) const {
        if (target > *this) return *this + delta > target ? target : *this + delta;
        if (target < *this) return *this - delta < target ? target : *this - delta;
        return target;
    }
    /// Rounds down; t is not clamped. The product has 32 bits: for distances below 2048.
    static constexpr XNumber xlerp(XNumber from, XNumber to, XNumber t) {
        return from + create_row((t.raw * (to - from).raw) >> 10);
    }

    std::string ToString() const;                        // three decimals: 1.500
    /// Zeros of the format are digits that are always shown, # those that need not be: "0.#" gives 1.3 and 2.
    std::string ToString(std::string_view format) const;
    /// In steps of 1/scale, rounded down: with 10, 1.25 is 1.2 and -1.25 is -1.3.
    std::string ToString(int scale) const;
    /// Decimals after the third are dropped. Throws std::invalid_argument.
    static XNumber Parse(std::string_view text);
    friend std::ostream& operator<<(std::ostream& out, XNumber number);

  private:
    static constexpr int magnitude(int n) { return n < 0 ? -n : n; }
    /// Half the quotient, to the nearest, halves away from zero.
    static constexpr XNumber halved(int64_t twice, int64_t divisor) {
        if (divisor == 0) return {};
        const int64_t quotient = twice / divisor;
        return create_row((quotient + (quotient < 0 ? -1 : 1)) / 2);
    }
};

inline constexpr XNumber XNumber::MaxValue = create_row(INT32_MAX), XNumber::MinValue = create_row(INT32_MIN);
inline constexpr XNumber XNumber::zero = 0, XNumber::one = 1, XNumber::two = 2, XNumber::three = 3, XNumber::four = 4,
                         XNumber::five = 5, XNumber::six = 6, XNumber::seven = 7, XNumber::eight = 8, XNumber::nine = 9,
                         XNumber::ten = 10, XNumber::thirty = 30, XNumber::hundred = 100, XNumber::thousand = 1000,
                         XNumber::myria = 10000, XNumber::minus_one = -1, XNumber::half = create_row(512);
inline constexpr XNumber XNumber::epsilon = create_row(1), XNumber::deviation = create_row(1);
inline constexpr XNumber XNumber::NegativeInfinity = 0;

/// Constants of the game: 0.4_x is 409 steps of 1/1024, cut off like create(0, 400), with three decimals at most.
/// It is worked out by the compiler, without floats.
consteval XNumber operator""_x(const char* text) {
    int whole = 0, thousandths = 0, place = 0;           // place: what the next decimal is worth
    bool isFraction = false;
    for (; *text; ++text) {
        if (*text == '\'') continue;
        if (*text == '.') {
            isFraction = true;
            place = 100;
        } else if (*text < '0' || *text > '9') {
            throw "only digits and a point";
        } else if (!isFraction) {
            whole = whole * 10 + (*text - '0');
            if (whole >= 1 << 21) throw "beyond the range of XNumber";
        } else {
            if (place == 0) throw "XNumber constants have three decimals at most";
            thousandths += place * (*text - '0');
            place /= 10;
        }
    }
    return XNumber::create(whole, thousandths);
}

/// The product in 64 bits, not shifted back: 1.0 is 1048576.
constexpr int64_t exactProduct(XNumber a, XNumber b) { return int64_t{a.raw} * b.raw; }
