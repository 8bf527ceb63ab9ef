// The sample footballer: a stylised figure of tubes, skinned to the bones of the match's poses. Men are put together from
// parts: the head with all bare skin, hair, shirt, shorts with socks, and boots. Each part comes in the builds that it
// depends on, and twice: for matches, and with more corners for the lobby.
#include "tools/models/models.h"
#include "tools/models/shaper.h"
#include "tools/models/skeleton.h"

using namespace engine;

namespace {

/// A ring square to a bone, so far along it from its joint.
struct Hoop {
    Bone bone;
    // wide, deep and aside are multiplied by the build's girth at the bone. along, forward and
    // slant are not, so that a broader man stays as tall and his rings stay at the same places
    // along the bones.
    float along, wide, deep;                             // half the size to the side and forward, in metres
    float v;                                             // in the picture
    float forward = 0;                                   // shifts the ring
    // boneCount means no second bone. A share of 0.3 leaves 0.7 to the first one.
    Bone other = boneCount;                              // pulls at the ring too, with this share
    float share = 0;
    // With 0.040 the front of the ring lies 40 mm higher than its centre and the back 40 mm lower.
    float slant = 0;                                     // how far the front is raised and the back lowered
    float aside = 0;                                     // shifts the ring, too
};

// Where the parts lie in their pictures (v). They wrap once around head and trunk. A limb has half of the width: limbs are
// thin, and their pictures would be squeezed. The shirt fills a kit's lower half, as its pattern wants.
namespace body { constexpr float boots = 0.05f, hair = 0.18f, skin = 0.35f, chin = 0.52f, crown = 0.98f; }
// leftHalf takes u from 0 to 0.5 and rightHalf from 0.5 to 1.
enum class Wraps { once, leftHalf, rightHalf };

// Gathers one mesh in shaper around bones that stay in one pose. Hoops become rings, rings become
// tubes, and in fine figures both the rings and the sides of the tubes grow in number. Whoever
// fills a figure takes the mesh with shaper.done().
class Figure {
  public:
    explicit Figure(std::string name, const Build& build = builds[1], Detail detail = Detail::low)
        : shaper(std::move(name)), isFine(detail == Detail::high), build(build) {
        // Modelled with the arms away from the body, so that shoulders keep their shape both hanging and raised.
        Pose pose = standingPose();
        pose[LeftArm] = pose[LeftArm] * quat::turn(vecUp, -45);
        pose[RightArm] = pose[RightArm] * quat::turn(vecUp, 45);
        bones = placeBones(pose, {0, 0.95f, 0});
        // Skinning multiplies a vertex by its bone and this inverse. While the bones stand as they
        // do here the two cancel out, so vertices have to be placed with these same bones.
        for (const mat4& bone : bones) shaper.mesh->bindPoses.push_back(bone.inverse());
    }

    std::vector<Ring> ringsOf(std::span<const Hoop> hoops) const {
        std::vector<Ring> rings;
        for (const Hoop& hoop : hoops) {
            const mat4& bone = bones[hoop.bone];         // bones point along their own -x; +y is forward, +z to a side
            const vec3 up = -bone.x.xyz(), ahead = bone.y.xyz(), side = bone.z.xyz();
            const float girth = girthAt(hoop.bone);
            // A half width of 0.203 on the trunk becomes 0.189 with a trunk factor of 0.93. The
            // slant is part of the ring's forward axis, which tilts the whole ring.
            rings.push_back({.centre = bone.position() + up * hoop.along + ahead * hoop.forward + side * (hoop.aside * girth),
                             .across = side * (hoop.wide * girth),
                             .ahead = ahead * (hoop.deep * girth) + up * hoop.slant,
                             .weight = weight(hoop.bone, hoop.other, hoop.share), .v = hoop.v});
        }
        return isFine ? rounded(rings) : rings;
    }
    void limb(int sides, std::span<const Hoop> hoops, Wraps wraps = Wraps::leftHalf) {
        // Keeps the change of u below away from the tubes that the mesh had before.
        const size_t first = shaper.mesh->vertices.size();
        tube(ringsOf(hoops), sides, wraps == Wraps::once ? 1 : 0.5f);
        if (wraps == Wraps::once) return;
        // The rings of limbs follow each other downward, against the picture.
        for (size_t i = first; i < shaper.mesh->vertices.size(); ++i) {
            float& u = shaper.mesh->uv[0][i].x;
            // Mirrors u and picks the half: 0.1 becomes 0.4 on the left and 0.9 on the right.
            u = (wraps == Wraps::leftHalf ? 0.5f : 1) - u;
        }
    }
    // A span cannot be made from a braced list directly. The list lives until the call ends, which
    // is long enough for the span.
    void limb(int sides, std::initializer_list<Hoop> hoops, Wraps wraps = Wraps::leftHalf) {
        limb(sides, std::span(hoops.begin(), hoops.size()), wraps);
    }
    /// Along the foot, from heel to toe: metres before and below the ankle, half the width, half the height.
    void boot(Bone foot, Bone toe) {
        struct Slice { float ahead, below, wide, tall, toe; };
        std::vector<Ring> rings;
        // Only the ankle's position comes from the bone; the slices follow the world's axes, down
        // and forward along z. No girth is applied, so one pair of boots fits all builds. The
        // share of the toe bone goes from 0 over 0.5 to 1, so that the front bends with it, and
        // slices of 1 mm close both ends.
        for (const Slice& s : {Slice{-0.072f, 0.068f, 0.001f, 0.001f, 0},
                               {-0.068f, 0.066f, 0.022f, 0.032f, 0},
                               {-0.056f, 0.063f, 0.035f, 0.047f, 0},
                               {0.000f, 0.052f, 0.043f, 0.059f, 0},
                               {0.070f, 0.064f, 0.047f, 0.047f, 0},
                               {0.130f, 0.077f, 0.050f, 0.034f, 0.5f},
                               {0.180f, 0.085f, 0.042f, 0.026f, 1},
                               {0.203f, 0.092f, 0.018f, 0.014f, 1},
                               {0.206f, 0.094f, 0.001f, 0.001f, 1}})
            rings.push_back({.centre = bones[foot].position() + vec3{0, -s.below, s.ahead},
                             .across = vecRight * s.wide,
                             .ahead = vecUp * s.tall,
                             .weight = weight(foot, toe, s.toe),
                             .v = body::boots});
        // These rings do not come from ringsOf, so they are rounded here.
        tube(isFine ? rounded(rings) : rings, 8);
    }
    /// Something flat on a tube, a little above its surface: the middle and the size as kits' pictures tell places, and
    /// which part of its own picture it shows.
    void patch(std::span<const Hoop> hoops, Wraps wraps, vec2 middle, vec2 size, Area shown) {
        // 11 by 7 vertices, with 60 cells of two triangles between them.
        constexpr int columns = 10, rows = 6;
        // 4 mm keep the patch from flickering through the cloth on which it lies.
        constexpr float above = 0.004f;
        // The same way that the garment takes, so a fine patch follows the rings that rounding
        // adds to a fine shirt.
        const std::vector<Ring> rings = ringsOf(hoops);
        const auto first = static_cast<uint32_t>(shaper.mesh->vertices.size());
        for (int row = 0; row <= rows; ++row)
            for (int column = 0; column <= columns; ++column) {
                // at runs from 0 to 1 over the patch, place over the kit's picture. A middle of
                // 0.75 and a width of 0.22 cover u from 0.64 to 0.86.
                const vec2 at{float(column) / columns, float(row) / rows}, place = middle + (at - vec2{0.5f, 0.5f}) * size;
                // Turns u back into a share of the way around the tube, which starts at the ring's
                // side. On the trunk u = 0.75 gives 0.25, a turn of 90 degrees and so the chest; u
                // = 0.25 gives 270 degrees, the back.
                const float share = wraps == Wraps::once ? 1 - place.x : place.x * 2;
                const float turn = share * 360 * radians;
                size_t upper = 1;                        // the picture's height goes up or down along the rings
                // Trunk and legs run through the picture in opposite directions. Either way v must
                // not turn back along the rings, or the search below would stop at the wrong pair.
                const bool rises = rings.back().v > rings.front().v;
                while (upper + 1 < rings.size() && (rings[upper].v < place.y) == rises) ++upper;
                const Ring &a = rings[upper - 1], &b = rings[upper];
                // A place beyond the first or last ring stays on that ring.
                const float t = clamp01((place.y - a.v) / (b.v - a.v));
                const vec3 out = lerp(a.across, b.across, t) * std::cos(turn) + lerp(a.ahead, b.ahead, t) * std::sin(turn);
                shaper.mesh->vertices.push_back(lerp(a.centre, b.centre, t) + out + normalized(out) * above);
                shaper.mesh->uv[0].push_back({shown.x + shown.width * at.x, shown.y + shown.height * at.y});
                // The patch takes the weights of the cloth beneath it, so that the two move
                // together in every pose.
                shaper.mesh->weights.push_back(mixed(a.weight, b.weight, t));
                // The last column and the last row only close the cells before them.
                if (column == columns || row == rows) continue;
                const uint32_t i = first + uint32_t(row * (columns + 1) + column), next = i + columns + 1;
                std::vector<uint32_t>& triangles = shaper.mesh->sections.back();
                // In an empty mesh, row 1 and column 2 give i = 13 and next = 24: the triangles
                // are 13, 24, 14 and 14, 24, 25.
                triangles.insert(triangles.end(), {i, next, i + 1, i + 1, next, next + 1});
            }
    }
    /// Over an eye, from the nose outward.
    void brow(float side) {
        std::vector<Ring> rings;
        // Degrees from straight ahead and half the thickness there; the brow is thickest at 24
        // degrees and runs out at both ends.
        for (const auto& [turn, thick] : {std::pair(10.f, 0.001f), {13.f, 0.0036f}, {24.f, 0.0042f}, {35.f, 0.0026f}, {38.f, 0.0005f}}) {
            const mat4& bone = bones[Head_Bone];
            const vec3 up = -bone.x.xyz(), ahead = bone.y.xyz(), across = bone.z.xyz() * side;
            const float c = std::cos(turn * radians), s = std::sin(turn * radians);
            // The arch is highest at 22 degrees and falls by 0.2 mm with each degree, so the inner
            // end at 10 degrees lies 2.4 mm lower. side mirrors the path and also one axis of the
            // ring; with the path alone mirrored, the faces of one brow would point inward.
            rings.push_back({.centre = bone.position() + up * (0.121f - std::abs(turn - 22) * 0.0002f) + ahead * (0.007f + 0.099f * c) + across * (0.080f * s),
                             .across = up * thick, .ahead = (ahead * c + across * s) * (thick * side),
                             .weight = weight(Head_Bone, boneCount, 0), .v = 0.5f});
        }
        tube(rings, 5);
    }

    Shaper shaper;

  private:
    // The number of sides is given for matches: 12 become 24 in a fine figure.
    void tube(std::span<const Ring> rings, int sides, float width = 1) { shaper.tube(rings, isFine ? sides * 2 : sides, width); }
    float girthAt(Bone bone) const {
        // Head and neck are the same in all builds, which is why hair, eyes and brows need to be
        // made only once.
        switch (bone) {
            case Head_Bone: case Neck: return 1;
            case Spine: case Spine1: case Chest: return build.trunk;
            default: return build.limbs;
        }
    }
    static BoneWeight weight(Bone bone, Bone other, float share) {
        // boneCount is no index of a bone, so a ring with one bone names it twice, the second time
        // with weight 0.
        const auto second = static_cast<uint8_t>(share > 0 ? other : bone);
        return {{1 - share, share, 0, 0}, {static_cast<uint8_t>(bone), second, 0, 0}};
    }
    static BoneWeight mixed(const BoneWeight& a, const BoneWeight& b, float t) {
        // Starts with the bones of a, so that slots left unused still name real bones.
        BoneWeight sum{{0, 0, 0, 0}, a.bones};
        size_t used = 0;
        for (const auto& [from, share] : {std::pair(&a, 1 - t), {&b, t}})
            for (size_t i = 0; i < from->weights.size(); ++i) {
                // Without this, slots of weight 0 would take up room. There are four places: two
                // neighbouring hoops bring at most two bones each, and a ring between them adds no
                // others.
                if (from->weights[i] * share <= 0) continue;
                size_t place = 0;
                while (place < used && sum.bones[place] != from->bones[i]) ++place;
                // Spine1 0.6 and Chest 0.4, mixed half and half with Chest 0.85 and Spine1 0.15,
                // give Spine1 0.375 and Chest 0.625.
                if (place == used) sum.bones[used++] = from->bones[i];
                sum.weights[place] += from->weights[i] * share;
            }
        return sum;
    }
    /// With another ring in the middle of each longer way, on a curve through its neighbours.
    static std::vector<Ring> rounded(const std::vector<Ring>& rings) {
        // Rings get none between them when both their centres and their sides are closer than 12
        // mm, as the first two of an ear are.
        constexpr float longer = 0.012f;
        std::vector<Ring> fine;
        for (size_t i = 0; i + 1 < rings.size(); ++i) {
            // At the ends a neighbour is missing, and the end ring stands in for it.
            const Ring &a = rings[i > 0 ? i - 1 : 0], &b = rings[i], &c = rings[i + 1], &d = rings[std::min(i + 2, rings.size() - 1)];
            fine.push_back(b);
            if (distance(b.centre, c.centre) < longer && distance(b.across, c.across) < longer) continue;
            // The middle of a Catmull-Rom curve. Half widths of 40, 60, 60 and 40 give (9 * 120 -
            // 80) / 16 = 62.5, a little fuller than the straight 60.
            const auto between = [&](vec3 Ring::* part) { return ((b.*part + c.*part) * 9.0f - (a.*part + d.*part)) / 16.0f; };
            // v and the weights are taken straight from the two rings, without the curve: so v
            // cannot overshoot, and its order along the tube, on which patch relies, is kept.
            fine.push_back({between(&Ring::centre), between(&Ring::across), between(&Ring::ahead), mixed(b.weight, c.weight, 0.5f), (b.v + c.v) / 2});
        }
        // The loop adds only the first ring of each pair. There has to be at least one ring.
        fine.push_back(rings.back());
        return fine;
    }

    const bool isFine;
    // Only a reference, so the build has to outlive the figure, as the constants used here do.
    const Build& build;
    std::array<mat4, boneCount> bones;
};

// thumbwards is the sign of the hand bone's z on which the thumb lies: negative on the left,
// positive on the right.
struct Side { Bone shoulder, arm, foreArm, hand, thumb1, thumb2, finger1, finger2, upLeg, leg, foot, toe; float thumbwards; };
constexpr Side sides[] = {
    {LeftShoulder, LeftArm, LeftForeArm, LeftHand, LeftHandThumb1, LeftHandThumb2, LeftHandMiddle1, LeftHandMiddle2,
     LeftUpLeg, LeftLeg, LeftFoot, LeftToe, -1},
    {RightShoulder, RightArm, RightForeArm, RightHand, RightHandThumb1, RightHandThumb2, RightHandMiddle1,
     RightHandMiddle2, RightUpLeg, RightLeg, RightFoot, RightToe, 1}};

// ---- the parts ----

void addSkin(Figure& f) {
    using namespace body;
    // The last ring hangs on the head, so that the neck follows when it turns. All of these have
    // the same v, so plain skin comes from one height of the picture.
    f.limb(8, {{Neck, -0.05f, 0.062f, 0.062f, skin}, {Neck, 0.03f, 0.053f, 0.056f, skin},
               {Head_Bone, 0.03f, 0.050f, 0.055f, skin, 0.01f}});
    // From chin to crown: a share of 0.5 gives 0.52 + 0.46 * 0.5 = 0.75.
    const auto face = [](float share) { return chin + (crown - chin) * share; };
    // The only skin with a changing v, since the face is painted on it. The last ring of 2 mm
    // closes the skull.
    f.limb(12, {{Head_Bone, -0.010f, 0.014f, 0.018f, face(0), 0.048f},
                {Head_Bone, 0.000f, 0.047f, 0.054f, face(0.06f), 0.032f},
                {Head_Bone, 0.035f, 0.066f, 0.080f, face(0.21f), 0.018f},
                {Head_Bone, 0.085f, 0.078f, 0.096f, face(0.43f), 0.010f},
                {Head_Bone, 0.140f, 0.081f, 0.099f, face(0.67f), 0.004f},
                {Head_Bone, 0.185f, 0.068f, 0.084f, face(0.87f)},
                {Head_Bone, 0.209f, 0.040f, 0.050f, face(0.96f)},
                {Head_Bone, 0.220f, 0.002f, 0.002f, face(1)}}, Wraps::once);
    f.limb(4, {{Head_Bone, 0.100f, 0.006f, 0.006f, skin, 0.100f}, {Head_Bone, 0.066f, 0.016f, 0.024f, skin, 0.104f},
               {Head_Bone, 0.056f, 0.006f, 0.006f, skin, 0.100f}});                            // nose
    // boneCount, 0, 0 only fill the fields before aside, which moves each ear out to its side of
    // the head.
    for (const float side : {-1.0f, 1.0f})               // ears
        f.limb(5, {{Head_Bone, 0.113f, 0.001f, 0.002f, skin, -0.010f, boneCount, 0, 0, side * 0.082f},
                   {Head_Bone, 0.108f, 0.008f, 0.016f, skin, -0.010f, boneCount, 0, 0, side * 0.084f},
                   {Head_Bone, 0.096f, 0.012f, 0.020f, skin, -0.010f, boneCount, 0, 0, side * 0.085f},
                   {Head_Bone, 0.066f, 0.010f, 0.014f, skin, -0.006f, boneCount, 0, 0, side * 0.080f},
                   {Head_Bone, 0.060f, 0.004f, 0.006f, skin, -0.004f, boneCount, 0, 0, side * 0.078f}});
    for (const Side& s : sides) {
        // The arm begins at 0.100, inside even a short sleeve, which reaches 0.165. At the elbow a
        // ring belongs half to each bone, so that the bend is spread over the skin around it.
        f.limb(7, {{s.arm, 0.100f, 0.048f, 0.050f, skin},
                   {s.arm, 0.190f, 0.042f, 0.044f, skin, 0, s.foreArm, 0.2f},
                   {s.foreArm, 0.005f, 0.040f, 0.043f, skin, 0, s.arm, 0.5f},
                   {s.foreArm, 0.070f, 0.042f, 0.044f, skin},
                   {s.foreArm, 0.215f, 0.030f, 0.025f, skin, 0, s.hand, 0.3f},
                   {s.hand, 0.030f, 0.038f, 0.020f, skin},
                   {s.hand, 0.076f, 0.042f, 0.018f, skin},
                   {s.hand, 0.090f, 0.036f, 0.010f, skin}});
        f.limb(5, {{s.thumb1, -0.016f, 0.012f, 0.010f, skin, 0, s.hand, 0.6f}, {s.thumb1, 0.012f, 0.012f, 0.0115f, skin},
                   {s.thumb1, 0.040f, 0.010f, 0.010f, skin}, {s.thumb2, 0.018f, 0.005f, 0.005f, skin}});
        // All four fingers hang on the same two bones and so bend together; aside alone sets them
        // apart.
        struct Finger { float aside, length; };          // from the thumb; the little finger ends the row
        for (const Finger& finger : {Finger{0.031f, 0.036f}, {0.0105f, 0.044f}, {-0.0105f, 0.038f}, {-0.031f, 0.024f}}) {
            const float aside = finger.aside * s.thumbwards;
            f.limb(4, {{s.finger1, -0.006f, 0.0105f, 0.011f, skin, 0, s.hand, 0.5f, 0, aside},
                       {s.finger2, 0.000f, 0.0100f, 0.010f, skin, 0, boneCount, 0, 0, aside},
                       {s.finger2, finger.length, 0.0070f, 0.007f, skin, 0, boneCount, 0, 0, aside}});
        }
        // Begins under the shorts, which reach 0.275, and ends at 0.075 below the knee, inside the
        // sock that starts at 0.050.
        f.limb(8, {{s.upLeg, 0.200f, 0.074f, 0.082f, skin},
                   {s.upLeg, 0.330f, 0.060f, 0.066f, skin},
                   {s.leg, -0.005f, 0.053f, 0.060f, skin, 0.002f, s.upLeg, 0.5f},
                   {s.leg, 0.075f, 0.050f, 0.054f, skin}});
    }
}

/// On the head, in millimetres: along, wide, deep, forward, slant.
struct HairHoop { int along, wide, deep, forward, slant; };
using Cut = std::vector<HairHoop>;
// The first ring is 82 mm up the head bone, 74 to each side and 88 deep, shifted 10 backward. Its
// front is raised by 40 and its back lowered by as much, which leaves the forehead free and covers
// the back of the head.
const Cut crop{{82, 74, 88, -10, 40}, {90, 87, 103, -10, 44}, {145, 90, 108, -4, 28}, {200, 72, 88, 0, 6}, {222, 42, 52, 0, 0}, {234, 2, 2, 0, 0}};
struct HairStyle { const char* name; std::vector<Cut> tufts; };
// The names become part of the paths in makeFigureParts. The first cut of a style covers the head;
// another is a piece of its own, like the knot behind.
const HairStyle hairStyles[] = {
    {"crop", {crop}},
    {"curls", {{{70, 74, 80, -22, 50}, {90, 106, 114, -18, 46}, {155, 118, 128, -8, 24}, {215, 98, 108, -2, 6}, {256, 48, 54, 0, 0}, {266, 2, 2, 0, 0}}}},
    {"long", {{{-45, 60, 22, -72, 0}, {-30, 86, 36, -70, 0}, {50, 90, 62, -50, 0}, {95, 90, 104, -12, 44}, {150, 92, 110, -4, 28}, {203, 72, 88, 0, 6}, {225, 42, 52, 0, 0}, {236, 2, 2, 0, 0}}}},
    {"crest", {{{100, 78, 94, -8, 40}, {108, 84, 102, -6, 40}, {150, 84, 102, 2, 22}, {192, 73, 92, 0, 4}, {222, 40, 86, 4, 0}, {258, 26, 70, 6, 0}, {268, 2, 2, 0, 0}}}},
    {"swept", {{{82, 74, 88, -10, 40}, {90, 85, 101, -10, 44}, {150, 88, 108, 0, 34}, {205, 78, 106, 0, 30}, {242, 50, 60, 22, 22}, {262, 2, 2, 30, 0}}}},
    {"knot", {crop, {{135, 4, 4, -128, 0}, {145, 30, 28, -128, 0}, {175, 38, 34, -130, 0}, {205, 28, 26, -126, 0}, {216, 3, 3, -124, 0}}}},
};

void addHair(Figure& f, const HairStyle& style) {
    for (const Cut& tuft : style.tufts) {
        std::vector<Hoop> hoops;
        const auto metres = [](int millimetres) { return static_cast<float>(millimetres) / 1000; };
        for (const HairHoop& h : tuft)
            hoops.push_back({Head_Bone, metres(h.along), metres(h.wide), metres(h.deep), body::hair, metres(h.forward), boneCount, 0, metres(h.slant)});
        // Compares addresses, so the loop has to go by reference: a copy would never be the first.
        // The first cut gets 12 sides, others 8.
        f.limb(&tuft == &style.tufts.front() ? 12 : 8, hoops);
    }
}

void addBoots(Figure& f) { for (const Side& s : sides) f.boot(s.foot, s.toe); }

// 0 is the shirt's hem and 1 its collar, so the trunk fills the part of the kit's picture between
// the two.
constexpr float onTrunk(float share) { return kitLayout::hem + (kitLayout::collar - kitLayout::hem) * share; }
// From hem to collar. The shirt and the patches on it are both made from these hoops, so a change
// here moves prints along with the cloth.
constexpr Hoop trunk[] = {{Spine1, -0.165f, 0.203f, 0.150f, onTrunk(0)},
                          {Spine1, -0.050f, 0.176f, 0.128f, onTrunk(0.18f)},
                          {Spine1, 0.065f, 0.158f, 0.112f, onTrunk(0.31f), 0, Chest, 0.4f},
                          {Chest, -0.050f, 0.167f, 0.116f, onTrunk(0.49f), 0, Spine1, 0.15f},
                          {Chest, 0.065f, 0.186f, 0.127f, onTrunk(0.68f), 0.004f},
                          {Chest, 0.155f, 0.196f, 0.122f, onTrunk(0.82f)},
                          {Chest, 0.220f, 0.190f, 0.096f, onTrunk(0.92f), -0.002f},
                          {Chest, 0.258f, 0.132f, 0.082f, onTrunk(0.965f), -0.004f, Neck, 0.3f},
                          {Neck, 0.014f, 0.068f, 0.068f, onTrunk(1), 0, boneCount, 0, -0.014f}};

Wraps halfOf(const Side& s) { return s.arm == LeftArm ? Wraps::leftHalf : Wraps::rightHalf; }  // each has its own print

void addShirt(Figure& f, Collar collar, bool hasLongSleeves) {
    using kitLayout::sleeves;
    f.limb(14, trunk, Wraps::once);
    // The three rings go from the folded edge outside up to the top and down again inside, 8 mm
    // nearer to the neck. All have the trim's v, just under the collar's edge.
    if (collar == Collar::polo) {                        // stands up around the neck and folds outward, in the trim's colour
        const float trim = kitLayout::collar - 0.002f;
        f.limb(12, {{Neck, -0.004f, 0.094f, 0.092f, trim, 0.002f, boneCount, 0, -0.022f}, {Neck, 0.044f, 0.068f, 0.072f, trim, 0.004f, boneCount, 0, -0.012f},
                    {Neck, 0.040f, 0.060f, 0.064f, trim, 0.004f, boneCount, 0, -0.012f}}, Wraps::once);
    }
    for (const Side& s : sides) {
        // Starts as a closed cap of 4 mm inside the shoulder. The shoulder's share falls from 1
        // over 0.7 and 0.2 to none, so that a raised arm does not pull the seam out of the shirt.
        std::vector<Hoop> sleeve{{s.arm, -0.058f, 0.004f, 0.004f, sleeves + 0.10f, 0, s.shoulder, 1},
                                 {s.arm, -0.042f, 0.038f, 0.054f, sleeves + 0.09f, 0, s.shoulder, 1},
                                 {s.arm, -0.005f, 0.060f, 0.072f, sleeves + 0.08f, 0, s.shoulder, 0.7f},
                                 {s.arm, 0.040f, 0.068f, 0.075f, sleeves + 0.06f, 0, s.shoulder, 0.2f}};
        // The last ring goes back by 5 mm and in by 24, which turns the hem inward and gives the
        // cloth an edge.
        const std::vector<Hoop> shorter{{s.arm, 0.100f, 0.066f, 0.072f, sleeves + 0.04f},
                                        {s.arm, 0.165f, 0.070f, 0.074f, sleeves + 0.005f}, {s.arm, 0.160f, 0.046f, 0.048f, sleeves}};
        const std::vector<Hoop> longer{{s.arm, 0.100f, 0.060f, 0.064f, sleeves + 0.052f},
                                       {s.arm, 0.195f, 0.052f, 0.055f, sleeves + 0.042f, 0, s.foreArm, 0.2f},
                                       {s.foreArm, 0.005f, 0.049f, 0.053f, sleeves + 0.037f, 0, s.arm, 0.5f},
                                       {s.foreArm, 0.080f, 0.050f, 0.053f, sleeves + 0.030f},
                                       {s.foreArm, 0.175f, 0.042f, 0.040f, sleeves + 0.018f},
                                       {s.foreArm, 0.205f, 0.039f, 0.035f, sleeves + 0.004f, 0, s.hand, 0.2f},
                                       {s.foreArm, 0.202f, 0.028f, 0.024f, sleeves, 0, s.hand, 0.2f}};
        // Both go on from the common upper part, whose v ended at sleeves + 0.06, and fall to
        // sleeves at the hem.
        const std::vector<Hoop>& rest = hasLongSleeves ? longer : shorter;
        sleeve.insert(sleeve.end(), rest.begin(), rest.end());
        f.limb(9, sleeve, halfOf(s));
    }
}

// Apart from addShortsAndSocks because the number on the shorts is laid on the same hoops. The
// trunk's share of 0.5 and 0.25 at the top softens the fold at the hip.
std::vector<Hoop> trouserLeg(const Side& s) {
    using kitLayout::shorts;
    return {{s.upLeg, -0.030f, 0.064f, 0.076f, shorts + 0.10f, 0, Spine1, 0.5f}, {s.upLeg, 0.060f, 0.085f, 0.096f, shorts + 0.07f, 0, Spine1, 0.25f},
            {s.upLeg, 0.170f, 0.100f, 0.112f, shorts + 0.04f}, {s.upLeg, 0.275f, 0.102f, 0.114f, shorts + 0.005f}, {s.upLeg, 0.270f, 0.070f, 0.076f, shorts}};
}

void addSock(Figure& f, const Side& s) {
    using kitLayout::socks;
    // Widens from 0.050 to 0.057 within 8 mm, which makes a rim over the skin. The shift of 14 mm
    // backward forms the calf, and the last ring lies on the foot, inside the boot.
    f.limb(8, {{s.leg, 0.050f, 0.050f, 0.054f, socks + 0.16f},
               {s.leg, 0.058f, 0.057f, 0.062f, socks + 0.155f},
               {s.leg, 0.140f, 0.060f, 0.069f, socks + 0.11f, -0.014f},
               {s.leg, 0.260f, 0.049f, 0.055f, socks + 0.06f, -0.010f},
               {s.leg, 0.365f, 0.039f, 0.044f, socks + 0.02f, -0.004f},
               {s.foot, 0.030f, 0.038f, 0.048f, socks}});
}

void addShortsAndSocks(Figure& f) {
    using namespace kitLayout;
    // Stays under the shirt: at the hem it is 0.166 wide against the shirt's 0.203. The last ring
    // draws in to 0.080 between the legs.
    f.limb(12, {{Spine1, 0.000f, 0.158f, 0.110f, shorts + 0.13f}, {Spine1, -0.080f, 0.171f, 0.124f, shorts + 0.11f},
                {Spine1, -0.160f, 0.166f, 0.122f, shorts + 0.08f}, {Spine1, -0.205f, 0.080f, 0.080f, shorts + 0.07f}});
    for (const Side& s : sides) {
        f.limb(10, trouserLeg(s), halfOf(s));
        addSock(f, s);
    }
}

/// Legs for one kit or another. They are as wide as the broadest man needs, and as narrow above as the slimmest shirt.
constexpr Build anybody{"", 0.93f, 1.12f};
void addLongShorts(Figure& f) {
    using namespace kitLayout;
    f.limb(12, {{Spine1, -0.080f, 0.165f, 0.120f, shorts + 0.11f}, {Spine1, -0.160f, 0.166f, 0.122f, shorts + 0.08f}, {Spine1, -0.205f, 0.080f, 0.080f, shorts + 0.07f}});
    for (const Side& s : sides) {
        // Slimmer hoops than in trouserLeg, because anybody widens them again: with a limb factor
        // of 1.12, 0.094 becomes 0.105.
        f.limb(10, {{s.upLeg, -0.030f, 0.060f, 0.072f, shorts + 0.10f, 0, Spine1, 0.5f}, {s.upLeg, 0.060f, 0.078f, 0.088f, shorts + 0.07f, 0, Spine1, 0.25f},
                    {s.upLeg, 0.170f, 0.094f, 0.105f, shorts + 0.04f}, {s.upLeg, 0.275f, 0.092f, 0.103f, shorts + 0.011f},
                    {s.upLeg, 0.365f, 0.084f, 0.096f, shorts + 0.005f, 0, s.leg, 0.2f},
                    {s.upLeg, 0.360f, 0.060f, 0.066f, shorts, 0, s.leg, 0.2f}}, halfOf(s));
        addSock(f, s);
    }
}
void addTrousers(Figure& f) {
    using namespace kitLayout;
    f.limb(12, {{Spine1, -0.080f, 0.165f, 0.120f, shorts + 0.11f}, {Spine1, -0.160f, 0.166f, 0.122f, shorts + 0.08f}, {Spine1, -0.205f, 0.080f, 0.080f, shorts + 0.07f}});
    for (const Side& s : sides) {
        // Below 0.290 v falls only from shorts + 0.012 to shorts, so the long lower part of the
        // leg is drawn from a narrow strip of the picture. The last ring turns the hem inward as
        // on the shorts.
        f.limb(10, {{s.upLeg, -0.030f, 0.060f, 0.072f, shorts + 0.10f, 0, Spine1, 0.5f}, {s.upLeg, 0.060f, 0.078f, 0.088f, shorts + 0.07f, 0, Spine1, 0.25f},
                    {s.upLeg, 0.170f, 0.085f, 0.094f, shorts + 0.04f}, {s.upLeg, 0.290f, 0.074f, 0.082f, shorts + 0.012f},   // prints keep their shape
                    {s.leg, -0.005f, 0.063f, 0.070f, shorts + 0.009f, 0, s.upLeg, 0.5f}, {s.leg, 0.130f, 0.064f, 0.073f, shorts + 0.006f, -0.010f},
                    {s.leg, 0.360f, 0.050f, 0.056f, shorts + 0.002f, -0.004f}, {s.leg, 0.358f, 0.036f, 0.040f, shorts, -0.004f}}, halfOf(s));
        // His sock shows above the boot.
        f.limb(8, {{s.leg, 0.330f, 0.042f, 0.047f, socks + 0.03f, -0.006f}, {s.leg, 0.365f, 0.039f, 0.044f, socks + 0.02f, -0.004f},
                   {s.foot, 0.030f, 0.038f, 0.048f, socks}});
    }
}

void addGloves(Figure& f) {
    for (const Side& s : sides) {
        // The cuff is 0.042 wide where a long sleeve ends with 0.039, so the glove goes over it.
        // The four fingers are one tube here, on the two finger bones.
        f.limb(8, {{s.foreArm, 0.185f, 0.042f, 0.037f, 0, 0, s.hand, 0.3f}, {s.foreArm, 0.220f, 0.040f, 0.035f, 0, 0, s.hand, 0.4f},
                   {s.hand, 0.030f, 0.047f, 0.029f, 0}, {s.hand, 0.080f, 0.052f, 0.028f, 0, 0, s.finger1, 0.5f},
                   {s.finger2, 0.000f, 0.048f, 0.025f, 0}, {s.finger2, 0.050f, 0.030f, 0.016f, 0}, {s.finger2, 0.060f, 0.002f, 0.002f, 0}});
        f.limb(5, {{s.thumb1, -0.012f, 0.016f, 0.014f, 0, 0, s.hand, 0.6f}, {s.thumb1, 0.012f, 0.023f, 0.021f, 0},
                   {s.thumb1, 0.042f, 0.018f, 0.018f, 0}, {s.thumb2, 0.034f, 0.004f, 0.005f, 0}});
    }
}

/// Their picture shows an iris in the middle of the front.
void addEyes(Figure& f) {
    for (const float side : {-1.0f, 1.0f}) {
        constexpr float middle = 0.099f, radius = 0.0135f;
        std::vector<Hoop> ball;
        // Heights on a ball as shares of its radius. At 0.7 the ring is 0.0135 * sqrt(1 - 0.49) =
        // 0.0096 wide; at 1 it would shrink to nothing, so the poles stop at 0.99.
        for (const float up : {-0.99f, -0.7f, 0.0f, 0.7f, 0.99f}) {
            const float wide = radius * std::sqrt(1 - up * up);
            ball.push_back({Head_Bone, middle + radius * up, wide, wide, 0.5f + up / 2, 0.090f, boneCount, 0, 0, side * 0.0305f});
        }
        f.limb(6, ball, Wraps::once);
    }
}

}  // namespace

Asset<Mesh> makeFootballer() {
    Figure figure("footballer");
    addSkin(figure);
    addHair(figure, hairStyles[0]);
    addBoots(figure);
    // Tubes go to the section that is open at the time. Skin, hair and boots share the first with
    // the body's picture, and what follows takes the kit's, so the order of these calls matters.
    figure.shaper.nextSection();
    addShirt(figure, Collar::round, false);
    addShortsAndSocks(figure);
    return figure.shaper.done();
}

std::vector<std::string> hairStyleNames() {
    std::vector<std::string> names;
    for (const HairStyle& style : hairStyles) names.push_back(style.name);
    return names;
}

std::vector<FigurePart> makeFigureParts(Detail detail) {
    std::vector<FigurePart> parts;
    const auto part = [&](const std::string& path, const Build& build, const auto& add, const auto&... how) {
        // The mesh is named by what follows the slash; a path without one would be used whole,
        // since npos + 1 is 0.
        Figure figure(path.substr(path.find('/') + 1), build, detail);
        add(figure, how...);
        parts.push_back({path, figure.shaper.done()});
        // Tests the path, so a new kind of part that is to have relief needs its prefix here.
        if (path.starts_with("cloth/") || path.starts_with("pants/")) parts.back().mesh->makeTangents();       // kits may have relief
    };
    // Six parts for each build: a head, shorts with socks, and four shirts from two collars and
    // two lengths of sleeve.
    for (const Build& build : builds) {
        const std::string name = build.name;
        part("head/" + name, build, addSkin);
        part("pants/" + name, build, addShortsAndSocks);
        for (const auto& [collar, word] : {std::pair(Collar::round, "_round"), {Collar::polo, "_polo"}})
            for (const bool isLong : {false, true}) part("cloth/" + name + word + (isLong ? "_long" : ""), build, addShirt, collar, isLong);
    }
    for (const HairStyle& style : hairStyles) part(std::string("hair/") + style.name, builds[1], addHair, style);
    part("shoes/boots", builds[1], addBoots);
    part("pants/knee", anybody, addLongShorts);
    part("pants/trousers", anybody, addTrousers);
    // Eyes and brows are modelled only for the lobby.
    if (detail == Detail::low) return parts;
    part("eyes/eyes", builds[1], addEyes);
    part("eyebrow/brows", builds[1], [](Figure& f) { for (const float side : {-1.0f, 1.0f}) f.brow(side); });
    return parts;
}

Asset<Mesh> makeGloves(Detail detail) {
    Figure figure("gloves", builds[1], detail);
    addGloves(figure);
    return figure.shaper.done();
}

// build has to be that of the shirt that is worn, or the patches would sink into the cloth or
// float above it.
std::vector<FigurePart> makeShirtPatches(const Build& build) {
    std::vector<FigurePart> parts;
    const auto patch = [&](const char* name, std::span<const Hoop> on, Wraps wraps, vec2 middle, vec2 size, Area shown = {0, 0, 1, 1}) {
        // One mesh for each patch, with the finer rings whatever shirt it lies on.
        Figure figure(name, build, Detail::high);
        figure.patch(on, wraps, middle, size, shown);
        parts.push_back({name, figure.shaper.done()});
    };
    // Digits fill the middle of their square picture.
    constexpr Area digits{0.14f, 0.22f, 0.72f, 0.56f};
    // u = 0.25 is the middle of the back. The name lies above the number, whose middle is at
    // 0.205.
    patch("name", trunk, Wraps::once, {0.25f, 0.285f}, {0.34f, 0.028f});
    // digits shows the picture from 0.14 to 0.86 across and from 0.22 to 0.78 in height, so that
    // the empty border takes no room on the shirt.
    patch("num_up", trunk, Wraps::once, {0.25f, 0.205f}, {0.28f, 0.109f}, digits);
    // On the left leg u = 0.13 is 0.26 of the way around, about 94 degrees and so the front. Hoops
    // and Wraps have to be of the same leg.
    patch("num_down", trouserLeg(sides[0]), Wraps::leftHalf, {0.13f, 0.573f}, {0.1f, 0.039f}, digits);
    patch("sponsor", trunk, Wraps::once, {0.75f, 0.2f}, {0.22f, 0.036f});
    return parts;
}
