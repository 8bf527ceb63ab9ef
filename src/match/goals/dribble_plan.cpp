#include "match/goals/dribble_plan.h"

#include <algorithm>

#include "animation/avatar.h"
#include "config/settings/dribbling.h"
#include "config/tables/contact.h"
#include "config/tables/dribble.h"
#include "core/log.h"
#include "football/animation_hashes.h"
#include "football/footballer_card.h"
#include "match/ball/football.h"
#include "match/ball/rolling.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/goals/head_goal.h"
#include "match/player/motion_records.h"
#include "match/player/practice.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/area_checker.h"
#include "match/touches/dribble_touches.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"

using enum XGoalStatusEnum;
using A = AnimationHashs;

namespace {

const XPropertyExtension_Speed& speeds(const Player& player) {
    return player.property->manager_property.extension_Speed;
}
int dribbleBeat(const Player& player) {
    const PracticeData_Dribble* const drill = player.practice_dribble.get();
    if (drill && player.match->GetPracticeType() == PracticePropertyType::Dribble) return drill->isFiveDribble ? 2 : 1;
    return player.propertyA ? player.propertyA->DribbleBeat : 1;
}

/// An opponent stands in the corridor ahead.
bool haveOppPlayer(const Player& player) {
    return std::ranges::any_of(player.oppTeam->playerList, [&](const Player* opponent) {
        const XVector3 way = opponent->Position3D - player.Position3D;
        const XNumber ahead = XVector3::Dot(way, player.Forward3D);
        return XIntMath::Abs(XVector3::Dot(way, player.Right3D)) <= 2 && 0 <= ahead && ahead <= 7;
    });
}

/// Lengths in metres for a man of normal size, times in seconds.
struct Steps {
    int count = 1;
    XNumber first, middle, last;
    XNumber firstTime, time;                           ///< of the first one when others follow, and of all the others
    XNumber lead;                                      ///< the ball is so far ahead of him in the end

    XNumber length(int step) const { return step == count - 1 ? last : step == 0 ? first : middle; }
    XNumber duration(int step) const { return step == 0 && count > 1 ? firstTime : time; }
};
Steps even(int count, XNumber length, XNumber time, XNumber lead) {
    return {count, length, length, length, time, time, lead};
}

Steps stepsFor(const Player& player, DribbleCfgType type, bool isOtherFoot, const DribblePlanWish& wish) {
    const XNumber skill = speeds(player).dribblePlanSpeed;
    const auto by = [&](XNumber slow, XNumber fast) { return XIntMath::Lerp(slow, fast, skill); };
    const bool isLong = dribbleBeat(player) == 2;
    if (type == DribbleCfgType::Shove) {
        if (!wish.isSprint) return even(1, 0.85_x, SyncSetting::ms166, 1);
        const XNumber stride = by(1.396_x, 1.6_x);
        return {isLong ? 5 : 3,     by(0.997_x, 1.16_x), stride,          stride,
                SyncSetting::ms166, SyncSetting::ms233,  by(1.7_x, 1.8_x)};
    }
    if (type == DribbleCfgType::Train) return even(isOtherFoot ? 2 : 1, by(0.47_x, 0.66_x), SyncSetting::ms166, 0.85_x);
    if (wish.type == DribblePlanType::LowFreq) return even(1, by(1.07_x, 1.333_x), SyncSetting::ms266, 1.2_x);
    if (wish.isSprint) {
        const int count = (haveOppPlayer(player) ? 1 : 3) + (isOtherFoot ? 1 : 0) + (isLong ? 2 : 0);
        const XNumber stride = by(1.64_x, 1.91_x);
        return {count, by(1.6_x, 1.97_x), stride, stride, SyncSetting::ms233, SyncSetting::ms233, by(1.7_x, 1.9_x)};
    }
    // As long as his speed makes them. A steered man keeps his pace, and needs the ball farther ahead for that.
    return even(isOtherFoot ? 2 : 1, 1, 0, isPrompt(player, Rivals::Steered) ? 1.5_x : 1.2_x);
}

int animationOf(DribbleCfgType type, const DribblePlanWish& wish, int step, bool isRight) {
    const bool isOdd = step % 2 == 1;
    if (type == DribbleCfgType::Shove) {
        if (!wish.isSprint) return isRight ? A::ShovePlanMove_NorStep_R : A::ShovePlanMove_NorStep_L;
        if (step == 0) return isRight ? A::ShovePlanMove_1stStep_R : A::ShovePlanMove_1stStep_L;
        return isOdd == isRight ? A::ShovePlanMove_2ndStep_L : A::ShovePlanMove_2ndStep_R;
    }
    if (type == DribbleCfgType::Train) return isRight ? A::TrainPlanMove_NorStep_L : A::TrainPlanMove_NorStep_R;
    if (wish.type == DribblePlanType::LowFreq) return isRight ? A::dribble_panmove_8_r : A::dribble_panmove_8_l;
    if (!wish.isSprint) return 0;
    if (step == 0) return isRight ? A::PlanMove_1stStep_R : A::PlanMove_1stStep_L;
    if (isOdd) return isRight ? A::PlanMove_2ndStep_L : A::PlanMove_2ndStep_R;
    return isRight ? A::PlanMove_3rdStep_R : A::PlanMove_3rdStep_L;
}

/// 1 for the first step of a sprint, 2 for others, 3 for the last one of an ordinary dribble.
int tagOf(bool isOrdinary, const DribblePlanWish& wish, int step, int count) {
    if (!wish.isSprint) return 0;
    return isOrdinary && step == count - 1 ? 3 : step == 0 ? 1 : 2;
}

}  // namespace

XNumber planDribble(Player& player, const DribblePlanWish& wish) {
    const Area3DChecker_Dribble& search = *player.A3DChecker_Dribble;
    const Area3DDataConfigItem& touch = *player.LastArea3DRes.conf;
    const DribbleCfgType type = search.LastDribbleCfgType;
    const FeetStatus foot = search.LastDribbleCfg->dribbleFoot();
    const DribbleAreaDataModule& tables = DribbleAreaDataModule::Instance();
    Motion& motion = player.motionEntity;
    Football& ball = *player.ball;

    const XVector3 from = ball.GetPredictPos(wish.deltaTime);
    const XVector3 atKick = wish.fake ? player.MotionPredict_PosAtTime(touch.preJudgeTime)
                                      : player.MotionPredict_DelayPosAndYaw(wish.deltaTime).pos;
    const XVector3 atEnd = wish.fake ? player.MotionPredict_PosAtTime(touch.totalLen)
                                     : player.MotionPredict_PosAndYawAtEndTime_Continuous().pos;
    const XNumber rest = touch.totalLen - touch.preJudgeTimeOut;
    motion.pPlanUseFeet = player.usedFoot;

    Steps steps = stepsFor(player, type, foot != player.usedFoot, wish);
    XNumber way, time;
    for (int i = 0; i < steps.count; ++i) way += steps.length(i) * player.Scale;
    const bool isPaced = steps.time == 0;
    const XNumber pace = speeds(player).dribbleSpeed_normal;
    const auto duration = [&](int step) {
        return isPaced ? steps.length(step) * player.Scale / pace : steps.duration(step);
    };
    if (isPaced) time = way / pace;
    else for (int i = 0; i < steps.count; ++i) time += duration(i);

    const XNumber length =
        XVector3::DistanceXZ(atKick, atEnd) + way + steps.lead * player.Scale - XVector3::DistanceXZ(from, atKick);
    const XNumber speed = BallRollCalculator::calculate_speed(
        length, rest + time + SyncSetting::ms133, wish.isSprint ? tables.stableSpeedUpCfg() : tables.stableNormalCfg());
    if (wish.fake) return speed;

    motion.pPlanRunBallKickCount = ball.kickedCount + 1;
    motion.pPlanRunSpeedUp = wish.isSprint;
    motion.PPlanMoveCfgType = type;
    // The ball ends a little to the side of the foot that plays it next.
    const XVector3 forward = search.LastTargetForward;
    const XNumber side = player.usedFoot == FeetStatus::Right ? -0.15_x : 0.15_x;
    const XVector3 ballEnd = from + forward * length + XVector3::Cross(XVector3::up, forward) * side;
    const XVector3 direction = (ballEnd - atEnd).normalized();
    const bool isLowFreq =
        type != DribbleCfgType::Shove && type != DribbleCfgType::Train && wish.type == DribblePlanType::LowFreq;
    const bool isOrdinary = type != DribbleCfgType::Shove && type != DribbleCfgType::Train && !isLowFreq;
    XNumber start = player.match->realTimePassed + wish.deltaTime + rest;
    XVector3 place = atEnd;
    for (int i = 0; i < steps.count; ++i) {
        place = place + direction * (steps.length(i) * player.Scale);
        motion.pPlanRunList.push_back({start, duration(i), place, i == steps.count - 1,
                                       tagOf(isOrdinary, wish, i, steps.count),
                                       animationOf(type, wish, i, foot == FeetStatus::Right),
                                       isLowFreq ? DribblePlanType::LowFreq : DribblePlanType::Normal});
        start += duration(i);
    }
    return speed;
}

// ---- taking the steps ----

void XGoal_DribblePlanMove::onEnter() { mOwner->motionEntity.pPlanRunList.clear(); }
void XGoal_DribblePlanMove::onLeave() {
    mOwner->motionEntity.pPlanRunList.clear();
    mOwner->motionEntity.dribblePlanType = DribblePlanType::Normal;
}
void XGoal_DribblePlanMove::onLeave_Child() { if (top->dribbleData) top->dribbleData->mStepEndTime = 0; }

bool XGoal_DribblePlanMove::onCouldExcute_AnyOne(int) {
    return !(top->dribbleData->mWaitFloor && top->dribbleData->mExcutedStep == mOwner->motionEntity.stepCount);
}

XGoalStatusEnum XGoal_DribblePlanMove::onCheckGoalStatus() {
    if (!top->mayDribble()) return eAccomplished;
    Motion& motion = mOwner->motionEntity;
    GoalStateData::Dribble& data = *top->dribbleData;
    auto& plan = motion.pPlanRunList;
    const auto giveUp = [&](std::string_view error, bool forget = true) {
        if (!error.empty()) XLogger::LogError(std::string(error));
        motion.pPlanRunChanged = true;
        if (forget) plan.clear();
        return eAccomplished;
    };
    if (motion.pPlanRunBallKickCount != ball->kickedCount || turnsWithBall(*mOwner)) return giveUp({});

    const XNumber now = mOwner->match->realTimePassed;
    if (data.mStepEndTime >= now + SyncSetting::interval) {
        const bool isSteady = mOwner->getIntputChangedAngle() <= 30;
        const bool goesOn = (!plan.empty() || (motion.pPlanRunSpeedUp == mOwner->speedUpKeydown() && isSteady)) &&
                            (!motion.pPlanRunSpeedUp || plan.size() > 1 || isSteady);
        data.mWaitFloor |= goesOn;
        if (goesOn) return eUnaccomplished;
    } else if (!plan.empty()) {
        const RunPlan& next = plan.front();
        if (now <= next.StartTime - SyncSetting::interval) {
            data.mWaitFloor = true;
            return eUnaccomplished;
        }
        if (now > next.StartTime) return giveUp("计划跑时间有错误 1", false);
        const XNumber left = next.StartTime + next.DurationTime - now;
        if (left < 0) return giveUp("计划跑时间有错误 2", false);
        const XNumber needed = XVector3::DistanceXZ(next.TargetPos, mOwner->Position3D) / left;
        const XNumber most =
            motion.pPlanRunSpeedUp ? speeds(*mOwner).dribbleSpeed_speedup + 2 : speeds(*mOwner).dribbleSpeed_normal + 1;
        if (needed > most) return giveUp("发现会调出一个巨大的速度 : " + needed.ToString());
        data.mWaitFloor = false;
        return eUnaccomplished;
    }
    motion.pPlanRunChanged = false;
    return eAccomplished;
}

/// The pace at which his steps are so long.
static XNumber getSpeedParamByStepLen(bool withBall, XNumber length) {
    const DribbleConfig& config = DribbleConfig::Singleton();
    const auto& steps = withBall ? config.Step2Speed_WithBall : config.Step2Speed_WithOutBall;
    for (size_t i = 0; i + 1 < steps.size(); ++i)
        if (steps[i].StepLen <= length && length <= steps[i + 1].StepLen)
            return XIntMath::Lerp(steps[i].Speed, steps[i + 1].Speed,
                                  (length - steps[i].StepLen) / (steps[i + 1].StepLen - steps[i].StepLen));
    XLogger::LogError("错误的步长" + length.ToString());
    return 0;
}

/// Where in its range a step's length lies, 0 to 1.
static XNumber getDribblePlanSpeed(DribbleCfgType type, bool speedUp, XNumber length, const RunPlan& step) {
    const auto within = [&](XNumber low, XNumber high) { return XIntMath::InverseLerp(low, high, length); };
    if (type == DribbleCfgType::Train) return within(0.47_x, 0.66_x);
    if (type == DribbleCfgType::Shove)
        return !speedUp ? 0 : step.StepTag == 1 ? within(0.997_x, 1.16_x) : within(1.396_x, 1.6_x);
    if (step.PlanType == DribblePlanType::LowFreq) return within(1.07_x, 1.333_x);
    return step.StepTag == 1 ? within(1.6_x, 1.97_x) : within(1.64_x, 1.91_x);
}

/// DRAWS how he will dribble until the next series of touches.
static DribblePlanType drawPlanType(const Player& player) {
    const DribbleConfig& config = DribbleConfig::Singleton();
    const XNumber skill = PropertyPercentage1::calValue(player.property->GetPropertyValue(PropertyType::dribble), 1);
    const XNumber lowFreq = config.dribbleType1.GetInterpolation(skill);
    if (XRandom::Success(lowFreq * 100)) return DribblePlanType::LowFreq;
    const XNumber fake = config.dribbleType2.GetInterpolation(skill);
    return XRandom::Success(fake / (1 - fake - lowFreq) * 100) ? DribblePlanType::AfterFake : DribblePlanType::Normal;
}

void XGoal_DribblePlanMove::onExcute() {
    Player& man = *mOwner;
    Motion& motion = man.motionEntity;
    GoalStateData::Dribble& data = *top->dribbleData;
    man.MotionRevise_NoPatchTime();
    if (XRandom::Success(15)) watchGk();
    const XBaseGoal* const last = man.executionCom.mLastActionGoal;
    if (!last || last->pType != XGoalTypeEnum::DribblePlanMove) motion.dribblePlanType = drawPlanType(man);
    if (data.mWaitFloor || motion.pPlanRunList.empty()) return;

    data.mExcutedStep = motion.stepCount;
    const RunPlan step = motion.pPlanRunList.front();
    motion.pPlanRunList.erase(motion.pPlanRunList.begin());
    data.mStepEndTime = motion.pPlanStepEndTime = step.StartTime + step.DurationTime;
    XVector3 place = man.Position3D, forward = man.Forward3D;
    const XNumber now = man.match->realTimePassed;
    if (step.StartTime > now) {
        const Player::PlaceAndYaw then = man.DelayEndMotion(step.StartTime - now);
        place = then.pos;
        forward = XVector3::createForwardByYaw(then.yaw);
    }
    const XNumber length = XVector3::DistanceXZ(step.TargetPos, place) / man.Scale;
    motion.targetForward = (step.TargetPos - place).normalized();
    man.setParameter(Player::pFrequency, 1);

    using enum DribbleCfgType;
    const DribbleCfgType type = motion.PPlanMoveCfgType;
    const bool runs = step.PlanType != DribblePlanType::LowFreq && !motion.pPlanRunSpeedUp &&
                      (type == Normal || type == LowFreq || type == AfterFake);
    if (!runs) {
        man.setParameter(Player::pMoveDirection, Math2D::Angle_Dir2Dir(forward.xz(), motion.targetForward.xz()));
        const XNumber share = getDribblePlanSpeed(type, motion.pPlanRunSpeedUp, length, step);
        man.setParameter(Player::pAnim_DribbleSpeed, share);
        man.UpdateMoveSpeed(share);
        man.stateMachine->enterState(PlayerStateEnum::ePlanRunHighSpeed, step.StepAnim);
        return;
    }
    motion.runWithBall = step.WithBall;
    // A steered man makes each step in its time, at the pace for which the ball was played. Most computers' men slow down for it.
    const bool keepsPace = isPrompt(man, Rivals::Steered) && step.DurationTime > 0;
    const XNumber speed = keepsPace ? std::min(length * man.Scale / step.DurationTime, speeds(man).dribbleSpeed_normal)
                                    : getSpeedParamByStepLen(step.WithBall, length);
    for (const auto slot : {Player::pMoveDirection, Player::pSideMove, Player::pAcceleration, Player::pHashRunPose})
        man.setParameter(slot, 0);
    man.setTargetMoveSpeed(speed);
    man.UpdateMoveSpeed(speed);
    man.stateMachine->enterState(PlayerStateEnum::ePlanRun);
    // One cycle of his legs for a step with the ball, half a one for another.
    if (step.DurationTime > 0)
        man.setParameter(Player::pFrequency, man.animation.length / (step.WithBall ? 1 : 2) / step.DurationTime);
}
