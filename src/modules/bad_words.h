#pragma once
// Words that nobody may use as a name or in the chat. A phone's review service decides where there is one; else a list
// does. Spaces and signs between the letters of a word hide nothing.
#include <functional>
#include <map>

#include "modules/module.h"

struct BadWordsModule : ModuleSingleton<BadWordsModule> {
    void OnGameStart() override;

    bool IsBadNickName(const std::string& nickName) const;
    bool IsBadWords(const std::string& channel, const std::string& words) const;

    /// By the list alone.
    bool CheckBadWords(std::string_view text) const;
    /// `blockStr` in place of each letter of a word from the list; the shortest one that begins at a place counts.
    std::string BlockBadWords(std::string_view text, std::string_view blockStr) const;
    static bool SkipChar(char32_t letter);

    /// The service, which answers in JSON, or with an empty text when it cannot. Set by whoever has one.
    static inline std::function<std::string(const std::string& nickName)> reviewNickname;
    static inline std::function<std::string(const std::string& channel, const std::string& words)> reviewWords;

  private:
    struct BadWordTree {
        std::map<char32_t, BadWordTree> treeNode;      ///< by the letter that comes next
        bool isEnd = false;                            ///< of a word
    };
    /// Where the first word ends that begins at `at`; `letter` hears of each character up to there.
    template <class Letter> size_t endOfWord(std::string_view text, size_t at, Letter letter) const;

    BadWordTree bad_word_dict;
};
