// How well a defender stands.
#include "config/settings/constants.h"
#include "config/settings/defending.h"
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/defenders.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/rules/defender_judgement.h"
#include "match/rules/judgement.h"
#include "match/rules/marking.h"
#include "match/shove.h"
#include "match/team/defence_choice.h"
#include "match/team/full_mode.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "modules/goal_tables.h"

using enum XGoalHeadTypeEnum;

static XVector2 forwardPoint(const Player& player) { return GetControllerFP(*player.match).controllerFP; }

// ---- where a defender is effective ----

bool CheckEffectiveArea(GameMatch& match, XVector2 place, bool isIn, bool isFpCloseBackLine, AreaEffectively area) {
    MatchTeam& attackers = *match.GetAttackTeam();
    // Without a marked attacker there is no attack to measure against, so no place is effective.
    if (!attackers.mainMarkedPlayer) return false;
    const XVector2 fp = GetControllerFP(match).controllerFP, way = place - fp;
    return effectiveArea(area, isFpCloseBackLine, isIn).holds(way, attackers.GetAttackDir(fp));
}

namespace {

// Gives the DefenderJudgement template its view of the match: time, ball, attack point, speed and
// neighbours all come through these static functions. The rules there work on what is returned
// here, so a change in one of them shifts the judgements made through `Judgement` below.
struct Judge : FullMode {
    static XNumber now(const Player& player) { return player.match->realTimePassed; }
    static const Football& ball(const Player& player) { return *player.ball; }
    static XVector2 attackFrom(const Player& player) { return forwardPoint(player); }
    static XVector2 classicPoint(Player& player) { return GetDefencePointClassic(player); }
    static XNumber sprintSpeed(const Player& player) {
        return player.property->manager_property.extension_Speed.sprintSpeed;
    }
    static bool isEffectiveAt(Player& player, XVector2 place, bool was, bool isNearGoal, bool canBe) {
        const AreaEffectively area = canBe ? AreaEffectively::CanBe : AreaEffectively::Has;
        return CheckEffectiveArea(*player.match, place, was, isNearGoal, area);
    }
    static const Player* nearest(const MatchTeam& team, XVector2 place) { return team.GetNearest(place.x0z()); }
    static StableState runOf(const Player& player) { return player.motionEntity.stableState; }
};
using Judgement = DefenderJudgement<Judge>;

}  // namespace

bool CheckHas(Player& player, std::optional<XVector2> place) { return Judgement::isEffective(player, place, false); }
bool CheckCanBe(Player& player, std::optional<XVector2> place) { return Judgement::isEffective(player, place, true); }

bool IsEffectiveDefender(Player& player, AreaEffectively area) {
    GameMatch& match = *player.match;
    // A defender counts if he is the steered one or if his goal belongs to the DefenceControlelr
    // group; for others the answer is false however well they stand.
    const bool defends = match.GetDefenceTeam()->GetControllPlayer() == &player ||
                         InCollection(player.Goal(), HeadGoalType::DefenceControlelr);
    if (!defends) return false;
    const auto check = [&](XVector2 place) {
        return area == AreaEffectively::Has ? CheckHas(player, place) : CheckCanBe(player, place);
    };
    if (check(forwardPoint(player))) return true;
    const Player* const marked = match.GetAttackTeam()->mainMarkedPlayer;
    // While the ball is still on its way, a second place is tried: where the marked attacker will
    // be in 200 ms. Once it is at his feet, the attack point alone decides.
    return marked && !isAtFeet(*match.ball) && check(marked->positionAfter200ms.xz());
}

bool IsEffectivelyDefended(GameMatch& match, const Player* except, AreaEffectively area) {
    for (Player* player : match.GetDefenceTeam()->playerList)
        if (player != except && !player->IsGk() && IsEffectiveDefender(*player, area)) return true;
    return false;
}

/// Whom the attack has to pass: the steered defender, the best one in front of it, and all who press.
static bool facesAttack(const Player& player, const Player* steered, const Player* inFront, bool exceptThem,
                        AreaEffectively area) {
    constexpr XGoalHeadTypeEnum pressing[] = {Top_DefenceControllerComeUp,
                                              Top_DefenceControllerBlock,
                                              Top_ManualSteal,
                                              Top_AutoSteal,
                                              Top_Goto_Steal,
                                              Top_SlideTackle,
                                              Top_Shove,
                                              Top_ManualDefence,
                                              Top_ManualDefenceClassic,
                                              Top_Clearance,
                                              Top_DefenceControllerKeepClose,
                                              Top_DefenceControllerBlockInBase,
                                              Top_ManualDefenceHelp};
    if (!exceptThem && (&player == steered || &player == inFront)) return true;
    // The steered player is excluded here, so with exceptThem he cannot count by his goal either.
    // The one in front still can, if he is pressing. Going for the ball counts for CanBe alone.
    return &player != steered && (contains(pressing, player.Goal()) ||
                                  (area == AreaEffectively::CanBe && player.Goal() == Top_GetBall));
}

bool HasEffectivelyDefenceArea(Player* host, bool exceptControllerOrFrontP, AreaEffectively area) {
    GameMatch& match = *host->match;
    const bool isHas = area == AreaEffectively::Has;
    // The two questions look at different sides: Has takes the pre-team, CanBe the present
    // defending team. The attackers follow from that choice, so they always match it.
    MatchTeam& defenders = isHas ? *match.GetDefencePreTeam() : *match.GetDefenceTeam();
    MatchTeam& attackers = *defenders.oppTeam;
    const Player* const marked = attackers.mainMarkedPlayer;
    const auto* const best = defenders.selectBestDefenceController.get();
    // The list must not be empty, since its first entry is read in the loop.
    if (!marked || !best || best->bestFrontDefencerWB.empty()) return false;
    const XVector2 fp = GetControllerFP(match).controllerFP, ahead = attackers.GetAttackDir(fp);
    for (Player* player : defenders.playerList) {
        if (player == host) continue;
        Execution& execution = player->executionCom;
        bool& isIn = isHas ? execution.isInHasEffectivelyDefenceArea : execution.isInCanBeEffectivelyDefenceArea;
        // The flag is cleared before the tests, so a player who no longer faces the attack loses
        // his wider limits. The loop ends at the first hit, and players after it keep the flag
        // from an earlier call.
        const bool wasIn = std::exchange(isIn, false);
        if (!facesAttack(*player, defenders.GetControllPlayer(), best->bestFrontDefencerWB[0], exceptControllerOrFrontP,
                         area))
            continue;
        const EffectiveArea& reach = effectiveArea(area, false, wasIn);
        // The angle is taken at the marked attacker with present positions, while the distance
        // below runs from the attack point to where the defender will be in 200 ms. The allowed
        // distance passes from `ahead` to `aside` as the angle grows from angleMin to angleMax.
        const XNumber angle = XVector2::Angle(ahead, player->position2D() - marked->position2D());
        const XNumber near = isHas && wasIn ? 1.5_x : reach.near;
        const bool isInCone = angle <= reach.cone && XVector2::Distance(player->positionAfter200ms.xz(), fp) <=
                                                         XIntMath::Interpolation(angle, reach.angleMin, reach.angleMax,
                                                                                 reach.ahead, reach.aside);
        // Very close to the attack point the angle no longer matters. The assignment inside the
        // return stores the flag for the next call.
        if (isInCone || XVector2::Distance(player->position2D(), fp) < near) return isIn = true;
    }
    return false;
}

// ---- judging one ----

bool IsFpCloseBackLine(Player& player, std::optional<XVector2> checkPos) {
    return Judgement::isFpCloseBackLine(player, checkPos);
}
XVector2 GetFuturePoint(Player& player) { return Judgement::futurePoint(player); }
bool DefenderCanMeetToManualDefenceClassicalPoint(Player& player, XVector2 fp, bool isFp) {
    return Judgement::canMeet(player, fp, isFp);
}
bool isInDuel(const Player& player) {
    return player.match->comShove->isInEvent(&player) || player.Goal() == Top_ManualSteal;
}
bool IsBallControllerDefenser(const Player& ballController, const Player& oppoPlayer) {
    constexpr XGoalHeadTypeEnum defending[] = {
        Top_ManualSteal, Top_AutoSteal, Top_Goto_Steal, Top_SlideTackle, Top_Clearance, Top_Shove, Top_ManualDefence,
        Top_ManualDefenceClassic, Top_DefenceControllerComeUp, Top_DefenceControllerBlock,
        Top_DefenceControllerKeepClose, Top_GetBall, Top_DefenceControllerBlockInBase};
    // Pressing is not enough: his target has to be this very ball carrier.
    return contains(defending, oppoPlayer.Goal()) && oppoPlayer.executionCom.target == &ballController;
}
bool IsBelongMustPlayer(const Player& defencePlayer) {
    using enum FormationPoint;
    // Depth is the ball's distance from the own goal in x. At 15 metres nobody qualifies, at 30
    // metres One, Two, Three, Four and Six do, and at 50 metres Two and Three alone.
    const XNumber depth = XIntMath::Abs(defencePlayer.team->OwnDoor->getCenter().x -
                                        defencePlayer.ball->GetBasePositionWithoutDelayTime().x);
    const FormationPoint place = defencePlayer.formationCurrent.formationPoint;
    if (depth <= 20) return false;
    if (place == Two || place == Three) return true;
    return depth <= 46.6_x && (place == One || place == Four || place == Six);
}
Player* GetFinalDefencer(Player* tempController, const std::vector<Player*>& list) {
    // The first of the list takes over only if the present choice is tied to his place and the
    // first is not. With a null choice or an empty list the choice is returned unchanged.
    const bool isReplaced = tempController && !list.empty() && IsBelongMustPlayer(*tempController) && !IsBelongMustPlayer(*list.front());
    return isReplaced ? list.front() : tempController;
}
bool calConditionDefenderCannotDefence(MatchTeam& team, Player& steered, XVector2 fp, XVector2 attackDir,
                                       XVector2 ballBase) {
    // In a duel the marked attacker is passed along, otherwise null.
    return Judgement::cannotDefend(team, steered, fp, attackDir, ballBase,
                                   isInDuel(steered) ? team.oppTeam->mainMarkedPlayer : nullptr);
}

bool CanDefend_Point(Player& player, XVector2 point, bool isIn) {
    const DefenceConfig& config = DefenceConfig::Singleton();
    const XVector2 goal = player.team->OwnDoor->getCenter();
    // The angle is measured at the goal, from the line to the centre of the pitch: 0 is straight
    // in front, larger values are towards the side.
    const XNumber depth = XIntMath::Abs(goal.x - point.x), aside = XVector2::Angle(-goal, point - goal);
    const XNumber l = config.canDefendCfg_L.GetInterpolation(depth), m = config.canDefendCfg_m.GetInterpolation(aside);
    const XNumber extra = XIntMath::Interpolation(depth, config.canDefendCfg_m.min, config.canDefendCfg_m.max,
                                                  config.canDefendCfg_m.from, 1 / m);
    // A player who could defend before gets 2 metres more radius and 1 metre less in beforeGoal,
    // so the answer does not flicker at the edge. With l 5, m 1.2 and extra 1 the radius is 7, or
    // 9 if he was in.
    const XNumber radius = l * m + extra + (isIn ? 2 : 0), beforeGoal = isIn ? l : l + 1;
    return Judgement::canDefend(player, point, radius, beforeGoal);
}

bool CanDefend_Fp(Player& player, XVector2 fp) {
    const XNumber now = player.match->realTimePassed;
    // Stored once a frame per player whatever `fp` is: a second call in the same frame with
    // another point returns the first answer.
    if (player.cacheTime_defenceCanDefend == now) return player.canDefend_fp;
    player.cacheTime_defenceCanDefend = now;
    // The old answer goes in as isIn before the new one overwrites it, which is what widens the
    // limits.
    return player.canDefend_fp = CanDefend_Point(player, fp, player.canDefend_fp);
}

// ---- the level at which he defends ----

namespace {

/// He will soon be where he can take over: he stands, or runs, in the attacker's way.
bool suitsControl(Player& player, const Player& marked, XVector2 point, XVector2 attackDir, bool wasSo) {
    const Motion& motion = player.motionEntity;
    const XVector2 soon = player.positionAfter200ms.xz(), future = GetFuturePoint(player),
                   stand = GetDefencePointClassic(player);
    // One passed test is enough, and almost all limits are looser if the last answer was yes, so
    // that small movements do not switch it back and forth.
    const XNumber near = wasSo ? 2 : 1;
    const bool isSteered = player.team->GetControllPlayer() == &player;
    // The steered player is left out here: being close to his free-move point says nothing in his
    // favour.
    if (!isSteered && XVector2::Distance(soon, motion.pFreeMoveTempPoint.xz()) <= (wasSo ? 1 : 0.4_x)) return true;
    if (XVector2::Distance(future, point) <= near) return true;
    // Asked as if he had not been inside, so this test gains nothing from the last answer.
    if (CheckEffectiveArea(*player.match, future, false, false, AreaEffectively::Has)) return true;
    if (XVector2::Distance(stand, future) <= near ||
        XVector2::Distance(player.position2D(), marked.position2D()) < near)
        return true;
    if (motion.recordVelocity.magnitude() <= (wasSo ? 3.5_x : 2.5_x)) return true;
    const bool stops = player.isInActionGoal(XGoalTypeEnum::FreeMoveStop);
    const XNumber turn = XVector2::Angle(motion.playerRealVelocity.xz(), stand - player.position2D());
    // He runs towards his standing point. While he is stopping the limit is 15 degrees, or 30 if
    // he suited before; otherwise it is 30 or 45.
    if (turn < (stops ? (wasSo ? 30 : 15) : (wasSo ? 45 : 30))) return true;
    // Positive when he is nearer to his own goal than the attack is. The sign turns with the side
    // on which his team plays.
    const XNumber deeper = player.team->isLeft() ? point.x - soon.x : soon.x - point.x;
    if (deeper >= (wasSo ? 4 : 6) &&
        Math2D::Point_Cross_RayAndRay(soon, motion.pMoveTargetPoint.xz() - soon, point, attackDir))
        return true;
    // Finally it suffices that he is within 2 metres of the attacker's line, 3 if he suited
    // before, and ahead of him, not behind.
    return Math2D::DisPointToLine(soon, point, point + attackDir) <= (wasSo ? 3 : 2) &&
           XVector2::Dot(soon - point, attackDir) > 0;
}

/// He already runs along with the attacker.
bool suitsFollow(const Player& player, XVector2 point, XVector2 attackDir, bool wasSo) {
    const XVector2 velocity = player.motionEntity.recordVelocity;
    // Three limits hold together: speed 5, of which 4 in the attack direction, and at most 2
    // metres from the point. For one who followed before they are 4, 3 and 3.
    return velocity.magnitude() >= (wasSo ? 4 : 5) && XVector2::Dot(velocity, attackDir) >= (wasSo ? 3 : 4) &&
           XVector2::Distance(player.positionAfter200ms.xz(), point) <= (wasSo ? 3 : 2);
}

/// Near the own goal, or near one of the lines at which an attack breaks through.
bool isKeyPlace(const Player& player, XVector2 point) {
    const auto near = [&](XNumber x) { return XIntMath::Abs(point.x - x); };
    // Measured in x alone, so a place far out on the wing counts like one in the middle. The lines
    // have a narrower band than the goal: 12 metres against 20.
    return near(player.team->OwnDoor->getCenter().x) < 20 ||
           std::min(near(player.oppTeam->GetOffsideCursor()), near(player.team->GetDefenseNeedGoBackLine())) < 12;
}

int GetValidDefencerLevel(Player& player, XVector2 point, ValidDefencer& judged) {
    // The old answers are read before they are cleared, since both tests below need them. Without
    // a marked attacker both stay false and the level is 0.
    const bool followed = judged.suitfollow, controlled = judged.suitControl;
    judged.suitfollow = judged.suitControl = false;
    const Player* const marked = player.team->mainMarkedPlayer;
    if (!marked) return 0;
    const bool canDefend = CanDefend_Fp(player, point);
    // The meeting test runs only if he can defend at all, so canMeet implies canDefend in the
    // choices below.
    const bool canMeet = canDefend && DefenderCanMeetToManualDefenceClassicalPoint(player, point, true);
    judged.suitControl = suitsControl(player, *marked, point, marked->team->GetAttackDir(point), controlled);
    judged.suitfollow = suitsFollow(player, point, GetAttackDir(*marked), followed);
    // A player of the wall gets level 4 whatever his position, but after both flags have been
    // renewed, so they stay current for the next call.
    if (player.match->amIAssignedWallPlayer(player)) return 4;

    const DefenceConfig& config = DefenceConfig::Singleton();
    // A player already at his lowest level keeps it more easily: both distances grow by 2 metres.
    const XNumber wider = judged.level == judged.minLevel ? 2 : 0;
    const XVector2 soon = player.positionAfter200ms.xz();
    const XNumber behind = player.team->isLeft() ? point.x - soon.x : soon.x - point.x;
    // Only depth towards his own goal is limited. With a limit of 5, a defender 4 metres deeper
    // than the point is near, one 7 metres deeper is not, and one on the far side of it passes at
    // any distance in x.
    const bool isNear = -behind >= -(config.DefenceLevel09Dis + wider) &&
                        XIntMath::Abs(point.y - soon.y) <= config.DefenceLevel09DisY + wider;
    const bool isKey = isKeyPlace(player, point);
    // Level 0 asks for closeness and control. Away from the key places, running along with the
    // attacker can stand in for being able to meet him.
    if (isNear && judged.suitControl && (canMeet || (!isKey && judged.suitfollow))) return 0;
    if (isKey ? canMeet || (canDefend && judged.suitControl) : canDefend) return 1;
    // Level 2 is reached at key places alone: he can defend there, but neither meets the attacker
    // nor suits control. Elsewhere canDefend has already given 1.
    return canDefend ? 2 : 3;
}

}  // namespace

int getValidDefenceLevel(Player& player) {
    ValidDefencer& judged = player.validDefencer;
    const XNumber now = player.match->realTimePassed;
    if (judged.lastTime == now) return judged.level;
    const Football& ball = *player.ball;
    // It is the same attack while the marked attacker is unchanged and the ball's base point has
    // moved less than 6 metres. Otherwise the hold on the level is broken at once.
    const bool isSameAttack =
        player.team->pLastMainMaker == player.team->mainMarkedPlayer &&
        XVector2::Distance(ball.GetBasePositionWithoutDelayTime(), ball.GetLastBasePositionWithoutDelayTime()) < 6;
    if (now < judged.stableTime && isSameAttack) return judged.level;
    const int level = GetValidDefencerLevel(player, forwardPoint(player), judged);
    // A changed level is held for Time_KeepDL; an unchanged one is judged again in the next frame.
    // The comparison needs the old level, so it has to come before the assignment in the return.
    judged.stableTime = level == judged.level ? now : now + DefenceConfig::Singleton().Time_KeepDL;
    judged.lastTime = now;
    return judged.level = level;
}

// ---- how he runs ----

bool IsConditionInNeedStopArea(const Player& host, XVector2 from, XVector2 target, bool isWide, bool& wasIn) {
    const XVector2 way = target - from;
    const bool steersHimself = !host.team || host.team->GetControllPlayer() == &host;
    // The turn is taken into account for the steered player and for one without a team; the others
    // are treated as already facing their target.
    const XNumber turn = steersHimself ? XVector2::Angle(host.motionEntity.recordVelocity, way) : 0;
    return hasToBrake(way, host.motionEntity.playerRealVelocity.xz().normalized(), turn, isWide, wasIn);
}

namespace {

/// His man is near enough in depth. More for those who read the game well; the last answer widens it.
bool isNearMan(const Player& player, const Player& man, bool wasSo) {
    const DefenceConfig& config = DefenceConfig::Singleton();
    using Region = GroundDataConfig::RegionData;
    MatchTeam& team = *player.team;
    const XVector2 his = man.positionAfter200ms.xz();
    const auto depth = [&](XNumber x) { return XIntMath::Abs(x - team.GetBottomLine()); };
    const auto isAtSide = [&](int region) { return team.IsInRegion(region, his); };
    const auto& rule = config.needKeepDis;
    // A share of 1.5 turns an allowed distance of 4 metres into 6. If he was near before, the
    // extra metre is added first and scaled too, which gives 7.5.
    const XNumber share = player.property->getValueByProperty(
        rule.type, rule.propertyFrom, rule.propertyTo, rule.resultFrom, rule.resultTo, rule.resultMin, rule.resultMax);
    const XNumber allowed = isAtSide(Region::RightSide) || isAtSide(Region::LeftSide) ? config.needKeepDisSideDis
                                                                                      : config.needKeepDisMidDis;
    const XNumber own = depth(player.positionAfter200ms.x), theirs = depth(his.x);
    // Positive when the man is farther from the defended goal line than the defender is. A man who
    // is level or already deeper passes this test.
    if (theirs - own > (wasSo ? allowed + 1 : allowed) * share) return false;
    const XNumber beyondLine = config.needKeepDisXCrossLine - (wasSo ? 1 : 0), line = depth(team.bearPressureLine);
    // Both have to be in front of the pressure line by the set distance, so near the own goal the
    // answer is no even for a close man.
    return own - line >= beyondLine && theirs - line >= beyondLine;
}

}  // namespace

bool IsNeedKeepDis(Player& player) {
    if (player.type != PlayerType::Player) return false;
    // The stored value is reset first, so each later return without a new value leaves false,
    // while the old one can still widen the limits. The return above leaves it untouched.
    const bool wasSo = std::exchange(player.needKeepDisValue, false);
    const XGoalHeadTypeEnum goal = player.executionCom.expectGoalType;
    const bool isSteered = goal == Top_ManualDefence || goal == Top_ManualDefenceHelp;
    // In manual defence the man is the opponent whom the side marks; in the DFDefence goals it is
    // the player's own target. Any other goal gives null and so false.
    const Player* const man = isSteered ? player.oppTeam->mainMarkedPlayer
                              : InCollection(goal, HeadGoalType::DFDefence) ? player.executionCom.target : nullptr;
    // The steered player needs no closeness; the others do.
    if (!man || (!isSteered && !isNearMan(player, *man, wasSo))) return false;
    const StableState run = man->motionEntity.stableState;
    const bool comes = run == StableState::StableQuickForword || run == StableState::StableNormalForword ||
                       run == StableState::NoStableForward;
    // Keeping off makes sense against a man who is running forward or supplying a cross or a
    // puncture, not against one who stands.
    return player.needKeepDisValue = comes || man->Goal() == Top_SupplyCross || man->Goal() == Top_SupplyPuncture;
}

// ---- attackers without the ball ----

bool CanDefenceNoBallPlayer(const Player& attacker, Player& defender) {
    // One bit for each attacker holds the last answer: ID 1045 gives 45, then 13, so bit 13.
    // Attackers have to differ in this remainder for their answers to stay apart.
    const int bit = int(1u << attacker.ID % 1000 % 32);
    const bool couldBefore = defender.canDefenceNoBallPlayer & bit;
    const XVector2 his = attacker.positionAfter200ms.xz();
    const bool can = coversOffTheBall(his, attacker.team->GetAttackDir(his), defender.positionAfter200ms.xz(), couldBefore);
    // Sets or clears the one bit and leaves those of the other attackers as they are.
    defender.canDefenceNoBallPlayer =
        can ? defender.canDefenceNoBallPlayer | bit : defender.canDefenceNoBallPlayer & ~bit;
    return can;
}

bool OppPlayerThreat(MatchTeam& team, XNumber crossLine) {
    const XNumber now = team.match->realTimePassed;
    // Stored once a frame for the team whatever `crossLine` is: a second call in the same frame
    // with another line gets the first answer.
    if (team.oppPlayerThreatTime == now) return team.oppPlayerThreat;
    team.oppPlayerThreatTime = now;
    const auto& config = DefenceConfig::Singleton().needGoDefenceBackLineParameters;
    const int upPitch = team.isLeft() ? 1 : -1;
    const bool wasSo = team.oppPlayerThreat;           // then the room is wider, and slower runners count
    const XNumber pressureLine =
        team.bearPressureLine + (config.disThreat + (wasSo ? config.disThreatAdd : 0)) * upPitch;
    // The pressure line has moved up the pitch and this one moves towards the own goal, so the
    // zone grows at both ends.
    if (wasSo) crossLine -= config.disThreatAdd * upPitch;
    const XVector2 fp = GetControllerFP(*team.match).controllerFP;
    const auto* const middle = team.GetRegion(GroundDataConfig::RegionData::Middle_All);
    return team.oppPlayerThreat = std::ranges::any_of(team.oppTeam->playerList, [&](const Player* opponent) {
        const XVector2 place = opponent->position2D();
        // The product is zero or negative between the lines, whichever of them is larger, and the
        // lines themselves count. With lines at -10 and -25, a place at -18 gives -8 * 7 = -56.
        const bool isBetween = (place.x - pressureLine) * (place.x - crossLine) <= 0;
        const bool isFast =
            opponent->motionEntity.realVelocity.magnitude() >= (wasSo ? config.vThreatMin : config.vThreatMax);
        // Two ways to be central: inside the middle region in 200 ms, or now within a band around
        // the attack point. Without that region the band alone decides.
        const bool isCentral = (middle && middle->CheckIn(opponent->positionAfter200ms.xz())) ||
                               XIntMath::Abs(fp.y - place.y) <= (wasSo ? config.disY2FPMax : config.disY2FPMin);
        return isBetween && isFast && isCentral;
    });
}

bool ConditionOppPlayerThreatCalc(const Player& defender) {
    MatchTeam &team = *defender.team, &attackers = *defender.oppTeam;
    const XNumber line = attackers.GetOffsideCursor(), toGoal = XIntMath::Abs(line - team.OwnDoor->getCenter().x);
    // The line lies ahead of the offside line but not beyond the goal: with 12 metres left and
    // disForward 20 it moves by 12.
    const XNumber ahead = XIntMath::Min(AIParameterConfig::Singleton().supplyCross.disForward, toGoal);
    return OppPlayerThreat(team, attackers.isLeft() ? line + ahead : line - ahead);
}

bool teamMatesCanHelp(const Player& player) {
    // The keeper's position stands for the goal below, so without a keeper there is no help to
    // judge.
    const Player* const keeper = player.team ? player.team->GetFormationPlayerCurrent(FormationPoint::Zero) : nullptr;
    if (!keeper) return false;
    const ConstConfig& config = ConstConfig::Singleton();
    const XVector2 place = player.position2D(), goal = keeper->position2D();
    // Near the keeper a mate has to stand almost on the line; the allowed distance grows with the
    // way to him. At half of disInterceptPlayer2GK it is half of disTeamMate2CrossPointMax.
    const XNumber reach = XIntMath::Interpolation(XVector2::Distance(place, goal), 0, config.disInterceptPlayer2GK, 0,
                                                  config.disTeamMate2CrossPointMax);
    return std::ranges::any_of(player.team->playerList, [&](const Player* mate) {
        if (mate == &player || mate == keeper) return false;
        const XVector2 his = mate->position2D();
        // The foot of the perpendicular on the way to the keeper; a mate without one on this
        // stretch, for instance behind the player, does not count.
        const auto foot = Math2D::PointToLineSegmentVertical(his, {place, goal});
        return foot && XVector2::Distance(his, *foot) < reach &&
               XVector2::Distance(place, *foot) > config.disTeamMate2InterceptPlayererMin &&
               XVector2::Angle(goal - place, his - place) < config.angleTeamMate2MineAndGK2Mine;
    });
}
