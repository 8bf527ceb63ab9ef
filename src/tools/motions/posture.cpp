/*
 * Turns a posture, given as angles of the trunk and places for feet, hands and ball, into a
 * rotation for each bone relative to its parent. Solver does this from the trunk outwards, and
 * frameOf packs its result into whole numbers. highestHips and depthInGround help to choose the
 * height of the hips: one tells how high the standing legs let them be, the other how deep the
 * body would lie in the ground.
 */
#include "tools/motions/posture.h"

#include "tools/models/skeleton.h"

namespace {

constexpr float ankleHeight = 0.111f, thigh = 0.405f, shank = 0.432f;  // metres; the boots are 2 cm thick
constexpr float upperArm = 0.231f, forearm = 0.236f, palm = 0.08f;     // the last one from the wrist to its middle
constexpr float ballOfFoot = 0.13f, heelEnd = -0.06f;  // ahead of the ankle: about these a foot rolls
constexpr float ballRadius = 0.11f;
constexpr float longestLeg = thigh + shank - 0.002f;

/// Turns of the body's axes: x to the right, y up, z ahead.
quat bent(vec3 degrees) {
    // The rightmost turn comes first: x about the right axis, then y about the one ahead, then z
    // about the upright one.
    return quat::turn(vecUp, degrees.z) * quat::turn(vecForward, -degrees.y) * quat::turn(vecRight, degrees.x);
}
const quat upright = hipsTurn * hipsTurn;              // of a trunk's bones
// The same as along(-vecUp, vecRight): a bone's x axis points back along it, and its z axis is the
// hinge. After this, a turn about vecForward bends the joint.
const quat hanging = quat::axes(vecUp, vecForward, vecRight);          // of arms, legs and feet

/// Bones that point along `way`, and bend about `hinge`.
quat along(vec3 way, vec3 hinge) { return quat::axes(-way, cross(hinge, -way), hinge); }

/// The middle joint of a limb of two bones that reaches from the origin to `end`, bent towards `to`.
vec3 middleJoint(vec3 end, float first, float second, vec3 to) {
    // The law of cosines gives the angle at the origin. For a leg with `far` 0.6 the cosine is
    // about 0.69, so the knee lies 0.28 along the way and 0.29 off it. `far` must not be 0, which
    // callers ensure by a shortest length.
    const float far = length(end),
                cosine = std::clamp((first * first + far * far - second * second) / (2 * first * far), -1.0f, 1.0f);
    const vec3 way = normalized(end);
    return way * (first * cosine) + normalized(onPlane(to, way)) * (first * std::sqrt(1 - cosine * cosine));
}

vec3 ankleOf(const Posture::Foot& foot) { return foot.place({0, ankleHeight, 0}); }

// All work happens in the constructor; afterwards only `turns` is of use. It keeps a reference to
// the posture, which must live as long.
class Solver {
  public:
    // Bones that no step sets keep this pose; the shoulders are read from it too.
    Pose turns = standingPose();

    explicit Solver(const Posture& posture) : posture(posture), pelvis(bent(posture.pelvis)) {
        // The parent already carries hipsTurn, so it is taken out; what remains leaves the trunk
        // at pelvis * upright.
        turns[Spine] = hipsTurn.inverse() * pelvis * upright;
        const auto against = [](vec3 degrees) { return upright.inverse() * bent(degrees) * upright; };
        // The bend of the chest is shared by two joints: of 20 degrees, 12 go here and 8 into the
        // neck.
        turns[Chest] = against(posture.chest * 0.6f);
        turns[Neck] = against(posture.chest * 0.4f);
        const quat lower = pelvis * bent(posture.chest * 0.6f);
        chest = lower * bent(posture.chest * 0.4f);    // the shoulders hang on the neck
        neck = vec3{0, posture.hips, 0} + pelvis * upright * (skeleton[Spine1].offset + skeleton[Chest].offset) +
               lower * upright * skeleton[Neck].offset;
        // Head and arms build on `chest` and `neck`, so those two must be set before this.
        head();
        arm(posture.leftArm, -1, LeftShoulder);
        arm(posture.rightArm, 1, RightShoulder);
        leg(posture.leftFoot, -1, LeftUpLeg);
        leg(posture.rightFoot, 1, RightUpLeg);
        for (const Bone finger : {LeftHandMiddle1, LeftHandMiddle2, RightHandMiddle1, RightHandMiddle2})
            turns[finger] = quat::turn(vecForward, -25);
    }

  private:
    const Posture& posture;
    const quat pelvis;
    quat chest;
    vec3 neck;

    void head() {
        vec3 look = posture.head;
        if (posture.eyes > 0) {
            const vec3 way = posture.ball - neck - vec3{0, 0.12f, 0};
            // Downwards is positive: a ball 1.5 m ahead of the eyes and 1.5 m below them gives 45.
            const vec3 atBall{-std::atan2(way.y, length(way.xz())) / radians, 0, std::atan2(way.x, way.z) / radians};
            look = lerp(look, {std::clamp(atBall.x, -50.0f, 55.0f), look.y, std::clamp(atBall.z, -75.0f, 75.0f)},
                        posture.eyes);
        }
        const quat turn = chest.inverse() * bent(look);
        constexpr float most = 62;                     // degrees that a neck bears
        const float bend = angle(quat(), turn);
        // Too large a turn keeps its axis and is cut to the limit: of 93 degrees, two thirds
        // remain.
        turns[Head_Bone] = upright.inverse() * (bend > most ? slerp({}, turn, most / bend) : turn) * upright;
    }

    /// `side`: 1 for the right one.
    void arm(const Posture::Arm& arm, float side, Bone first) {
        const quat shoulder = chest * upright * turns[first];
        const quat swung = chest * quat::turn(vecRight, -arm.forward) * quat::turn(vecForward, side * arm.outward) *
                           quat::turn(vecUp, -side * (18 + arm.twist)) * hanging;
        quat upper = swung, fore = swung * quat::turn(vecForward, -arm.elbow);
        const vec3 joint = neck + chest * upright * skeleton[first].offset + shoulder * skeleton[first + 1].offset;
        const auto lead = [&](vec3 wrist, float share) {
            // The direction is seen in the chest's axes, so the choice of where the elbow points
            // follows the trunk.
            const vec3 wish = wrist - joint, seen = chest.inverse() * normalized(wish);
            // Stopping 4 mm short of a straight arm keeps the elbow a little bent; otherwise the
            // cross product for the hinge would vanish.
            const vec3 end = normalized(wish) * std::clamp(length(wish), 0.12f, upperArm + forearm - 0.004f);
            // Elbows point down, but behind a hanging arm, and ahead of a raised one.
            const vec3 elbow = lerp(lerp(vec3{side * 0.45f, -0.85f, 0}, {side * 0.8f, 0, 0.5f}, seen.y),
                                    {side * 0.4f, 0, -0.9f}, -seen.y);
            const vec3 middle = middleJoint(end, upperArm, forearm, chest * elbow);
            const vec3 one = normalized(middle), two = normalized(end - middle), hinge = -normalized(cross(one, two));
            upper = slerp(upper, along(one, hinge), share);
            fore = slerp(fore, along(two, hinge), share);
        };
        if (arm.reach > 0) lead(neck + chest * arm.at, arm.reach);
        // Comes after the reach and blends over its result, so a hold of 1 overrides it entirely.
        if (arm.hold > 0) {
            const vec3 beside = posture.ball + chest * vec3{side * (ballRadius + 0.02f), 0, 0};
            // The wrist stays a palm's length short, so that the palm and not the wrist meets the
            // spot beside the ball.
            lead(beside - normalized(beside - joint) * palm, arm.hold);
        }
        // Parents are divided out here, which relies on shoulder, upper arm and forearm following
        // one another in Bone.
        turns[first + 1] = shoulder.inverse() * upper;
        turns[first + 2] = upper.inverse() * fore;
    }

    /// Bends hip and knee so that the foot stands where it should.
    void leg(const Posture::Foot& foot, float side, Bone first) {
        const vec3 hip =
            vec3{0, posture.hips, 0} + pelvis * upright * (skeleton[Spine1].offset + skeleton[first].offset);
        // A foot beyond 0.835 m is not reached: the leg points towards it and ends short of it.
        const vec3 way = ankleOf(foot) - hip, end = normalized(way) * std::clamp(length(way), 0.3f, longestLeg);
        const vec3 ahead =
            quat::turn(normalized(end), side * -foot.knee) * normalized(onPlane(pelvis * vecForward, normalized(end)));
        const vec3 knee = middleJoint(end, thigh, shank, ahead);
        const vec3 hinge = normalized(cross(ahead, normalized(end)));
        quat upper = along(normalized(knee), hinge), lower = along(normalized(end - knee), hinge);
        // Set in the body's axes and not against the shank, so a standing foot keeps its angle
        // however the knee bends.
        quat sole = quat::turn(vecUp, foot.turn) * quat::turn(vecRight, foot.heel) * hanging;
        if (foot.loose > 0) {
            const quat swung = pelvis * quat::turn(vecRight, -foot.forward) *
                               quat::turn(vecForward, side * foot.outward) * quat::turn(vecUp, side * foot.knee) *
                               hanging;
            const quat below = swung * quat::turn(vecForward, foot.bend);
            // `loose` blends from the foot's place at 0 to the plain joint angles at 1.
            upper = slerp(upper, swung, foot.loose);
            lower = slerp(lower, below, foot.loose);
            sole = slerp(sole, below * quat::turn(vecForward, foot.point), foot.loose);
        }
        turns[first] = (pelvis * upright).inverse() * upper;
        turns[first + 1] = upper.inverse() * lower;
        turns[first + 2] = lower.inverse() * sole;
        // Bends the toes back by as much as the heel rises: heel 30 gives -30, heel 60 stops at
        // -50. A lowered heel or a fully loose foot leaves them straight.
        turns[first + 3] =
            quat::turn(vecForward, -std::clamp(foot.heel * (1 - foot.loose), 0.0f, 50.0f)); // toes stay on the ground
    }
};

// Fixed point in parts of 1024, rounded to the nearest: 0.5 becomes 512.
XNumber number(float value) { return XNumber::create_row(std::lround(value * 1024)); }

}  // namespace

vec3 Posture::Foot::place(vec3 point) const {
    // With heel 30 the ball of the foot stays put and the ankle rises from 0.111 to about 0.161.
    // At 0 nothing turns, so changing the pivot there causes no jump.
    const vec3 pivot{0, 0, heel > 0 ? ballOfFoot : heelEnd};
    return at + quat::turn(vecUp, turn) * (pivot + quat::turn(vecRight, heel) * (point - pivot));
}

MotionFrame frameOf(const Posture& posture, Stand stand) {
    const Solver solved(posture);
    MotionFrame frame;
    frame.position = {number(stand.at.x), number(stand.at.y)};
    frame.yaw = number(stand.facing);
    frame.hipY = number(posture.hips);
    frame.ball = {number(posture.ball.x), number(posture.ball.y), number(posture.ball.z)};
    for (size_t bone = 0; bone < frame.rotations.size(); ++bone) {
        const quat turn = normalized(solved.turns[bone]);
        frame.rotations[bone] = {number(turn.x), number(turn.y), number(turn.z), number(turn.w)};
    }
    return frame;
}

// The lower limit of the two legs wins, and 2 means that no foot stands. It does not read
// posture.hips, so it can be asked before that is chosen.
float highestHips(const Posture& posture) {
    float highest = 2;
    const quat pelvis = bent(posture.pelvis) * upright;
    const auto leg = [&](const Posture::Foot& foot, Bone first) {
        if (foot.loose > 0 || foot.at.y > 0.02f) return;
        const vec3 hip = pelvis * (skeleton[Spine1].offset + skeleton[first].offset), ankle = ankleOf(foot);
        // Capped so that the root below stays real; a foot 0.5 m to the side leaves about 0.67 m
        // of height between ankle and hip.
        const float across = std::min(length((ankle - hip).xz()), longestLeg - 0.01f);
        highest = std::min(highest, ankle.y - hip.y + std::sqrt(longestLeg * longestLeg - across * across));
    };
    leg(posture.leftFoot, LeftUpLeg);
    leg(posture.rightFoot, RightUpLeg);
    return highest;
}

// Above 0 when something is below the ground, under 0 when all is clear: a hand at 0.01 with
// radius 0.04 gives 0.03.
float depthInGround(const Posture& posture) {
    const auto places = placeBones(Solver(posture).turns, {0, posture.hips, 0});
    float lowest = 2;
    const auto part = [&](Bone bone, float radius) { lowest = std::min(lowest, places[bone].position().y - radius); };
    for (const Bone bone : {Spine, Chest, LeftUpLeg, RightUpLeg, Head_Bone}) part(bone, 0.11f);
    for (const Bone bone : {LeftArm, RightArm, LeftLeg, RightLeg}) part(bone, 0.06f);
    for (const Bone bone : {LeftForeArm, RightForeArm, LeftHand, RightHand}) part(bone, 0.04f);
    const auto foot = [&](const Posture::Foot& foot, Bone ankle) {
        // A foot that is not loose has its place set by the posture, so it is left out.
        if (foot.loose == 0) return;
        part(ankle, 0.05f);
        part(Bone(ankle + 1), 0.02f);
    };
    foot(posture.leftFoot, LeftFoot);
    foot(posture.rightFoot, RightFoot);
    return -lowest;
}
