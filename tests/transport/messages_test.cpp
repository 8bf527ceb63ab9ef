#include <random>

#include "net/protocol/footballer_messages.h"
#include "net/protocol/lobby_records.h"
#include "net/protocol/match_report.h"
#include "net/protocol/matchmaking_messages.h"
#include "net/protocol/registry.h"
#include "net/protocol/room_messages.h"
#include "serialization/filled.h"

using namespace msg_struct;

// ---- every kind of value, against bytes that were worked out by hand ----

namespace {

ENUM(Mood, none = 0, glad = -1)

struct Inner : Message {
    int x = 0, level = 1;
    MESSAGE_PART(Inner, x, level)
};
struct Everything : Message {
    int whole = 0;
    uint32_t natural = 0;
    int64_t large = 0;
    bool yes = false;
    Mood mood = Mood::none;
    float real = 0;
    double fine = 0;
    std::string text;
    std::vector<uint8_t> bytes;
    std::optional<Inner> inner;
    std::vector<Inner> inners;
    std::vector<int> numbers, block;
    XVector3 place;                                    // of the match
    std::deque<bool> flags;
    int must = 0;
    MESSAGE_PART(Everything, whole, natural, large, yes, mood, real, fine, text, (bytes, .number = 16), inner, inners,
                 numbers, (block, .packed = true), flags, (must, .required = true), place)
};

template <class M> std::string wire(const M& message) { return hexOf(encode(message)); }
template <class M> std::string failure(std::string_view bytes) {
    try { decode<M>(bytesOf(bytes)); } catch (const std::exception& error) { return error.what(); }
    return "";
}

}  // namespace

TEST(Messages, HaveTheBytesOfTheWireFormat) {
    EXPECT_EQ(wire(Everything{}), "B0 01 00") << "a required field goes out with its default too";
    const auto expect = [](auto change, const std::string& bytes) {
        Everything message;
        change(message);
        const std::string all = bytes + " B0 01 00";
        EXPECT_EQ(wire(message), all);
        EXPECT_EQ(wire(decode<Everything>(bytesOf(all))), all);
    };
    expect([](auto& m) { m.whole = 300; }, "08 AC 02");
    expect([](auto& m) { m.whole = -2; }, "08 FE FF FF FF FF FF FF FF FF 01");
    expect([](auto& m) { m.natural = 0xFFFFFFFF; }, "10 FF FF FF FF 0F");
    expect([](auto& m) { m.large = int64_t(1) << 40; }, "18 80 80 80 80 80 20");
    expect([](auto& m) { m.yes = true, m.mood = Mood::glad; }, "20 01 28 FF FF FF FF FF FF FF FF FF 01");
    expect([](auto& m) { m.real = 1.5f, m.fine = -2; }, "35 00 00 C0 3F 39 00 00 00 00 00 00 00 C0");
    expect([](auto& m) { m.text = "Tor", m.bytes = {0, 255}; }, "42 03 54 6F 72 82 01 02 00 FF");
    expect([](auto& m) { m.inner = Inner{.x = 1}; }, "8A 01 02 08 01");
    expect([](auto& m) { m.inner = Inner{}; }, "8A 01 00");
    expect([](auto& m) { m.inners = {{.level = 0}, {}}; }, "92 01 02 10 00 92 01 00");
    expect([](auto& m) { m.numbers = {0, 7}; }, "98 01 00 98 01 07");
    expect([](auto& m) { m.block = {0, 300}; }, "A2 01 03 00 AC 02");
    expect([](auto& m) { m.flags = {true, false}; }, "A8 01 01 A8 01 00");
    Everything placed;
    placed.place = {XNumber::create_row(3), 0, XNumber::create_row(-1)};
    EXPECT_EQ(wire(placed), "B0 01 00 BA 01 0D 08 03 18 FF FF FF FF FF FF FF FF FF 01");
    EXPECT_EQ(decode<Everything>(encode(placed)).place, placed.place);
}

TEST(Messages, AreReadAsTheWireFormatAllows) {
    const auto read = [](const char* bytes) { return decode<Everything>(bytesOf(std::string(bytes) + " B0 01 05")); };
    EXPECT_EQ(read("9A 01 03 01 AC 02").numbers, (std::vector{1, 300})) << "a block where we would write single ones";
    EXPECT_EQ(read("A0 01 01 A0 01 02").block, (std::vector{1, 2})) << "and the other way round";
    EXPECT_EQ(read("08 01 10 02 08 03").whole, 3) << "the last one counts, in any order";
    const auto twoParts = read("8A 01 02 08 01 8A 01 02 10 09").inner;
    EXPECT_EQ(twoParts->x * 10 + twoParts->level, 19) << "two parts of one record";
    EXPECT_EQ(decode<Inner>({}).level, 1);

    // What only newer servers know, or hold in another form, comes back behind the rest.
    EXPECT_EQ(wire(decode<Inner>(bytesOf("18 05 08 01 22 01 41 0A 00 2D 01 02 03 04"))),
              "08 01 18 05 22 01 41 0A 00 2D 01 02 03 04");
    EXPECT_EQ(wire(decode<Rs2CNotice_ExitRoom>(bytesOf("08 07 10 02"))), "10 02 08 07");
}

TEST(Messages, SayWhereBadBytesLie) {
    EXPECT_EQ(failure<Everything>("08 01"), "") << "a server need not write what is zero";
    EXPECT_EQ(failure<Inner>("08 80"), "Inner: byte 2: the data ends too early");
    EXPECT_EQ(failure<Inner>("08 01 1A 7F 00"), "Inner: byte 4: a block that is longer than what it stands in");
    EXPECT_EQ(failure<Inner>("0B"), "Inner: byte 1: an unknown kind of value");
    EXPECT_EQ(failure<Inner>("00 01"), "Inner: byte 1: no number of a field");
    EXPECT_EQ(failure<Everything>("8A 01 01 08 01"),
              "Everything: byte 5: a value that is longer than what it stands in");
}

// ---- all messages of the game ----

TEST(Messages, SendWhatTheServersExpect) {
    EXPECT_EQ(wire(C2RsActiveKcpSession{}), "");
    EXPECT_EQ(wire(C2RsReenterRoom{.RoomId = 300, .PlayerId = 0, .frameNum = 20}), "08 AC 02 18 14");
    EXPECT_EQ(wire(c2s_match{.gameType = GameType::MatchAI, .clientSettings = {0, 1}}),
              "08 FF FF FF FF FF FF FF FF FF 01 28 00 28 01");
    EXPECT_EQ(wire(playerMinimalBriefInfo{.avatarBoxID = 1}), "") << "what everybody has";
    EXPECT_EQ(wire(TavishTourBossInfo{.avatarBoxID = 1}), "58 01") << "but bosses don't";
    EXPECT_EQ(wire(S2CFootballerReturn{.critRatio = 1.5f}), "25 00 00 C0 3F");
    EXPECT_EQ(wire(C2SChangeRoleTitleData{}), "0A 00") << "a required record, and nothing in it";
    EXPECT_EQ(wire(S2CQueryUnlockedRoleTitleList{.RoleTitleTimeData = {{.ID = 0}}}), "C2 04 02 08 00");
}

using Held = std::unique_ptr<void, std::function<void(void*)>>;
static Held make(const Record& type) { return {type.make(), [&type](void* old) { type.destroy(old); }}; }

TEST(Messages, SurviveTheWayToTheServerAndBack) {
    std::mt19937 random(7);
    for (const MessageType& one : allMessages()) {
        const Record& type = one.type();
        const Held sent = make(type), received = make(type);
        Filler().fill(*type.type, sent.get());
        const auto bytes = encodeMessage(type, sent.get());
        decodeMessage(type, received.get(), bytes);
        const std::string text = toJson(*type.type, sent.get());
        EXPECT_EQ(toJson(*type.type, received.get()), text) << type.name;
        const Held fromText = make(type);
        fromJson(parseJson(text), *type.type, fromText.get());
        EXPECT_EQ(encodeMessage(type, fromText.get()), bytes) << type.name << ": " << text;

        // Whatever a line or an attacker makes of it is read or refused.
        for (int i = 0; i < 20 && !bytes.empty(); ++i) {
            auto broken = bytes;
            broken[random() % broken.size()] = uint8_t(random());
            if (i % 2) broken.resize(random() % broken.size());
            const Held victim = make(type);
            try { decodeMessage(type, victim.get(), broken); } catch (const std::runtime_error&) {}
        }
    }
}

TEST(Messages, AreFoundByTheirNumbers) {
    EXPECT_EQ(findMessage(idOf<C2RsPing>), &C2RsPing::fieldList());
    EXPECT_EQ(findMessage(0), nullptr);
    EXPECT_EQ(findMessage(34), nullptr) << "frames have a form of their own";
    for (const MessageType& one : allMessages())
        EXPECT_TRUE(one.id == NetMsgId::msg_star_id || findMessage(int(one.id)) == &one.type()) << one.type().name;
}

TEST(Messages, TakeTheReportOfAMatchAlong) {
    MatchDetails report;
    Filler().fill(typeOf<MatchDetails>, &report);
    auto& shooters = report.second_half.team_b;
    shooters.shoot.resize(1);
    shooters.shoot[0].shoot_footballer = {.player_id = 9, .location = 77};
    shooters.shoot[0].ball_speed = {20, XNumber::create_row(-1), 0};
    shooters.players.resize(1);
    shooters.players[0].playerEventCount = {3, 0, 1};

    const auto sent = decode<battle_struct::MatchDetails>(encode(toMessage(report)));
    const auto& side = *sent.second_half->team_b;
    EXPECT_EQ(side.shoot[0].shooter_location.location, 77);
    EXPECT_EQ(side.shoot[0].ball_speed, XVector3(20, XNumber::create_row(-1), 0));
    EXPECT_EQ(wire(*side.players[0].playerEventCount), "10 03 20 01");
    EXPECT_EQ(toJson(typeOf<std::vector<MatchDetailsStopBallData>>, &side.stopping),
              toJson(typeOf<std::vector<MatchDetailsStopBallData>>, &shooters.stopping));
    EXPECT_EQ(wire(shooters.stopping[0]).substr(0, 2), "08");
}
