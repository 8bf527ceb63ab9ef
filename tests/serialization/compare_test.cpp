/*
 * Checks the text with which firstDifference names the first mismatch of two values: the path,
 * then the left and the right side, or nothing if they are equal. One test walks through nested
 * records and lists, the other through pointers to members of a family.
 */
#include "serialization/compare.h"

#include <gtest/gtest.h>

#include "serialization/registry.h"
#include "serialization/values.h"

namespace {
struct Man { int id = 0; XVector2 place; std::optional<int> card; FIELDS(Man, id, place, card) };
struct Side { std::string name; std::vector<Man> men; FIELDS(Side, name, men) };
struct Order {
    using Family = Order;
    virtual ~Order() = default;
    FIELDS(Order)
};
struct Stop : Order { FIELDS_WITH_BASE(Stop, Order) };
struct Sprint : Order {
    int speed = 1;
    FIELDS_WITH_BASE(Sprint, Order, speed)
};
}  // namespace

TEST(Compare, NamesTheFirstFieldThatDiffers) {
    const Side home{"home", {{1, {2, 3}, {}}, {2, {0, 0}, {}}}};
    EXPECT_EQ(firstDifference(home, home), "");
    Side other = home;
    other.men[1].card = 1;
    EXPECT_EQ(firstDifference(home, other), "men[1].card: absent, present");
    // The card of men[1] still differs, but men[0] is visited earlier and wins.
    other.men[0].place.y = 4;
    EXPECT_EQ(firstDifference(home, other).substr(0, 13), "men[0].place:");
    other.men.pop_back();
    // Lengths are compared before items, so the differing place in men[0] is no longer reported.
    EXPECT_EQ(firstDifference(home, other), "men.length: 2, 1");
}

TEST(Compare, LooksIntoTheMembersOfAFamily) {
    registerRecords<Stop, Sprint>();
    const std::shared_ptr<Order> stop = std::make_shared<Stop>(), run = std::make_shared<Sprint>(), faster = std::make_shared<Sprint>();
    static_cast<Sprint&>(*faster).speed = 2;
    EXPECT_EQ(firstDifference(run, faster), "speed: 1, 2");
    // The path before the colon is empty, since the pointers themselves are the values compared.
    EXPECT_EQ(firstDifference(stop, run), ": Stop, Sprint");
    // Two separate objects count as equal: what they hold is compared, not their addresses.
    EXPECT_EQ(firstDifference(run, std::shared_ptr<Order>(std::make_shared<Sprint>())), "");
}
