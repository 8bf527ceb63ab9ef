/*
 * Plays the animation states of one body and works out its pose. Parameter setters only mark the
 * blend as outdated; UpdateBlendWeight rebuilds it, and the queries that look ahead call it first.
 * In a frame the last pose is swapped aside, UpdateMotion or UpdatePatchTime supplies the
 * animation's pose, UpdateBoneLimit adds a part of the old deviation, and UpdatePosition hangs the
 * bones in the world. RecordBlend finally stores what played, from which UpdateDelay can go on in
 * the next frame.
 */
#include "animation/avatar.h"

#include "config/settings/inverse_kinematics.h"
#include "core/log.h"
#include "football/sync_setting.h"
#include "math/bone_turn.h"
#include "modules/goal_tables.h"

namespace {

const QAVBlendState nothing;                           // what everybody plays before his first state

using enum QAVBoneType;

}  // namespace

QAVAvatar::QAVAvatar(int id, const QAVAnimator& controller, const XNumber& matchTime)
    : id(id), CurState(&nothing), Controller(controller), matchTime(matchTime), LastState(&nothing) {
    Blend.animator = LastBlend.animator = bodyBlend.animator = &controller;
    if (HFreqFrame > 0) HFreqRotations.resize(QAVBoneIndex::RotCount);
}

// ---- what he plays ----

void QAVAvatar::Play(int stateHash, XNumber normalizedTime) {
    const QAVBlendState* const state = Controller.NodesMap.find(stateHash);
    if (!state) return XLogger::EditorLogErrorFormat("找不到动作 hash:{0}", stateHash);
    CurState = state;
    // A new state needs new weights even if no parameter has changed. LastState stays as it is, so
    // UpdateDelay can still continue the old state until RecordBlend.
    dirty = true;
    NormalizedTime.SetNormalizedTime(normalizedTime);
    UpdateBlendWeight();
}

void QAVAvatar::SetParam(int paramIdx, XNumber value) {
    XNumber& parameter = Parameters[size_t(paramIdx)];
    if (parameter == value) return;
    parameter = value;
    dirty = true;
}

void QAVAvatar::SetParams(const QAVParameters& values) {
    if (Parameters == values) return;
    Parameters = values;
    dirty = true;
}

// The length of a blend depends on the parameters, so CurLength and all that is derived from it
// are out of date between a change of parameters and this call.
void QAVAvatar::UpdateBlendWeight() {
    if (!dirty) return;
    dirty = false;
    CurState->GetBlendWeight(Blend, Parameters);
    NormalizedTime.SetDenominator(Blend.GetTotalLen());
}

// Strictly greater: with exactly one interval left it is still false.
bool QAVAvatar::IsInEndTime() const { return CurTime() > CurLength() - SyncSetting::interval; }

// ---- a frame ----

void QAVAvatar::UpdateLastData() {
    LastData.Position3D = Position3D;
    LastData.Yaw = Yaw;
    LastData.Rotation = Rotation;
    LastData.HipY = HipY;
    LastData.HipYInMotion = HipYInMotion;
    LastData.LocalRotation_UpSpine1 = LocalRotation_UpSpine1;
    LastData.Rotation_UpSpine1 = Rotation_UpSpine1;
    // Swapping saves copying the long lists, but leaves the pose of two frames ago in the current
    // ones. They must be written anew before anyone reads them.
    LocalRotationsInMotion.swap(LastData.LocalRotationsInMotion);
    LocalRotations.swap(LastData.LocalRotations);
    Rotations.swap(LastData.Rotations);
    Positions.swap(LastData.Positions);
}

// Measures how far the last corrected pose lies from the animation at the present time. After Play
// that is already the new state, so the jump between the states lands in the extras and fades
// instead of showing. Needs UpdateLastData and UpdateBlendWeight before it, and must run before
// time moves on.
void QAVAvatar::UpdateExtraData() {
    const QAVBlendPose& pose = Blend.GetBlendPose(NormalizedTime, CurState->Mirror, true);
    ExtraHip = LastData.HipY - pose.HipY;
    for (const size_t bone : coreBones)
        ExtraRotations[bone] = BoneTurn(LastData.LocalRotations[bone]) * BoneTurn(pose.LocalRotations[bone]).inverse();
}

/// Moves on by `motionTime`, and says from where. When a loop begins again, its start is where the last one's would be
/// if it had gone on: so the way is whole.
QAVBlendWeight::Root QAVAvatar::advance(const QAVBlendWeight& blend, const QAVBlendState& state,
                                        QAVNormalizedTime& time, XNumber motionTime) {
    QAVBlendWeight::Root from = blend.GetBlendPosAndYaw(time, state.Mirror);
    time.Numerator += motionTime;
    if (time.isOver() && state.Loop) {
        // Example: a clip runs straight from z 0 to z 2. He was at 1.8 and the new loop has
        // reached 0.1. The start becomes 1.8 - 2 = -0.2, and the way 0.1 - (-0.2) = 0.3. This has
        // to happen before stayWithin brings the time back into the clip.
        const auto [endPos, endYaw] = blend.GetBlendPosAndYaw({time.Denominator, time.Denominator}, state.Mirror);
        from = {(from.pos - endPos).rotate(-endYaw), from.yaw - endYaw};
    }
    time.stayWithin(state.Loop);
    return from;
}

QAVAvatar::Step QAVAvatar::UpdateMotion(XNumber motionTime) {
    const QAVBlendWeight::Root from = advance(Blend, *CurState, NormalizedTime, motionTime);
    const QAVBlendPose& pose = Blend.GetBlendPose(NormalizedTime, CurState->Mirror);
    HipYInMotion = pose.HipY;
    std::ranges::copy(pose.LocalRotations, LocalRotationsInMotion.begin());
    // Kept before Ball is overwritten. UpdatePatchTime leaves both alone, so the ball's place does
    // not change while time stands still.
    BallLast = Ball;
    Ball = pose.Ball;
    ikFootNeedPatchTimeFlow = false;
    const Way way{from, {pose.Position, pose.Yaw}};
    return {way.turned() * Scale, way.dYaw()};
}

QAVAvatar::Step QAVAvatar::UpdateDelay(XNumber motionTime) {
    // A copy: the recorded time does not move, so motionTime always counts from the last
    // RecordBlend.
    QAVNormalizedTime time = LastNorTime;
    const QAVBlendWeight::Root from = advance(LastBlend, *LastState, time, motionTime);
    const Way way{from, LastBlend.GetBlendPosAndYaw(time, LastState->Mirror)};
    return {way.straight(), way.dYaw()};
}

// Blends from the last frame's pose, not from the one at which the patch began, so shares add up:
// with the hips at 0.8, a goal of 1.0 and a lerp of 0.5 twice, they come to 0.9 and then 0.95.
void QAVAvatar::UpdatePatchTime(XNumber lerp) {
    const QAVBlendPose& pose = Blend.GetBlendPose(NormalizedTime, CurState->Mirror);
    HipYInMotion = XIntMath::Lerp(LastData.HipY, pose.HipY, lerp);
    for (size_t bone = 0; bone < QAVBoneIndex::RotCount; ++bone)
        LocalRotationsInMotion[bone] =
            XQuaternion::Lerp(LastData.LocalRotations[bone], pose.LocalRotations[bone], lerp);
    ikFootNeedPatchTimeFlow = true;
}

void QAVAvatar::UpdateBoneLimit() {
    HipY = HipYInMotion;
    std::ranges::copy(LocalRotationsInMotion, LocalRotations.begin());
    // UpdateIK clears cancelIk later in the frame, so the flag still holds here.
    if (cancelIk || ikFootNeedPatchTimeFlow) return;   // then it bridges the gap itself
    const XNumber kept = IKDataConfig::Singleton().LerpBoneLimit;
    // While the animation's height stays the same, the extra shrinks by this factor each frame: if
    // it were 0.5, 0.08 would go to 0.04 and then 0.02.
    HipY += ExtraHip * kept;
    for (const size_t bone : coreBones) {
        const BoneTurn inMotion = LocalRotationsInMotion[bone];
        // The extra stands on the left, as UpdateExtraData took it: extra times animation gives
        // the old pose. A share of 0 is the pure animation, 1 keeps the whole deviation.
        LocalRotations[bone] = BoneTurn::lerp(inMotion, BoneTurn(ExtraRotations[bone]) * inMotion, kept);
    }
}

[[gnu::flatten]] void QAVAvatar::UpdatePosition() {
    const XQuaternion root = BoneTurn(XQuaternion::AngleAxisY(Yaw)) * BoneTurn(RotHip);
    // The second coordinate of Position2D is z on the pitch.
    Positions[Hips] = {Position2D.x, HipY, Position2D.y};
    const auto place = [&]<size_t bone>() {
        constexpr auto parent = size_t(boneTable[bone].parent);
        // Bones on the hips start from the root turn, others from their parent's finished one. So
        // in the list below a parent must come before its children.
        const XQuaternion above = parent == size_t(Hips) ? root : Rotations[parent];
        // Nobody asks how fingers and toes are turned, nor where fingers are.
        if (isFinger(bone)) return;
        if (!isToe(bone)) Rotations[bone] = BoneTurn(above) * BoneTurn(LocalRotations[bone]);
        Positions[bone] = Positions[parent] + above * boneTable[bone].offset;
    };
    // Written out by the compiler for each bone, since most offsets have two zeros. Bones that do not hang on each other
    // take turns, so that processors work on several at once.
    [&]<size_t... bone>(std::index_sequence<bone...>) {
        (place.template operator()<bone>(), ...);
    }(std::index_sequence<0, 1, 2, 21, 25, 3, 22, 26, 4, 12, 23, 27, 5, 13, 20, 6, 14, 24, 7, 15, 28, 8, 9, 10, 11, 16, 17, 18, 19>());
    // The chest's joint starts out like Spine1 in each frame; UpdateTarselIK may hold it back
    // afterwards.
    LocalRotation_UpSpine1 = LocalRotations[Spine1];
    Rotation_UpSpine1 = Rotations[Spine1];
}

// Belongs after the time has moved on, so that the recorded time is that of the pose just shown.
void QAVAvatar::RecordBlend() {
    LastBlend.CopyFrom(Blend);
    LastState = CurState;
    LastNorTime = NormalizedTime;
}

void QAVAvatar::SetYaw(XNumber value) {
    Yaw = value;
    Rotation = XQuaternion::AngleAxisY(value);
    Forward3D = XVector3::createForwardByYaw(value);
    Forward2D = Forward3D.xz();
    Right3D = XVector3::createRightByYaw(value);
}

void QAVAvatar::SetForward(XVector3 value) {
    const XVector3 direction = value.normalized();
    const XNumber angle = XIntMath::Asin10(direction.x * 10);
    // The arc sine only covers -90 to 90 degrees, so directions with negative z are mirrored: x
    // 0.5 gives 30 ahead and 180 - 30 = 150 behind. The yaw lies between -90 and 270.
    SetYaw(direction.z < 0 ? 180 - angle : angle);
    Forward3D = direction;                             // exactly, not by way of the angle
    Forward2D = direction.xz();
}

// ---- where the animation will carry him ----

XVector3 QAVAvatar::GetVelocityCurTime() {
    UpdateBlendWeight();
    // Near the end the window moves back, so that a whole interval still fits into the clip. One
    // interval's way times the frame rate gives the speed per second.
    const XNumber start = std::min(CurTime(), CurLength() - SyncSetting::interval);
    return wayBetween(start, start + SyncSetting::interval).straight() * Scale * SyncSetting::logic_fps;
}
XVector3 QAVAvatar::GetVelocityEndTime() {
    UpdateBlendWeight();
    return wayBetween(CurLength() - SyncSetting::interval, CurLength()).straight() * Scale * SyncSetting::logic_fps;
}
XVector3 QAVAvatar::GetDeltaPosAtTime(XNumber motionTime) {
    UpdateBlendWeight();
    return rootAt(motionTime).pos.x0z() * Scale;
}
QAVAvatar::Step QAVAvatar::GetMotionEndPosAndYaw() {
    UpdateBlendWeight();
    // Example with an interval of 0.1, time 0.23 and length 1.0: 0.03 of a frame is used up, the
    // rest is 0.07, and the way ends at 0.93, seven frames on. On an exact frame the rest is a
    // whole interval.
    const XNumber rest = SyncSetting::interval - CurTime() % SyncSetting::interval;
    const Way way = wayBetween(CurTime(), CurLength() - rest);
    return {way.turned() * Scale, way.dYaw()};
}
QAVAvatar::Step QAVAvatar::GetMotionEndPosAndYaw_Continuous() {
    UpdateBlendWeight();
    const Way way = wayBetween(CurTime(), CurLength());
    return {way.turned() * Scale, way.dYaw()};
}
QAVAvatar::Step QAVAvatar::GetMotionDelayPosAndYaw(XNumber delay) {
    UpdateBlendWeight();
    // If the delay does not fit into what is left, the window ends with the clip: length 1.0, time
    // 0.9 and delay 0.3 measure from 0.7 to 1.0.
    const XNumber start = CurTime() + delay > CurLength() ? CurLength() - delay : CurTime();
    const Way way = wayBetween(start, start + delay);
    return {way.turned() * Scale, way.dYaw()};
}
QAVAvatar::Step QAVAvatar::GetMotionNextPosAndYaw() {
    UpdateBlendWeight();
    // Advances a copy, so asking does not move the animation.
    QAVNormalizedTime time = NormalizedTime;
    const QAVBlendWeight::Root from = advance(Blend, *CurState, time, SyncSetting::interval);
    const Way way{from, Blend.GetBlendPosAndYaw(time, CurState->Mirror)};
    return {way.straight() * Scale, way.dYaw()};
}
const QAVBlendPose& QAVAvatar::GetBlendPose(XNumber time) {
    UpdateBlendWeight();
    return Blend.GetBlendPose({time, CurLength()}, CurState->Mirror);
}

// ---- his feet ----

void QAVAvatar::updateInterruptType(FeetStatus usedFoot, int planCount) {
    static constexpr InterruptData onLeft{0, ActionInterruptType::Must, FeetStatus::Left},
                                   onRight{0, ActionInterruptType::Must, FeetStatus::Right};
    if (planCount >= 0) {                              // steps change feet
        // An even count gives the foot opposite to usedFoot, an odd count the same one: Right with
        // 0 steps left gives left, with 1 gives right. Anything but Right counts as Left.
        pInterruptData = (usedFoot == FeetStatus::Right) == (planCount % 2 == 1) ? &onRight : &onLeft;
        return;
    }
    pInterruptData = InterruptDataModule::Instance().getData(pCurAnimationHash(), CurNormalizedTime());
    // In the last frame of a state that does not loop, the lower foot replaces the table's answer;
    // at equal height it is the right one.
    if (!pCurStateLoop() && IsInEndTime())
        pInterruptData = getNodeWorldPos(LeftFoot).y < getNodeWorldPos(RightFoot).y ? &onLeft : &onRight;
}

FeetStatus QAVAvatar::getFeetStaus(XNumber distanceThreshold) const {
    // Data from the table or the plan goes before the measured heights, and then the threshold has
    // no effect.
    if (pInterruptData) return pInterruptData->foot;
    const auto isDown = [&](QAVBoneType foot, QAVBoneType toe) {
        return std::min(getNodeWorldPos(foot).y, getNodeWorldPos(toe).y) <= distanceThreshold;
    };
    const bool left = isDown(LeftFoot, LeftToe), right = isDown(RightFoot, RightToe);
    return left && right ? FeetStatus::Both : left ? FeetStatus::Left : right ? FeetStatus::Right : FeetStatus::Neither;
}

// Compares how far each foot moved along the body's own way since the last frame. If the body has
// not moved, both products are zero and the answer is Right.
FeetStatus QAVAvatar::getShotFoot() const {
    const XVector3 way = Position3D - LastData.Position3D;
    const auto swing = [&](QAVBoneType foot) {
        return XVector3::Dot(getNodeWorldPos(foot) - getNodeWorldPosLast(foot), way);
    };
    return swing(LeftFoot) < swing(RightFoot) ? FeetStatus::Left : FeetStatus::Right;
}
