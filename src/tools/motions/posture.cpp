#include "tools/motions/posture.h"

#include "tools/models/skeleton.h"

namespace {

constexpr float ankleHeight = 0.111f, thigh = 0.405f, shank = 0.432f;  // metres; the boots are 2 cm thick
constexpr float ballOfFoot = 0.13f, heelEnd = -0.06f;  // ahead of the ankle: about these a foot rolls

/// In the axes of the body: x to the right, y up, z ahead.
quat bent(vec3 degrees) {
    return quat::turn(vecUp, degrees.z) * quat::turn(vecForward, -degrees.y) * quat::turn(vecRight, degrees.x);
}

class Solver {
  public:
    Pose turns;

    explicit Solver(const Posture& posture) : turns(standingPose()), posture(posture) {
        const quat upright = hipsTurn * hipsTurn;      // of all bones of the trunk
        pelvis = bent(posture.pelvis) * upright;
        turns[Spine] = hipsTurn.inverse() * pelvis;
        const auto against = [&](vec3 degrees) { return upright.inverse() * bent(degrees) * upright; };
        turns[Chest] = against(posture.chest);
        turns[Neck] = against(posture.head * 0.3f);
        turns[Head_Bone] = against(posture.head * 0.7f);
        arm(posture.leftArm, -1, LeftArm, LeftForeArm);
        arm(posture.rightArm, 1, RightArm, RightForeArm);
        leg(posture.leftFoot, -1, LeftUpLeg);
        leg(posture.rightFoot, 1, RightUpLeg);
        for (const Bone finger : {LeftHandMiddle1, LeftHandMiddle2}) turns[finger] = quat::turn(vecForward, -25);
        for (const Bone finger : {RightHandMiddle1, RightHandMiddle2}) turns[finger] = quat::turn(vecForward, -25);
    }

  private:
    const Posture& posture;
    quat pelvis;

    /// `side`: 1 for the right one. Arms turn so that elbows point outward and thumbs forward.
    void arm(const Posture::Arm& arm, float side, Bone upper, Bone fore) {
        turns[upper] = turns[upper] * quat::turn(vecUp, side * arm.outward) * quat::turn(vecForward, -arm.forward) *
                       quat::turn(vecRight, side * -30);
        turns[fore] = turns[fore] * quat::turn(vecForward, -arm.elbow);
    }

    /// Bends hip and knee so that the foot stands where it should.
    void leg(const Posture::Foot& foot, float side, Bone first) {
        const quat back = quat::turn(vecUp, -posture.facing);
        const quat sole = quat::turn(vecUp, foot.turn - posture.facing) * quat::turn(vecRight, foot.heel);
        const vec3 pivot{0, 0, foot.heel > 0 ? ballOfFoot : heelEnd};
        const vec3 flat = quat::turn(vecUp, foot.turn - posture.facing) * pivot;
        const vec3 ankle = back * (foot.at - posture.hips) + flat + sole * (vec3{0, ankleHeight, 0} - pivot);

        const vec3 hip = pelvis * (skeleton[Spine1].offset + skeleton[first].offset);
        const vec3 way = ankle - hip, along = normalized(way);
        const float far = std::clamp(length(way), 0.3f, thigh + shank - 0.002f);
        const quat outward = quat::turn(along, side * -foot.knee);
        const vec3 hinge = outward * normalized(onPlane(pelvis * -vecForward, along));   // the trunk's side axis points left
        const vec3 ahead = cross(hinge, -along);
        const float cosine = (thigh * thigh + far * far - shank * shank) / (2 * thigh * far);
        const vec3 knee = along * (thigh * cosine) + ahead * (thigh * std::sqrt(std::max(0.0f, 1 - cosine * cosine)));

        const auto bone = [&](vec3 to) { return quat::axes(-normalized(to), cross(hinge, -normalized(to)), hinge); };
        const quat upper = bone(knee), lower = bone(along * far - knee);
        turns[first] = pelvis.inverse() * upper;
        turns[first + 1] = upper.inverse() * lower;
        turns[first + 2] = lower.inverse() * sole * quat::axes(vecUp, vecForward, vecRight);
        turns[first + 3] = quat::turn(vecForward, -std::clamp(foot.heel, 0.0f, 50.0f));  // the toes stay on the ground
    }
};

XNumber number(float value) { return XNumber::create_row(std::lround(value * 1024)); }

}  // namespace

MotionFrame frameOf(const Posture& posture) {
    const Solver solved(posture);
    MotionFrame frame;
    frame.position = {number(posture.hips.x), number(posture.hips.z)};
    frame.yaw = number(posture.facing);
    frame.hipY = number(posture.hips.y);
    frame.ball = {number(posture.ball.x), number(posture.ball.y), number(posture.ball.z)};
    for (size_t bone = 0; bone < frame.rotations.size(); ++bone) {
        const quat turn = normalized(solved.turns[bone]);
        frame.rotations[bone] = {number(turn.x), number(turn.y), number(turn.z), number(turn.w)};
    }
    return frame;
}
