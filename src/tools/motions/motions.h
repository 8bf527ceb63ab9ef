#pragma once
// From the descriptions in data/motions/ to the motion set in data/qavmotions/.
#include "tools/motions/posture.h"

/// A way of walking or running. It makes a loop that begins when the left foot comes down.
struct Gait {
    std::string name;
    float speed = 1.5f;                                ///< metres a second; back is below 0
    int frames = 30;                                   ///< of 1/30 s for two steps
    float ground = 0.6f;                               ///< the share of them for which a foot stands
    float ahead = 0.45f;                               ///< the share of its way on the ground that lies ahead of the hips
    float hips = 0.91f, bob = -0.02f;                  ///< height; and by how much they sink while a leg carries
    float lean = 3;                                    ///< degrees, of the whole body
    float lift = 0.06f;                                ///< how high a foot swings,
    float kick = 40;                                   ///< how far its heel rises behind, in degrees,
    float land = -12;                                  ///< and how it comes down
    float width = 0.09f;                               ///< of a foot from the middle
    float arms = 18, elbow = 20;                       ///< degrees: how far they swing, and are bent
    float twist = 5;                                   ///< degrees of the hips; the chest turns against them
    FIELDS(Gait, name, speed, frames, ground, ahead, hips, bob, lean, lift, kick, land, width, arms, elbow, twist)

    Posture at(float cycle) const;                     ///< 0 is its start, 1 its end
    MotionClip clip() const;
};

/// A movement by its decisive moments: a list of {"at": seconds} and parts of a Posture. Each names only what it decides;
/// the rest goes smoothly from the last moment that names it to the next, and stands still where both say the same.
MotionClip clipOfMoments(const std::string& name, const Json& moments);

MotionSource readMotions(const std::string& folder);
/// Writes the motion set below data/, and takes away files of an older one.
void makeMotions(const std::string& dataFolder);
