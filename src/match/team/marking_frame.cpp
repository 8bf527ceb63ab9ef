// Who marks whom in the match: see match/rules/marking_frame.h.
#include "match/rules/marking_frame.h"

#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/defenders.h"
#include "match/decisions/supporters.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/rules/defence_areas.h"
#include "match/team/defence_choice.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

using enum XGoalHeadTypeEnum;

namespace {

// Gives the shared marking rules the full match's answers about men, areas and the ball. It has no
// state of its own; what has to last is kept in the players and in the marking objects.
struct Judges {
    using Mode = FullMode;

    // The leading colons reach the free function. Without them the method would find itself and
    // call itself without end, and so would CanDefenceNoBallPlayer below.
    static XVector2 soon(const Player& player) { return ::soon(player); }
    static XVector2 basePosition(const Player& player) { return GetBasePosition(player); }
    static XVector2 attackDir(const Player& player) { return GetAttackDir(player); }
    static bool runsForGoal(const Player& player) {
        return player.Goal() == Top_SupplyCross || player.Goal() == Top_SupplyPuncture;
    }
    struct Run { XVector2 way; XNumber speed; };
    static Run run(const Player& player) {
        const XVector2 velocity = player.motionEntity.recordVelocity;
        return {velocity, velocity.magnitude()};
    }
    // The attack score goes into the pass score, so the result covers both how he threatens and
    // how he can be reached.
    static XNumber danger(Player& player) { return passScore(player, attackScore(player)); }
    static bool isBack(const Player& player) { return IamDF(player); }
    static bool isCentralBack(const Player& player) { return IsMiddleBacker(player); }
    static bool hasLostPosition(const Player& player) { return HasLostedPosition(player); }
    static bool hasOtherJob(const Player& player);
    static bool CanDefenceNoBallPlayer(const Player& attacker, Player& defender) {
        return ::CanDefenceNoBallPlayer(attacker, defender);
    }
    // For a player who may be changed this is a reference, so a rule can write the mark straight
    // into him; the const form below hands out a copy.
    static auto& keepsHisMan(Player& player) { return player.motionEntity.keepDefenceNoneController; }
    static auto keepsHisMan(const Player& player) { return player.motionEntity.keepDefenceNoneController; }
    // Both areas are worked out once for a defender and can then be tested against many attackers.
    // A new man must be in the triggering area, his own man in the other one.
    struct Reach {
        DefenceAreaResult triggering, dispense;
        Reach(const MatchTeam& team, const Player& defender)
            : triggering(team.GetPlayerDefenceTriggeringArea(defender)),
              dispense(team.GetPlayerDefenceDispenseArea(defender)) {}
        bool holds(XVector2 attacker, bool isHis) const { return (isHis ? dispense : triggering).CheckIn(attacker); }
    };

    static XNumber ballMove(const MatchTeam& team) {
        const Football& ball = *team.match->ball;
        return XVector2::Distance(ball.GetLastBasePositionWithoutDelayTime(), ball.GetBasePositionWithoutDelayTime());
    }
    static XVector2 focus(const MatchTeam& team) { return GetControllerFP(*team.match).controllerFP; }
    static bool leavesOffside(XNumber inFront, XNumber more) {
        const DefenceConfig& config = DefenceConfig::Singleton();
        // The second argument lowers the threshold: with 3 m configured and 1 given, he leaves
        // from just over 2 m.
        return inFront > config.runtimeDefenseDeployByOffsideData_dis_RealBackLineToNeedGoBackLine - more;
    }

    static XNumber score(const InterpolationConfig& by, XNumber length, XNumber away, XNumber aside) {
        // The factors are multiplied before the curve is read, so a zero in one of them outweighs
        // the other two.
        return by.GetInterpolation(length * away * aside);
    }
    static bool prefersSecond(const MatchTeam& team, const Player& attacker, const Player& leader, const Player& second,
                              bool isClose, bool staysClose);
};

/// He is steered, or defends against the man with the ball.
bool Judges::hasOtherJob(const Player& player) {
    const MatchTeam& team = *player.team;
    const Football& ball = *player.ball;
    if (player.IsGk() || &player == team.GetControllPlayer()) return true;
    // The helper counts as busy only while the ball is at somebody's feet and his goal shows that
    // he is closing in. With manual help he must also be the team's old best player.
    if (&player == team.defenderHelper && isAtFeet(ball) &&
        (player.Goal() == Top_SideDefence || (player.Goal() == Top_ManualDefenceHelp && &player == team.oldBestPlayer)))
        return true;
    const RuntimeDefenderBlocker& sent = *team.runtimeDefenderBlcoker;
    // These two are busy under this one goal only; with another goal the tests below can still
    // find them so.
    if ((&player == sent.cutsOff || &player == sent.covers) && player.Goal() == Top_DefenceControllerBlock) return true;
    // Under Top_DefenderBlock he is busy only while his point type is 0; with another value he
    // stays available for marking. The other two goals have no such condition.
    return (&player == sent.GetDefenderBlocker() || &player == team.FutureControllerFirstPlayer) &&
           ((player.Goal() == Top_DefenderBlock && player.motionEntity.noControllerMatchPointType == 0) ||
            player.Goal() == Top_ManualDefence || player.Goal() == Top_DefenceControllerBlock);
}

/// He had the man and still reaches him, or he stands in between.
bool Judges::prefersSecond(const MatchTeam& team, const Player& attacker, const Player& leader, const Player& second,
                           bool isClose, bool staysClose) {
    const XVector2 his = attacker.position2D();
    const XNumber first = leader.position2D().y, other = second.position2D().y;
    const DefenceAreaResult area = team.GetPlayerDefenceActiveArea(second);
    // All comparisons run across the pitch. With the leader at 0, the second man at 6 and the
    // attacker at 4, the attacker is on the second man's side, between both and nearer to him. At
    // 8 he is no longer between them, but still on that side and nearer.
    const bool isSameSide = (other >= first && his.y >= first) || (other < first && his.y < first);
    const bool isBetween = (his.y >= other && other >= first) || (his.y < other && other < first);
    const bool isNearer = XIntMath::Abs(his.y - other) <= XIntMath::Abs(his.y - first);
    // Staying close allows 2 m around the second man's area, or the nearer place on the same side.
    // Being close allows 1 m, or an attacker between the two, even if the leader is nearer to him.
    return (staysClose && (area.CheckInExtend(his, 2) || (isSameSide && isNearer))) ||
           (isClose && (area.CheckInExtend(his, 1) || isBetween));
}

}  // namespace

// The steps and their order belong to the shared rule; this joins them with the answers above and
// the data kept here.
void RuntimeDefenseDeployByOffsideData::LogicUpdate() { OutOfLine<Judges>{*this}.update(); }
void RuntimeDefenseMatrixData::LogicUpdate() { Matrix<Judges>{*this}.update(); }
