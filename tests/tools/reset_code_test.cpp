#include "tools/reset_code/reset_code.h"

#include <gtest/gtest.h>

#include "match/observed.h"

namespace {

struct Lamp { int colour = 0; FIELDS(Lamp, colour) };
struct Stand { float slope = 0.5f; FIELDS(Stand, slope) };
struct Hall : Stand {
    XNumber height = XNumber::create_row(1536);
    bool open = true;                                  // neither recorded nor marked
    XVector2 exit{1, 2};
    XProperty<bool> full{true};
    std::vector<int> seats{1, 2};
    std::vector<std::unique_ptr<Lamp>> lamps;
    std::unique_ptr<Hall> next;
    int number = 4, rows = 5;
    FIELDS_WITH_BASE(Hall, Stand, height, open, exit, full, seats, lamps, next, number, rows)
};

struct ResetCodeTest : testing::Test {
    const XReseter::Marks before = XReseter::marks;
    ~ResetCodeTest() override { XReseter::marks = before; }
};

}  // namespace

TEST_F(ResetCodeTest, RecordsWhatTheSampleHolds) {
    XReseter::marks = {{"Hall.seats", XResetType::Clear}, {"Hall.lamps", XResetType::Children_List}, {"Hall.next", XResetType::DoReset},
                       {"Hall.number", XResetType::NoReset}, {"Hall.rows", XResetType::Function}};
    Hall hall;
    hall.lamps.push_back(std::make_unique<Lamp>());
    hall.next = std::make_unique<Hall>();              // has no lamps: nobody asks it
    XReseter::retMap.clear();
    XReseter::parse_class(&hall, Hall::fieldList());
    ASSERT_EQ(XReseter::retMap.size(), 3u);
    EXPECT_EQ(XReseter::parse(XReseter::retMap.at(&Hall::fieldList()), XTemplate("#PROCESS##IF_VALUE##VAR_NAME# = #VAR_VALUE##END_VALUE#"
        "#IF_PROPERTY##VAR_NAME#(#VAR_VALUE#)#END_PROPERTY##IF_CLEAR#no #VAR_NAME##END_CLEAR##IF_BASETYPE#as #VAR_TYPE##END_BASETYPE#"
        "#IF_CHILD##VAR_TYPE# #VAR_NAME##END_CHILD##IF_CHILDREN_LIST##VAR_TYPE#s #VAR_NAME##END_CHILDREN_LIST#"
        "#IF_FUNCTION#by hand: #VAR_NAME##END_FUNCTION##IF_NULL##END_NULL##IF_CHILDREN_ARRAY##END_CHILDREN_ARRAY#\n#PROCESS#")),
        "as Stand\nheight = XNumber::create_row(1536)\nexit = XVector2{XNumber::create_row(1024), XNumber::create_row(2048)}\n"
        "full(true)\nno seats\nLamps lamps\nHall next\nby hand: rows");
    EXPECT_EQ(XReseter::parse(XReseter::retMap.at(&Hall::fieldList()), XTemplate("#LOOP_FIELDS##IF_NOTHING##VAR_NAME##IF_CHILDREN#[]#END_CHILDREN#;#END_NOTHING##LOOP_FIELDS#"
        " #LOOP_CONSTRUCTOR##IF_NOTHING##IF_CHILD#new #VAR_NAME##END_CHILD##END_NOTHING##LOOP_CONSTRUCTOR#")), "height;exit;lamps[];next; new next");

    hall.lamps.clear();
    XReseter::retMap.clear();
    EXPECT_THROW(XReseter::parse_class(&hall, Hall::fieldList()), std::logic_error);
}
