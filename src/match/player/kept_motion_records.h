#pragma once
// Those records for motion states that goals keep and compare: see motion_records.h, which has the others.
#include "football/moves.h"
#include "match/fields.h"

/// A run: for all free-move states.
struct FreeMoveParam {
    int animHash = 0;
    XNumber paramAngle;                                ///< degrees for the animation's direction
    bool noAngle = false;                              ///< it keeps the direction that it has
    bool isSpecialSlowDown = false;
    MoveState needMoveState = MoveState::ForwardMove;  ///< decides where he looks while he runs
    MoveState moveState = MoveState::ForwardMove;
    bool needTurnStop = false;                         ///< a stop that turns him
    XNumber angle_min, angle_max;                      ///< degrees; a reset keeps them
    ForwardRotate forwardRotate = ForwardRotate::None;
    FIELDS(FreeMoveParam,
        animHash, paramAngle, noAngle, isSpecialSlowDown, needMoveState, moveState, needTurnStop, angle_min, angle_max,
        forwardRotate)
    void Reset() {
        const FreeMoveParam old = *this;
        *this = {};
        angle_min = old.angle_min;
        angle_max = old.angle_max;
    }
};

/// Shields the ball. The state keeps a pointer: the goal moves the target while it runs.
struct KeepBallData {
    int pAnimationHash = 0;
    XVector3 pTargetForward, pTargetPosition;
    FIELDS(KeepBallData, pAnimationHash, pTargetForward, pTargetPosition)
};

struct LinesManParam {
    int anim = 0;
    XNumber targetSpeed, addSpeed, slowSpeed;
    FIELDS(LinesManParam, anim, targetSpeed, addSpeed, slowSpeed)
};

struct LinesmanRaiseFlagParam {
    int AnimationHash = 0;
    FIELDS(LinesmanRaiseFlagParam, AnimationHash)
};
