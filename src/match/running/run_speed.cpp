/*
 * Works out where a footballer looks, how fast he wants to run and what has to be taken off that.
 * updateRoundData stores the points and angles of the round on him, while the other functions hand
 * their results back. GetTargetSpeedByMoveState derives a wish from his kind of run, and
 * UpdateSlowDownState lowers it in place for the end of his way or for the ball. The functions
 * against collisions then look at people in his path and answer with a share of the speed or with
 * yes or no. His moveTypeConfig must be set beforehand, as it is read without a check.
 */
#include "match/running/run_speed.h"

#include "config/settings/defending.h"
#include "config/settings/passing.h"
#include "config/settings/running.h"
#include "config/tables/free_move.h"
#include "core/lists.h"
#include "core/log.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/set_off.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;

static const FreeMoveConfig& config() { return FreeMoveConfig::Singleton(); }

// ---- where he looks ----

void updateRoundData(Player& player) {
    const Motion& motion = player.motionEntity;
    const FreeMovesDataConfigItem& row = *motion.moveTypeConfig;
    RoundData& round = player.roundData;
    round.ballPos = player.ball->GetPredictPos(config().PredictBallTime);
    const XVector2 ball = round.ballPos.xz(), place = player.position2D();
    // Where he turns his face: 0 keeps his facing, 3 takes the protected stopping point and 4 the
    // direction of attack. Other values, a missing point or a missing team lead to the ball as
    // predicted above.
    round.forwardPoint = row.isTransIdle == 0   ? place + player.Forward2D
                         : row.isTransIdle == 3 ? motion.protectedStopBallPoint.value_or(ball)
                         : row.isTransIdle == 4 && player.team ? place + player.team->GetAttackDir(place) : ball;
    round.angleForward = Math2D::Angle_Dir2Dir(player.Forward2D, round.forwardPoint - place);
    round.absAngleForward = XIntMath::Abs(round.angleForward);
    // The point by which he directs himself is chosen apart from where he looks. Here too the ball
    // stands in when the protected point or the player in his eye is missing.
    round.accordPoint = row.isBallOrPlayer == 2                        ? motion.protectedStopBallPoint.value_or(ball)
                        : row.isBallOrPlayer == 0 && motion.playerInEye ? motion.playerInEye->position2D() : ball;
    round.speed = player.SpeedValue;
}

// ---- the speed that he wants ----

BallDistance GetDisFit(XNumber ballVelocity) {
    // Takes the first row whose speed is not below the ball's, so the table must rise by
    // ballSpeed. With rows for 5 and 10, a ball at 7 uses the row for 10. A ball faster than all
    // rows gets the default distances.
    for (const auto& fit : config().disFits) if (fit.ballSpeed >= ballVelocity) return {fit.disFit, fit.disFit_min};
    return {};
}

XNumber GetAfterBallSpeed(const Player& player, MoveState moveState, const FreeMovesDataConfigItem& row) {
    const Motion& motion = player.motionEntity;
    const XNumber balls = player.ball->curVelocity.xz().magnitude(), fastest = row.GetSpeedUpgrade(moveState);
    // A ball as fast as he can run leaves nothing to adjust. Past this point `balls` is below
    // `fastest`, so the later interpolation rises with distance.
    if (balls >= fastest) return fastest;
    const auto [fit, fitMin] = GetDisFit(balls);
    const XNumber distance =
        XVector2::Distance(player.position2D(), player.ball->GetPredictPos(SyncSetting::ms133).xz());
    // Shielding the ball and too close to it, he drops below the speed at which idling begins, so
    // that it can get away from him.
    if (motion.isInProtectedFollowBallState && distance < fitMin) return row.idle_limit_speed - 0.2_x;
    // Near the ball he is slower than it, further off faster. With a ball at 4, a fastest run of
    // 8, a fit of 2 and a range of 6, he wants 6 at a distance of 4. The max keeps the far end
    // from lying before the near one.
    return distance < fit ? XIntMath::Interpolation(distance, 0, fitMin, config().dis_fitAfterBall_VMin, balls)
                          : XIntMath::Interpolation(distance, fit, std::max(row.slowdownRange, fit), balls, fastest);
}

XNumber NeedKeepDisSpeed(const Player& player, XVector2 refer) {
    const XGoalHeadTypeEnum goal = player.executionCom.expectGoalType;
    const bool isSteered = goal == Top_ManualDefence || goal == Top_ManualDefenceHelp;
    if (!isSteered && !InCollection(goal, HeadGoalType::DFDefence)) {
        writeLog(LogType::Error, formatText("NeedKeepDisSpeed: {0} keeps no distance", nameOf(goal)));
        return 0;
    }
    const Player* const man = isSteered ? player.team->mainMarkedPlayer : player.executionCom.target;
    if (!man) return 0;
    // A steered defender needs just the part of the man's speed along `refer`, which should have
    // length 1 and can give a negative result. The others match his whole speed.
    return isSteered ? XVector2::Dot(man->motionEntity.recordVelocity, refer)
                     : man->motionEntity.recordVelocity.magnitude();
}

/// With the ball, at the point where he meets it; a little behind or ahead of it when he comes too fast or too slowly.
static XNumber speedToBeInTime(const Player& player, XVector2 way) {
    const Motion& motion = player.motionEntity;
    const auto inTime = [&](XNumber distance) {
        return GetPlayerSpeedByTime(player, distance, way, motion.pArrivePassThroughTime);
    };
    const XNumber distance = way.magnitude();
    XNumber extra;
    if (!player.ball->IsHighBallNow) {
        const PassBallConfig& passes = PassBallConfig::Singleton();
        // The speed needed for a slightly longer way, less what he already makes towards the
        // point. If he needs 7 and makes 4, 3 are missing and dis_RunInTime1 applies; within 2.5
        // either way it is the second distance, and when he is much too fast the third.
        const XNumber missing =
            inTime(distance + 0.6_x) - XVector2::Dot(motion.playerRealVelocity.xz(), way.normalized());
        extra = missing > 2.5_x    ? passes.dis_RunInTime1
                : missing > -2.5_x ? passes.dis_RunInTime2
                                   : passes.dis_RunInTime3;
    }
    return inTime(distance + extra);
}

/// As fast as the attacker gets to the defender's point, and faster when that is far.
static XNumber speedToKeepUp(const Player& player, const Player& attacker, const FreeMovesDataConfigItem& row) {
    const Motion& motion = player.motionEntity;
    const XVector2 point = player.Goal() == Top_ManualDefence ? motion.defence_target : motion.pFreeMoveTempPoint.xz();
    const XVector2 way = point - player.position2D();
    // Just the attacker's speed towards the point counts, as running across it brings him no
    // nearer.
    const XNumber his = XVector2::Dot(attacker.motionEntity.realVelocity, way.normalized()), distance = way.magnitude();
    const XNumber sprint = player.property->manager_property.extension_Speed.sprintSpeed;
    if (his >= sprint || distance > row.slowdownRange) return sprint;
    // On the point he matches the attacker, and at slowdownRange he sprints. With 4 for the
    // attacker, a sprint of 8 and half the range to go, he wants 6.
    return XIntMath::Interpolation(distance, 0, row.slowdownRange, his, sprint);
}

XNumber GetTargetSpeedByMoveState(Player& player, MoveState moveState, const FreeMovesDataConfigItem& row) {
    const FreeMoveConfig& c = config();
    const Motion& motion = player.motionEntity;
    const Football& ball = *player.ball;
    // Following the ball comes before every kind of run, and the cut in defence before the switch
    // below.
    if (motion.isFollowBall) return GetAfterBallSpeed(player, moveState, *motion.moveTypeConfig);
    if (motion.moveType == MoveType::RunInTimeInDefence && motion.isInDefenceCut) {    // he is there with the attack
        const ControllerForwardPoint& attack = GetControllerFP(*player.match);
        const XVector2 ahead = attack.controllerFPreferDir.normalized();
        // The time that the ball needs to a place one metre ahead of the attacker's point. He
        // himself heads half a metre further, to be in front when it arrives.
        const XNumber time =
            ball.GetBallRunTimeByDistance(XVector2::Distance(ball.position2D(), attack.controllerFP + ahead));
        // Without a positive time there is nothing to divide by, and the default below gives his
        // normal speed.
        if (time > 0) return XVector2::Distance(player.position2D(), attack.controllerFP + ahead * 1.5_x) / time;
    }
    const XVector2 way = motion.pMoveTargetPoint.xz() - player.position2D();
    const XNumber now = player.pTargetMoveSpeed(), fast = c.FreeMoveSpeedUpSpeed, normal = c.FreeMoveNormalSpeed;
    switch (motion.moveType) {
        case MoveType::Auto: {
            const XNumber distance = XVector3::Distance(motion.pMoveTargetPoint, player.position());
            // The speed that he wants so far selects the distance limit. Two limits can keep him
            // from flickering between fast and normal around a single one.
            return (distance > c.AutoDistancePara1 && now > 5) || (now < 5 && distance > c.AutoDistancePara2) ? fast
                                                                                                              : normal;
        }
        case MoveType::AutoBall:
            return way.magnitude() > (now >= normal ? c.AutoBallDistancePara1 : c.AutoBallDistancePara2) ? fast
                                                                                                         : normal;
        case MoveType::RunInTime: return speedToBeInTime(player, way);
        case MoveType::DefenderKeepSpeed:
            // When no opponent controls the ball there is nobody to keep up with, and his normal
            // speed applies.
            if (const Player* const attacker = player.oppTeam->GetControllPlayer())
                return speedToKeepUp(player, *attacker, row);
            [[fallthrough]];
        default: return row.GetSpeedNormal(moveState);
    }
}

// The greatest speed at which he can still curve round to the ball; MaxValue means no limit. It
// has to be combined with the wanted speed by taking the lesser.
XNumber fastestTurnToBall(const Player& player) {
    constexpr XNumber turn = 2, crawl = 1;             // radians that a runner turns in a second; m/s
    const bool meetsIt = isPrompt(player, Rivals::All) && !followsOwnTouch(player);
    // A ball that he is not about to meet and that moves at 2 or more sets no limit, since its
    // present place is no goal for a curve.
    if (!meetsIt && player.ball->curVelocity.magnitude() >= 2) return XNumber::MaxValue;
    const XVector2 way = (meetsIt ? firstMeeting(player) : player.ball->position2D()) - player.position2D();
    const XNumber angle = XVector2::Angle(player.motionEntity.recordVelocity, way);
    // Small turns need no braking. Who meets the ball has to be more exact, so his limit begins at
    // 15 degrees instead of 60.
    if (angle < (meetsIt ? 15 : 60)) return XNumber::MaxValue;
    // The circle on which he runs has to lead through the place where he meets it. But one that is at his feet and goes on must not leave him.
    const XNumber sharpness = angle >= 90 ? XNumber::one : XIntMath::Sin(angle);
    const XVector2 toBall = player.ball->position2D() - player.position2D();
    const XNumber leaves = meetsIt ? XVector2::Dot(player.ball->curVelocity.xz(), toBall.normalized()) : 0;
    // A circle that leaves along his run and passes a point at distance d and angle a has the
    // radius d / (2 sin a); times his turning rate that is his speed. At 4 metres and 30 degrees
    // this gives 8, at 90 degrees 4. Beyond 90 the sine would fall and allow more again, so it is
    // held at 1.
    return std::max({crawl, leaves, turn * way.magnitude() / (2 * sharpness)});
}

// ---- what is left of it ----

SlowDownType UpdateSlowDownState(const Player& player, XNumber& targetSpeed) {
    // `targetSpeed` goes in as the wish and comes out as what is left of it; the result tells
    // which kind of braking applies. The early returns skip the clamp at the end.
    const Motion& motion = player.motionEntity;
    // Who meets a ball on the ground as soon as he can runs through the place where he takes it.
    const bool meetsIt = isPrompt(player, Rivals::All) && motion.isInputCorrect &&
                         (!CommonRunToPoint::IsHightBall(*player.ball) || takesItDownInRun(player));
    if (isPrompt(player) && InCollection(player.Goal(), HeadGoalType::WantBall) && (motion.isFollowBall ? !followsOwnTouch(player) : meetsIt))
        targetSpeed = std::min(targetSpeed, speedToMeet(player));
    // These run through their point rather than stop on it, so the braking towards it must not
    // touch them.
    if (motion.isFollowBall || meetsIt || setsOff(player)) return SlowDownType::None;
    if (const auto run = runUnder(player)) {
        // Lowers the wish to the speed of that run, but not below 1, so that he does not stand
        // still short of the place.
        targetSpeed = std::min(targetSpeed, std::max(XNumber::one, run->magnitude()));
        return SlowDownType::None;
    }
    const FreeMovesDataConfigItem& row = *motion.moveTypeConfig;
    const XNumber fastest = row.GetSpeedUpgrade(motion.moveStateNeed);
    // Kept between zero and `fastest`, so the clamp below gets its bounds in the right order even
    // if the idle limit is high.
    const XNumber slowest = std::min(std::max(XNumber::zero, row.idle_limit_speed - 0.3_x), fastest);
    // What remains until he may stand: inside disIdle it is zero, not negative, which the root
    // below relies on.
    const XNumber left =
        std::max(XNumber::zero, XVector2::Distance(player.position2D(), motion.pFreeMoveTempPoint.xz()) - row.disIdle);
    SlowDownType type = SlowDownType::None;
    if (left < row.slowdownRange) {
        // The speed from which this deceleration stops him within `left`: the root of 2as. With 4
        // and 2 metres it is 4.
        const XNumber braking = XIntMath::Sqrt(2 * row.slowdown_positive_acceleration * left);
        // Falls evenly from `fastest` at the edge of the range to `slowest` at its end. With 8, 1,
        // a range of 7 and 2 metres left it is 3, less than the 4 from braking, so 3 is taken and
        // the type is Passive. A range of zero does not get here, as `left` is not below it.
        const XNumber falling = slowest + (fastest - slowest) * left / row.slowdownRange;
        type = braking <= falling ? SlowDownType::Positive : SlowDownType::Passive;
        targetSpeed = std::min(braking, falling);
        // Takes off what he loses in timeSlowDown as well. This can fall below `slowest`; the
        // clamp afterwards lifts it again.
        if (player.match->kind.runsByAbility)
            targetSpeed -= (type == SlowDownType::Positive ? row.slowdown_positive_acceleration
                                                           : row.slowdown_passive_acceleration) *
                           config().timeSlowDown;
    }
    targetSpeed = XIntMath::Clamp(targetSpeed, slowest, fastest);
    return type;
}

/// Nothing when he may run on at `velocity`.
static std::optional<XNumber> slowRateBefore(const Player& player, XVector3 velocity, const Player& other) {
    constexpr XNumber tooFast = 3.5_x;
    const XNumber speed = velocity.magnitude();
    if (speed <= tooFast) return {};
    const XVector3 toHim = (other.position() - player.position()).normalized(),
                   his = other.motionEntity.playerRealVelocity;
    const XVector3 closing = GetPlayerABRelativeVelocity(player, other, velocity, his);
    // Dangerous is just a fast approach that leads almost straight at the other, within 10
    // degrees. Running behind someone equally fast closes nothing and passes.
    if (closing.magnitude() <= tooFast || XVector3::Angle(closing, toHim) > 10) return {};

    const XVector2 from = player.position2D(), way = other.position2D() - from;
    const XNumber radius = player.Goal() == Top_SupplyCross ? 0.5_x : 0.9_x;
    if (way.magnitude() > radius) {
        // Follows his way for one second at this velocity and asks whether it cuts the circle
        // round the other. A first hit more than 2 metres off can wait.
        const auto hits =
            Math2DStruct::Circle{other.position2D(), radius}.PointWithLineSegment(from, from + velocity.xz());
        // Already inside the circle, the branch after this brakes him unless he is heading away.
        if (hits.count == 0 || XVector2::Distance(from, hits.point1) > 2) return {};
    } else if (XVector2::Angle(velocity.xz(), way) >= 90) {
        return {};
    }
    // He may be faster than the other by `tooFast`, and an oncoming man does not lower that. At 7
    // towards a standing man the share is 3.5 / 7 = 0.5; if that man runs away at 2, it is 5.5 /
    // 7, about 0.79.
    const XVector3 allowed = toHim * std::max(tooFast, tooFast + XVector3::Dot(his, toHim));
    return XIntMath::Abs(XVector3::Dot(allowed, velocity.normalized())) / speed;
}

// Returns a share of his speed. `rate` is the answer wherever nothing has to be avoided, so it
// passes through most of the exits unchanged.
XNumber setMoveSlowRate2ProtectSelf(const Player& player, XNumber rate, XNumber targetSpeed, XVector3 targetPoint) {
    const Player* other = nullptr;
    if (player.type == PlayerType::Player) {
        const MatchTeam& team = *player.team;
        // Who controls the ball minds one opponent, the main marked player of the other team, at
        // whatever distance. He keeps his rate while his team is in attack mode or his run has no
        // part that leads from that opponent towards the ball.
        if (team.GetControllPlayer() == &player) {
            other = player.oppTeam->mainMarkedPlayer;
            if (team.isAttackOperateMode || !other) return rate;
            if (XVector2::Dot(player.motionEntity.realVelocity, player.ball->position2D() - other->position2D()) <= 0)
                return rate;
        }
        if (player.IsGKAndInPenaltyArea()) return rate;
    }
    // During a shove contact is part of the play, so it must not brake him unless he is blocking
    // out.
    if (!player.motionEntity.blockOutData.inBlockState && player.isInShoveEvent()) return rate;
    if (contains(DefenceConfig::Singleton().notEnterSlowDownGoalType, player.Goal())) return rate;
    if (!other) {                                      // who is less than 1.7 metres away
        // Compares squares in the scale of SQR_FACTOR, hence 3 for the root of 3, about 1.73. He
        // himself is in the list at distance 0 and has to be left out, or he would be his own
        // nearest man.
        int64_t least = 3 * int64_t(XIntMath::SQR_FACTOR);
        for (const Player* const near : player.match->playerList) {
            const int64_t distance = XVector3::SqrDistanceXZ(near->position(), player.position());
            if (near == &player || distance >= least) continue;
            least = distance;
            other = near;
        }
        if (!other) return rate;
    }
    // His present velocity is asked first and its answer stands. The velocity that he plans counts
    // when the present one is harmless, so he brakes before he speeds up into somebody.
    if (const auto now = slowRateBefore(player, player.motionEntity.playerRealVelocity, *other)) return *now;
    return slowRateBefore(player, (targetPoint - player.position()).normalized() * targetSpeed, *other).value_or(rate);
}

// Says whether somebody whom he touches stands in his way like a wall. It gives no share of speed,
// unlike the check above.
bool setMoveSlowRate2ProtectSelf_avoidwall(const Player& player, XVector3 velocity) {
    constexpr XNumber touching = 0.2_x, tooFast = 3;
    if (player.IsGKAndInPenaltyArea() || velocity.magnitude() <= tooFast) return false;
    const Player* other = nullptr;
    XNumber least = XNumber::MaxValue;
    // Takes the nearest within `touching`, measured on the ground. Equal distances keep the
    // earlier one in the list.
    for (const Player* const near : player.match->playerList) {
        const XNumber distance = XVector2::Distance(near->position2D(), player.position2D());
        if (near == &player || distance > touching || distance >= least) continue;
        least = distance;
        other = near;
    }
    if (!other) return false;
    const XVector3 toHim = (other->position() - player.position()).normalized(),
                   his = other->motionEntity.playerRealVelocity;
    // All four must hold: he closes in faster than `tooFast`, nearly straight, moves towards the
    // other and faces him within 15 degrees. A man who slides past sideways or backs into somebody
    // therefore goes on.
    return GetPlayerABRelativeSpeed(player, *other, velocity, his) > tooFast &&
           XVector3::Angle(GetPlayerABRelativeVelocity(player, *other, velocity, his), toHim) <= 10 &&
           XVector2::Angle(velocity.xz(), other->position2D() - player.position2D()) < 90 &&
           XVector3::Angle(player.forward(), toHim) < 15;
}
