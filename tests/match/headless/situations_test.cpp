// Plays all of situations/.
#include <gtest/gtest.h>

#include "match/headless/lesson.h"
#include "match/headless/situation.h"
#include "match/real_match.h"
#include "serialization/files.h"

struct Situations : RealMatches {};

TEST_F(Situations, EndAsTheyShould) {
    int played = 0;
    for (const std::string& file : XDirectory::GetFiles("situations", "*.json", SearchOption::TopDirectoryOnly))
        for (const Situation& situation : readSituations(file)) {
            ++played;
            EXPECT_EQ(play(situation), "") << file << ": " << situation.it;
        }
    EXPECT_GT(played, 5);
}

TEST_F(Situations, PupilsPassAndFailTheTutorial) {
    for (const std::string& file : XDirectory::GetFiles("situations/lessons", "*.json", SearchOption::TopDirectoryOnly))
        for (const Lesson& lesson : readLessons(file)) EXPECT_EQ(play(lesson), "") << file << ": " << lesson.it;
}
