#pragma once
// The bones of the sample figure, in the order in which poses list them.
#include <array>

#include "math/floats.h"

enum Bone {
    Spine, Spine1, Chest, Neck, LeftShoulder, LeftArm, LeftForeArm, LeftHand, LeftHandThumb1, LeftHandThumb2,
    LeftHandMiddle1, LeftHandMiddle2, RightShoulder, RightArm, RightForeArm, RightHand, RightHandThumb1,
    RightHandThumb2, RightHandMiddle1, RightHandMiddle2, Head_Bone, LeftUpLeg, LeftLeg, LeftFoot, LeftToe, RightUpLeg,
    RightLeg, RightFoot, RightToe, Hips, Ball_Bone, boneCount
};

struct BoneRow {
    const char* name;
    int parent;                                          // -1: the root
    vec3 offset;                                         // from the parent, in its frame
    quat standing;                                       // turned so, the figure stands upright, its arms hanging
};

constexpr quat hipsTurn{0.5f, -0.5f, -0.5f, -0.5f};  // from the bones' own axes (they point along -x) to the world's
constexpr quat halfTurn{0, 1, 0, 0}, left{0, 0.70711f, 0, 0.70711f}, right{0, -0.70711f, 0, 0.70711f};

constexpr std::array<BoneRow, boneCount> skeleton{{
    {"Spine", Hips, {}, hipsTurn},
    {"Spine1", Spine, {-0.078f, 0, 0}, {}},
    {"Chest", Spine1, {-0.224f, 0, 0}, {}},
    {"Neck", Chest, {-0.267f, 0.004f, 0}, {}},
    {"LeftShoulder", Neck, {0.067f, 0.014f, 0.041f}, left},
    {"LeftArm", LeftShoulder, {-0.139f, 0, 0}, left},
    {"LeftForeArm", LeftArm, {-0.231f, 0, 0}, {}},
    {"LeftHand", LeftForeArm, {-0.236f, 0, 0}, {}},
    {"LeftHandThumb1", LeftHand, {0, 0.008f, -0.044f}, {}},
    {"LeftHandThumb2", LeftHandThumb1, {-0.047f, 0, 0}, {}},
    {"LeftHandMiddle1", LeftHand, {-0.079f, 0, 0}, {}},
    {"LeftHandMiddle2", LeftHandMiddle1, {-0.030f, 0, 0}, {}},
    {"RightShoulder", Neck, {0.067f, 0.014f, -0.041f}, right},
    {"RightArm", RightShoulder, {-0.139f, 0, 0}, right},
    {"RightForeArm", RightArm, {-0.231f, 0, 0}, {}},
    {"RightHand", RightForeArm, {-0.236f, 0, 0}, {}},
    {"RightHandThumb1", RightHand, {0, 0.008f, 0.044f}, {}},
    {"RightHandThumb2", RightHandThumb1, {-0.047f, 0, 0}, {}},
    {"RightHandMiddle1", RightHand, {-0.079f, 0, 0}, {}},
    {"RightHandMiddle2", RightHandMiddle1, {-0.030f, 0, 0}, {}},
    {"Head_Bone", Neck, {-0.066f, 0, 0}, {}},
    {"LeftUpLeg", Spine1, {0.080f, 0, 0.086f}, halfTurn},
    {"LeftLeg", LeftUpLeg, {-0.405f, 0, 0}, {}},
    {"LeftFoot", LeftLeg, {-0.432f, 0, 0}, {}},
    {"LeftToe", LeftFoot, {-0.088f, 0.127f, 0}, {}},
    {"RightUpLeg", Spine1, {0.080f, 0, -0.086f}, halfTurn},
    {"RightLeg", RightUpLeg, {-0.405f, 0, 0}, {}},
    {"RightFoot", RightLeg, {-0.432f, 0, 0}, {}},
    {"RightToe", RightFoot, {-0.088f, 0.127f, 0}, {}},
    {"Hips", -1, {}, hipsTurn},
    {"Ball_Bone", -1, {}, {}},
}};

/// Where the bones are, given each one's turn against its parent.
using Pose = std::array<quat, boneCount>;
inline std::array<mat4, boneCount> placeBones(const Pose& turns, vec3 hips, quat root = {}) {
    std::array<mat4, boneCount> places;
    std::array<quat, boneCount> world;
    for (int i = -1; i < boneCount; ++i) {
        const int bone = i < 0 ? Hips : i;               // the root first; all others stand behind their parents
        if (i == Hips) continue;
        const BoneRow& row = skeleton[bone];
        world[bone] = (row.parent < 0 ? root : world[row.parent]) * turns[bone];
        const vec3 at = row.parent < 0 ? hips : places[row.parent].position() + world[row.parent] * row.offset;
        places[bone] = mat4::place(at, world[bone]);
    }
    return places;
}
inline Pose standingPose() {
    Pose pose;
    for (int i = 0; i < boneCount; ++i) pose[i] = skeleton[i].standing;
    return pose;
}
