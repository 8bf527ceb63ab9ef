#include <gtest/gtest.h>

#include "config/settings/check.h"

TEST(SampleSettings, LetAMatchBePlayed) {
    for (const std::string& problem : checkSettings()) ADD_FAILURE() << problem;
}
