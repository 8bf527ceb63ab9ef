#include "config/table.h"

#include <gtest/gtest.h>

namespace {

ENUM(Half, first = 1, second = 2)

struct Row {
    int id = 7;
    XNumber speed;
    Half half{};
    bool on = true;
    std::vector<int> ids;
    std::vector<XNumber> factors;
    std::vector<XVector2> points;
    std::vector<std::string> names;
    XVector3 place;
    FIELDS(Row, id, (speed, .column = "speed "), (half, .byName = true), on, ids, factors, points, names, place)
};

const std::string head = "titles\ntypes\nid\tspeed \thalf\ton\tids\tfactors\tpoints\tnames\tplace\n";

std::string failure(const std::string& line) {
    try {
        parseTable<Row>(head + line, "match/Test");
    } catch (const TableError& error) {
        return error.what();
    }
    return "read";
}

}  // namespace

TEST(Table, ReadsEveryKindOfColumn) {
    const auto rows = parseTable<Row>(
        "\r\n" + head + "#3\t1\n 12 \t2.333\tsecond\tTRUE\t1,,2,\t1.5,-0.25\t1,2;3,4\ta,,b\\n\t(1,0.5,2)\r\n\r\n1.5\t\t1\n", "match/Test");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].id, 12);
    EXPECT_EQ(rows[0].speed.raw, 2388);
    EXPECT_EQ(rows[0].half, Half::second);
    EXPECT_TRUE(rows[0].on);
    EXPECT_EQ(rows[0].ids, (std::vector{1, 2}));
    EXPECT_EQ(rows[0].factors[1].raw, -256);
    EXPECT_EQ(rows[0].points[1], XVector2(3, 4));
    EXPECT_EQ(rows[0].names, (std::vector<std::string>{"a", "", "b\n"}));
    EXPECT_EQ(rows[0].place.y.raw, 512);
    EXPECT_EQ(rows[1].id, 0);                          // what cannot be read as a whole number is 0, not the default
    EXPECT_FALSE(rows[1].on);
    EXPECT_TRUE(rows[1].ids.empty());
}

TEST(Table, NamesTheCellThatIsWrong) {
    EXPECT_NE(failure("1\t1.").find("match/Test line 4, column speed "), std::string::npos);
    EXPECT_NE(failure("1\t1\tthird").find("column half"), std::string::npos);
    EXPECT_NE(failure("1\t1\t1\t1\t1,x").find("column ids"), std::string::npos);
    EXPECT_NE(failure("1\t1\t1\t1\t\t1,2,").find("column factors"), std::string::npos);
    EXPECT_NE(failure("1\t1\t1\t1\t\t\t1,2;").find("column points"), std::string::npos);
    EXPECT_EQ(failure("1\t1\t1"), "read");
}

TEST(Table, ArraysKeepThePlaceOfComments) {
    const auto rows = parseTable<Row>(head + "5\t\t1\n#6\n7\t\t1\n", "t", true);
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows[2].id, 7);
}

TEST(Table, KeysOfTypedReadersAndOfTablesInMemoryCountDifferently) {
    const std::string text = "t\nt\nid\t\tname\n1\tx\ty";
    eachTableRow(text, [](const LineData& line, RowPlace) { EXPECT_EQ(line.GetString("name"), "x"); });
    TableData table(text);
    EXPECT_EQ(table.GetLine(0)->GetString("name"), "y");
    EXPECT_EQ(table.GetLine(1), nullptr);
    table.AddNewLine().set("name", std::string("two\nlines"));
    EXPECT_EQ(table.Serialize(), text + "\n\t\ttwo\\nlines");
    EXPECT_EQ(TableData(table.Serialize()).GetLine(1)->GetString("name"), "two\nlines");
    EXPECT_THROW(TableData("t\nt\na\ta\n"), TableError);
}
