#include "presentation/rig.h"

#include "config/settings/presentation.h"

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
    if (!root) return bones;
    findAll(root, bones);
    const PlayerModelConfig& models = PlayerModelConfig::Singleton();
    for (const auto& [hand, name] : {std::pair(QAVBoneType::LeftHand, models.lowModelLeftHand), {QAVBoneType::RightHand, models.lowModelRightHand}})
        if (const auto named = root->find(name, Inactive::see)) bones[size_t(hand)] = named;      // a model may call them otherwise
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

void FootballerRig::pose(const ShownPose& last, const ShownPose& now, float t) {
    place(last, now, t);
    bend(last.body, now.body, t);
}

void FootballerRig::pose(const QAVAvatar& avatar, float t) {
    const ShownPose last(avatar.LastData), now(avatar);
    if (!avatar.HighFreqValid) return pose(last, now, t);
    // With a pose for the middle of the frame, the way has two halves.
    const ShownPose::Body middle{avatar.HFreqRotations, avatar.HFreqHip};
    place(last, now, t);
    if (t <= 0.5f) bend(last.body, middle, 2 * t);
    else bend(middle, now.body, 2 * t - 1);
}

void FootballerRig::place(const ShownPose& last, const ShownPose& now, float t) {
    if (root) {
        root->setPosition(lerp(toFloat(last.place), toFloat(now.place), t));
        root->setRotation(between(last.facing, now.facing, t));
    }
    if (up_spine1) up_spine1->setLocalRotation(between(last.upSpine1, now.upSpine1, t));
}

void FootballerRig::bend(const ShownPose::Body& from, const ShownPose::Body& to, float t) {
    if (const auto hips = bone(QAVBoneType::Hips)) hips->setLocalPosition({0, between(from.hips, to.hips, t), 0});
    for (size_t i = 0; i < QAVBoneIndex::RotCount; ++i)
        if (bones[i]) bones[i]->setLocalRotation(between(from.bones[i], to.bones[i], t));
}
