#include "core/languages.h"

#include <algorithm>
#include <charconv>
#include <string>

// Scripts know a language by its place here, and the last row is for all others. Chinese stands here three times: the first
// row is for a phone that doesn't say which way it is written.
static constexpr SystemLanguage languages[] = {
    {"Afrikaans", "af-ZA", "27"}, {"Arabic", "ar-SA", "966"}, {"Basque", "eu-ES", "34"}, {"Belarusian", "be-BY", "375"},
    {"Bulgarian", "bg-BG", "359"}, {"Catalan", "ca-ES", "34"}, {"Chinese", "zh-CN", "86"}, {"Czech", "cs-CZ", "420"},
    {"Danish", "da-DK", "45"}, {"Dutch", "nl-NL", "31"}, {"English", "en-US", "1"}, {"Estonian", "et-EE", "372"},
    {"Faroese", "fo-FO", "298"}, {"Finnish", "fi-FI", "358"}, {"French", "fr-FR", "33"}, {"German", "de-DE", "49"},
    {"Greek", "el-GR", "30"}, {"Hebrew", "he-IL", "972"}, {"Hungarian", "hu-HU", "36"}, {"Icelandic", "is-IS", "354"},
    {"Indonesian", "id-ID", "62"}, {"Italian", "it-IT", "39"}, {"Japanese", "ja-JP", "81"}, {"Korean", "ko-KR", "82"},
    {"Latvian", "lv-LV", "371"}, {"Lithuanian", "lt-LT", "370"}, {"Norwegian", "no-NO", "47"}, {"Polish", "pl-PL", "48"},
    {"Portuguese", "pt-PT", "351"}, {"Romanian", "ro-RO", "40"}, {"Russian", "ru-RU", "7"}, {"SerboCroatian", "sr-RS", "381"},
    {"Slovak", "sk-SK", "421"}, {"Slovenian", "sl-SI", "386"}, {"Spanish", "es-ES", "34"}, {"Swedish", "sv-SE", "46"},
    {"Thai", "th-TH", "66"}, {"Turkish", "tr-TR", "90"}, {"Ukrainian", "uk-UA", "380"}, {"Vietnamese", "vi-VN", "84"},
    {"ChineseSimplified", "zh-CN", "86"}, {"ChineseTraditional", "zh-TW", "886"}, {"Unknown", "zz-US", "1"}};

// Phones have words of their own for some.
static constexpr struct { std::string_view says, means; } others[] = {
    {"nb", "no-NO"}, {"nn", "no-NO"}, {"zh-HK", "zh-TW"}, {"zh-MO", "zh-TW"}, {"zh-Hant", "zh-TW"},
    {"hr", "sr-RS"}, {"bs", "sr-RS"}, {"iw", "he-IL"}, {"in", "id-ID"}};

const SystemLanguage& SystemLanguage::of(std::string_view language) {
    const SystemLanguage& unknown = *std::prev(std::end(languages));
    size_t number = 0;
    if (const auto read = std::from_chars(language.data(), language.data() + language.size(), number); read.ec == std::errc())
        return number < std::size(languages) ? languages[number] : unknown;

    std::string tag(language.substr(0, language.find_first_of(".@")));
    std::ranges::replace(tag, '_', '-');
    for (const auto& other : others)
        if (tag.starts_with(other.says)) tag = other.means;
    const auto by = [&](size_t letters) {
        return std::ranges::find_if(languages, [&](const SystemLanguage& each) { return each.tag.substr(0, letters) == tag.substr(0, letters); });
    };
    for (const size_t letters : {5, 2})
        if (const auto found = by(letters); found != std::end(languages)) return *found;
    return unknown;
}
