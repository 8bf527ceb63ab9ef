#include "core/colour_text.h"

#include <cmath>
#include <stdexcept>

#include "core/format.h"
#include "math/random.h"

namespace {

/// Two digits as a channel.
float channel(std::string_view text, size_t at) {
    const auto digit = [&](size_t i) { return i < text.size() ? ColorExtension::HexToDecimal(text[i]) : 15; };
    return static_cast<float>(digit(at) * 16 + digit(at + 1)) * 0.003921569f;
}

}  // namespace

int ColorExtension::HexToDecimal(char ch) {
    if (ch >= '0' && ch <= '9') return ch - '0';
    const char lower = static_cast<char>(ch | 32);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : 15;
}

colour ColorExtension::ParseColor24(std::string_view text) { return {channel(text, 0), channel(text, 2), channel(text, 4), 1}; }
colour ColorExtension::ParseColor32(std::string_view text) { return ParseColor24(text).withAlpha(channel(text, 6)); }

colour ColorExtension::ParseColor(std::string_view text) {
    if (text.size() == 6) return ParseColor24(text);
    if (text.size() == 7) return ParseColor32("0" + std::string(text));
    return text.size() == 8 ? ParseColor32(text) : colour::white();
}

int ColorExtension::ColorToInt(colour c) {
    const auto byte = [](float part) { return static_cast<uint32_t>(static_cast<int64_t>(std::nearbyint(part * 255))); };
    return static_cast<int>(byte(c.r) << 24 | byte(c.g) << 16 | byte(c.b) << 8 | byte(c.a));
}

std::string ColorExtension::EncodeColor24(colour c) { return formatText("{0:X6}", ColorToUInt(c) >> 8); }
std::string ColorExtension::DecimalToHex24(int number) { return formatText("{0:X6}", static_cast<uint32_t>(number) & 0xffffff); }
std::string ColorExtension::EncodeColor32(colour c) { return formatText("{0:X6}", ColorToUInt(c)); }

colour ColorExtension::GetPropertyColor(int value) {
    static constexpr struct { int below; uint32_t rgb; } steps[] = {
        {50, 0x7C8DAC}, {60, 0x476488}, {70, 0x2E5485}, {80, 0x1F80B3}, {90, 0x296DF2}, {100, 0x484CEA}, {120, 0x6E29EC}};
    uint32_t rgb = 0xEA1F1F;
    for (const auto& step : steps)
        if (value < step.below) { rgb = step.rgb; break; }
    return rgb2color(int(rgb >> 16), int(rgb >> 8 & 255), int(rgb & 255));
}

colour ColorExtension::parse(std::string_view text) {
    if (text.empty()) return colour::black();
    if (text.size() < 6 || text.substr(0, 6).find_first_not_of("0123456789abcdefABCDEF") != text.npos)
        throw std::invalid_argument("not a colour: " + std::string(text));
    const auto part = [&](size_t at) { return static_cast<float>(HexToDecimal(text[at]) * 16 + HexToDecimal(text[at + 1])) / 255; };
    return {part(0), part(2), part(4), 1};
}

colour ColorExtension::random() {
    const auto draw = [] { return static_cast<float>(UIRandom::Next(24)) / 0xffffff; };
    const float r = draw(), g = draw(), b = draw();    // in this order on every device
    return {r, g, b, 1};
}

std::vector<colour> ColorExtension::parseInt(const std::vector<uint32_t>& packed) {
    std::vector<colour> colours;
    for (uint32_t one : packed) colours.push_back(ParseColor(formatText("{0:X8}", one)));
    return colours;
}

std::vector<uint32_t> ColorExtension::parseToUint(const std::vector<colour>& colours) {
    std::vector<uint32_t> packed;
    for (colour one : colours) packed.push_back(ColorToUInt(one));
    return packed;
}
