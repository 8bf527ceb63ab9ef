#include "core/utf8.h"

#include <algorithm>
#include <cstdint>

/// How many bytes the character at the start of a text takes; 0 when it is not valid UTF-8. `broken` then tells how
/// many bytes together count as one mistake.
static size_t characterLength(std::string_view text, size_t& broken) {
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
    const uint8_t first = byte(0);
    broken = 1;
    if (first < 0x80) return 1;
    const size_t length = first >= 0xC2 && first < 0xE0 ? 2 : (first & 0xF0) == 0xE0 ? 3 : first >= 0xF0 && first < 0xF5 ? 4 : 0;
    if (length == 0) return 0;
    // The second byte may not give an overlong form, a surrogate, or what lies beyond U+10FFFF.
    const uint8_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80, high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    if (byte(1) < low || byte(1) > high) return 0;
    for (size_t i = 2; i < length; ++i) {
        if ((byte(i) & 0xC0) != 0x80) { broken = i; return 0; }
    }
    return length;
}

std::string validUtf8(std::string_view text) {
    std::string valid;
    size_t copied = 0, broken = 0;
    for (size_t i = size_t(std::ranges::find_if(text, [](char c) { return uint8_t(c) > 127; }) - text.begin()); i < text.size();) {
        const size_t length = characterLength(text.substr(i), broken);
        i += length ? length : broken;
        if (length) continue;
        valid.append(text, copied, i - broken - copied).append("\uFFFD");
        copied = i;
    }
    return copied ? valid.append(text, copied) : std::string(text);
}
