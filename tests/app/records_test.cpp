#include <gtest/gtest.h>

#include "game/states/register.h"
#include "serialization/filled.h"

TEST(AllRecords, SurviveWritingAndReadingInEveryForm) {
    registerAllRecords();
    expectAllRecordsSurvive(60);
}
