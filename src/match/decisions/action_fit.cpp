/*
 * Describes a footballer's body in the current frame and estimates how long it takes to blend into
 * the first pose of another animation. `getActionFitRes` copies hip, chest and feet from his pose
 * and turns his velocities into his own axes. The `NeedPatchTime` methods then compare that
 * snapshot with a start pose, which comes from the motion module when a state hash is given.
 */
#include "match/decisions/action_fit.h"

#include <algorithm>

#include "config/settings/inverse_kinematics.h"
#include "game/match/game_match.h"
#include "match/player/player.h"
#include "modules/motion.h"

// ---- his body in this frame ----

const ActionFitRes& Player::getActionFitRes() {
    if (!mActionFitData) mActionFitData = makeOwned<ActionFitRes>();
    ActionFitRes& fit = *mActionFitData;
    // Worked out once for each value of `realTimePassed`. Later callers in the same frame get the
    // stored snapshot, even if the pose has changed since.
    if (fit.time == match->realTimePassed) return fit;
    fit.time = match->realTimePassed;
    fit.hip = pose.hip;
    fit.chest = pose.chest;
    fit.foot_left = pose.foot_left;
    fit.foot_right = pose.foot_right;

    // Into his own axes: x is to his right, y is forward.
    const auto local = [&](XVector2 way) {
        return XVector2(XVector2::Dot(way, Right3D.xz()), XVector2::Dot(way, Forward3D.xz()));
    };
    const XVector2 velocity = motionEntity.playerRealVelocity.xz();
    fit.curVel = local(velocity);
    fit.lastVel = local(motionEntity.playerRealVelocity_last.xz());
    // Takes 0.75 off the length and keeps the direction: 4 m/s leave 3. Below 0.75 the rest points
    // backwards, so 0.5 gives 0.25 the other way.
    fit.deltaVel = local(velocity - velocity.normalized() * 0.75_x);
    fit.curSpeedD8 = fit.curVel.magnitude() / 8;

    constexpr XNumber farOut = 0.4_x, lifted = 0.3_x;
    const XVector3 left = fit.foot_left, right = fit.foot_right;
    // Both feet on one side means crossed or leaning legs, which is accepted once a foot is at
    // least 0.3 up. Feet at x 0.1 and 0.3 on the ground are not comfortable; at -0.1 and 0.3 they
    // are.
    const bool onOneSide = (left.x > 0) == (right.x > 0);
    fit.comfortable = XIntMath::Abs(left.x) <= farOut && XIntMath::Abs(right.x) <= farOut &&
                      !(onOneSide && left.y < lifted && right.y < lifted);
    return fit;
}

// ---- how long he needs into another pose ----

static constexpr XNumber WeightFootX = 0.7_x, WeightFootZ = 0.3_x;

static XNumber patchTime(XNumber left, XNumber right, XNumber up, XNumber hipUp, XNumber hipDown) {
    // Feet and hips move at the same time, so the slowest part decides, not the sum. The minus
    // makes a sinking hip count positive: `up` -0.1 with `hipDown` 2 gives 0.2.
    const XNumber hips = up >= 0 ? up * hipUp : up * -hipDown;
    return std::min(std::max({left, right, hips}), IKDataConfig::Singleton().NeedPatchTime_max);
}

XNumber ActionFitRes::NeedPatchTime(XVector3 left, XVector3 right, XNumber hips, bool isKickMotion) const {
    const IKDataConfig& config = IKDataConfig::Singleton();
    const XNumber foot = isKickMotion ? config.NeedPatchTime_foot_kick_min : config.NeedPatchTime_foot_min;
    // Only feet that have to come back count.
    const auto way = [&](XVector3 now, XVector3 then) {
        return (WeightFootX * (now.x - then.x) + WeightFootZ * (now.z - then.z)) * foot;
    };
    return patchTime(way(foot_left, left), way(foot_right, right), hips - hip.y,
                     isKickMotion ? config.NeedPatchTime_hip_up_kick_min : config.NeedPatchTime_hip_up_min,
                     isKickMotion ? config.NeedPatchTime_hip_down_kick_min : config.NeedPatchTime_hip_down_min);
}

XNumber ActionFitRes::NeedPatchTime2(XVector3 left, XVector3 right, XNumber hips, XNumber speed,
                                     bool isKickMotion) const {
    const IKDataConfig& c = IKDataConfig::Singleton();
    const XNumber share =
        isKickMotion ? XIntMath::InverseLerp(c.NeedPatchTime_speed_kick_min, c.NeedPatchTime_speed_kick_max, speed)
                     : XIntMath::InverseLerp(c.NeedPatchTime_speed_min, c.NeedPatchTime_speed_max, speed);
    const auto factor = [&](XNumber kickMin, XNumber kickMax, XNumber min, XNumber max) {
        return isKickMotion ? XIntMath::LerpNoClamp(kickMin, kickMax, share) : XIntMath::LerpNoClamp(min, max, share);
    };
    const XNumber foot = factor(c.NeedPatchTime_foot_kick_min, c.NeedPatchTime_foot_kick_max, c.NeedPatchTime_foot_min,
                                c.NeedPatchTime_foot_max);
    const auto way = [&](XVector3 now, XVector3 then) {
        // A weighted distance, so a foot costs time whichever way it has to move, unlike in
        // `NeedPatchTime`. An offset of 0.3 in both x and z gives 0.3 before the factor.
        const XNumber x = now.x - then.x, z = now.z - then.z;
        return XIntMath::Sqrt(WeightFootX * x * x + WeightFootZ * z * z) * foot;
    };
    return patchTime(way(foot_left, left), way(foot_right, right), hips - hip.y,
                     factor(c.NeedPatchTime_hip_up_kick_min, c.NeedPatchTime_hip_up_kick_max,
                            c.NeedPatchTime_hip_up_min, c.NeedPatchTime_hip_up_max),
                     factor(c.NeedPatchTime_hip_down_kick_min, c.NeedPatchTime_hip_down_kick_max,
                            c.NeedPatchTime_hip_down_min, c.NeedPatchTime_hip_down_max));
}

XNumber ActionFitRes::NeedPatchTime(int stateHash, bool isKickMotion) const {
    const auto start = QAVMotionModule::Instance().GetFitData(stateHash);
    // Without a known start pose no blending time is asked for.
    if (!start) return 0;
    const auto& [left, right, hips, speed] = *start;
    return IKDataConfig::Singleton().NeedPatchTime_powersaveswitch ? NeedPatchTime2(left, right, hips, speed, isKickMotion)
                                                                   : NeedPatchTime(left, right, hips, isKickMotion);
}
