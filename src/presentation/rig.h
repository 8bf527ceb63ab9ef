#pragma once
// A model's bones, moved by an avatar's poses.
#include "animation/avatar.h"
#include "engine/node.h"

class FootballerRig {
  public:
    FootballerRig() = default;
    /// Finds the bones below a model's root by their names, and hangs the chest on a joint of its own.
    explicit FootballerRig(engine::Handle<engine::Node> root);

    /// Shows the avatar between its last pose (0) and its present one (1).
    void pose(const QAVAvatar& avatar, float lerp);
    engine::Handle<engine::Node> bone(QAVBoneType type) const { return bones[size_t(type)]; }

    /// The nodes called like bones, of which the last one counts. What is missing stays empty.
    static std::array<engine::Handle<engine::Node>, QAVBoneIndex::AllCount> FindAll(engine::Handle<engine::Node> root);

  private:
    engine::Handle<engine::Node> root, up_spine1;
    std::array<engine::Handle<engine::Node>, QAVBoneIndex::AllCount> bones;
};
