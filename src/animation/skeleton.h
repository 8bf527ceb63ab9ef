#pragma once
// The skeleton of everybody on the pitch. Bones point along their own -x, and turn against their parent.
#include <array>
#include <ranges>
#include <vector>

#include "football/player_state.h"
#include "math/rotations.h"

struct QAVBoneIndex {
    static constexpr int AllCount = 31;                ///< with the hips and the ball
    static constexpr int RotCount = 29;                ///< those that turn
    static constexpr int UpCount = 21;                 ///< the upper body: from the spine to the head
    static constexpr int DownCount = 8;                ///< the legs
};

struct QAVBone {
    QAVBoneType parent;
    XVector3 offset;                                   ///< from the parent, in its frame
};

constexpr QAVBone bone(QAVBoneType parent, int x, int y, int z) {      // thousandths of a metre
    return {parent, {XNumber(0, x), XNumber(0, y), XNumber(0, z)}};
}
constexpr std::array<QAVBone, QAVBoneIndex::RotCount> boneTable{
    bone(QAVBoneType::Hips, 0, 0, 0),                  // Spine
    bone(QAVBoneType::Spine, -78, 0, 0),
    bone(QAVBoneType::Spine1, -224, 0, 0),             // Chest
    bone(QAVBoneType::Chest, -267, 4, 0),              // Neck
    bone(QAVBoneType::Neck, 67, 14, 41),               // left shoulder, arm, forearm, hand and fingers
    bone(QAVBoneType::LeftShoulder, -139, 0, 0),
    bone(QAVBoneType::LeftArm, -231, 0, 0),
    bone(QAVBoneType::LeftForeArm, -236, 0, 0),
    bone(QAVBoneType::LeftHand, 0, 8, -44),
    bone(QAVBoneType::LeftHandThumb1, -47, 0, 0),
    bone(QAVBoneType::LeftHand, -79, 0, 0),
    bone(QAVBoneType::LeftHandMiddle1, -30, 0, 0),
    bone(QAVBoneType::Neck, 67, 14, -41),              // the right ones
    bone(QAVBoneType::RightShoulder, -139, 0, 0),
    bone(QAVBoneType::RightArm, -231, 0, 0),
    bone(QAVBoneType::RightForeArm, -236, 0, 0),
    bone(QAVBoneType::RightHand, 0, 8, 44),
    bone(QAVBoneType::RightHandThumb1, -47, 0, 0),
    bone(QAVBoneType::RightHand, -79, 0, 0),
    bone(QAVBoneType::RightHandMiddle1, -30, 0, 0),
    bone(QAVBoneType::Neck, -66, 0, 0),                // Head_Bone
    bone(QAVBoneType::Spine1, 80, 0, 86),              // left thigh, lower leg, foot, toes
    bone(QAVBoneType::LeftUpLeg, -405, 0, 0),
    bone(QAVBoneType::LeftLeg, -432, 0, 0),
    bone(QAVBoneType::LeftFoot, -88, 127, 0),
    bone(QAVBoneType::Spine1, 80, 0, -86),             // the right ones
    bone(QAVBoneType::RightUpLeg, -405, 0, 0),
    bone(QAVBoneType::RightLeg, -432, 0, 0),
    bone(QAVBoneType::RightFoot, -88, 127, 0),
};

constexpr QAVBoneType parentOf(QAVBoneType bone) { return boneTable[size_t(bone)].parent; }
constexpr XVector3 offsetOf(QAVBoneType bone) { return boneTable[size_t(bone)].offset; }

/// One of something for each bone. It is swapped without copying.
template <class T> struct OfBones : std::vector<T> {
    using std::vector<T>::vector;
    using std::vector<T>::operator[];
    T& operator[](QAVBoneType bone) { return (*this)[size_t(bone)]; }
    const T& operator[](QAVBoneType bone) const { return (*this)[size_t(bone)]; }
};

/// Fingers and toes. No rule asks how they turn, so no correction reaches them.
constexpr int detailBones[] = {8, 9, 10, 11, 16, 17, 18, 19, 24, 28};
constexpr int coreBones[] = {0, 1, 2, 3, 4, 5, 6, 7, 12, 13, 14, 15, 20, 21, 22, 23, 25, 26, 27};

constexpr auto allBones = std::views::iota(0, QAVBoneIndex::RotCount);
constexpr bool isToe(size_t bone) { return bone == 24 || bone == 28; }
constexpr bool isFinger(size_t bone) { return (bone >= 8 && bone <= 11) || (bone >= 16 && bone <= 19); }

/// From the bones' own axes to those of the pitch. An upright body needs another one of these on its spine.
constexpr XQuaternion RotHip{XNumber::half, -XNumber::half, -XNumber::half, -XNumber::half};

/// Facings in degrees, -180 to 180. Each result is corrected by one turn at most.
struct QAVBoneUtils {
    static constexpr XNumber AddYaw(XNumber src, XNumber add) { return corrected(src + add); }
    static constexpr XNumber DisYaw(XNumber from, XNumber to) { return corrected(to - from); }
    static constexpr XNumber LerpYaw(XNumber left, XNumber right, XNumber lerp) {
        return corrected(left + DisYaw(left, right) * lerp);
    }
    static constexpr XNumber NormalizedYaw(XNumber src) { return corrected(src % 360); }         ///< of any angle

  private:
    static constexpr XNumber corrected(XNumber yaw) { return yaw > 180 ? yaw - 360 : yaw < -180 ? yaw + 360 : yaw; }
};
