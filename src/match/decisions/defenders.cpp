// Which defender does what.
#include "match/decisions/defenders.h"

#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/rules/helper_choice.h"
#include "match/running/arrival.h"
#include "match/shove.h"
#include "match/team/defence_choice.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;

// ---- choosing one ----

namespace {

// Supplies HelperChoice with the judgements it chooses by, as static functions bound at compile
// time. Where a member has the same name as the free function it wraps, the leading :: is needed:
// without it the call would find the member itself and recurse without end.
struct Judge : FullMode {
    static XVector2 basePosition(const Player& player) { return GetBasePosition(player); }
    static XVector2 attackSideDir(const Player& player) { return getAttackSideDir(player); }
    static bool isCentralBack(const Player& player) { return IsMiddleBacker(player); }
    static XVector2 getValidDefenceTargetPos(const Player& player) { return ::getValidDefenceTargetPos(player); }
    static XVector2 runTarget(const Player& player) { return player.motionEntity.pFreeMoveTempPoint.xz(); }
    static bool CheckHas(Player& player) { return ::CheckHas(player); }
    static bool CheckCanBe(Player& player) { return ::CheckCanBe(player); }
    static bool CanDefend_Fp(Player& player, XVector2 fp) { return ::CanDefend_Fp(player, fp); }
    static bool canMeet(Player& player, XVector2 fp) {
        return DefenderCanMeetToManualDefenceClassicalPoint(player, fp, true);
    }
    static int defenceLevel(Player& player) { return getValidDefenceLevel(player); }
    // The effective area is asked first and is enough on its own. Only when it fails must he both
    // be at his minLevel and be able to meet the attack, so canMeet, which writes its answer, does
    // not run on each call.
    static bool stands(Player& player, XVector2 fp) {
        return ::CheckHas(player) ||
               (getValidDefenceLevel(player) == player.validDefencer.minLevel && canMeet(player, fp));
    }
    // Handed out by reference, so that the choosing code can both read the last answer and store
    // the new one in the player.
    static bool& isFpInAreaLast(Player& player) { return player.motionEntity.isFpInAreaLast; }
    static bool isInDuel(const Player& player) { return ::isInDuel(player); }
    static bool hasMarked(const Player& player) {
        return &player == player.team->futureControllerInAtt ||
               player.executionCom.target == player.oppTeam->mainMarkedPlayer;
    }

    static XVector2 focus(const MatchTeam& team) { return GetControllerFP(*team.match).controllerFP; }
    // How far the ball's base position has moved since the previous one; both are taken without
    // delay time, so that they compare like with like.
    static XNumber ballMove(const MatchTeam& team) {
        const Football& ball = *team.match->ball;
        return XVector2::Distance(ball.GetBasePositionWithoutDelayTime(), ball.GetLastBasePositionWithoutDelayTime());
    }
    static bool cannotDefend(MatchTeam& team, Player& steered, XVector2 fp) {
        return calConditionDefenderCannotDefence(team, steered, fp, team.oppTeam->GetAttackDir(fp),
                                                 team.match->ball->GetBasePositionWithoutDelayTime());
    }
    static int helperDistance(const MatchTeam& team) { return team.autoDiff().defenderHelperDis; }
    /// The blocker stands before him.
    static bool isBlocked(const MatchTeam& team, XVector2 fp) {
        // The goalkeeper is only fetched to be left out of the test. That test comes first in the
        // condition and writes its answers even when there is no blocker. The blocker counts only
        // while his goal is Top_DefenderBlock and his soon position is within 3 of fp across the
        // pitch: with fp.y at 10, 12.5 passes and 13.5 does not.
        const Player* const keeper = team.GetFormationPlayerCurrent(FormationPoint::Zero);
        const Player* const blocker = team.runtimeDefenderBlcoker->GetDefenderBlocker();
        return IsEffectivelyDefended(*team.match, keeper, AreaEffectively::Has) && blocker &&
               blocker->Goal() == Top_DefenderBlock && XIntMath::Abs(fp.y - ::soon(*blocker).y) <= 3;
    }
};
using Choice = HelperChoice<Judge>;

}  // namespace

XVector2 getValidDefenceTargetPos(const Player& player) {
    const MatchTeam& team = *player.team;
    const bool isWanted = &player == team.GetControllPlayer() || &player == team.futureController ||
                          &player == team.PassHighFutureController;
    // Those who are steered or about to be are judged by where they are now. Somebody else in a
    // free move is judged by where he is heading, since he will be there shortly.
    return isWanted || !player.IsFreeMoveTypeGoal() ? player.position2D() : player.motionEntity.pMoveTargetPoint.xz();
}

XNumber GetL(const Player& player, const Player* last, XVector2 point, bool useBasePoint) {
    return Choice::GetL(player, last, point, useBasePoint);
}

Player* DefenderBestDisPalyer(const std::vector<Player*>& list, const std::vector<Player*>* preferred, Player* last,
                              XVector2 point, bool useBasePoint) {
    return Choice::DefenderBestDisPalyer(list, preferred, last, point, useBasePoint);
}

Player* OldBestPlayer2(const std::vector<Player*>& list, Player* last) {
    const auto offPlace = [](const Player& player) {
        return XIntMath::Abs(GetBasePosition(player).y - soon(player).y);
    };
    Player* const best = least(list, [&](Player& player) -> std::optional<XNumber> { return offPlace(player); });
    // Finding last in the list also proves that the list is not empty, so best can be dereferenced
    // below.
    if (!last || last == best || !contains(list, last)) return best;
    // Keeps the last choice unless the new one gains at least the loyalty margin, which stops the
    // role from flipping between two nearly equal men. With last 5 off his place and best 4, last
    // stays if loyalty(5) is more than 1.
    return offPlace(*last) - offPlace(*best) < loyalty(offPlace(*last)) ? last : best;
}

bool IsExactAccess(const Player& player) { return Choice::IsExactAccess(player); }

bool IsMainMarker(const MatchTeam& team) {
    const Player* const steered = team.GetControllPlayer();
    return steered && steered->executionCom.passTarget &&
           InCollection(steered->executionCom.mCurrentActionGoalType, ChildGoalType::IsPassOrThrough);
}

void ActionChangeController(MatchTeam& team) { Choice::ActionChangeController(team); }
void ActionChangeOldDefenderHelper(MatchTeam& team, Player* lastDefenderHelper) {
    Choice::ActionChangeOldDefenderHelper(team, lastDefenderHelper);
}

// ---- high balls ----

void HighBallSwitch(MatchTeam& team, Football& ball) {
    // Cleared before any early return, so a choice from an earlier frame cannot survive;
    // NeedHighBallSwitch does nothing while this is null.
    team.PassHighFutureController = nullptr;
    const Player *const passer = team.oppTeam->GetControllPlayer(), *const marked = team.oppTeam->mainMarkedPlayer;
    // The takeover is prepared only while the man steered at the time of the pass is still
    // steered. Once somebody else is, that choice stands.
    if (!passer || !marked || team.GetControllPlayer() != team.PassTimeDefenceController) return;
    const bool isPlayedHigh = passer->Goal() == Top_PassHigh || passer->Goal() == Top_PassThroughHigh;
    // Either the ball already counts as high, or the passer's goal is a high pass and the last
    // kick was meant for the marked man.
    if (!ball.IsHighBallNow && !(isPlayedHigh && ball.lastKickParam.receiverID == marked->ID)) return;

    const XVector2 his = soon(*marked), way = marked->motionEntity.pMoveTargetPoint.xz() - his;
    // With 0.6 or less left to run, the direction is passed as zero. A remaining way of (3, 4)
    // gives (0.6, 0.8), while (0.3, 0.4) is only 0.5 long and gives zero.
    team.PassHighFutureController =
        Choice::highBallDefender(team, his, way.magnitude() > 0.6_x ? way.normalized() : XVector2());
}

bool NeedHighBallSwitch(MatchTeam& team, Football& ball) {
    Player* const next = team.PassHighFutureController;
    const XNumber sinceKick = team.match->realTimePassed - ball.lastBeKickedTime;
    if (!next || !ball.IsHighBallNow || sinceKick < 0.4_x || team.GetControllPlayer() != team.PassTimeDefenceController)
        return false;
    XNumber fall;
    const XVector2 landing = ball.GetBouncePointByIndex(0, fall);
    // fall is compared with the time since the kick. If the ball lands at 2 and he needs 1.2 to
    // get there, he must go once 0.8 less the ms333 allowance has passed.
    const bool mustRun =
        sinceKick >= fall - getFreemoveArriveTimeTableAndSpeed(*next, landing, true) - SyncSetting::ms333;
    // Worked out even if mustRun already holds, because the call also updates the player's stored
    // flag, which the next call starts from.
    const bool mustBrake = IsConditionInNeedStopArea(*next, next->position2D(), GetDefencePointClassic(*next), false,
                                                     next->motionEntity.isConditionInNeedStopArea);
    const Player* const attacker = team.oppTeam->mainMarkedPlayer;
    // An attacker this slow is waiting for the ball, so the switch need not wait for the last
    // moment.
    const bool waits = attacker && attacker->motionEntity.realVelocity.magnitude() <= 3;
    if (!mustRun && !mustBrake && !waits) return false;
    team.SetControllPlayer(next);
    team.defenceSwitchType = 3;
    return true;
}

bool NoManualSwitchInHighBall(MatchTeam& team, const Football& ball, XNumber height) {
    const PredictEquation* const flight = ball.GetPredictEquation(0);
    if (!ball.IsHighBall(flight) || ball.GetCurrentKickMaxY() <= height) return false;
    const Player* const steered = team.GetControllPlayer();
    const bool isDown = ball.curVelocity.y < 0 && ball.position.y < height;
    if (isDown && steered && XVector2::Distance(steered->position2D(), GetControllerFP(*team.match).controllerFP) < 2)
        return false;
    // Only asks whether somebody better exists and steers nobody. Null, which also comes back when
    // nobody is steered, keeps the switch blocked.
    return !updateController_ByValid(team);
}

// Searches in two passes: first for a better level than the steered man's, or the same level but
// clearly nearer; then, if the level improved, for somebody of that new level who is clearly
// nearer than the first pick. Lower levels are better. It returns the candidate without steering
// him, and null if nobody qualifies.
Player* updateController_ByValid(MatchTeam& team) {
    Player* const steered = team.GetControllPlayer();
    const Player* const attacker = team.match->GetAttackTeam()->GetControllPlayer();
    if (!steered || (attacker && attacker->motionEntity.AttackFutureController())) return nullptr;
    const XVector2 fp = GetControllerFP(*team.match).controllerFP;
    // The gain must be 40 percent of the old distance, but at least 2 and at most 6. From 10 one
    // must be at 6 or less, from 3 at 1 or less, from 20 at 14 or less.
    const auto isClearlyNearer = [](XNumber old, XNumber distance) {
        return old - distance >= XIntMath::Clamp(0.4_x * old, 2, 6);
    };
    const auto distanceNow = [&](const Player& player) {
        return XVector2::Distance(player.position2D(), fp) * Choice::common_a(player, fp, false, true);
    };
    // A steered goalkeeper gets the worst possible level, so that a defender of any ordinary level
    // beats him.
    const int level = steered->IsGk() ? INT32_MAX : getValidDefenceLevel(*steered);
    const XNumber own = distanceNow(*steered);

    Player* best = nullptr;
    int bestLevel = level;
    XNumber leastWay = XNumber::MaxValue, leastDistance = XNumber::MaxValue;
    for (Player* player : team.playerList) {
        if (player == steered || player->IsGk() || team.match->amIAssignedWallPlayer(*player)) continue;
        const int his = getValidDefenceLevel(*player);
        const XNumber way =
            XVector2::Distance(getValidDefenceTargetPos(*player), fp) * Choice::common_a(*player, fp, true, true);
        const XNumber distance = distanceNow(*player);
        // Among better levels the lowest wins, and ties go to the shortest weighted way from where
        // each counts as standing, not from where he is now.
        const bool isBetter = his < level && (his < bestLevel || (his == bestLevel && way < leastWay));
        // Open only until somebody of a better level is found; after that bestLevel differs from
        // level and mere nearness no longer counts.
        const bool isNearer =
            his == level && bestLevel == level && isClearlyNearer(own, distance) && distance < leastDistance;
        if (!isBetter && !isNearer) continue;
        best = player;
        bestLevel = his;
        leastWay = way;
        leastDistance = distance;
    }
    // A pick of the steered man's own level has already passed the nearness test, so the second
    // pass would add nothing.
    if (!best || bestLevel == level) return best;
    // Of those who stand as well somebody may be much nearer.
    Player* nearest = best;
    XNumber least = distanceNow(*best);
    for (Player* player : team.playerList) {
        if (player == steered || player == best || player->IsGk() || getValidDefenceLevel(*player) != bestLevel)
            continue;
        const XNumber distance = distanceNow(*player);
        // The margin is measured from the first pick, while least tracks the nearest so far. With
        // the first pick at 10, a man at 5.5 replaces him, one at 7 does not, and a later one at 5
        // replaces the man at 5.5.
        if (distance >= least || !isClearlyNearer(leastDistance, distance)) continue;
        nearest = player;
        least = distance;
    }
    return nearest;
}
