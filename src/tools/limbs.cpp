/*
 * Turns the bones of a figure so that a hand, a foot or the head goes towards a target, and lets
 * components try this frame by frame. `BipedIK` measures each limb once, when it is built, so the
 * figure must be at rest then; later it works out the elbow from a triangle. `TempIK` keeps only
 * the joints and comes nearer by repeated turns. Benches that turn bones look for them in
 * `started`, which throws if one is absent, and turn them in `everyFrame` or `lateFrame`.
 */
#include "tools/limbs.h"

#include "animation/two_bones.h"
#include "engine/engine.h"
#include "resources/manager.h"

using engine::Handle;
using engine::Inactive;
using engine::Node;

// ---- the solvers ----

static constexpr IKBoneType ends[] = {IKBoneType::LeftHand, IKBoneType::RightHand, IKBoneType::LeftFoot,
                                      IKBoneType::RightFoot};

// The solvers climb two parents up from the end, so an end without both counts as absent and fails
// at set-up, not in mid-frame.
static Handle<Node> endOf(Handle<Node> figure, IKBoneType end) {
    const std::string name = toText(end);
    const Handle<Node> found = figure->find(name, Inactive::see);
    return found && found->parent() && found->parent()->parent()
               ? found
               : throw std::runtime_error(figure->path() + " has no limb " + name);
}

// The pose at this moment counts as rest. Each `targetToLocalSpace` is what is left of a bone's
// turn once the looking along it is taken off, so for the rest direction `look(...) *
// targetToLocalSpace` gives back the rest turn.
BipedIK::IKSolver::IKSolver(Handle<Node> end) : bone1(end->parent()->parent()), bone2(end->parent()), bone3(end) {
    const vec3 upper = bone2->position() - bone1->position(), lower = bone3->position() - bone2->position();
    bendNormal = cross(upper, lower);
    srcDir = upper + lower;
    bone3DefaultRotation = bone3->rotation();
    targetToLocalSpace1 = quat::look(upper, bendNormal).inverse() * bone1->rotation();
    targetToLocalSpace2 = quat::look(lower, bendNormal).inverse() * bone2->rotation();
    sqrMag1 = dot(upper, upper);
    sqrMag2 = dot(lower, lower);
}

void BipedIK::IKSolver::bendTo(vec3 target, quat end, float reach) {
    constexpr float tooNear = 1e-4f;                   // no direction leads into the shoulder itself
    // `end * bone3DefaultRotation.inverse()` is how the hand has turned since rest; the rest
    // normal, turned likewise, sets the plane in which the limb bends.
    const vec3 way = target - bone1->position(), bend = end * bone3DefaultRotation.inverse() * bendNormal;
    // With bones of 0.3 and a target 0.4 away, `along` is 0.16 / 0.8 = 0.2 and `aside` about 0.22.
    // At 0.8 away `along` is 0.4, longer than the bone, so `max` turns a negative square into 0
    // and the limb is straight.
    const float far = std::min(length(way), reach);
    if (far < tooNear) return;
    // From the root: so far along the way, then so far aside, lies the middle joint.
    const float along = (far * far + sqrMag1 - sqrMag2) / (2 * far),
                aside = std::sqrt(std::max(sqrMag1 - along * along, 0.0f));
    // `look` puts its first argument on z and its second on y, so `cross(way, bend)` decides on
    // which side the elbow lies.
    const vec3 middle = quat::look(way, cross(way, bend)) * vec3{0, aside, along};
    // Turning a bone carries those below it. So the hand's turn is kept here and put back last,
    // and the elbow's position is read only after `bone1` has turned.
    const quat hand = bone3->rotation();
    bone1->setRotation(quat::look(middle, bend) * targetToLocalSpace1);
    bone2->setRotation(quat::look(target - bone2->position(), bend) * targetToLocalSpace2);
    bone3->setRotation(hand);
}

// Solves in full, then goes only `weight` of the way there from the pose before. Local turns are
// blended, so setting one bone leaves the values of the others alone.
void BipedIK::IKSolver::setIKPosition(vec3 target, bool useRotation, float weight) {
    if (weight == 0) return;
    const Handle<Node> bones[] = {bone1, bone2, bone3};
    const quat before[] = {bone1->localRotation(), bone2->localRotation(), bone3->localRotation()};
    const quat turned = useRotation ? quat::between(srcDir, target - bone1->position()) : quat();
    bendTo(target, turned * bone3->rotation(), maxMag);
    for (size_t i = 0; i < std::size(bones); ++i)
        bones[i]->setLocalRotation(slerp(before[i], bones[i]->localRotation(), weight));
}

BipedIK::BipedIK(Handle<Node> root) {
    // Callers index `solvers` by the value of `IKBoneType`, so `ends` must keep the order of that
    // enum.
    for (const IKBoneType end : ends) solvers.emplace_back(endOf(root, end));
}

TempIK::TempIK(Handle<Node> root) {
    for (const IKBoneType end : ends) {
        const Handle<Node> hand = endOf(root, end);
        solvers.push_back({hand->parent()->parent(), hand->parent(), hand});
    }
}

// Each turn swings the end onto the line from one joint to the target. With three joints a round
// turns joint 1, then joint 0; the second turn spoils part of the first, hence the repeats.
void TempIK::setIKPosition(IKBoneType goal, vec3 target, int times) const {
    constexpr float tooNear = 0.001f;
    const std::vector<Handle<Node>>& joints = solvers.at(size_t(goal));
    for (int time = 0; time < times; ++time)
        for (size_t i = joints.size() - 1; i-- > 0;) {
            const vec3 at = joints[i]->position(), toEnd = joints.back()->position() - at, toTarget = target - at;
            if (length(toEnd) * length(toTarget) > tooNear)
                joints[i]->setRotation(quat::between(toEnd, toTarget) * joints[i]->rotation());
        }
}

// ---- the benches ----

static void name(Handle<Node>& bone, const Handle<Node>& figure, std::string_view usual) {
    if (!bone) bone = figure->find(usual, Inactive::see);
    if (!bone) throw std::runtime_error(figure->path() + " has no bone " + std::string(usual));
}

void QAVIkBipedTest::started() {
    name(bone1, node, "LeftArm");
    name(bone2, node, "LeftForeArm");
    name(bone3, node, "LeftHand");
}

void QAVIkBipedTest::everyFrame() {
    if (!target || !bone1 || !bone2 || !bone3) return;
    const Handle<Node> bones[] = {bone1, bone2, bone3};
    struct {
        XVector3 pos;
        XQuaternion local, world;
    } exact[3];
    for (size_t i = 0; i < 3; ++i)
        exact[i] = {toFixed(bones[i]->position()), toFixed(bones[i]->localRotation()), toFixed(bones[i]->rotation())};
    const auto joint = [&](size_t i) { return QAVIKBiped::Joint{exact[i].pos, exact[i].local, exact[i].world}; };
    const Handle<Node> above = bone1->parent();
    QAVIKBiped::SetBipedIK(toFixed(target->position()), toFixed(maxMag), joint(0), joint(1), joint(2),
                           toFixed(bone2->localPosition()), toFixed(bone3->localPosition()),
                           toFixed(above ? above->rotation() : quat()));
    // The solver's answer is read from the copies in `exact`. Fixed point rounds, so a turn is
    // brought back to unit length before a node gets it.
    for (size_t i = 0; i < 3; ++i) bones[i]->setLocalRotation(normalized(toFloat(exact[i].local)));
}

void TstLookAt::started() {
    name(bone1, node, "Chest");
    name(bone2, node, "Neck");
    name(bone3, node, "Head_Bone");
    atRest = {bone1->localRotation(), bone2->localRotation(), bone3->localRotation()};
}

/// Figures look along the upper side of their bones.
static void look(Node& bone, vec3 towards, float weight) {
    // Beyond 90 degrees the turn shrinks to 180 - `away`: at 120 the part is 60 / 120, which makes
    // 60 degrees, and straight behind it is none. At 90 both cases agree, so nothing jumps.
    const float away = angle(bone.up(), towards);
    const quat whole = quat::between(bone.up(), towards),
               turn = away <= 90 ? whole : slerp(quat(), whole, (180 - away) / away);
    bone.setRotation(lerp(bone.rotation(), turn * bone.rotation(), weight));
}

void TstLookAt::everyFrame() {
    // Without this, a figure that no animation sets anew would add each frame's turn to the last,
    // and small weights would creep up to the whole turn.
    for (size_t i = 0; i < atRest.size(); ++i)
        if (const Handle<Node>& bone = i == 0 ? bone1 : i == 1 ? bone2 : bone3) bone->setLocalRotation(atRest[i]);
}

void TstLookAt::lateFrame() {
    if (!target || !bone1 || !bone2 || !bone3) return;
    // This moves the target node itself, to a distance of one from the head in the same direction,
    // so chest and neck turn alike for near and far targets.
    target->setPosition(bone3->position() + normalized(target->position() - bone3->position()));
    const vec3 fromChest = target->position() - bone1->position();
    // From the chest upwards, because a lower bone carries those above it; the head's direction is
    // measured again after both have turned.
    look(*bone1, fromChest, weight1 * weight);
    look(*bone2, fromChest, weight2 * weight);
    look(*bone3, target->position() - bone3->position(), weight3 * weight);
}

void TstTrigonometric::started() {
    name(bone3, node, "LeftHand");
    if (!target) return;
    solver.emplace(bone3);
    srcDir = target->position() - solver->bone1->position();
    oldRotation = target->rotation();
}

void TstTrigonometric::everyFrame() {
    if (!solver || !target || !bone3) return;
    const quat turn = quat::between(srcDir, target->position() - solver->bone1->position());
    solver->bendTo(target->position(), useRoa ? turn * oldRotation : target->rotation(),
                   std::numeric_limits<float>::max());
    // `bendTo` gives the hand its former turn back, so the target's turn has to be set after it.
    bone3->setRotation(target->rotation());
}

void TarselTester::started() {
    name(bone_Spine1, node, "Spine1");
    name(bone_Chest, node, "Chest");
    if (!cloth)
        for (const Handle<engine::ShownSkin>& skin : node->all<engine::ShownSkin>(Inactive::see)) cloth = skin;
    bone_Body = ResManger::newGameObject("body", "TarselTester");
    bone_Body->setParent(bone_Spine1, engine::Keep::local);
    bone_Chest->setParent(bone_Body, engine::Keep::local);
    lastRoa = bone_Body->rotation();
    // The new joint takes the spine's index in the skin, so vertices that followed the spine now
    // follow the joint, with the same bind pose.
    if (cloth) std::ranges::replace(cloth->bones, bone_Spine1, bone_Body);
}

void TarselTester::lateFrame() {
    if (!bone_Body || !bone_Spine1) return;
    // The part is per frame: at weight 0.9 a gap of 10 degrees to a still spine becomes 9, then
    // 8.1.
    lastRoa = slerp(bone_Spine1->rotation(), lastRoa, weight);
    bone_Body->setRotation(lastRoa);
}

void GPUSkinTest::started() {
    if (!skinMeshRender)
        for (const Handle<engine::ShownSkin>& skin : node->all<engine::ShownSkin>(Inactive::see)) skinMeshRender = skin;
}

void GPUSkinTest::everyFrame() {
    if (!skinMeshRender || !skinMeshRender->mesh) return;
    const engine::Mesh& mesh = *skinMeshRender->mesh;
    std::vector<mat4> moves;
    for (size_t i = 0; i < std::min(skinMeshRender->bones.size(), mesh.bindPoses.size()); ++i)
        moves.push_back(skinMeshRender->bones[i] ? skinMeshRender->bones[i]->matrix() * mesh.bindPoses[i] : mat4());
    const auto place = [&](uint32_t vertex) {
        // A vertex without weights gets an index just past the last move, which the next line
        // takes as a sign to leave it in place.
        const size_t bone = vertex < mesh.weights.size() ? mesh.weights[vertex].bones[0] : moves.size();
        return bone < moves.size() ? moves[bone].point(mesh.vertices[vertex]) : mesh.vertices[vertex];
    };
    for (const std::vector<uint32_t>& section : mesh.sections)
        for (size_t i = 0; i + 2 < section.size(); i += 3) {
            const vec3 corners[] = {place(section[i]), place(section[i + 1]), place(section[i + 2])};
            for (size_t side = 0; side < 3; ++side) engine::debugLine(corners[side], corners[(side + 1) % 3]);
        }
}

void registerLimbBenches() {
    engine::registerType<CopyLocation>("CopyLocation");
    engine::registerType<QAVIkBipedTest>("QAVIkBipedTest");
    engine::registerType<TstLookAt>("TstLookAt");
    engine::registerType<TstTempIK>("TstTempIK");
    engine::registerType<TstTrigonometric>("TstTrigonometric");
    engine::registerType<TarselTester>("TarselTester");
    engine::registerType<GPUSkinTest>("GPUSkinTest");
}
