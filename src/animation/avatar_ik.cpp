// Corrections of a pose that depend on what is around it: inverse kinematics.
#include "animation/avatar.h"
#include "animation/two_bones.h"
#include "config/settings/inverse_kinematics.h"
#include "core/lists.h"
#include "football/sync_setting.h"
#include "math/bone_turn.h"
#include "math/geometry2d.h"

using enum QAVBoneType;

/// Where a bone looks: along its own y. The same as `turn * XVector3::up`.
static XVector3 facingOf(XQuaternion turn) {
    // Raw numbers have 1024 for one. Without a turn the result is (0, 1024, 0). A quarter turn
    // about x has x = w = 724 and gives (0, 1, 1023): the bone looks ahead.
    const int x = turn.x.raw, y = turn.y.raw, z = turn.z.raw, w = turn.w.raw;
    const auto twice = [](int a, int b) { return a * 2 * b >> 10; };
    return {XNumber::create_row(twice(x, y) - twice(w, z)), XNumber::create_row(1024 - twice(x, x) - twice(z, z)),
            XNumber::create_row(twice(y, z) + twice(w, x))};
}
// Parents stand before their children, since UpdateTarselIK works out each turn from the parent's
// new one.
static constexpr QAVBoneType armBones[] = {LeftShoulder, LeftArm, LeftForeArm, LeftHand,
                                           RightShoulder, RightArm, RightForeArm, RightHand};

void QAVAvatar::UpdateIK(XNumber) {
    // The flag holds for one frame and is used up here, after UpdateBoneLimit has read it.
    if (cancelIk) {
        cancelIk = false;
        return;
    }
    const auto& config = IKDataConfig::Singleton();
    // Somebody whose chest is about as high as his hips is lying down; he and anyone with low hips
    // keep the uncorrected pose.
    const bool lies = XIntMath::Abs(getNodeWorldPos(Chest).y - HipY) < config.IKChestHipYDisMin;
    if (HipY < XNumber::half || lies) return;
    // The order matters: the look builds on the chest joint as slowed down here, and the hands are
    // placed from the chest as the look has turned it.
    UpdateTarselIK();
    UpdateLookAtIk();
    UpdateIKHand();
    UpdateLockFootIk();
}

// The flag ends with the next UpdateIK, but the look and the hands are given up until somebody
// asks for them again.
void QAVAvatar::cancelIK() {
    cancelIk = true;
    CancelLookAtIk();
    CancelIKHand();
}

// ---- the upper body turns less hastily than the hips ----

void QAVAvatar::UpdateTarselIK() {
    if (!enableTarselIk) return;
    // Compares the joint with its own last turn, axis by axis in degrees. With a limit of 300 a
    // second and 30 frames, a turn by 15 degrees would be 450 a second; it is cut to 300, or 10
    // degrees in this frame.
    const XVector3 before = LastData.Rotation_UpSpine1.ToEuler(), now = Rotation_UpSpine1.ToEuler();
    const auto turn = [](XNumber from, XNumber to) { return QAVBoneUtils::DisYaw(from, to) * SyncSetting::logic_fps; };
    const XVector3 speed(turn(before.x, now.x), turn(before.y, now.y), turn(before.z, now.z));
    const XVector3 most = IKDataConfig::Singleton().TarselSpeedMax;
    TarselSpeed = {XIntMath::Clamp(speed.x, -most.x, most.x), XIntMath::Clamp(speed.y, -most.y, most.y),
                   XIntMath::Clamp(speed.z, -most.z, most.z)};
    // No axis went over its limit, so the turn stays exactly as it is and is not rebuilt from its
    // angles.
    if (TarselSpeed == speed) return;
    const XVector3 allowed = before + TarselSpeed * SyncSetting::interval;
    Rotation_UpSpine1 = XQuaternion::Euler(allowed.x, allowed.y, allowed.z);
    LocalRotation_UpSpine1 = XQuaternion::Inverse(Rotations[Spine]) * Rotation_UpSpine1;
    // All that hangs on the joint must follow it, from the chest outwards. Only turns are renewed
    // here; Positions keep what UpdatePosition wrote.
    Rotations[Chest] = Rotation_UpSpine1 * LocalRotations[Chest];
    Rotations[Neck] = Rotations[Chest] * LocalRotations[Neck];
    Rotations[Head_Bone] = Rotations[Neck] * LocalRotations[Head_Bone];
    for (const QAVBoneType bone : armBones) Rotations[bone] = Rotations[parentOf(bone)] * LocalRotations[bone];
}

// ---- the head follows what he looks at ----

namespace {

constexpr XNumber maxTrendLimit = 90;                  // degrees: so far he looks to the side,
constexpr XNumber maxLookAtVecLimit = 30;              // and so far up or down
constexpr XNumber backTrendLimit = 165;                // what is farther round is behind him:
constexpr XNumber inverseTrendLimit = 15;              // he looks over the other shoulder if he already looks that way

XNumber sideOf(XVector2 forward, XVector3 direction) { return Math2D::Angle_Dir2Dir(forward, direction.xz()); }
XNumber riseOf(XVector3 direction) { return XIntMath::Asin10(direction.y * 10); }

/// The head turns by 150 degrees a second, and faster the farther it has to go.
XNumber followed(XNumber angle, XNumber wanted) {
    // If a frame were 1/30 s, the step would be 5 degrees: with 25 to go the head turns by 5 + 20
    // * 0.2 = 9. A rest within one step is covered at once, so it does not swing past the goal.
    const XNumber step = 150 * SyncSetting::interval, rest = wanted - angle;
    if (rest > step) return angle + ((rest - step) * 0.2_x + step);
    if (rest < -step) return angle + ((rest + step) * 0.2_x - step);
    return angle + rest;
}

}  // namespace

void QAVAvatar::LookAtTarget(XVector3 tarPos) {
    lookAtPos = tarPos;
    // Has to be read before needLookAt is set. A new target during a look goes on from the angles
    // already reached.
    lookAtFirst = !needLookAt;
    needLookAt = true;
}

void QAVAvatar::CancelLookAtIk() {
    needLookAt = false;
    lookAtPos = XVector3::zero;
}

void QAVAvatar::UpdateLookAtIk() {
    if (!needLookAt) return;
    const XVector3 toTarget = (lookAtPos - getNodeWorldPos(Head_Bone)).normalized();
    const XVector3 spine = facingOf(Rotations[Spine]);
    if (lookAtFirst) {
        const XVector3 head = facingOf(Rotations[Head_Bone]);
        // The look begins where the animation holds the head, brought within the limits, so that
        // it does not jump.
        curHorAngle = XIntMath::Clamp(sideOf(Forward2D, head), -maxTrendLimit, maxTrendLimit);
        curVerAngle = XIntMath::Clamp(riseOf(head), -maxLookAtVecLimit, maxLookAtVecLimit);
    }
    XNumber side = sideOf(Forward2D, toTarget);
    // Keeps the head from swinging across the front when a target passes behind him. Looking to
    // -40 with the target at 170, he stays on that side and goes to -90; with the target at 120,
    // or looking straight ahead, he goes to 90.
    if (side > maxTrendLimit)
        side = curHorAngle < -inverseTrendLimit && side > backTrendLimit ? -maxTrendLimit : maxTrendLimit;
    else if (side < -maxTrendLimit)
        side = curHorAngle > inverseTrendLimit && side < -backTrendLimit ? maxTrendLimit : -maxTrendLimit;
    curHorAngle = followed(curHorAngle, side);
    curVerAngle = followed(curVerAngle, XIntMath::Clamp(riseOf(toTarget), -maxLookAtVecLimit, maxLookAtVecLimit));
    // The angles are measured against his facing, but the bones above the spine inherit its turn.
    // To look 60 degrees aside with the spine at 20, they need only 40 more.
    applyLookAt(curHorAngle - sideOf(Forward2D, spine), curVerAngle - riseOf(spine));
}

/// Chest, neck and head share the turn. The arms stay where they are.
void QAVAvatar::applyLookAt(XNumber horAngle, XNumber verAngle) {
    struct Half {                                      // of an angle, as XQuaternion::Euler takes it
        int sine, cosine;
        explicit Half(XNumber angle) : sine(XIntMath::SinRaw(angle.raw / 2)), cosine(XIntMath::CosRaw(angle.raw / 2)) {}
    };
    const auto turn = [](Half x, Half z) {             // Euler(x, 0, z)
        const auto part = [](int a, int b) { return XNumber::create_row(a * b >> 10); };
        return XQuaternion{part(z.cosine, x.sine), part(-z.sine, x.sine), part(z.sine, x.cosine), part(z.cosine, x.cosine)};
    };
    // Sideways the chest and neck take 0.2 each and the head 0.5; upwards the shares are 0.2, 0.4
    // and 0.4. An angle of 40 to the side becomes 8, 8 and 20. These turns replace the animation's
    // own.
    const Half aside(-horAngle * 0.2_x), up(verAngle * 0.4_x);
    LocalRotations[Chest] = turn(aside, Half(verAngle * 0.2_x));
    LocalRotations[Neck] = turn(aside, up);
    LocalRotations[Head_Bone] = turn(Half(-horAngle * 0.5_x), up);
    Rotations[Chest] = BoneTurn(Rotation_UpSpine1) * BoneTurn(LocalRotations[Chest]);
    Rotations[Neck] = BoneTurn(Rotations[Chest]) * BoneTurn(LocalRotations[Neck]);
    Rotations[Head_Bone] = BoneTurn(Rotations[Neck]) * BoneTurn(LocalRotations[Head_Bone]);
    // The parents have turned while the arms' world turns stay, so their local turns are worked
    // out again; otherwise the two lists would contradict each other.
    for (const QAVBoneType bone : armBones)
        LocalRotations[bone] = BoneTurn(Rotations[parentOf(bone)]).inverse() * BoneTurn(Rotations[bone]);
}

// ---- hands hold an opponent off ----

void QAVAvatar::raise(Hand& hand, XVector3 offset) {
    // Only a hand that was down starts the clock. Moving a raised hand to another offset does not
    // begin its rise again.
    if (hand.offset == XVector3::zero) hand.since = matchTime;
    hand.offset = offset;
}

void QAVAvatar::UpdateIKHand() {
    if (!IsIkHanding()) return;
    const XQuaternion chest = Rotations[Chest];
    // The chest's directions are flattened to the ground, so a bent back does not move the goal up
    // or down.
    const XVector3 ahead = facingOf(chest).ignoreY().normalized();
    const XVector3 side = (chest * XVector3::back).ignoreY().normalized();
    const auto lead = [&](const Hand& hand, QAVBoneType arm) {
        const XVector3 offset = hand.offset;
        if (offset == XVector3::zero || hand.since == 0) return;       // what is left of a lowered hand fades by itself
        const XVector3 goal = getNodeWorldPos(Chest) + ahead * offset.z + side * offset.x + XVector3(0, offset.y, 0);
        // The hand leaves its animated place gradually: with a rise time of 0.2, it is a quarter
        // of the way after 0.05 seconds. The hand is the second bone after the upper arm.
        const XNumber share = (matchTime - hand.since) / IKDataConfig::Singleton().ikHandUpTime;
        reach(arm, XVector3::Lerp(getNodeWorldPos(QAVBoneType(int(arm) + 2)), goal, share), 0.467_x);
    };
    lead(leftHand, LeftArm);
    lead(rightHand, RightArm);
}

/// Leads the end of a limb to a place: `first` is its upper arm or thigh.
void QAVAvatar::reach(QAVBoneType first, XVector3 target, XNumber longest) {
    // Relies on the numbering of the bones: the three joints of a limb follow each other. They are
    // handed over in place, and SetIKFoot reads the moved foot from Positions afterwards.
    const auto joint = [this](size_t bone) {
        return QAVIKBiped::Joint{Positions[bone], LocalRotations[bone], Rotations[bone]};
    };
    const size_t bone = size_t(first);
    QAVIKBiped::SetBipedIK(target, longest, joint(bone), joint(bone + 1), joint(bone + 2), boneTable[bone + 1].offset,
                           boneTable[bone + 2].offset, Rotations[parentOf(first)]);
}

// ---- feet stay where they stand, or go to the ball ----

void QAVAvatar::SetIkTouchFoot(int touchFoot, XVector3 offset) {
    // Stored before the check, so any other number also ends an earlier touch: SetIKFoot compares
    // with 1 and 2 only.
    ikTouchFoot = touchFoot;
    ikTouchFootOffset = offset;
    if (touchFoot != 1 && touchFoot != 2) return;
    const size_t leg = size_t(touchFoot == 1 ? LeftUpLeg : RightUpLeg);        // as the animation has it, uncorrected
    // Thigh, shin, foot and toe. This drops what UpdateBoneLimit mixed in, so the offset counts
    // from the animated foot. It has to come before UpdatePosition, which turns these into places.
    std::copy_n(LocalRotationsInMotion.begin() + ptrdiff_t(leg), 4, LocalRotations.begin() + ptrdiff_t(leg));
}

void QAVAvatar::UpdateLockFootIk() {
    const auto& config = IKDataConfig::Singleton();
    // Leaves out the touch of the ball as well as the locking.
    if (HipY < config.LockFoot_HipLimit || contains(config.LockFoot_BlackList, CurState->NameHash)) return;
    SetIKFoot(1, LeftFoot);
    SetIKFoot(2, RightFoot);
}

void QAVAvatar::SetIKFoot(int footId, QAVBoneType foot) {
    const auto& config = IKDataConfig::Singleton();
    const QAVBoneType toe = QAVBoneType(int(foot) + 1);
    const XVector3 footNow = getNodeWorldPos(foot), toeNow = getNodeWorldPos(toe);
    XVector3 target = footNow;
    // The foot that plays the ball is not locked to the ground, even if it was standing.
    if (footId == ikTouchFoot) {
        target += ikTouchFootOffset;
    } else {
        // It was down and is down, has hardly moved, and the leg is long enough to leave it there.
        const auto isDown = [](XVector3 before, XVector3 now, XNumber height) {
            return before.y < height && now.y < height;
        };
        const auto stays = [&](XVector3 before, XVector3 now, XNumber move, XNumber leg) {
            // The distance is taken from the hips of now to the old place. Once the body has gone
            // too far ahead, the foot is let go.
            return XVector3::DistanceXZ(before, now) < move && XVector3::Distance(getNodeWorldPos(Hips), before) < leg;
        };
        const XVector3 footBefore = getNodeWorldPosLast(foot), toeBefore = getNodeWorldPosLast(toe);
        // A foot that is down but may not stay is left to the animation; the toe is only tried
        // while the foot itself is raised.
        if (isDown(footBefore, footNow, config.LockFoot_HeightLimitFoot)) {
            if (stays(footBefore, footNow, config.LockFoot_MoveLimitFoot, config.LockFoot_FootHipLimit))
                target = {footBefore.x, config.LockFoot_InFloorLimit, footBefore.z};
        } else if (isDown(toeBefore, toeNow, config.LockFoot_HeightLimitToe) &&
                   stays(toeBefore, toeNow, config.LockFoot_MoveLimitToe, config.LockFoot_ToeHipLimit)) {
            // Shifts the foot by as much as the toe slipped: if the toe went from 1.00 to 1.02 and
            // the foot is at 1.10, the foot goes to 1.08. The height from this sum is replaced
            // right after.
            target = footNow + (toeBefore - toeNow);
            target.y = config.LockFoot_InFloorLimit;
        }
    }
    target.y = std::max(target.y, config.LockFoot_InFloorLimit);
    // The toe is taken to rise and sink with the foot. With the foot at 0.12, the toe at 0.04, a
    // target of 0.08 and a limit of 0.02, the toe would end at 0.00; so the target becomes 0.02 +
    // 0.08 = 0.10.
    if (toeNow.y + (target.y - footNow.y) < config.LockFoot_InFloorLimitToe)
        target.y = config.LockFoot_InFloorLimitToe + (footNow.y - toeNow.y);
    if (target == footNow) return;
    reach(QAVBoneType(int(foot) - 2), target, 0.937_x);
    // The toe is not one of the three joints that reach moves, so it is hung on the foot again.
    Positions[toe] = getNodeWorldPos(foot) + Rotations[foot] * offsetOf(toe);
}
