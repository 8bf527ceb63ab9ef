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

char32_t nextCharacter(std::string_view text, size_t& at) {
    size_t broken = 0;
    const size_t length = characterLength(text.substr(at), broken);
    if (length == 0) return at += broken, 0xFFFD;
    char32_t character = uint8_t(text[at]) & (length == 1 ? 0x7F : 0xFF >> (length + 1));
    for (size_t i = 1; i < length; ++i) character = character << 6 | (text[at + i] & 0x3F);
    at += length;
    return character;
}

void appendCharacter(std::string& text, char32_t code) {
    if (code < 0x80) { text += char(code); return; }
    const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
    text += char("\0\xC0\xE0\xF0"[more] | code >> 6 * more);
    for (int i = more - 1; i >= 0; --i) text += char(0x80 | (code >> 6 * i & 0x3F));
}

std::string decodedText(std::span<const uint8_t> file) {
    const auto starts = [&](std::initializer_list<int> mark) {
        return file.size() >= mark.size() && std::equal(mark.begin(), mark.end(), file.begin());
    };
    if (starts({0xEF, 0xBB, 0xBF})) file = file.subspan(3);
    const bool low = starts({0xFF, 0xFE}), high = starts({0xFE, 0xFF});
    if (!low && !high) return validUtf8({reinterpret_cast<const char*>(file.data()), file.size()});

    std::string text;
    const auto unit = [&](size_t i) { return i + 1 < file.size() ? uint32_t(file[i + high] | file[i + low] << 8) : 0; };
    for (size_t i = 2; i + 1 < file.size(); i += 2) {
        const uint32_t first = unit(i), second = unit(i + 2);
        const bool isPair = first >= 0xD800 && first < 0xDC00 && second >= 0xDC00 && second < 0xE000;
        if (isPair) i += 2;
        appendCharacter(text, isPair ? 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00) : first >= 0xD800 && first < 0xE000 ? 0xFFFD : first);
    }
    return text;
}

std::string getTextCode(std::string_view text) {
    size_t end = 0;
    const char32_t letter = text.empty() ? 0 : nextCharacter(text, end);
    const bool isLatin = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
    return text.empty() || end < text.size() || isLatin || letter > 0xFFFF ? "10000" : std::to_string(uint32_t(letter));
}

std::string lowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}
