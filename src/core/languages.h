#pragma once
// The languages that a phone's system may be set to.
#include <string_view>

struct SystemLanguage {
    std::string_view name;                             ///< "German", as tables name it
    std::string_view tag;                              ///< "de-DE": the language, and its usual country
    std::string_view callingCode;                      ///< of that country: "49"

    /// By the phone's own word for it, such as "de", "de_AT.UTF-8", "nb-NO" or "zh_TW"; or by its number, the place in the
    /// list of all. A language that nobody knows is "Unknown".
    static const SystemLanguage& of(std::string_view language);
};
