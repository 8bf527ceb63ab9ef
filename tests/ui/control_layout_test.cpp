#include <gtest/gtest.h>

#include "ui/windows/control_layout.h"

TEST(ControlLayout, ComesAsBytesFromOutside) {
    const std::vector<uint8_t> none{0, 0, 1, 0, 0, 0, 'x', 0, 0, 0, 0, 0, 0, 0, 0};
    EXPECT_TRUE(MatchUILayout::fromBytes(none));

    Writer out;                                        // one button for kick-offs
    write(out, uint16_t(0)), write(out, std::string("y")), write(out, 0), write(out, 1);
    write(out, uint8_t(0)), write(out, int(ControllMode::Kickoff)), write(out, 1);
    write(out, uint8_t(0)), write(out, XVector2(-100, 50)), write(out, XNumber(2)), write(out, 1);
    write(out, CmdValue{"Kick", "kick", 7}), write(out, 3);
    std::vector<uint8_t> bytes(out.bytes().begin(), out.bytes().end());
    const auto layout = MatchUILayout::fromBytes(bytes);
    ASSERT_TRUE(layout && layout->getState(ControllMode::Kickoff));
    const LuaLayout& button = layout->getState(ControllMode::Kickoff)->cmds.at(0);
    EXPECT_EQ(button.layout, "Hold");
    EXPECT_EQ(button.position, (vec2{-100, 50}));
    EXPECT_EQ(button.values.at(0).cmdCode * 10 + button.delayFrameCount, 73);
    bytes.pop_back();
    EXPECT_FALSE(MatchUILayout::fromBytes(bytes));
}
