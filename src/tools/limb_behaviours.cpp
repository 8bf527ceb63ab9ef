#include "tools/limb_behaviours.h"

#include <algorithm>
#include <limits>

#include "animation/two_bones.h"
#include "engine/engine.h"

// ---- one joint in the middle ----

BipedIK::IKSolver::IKSolver(const BoneNode& end) : bone3(end) {
    if (end) bone2 = end->parent();
    if (bone2) bone1 = bone2->parent();
    if (!bone1) return;                                // a limb that the figure lacks
    const vec3 upper = bone2->position() - bone1->position(), lower = bone3->position() - bone2->position();
    bendNormal = cross(upper, lower);
    targetToLocalSpace1 = quat::look(upper, bendNormal).inverse() * bone1->rotation();
    targetToLocalSpace2 = quat::look(lower, bendNormal).inverse() * bone2->rotation();
    sqrMag1 = dot(upper, upper);
    sqrMag2 = dot(lower, lower);
    bone3DefaultRotation = bone3->rotation();
    srcDir = upper + lower;
}

void BipedIK::IKSolver::bend(vec3 targetPos, quat endRotation) {
    const vec3 way = targetPos - bone1->position();
    const float far = std::min(length(way), maxMag);
    if (far == 0) return;
    const vec3 normal = endRotation * bone3DefaultRotation.inverse() * bendNormal;
    // The elbow's foot on the straight line to the hand, and how far the elbow is off that line.
    const float along = (far * far + sqrMag1 - sqrMag2) / 2 / far;
    const float off = std::sqrt(std::max(sqrMag1 - along * along, 0.0f));
    const vec3 toElbow = quat::look(way, cross(way, normal)) * vec3{0, off, along};
    bone1->setRotation(quat::look(toElbow, normal) * targetToLocalSpace1);
    bone2->setRotation(quat::look(targetPos - bone2->position(), normal) * targetToLocalSpace2);
}

void BipedIK::IKSolver::setIKPosition(vec3 targetPos, bool useRotation, float weight) {
    if (weight == 0 || !bone1) return;
    const std::array<BoneNode, 3> bones{bone1, bone2, bone3};
    std::array<quat, 3> before;
    for (size_t i = 0; i < bones.size(); ++i) before[i] = bones[i]->localRotation();
    const quat hand = bone3->rotation();
    bend(targetPos, useRotation ? quat::between(srcDir, targetPos - bone1->position()) * hand : hand);
    bone3->setRotation(hand);
    for (size_t i = 0; i < bones.size(); ++i)
        bones[i]->setLocalRotation(slerp(before[i], bones[i]->localRotation(), weight));
}

static BoneNode endOf(const BoneNode& root, size_t limb) {
    return root->find(nameOf(IKBoneType(limb)), engine::Inactive::see);
}

BipedIK::BipedIK(const BoneNode& root) {
    for (size_t limb = 0; limb < limbCount; ++limb) solvers[limb] = IKSolver(endOf(root, limb));
}

void BipedIK::reach(IKBoneType goal, vec3 targetPos, bool useRotation, float weight) {
    IKSolver& solver = solvers[size_t(goal)];
    if (weight == 0 || !solver.bone1) return;
    const vec3 before = solver.bone3->position();
    solver.setIKPosition(targetPos, useRotation, weight);
    if (debug) debugs[size_t(goal)] = {before, targetPos, weight, solver.bone3->position()};
}

void BipedIK::debugDraw() const {
    for (const IKDebugInfo& limb : debugs) if (limb.weight > 0) engine::debugLine(limb.srcPos, limb.endPos);
}

// ---- by steps ----

TempIK::TempIK(const BoneNode& root) {
    for (size_t limb = 0; limb < limbCount; ++limb)
        for (BoneNode joint = endOf(root, limb); joint && solvers[limb].size() < 3; joint = joint->parent())
            solvers[limb].insert(solvers[limb].begin(), joint);
}

void TempIK::setIKPosition(IKBoneType goal, vec3 targetPos, int steps) const {
    const std::vector<BoneNode>& joints = solvers[size_t(goal)];
    for (; steps > 0; --steps)
        for (size_t i = joints.size(); i-- > 1;) {
            const BoneNode& joint = joints[i - 1];
            const vec3 toEnd = joints.back()->position() - joint->position(), toTarget = targetPos - joint->position();
            if (length(toEnd) * length(toTarget) <= 0.001f) continue;
            joint->setRotation(quat::turn(cross(toEnd, toTarget), angle(toEnd, toTarget)) * joint->rotation());
        }
}

// ---- limbs that reach for a target ----

void TstTrigonometric::started() {
    solver = BipedIK::IKSolver(bone3);
    solver.maxMag = std::numeric_limits<float>::max();
    if (!solver.bone1 || !target) return setOn(false);
    oldRotation = target->rotation();
    solver.srcDir = target->position() - solver.bone1->position();
}

void TstTrigonometric::everyFrame() {
    const vec3 way = target->position() - solver.bone1->position();
    solver.bend(target->position(), useRoa ? quat::between(solver.srcDir, way) * oldRotation : target->rotation());
    bone3->setRotation(target->rotation());
}

void QAVIKRagDollTest::setIk(const std::vector<BoneNode>& bones, vec3 offset, float maxMag) {
    if (bones.size() != 3 || !bones[0]->parent()) return;
    struct { XVector3 pos; XQuaternion local, world; } fixed[3];
    for (size_t i = 0; i < 3; ++i)
        fixed[i] = {toFixed(bones[i]->position()), toFixed(bones[i]->localRotation()), toFixed(bones[i]->rotation())};
    const auto joint = [&](size_t i) { return QAVIKBiped::Joint{fixed[i].pos, fixed[i].local, fixed[i].world}; };
    QAVIKBiped::SetBipedIK(toFixed(bones[2]->position() + offset), toFixed(maxMag), joint(0), joint(1), joint(2),
                           toFixed(bones[1]->localPosition()), toFixed(bones[2]->localPosition()),
                           toFixed(bones[0]->parent()->rotation()));
    for (size_t i = 0; i < 3; ++i) bones[i]->setLocalRotation(toFloat(fixed[i].local));
}

void QAVIkBipedTest::everyFrame() {
    if (bone1 && bone2 && bone3 && target)
        QAVIKRagDollTest::setIk({bone1, bone2, bone3}, target->position() - bone3->position(), maxMag);
}

void QAVIKRagDollTest::everyFrame() {
    if (!root) return;
    const vec3 offset = lerp(lastOffset, lastPos - root->position(), 0.1f), change = offset - lastOffset;
    lastPos = root->position();
    lastOffset = offset;
    for (const auto* const hand : {&bonesLHand, &bonesRHand}) setIk(*hand, change, 0.45f);
    for (const auto* const foot : {&bonesLFoot, &bonesRFoot}) setIk(*foot, change, 0.9f);
}

// ---- the rest of the body ----

/// A target behind him turns a bone less, and one right behind him not at all.
static void turnTo(const BoneNode& bone, vec3 way, float weight) {
    const vec3 up = bone->rotation().up();
    const float far = angle(up, way);
    const quat whole = quat::between(up, way);
    const quat turn = far <= 90 ? whole : slerp(quat(), whole, (180 - far) / far);
    bone->setRotation(lerp(bone->rotation(), turn * bone->rotation(), weight));
}

void TstLookAt::lateFrame() {
    if (!bone1 || !bone2 || !bone3 || !target) return;
    if (const auto animator = node->get<engine::ClipPlayer>()) animator->speed = pause ? 0 : 1;
    target->setPosition(bone3->position() + normalized(target->position() - bone3->position()));
    const vec3 fromSpine = target->position() - bone1->position();
    turnTo(bone1, fromSpine, weight1 * weight);
    turnTo(bone2, fromSpine, weight2 * weight);
    turnTo(bone3, target->position() - bone3->position(), weight3 * weight);
}

void TarselTester::started() {
    if (!bone_Spine1 || !bone_Chest) return setOn(false);
    bone_Body = engine::newNode("body", bone_Spine1);
    bone_Chest->setParent(bone_Body, engine::Keep::local);
    lastRoa = bone_Body->rotation();
    if (cloth) std::ranges::replace(cloth->bones, bone_Spine1, bone_Body);
}

void TarselTester::lateFrame() {
    lastRoa = slerp(bone_Spine1->rotation(), lastRoa, weight);
    bone_Body->setRotation(lastRoa);
}

void RoationTester::everyFrame() {
    roatation = node->rotation();
    position = node->position();
    calRoatation = node->localRotation();
    calPosition = node->localPosition();
    for (BoneNode above = node->parent(); above; above = above->parent()) {
        calRoatation = above->localRotation() * calRoatation;
        calPosition = above->localPosition() + above->localRotation() * calPosition;
    }
}

void GPUSkinTest::lateFrame() {
    const auto skin = node->get<engine::ShownSkin>();
    if (!skin || !skin->mesh) return;
    const engine::Mesh& mesh = *skin->mesh;
    std::vector<vec3> places = mesh.vertices;
    for (size_t i = 0; i < places.size() && i < mesh.weights.size(); ++i) {
        const size_t bone = mesh.weights[i].bones[0];
        if (bone < skin->bones.size() && bone < mesh.bindPoses.size() && skin->bones[bone])
            places[i] = skin->bones[bone]->toWorld(mesh.bindPoses[bone].point(places[i]));
    }
    for (const std::vector<uint32_t>& section : mesh.sections)
        for (size_t i = 0; i + 2 < section.size(); i += 3)
            for (size_t edge = 0; edge < 3; ++edge)
                engine::debugLine(places[section[i + edge]], places[section[i + (edge + 1) % 3]]);
}

void registerLimbBehaviours() {
    engine::registerType<CopyLocation>("CopyLocation");
    engine::registerType<TstTempIK>("TstTempIK");
    engine::registerType<TstTrigonometric>("TstTrigonometric");
    engine::registerType<QAVIkBipedTest>("QAVIkBipedTest");
    engine::registerType<QAVIKRagDollTest>("QAVIKRagDollTest");
    engine::registerType<TstLookAt>("TstLookAt");
    engine::registerType<TarselTester>("TarselTester");
    engine::registerType<RoationTester>("RoationTester");
    engine::registerType<GPUSkinTest>("GPUSkinTest");
}
