#include "serialization/json_values.h"

#include <gtest/gtest.h>

using Values = SimpleJsonExtension;

TEST(JsonValues, ConvertOrGiveZeroOrFail) {
    const Json message = parseJson(R"({"code": "12", "half": 2.5, "more": 3.5, "word": "abc", "large": 5000000000,
                                       "yes": "true", "none": null, "list": [7, "8"], "inner": {"a": 1}})");
    EXPECT_EQ(Values::GetInt(message, "code"), 12);
    EXPECT_EQ(Values::GetInt(message, "half") * 10 + Values::GetInt(message, "more"), 24);     // halves to the even number
    EXPECT_EQ(Values::GetLong(message, "large"), 5'000'000'000);
    EXPECT_TRUE(Values::GetBool(message, "yes"));
    EXPECT_EQ(Values::GetString(message, "code") + Values::GetString(message, "none") + Values::GetString(message, "half"), "122.5");
    EXPECT_EQ(Values::GetInt(message, "missing"), 0);
    EXPECT_EQ(Values::GetInt(message["list"], 1) + Values::GetInt(message["list"], 2), 8);
    EXPECT_EQ(Values::GetAllKeys(message["inner"]), std::vector<std::string>{"a"});

    EXPECT_EQ(Values::GetInt(message, "word") + Values::GetInt(message, "large"), 0);          // only this one forgives
    EXPECT_THROW(Values::GetLong(message, "word"), JsonError);
    EXPECT_THROW(Values::GetUInt(message, "large"), JsonError);
    EXPECT_THROW(Values::GetFloat(message, "word"), JsonError);
    EXPECT_THROW(Values::GetBool(message, "word"), JsonError);
    EXPECT_TRUE(Values::GetArray(message, "inner").isNull());
    EXPECT_THROW(Values::GetJsonObject(message, "list"), JsonError);
}
