#include <gtest/gtest.h>

#include "ui/widgets/inspector_cells.h"
#include "ui/windows/property_benches.h"

TEST(TypedNumbers, CountOnlyWhenTheMatchCanHoldThem) {
    struct { const char* text; std::optional<int> raw; } const cases[] = {
        {"2.5", 2560}, {"+3", 3072}, {"-0.0009", 0}, {"", {}}, {"abc", {}}, {"1x", {}}, {"nan", {}}, {"inf", {}}, {"1000000000000", {}}};
    for (const auto& [text, raw] : cases) {
        const std::optional<XNumber> number = parseNumber(text);
        EXPECT_EQ(number ? std::optional(int(number->raw)) : std::nullopt, raw) << text;
    }
    const auto place = [](const char* text) { return Practice_Property_ShoveEvent::validPosInputValue(text); };
    EXPECT_EQ(place("42,-24.5"), (vec2{42, -24.5f}));
    for (const char* text : {"", "42", "42,", ",1", "1,2,3", "nan,1"}) EXPECT_FALSE(place(text)) << text;
}
