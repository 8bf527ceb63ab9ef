// Poses for looking at the sample figure without an animation system.
#include <nlohmann/json.hpp>

#include "core/format.h"
#include "tools/models/models.h"
#include "tools/models/skeleton.h"

using Tree = nlohmann::ordered_json;

namespace {

// Degrees against the standing pose. Forward and outward swing a limb away from the body; elbows and knees bend.
struct ArmPose { float forward, outward, elbow; };
struct LegPose { float forward, outward, knee, toesUp; };
struct PoseRow {
    const char* name;
    float lean, chest, nod;                              // forward: the whole body, the chest, the head
    ArmPose leftArm, rightArm;
    LegPose leftLeg, rightLeg;
};

constexpr PoseRow poses[] = {
    // name     lean chest nod   left arm        right arm       left leg          right leg
    {"stand",     0,   0,   4,  {4, 9, 14},     {4, 9, 16},     {2, 5, 0, 0},     {6, 7, 8, 0}},
    {"point",     0,   0,   2,  {6, 8, 16},     {86, 20, 6},    {4, 5, 0, 0},     {-4, 5, 0, 0}},
    {"ready",     8,  12, -12,  {20, 24, 50},   {20, 24, 50},   {46, 14, 58, 8},  {42, 14, 56, 8}},
    {"keeper",   10,  14, -16,  {34, 46, 42},   {34, 46, 42},   {58, 24, 78, 12}, {58, 24, 78, 12}},
    {"walk",      2,   0,   0,  {-16, 7, 12},   {20, 7, 24},    {24, 2, 8, -4},   {-18, 2, 16, -8}},
    {"jog",       7,   5,  -8,  {-34, 12, 78},  {26, 10, 82},   {42, 2, 48, 0},   {-18, 2, 38, -14}},
    {"run",      12,   7, -14,  {44, 10, 88},   {-56, 14, 86},  {-30, 2, 34, -30}, {66, 2, 84, 0}},
    {"sprint",   16,   8, -20,  {-66, 14, 84},  {58, 8, 98},    {78, 2, 72, 0},   {-40, 2, 22, -34}},
    {"dribble",   9,  10,  18,  {26, 30, 52},   {-24, 34, 56},  {-6, 4, 30, 6},   {44, 4, 50, -10}},
    {"shoot",    -6,  10,  14,  {34, 62, 26},   {-46, 34, 32},  {16, 4, 24, 8},   {-38, 14, 88, -38}},
};

Tree parts(vec3 v) {
    Tree list = Tree::array();
    for (const float part : {v.x, v.y, v.z}) list.push_back(std::round(part * 1000.0) / 1000.0);
    return list;
}

Tree nodeOf(int bone, const Pose& pose, vec3 at) {
    Tree node{{"id", skeleton[bone].name}, {"name", skeleton[bone].name}};
    if (at != vec3{}) node["position"] = parts(at);
    if (pose[bone] != quat{}) node["rotation"] = parts(pose[bone].euler());
    for (int child = 0; child < boneCount; ++child)
        if (skeleton[child].parent == bone) node["nodes"].push_back(nodeOf(child, pose, skeleton[child].offset));
    return node;
}

}  // namespace

std::vector<std::string> poseNames() {
    std::vector<std::string> names;
    for (const PoseRow& row : poses) names.push_back(row.name);
    return names;
}

Pose poseNamed(std::string_view name) {
    const PoseRow& row = *std::ranges::find(poses, name, &PoseRow::name);
    Pose pose = standingPose();
    // Trunk and head have their side axis to the left, the limbs to the right: forward is another sign for each.
    const auto bend = [&](Bone bone, float degrees) { pose[bone] = pose[bone] * quat::turn(vecForward, degrees); };
    const auto swing = [&](Bone bone, float forward, float outward) {
        pose[bone] = pose[bone] * quat::turn(vecUp, outward) * quat::turn(vecForward, -forward);
    };
    bend(Chest, row.chest);
    bend(Head_Bone, row.nod);
    swing(LeftArm, row.leftArm.forward, -row.leftArm.outward);
    swing(RightArm, row.rightArm.forward, row.rightArm.outward);
    pose[LeftArm] = pose[LeftArm] * quat::turn(vecRight, 30);                // elbows outward, thumbs forward
    pose[RightArm] = pose[RightArm] * quat::turn(vecRight, -30);
    bend(LeftForeArm, -row.leftArm.elbow);
    bend(RightForeArm, -row.rightArm.elbow);
    swing(LeftUpLeg, row.leftLeg.forward, -row.leftLeg.outward);
    swing(RightUpLeg, row.rightLeg.forward, row.rightLeg.outward);
    bend(LeftLeg, row.leftLeg.knee);
    bend(RightLeg, row.rightLeg.knee);
    bend(LeftFoot, -row.leftLeg.toesUp);
    bend(RightFoot, -row.rightLeg.toesUp);
    pose[Hips] = quat::turn(vecRight, row.lean) * pose[Hips];
    return pose;
}

/// So high that the lower foot stands on the ground.
float hipHeight(const Pose& pose) {
    float lowest = 0;
    for (const mat4& bone : placeBones(pose, {})) lowest = std::min(lowest, bone.position().y);
    return -lowest + 0.02f;
}

std::string makePose(std::string_view name) {
    const Pose pose = poseNamed(name);
    Tree figure{{"name", "figure"}, {"components", Tree::array()}};
    Tree skin{{"type", "ShownSkin"}, {"mesh", "models/footballer"}, {"materials", {"models/fair", "models/home"}}};
    for (const BoneRow& bone : skeleton) skin["bones"].push_back("#" + std::string(bone.name));
    figure["components"].push_back(skin);
    const Tree hips = nodeOf(Hips, pose, {0, hipHeight(pose), 0}), ball = nodeOf(Ball_Bone, pose, {});
    return Tree{{"name", "footballer"}, {"nodes", {hips, ball, figure}}}.dump(1) + "\n";
}

std::string makeRoot(std::string_view build, const std::vector<std::string>& patches) {
    const Pose pose = poseNamed("stand");
    Tree man{{"name", "man"}, {"nodes", {nodeOf(Hips, pose, {0, hipHeight(pose), 0}), nodeOf(Ball_Bone, pose, {})}}};
    for (const std::string& name : patches) {
        Tree patch{{"type", "ShownSkin"}, {"mesh", formatText("player/high_model/patches/{0}_{1}", build, name)},
                   {"materials", {"player/high_model/patches/print"}}, {"castShadow", false}, {"rootBone", "#Hips"}};
        for (const BoneRow& bone : skeleton) patch["bones"].push_back("#" + std::string(bone.name));
        man["nodes"].push_back({{"name", name}, {"components", {patch}}});
    }
    return man.dump() + "\n";
}

std::string makeSpecialParts(const std::string& folder) {
    const Tree skin{{"type", "ShownSkin"}, {"mesh", folder + "special/gloves"}, {"materials", {folder + "special/gloves"}}};
    Tree bones{{"type", "MeshBonesHelper"}, {"rootBone", "Hips"}, {"bonesInfo", Tree::array()}};
    for (const BoneRow& bone : skeleton) bones["bonesInfo"].push_back(bone.name);
    return Tree{{"name", "keeper"}, {"nodes", {{{"name", "gloves"}, {"components", {skin, bones}}}}}}.dump() + "\n";
}

/// His shape without his bones; facets instead of smooth skin.
engine::Asset<engine::Mesh> makeStatue(std::string_view name) {
    const engine::Asset<engine::Mesh> man = makeFootballer();
    const Pose pose = poseNamed(name);
    const std::array<mat4, boneCount> bones = placeBones(pose, {0, hipHeight(pose), 0});
    const auto placed = [&](uint32_t vertex) {
        const engine::BoneWeight& weight = man->weights[vertex];
        vec3 at;
        for (size_t i = 0; i < weight.bones.size(); ++i)
            if (weight.weights[i] > 0) at += (bones[weight.bones[i]] * man->bindPoses[weight.bones[i]]).point(man->vertices[vertex]) * weight.weights[i];
        return at;
    };
    const auto statue = engine::makeAsset<engine::Mesh>();
    statue->name = "statue";
    for (const auto& section : man->sections)
        for (const uint32_t vertex : section) {
            statue->sections[0].push_back(static_cast<uint32_t>(statue->vertices.size()));
            statue->vertices.push_back(placed(vertex));
        }
    statue->makeNormals();
    return statue;
}
