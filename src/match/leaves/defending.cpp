// Defending: who defends how well, who has which part in it, and what a defender does.
#include "config/tables/contact.h"
#include "core/crc.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defenders.h"
#include "match/decisions/pressing_places.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/goals/stealing_reflexes.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/goal_door.h"
#include "match/player/ball_questions.h"
#include "match/player/questions.h"
#include "match/rules/defence_areas.h"
#include "match/running/free_move.h"
#include "match/team/defence_choice.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"
#include "modules/formations.h"

using enum XGoalHeadTypeEnum;

namespace {

// ---- what he does ----

/// Back to one of three places before the goal. WRITES that it is his.
struct ActionDefenceFightBack {
    GoalPositionType positionType = GoalPositionType::DefenseFightBack_CBL;
    FIELDS(ActionDefenceFightBack, positionType)
    TaskStatus run(const LeafView& now) const {
        MatchTeam& team = *now.host.team;
        // The goal is asked for on each run, before the status is known. The binding and the
        // location below wait until that status is Success.
        now.host.SetGoalByAI(Top_DefenseFightBack, now.host.executionCom.position);
        if (const TaskStatus status = now.CheckNeedDone(); status != TaskStatus::Success) return status;
        // The cast takes the number of positionType over as a supply point name, so the two enums
        // have to agree on these values.
        team.runtimeSupply->GetSupplyPointByName(SupplyPointName(positionType)).BindPlayer(now.host);
        const auto* const formation = FormationModule::Instance().GetFormationKickerById(team.formationID);
        // Index into the formation's list: CBR is 0, CBL is 1, and whatever else is set becomes 2.
        const size_t place = positionType == GoalPositionType::DefenseFightBack_CBR   ? 0
                             : positionType == GoalPositionType::DefenseFightBack_CBL ? 1 : 2;
        // With no formation, or a list too short, the old fightBackLocation stays and the action
        // still succeeds. With two entries, for instance, index 2 fails the test and nothing is
        // written.
        if (formation && place < formation->positionDefenseFightBack.size())
            now.host.executionCom.fightBackLocation = FormationPoint(formation->positionDefenseFightBack[place]);
        return TaskStatus::Success;
    }
};

/// In the tutorial: whom he keeps from what.
struct ActionDefenceNoneControllerTheAITarget {
    int playerId = 0;
    bool defenceBreakThrough = false, defenceMidApproach = false, defencePassLine = false;
    int obstacleId = -1;
    FIELDS(ActionDefenceNoneControllerTheAITarget, playerId, defenceBreakThrough, defenceMidApproach, defencePassLine,
           obstacleId)
    TaskStatus run(const LeafView& now) const {
        // Outside the tutorial nothing is written, yet the status is still asked for and returned,
        // so the tree goes on as usual.
        if (now.match.IsMatchNewbie()) {
            Execution& execution = now.host.executionCom;
            execution.target = now.match.GetPlayer(playerId);
            // Filled by position, not by name: the order has to match the members of adncAIData,
            // and three of the four values are plain bools that would swap unnoticed.
            execution.adncAIData = {defenceBreakThrough, defenceMidApproach, defencePassLine, obstacleId};
            // Written straight into the execution instead of through SetGoalByAI.
            // ActionKeepLastGoal reads the same field.
            execution.inputGoalType = Top_DefenceNoneControllerPlayer;
        }
        return now.CheckNeedDone();
    }
};

/// As a user defends who points in a direction, given from that of the attack. Beyond 180 he points nowhere.
struct ActionManualDefence {
    XNumber theta = 180;                               ///< degrees
    FIELDS(ActionManualDefence, theta)
    TaskStatus run(const LeafView& now) const {
        const Player* const attacker = now.host.oppTeam->mainMarkedPlayer;
        // Exactly 180 still points somewhere, namely straight against the attack, and that is the
        // default. Only a larger angle, or no marked attacker, gives the goal without a point.
        if (XIntMath::Abs(theta) > 180 || !attacker) {
            now.host.SetGoalByAI(Top_ManualDefence);
        } else {
            const XVector2 attack = attacker->team->GetAttackDir(GetControllerFP(now.match).controllerFP);
            // The direction is cut to length 1, so the point lies one metre from him however long
            // the attack vector is. At (10, 5), with an attack along (1, 0) and theta 180, it is
            // (9, 5).
            now.host.SetGoalByAI(Top_ManualDefence, now.host.position2D() + attack.rotate(theta).normalized());
        }
        return now.CheckNeedDone();
    }
};

// Sends the host about in a named region. OnInit has to come before the first run, because run
// uses only the hash and never looks at the name; until then the hash is 0.
struct ActionMoveInRegion {
    bool enableAvoidPlayer = false;                    ///< without effect
    std::string regionName;
    int hash = 0;                                      // worked out once, so not listed
    FIELDS(ActionMoveInRegion, enableAvoidPlayer, regionName)
    void OnInit() { hash = CRCHelper::CRC32(regionName); }
    TaskStatus run(const LeafView& now) const {
        // The region is in place before the goal is set, so that the goal does not start with the
        // region of an earlier action.
        now.host.motionEntity.moveRandomRegion = hash;
        now.host.SetGoalByAI(Top_RandomMoveInRegion);
        return now.CheckNeedDone();
    }
};

struct ActionChangeEnergyChargingType {
    EnergyChargingType type{};
    FIELDS(ActionChangeEnergyChargingType, type)
    TaskStatus run(const LeafView& now) const {
        // Written before the status is asked for, so the type already holds while the action is
        // not done yet.
        now.host.executionCom.energyChargingType = type;
        return now.CheckNeedDone();
    }
};

/// The run with which his kind of run stops, where its table row has two of them.
struct ActionChangeToStopRunType {
    // Other values are let through by the field but change nothing in run.
    int ChangeToStopRunType = 0;                       ///< 0 or 1
    FIELDS(ActionChangeToStopRunType, ChangeToStopRunType)
    void run(const LeafView& now) const {
        // Looked up by the run he has at this moment. After a change the next call reads the row
        // of the new run, so calling twice is not the same as calling once.
        const auto* const row = FreeMoveTypeMoudle::Instance().GetConfigByMoveType(now.host.motionEntity.moveType);
        // Rows without exactly two entries leave his run as it is. The check for 0 or 1 also has
        // to come before the cast to size_t, which would turn -1 into a huge index.
        if (row && row->changeToStop.size() == 2 && (ChangeToStopRunType == 0 || ChangeToStopRunType == 1))
            now.host.motionEntity.moveType = MoveType(row->changeToStop[size_t(ChangeToStopRunType)]);
    }
};

// ---- how well he stands ----

struct ConditionAmIInEffectivelyDefenceArea {
    // Two questions in one: whether the aim player himself defends well in the area, or, with
    // isExcept, whether he is well defended. Without an aim player both give false, so false does
    // not prove that the area is open.
    bool isExcept = false;                             ///< asks for somebody else than him
    AimPlayer aimPlayerType{};
    AreaEffectively area{};
    FIELDS(ConditionAmIInEffectivelyDefenceArea, isExcept, aimPlayerType, area)
    bool holds(const LeafView& now) const {
        Player* const aim = now.GetAimPlayer(aimPlayerType);
        return aim && (isExcept ? IsEffectivelyDefended(now.match, aim, area) : IsEffectiveDefender(*aim, area));
    }
};

// Asks for the state Has, where ConditionCanBeEffectivelyDefenceArea asks for CanBe. Otherwise the
// two are the same, so a change to one usually belongs in the other too.
struct ConditionHasEffectivelyDefenceArea {
    bool exceptControllerOrFrontP = false;
    AimPlayer aimPlayer{};
    FIELDS(ConditionHasEffectivelyDefenceArea, exceptControllerOrFrontP, aimPlayer)
    bool holds(const LeafView& now) const {
        Player* const aim = now.GetAimPlayer(aimPlayer);
        return aim && HasEffectivelyDefenceArea(aim, exceptControllerOrFrontP, AreaEffectively::Has);
    }
};

// The CanBe twin of ConditionHasEffectivelyDefenceArea. Here too a missing aim player means false.
struct ConditionCanBeEffectivelyDefenceArea {
    bool exceptControllerOrFrontP = false;
    AimPlayer aimPlayer{};
    FIELDS(ConditionCanBeEffectivelyDefenceArea, exceptControllerOrFrontP, aimPlayer)
    bool holds(const LeafView& now) const {
        Player* const aim = now.GetAimPlayer(aimPlayer);
        return aim && HasEffectivelyDefenceArea(aim, exceptControllerOrFrontP, AreaEffectively::CanBe);
    }
};

/// Near the attacker he sidesteps: from an inner ellipse on, until he leaves an outer one. WRITES which of them holds.
struct ConditionDefenceCheckImInCrabStepsArea {
    // For each ellipse the focusPoint value is how far its centre lies ahead of the attacker, and
    // disSemi_stubAxis is half its width. Both are divisors below, so neither may be 0.
    XNumber focusPointIn = 2.5_x, disSemi_stubAxisIn = 2.5_x, focusPointOut = 2.8_x, disSemi_stubAxisOut = 2.8_x;
    FIELDS(ConditionDefenceCheckImInCrabStepsArea, focusPointIn, disSemi_stubAxisIn, focusPointOut, disSemi_stubAxisOut)
    bool holds(const LeafView& now) const {
        const Player* const attacker = now.host.oppTeam->mainMarkedPlayer;
        // Leaves the stored flag alone, unlike isInDefenceArea, which clears its own when there is
        // no attacker.
        if (!attacker) return false;
        const XVector2 way = now.host.position2D() - attacker->position2D();
        // Mirrored for the right-hand team, so a positive value means that the host is ahead of
        // the attacker on either side of the pitch.
        const XNumber along = attacker->team->isLeft() ? way.x : -way.x;               // towards the goal that he attacks
        const auto isInside = [&](XNumber ahead, XNumber halfWidth) {
            const XNumber x = along - ahead, width = halfWidth * halfWidth;
            // Half the length is halfWidth times ahead. The inner defaults give 2.5 * 2.5 = 6.25 m
            // around a centre 2.5 m ahead, so straight on the ellipse runs from 3.75 m behind the
            // attacker to 8.75 m before him. The outer one reaches from 5.04 m behind to 10.64 m
            // before.
            return x * x / (width * (ahead * ahead)) + way.y * way.y / width <= 1;
        };
        // A reference to the host's own flag, since the answer depends on the last one. At 9 m
        // straight ahead he is outside the inner ellipse but inside the outer: he stays in if he
        // was in, and does not enter if he was not. Without the gap he would flicker between two
        // ways of moving at the edge.
        bool& isIn = now.host.motionEntity.isInDefenceEllipseRange;
        return isIn =
                   isInside(focusPointIn, disSemi_stubAxisIn) || (isIn && isInside(focusPointOut, disSemi_stubAxisOut));
    }
};

// Measures from the aim player to his defence point or to his way point. The position, the target
// and the stored flag are all his and not the host's, so the host matters only for finding him.
struct ConditionInNeedStopArea {
    ENUM_INSIDE(AimPoint, ClassicPoint = 1, GoalPoint)
    AimPlayer aimPlayerType{};
    AimPoint aimPoint = AimPoint::ClassicPoint;
    FIELDS(ConditionInNeedStopArea, aimPlayerType, aimPoint)
    bool holds(const LeafView& now) const {
        Player* const aim = now.GetAimPlayer(aimPlayerType);
        if (!aim) return false;
        // Anything but ClassicPoint takes the way point of his free run, not only GoalPoint.
        const XVector2 target = aimPoint == AimPoint::ClassicPoint ? GetDefencePointClassic(*aim)
                                                                   : aim->motionEntity.pFreeMoveTempPoint.xz();
        return IsConditionInNeedStopArea(*aim, aim->position2D(), target, false,
                                         aim->motionEntity.isConditionInNeedStopArea);
    }
};

/// The steered defender is near the ball, on the side of the attack or behind it.
struct ConditionExistOppositeControllerInFrontOrBackArea {
    DefenceArea defenceArea{};
    FIELDS(ConditionExistOppositeControllerInFrontOrBackArea, defenceArea)
    bool holds(const LeafView& now) const {
        // Picks the side without the ball, so the question means the same whether a defender or an
        // attacker asks it.
        const MatchTeam& defenders = now.host.team->isAttacking ? *now.host.oppTeam : *now.host.team;
        const Player* const steered = defenders.GetControllPlayer();
        if (!steered) return false;
        const XVector2 way = steered->position2D() - now.ball.position2D();
        // Measured from the way back to the defenders' own goal: 0 is between ball and goal, 180
        // is behind the ball.
        const XNumber angle = XVector2::Angle(-defenders.GetForwardDir(), way);
        // The front reaches further than the back. A defender 8 m away on the goal side counts as
        // in front, but 8 m away behind the ball he counts as neither, because 8 is more than 6.
        // At exactly 75 degrees both can hold.
        return defenceArea == DefenceArea::FrontDefenceArea ? angle <= 75 && way.magnitude() <= 10
                                                            : angle >= 75 && way.magnitude() <= 6;
    }
};

/// An attacker without the ball is about to run behind the line, in a part of the pitch.
struct ConditionExistAttackPlayerIsCrossInMidArea {
    std::string region = "Match_All";
    bool isOppTeamRegion = false;                      ///< as his own team sees the pitch, unlike its name
    FIELDS(ConditionExistAttackPlayerIsCrossInMidArea, region, isOppTeamRegion)
    bool holds(const LeafView& now) const {
        MatchTeam& attackers = *now.host.oppTeam;
        // Both are distances from the host's own goal, so that the comparison below works for
        // either direction of play.
        const XNumber goal = now.host.team->OwnDoor->getCenter().x,
                      line = XIntMath::Abs(goal - attackers.GetOffsideCursor());
        const auto* const area = (isOppTeamRegion ? now.host.team : now.host.oppTeam)->GetRegion(region);
        // An unknown region name finds no area and gives false, whoever is running.
        return area && std::ranges::any_of(attackers.playerList, [&](const Player* attacker) {
            const bool counts = !attacker->IsGk() && attacker != attackers.GetControllPlayer();
            return counts && XIntMath::Abs(goal - soon(*attacker).x) - line < 1 && area->CheckIn(soon(*attacker));
        });
    }
};

/// He stands in an ellipse before the attack, stretched along its way. WRITES whether he does: then it is a little wider.
bool isInDefenceArea(const LeafView& now) {
    Player& host = now.host;
    // Read for the size of the ellipse before it is written at the end. That order gives the wider
    // edge for leaving.
    bool& isIn = host.motionEntity.isInDefenceRange;
    const Player* const attacker = host.oppTeam->mainMarkedPlayer;
    // No attacker clears the flag, so the next one is met with the narrow ellipse again.
    if (!attacker) return isIn = false;
    // The centre lies 3.8 times the attack vector before the come-up place. The vector is used
    // here at its own length; only the axes further down need the unit vector.
    const XVector2 attack = attacker->team->GetAttackDir(GetControllerFP(now.match).controllerFP), ahead = attack.normalized(),
                   way = soon(host) - (GetComeUpPosition(host).place() + attack * 3.8_x);
    const XNumber toGoal =
        XVector2::Distance(now.ball.GetBasePositionWithoutDelayTime(), host.team->OwnDoor->getCenter());
    // Half axes: 3 m along the attack, and across it a width that grows with the distance of the
    // ball from goal. At 20 m or less it is 0.5, at 30 m it is 0.06 * 30 - 0.7 = 1.1, and from 45
    // m on it stays at 2. Someone already inside gets 0.6 more on both, so 3.6 by 1.7 at 30 m.
    const XNumber more = isIn ? 0.6_x : 0, length = 3 + more,
                  width = XIntMath::Clamp(0.06_x * toGoal - 0.7_x, 0.5_x, 2) + more;
    // Turns the offset into the frame of the attack. The second vector is the first one turned by
    // 90 degrees, so its sign depends on the side, which the squares below remove.
    const XNumber along = XVector2::Dot(way, ahead), aside = XVector2::Dot(way, {-ahead.y, ahead.x});
    return isIn = along * along / (length * length) + aside * aside / (width * width) <= 1;
}

/// The ball's owner is a step or two off, and does not run away from him: out of a sprint he could not turn to that one any more.
bool wouldRunPast(const LeafView& now) {
    constexpr int steps = 2;                           // metres
    // Measured to the ball, not to its owner, and exactly 2 m still counts as near.
    const bool isNear = XVector2::Distance(now.ball.position2D(), now.host.position2D()) <= steps;
    // Without an authorityController nobody can be run past, so the answer is false at any
    // distance.
    return now.match.authorityController && isNear && !isChasing(now.host);
}

/// The ball's owner shields it from him.
bool isShieldedFromHim(const LeafView& now) {
    const Player* const owner = now.host.oppTeam->GetControllPlayer();
    const auto* const touch = owner ? owner->getCurA3dCfg() : nullptr;
    // Without an owner touch is null as well, so the first test has to stay in front of those that
    // read the owner.
    if (!touch || !owner->motionEntity.isInProtectedBallState || !touch->isStop()) return false;
    // Holds only once the stopping touch is past its preJudgeTimeOut, and only while the host
    // faces the owner within 60 degrees. The distance between the two plays no part.
    return owner->CurMotionTime() > touch->preJudgeTimeOut &&
           XVector2::Angle(now.host.Forward2D, owner->position2D() - now.host.position2D()) < 60;
}

/// An attacker whom nobody marks comes into his area. WRITES the answer, which makes the area larger.
bool comesSomebody(const LeafView& now) {
    Player& host = now.host;
    const MatchTeam &team = *host.team, &attackers = *host.oppTeam;
    // A marker from the back line does not count here, so an attacker whom only such a marker has
    // may still be the one who comes. A defender from the offside deployment counts whatever his
    // line is.
    const auto isMarked = [&](const Player* attacker) {
        const Player* const marker = team.defenseMatrixData->GetPlayerDefenser(attacker);
        return (marker && marker->formationCurrent.formationLine != FormationLine::BackLine) ||
               team.defenseDeployByOffsideData->GetPDSDefencer(attacker);
    };
    bool& isThere = host.motionEntity.isExistAttackerInMyDefenceArea;
    const DefenceAreaResult entering = team.GetPlayerDefenceTriggeringArea(host);
    for (const Player* attacker : attackers.playerList) {
        if (attacker == attackers.GetControllPlayer() || attacker->IsGk() || isMarked(attacker)) continue;
        const DefenceAreaResult area =
            std::exchange(isThere, false) ? team.GetPlayerDefenceDispenseArea(host) : entering;
        const XVector2 his = soon(*attacker), target = attacker->motionEntity.pMoveTargetPoint.xz();
        // How much further the attacker has to his target than the host has to his base position.
        const XNumber later = XVector2::Distance(his, target) - XVector2::Distance(soon(host), GetBasePosition(host));
        // Either the attacker will be in the area soon, or he is heading into it and the host
        // would not be back well before him. With 7 m to run against the host's 6 m the difference
        // is 1 and he counts; with 12 m it is 6 and he does not.
        if (area.CheckIn(his) || (entering.CheckIn(target) && later <= 2)) return isThere = true;
    }
    return false;
}

/// Two defenders or more close in on the attacker. WRITES who they are: they go later than they come.
bool isSurrounded(const LeafView& now) {
    // Taken from the match and not from the host, so whoever asks gets the answer for the same
    // attacker.
    const Player* const attacker = now.match.GetAttackTeam()->mainMarkedPlayer;
    if (!attacker) return false;
    MatchTeam& defenders = *now.match.GetDefenceTeam();
    // The list belongs to the defending team and lasts between calls. It is what lets a defender
    // who has joined stay longer than his distance alone would allow.
    std::vector<Player*>& around = defenders.SurroundDefencePlayer;
    for (Player* player : defenders.playerList) {
        const XVector2 way = player->position2D() - attacker->position2D();
        // Below 15 degrees and above 90 the radius no longer changes. The clamp also keeps the
        // share for Lerp between 0 and 1.
        const XNumber angle = XIntMath::Clamp(XVector2::Angle(way, GetAttackDir(*attacker)), 15, 90);
        // Shorter straight before the attacker than beside or behind him: 2.4 m up to 15 degrees,
        // 3.2 m at 52.5 and 4 m from 90 on.
        const XNumber radius = 4 * XIntMath::Lerp(0.6_x, 1, (angle - 15) / 75);
        // Joins at the radius and leaves only 2 m beyond it. At the attacker's side that means in
        // at 4 m and out past 6 m. Testing membership first also keeps a player from being listed
        // twice, which would let one man pass for two.
        if (!contains(around, player)) {
            if (way.magnitude() <= radius) around.push_back(player);
        } else if (way.magnitude() > radius + 2) {
            std::erase(around, player);
        }
    }
    return around.size() >= 2;
}

// ---- who has which part ----

struct ConditionDefenderCanMeetToManualDefenceClassicalPoint {
    // Judged for the aim player, with the direction in which the attack's controller points.
    // Nobody to aim at means false.
    AimPlayer aimPlayer{};
    FIELDS(ConditionDefenderCanMeetToManualDefenceClassicalPoint, aimPlayer)
    bool holds(const LeafView& now) const {
        Player* const aim = now.GetAimPlayer(aimPlayer);
        return aim && DefenderCanMeetToManualDefenceClassicalPoint(*aim, GetControllerFP(now.match).controllerFP, true);
    }
};

// With the defaults it asks whether the helper is standing still in his free run. No helper counts
// as no.
struct ConditionDefenderHelperIsChildGoal {
    AimPlayer aimPlayer = AimPlayer::DefenderHelper;
    XGoalTypeEnum child_goal = XGoalTypeEnum::FreeMoveStop;
    FIELDS(ConditionDefenderHelperIsChildGoal, aimPlayer, child_goal)
    bool holds(const LeafView& now) const {
        const Player* const aim = now.GetAimPlayer(aimPlayer);
        return aim && aim->isInActionGoal(child_goal);
    }
};

// The pointer itself is the answer: null means that there is no such player.
struct ConditionHasDefenderHelper {
    AimPlayer aimPlayer = AimPlayer::DefenderHelper;
    FIELDS(ConditionHasDefenderHelper, aimPlayer)
    bool holds(const LeafView& now) const { return now.GetAimPlayer(aimPlayer); }
};

// Compares addresses, so a missing player never equals the host and gives false.
struct ConditionIAmDefenderHelper {
    DefendPlayer targetType{};
    FIELDS(ConditionIAmDefenderHelper, targetType)
    bool holds(const LeafView& now) const { return now.GetDefendPlayer(targetType) == &now.host; }
};

// Only the first entry of the chosen list counts as the best; the second best gets false. A
// missing controller or an empty list gives false as well.
struct ConditionIsBestDefenceInFront {
    bool exCB = false;                                 ///< the back four do not count
    FIELDS(ConditionIsBestDefenceInFront, exCB)
    bool holds(const LeafView& now) const {
        const RuntimeSelectBestDefenceController* const best = now.host.team->selectBestDefenceController.get();
        if (!best) return false;
        const std::vector<Player*>& list = exCB ? best->bestFrontDefencer : best->bestFrontDefencerWB;
        return !list.empty() && list[0] == &now.host;
    }
};

/// Somebody on his line already takes the man whom he is matched with.
bool isBlockedOnHisLine(const LeafView& now) {
    const MatchTeam& team = *now.host.team;
    // Without a matched attacker there is nothing to be blocked from, and the answer is false.
    const Player* const attacker = team.runtimeNoControllerMatch->GetMatchAttacker(&now.host);
    const auto isOnLine = [&](const Player* marker) {
        return marker && marker->formationCurrent.formationLine == now.host.formationCurrent.formationLine;
    };
    // Asks the same two sources of markers as comesSomebody, but here the line has to equal the
    // host's for both of them.
    return attacker && (isOnLine(team.defenseMatrixData->GetPlayerDefenser(attacker)) ||
                        isOnLine(team.defenseDeployByOffsideData->GetPDSDefencer(attacker)));
}

}  // namespace

// Types with fields go in through leaf<>, which needs their FIELDS. Questions and actions without
// fields stand below as a name and a lambda without captures. The types above sit in an unnamed
// namespace, so a new one reaches other files only through an entry here.
static constexpr Leaf leaves[] = {
    leaf<ActionDefenceFightBack>, leaf<ActionDefenceNoneControllerTheAITarget>, leaf<ActionManualDefence>,
    leaf<ActionMoveInRegion>, leaf<ActionChangeEnergyChargingType>, leaf<ActionChangeToStopRunType>,
    leaf<ConditionAmIInEffectivelyDefenceArea>, leaf<ConditionHasEffectivelyDefenceArea>,
    leaf<ConditionCanBeEffectivelyDefenceArea>, leaf<ConditionDefenceCheckImInCrabStepsArea>,
    leaf<ConditionInNeedStopArea>, leaf<ConditionExistOppositeControllerInFrontOrBackArea>,
    leaf<ConditionExistAttackPlayerIsCrossInMidArea>, leaf<ConditionDefenderCanMeetToManualDefenceClassicalPoint>,
    leaf<ConditionDefenderHelperIsChildGoal>, leaf<ConditionHasDefenderHelper>, leaf<ConditionIAmDefenderHelper>,
    leaf<ConditionIsBestDefenceInFront>,

    {"ActionKeepLastGoal",
     [](const LeafView& now) {
         const Execution& execution = now.host.executionCom;
         // Sets the goal and position that the execution already holds once more, which keeps him
         // at what he was doing.
         now.host.SetGoalByAI(execution.inputGoalType, execution.position);
     }},
    {"ActionDoorPositionAttack",                       // on the halfway line
     [](const LeafView& now) {
         // The goal centre lies on the long axis, so its unit vector leaves just the side: -1 or
         // 1. The target is thus one metre inside his own half.
         const XNumber ownHalf = now.host.team->OwnDoor->getCenter().normalized().x;
         // The pitch's y goes into the third component, because the target is a point in space and
         // its second component is the height. He keeps the width of his base position.
         now.host.motionEntity.pMoveTargetPoint = {ownHalf, 0, GetBasePosition(now.host).y};
     }},
    {"ActionChangeController",                         // the helper is steered now
     [](const LeafView& now) {
         // Changes the team and nothing on the host, so it does the same whichever player of the
         // team runs it.
         now.host.team->SetControllPlayer(now.host.team->defenderHelper);
         now.host.team->defenceSwitchType = 4;
     }},
    {"ActionManualSwitch", [](const LeafView& now) { now.host.team->RequestManualSwitch(true); }},
    {"ConditionWouldRunPast", [](const LeafView& now) { return wouldRunPast(now); }},
    {"ConditionWouldSlideIntoBall", [](const LeafView& now) { return wouldSlideIntoBall(now.host); }},
    {"ConditionIsInDefenceArea", [](const LeafView& now) { return isInDefenceArea(now); }},
    {"ConditionIamProtectedStopBallAgainstTarget", [](const LeafView& now) { return isShieldedFromHim(now); }},
    {"ConditionCheckThereIsSupplyPlayerInMyHome", [](const LeafView& now) { return comesSomebody(now); }},
    {"ConditionControllerHasBeenSurround", [](const LeafView& now) { return isSurrounded(now); }},
    {"ConditionIamSameLineForMyDefenderBlockPlayer", [](const LeafView& now) { return isBlockedOnHisLine(now); }},
    {"ConditionIsDefenceReadyController",
     [](const LeafView& now) { return !now.host.team->isAttacking && now.host.team->readyController() == &now.host; }},
};
extern const std::span<const Leaf> defendingLeaves = leaves;
