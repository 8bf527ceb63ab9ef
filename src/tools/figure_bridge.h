#pragma once
// For whoever shows a footballer with a figure of his own: its limbs reach for places by the scene's bones, after the match
// has posed them.
#include "tools/limb_behaviours.h"

struct Player;

/// Between a figure and the footballer whom it shows.
struct IKBridge {
    IKBridge(const BoneNode& root, const Player& player) : root(root), player(player), limbs(root), steps(root) {}

    BoneNode root;
    const Player& player;
    BoneNode getBone(IKBoneType bone) const;           ///< empty: the figure has none

    void setIkPosition(IKBoneType bone, vec3 place) { steps.setIKPosition(bone, place); }
    void setIkPositionForce(IKBoneType bone, vec3 place) { steps.setIKPositionForce(bone, place); }
    void setBipedIK(IKBoneType bone, vec3 place, float weight) { limbs.setIKPosition(bone, place, weight); }
    void setBipedIK2(IKBoneType bone, vec3 place, float weight) { limbs.setIKPosition2(bone, place, weight); }

  private:
    BipedIK limbs;
    TempIK steps;
};

/// Keeps its feet above the ground.
struct IKFootLimit {
    explicit IKFootLimit(IKBridge& bridge) : bridge(bridge) {}
    static inline float disMinLimit = 0;               ///< metres
    void onAnimatorIK();                               ///< once a picture, when its pose stands

  private:
    IKBridge& bridge;
};

/// Leans its chest away from somebody who shoves him.
struct IKShove {
    explicit IKShove(IKBridge& bridge) : bridge(bridge), chest(bridge.getBone(IKBoneType::Chest)) {}
    void onAnimatorIK(float seconds);                  ///< the same, so long after the last picture
    /// Degrees, brought between the limits of `IKDataConfig`.
    static float fixAngle(float angle);

  private:
    IKBridge& bridge;
    BoneNode chest;
    float lerp = 0;                                    // how far it leans, 0 to 1
    vec3 targetDir;                                    // where the chest points when it leans all the way
    bool needIK();
};
