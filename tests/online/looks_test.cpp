// What a side looks like on its way to the server and back.
#include "net/services/looks.h"

#include <gtest/gtest.h>

TEST(LooksInMessages, AKitComesBackAsItWent) {
    ClothInfo kit{.colors = {{1, 0.5f, 0, 1}}, .fontId = 0, .nameFontId = 0, .clothId = 4, .clothNeckId = 0, .sponsorId = 2, .replaceIds = {}};
    EXPECT_EQ(looks::back(kit).BodyColors, std::vector<uint32_t>{0xFF7F00FF});
    kit.colors.clear();
    std::vector<uint32_t> packed;
    for (uint32_t i = 0; i < 256; ++i) kit.colors.push_back({float(i) / 255, 0, 0, 1}), packed.push_back(i << 24 | 255);
    const ClothInfo again = looks::clothInfo(looks::back(kit));
    EXPECT_EQ(looks::back(again).BodyColors, packed) << "no colour darkens on its way";
    EXPECT_EQ(again.clothId, 4);
    EXPECT_EQ(again.sponsorId, 2);
    EXPECT_EQ(std::tuple(again.fontId, again.nameFontId, again.clothNeckId), std::tuple(0, 1, 1));
}

TEST(LooksInMessages, EmblemsOfSideAndGuildStayApart) {
    msg_struct::playerData4Battle side;
    looks::back(EmblemInfo{.emblemID = 5, .floorId = 2, .floorColor = {{1, 0, 0, 1}}}, side);
    looks::guildBack(EmblemInfo{.emblemID = 6}, side);
    const EmblemInfo again = looks::emblemInfo(side);
    EXPECT_EQ(again.emblemID, 5);
    EXPECT_EQ(again.floorId, 2);
    EXPECT_EQ(again.floorColor, (std::vector<colour>{{1, 0, 0, 1}}));
    EXPECT_EQ(side.Guild->Emblem->ID, 6);
    EXPECT_EQ(looks::emblemInfo(LuaTeamEmblem{}).emblemID, 1);
}
