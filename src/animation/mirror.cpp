#include "animation/mirror.h"

#include <algorithm>

namespace {

using enum QAVBoneType;

/// Bones that come in pairs change places. Those whose own axes are turned against each other take another sign.
struct Pair { QAVBoneType left, right; bool turned; };
constexpr Pair pairs[] = {
    {LeftShoulder, RightShoulder, true}, {LeftArm, RightArm, false}, {LeftForeArm, RightForeArm, false},
    {LeftHand, RightHand, true}, {LeftHandThumb1, RightHandThumb1, true}, {LeftHandThumb2, RightHandThumb2, true},
    {LeftHandMiddle1, RightHandMiddle1, true}, {LeftHandMiddle2, RightHandMiddle2, false},
    {LeftUpLeg, RightUpLeg, true}, {LeftLeg, RightLeg, false}, {LeftFoot, RightFoot, false},
    {LeftToe, RightToe, false}};

template <class Turns> void mirror(Turns turns) {
    const auto at = [&](QAVBoneType bone) -> auto& { return turns[size_t(bone)]; };
    at(Spine) = QAVPose::mirrorQ1(at(Spine));
    for (const QAVBoneType bone : {Spine1, Chest, Neck, Head_Bone}) at(bone) = QAVPose::mirrorQ2(at(bone));
    for (const Pair& pair : pairs) {
        const XQuaternion left = at(pair.left), right = at(pair.right);
        at(pair.left) = pair.turned ? QAVPose::mirrorQ3(right) : QAVPose::mirrorQ2(right);
        at(pair.right) = QAVPose::mirrorQ2(left);
    }
}

}  // namespace

void QAVPose::MirrorRotations(std::span<XQuaternion, QAVBoneIndex::RotCount> rotations) { mirror(rotations); }
void QAVPose::MirrorRotations(std::span<XQuat48, QAVBoneIndex::RotCount> rotations) { mirror(rotations); }

XQuaternion QAVPose::mirroredUp(const QAVClipPose& rotations, int bone) {
    if (bone == int(Spine)) return mirrorQ1(rotations[0]);
    for (const Pair& pair : pairs) {
        if (bone == int(pair.left))
            return pair.turned ? mirrorQ3(rotations[size_t(pair.right)]) : mirrorQ2(rotations[size_t(pair.right)]);
        if (bone == int(pair.right))
            return pair.turned ? mirrorQ2(rotations[size_t(pair.left)]) : mirrorQ3(rotations[size_t(pair.left)]);
    }
    return mirrorQ2(rotations[size_t(bone)]);
}
