#pragma once
// Ways to bend the arms and legs of a figure in the scene, and components with which developers compare them:
//
//     build/release/football --scene limbs
//
// They work in floats, on nodes. A match has a solver of its own, `QAVIKBiped`, which stands beside them for
// comparison. A bone that the scene doesn't name is looked for below the component's node, by the name that it has in
// every figure.
#include <array>
#include <optional>

#include "engine/shown.h"
#include "football/player_state.h"

/// Bends the middle joint of each limb so that its end reaches a place, in one step.
struct BipedIK {
    struct IKSolver {
        engine::Handle<engine::Node> bone1, bone2, bone3;      ///< as shoulder, elbow and hand
        float maxMag = 2;                              ///< metres that it reaches
        vec3 bendNormal, srcDir;                       ///< at rest: square to the bent limb, and from its root to its end
        quat bone3DefaultRotation;

        explicit IKSolver(engine::Handle<engine::Node> end);
        /// The hand keeps its direction in the world, and decides how the elbow points. `useRotation`: as if it had
        /// turned with the arm.
        void setIKPosition(vec3 target, bool useRotation, float weight);
        /// `end`: how the hand would have to be turned for the elbow to point as it will.
        void bendTo(vec3 target, quat end, float reach);

      private:
        quat targetToLocalSpace1, targetToLocalSpace2;         // from looking along a bone to its own axes
        float sqrMag1 = 0, sqrMag2 = 0;
    };
    explicit BipedIK(engine::Handle<engine::Node> root);
    void setMaxMag(IKBoneType goal, float metres) { solvers.at(size_t(goal)).maxMag = metres; }
    void setIKPosition(IKBoneType goal, vec3 target, float weight) {
        solvers.at(size_t(goal)).setIKPosition(target, false, weight);
    }
    void setIKPosition2(IKBoneType goal, vec3 target, float weight) {
        solvers.at(size_t(goal)).setIKPosition(target, true, weight);
    }

    std::vector<IKSolver> solvers;                     ///< of hands and feet
};

/// Turns joint after joint towards the place, from the end to the root, a few times over.
struct TempIK {
    explicit TempIK(engine::Handle<engine::Node> root);
    void setIKPosition(IKBoneType goal, vec3 target, int times = 3) const;
    void setIKPositionForce(IKBoneType goal, vec3 target) const { setIKPosition(goal, target, 20); }

    std::vector<std::vector<engine::Handle<engine::Node>>> solvers;  ///< the joints of hands and feet, from the root on
};

/// Stands among its brothers where another node does among its own.
struct CopyLocation : engine::Component {
    engine::Handle<engine::Node> target;
    void everyFrame() override {
        if (target) node->setLocalPosition(target->localPosition());
    }
    FIELDS(CopyLocation, target)
};

// ---- benches: each bends a left arm towards `target`, unless it says something else ----

/// As matches do it.
struct QAVIkBipedTest : engine::Component {
    engine::Handle<engine::Node> bone1, bone2, bone3, target;
    float maxMag = 0.45f;
    void started() override;
    void everyFrame() override;
    FIELDS(QAVIkBipedTest, bone1, bone2, bone3, target, maxMag)
};

/// Turns chest, neck and head towards the target, each by a part. What lies behind turns them less.
struct TstLookAt : engine::Component {
    engine::Handle<engine::Node> bone1, bone2, bone3, target;
    float weight1 = 0.3f, weight2 = 0.6f, weight3 = 1, weight = 1;
    void started() override;
    void everyFrame() override;
    void lateFrame() override;                         ///< when his animation has moved him
    FIELDS(TstLookAt, bone1, bone2, bone3, weight1, weight2, weight3, target, weight)

  private:
    std::array<quat, 3> atRest;                        // for a figure that nobody animates
};

struct TstTempIK : engine::Component {
    engine::Handle<engine::Node> target;
    std::optional<TempIK> tmpIk;
    void started() override { tmpIk.emplace(node); }
    void everyFrame() override {
        if (target) tmpIk->setIKPosition(IKBoneType::LeftHand, target->position());
    }
    FIELDS(TstTempIK, target)
};

/// The hand takes the target's direction.
struct TstTrigonometric : engine::Component {
    engine::Handle<engine::Node> bone3, target;
    bool useRoa = true;                                ///< the elbow follows the arm, not the target's direction
    void started() override;
    void everyFrame() override;
    FIELDS(TstTrigonometric, bone3, target, useRoa)

  private:
    std::optional<BipedIK::IKSolver> solver;
    vec3 srcDir;                                       // to the target, at the start
    quat oldRotation;                                  // of the target, at the start
};

/// A joint more below the chest, which turns later than the spine.
struct TarselTester : engine::Component {
    float weight = 1;                                  ///< 1 never turns, 0 turns at once
    engine::Handle<engine::ShownSkin> cloth;
    engine::Handle<engine::Node> bone_Spine1, bone_Chest, bone_Body;  ///< the last is the new one
    quat lastRoa;
    void started() override;
    void lateFrame() override;
    FIELDS(TarselTester, weight, cloth, bone_Spine1, bone_Chest, bone_Body, lastRoa)
};

/// Draws the edges of a skin whose vertices follow only the first of their bones.
struct GPUSkinTest : engine::Component {
    engine::Handle<engine::ShownSkin> skinMeshRender;
    void started() override;
    void everyFrame() override;
    FIELDS(GPUSkinTest, skinMeshRender)
};

void registerLimbBenches();
