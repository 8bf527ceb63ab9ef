#pragma once
// The sample data's movements, made by a program because nobody has recorded any. People write them down in
// data/motions/ by what they see: where the feet stand, how high the hips are, how far the chest bends. This turns such
// a description into the turns of bones.
#include "animation/motion_source.h"
#include "math/floats.h"
#include "serialization/values.h"

/// How somebody holds himself at one moment. All places are seen from the ground below his hips: metres to the right,
/// up, ahead of him. Degrees are positive forward, to the right and clockwise.
struct Posture {
    float hips = 0.93f;                                ///< their height
    vec3 pelvis;                                       ///< leans forward, tilts to the right, turns to the right
    vec3 chest;                                        ///< the same against the pelvis
    vec3 head;                                         ///< where he looks, whatever the trunk does
    float eyes = 0;                                    ///< 1: he looks at the ball instead
    struct Foot {
        vec3 at;                                       ///< of the sole below the ankle, if the foot were flat
        float heel = 0;                                ///< degrees by which it is raised; below 0 the toes are
        float turn = 0;                                ///< where the toes point
        float knee = 0;                                ///< degrees by which the knee points outward
        // In the air, or on the ground with his whole body, a leg is easier told by its joints than by its foot.
        float loose = 0;                               ///< 1: only these count
        float forward = 0, outward = 0, bend = 10, point = 30;     ///< the thigh against the pelvis, the knee, the toes
        FIELDS(Foot, at, heel, turn, knee, loose, forward, outward, bend, point)
        /// Where a point of the boot is that lies so far to the right, up and ahead of the ground below the ankle.
        vec3 place(vec3 point) const;
    } leftFoot{.at = {-0.1f, 0, 0}}, rightFoot{.at = {0.1f, 0, 0}};
    struct Arm {
        float forward = 4, outward = 9, elbow = 14;
        float twist = 0;                               ///< of the upper arm, inward
        float hold = 0;                                ///< 1: the hand lies at its side of the ball instead
        float reach = 0;                               ///< 1: it is at a place instead,
        vec3 at;                                       ///< seen from between the shoulders, as the chest turns
        FIELDS(Arm, forward, outward, elbow, twist, hold, reach, at)
    } leftArm, rightArm;
    vec3 ball;
    FIELDS(Posture, hips, pelvis, chest, head, eyes, leftFoot, rightFoot, leftArm, rightArm, ball)
};

/// Where somebody stands with it, from where the movement began.
struct Stand {
    vec2 at;                                           ///< to the right, ahead
    float facing = 0;                                  ///< clockwise

    /// From what he sees to places seen from where the movement began, and back.
    vec3 place(vec3 seen) const { return vec3{at.x, 0, at.y} + quat::turn(vecUp, facing) * seen; }
    vec3 sees(vec3 place) const { return quat::turn(vecUp, -facing) * (place - vec3{at.x, 0, at.y}); }
};

MotionFrame frameOf(const Posture& posture, Stand stand);

/// How high the hips can be at most, so that both legs reach the ground where the posture wants it.
float highestHips(const Posture& posture);
/// How far the lowest part of the body lies in the ground; below 0 it is above it. Feet that stand do not count.
float depthInGround(const Posture& posture);
