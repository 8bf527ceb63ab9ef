/*
 * Checks how a footballer's abilities come from his card and change with buffs and special moves.
 * The card's values and moves go into a PlayerProperty, whose buffs shift the abilities; speeds
 * derived from them follow, and moves fire by chance and set buffs going. The buff, move and
 * sprint tables are shared singletons, so the fixture replaces their contents, and a test has to
 * complete its moves and card before it builds the PlayerProperty.
 */
#include "match/player/property.h"

#include <gtest/gtest.h>

#include "football/footballer_card.h"
#include "match/game_match.h"
#include "match/small_match.h"
#include "match/team/match_team.h"
#include "match/team/statistics.h"
#include "math/random.h"
#include "modules/abilities.h"

namespace {

using enum PropertyType;

struct Abilities : testing::Test {
    // id, abilities, values, share of the ability?, stays?, time, time again, greatest change, greatest value
    static inline const BufferConfigItem buffs[] = {
        {1, {int(strong), int(balance)}, {10, 20}, 0, 0, 0.1_x, 2, 1000, 1000},
        {2, {int(strong)}, {15}, 0, 1, 0, 0, 1000, 1000},
        {3, {int(strong)}, {20}, 1, 1, 0, 0, 10, 1000},
        {4, {int(PropertyType::speed)}, {500}, 0, 1, 0, 0, 1000, 1000},
        {int(BuffId::ShoveEventSpeed), {int(strong)}, {0}, 0, 1, 0, 0, 1000, 1000},
    };
    // Members are initialised before the constructor's body runs, so these three get the tables as
    // they were before it changes them.
    const Restored<decltype(BufferModule::mDict_buffers)> allBuffs{BufferModule::Instance().mDict_buffers};
    const Restored<decltype(SpmoveModule::mDict_spmove)> allMoves{SpmoveModule::Instance().mDict_spmove};
    const Restored<decltype(SprintSpeeds::rows)> allSpeeds{SprintSpeeds::Instance().rows};
    PlayerPropertyConfigData card;
    std::vector<int> started;

    Abilities() {
        SpmoveModule::Instance().mDict_spmove.clear();
        auto& rows = BufferModule::Instance().mDict_buffers;
        rows.clear();
        for (const BufferConfigItem& row : buffs) rows.insert(int{row.id}, row);
        SprintSpeeds::Instance().rows = {{29, {29, 0, 7, 1.1_x}}};
        card.setValue(80);
    }
    void owns(std::vector<std::array<int, 4>> moves) {       // id, situation, chance, buff
        for (const auto& [id, situation, odds, buff] : moves) {
            SpmoveConfigConfigItem row;
            row.id = id, row.enable = 1, row.logicId = situation, row.odds = odds, row.param = {buff};
            SpmoveModule::Instance().mDict_spmove.insert(int{id}, row);
            card.spmove_list.push_back(id);
        }
    }
};

TEST_F(Abilities, BuffsAddUpAndTakeBackWhatTheyGave) {
    PlayerProperty man(card, 1, started);
    XBufferManager& buffs = man.manager_buffer;
    const auto strength = [&] { return man.GetPropertyValue(strong); };
    buffs.AddBuffer(1);
    buffs.AddBuffer(2);
    buffs.AddBuffer(2);
    EXPECT_EQ(strength(), 105) << "a buff counts once";
    buffs.AddBuffer(3);
    EXPECT_EQ(strength(), 115) << "a fifth of 80, but at most 10";
    buffs.RemoveBuffer(2);
    buffs.RemoveBuffer(3);
    EXPECT_EQ(strength(), 90);

    buffs.AddBuffer(BuffId::ShoveEventSpeed);
    buffs.SetBufferValue(BuffId::ShoveEventSpeed, -30);
    EXPECT_EQ(strength(), 60);
    buffs.SetBufferValue(BuffId::ShoveEventSpeed, 250);
    // The new value takes the place of the -30: 80, 10 from buff 1, and 250.
    EXPECT_EQ(strength(), 340) << "a shove may lift him above the cap of 300";

    int frames = 0;
    while (buffs.CheckBuffer(1)) buffs.LogicUpdate(), ++frames;
    EXPECT_EQ(frames, 3);                              // two for its tenth of a second, and one that ends it
    buffs.RemoveAllBuffer();
    EXPECT_EQ(strength(), 80);
    EXPECT_EQ(man.GetPropertyValue(balance), 80);
}

TEST_F(Abilities, WhatFollowsFromAnAbilityFollowsItsBuffs) {
    card.speed = 88;
    PlayerProperty man(card, 1, started);
    const auto& speed = man.manager_property.extension_Speed;
    // Abilities are measured against the cap of 300: 88 / 300 is 29.3 of 100, which finds row 29.
    EXPECT_EQ(speed.sprintSpeed, 7);                   // 29.3 of 100
    const XNumber dribbling = speed.dribbleSpeed_speedup;
    man.manager_buffer.AddBuffer(4);
    EXPECT_EQ(man.GetPropertyValue(PropertyType::speed), 300) << "the cap";
    EXPECT_GT(speed.dribbleSpeed_speedup, dribbling);
    EXPECT_EQ(speed.sprintSpeed, 7) << "no row for 100: it stays";
    // 88 + 500 was cut to 300, so the removal can't simply take 500 from what stands there; the
    // first value has to come back.
    man.manager_buffer.RemoveBuffer(4);
    EXPECT_EQ(speed.dribbleSpeed_speedup, dribbling);

    EXPECT_EQ(PlayerProperty(card, 0.5_x, started).GetPropertyValue(PropertyType::speed), 44);
}

TEST_F(Abilities, TunedValuesLieOnALineThroughTwoAbilities) {
    const auto tuned = [&](int ability, XNumber least = 0) {
        card.setValue(ability);
        return PlayerProperty(card, 1, started).getValueByProperty(strong, 60, 90, 10, 20, least);
    };
    // From 60 to 90 the value rises by 10, a third per point: 100 would give about 23.3, and 30
    // would give 0, which least lifts to 9.5.
    EXPECT_NEAR(float(tuned(60)), 10, 0.1);
    EXPECT_NEAR(float(tuned(90)), 20, 0.1);
    EXPECT_GT(tuned(100), 20) << "the line goes on";
    EXPECT_EQ(tuned(30, 9.5_x), 9.5_x);
    // The card is still at 30, where a falling line would give 30; with the larger ability first,
    // the first value comes back instead.
    EXPECT_EQ(PlayerProperty(card, 1, started).getValueByProperty(strong, 90, 60, 10, 20), 10);
}

TEST_F(Abilities, MovesFireByChanceAndDrawOnlyWhereOwned) {
    owns({{120, int(SpmoveLogicId::ShootLongKick), 100, 2}, {135, int(SpmoveLogicId::ShootLongKick), 0, 1},
          {50, int(SpmoveLogicId::FancySpmove), 100, 2}, {60, int(SpmoveLogicId::GoldDefense), 100, 1}});
    XRandom::setSeed(1);
    PlayerProperty man(card, 1, started);
    EXPECT_EQ(started, std::vector{60});
    EXPECT_TRUE(man.manager_buffer.CheckBuffer(1)) << "a defender's move works from the start";

    // A random draw moves the seed, so a draw for a move he doesn't own would throw off the
    // chances that come later.
    const uint64_t before = XRandom::running->seed;
    EXPECT_FALSE(man.CheckSpmove(SpmoveLogicId::Head));
    EXPECT_EQ(man.manager_spmove.ExecuteSpmoveBuff(std::vector{51, 52}), nullptr);
    EXPECT_EQ(XRandom::running->seed, before) << "phones would part here";

    EXPECT_FALSE(man.CheckSpmove(SpmoveLogicId::ShootLongKick)) << "the best one counts, and never fires";
    const auto fired = man.manager_spmove.ExecuteSpmoveBuff(SpmoveLogicId::ShootLongKick);
    ASSERT_EQ(fired.size(), 1u) << "here all of them may";
    EXPECT_EQ(fired[0]->id, 120);
    // 80, 10 from buff 1 since the start, and 15 from the buff 2 that 120 has just set going.
    EXPECT_EQ(man.GetPropertyValue(strong), 105);
    // Balance is already 100 with buff 1 running; asking for a situation adds the 20 of 135's buff
    // on top, though its chance is 0.
    EXPECT_EQ(man.GetPropertyValue(balance, SpmoveLogicId::ShootLongKick), 120) << "what 135 would add";
}

TEST_F(Abilities, SomeMovesAreNumbersAndNoBuffs) {
    // Needed because the fixture emptied the moves, and this test wants the game's own row for
    // 1038.
    SpmoveModule::Instance().OnGameStart();
    card.spmove_list = {1038};                         // his passes arrive half a metre a second faster
    PlayerProperty man(card, 1, started);
    const auto numbers = man.manager_spmove.GetSpmoveData(SpmoveLogicId::ScalpelSpeed);
    ASSERT_EQ(numbers.size(), 1u);
    EXPECT_EQ(numbers[0], 0.5_x);
}

TEST_F(Abilities, MoreImportantMovesAreAnnouncedFirst) {
    GameMatch match;
    MatchTeam team;
    team.statiticsData = makeOwned<MatchStatiticsData>();
    Player man;
    man.match = &match;
    man.team = &team;
    const auto show = [&](int order) {                 // its id is its order
        SpmoveConfigConfigItem row;
        row.id = row.order = order;
        SpmoveModule::Instance().mDict_spmove.insert(order, row);
        man.AddShowSpmoveId(order);
    };
    for (const int order : {5, 7, 6, 9, 9, -1}) show(order);
    // A move drops those of higher order and then joins the end: 6 pushes out 7 and keeps 5. The
    // second 9 adds no entry, nor does -1.
    EXPECT_EQ(man.showSpmoveIds, (std::vector{5, 6, 9}));
    show(2);
    EXPECT_EQ(man.showSpmoveIds, std::vector{2});
    EXPECT_EQ(team.statiticsData->fancyPassiveCount, 6);
}

TEST_F(Abilities, DifficultyMovesInSteps) {
    auto& buffs = BufferModule::Instance().mDict_buffers;
    for (int id = 5000; id <= 5010; ++id) buffs.insert(id, {id, {int(strong)}, {id - 5005}, 0, 1, 0, 0, 1000, 1000});
    PlayerProperty man(card, 1, started);
    const auto after = [&](int score, int step) {
        man.AutoDifficultyBuff(score, 5005 + step);
        return int(man.GetPropertyValue(strong)) - 80;
    };
    // Steps add up from call to call, and a score of 2 counts no more than 1: first 2, then 2 - 3
    // = -1, then -1 + 5 = 4, then 4 + 3 = 7, held at 5, the highest buff in the table.
    EXPECT_EQ(after(1, 2), 2);
    EXPECT_EQ(after(-1, 3), -1);
    EXPECT_EQ(after(2, 5), 4);
    EXPECT_EQ(after(1, 3), 5);
}

}  // namespace
