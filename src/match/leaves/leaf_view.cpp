/*
 * Answers what a leaf asks about the surroundings of its host: which footballer is meant, which
 * direction to take, how fast somebody is and whether a secondary goal may go on. A view holds
 * only references and looks up the state of match, teams and ball at each call. GetDefenseTeam
 * settles the sides by operating mode, and GetAttackTeam and most team-bound directions build on
 * it. A missing footballer comes back as null or as a zero vector. CheckNeedDone also writes to
 * the host, ending his secondary goal when its conditions no longer hold.
 */
#include "match/leaves/leaf_view.h"

#include "config/settings/team_ai.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/decisions/classic_defence.h"
#include "match/game_match.h"
#include "match/goals/goal_manager.h"
#include "match/leaves/ai_param.h"
#include "match/pitch/goal_door.h"
#include "match/player/users_man.h"
#include "match/team/marking.h"
#include "match/team/match_team.h"
#include "modules/goal_tables.h"

// Both are references, so a view must not outlive its match, and match.ball has to be there when
// the view is made.
MatchView::MatchView(GameMatch& match) : match(match), ball(*match.ball) {}
LeafView::LeafView(Player& host) : MatchView(*host.match), host(host) {}

// ---- sides ----

MatchTeam& LeafView::GetDefenseTeam() const {
    const bool a = match.TeamA->isAttackOperateMode, b = match.TeamB->isAttackOperateMode;
    // If just one team is in attack mode, the other defends. With both or neither it is the host's
    // own team, so hosts of different teams then get different answers.
    return a == b ? *host.team : a ? *match.TeamB : *match.TeamA;
}
MatchTeam& LeafView::GetAttackTeam() const { return *GetDefenseTeam().oppTeam; }

// ---- footballers ----

Player* LeafView::GetAimPlayer(AimPlayer who) const {
    const MatchTeam& team = *host.team;
    switch (who) {
        case AimPlayer::Host: return &host;
        case AimPlayer::DefenderHelper: return team.defenderHelper;
        case AimPlayer::BestAuxiliaryDefener: return team.bestAuxiliaryDefender;
        case AimPlayer::DefenceController: return team.GetControllPlayer();
        // The other team's controlled player, without a look at who really attacks.
        case AimPlayer::AttackerController: return host.oppTeam->GetControllPlayer();
        case AimPlayer::ReadyController: return team.readyController();
        case AimPlayer::OldDefenderHelper: return team.oldDefenderHelper;
    }
    return nullptr;
}

Player* LeafView::GetDefendPlayer(DefendPlayer who) const {
    switch (who) {
        // Unlike GetAimPlayer, which asks the host's own team, this asks the defending one.
        case DefendPlayer::DefenderHelper: return GetDefenseTeam().defenderHelper;
        case DefendPlayer::OldDefenderHelper: return GetDefenseTeam().oldDefenderHelper;
    }
    return nullptr;
}

bool LeafView::MatchTargetPlayer(TargetPlayerType type) const {
    if (host.team->GetControllPlayer() == &host) return false;
    const bool defends = host.team == match.GetDefenceTeam();
    switch (type) {
        case TargetPlayerType::DefencerExceptController: return !defends;
        case TargetPlayerType::AttackerExceptController: return defends;
    }
    return false;
}

bool LeafView::TeamControllerHasDirInput() const {
    using enum XGoalHeadTypeEnum;
    const Player* const steered = host.team->GetControllPlayer();
    // A true result implies that there is a controlled player; BlockerBecomeControllerDir relies
    // on this when it uses steered unchecked.
    if (!steered || !steered->HasInputDirection()) return false;
    const XGoalHeadTypeEnum goal = steered->Goal();
    // Input counts under these goals only, and under Top_ManualDefenceClassic only in direction
    // mode 1.
    return goal == Top_FreeMoves || goal == Top_ManualDefence ||
           (goal == Top_ManualDefenceClassic && host.team->info->responseForDirectionMode == 1);
}

// ---- directions ----

XVector2 LeafView::GetVector2FromType(Vector2Type type) const {
    using enum Vector2Type;
    MatchTeam &ours = *host.team, &theirs = *host.oppTeam, &attack = GetAttackTeam(), &defence = GetDefenseTeam();
    const Player* const carrier = attack.mainMarkedPlayer;
    // Zero for every type when the attackers have no mainMarkedPlayer, even for those that do not
    // need him. The cases below can use carrier unchecked because of this.
    if (!carrier) return {};
    const auto place = [](const Player* man) { return man->position2D(); };
    const auto soon = [](const auto& mover) { return mover.positionAfter200ms.xz(); };
    const auto target = [](const Player* man) { return man->motionEntity.pMoveTargetPoint.xz(); };
    const auto wayPoint = [](const Player* man) { return man->motionEntity.pFreeMoveTempPoint.xz(); };
    const auto velocity = [](const Player* man) { return man->motionEntity.playerRealVelocity.xz(); };
    // Between two footballers, if both are there.
    const auto from = [](const Player* man, auto way) { return man ? XVector2(way(man)) : XVector2(); };
    // Below speed 1 his facing stands in, as so small a velocity gives no steady direction: 0.4
    // gives Forward2D, 3 gives the velocity itself.
    const auto runOf = [&](const Player* man) {
        return velocity(man).magnitude() < 1 ? man->Forward2D : velocity(man);
    };
    // The same idea for a run: within 0.7 of his way point the rest of the way says little, and
    // his facing is used.
    const auto getsBall = [&](const Player* man) {
        const XVector2 way = wayPoint(man) - place(man);
        return way.magnitude() > 0.7_x ? way : man->Forward2D;
    };
    // Only x counts, and only its sign survives: a line at 30 gives (1, 0) for a host at 22 and
    // (-1, 0) for one at 35.
    const auto toLine = [&](XNumber x) { return XVector2(x - host.positionAfter200ms.x, 0).normalized(); };
    const auto nearPost = [&] {
        const GoalDoor& goal = *theirs.OwnDoor;
        // Squares are enough to compare the posts. At equal distance the up post is taken.
        const auto distance = [&](XVector2 post) { return XVector2::DistanceSquare(post, ball.GetBasePosition()); };
        return distance(goal.downPosition()) < distance(goal.upPosition()) ? goal.downPosition() : goal.upPosition();
    };
    // The argument start chooses where the way is measured from, his place now or in 200 ms.
    const auto toClassicPoint = [](Player* man, auto start) {
        return man ? GetDefencePointClassic(*man) - start(man) : XVector2();
    };
    const Player* const steered = ours.GetControllPlayer();
    const XVector2 ballPlace = ball.position2D(), base = ball.GetBasePosition();
    const XVector2 baseNow = ball.GetBasePositionWithoutDelayTime();

    switch (type) {
        case HostToBall: return ballPlace - place(&host);
        case BallToGoalDoor: return theirs.OwnDoor->getCenter() - ballPlace;
        case BallToHomeDoor: return ours.OwnDoor->getCenter() - ballPlace;
        case ControllerToBall:
            return from(match.authorityController, [&](auto* man) { return ballPlace - place(man); });
        case MyPositionAfter6ToBallBasePositionNoDelay: return baseNow - soon(host);
        case BallBasePositionNoDelayToControllerTargetPlayer:
            return from(ours.targetController, [&](auto* man) { return soon(*man) - baseNow; });
        case AttackControllerAttackDir: return match.GetAttackTeam()->GetAttackDir(place(carrier));
        case AttackController2BasicPosDir: return baseNow - place(carrier);
        case AttackController2MyLine: return place(&host) - place(carrier);
        // Starts at the attackers' controlled player, who need not be the carrier of the cases
        // above.
        case AttackController2BallPositionAfter6:
            return from(attack.GetControllPlayer(), [&](auto* man) { return soon(ball) - place(man); });
        case MyPostionToTargetPointDir: return target(&host) - place(&host);
        case BallBasePositionToMyBasePosition: return ours.GetBasePosition(host) - baseNow;
        case MyControllerToBallBasePosition: return from(steered, [&](auto* man) { return base - place(man); });
        case BallVelocity: return ball.curVelDirectionH;
        case DefenceGK2BallPos:
            return from(match.GetDefenceTeam()->GetFormationPlayerCurrent(FormationPoint::Zero),
                        [&](auto* man) { return ballPlace - place(man); });
        case AttackController2DefenceController:
            return from(match.GetDefenceTeam()->GetControllPlayer(),
                        [&](auto* man) { return place(man) - place(carrier); });
        case oppGoalNearPost2BallBasePosition: return base - nearPost();
        case oppGoalCenter2OppGoalNearPost: return nearPost() - theirs.OwnDoor->getCenter();
        case SixBallToGoalDoor: return theirs.OwnDoor->getCenter() - soon(ball);
        case DirMy2BallBasicPos: return base - place(&host);
        case MyForwardDir: return host.Forward2D;
        case AttackController2mTempPos: return wayPoint(&host) - place(carrier);
        case AttackController2BallPosition:
            return from(attack.GetControllPlayer(), [&](auto* man) { return ballPlace - place(man); });
        case MySixToBasicPos: return ours.GetBasePosition(host) - soon(host);
        case MyVelocity: return velocity(&host);
        case DefenderHelpVelocity: return from(defence.defenderHelper, runOf);
        case DefenceController2Target:
            return from(defence.GetControllPlayer(), [&](auto* man) { return target(man) - place(man); });
        case DefenceControllerVelocity: return from(defence.GetControllPlayer(), runOf);
        case AttackController2Defender:
            return from(attack.GetControllPlayer(), [&](auto* man) {
                return from(defence.defenderHelper, [&](auto* helper) { return place(helper) - place(man); });
            });
        // The ready player goes first, then the controlled one; with neither it is zero.
        case ReadyController200msPos2TempPoint:
            return from(ours.readyController() ? ours.readyController() : steered,
                        [&](auto* man) { return wayPoint(man) - soon(*man); });
        case mControllerPosAfter200ms2PlayerBasicDir:
            return from(steered, [&](auto* man) { return ours.GetBasePosition(*man) - soon(*man); });
        case HostToBallPosAfter200ms: return soon(ball) - place(&host);
        case OppBetterSuitToTarget: return from(theirs.betterSuitGetBallPlayer, getsBall);
        case OurBetterSuitToTarget: return from(ours.betterSuitGetBallPlayer, getsBall);
        case OppAttackDir: return theirs.GetAttackDir();
        case OurAttackDir: return ours.GetAttackDir();
        case PosAfet200ms2OppOffsideLine: return toLine(theirs.GetOffsideCursor());
        case PosAfet200ms2OwnBearPressureLine: return toLine(ours.bearPressureLine);
        case PosAfet200ms2OwnRealBackLine: return toLine(ours.realBackLine);
        case MyDoorToOppDoor: return ours.GetForwardDir();
        case CurrentActionEndDir: return attack.mainMarkedPlayer->getActionEndData().vel.xz();
        case DirBallBasic2DefencerTarget:
            return from(ours.defenseMatrixData->GetPlayerNeedDefenseTarget(&host),
                        [&](auto* man) { return place(man) - base; });
        case DefenderHelp2DefencePoint: return toClassicPoint(defence.defenderHelper, place);
        case DefenceContrller2ClassicPoint: return toClassicPoint(defence.GetControllPlayer(), place);
        case BlockerBecomeControllerDir:
            // The controlled player's own input goes first; otherwise it is the helper's way from
            // his place in 200 ms. Both are normalized, so a caller gets a mere direction either
            // way.
            if (TeamControllerHasDirInput()) return steered->inputWorldDirection().xz().normalized();
            return toClassicPoint(defence.defenderHelper, [&](auto* man) { return soon(*man); }).normalized();
    }
    return {};
}

// ---- actions ----

TaskStatus LeafView::CheckNeedDone() const {
    // He succeeds at once here, and a secondary goal that he may have stays as it was.
    if (host.team->GetControllPlayer() == &host || getsUsersPass(host)) return TaskStatus::Success;
    Execution& execution = host.executionCom;
    const auto rowOf = [](XGoalHeadTypeEnum goal) { return PlayerDataModule::Instance().GetNeedSecGoal(goal); };
    // Without a secondary goal the table row of the input goal decides: a set trigger means
    // Failure, no row or no trigger means Success.
    if (!execution.secondaryGoalType) {
        const DoubleAIConfigItem* const first = rowOf(execution.inputGoalType);
        return first && first->trigger ? TaskStatus::Failure : TaskStatus::Success;
    }
    const XGoalHeadTypeEnum second = *execution.secondaryGoalType;
    if (const DoubleAIConfigItem* const row = rowOf(second); row && row->execute) {
        const auto& config = AIParameterConfig::Singleton().secondaryGoalConfig;
        // Whether he is already expected to take the second goal chooses the pair of limits, so
        // these can differ before and after the change.
        const bool heads = execution.expectGoalType == second;
        const XVector2 place = host.position2D(), secondPlace = host.pXGoalManager->GetGoalPosition(second);
        const XVector2 firstPlace = host.pXGoalManager->GetGoalPosition(execution.inputGoalType);
        // Success while he is far enough from the second place and the angle at the first place,
        // between the second place and him, is small. With the first at (10, 0) and the second at
        // (0, 0), a host at (4, 0) has distance 4 and angle 0; one at (10, -5) has a right angle.
        if (XVector2::Distance(place, secondPlace) > (heads ? config.currentMatchLen : config.currentMissmatchLen) &&
            XVector2::Angle(firstPlace - secondPlace, firstPlace - place) <
                (heads ? config.currentMatchAng : config.currentMissmatchAng))
            return TaskStatus::Success;
    }
    // Reached when the second goal has no row to execute, its place is near or the angle is too
    // wide. Once it is cleared, the input goal's row decides the next check, unless a new one is
    // set first.
    host.aiParam->Restore();
    execution.secondaryGoalType.reset();
    return TaskStatus::Failure;
}

XNumber GetSpeedType(const Player& player, SpeedType type) {
    switch (type) {
        case SpeedType::LogicSpeed: return player.SpeedValue;
        // The length in all three dimensions, unlike the xz velocities in GetVector2FromType.
        case SpeedType::RecordSpeed: return player.motionEntity.playerRealVelocity.magnitude();
        case SpeedType::TargetSpeed: return player.pTargetMoveSpeed();
    }
    return 0;
}
