#include "match/touches/touch_fit.h"

#include <algorithm>

#include "config/settings/ball.h"
#include "config/settings/dribbling.h"
#include "config/settings/match.h"
#include "config/settings/passing.h"
#include "config/settings/shooting.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/game_match.h"
#include "match/goals/passing.h"
#include "match/input/input_commands.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/users_man.h"
#include "match/shove.h"
#include "match/team/match_team.h"
#include "match/touches/action_fit.h"
#include "match/touches/touch_areas.h"
#include "math/geometry2d.h"
#include "math/zones.h"
#include "modules/goal_tables.h"

static bool points(XVector3 stick) { return stick.sqrMagnitude().raw > Player::INPUT_THRESHOLD; }

// ---- directions ----

XVector3 GetKickDir(const Player& player) {
    return player.HasInputDirection() ? player.inputWorldDirection() : player.Forward3D;
}
XVector3 GetKickDirInCharging(const Player& player) {
    const XVector3 stick = player.pInputInfo.chargingInputWorld;
    return points(stick) ? stick : player.Forward3D;
}
XVector3 GetMotionKickDir(const Player& player) {
    const Area3DDataConfigItem* const touch = player.LastArea3DRes.conf;
    return touch ? touch->kickOutDir.rotate(player.Yaw) : player.Forward3D;
}
XVector3 getCheatForward(const Player& player, int cheatAngle) {
    return cheatAngle == 0 ? player.Forward3D : player.Forward3D.rotate(cheatAngle);
}
XVector2 getKickBallPos(const Player& player) {
    return player.Position2D + (player.ball->position2D() - player.Position2D).normalized();
}

bool hasLetGo(const Player& player) {
    return DribbleConfig::Singleton().Toogle_NoInputLowSpeedDribble && player.IsManualControll() &&
           !player.HasInputDirection();
}

TarKickSpeedType GetTarKickSpeedType(const Player& player) {
    const DribbleConfig& config = DribbleConfig::Singleton();
    const PlayerInput& input = player.pInputInfo;
    if (player.speedUpKeydown()) return TarKickSpeedType::SpeedUp;
    if (input.gestureHold || hasLetGo(player)) return TarKickSpeedType::Low;
    const XNumber turn = XVector3::Angle(input.inputWord, player.motionEntity.pLastUsedDirection);
    return turn > config.Angle_ChangeLowSpeedDribble ? TarKickSpeedType::Low : TarKickSpeedType::Normal;
}

StopBallSpeedType GetStopBallSpeedType(const Player& player, BallKickType lastKick) {
    using enum StopBallSpeedType;
    const bool isThrough = lastKick == BallKickType::PassThrough || lastKick == BallKickType::PassThroughHigh;
    switch (GetTarKickSpeedType(player)) {
        case TarKickSpeedType::SpeedUp: return isThrough ? PassThroughHighSpeed : HighSpeed;
        case TarKickSpeedType::Low: return isThrough ? PassThroughLowSpeed : LowSpeed;
        default: return isThrough ? PassThroughSpeed : NormalSpeed;
    }
}

// ---- one animation ----

static XVector3 predicted(const Football& ball, XNumber time, BallPathType path) {
    return path == BallPathType::Fake  ? ball.GetPredictPos_fake(time)
           : path == BallPathType::Old ? ball.GetPredictPos_last(time)
                                       : ball.GetPredictPos(time);
}

BallOffset getOffset(const Player& player, XNumber preJudgeTime, int cheatAngle, XNumber extraTime, BallPathType path) {
    const Football& ball = *player.ball;
    const XNumber time = preJudgeTime + extraTime, yaw = player.Yaw + cheatAngle;
    const XVector3 way =
        predicted(ball, time, path) - (player.Position3D + player.motionEntity.CurVelocity * extraTime);
    BallOffset offset{.Pos = way.rotate(-yaw) / player.Scale, .Yaw = yaw};
    if (ball.couldCheatOffset()) {                     // its path can still be bent, the more the later he meets it
        const XNumber bent = std::min(SyncSetting::ms166, time);
        const XVector3 size =
            (ball.curVelocity * SyncSetting::interval).rotate(-yaw) * (3 * bent) + XVector3::one * (0.6_x * bent);
        offset.Size = {XIntMath::Abs(size.x), 0, XIntMath::Abs(size.z)};
    }
    return offset;
}

Area3dFitSpeedType checkActionFitSpeed(Player& player, const Area3DDataConfigItem& touch, const Area3DResult& found) {
    const ActionFitData* const fit = Area3DDataModule::Instance().getActionFitData(touch.animHash);
    if (!fit) return Area3dFitSpeedType::FitNone;
    XVector2 velocity = player.getActionFitRes().curVel;
    if (found.cheatAngle != 0) velocity = velocity.rotate(-found.cheatAngle);
    const XVector2 start = fit->getVelStart(found.XParam, found.ZParam);
    const XNumber off = (start - (velocity - velocity.normalized() * touch.speed_tolerance_fix)).magnitude();
    if (off <= Get_speed_tolerance_radius(touch, player)) return Area3dFitSpeedType::FitFirst;
    if (off > Get_speed_tolerance_radius_slown(touch, player)) return Area3dFitSpeedType::FitNone;
    const XNumber faster = XIntMath::Abs(velocity.magnitude() - start.magnitude());
    return faster > MatchCommonConfig::Singleton().AllowSpeedDownFit ? Area3dFitSpeedType::FitSecond
                                                                     : Area3dFitSpeedType::FitNone;
}

bool checkActionFitSpeed(Player& player, const Area2DDataConfigItem& step, XNumber x, XNumber z) {
    const ActionFitData* const fit = Area3DDataModule::Instance().getActionFitData(step.hash);
    if (!fit) return false;
    const XVector2 velocity = player.getActionFitRes().curVel;
    const XVector2 wanted = velocity - velocity.normalized() * step.speed_tolerance;
    return (fit->getVelStart(x, z) - wanted).magnitude() <= step.speed_tolerance_radius;
}

bool checkDanger(const Player& player, XVector3 touchPoint) {
    if (player.team->IsInPenltyArea(player.Position2D)) return false;
    return std::ranges::any_of(player.oppTeam->playerList, [&](const Player* opponent) {
        return (touchPoint - opponent->positionAfter200ms).sqrMagnitude() < XNumber::half;
    });
}

bool IsBlockedWithBall(const Player& player, XVector3 touchPoint, const Area3DDataConfigItem& touch) {
    if (touch.preJudgeTimeOut <= SyncSetting::ms100 || player.isInShoveEvent() || touch.anim_type == TouchType::Unblocked) return false;
    const XVector2 place = touchPoint.xz(), back = player.Position2D - place;
    // With one foot he only strikes those on that foot's side.
    int side = 0;
    if (touch.touchFoot != 0) {
        const bool isBehind = XVector2::Angle(player.Forward2D, -back) >= 90;
        side = (touch.touchFoot == 1) == isBehind ? 1 : -1;
    }
    const Math2DStruct::Lampshade zone(place, 0.2_x, place + back * 0.75_x, std::max(back.magnitude() * 0.25_x, 0.3_x));
    for (const Player* const opponent : player.oppTeam->playerList) {
        if (!zone.CheckIn(opponent->Position2D)) continue;
        const XNumber angle = Math2D::Angle_Dir2Dir(player.Forward2D, opponent->Position2D - player.Position2D);
        if (angle * side >= 0 && XIntMath::Abs(angle) < 80) return true;
    }
    return false;
}

void stretch(BallOffset& offset, const Area3DDataConfigItem& touch, XNumber under) {
    constexpr XNumber reach = 0.3_x, height = 0.4_x;
    const bool isUnderHim = offset.Pos.z < touch.z_min && offset.Pos.z > -reach;
    offset.Size = offset.Size + XVector3(reach, 0, isUnderHim ? under : reach);
    if (touch.y_min == 0 && offset.Pos.y > touch.y_max) offset.Pos.y = std::max(XNumber(touch.y_max), offset.Pos.y - height);
}

void meetFalling(BallOffset& offset, const Area3DDataConfigItem& touch, XNumber upwards) {
    const XNumber fall = XIntMath::Abs(upwards) * SyncSetting::interval / 2;
    XNumber& height = offset.Pos.y;
    if (height > touch.y_max) height = std::max(XNumber(touch.y_max), height - fall);
    else if (height < touch.y_min) height = std::min(XNumber(touch.y_min), height + fall);
}

int headedTo(const Player& player, int direction) {
    const bool glances = isSteeredInPlay(player) || runsAtUser(player);
    return !glances || direction < 3 || direction > 6 ? direction : direction < 5 ? 2 : 7;
}

/// A user's man dives after such a low ball to head it out of danger, but not to a mate: he would lie there while the others play on. Nor at
/// the goal if no opponent is near: a moment later his foot strikes it twice as hard.
static bool divesInVain(const Player& player, XGoalTypeEnum goal, const Area3DDataConfigItem& touch) {
    constexpr XNumber near = 2;                        // metres
    if (touch.anim_type != TouchType::Head || touch.y_max >= 1 || !isSteeredInPlay(player)) return false;
    if (goal == XGoalTypeEnum::PassHead || goal == XGoalTypeEnum::PassHighHead) return true;
    const XNumber time = touch.preJudgeTime;
    const XVector2 place = player.ball->GetPredictPos(time).xz();
    return InCollection(goal, ChildGoalType::IsShoot) && std::ranges::none_of(player.oppTeam->playerList, [&](const Player* opponent) {
        return XVector2::Distance(opponent->position2D() + opponent->motionEntity.recordVelocity * time, place) < near;
    });
}

/// Who heads a ball as he runs on under it would run into an opponent who has it by then: in a duel he jumps. Computers' men always stop for it.
static bool stopsForHeader(const Player& player, const Area3DDataConfigItem& touch, XNumber time) {
    constexpr XNumber run = 1.5_x;                     // metres: so far a header in a run takes him
    const bool isInRun = touch.anim_type == TouchType::Head && touch.y_min >= 1 && touch.rootPos_kickFrame.y > run;
    return isInRun && (!isSteeredInPlay(player) || whereTheyTakeItWithin(player, time));
}

/// Who stands in his way keeps him from a ball at his feet. For a header that his user asks for he goes up all the same.
static bool jumpsForIt(const Player& player, const Area3DDataConfigItem& touch) {
    return touch.anim_type == TouchType::Head && touch.y_max >= 1 && kicksAtOnce(player);
}

/// To a mate, at the goal or out of danger.
static bool isKick(XGoalTypeEnum goal) {
    return InCollection(goal, ChildGoalType::IsPassOrThrough) || InCollection(goal, ChildGoalType::IsShoot) || goal == XGoalTypeEnum::ClearanceKick;
}

Area3DResult getArea3DRes(Player& player, XGoalTypeEnum goal, const Area3DDataConfigItem& touch, int cheatAngle,
                          XNumber extraTime, XNumber jumpHeight, bool keepsLegsDown) {
    const Football& ball = *player.ball;
    const bool isFooled =
        player.motionEntity.isCanSeeFakerBallLine && ball.lastFaker && ball.lastFaker->camp != player.camp;
    Area3DResult found{.conf = &touch, .cheatAngle = cheatAngle, .extraTime = extraTime,
                       .ballPathType = isFooled ? BallPathType::Fake : BallPathType::Normal};
    if (!couldCheatAngle(touch, cheatAngle)) return found;
    BallOffset offset = getOffset(player, touch.preJudgeTime, cheatAngle, extraTime, found.ballPathType);
    const bool keepsItOut = player.IsGk() && goal == XGoalTypeEnum::ClearanceKick;         // he may not catch a mate's pass
    const bool stretches = kicksAtOnce(player) || (touch.anim_type == TouchType::Head && isSteeredInPlay(player));
    const bool headsAway = goal == XGoalTypeEnum::ClearanceHead && runsAtUser(player);     // as he stretches to head it in
    if ((isKick(goal) && stretches) || keepsItOut || headsAway || (goal == XGoalTypeEnum::AutoSteal && tacklesAtOnce(player))) {
        const bool isLowShot = InCollection(goal, ChildGoalType::IsShoot) && touch.y_min == 0; // in a scramble he makes no room first
        stretch(offset, touch, isLowShot ? 0.9_x : 0.6_x);
        meetFalling(offset, touch, ball.GetPredictVelocity(touch.preJudgeTime + extraTime).y);
    }
    checkIn(touch, offset, found);
    if (!found.InArea) return found;

    const auto fits = [&] {
        if ((!player.getCurA3dCfg() && touch.preJudgeTime <= touch.vaguepreJudgeTime) || divesInVain(player, goal, touch) ||
            stopsForHeader(player, touch, touch.preJudgeTime + extraTime)) return false;
        if (goal != XGoalTypeEnum::ShootVirtuosity) {
            found.fitSpeedType = checkActionFitSpeed(player, touch, found);
            if (found.fitSpeedType == Area3dFitSpeedType::FitNone) return false;
        }
        const XVector3 place = ball.GetPredictPos(touch.preJudgeTime + extraTime);
        if (keepsLegsDown && place.y >= FootballConfig::Singleton().disableLegCapsule.ballHighLimit) return false;
        if (touch.anim_type == TouchType::Head && place.y > jumpHeight) return false;
        if (touch.danger && checkDanger(player, place)) return false;
        return jumpsForIt(player, touch) || !(IsBlockedWithBall(player, place, touch) ||
                                              (isKick(goal) && waitsInVain(player, touch.preJudgeTime + extraTime)));
    };
    found.InArea = fits();
    return found;
}

bool IsBetterKickTime(const Player& player, XNumber kickTimeCur, XNumber kickTimeNxt) {
    const XNumber best = player.FitKickBallTime;
    return XIntMath::Abs(kickTimeNxt - best) < XIntMath::Abs(kickTimeCur - best);
}
void setTensity(Player& player, XNumber value) { player.FitKickBallTime = XIntMath::Lerp(0, 0.2_x, value * 0.01_x); }

// ---- the best of some ----

Area3DResult checkArea3D(Player& player, XGoalTypeEnum goal, const std::vector<int>& ids, int cheatAngle,
                         bool needMaxTime) {
    if (ids.empty()) return {};
    const Football& ball = *player.ball;
    const Player* const kicker = ball.pLastKickPlayer();
    const Area3DDataConfigItem* const first = Area3DDataModule::Instance().getConfig(ids.front());
    constexpr int reflexes[] = {TouchType::Steal, TouchType::Catch, TouchType::Parry, TouchType::Intercept};
    const bool waits = first && !std::ranges::count(reflexes, first->anim_type);
    const XNumber since = player.match->realTimePassed - ball.lastKickParam.beKickedTime;
    if (kicker && kicker != &player && waits && since <= SyncSetting::ms100) return {};    // nobody reacts so fast
    return player.getActionFitRes().getFirst_normal(goal, ids, player, cheatAngle, needMaxTime);
}

/// The animation is too slow for a ball that the user wants to have played at once.
static bool isTooSlow(const Player& player, XGoalTypeEnum goal, const Area3DDataConfigItem& touch) {
    using enum XGoalTypeEnum;
    const XNumber energy = player.pInputInfo.pEnergy();
    if (goal == ShootKick || goal == ShootHighKick || goal == ShootPush) {
        const ShootConfig& config = ShootConfig::Singleton();
        return energy < config.enery_autoShoot && touch.preJudgeTimeOut > config.kickTime_autoShoot;
    }
    if (goal == PassThrough || goal == PassKick) {
        const PassBallConfig& config = PassBallConfig::Singleton();
        return energy < config.energy_autoPass && touch.preJudgeTimeOut > config.kickTime_autoPass;
    }
    return false;
}

Area3DResult checkArea3D(Player& player, XGoalTypeEnum goal, const std::vector<int>& ids, const TouchWish& wish) {
    using enum XGoalTypeEnum;
    const bool isQuick =
        wish.isQuickPass && player.ball->controlledPlayer() != &player && player.pInputInfo.isPressing();
    const bool isPlaced = goal == GoalKeeper_BigFootKickOff || goal == ShootFreeKick || goal == PlaceHighKick ||
                          goal == CornerKick || goal == FreeKick || goal == PenaltyKick;
    const int goodFoot = int(player.expertFoot());
    const FeetStatus foot = player.usedFoot;
    const bool prefersFoot = wish.needInstepKick && (foot == FeetStatus::Left || foot == FeetStatus::Right);

    // One that is too weak is better than none. Computer sides don't ask for such kicks.
    const bool anyStrength = player.IsManualControll();
    const ActionFitRes& body = player.getActionFitRes();
    std::vector<int>&fitting = body.fittingIds, &others = body.otherIds;
    fitting.clear();
    others.clear();
    for (const int id : ids) {
        const Area3DDataConfigItem* const touch = Area3DDataModule::Instance().getConfig(id);
        if (!touch || (isQuick && isTooSlow(player, goal, *touch)) || (isPlaced && touch->touchFoot != goodFoot) ||
            (!anyStrength && (wish.kickSpeed < touch->animSpeedMin || wish.kickSpeed > touch->animSpeedMax))) continue;
        (prefersFoot && touch->touchFoot != int(foot) ? others : fitting).push_back(id);
    }
    // The other foot may be at the ball a little sooner: at a set piece that is no reason to take it.
    if (prefersFoot && PassKick::IsPlaceGoal(player) && !others.empty()) {
        const Area3DResult found = checkArea3D(player, goal, fitting, wish.cheatAngle, wish.needMaxTime);
        if (found.InArea) return found;
    }
    fitting.insert(fitting.end(), others.begin(), others.end());
    return checkArea3D(player, goal, fitting, wish.cheatAngle, wish.needMaxTime);
}

int checkArea3D_empty(Player& player, const std::vector<int>& ids) {
    return ids.empty() ? 0 : player.getActionFitRes().getFirst_empty(ids);
}

Area2DResult getArea2DRes(const Player& player, const Area2DDataConfigItem& step, XVector2 target) {
    const XVector2 way = target - player.Position2D;
    for (const int angle : step.list_cheatAngle) {
        const XVector3 ahead = player.Forward3D.rotate(angle), right = ahead.rotate(90);
        const XNumber z = XVector2::Dot(way, ahead.xz()), x = XVector2::Dot(way, right.xz());
        if (step.x1 <= x && x <= step.x2 && step.z1 <= z && z <= step.z2)
            return {true, XIntMath::Clamp01((x - step.x1) / (step.x2 - step.x1)),
                    XIntMath::Clamp01((z - step.z1) / (step.z2 - step.z1)), &step, angle};
    }
    return {};
}

Area2DResult cheatArea2D(Player& player, const std::vector<int>& ids, const Player& opponent) {
    Area2DResult last;
    for (const int id : ids) {
        const Area2DDataConfigItem* const step = Area2DDataModule::Instance().GetConfigById(id);
        if (!step) continue;
        last = getArea2DRes(player, *step, opponent.Position2D + opponent.motionEntity.realVelocity * step->time);
        if (last.InArea && checkActionFitSpeed(player, *step, last.XParam, last.ZParam)) return last;
    }
    last.InArea = false;
    return last;
}

// ---- may he play it at once? ----

bool IsCanAutoKickBall(Player& player, XGoalTypeEnum goal) {
    const XNumber energy = player.pInputInfo.pEnergy();
    Football& ball = *player.ball;
    if (ball.controlledPlayer() == &player) {
        if (energy > XNumber(95) / 100) return true;
        if (InCollection(goal, ChildGoalType::IsShoot))
            return energy >= ShootConfig::Singleton().enery_autoShoot ||
                   (energy >= 1 && player.match->GetPracticeType() == PracticePropertyType::Shoot);
        const bool isPass = goal == XGoalTypeEnum::PassThrough || goal == XGoalTypeEnum::PassKick;
        return isPass && energy >= PassBallConfig::Singleton().energy_autoPass;
    }
    const MatchCommonConfig& config = MatchCommonConfig::Singleton();
    if (!player.pInputInfo.isPressing() || energy >= config.quickPass_myChargingEnergy) return true;
    const XVector2 meeting = ball.GetVerticalPos(player.motionEntity.pMoveTargetPoint.xz(), true);
    return ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), meeting)) <=
           config.quickPass_ball2mineTime;
}

/// His way and the ball's come near each other within 200 ms.
static bool getsToBall(const Player& opponent, const Football& ball) {
    const XVector2 man = opponent.Position2D, from = ball.position2D();
    for (int step = 0; step <= 6; ++step) {
        const XVector2 manThen = man + (opponent.positionAfter200ms.xz() - man) * step / 6;
        const XVector2 ballThen = from + (ball.positionAfter200ms.xz() - from) * step / 6;
        if (XVector2::Distance(manThen, ballThen) < PassBallConfig::Singleton().emergencyKickDis) return true;
    }
    return false;
}

static bool isEmergency(const Player& player) {
    const Football& ball = *player.ball;
    if (ball.controlledPlayer() == &player) return false;
    for (const Player* const opponent : player.oppTeam->playerList) {
        const bool isNear = (opponent->positionAfter200ms - ball.positionAfter200ms).xz().sqrMagnitude() < 1;
        const XVector2 toHim = opponent->Position2D - player.Position2D, toBall = ball.position2D() - player.Position2D;
        if (isNear && XVector2::Angle(toHim, toBall) < 135 && getsToBall(*opponent, ball)) return true;
    }
    const XVector2 soon = ball.positionAfter333ms.xz();
    const GroundData& pitch = *player.match->groundData;
    if (XIntMath::Abs(soon.y) >= pitch.height / 2) return true;
    if (XIntMath::Abs(soon.x) < pitch.width / 2) return false;
    const GoalDoor& goal = *player.oppTeam->OwnDoor;   // into that one it may go
    return (soon.x > 0) != (goal.getCenter().x > 0) || soon.y < goal.downPosition().y || soon.y > goal.upPosition().y;
}

bool CheckEmergency(Player& player) {
    const XNumber now = player.match->realTimePassed;
    if (player.CheckEmergencyTime != now) {
        player.CheckEmergencyTime = now;
        player.CheckEmergencyResult = isEmergency(player);
    }
    return player.CheckEmergencyResult;
}

bool isAskedKick(const Player& player, XGoalTypeEnum goal) { return isKick(goal) && kicksAtOnce(player); }

bool hasTouchedLast(const Player& player) {
    return player.ball->pLastKickPlayer() == &player && !player.ball->CheckKickType(BallKickType::PostBounceKick);
}

bool hasPlayedLast(const Player& player) { return hasTouchedLast(player) && !player.ball->CheckKickType(BallKickType::Capsule); }

bool waitsInVain(const Player& player, XNumber time) {
    return kicksAtOnce(player) && CommonRunToPoint::IsHightBall(*player.ball) && whoTakesItWithin(player, time - SyncSetting::interval);
}

bool isRushed(const Player& player) {
    constexpr XNumber near = 1.5_x;                    // metres
    if (!kicksAtOnce(player)) return false;
    const XVector3 soon = player.ball->positionAfter200ms, atNextTouch = player.ball->GetPredictPos(SyncSetting::ms400);
    return std::ranges::any_of(player.oppTeam->playerList, [&](const Player* opponent) {
        return XVector3::DistanceXZ(opponent->positionAfter200ms, soon) < near ||
               XVector3::DistanceXZ(opponent->positionAfter400ms, atNextTouch) < near;
    });
}

/// A user's man who is asked for a pass, but the ball will be past him before it is low enough for his foot: he takes it down first.
static bool fliesPastFoot(const Player& player) {
    constexpr XNumber soon = 0.35_x, high = 1, fast = 4;           // seconds, metres, m/s
    if (!kicksAtOnce(player) || !InCollection(player.executionCom.inputGoalType, HeadGoalType::AllPass)) return false;
    const Football& ball = *player.ball;
    const XVector3 then = ball.GetPredictPos(soon);
    const XVector2 his = player.position2D() + player.motionEntity.recordVelocity * soon;
    return then.y > high && ball.curVelocity.xz().magnitude() > fast && XVector2::Dot(then.xz() - his, ball.curVelDirectionH) > -XNumber::half;
}

/// It hops along beside him, and none of the kicks that he was asked for fits it.
static bool hopsBesideHim(const Player& player) {
    constexpr XNumber near = 1, hop = 0.3_x, along = 3, patience = 0.4_x;         // metres, m/s, seconds
    const Football& ball = *player.ball;
    const InputCmd* const asked = player.pInputInfo.pCurentCommand;
    return kicksAtOnce(player) && asked && asked->pDurationWait2Do >= patience && ball.position.y > hop &&
           XVector2::Distance(ball.position2D(), player.position2D()) < near &&
           (ball.curVelocity.xz() - player.motionEntity.recordVelocity).magnitude() < along;
}

/// He has run to meet it with his back to the goal, and it is about to be past him: no shot fits any more.
static bool slipsPastHim(const Player& player) {
    constexpr XNumber fast = 4;                        // m/s
    if (!kicksAtOnce(player) || InCollection(player.executionCom.inputGoalType, HeadGoalType::AllPass)) return false;
    const Football& ball = *player.ball;
    const XVector2 way = player.position2D() - ball.position2D(), closing = ball.curVelocity.xz() - player.motionEntity.recordVelocity;
    const XVector2 goal = player.oppTeam->OwnDoor->getCenter() - player.position2D();
    const XNumber speed = closing.magnitude(), time = speed > fast ? XVector2::Dot(way, closing) / (speed * speed) : 0;
    return time > 0 && time < SyncSetting::ms166 && XVector2::Angle(player.Forward2D, goal) > 90;
}

bool receives(const Player& player) {
    const GameMatch& match = *player.match;
    const Player* const has = player.ball->controlledPlayer();
    const bool isOwnTouch = player.IsManualControll() ? hasPlayedLast(player) : player.ball->pLastKickPlayer() == &player;
    const bool isAsked = player.executionCom.inputGoalType == XGoalHeadTypeEnum::Top_GetBall || fliesPastFoot(player) ||
                         hopsBesideHim(player) || slipsPastHim(player);
    return isAsked && !isOwnTouch && (!has || (has == &player && player.IsManualControll())) &&
           match.GameStateType() == MatchStateEnum::eRunning && !match.IsMatchNewbie();
}

bool turnsWithBall(const Player& player) {
    return isSteeredInPlay(player) && player.HasInputDirection() && player.getIntputChangedAngle() > 12 &&
           player.executionCom.inputGoalType == XGoalHeadTypeEnum::Top_GetBall;
}

XVector3 keptInPlay(const Player& player, XVector3 velocity) {
    constexpr XNumber near = 4, least = XNumber::half;             // metres
    const XVector3 place = player.ball->position;
    const auto keep = [&](XNumber at, XNumber line, XNumber& speed) {
        const XNumber room = line - XIntMath::Abs(at), most = std::max(XNumber::zero, room - least);       // m/s: it rolls less far than that
        if (room <= near) speed = at > 0 ? std::min(speed, most) : std::max(speed, -most);
    };
    if (!isSteeredInPlay(player)) return velocity;
    keep(place.z, player.match->groundData->height / 2, velocity.z);
    const GoalDoor& theirs = *player.oppTeam->OwnDoor;
    const bool isBeforeTheirGoal = XIntMath::Abs(place.z) < theirs.HalfWidth() + 1 && place.x * theirs.getCenter().x > 0;
    if (!isBeforeTheirGoal) keep(place.x, player.match->groundData->width / 2, velocity.x);
    return velocity;
}

bool playsInStride(const Player& player) {
    const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
    if (turnsWithBall(player) && (!touch || touch->isDribble())) return true;
    if (kicksAtOnce(player)) return !touch || touch->isDribble() || touch->isStop();
    // Both feet are in the air for half of a sharp turn, and his user may think better of it meanwhile.
    const bool turns = player.isInActionGoal(XGoalTypeEnum::FreeMoveTransMoves) && isAskedInPlay(player);
    return !touch && (turns || receives(player) || tacklesAtOnce(player));
}
