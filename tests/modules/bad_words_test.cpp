#include "modules/bad_words.h"

#include <gtest/gtest.h>

TEST(BadWords, AreFoundThroughSignsAndMaskedLetterByLetter) {
    BadWordsModule words;
    words.OnGameStart();
    const struct { const char *said, *shown; } cases[] = {
        {"", ""},
        {"A fair goal, idi ... no", "A fair goal, idi ... no"},
        {"What an IDIOT!", "What an *****!"},
        {"i-d i*o t", "*-* *** *"},
        {"Тор! moronic Größe", "Тор! *****ic Größe"},
        {"----", "----"},
    };
    for (const auto& [said, shown] : cases) {
        EXPECT_EQ(words.BlockBadWords(said, "*"), shown);
        EXPECT_EQ(words.CheckBadWords(said), std::string(said) != shown) << said;
    }
}

TEST(BadWords, TheReviewServiceDecidesWhileItAnswers) {
    BadWordsModule words;
    words.OnGameStart();
    const struct { const char *answer, *name; bool isBad; } cases[] = {
        {R"({"code": 200})", "idiot", false}, {R"({"code": 201, "message": "no"})", "Otto", true},
        {"", "idiot", true},                  {"out of order", "Otto", false},
    };
    for (const auto& [answer, name, isBad] : cases) {
        BadWordsModule::reviewNickname = [answer = answer](const std::string&) { return answer; };
        EXPECT_EQ(words.IsBadNickName(name), isBad) << answer;
    }
    BadWordsModule::reviewNickname = {};
}
