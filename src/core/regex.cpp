// Compiles patterns with PCRE2 and searches UTF-8 texts with them. All searching goes through
// `find`: `matches` repeats it from the end of the last match, `replace` builds a new text from
// what `matches` returns, and `RegexExtension::replace` narrows that to the first group. Groups
// are views into the searched text, so it must outlive every `Match`.
#define PCRE2_CODE_UNIT_WIDTH 8
#include "core/regex.h"

#include <pcre2.h>

#include <stdexcept>

#include "core/format.h"

static std::string messageOf(int error) {
    char text[256] = "";
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(text), sizeof text);
    return text;
}

Regex::Regex(std::string_view pattern) {
    int error = 0;
    PCRE2_SIZE place = 0;
    // Classes such as \w follow Unicode, and broken UTF-8 in a searched text does not make the
    // search fail: it just matches nothing.
    pcre2_code* const made = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.data()), pattern.size(),
                                           PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF, &error, &place, nullptr);
    if (!made)
        throw std::invalid_argument(
            formatText("regular expression \"{0}\", place {1}: {2}", pattern, place, messageOf(error)));
    code = std::shared_ptr<void>(made, [](void* old) { pcre2_code_free(static_cast<pcre2_code*>(old)); });
}

bool Regex::find(std::string_view text, Match& match, size_t from) const {
    // Long texts need memory for all the ways back, never the stack. A pattern that wants more than this is a mistake.
    static pcre2_match_context* const limits = [] {
        pcre2_match_context* const made = pcre2_match_context_create(nullptr);
        pcre2_set_heap_limit(made, 512 * 1024);        // KiB
        return made;
    }();
    // A start right at the end is allowed, since an empty match can lie there. One beyond it ends
    // the loop in `matches`.
    if (from > text.size()) return false;
    const auto* const compiled = static_cast<const pcre2_code*>(code.get());
    const std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)> data(
        pcre2_match_data_create_from_pattern(compiled, nullptr), pcre2_match_data_free);
    const int count = pcre2_match(compiled, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), from, 0, data.get(),
                                  limits);
    if (count == PCRE2_ERROR_NOMATCH) return false;
    if (count < 0) throw std::runtime_error("regular expression: " + messageOf(count));
    const PCRE2_SIZE* const places = pcre2_get_ovector_pointer(data.get());
    match.at = places[0];
    // Sized by the pattern, not by `count`, which leaves out trailing groups that took no part. It
    // also wipes the groups of the previous match.
    match.groups.assign(pcre2_get_ovector_count(data.get()), {});
    for (size_t i = 0; i < match.groups.size(); ++i)
        if (const PCRE2_SIZE begin = places[2 * i], end = places[2 * i + 1]; begin != PCRE2_UNSET)
            match.groups[i] = text.substr(begin, end - begin);
    return true;
}

std::vector<Regex::Match> Regex::matches(std::string_view text) const {
    std::vector<Match> all;
    Match match;
    // With a* on "baab" this finds "" at 0, "aa" at 1, "" at 3 and "" at 4; then `from` is 5 and
    // `find` says no.
    for (size_t from = 0; find(text, match, from);) {
        all.push_back(match);
        from = match.at + match.groups[0].size();
        if (match.groups[0].empty())                   // else the search would stay here: on to the next letter
            do ++from; while (from < text.size() && (text[from] & 0xC0) == 0x80);
    }
    return all;
}

std::string Regex::replace(std::string_view text, const std::function<std::string(const Match&)>& change) const {
    std::string out;
    size_t done = 0;
    for (const Match& match : matches(text)) {
        out.append(text.substr(done, match.at - done)).append(change(match));
        done = match.at + match.groups[0].size();
    }
    return out.append(text.substr(done));
}

std::string RegexExtension::replace(std::string_view src, std::string_view pattern, std::string_view replacement) {
    return Regex(pattern).replace(src, [&](const Regex::Match& match) {
        const std::string_view whole = match.groups[0];
        // Without a first group, or when it took no part, the match stays as it is.
        if (match.groups.size() < 2 || !match.groups[1].data()) return std::string(whole);
        // For x=(\d+); on "x=12;" and the replacement "7": "x=", then "7", then ";". The pointers
        // require the group to lie inside the match.
        std::string out(whole.data(), match.groups[1].data());
        out.append(replacement);
        return out.append(match.groups[1].data() + match.groups[1].size(), whole.data() + whole.size());
    });
}
