#include "presentation/rig.h"

using namespace engine;

namespace {

float between(XNumber from, XNumber to, float lerp) { return float(from) + (float(to) - float(from)) * clamp01(lerp); }
quat between(XQuaternion from, XQuaternion to, float t) { return lerp(toFloat(from), toFloat(to), t); }

void findAll(Handle<Node> node, std::array<Handle<Node>, QAVBoneIndex::AllCount>& bones) {
    if (const auto type = valueOf<QAVBoneType>(node->name)) bones[size_t(*type)] = node;
    for (int i = 0; i < node->childCount(); ++i) findAll(node->child(i), bones);
}

}  // namespace

std::array<Handle<Node>, QAVBoneIndex::AllCount> FootballerRig::FindAll(Handle<Node> root) {
    std::array<Handle<Node>, QAVBoneIndex::AllCount> bones;
    if (root) findAll(root, bones);
    return bones;
}

FootballerRig::FootballerRig(Handle<Node> root) : root(root), bones(FindAll(root)) {
    using enum QAVBoneType;
    const Handle<Node> spine = bone(Spine), spine1 = bone(Spine1), chest = bone(Chest);
    if (!spine || !spine1 || !chest) return;
    up_spine1 = newNode("up_spine1", spine);
    up_spine1->setLocal(spine1->localPosition(), spine1->localRotation());
    chest->setParent(up_spine1, Keep::local);
}

void FootballerRig::pose(const QAVAvatar& avatar, float t) {
    const QAVRenderData &last = avatar.LastData, &now = avatar;
    if (root) {
        root->setPosition(lerp(toFloat(last.Position3D), toFloat(now.Position3D), t));
        root->setRotation(between(last.Rotation, now.Rotation, t));
    }
    // With a pose for the middle of the frame, the way has two halves.
    const bool isFirstHalf = t <= 0.5f;
    const std::vector<XQuaternion>* from = &last.LocalRotations;
    const std::vector<XQuaternion>* to = &now.LocalRotations;
    XNumber hipFrom = last.HipY, hipTo = now.HipY;
    float part = t;
    if (avatar.HighFreqValid) {
        (isFirstHalf ? to : from) = &avatar.HFreqRotations;
        (isFirstHalf ? hipTo : hipFrom) = avatar.HFreqHip;
        part = isFirstHalf ? 2 * t : 2 * t - 1;
    }
    if (const auto hips = bone(QAVBoneType::Hips)) hips->setLocalPosition({0, between(hipFrom, hipTo, part), 0});
    for (size_t i = 0; i < QAVBoneIndex::RotCount; ++i)
        if (bones[i]) bones[i]->setLocalRotation(between((*from)[i], (*to)[i], part));
    if (up_spine1) up_spine1->setLocalRotation(between(last.LocalRotation_UpSpine1, now.LocalRotation_UpSpine1, t));
}
