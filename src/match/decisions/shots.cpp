/*
 * Turns a stick direction and a charge into a kick, and settles beforehand what the goalkeeper
 * will make of it. GetShootResult is the path of a shot that is played: it folds the ball position
 * back into the pitch, compares both men in a ShotDuel, draws the goalkeeper's roll, draws the
 * place, bends the direction to what the touch allows and hands the lot to GetShootSpeed.
 * GetAutoShootDir follows it only as far as the place. The roll stays behind on the goalkeeper,
 * where hasReadShot finds it while the ball flies.
 */
#include "match/decisions/shots.h"

#include <algorithm>

#include "config/settings/goalkeeping.h"
#include "config/settings/match.h"
#include "football/commands.h"
#include "match/ball/football.h"
#include "match/checks/sync_checker.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/goal_data.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

using enum XGoalTypeEnum;

// ---- aim and power ----

XVector2 CheckBallPos(const GameMatch& match, XVector2 ballPos) {
    // Mirrors the position at the goal line instead of clamping it, so the ball keeps its distance
    // from the line: with the line at 50, an x of 50.4 becomes 49.6.
    const XNumber line = match.groundData->width / 2;
    if (ballPos.x > line) ballPos.x = line - (ballPos.x - line);
    else if (ballPos.x < -line) ballPos.x = -line + (-line - ballPos.x);
    return ballPos;
}

XNumber GetMinEnergy(const Player& player, XVector2 ballPos) {
    const XNumber distance = XVector2::Distance(ballPos, player.oppTeam->OwnDoor->getCenter());
    // Grows with the distance to the goal's centre, but the clamp keeps it from 0 to 25 percent,
    // so it only ever lifts weak charges.
    return XIntMath::Clamp(1.25_x * distance - XNumber::create_row(12293), 0, 25);
}
XNumber GetCorrectEnergy(const Player& player, XVector2 ballPos, XNumber inputEnergy) {
    return std::max(GetMinEnergy(player, ballPos), inputEnergy * 100);
}

// Three pieces that join without a jump: a line from 0 up to the band, a flat band of 1/13 on
// either side of the best charge, and a line from there up to 100 at full charge. With a best
// force of 65, a charge of 0.5 gives about 56.7, anything from about 0.58 to 0.72 gives 65, and
// 0.9 gives about 87.
XNumber getShootForce(XNumber inputEnergy, XNumber bestForce) {
    const XNumber best = bestForce / 100, spot = XNumber::one / 13;
    // These limits also keep both divisors away from zero: 13 * best - 1 stays above 1, and 12 -
    // 13 * best above 0. Where a side has no room for its line, its charges get the best force.
    const bool hasLess = best > XNumber::two / 13, hasMore = best < XNumber(12) / 13;
    if (hasLess && inputEnergy < best - spot) return 1300 * best / (13 * best - 1) * inputEnergy;
    if (hasMore && inputEnergy > best + spot) {
        const XNumber rest = 12 - 13 * best;
        return 1300 * (1 - best) / rest * inputEnergy - 100 / rest;
    }
    return bestForce;
}

ShootRange GetShootHorizontalRange(const Player& player, XVector2 ballPos) {
    const ShootConfig& config = ShootConfig::Singleton();
    const GoalDoor& goal = *player.oppTeam->OwnDoor;
    const XNumber half = XVector2::Distance(goal.upPosition(), goal.downPosition()) / 2,
                  line = player.match->groundData->width / 2;
    const bool isLeft = player.team->isLeft();
    // Negating both coordinates is a half turn, so left and right keep their meaning and one set
    // of config parameters serves both teams.
    const XVector2 from = isLeft ? ballPos : -ballPos;     // as if he attacked to the right
    const XNumber aside = config.shootInputDirParamA2 * from.x + config.shootInputDirParamB2 +
                          config.shootInputDirParamC2 * XIntMath::Abs(from.y);
    const XNumber a = config.shootInputDirParamA1, b = config.shootInputDirParamB1;
    // Neither limit comes nearer to the middle than its own post, whatever the config line gives.
    // A ball wide of a post moves the limit point on that side off the goal line, to a depth that
    // depends on how wide it is.
    const XVector2 left{from.y <= half ? line : a * from.y + b, std::max(aside, half)},
        right{from.y >= -half ? line : -a * from.y + b, std::min(-aside, -half)};
    // For the other team the reversed subtraction undoes the half turn, so the range is back in
    // pitch coordinates.
    const ShootRange range = isLeft ? ShootRange{left - from, right - from} : ShootRange{from - left, from - right};
    if (SyncChecker* const checker = player.match->syncChecker.get()) {
        const XNumber farthest = std::max(left.x, right.x);
        checker->shootHor({range.v2_left, range.v2_right, goal.getCenter().x, isLeft ? farthest : -farthest});
    }
    return range;
}

XVector2 GetInAngleDir(XVector2 inputDirection, ShootRange range) {
    // Angles are counted from the left limit towards the right one. With a width of 40, a stick at
    // 50 is 10 from the right limit and 50 from the left, so it gets the right one; at -5 it gets
    // the left.
    const XNumber width = -XVector2::Angle180(range.v2_left, range.v2_right),
                  angle = -XVector2::Angle180(range.v2_left, inputDirection);
    if (angle >= 0 && angle <= width) return inputDirection;
    return XIntMath::Abs(angle) <= XVector2::Angle(range.v2_right, inputDirection) ? range.v2_left : range.v2_right;
}

XVector2 GetCorrectInputDir(const Player& player, XVector2 ballPos, XVector2 inputDirection) {
    const GoalDoor& goal = *player.oppTeam->OwnDoor;
    if (inputDirection == XVector2::zero)
        inputDirection = GetNoInputShootDir(player.position2D(), player.oppTeam->GetBottomLine(), goal.getCenter());
    // Level with the goal or past it, the range to the posts is no use as a limit, so the stick is
    // dropped and the aim is the middle of the net's back plane.
    if (XIntMath::Abs(goal.getCenter().x) <= XIntMath::Abs(ballPos.x)) {
        const DoorPlane& net = goal.mBackPlane;
        return ((net.pos01.xz() + net.pos04.xz()) / 2 - ballPos).normalized();
    }
    return GetInAngleDir(inputDirection, GetShootHorizontalRange(player, ballPos)).normalized();
}

// ---- the whole shot ----

namespace {

// For these kinds placeOf passes the stick on uncorrected, and their place keeps the default
// isSuccess of true.
bool isDeadBall(XGoalTypeEnum goal) { return goal == ShootFreeKick || goal == PlaceHighKick || goal == PenaltyKick; }

/// Who shoots at whom.
struct ShotDuel {
    const XGoalTypeEnum kind;
    Player& shooter;
    // Null when nobody stands at that formation point. The order of the fields matters, as the
    // initialisers below read `config` and `keeper`.
    Player* const keeper = shooter.oppTeam->GetPlayer(FormationPoint::Zero);
    const ShootConfig& config = ShootConfig::Singleton();
    XNumber shoots, controls, saves;

    ShotDuel(XGoalTypeEnum goal, Player& shooter)
        : kind(goal), shooter(shooter), shoots(XIntMath::Max(0, GetShootProperty(shooter, goal) + config.property)),
          controls(keeper ? keeper->property->GetPropertyValue(PropertyType::gk_controlball) : 0),
          saves(keeper ? keeper->property->GetPropertyValue(PropertyType::gk_saveball) : 0) {}

    // The plain average of both abilities, for the shooter's lead. The draw in roll() weighs them
    // by p_catchsuccess instead.
    XNumber passive() const { return (saves + controls) / 2; }     // 0 for an empty goal
    static const PropertyFightConfig& fight() {
        return MatchCommonConfig::Singleton().attributionConfig.ShootFightConfig;
    }
    /// DRAWS whether the goalkeeper gets to the ball, and then whether he holds it: 1 he does, 2 he is beaten.
    int roll(XVector2 from) const;
};

bool isHeader(XGoalTypeEnum goal) { return goal == ShootHead || goal == ShootLowKick; }

bool isAtShoulder(const Player& shooter, const Player* other) {
    constexpr XNumber shoulder = 1.5_x;
    return !other->IsGk() && XVector2::Distance(other->position2D(), shooter.position2D()) < shoulder;
}

/// An opponent jumps with him, to head it away.
bool isChallenged(const Player& shooter) {
    return std::ranges::any_of(shooter.oppTeam->playerList, [&](const Player* other) {
        return isAtShoulder(shooter, other) && other->Goal() == XGoalHeadTypeEnum::Top_Clearance;
    });
}

// Needs a goalkeeper, as it reads and writes him unchecked; the caller gives 0 for an empty goal.
// Skill, distance and the opening between the posts multiply to a chance, which has a floor and is
// then raised for user shots.
int ShotDuel::roll(XVector2 from) const {
    const GoalDoor& goal = *shooter.oppTeam->OwnDoor;
    const XNumber held = GoalKeeperConfig::Singleton().p_catchsuccess;
    const XNumber effect =
        PropertyFight::Attribution_difference(controls * held + (1 - held) * saves, shoots, fight());
    const XNumber distance =
        XVector2::Distance(shooter.ball->position2D(), XVector2(shooter.oppTeam->GetBottomLine(), 0));
    const XNumber angle = XVector2::Angle(goal.upPosition() - from, goal.downPosition() - from);
    const XNumber near = config.a_dis.GetInterpolation(distance), open = config.a_angle.GetInterpolation(angle);
    // The floor depends on the angle alone, so even a far weaker goalkeeper keeps some chance. It
    // holds for both draws.
    const XNumber least = 1 - GetShootSuccessConfig(config.shoot_gk_success_angle, angle).up;
    // The better a computer's side, the more of a user's shots its goalkeeper sees in time, and holds. He has longer from afar, and for a header
    // or the shot of a man who is not alone before him.
    const XNumber close = isHeader(kind) || isPressed(shooter) ? 6 : 12;
    // Up to `close` the share is 1 and `sees` is just the root of the skill. With a skill of 0.25
    // that is 0.5; at 24 with a `close` of 12 the share is 0.5 and `sees` rises to 0.875.
    const XNumber skill = guardAgainstUser(*keeper->team), share = close / std::max(distance, close);
    const XNumber sees = skill > 0 ? 1 - (1 - XIntMath::Sqrt(skill)) * share * share : 0;
    // Closes part of the gap to certainty: 0.4 with a `sees` of 0.5 becomes 0.7. A chance already
    // above 1 is left as it is.
    const auto better = [&](XNumber chance) { return chance + XIntMath::Max(1 - chance, 0) * sees; };
    const XNumber chance = better(XIntMath::Max(least, effect * near * open));
    // There is little force in a user's header while an opponent jumps with his man.
    const bool isReached = (isHeader(kind) && shooter.IsManualControll() && isChallenged(shooter)) || XRandom::Success(100 * chance);
    // Cleared first, because holding is drawn only when he reaches the ball; a beaten goalkeeper
    // must not keep the answer of an earlier shot.
    keeper->catchsuccessValue = false;
    if (isReached) {
        // Holding sets only his ball control against the shot; his saving ability counted for
        // getting there.
        const XNumber holds = PropertyFight::Attribution_difference(controls, shoots, fight());
        keeper->catchsuccessValue = XRandom::Success(100 * better(XIntMath::Max(least, holds * near * open)));
    }
    keeper->catchoffValue = isReached;
    shooter.roll_percentage = chance;
    return isReached ? 1 : 2;
}

ShootPlace placeOf(XGoalTypeEnum goal, Player& player, XVector2 from, XVector2 inputDir, XNumber energy, XNumber plan_Y) {
    if (isDeadBall(goal)) return {GetShootFreeKickShootPoint(goal, player, from, inputDir, energy)};
    return GetShootPoint(goal, player, from, GetCorrectInputDir(player, from, inputDir), energy, plan_Y);
}

/// On the shooting bench: what the draws have come to. Gives the roll that counts there.
int countOnBench(const Player& shooter, int roll) {
    PracticeData_Shoot* const bench = shooter.practice_shoot.get();
    if (!bench || shooter.match->GetPracticeType() != PracticePropertyType::Shoot) return roll;
    // Without a goalkeeper the roll becomes 0 before the counting, so neither roll counter moves,
    // yet the shot still counts as a success.
    if (!bench->isNeedGk) roll = 0;
    bench->results.countCorrectRoll2 += roll == 2;
    bench->results.countCorrectRoll1 += roll == 1;
    ++bench->results.countShootInSuccess;
    return roll;
}

}  // namespace

bool isPressed(const Player& shooter) {
    return std::ranges::any_of(shooter.oppTeam->playerList, [&](const Player* other) { return isAtShoulder(shooter, other); });
}

KickResult GetShootResult(XGoalTypeEnum goal, Player& player, XVector2 inputDir, XNumber kickEnergy,
                          const ShootActionResult& touch) {
    const XVector2 from = CheckBallPos(*player.match, player.ball->position2D());
    const GoalDoor& door = *player.oppTeam->OwnDoor;
    const ShotDuel duel(goal, player);
    // Drawn before the place. The 0 for an empty goal is neither of the two rolls.
    int roll = duel.keeper ? duel.roll(from) : 0;
    XNumber most;
    // Called only for `most`, which bounds the shooter's lead on both sides in the next step; its
    // result is dropped.
    PropertyFight::Attribution_difference(duel.shoots, duel.passive(), duel.fight(), &most);
    const XNumber plan_Y = XIntMath::Max(-most, XIntMath::Min(duel.shoots - duel.passive(), most));
    ShootPlace place = placeOf(goal, player, from, inputDir, kickEnergy, plan_Y);
    // With a marker beside him a user's man heads it a little to the left or right of the corner at which he points.
    if (isHeader(goal) && player.IsManualControll() && isPressed(player)) {
        constexpr XNumber stray = 12;                  // degrees
        const XVector2 aimed = GetCorrectInputDir(player, from, inputDir);
        // Turns the corrected stick direction, not the drawn one, and keeps the distance of the
        // drawn place. Whether the shot is good does not change.
        place.point = from + aimed.rotate(XRandom::Range(-stray, stray)) * XVector2::Distance(from, place.point);
    }
    if (duel.keeper) {
        // Stored before countOnBench may set the roll to 0, so the goalkeeper keeps what was drawn
        // for him.
        duel.keeper->executionCom.roll_shoot_gk = roll;
        duel.keeper->executionCom.roll_shoot_success = place.isSuccess;
    }
    if (place.isSuccess) roll = countOnBench(player, roll);

    // His touch gives the ball its direction within an eighth of the circle. Far beyond, the ball goes along its border. A user may turn his stick
    // to the other post until the foot is at the ball: it goes there.
    XVector2 kickDir = (place.point - from).normalized();
    // The middle of the touch's eighth, from which its borders lie 22.5 degrees to either side. Up
    // to 35 degrees off, the shot still goes where it was drawn.
    const XNumber off =
        Math2D::Angle_Dir2Dir(touch.forward.Rotate(-(touch.dir - XNumber::half) * 45), kickDir);
    if (XIntMath::Abs(off) > 35 && !isSteeredInPlay(player)) {
        // With a `dir` of 0.5 the borders are 22.5 degrees either side of `forward`; with 0.2 they
        // are turned by -9 and 36. The sign of `off` picks the nearer one.
        const XVector2 border = touch.forward.Rotate(XNumber(off < 0 ? touch.dir - 1 : touch.dir) * -45);
        const auto crossing = Math2D::Point_Cross_LineAndLine(from, border, door.getCenter(),
                                                              door.downPosition() - door.upPosition());
        // Place and direction change together, so the ball is sent to where the border meets the
        // goal line. Without a crossing both stay as drawn.
        if (crossing) {
            place.point = *crossing;
            kickDir = border;
        }
    }
    const KickResult shot = GetShootSpeed(goal, player, kickDir, place.point, kickEnergy, touch, roll);
    if (SyncChecker* const checker = player.match->syncChecker.get())
        checker->shootCal({kickDir, kickEnergy, place.point, shot.v});
    return shot;
}

// Makes no goalkeeper roll and leaves his fields alone; only the shooter's roll_percentage is
// written, and only if there is a goalkeeper. The lead is bounded by a fixed 10 here.
XVector2 GetAutoShootDir(XGoalTypeEnum goal, Player& player, XVector2 ballPos, XVector2 inputDir, XNumber kickEnergy) {
    const XVector2 from = CheckBallPos(*player.match, ballPos);
    const ShotDuel duel(goal, player);
    if (duel.keeper)
        player.roll_percentage = PropertyFaircounterforceGk1::calValue(
            *player.match, DuelSide(duel.saves, XNumber::half) + DuelSide(duel.controls, XNumber::half), duel.shoots);
    const XNumber plan_Y = XIntMath::Clamp(duel.shoots - duel.passive(), -10, 10);
    return (placeOf(goal, player, from, inputDir, kickEnergy, plan_Y).point - from).normalized();
}

bool hasReadShot(const Player& keeper) {
    const Football& ball = *keeper.ball;
    // The roll outlives its shot, so the kick type and the last kicker must tie it to the ball now
    // in flight.
    return ball.CheckKickType(BallKickType::Shoot) && ball.pLastKickPlayer() && ball.pLastKickPlayer()->team == keeper.oppTeam &&
           keeper.oppTeam->controllerType == ControllerType::Manual && keeper.executionCom.roll_shoot_gk == 1;
}

// ---- ranges ----

std::optional<ShootRange> GetAngleCrossRange(XNumber angle, XVector2 dir, ShootRange range) {
    const XNumber left = -XVector2::Angle180(dir, range.v2_left), right = -XVector2::Angle180(dir, range.v2_right);
    // Angles count from `dir`, negative to the left. For an `angle` of 20 and a range from -30 to
    // 10, the left end is cut to -20 and the right one stays.
    if (left > angle || right < -angle) return {};
    return ShootRange{left >= -angle ? range.v2_left : dir.rotate(-angle),
                      right <= angle ? range.v2_right : dir.rotate(angle)};
}

std::optional<NumberRange> GetCrossRange(NumberRange a, NumberRange b) {
    const NumberRange both{std::max(a.min, b.min), std::min(a.max, b.max)};
    // Ranges that just touch still meet in one value: 0 to 5 and 5 to 9 give 5 to 5, while 0 to 4
    // and 5 to 9 give nothing.
    if (both.min > both.max) return {};
    return both;
}
