#include <gtest/gtest.h>

#include "net/services/battle_rules.h"

TEST(BattleRules, AllowPausesAndChat) {
    BattleRules room;
    EXPECT_TRUE(room.couldPause() && room.couldShowEmoji()) << "before anybody has asked for rules";
    EXPECT_FALSE(room.couldExchange());
    room.newbieGuiding = true;
    EXPECT_FALSE(room.couldPause()) << "a step of the tutorial goes on";

    std::string seen;
    BattleRules::showChat = [&](bool open) { seen += open ? '+' : '-'; };
    room.closeChatView();
    room.closeChatView();
    room.openChatView();
    EXPECT_EQ(seen, "--") << "two were against it";
    room.openChatView();
    room.openChatView();
    EXPECT_EQ(seen, "--+");

    room.nologin = true;
    room.openChatView();
    EXPECT_EQ(seen, "--+");

    room.nologin = false;
    room.setGameType(GameType::Rank);                  // no scripts run here
    EXPECT_FALSE(room.couldShowEmoji() || room.needPenaltyBattle());
    EXPECT_TRUE(room.needReEnterPVE());
    room.roomType = BattleRoomType::online_pvp;
    EXPECT_FALSE(room.needReEnterPVE());
    BattleRules::showChat = {};
}
