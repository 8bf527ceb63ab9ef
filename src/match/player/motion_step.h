#pragma once
// How far one frame carries a footballer: what his animation says, until the corrections of his motion have changed it.
#include "animation/skeleton.h"

struct Player;

struct MotionStep {
    XNumber time;                                      ///< seconds of the frame that belong to the running animation,
    XNumber played;                                    ///< and by which it has advanced: less while it is bridged
    XVector3 base;                                     ///< where the animation before has brought him,
    XNumber yawBase;                                   ///< and his facing there
    XVector3 patchOffset;                              ///< the way of the bridge between the two
    XVector3 animPos;                                  ///< the way of the running one, on the pitch,
    XNumber animYaw;                                   ///< its turn,
    XNumber yaw;                                       ///< and the facing to which that leads

    XVector3 newPos() const { return base + patchOffset + animPos; }
    void turn(XNumber degrees) {
        animYaw = degrees;
        yaw = QAVBoneUtils::AddYaw(yawBase, degrees);
    }
};

/// Applies the corrections that are switched on, in their order. They use up their time.
void reviseMotion(Player& player, MotionStep& step);
