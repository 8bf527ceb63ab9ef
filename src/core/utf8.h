#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

/// The text, with U+FFFD in place of whatever is not valid UTF-8. Texts from outside pass through here.
std::string validUtf8(std::string_view text);

/// A text file's content as valid UTF-8, whatever its byte-order mark says it is; UTF-8 without one.
std::string decodedText(std::span<const uint8_t> file);

/// The character at a place of a text, and the place behind it. What is not valid comes out as U+FFFD.
char32_t nextCharacter(std::string_view text, size_t& at);
void appendCharacter(std::string& text, char32_t character);

/// The number of a single character, to sort names by; "10000" for a Latin letter, a longer text, or one beyond U+FFFF.
std::string getTextCode(std::string_view text);

/// Of the letters A to Z alone, whatever the device's language is.
std::string lowerCase(std::string_view text);
