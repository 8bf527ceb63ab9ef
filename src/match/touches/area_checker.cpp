#include "match/touches/area_checker.h"

#include <algorithm>

#include "animation/skeleton.h"
#include "config/settings/dribbling.h"
#include "config/tables/contact.h"
#include "config/tables/dribble.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/get_ball.h"
#include "match/game_match.h"
#include "match/pitch/ground_data.h"
#include "match/player/ball_questions.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/action_fit.h"
#include "match/touches/ball_stops.h"
#include "match/touches/dribble_touches.h"
#include "match/touches/tackles.h"
#include "match/touches/touch_areas.h"
#include "match/touches/touch_fit.h"
#include "match/touches/touches.h"
#include "math/geometry2d.h"
#include "math/geometry3d.h"

// ---- the search ----

namespace {

/// What a footballer sees who faces a yaw.
struct Facing {
    XNumber yaw, cos, sin;
    explicit Facing(XNumber yaw) : yaw(yaw), cos(XIntMath::Cos(-yaw)), sin(XIntMath::Sin(-yaw)) {}
    XVector2 see(XVector2 way) const {
        return {XNumber::create_row((int64_t{way.x.raw} * cos.raw + int64_t{way.y.raw} * sin.raw + 512) >> 10),
                XNumber::create_row((int64_t{way.y.raw} * cos.raw - int64_t{way.x.raw} * sin.raw + 512) >> 10)};
    }
};

}  // namespace

const Area3DResult& Area3DChecker::Check(Player& player) {
    r = {};
    if (!onCheckBefore(player)) return r;
    Football& ball = *player.ball;
    const XNumber sinceKick = player.match->realTimePassed - ball.lastKickParam.beKickedTime;
    if (NeedCheckReactionTime() && ball.pLastKickPlayer() != &player && sinceKick < SyncSetting::ms100) return r;
    const std::span<const Area3DItem> items = GetAllItems(player, ball);
    if (items.empty()) return r;

    const ActionFitRes& body = player.getActionFitRes();
    const auto facing = [&](size_t turn) { return Facing(player.Yaw + CheatAngles[turn]); };
    const std::array<Facing, CheatAngles.size()> facings{facing(0), facing(1), facing(2), facing(3), facing(4),
                                                         facing(5), facing(6), facing(7), facing(8)};
    // The faster the ball is, the farther its path may be bent.
    XVector2 step;
    if (ball.couldCheatOffset()) step = facings[0].see(ball.curVelocity.xz() * SyncSetting::interval);
    step = {XIntMath::Abs(step.x), XIntMath::Abs(step.y)};
    const bool reaches = reachesOut(player);

    for (const Area3DItem& item : items) {
        const Area3DDataConfigItem& touch = *item.a3d;
        const XNumber patch = body.NeedPatchTime(touch.animHash, true);
        if (patch > touch.MaxAddTime) continue;
        const XNumber time = touch.preJudgeTime + patch;
        const XVector3 ballThen = ball.GetPredictPos(time);
        const XVector3 way = (ballThen - (player.Position3D + player.motionEntity.CurVelocity * patch)) / player.Scale;
        const XNumber bent = std::min(SyncSetting::ms166, time);
        const XVector3 slack = couldCheatOffset(player, item)
                                   ? XVector3(step.x * (bent * 3) + 0.6_x * bent, 0, step.y * (bent * 3) + 0.6_x * bent)
                                   : XVector3::zero;

        // By then it is beside him, and doesn't come nearer.
        const bool goesBy = reaches && XVector2::Dot(way.xz(), ball.curVelDirectionH) > -XNumber::half;
        Area3DResult found{.conf = &touch, .extraTime = patch};
        const auto meets = [&](size_t turn) {
            found.cheatAngle = CheatAngles[turn];
            const XVector2 seen = facings[turn].see(way.xz());
            BallOffset offset{{seen.x, way.y, seen.y}, slack, facings[turn].yaw};
            if (goesBy) stretch(offset, touch);
            if (reaches && isPrompt(player)) meetFalling(offset, touch, ball.GetPredictVelocity(time).y);
            return checkIn(touch, offset, found);
        };
        bool isMet = meets(0);
        for (size_t left = 1; !isMet && left < CheatAngles.size(); left += 2) {
            const bool mayLeft = couldCheatAngle(touch, CheatAngles[left]);
            const bool mayRight = couldCheatAngle(touch, CheatAngles[left + 1]);
            if (!mayLeft && !mayRight) break;
            isMet = (mayLeft && meets(left)) || (mayRight && meets(left + 1));
        }
        if (!isMet) continue;
        found.fitSpeedType = checkActionFitSpeed(player, touch, found);
        if (found.fitSpeedType == Area3dFitSpeedType::FitNone || !checkBetter(player, item, found)) continue;
        if (touch.danger && checkDanger(player, ballThen + found.ballFix)) continue;
        updateBetter(player, found);
    }
    if (r.InArea) onCheckEnd(player);
    return r;
}

bool Area3DChecker::checkBetter(Player& player, const Area3DItem&, const Area3DResult& found) {
    using enum Area3dFitSpeedType;
    if (!r.InArea) return true;
    if (r.fitSpeedType != found.fitSpeedType) return r.fitSpeedType == FitSecond;
    return found.cheatAngle < r.cheatAngle || IsBetterKickTime(player, r.conf->preJudgeTime + r.extraTime,
                                                               found.conf->preJudgeTime + found.extraTime);
}

void Area3DChecker::Execute(Player& player) { excuteArea3dRes(player, r); }

// ---- dribbling ----

std::span<const Area3DItem> Area3DChecker_Dribble::GetAllItems(Player& player, Football&) {
    // A user's man who no longer has to sprint still runs as fast for a while.
    const bool isFast = player.speedUpKeydown() || (isPrompt(player, Rivals::Steered) && player.motionEntity.recordVelocity.magnitude() > 6);
    constexpr int eitherSide = 3;
    const int turn = DribbleCfgType == ::DribbleCfgType::Gesture ? eitherSide : player.motionEntity.rotateDir;
    return DribbleAreaDataModule::Instance().GetDribbleCfgs(
        DribbleCfgType, {player.usedFoot, turn, CodeGesture, isFast, int(Direction)});
}

bool Area3DChecker_Dribble::couldCheatOffset(const Player& player, const Area3DItem& item) {
    return !item.row<DribbleKickAreaDataConfigItem>().stable || turnsWithBall(player);
}

/// In a run the ball rolls a step beyond his foot. A user's man who is to turn stretches for it, instead of running on until he has
/// caught up with it.
bool Area3DChecker_Dribble::reachesOut(const Player& player) {
    constexpr XNumber fast = 5, turn = 20;             // m/s, degrees
    return turnsWithBall(player) && player.motionEntity.recordVelocity.magnitude() > fast && player.getIntputChangedAngle() > turn;
}

/// The last touch may say what follows it, and when. Nothing: he has to wait.
static std::optional<StopAfterType> afterLastTouch(const Player& player) {
    const Motion& motion = player.motionEntity;
    if (!motion.hasStopBallFirstChoice || player.getIntputChangedAngle() > 30 ||
        GetTarKickSpeedType(player) != motion.StopBallTarSpeedType) return StopAfterType::Normal;
    if (player.LogicTime < motion.StopBallFirstChoiceTime_min) return {};
    if (motion.StopBallFirstChoiceActionList.empty()) return StopAfterType::Normal;
    if (player.LogicTime <= motion.StopBallFirstChoiceTime_max) return StopAfterType::Only;
    using enum XGoalTypeEnum;
    const bool isAfterIt = player.isInActionGoal(StopBall) || player.isInActionGoal(ProtectedStopBall) ||
                           player.isInActionGoal(AfterBallStop) || player.isInActionGoal(StopBallHighSpeed) ||
                           player.isInDribbleKickGoal();
    return isAfterIt ? StopAfterType::Prefer : StopAfterType::Normal;
}

bool Area3DChecker_Dribble::onCheckBefore(Player& player) {
    using enum ::DribbleCfgType;
    Motion& motion = player.motionEntity;
    const std::optional<StopAfterType> after = afterLastTouch(player);
    if (!after) return false;
    stopAfterType = *after;
    curFeet = motion.feetStatus;
    const bool isAhead = DribbleCfgType == Gesture || DribbleCfgType == NoCtrl;
    const bool isToGoal = DribbleCfgType == AttackStop || DribbleCfgType == SpikeNoCtrl;
    TargetForward = isAhead    ? player.Forward3D
                    : isToGoal ? player.team->GetAttackDir().x0z()
                               : motion.pDribbleTargetForward;
    Direction = Math2D::Angle_Dir2Dir(player.Forward2D, TargetForward.xz());
    if (XIntMath::Abs(Direction) < 8) Direction = 0;

    // Now and then he dares a touch that is too hard for him.
    const XNumber now = player.match->realTimePassed, dribble = ability(player, PropertyType::dribble);
    tmpDribbleProperty = dribble;
    if (now >= motion.dribbleLimitTime) {
        if (now >= motion.dribbleLimitCouldTime) {
            motion.dribbleLimitCouldTime = now + SyncSetting::ms166;
            motion.dribbleLimitCould = XRandom::Range(dribble, XNumber(100));
        }
        tmpDribbleProperty = motion.dribbleLimitCould;
    }
    tmpStopPrefer = curStopPrefer = false;
    return true;
}

/// The ball already rolls where the stick points, away from a steered man who runs after it: a touch from a stand would stop him once
/// more. He plays it on in his stride.
static bool brakesForIt(const Player& player, const Area3DResult& found) {
    const Football& ball = *player.ball;
    if (!isPrompt(player, Rivals::Steered) || !player.HasInputDirection() || ball.pLastKickPlayer() != &player) return false;
    const ActionFitData* const fit = Area3DDataModule::Instance().getActionFitData(found.conf->animHash);
    const XVector2 run = player.motionEntity.recordVelocity, roll = ball.curVelocity.xz(), stick = player.inputWorldDirection().xz();
    const XNumber speed = run.magnitude();
    return fit && speed > fit->getVelStart(found.XParam, found.ZParam).magnitude() + 0.6_x && roll.magnitude() > speed + 1 &&
           XVector2::Angle(run, stick) < 30 && XVector2::Angle(roll, stick) < 30;
}

/// A user does not wait for a touch that turns his man by exactly so many degrees. Right round he may come round a little short of it,
/// and one that takes the ball on also serves a little farther aside, where it would take a sharp turn otherwise.
static XNumber nearestDirection(const DribbleKickAreaDataConfigItem& touch, XNumber direction) {
    direction = XIntMath::Clamp(direction, -180, 180);
    const int min = touch.dribbleDirection_min, max = touch.dribbleDirection_max;
    const XNumber nearest = XIntMath::Clamp(direction, min, max);
    return min < 0 && max > 0 && XIntMath::Abs(direction - nearest) <= 15 ? nearest : direction;
}

bool Area3DChecker_Dribble::checkBetter(Player& player, const Area3DItem& item, const Area3DResult& found) {
    using enum DribbleFootType;
    const int turn = found.cheatAngle;
    if ((Access == CheatAccess::ZeroOnly && turn != 0) || (Access == CheatAccess::RightOnly && turn < 0) ||
        (Access == CheatAccess::LeftOnly && turn > 0)) return false;
    tmpCfg = &item.row<DribbleKickAreaDataConfigItem>();
    const FeetStatus foot = tmpCfg->dribbleFoot();
    const auto suits = [&](FeetStatus of) { return player.usedFoot == FeetStatus::Both || of == player.usedFoot; };
    if (FootType == UseFootOnly && !suits(foot)) return false;

    const Motion& motion = player.motionEntity;
    const bool isSuggested = std::ranges::count(motion.StopBallFirstChoiceActionList, tmpCfg->id) > 0;
    if (stopAfterType == StopAfterType::Only && !isSuggested) return false;
    const Football& ball = *player.ball;
    if (DribbleCfgType == ::DribbleCfgType::Gesture && player.team->controllerType == ControllerType::AI) {
        const GroundData& pitch = *player.match->groundData;
        const XVector2 way = found.conf->rootPos_endFrame;
        if (!pitch.CheckIn(player.Position2D + player.Right3D.xz() * way.x + player.Forward2D * way.y) ||
            !pitch.CheckIn(ball.positionAfter200ms.xz() + motion.needDirection.xz().normalized() * 2)) return false;
    }
    if (tmpDribbleProperty < tmpCfg->dribblelimit) return false;
    if (brakesForIt(player, found)) return false;
    const XNumber direction = isPrompt(player, Rivals::Steered) ? nearestDirection(*tmpCfg, Direction - turn) : Direction - turn;
    if (direction < tmpCfg->dribbleDirection_min || direction > tmpCfg->dribbleDirection_max) return false;
    if (ball.CheckKickType(BallKickType::Dribble)) {
        const XNumber pause =
            player.match->realTimePassed - ball.lastBeKickedTime + found.extraTime + found.conf->preJudgeTime;
        const XNumber skill = PropertyPercentage1::calValue(ability(player, PropertyType::dribble), 1);
        if (pause <= DribbleConfig::Singleton().dribbleChange.GetInterpolation(skill)) return false;
    }
    if (stopAfterType == StopAfterType::Prefer && !curStopPrefer) {
        tmpStopPrefer = isSuggested;
        if (tmpStopPrefer) return true;
    }
    if (!r.InArea)
        return DribbleCfgType != ::DribbleCfgType::Shove ||
               DribbleAreaDataModule::Instance().IdIsShoveDribble(found.conf->id);

    const FeetStatus best = DribbleCfg->dribbleFoot();
    if (FootType == UseFootPrefer && suits(foot) != suits(best)) return suits(foot);
    if (FootType == LeftPrefer && foot != best) return foot == FeetStatus::Left;
    if (FootType == RrightPrefer && foot != best) return foot == FeetStatus::Right;
    if ((FootType == LeftOnly && foot == FeetStatus::Right) || (FootType == RightOnly && foot == FeetStatus::Left))
        return false;
    return Area3DChecker::checkBetter(player, item, found);
}

void Area3DChecker_Dribble::updateBetter(Player& player, const Area3DResult& found) {
    curStopPrefer = tmpStopPrefer;
    DribbleCfg = tmpCfg;
    Area3DChecker::updateBetter(player, found);
}

void Area3DChecker_Dribble::onCheckEnd(Player& player) {
    const DribbleKickAreaDataConfigItem& row = *DribbleCfg;
    Direction = Direction - r.cheatAngle;
    const XNumber min = row.dribbleDirection_min, max = row.dribbleDirection_max;
    const XNumber share = XIntMath::InverseLerp(min, max, Direction), x = r.XParam, z = r.ZParam;
    KickSpeedLow = row.getKickSpeed_Low(share, x, z) * player.Scale;
    KickSpeedNormal = row.getKickSpeed_Normal(share, x, z) * player.Scale;
    KickSpeedUp = row.getKickSpeed_SpeedUp(share, x, z) * player.Scale;

    const auto [outMin, outMax] = row.outDirections(x, z);
    if (outMin == min && outMax == max) return;
    TargetForward = TargetForward.rotate((min - max) * share + (outMin - min) + (outMax - outMin) * share);
}

void Area3DChecker_Dribble::Execute(Player& player) {
    LastDribbleCfg = DribbleCfg;
    LastDribbleCfgType = DribbleCfgType;
    LastTargetForward = TargetForward;
    LastKickSpeedLow = KickSpeedLow;
    LastKickSpeedNormal = KickSpeedNormal;
    LastKickSpeedUp = KickSpeedUp;

    Motion& motion = player.motionEntity;
    const XNumber now = player.match->realTimePassed;
    if (ability(player, PropertyType::dribble) < DribbleCfg->dribblelimit)
        motion.dribbleLimitTime = now + SyncSetting::ms966;
    player.couldBreakAfterDribbleKickOut = false;
    if (player.HasInputDirection()) {
        const ActionFitData* const fit = Area3DDataModule::Instance().getActionFitData(r.conf->animHash);
        const XNumber speed = fit ? fit->getVelEnd(r.XParam, r.ZParam).magnitude() : 0;
        const XNumber sprint = player.property->manager_property.extension_Speed.sprintSpeed;
        player.couldBreakAfterDribbleKickOut = (player.speedUpKeydown() ? sprint : 5.5_x) > speed + 3.5_x;
    }
    player.parameters[30] = Direction;                 // by which the leading foot turns
    player.setParameter(Player::pMoveDirection, Direction);
    player.setParameter(Player::pAnim_DribbleDirection, Direction);
    player.ball->kickDirection = TargetForward.normalized();
    player.ball->kickDirectionWriteTime = now;
    motion.hasStopBallFirstChoice = false;
    motion.StopBallFirstChoiceActionList.clear();
    Area3DChecker::Execute(player);
}

// ---- slide tackles ----

std::span<const Area3DItem> Area3DChecker_SlideTackle::GetAllItems(Player&, Football&) {
    return SlideTackleActionDataModule::Instance().GetAnims();
}

void Area3DChecker_SlideTackle::Execute(Player& player) {
    Area3DChecker::Execute(player);
    UpCfg = SlideTackleActionDataModule::Instance().getGetupID(r.conf->id);
    ActionForward = player.Forward2D;
}

// ---- stopping the ball ----

static int wrapped(int sector) { return sector <= 0 ? sector + 24 : sector >= 25 ? sector - 24 : sector; }

void Area3DChecker_StopBase::readDirections(const Player& player) {
    const XVector3 forward = player.Forward3D, toBall = (getKickBallPos(player) - player.Position2D).x0z();
    const bool isAnywhere = InKickDir == XVector3::zero;
    const XNumber out = isAnywhere ? 0 : -MathUtil::GetRealAngle(forward, InKickDir);
    const XNumber in = -MathUtil::GetRealAngle(forward, toBall);
    const int sector = int((out < 0 ? out + 360 : out) / 15);
    const int firstOut = isAnywhere ? StopBallActionDataModule::noInputOutDir : std::min(sector + 1, 24);
    for (size_t i = 0; i < turned.size(); ++i) {
        const int turn = CheatAngles[i];
        turned[i] = {};
        turned[i].inDir = StopBallActionDataModule::GetInDir(QAVBoneUtils::AddYaw(in, -turn));
        turned[i].outDir = isAnywhere ? firstOut : wrapped(firstOut - turn / 15);
        if (!isAnywhere) turned[i].angle = i == 0 ? out : QAVBoneUtils::AddYaw(out, -turn);
    }
    cur.first = cur.second = false;
}

bool Area3DChecker_StopBase::reachesOut(const Player& player) { return receives(player); }

std::optional<bool> Area3DChecker_StopBase::isBetterChoice() const {
    if (r.InArea && cur.first) return tmp.first ? std::nullopt : std::optional(false);
    if (!tmp.first && !tmp.second) return false;
    return r.InArea && !tmp.first ? std::nullopt : std::optional(true);
}

void Area3DChecker_StopBase::updateBetter(Player& player, const Area3DResult& found) {
    Area3DChecker::updateBetter(player, found);
    cur = tmp;
}

void Area3DChecker_StopBase::Execute(Player& player) {
    SecondChoice = !cur.first;
    OutDir = cur.outDir;
    OutKickDir = InKickDir == XVector3::zero
                     ? player.Forward3D
                     : InKickDir.rotate(StopBallSpeedDataModule::Instance().GetStopBallSpeedAngle(r.conf->id, OutDir,
                                                                                                  player.usedFoot));
    AngleParam = cur.angle;
    MixParam = {r.XParam, r.YParam, r.ZParam};
    Area3DChecker::Execute(player);
}

std::span<const Area3DItem> Area3DChecker_Stop::GetAllItems(Player&, Football&) {
    return StopBallActionDataModule::Instance().GetConfigs(StopType, turned[0].inDir, turned[0].outDir);
}

bool Area3DChecker_Stop::onCheckBefore(Player& player) {
    readDirections(player);
    const Player* const opponent = player.executionCom.protectedStopBallAgainstTarget;
    isDisProtected = player.motionEntity.isInProtectedBallState && opponent &&
                     XVector2::Angle(player.Forward2D, opponent->Position2D - player.Position2D) < 120;
    return true;
}

/// A ball that comes up with a user's man from behind would first fit a touch from a stand. He takes it in his stride, if it will be at
/// his feet then. Where he is to sprint on with it no touch may slow him down.
static bool brakesForPass(const Player& player, const Area3DResult& found) {
    constexpr XNumber aside = XNumber::half, sprints = 4.5_x;      // metres, m/s
    const XVector2 run = player.motionEntity.recordVelocity, stick = player.inputWorldDirection().xz();
    const XNumber pace = run.magnitude();
    const ActionFitData* const fit = Area3DDataModule::Instance().getActionFitData(found.conf->animHash);
    const XNumber end = fit ? fit->getVelEnd(found.XParam, found.ZParam).magnitude() : 0;
    if (takesAlong(player)) return end < std::max(sprints, pace - XNumber::half);
    if (!isPrompt(player, Rivals::Steered) || pace < 3 || stick == XVector2() || XVector2::Angle(run, stick) > 45) return false;
    if (!fit || end > pace - XNumber::half) return false;
    const XVector2 ahead = run.normalized();
    if (XVector2::Dot(player.ball->curVelocity.xz(), ahead) < pace) return false;
    for (XNumber time = SyncSetting::ms333; time <= 1; time += SyncSetting::interval) {
        const XVector2 way = player.ball->GetPredictPos(time).xz() - player.Position2D - run * time;
        if (XVector2::Dot(way, ahead) < XNumber::half) continue;
        return XIntMath::Abs(XVector2::Dot(way, ahead.rotate(90))) <= aside && way.magnitude() < 1.5_x;
    }
    return false;
}

bool Area3DChecker_Stop::checkBetter(Player& player, const Area3DItem& item, const Area3DResult& found) {
    if (brakesForPass(player, found)) return false;
    if (isDisProtected && isWide(*found.conf)) return false;
    const StopBallActionCfg& row = item.row<StopBallActionCfg>();
    tmp = turned[GetCheatAngleIdx(found.cheatAngle)];
    if (!row.indirs[tmp.inDir - 1] || !row.outdirs[tmp.outDir - 1]) return false;
    tmp.first = row.first;
    tmp.second = row.second;
    const std::optional<bool> isBetter = isBetterChoice();
    if (isBetter == false) return false;
    if (INeedProtected) tmp.score = getProtectedScore(player, found);
    if (isBetter) return true;
    return INeedProtected ? tmp.score > cur.score : Area3DChecker::checkBetter(player, item, found);
}

/// 0 when his body will stand right between the opponent and the ball, down to -180. Too near to the ball it does not
/// matter.
XNumber Area3DChecker_Stop::getProtectedScore(const Player& player, const Area3DResult& found) const {
    const XVector2 ball = player.ball->GetPredictPos(found.extraTime + found.conf->preJudgeTime).xz();
    const XVector2 end = player.Position2D + player.motionEntity.CurVelocity.xz() * found.extraTime +
                         found.conf->rootPos_endFrame.rotate(player.Yaw + found.cheatAngle);
    const XNumber distance = XVector2::Distance(end, ball);
    if (distance < 0.3_x) return 0;
    const XNumber score = -XVector2::Angle(end - ball, IOppPos - ball);
    return distance >= 0.7_x ? score : score * ((distance - 0.3_x) / 0.4_x);
}

// ---- stopping it with an opponent at his back ----

static int GetDefenderDir(XNumber angle) { return angle >= 0 ? angle <= 90 ? 1 : 2 : angle < -90 ? 3 : 4; }

std::span<const Area3DItem> Area3DChecker_StopProtected::GetAllItems(Player&, Football&) {
    return StopBallProtectedActionDataModule::Instance().GetConfigs(turned[0].inDir, turned[0].outDir,
                                                                    turned[0].oppDir);
}

bool Area3DChecker_StopProtected::onCheckBefore(Player& player) {
    readDirections(player);
    const XNumber angle = Math2D::Angle_Dir2Dir(player.Forward2D, (InOppPos - player.Position3D).xz());
    for (size_t i = 0; i < turned.size(); ++i)
        turned[i].oppDir = GetDefenderDir(i == 0 ? angle : QAVBoneUtils::AddYaw(angle, -CheatAngles[i]));
    return true;
}

bool Area3DChecker_StopProtected::checkBetter(Player& player, const Area3DItem& item, const Area3DResult& found) {
    const StopBallProtectedCfg& row = item.row<StopBallProtectedCfg>();
    tmp = turned[GetCheatAngleIdx(found.cheatAngle)];
    if (!row.indirs[tmp.inDir - 1] || !row.outdirs[tmp.outDir - 1] || !row.oppdirs[tmp.oppDir - 1]) return false;
    tmp.first = row.first;
    tmp.second = row.second;
    const std::optional<bool> isBetter = isBetterChoice();
    return isBetter ? *isBetter : Area3DChecker::checkBetter(player, item, found);
}
