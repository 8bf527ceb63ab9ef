#pragma once
// How well an animation's first pose fits a footballer as he is now.
#include "football/goal_types.h"
#include "match/touches/touch_results.h"

/// His body as `Player::getActionFitRes` found it: to the right of him, up, ahead.
struct ActionFitRes {
    XNumber time = -1;                                 ///< match time for which it holds
    XVector3 hip, chest, foot_left, foot_right;
    XVector2 curVel, lastVel;                          ///< his velocity, and a frame ago
    XVector2 deltaVel;                                 ///< a little slower than the first
    bool comfortable = false;                          ///< no foot is far out, none crosses
    XNumber curSpeedD8;                                ///< an eighth of his speed
    FIELDS(ActionFitRes, time, hip, chest, foot_left, foot_right, curVel, lastVel, deltaVel, comfortable, curSpeedD8)

    /// Seconds that he needs to come into a pose, given by its feet and the height of its hips. At most 0.2.
    XNumber NeedPatchTime(XVector3 foot_left, XVector3 foot_right, XNumber hip, bool isKickMotion) const;
    /// The same, with factors for the speed at which the animation begins, and feet by their distance.
    XNumber NeedPatchTime2(XVector3 foot_left, XVector3 foot_right, XNumber hip, XNumber speed,
                           bool isKickMotion) const;

    XNumber NeedPatchTime(int stateHash, bool isKickMotion) const; ///< into the first pose of an animation

    mutable std::vector<int> fittingIds, otherIds;     ///< scratch of `checkArea3D`

    /// The touch that meets the ball when he likes it best; with `needMaxTime` the one that meets it last. `InArea` is
    /// false when none does.
    Area3DResult getFirst_normal(XGoalTypeEnum goal, const std::vector<int>& ids, Player& player, int cheatAngle,
                                 bool needMaxTime) const;
    int getFirst_empty(const std::vector<int>& ids) const;         ///< the touch that comes soonest; 0 for none
    int getFirst_hash(const std::vector<int>& hashes) const;       ///< the animation that fits best; -1 for none
};
