#include "core/format.h"

#include <algorithm>
#include <cmath>

namespace {
/// What follows the letter of a form like "D2"; -1 where it is not a small whole number.
int digitsOf(std::string_view form, int absent) {
    if (form.empty()) return absent;
    int digits = -1;
    const auto [end, error] = std::from_chars(form.data(), form.data() + form.size(), digits);
    return error == std::errc() && end == form.data() + form.size() && digits >= 0 && digits <= 99 ? digits : -1;
}

void appendPadded(std::string& out, std::string_view digits, int least) {
    if (digits.starts_with('-')) { out += '-'; digits.remove_prefix(1); }
    if (int(digits.size()) < least) out.append(least - digits.size(), '0');
    out += digits;
}
}  // namespace

void FormatValue::appendPlain(std::string& out) const {
    char digits[64];
    std::to_chars_result end{digits, {}};
    switch (kind) {
        case Kind::text:    out += text; return;
        case Kind::integer: end = std::to_chars(digits, std::end(digits), integer); break;
        case Kind::natural: end = std::to_chars(digits, std::end(digits), natural); break;
        // As many digits as the type can tell apart in every case, so that 0.1 + 0.2 shows as 0.3.
        case Kind::real32:  end = std::to_chars(digits, std::end(digits), real, std::chars_format::general, 7); break;
        case Kind::real64:  end = std::to_chars(digits, std::end(digits), real, std::chars_format::general, 15); break;
    }
    out.append(digits, end.ptr);
}

/// Always `least` decimals, up to `most` where they are not zero.
void FormatValue::appendDecimals(std::string& out, int least, int most) const {
    char digits[512];                                  // the largest double has 309 digits before its point
    const double value = number();
    const auto end = std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, most);
    std::string_view shown(digits, end.ptr - digits);
    if (std::isfinite(value)) {
        for (int decimals = most; decimals > least && shown.ends_with('0'); --decimals) shown.remove_suffix(1);
        if (shown.ends_with('.')) shown.remove_suffix(1);
        if (shown.find_first_not_of("-0.") == std::string_view::npos && shown.starts_with('-')) shown.remove_prefix(1);
    }
    out += shown;
}

bool FormatValue::append(std::string& out, std::string_view form) const {
    if (form.empty() || kind == Kind::text) { appendPlain(out); return true; }
    const bool whole = kind == Kind::integer || kind == Kind::natural;
    const std::string_view rest = form.substr(1);
    switch (form[0]) {
        case 'D': case 'd': {
            const int digits = digitsOf(rest, 1);
            if (!whole || digits < 0) return false;
            std::string plain;
            appendPlain(plain);
            appendPadded(out, plain, digits);
            return true;
        }
        case 'X': case 'x': {
            const int digits = digitsOf(rest, 1);
            if (!whole || digits < 0) return false;
            char hex[16];
            const auto end = std::to_chars(hex, std::end(hex), natural, 16);
            std::string shown(hex, end.ptr);
            if (kind == Kind::integer && integer < 0 && integer >= INT32_MIN) shown.erase(0, 8);   // as 32 bits
            if (form[0] == 'X') for (char& digit : shown) if (digit >= 'a') digit -= 'a' - 'A';
            appendPadded(out, shown, digits);
            return true;
        }
        case 'F': case 'f': {
            const int digits = digitsOf(rest, 2);
            if (digits < 0) return false;
            appendDecimals(out, digits, digits);
            return true;
        }
        case '0': {
            if (rest.empty()) { appendDecimals(out, 0, 0); return true; }
            const bool isKnown = rest[0] == '.' && rest.find_first_not_of("0#", 1) == std::string_view::npos;
            if (!isKnown || rest.size() > 99) return false;
            const size_t always = std::min(rest.find('#'), rest.size()) - 1;
            appendDecimals(out, int(always), int(rest.size() - 1));
            return true;
        }
        default: return false;
    }
}

std::string formatValues(std::string_view pattern, std::span<const FormatValue> values) {
    std::string out;
    out.reserve(pattern.size() + 16 * values.size());
    for (size_t at = 0; at < pattern.size();) {
        const size_t brace = std::min(pattern.find_first_of("{}", at), pattern.size());
        out += pattern.substr(at, brace - at);
        at = brace;
        if (at == pattern.size()) break;
        if (at + 1 < pattern.size() && pattern[at + 1] == pattern[at]) {
            out += pattern[at];
            at += 2;
            continue;
        }
        const size_t end = pattern[at] == '{' ? pattern.find('}', at) : std::string_view::npos;
        if (end != std::string_view::npos) {
            const std::string_view inside = pattern.substr(at + 1, end - at - 1);
            const size_t colon = std::min(inside.find(':'), inside.size());
            const int index = colon ? digitsOf(inside.substr(0, colon), -1) : -1;
            const std::string_view form = inside.substr(std::min(colon + 1, inside.size()));
            if (index >= 0 && size_t(index) < values.size() && values[index].append(out, form)) {
                at = end + 1;
                continue;
            }
        }
        out += pattern[at++];
    }
    return out;
}
