/*
 * Checks what the ENUM and FIELDS macros record about a type, and that members can be changed
 * through that description alone. Field gives the address of a member in an object, and its type
 * offers the operations for lists and for holders such as optionals and pointers.
 */
#include "serialization/fields.h"

#include <gtest/gtest.h>

namespace {

// Unset values count on from the one before: none is 0, both is 17, and last shares that 17.
ENUM(Foot, left = -1, none, right = 0x10, both, last = both)

struct Named {
    virtual ~Named() = default;
    std::string name;
    FIELDS(Named, name)
};

struct Shot : Named {
    int power = 3;
    // Not listed in FIELDS, so the walk over the names below does not meet it.
    bool struck = false;
    std::vector<std::optional<Foot>> feet;
    std::unique_ptr<Named> keeper;
    FIELDS_WITH_BASE(Shot, Named, (power, .column = "Power ", .stored = Stored::int16), feet, keeper)
};

}  // namespace

TEST(Fields, NamesFollowTheDeclaration) {
    EXPECT_EQ(nameOf(Foot::none), "none");
    // Where two names share a value, the first one declared is given back, though both can be
    // read.
    EXPECT_EQ(nameOf(Foot::last), "both");
    EXPECT_EQ(valueOf<Foot>("last"), Foot::both);
    EXPECT_EQ(valueOf<Foot>("right"), static_cast<Foot>(16));
    EXPECT_FALSE(valueOf<Foot>("Right"));
    EXPECT_THROW(EnumNames("a = 1 << 3"), std::logic_error);
}

TEST(Fields, ReachTheMembersOfARecordAndItsBase) {
    Shot shot;
    std::string names;
    eachField(Shot::fieldList(), [&](const Field& field) { names += std::string(field.name) + " "; });
    EXPECT_EQ(names, "name power feet keeper ");

    const Field& power = *findField(Shot::fieldList(), "power");
    EXPECT_STREQ(power.notes.column, "Power ");
    EXPECT_EQ(power.notes.stored, Stored::int16);
    *static_cast<int*>(power.of(&shot)) = 9;
    EXPECT_EQ(shot.power, 9);

    const Field& feet = *findField(Shot::fieldList(), "feet");
    // Works without knowing the element type: the list grows to two empty optionals, then the
    // holder makes a Foot inside the second and returns its address.
    feet.type->list->resize(feet.of(&shot), 2);
    *static_cast<Foot*>(feet.type->item->holder->make(feet.type->list->at(feet.of(&shot), 1))) = Foot::right;
    EXPECT_FALSE(shot.feet[0]);
    EXPECT_EQ(shot.feet[1], Foot::right);

    const Field& keeper = *findField(Shot::fieldList(), "keeper");
    // The keeper becomes the owner. The cast comes first because the pointer loses its type on the
    // way in and must be the address of a Named.
    keeper.type->holder->take(keeper.of(&shot), static_cast<Named*>(new Shot));
    EXPECT_EQ(keeper.type->item->record().actualType(shot.keeper.get()), typeid(Shot));
}
