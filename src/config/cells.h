#pragma once
// Small texts with an order of their own inside one cell: "3,1,2,1;3,2,99,0".
#include <charconv>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "math/number.h"

/// Empty parts count too.
inline std::vector<std::string_view> splitAt(std::string_view text, char split) {
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(split)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

/// Digits with an optional sign, and blanks around them.
template <class T> std::optional<T> wholeNumber(std::string_view text) {
    const auto blank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!text.empty() && blank(text.front())) text.remove_prefix(1);
    while (!text.empty() && blank(text.back())) text.remove_suffix(1);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    const bool whole = error == std::errc() && end == text.data() + text.size() && !text.empty();
    return whole ? std::optional(value) : std::nullopt;
}

inline std::string quoted(std::string_view text) { return std::string("\"").append(text) + "\""; }
inline std::invalid_argument noWholeNumber(std::string_view text) {
    return std::invalid_argument(quoted(text) + " is no whole number");
}
/// Where anything else is a mistake.
inline int listedNumber(std::string_view text) {
    const auto value = wholeNumber<int>(text);
    return value ? *value : throw noWholeNumber(text);
}

/// Takes the values of one entry in order, "3,1,0.5"; what follows them is passed over.
class CellEntry {
  public:
    explicit CellEntry(std::string_view text) : parts(splitAt(text, ',')) {}
    int whole() { return listedNumber(next()); }
    XNumber number() { return XNumber::Parse(next()); }
    template <class E> E as() { return static_cast<E>(whole()); }

  private:
    std::string_view next() {
        if (at == parts.size()) throw std::invalid_argument("too few values");
        return parts[at++];
    }
    std::vector<std::string_view> parts;
    size_t at = 0;
};
