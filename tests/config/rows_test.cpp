// What the rows of the tables make of their texts.
#include <gtest/gtest.h>

#include "config/config_reader.h"
#include "config/tables/dribble.h"
#include "config/tables/files.h"
#include "config/tables/flags.h"
#include "config/tables/formation.h"
#include "config/tables/free_move.h"
#include "config/tables/lobby.h"
#include "config/tables/surroundings.h"
#include "serialization/binary.h"
#include "serialization/registry.h"

namespace {

template <class Row> Row row(const std::string& keys, const std::string& cells) {
    return parseTable<Row>("titles\ntypes\n" + keys + "\n" + cells, "test").at(0);
}

FormationAttackTranspositionConfigItem attack(const std::string& rule) {
    // Line 3, side 4 has the rule, and all others have none.
    std::string keys = "id\tcontroller", cells = "43\t3,2";
    for (int line = 1; line <= 5; ++line)
        for (int side = 0; side < 5; ++side) {
            keys += "\tposition" + std::to_string(line) + std::to_string(side);
            cells += "\t" + (line == 3 && side == 4 ? rule : "-1");
        }
    return row<FormationAttackTranspositionConfigItem>(keys, cells);
}

}  // namespace

TEST(Rows, AnswerToEveryNameInStoredData) {
    registerTables();
    for (const auto& [family, name] : missingRecords()) EXPECT_STRNE(family, "table rows") << name;
}

TEST(Rows, ArePackedInTheOrderOfTheirColumns) {
    const auto bytes = [](const auto& row) {
        Writer out;
        write(out, row);
        return std::vector<uint8_t>(out.bytes().begin(), out.bytes().end());
    };
    const auto dead = bytes(row<MatchStateDeadConfigItem>("lasts\tstate\tcrossUI", "1.5\teCornerKick\t1"));
    ASSERT_EQ(dead.size(), 4u + 11 + 4 + 1 + 1 + 3 * 4);           // the name of the state, and no flag before the row
    EXPECT_EQ(std::string(dead.begin() + 4, dead.begin() + 15), "eCornerKick");
    EXPECT_EQ(dead[16], 1536 >> 8);

    const auto arrival = bytes(row<FreeMovesArrivePointDataConfigItem>(
        "moveState\tspeed\tangle\tarriveTimeNegative", "2\t1.5\t-12.5\t0.5"));
    EXPECT_EQ(arrival, (std::vector<uint8_t>{2, 0, 6, 0, 0, 0xF4, 0xFF, 0, 0, 0, 0, 0, 0, 2}));      // -12 degrees

    const auto grid = bytes(attack("x"));
    EXPECT_EQ(std::find(grid.begin(), grid.end(), 'x') - grid.begin(), 4 + 12 + 14 * (4 + 2) + 4);
}

TEST(Rows, ReadTheRulesOfChangingPlaces) {
    auto rule = attack("2,8,0.5,1;3,1,2,1;3,2,99,0");
    rule.Init();
    EXPECT_EQ(rule.key, 4332);
    ASSERT_EQ(rule.listData.size(), 25u);
    EXPECT_FALSE(rule.listData[13]);
    ASSERT_TRUE(rule.listData[14]);
    EXPECT_EQ(rule.listData[14]->title.dis_rate.raw, 512);
    ASSERT_EQ(rule.listData[14]->datas.size(), 2u);
    EXPECT_EQ(rule.listData[14]->datas[0].line2, FormationLine(2));
    EXPECT_EQ(rule.listData[14]->datas[1].line2, FormationLine::AllLine);
    EXPECT_EQ(rule.listData[14]->datas[1].side2, FormationSide::AllPosition);
    for (const char* broken : {"", "2,8,0.5", "2,8,0.5,1;3,1,2", "2,8,0.5,1;3,1,2,x"})
        EXPECT_THROW(attack(broken).Init(), std::invalid_argument) << broken;

    std::string keys = "id";
    for (const char* group : {"1", "2", "3", "4", "5"}) keys += std::string("\tcommonTransposition") + group;
    auto common = row<FormationCommonTranspositionConfigItem>(
        keys, "43\t-1\t1,2,3,4,0.5,1,1.5,2;2,2,2,2,1,1,1,1\t-1\t-1\t-1");
    common.Init();
    EXPECT_TRUE(common.data[0].empty());
    ASSERT_EQ(common.data[1].size(), 2u);
    EXPECT_EQ(common.data[1][0].n2, FormationSide(4));
    EXPECT_EQ(common.data[1][0].dis3.raw, 1536);
}

TEST(Rows, ReadWaysToSayAnEvent) {
    struct Case { const char* text; std::vector<IntList> clips; int weight; bool onlyOne; };
    for (const auto& [text, clips, weight, onlyOne] : {Case{"12;0;0", {{12}, {}, {}}, 100, false},
                                                       Case{"1,2;3,4,5;6:30:10:1", {{1, 2}, {3, 4, 5}, {6}}, 30, true},
                                                       Case{"1,2,3;2;3,4|4;5", {{}, {2}, {3, 4}}, 100, false}}) {
        auto event = row<NarratorEventConfigItem>("type\taudiolist", std::string("1\t") + text);
        event.InitAudios();
        ASSERT_EQ(event.units.size(), 1u) << text;
        const auto& unit = event.units[0];
        EXPECT_EQ((std::vector{unit.prefixAudios, unit.playerAudios, unit.suffixAudios}), clips) << text;
        EXPECT_EQ(unit.weight, weight) << text;
        EXPECT_EQ(unit.onlyOne, onlyOne) << text;
    }
}

TEST(Rows, GiveEachSampleFootballerACard) {
    const auto people = ConfigReader::ReadCSV<FootballerConfigItem>("lobby/footballers");
    ASSERT_GE(people.size(), 36u);
    for (const FootballerConfigItem& footballer : people) {
        const PlayerPropertyConfigData card = footballer.card();
        EXPECT_EQ(card.rating(PropertyType::gk_reaction), footballer.gk_reaction);
        EXPECT_EQ(card.base_passcross, footballer.passcross);
        for (int type = 0; type < int(PropertyType::max); ++type) {
            EXPECT_GE(card.rating(PropertyType{type}), 180) << card.cloth_name;
            EXPECT_LE(card.rating(PropertyType{type}), 290) << card.cloth_name;
        }
    }
}

TEST(Rows, BlendTheSpeedOfADribble) {
    const auto touch = row<DribbleKickAreaDataConfigItem>(
        "dribblelimit \tDribbleSpeedmin_Dirctionmin_00\tDribbleSpeedmin_Dirctionmin_01\tDribbleSpeedmin_Dirctionmin_10"
        "\tDribbleSpeedmin_Dirctionmin_11\tDribbleSpeedmin_Dirctionmax_11\tLowSpeedmin_Dirctionmax_10",
        "3\t1\t2\t3\t4\t8\t5");
    EXPECT_EQ(touch.dribblelimit, 3);
    EXPECT_EQ(touch.getKickSpeed(TarKickSpeedType::Normal, 0, 0, 1), 2);
    EXPECT_EQ(touch.getKickSpeed(TarKickSpeedType::Normal, 0, 1, 0), 3);
    EXPECT_EQ(touch.getKickSpeed(TarKickSpeedType::Normal, XNumber::half, 1, 2), 6);
    EXPECT_EQ(touch.getKickSpeed(TarKickSpeedType::Low, 1, 1, 0), 5);
}

TEST(Rows, SayForEachTouchOfADribblerWhenADefenderReacts) {
    const auto reactions = ConfigReader::ReadCSV<DribbleReactionFrameConfigItem>("match/DribbleReactionFrame");
    for (const auto& touch : ConfigReader::ReadCSV<DribbleKickAreaDataConfigItem>("match/DribbleKickAreaData"))
        EXPECT_TRUE(std::ranges::count(reactions, touch.id, &DribbleReactionFrameConfigItem::id)) << touch.id;
}
