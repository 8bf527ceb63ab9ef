// How fast a shot leaves the foot, and how it curls.
#include <algorithm>

#include "config/settings/constants.h"
#include "config/settings/goalkeeping.h"
#include "config/tables/contact.h"
#include "match/ball/flight_segment.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/shots.h"
#include "match/game_match.h"
#include "match/goals/goal_data.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/body.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/rules/shots.h"
#include "match/team/match_team.h"
#include "match/touches/shots.h"
#include "math/geometry2d.h"

using enum XGoalTypeEnum;

namespace {

const ShootSpeedConfigItem& rowOf(XGoalTypeEnum goal, const Player& player) {
    static const ShootSpeedConfigItem none{};
    const ShootSpeedConfigItem* const row = ShootSpeedModule::Instance().GetConfigByType(goal, player);
    return row ? *row : none;
}

XNumber skill(const Player& player, PropertyType type) {
    return PropertyPercentage1::calValue(player.property->GetPropertyValue(type), 1);
}

/// The goalkeeper has so much time that the shot may come as fast as it does.
bool hasTime(const Player& player, const Player& keeper, XVector2 kickDir, XNumber speed) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const ShootConfig& shots = ShootConfig::Singleton();
    const XVector2 ahead = kickDir.normalized(), ball = player.ball->position2D(), his = keeper.position2D();
    const XVector2 way = XVector2(his.x, ball.y + (his.x - ball.x) / ahead.x * ahead.y) - ball;
    const XNumber distance = XVector2::Dot(way, ahead) < 0 ? -way.magnitude() : way.magnitude();
    const XNumber arrives = (distance - shots.dis_GKcanSave) / speed;
    const XNumber reacts = config.GKReactionUpTime - config.GKReactionTimeParam * skill(keeper, PropertyType::gk_reaction) -
                           player.roll_percentage * config.GKReactionTimeParam_Add +
                           config.ReactionParam_Distance.GetInterpolation(XVector2::Distance(ball, his));
    return arrives - reacts >= shots.time_NoNeedSlower;
}

}  // namespace

XVector3 GetVHor(const Player& player, const ShootSpeedConfigItem& row, XVector2 kickDir, XNumber energy, int roll) {
    const ShootConfig& config = ShootConfig::Singleton();
    XVector3 velocity = kickDir.x0z();
    if (const auto speed = speedForForce(energy, row.Flist_vHor, row.vHorList)) velocity *= *speed;
    velocity *= GetShootSpeedHRate(player, row.speed_vHor);
    const XNumber speed = velocity.magnitude();
    if (roll != 1 || speed <= 0) return velocity;
    const Player* const keeper = player.oppTeam->GetPlayer(FormationPoint::Zero);
    if (keeper && hasTime(player, *keeper, kickDir, speed)) return velocity;
    XNumber factor = XRandom::Range(config.pk_Shoot_MIn, config.pk_Shoot_Max);
    if (player.isInActionGoal(ShootHead) || player.isInActionGoal(ShootHighHead) || player.isInActionGoal(ShootLowKick))
        factor = XRandom::Range(config.pk_ShootHead_MIn, config.pk_ShootHead_Max);
    return velocity * factor;
}

XVector3 GetVVer(Player& player, XGoalTypeEnum goal, const ShootSpeedConfigItem& row, XNumber energy) {
    std::optional<XNumber> speed = speedForForce(energy, row.Flist_vVer, row.vVerList);
    if (!speed) {
        const XNumber spread = XIntMath::Interpolation(energy, 20, 100, 0, 0.2_x);
        speed = XRandom::Range(1 - spread, 1 + spread);
    }
    return XVector3::up * *speed * GetShootSpeedVRate(player, goal, energy, row.speed_vVer);
}

XVector3 GetKickVelocity(Player& player, XGoalTypeEnum goal, XVector2 kickDir, XNumber kickEnergy) {
    const ShootSpeedConfigItem& row = rowOf(goal, player);
    const XVector3 level = GetVHor(player, row, kickDir, kickEnergy, 0);
    return level + GetVVer(player, goal, row, kickEnergy);
}

XNumber GetBeta(XVector3 hor, int radian_type, XNumber& w) {
    const XVector2 aside = hor.ignoreY().normalized().rotate(-90).xz();
    if (radian_type == 1) return Math2D::Angle_Dir2Dir(XVector2::up, aside);
    if (radian_type == -1) return Math2D::Angle_Dir2Dir(XVector2::up, -aside);
    w = 0;
    return 0;
}

namespace {

/// A shot that leaves the ground: its spin follows from how far it flies, and its aim from its spin.
class CurledShot {
  public:
    CurledShot(const Player& player, KickResult& shot, XVector3 level, XVector3 upwards)
        : player(player), shot(shot), air(*shot.data_airDrag), level(level), upwards(upwards) {
        const Area3DDataConfigItem* const touch = player.getCurA3dCfg();
        if (touch) side = touch->radian_type;
    }
    XVector3 velocity() {
        spin();
        aim();
        air.beta = GetBeta(level, side, air.w);
        comeDownNearReceiver();
        avoidBar();
        return level + upwards;
    }

  private:
    const Player& player;
    KickResult& shot;
    AirDragCurveData& air;
    XVector3 level, upwards;
    int side = 0;
    PredictEquation flight;
    const XVector2 from = player.ball->position2D();

    void solve() { flight.calculate_airDrag(from.x0z(), level + upwards, air); }
    XNumber away(XVector2 place) const { return XVector2::Distance(place, from); }

    void spin() {
        solve();
        const XNumber distance = away(flight.GetPosition2D(flight.duration));
        air.realDistance = distance;
        air.vx_average = (level.xz() + flight.GetSpeed(flight.duration).xz()).magnitude() / 2;
        const XNumber most = PropertyPercentagePass::calValue(air.radian, 1) * air.config->maxRotateRatio;
        air.w = distance / flight.duration / (2 * ConstConfig::Singleton().BallRadius) * most;
        air.beta = GetBeta(level, side, air.w);
        air.isFirstEquation = true;
        solve();
    }
    /// The curl carries the ball aside, so it has to leave to the other side.
    void aim() {
        const XNumber distance = away(shot.shootPoint);
        if (air.goal == PlaceHighKick || (air.goal == ShootFreeKick && !player.IsManualControll())) {
            const XVector2 leaves = flight.GetPosition2D(SyncSetting::interval) - from;
            level = level.rotate(Math2D::Angle_Dir2Dir(leaves, level.xz()));
        } else if (away(flight.GetPosition2D(flight.duration)) >= distance) {
            if (const auto bent = placeAt(distance)) {
                const XVector2 mirrored = Math2D::PointToLineMirror(*bent, from, level.xz());
                level = (mirrored - from).normalized().x0z() * level.magnitude();
            }
        }
    }
    /// A user's corner or free kick comes down to its receiver's chest, or within two metres of him before the goal, where all crowd.
    void comeDownNearReceiver() {
        constexpr int there = 15, beforeGoal = 14;     // degrees, metres
        const Player* const receiver = player.executionCom.passTarget;
        if (air.goal != PlaceHighKick || !player.IsManualControll() || !receiver) return;
        const XVector2 him = receiver->positionAfter400ms.xz();
        if (XVector2::Angle(him - from, level.xz()) > there) return;
        const int near = XVector2::Distance(him, player.oppTeam->OwnDoor->getCenter()) < beforeGoal ? 2 : 0;
        for (int i = 0; i < 2; ++i) {
            solve();
            XNumber time;
            const XVector2 reached = flight.GetPositionByHeight(body::chest, time, true).xz(), off = reached - him;
            if (off.magnitude() <= near) return;
            const XVector2 way = him + off.normalized() * near - from;
            level = level.rotate(Math2D::Angle_Dir2Dir(reached - from, way)) * (way.magnitude() / away(reached));
        }
    }
    /// Where the flight is so far away.
    std::optional<XVector2> placeAt(XNumber distance) const {
        for (int i = 0; i < flight.curveCount; ++i) {
            const ShootSolution& piece = flight.GetCurves()[size_t(i)];
            if (away(piece.GetPosition2D(piece.tFrom)) > distance || away(piece.GetPosition2D(piece.tTo)) < distance)
                continue;
            XNumber least = piece.tFrom, most = piece.tTo;
            XVector2 place;
            for (int step = 0; step < 10; ++step) {
                const XNumber time = (least + most) / 2;
                place = piece.GetPosition2D(time);
                const XNumber reached = away(place);
                if (reached == distance) break;
                (reached < distance ? least : most) = time;
            }
            return place;
        }
        return {};
    }
    /// The goalkeeper is beaten: the bar shall not save him.
    void avoidBar() {
        const ShootConfig& config = ShootConfig::Singleton();
        const Player* const keeper = player.oppTeam->GetPlayer(FormationPoint::Zero);
        if (!keeper || keeper->catchsuccessValue || keeper->catchoffValue) return;
        const XVector3 start = player.ball->position;
        const XNumber bar = player.oppTeam->OwnDoor->Height();
        flight.calculate_airDrag(start, level + upwards, air);
        XNumber time;
        const XNumber height = flight.GetPositionByX(player.oppTeam->GetBottomLine(), time).y;
        if (time < 0 || XIntMath::Abs(height - bar) > ConstConfig::Singleton().goalr + config.dis_KickBar) return;
        upwards.y -= config.speed_AvoidKickBar;
        if (start.y < bar && upwards.y < 0) upwards.y = 0;
    }
};

/// Away from where he looks, a shot has less power.
bool isAgainstFacing(const Player& player, XGoalTypeEnum goal, XVector2 actionForward, XVector2 velocity) {
    const XVector2 faces = player.Forward2D;
    return goal != PlaceHighKick && player.motionEntity.feetStatus != FeetStatus::Neither &&
           (XVector2::Angle(actionForward, faces) > 80 || XVector2::Angle(velocity, faces) > 80);
}

/// How fast it may rise at most. A user's header comes down to the goalkeeper's knees, and does not fly over him; his low shot stays as low all the
/// way, hard or soft. Others go as high as the table has them.
XNumber fastestRise(XGoalTypeEnum goal, const Player& player, XVector2 target, XNumber speed) {
    const XNumber gravity = ConstConfig::Singleton().GravityValue, height = player.ball->position.y;
    if (goal == ShootPush) return XIntMath::Sqrt(-2 * gravity * XIntMath::Max(0, 0.45_x - height));
    if (goal != ShootHead && goal != ShootLowKick) return XNumber::MaxValue;
    const XNumber time = std::max(XVector2::Distance(target, player.ball->position2D()), XNumber::one) / speed;
    return (0.7_x - height) / time - gravity * time / 2;
}

}  // namespace

KickResult GetShootSpeed(XGoalTypeEnum goal, Player& player, XVector2 kickDir, XVector2 shootPoint, XNumber kickEnergy,
                         const ShootActionResult& touch, int roll) {
    const Football& ball = *player.ball;
    const Area3DDataConfigItem* const limits = touch.res.conf;                 // none if he strikes it as he moves
    const ShootSpeedConfigItem& row = rowOf(goal, player);
    XVector3 level = GetVHor(player, row, kickDir, kickEnergy, roll);
    XNumber fastest = limits ? limits->speedLimitMax : XNumber::MaxValue;
    if (goal == ShootHead || goal == ShootHighHead)    // the head gives back what comes
        fastest = XIntMath::Min(fastest, 0.8_x * ball.curVelocity.magnitude() + 8);
    level = level.normalized() * XIntMath::Min(fastest, XIntMath::Max(level.magnitude(), limits ? limits->speedLimitMin : XNumber::zero));
    // A user who has charged it in full expects a shot from the head, too: it has two thirds of what his foot would give, and less than half
    // with a marker at his shoulder, who lets him head it where he points, but not hard. Out of a run it has his own pace as well.
    const bool isUsersHeader = isSteeredInPlay(player) && (goal == ShootHead || goal == ShootLowKick);
    if (isUsersHeader) {
        const XNumber foot = GetVHor(player, rowOf(goal == ShootHead ? ShootKick : ShootPush, player), kickDir, kickEnergy, roll).magnitude();
        const XNumber whole = std::max(level.magnitude(), foot * 2 / 3), run = XVector2::Dot(player.motionEntity.recordVelocity, level.xz().normalized());
        constexpr XNumber jog = 3, feeble = 8;         // m/s: no more than he needs to jump; what would not be a shot
        const XNumber pressed = std::max(foot * 0.45_x, feeble) + std::max(run - jog, XNumber::zero);
        level = level.normalized() * (isPressed(player) ? std::min(whole, pressed) : whole);
    }
    XVector3 upwards = GetVVer(player, goal, row, kickEnergy);
    if (isSteeredInPlay(player)) upwards.y = std::min(upwards.y, fastestRise(goal, player, shootPoint, level.magnitude()));

    KickResult shot;
    shot.type = KickResult::CurveType::AirDrag;
    shot.shootPoint = shootPoint;
    AirDragCurveData& air = shot.data_airDrag.emplace();
    air.config = &row;
    air.isFirstEquation = true;
    air.rotateType = limits ? limits->radian_type : 0;
    air.radian = player.property->GetPropertyValue(PropertyType::radian);
    air.goal = goal;
    const Motion& motion = player.motionEntity;
    if (goal == PlaceHighKick || goal == ShootFreeKick)
        air.data_freeKick = FreeKickData{motion.freeKickTouchTime, motion.freeKickHorizontalRecord,
                                         motion.freeKickVeritcalRecord};
    const ConstConfig& constants = ConstConfig::Singleton();
    const bool flies = upwards.y > constants.MinBounceVerticalSpeed &&
                       player.match->groundData->CheckInDistance(ball.position2D(), constants.BallRadius);
    shot.v = flies ? CurledShot(player, shot, level, upwards).velocity() : level + upwards;
    if (!isUsersHeader && isAgainstFacing(player, goal, touch.forward, shot.v.xz())) shot.v *= ShootConfig::Singleton().backShootRate;
    return shot;
}
