// The defender whom a side sends at the man with the ball: on which place of the attack's way he stands up to it. The
// run there is the next goal's.
#include "config/settings/defending.h"
#include "config/settings/running.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/pressing_places.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/rules/defending_places.h"
#include "match/running/free_move.h"
#include "match/team/defence_choice.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "modules/defending.h"
#include "modules/goal_tables.h"

namespace {

/// Between the line to which his side drops back and its goal, or off the pitch.
bool CheckOutRange(const Player& owner, XVector2 place) {
    const XNumber line = owner.team->GetDefenseNeedGoBackLine();
    return (owner.team->isLeft() ? place.x < line : place.x > line) || owner.match->groundData->IsOut(place);
}

/// Where the ball is in front of his goal he doesn't let himself be pushed behind his side's line.
XVector2 heldInFront(const Player& owner, XVector2 place, XVector2 front) {
    const bool isNearGoal =
        owner.team->IsInRegion(GroundDataConfig::RegionData::Defense_Get_Line_Point_Area, owner.ball->position2D());
    return isNearGoal && CheckOutRange(owner, place) ? front : place;
}

// ---- he cuts the attack's way, and drops back on it ----

struct XGoal_DefenceControllerMiddleFront final : PositionGoal {
    std::optional<XVector2> target(Player& host) override {
        const Way way = wayOf(host);
        const XVector2 place = host.motionEntity.calculateMovePosition =
            SmoothPosition(host, GetDefencePosition(host, way), way);
        return heldInFront(host, place, way.front);
    }

  private:
    struct Way {
        XVector2 start, dir;
        XNumber ahead;
        XVector2 front;                                ///< so far ahead he stands up to an attack that is there
    };

    static Way wayOf(const Player& host) {
        const auto& formula = AIParameterConfig::Singleton().frontDefenceParam;
        const XVector2 from = GetComeUpPosition(host).defencePoint, dir = GetBlockedDir(*host.team, from);
        const XNumber depth = XIntMath::Abs(from.x - host.team->OwnDoor->getCenter().x);
        const XNumber ahead = XIntMath::Clamp(formula.frontFormulaa * depth + formula.frontFormulab, 0.4_x, 4);
        return {from, dir, ahead, from + dir * ahead};
    }

    /// Who has the ball, or will; null for nobody.
    static const Player* attackerOf(const Player& host) {
        const Football& ball = *host.ball;
        if (host.match->authorityController) return host.match->authorityController;
        if (ball.curVelocity.magnitude() > 15)
            return host.camp == TeamCamp::A ? ball.teamBlastKicker : ball.teamAlastKicker;
        return host.oppTeam->GetPlayer(XGoalHeadTypeEnum::Top_GetBall);
    }

    /// Where he and the attack arrive together, but never before the front, and never beyond the point at which he gets
    /// onto its way.
    static XVector2 GetDefencePosition(Player& host, const Way& way) {
        const Player* const attacker = attackerOf(host);
        const XVector2 place = host.position2D(), behind = way.start + way.dir * 3.5_x,
                       foot = Math2D::PointToLineVertical(place, behind, way.dir);
        const XNumber coming = attacker ? attacker->motionEntity.playerRealVelocity.x : host.ball->curVelocity.x;
        const XNumber approach = coming * way.dir.x > 0 ? XIntMath::Abs(coming) : 0;
        const XNumber gap = XIntMath::Max(XVector2::Distance(foot, way.front) - way.ahead / 2, 0);
        const XVector2 entry =
            foot + (way.front - foot).normalized() * XIntMath::Clamp(gap * (7 - approach) / 7, 0, gap);
        const XNumber aside = XVector2::Distance(place, entry);

        bool& hasArrived = host.defenseMiddleFrontIsArriveLine;
        hasArrived = aside < (hasArrived ? 0.8_x : 0.4_x);
        if (hasArrived && host.SpeedValue <= 2) return way.front;
        const std::optional<XNumber> meets = metresToMeeting(attacker, way, XVector2::Distance(place, behind), aside);
        if (!meets) return way.front;
        const XVector2 line = way.front + way.dir * *meets;
        const XVector2 first = XVector2::Dot(way.front - entry, way.dir) < 0 ? entry : way.front;
        if (XVector2::Dot(line - first, way.dir) < 0) return first;
        return host.match->groundData->IsOut(line) ? way.front : line;
    }

    /// From the front on. Nothing when he can't get there in time.
    static std::optional<XNumber> metresToMeeting(const Player* attacker, const Way& way, XNumber distance,
                                                  XNumber aside) {
        const XNumber square = distance * distance - aside * aside;
        if (square < 0) return {};
        const XNumber along = XIntMath::Sqrt(square), own = FreeMoveConfig::Singleton().FreeMoveSpeedUpSpeed;
        XNumber speed = 5;
        if (attacker) {
            const Motion& motion = attacker->motionEntity;
            speed = XVector2::Dot((motion.playerRealVelocity.normalized() * motion.lastAveSpeed).xz(), way.dir);
        }
        const XNumber faster = speed * speed - own * own;
        const XNumber discriminant = 4 * speed * speed * along * along - 4 * faster * (aside * aside + along * along);
        if (discriminant < 0) return {};
        const XNumber root = XIntMath::Sqrt(discriminant), middle = 2 * speed * along;
        const XNumber time = XIntMath::Max((middle + root) / (2 * faster), (middle - root) / (2 * faster));
        return time > 0 ? speed * time : 0;
    }

    /// Near him a new point turns him little by little, so that he does not stagger after each touch of the dribbler.
    static XVector2 SmoothPosition(const Player& host, XVector2 next, const Way& way) {
        const auto& formula = AIParameterConfig::Singleton().frontDefenceParam;
        const XVector2 place = host.position2D(), toNext = next - place;
        if (toNext.magnitude() >= formula.currentDistance) return next;
        // Any point of a piece of the attack's way would do as well.
        const XVector2 dir = way.dir.normalized(), ahead = next + dir;
        const XNumber toStart = XVector2::Distance(next, way.start);
        const XVector2 back = next - (toStart < 1.4_x ? dir * (toStart - 0.4_x) : dir);
        const XVector2 run = host.motionEntity.playerRealVelocity.xz();
        const XVector2 velocity = run == XVector2::zero ? host.Forward2D : run;
        const XVector2 last = host.motionEntity.pMoveTargetPoint.xz(), toLast = last - place;
        const XNumber turn = XVector2::Angle(velocity, toNext);
        if (turn > 90 || !Math2D::Point_Cross_SengmentAndLine(ahead, back, last, toLast))
            return XVector2::Angle(velocity, ahead - place) < XVector2::Angle(velocity, back - place) ? ahead : back;
        if (turn <= formula.insideAngle) {
            const auto meets = Math2D::Point_Cross_SengmentAndLine(ahead, back, place, velocity);
            return meets && XVector2::Distance(*meets, next) <= formula.ignoreInsideDis ? next : last;
        }
        const XNumber limit =
            formula.insideAngle * XVector2::Angle180(toLast, toNext) / XVector2::Angle(toLast, toNext);
        return Math2D::Point_Cross_LineAndLine(place, toLast.Rotate(limit), next, way.dir)
            .value_or(place + velocity.normalized().Rotate(limit) * toNext.magnitude());
    }
};

// ---- he comes up to the attacker, and stays at him ----

/// He gains on the attacker, more than a little when he has just begun to; or the attacker stands.
bool closesIn(const Player& owner, const Player& attacker, bool isFirst) {
    const XVector2 his = attacker.motionEntity.recordVelocity;
    const XNumber speed = his.magnitude();
    return speed == 0 || XVector2::Dot(owner.motionEntity.recordVelocity, his) / speed - speed >= (isFirst ? 1 : 0.2_x);
}

/// Comes nearer step by step while he gains on him.
struct XGoal_DefenceControllerComeUp final : PositionGoal {
    void onEnter() override {
        Execution& execution = mOwner->executionCom;
        execution.comeupDistance = GetComeUpPosition(*mOwner).y;
        execution.comeupTime = mOwner->match->realTimePassed;
    }
    std::optional<XVector2> target(Player& host) override {
        const Player* const attacker = host.oppTeam->mainMarkedPlayer;
        if (!attacker) return {};
        const FrontPosition front = GetComeUpPosition(host);
        const XVector2 fp = GetControllerFP(*host.match).controllerFP, place = host.position2D();
        const bool isFirst = host.match->realTimePassed == host.executionCom.comeupTime;
        XNumber& distance = host.executionCom.comeupDistance;
        if (closesIn(host, *attacker, isFirst)) {
            distance = XIntMath::Clamp(distance - 0.2_x, 2, 4);
        } else if (XVector2::Distance(Math2D::PointToLineVertical(place, fp, front.attackDir), place) >=
                   (isFirst ? 1.5_x : 3)) {
            distance = front.y;
        }
        const XVector2 point = host.motionEntity.calculateMovePosition = fp + front.attackDir * distance;
        return GetAvoidDefenceControllerCorrect(host, heldInFront(host, point, front.place()));
    }
};

struct XGoal_DefenceControllerKeepClose final : PositionGoal {
    void onEnter() override {
        Execution& execution = mOwner->executionCom;
        execution.keepCloseDistance = 2;
        execution.keepCloseTime = mOwner->match->realTimePassed;
    }
    std::optional<XVector2> target(Player& host) override {
        const Player* const attacker = host.oppTeam->mainMarkedPlayer;
        if (!attacker) return {};
        XNumber& distance = host.executionCom.keepCloseDistance;
        if (closesIn(host, *attacker, host.match->realTimePassed == host.executionCom.keepCloseTime))
            distance = XIntMath::Clamp(distance - 0.2_x, 0.8_x, 2);
        const XVector2 fp = GetControllerFP(*host.match).controllerFP;
        return host.motionEntity.calculateMovePosition =
                   GetAvoidDefenceControllerCorrect(host, fp + attacker->team->GetAttackDir(fp) * distance);
    }
};

// ---- he blocks his way ----

struct XGoal_DefenceControllerBlock final : PositionGoal {
    bool isLastFPPredictDir = false;
    FIELDS(XGoal_DefenceControllerBlock, isLastFPPredictDir)
    void onEnter() override { isLastFPPredictDir = false; }

    std::optional<XVector2> target(Player& host) override {
        const Player* const attacker = host.oppTeam->mainMarkedPlayer;
        if (!attacker) return {};
        const RuntimeDefenderBlocker& sent = *host.team->runtimeDefenderBlcoker;
        if (sent.cutsOff == &host) return host.motionEntity.calculateMovePosition = sent.cutOffPlace;
        if (sent.covers == &host) return host.motionEntity.calculateMovePosition = sent.coverPlace;
        const ControllerForwardPoint& look = GetControllerFP(*host.match);
        const XNumber speed = attacker->motionEntity.playerRealVelocity.magnitude();
        const XVector2 fp = look.controllerFP + look.controllerFPreferDir * 0.1_x * speed;
        const XVector2 attack = attacker->team->GetAttackDir(fp);
        const XVector2 first = fp + attack * 0.8_x, meets = GetLinePos(host, *attacker, GetMSpeed(host), attack, first);
        const MatchTeam& team = *host.team;
        const DefendedGoal goal{team.OwnDoor->getCenter(), team.GetForwardDir(), team.GetBottomLine()};
        const XVector2 point =
            CorrectExact(host, *attacker, look.controllerFPreferDir,
                         blockingPoint(host.position2D(), first, attack, meets, goal), isLastFPPredictDir);
        return host.motionEntity.calculateMovePosition =
                   GetAvoidDefenceControllerCorrect(host, atLeastAhead(point, fp, attack));
    }
};

/// On the attack's way, level with his own place in the formation unless he is there already.
struct XGoal_DefenceControllerBlockInBase final : PositionGoal {
    bool isBasic_proj = false;
    FIELDS(XGoal_DefenceControllerBlockInBase, isBasic_proj)

    std::optional<XVector2> target(Player& host) override {
        const Player* const attacker = host.oppTeam->mainMarkedPlayer;
        if (!attacker) return {};
        const XVector2 fp = GetControllerFP(*host.match).controllerFP,
                       attack = attacker->team->GetAttackDir(GetBasePosition(*attacker));
        const XVector2 base = Math2D::PointToLineVertical(GetBasePosition(host), fp, attack),
                       now = Math2D::PointToLineVertical(host.positionAfter200ms.xz(), fp, attack);
        isBasic_proj = XVector2::Distance(base, now) > (isBasic_proj ? 0.4_x : 2);
        return GetAvoidDefenceControllerCorrect(host, isBasic_proj ? base : now);
    }
};

// ---- the ball is on its way to somebody ----

/// Into the pass, at the first point that he reaches before it.
std::optional<XVector2> goIntoPass(Player& host) {
    const Football& ball = *host.ball;
    XVector2& point = host.motionEntity.calculateMovePosition;
    point = GetComeUpPosition(host).place();
    if (ball.LastKickType() != BallKickType::Pass && ball.LastKickType() != BallKickType::PassThrough) return point;

    const XVector2 place = host.position2D(), from = ball.position2D(), end = ball.lastKickParam.targetPoint2D();
    const Motion& motion = host.motionEntity;
    const auto* const known = FreeMoveTypeMoudle::Instance().GetConfigByMoveType(motion.moveType);
    const XNumber speed = (known ? known : motion.openingConfig)->GetSpeedNormal(MoveState::ForwardMove);
    const auto isThereFirst = [&](XVector2 spot) {
        return XVector2::Distance(place, spot) / speed <= ball.GetBallRunTimeByDistance(XVector2::Distance(from, spot));
    };
    if (XVector2::Distance(place, end) / speed >= ball.GetBallRunTimeByDistance(XVector2::Distance(from, end)))
        return point;
    const XVector2 foot = Math2D::PointToLineVertical(place, from, end - from);
    if (XVector2::Distance(place, foot) <= 0.4_x && XVector2::Dot(foot - from, end - foot) < 0) return point = place;
    XVector2 start = ball.positionAfter200ms.xz();
    for (int halvings = 0; halvings < 6; ++halvings) {
        const XVector2 middle = (start + end) / 2;
        if (isThereFirst(middle)) return point = middle;
        start = middle;
    }
    return point = end;
}

/// A ball that rolls freely at a middling speed can be won: the second child goes for it.
int DefenceControllerBallSpeed(Player& host) {
    const auto& formula = AIParameterConfig::Singleton().frontDefenceParam;
    const XNumber speed = host.ball->curVelocity.magnitude();
    return formula.downThreshold <= speed && speed <= formula.upThreshold && !host.match->authorityController &&
           !host.ball->IsHighBallNow;
}

/// A pass runs past him from behind: he cuts its way instead of chasing the man who played it.
struct XGoal_DefenceShortCrossTrackBallDefence final : XBaseIfElseGoal {
    bool isInGoal = false;
    FIELDS(XGoal_DefenceShortCrossTrackBallDefence, isInGoal)
    void onEnter() override { isInGoal = false; }
    void onExcute() override {}

    bool onCheckCondition() override {
        const Player* const kicker = ball->pLastKickPlayer();
        if (!kicker || !isPassedBehindHim()) return isInGoal = false;
        const XVector2 point = ball->GetVerticalPos(mOwner->position2D(), true);
        if (!Math2D::PointToLineSegmentVertical(point, {ball->lastKickData.lastKickPos.xz(), kicker->position2D()}))
            return false;                              // but the next answer is as generous as before
        mOwner->motionEntity.pMoveTargetPoint = point.x0z();
        return isInGoal = true;
    }

  private:
    bool isPassedBehindHim() const {
        const BallKickType kick = ball->LastKickType();
        const Player* const passer = mOwner->oppTeam->GetControllPlayer();
        const bool isPass = kick == BallKickType::Pass || kick == BallKickType::PassThrough ||
                            (passer && (passer->isInActionGoal(XGoalTypeEnum::PassKick) ||
                                        passer->isInActionGoal(XGoalTypeEnum::PassThrough)));
        const bool isFast =
            TransMoveActionData2Module::GetFreeMoveSpeedType(mOwner->SpeedValue) > FreeMoveSpeedType::Mid;
        const XVector2 ahead = mOwner->Forward2D;
        return isPass && (isInGoal || isFast) &&
               XVector2::Angle(mOwner->position2D() - ball->position2D(), ahead) <= (isInGoal ? 100 : 85) &&
               XVector2::Angle(ball->curVelocity.xz(), ahead) >= (isInGoal ? 50 : 60);
    }
};

/// The dribbler has turned the ball: for a moment the presser still goes where he went. DRAWS, if the settings say that
/// both men's skills matter.
struct XGoal_DefenceReactionTime final : XBaseIfElseGoal {
    XNumber state_lookBreak;                           ///< match time until which he has seen through this touch
    FIELDS(XGoal_DefenceReactionTime, state_lookBreak)

    bool onCheckCondition() override {
        const XNumber now = mOwner->match->realTimePassed;
        const Player* const dribbler = mOwner->oppTeam->GetControllPlayer();
        if (state_lookBreak >= now || !dribbler ||
            !InCollection(mOwner->executionCom.pLastRunningHeadGoalType, HeadGoalType::DefenceControlelr))
            return false;
        const Area3DDataConfigItem* const touch = dribbler->getCurA3dCfg();
        if (!touch || !touch->isDribble()) return false;
        const XNumber turn = XVector2::Angle(dribbler->motionEntity.angle_execute_dir, dribbler->GetBallDirInEye());
        if (turn < DefenceConfig::Singleton().conf_reaction.n) return false;

        const XNumber since = dribbler->CurMotionTime();
        const XNumber reaction = DefendModule::Instance().GetInterpolation(
            touch->id, dribbler->parameter(Player::pAnim_DribbleDirection),
            dribbler->parameter(Player::pAnim_Dribble_X), dribbler->parameter(Player::pAnim_Dribble_Y));
        if (since <= XIntMath::Max(reaction + shiftBySkill(*dribbler), SyncSetting::ms066)) return true;
        state_lookBreak = now + touch->totalLen - since;
        return false;
    }

  private:
    XNumber shiftBySkill(const Player& dribbler) const {
        if (!DefenceConfig::Singleton().Open_ReactionProperty) return 0;
        const XNumber share =
            PropertyFaircounterforce1::calValue(mOwner->property->GetPropertyValue(PropertyType::mark),
                                                dribbler.property->GetPropertyValue(PropertyType::dribble));
        const bool isQuick = XRandom::Success(share * 100);  // drawn even between equals
        const bool areEqual = 0.4_x <= share && share <= 0.6_x;
        return areEqual ? 0 : isQuick ? -SyncSetting::ms066 : SyncSetting::ms066;
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::DefenceControllerMiddleFront, goalClass<XGoal_DefenceControllerMiddleFront>},
    {XGoalTypeEnum::DefenceControllerBallSpeed, DefenceControllerBallSpeed},
    {XGoalTypeEnum::DefenceControllerBall, goIntoPass},
    {XGoalTypeEnum::DefenceControllerComeUp, goalClass<XGoal_DefenceControllerComeUp>},
    {XGoalTypeEnum::DefenceControllerBlock, goalClass<XGoal_DefenceControllerBlock>},
    {XGoalTypeEnum::DefenceControllerKeepClose, goalClass<XGoal_DefenceControllerKeepClose>},
    {XGoalTypeEnum::DefenceControllerBlockInBase, goalClass<XGoal_DefenceControllerBlockInBase>},
    {XGoalTypeEnum::DefenceReactionTime, goalClass<XGoal_DefenceReactionTime>},
    {XGoalTypeEnum::DefenceShortCrossTrackBallDefence, goalClass<XGoal_DefenceShortCrossTrackBallDefence>},
};

}  // namespace

extern const std::span<const GoalKind> pressingGoals = kinds;
