// How defenders stand: to the ball, to their goal, and to the man with the ball.
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defenders.h"
#include "match/decisions/team_questions.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/goal_door.h"
#include "match/player/questions.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"

namespace {

// ---- the man whom he marks ----

struct ConditionCheckMyDefenseTargetSpeed {
    CompareType compare = CompareType::GreaterEqual;
    XNumber checkValue;
    bool speedOnAttackDir = false;
    SpeedType speedType = SpeedType::TargetSpeed;
    FIELDS(ConditionCheckMyDefenseTargetSpeed, compare, checkValue, speedOnAttackDir, speedType)
    bool holds(const LeafView& now) const {
        const bool isSteered = now.host.team->GetControllPlayer() == &now.host;
        const Player* const man = isSteered ? now.host.oppTeam->GetControllPlayer() : now.host.executionCom.target;
        if (!man) return false;
        const XVector2 velocity = wanted(*man, now.ball);
        return CompareNumber(speedOnAttackDir ? XVector2::Dot(velocity, GetAttackDir(*man)) : velocity.magnitude(),
                             checkValue, compare);
    }

  private:
    /// Of one who runs freely or with the ball it is known where he wants to go.
    XVector2 wanted(const Player& man, const Football& ball) const {
        const bool hasBall = &man == ball.pLastKickPlayer() && isAtFeet(ball);
        if (!man.IsFreeMoveTypeGoal() && !hasBall) return man.motionEntity.playerRealVelocity.xz();
        const XVector2 way = man.motionEntity.pMoveTargetPoint.xz() - man.position2D();
        return way.normalized() * GetSpeedType(man, speedType);
    }
};

/// The steered one takes so much longer to where he should defend than his helper.
struct ConditionArrivedTimeDefenderVsDefenderHelper {
    CompareType compareType = CompareType::Greater;
    XNumber time = 5;
    FIELDS(ConditionArrivedTimeDefenderVsDefenderHelper, compareType, time)
    bool holds(const LeafView& now) const {
        Player* const steered = now.GetAimPlayer(AimPlayer::DefenceController);
        Player* const helper = now.GetAimPlayer(AimPlayer::DefenderHelper);
        const auto timeOf = [](Player& player) {
            return XVector2::Distance(player.position2D(), GetDefencePointClassic(player)) / GetMSpeed(player);
        };
        return steered && helper && CompareNumber(timeOf(*steered) - timeOf(*helper), time, compareType);
    }
};

// ---- the man with the ball ----

/// He can step in between the ball and the opponent who has it: that one is slow, or stops the ball.
struct ConditionControllerStopDefencer2Ball {
    XNumber speedLimit, stopBallActionSpeedLimit, distance2Opp = 4, angleLimit = 30;
    FIELDS(ConditionControllerStopDefencer2Ball, speedLimit, stopBallActionSpeedLimit, distance2Opp, angleLimit)
    bool holds(const LeafView& now) const {
        Player* const opponent = now.host.oppTeam->GetControllPlayer();
        if (!opponent || now.host.team->GetControllPlayer() != &now.host || !isSlow(*opponent)) return false;
        const XVector2 ball = now.ball.position2D(), place = now.host.position2D(), his = opponent->position2D();
        return XVector2::Angle(place - ball, his - ball) < angleLimit && XVector2::Distance(place, his) < distance2Opp;
    }

  private:
    bool isSlow(Player& opponent) const {
        return opponent.motionEntity.CurSpeedValue < speedLimit ||
               (opponent.isInActionGoal(XGoalTypeEnum::StopBall) &&
                opponent.MotionPredict_VelocityAtEndTime().magnitude() < stopBallActionSpeedLimit);
    }
};

/// Degrees from the way on which the attacker looks at the ball.
struct ConditionBehindBallController {
    XNumber startAngle, endAngle = 90, range = 3;
    FIELDS(ConditionBehindBallController, startAngle, endAngle, range)
    bool holds(const LeafView& now) const {
        const Player* const attacker = now.match.GetAttackTeam()->GetControllPlayer();
        if (!attacker) return false;
        const XVector2 his = attacker->position2D(), toBall = now.ball.position2D() - his;
        const XVector2 way = now.host.position2D() - his;
        const XNumber angle = XVector2::Angle(toBall == XVector2() ? attacker->Forward2D : toBall, way);
        return way.magnitude() < range && startAngle < angle && angle < endAngle;
    }
};

/// An opponent stands right before him, towards the ball: in a strip 2 metres wide and 3 deep.
bool isSightBlocked(const LeafView& now) {
    const XVector2 place = now.host.position2D(), ahead = (now.ball.GetBasePosition() - place).normalized();
    const XVector2 aside = ahead.rotate(90), left = place + aside, right = place - aside;
    const XVector2 farLeft = left + ahead * 3, farRight = right + ahead * 3;
    return std::ranges::any_of(now.host.oppTeam->playerList, [&](const Player* opponent) {
        const XVector2 his = opponent->position2D();
        return Math2D::IsPointInTriangle(his, farLeft, left, right) ||
               Math2D::IsPointInTriangle(his, farLeft, right, farRight);
    });
}

// ---- goal and back line ----

/// 90 for a ball straight before his goal, less the wider it is.
struct ConditionCheckGuardSealingAngle {
    CompareType compare = CompareType::GreaterEqual;
    XNumber checkValue;
    FIELDS(ConditionCheckGuardSealingAngle, compare, checkValue)
    bool holds(const LeafView& now) const {
        const MatchTeam& team = *now.host.team;
        const XVector2 ball = now.ball.position2D(), toGoal = team.OwnDoor->getCenter() - ball;
        return CompareNumber(90 - XVector2::Angle({team.GetBottomLine() - ball.x, 0}, toGoal), checkValue, compare);
    }
};

/// Metres from his back line to where the ball is played, towards the opponents; below 0 behind the line.
struct ConditionCheckDistanceBetweenBallBaseAndMyRealbackLine {
    CompareType compareType = CompareType::Equal;
    XNumber value = 3;
    FIELDS(ConditionCheckDistanceBetweenBallBaseAndMyRealbackLine, compareType, value)
    bool holds(const LeafView& now) const {
        MatchTeam& team = *now.host.team;
        const XNumber toBall =
            now.ball.GetBasePositionWithoutDelayTime().x - GetLineByType(team, LineEnum::BackLineNow);
        return CompareNumber(team.isLeft() ? toBall : -toBall, value, compareType);
    }
};

/// Of some places in the formation he is the nearest to a point before the goal to which defenders run back.
struct ConditionCheckHostNearestFromRegion {
    GoalPositionType positionType{};
    XNumber x;                                         ///< metres that the others have to be nearer
    std::vector<FormationConfig> formationConfig;
    FIELDS(ConditionCheckHostNearestFromRegion, positionType, x, formationConfig)
    bool holds(const LeafView& now) const {
        if (!IsFormationMatch(now.host, formationConfig)) return false;
        const auto& point = now.host.team->runtimeSupply->GetSupplyPointByName(SupplyPointName(int(positionType))).pos;
        const auto way = [&](const Player& player) { return XVector2::Distance(player.position2D(), *point); };
        return point && std::ranges::none_of(now.host.team->playerList, [&](const Player* mate) {
                   return mate != &now.host && IsFormationMatch(*mate, formationConfig) &&
                          way(*mate) + x < way(now.host);
               });
    }
};

/// Nobody on the pitch is still on his way. Asked for others than he is, it holds.
struct ConditionAllTheDefencePlayerHasArrivedPoint {
    TargetPlayerType playerType{};
    CompareType compareType = CompareType::Greater;
    XNumber distance = 1;
    FIELDS(ConditionAllTheDefencePlayerHasArrivedPoint, playerType, compareType, distance)
    bool holds(const LeafView& now) const {
        return !now.MatchTargetPlayer(playerType) ||
               std::ranges::none_of(now.match.playerList, [&](const Player* player) {
                   const XVector2 target = player->motionEntity.pFreeMoveTempPoint.xz();
                   return CompareNumber(XVector2::Distance(player->position2D(), target), distance, compareType);
               });
    }
};

struct ConCheckIamLastDefenceLinePlayer {
    AimPlayer aimPlayer{};
    FIELDS(ConCheckIamLastDefenceLinePlayer, aimPlayer)
    bool holds(const LeafView& now) const {
        const Player* const aim = now.GetAimPlayer(aimPlayer);
        return aim && !teamMatesCanHelp(*aim);
    }
};

}  // namespace

static constexpr Leaf leaves[] = {
    leaf<ConditionCheckMyDefenseTargetSpeed>, leaf<ConditionArrivedTimeDefenderVsDefenderHelper>,
    leaf<ConditionControllerStopDefencer2Ball>, leaf<ConditionBehindBallController>,
    leaf<ConditionCheckGuardSealingAngle>, leaf<ConditionCheckDistanceBetweenBallBaseAndMyRealbackLine>,
    leaf<ConditionCheckHostNearestFromRegion>, leaf<ConditionAllTheDefencePlayerHasArrivedPoint>,
    leaf<ConCheckIamLastDefenceLinePlayer>,

    {"ConditionCheckPlayerSight", [](const LeafView& now) { return isSightBlocked(now); }},
};
extern const std::span<const Leaf> standingLeaves = leaves;
