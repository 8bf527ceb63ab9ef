// The defender whom a user steers, or the computer for its side, against the man on whom the defence gathers.
#include "config/settings/defending.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/pressing_places.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/pitch/goal_door.h"
#include "match/player/property.h"
#include "match/team/match_team.h"
#include "math/decimal.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

namespace {

// ---- the stick says on which side he presses ----

/// An ellipse before the attack, with its long axis on the attack's way; the stick points at a place on it from a focus
/// behind its middle. `angle`: from that way to the stick, positive towards `y`.
XVector2 pointOnEllipse(XNumber a, XNumber b, XNumber angle) {
    const XNumber size = XIntMath::Abs(angle);
    if (75 <= size && size <= 105) {
        const XNumber beside = b / a * XIntMath::Sqrt(XIntMath::Max(a * a - 4, 0));
        return {-2, angle > 0 ? beside : -beside};
    }
    if (size > 105) return {-a, 0};
    if (size <= 15) return {a, 0};
    const XNumber slope = XIntMath::Tan(angle), steep = a * a * (slope * slope);
    const XNumber squares = b * b + steep, linear = 4 * steep, rest = 4 * steep - a * a * (b * b);
    const XFloat root = XFloat::Sqrt(XFloat(linear) * XFloat(linear) - 4 * XFloat(squares) * XFloat(rest));
    // The line cuts the ellipse twice. Ahead of the focus lies the crossing with the larger x.
    const XNumber x = XNumber((root - XFloat(linear)) / (2 * XFloat(squares)));
    return {x, slope * (x + 2)};
}

/// First into the room before the attacker, then to the place that the stick wants.
struct XGoal_ManualDefence final : PositionGoal {
    bool isLastFPPredictDir = false;
    int state = 0;                                     ///< 1: he has come before the attacker
    FIELDS(XGoal_ManualDefence, isLastFPPredictDir, state)
    void onEnter() override { isLastFPPredictDir = false, state = 0; }

    std::optional<XVector2> target(Player& host) override {
        const Player* const attacker = host.oppTeam->mainMarkedPlayer;
        if (!attacker) return {};
        const ControllerForwardPoint& look = GetControllerFP(*host.match);
        const XVector2 fp = look.controllerFP, attack = attacker->team->GetAttackDir(fp);
        Motion& motion = host.motionEntity;
        if (state == 0) {
            if (const auto ahead = metresToApproach(host, *attacker, fp, attack))
                return motion.calculateMovePosition = fp + attack * *ahead;
            state = 1;
        }
        motion.defence_target = place(host, fp, attack);
        return motion.calculateMovePosition =
                   CorrectExact(host, *attacker, look.controllerFPreferDir, motion.defence_target, isLastFPPredictDir);
    }

  private:
    /// Nothing when he is in front of the attacker, neither too near nor too far.
    static std::optional<XNumber> metresToApproach(const Player& host, const Player& attacker, XVector2 fp,
                                                   XVector2 attack) {
        const auto& config = DefenceConfig::Singleton().goalManualDefenceConfig;
        const XVector2 stick = host.motionEntity.needDirection.xz(), place = host.position2D();
        const XNumber along = XVector2::Dot(place - attacker.position2D(), attack),
                      aside = XVector2::Distance(place, fp + attack * along);
        XNumber farther, wider, ahead = config.point_dis;
        if (stick != XVector2::zero) {                 // the farther he is to stand off, the farther the room
            const XNumber angle = XVector2::Angle(attack, stick);
            const bool pointsAhead = angle <= 90;
            farther = pointsAhead ? XIntMath::Interpolation(angle, 0, 90, 6, 0)
                                  : XIntMath::Interpolation(angle, 90, 180, 0, -3);
            wider = pointsAhead ? XIntMath::Interpolation(angle, 0, 90, 4, 0)
                                : XIntMath::Interpolation(angle, 90, 180, 0, -1);
            ahead = XIntMath::Interpolation(angle, 0, 180, 7, 1);
        }
        const bool isThere =
            farther + config.x_minDis <= along && along <= farther + config.x_maxDis && aside <= wider + config.y_dis;
        return isThere ? std::nullopt : std::optional(ahead + config.predict_dis);
    }

    static XVector2 place(const Player& host, XVector2 fp, XVector2 attack) {
        const XVector2 stick = host.motionEntity.needDirection.xz(), goal = host.team->OwnDoor->getCenter();
        if (stick == XVector2::zero) return fp + attack * XIntMath::Clamp(GetDefenceDistanceY(*host.ball, goal), 2, 4);
        const XNumber toGoal = XVector2::Distance(host.ball->GetBasePositionWithoutDelayTime(), goal);
        const XVector2 ahead = attack.normalized(), aside(-ahead.y, ahead.x);
        const XVector2 point =
            pointOnEllipse(DefenceConfig::Singleton().goalManualDefenceConfig.a,
                           XIntMath::Clamp(0.06_x * toGoal - 0.7_x, 0.5_x, 2), -Math2D::Angle_Dir2Dir(ahead, stick));
        return fp + attack * 3.8_x + ahead * point.x + aside * point.y;
    }
};

/// No attacker matters: he runs home to his own goal.
XVector2 hurryBack(Player& host) { return host.team->OwnDoor->getCenter(); }

/// In the training of passes he stands between the ball and the middle of the pitch.
XVector2 blockPassTraining(Player& host) {
    const XVector2 fp = GetControllerFP(*host.match).controllerFP;
    return fp + (-fp).normalized() * 0.8_x;
}

// ---- without the stick: he holds the attacker up on his way to the goal ----

struct XGoal_ManualDefenceClassic final : PositionGoal {
    bool isLastCorrectS00 = false, isLastCorrectS00Right = false;  ///< he stands beside the line, on which side
    bool lastDisLimit1 = false, lastDisLimit2 = false, lastDisLimit3 = false, lastAngleLimit = false;
    bool lastIsDefenceCut = false;                     ///< he runs to cut the dribbler's way
    bool face2FaceDefence = false;                     ///< he stands on it
    FIELDS(XGoal_ManualDefenceClassic, isLastCorrectS00, isLastCorrectS00Right, lastDisLimit1, lastDisLimit2,
           lastDisLimit3, lastAngleLimit, lastIsDefenceCut, face2FaceDefence)

    void onEnter() override {
        isLastCorrectS00 = isLastCorrectS00Right = lastDisLimit1 = lastDisLimit2 = lastDisLimit3 = lastAngleLimit =
            lastIsDefenceCut = face2FaceDefence = false;
        mOwner->attackerLast_defencePointClassic = 0;
    }

    std::optional<XVector2> target(Player& host) override {
        Player* const attacker = host.oppTeam->mainMarkedPlayer;
        if (!attacker) return {};
        const ControllerForwardPoint look = GetControllerFP(*host.match);
        const XVector2 fp = look.controllerFP, refer = look.controllerFPreferDir;
        Motion& motion = host.motionEntity;
        const XVector2 point = motion.defence_target = defencePoint(host, *attacker, fp, refer);
        // Who presses the button wants the ball: his man neither turns his back on it nor waits where it will be stopped.
        const bool turnsAway = XVector2::Angle(point - host.position2D(), ball->position2D() - host.position2D()) > 90;
        const bool isPass = ball->isPassKickBall() || ball->CheckKickType(BallKickType::PassThrough);
        if (host.IsManualControll() && (turnsAway || isPass)) return motion.calculateMovePosition = throughBall(host);
        if (face2FaceDefence) return motion.calculateMovePosition = point;

        // The nearer he is, the more he pushes on through that point, at the man.
        const auto& config = DefenceConfig::Singleton().conf_correctExact;
        const auto nearness = [&](XVector2 place) {
            return XIntMath::Interpolation(XVector2::Distance(place, fp), config.end_x, config.start_x, config.end_y,
                                           config.start_y);
        };
        const XNumber push =
            XIntMath::Clamp(XVector2::Dot(attacker->motionEntity.playerRealVelocity.xz(), refer) * 2 / 3, 0.8_x, 4) *
            nearness(attacker->position2D()) * nearness(ball->position2D());
        return motion.calculateMovePosition = point + (point - host.position2D()).normalized() * push;
    }

  private:
    /// Once he has been within a limit, it is a metre wider for him.
    static bool isWithin(XNumber distance, XNumber limit, bool& was) {
        if (distance >= limit + (was ? 1 : 0)) return false;
        return was = true;
    }

    XVector2 defencePoint(Player& host, Player& attacker, XVector2 fp, XVector2 refer) {
        const DefenceConfig& config = DefenceConfig::Singleton();
        const bool isPass = ball->CheckKickType(BallKickType::Pass) || ball->CheckKickType(BallKickType::PassThrough);
        const bool waits = attacker.motionEntity.recordVelocity.magnitude() <= 3 || attacker.getCurA3dCfg();
        XVector2 point;
        if (isPass && waits) {                         // straight at the receiver
            const XNumber aside = Math2D::Disance_Point2LineDir(host.position2D(), fp, refer);
            point = fp + refer.normalized() *
                             XIntMath::Interpolation(aside, 0, config.isFpDistanceRange, 0, config.isFpLerpRange);
        } else {
            point = GetClosePos(host, attacker, fp, refer);
        }
        const XNumber cut = GetS0(host, attacker, fp, point, refer);
        if (lastIsDefenceCut) point += refer * cut;
        host.motionEntity.isInDefenceCut = lastIsDefenceCut;
        point = GetS00(host, attacker, fp, refer, point);
        point = nearOldPoint(host, attacker, refer, point);
        return OffsideCorrect(host, fp, withoutSharpTurn(host, attacker, fp, point), refer);
    }

    // ---- how close ----

    XVector2 GetClosePos(Player& host, Player& attacker, XVector2 fp, XVector2 refer) {
        const DefenceConfig& config = DefenceConfig::Singleton();
        if (ball->pLastKickPlayer() && !isAtFeet(*ball)) {  // he goes where the attacker gets the ball
            const bool runsWithIt = XVector2::Angle(attacker.motionEntity.CurVelocity.xz(), ball->curVelDirectionH) <=
                                    config.ballLineAndSpeed;
            return config.useGetBallPoint && runsWithIt ? getGetballPoint(attacker)
                                                        : attacker.motionEntity.pMoveTargetPoint.xz();
        }
        const XVector2 place = host.position2D(), his = attacker.position2D();
        Approach now;
        now.foot = Math2D::PointToLineVertical(place, his, refer);
        now.along = XVector2::Distance(now.foot, his);
        if (XVector2::Angle(refer, now.foot - fp) > 90) now.along = -now.along;
        now.aside = XVector2::Distance(now.foot, place);
        now.line = GetLinePos(host, attacker, host.property->manager_property.extension_Speed.sprintSpeed, refer, fp);
        face2FaceDefence =
            XVector2::Angle(place - now.line, refer) < config.angleLimit4 && now.aside < config.disLimit4;
        return face2FaceDefence ? holdUp(host, attacker, refer, now) : chase(host, attacker, fp, refer, now);
    }
    struct Approach {
        XVector2 foot;         ///< of his place, on the attacker's way
        XNumber along, aside;                          ///< metres to it: from the attacker, below 0 behind; from him
        XVector2 line;         ///< where both would meet
    };

    /// He stands in his way already.
    XVector2 holdUp(const Player& host, const Player& attacker, XVector2 refer, const Approach& now) {
        const DefenceConfig& config = DefenceConfig::Singleton();
        const XVector2 place = host.position2D();
        const bool isSlow = host.motionEntity.CurSpeedValue < config.speedLimit;
        const bool isRunAt = GetPlayerABRelativeSpeed(attacker, host, attacker.motionEntity.playerRealVelocity,
                                                      host.motionEntity.playerRealVelocity) > 3;
        if (now.along > 0 && isWithin(now.along, config.disLimit3, lastDisLimit3))
            return now.aside > 1 && isRunAt ? now.foot : isSlow ? now.line : place;
        if (now.aside > config.disLimit5) {            // he comes from the side and turns in before him
            const XVector2 way = now.line - place;
            XNumber turn = XIntMath::Interpolation(now.aside, 0, config.dism2OppReferDirLimit2, 0, config.angleLimit3);
            if (XVector2::Angle180(way, now.foot - place) <= 0) turn = -turn;
            return Math2D::Point_Cross_LineAndLine(now.line, refer, place, way.rotate(-turn)).value_or(now.line);
        }
        return isSlow && now.aside < 2 && isRunAt && now.aside > 1 ? now.foot + refer.normalized() * 0.2_x : now.line;
    }

    /// He has to catch up with him first.
    XVector2 chase(const Player& host, const Player& attacker, XVector2 fp, XVector2 refer, const Approach& now) {
        const DefenceConfig& config = DefenceConfig::Singleton();
        const XVector2 unit = refer.normalized(), soon = ball->positionAfter200ms.xz();
        if (isWithin(now.along, config.disLimit1, lastDisLimit1)) {
            const XNumber speed = attacker.motionEntity.CurSpeedValue;
            if (speed < 3.5_x) return soon;
            const XNumber lead =
                XIntMath::Interpolation(now.aside, 0, config.dism2OppReferDirLimit, 0,
                                        config.lerpDistanceLimit * XIntMath::Interpolation(speed, 3.5_x, 8.2_x, 0, 1));
            const XNumber more = XIntMath::Interpolation(host.motionEntity.CurSpeedValue, 0, config.moreLerpValueMax,
                                                         config.moreLerpValue, 0);
            return now.line + unit * lead + unit * more;
        }
        if (isWithin(now.along, config.disLimit2, lastDisLimit2)) return fp + unit * config.fpPointExtend;
        const XVector2 home = -attacker.team->GetForwardDir();
        // The ball is between him and the other goal: he waits for it on its way to his own.
        if (XVector2::Angle(home, soon - host.position2D()) >= config.angleLimit + (lastAngleLimit ? 15 : 0) ||
            XVector2::Angle(home, refer) >= config.angleLimit2 - 10)
            return soon;
        lastAngleLimit = true;
        return now.foot;
    }

    // ---- near a dribbler ----

    /// Metres by which he cuts his way ahead of the point; without a cut, how far the point is.
    XNumber GetS0(Player& host, const Player& attacker, XVector2 fp, XVector2 linePos, XVector2 refer) {
        const auto& config = DefenceConfig::Singleton().conf_ManualDefenceClassic_S0;
        const XVector2 place = host.position2D(), his = attacker.position2D();
        const XNumber aside = Math2D::Disance_Point2Line(place, fp, fp + refer),
                      ahead = XVector2::Distance(fp, linePos);
        if (host.Goal() != XGoalHeadTypeEnum::Top_ManualDefenceClassic) host.dis_m_fp.reset();
        if (aside > config.dis_root2refer)
            host.s4 = config.N;
        else if (host.dis_m_fp && *host.dis_m_fp > 4)
            host.s4 = ahead;
        host.dis_m_fp = aside;

        const XVector2 foot = Math2D::PointToLineVertical(place, his, refer);
        const XNumber along = XVector2::Distance(foot, his), speed = attacker.motionEntity.CurSpeedValue;
        const XNumber wider = XIntMath::Interpolation(speed, 4.5_x, 8.2_x, 0, 1);
        lastIsDefenceCut = aside < 1.5_x + wider && along < 2 + wider && ahead < config.N && !face2FaceDefence &&
                           host.motionEntity.CurSpeedValue > 2 && ball->CheckKickType(BallKickType::Dribble);
        if (!lastIsDefenceCut) return ahead;

        const XNumber bySpeed =
            XIntMath::Interpolation(speed, config.L0_end_x, config.L0_start_x, config.L0_end_y, config.N);
        const XNumber toGain =
            attacker.pTargetMoveSpeed() - XVector2::Dot(attacker.motionEntity.playerRealVelocity.xz(), refer);
        const XNumber least = XIntMath::Clamp(bySpeed - XIntMath::Interpolation(toGain, 0.2_x, 3, 0, 1), 0, config.N);
        const XNumber full = XIntMath::Interpolation(aside, 2, 4, least, host.s4);
        XVector2 way = fp + refer * config.N - place;
        if (way.magnitude() < 0.4_x) way = host.motionEntity.playerRealVelocity.xz();
        const XNumber angle = XVector2::Angle(way, refer);  // most for who runs across the attacker's way
        const XNumber cut = angle < 90 ? XIntMath::Interpolation(angle, 15, 45, 0.2_x * full, full)
                                       : XIntMath::Interpolation(angle, 105, 165, full, 0.2_x * full);
        if (XVector2::Dot(foot - his, refer) >= 0) return cut;
        return XIntMath::Interpolation(along, config.start_x, config.end_x, cut * config.start_y, cut * config.end_y);
    }

    /// Right before the dribbler he stands a little to one side, and keeps to it.
    XVector2 GetS00(const Player& host, const Player& attacker, XVector2 fp, XVector2 refer, XVector2 point) {
        const auto& config = DefenceConfig::Singleton().conf_ManualDefenceClassic_S00;
        const XVector2 way = host.position2D() - fp;
        const XNumber angle = Math2D::Angle_Dir2Dir(way, refer), distance = way.magnitude();
        if (!isAtFeet(*ball) ||
            InCollection(attacker.executionCom.mCurrentActionGoalType, ChildGoalType::IsPassOrThrough) ||
            XIntMath::Abs(angle) > config.angle || distance >= 4) {
            isLastCorrectS00 = isLastCorrectS00Right = false;
            return point;
        }
        if (!isLastCorrectS00) isLastCorrectS00Right = angle <= 0;
        isLastCorrectS00 = true;
        return point +
               refer.rotate(isLastCorrectS00Right ? 90 : -90).normalized() *
                   XIntMath::Interpolation(distance, config.end_x, config.start_x, config.end_y, config.start_y);
    }

    // ---- he doesn't turn on his heel ----

    /// Where he was running is still well before the attacker: the new point draws him there only bit by bit.
    XVector2 nearOldPoint(const Player& host, const Player& attacker, XVector2 refer, XVector2 point) const {
        const DefenceConfig& config = DefenceConfig::Singleton();
        const XVector2 place = host.position2D(), old = host.motionEntity.pFreeMoveTempPointLast.xz(),
                       fromAttacker = old - attacker.position2D();
        const XNumber ahead = XVector2::Dot(refer, fromAttacker);
        const XNumber farthest =
            XIntMath::Interpolation(XVector2::Distance(ball->position2D(), host.team->OwnDoor->getCenter()), 0,
                                    config.lerpValueRangeMax, config.lerpValueResultMin, config.lerpValueResultMax);
        if (XVector2::Angle(old - place, point - place) <= config.angleChangeLimit ||
            ahead <= config.tempTargetPointDot2AttakDir || ahead >= farthest ||
            XVector2::Angle(refer, fromAttacker) >= config.tempTargetPointDot2AttakDirAngleLimit ||
            fromAttacker.magnitude() <= config.attackDirDistanceLimit)
            return point;
        const bool isClockwise = Math2D::Angle_Dir2Dir(old - place, point - place) > 0;
        const XNumber turn = config.tempTargetPointRotateAngle;
        const XVector2 way = (old - place).rotate(isClockwise ? turn : -turn);
        return Math2D::Point_Cross_LineAndLine(place, way, point, old - point).value_or(point);
    }

    /// He runs a curve, and meets the ball or the attacker farther on.
    XVector2 withoutSharpTurn(const Player& host, const Player& attacker, XVector2 fp, XVector2 point) const {
        const DefenceConfig& config = DefenceConfig::Singleton();
        const XVector2 place = host.position2D(), run = host.motionEntity.CurVelocity.xz();
        if (XVector2::Angle(point - place, run) <= config.needRotateAngle) return point;
        const bool isClockwise = Math2D::Angle_Dir2Dir(run, point - place) > 0;
        const XVector2 way = run.Rotate(isClockwise ? -config.rotateAngle : config.rotateAngle);
        const auto meets =
            isAtFeet(*ball)
                ? Math2D::Point_Cross_RayAndRay(place, way, ball->position2D(), ball->curVelocity.xz())
                : Math2D::Point_Cross_RayAndRay(place, way, attacker.position2D(), attacker.team->GetAttackDir(fp));
        return meets.value_or(point);
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::ManualDefence, goalClass<XGoal_ManualDefence>},
    {XGoalTypeEnum::ManualDefenceClassic, goalClass<XGoal_ManualDefenceClassic>},
    {XGoalTypeEnum::ManualDefenceUrgency, hurryBack},
    {XGoalTypeEnum::TrainGroundPass_ManualDefence, blockPassTraining},
};

}  // namespace

extern const std::span<const GoalKind> steeredDefendingGoals = kinds;
