#pragma once
// Colours as texts and packed numbers. Digits may be of either letter case; what is written is upper case.
#include <string>
#include <string_view>
#include <vector>

#include "math/floats.h"

struct ColorExtension {
    static constexpr colour COLOR_CLEAR = colour::clear();

    static int HexToDecimal(char ch);                  ///< 15 for anything that is no digit
    static colour ParseColor24(std::string_view text); ///< RRGGBB, opaque
    static colour ParseColor32(std::string_view text); ///< RRGGBBAA
    /// Six or eight digits; seven have lost their first zero; white for any other length.
    static colour ParseColor(std::string_view text);
    /// 0xRRGGBBAA. Channels are not clamped: one beyond 0..1 spills into its neighbour.
    static int ColorToInt(colour);
    static uint32_t ColorToUInt(colour c) { return static_cast<uint32_t>(ColorToInt(c)); }
    static std::string EncodeColor24(colour);
    static std::string EncodeColor(colour c) { return EncodeColor24(c); }
    static std::string DecimalToHex24(int number);
    static std::string EncodeColor32(colour);          ///< a small red loses its leading zeros
    /// RRGGBB; black for an empty text. Throws std::invalid_argument for a short text or other characters.
    static colour parse(std::string_view text);
    // Colours in the servers' messages: `Color_R` and its brothers, up to 255.
    template <class Message> requires requires(Message message) { message.Color_R; }
    static colour parse(const Message& sent) { return rgb2color(sent.Color_R, sent.Color_G, sent.Color_B); }
    template <class Message> static std::vector<colour> parse(const std::vector<Message>& sent) {
        std::vector<colour> colours;
        for (const Message& one : sent) colours.push_back(parse(one));
        return colours;
    }
    template <class Message> static Message parse2msg(colour c) {
        Message sent;
        sent.Color_R = int(c.r * 255), sent.Color_G = int(c.g * 255), sent.Color_B = int(c.b * 255);
        return sent;
    }
    template <class Message> static std::vector<Message> parse2msg(const std::vector<colour>& colours) {
        std::vector<Message> sent;
        for (const colour c : colours) sent.push_back(parse2msg<Message>(c));
        return sent;
    }
    static std::vector<colour> parseInt(const std::vector<uint32_t>& packed);
    static std::vector<uint32_t> parseToUint(const std::vector<colour>& colours);
    /// Of a footballer's rating: grey below 50, red from 120.
    static colour GetPropertyColor(int value);
    static colour random();                            ///< opaque; takes no draw from a match
    static constexpr colour rgb2color(int r, int g, int b) { return {r / 255.0f, g / 255.0f, b / 255.0f, 1}; }
};
