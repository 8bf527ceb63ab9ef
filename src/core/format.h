#pragma once
// Fills the placeholders of the game's texts: formatText("{0} scores in minute {1:D2}", name, 7).
//
// An inserted text is never read as a format, so names and messages from outside may hold braces. A doubled brace
// stands for one. A placeholder without a value, or one that is not understood, is written as it stands.
//
//     {0:D2}   whole number, at least two digits         {0:X}, {0:X8}   hexadecimal, upper case
//     {0:F3}   three decimals                            {0:0.#}         at most one decimal; {0:0.00} always two
#include <charconv>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

/// One value on its way into a text. It lives no longer than the call that it was made for: texts are only viewed.
class FormatValue {
  public:
    template <class T> FormatValue(const T& value);
    FormatValue(const FormatValue&) = delete;

    /// Appends the value in the given form; false when the form is unknown or does not suit it.
    bool append(std::string& out, std::string_view form) const;

  private:
    enum class Kind : uint8_t { text, integer, natural, real32, real64 };
    template <class T> void showText(T&& made) { owned = std::forward<T>(made); text = owned; }
    void appendPlain(std::string& out) const;
    void appendDecimals(std::string& out, int least, int most) const;
    double number() const {
        return kind == Kind::integer ? double(integer) : kind == Kind::natural ? double(natural) : real;
    }

    Kind kind = Kind::text;
    std::string_view text;
    std::string owned;
    union { int64_t integer = 0; uint64_t natural; double real; };
};

std::string formatValues(std::string_view pattern, std::span<const FormatValue> values);

/// The pattern with {0}, {1} ... replaced by the values: texts, numbers, "True" or "False", enumerations by name, and
/// whatever has a `ToString()`.
template <class... Values>
std::string formatText(std::string_view pattern, const Values&... values) {
    return formatValues(pattern, std::initializer_list<FormatValue>{FormatValue(values)...});
}
inline std::string formatText(std::string_view pattern) { return formatValues(pattern, {}); }

/// The plain text form of one value, as {0} would show it.
template <class T> std::string toText(const T& value) {
    std::string out;
    FormatValue(value).append(out, {});
    return out;
}

template <class T> FormatValue::FormatValue(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        text = value ? "True" : "False";
    } else if constexpr (std::is_same_v<T, char>) {
        showText(std::string(1, value));
    } else if constexpr (std::is_enum_v<T>) {
        std::string_view name;
        if constexpr (requires { enumNames(value).nameOf(int64_t{}); }) name = enumNames(value).nameOf(int64_t(value));
        if (!name.empty()) text = name;
        else { kind = Kind::integer; integer = int64_t(value); }
    } else if constexpr (std::is_integral_v<T> && std::is_signed_v<T>) {
        kind = Kind::integer; integer = value;
    } else if constexpr (std::is_integral_v<T>) {
        kind = Kind::natural; natural = value;
    } else if constexpr (std::is_floating_point_v<T>) {
        kind = sizeof(T) == 4 ? Kind::real32 : Kind::real64; real = double(value);
    } else if constexpr (std::is_pointer_v<T> && std::is_convertible_v<T, const char*>) {
        if (value) text = value;
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
        text = value;
    } else {
        showText(value.ToString());
    }
}
