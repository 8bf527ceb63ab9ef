/*
 * Answers questions about one footballer from what he, his team, the ball and the match hold at
 * the moment: his place in the formation, whom he marks, whether he should shield the ball,
 * whether he can react. The functions read and decide but move nothing. needKeepBall is the
 * exception to plain reading: it stores its answer in the player and repeats it while the match
 * time stands still. Most distances are measured on the ground, in two dimensions.
 */
#include "match/player/questions.h"

#include <algorithm>

#include "config/settings/defending.h"
#include "config/settings/goalkeeping.h"
#include "config/tables/contact.h"
#include "config/tables/free_move.h"
#include "football/sync_setting.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/rules/lines.h"
#include "match/team/match_team.h"
#include "match/team/supports.h"
#include "modules/goal_tables.h"

// ---- his places in the formation ----

const Formation& GetForamtion(const Player& player, FormationState state) {
    switch (state) {
        case FormationState::FormationOrigion: return player.formationOrigion;
        case FormationState::FormationOrigionRuning: return player.formationOrigionRuning;
        // Any other state means his current place. The reference leads to the player's own member
        // and lives no longer than he does.
        default: return player.formationCurrent;
    }
}

// AllLine and AllPosition match everything; otherwise line and side must both fit.
bool IsFormation(const Player& player, const FormationConfig& config) {
    const Formation& place = GetForamtion(player, config.state);
    return (config.line == FormationLine::AllLine || place.formationLine == config.line) &&
           (config.side == FormationSide::AllPosition || place.formationSide == config.side);
}

// One match is enough; an empty list gives false.
bool IsFormationMatch(const Player& player, std::span<const FormationConfig> configs) {
    return std::ranges::any_of(configs, [&](const FormationConfig& config) { return IsFormation(player, config); });
}

bool IamDF(const Player& player, FormationState state) {
    return isDefender(GetForamtion(player, state), player.team->formationID);
}

bool IsMiddleBacker(const Player& player) {
    const Formation& place = player.formationCurrent;
    // Whoever stands in the back line and isn't on its outer right or left counts as central.
    return place.formationLine == FormationLine::BackLine && place.formationSide != FormationSide::RightPosition &&
           place.formationSide != FormationSide::LeftPosition;
}

XVector2 GetBasePosition(const Player& player) { return player.team->GetBasePosition(player); }

XVector2 GetBasePositionPredict(const Player& player) {
    RuntimeSupply* const supports = player.team->runtimeSupply.get();
    const FormationPoint point = player.formationCurrent.formationPoint;
    // Only points up to Ten are looked up among the team's supports. For the others, without
    // supports, or where the predicted place has no position, his base position serves.
    if (!supports || point > FormationPoint::Ten) return GetBasePosition(player);
    const auto place = RuntimeSupply::GetPredictBasicByLocation(point);
    return supports->GetSupplyPointByName(place).pos.value_or(GetBasePosition(player));
}

XVector2 GetAttackDir(const Player& player) { return player.team->GetAttackDir(player.position2D()); }

// Points across the pitch to the line y = 0: from y = 12 it is (0, -1). On the line itself it is
// (0, 1), so the result is never a zero vector.
XVector2 getAttackSideDir(const Player& player) { return player.position2D().y > 0 ? XVector2(0, -1) : XVector2(0, 1); }

bool isInRegion(const Player& player, int regionHash) {
    return player.team->IsInRegion(regionHash, player.position2D());
}

// ---- what he is about ----

Player* Defencer(const Player& player) {
    const XGoalHeadTypeEnum goal = player.Goal();
    // The target is handed out only while his goal is a defensive one, as it can stand for
    // something else under other goals.
    const bool marks =
        goal == XGoalHeadTypeEnum::Top_DefenceNoneControllerPlayer || InCollection(goal, HeadGoalType::DFDefence);
    return marks ? player.executionCom.target : nullptr;
}

bool IsInGround(const Player& player) { return player.hipsHeight() < hipsOfWhoLies; }

bool isInKickAnimation(const Player& player) {
    const auto* const touch = player.getCurA3dCfg();
    // Ends one frame's interval before the touch's preJudgeTime. Without a current touch the
    // answer is false.
    return touch && player.CurMotionTime() <= touch->preJudgeTime - SyncSetting::interval;
}

/// Null: he need not.
static Player* whoWouldTakeIt(const Player& player) {
    const GameMatch& match = *player.match;
    const Football& ball = *player.ball;
    const MatchStateEnum state = match.GameStateType();
    const XVector2 way = ball.position2D() - player.position2D();
    // One of these is enough to say no: he has to face a resting ball that he controls, with no
    // input and no command. The reach is 1 while he already keeps the ball and 0.7 otherwise, so a
    // ball 0.8 away lets him go on but not begin.
    if (XVector2::Angle(player.Forward2D, way) > 90 || match.authorityController != &player ||
        player.HasInputDirection() || player.pInputInfo.hasCommond() || state == MatchStateEnum::eCatchingBall ||
        state == MatchStateEnum::eThrowIning || ball.controlledPlayer() != &player ||
        ball.curVelocity != XVector3::zero ||
        way.magnitude() > (player.isInActionGoal(XGoalTypeEnum::KeepBall) ? 1 : 0.7_x)) return nullptr;
    // Chosen by the distance to him, but then measured to the ball.
    Player* const nearest = player.oppTeam->GetNearest(player.position());
    if (!nearest || XVector2::Distance(nearest->position2D(), ball.position2D()) > 5) return nullptr;
    const XNumber dribble = player.property->manager_property.extension_Speed.dribbleSpeed_speedup;
    // An opponent faster than his own quick dribble is no reason to keep the ball.
    return nearest->SpeedValue <= dribble ? nearest : nullptr;
}

bool needKeepBall(Player& player) {
    const XNumber now = player.match->realTimePassed;
    // The exchange stores the time and compares the previous one. Later calls at the same match
    // time get the first answer, even if ball or opponents have changed since.
    if (std::exchange(player.lastCalKeepBallTime, now) == now) return player.lastNeedKeepBall;
    player.lastKeepBallOpp = whoWouldTakeIt(player);
    return player.lastNeedKeepBall = player.lastKeepBallOpp;
}

bool HasLostedPosition(const Player& player) {
    const XVector2 way = (player.motionEntity.pMoveTargetPoint - player.positionAfter200ms).xz();
    // The allowed distance grows with the turn he has to make: up to about 90 degrees it stays at
    // 6, at 120 it is 10.72, and at 180 the 20.08 is cut to 20.
    return way.magnitude() > XIntMath::Clamp(0.156_x * XVector2::Angle(way, player.Forward2D) - 8, 6, 20);
}

bool isPressing(const Player& player) {
    const XGoalHeadTypeEnum wish = player.executionCom.inputGoalType;
    // A held button doesn't count as pressing once his wish is manual defence or getting the ball.
    return player.IsManualControll() && player.pInputInfo.pDefendDown && wish != XGoalHeadTypeEnum::Top_ManualDefence &&
           wish != XGoalHeadTypeEnum::Top_GetBall;
}

bool IsCanKeepMove(const Player& player) {
    const auto* const run = player.motionEntity.moveTypeConfig;
    // All of it must hold. The last product is positive while the interim point still lies ahead
    // in the recorded direction of running; once he has passed it, he can't just keep moving.
    return run && !isAskedByUser(player) && player.team->changeControllerKeepInputTime > player.match->realTimePassed &&
           player.SpeedValue >= run->idle_limit_speed &&
           XVector2::Distance(player.position2D(), player.motionEntity.pMoveTargetPoint.xz()) >= run->disIdle &&
           XVector2::Dot(player.motionEntity.pFreeMoveTempPoint.xz() - player.position2D(), player.motionEntity.recordVelocity) > 0;
}

bool isTackled(const Player& player) {
    // Being unstable counts only against a team that is steered by hand or has a skill above 0
    // against the user.
    return player.match->realTimePassed < player.unStableTime &&
           (player.oppTeam->controllerType == ControllerType::Manual || skillAgainstUser(*player.oppTeam) > 0);
}

bool CanNotResponse(const Player& player) {
    if (isTackled(player)) return true;
    using enum BallKickType;
    const Football& ball = *player.ball;
    const BallKickType kick = ball.LastKickType();
    if (kick == None || kick == Dribble || kick == Reset || kick == Other) return false;
    // For a short time after a kick he can't react to it, unless it was his own. A Capsule kick
    // holds him up even when he is noted as its kicker.
    return player.match->realTimePassed - ball.lastBeKickedTime < SyncSetting::ms166 &&
           (ball.pLastKickPlayer() != &player || kick == Capsule);
}

bool maySteerAway(const Player& player) {
    const XVector2 ball = player.ball->position2D(), toBall = ball - player.position2D();
    const XVector2 stick = player.inputWorldDirection().xz();
    const int end = ball.x > 0 ? 1 : ball.x < 0 ? -1 : 0;          // the ball is in that half
    // The ball must lie nearer to the end of its half than he does, and the stick must point the
    // other way. With the ball at x = 30, him at 20 and the stick at (-1, 0) this is true. A ball
    // at x = 0 makes both products 0, so the answer is false.
    return toBall.x * end > 0 && stick.x * end < 0 && XVector2::Angle(stick, toBall) > 90 && toBall.magnitude() > 3;
}

GuardStatus getGuardStatus(const Player& player) {
    const GoalKeeperConfig& config = GoalKeeperConfig::Singleton();
    const XVector3 ball = player.ball->position;
    const XNumber distance = XIntMath::Abs(ball.x - player.team->OwnDoor->getCenter().x);
    const Player* const owner = player.ball->controlledPlayer();
    // The distance runs along the pitch only. A ball nobody controls doesn't count as comfortable
    // when it is close; it ends at Normal, since Pressure needs an opponent on the ball.
    if (distance > config.Distance_Comfortable || (owner && owner->team != player.oppTeam)) return GuardStatus::Comfortable;
    const bool isNear = owner && distance < config.Distance_Normal && XIntMath::Abs(ball.z) < 9;
    return isNear && player.team->GetAutoDiffLevel(LevelType::DefNoControl) != 0 ? GuardStatus::Pressure
                                                                                 : GuardStatus::Normal;
}

bool IsConditionIAmGoalKickSupplyPlayer(const Player& player) {
    const Formation& place = player.formationCurrent;
    const XNumber z = player.ball->position.z;
    // Left and right swap with the team's half: z = 5 is the left side for the left team and the
    // right side for the other. At z = 0 it is the right side for both.
    const bool isLeftSide = player.team->isLeft() ? z > 0 : z < 0;
    return place.formationLine == FormationLine::BackLine &&
           place.formationSide == (isLeftSide ? FormationSide::LeftMiddlePositon : FormationSide::RightMiddlePosition);
}
