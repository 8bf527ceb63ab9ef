#include "football/snapshots.h"

#include "serialization/binary.h"

namespace {

/// Bits of `rawData`: a magnitude, and its sign above it.
struct SignedBits { int first, width; };
constexpr SignedBits xBits{0, 17}, zBits{18, 17}, yawBits{36, 19};
constexpr int hipBits = 56;

constexpr uint64_t packed(XNumber value, SignedBits bits) {
    const uint64_t size = uint32_t(value.raw < 0 ? -value.raw : value.raw) & ((1u << bits.width) - 1);
    return (size | uint64_t(value.raw < 0) << bits.width) << bits.first;
}
constexpr XNumber unpacked(uint64_t data, SignedBits bits) {
    const int size = int(data >> bits.first & ((1u << bits.width) - 1));
    return XNumber::create_row(data >> (bits.first + bits.width) & 1 ? -size : size);
}

/// Of the bones that are left out, in raw steps.
constexpr int rotationsLeftOut[][4] = {{58, -221, -350, 935},  {0, 0, -136, 1015}, {-34, -1, -204, 1003},
                                       {-60, 220, -350, 935}, {0, 0, -136, 1015}, {34, 1, -204, 1003}};
static_assert(std::size(rotationsLeftOut) == PlayerSnapLMData::leftOut.size());

constexpr bool isLeftOut(int bone) { return std::ranges::count(PlayerSnapLMData::leftOut, bone) > 0; }

template <class To, class From> void copySnap(To& to, const From& from) {
    to.realTime = from.realTime;
    to.ballpos = from.ballpos;
    to.rotate_w = from.rotate_w;
    using Player = typename decltype(to.playerList)::value_type;
    for (const auto& player : from.playerList) to.playerList.push_back(Player(player));
    to.referees = Player(from.referees);
    to.leftLinesman = Player(from.leftLinesman);
    to.rightLinesman = Player(from.rightLinesman);
    to.teamACtrInputEnergy = from.teamACtrInputEnergy;
}

template <class Stored> void readPlayerOver(Reader& in, PlayerSnapData& player) {
    if constexpr (std::is_same_v<Stored, PlayerSnapData>) {
        read(in, player);
    } else {
        if (const auto compact = read<std::optional<PlayerSnapLMData>>(in)) player = PlayerSnapData(*compact);
    }
}

template <class StoredPlayer> void readSnapOver(Reader& in, MatchSnapData& snap) {
    if (in.flag()) return;
    read(in, snap.realTime);
    read(in, snap.ballpos);
    read(in, snap.rotate_w);
    const size_t count = in.count();
    if (count > snap.playerList.size()) return in.fail("more footballers than a snapshot has room for");
    for (size_t i = 0; i < count; ++i) readPlayerOver<StoredPlayer>(in, snap.playerList[i]);
    for (PlayerSnapData* official : {&snap.referees, &snap.leftLinesman, &snap.rightLinesman})
        readPlayerOver<StoredPlayer>(in, *official);
    read(in, snap.teamACtrInputEnergy);
}

}  // namespace

PlayerSnapLMData::PlayerSnapLMData(const PlayerSnapData& pose) : RotationUpSpine1(XQuaternion(pose.RotationUpSpine1)) {
    XNumber yaw = pose.Yaw;
    while (yaw < -180) yaw += 360;
    while (yaw > 180) yaw -= 360;
    const uint16_t hip = uint16_t(pose.HipY.raw);
    rawData = packed(pose.Position3D.x, xBits) | packed(pose.Position3D.z, zBits) | packed(yaw, yawBits) |
              uint64_t(hip & 255) << hipBits;
    rawDataPlus = uint8_t(hip >> 8);
    for (int bone = 0, next = 0; bone < PlayerSnapData::bones; ++bone)
        if (!isLeftOut(bone)) Rotations[size_t(next++)] = XQuaternion(pose.Rotations[size_t(bone)]);
}

PlayerSnapLMData::operator PlayerSnapData() const {
    PlayerSnapData pose;
    pose.Position3D = {unpacked(rawData, xBits), 0, unpacked(rawData, zBits)};
    pose.HipY.raw = int16_t(rawDataPlus << 8 | rawData >> hipBits);
    pose.Yaw = unpacked(rawData, yawBits);
    for (int bone = 0, next = 0; bone < PlayerSnapData::bones; ++bone)
        if (!isLeftOut(bone)) pose.Rotations[size_t(bone)] = XQuaternion(Rotations[size_t(next++)]);
    for (size_t i = 0; i < leftOut.size(); ++i) {
        const auto& [x, y, z, w] = rotationsLeftOut[i];
        pose.Rotations[size_t(leftOut[i])] = XQuaternion{XNumber::create_row(x), XNumber::create_row(y),
                                                         XNumber::create_row(z), XNumber::create_row(w)};
    }
    pose.RotationUpSpine1 = XQuaternion(RotationUpSpine1);
    return pose;
}

MatchSnapLMData::MatchSnapLMData(const MatchSnapData& snap) { copySnap(*this, snap); }

MatchSnapLMData::operator MatchSnapData() const {
    MatchSnapData snap;
    copySnap(snap, *this);
    return snap;
}

void readOver(Reader& in, MatchSnapData& snap) { readSnapOver<PlayerSnapData>(in, snap); }
void readCompactOver(Reader& in, MatchSnapData& snap) { readSnapOver<PlayerSnapLMData>(in, snap); }
