#pragma once
// Components for trying out how limbs reach for things, on a figure in a scene. Footballers in a match reach by
// `animation/two_bones.h`.
#include <array>

#include "engine/animation.h"
#include "engine/node.h"
#include "engine/shown.h"
#include "football/player_state.h"

using BoneNode = engine::Handle<engine::Node>;

inline constexpr size_t limbCount = 4;                 ///< the first of `IKBoneType`

/// Bends elbows and knees of a figure whose hands and feet have these names, with one joint in the middle of each limb.
struct BipedIK {
    struct IKSolver {
        BoneNode bone1, bone2, bone3;                      ///< as shoulder, elbow and hand
        float maxMag = 2;                              ///< so far it reaches
        IKSolver() = default;
        explicit IKSolver(const BoneNode& end);
        /// `useRotation`: the hand turns with the limb, and the elbow follows it.
        void setIKPosition(vec3 targetPos, bool useRotation, float weight);
        /// Reaches for a place, with the elbow on the side that suits this turn of the hand.
        void bend(vec3 targetPos, quat endRotation);
        vec3 srcDir;                                   ///< from shoulder to hand, at rest

      private:
        quat targetToLocalSpace1, targetToLocalSpace2; // from looking along a bone to how it is turned
        float sqrMag1 = 0, sqrMag2 = 0;                // lengths of the bones, squared
        vec3 bendNormal;
        quat bone3DefaultRotation;
    };
    std::array<IKSolver, limbCount> solvers;
    explicit BipedIK(const BoneNode& root);
    void setMaxMag(IKBoneType goal, float maxMag) { solvers[size_t(goal)].maxMag = maxMag; }
    void setIKPosition(IKBoneType goal, vec3 targetPos, float weight) { reach(goal, targetPos, false, weight); }
    void setIKPosition2(IKBoneType goal, vec3 targetPos, float weight) { reach(goal, targetPos, true, weight); }

    /// With `debug` it remembers what each limb was last asked, and how near it came.
    struct IKDebugInfo { vec3 srcPos, targetPos; float weight = 0; vec3 endPos; };
    static inline bool debug = false;
    std::array<IKDebugInfo, limbCount> debugs;
    void debugDraw() const;                            ///< from where each hand or foot was to where it went
    void clearDebug() { for (IKDebugInfo& limb : debugs) limb.weight = 0; }

  private:
    void reach(IKBoneType goal, vec3 targetPos, bool useRotation, float weight);
};

/// The same by steps: joint after joint turns the hand towards the place.
struct TempIK {
    std::array<std::vector<BoneNode>, limbCount> solvers;  ///< joints, the end last
    explicit TempIK(const BoneNode& root);
    void setIKPosition(IKBoneType goal, vec3 targetPos, int steps = 3) const;
    void setIKPositionForce(IKBoneType goal, vec3 targetPos) const { setIKPosition(goal, targetPos, 20); }
};

/// Its object lies in its parent as another one does in its own.
struct CopyLocation : engine::Component {
    BoneNode target;
    void everyFrame() override { if (target) node->setLocalPosition(target->localPosition()); }
    FIELDS(CopyLocation, target)
};

// ---- limbs that reach for a target ----

/// By steps, with the left hand of the figure on which it is.
struct TstTempIK : engine::Component {
    BoneNode target;
    std::optional<TempIK> tmpIk;
    void started() override { tmpIk.emplace(node); }
    void everyFrame() override { if (target) tmpIk->setIKPosition(IKBoneType::LeftHand, target->position()); }
    FIELDS(TstTempIK, target)
};

/// With one joint in the middle. The hand turns as the target does.
struct TstTrigonometric : engine::Component {
    BoneNode bone3, target;
    bool useRoa = true;                                ///< the elbow follows the limb, not the target's turn
    void started() override;
    void everyFrame() override;
    FIELDS(TstTrigonometric, bone3, target, useRoa)

  private:
    BipedIK::IKSolver solver;
    quat oldRotation;                                  // of the target, at the start
};

/// As footballers in a match do it.
struct QAVIkBipedTest : engine::Component {
    BoneNode bone1, bone2, bone3, target;
    float maxMag = 0.45f;
    void everyFrame() override;
    FIELDS(QAVIkBipedTest, bone1, bone2, bone3, target, maxMag)
};

/// Hands and feet trail behind the body. Each limb has three joints.
struct QAVIKRagDollTest : engine::Component {
    BoneNode root;
    std::vector<BoneNode> bonesLHand, bonesRHand, bonesLFoot, bonesRFoot;
    vec3 lastPos, lastOffset;
    static void setIk(const std::vector<BoneNode>& bones, vec3 offset, float maxMag);
    void everyFrame() override;
    FIELDS(QAVIKRagDollTest, root, bonesLHand, bonesRHand, bonesLFoot, bonesRFoot, lastPos, lastOffset)
};

// ---- the rest of the body ----

/// Two bones of the spine and the head turn to a target, the head most.
struct TstLookAt : engine::Component {
    bool pause = false;
    BoneNode bone1, bone2, bone3, target;
    float weight1 = 0.3f, weight2 = 0.6f, weight3 = 1, weight = 1;
    void lateFrame() override;
    FIELDS(TstLookAt, pause, bone1, bone2, bone3, target, weight1, weight2, weight3, weight)
};

/// The chest lags behind the spine.
struct TarselTester : engine::Component {
    float weight = 1;                                  ///< 0: it follows at once; 1: never
    engine::Handle<engine::ShownSkin> cloth;
    BoneNode bone_Spine1, bone_Chest, bone_Body;           ///< the last is made between the others
    quat lastRoa;
    void started() override;
    void lateFrame() override;
    FIELDS(TarselTester, weight, cloth, bone_Spine1, bone_Chest, bone_Body, lastRoa)
};

/// Where its object is, and the same worked out from its parents.
struct RoationTester : engine::Component {
    quat roatation, calRoatation;
    vec3 position, calPosition;
    void everyFrame() override;
    FIELDS(RoationTester, roatation, calRoatation, position, calPosition)
};

/// Draws the triangles of the skin beside it, each corner moved by the first of its bones.
struct GPUSkinTest : engine::Component {
    void lateFrame() override;
};

void registerLimbBehaviours();
