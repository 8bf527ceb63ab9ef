/*
 * Checks the forms in which a value travels with the name of its type, and the access to fields by
 * name. The first test writes values through XBufferFactory and reads them back, either by a given
 * name or as a member of a family. The second sets and gets single fields and compares the JSON
 * dumps. Both register the records first, as the names are looked up there.
 */
#include "serialization/by_name.h"

#include <gtest/gtest.h>

#include "serialization/filled.h"
#include "serialization/values.h"

namespace {

ENUM(Mood, calm = 1, angry = 2)

struct Pair {
    int key = 0, value = 0;
    FIELDS(Pair, key, value)
};
struct Fan {
    using Family = Fan;
    virtual ~Fan() = default;
    Mood mood = Mood::angry;
    FIELDS(Fan, mood)
};
struct Drummer : Fan {
    XNumber loudness{1, 500};
    std::vector<int> beats{1, 2};
    Pair pair;
    std::unique_ptr<Fan> friendOfHis;
    FIELDS_WITH_BASE(Drummer, Fan, loudness, beats, pair, friendOfHis)
};

}  // namespace

TEST(ByName, ValuesAreWrittenWithTheNameOfTheirType) {
    registerRecords<Pair, Fan, Drummer>();
    const auto named = [](const auto& value) {
        Writer out;
        XBufferFactory::serialize(value, out);
        return hexOf(out.bytes());
    };
    // The name comes first with its length, then the usual binary form; an int goes by the name
    // "Int32" and has no presence byte.
    EXPECT_EQ(named(Pair{5, -1}), "04 00 00 00 50 61 69 72 00 05 00 00 00 FF FF FF FF");
    EXPECT_EQ(named(7), "05 00 00 00 49 6E 74 33 32 07 00 00 00");

    const auto bytes = bytesOf("00 05 00 00 00 FF FF FF FF 00 3C 07 00 00 00");
    Reader in(bytes);
    // Both read from the same Reader, so their order matters: Pair takes 9 of the 15 bytes and
    // half takes 2, which leaves 4.
    const AnyValue pair = XBufferFactory::deserialize("Pair", in), half = XBufferFactory::deserialize("half", in);
    EXPECT_TRUE(pair.as<Pair>() && pair.as<Pair>()->value == -1 && !pair.as<int>());
    EXPECT_EQ(*half.as<float>(), 1);
    EXPECT_EQ(in.left(), 4u);
    EXPECT_FALSE(XBufferFactory::deserialize("Int", in).value);      // letter case counts
    EXPECT_FALSE(in.ok());

    Writer out;
    XBufferFactory::serialize(Drummer(), out);
    XBufferFactory::serialize(Pair(), out);
    Reader members(out.bytes());
    EXPECT_TRUE(dynamic_cast<Drummer*>(XBufferFactory::deserialize<Fan>(members).get()));
    // The Pair is known but is no Fan, which is an error here, whereas a command of a wrong kind
    // inside a record is skipped.
    EXPECT_FALSE(XBufferFactory::deserialize<Fan>(members));         // no fan
    EXPECT_FALSE(members.ok());
}

TEST(ByName, FieldsAndDumps) {
    registerRecords<Pair, Fan, Drummer>();
    Drummer drummer;
    objectExtension::setField(drummer, "mood", "calm");
    // Replaces the whole list: the dump below shows 3 alone, without the default 1 and 2.
    objectExtension::setField(drummer, "beats", parseJson("[3]"));
    // An enumeration is set by its name but comes back as its number.
    EXPECT_EQ(objectExtension::getField(drummer, "mood").asInt(), 1);
    EXPECT_THROW(objectExtension::getField(drummer, "volume"), JsonError);

    drummer.friendOfHis = std::make_unique<Fan>();
    // Numbers are dumped as quoted text. Only the friend gets a "type", because he is held by a
    // pointer to his family; the outer record has none.
    EXPECT_EQ(XJsonReflection::serialize("one", drummer),
              "\"one\":{\n\t\"mood\":\"calm\",\n\t\"loudness\":\"1.500\",\n\t\"beats\":[\n\t\t\"3\"\n\t],\n"
              "\t\"pair\":{\n\t\t\"key\":\"0\",\n\t\t\"value\":\"0\"\n\t},\n"
              "\t\"friendOfHis\":{\n\t\t\"type\":\"Fan\",\n\t\t\"mood\":\"angry\"\n\t}\n}");
    EXPECT_EQ(XJsonReflection::serialize("a", std::vector<int>{1, 2}), "\"a\":[\n\t\"1\",\n\t\"2\"\n]");
    EXPECT_EQ(ProtoBufExtension::ToJson(Fan()), R"({"mood":"angry"})");
}
