#include "tools/log_forms.h"

#include <gtest/gtest.h>

TEST(LogForms, WriteDownListsPlacesAndTurns) {
    EXPECT_EQ(ListIntToString({1, -2, 30}), "1,-2,30");
    EXPECT_EQ(ListXNumberToString({1.5_x, 0}), "1.500,0.000");
    EXPECT_EQ(List2String(std::vector<std::string>{"a", "", "b"}), "ab");
    EXPECT_EQ(GetLogXV3({3, -4}), XVector3(3, XNumber::create_row(204), -4));
    EXPECT_EQ(ConvertRotation({1, 2, 3, 4}), (quat{1, 2, -3, -4}));
}
