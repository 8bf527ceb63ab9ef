#pragma once
// The sample data's movements, made by a program because nobody has recorded any. People write them down in
// data/motions/ by what they see: where the feet stand, how high the hips are, how far the chest bends. This turns such a
// description into the turns of bones.
#include "animation/motion_source.h"
#include "math/floats.h"
#include "serialization/values.h"

/// How somebody holds himself at one moment. Metres, from where the movement began: x to the right, y up, z ahead.
/// Degrees are positive forward, to the right and clockwise.
struct Posture {
    vec3 hips{0, 0.93f, 0};
    float facing = 0;                                  ///< which way he goes by his own account; the rest is against it
    vec3 pelvis;                                       ///< leans forward, tilts to the right, turns to the right
    vec3 chest, head;                                  ///< the same against what is below
    struct Foot {
        vec3 at;                                       ///< on the ground below the ankle, if the foot were flat; above it, how high it is
        float heel = 0;                                ///< degrees by which it is raised; below 0 the toes are
        float turn = 0;                                ///< where the toes point, from where the movement began
        float knee = 0;                                ///< degrees by which the knee points outward
        FIELDS(Foot, at, heel, turn, knee)
    } leftFoot{.at = {-0.1f, 0, 0}}, rightFoot{.at = {0.1f, 0, 0}};
    struct Arm {
        float forward = 4, outward = 9, elbow = 14;
        FIELDS(Arm, forward, outward, elbow)
    } leftArm, rightArm;
    vec3 ball;                                         ///< from where he stands
    FIELDS(Posture, hips, facing, pelvis, chest, head, leftFoot, rightFoot, leftArm, rightArm, ball)
};

MotionFrame frameOf(const Posture& posture);
