#include <gtest/gtest.h>

#include "app/register.h"
#include "serialization/filled.h"

TEST(AllRecords, SurviveWritingAndReadingInEveryForm) {
    registerAllRecords();
    expectAllRecordsSurvive(60);
}
