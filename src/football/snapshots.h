#pragma once
// What a replay needs of a logic frame: when it was, where the ball was, and how everybody stood. The match keeps the
// last 900 in a ring; clips are lists of them.
#include "math/short_forms.h"
#include "serialization/exact_values.h"

/// Somebody's pose.
struct PlayerSnapData {
    static constexpr int bones = 29;

    XVector3 Position3D;                               ///< of the root
    XNumShort HipY;                                    ///< height of the hips
    XNumber Yaw;                                       ///< degrees
    std::array<XQuat48, bones> Rotations;
    XQuat48 RotationUpSpine1;
    FIELDS(PlayerSnapData, Position3D, HipY, Yaw, Rotations, RotationUpSpine1)
};

struct MatchSnapData {
    XNumber realTime;                                  ///< seconds of the match
    XVector3 ballpos;
    XNumber rotate_w;                                  ///< the ball's spin
    std::vector<PlayerSnapData> playerList;            ///< in the order of the match's list
    PlayerSnapData referees, leftLinesman, rightLinesman;
    XNumber teamACtrInputEnergy;                       ///< only in the tutorial
    FIELDS(MatchSnapData,
        realTime, ballpos, rotate_w, playerList, referees, leftLinesman, rightLinesman, teamACtrInputEnergy)
};

/// A clip.
struct MatchSnapVideo {
    std::vector<MatchSnapData> snapDatas;
    FIELDS(MatchSnapVideo, snapDatas)
};

/// A pose in half the room. The root lies on the ground, less than 128 m from the centre, and rotations are coarser.
/// Three finger bones of each hand are left out: they have the same rotation in all of these poses.
struct PlayerSnapLMData {
    static constexpr std::array leftOut{8, 9, 10, 16, 17, 18};

    uint64_t rawData = 0;                              ///< root, yaw and the low byte of the height of the hips
    uint8_t rawDataPlus = 0;                           ///< the high byte
    std::array<XQuat32, PlayerSnapData::bones - leftOut.size()> Rotations;
    XQuat32 RotationUpSpine1;

    PlayerSnapLMData() = default;
    explicit PlayerSnapLMData(const PlayerSnapData& pose);
    explicit operator PlayerSnapData() const;
    FIELDS(PlayerSnapLMData, rawData, rawDataPlus, Rotations, RotationUpSpine1)
};

struct MatchSnapLMData {
    XNumber realTime;
    XVector3 ballpos;
    XNumber rotate_w;
    std::vector<PlayerSnapLMData> playerList;
    PlayerSnapLMData referees, leftLinesman, rightLinesman;
    XNumber teamACtrInputEnergy;

    MatchSnapLMData() = default;
    explicit MatchSnapLMData(const MatchSnapData& snap);
    explicit operator MatchSnapData() const;
    FIELDS(MatchSnapLMData,
        realTime, ballpos, rotate_w, playerList, referees, leftLinesman, rightLinesman, teamACtrInputEnergy)
};

/// Read a stored `MatchSnapData` or `MatchSnapLMData` over an older one, without allocating. What is absent, and
/// footballers beyond those stored, stay as they are; more than the old one has room for is an error.
void readOver(Reader& in, MatchSnapData& snap);
void readCompactOver(Reader& in, MatchSnapData& snap);
