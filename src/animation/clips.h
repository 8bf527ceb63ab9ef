#pragma once
// Clips: movements recorded as 30 pictures a second. They are read once and then shared by everybody.
#include <algorithm>

#include "animation/skeleton.h"
#include "serialization/fields.h"
#include "serialization/values.h"

// ---- as the files hold them ----

/// The turns of the upper body's bones, 0 to 20. Poses that occur several times are stored once.
struct QAVPoseUp {
    std::array<XQuat48U, QAVBoneIndex::UpCount> bones;
    static constexpr bool storedAsValue = true;
    FIELDS(QAVPoseUp, bones)
};

/// Those of the legs, 21 to 28.
struct QAVPoseDown {
    std::array<XQuat48U, QAVBoneIndex::DownCount> bones;
    static constexpr bool storedAsValue = true;
    FIELDS(QAVPoseDown, bones)
};

/// Where a clip's curves lie: its rows in the tables for clips of its length.
struct QAVClipV2 {
    int hash = 0;                                      ///< of its name
    uint16_t len = 0;                                  ///< frames
    uint16_t posIdx = 0, hipIdx = 0, yawIdx = 0, ballIdx = 0, rotUpIdx = 0, rotDownIdx = 0;
    uint16_t unused = 0;
    static constexpr bool storedAsValue = true;
    FIELDS(QAVClipV2, hash, len, posIdx, hipIdx, yawIdx, ballIdx, rotUpIdx, rotDownIdx, unused)
};

/// How many clips there are, and in how many files of which size all together their tables lie.
struct QAVClipCounter {
    int clip = 0;
    int index_count = 0, rot_up_count = 0, rot_down_count = 0;
    int index_len = 0, rot_up_len = 0, rot_down_len = 0;
    static constexpr bool storedAsValue = true;
    FIELDS(QAVClipCounter, clip, index_count, rot_up_count, rot_down_count, index_len, rot_up_len, rot_down_len)
};

struct QAVPath {
    static constexpr const char *Controller = "qavmotions/controller/controller.ctrl",
                                *ControllerStrs = "qavmotions/controller/controllerstrs.ctrl",
                                *CurvesDirectory = "qavmotions/curves/", *ClipV2Directory = "qavmotions/v2/";
};

// ---- as the game plays them ----

/// The turns of all bones, part by part: so one instruction of the processor serves eight bones. Three more than there
/// are fill the last one up. Fingers and toes come last, since blends of several clips leave them out.
template <class Part> struct BoneTurns {
    static constexpr size_t lanes = 32, coreLanes = 24, firstDetailLane = 16;
    std::array<Part, lanes> x, y, z, w;

    static constexpr std::array<uint8_t, QAVBoneIndex::RotCount> laneOf = [] {
        std::array<uint8_t, QAVBoneIndex::RotCount> lane{};
        uint8_t next = 0;
        for (const int bone : coreBones) lane[size_t(bone)] = next++;
        for (const int bone : detailBones) lane[size_t(bone)] = next++;
        return lane;
    }();
    XQuaternion operator[](size_t bone) const {
        const size_t i = laneOf[bone];
        const auto number = [](Part raw) { return XNumber::create_row(raw); };
        return {number(x[i]), number(y[i]), number(z[i]), number(w[i])};
    }
    void set(size_t bone, XQuaternion turn) {
        const size_t i = laneOf[bone];
        x[i] = Part(turn.x.raw), y[i] = Part(turn.y.raw), z[i] = Part(turn.z.raw), w[i] = Part(turn.w.raw);
    }
};
using QAVClipPose = BoneTurns<int16_t>;

/// A moment of a clip.
struct QAVClipFrame {
    XVec2Short position;                               ///< on the ground, from where the clip began
    XNumShort hip;
    XVec3Short ball;                                   ///< from where he stands now
    XNumber yaw;                                       ///< degrees, never wrapped
    int pose = 0;                                      ///< its number
};

struct QAVClip {
    int NameHash = 0, FramesLen = 0;
    const QAVClipFrame* frames = nullptr;
    XNumber TotalLen() const { return XNumber(FramesLen - 1) / XNumber(30); }   ///< seconds
};
