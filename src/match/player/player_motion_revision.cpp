// Corrections of a motion. An animation was made for one speed and one direction; the match needs the footballer to get
// where his goal sends him. Goals and motion states switch on what the running animation may be bent by.
#include "animation/avatar.h"
#include "config/settings/running.h"
#include "config/tables/contact.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/game_match.h"
#include "match/player/motion_state.h"
#include "match/player/motion_step.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/running/running.h"
#include "math/geometry2d.h"

// ---- switching them on ----

void Player::MotionRevise_AssignPatchTime(XNumber patchTime) {
    AssignPatchTime = patchTime;
    EnableMotionRevise(MotionReviseType::AssignPatchTime);
}

void Player::MotionRevise_DelayRotate(XNumber dYaw, XNumber delayTime) {
    if (dYaw == 0 || delayTime == 0) return;
    delayRotateTime = delayRotateTotalTime = delayTime;
    delayRotateYaw = dYaw / delayTime;
    EnableMotionRevise(MotionReviseType::DelayRotate);
}

void Player::MotionRevise_FakeTrans(XNumber dYaw, XNumber delayTime) {
    const auto& limits = FreeMoveConfig::Singleton().needCheatAngleParams;
    const XNumber interval = SyncSetting::interval;
    const XNumber wanted = XIntMath::Clamp(delayTime, limits.minAddFrameTime, limits.maxAddFrameTime);
    const XNumber time = interval * ((wanted + interval / 2) / interval).floor();      // whole frames
    delayRotateTime = delayRotateTotalTime = time;
    delayRotateYaw = dYaw / time;
    fakeTransStartVel = motionEntity.CurVelocity;
    EnableMotionRevise(MotionReviseType::FakeTrans);
}

void Player::MotionRevise_CircleAroundAdjust(XNumber angle, XVector3 center, XNumber adjustTime) {
    circleAroundAngle = angle / adjustTime;
    circleAroundCenter = center;
    circleAroundTime = adjustTime;
    circleAroundRate = 0.2_x;
    EnableMotionRevise(MotionReviseType::CircleAroundAdjust);
}

XNumber Player::getDelayYaw() const {
    const bool turns = delayRotateTime > 0 && NeedMotionRevise(MotionReviseType::DelayRotate);
    return turns ? delayRotateYaw * delayRotateTime : 0;
}

void Player::MotionRevise_SpeedScaleAfterKick(TarKickSpeedType tarSpeedType, XVector3 tarForward, XNumber speedLow,
                                              XNumber speedNormal, XNumber speedUp) {
    tarSpeedRateDir = tarForward.ignoreY().normalized();
    beginSpeedRateTime = CurMotionTime();
    const XNumber speed = XVector3::Dot(MotionPredict_VelocityAtEndTime(), tarSpeedRateDir);
    if (speed <= 0) return;                            // the animation leads elsewhere
    const XNumber wanted = tarSpeedType == TarKickSpeedType::Low ? speedLow
                         : tarSpeedType == TarKickSpeedType::Normal ? speedNormal : speedUp;
    endSpeedRate = wanted / speed;
    EnableMotionRevise(MotionReviseType::SpeedScaleAfterKick);
}

// ---- applying them, in this order ----

namespace {

using enum MotionReviseType;

XNumber withinFrame(XNumber perSecond) { return perSecond * SyncSetting::interval; }

/// Degrees a second that he turns to face his way as it is now: it may have changed since he began. His legs may go beside his body.
XNumber turnToWay(const Player& man) {
    const XNumber way = man.stateMachine->playerState->GetTarMoveDir().xz().getYaw();
    return QAVBoneUtils::DisYaw(man.yaw(), QAVBoneUtils::AddYaw(way, -GetForwardVelocity(man.motionEntity.moveStateNeed))) / man.delayRotateTime;
}

/// Who presses does not stop for a turn, nor does a user's man who runs and need not turn back.
bool turnsInStride(const Player& man, XNumber turn) {
    constexpr XNumber runs = 3, back = 120;            // m/s, degrees
    const XVector3 old = man.fakeTransStartVel;
    return isPressing(man) || (isPrompt(man) && old.magnitude() > runs && XIntMath::Abs(turn * man.delayRotateTotalTime) < back &&
                               XVector3::Angle(old, man.stateMachine->playerState->GetTarMoveDir()) < back);
}

/// His speed passes evenly from the old way to the new one. A sprinter loses some of it.
XVector3 velocityInTurn(const Player& man, XNumber share) {
    constexpr XNumber gains = 10, turning = 5;         // m/s each second; m/s
    const XVector3 old = man.fakeTransStartVel, ahead = man.stateMachine->playerState->GetTarMoveDir();
    const XNumber most = std::min(old.magnitude() + gains * share * man.delayRotateTotalTime, std::max(turning, XVector3::Dot(old, ahead)));
    return XVector3::Lerp(old, ahead * std::min(man.pTargetMoveSpeed(), most), share);
}

/// He pretends to go on: his old speed fades out while he turns, and the new one builds up.
void pretendToGoOn(Player& man, MotionStep& step) {
    constexpr XNumber fastest = 450;                   // degrees a second
    const FreeMoveConfig& config = FreeMoveConfig::Singleton();
    const XNumber turned = std::min(man.delayRotateTime, step.time), turn = isPrompt(man) ? turnToWay(man) : man.delayRotateYaw;
    const bool isInStride = turnsInStride(man, turn);
    if (isPrompt(man)) man.delayRotateYaw = XIntMath::Clamp(turn, -fastest, fastest);
    man.delayRotateTime -= turned;
    step.turn(step.animYaw + man.delayRotateYaw * turned);
    const XNumber t = 1 - man.delayRotateTime / man.delayRotateTotalTime, r = config.fakeTransStartSpeedRatio;
    if (isInStride) {
        step.animPos = velocityInTurn(man, t) * step.time;
        return;
    }

    const XNumber target = man.pTargetMoveSpeed(), normal = config.FreeMoveSpeedType_Normal;
    XNumber distance = (target > normal ? normal - XNumber::half : target) * step.time;
    const auto* const row = man.motionEntity.moveTypeConfig;
    if (config.openFakeTransAddSpeedLimit && row) {    // no faster than he could speed up or brake until then
        const XNumber now = withinFrame(man.motionEntity.CurSpeedValue);
        distance = distance > now ? std::min(distance, now + man.delayRotateTime * GetAddSpeedByProperty(*row, man))
                                  : std::max(distance, now - man.delayRotateTime * GetSlowSpeedByProperty(*row, man));
    }
    const XVector3 old = man.fakeTransStartVel * step.time, ahead = man.stateMachine->playerState->GetTarMoveDir();
    step.animPos = (old * std::max(XNumber::zero, r - t) + ahead * distance * std::max(XNumber::zero, t - (1 - r))) * (1 / r);
}

/// His way already points where he will face in the end.
void turnSlowly(Player& man, MotionStep& step) {
    const XNumber turned = std::min(man.delayRotateTime, step.time);
    step.animPos = step.animPos.rotate(man.getDelayYaw());
    step.turn(step.animYaw + man.delayRotateYaw * turned);
    man.delayRotateTime -= turned;
}

/// He runs an arc, a little slower at its ends.
void runRound(const Player& man, MotionStep& step) {
    if (man.CurMotionTime() > man.circleAroundTime) return;
    const XNumber n = man.animation.share(), slow = 1 - man.circleAroundRate, fast = 1 + man.circleAroundRate;
    const XNumber rate = n <= XNumber::half ? XIntMath::Lerp(slow, fast, 2 * n) : XIntMath::Lerp(fast, slow, 2 * (n - XNumber::half));
    const XNumber angle = man.circleAroundAngle * rate * step.played;
    const XVector3 place = man.circleAroundCenter + (step.newPos() - man.circleAroundCenter).rotate(angle);
    step.animPos = place - step.base - step.patchOffset;
    step.yaw = QAVBoneUtils::AddYaw(step.yawBase, angle);
    step.animYaw = QAVBoneUtils::DisYaw(step.yawBase, step.yaw);
}

// ---- his direction ----

void forceDirection(const Player& man, MotionStep& step) {
    const XVector3 target = man.stateMachine->playerState->GetTarMoveDir();
    if (target == XVector3::zero || XVector3::Angle(step.animPos, target) > 45) return;
    const Motion& motion = man.motionEntity;
    const bool brakes = motion.slowDownType != SlowDownType::None;
    step.animPos = target * (brakes ? motion.slowDownTargetSpeed * step.played : step.animPos.magnitude());
}

/// The more agile he is, the faster his way turns.
void approachDirection(const Player& man, MotionStep& step) {
    const Motion& motion = man.motionEntity;
    const XVector3 before = motion.playerRealOffset;
    if (before == XVector3::zero || step.animPos == XVector3::zero) return;
    const XVector3 target = man.stateMachine->playerState->GetTarMoveDir();
    const XNumber byItself = Math2D::Angle_Dir2Dir(before.xz(), step.animPos.xz());
    const XNumber wanted = Math2D::Angle_Dir2Dir(before.xz(), target.xz());
    const XNumber size = XIntMath::Abs(byItself), wantedSize = XIntMath::Abs(wanted);
    if (size >= 90) return;
    const XNumber agile = PropertyPercentage1::calValue(man.property->GetPropertyValue(PropertyType::flexible), 1);
    const XNumber most = std::min(wantedSize, ((motion.useSuperTrans ? 330 : 120) + 105 * agile) * step.time);
    const bool turnsAnyway = (byItself > 0) == (wanted > 0) && byItself != 0 && wanted != 0 && most < size && size < wantedSize;
    if (turnsAnyway) return;
    const XVector3 turned = XQuaternion::AngleAxis(wanted > 0 ? most : -most, XVector3::up) * before.normalized();
    step.animPos = turned * step.animPos.magnitude();
}

void lockDirection(const Player& man, MotionStep& step) {
    const Motion& motion = man.motionEntity;
    if (motion.moveState != motion.moveStateNeed || man.animation.share() < 0.3_x) return;
    PlayerState_Base& state = *man.stateMachine->playerState;
    const XVector3 start = state.GetStartMoveDir(), target = state.GetTarMoveDir();
    if (XVector3::Angle(start, target) > 60) return;
    const XNumber most = withinFrame(600), angle = XVector3::Angle(step.animPos, target), length = step.animPos.magnitude();
    step.animPos = angle <= most ? target * length
                                 : XVector3::Lerp(step.animPos.normalized(), target, most / angle).normalized() * length;
}

// ---- his speed ----

/// Along the way that he wants, from the touch to the end of the animation; never by more than 2 m/s.
void scaleSpeedAfterKick(const Player& man, MotionStep& step) {
    const XVector3 ahead = man.tarSpeedRateDir;
    const XNumber along = XVector3::Dot(step.animPos, ahead);
    if (along <= 0) return;
    const XVector3 aside = step.animPos - ahead * along;
    const XNumber share = (man.animation.time - man.beginSpeedRateTime) / (man.animation.length - man.beginSpeedRateTime);
    const XNumber most = 2 / (along * SyncSetting::logic_fps);
    const XNumber rate = XIntMath::Clamp(XIntMath::Lerp(1, man.endSpeedRate, share), 1 - most, 1 + most);
    step.animPos = aside + ahead * (along * rate);
}

void scaleSpeed(const Player& man, MotionStep& step) {
    if (step.animPos.magnitude() * SyncSetting::logic_fps > 0) {
        PlayerState_Base& state = *man.stateMachine->playerState;
        const XNumber begin = state.GetSpeedRateBegin(), end = state.GetSpeedRateEnd();
        step.animPos = step.animPos * XIntMath::Lerp(begin, end, man.animation.share());
    }
    const Motion& motion = man.motionEntity;
    const XNumber speed = (step.newPos() - step.base).magnitude() * SyncSetting::logic_fps, wanted = motion.slowDownTargetSpeed;
    if (speed > 0 && motion.slowDownType != SlowDownType::None && speed > wanted)
        step.animPos = step.animPos * (std::max(speed - 1, wanted) / speed);
}

/// Who is asked to sprint on does not brake for the touch, though its movement was made for a slower pace. Once he has played the ball a
/// user's man runs after it as he does without one.
void keepPace(const Player& man, MotionStep& step) {
    constexpr XNumber straight = 30, bend = 60, faster = 8;        // degrees, m/s in a second
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    const Football& ball = *man.ball;
    const bool runsAfter = man.IsManualControll() && ball.pLastKickPlayer() == &man && man.motionEntity.kickBallCount != ball.kickedCount;
    const XNumber most = runsAfter ? bend : straight;
    if (!isPrompt(man, Rivals::Steered) || !man.speedUpKeydown() || !man.HasInputDirection() || !touch || !touch->isDribble() ||
        XIntMath::Abs(man.parameter(Player::pAnim_DribbleDirection)) > most ||
        XVector2::Angle(man.Forward2D, man.inputWorldDirection().xz()) > most) return;
    XNumber pace = man.motionEntity.playerRealOffset.magnitude();
    if (runsAfter) {
        const XNumber fastest = man.property->manager_property.extension_Speed.dribbleSpeed_speedup;
        const XNumber reached = withinFrame(std::min(fastest, ball.curVelocity.xz().magnitude()));
        pace = std::max(pace, std::min(pace + withinFrame(withinFrame(faster)), reached));
    }
    const XNumber now = step.animPos.magnitude();
    XNumber next = std::max(now, pace);
    if (man.IsManualControll()) {                      // touch after touch would carry him faster and faster
        const XNumber fastest = withinFrame(man.property->manager_property.extension_Speed.sprintSpeed + 1);
        next = std::min(next, std::max(XNumber::zero, fastest - step.patchOffset.magnitude()));
    }
    if (now > 0 && now != next) step.animPos = step.animPos * (next / now);
}

/// A jump over somebody was made for a slower run. A user's man loses no speed in it, and gains what he would have gained running.
void runThroughJump(const Player& man, MotionStep& step) {
    constexpr XNumber bend = 60, faster = 8;           // degrees, m/s in a second
    if (!man.IsManualControll() || !man.isInActionGoal(XGoalTypeEnum::Avoid) || !man.HasInputDirection() ||
        XVector2::Angle(step.animPos.xz(), man.inputWorldDirection().xz()) > bend) return;
    const XNumber now = step.animPos.magnitude(), before = man.motionEntity.playerRealOffset.magnitude();
    const XNumber fastest = withinFrame(man.property->manager_property.extension_Speed.sprintSpeed);
    const XNumber pace = man.speedUpKeydown() ? std::min(before + withinFrame(withinFrame(faster)), fastest) : before;
    if (now < pace) step.animPos = step.animPos * (pace / now);
}

/// A user who lets everything go wants his man to stand: he brakes from the first step, though a movement that stops him from a run
/// begins at its own pace.
void brakeAtOnce(const Player& man, MotionStep& step) {
    constexpr XNumber braking = 9;                     // m/s each second
    if (!man.IsManualControll() || man.HasInputDirection() || man.Goal() != XGoalHeadTypeEnum::Top_FreeMoves ||
        !man.isInActionGoal(XGoalTypeEnum::FreeMoveStop)) return;
    const XNumber now = (step.patchOffset + step.animPos).magnitude();
    const XNumber most = std::max(XNumber::zero, man.motionEntity.playerRealOffset.magnitude() - withinFrame(withinFrame(braking)));
    if (now <= most) return;
    step.patchOffset = step.patchOffset * (most / now);
    step.animPos = step.animPos * (most / now);
}

// ---- his facing ----

void approachFacing(const Player& man, MotionStep& step) {
    const auto target = man.stateMachine->playerState->GetTarYaw();
    if (!target) return;
    const XNumber most = withinFrame(target->limitAngleVel), way = QAVBoneUtils::DisYaw(step.yaw, target->tarYaw);
    step.yaw = XIntMath::Abs(way) <= most ? target->tarYaw : step.yaw + (way > 0 ? most : -most);
}

}  // namespace

void reviseMotion(Player& man, MotionStep& step) {
    const auto on = [&man](MotionReviseType type) { return man.NeedMotionRevise(type); };
    if (man.delayRotateTime > 0) {
        if (on(FakeTrans)) pretendToGoOn(man, step);
        else if (on(DelayRotate)) turnSlowly(man, step);
    }
    if (on(CircleAroundAdjust)) runRound(man, step);

    if (on(DirForce)) forceDirection(man, step);
    else if (on(DirApprox)) approachDirection(man, step);
    else if (on(DirLock)) lockDirection(man, step);

    if (step.animPos != XVector3::zero) {
        if (on(SpeedScaleAfterKick)) scaleSpeedAfterKick(man, step);
        else if (on(SpeedScale)) scaleSpeed(man, step);
        keepPace(man, step);
        runThroughJump(man, step);
    }
    brakeAtOnce(man, step);
    if (on(ForwardApprox)) approachFacing(man, step);
}

// ---- where his motion will lead him ----

/// An answer of his avatar, which may first take over new parameters: then his animation has another length.
template <class Ask> static auto ask(Player& man, Ask question) {
    if (!man.rootAniCtrl) return decltype(question(man.avatar()))();
    const auto answer = question(man.avatar());
    man.readAnimation();
    return answer;
}

XVector3 Player::predicted(XVector3 way) const {
    const XVector3 place = Position3D + way.rotate(QAVBoneUtils::AddYaw(Yaw, getDelayYaw()));
    return patchTime > 0 ? place + patchTime * (patchStartVel + patchEndVel) * XNumber::half : place;
}

template <class Ask> static Player::PlaceAndYaw placeAndYaw(Player& man, Ask question) {
    const QAVAvatar::Step step = ask(man, question);
    return {man.predicted(step.dPos), QAVBoneUtils::AddYaw(man.Yaw, step.dYaw) + man.getDelayYaw()};
}

XVector3 Player::MotionPredict_VelocityCurTime() {
    return ask(*this, [](QAVAvatar& a) { return a.GetVelocityCurTime(); }).rotate(QAVBoneUtils::AddYaw(Yaw, getDelayYaw()));
}
XVector3 Player::MotionPredict_VelocityAtEndTime() {
    return ask(*this, [](QAVAvatar& a) { return a.GetVelocityEndTime(); }).rotate(QAVBoneUtils::AddYaw(Yaw, getDelayYaw()));
}
XVector3 Player::MotionPredict_PosAtTime(XNumber motionTime) {
    return predicted(ask(*this, [=](QAVAvatar& a) { return a.GetDeltaPosAtTime(motionTime); }));
}
Player::PlaceAndYaw Player::MotionPredict_PosAndYawAtEndTime() {
    return placeAndYaw(*this, [](QAVAvatar& a) { return a.GetMotionEndPosAndYaw(); });
}
Player::PlaceAndYaw Player::MotionPredict_PosAndYawAtEndTime_Continuous() {
    return placeAndYaw(*this, [](QAVAvatar& a) { return a.GetMotionEndPosAndYaw_Continuous(); });
}
Player::PlaceAndYaw Player::MotionPredict_PosAndYawAtNextTime() {
    return placeAndYaw(*this, [](QAVAvatar& a) { return a.GetMotionNextPosAndYaw(); });
}
Player::PlaceAndYaw Player::MotionPredict_DelayPosAndYaw(XNumber delay) {
    return placeAndYaw(*this, [=](QAVAvatar& a) { return a.GetMotionDelayPosAndYaw(delay); });
}
Player::PlaceAndYaw Player::DelayEndMotion(XNumber delay) {
    delayEndTime = delay;
    return MotionPredict_DelayPosAndYaw(delay);
}

const Vec3Cache& Player::getActionEndData() {
    if (pos_afterAnimEnd.timeIndex == match->realTimePassed) return pos_afterAnimEnd;
    const auto [place, yaw] = MotionPredict_PosAndYawAtEndTime();
    const XVector3 velocity = MotionPredict_VelocityAtEndTime();
    return pos_afterAnimEnd = {match->realTimePassed, place, velocity, XVector2::createForwardByYaw(yaw)};
}
