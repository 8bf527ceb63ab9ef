#pragma once
// Small questions about runs and their animations. An animation is named by its hash.
#include <span>

#include "config/tables/free_move.h"
#include "config/tables/stop_ball.h"
#include "core/lists.h"
#include "football/animation_hashes.h"
#include "match/running/free_move.h"
#include "match/running/running.h"
#include "match/touches/ball_stops.h"

inline bool IsConfigForwardAction(int anim) {
    return anim == AnimationHashs::hash_RunandWalk || anim == AnimationHashs::hash_runWithoutBall;
}
inline bool IsConfigBackMoveAction(int anim) {
    return anim == AnimationHashs::hash_BackMove || anim == AnimationHashs::hash_BackMoveWalk;
}
/// Not one whose speed follows the ball or a time.
inline bool IsNotSpecialMoveType(MoveType type) {
    return type != MoveType::Auto && type != MoveType::AutoBall && type != MoveType::RunInTime;
}

inline bool showsEither(int anim, MoveState left, MoveState right) {
    const FreeMoveTypeMoudle& runs = FreeMoveTypeMoudle::Instance();
    return runs.IsMoveStateByHash(anim, left) || runs.IsMoveStateByHash(anim, right);
}
inline bool IsHoverMoveNor(int anim) { return showsEither(anim, MoveState::LeftHoverMove, MoveState::RightHoverMove); }
inline bool IsCorssMoveNor(int anim) { return showsEither(anim, MoveState::CrossLeft, MoveState::CrossRight); }
inline bool IsCrossBackNor(int anim) { return showsEither(anim, MoveState::CrossBackLeft, MoveState::CrossBackRight); }
/// Degrees from his facing to his way.
inline XNumber GetAngleF2T(int anim) { return GetForwardVelocity(FreeMoveTypeMoudle::Instance().GetMoveStateByHash(anim)); }

/// Where in its stride a run begins, by his feet: the four rows of a run's table.
inline FreeMoveLoopActionCutinPointConfigItem::StepRange
GetStepRange(std::span<const FreeMoveLoopActionCutinPointConfigItem::StepRange> array, bool isInClose, bool isRightInForward) {
    return array[size_t(isInClose + 2 * isRightInForward)];
}

/// How much stronger a stroke is than its way needs.
inline XNumber GetInputForceValue(XNumber dis_p2target, XNumber energy) {
    const XNumber needed = XIntMath::Clamp(dis_p2target / (dis_p2target > 20 ? 0.3_x : 0.2_x), 1, 100);
    const XNumber share = energy * 100 / needed;
    return share > 1.3_x ? 0.2_x : share >= 0.2_x ? 0 : -0.1_x;
}

inline XVector2 GetNearPoint(XVector2 basePoint, XVector2 pointOne, XVector2 pointTwo) {
    return XVector2::Distance(basePoint, pointOne) <= XVector2::Distance(basePoint, pointTwo) ? pointOne : pointTwo;
}

/// Where an animation is after so long.
enum class WrapMode { Default, Once, Loop, PingPong, ClampForever };
inline XNumber GetNormalizedTime(XNumber time, XNumber length, WrapMode wrapMode) {
    if (wrapMode == WrapMode::Loop) return time % length;
    if (wrapMode != WrapMode::PingPong) return XIntMath::Clamp(time, 0, length);
    const XNumber there = time % (length * 2);
    return there > length ? length * 2 - there : there;
}

/// Where a ball goes that he stops by this row: one edge of its sectors (1), their middle (2), or the other edge.
inline XVector3 GetKickDir(const StopBallSpeedDataConfigItem& item, XVector3 forward, int valueType) {
    if (item.section.empty() || contains(item.section, StopBallActionDataModule::noInputOutDir)) return {};
    const int low = (item.section.front() - 1) * 15, high = item.section.back() * 15, edge = (high - low) / 2;
    return forward.rotate(XNumber(low + high) / 2 + (valueType == 2 ? 0 : valueType == 1 ? -edge : edge));
}
