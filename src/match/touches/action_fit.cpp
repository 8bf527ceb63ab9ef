#include "match/touches/action_fit.h"

#include <algorithm>

#include "animation/motions.h"
#include "config/settings/inverse_kinematics.h"
#include "config/settings/match.h"
#include "config/settings/passing.h"
#include "config/settings/switches.h"
#include "football/footballer_card.h"
#include "match/ball/body_contacts.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"

// ---- his body in this frame ----

const ActionFitRes& Player::getActionFitRes() {
    if (!mActionFitData) mActionFitData = makeOwned<ActionFitRes>();
    ActionFitRes& fit = *mActionFitData;
    if (fit.time == match->realTimePassed) return fit;
    fit.time = match->realTimePassed;
    fit.hip = pose.hip;
    fit.chest = pose.chest;
    fit.foot_left = pose.foot_left;
    fit.foot_right = pose.foot_right;

    const auto local = [&](XVector2 way) {
        return XVector2(XVector2::Dot(way, Right3D.xz()), XVector2::Dot(way, Forward3D.xz()));
    };
    const XVector2 velocity = motionEntity.playerRealVelocity.xz();
    fit.curVel = local(velocity);
    fit.lastVel = local(motionEntity.playerRealVelocity_last.xz());
    fit.deltaVel = local(velocity - velocity.normalized() * 0.75_x);
    fit.curSpeedD8 = fit.curVel.magnitude() / 8;

    constexpr XNumber farOut = 0.4_x, lifted = 0.3_x;
    const XVector3 left = fit.foot_left, right = fit.foot_right;
    const bool onOneSide = (left.x > 0) == (right.x > 0);
    fit.comfortable = XIntMath::Abs(left.x) <= farOut && XIntMath::Abs(right.x) <= farOut &&
                      !(onOneSide && left.y < lifted && right.y < lifted);
    return fit;
}

// ---- how long he needs into another pose ----

static constexpr XNumber WeightFootX = 0.7_x, WeightFootZ = 0.3_x;

static XNumber patchTime(XNumber left, XNumber right, XNumber up, XNumber hipUp, XNumber hipDown) {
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
    if (!start) return 0;
    const auto& [left, right, hips, speed] = *start;
    return IKDataConfig::Singleton().NeedPatchTime_powersaveswitch
               ? NeedPatchTime2(left, right, hips, speed, isKickMotion)
               : NeedPatchTime(left, right, hips, isKickMotion);
}

// ---- the best of some animations ----

namespace {

/// What a goal asks of all its touches at this moment.
struct Demands {
    const PassBallConfig& config = PassBallConfig::Singleton();
    bool isSamePass = false, isNewPass = false, isFast = false, anyFoot = true, shields = false;
    XNumber distance;                                  ///< of the pass

    Demands(XGoalTypeEnum goal, const Player& player) {
        using enum XGoalTypeEnum;
        const TempSwitchConfig& switches = TempSwitchConfig::Singleton();
        const Execution& execution = player.executionCom;
        const XGoalTypeEnum now = execution.mCurrentActionGoalType;
        isSamePass = now == goal && (goal == PassKick || goal == PassThrough);
        isNewPass = now != goal && (goal == PassKick || goal == PassFast || goal == PassThrough) &&
                    (now != StopBall || switches.tempSwitchPassBreak);
        const bool isQuick = player.pInputInfo.chargeFinishPassingTime() <= config.passFast_youxiao_time;
        anyFoot = !(isQuick && goal == PassFast && switches.tempSwitchPassFastAnimSelect);
        isFast = isNewPass && isQuick && goal == PassFast;
        distance = XVector2::Distance(player.Position2D, execution.passPosition);
        const Player* const opponent = execution.protectedStopBallAgainstTarget;
        shields = goal == StopBall && player.motionEntity.isInProtectedBallState && opponent &&
                  XVector2::Angle(player.Forward2D, opponent->Position2D - player.Position2D) < 120;
    }

    bool allows(const Area3DDataConfigItem& touch, XNumber patch) const {
        if (!anyFoot &&
            ((touch.touchFoot == 2 && touch.radian_type == 1) || (touch.touchFoot == 1 && touch.radian_type == -1)))
            return false;
        if (shields && isWide(touch)) return false;
        if (isSamePass && patch > std::min(touch.MaxAddTime, config.passChangeTimeParameters.timeAdd)) return false;
        const XNumber out = touch.preJudgeTimeOut;
        if (isNewPass && (out + patch <= config.passAddTimeMin || out <= config.passTimeMin)) return false;
        return !isFast || (out + patch > config.passFastAddTimeMin.GetInterpolation(distance) &&
                           out > config.passFastTimeMin.GetInterpolation(distance));
    }
};

}  // namespace

bool isWide(const Area3DDataConfigItem& touch) {
    const XNumber x = touch.x_max - touch.x_min, z = touch.z_max - touch.z_min;
    return x * x + z * z > 1.5_x;
}

Area3DResult ActionFitRes::getFirst_normal(XGoalTypeEnum goal, const std::vector<int>& ids, Player& player,
                                           int cheatAngle, bool needMaxTime) const {
    const Demands demands(goal, player);
    const bool intercepts =
        goal == XGoalTypeEnum::InterceptBall_Normal || goal == XGoalTypeEnum::InterceptBall_Urgency;
    const bool keepsLegsDown = intercepts && IsStopLegCapsule(player);
    const XNumber jump = PropertyPercentage1::calValue(player.property->GetPropertyValue(PropertyType::jump), 1);
    const XNumber height = player.propertyA ? XNumber(player.propertyA->height) / 175 : 1;
    const XNumber jumpHeight = (MatchCommonConfig::Singleton().property_HeadBox * jump + 2.1_x) * height;

    const bool hurries = isRushed(player);
    Area3DResult best;
    XNumber bestTime;
    for (const int id : ids) {
        const Area3DDataConfigItem* const touch = Area3DDataModule::Instance().getConfig(id);
        if (!touch) continue;
        const XNumber patch = NeedPatchTime(touch->animHash, true);
        if (patch > touch->MaxAddTime || !demands.allows(*touch, patch)) continue;
        const Area3DResult found = getArea3DRes(player, goal, *touch, cheatAngle, patch, jumpHeight, keepsLegsDown);
        if (!found.InArea) continue;

        const XNumber kickTime = 2 * patch + touch->preJudgeTime;
        if (best.InArea && best.fitSpeedType != found.fitSpeedType) {
            if (best.fitSpeedType == Area3dFitSpeedType::FitFirst) continue;
        } else if (best.InArea && !(hurries       ? kickTime < bestTime
                                    : needMaxTime ? kickTime > bestTime
                                                  : IsBetterKickTime(player, bestTime, kickTime)))
            continue;
        best = found;
        bestTime = kickTime;
    }
    return best;
}

int ActionFitRes::getFirst_empty(const std::vector<int>& ids) const {
    XNumber bestTime = XNumber::MaxValue;
    int best = 0;
    for (const int id : ids) {
        const Area3DDataConfigItem* const touch = Area3DDataModule::Instance().getConfig(id);
        if (!touch) continue;
        const XNumber patch = NeedPatchTime(touch->animHash, true), kickTime = 2 * patch + touch->preJudgeTime;
        if (best != 0 && (kickTime >= bestTime || patch > touch->MaxAddTime)) continue;
        best = id;
        bestTime = kickTime;
    }
    return best;
}

int ActionFitRes::getFirst_hash(const std::vector<int>& hashes) const {
    XNumber bestPatch = XNumber::MaxValue;
    int best = -1;
    for (const int hash : hashes) {
        const XNumber patch = NeedPatchTime(hash, true);
        if (patch >= bestPatch) continue;
        bestPatch = patch;
        best = hash;
    }
    return best;
}
