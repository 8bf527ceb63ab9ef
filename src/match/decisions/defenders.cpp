// Which defender does what.
#include "match/decisions/defenders.h"

#include "config/settings/defending.h"
#include "core/lists.h"
#include "game/match/game_match.h"
#include "match/ball/ball_predictor.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/targets.h"
#include "match/pitch/goal_door.h"
#include "match/player/arrival.h"
#include "match/player/questions.h"
#include "match/shove.h"
#include "match/team/defence_choice.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;
using GroundDataConfig::RegionData;

static XVector2 soon(const Player& player) { return player.positionAfter200ms.xz(); }

/// Who has a job keeps it until another one is better by so much.
static XNumber loyalty(XNumber score) { return XIntMath::Clamp(0.2_x * score, 2, 6); }

// ---- choosing one ----

XVector2 getValidDefenceTargetPos(const Player& player) {
    const MatchTeam& team = *player.team;
    const bool isWanted = &player == team.GetControllPlayer() || &player == team.futureController ||
                          &player == team.PassHighFutureController;
    return isWanted || !player.IsFreeMoveTypeGoal() ? player.position2D() : player.motionEntity.pMoveTargetPoint.xz();
}

XNumber common_a(const Player& player, XVector2 place, bool useTarget, bool isMul) {
    const XVector4 ramp = DefenceConfig::Singleton().AnisotropyParam2;
    const XVector2 from = useTarget ? getValidDefenceTargetPos(player) : player.position2D();
    const XNumber angle = XVector2::Angle(from - place, player.oppTeam->GetAttackDir(place));
    const XNumber weight = XIntMath::Interpolation(angle, ramp.x, ramp.z, ramp.y, ramp.w);
    const bool isMarker =
        &player == player.team->futureControllerInAtt || player.executionCom.target == player.oppTeam->mainMarkedPlayer;
    return isMul && isMarker ? weight * 0.8_x : weight;
}

bool IsInDefencerHelperArea(Player& host, XVector2 place) {
    bool& isIn = host.motionEntity.isFpInAreaLast;
    const bool wasIn = std::exchange(isIn, false);
    const XVector2 way = place - GetBasePosition(host);
    const XNumber ahead = XVector2::Dot(way, host.team->GetForwardDir()),
                  aside = XVector2::Dot(way, getAttackSideDir(host));
    const Formation& slot = host.formationCurrent;
    const bool isMidfield =
        slot.formationLine == FormationLine::BackMiddleLine || slot.formationLine == FormationLine::MiddleLine;
    const bool isCentral = slot.formationSide >= FormationSide::RightMiddlePosition &&
                           slot.formationSide <= FormationSide::LeftMiddlePositon;
    const XNumber length = wasIn ? 12 : 10, width = isMidfield && isCentral ? (wasIn ? 10 : 8) : (wasIn ? 7 : 6);
    return isIn = XIntMath::Abs(ahead) <= length && XIntMath::Abs(aside) <= width;
}

/// The one with the smallest measure; the first of equals. Nothing stands for somebody who does not count.
template <class Measure> static Player* least(const std::vector<Player*>& list, Measure measure) {
    Player* best = nullptr;
    XNumber smallest = XNumber::MaxValue;
    for (Player* player : list) {
        const std::optional<XNumber> value = measure(*player);
        if (!value || *value >= smallest) continue;
        best = player;
        smallest = *value;
    }
    return best;
}

Player* AreaBestFit(const std::vector<Player*>& list, const Player* ignore, const Player* lastBest, XVector2 fp) {
    return least(list, [&](Player& player) -> std::optional<XNumber> {
        if (&player == ignore || !IsInDefencerHelperArea(player, fp)) return {};
        const XNumber distance = XVector2::Distance(GetBasePosition(player), fp) * common_a(player, fp, false, false);
        return &player == lastBest ? distance - 2 : distance;
    });
}

XNumber GetL(const Player& player, const Player* last, XVector2 point, bool useBasePoint) {
    const XVector2 place = useBasePoint ? GetBasePosition(player) : soon(player);
    const XNumber distance = XVector2::Distance(place, point) * common_a(player, point, false, false);
    return &player == last ? distance - loyalty(distance) : distance;
}

Player* DefenderBestDisPalyer(const std::vector<Player*>& list, const std::vector<Player*>* preferred, Player* last,
                              XVector2 point, bool useBasePoint) {
    return least(list, [&](Player& player) -> std::optional<XNumber> {
        const XNumber distance = GetL(player, last, point, useBasePoint);
        return preferred && contains(*preferred, &player) ? distance * 0.8_x : distance;
    });
}

Player* OldBestPlayer2(const std::vector<Player*>& list, Player* last) {
    const auto offPlace = [](const Player& player) {
        return XIntMath::Abs(GetBasePosition(player).y - soon(player).y);
    };
    Player* const best = least(list, [&](Player& player) -> std::optional<XNumber> { return offPlace(player); });
    if (!last || last == best || !contains(list, last)) return best;
    return offPlace(*last) - offPlace(*best) < loyalty(offPlace(*last)) ? last : best;
}

bool CompareL(XNumber current, XNumber next, bool currentHasPriority, bool nextHasPriority) {
    if (currentHasPriority && !nextHasPriority) current *= 0.8_x;
    if (nextHasPriority && !currentHasPriority) next *= 0.8_x;
    return next < current;
}

bool IsExactAccess(const Player& player) {
    const MatchTeam& team = *player.team;
    return team.defenseMatrixData->GetPlayerNeedDefenseTarget(&player) ||
           team.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&player);
}

bool IsMainMarker(const MatchTeam& team) {
    const Player* const steered = team.GetControllPlayer();
    return steered && steered->executionCom.passTarget &&
           InCollection(steered->executionCom.mCurrentActionGoalType, ChildGoalType::IsPassOrThrough);
}

static bool mayHelp(Player& player, XVector2 fp, HelperRules without) {
    const MatchTeam& team = *player.team;
    if (&player == team.GetControllPlayer() || player.IsGk() || player.match->amIAssignedWallPlayer(player))
        return false;
    if (XIntMath::Abs(GetBasePosition(player).y - fp.y) > (&player == team.defenderHelper ? 30 : 25)) return false;
    const bool playsAhead = player.formationCurrent.formationLine >= FormationLine::FrontMiddleLine;
    if (without.whoPlaysAhead && (playsAhead || IsMiddleBacker(player))) return false;
    if (without.whoMarks && IsExactAccess(player)) return false;
    if (without.whoIsOutside && !IsInDefencerHelperArea(player, fp)) return false;
    if (without.whoCannotDefend && !CanDefend_Fp(player, fp)) return false;
    return !without.whoComesLate || DefenderCanMeetToManualDefenceClassicalPoint(player, fp, true);
}

const std::vector<Player*>& GetDefenceArray(MatchTeam& team, XVector2 fp, HelperRules without) {
    std::vector<Player*>& found = team.match->tempPlayers1;
    found.clear();
    int lowest = INT32_MAX;
    for (Player* player : team.playerList) {
        if (!mayHelp(*player, fp, without)) continue;
        const int level = getValidDefenceLevel(*player);
        if (level < lowest) found.clear();
        if (level > lowest) continue;
        lowest = level;
        found.push_back(player);
    }
    return found;
}

// ---- who helps the steered one ----

namespace {

/// Several of the back lines are far from their places.
bool runsBack(const MatchTeam& team) {
    const auto isAway = [&](const Player* player) {
        const FormationLine line = player->formationCurrent.formationLine;
        return player != team.GetControllPlayer() &&
               (line == FormationLine::BackLine || line == FormationLine::BackMiddleLine) &&
               XIntMath::Abs(player->position2D().x - GetBasePosition(*player).x) >=
                   (team.isInDefenceFightBack ? 8 : 10);
    };
    return std::ranges::count_if(team.playerList, isAway) > 1;
}

/// The attack as a defence sees it now.
struct Attack {
    MatchTeam& team;                                   ///< who defends
    Player& steered;
    XVector2 fp, dir;
    bool cannotDefend, passesDuel;                     ///< the steered one is not enough; he loses a duel
};

bool isEmergency(const Attack& attack) {
    const MatchTeam& team = attack.team;
    const DefenceConfig& config = DefenceConfig::Singleton();
    const XNumber wider = team.isDefenceBlockerEmergency ? 2 : 0, goal = team.OwnDoor->getCenter().x;
    const XNumber depth = XIntMath::Abs(attack.fp.x - goal),
                  line = XIntMath::Abs(team.oppTeam->GetOffsideCursor() - goal);
    if (team.IsInRegion(RegionData::Middle_All, attack.fp) &&
        (team.isInDefenceFightBack || depth <= team.autoDiff().defenderHelperDis + wider ||
         depth - line <= config.defenceBlocker_dis_CrossLine + wider))
        return true;
    const Football& ball = *team.match->ball;
    const bool isCarried = ball.CheckKickType(BallKickType::Dribble) || ball.CheckKickType(BallKickType::StopBall);
    return attack.cannotDefend && isCarried &&
           XVector2::Distance(attack.fp, soon(attack.steered)) >= config.defenceBlocker_dis_FarAway - wider;
}

/// The middle before the goal is open: whoever stands best helps.
void helpInEmergency(const Attack& attack) {
    auto& [team, steered, fp, dir, cannotDefend, passesDuel] = attack;
    const Player* const keeper = team.GetFormationPlayerCurrent(FormationPoint::Zero);
    const Player* const blocker = team.runtimeDefenderBlcoker->GetDefenderBlocker();
    if (IsEffectivelyDefended(*team.match, keeper, AreaEffectively::Has) && blocker &&
        blocker->Goal() == Top_DefenderBlock && XIntMath::Abs(fp.y - soon(*blocker).y) <= 3)
        return;
    Player* const helper = team.defenderHelper;
    if (helper && !IsMiddleBacker(*helper) && CheckHas(*helper) && !IsExactAccess(*helper)) return;

    const std::vector<Player*>& list = GetDefenceArray(team, fp, {});
    const auto stands = [&] {
        return CheckHas(steered) || (getValidDefenceLevel(steered) == steered.validDefencer.minLevel &&
                                     DefenderCanMeetToManualDefenceClassicalPoint(steered, fp, true));
    };
    if (passesDuel || !stands()) {
        team.defenderHelper = team.oldBestPlayer = DefenderBestDisPalyer(list, nullptr, team.oldBestPlayer, fp, false);
        return;
    }
    Player* const best = AreaBestFit(list, &steered, team.areaBestPlayer, fp);
    const bool isNeededElsewhere = best && (IsExactAccess(*best) || IsMiddleBacker(*best));
    team.defenderHelper = isNeededElsewhere ? nullptr : best;
    if (!isNeededElsewhere) team.areaBestPlayer = best;
}

void helpCalmly(const Attack& attack) {
    auto& [team, steered, fp, dir, cannotDefend, passesDuel] = attack;
    const HelperRules careful{.whoMarks = true, .whoIsOutside = true, .whoPlaysAhead = true};
    HelperRules rules = careful;
    if (!passesDuel && CheckHas(steered)) {
        if (!team.defenderHelper) return;
        if (!IsMiddleBacker(steered)) {
            const Football& ball = *team.match->ball;
            const bool isCarried =
                ball.CheckKickType(BallKickType::Dribble) || ball.CheckKickType(BallKickType::StopBall);
            if (!isCarried || IsMiddleBacker(*team.defenderHelper)) team.defenderHelper = nullptr;
            return;
        }
    } else if (cannotDefend) {
        rules = {.whoIsOutside = true, .whoCannotDefend = true};
    } else if (!DefenderCanMeetToManualDefenceClassicalPoint(steered, fp, true)) {
        rules = {.whoIsOutside = true, .whoComesLate = true};
    }
    team.defenderHelper = team.areaBestPlayer =
        AreaBestFit(GetDefenceArray(team, fp, rules), &steered, team.areaBestPlayer, fp);
}

}  // namespace

void ActionChangeController(MatchTeam& team) {
    Player* const steered = team.GetControllPlayer();
    if (team.defenderHelper == steered) team.defenderHelper = nullptr;
    if (!team.oppTeam->GetControllPlayer() || !steered) return;
    const Football& ball = *team.match->ball;
    const XVector2 fp = GetControllerFP(*team.match).controllerFP, dir = team.oppTeam->GetAttackDir(fp);
    team.isInDefenceFightBack = runsBack(team);
    const bool passesDuel = isInDuel(*steered) && XVector2::Dot(ball.curVelDirectionH, dir) > 0;
    const bool cannotDefend =
        calConditionDefenderCannotDefence(team, *steered, fp, dir, ball.GetBasePositionWithoutDelayTime());
    const Attack attack{team, *steered, fp, dir, cannotDefend, passesDuel};
    team.isDefenceBlockerEmergency = isEmergency(attack);
    if (team.isDefenceBlockerEmergency) helpInEmergency(attack);
    else helpCalmly(attack);
}

void ActionChangeOldDefenderHelper(MatchTeam& team, Player* lastDefenderHelper) {
    const Football& ball = *team.match->ball;
    const XVector2 base = ball.GetBasePositionWithoutDelayTime();
    Player* const steered = team.GetControllPlayer();
    if (XVector2::Distance(base, ball.GetLastBasePositionWithoutDelayTime()) > 6) {
        team.oldDefenderHelper = nullptr;
        return;
    }
    if (!team.oppTeam->GetControllPlayer() || !steered) return;
    const XVector2 fp = GetControllerFP(*team.match).controllerFP;
    const Player* const helper = team.defenderHelper;
    const auto hasArrived = [](const Player& player) {
        const XVector2 way = soon(player) - player.motionEntity.pFreeMoveTempPoint.xz();
        return XIntMath::Abs(way.x) < 2 && XIntMath::Abs(way.y) < 0.4_x;
    };
    const bool isOnHisWay = !helper || !hasArrived(*helper);
    if (!calConditionDefenderCannotDefence(team, *steered, fp, team.oppTeam->GetAttackDir(fp), base) || !isOnHisWay) {
        team.oldDefenderHelper = nullptr;
    } else if (lastDefenderHelper) {
        if (!CheckCanBe(*lastDefenderHelper)) team.oldDefenderHelper = nullptr;
        else if (!team.oldDefenderHelper && lastDefenderHelper != helper) team.oldDefenderHelper = lastDefenderHelper;
    }
}

// ---- high balls ----

void HighBallSwitch(MatchTeam& team, Football& ball) {
    team.PassHighFutureController = nullptr;
    const Player *const passer = team.oppTeam->GetControllPlayer(), *const marked = team.oppTeam->mainMarkedPlayer;
    if (!passer || !marked || team.GetControllPlayer() != team.PassTimeDefenceController) return;
    const bool isPlayedHigh = passer->Goal() == Top_PassHigh || passer->Goal() == Top_PassThroughHigh;
    if (!ball.IsHighBallNow && !(isPlayedHigh && ball.lastKickParam.receiverID == marked->ID)) return;

    const XVector2 fp = GetControllerFP(*team.match).controllerFP, his = soon(*marked),
                   way = marked->motionEntity.pMoveTargetPoint.xz() - his;
    const XVector2 dir = way.magnitude() > 0.6_x ? way.normalized() : XVector2();
    team.PassHighFutureController = least(team.playerList, [&](Player& player) -> std::optional<XNumber> {
        if (player.IsGk()) return {};
        const XNumber angle = XVector2::Angle(dir, soon(player) - his);
        return XVector2::Distance(fp, soon(player)) * XIntMath::Interpolation(angle, 30, 90, 0.6_x, 1);
    });
}

bool NeedHighBallSwitch(MatchTeam& team, Football& ball) {
    Player* const next = team.PassHighFutureController;
    const XNumber sinceKick = team.match->realTimePassed - ball.lastBeKickedTime;
    if (!next || !ball.IsHighBallNow || sinceKick < 0.4_x || team.GetControllPlayer() != team.PassTimeDefenceController)
        return false;
    XNumber fall;
    const XVector2 landing = ball.GetBouncePointByIndex(0, fall);
    const bool mustRun =
        sinceKick >= fall - getFreemoveArriveTimeTableAndSpeed(*next, landing, true) - SyncSetting::ms333;
    const bool mustBrake = IsConditionInNeedStopArea(*next, next->position2D(), GetDefencePointClassic(*next), false,
                                                     next->motionEntity.isConditionInNeedStopArea);
    const Player* const attacker = team.oppTeam->mainMarkedPlayer;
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
    return !updateController_ByValid(team);
}

Player* updateController_ByValid(MatchTeam& team) {
    Player* const steered = team.GetControllPlayer();
    const Player* const attacker = team.match->GetAttackTeam()->GetControllPlayer();
    if (!steered || (attacker && attacker->motionEntity.AttackFutureController())) return nullptr;
    const XVector2 fp = GetControllerFP(*team.match).controllerFP;
    const auto isClearlyNearer = [](XNumber old, XNumber distance) {
        return old - distance >= XIntMath::Clamp(0.4_x * old, 2, 6);
    };
    const auto distanceNow = [&](const Player& player) {
        return XVector2::Distance(player.position2D(), fp) * common_a(player, fp, false, true);
    };
    const int level = steered->IsGk() ? INT32_MAX : getValidDefenceLevel(*steered);
    const XNumber own = distanceNow(*steered);

    Player* best = nullptr;
    int bestLevel = level;
    XNumber leastWay = XNumber::MaxValue, leastDistance = XNumber::MaxValue;
    for (Player* player : team.playerList) {
        if (player == steered || player->IsGk() || team.match->amIAssignedWallPlayer(*player)) continue;
        const int his = getValidDefenceLevel(*player);
        const XNumber way =
            XVector2::Distance(getValidDefenceTargetPos(*player), fp) * common_a(*player, fp, true, true);
        const XNumber distance = distanceNow(*player);
        const bool isBetter = his < level && (his < bestLevel || (his == bestLevel && way < leastWay));
        const bool isNearer =
            his == level && bestLevel == level && isClearlyNearer(own, distance) && distance < leastDistance;
        if (!isBetter && !isNearer) continue;
        best = player;
        bestLevel = his;
        leastWay = way;
        leastDistance = distance;
    }
    if (!best || bestLevel == level) return best;
    // Of those who stand as well somebody may be much nearer.
    Player* nearest = best;
    XNumber least = distanceNow(*best);
    for (Player* player : team.playerList) {
        if (player == steered || player == best || player->IsGk() || getValidDefenceLevel(*player) != bestLevel)
            continue;
        const XNumber distance = distanceNow(*player);
        if (distance >= least || !isClearlyNearer(leastDistance, distance)) continue;
        nearest = player;
        least = distance;
    }
    return nearest;
}
