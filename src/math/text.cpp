// Numbers, vectors and rotations as text, and back.

#include <charconv>
#include <cmath>
#include <cstdio>
#include <optional>
#include <ostream>
#include <stdexcept>
#include <vector>

#include "math/decimal.h"
#include "math/rotations.h"

namespace {

/// With an optional sign, and white space around it.
std::optional<int> readInteger(std::string_view text) {
    constexpr std::string_view white = " \t\n\v\f\r";
    if (!text.empty() && (text.front() <= ' ' || text.back() <= ' ')) {
        // In nothing but white space both searches fail: min turns the first npos into the whole
        // length, and adding 1 turns the second into 0, so the text ends up empty.
        text.remove_prefix(std::min(text.find_first_not_of(white), text.size()));
        text = text.substr(0, text.find_last_not_of(white) + 1);
    }
    // from_chars takes a minus but no plus. The plus of "+-5" is left in place, so that it fails
    // instead of reading as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Stopping early counts as failure too, so "12a" is no number, and neither is an empty text.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

// Empty parts are kept: "1,,2" gives three, and an empty text gives one. The parts point into the
// text and must not outlive it.
std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
        parts.push_back(text.substr(0, end));
    }
    parts.push_back(text);
    return parts;
}

template <size_t count> std::array<XNumber, count> parseComponents(std::string_view text) {
    if (text.starts_with('(') || text.ends_with(')')) text = text.substr(1, std::max<size_t>(text.size(), 2) - 2);
    std::vector<std::string_view> parts = split(text, ',');
    // Commas are tried first, since splitting "1, 2" at its blank would leave a comma in the first
    // part. "1 2" has no comma and is split here.
    if (parts.size() != count) parts = split(text, ' ');
    if (parts.size() != count) {
        throw std::invalid_argument("The input text must contains " + std::to_string(count) + " elements.");
    }
    std::array<XNumber, count> components;
    for (size_t i = 0; i < count; ++i) components[i] = XNumber::Parse(parts[i]);
    return components;
}

std::string inBrackets(std::initializer_list<XNumber> components, std::string_view format = "0.000") {
    std::string text;
    for (XNumber component : components) text += (text.empty() ? "(" : ", ") + component.ToString(format);
    return text + ")";
}

}

// Three decimals do not tell all values apart: a unit has 1024 raw steps but only 1000
// thousandths.
std::string XNumber::ToString() const { return ToString("0.000"); }

std::string XNumber::ToString(std::string_view format) const {
    const size_t point = std::min(format.find('.'), format.size());
    const std::string_view whole = format.substr(0, point);
    const std::string_view fraction = point < format.size() ? format.substr(point + 1) : "";
    int64_t scale = 1;
    for (size_t i = 0; i < fraction.size(); ++i) scale *= 10;
    // Works on the size without its sign, counted in units of the last decimal. Raw 1536 under
    // "0.000" gives 1500, which is then split into 1 and 500.
    const int64_t value = (std::abs(int64_t{raw}) * scale + FRACTION_HALF) >> 10;

    std::string digits = value < scale ? "" : std::to_string(value / scale);
    digits.insert(0, std::max<size_t>(std::ranges::count(whole, '0'), digits.size()) - digits.size(), '0');
    // Adding scale puts a 1 in front that holds the zeros in place: 50 of 1000 becomes 1050, then
    // 050. Without a fraction nothing is left.
    std::string decimals = std::to_string(scale + value % scale).substr(1);      // with the zeros in front
    while (decimals.size() > fraction.rfind('0') + 1 && decimals.ends_with('0')) decimals.pop_back();
    // What rounds to zero gets no minus: raw -1 under "0.00" reads 0.00.
    return (raw < 0 && value != 0 ? "-" : "") + digits + (decimals.empty() ? "" : "." + decimals);
}

std::string XNumber::ToString(int scale) const {
    if (scale < 1) return ToString();
    char text[64];
    // Cuts to steps of 1/scale: 1.25 with a scale of 10 gives 12, then 1.2. The value stays a
    // float, so that to_chars writes 1.2 without the further digits a double would show.
    const float value = static_cast<float>((*this * scale).floor()) / static_cast<float>(scale);
    return {text, std::to_chars(text, std::end(text), value, std::chars_format::fixed).ptr};
}

XNumber XNumber::Parse(std::string_view source) {
    std::string text(source);
    std::erase(text, ' ');
    const size_t point = std::min(text.find('.'), text.size());
    const std::string_view before = std::string_view(text).substr(0, point);
    const std::optional<int> whole = readInteger(before);
    if (whole && point == text.size()) return *whole;

    // At most three decimals count and the rest is cut, not rounded: "1.2345" reads as 1.234. The
    // min keeps substr from throwing when there is no point.
    std::string_view fraction = std::string_view(text).substr(std::min(point + 1, text.size()), 3);
    fraction = fraction.substr(0, fraction.find('.'));
    const std::optional<int> digits = readInteger(fraction);
    // Both sides of a point need digits, so ".5" and "5." end here.
    if (!whole || !digits) throw std::invalid_argument("Number.Parse: Illegal format:" + text);
    // The length tells the place: "5" and "05" both read as the integer 5, but mean 500 and 50
    // thousandths.
    const int thousandths = *digits * (fraction.size() == 1 ? 100 : fraction.size() == 2 ? 10 : 1);
    const bool isNegative = *whole == 0 && before.find('-') != text.npos;      // "-0.5": 0 has no sign of its own
    return isNegative ? -create(0, thousandths) : create(*whole, thousandths);
}

std::string XVector2::ToString() const { return inBrackets({x, y}); }
std::string XVector3::ToString() const { return inBrackets({x, y, z}); }
std::string XVector4::ToString() const { return inBrackets({x, y, z, w}); }
std::string XQuaternion::ToString() const { return inBrackets({x, y, z, w}); }
std::string XVector2::ToString(std::string_view format) const { return inBrackets({x, y}, format); }
std::string XVector3::ToString(std::string_view format) const { return inBrackets({x, y, z}, format); }
std::string XVector4::ToString(std::string_view format) const { return inBrackets({x, y, z, w}, format); }
std::string XFloat::ToString() const {
    char text[300];
    return {text, static_cast<size_t>(std::snprintf(text, sizeof text, "%.6f", num * std::pow(10.0, exp)))};
}

// These write finished text, so a stream's width applies to the whole of it and its precision to
// nothing.
std::ostream& operator<<(std::ostream& out, XNumber number) { return out << number.ToString(); }
std::ostream& operator<<(std::ostream& out, XVector2 v) { return out << v.ToString(); }
std::ostream& operator<<(std::ostream& out, XVector3 v) { return out << v.ToString(); }
std::ostream& operator<<(std::ostream& out, XVector4 v) { return out << v.ToString(); }
std::ostream& operator<<(std::ostream& out, XQuaternion q) { return out << q.ToString(); }
std::ostream& operator<<(std::ostream& out, XFloat number) { return out << number.ToString(); }

// Brackets and commas may be left out: "(1, 2)", "1,2" and "1 2" give the same vector.
XVector2 XVector2::Parse(std::string_view text) {
    const auto c = parseComponents<2>(text);
    return {c[0], c[1]};
}
XVector3 XVector3::Parse(std::string_view text) {
    const auto c = parseComponents<3>(text);
    return {c[0], c[1], c[2]};
}
XVector4 XVector4::Parse(std::string_view text) {
    const auto c = parseComponents<4>(text);
    return {c[0], c[1], c[2], c[3]};
}

void XIntMath::logNegativeRoot(XNumber x) {
    logMathError(" Argument of Sqrt shouldn't be negative. " + x.ToString());
}
