#include "match/goals/reflexes.h"

#include "config/settings/match.h"
#include "config/settings/passing.h"
#include "config/settings/receiving.h"
#include "config/settings/running.h"
#include "config/tables/contact.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/goals/avoiding.h"
#include "match/goals/goal_manager.h"
#include "match/goals/stealing_reflexes.h"
#include "match/pitch/goal_door.h"
#include "match/player/collisions.h"
#include "match/player/motion_state.h"
#include "match/player/users_man.h"
#include "match/team/match_team.h"
#include "match/touches/area_checker.h"
#include "match/touches/contacts.h"
#include "match/touches/passes.h"

using enum XGoalHeadTypeEnum;

namespace {

XNumber away(const Player& player, XVector2 place) { return XVector2::Distance(player.position2D(), place); }
bool steersHimself(const Player& player) {
    const PlayerInput& input = player.pInputInfo;
    return input.hasCommond() || input.hasAskedForKick() || input.inputWord != XVector3::zero;
}

// ---- others ----

/// A contact throws him off balance. It is judged when he first feels it.
bool handleCollision(Player& player) {
    using enum MatchStateEnum;
    const GameMatch& match = *player.match;
    const MatchStateEnum state = match.GameStateType();
    CollisionInfo& contact = player.motionEntity.collisionInfo;
    if (player.motionEntity.pStableTime > 0 || state == Cheers || state == Leave || state == eHalfTimeBreak || state == Dead ||
        player.isInActionGoal(XGoalTypeEnum::AutoSteal) || match.realTimePassed == 0 ||
        contact.AvailableTimeTo < match.realTimePassed) return false;
    if (contact.quickCollision) return contact.animationHash != -1;       // that one has its movement already
    if (contact.forceSize == ForceSize::None) return false;
    if (!std::exchange(contact.fouledJudged, true)) {
        contact.forceSize = fixCollisionSize(player, contact);
        if (contact.forceSize == ForceSize::None || !contact.needJudege) return false;
        contact.fouled = judgeFoulSliding(player, contact);
        contact.foulPosition = player.position();
        // A user's man falls only where play stops for it: he would lie there for two seconds.
        if (player.IsManualControll() && !contact.fouled) contact.forceSize = std::min(contact.forceSize, ForceSize::Mid);
    }
    if (contact.forceSize == ForceSize::Small && isPrompt(player)) return false;      // a light touch does not stop him
    contact.animationHash = CollisionDataModule::Instance().getAnimationHash(player);
    return contact.animationHash != -1;
}

bool handleAvoid(const Player& player) {
    const Motion& motion = player.motionEntity;
    return motion.pStableTime <= 0 &&
           (motion.pAvoidJumpAnimation != -1 ||
            (motion.pAvoidPlayer && !contains(AvoidConfig::Singleton().BlackList, player.Goal())));
}
bool handleAvoidPush(const Player& player) {
    const Motion& motion = player.motionEntity;
    return motion.pAvoidPushHash != -1 && motion.pAvoidPushPlayer &&
           motion.pAvoidPushPlayer->motionEntity.pAvoidPushStep != AvoidPushStep::Step2;
}

// ---- under pressure ----

/// He has the ball, somebody is at him: he stops it before it rolls away.
bool handleStressStopBall(Player& player) {
    const StopBallConfig& config = StopBallConfig::Singleton();
    const Football& ball = *player.ball;
    const XNumber balls = ball.curVelocity.magnitude();
    if (player.motionEntity.CurSpeedValue > config.streesStopBallBallPlayerSpeedMax ||
        balls > config.streesStopBallBallSpeedMax || balls <= config.streesStopBallBallSpeedMin ||
        player.executionCom.pLastRunningHeadGoalType == Top_StressStopBall || player.Goal() == Top_StressStopBall ||
        ball.controlledPlayer() != &player ||
        away(player, ball.position2D()) < config.streesStopBallDistanceBall2Player)
        return false;
    const XVector2 along = XVector2::Project(player.motionEntity.CurVelocity.xz(), ball.curVelDirectionH);
    if (ball.curVelDirectionH.magnitude() < along.magnitude()) return false;       // he would overrun it
    const Player* const opponent = player.oppTeam->GetNearest(player.position(), FormationPoint::Zero);
    if (!opponent || away(player, opponent->position2D()) > config.streesStopBallDistanceDefencer2Controller ||
        steersHimself(player) || !player.A3DChecker_Stop)
        return false;
    Area3DChecker_Stop& touches = *player.A3DChecker_Stop;
    touches.StopType = StopBallType::StopBallNormal;
    touches.INeedProtected = false;
    touches.InKickDir = {};
    touches.IOppPos = {};
    return touches.Check(player).InArea;
}

/// He stands with the ball, an opponent comes from its side: away with it, to the first team-mate whom he sees. A user passes himself.
bool handleStressPassBall(Player& player) {
    const PassBallConfig& config = PassBallConfig::Singleton();
    const Football& ball = *player.ball;
    const XVector2 place = player.position2D(), from = ball.position2D();
    if (player.IsManualControll() || steersHimself(player) || ball.controlledPlayer() != &player) return false;
    const Player* const opponent = player.oppTeam->GetNearest(player.position(), FormationPoint::Zero);
    if (!opponent || away(player, opponent->position2D()) > config.stressPassBallDistance2Defencer ||
        player.motionEntity.CurSpeedValue > config.stressPassBallPlayerSpeedMax ||
        ball.curVelocity.magnitude() > config.stressPassBallBallSpeedMax) return false;
    const XVector2 threat = opponent->position2D() - place;
    if (XVector2::Angle(threat, from - place) > config.stressPassBallDangerAngleRange) return false;
    const auto& mates = player.team->playerList;
    const auto mate = std::ranges::find_if(mates, [&](const Player* one) {
        const XVector2 way = one->position2D() - place;
        return one != &player && XVector2::Angle(player.Forward2D, way) <= config.stressPassBallPassAngleRange &&
               config.stressPassBallPassDistanceMin <= way.magnitude() &&
               way.magnitude() <= config.stressPassBallPassDistanceMax &&
               XVector2::Angle(way, threat) >= config.stressPassBallInterceptAngle;
    });
    if (mate == mates.end()) return false;
    player.executionCom.passTarget = *mate;
    const XVector2 to = player.executionCom.passPosition = (*mate)->position2D();
    const PassActionDataModule& passes = PassActionDataModule::Instance();
    const XVector3 velocity = passes.GetPassVelocity(player, ball.position, to, {.forward = false});
    PassActionResult& result = player.motionEntity.stressPassResult;
    result = passes.SelectAnimationByPosition(XGoalTypeEnum::PassKick, player, to, velocity.magnitude());
    return result.canPass;
}

// ---- the ball ----

/// An opponent restarts play, and he stands too near.
bool handleKeepAway(Player& player) {
    const GameMatch& match = *player.match;
    const Player* const taker = match.authorityController;
    if (match.CurrentState()->lastTime < XNumber::half || !taker || taker->team == player.team) return false;
    const XVector2 fromBall = player.position2D() - player.ball->position2D();
    const XNumber distance = fromBall.magnitude();
    const bool keeps = player.Goal() == Top_KeepAwayBall,
               isNear = distance < (keeps ? XNumber::create_row(9369) : XNumber(8));
    std::optional<KeepAwayType> from;
    switch (match.GameStateType()) {
        using enum MatchStateEnum;
        case eCatchingBall: {
            const XVector2 stick = player.inputWorldDirection().xz();
            const XVector2 ahead = (player.oppTeam->OwnDoor->getCenter() - player.position2D()).ignoreY();
            const bool leaves =
                stick != XVector2::zero && XVector2::Angle(stick, fromBall) > 90 && XVector2::Angle(stick, ahead) > 90;
            if (!leaves && isNear) from = KeepAwayType::GoalKeeperHoldBall;
            break;
        }
        case eCornerKick: if (isNear) from = KeepAwayType::CornerBall; break;
        case eThrowIning: if (distance < (keeps ? 5 : 4)) from = KeepAwayType::ThrowInBall; break;
        case eGoalKick:                                // until the ball is in play they stay out of the penalty area
            if (distance < MatchCommonConfig::Singleton().goalKeepAwayDis ||
                taker->team->IsInRegion(GroundDataConfig::RegionData::PenaltyArea, player.position2D()))
                from = KeepAwayType::GoalDoorBall;
            break;
        case FreeKick_InDirect: case FreeKick_Direct: case FreeKick_Quick:
            if (isNear && !match.amIAssignedWallPlayer(player)) from = KeepAwayType::FreeKick;
            break;
        default: break;
    }
    if (from) player.executionCom.keepAwayType = *from;
    return from.has_value();
}

/// A team-mate's ball comes at him: he lets it pass.
bool handleAvoidBall(Player& player) {
    static constexpr XGoalHeadTypeEnum wantsIt[] = {
        Top_Pass, Top_PassHigh, Top_Shoot, Top_GetBall, Top_PassThrough, Top_PassThroughHigh,
        Top_FreeKick, Top_FreeKick_PassQuickly, Top_Ready2FreeKick_PassQuickly, Top_Pass2FreeKickArea};
    const Football& ball = *player.ball;
    const MatchTeam& team = *player.team;
    const Player* const kicker = ball.pLastKickPlayer();
    if (player.match->GameStateType() != MatchStateEnum::eRunning || !team.isAttacking || player.IsGk() ||
        contains(wantsIt, player.Goal()) || player.IsControllingBall() || team.GetControllPlayer() == &player ||
        team.readyController() == &player || !kicker || kicker == &player || kicker->team != player.team ||
        ball.CheckKickType(BallKickType::Dribble) || ball.CheckKickType(BallKickType::Capsule))
        return false;

    const XVector2 from = ball.position2D(), step = ball.positionAfter200ms.xz() - from,
                   way = player.position2D() - from;
    const XNumber along = XVector2::Dot(way, step.normalized());
    if (along < 0 || along * along > step.sqrMagnitude() || way.sqrMagnitude() > 2 * step.sqrMagnitude()) return false;
    return findStepAside(player);
}

std::optional<XGoalHeadTypeEnum> wanted(Player& player) {
    const Execution& execution = player.executionCom;
    const XGoalHeadTypeEnum asked = execution.expectGoalType;
    const XGoalTypeEnum running = execution.mCurrentActionGoalType;
    if (player.match->GameStateType() == MatchStateEnum::eEntry || asked == Top_AutoSteal || asked == Top_SlideTackle ||
        asked == Top_ThrowIn || running == XGoalTypeEnum::GoalKeeper_CatchingBall ||
        running == XGoalTypeEnum::InterceptShootBall)
        return {};

    if (handleCollision(player)) return Top_Collision;
    const bool steals = asked == Top_ManualSteal;
    const bool shoves =
        player.isInShoveEvent() || running == XGoalTypeEnum::Run2Shove || running == XGoalTypeEnum::BlockOut;
    const auto autoSteals = [](const Player* man) { return man && man->Goal() == Top_AutoSteal; };
    const bool isTackled =
        autoSteals(player.oppTeam->GetControllPlayer()) || autoSteals(player.oppTeam->bestAuxiliaryDefender);
    if (!steals && (!shoves || isTackled) && handleAvoid(player)) return Top_Avoid;
    if (!steals && handleAvoidPush(player)) return Top_AvoidPush;
    if (player.stateMachine->pInterruptType == ActionInterruptType::Never) return {};
    if (player.ball->controlledPlayer() != &player) {
        if (handleAutoSteal(player)) return Top_AutoSteal;
        if (handlePredictSteal(player)) return Top_PredictSteal;
        const XVector2 toBall = player.ball->position2D() - player.position2D();
        if (!steals && XVector2::Angle(player.Forward2D, toBall) <= 100 && handleInterceptBall_Normal(player))
            return Top_InterceptBall_Normal;
    }
    if (steals) return {};
    if (handleStressStopBall(player)) {
        player.motionEntity.pMoveTargetPoint = player.position().ignoreY();
        return Top_StressStopBall;
    }
    if (handleStressPassBall(player)) {
        player.motionEntity.pMoveTargetPoint = player.position();
        return Top_StressPassBall;
    }
    if (handleInterceptShoot(player)) return Top_InterceptShootBall;
    if (handleKeepAway(player)) return Top_KeepAwayBall;
    if (handleAvoidBall(player)) return Top_AvoidBall;
    const bool reacts = player.match->realTimePassed < player.unStableTime && player.canReact;
    return reacts ? std::optional(Top_StopStealBall) : std::nullopt;
}

}  // namespace

std::optional<XGoalHeadTypeEnum> handleReflexes(Player& player) {
    const auto goal = wanted(player);
    return goal && player.pXGoalManager->GetHeadGoal(*goal) ? goal : std::nullopt;     // he has to know how
}
