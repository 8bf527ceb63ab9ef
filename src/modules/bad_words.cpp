#include "modules/bad_words.h"

#include "core/log.h"
#include "core/utf8.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

static constexpr size_t none = std::string_view::npos;

static char32_t lower(char32_t letter) { return letter >= 'A' && letter <= 'Z' ? letter + ('a' - 'A') : letter; }

bool BadWordsModule::SkipChar(char32_t letter) {
    return letter < 0x80 && std::string_view(" #$%&*+-=@^").find(char(letter)) != none;
}

void BadWordsModule::OnGameStart() {
    const std::string list = DataFiles::loadRawString("otherdata/bad_words.txt").value_or("");
    for (size_t at = 0; at < list.size();) {
        BadWordTree* node = &bad_word_dict;
        const size_t end = std::min(list.find(',', at), list.size());
        const bool isEmpty = at == end;
        while (at < end)
            if (const char32_t letter = nextCharacter(list, at); !SkipChar(letter)) node = &node->treeNode[lower(letter)];
        if (!isEmpty) node->isEnd = true;
        at = end + 1;
    }
    bad_word_dict.isEnd = false;                       // a word of nothing but signs is none
}

template <class Letter> size_t BadWordsModule::endOfWord(std::string_view text, size_t at, Letter letter) const {
    const BadWordTree* node = &bad_word_dict;
    while (at < text.size()) {
        const char32_t next = nextCharacter(text, at);
        letter(next);
        if (SkipChar(next)) continue;
        const auto child = node->treeNode.find(lower(next));
        if (child == node->treeNode.end()) return none;
        node = &child->second;
        if (node->isEnd) return at;
    }
    return none;
}

bool BadWordsModule::CheckBadWords(std::string_view text) const {
    for (size_t at = 0; at < text.size(); nextCharacter(text, at))
        if (endOfWord(text, at, [](char32_t) {}) != none) return true;
    return false;
}

std::string BadWordsModule::BlockBadWords(std::string_view text, std::string_view blockStr) const {
    std::string result, masked;
    for (size_t at = 0; at < text.size();) {
        masked.clear();
        const size_t end = endOfWord(text, at, [&](char32_t letter) {
            if (SkipChar(letter)) appendCharacter(masked, letter);
            else masked += blockStr;
        });
        if (end == none) {
            appendCharacter(result, nextCharacter(text, at));
        } else {
            result += masked;
            at = end;
        }
    }
    return result;
}

// ---- the review service ----

namespace {

struct ReviewResult {
    static constexpr int pass = 200;
    int code = 0;
    std::string message;
    int regularId = 0;                                 ///< the rule that matched
    FIELDS(ReviewResult, code, message, regularId)
};

/// Empty when the service says nothing that one can read.
std::optional<bool> isRefused(const std::string& answer) {
    if (answer.empty()) return {};
    std::optional<bool> refused;
    runGuarded("the review of a text", [&] {
        refused = XJsonUtility::FromJson<ReviewResult>(answer, "the review of a text").code != ReviewResult::pass;
    });
    return refused;
}

}  // namespace

bool BadWordsModule::IsBadNickName(const std::string& nickName) const {
    const std::optional<bool> refused = isRefused(reviewNickname ? reviewNickname(nickName) : "");
    return refused ? *refused : CheckBadWords(nickName);
}
bool BadWordsModule::IsBadWords(const std::string& channel, const std::string& words) const {
    const std::optional<bool> refused = isRefused(reviewWords ? reviewWords(channel, words) : "");
    return refused ? *refused : CheckBadWords(words);
}
