#pragma once
// Poses seen in a mirror: what the left side did, the right side does.
#include <span>

#include "animation/clips.h"

struct QAVPose {
    // Which of them a bone needs follows from its own axes. The last two are the same rotation with opposite signs, and
    // blending tells them apart.
    static constexpr XQuaternion mirrorQ1(XQuaternion q) { return {-q.w, q.z, q.y, -q.x}; }
    static constexpr XQuaternion mirrorQ2(XQuaternion q) { return {-q.x, -q.y, q.z, q.w}; }
    static constexpr XQuaternion mirrorQ3(XQuaternion q) { return {q.x, q.y, -q.z, -q.w}; }

    /// Of all bones that turn.
    static void MirrorRotations(std::span<XQuaternion, QAVBoneIndex::RotCount> rotations);
    static void MirrorRotations(std::span<XQuat48, QAVBoneIndex::RotCount> rotations);

    /// One bone of the upper body as the mirror shows it, from the unmirrored pose. Arms, forearms and second middle
    /// fingers come out with the opposite sign of `MirrorRotations`.
    static XQuaternion mirroredUp(const QAVClipPose& rotations, int bone);
};
