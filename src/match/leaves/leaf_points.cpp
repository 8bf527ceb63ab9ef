// The points that a leaf can name.
#include "config/settings/team_ai.h"
#include "match/ball/football.h"
#include "match/ball/possession.h"
#include "match/decisions/classic_defence.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/targets.h"
#include "match/game_match.h"
#include "match/leaves/leaf_view.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/player/questions.h"
#include "match/team/lines.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"

using Point = std::optional<XVector2>;

namespace {

// Of somebody who may be missing.
Point now(const Player* player) { return player ? Point(player->position2D()) : Point(); }
// Like its neighbours, this turns a missing player into an empty point, so that the switch below
// can pass on a lookup unchecked.
Point soon(const Player* player) { return player ? Point(player->positionAfter200ms.xz()) : Point(); }
Point target(const Player* player) { return player ? Point(player->motionEntity.pMoveTargetPoint.xz()) : Point(); }
Point classicPoint(Player* player) { return player ? Point(GetDefencePointClassic(*player)) : Point(); }
Point base(const Player* player) { return player ? Point(GetBasePosition(*player)) : Point(); }
const Player* keeper(const MatchTeam& team) { return team.GetFormationPlayerCurrent(FormationPoint::Zero); }

/// Who of a team defends against the ball's owner and is nearest to the ball.
const Player* nearestDefender(const MatchTeam& team, XVector2 ballBase) {
    using enum XGoalHeadTypeEnum;
    constexpr XGoalHeadTypeEnum defending[] = {Top_ManualSteal,
                                               Top_AutoSteal,
                                               Top_SlideTackle,
                                               Top_Goto_Steal,
                                               Top_Clearance,
                                               Top_Shove,
                                               Top_ManualDefence,
                                               Top_DefenceControllerComeUp,
                                               Top_DefenceControllerBlock};
    const Player* nearest = nullptr;
    for (const Player* player : team.playerList) {
        // Goes by the goal he is expected to take, not by Goal(). If nobody has one of these goals
        // the result is null, however near a team mate stands.
        if (!contains(defending, player->executionCom.expectGoalType)) continue;
        // The first one found has nothing to be compared with, so the null test must come first.
        // At equal distance the earlier in playerList stays.
        if (!nearest ||
            XVector2::Distance(player->position2D(), ballBase) < XVector2::Distance(nearest->position2D(), ballBase))
            nearest = player;
    }
    return nearest;
}

/// The point to which he runs, but not farther ahead than the attack has come.
XVector2 retracted(const Player& host) {
    const MatchTeam& team = *host.team;
    const auto& config = AIParameterConfig::Singleton().retractTarget;
    XVector2 target = host.motionEntity.pFreeMoveTempPoint.xz();
    // Forwards are left alone: their target is not drawn back.
    if (host.formationCurrent.formationLine == FormationLine::FrontLine) return target;
    const XNumber goal = host.oppTeam->OwnDoor->getCenter().x, way = target.x - host.position2D().x;
    // Lengths along x only, and to the opponents' goal, so that the sums hold for both playing
    // directions.
    const auto toGoal = [&](XNumber x) { return XIntMath::Abs(goal - x); };
    // By how much the attack's front is nearer to that goal than the boost line, less a margin.
    // With the goal at 50, the boost line at 20, the front at 30 and disAdjustBoost 2, it is 30 -
    // 20 - 2 = 8.
    const XNumber ahead = toGoal(team.runtimeBoostLine->posX) -
                          toGoal(team.noDelayedAttackPositionData.snapRuntime.front) - config.disAdjustBoost;
    // The pull leaves him at least disAdjustTarget of his run: with a way of 12 and
    // disAdjustTarget 5, only 7 of the 8 above are taken. When either value is negative, 0 leaves
    // the target as it is.
    const XNumber back = XIntMath::Max(std::min(ahead, XIntMath::Abs(way) - config.disAdjustTarget), 0);
    // The sign of way draws the target back towards him, whether he runs up or down the pitch.
    target.x -= XIntMath::Sign(way) * back;
    return target;
}

}  // namespace

// Empty when the player, crossing or list entry asked for is missing, so a caller has to test the
// result before using it.
Point LeafView::GetPositionFromType(PositionType type) const {
    using enum PositionType;
    MatchTeam &ours = *host.team, &theirs = *host.oppTeam;
    // Most ask for the host or the ball: whatever has to be looked up waits until it is wanted.
    const auto attackers = [&]() -> const MatchTeam& { return *match.GetAttackTeam(); };
    // This and attackers go by the match's own attacking and defending teams, while helper below
    // goes by GetDefenseTeam(), which looks at isAttackOperateMode. The two need not name the same
    // team.
    const auto defenders = [&]() -> const MatchTeam& { return *match.GetDefenceTeam(); };
    // Stands for the attacking controller in the cases below: mainMarkedPlayer, not
    // GetControllPlayer().
    const auto marked = [&] { return attackers().mainMarkedPlayer; };
    const auto helper = [&] { return GetDefenseTeam().defenderHelper; };
    const FootBallAfterimg& seen = ball.ballAfterImg;
    const bool isA = ours.camp == TeamCamp::A;
    const size_t place = size_t(host.formationOrigionRuning.formationPoint);
    // Signs are given for a team on the left, and both are turned for the other: corner(-1, 1)
    // asks for (1, -1) there.
    const auto corner = [&](int x, int z) {
        return match.groundData->getCornerBallPos(ours.isLeft() ? x : -x, ours.isLeft() ? z : -z);
    };
    // Whom he has to mark.
    const auto markedBy = [&](const Player* given) { return given ? given : host.executionCom.target; };
    // An assignment from the matrix goes before the target he already has. Both may be missing,
    // and the point is then empty.
    const auto byMatrix = [&] { return markedBy(ours.defenseMatrixData->GetPlayerNeedDefenseTarget(&host)); };
    const auto byOffside = [&] { return markedBy(ours.defenseDeployByOffsideData->PlayerGetNeedDefenseTarget(&host)); };
    // Needs the values from Zero to Ten to follow each other in the order of FormationPoint:
    // BasePosition_Zero + 3 becomes FormationPoint(3). A value put in between would shift those
    // after it.
    if (type >= BasePosition_Zero && type <= BasePosition_Ten)
        return ours.GetBasePosition(FormationPoint(int(type) - int(BasePosition_Zero)), host.isAttacking());

    switch (type) {
        // the host
        case HostPosition: return host.position2D();
        case HostPositionAfter200ms: return soon(&host);
        case CurrentGoalMovePosition: return target(&host);
        case TemporaryGoalPosition: return host.motionEntity.pFreeMoveTempPoint.xz();
        case RetractTarget: return retracted(host);
        case BasePosition: return GetBasePosition(host);
        case BasePositionOfRunningOriginLocation: return ours.GetRunningOriginalBasePosition(host);
        case ExpectBasePosition: return GetBasePositionPredict(host);
        case FrontBasePoistion: {
            const XVector2 his = GetBasePosition(host), expected = GetBasePositionPredict(host);
            const auto toGoal = [&](XVector2 point) { return XIntMath::Abs(point.x - theirs.OwnDoor->getCenter().x); };
            // The one nearer to the opponents' goal along x: with his at 30 and the expected one
            // at 25, the expected one is taken, as it is when both are equal.
            return toGoal(his) < toGoal(expected) ? his : expected;
        }
        case DefenceTargetPosition: return soon(host.executionCom.target);
        case DefenseNoneControlDistrubuteTargetPosition: return soon(byMatrix());
        case DefenseNoneControlDistrubuteTargetPosition_TargetPoint: return target(byMatrix());
        case DefenseOffsideDistrubuteTargetPosition: return soon(byOffside());
        case DefenseOffsideDistrubuteTargetPosition_TargetPoint: return target(byOffside());
        case MatchNoControllerPosAfter200ms: return soon(ours.runtimeNoControllerMatch->GetMatchAttacker(&host));
        case OpenEndPosition: return ours.openEndPosition;
        case OpenLinePosition:
            // The formation point serves as index; past the end of the list the answer is empty
            // instead of a read outside it.
            return place < ours.openPositionList.size() ? Point(ours.openPositionList[place]) : Point();
        case KickoffPosition:
            return ours.GetKickoffPosition(
                int(place), ours.isAttacking ? MatchTeam::FormationType::Attack : MatchTeam::FormationType::Defense);

        // the ball
        case BallPosition: return ball.position2D();
        case BallPositionAfter200ms: return ball.positionAfter200ms.xz();
        case BallPositionLastKick: return ball.lastKickData.lastKickPos.xz();
        case BallBasePosition: return ball.GetBasePosition();
        case BallBasePositionNoDelay: return ball.GetBasePositionWithoutDelayTime();
        case BallBasePre: return ball.GetBasePositionPre();
        case BallLastBasePosition: return ball.GetLastBasePosition();
        // The after-images are stored by camp, so ours is the A field for camp A and the B field
        // for the other. BallAfterImgDefenceOpp turns this round.
        case BallAfterImgAttack: return isA ? seen.positionAttackA : seen.positionAttackB;
        case BallAfterImgDefenceOur: return isA ? seen.positionDefenceA : seen.positionDefenceB;
        case BallAfterImgDefenceOpp: return isA ? seen.positionDefenceB : seen.positionDefenceA;
        case BallAfterImgDefenceAMB: return seen.positionDefenceAMB;
        case BallAfterImgDefenceBMB: return seen.positionDefenceBMB;
        case LastKickPlayerPosAfter200ms: return soon(ball.pLastKickPlayer());

        // the pitch
        case MyGoalDoorCenter: return ours.OwnDoor->getCenter();
        case OppositeGoalDoorCenter: return theirs.OwnDoor->getCenter();
        // An offside line has only an x; the 0 for z says nothing about the width of the pitch.
        case MyTeamOffsidePosition: return XVector2(ours.GetOffsideCursor(), 0);
        case OppositeTeamOffsidePosition: return XVector2(theirs.GetOffsideCursor(), 0);
        case OwnCornerLeftPos: return corner(-1, 1);
        case OwnCornerRightPos: return corner(-1, -1);
        // Left at this end has the opposite z to left at the own end.
        case OppCornerLeftPos: return corner(1, -1);
        case OppCornerRightPos: return corner(1, 1);

        // others
        case FP: return GetControllerFP(match).controllerFP;
        case AttackTeamGetBallPoint: return GodValidDefence::getAttackGetBallPoint(match);
        case CrossPointToBallLine: {
            Player* const opponent = theirs.GetControllPlayer();
            const Point cross =
                ball.GetLineSegmentCrossPoint(host.position2D(), host.motionEntity.pFreeMoveTempPoint.xz());
            // The crossing wins. Without one the opponent's point at the ball stands in, and
            // without an opponent the result stays empty.
            return cross || !opponent ? cross : Point(getGetballPoint(*opponent));
        }
        case AttackTeamControllerPosition: return now(marked());
        case AttackTeamControllerPositoinAfter200ms: return soon(marked());
        case OurTeamControllerPositionAfter200ms: return soon(ours.GetControllPlayer());
        case OurTeamControllerBasePosition: return base(ours.GetControllPlayer());
        case OurTeamControllerTmpTargetPoint:
            return ours.GetControllPlayer() ? Point(ours.GetControllPlayer()->motionEntity.pFreeMoveTempPoint.xz())
                                            : Point();
        case OppTeamControllerPosition: return now(theirs.GetControllPlayer());
        case OppTeamControllerPosAfter200ms: return soon(theirs.GetControllPlayer());
        case AttackGKPosAfter200ms: return soon(keeper(attackers()));
        case DefenceGKPosAfter200ms: return soon(keeper(defenders()));
        case OppGKPosAfter200ms: return soon(keeper(theirs));
        // Searches the host's own team, even while it attacks, and measures from the ball's base
        // without the delay.
        case NearestDefenceControllerPlayer: return now(nearestDefender(ours, ball.GetBasePositionWithoutDelayTime()));
        case DefenceReadyControllerBasicPos: return base(defenders().readyController());
        case DefenceReadyControllerPositionAfter200ms: return soon(GetDefenseTeam().readyController());
        case DefenderHelp: return now(helper());
        case DefenderHelpPosAfter200ms: return soon(helper());
        case DefenderHelpTargetPoint: return target(helper());
        case DefenderHelpClassicPoint: return classicPoint(helper());
        case DefenceControllerClassicPoint: return classicPoint(defenders().GetControllPlayer());
        case DefenceControllerTarget: return target(defenders().GetControllPlayer());
        // To the caller, a type without a case looks the same as a missing player.
        default: return {};
    }
}
