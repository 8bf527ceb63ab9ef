// Where he runs to in this frame. His goal has said where he should be; on the way he keeps clear of passes, opponents,
// team-mates and the ball, matches the speed of his man, and does not run for every metre.
#include "config/settings/defending.h"
#include "config/settings/running.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/ball_line.h"
#include "match/decisions/defenders.h"
#include "match/decisions/defending_places.h"
#include "match/decisions/run_to_ball.h"
#include "match/decisions/targets.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/goals/free_moves.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/pitch/ground_component.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/running/arrival.h"
#include "match/running/arrival_times.h"
#include "match/running/run_speed.h"
#include "match/team/match_team.h"
#include "match/touches/passes.h"
#include "math/geometry2d.h"
#include "math/near.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;

namespace {

const FreeMoveConfig& config() { return FreeMoveConfig::Singleton(); }

/// The corrections of one frame, in their order. Each may replace `point`, and many remember in his motion how they
/// did.
struct RunTarget {
    Player& man;
    GoalStateData::FreeMove& data;
    Motion& motion = man.motionEntity;
    Football& ball = *man.ball;
    XVector2 place = man.position2D();
    XVector2 wanted = motion.pMoveTargetPoint.xz();    ///< where his goal sends him
    XVector2 point = wanted;                           ///< where he runs

    XGoalHeadTypeEnum asked() const { return man.executionCom.expectGoalType; }
    XVector2 ballBase() const { return ball.GetBasePositionWithoutDelayTime(); }
    bool isSteered() const { return man.team->GetControllPlayer() == &man; }

    void keepClearOfPass();
    void LookChoosePoint();
    void AttackCorrectTempTargetPoint();
    void ProtectPassLineTempPointCorrect();
    void RunOutTargetPointCorrect();
    void NeedBlockRelease();
    void doAvoidPlayerNew();
    void getPast();
    void AvoidBall();
    void AvoidController();
    void UpdateKeepSpeedDefence();
    void UpdateKeepSpeedAfterBall();
    void Vague2PointNear();
    void keepOutOfGoal();
    void PassTargetLock();

  private:
    XVector2 PredictPointCalc(XVector2 refDir, const Player& player, XNumber vLimit, XNumber disEstMin,
                              bool syntropy) const;
    XVector2 AvoidBallNew(XNumber radius, bool isAvoidController);
    struct Limited { XVector2 point; bool isLimit = false; };
    Limited AvoidBallAngleLimit(XVector2 target, XVector2 avoid, XVector2 base, XNumber radius, XNumber factor,
                                bool isIn) const;
    void UpdateKeepSpeedPoint(XVector2 target, XVector2 others, XNumber fastest);
    struct VagueRadius { XNumber inDir, outDir; };
    VagueRadius UpdateVagueRadius(const FreeMoveVagueTopGoalConfigItem& row);
};

// ---- passes ----

/// He was told to leave the ball's way to a team-mate.
void RunTarget::keepClearOfPass() {
    if (!man.executionCom.changeTargetPointForPassSafe) return;
    const XNumber radius = DefenceConfig::Singleton().dis_PassSafe;
    const XVector2 foot = ball.GetVerticalPos(point, true);
    const XNumber distance = XVector2::Distance(foot, point);
    if (distance >= radius) return;
    XVector2 aside = (point - foot).normalized();
    if (distance < 0.6_x) {
        aside = ball.curVelDirectionH.rotate(90);
        if (XVector2::Angle(aside, place - foot) >= 90) aside = -aside;
        aside = aside.normalized();
    }
    point = foot + aside * radius;
}

/// He slows down to see what a team-mate does with the ball.
void RunTarget::LookChoosePoint() {
    if (!man.team->isAttackingPre || &man == man.team->passTargetBeforeGet || XVector2::Distance(wanted, place) <= 1 ||
        !contains(config().lookChooseGoals, man.Goal())) return;
    const GameMatch& match = *man.match;
    const bool hasJustStopped = match.lastMatchState == MatchStateEnum::eRunning &&
                                match.GameStateType() != MatchStateEnum::eRunning &&
                                match.realTimePassed - match.lastMatchStateChangedTime <= SyncSetting::ms200;
    if (!hasJustStopped) {
        static constexpr XGoalHeadTypeEnum kicks[] = {Top_Pass,      Top_PassHigh, Top_PassThrough, Top_PassThroughHigh,
                                                      Top_Clearance, Top_Shoot,    Top_ShootFlip};
        const auto kicker =
            std::ranges::find_if(match.playerList, [](const Player* other) { return contains(kicks, other->Goal()); });
        if (kicker == match.playerList.end() || *kicker == ball.pLastKickPlayer() ||
            !contains(config().lookChooseGoalChilds, (*kicker)->executionCom.mCurrentActionGoalType)) return;
    }
    point = place + (wanted - place).normalized() * 2;
}

// ---- opponents ----

/// Where a run in a direction leads while a pass comes. Who runs the other way goes on for a while at most at `vLimit`.
XVector2 RunTarget::PredictPointCalc(XVector2 refDir, const Player& player, XNumber vLimit, XNumber disEstMin,
                                     bool syntropy) const {
    const XNumber now = XVector2::Project(player.motionEntity.playerRealVelocity.xz(), refDir).magnitude();
    const XNumber speed = syntropy ? std::max(now, vLimit) : std::max(XNumber::zero, std::min(now, vLimit));
    const XNumber time =
        PassActionDataModule::Instance().GetPassSpeedData(ball.position, player.position2D(), 0, {}).time;
    return player.position2D() + refDir * std::max(disEstMin, speed * time);
}

/// A defender would win the race: he runs past him on the side where he is first.
void RunTarget::AttackCorrectTempTargetPoint() {
    const AttTempTargetAmend& c = AIParameterConfig::Singleton().attTempTargetAmend;
    if (!contains(c.goals, asked())) return;
    AttackTempTargetPointCorrect& amend = motion.attackCorrctData;
    const XVector2 way = point - place;
    const XNumber distance = way.magnitude();
    if (distance > (amend.amendType == AmendType::Origin ? c.disGoalMax : c.disGoalMin)) return;
    const XVector2 ahead = way.normalized();
    const XVector2 front = PredictPointCalc(ahead, man, c.vFrontMin, c.disEstMin, true);
    const XVector2 back = PredictPointCalc(-ahead, man, c.vBackMax, c.disEstMin, false);
    const XNumber range = XVector2::Distance(front, back);
    const auto isInWay = [&](const Player& other) {
        return XVector2::Distance(other.position2D(), front) <= range &&
               XVector2::Angle(man.Forward2D, other.position2D() - place) <= c.angleFrontMin;
    };
    const auto away = [&](const Player& other) { return XVector2::Distance(other.position2D(), place); };

    const Player* const marked = Defencer(man);
    Player* candidate = nullptr;
    for (Player* const other : man.oppTeam->playerList) {
        if (other->IsGk() || !isInWay(*other)) continue;
        if (other == marked) {
            candidate = other;
            break;
        }
        if (!candidate || away(*other) < away(*candidate)) candidate = other;
    }
    Player*& known = amend.amendPlayer;
    if (!known) known = candidate;
    else if (known != candidate) {
        const bool keeps =
            isInWay(*known) && (!candidate || known == marked || away(*known) - away(*candidate) <= c.disDiff);
        if (!keeps) known = candidate;
    }
    if (!known) return;

    const auto lead = [&](XVector2 to) {
        return getFreemoveArriveTimeTable(*known, to, false) - getFreemoveArriveTimeTable(man, to, false);
    };
    const XNumber limit = amend.amendType == AmendType::Origin ? c.timeLimitMin : c.timeLimitMax;
    const int side = Math2D::Angle_Dir2Dir(ahead, ballBase()) >= 0 ? 1 : -1;
    const XVector2 outer = ahead.rotate(c.angle * -side), inner = ahead.rotate(c.angle * side);
    AmendType type = AmendType::Origin;
    if (lead(front) < limit && lead(back) < limit) {
        const auto wins = [&](XVector2 dir, AmendType to) {
            return lead(PredictPointCalc(dir, man, c.vFrontMin, c.disEstMin, true)) >=
                   (amend.amendType == to ? c.timeLimitMin : c.timeLimitMax);
        };
        const bool winsOuter = wins(outer, AmendType::Circumscribe), winsInner = wins(inner, AmendType::Inscribe);
        const bool prefersOuter = amend.amendType == AmendType::Circumscribe;
        if (winsOuter && (prefersOuter || !winsInner)) type = AmendType::Circumscribe;
        else if (winsInner) type = AmendType::Inscribe;
    }
    amend.amendType = type;
    if (type == AmendType::Origin) known = nullptr;
    else point = place + (type == AmendType::Inscribe ? inner : outer) * distance;
}

/// An opponent stands in the ball's way to him: he runs where he can be seen.
void RunTarget::ProtectPassLineTempPointCorrect() {
    const RunForPassPath& c = AIParameterConfig::Singleton().runForPassPath;
    const bool runs = std::exchange(motion.shouldRunForPassPath, false);
    const XVector2 from = ballBase(), line = place - from;
    if (man.match->GameStateType() != MatchStateEnum::eRunning || !contains(c.goals, asked()) ||
        contains(c.blackTypes, motion.CurrentSupplyType) || line.magnitude() > (runs ? c.disMax : c.disMin)) return;
    const XNumber atBall = runs ? c.angleMax : c.angleMin, atWay = runs ? c.angleMin : c.angleMax,
                  near = runs ? c.disOppMax : c.disOppMin;
    const XVector2 way = point - place;
    const auto& opponents = man.oppTeam->playerList;
    const bool isCovered = std::ranges::any_of(opponents, [&](const Player* other) {
        const XVector2 his = other->position2D() - from;
        return his.magnitude() <= line.magnitude() &&
               XVector2::Distance(man.positionAfter200ms.xz(), other->positionAfter200ms.xz()) <= near &&
               XVector2::Angle(line, his) < atBall && XVector2::Angle(his, way.normalized()) > atWay;
    });
    if (!isCovered) return;
    motion.shouldRunForPassPath = true;
    const XNumber far = std::max(way.magnitude(), c.disFarAwayNow), angle = XVector2::Angle(line, way);
    const XNumber amend = std::min(XIntMath::Abs(angle - 90), c.angleAmend.getValue(far));
    if (amend == 0) return;
    const bool isRight = Math2D::Angle_Dir2Dir(way, -line) >= 0;
    if (angle < 90) {
        point = place + way.rotate(isRight ? amend : -amend);
        return;
    }
    const XNumber turn = isRight ? -amend : amend;
    const bool isTaken = std::ranges::any_of(opponents, [&](const Player* other) {
        const XVector2 his = other->position2D() - place;
        const XNumber off = Math2D::Angle_Dir2Dir(way, his);
        return his.magnitude() <= far && (off < 0) == (turn < 0) && XIntMath::Abs(off) < amend;
    });
    if (isTaken) motion.shouldRunForPassPath = false;
    else point = place + way.normalized().rotate(turn) * far;
}

/// In a hot attack he runs on, up to the last defender, and back.
void RunTarget::RunOutTargetPointCorrect() {
    const Outride& c = AIParameterConfig::Singleton().outride;
    if (!contains(c.goals, asked())) {
        motion.outriding = Outriding::NotTrigger;
        return;
    }
    MatchTeam& team = *man.team;
    const XNumber left = XVector2::Distance(motion.pFreeMoveTempPointLast.xz(), place);
    const XNumber angle = XVector2::Angle(point - place, team.GetAttackDir(place));
    if (motion.outriding == Outriding::Back && left <= XNumber::half) {
        motion.outriding = Outriding::NotTrigger;
        return;
    }
    if (motion.outriding != Outriding::Forward) {
        if (team.attheat < c.attheatMax || man.SpeedValue < config().FreeMoveSpeedType_Normal || angle > c.angleMin)
            return;
        motion.outriding = Outriding::Forward;
    }
    if (team.attheat < c.attheatMin || std::min(angle, 180 - angle) > c.angleMax) {
        motion.outriding = Outriding::NotTrigger;
        return;
    }
    if (left <= XNumber::half) {
        motion.outriding = Outriding::Back;
        return;
    }
    point += (point - place).normalized() * c.disOutride;
    const XNumber offside = team.GetOffsideCursor();
    if (team.isLeft() ? point.x > offside : point.x < offside) point.x = offside;
}

/// Somebody stands in his way with his whole body: he steps out.
void RunTarget::NeedBlockRelease() {
    const BlockOutData& block = motion.blockOutData;
    if (isSteered() || !block.inBlockState || !block.blocker ||
        XVector2::Distance(wanted, block.blocker->position2D()) <= 1)
        return;
    const bool staysBlocked = contains(config().NoBlockRelease, man.Goal());
    if (!staysBlocked && XVector2::Distance(wanted, place) >= 4) return;
    data.isNeedBlockRelease = true;
    if (staysBlocked) return;
    const XVector2 toBlocker = block.blocker->position2D() - place;
    const bool isRight = Math2D::Angle_Dir2Dir(toBlocker, wanted - place) >= 0;
    point = place + toBlocker.rotate(isRight ? 95 : -95).normalized() * 3;
}

// ---- round others ----

/// Of two who want to head a ball neither would get it if each kept clear of the other.
void RunTarget::doAvoidPlayerNew() {
    const bool headsIt = CommonRunToPoint::IsHightBall(ball) && InCollection(asked(), HeadGoalType::StoringForce);
    if (headsIt || AIParameterConfig::Singleton().avoidPlayer.Match(asked())) return;
    const AvoidPlayerConfig& c = AvoidPlayerConfig::Singleton();
    const auto away = [&](const Player* other) { return XVector2::Distance(other->position2D(), place); };
    const auto nearest = [&](const std::vector<Player*>& men, const Player* except, XNumber range) {
        const Player* found = nullptr;
        for (const Player* const other : men)
            if (other != &man && other != except && !isFarther(other->position2D(), place, range) &&
                (!found || away(other) < away(found)))
                found = other;
        return found;
    };
    const MatchTeam& team = *man.team;
    const Player* const steered = team.GetControllPlayer();
    const Player* other = nearest(man.match->playerList, nullptr, c.S3);
    if (!other && !team.isAttacking) return;
    if (!other && steered && steered != &man && away(steered) <= c.S1) other = steered;
    if (!other) other = nearest(team.playerList, steered, c.S2);
    if (!other) return;

    const XNumber strength = team.isAttacking && other == steered ? c.R1 : c.R2;
    const XNumber length = XVector2::Distance(wanted, place), distance = away(other);
    const XVector2 way = (wanted - place).normalized() * std::min(XNumber(5), length);
    const XVector2 his = distance < c.distanceMin ? other->position2D()
                         : distance >= c.distanceMax
                             ? other->positionAfter200ms.xz()
                             : XIntMath::Interpolation(distance, c.distanceMin, c.distanceMax, other->position2D(),
                                                       other->positionAfter200ms.xz());
    const XVector2 toHim = his - place;
    const XNumber closing =
        GetPlayerABRelativeSpeed(man, *other, motion.playerRealVelocity, other->motionEntity.playerRealVelocity);
    const XNumber push = strength * std::min(XNumber::one, closing / c.velFactor) *
                         std::max(XNumber::zero, c.disFactor - toHim.magnitude());
    XVector2 round = way - toHim.normalized() * push;
    const XNumber turn = Math2D::Angle_Dir2Dir(way, round);
    if (XIntMath::Abs(turn) > c.angle) round = way.rotate(XIntMath::Clamp(turn, -c.angle, c.angle));
    if (config().avoidPlayerChangeAngle)
        if (const XNumber off = Math2D::Angle_Dir2Dir(toHim, round); XIntMath::Abs(off) <= 30)
            round = round.rotate(off);
    point = place + round.normalized() * length;
}

/// An opponent trots before a ball that is out of reach, and holds a user's man up with his body: that one runs past him, on the side where
/// the ball is, or where the stick points if that is as good. On the way to one that is farther off he is sooner there if he does not turn.
void RunTarget::getPast() {
    constexpr XNumber touching = 0.8_x, reach = 1.5_x, far = 4, trot = 4;  // metres, m/s
    constexpr int beside = 80;                         // degrees
    const bool wantsBall = man.Goal() == Top_GetBall || man.Goal() == Top_Goto_Steal;
    const Player* const opponent = man.oppTeam->GetNearest(man.position());
    if (!wantsBall || !opponent || ball.IsHighBallNow || ball.pLastKickPlayer() == &man || !isFarther(ball.position2D(), place, reach) ||
        isFarther(ball.position2D(), place, far) || isFarther(opponent->position2D(), place, touching)) return;
    const XVector2 way = point - place, toHim = opponent->position2D() - place, stick = man.inputWorldDirection().xz();
    const XNumber off = Math2D::Angle_Dir2Dir(toHim, way), wish = Math2D::Angle_Dir2Dir(toHim, stick);
    if (XIntMath::Abs(off) >= beside || XVector2::Dot(opponent->motionEntity.recordVelocity, way.normalized()) > trot) return;
    const bool isAsGood = XIntMath::Abs(off) < 30 && 30 < XIntMath::Abs(wish) && XIntMath::Abs(wish) < 150;
    point = place + way.rotate(((isAsGood ? wish : off) < 0 ? -beside : beside) - off);
}

void RunTarget::AvoidBall() {
    std::optional<XNumber> radius;
    if (!isSteered()) for (const auto& rule : config().avoidBallData) if (rule.goal == asked()) radius = rule.radius;
    if (radius) point = AvoidBallNew(*radius, false);
    else motion.sprintAvoidBall = motion.currentAvoidBallPos1 = false;
}

void RunTarget::AvoidController() {
    if (contains(config().AvoidControllerGoals, asked()) && man.team->GetControllPlayer())
        point = AvoidBallNew(1.2_x, true);
    else motion.sprintAvoidController = motion.currentAvoidControllerPos1 = false;
}

/// Round a circle about the ball or the man who has it, always on the side on which he has begun.
XVector2 RunTarget::AvoidBallNew(XNumber radius, bool isAvoidController) {
    const GameMatch& match = *man.match;
    const Player* const steered = man.team->GetControllPlayer();
    const bool isPlayed = ball.curVelocity.magnitude() >= 2 && ball.controlledPlayer();
    const XVector2 centre = isAvoidController ? steered->positionAfter200ms.xz() : ballBase();
    const XVector2 heading = isAvoidController ? steered->motionEntity.playerRealVelocity.xz().normalized()
                             : isPlayed ? ball.curVelDirectionH : match.GetAttackTeam()->GetAttackDir();
    const XVector2 way = point - place, ahead = way.normalized();
    if (XVector2::Distance(point, centre) < radius) return point;
    const bool isBetween = XVector2::Dot(ahead, centre - place) >= 0 && XVector2::Dot(ahead, point - centre) >= 0;
    if (!isBetween && XVector2::Dot(ahead, heading) < 0) return point;
    std::optional<XVector2> first, second;
    Math2D::Cross_CircleAndSegment(centre, radius, place, point, first, second);
    if (!first && !second) return point;
    const XVector2 aside = way.rotate(90).normalized();
    Math2D::Cross_CircleAndSegment(centre, radius, centre - aside * 10, centre + aside * 10, first, second);
    if (!first) return point;

    bool& sprints = isAvoidController ? motion.sprintAvoidController : motion.sprintAvoidBall;
    bool& isFirstSide = isAvoidController ? motion.currentAvoidControllerPos1 : motion.currentAvoidBallPos1;
    const XNumber range = sprints ? radius + 1 : radius, factor = sprints ? 0.35_x : XNumber::half;
    sprints =
        XVector2::Distance(centre, place) <= range && Math2D::DisPointToLine(centre, place, point) > radius * factor;
    if (sprints) return point;
    const auto crosses = [&](const std::optional<XVector2>& side) {
        return side && Math2D::Point_Cross_SengmentAndLine(place, *side, centre, heading);
    };
    if (crosses(first)) first.reset();
    if (crosses(second)) second.reset();
    if (!first && !second) return point;

    XVector2 chosen = first ? *first : *second;
    if (first && second) {
        const Limited one = AvoidBallAngleLimit(*first, centre, way, range, XNumber::half, isFirstSide);
        const Limited two = AvoidBallAngleLimit(*second, centre, way, range, XNumber::half, !isFirstSide);
        bool takesFirst = !one.isLimit;
        if (one.isLimit == two.isLimit) {
            const XNumber tenOne = isFirstSide ? 10 : 0, tenTwo = isFirstSide ? 0 : 10;
            takesFirst = one.isLimit ? XVector2::Angle(way, *first - place) + tenOne <
                                           XVector2::Angle(way, *second - place) + tenTwo
                                     : XVector2::Angle(heading, *first - centre) - tenOne >
                                           XVector2::Angle(heading, *second - centre) - tenTwo;
        }
        chosen = takesFirst ? *first : *second;
    }
    isFirstSide = first && chosen == *first;
    const XVector2 detour = chosen - place;
    const XNumber least = std::min(way.magnitude(), XNumber(6));
    if (detour.magnitude() < least) chosen = place + detour.normalized() * least;
    return AvoidBallAngleLimit(chosen, centre, way, range, XNumber::half, false).point;
}

/// No detour leads farther off his way than it must.
RunTarget::Limited RunTarget::AvoidBallAngleLimit(XVector2 target, XVector2 avoid, XVector2 base, XNumber radius,
                                                  XNumber factor, bool isIn) const {
    const XNumber most = std::min(
        XNumber(40), XIntMath::Asin10(10 * radius * factor / base.magnitude()) + XVector2::Angle(base, avoid - place));
    const XNumber turn = XVector2::Angle180(base, target - place);
    if (XIntMath::Abs(turn) - (isIn ? 10 : 0) <= most) return {target, false};
    return {place + base.Rotate(turn < 0 ? -most : most).normalized() * XVector2::Distance(target, place), true};
}

// ---- keeping up with somebody ----

/// His point becomes a velocity: that of the others, and what brings him to his place beside them.
void RunTarget::UpdateKeepSpeedPoint(XVector2 target, XVector2 others, XNumber fastest) {
    const auto& c = config().keepSpeedData;
    const DefenceConfig& defence = DefenceConfig::Singleton();
    const XVector2 way = target - place;
    const XNumber distance = way.magnitude();
    const XVector2 closing =
        way.normalized() * std::min(fastest, XIntMath::Interpolation(distance, 0, c.disSlowDown, 0, fastest));
    motion.vecApproach =
        (closing + others) * getNeedKeepPointParamA(man, defence.contractDefence_needKeepPoint_ParamA_Speed,
                                                    defence.contractDefence_needKeepPoint_ParamB);
    point = place + XIntMath::Interpolation(distance, c.dis2TargetMin, c.dis2TargetMax, motion.vecApproach, closing);
}

void RunTarget::UpdateKeepSpeedDefence() {
    if (!IsNeedKeepDis(man)) return;
    const XVector2 refer = GetControllerFP(*man.match).controllerFPreferDir;
    const Player* const target = man.executionCom.target;
    const XVector2 way = asked() == Top_ManualDefenceHelp ? refer
                         : InCollection(asked(), HeadGoalType::DFDefence) && target
                             ? target->motionEntity.recordVelocity.normalized()
                             : man.oppTeam->GetAttackDir();
    UpdateKeepSpeedPoint(wanted, way * NeedKeepDisSpeed(man, refer),
                         man.property->manager_property.extension_Speed.sprintSpeed);
}

void RunTarget::UpdateKeepSpeedAfterBall() {
    if (config().isNewAfterBall && motion.isFollowBall && motion.moveTypeConfig)
        UpdateKeepSpeedPoint(wanted, ball.curVelocity.xz(), motion.moveTypeConfig->GetSpeedUpgrade(motion.moveState));
}

// ---- near enough ----

/// While the ball is calm he stands still as long as his place is not far away.
void RunTarget::Vague2PointNear() {
    const auto* const row = FreeMoveVagueTopGoalModule::Instance().GetGoalData(int(man.Goal()));
    if (!row || row->inDir.empty() || !ball.isStable() || IsOffset(*man.team, place.x)) {
        motion.isInVagueRange = false;
        return;
    }
    const XNumber distance = XVector2::Distance(point, place);
    const auto [inDir, outDir] = UpdateVagueRadius(*row);
    if (!motion.isInVagueRange) {
        motion.isInVagueRange = distance <= row->inDir[0];
        point = distance <= inDir ? place : place + (point - place).normalized() * (distance - inDir);
    } else if (distance < outDir) {
        point = place;
    } else {
        motion.isInVagueRange = false;
    }
}

/// The farther his place is from the ball, the less it matters.
RunTarget::VagueRadius RunTarget::UpdateVagueRadius(const FreeMoveVagueTopGoalConfigItem& row) {
    const XVector2 way = point - ballBase(), moves = ball.GetAverageVector2();
    const XNumber x = XIntMath::Abs(way.x), z = XIntMath::Abs(way.y);
    const auto updateNearer = [&](bool& isOn, XVector2 along, XNumber distance) {
        const XNumber angle = along == XVector2::zero || moves == XVector2::zero ? 90 : XVector2::Angle(moves, along);
        isOn = isOn ? angle <= 90 || distance <= 4 : angle <= 75;
    };
    updateNearer(motion.isNearerOnX, way.ignoreY(), x);
    updateNearer(motion.isNearerOnY, way.ignoreX(), z);

    static constexpr XNumber least = 0.05_x;
    const auto raised = [](XNumber in, XNumber out) { return VagueRadius{std::max(in, least), std::max(out, least)}; };
    if (row.inDir.size() == 1 && !row.outDir.empty()) return raised(row.inDir[0], row.outDir[0]);
    if (row.inDir.size() != 2 || row.outDir.size() != 2 || row.dis.size() < 2 || row.disX.size() < 4 ||
        row.disY.size() < 4)
        return raised(0, 0);
    const auto share = [](XNumber value, const NumberList& range, size_t from) {
        return XIntMath::InverseLerp(range[from], range[from + 1], value);
    };
    const XNumber far = share(way.magnitude(), row.dis, 0);
    const XNumber byX = share(x, row.disX, motion.isNearerOnX ? 0 : 2),
                  byZ = share(z, row.disY, motion.isNearerOnY ? 0 : 2);
    const auto radius = [&](const NumberList& dir) {
        const auto blend = [&](XNumber w) { return (1 - w) * dir[0] + w * dir[1]; };
        return (1 - far) * std::min(blend(byX), blend(byZ)) + far * dir[1];
    };
    return raised(radius(row.inDir), radius(row.outDir));
}

// ---- at the end ----

/// Who stands behind a goal runs round its net.
void RunTarget::keepOutOfGoal() {
    const GoalDoor& door = man.match->comGround->getDoor(place.x > 0 ? TeamPosition::Right : TeamPosition::Left);
    const DoorPlane &mouth = door.GetForwardPlane(), &back = door.mBackPlane;
    struct Side { XVector2 back, front; };
    const Side sides[] = {{back.pos04.xz(), mouth.pos04.xz()}, {back.pos01.xz(), mouth.pos01.xz()}};
    const auto crosses = [&](XVector2 from, XVector2 to) {
        return Math2D::Point_Cross_SegmentAndSegment(place, point, from, to).has_value();
    };
    const auto beyond = [](XVector2 from, XVector2 corner) { return corner + (corner - from).normalized(); };
    if (crosses(sides[0].back, sides[1].back)) {
        const bool isSecond = XVector2::Distance(point, sides[1].back) < XVector2::Distance(point, sides[0].back);
        point = beyond(sides[!isSecond].back, sides[isSecond].back);
        return;
    }
    const bool isSecond = XIntMath::Abs(sides[0].back.y - place.y) > XIntMath::Abs(place.y - sides[1].back.y);
    for (const Side& side : {sides[isSecond], sides[!isSecond]}) {
        if (!crosses(side.back, side.front)) continue;
        point = beyond(side.back, side.front);
        return;
    }
}

/// He is about to get a pass: no correction may turn him now.
void RunTarget::PassTargetLock() {
    if (!PassTargetShouldLock(man, ball.position2D())) return;
    const XVector2 run = (motion.pFreeMoveTempPointLast - man.lastRenderPosition).xz();
    if (XVector2::Angle(run, point - place) > AIParameterConfig::Singleton().anglePassTargetLock) point = place + run;
}

struct XGoal_FreeMovePre final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const auto done = [this](XVector2 point) {
            mOwner->motionEntity.pFreeMoveTempPoint = point.x0z();
            return XGoalStatusEnum::eAccomplished;
        };
        Player& man = *mOwner;
        Motion& motion = man.motionEntity;
        if (man.type != PlayerType::Player || man.match->GameStateType() == MatchStateEnum::eEntry ||
            man.match->InDeployState())
            return done(motion.pMoveTargetPoint.xz());
        if (man.IsManualControll()) {
            if (IsCanKeepMove(man)) return XGoalStatusEnum::eAccomplished;
            RunTarget run{man, top->freemoveData};
            finish(run);
            run.getPast();
            return done(run.point);
        }

        if (awaitsUser(man)) return done(man.position2D() + 2 * motion.recordVelocity);
        motion.pTargetPointAI = motion.pMoveTargetPoint;
        if (!motion.isLockTargetPointLast && !motion.isLockTargetPoint)
            motion.pLockFreeMoveGoal = man.executionCom.inputGoalType;
        if (motion.isLockTargetPoint) motion.pMoveTargetPoint = motion.pLockFreeMoveTargetPoint;
        if (motion.InertiaMovement == 1 && AIParameterConfig::Singleton().InertiaMoveGoal.Match(man.Goal()))
            motion.pMoveTargetPoint = motion.pMoveTargetPointLast;
        RunTarget run{man, top->freemoveData};
        run.keepClearOfPass();
        run.LookChoosePoint();
        run.AttackCorrectTempTargetPoint();
        run.ProtectPassLineTempPointCorrect();
        run.RunOutTargetPointCorrect();
        run.NeedBlockRelease();
        run.doAvoidPlayerNew();
        run.AvoidBall();
        run.AvoidController();
        finish(run);
        return done(run.point);
    }

    static void finish(RunTarget& run) {
        run.UpdateKeepSpeedDefence();
        run.UpdateKeepSpeedAfterBall();
        run.Vague2PointNear();
        const GroundData& pitch = *run.man.match->groundData;
        if (!contains(config().NoCorrectTempPointList, run.man.Goal())) run.point = pitch.LimitInside(run.point, 0);
        if (pitch.IsOut(run.place)) run.keepOutOfGoal();
        run.PassTargetLock();
    }
};

}  // namespace

static constexpr GoalKind kinds[] = {{XGoalTypeEnum::FreeMovePre, goalClass<XGoal_FreeMovePre>}};
extern const std::span<const GoalKind> freeMoveTargetGoals = kinds;
