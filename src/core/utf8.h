#pragma once
#include <string>
#include <string_view>

/// The text, with U+FFFD in place of whatever is not valid UTF-8. Texts from outside pass through here.
std::string validUtf8(std::string_view text);
