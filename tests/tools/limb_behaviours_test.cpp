#include "tools/limb_behaviours.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "match/small_match.h"
#include "tools/figure_bridge.h"

using engine::Handle;
using engine::Node;

namespace {

/// An arm along x with a bent elbow; each half is 0.5 long. Its shoulder hangs from a turned body.
struct Limbs : testing::Test {
    engine::Engine game{{.step = 0.25}};
    BoneNode body, shoulder, elbow, hand, target;
    Limbs() {
        registerLimbBehaviours();
        const auto add = [](const char* name, const BoneNode& above, vec3 place, quat turn = {}) {
            const BoneNode made = engine::newNode(name, above);
            made->setLocal(place, turn);
            return made;
        };
        body = add("body", {}, {1, 1, 0}, quat::euler(0, 30, 0));
        shoulder = add("shoulder", body, {});
        elbow = add("elbow", shoulder, {0.5f, 0, 0}, quat::euler(0, 40, 0));
        hand = add("LeftHand", elbow, {0.5f, 0, 0});
        target = add("target", {}, {1.3f, 1.5f, 0.4f});
    }
    void expectAt(vec3 place, const char* who) const {
        EXPECT_LT(distance(hand->position(), place), 0.02f) << who;
        EXPECT_NEAR(distance(shoulder->position(), elbow->position()), 0.5, 1e-3) << who;
    }
    template <class Tester> Handle<Tester> reach() {
        const Handle<Tester> tester = body->add<Tester>();
        tester->target = target;
        if constexpr (requires { tester->bone1; }) tester->bone1 = shoulder, tester->bone2 = elbow;
        if constexpr (requires { tester->bone3; }) tester->bone3 = hand;
        return tester;
    }
};

TEST_F(Limbs, ReachAPlaceAndKeepTheTurnOfTheHand) {
    BipedIK figure(body);
    const quat before = hand->rotation();
    figure.setIKPosition(IKBoneType::LeftHand, target->position(), 0);
    EXPECT_LT(angle(hand->rotation(), before), 0.1f);
    EXPECT_GT(distance(hand->position(), target->position()), 0.1f) << "without weight nothing moves";
    figure.setIKPosition(IKBoneType::LeftHand, target->position(), 1);
    expectAt(target->position(), "BipedIK");
    EXPECT_LT(angle(hand->rotation(), before), 0.1f);
    BipedIK::debug = true;
    figure.setIKPosition2(IKBoneType::LeftHand, {1, 1.6f, 0}, 1);
    BipedIK::debug = false;
    expectAt({1, 1.6f, 0}, "BipedIK with the hand's turn");
    EXPECT_LT(distance(figure.debugs[0].endPos, {1, 1.6f, 0}), 0.02f);
    figure.setIKPosition(IKBoneType::RightFoot, target->position(), 1);    // the figure has none
}

TEST_F(Limbs, FollowATargetInEachWay) {
    const auto tries = [&](const auto& tester, const char* who) {
        for (int frame = 0; frame < 30; ++frame) game.frame();
        expectAt(target->position(), who);
        engine::destroy(tester);
        game.frame();
        target->setPosition(target->position() + vec3{-0.1f, 0.05f, 0.1f});
    };
    tries(reach<TstTempIK>(), "TstTempIK");
    tries(reach<TstTrigonometric>(), "TstTrigonometric");
    const auto asInAMatch = reach<QAVIkBipedTest>();
    asInAMatch->maxMag = 1;
    tries(asInAMatch, "QAVIkBipedTest");
}

TEST_F(Limbs, AHeadLooksAtItsTargetAndTheSpineFollowsALittle) {
    reach<TstLookAt>();
    const float spine = angle(shoulder->rotation().up(), target->position() - shoulder->position());
    game.frame();
    EXPECT_NEAR(distance(hand->position(), target->position()), 1, 0.2) << "the spine has moved the head since";
    EXPECT_LT(angle(hand->rotation().up(), target->position() - hand->position()), 1);
    const float left = angle(shoulder->rotation().up(), target->position() - shoulder->position());
    EXPECT_LT(left, spine);
    EXPECT_GT(left, 1);
}

TEST_F(Limbs, TrailBehindABodyThatRuns) {
    const Handle<QAVIKRagDollTest> trail = body->add<QAVIKRagDollTest>();
    trail->root = body;
    hand->setLocalPosition({0.35f, 0, 0});             // it may be 0.9 long
    trail->bonesLFoot = {shoulder, elbow, hand};
    trail->lastPos = body->position();
    game.frame();
    const vec3 before = hand->position() - body->position();
    body->setPosition(body->position() + vec3{0, 0, 1});
    game.frame();
    EXPECT_LT((hand->position() - body->position()).z, before.z - 0.02f);
}

TEST_F(Limbs, AChestLagsBehindItsSpine) {
    const Handle<TarselTester> lag = body->add<TarselTester>();
    lag->bone_Spine1 = shoulder;
    lag->bone_Chest = elbow;
    lag->weight = 0.5f;
    game.frame();
    const quat before = elbow->rotation();
    shoulder->setLocalRotation(quat::euler(0, 60, 0));
    game.frame();
    EXPECT_NEAR(angle(before, elbow->rotation()), 30, 1);
    for (int frame = 0; frame < 20; ++frame) game.frame();
    EXPECT_NEAR(angle(before, elbow->rotation()), 60, 1);
}

TEST_F(Limbs, AFigureKeepsItsFeetAboveTheGroundAndLeansWhenSomebodyShovesIt) {
    SmallMatch match;
    Player& man = match.man(1001);
    elbow->name = "Chest";
    hand->name = "LeftFoot";
    IKBridge bridge(body, man);
    body->setPosition({1, 0.2f, 0});
    shoulder->setLocalRotation(quat::euler(0, 0, -50));
    ASSERT_LT(hand->position().y, -0.1f);
    IKFootLimit(bridge).onAnimatorIK();
    EXPECT_NEAR(hand->position().y, 0, 0.02);

    elbow->setRotation(quat::euler(10, 0, 0));
    const float before = elbow->localEuler().x;
    IKShove lean(bridge);
    lean.onAnimatorIK(1);
    EXPECT_FLOAT_EQ(elbow->localEuler().x, before) << "nobody does";
    match.place(2001, 3);
    man.motionEntity.pBePhysicShoveByWho = &match.man(2001);
    man.motionEntity.pBePhysicShoveTime = match.realTimePassed - SyncSetting::interval;
    lean.onAnimatorIK(1);
    EXPECT_NEAR(std::abs(IKShove::fixAngle(elbow->localEuler().x)), 30, 0.1) << "as far as a chest may";
    EXPECT_FLOAT_EQ(IKShove::fixAngle(350), -10);
    EXPECT_FLOAT_EQ(IKShove::fixAngle(250), -30);
}

}  // namespace
