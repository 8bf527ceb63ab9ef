#pragma once
// Regular expressions over UTF-8 texts of any length.
//
//     const Regex tag("<a href=(\\w+)>");
//     for (const Regex::Match& match : tag.matches(text)) links.push_back(match.groups[1]);
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Regex {
  public:
    /// Throws std::invalid_argument, which says where, for a pattern that is none.
    explicit Regex(std::string_view pattern);

    struct Match {
        size_t at;                                     ///< first byte in the text
        std::vector<std::string_view> groups;          ///< 0 is the whole; one that took no part has no data()
    };
    /// The first match from a place on; false when there is none. Throws when the pattern tries too many ways.
    bool find(std::string_view text, Match& match, size_t from = 0) const;
    /// All matches from left to right; none lies in another.
    std::vector<Match> matches(std::string_view text) const;
    /// The text with each match replaced by what `change` makes of it.
    std::string replace(std::string_view text, const std::function<std::string(const Match&)>& change) const;

  private:
    std::shared_ptr<const void> code;                  // copies share it
};

/// In every match only what the first group has caught becomes `replacement`; the rest of the match stays.
struct RegexExtension {
    static std::string replace(std::string_view src, std::string_view pattern, std::string_view replacement);
};
