// The sample footballer: a stylised figure of tubes, skinned to the bones of the match's poses. The first section of
// the mesh is the body (skin, hair, boots), the second the kit. Masks colour both, so one mesh serves everybody.
#include "tools/models/models.h"
#include "tools/models/shaper.h"
#include "tools/models/skeleton.h"

using namespace engine;

namespace {

/// A ring square to a bone, so far along it from its joint.
struct Hoop {
    Bone bone;
    float along, wide, deep;                             // half the size to the side and forward, in metres
    float v;                                             // in the mask
    float forward = 0;                                   // shifts the ring
    Bone other = boneCount;                              // pulls at the ring too, with this share
    float share = 0;
    float slant = 0;                                     // how far the front is raised and the back lowered
};

// Where the parts lie in their pictures (v). They wrap once around head and trunk. A limb has half of the width: limbs are
// thin, and their pictures would be squeezed. The shirt fills a kit's lower half, as its pattern wants.
namespace body { constexpr float boots = 0.05f, hair = 0.18f, skin = 0.35f, chin = 0.52f, crown = 0.98f; }
enum class Wraps { once, leftHalf, rightHalf };

class Figure {
  public:
    explicit Figure(std::string name) : shaper(std::move(name)) {
        // Modelled with the arms away from the body, so that shoulders keep their shape both hanging and raised.
        Pose pose = standingPose();
        pose[LeftArm] = pose[LeftArm] * quat::turn(vecUp, -45);
        pose[RightArm] = pose[RightArm] * quat::turn(vecUp, 45);
        bones = placeBones(pose, {0, 0.95f, 0});
        for (const mat4& bone : bones) shaper.mesh->bindPoses.push_back(bone.inverse());
    }

    void limb(int sides, std::initializer_list<Hoop> hoops, Wraps wraps = Wraps::leftHalf) {
        std::vector<Ring> rings;
        for (const Hoop& hoop : hoops) {
            const mat4& bone = bones[hoop.bone];         // bones point along their own -x; +y is forward, +z to a side
            const vec3 up = -bone.x.xyz(), ahead = bone.y.xyz();
            rings.push_back({.centre = bone.position() + up * hoop.along + ahead * hoop.forward,
                             .across = bone.z.xyz() * hoop.wide,
                             .ahead = ahead * hoop.deep + up * hoop.slant,
                             .weight = weight(hoop.bone, hoop.other, hoop.share), .v = hoop.v});
        }
        const size_t first = shaper.mesh->vertices.size();
        shaper.tube(rings, sides, wraps == Wraps::once ? 1 : 0.5f);
        if (wraps == Wraps::once) return;
        // The rings of limbs follow each other downward, against the picture.
        for (size_t i = first; i < shaper.mesh->vertices.size(); ++i) {
            float& u = shaper.mesh->uv[0][i].x;
            u = (wraps == Wraps::leftHalf ? 0.5f : 1) - u;
        }
    }
    /// Along the foot, from heel to toe: metres before and below the ankle, half the width, half the height.
    void boot(Bone foot, Bone toe, float thickness = 0) {
        struct Slice { float ahead, below, wide, tall, toe; };
        std::vector<Ring> rings;
        for (const Slice& s : {Slice{-0.072f, 0.068f, 0.001f, 0.001f, 0},
                               {-0.068f, 0.066f, 0.022f, 0.032f, 0},
                               {-0.056f, 0.063f, 0.035f, 0.047f, 0},
                               {0.000f, 0.052f, 0.043f, 0.059f, 0},
                               {0.070f, 0.064f, 0.047f, 0.047f, 0},
                               {0.130f, 0.077f, 0.050f, 0.034f, 0.5f},
                               {0.180f, 0.085f, 0.042f, 0.026f, 1},
                               {0.203f, 0.092f, 0.018f, 0.014f, 1},
                               {0.206f, 0.094f, 0.001f, 0.001f, 1}})
            rings.push_back({.centre = bones[foot].position() +
                                       vec3{0, -s.below, s.ahead + std::copysign(thickness, s.ahead)},
                             .across = vecRight * (s.wide + thickness),
                             .ahead = vecUp * (s.tall + thickness),
                             .weight = weight(foot, toe, s.toe),
                             .v = body::boots});
        shaper.tube(rings, 8);
    }

    Shaper shaper;

  private:
    static BoneWeight weight(Bone bone, Bone other, float share) {
        const auto second = static_cast<uint8_t>(share > 0 ? other : bone);
        return {{1 - share, share, 0, 0}, {static_cast<uint8_t>(bone), second, 0, 0}};
    }
    std::array<mat4, boneCount> bones;
};

struct Side { Bone shoulder, arm, foreArm, hand, thumb1, thumb2, finger1, finger2, upLeg, leg, foot, toe; };
constexpr Side sides[] = {
    {LeftShoulder, LeftArm, LeftForeArm, LeftHand, LeftHandThumb1, LeftHandThumb2, LeftHandMiddle1, LeftHandMiddle2,
     LeftUpLeg, LeftLeg, LeftFoot, LeftToe},
    {RightShoulder, RightArm, RightForeArm, RightHand, RightHandThumb1, RightHandThumb2, RightHandMiddle1,
     RightHandMiddle2, RightUpLeg, RightLeg, RightFoot, RightToe}};

void addBody(Figure& f) {
    using namespace body;
    f.limb(8, {{Neck, -0.05f, 0.062f, 0.062f, skin}, {Neck, 0.03f, 0.053f, 0.056f, skin},
               {Head_Bone, 0.03f, 0.050f, 0.055f, skin, 0.01f}});
    const auto face = [](float share) { return chin + (crown - chin) * share; };
    f.limb(12, {{Head_Bone, -0.010f, 0.014f, 0.018f, face(0), 0.048f},
                {Head_Bone, 0.000f, 0.047f, 0.054f, face(0.06f), 0.032f},
                {Head_Bone, 0.035f, 0.066f, 0.080f, face(0.21f), 0.018f},
                {Head_Bone, 0.085f, 0.078f, 0.096f, face(0.43f), 0.010f},
                {Head_Bone, 0.140f, 0.081f, 0.099f, face(0.67f), 0.004f},
                {Head_Bone, 0.185f, 0.068f, 0.084f, face(0.87f)},
                {Head_Bone, 0.220f, 0.002f, 0.002f, face(1)}}, Wraps::once);
    f.limb(4, {{Head_Bone, 0.100f, 0.006f, 0.006f, skin, 0.100f}, {Head_Bone, 0.066f, 0.016f, 0.024f, skin, 0.104f},
               {Head_Bone, 0.056f, 0.006f, 0.006f, skin, 0.100f}});                            // nose
    f.limb(12, {{Head_Bone, 0.082f, 0.074f, 0.088f, hair, -0.010f, boneCount, 0, 0.040f},       // hair, low at the neck
                {Head_Bone, 0.090f, 0.087f, 0.103f, hair, -0.010f, boneCount, 0, 0.044f},
                {Head_Bone, 0.145f, 0.090f, 0.108f, hair, -0.004f, boneCount, 0, 0.028f},
                {Head_Bone, 0.200f, 0.072f, 0.088f, hair, 0, boneCount, 0, 0.006f},
                {Head_Bone, 0.234f, 0.002f, 0.002f, hair}});
    for (const Side& s : sides) {
        f.limb(7, {{s.arm, 0.100f, 0.048f, 0.050f, skin},
                   {s.arm, 0.190f, 0.042f, 0.044f, skin, 0, s.foreArm, 0.2f},
                   {s.foreArm, 0.005f, 0.040f, 0.043f, skin, 0, s.arm, 0.5f},
                   {s.foreArm, 0.070f, 0.042f, 0.044f, skin},
                   {s.foreArm, 0.215f, 0.030f, 0.025f, skin, 0, s.hand, 0.3f},
                   {s.hand, 0.030f, 0.038f, 0.020f, skin},
                   {s.hand, 0.080f, 0.042f, 0.019f, skin, 0, s.finger1, 0.5f},
                   {s.finger2, 0.000f, 0.038f, 0.016f, skin},
                   {s.finger2, 0.050f, 0.016f, 0.008f, skin}});
        f.limb(4, {{s.thumb1, 0.005f, 0.016f, 0.014f, skin}, {s.thumb1, 0.040f, 0.012f, 0.013f, skin},
                   {s.thumb2, 0.030f, 0.004f, 0.005f, skin}});
        f.limb(8, {{s.upLeg, 0.200f, 0.074f, 0.082f, skin},
                   {s.upLeg, 0.330f, 0.060f, 0.066f, skin},
                   {s.leg, -0.005f, 0.053f, 0.060f, skin, 0.002f, s.upLeg, 0.5f},
                   {s.leg, 0.075f, 0.050f, 0.054f, skin}});
        f.boot(s.foot, s.toe);
    }
}

void addKit(Figure& f) {
    using namespace kitLayout;
    const auto up = [](float share) { return hem + (collar - hem) * share; };
    f.limb(14, {{Spine1, -0.135f, 0.187f, 0.138f, up(0)},
                {Spine1, -0.040f, 0.171f, 0.123f, up(0.16f)},
                {Spine1, 0.065f, 0.158f, 0.112f, up(0.31f), 0, Chest, 0.4f},
                {Chest, -0.050f, 0.167f, 0.116f, up(0.49f), 0, Spine1, 0.15f},
                {Chest, 0.065f, 0.186f, 0.127f, up(0.68f), 0.004f},
                {Chest, 0.155f, 0.196f, 0.122f, up(0.82f)},
                {Chest, 0.220f, 0.190f, 0.096f, up(0.92f), -0.002f},
                {Chest, 0.258f, 0.132f, 0.082f, up(0.965f), -0.004f, Neck, 0.3f},
                {Neck, 0.014f, 0.068f, 0.068f, up(1), 0, boneCount, 0, -0.014f}}, Wraps::once);
    f.limb(12, {{Spine1, 0.000f, 0.158f, 0.110f, shorts + 0.13f}, {Spine1, -0.080f, 0.171f, 0.124f, shorts + 0.11f},
                {Spine1, -0.160f, 0.166f, 0.122f, shorts + 0.08f}, {Spine1, -0.205f, 0.080f, 0.080f, shorts + 0.07f}});
    for (const Side& s : sides) {
        const Wraps half = s.arm == LeftArm ? Wraps::leftHalf : Wraps::rightHalf;      // each leg has its own print
        f.limb(9, {{s.arm, -0.058f, 0.004f, 0.004f, sleeves + 0.10f, 0, s.shoulder, 1},
                   {s.arm, -0.042f, 0.038f, 0.054f, sleeves + 0.09f, 0, s.shoulder, 1},
                   {s.arm, -0.005f, 0.060f, 0.072f, sleeves + 0.08f, 0, s.shoulder, 0.7f},
                   {s.arm, 0.040f, 0.068f, 0.075f, sleeves + 0.06f, 0, s.shoulder, 0.2f},
                   {s.arm, 0.100f, 0.066f, 0.072f, sleeves + 0.04f},
                   {s.arm, 0.165f, 0.070f, 0.074f, sleeves + 0.005f}, {s.arm, 0.160f, 0.046f, 0.048f, sleeves}}, half);
        f.limb(10, {{s.upLeg, -0.030f, 0.070f, 0.086f, shorts + 0.10f, 0, Spine1, 0.5f},
                    {s.upLeg, 0.060f, 0.098f, 0.113f, shorts + 0.07f, 0, Spine1, 0.25f},
                    {s.upLeg, 0.170f, 0.100f, 0.112f, shorts + 0.04f},
                    {s.upLeg, 0.275f, 0.102f, 0.114f, shorts + 0.005f},
                    {s.upLeg, 0.270f, 0.070f, 0.076f, shorts}}, half);
        f.limb(8, {{s.leg, 0.050f, 0.050f, 0.054f, socks + 0.16f},
                   {s.leg, 0.058f, 0.057f, 0.062f, socks + 0.155f},
                   {s.leg, 0.140f, 0.060f, 0.069f, socks + 0.11f, -0.014f},
                   {s.leg, 0.260f, 0.049f, 0.055f, socks + 0.06f, -0.010f},
                   {s.leg, 0.365f, 0.039f, 0.044f, socks + 0.02f, -0.004f},
                   {s.foot, 0.030f, 0.038f, 0.048f, socks}});
    }
}

}  // namespace

Asset<Mesh> makeFootballer() {
    Figure figure("footballer");
    addBody(figure);
    figure.shaper.nextSection();
    addKit(figure);
    return figure.shaper.done();
}

Asset<Mesh> makeGloves() {
    Figure f("gloves");
    for (const Side& s : sides) {
        f.limb(8, {{s.foreArm, 0.185f, 0.040f, 0.035f, 0, 0, s.hand, 0.3f}, {s.foreArm, 0.220f, 0.039f, 0.034f, 0, 0, s.hand, 0.4f},
                   {s.hand, 0.030f, 0.047f, 0.029f, 0}, {s.hand, 0.080f, 0.052f, 0.028f, 0, 0, s.finger1, 0.5f},
                   {s.finger2, 0.000f, 0.048f, 0.025f, 0}, {s.finger2, 0.050f, 0.030f, 0.016f, 0}, {s.finger2, 0.060f, 0.002f, 0.002f, 0}});
        f.limb(5, {{s.thumb1, 0.000f, 0.022f, 0.020f, 0}, {s.thumb1, 0.040f, 0.018f, 0.018f, 0}, {s.thumb2, 0.036f, 0.004f, 0.005f, 0}});
    }
    return f.shaper.done();
}

Asset<Mesh> makeBoots() {
    Figure f("boots");
    constexpr float overTheUsualOnes = 0.004f;
    for (const Side& s : sides) f.boot(s.foot, s.toe, overTheUsualOnes);
    return f.shaper.done();
}

/// Stands up around the neck and folds outward, in the trim's colour.
Asset<Mesh> makePoloNeck() {
    Figure f("polo neck");
    const float trim = kitLayout::collar - 0.002f;
    f.limb(12, {{Neck, -0.004f, 0.094f, 0.092f, trim, 0.002f, boneCount, 0, -0.022f}, {Neck, 0.044f, 0.068f, 0.072f, trim, 0.004f, boneCount, 0, -0.012f},
                {Neck, 0.040f, 0.060f, 0.064f, trim, 0.004f, boneCount, 0, -0.012f}}, Wraps::once);
    return f.shaper.done();
}
