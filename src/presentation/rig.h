#pragma once
// A model's bones, moved by poses.
#include <span>

#include "animation/avatar.h"
#include "engine/node.h"

/// What a figure shows of a pose: of an avatar's, or of one from a recorded clip.
struct ShownPose {
    XVector3 place;
    XQuaternion facing, upSpine1;
    struct Body { std::span<const XQuaternion> bones; XNumber hips; } body;

    template <class Data> explicit ShownPose(const Data& data)
        : place(data.Position3D), facing(data.Rotation), upSpine1(data.LocalRotation_UpSpine1),
          body{data.LocalRotations, data.HipY} {}
};

class FootballerRig {
  public:
    FootballerRig() = default;
    /// Finds the bones below a model's root by their names, and hangs the chest on a joint of its own.
    explicit FootballerRig(engine::Handle<engine::Node> root);

    /// Shows him on the way from the first pose (0) to the second one (1).
    void pose(const ShownPose& last, const ShownPose& now, float lerp);
    void pose(const QAVAvatar& avatar, float lerp);    ///< the same from its last pose to its present one
    void stay() { root = {}; }                         ///< from now on only his limbs move, and he stands where he is put
    engine::Handle<engine::Node> bone(QAVBoneType type) const { return bones[size_t(type)]; }

    /// The nodes called like bones, of which the last one counts. What is missing stays empty.
    static std::array<engine::Handle<engine::Node>, QAVBoneIndex::AllCount> FindAll(engine::Handle<engine::Node> root);

  private:
    void place(const ShownPose& last, const ShownPose& now, float lerp);
    void bend(const ShownPose::Body& from, const ShownPose::Body& to, float lerp);

    engine::Handle<engine::Node> root, up_spine1;
    std::array<engine::Handle<engine::Node>, QAVBoneIndex::AllCount> bones;
};
