/*
 * Pins down the binary form of values byte by byte, then checks that odd but legal input is read
 * and impossible input is refused with an exact message. Writing is compared as hex text from
 * `stored`; reading starts from hex text that `bytesOf` turns into bytes for a Reader. The last
 * test has Filler fill one large record, checks its round trip and reads 10,000 damaged copies.
 * Commands are found by their registered names, so registerTestRecords has to run before they are
 * written or read.
 */
#include "serialization/binary.h"

#include <gtest/gtest.h>

#include <random>

#include "serialization/filled.h"
#include "serialization/half.h"
#include "serialization/values.h"

namespace {

ENUM(Camp, A = 1, B = 2)
ENUM_OF(Foot, int8_t, left = -1, right = 1)

struct KeyValue {
    int key = 0, value = 0;
    FIELDS(KeyValue, key, value)
};

// Being stored as a value drops the leading presence byte: in a vector, {1, 2, 3} takes 12 bytes,
// where a KeyValue takes 1 + 8.
struct Job {
    int type = 0, from = 0, to = 0;
    static constexpr bool storedAsValue = true;
    FIELDS(Job, type, from, to)
};

struct Row {
    Camp camp = Camp::A;
    Foot foot = Foot::right;
    vec2 speed;
    int state = 0;
    XNumber angle;
    static constexpr bool storedAsValue = true;
    FIELDS(Row, (camp, .byName = true), foot, (speed, .stored = Stored::half), (state, .stored = Stored::uint8),
           (angle, .stored = Stored::whole16))
};

struct Command {
    using Family = Command;
    virtual ~Command() = default;
    FIELDS(Command)
};
struct CmdCard : Command {
    int playerId = 0;
    FIELDS_WITH_BASE(CmdCard, Command, playerId)
};
// Must stay out of registerTestRecords, because BytesAreAsAgreed expects that writing it fails.
struct CmdUnknown : Command { FIELDS_WITH_BASE(CmdUnknown, Command) };

struct Input {
    uint32_t operation = 0;
    std::unique_ptr<Command> command;
    static constexpr bool storedAsValue = true;
    FIELDS(Input, operation, command)
};

// Contains itself through `more`, so whoever fills it must limit the depth. Filler gives each list
// two items on three levels, which makes 1 + 2 + 4 + 8 = 15 of these.
struct Everything {
    bool on = false;
    int8_t tiny = 0;
    int64_t large = 0;
    double precise = 0;
    Camp camp = Camp::A;
    std::string name = "nobody";
    KeyValue inner{7, 8};
    std::array<KeyValue, 2> pair;
    std::optional<KeyValue> maybe;
    std::optional<Input> input;
    std::optional<int> number;
    std::vector<KeyValue> list;
    std::vector<std::optional<KeyValue>> gaps;
    std::vector<Job> jobs;
    std::deque<bool> flags;
    std::vector<std::vector<std::string>> texts;
    std::vector<Everything> more;
    std::unique_ptr<Command> command;
    Row row;
    // Left out of the binary form, so a record read back has the default 3 here. The round trip
    // below compares bytes and does not see it.
    int notStored = 3;
    FIELDS(Everything, on, tiny, large, precise, camp, name, inner, pair, maybe, input, number, list, gaps, jobs, flags,
           texts, more, command, row, (notStored, .inBinary = false))
};

struct Chain {
    std::unique_ptr<Chain> next;
    FIELDS(Chain, next)
};

// KeyValue is registered although it is no Command: one test needs a name that is known but
// belongs outside the family.
void registerTestRecords() { registerRecords<KeyValue, CmdCard, Everything>(); }

}  // namespace

TEST(Binary, BytesAreAsAgreed) {
    registerTestRecords();
    EXPECT_EQ(stored(true), "01");
    EXPECT_EQ(stored(-1), "FF FF FF FF");
    EXPECT_EQ(stored(int16_t(-2)), "FE FF");
    EXPECT_EQ(stored(1.0f), "00 00 80 3F");
    EXPECT_EQ(stored(std::string("abc")), "03 00 00 00 61 62 63");
    EXPECT_EQ(stored(std::vector<int>{1, 2, 3}), "03 00 00 00 01 00 00 00 02 00 00 00 03 00 00 00");
    EXPECT_EQ(stored(std::array<int16_t, 2>{1, 2}), "01 00 02 00");
    // A record starts with 00 when it is present and with 01 when it is absent, the reverse of a
    // plain bool, where true is 01.
    EXPECT_EQ(stored(KeyValue{5, -1}), "00 05 00 00 00 FF FF FF FF");
    EXPECT_EQ(stored(std::optional<KeyValue>()), "01");
    EXPECT_EQ(stored(std::vector<KeyValue>{{1, 2}}), "01 00 00 00 00 01 00 00 00 02 00 00 00");
    EXPECT_EQ(stored(std::vector<Job>{{1, 2, 3}}), "01 00 00 00 01 00 00 00 02 00 00 00 03 00 00 00");
    // Without a presence byte, an empty optional of such a record is told by four zero bytes
    // instead of 01.
    EXPECT_EQ(stored(std::optional<Job>()), "00 00 00 00");
    // Each coordinate is a 32-bit count of 1/1024: 1 becomes 1024, or 0x400, and 3 becomes 0xC00.
    EXPECT_EQ(stored(XVector3(1, 2, 3)), "00 04 00 00 00 08 00 00 00 0C 00 00");
    EXPECT_EQ(stored(std::vector<XQuat48>{XQuaternion(0, 0, 0, 1)}), "01 00 00 00 00 00 00 00 40 00");
    mat4 moved;
    moved.w = {1, 2, 3, 1};
    // A byte takes three characters in the hex text, so this skips 48 bytes, the first three
    // columns, and leaves `w`.
    EXPECT_EQ(stored(moved).substr(48 * 3), "00 00 80 3F 00 00 00 40 00 00 40 40 00 00 80 3F");
    // Sixteen bytes in field order: the name "B" with its length, the foot as a four-byte -1
    // despite its int8_t, two halves, one byte for 200, and 5 in two bytes with the fraction
    // dropped.
    EXPECT_EQ(stored(Row{Camp::B, Foot::left, {1, -2}, 200, XNumber(5, 200)}), "01 00 00 00 42 FF FF FF FF 00 3C 00 C0 C8 05 00");

    Input input{7, nullptr};
    EXPECT_EQ(stored(input), "07 00 00 00 00 00 00 00");
    auto card = std::make_unique<CmdCard>();
    card->playerId = 9;
    input.command = std::move(card);
    // The 0x10 counts what follows it: 4 for the length of the name, 7 for "CmdCard", 1 for
    // presence and 4 for playerId. No command at all is a count of zero.
    EXPECT_EQ(stored(input), "07 00 00 00 10 00 00 00 07 00 00 00 43 6D 64 43 61 72 64 00 09 00 00 00");
    input.command = std::make_unique<CmdUnknown>();
    EXPECT_EQ(stored(input).substr(0, 6), "failed");

    Writer out;
    // Seven bits go into each byte, lowest first, and the top bit says that more follow: 300 is 2
    // * 128 + 44, hence AC 02.
    for (const uint64_t value : {uint64_t(0), uint64_t(300), uint64_t(UINT32_MAX), UINT64_MAX}) out.varuint(value);
    EXPECT_EQ(hexOf(out.bytes()), "00 AC 02 FF FF FF FF 0F FF FF FF FF FF FF FF FF FF 01");
}

TEST(Binary, ReadsWhatOthersMayWrite) {
    registerTestRecords();
    const auto readHex = [](std::string_view hex, auto&& action) {
        const auto bytes = bytesOf(hex);
        Reader in(bytes);
        action(in);
        EXPECT_TRUE(in.ok()) << in.error();
        EXPECT_EQ(in.left(), 0u);
    };
    // Any byte but zero counts as true.
    readHex("FF 02 00", [](Reader& in) { EXPECT_TRUE(in.flag() && in.flag() && !in.flag()); });
    // The fifth byte still asks for more and carries bits beyond 32; reading ends there and drops
    // them.
    readHex("FF FF FF FF FF", [](Reader& in) { EXPECT_EQ(in.varuint32(), UINT32_MAX); });
    readHex("FF FF FF FF FF FF FF FF FF FF", [](Reader& in) { EXPECT_EQ(in.varuint64(), UINT64_MAX); });
    readHex("03 00 00 00 61 62 63", [](Reader& in) { in.skipText(); });
    // A cut-off character counts as one mistake, stray and overlong bytes as one each.
    readHex("08 00 00 00 C3 A9 E2 82 41 FF C0 80", [](Reader& in) { EXPECT_EQ(in.text(), "é\uFFFDA\uFFFD\uFFFD\uFFFD"); });
    // An absent record leaves the member as its constructor made it.
    readHex("02 00 00 00 01 00 05 00 00 00 06 00 00 00", [](Reader& in) {
        const auto list = read<std::vector<KeyValue>>(in);
        EXPECT_TRUE(list.at(0).key == 0 && list.at(1).value == 6);
    });
    // A command may only be a command: anything else that is known counts as none, and is skipped.
    readHex("07 00 00 00 15 00 00 00 08 00 00 00 4B 65 79 56 61 6C 75 65 00 05 00 00 00 FF FF FF FF", [](Reader& in) {
        // The block is 0x15 = 21 bytes long, 4 + 8 for the name and 1 + 8 for the record. The
        // check in readHex that nothing is left shows that it was skipped whole.
        EXPECT_EQ(read<Input>(in).command, nullptr);
    });
}

TEST(Binary, HalfFloats) {
    // Extra bits are cut off, not rounded: 65535 stays at the largest half, 0x7BFF, and only 70000
    // becomes infinity. A NaN whose set bits are all cut off becomes infinity too.
    const std::pair<float, uint16_t> cases[] = {
        {0.5f, 0x3800}, {-2.0f, 0xC000}, {1 + 0x1p-10f, 0x3C01}, {1 + 0x1p-11f, 0x3C00}, {0x1p-24f, 1}, {0x1p-25f, 0},
        {-0.0f, 0x8000}, {65504.0f, 0x7BFF}, {65535.0f, 0x7BFF}, {70000.0f, 0x7C00}, {0x1p-15f, 0x0200},
        {std::bit_cast<float>(0x7F800001), 0x7C00}, {std::bit_cast<float>(0x7FC00000), 0x7E00}};
    for (const auto& [single, half] : cases) EXPECT_EQ(HalfHelper::SingleToHalf(single), half) << single;
    // Covers the NaNs as well, since bit patterns are compared and not floats.
    for (int half = 0; half < 0x10000; ++half) ASSERT_EQ(HalfHelper::SingleToHalf(HalfHelper::HalfToSingle(uint16_t(half))), half);
}

TEST(Binary, RefusesWhatCannotBe) {
    registerTestRecords();
    // The second case fails before an item is read: five records need at least a byte each, and
    // two bytes are left. In the third, the presence byte is read and then three bytes remain for
    // a four-byte int.
    const std::pair<const char*, const char*> cases[] = {
        {"FF FF FF FF", "byte 4: negative count"},
        {"05 00 00 00 00 00", "byte 4: a count larger than the data"},
        {"01 00 00 00 00 05 00 00", "byte 5: the data ends too early"},
    };
    for (const auto& [hex, error] : cases) {
        const auto bytes = bytesOf(hex);
        Reader in(bytes);
        read<std::vector<KeyValue>>(in);
        EXPECT_EQ(in.error(), error);
        // After a failure numbers read as zero, so callers may check for the error once at the
        // end.
        EXPECT_EQ(in.number<int>(), 0);
    }
    // Ten million absent records in ten million bytes would take gigabytes.
    std::vector<uint8_t> absent(4 + 10'000'000, 1);
    // The count passes the comparison with the data size, as there is one byte for each record; a
    // different limit has to stop this one.
    Writer count;
    count.count(10'000'000);
    std::ranges::copy(count.bytes(), absent.begin());
    Reader in(absent);
    EXPECT_TRUE(read<std::vector<Everything>>(in).empty());
    EXPECT_FALSE(in.ok());

    const std::vector<uint8_t> endless(1'000'000);       // each zero says that one more follows
    Reader chain(endless);
    read<Chain>(chain);
    // Reading gives up after 201 of the million bytes, long before the recursion could use up the
    // stack.
    EXPECT_EQ(chain.error(), "byte 201: nested too deeply");

    const auto unknown = bytesOf("07 00 00 00 08 00 00 00 03 00 00 00 41 42 43 00");
    Reader other(unknown);
    read<Input>(other);
    // Byte 15 lies just behind the name: 4 for operation, 4 for the block size, 4 for the length
    // and 3 letters.
    EXPECT_EQ(other.error(), "byte 15: no Command has the name \"ABC\"");
}

TEST(Binary, SurvivesTenThousandMutations) {
    registerTestRecords();
    Everything everything;
    Filler().fill(typeOf<Everything>, &everything);
    Writer out;
    write(out, everything);
    ASSERT_TRUE(out.ok()) << out.error();
    const std::vector<uint8_t> whole(out.bytes().begin(), out.bytes().end());
    {
        Reader in(whole);
        const auto back = read<Everything>(in);
        ASSERT_TRUE(in.ok()) << in.error();
        Writer again;
        write(again, back);
        // Comparing the bytes of a second writing needs no equality operator and allows for fields
        // that are stored with less precision.
        ASSERT_EQ(hexOf(again.bytes()), hexOf(whole));
    }
    // A fixed seed makes the same damage in each run, so a failing round can be repeated.
    std::mt19937 random(1);
    int refused = 0;
    for (int round = 0; round < 10'000; ++round) {
        std::vector<uint8_t> bytes = whole;
        // One to three bytes change per round. A quarter of the new values is 255, which turns
        // counts negative or huge more often than plain chance would.
        for (int change = 0; change < 1 + round % 3; ++change) bytes[random() % bytes.size()] = uint8_t(random() % 4 ? random() : 255);
        if (round % 5 == 0) bytes.resize(random() % bytes.size());
        Reader in(bytes);
        read<Everything>(in);
        refused += !in.ok();
    }
    // Shows that the damage reaches the checks; without it, a reader that accepts everything would
    // pass.
    EXPECT_GT(refused, 1000);
}
