// Steps of a team's frame that follow its attack.
#include "config/settings/defending.h"
#include "config/settings/team_ai.h"
#include "football/match_info.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/player/player.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

// Once the attack is fast, the limits `stays` apply instead of `begins`. Speed counts along the
// team's direction only, so a ball going back is negative. A loose ball must also have covered
// some way, and pressure above `High` ends it at any speed.
void MatchTeam::UpdateBallIsKeepFastAttacking() {
    const auto& [stays, begins] = AIParameterConfig::Singleton().ballIsKeepFastAttackingParameters;
    const auto& limits = ballIsKeepFastAttacking ? stays : begins;
    const Football& ball = *match->ball;
    const XNumber speed = XVector2::Dot(ball.GetAverageVector2(), GetForwardDir());
    const XNumber way = XVector2::Distance(ball.position2D(), ball.GetBasePositionPre());
    const bool isFast = ball.controlledPlayer()
                            ? speed > limits.vWithController
                            : speed > limits.vWithoutController && way > limits.disWithoutController;
    ballIsKeepFastAttacking = isFast && oppTeam->bearPressure <= BearPressure::High;
}

namespace {

// Heat goes by the distance to the goal, 100 from `hot` metres on and 0 from `cold`, and rises or falls by up to `most`
// a frame. Matches depend on how these are rounded.
constexpr int hot = 25, cold = 70;
// Two a frame, so heat needs at least 50 frames from 0 to 100, unless it is set at once.
constexpr XNumber most = XNumber(100) / 50;
// A line through 2 at 25 m and -2 at 70 m, with 0 at 47.5 m.
constexpr XNumber riseSlope = 2 * most / (hot - cold), riseAtGoal = most - hot * riseSlope;
// A line through 100 at 25 m and 0 at 70 m; 40 m gives about 67.
constexpr XNumber heatSlope = XNumber(100) / (hot - cold), heatAtGoal = 100 - heatSlope * hot;
constexpr XNumber pull = 2 * most / 20;                // by how much a fast ball changes the rise in a frame,
// Goes through 0 at rest and 0.2 at a speed of 10 towards the goal; the jump below is ten times
// that, 2 at the same speed.
constexpr XNumber pullSlope = pull / 10, pullAtRest = pull - pullSlope * 10;
constexpr XNumber jumpSlope = pullSlope * 20 / 2, jumpAtRest = pullAtRest * 20 / 2;   // and at once when sides change

}  // namespace

// Heat moves by the sum of two parts: `rise`, from the distance alone, and `variation_v`, which
// gathers the ball's speed over the frames. Two cases skip this and set the heat directly.
void MatchTeam::UpdateAttackHeat() {
    const Football& ball = *match->ball;
    const Player* const owner = ball.controlledPlayer();
    const XVector2 forward = GetAttackDir();
    // Our man has the ball in front of him within 15 m of the offside cursor: full heat at once.
    // `variation_v` stays as it was and goes on from there later.
    if (owner && owner->camp == camp && XIntMath::Abs(ball.GetBasePositionPre().x - GetOffsideCursor()) <= 15 &&
        XVector2::Angle(ball.position2D() - owner->position2D(), forward) <= 90) {
        attheat = 100;
        return;
    }
    const XNumber distance = XIntMath::Abs(ball.position.x - oppTeam->OwnDoor->getCenter().x);
    const XNumber speed = XVector2::Dot(ball.curVelDirectionH, forward);
    const XNumber slowest = -most * 0.75_x;
    // After a change of sides the old values belong to another attack, so both are set anew from
    // the ball's distance and speed.
    if (isAttackingPre != isAttackStatePreLast || match->IsAttackStateChange) {
        variation_v = XIntMath::Max(XIntMath::Min(jumpSlope * speed + jumpAtRest, most), slowest);
        attheat = XIntMath::Clamp(heatSlope * distance + heatAtGoal, 0, 100);
        return;
    }
    XNumber rise = XIntMath::Clamp(riseSlope * distance + riseAtGoal, -most, most);
    // Near the goal this outweighs a ball played back: at 25 m it is 3, which against the lowest
    // variation of -1.5 still gives 1.5 a frame. At 70 m the highest variation, 2, just makes up
    // for a rise of -2.
    if (rise > 0) rise = rise * 1.5_x;
    const bool isMoving = ball.curVelDirectionH != XVector2();
    // A resting ball lets the variation sink slowly: from 2 to -1.5 takes 70 frames.
    const XNumber change = isMoving ? XIntMath::Clamp(pullSlope * speed + pullAtRest, -pull, pull) : -0.05_x;
    variation_v = XIntMath::Max(XIntMath::Min(variation_v + change, most), slowest);
    attheat = XIntMath::Clamp(attheat + XIntMath::Clamp(variation_v + rise, -most, most), 0, 100);
}

/// Who runs where the play goes notices it more and more, others less and less.
void MatchTeam::UpdateAttention() {
    const Player* const getter = betterSuitGetBallPlayer;
    const auto looksAtBall = [&] {
        return getter == match->authorityController ||
               XVector2::Angle(getter->Forward2D, match->ball->position2D() - getter->position2D()) <= 90;
    };
    // The order guards `looksAtBall`, which needs a getter. Without one, or if he faces away from
    // the ball and is not the `authorityController`, everybody else's attention declines.
    const bool isOpen = getter && looksAtBall();       // the play goes on from him, and shows where
    for (Player* player : playerList) {
        Motion& motion = player->motionEntity;
        if (player == getter) {
            motion.attentionPosition = motion.attentionGoal = 100;
            motion.attentionPosition_variation = motion.attentionGoal_variation = 0;
            continue;
        }
        const auto follow = [&](XNumber& attention, XNumber& variation, XVector2 place) {
            // The gain changes the speed, not the attention itself. From rest, a gain of 3 makes
            // the speed 3, 5, 5 and the attention 3, 8, 13. When the gain turns to -2, the speed
            // is still 3 and 1 before attention falls.
            variation = XIntMath::Clamp(variation + (isOpen ? attentionGain(place) : -2), -5, 5);
            attention = XIntMath::Clamp(attention + variation, 0, 100);
        };
        // `attentionGoal` is judged by where he will be, the other by where he is.
        const XVector3 ahead = player->IsFreeMoveTypeGoal() ? motion.pFreeMoveTempPoint : player->positionAfter200ms;
        follow(motion.attentionPosition, motion.attentionPosition_variation, player->position2D());
        follow(motion.attentionGoal, motion.attentionGoal_variation, ahead.xz());
    }
}

// Needs a `betterSuitGetBallPlayer`, which `isOpen` ensures. Seen from him, a place within 60
// degrees of the ball and 45 of the attack gives 3, just by the ball 2, just ahead 1, and neither
// -2.
int MatchTeam::attentionGain(XVector2 place) {
    const XVector2 from = betterSuitGetBallPlayer->position2D(), toBall = match->ball->position2D() - from, toPlace = place - from;
    const bool isByBall = XVector2::Angle(toPlace, toBall) <= 60;
    const bool isAhead = XVector2::Angle(toPlace, GetAttackDir()) <= 45;
    return isByBall ? isAhead ? 3 : 2 : isAhead ? 1 : -2;
}

void MatchTeam::UpdateShowState() {
    const Player* const opponent = oppTeam->controllPlayer;
    if ((isAttackingPre && isAttacking) || !opponent) return;
    const XVector2 ball = match->ball->position2D();
    // The sign tells on which side of the line from the opponent to the ball our man is. If it
    // differs between the present and the last rendered positions, he has crossed that line since.
    // The flag is only set here.
    const auto side = [&](XVector2 his, XVector2 ours) { return Math2D::Angle_Dir2Dir(ball - his, ours - his); };
    const XNumber now = side(opponent->position2D(), controllPlayer->position2D());
    const XNumber seen = side(opponent->lastRenderPosition.xz(), controllPlayer->lastRenderPosition.xz());
    if (now * seen < 0) match->isShowState = true;
}

void MatchTeam::UpdateKeepInput() {
    const DefenceConfig& settings = DefenceConfig::Singleton();
    // The first match wins: type 1 comes before the setting `SwitchContinueMove`, and that, when
    // 0, before types 2 and 3.
    const InterpolationConfig& times = defenceSwitchType == 1          ? settings.changeInputTimeManual
                                       : info->SwitchContinueMove == 0 ? settings.changeInputTime4
                                       : defenceSwitchType == 3        ? settings.changeInputTime2
                                       : defenceSwitchType == 2        ? settings.changeInputTime1
                                                                       : settings.changeInputTime3;
    const Player *const before = controller_auto_before, *const after = controller_auto_after;
    const bool isDefending = (before && before->pInputInfo.pDefendDown) || (after && after->pInputInfo.pDefendDown);
    XNumber keep = isDefending ? XNumber() : times.from;
    // The wider the angle between the stick and the way he was going, the farther along `times`
    // the answer is taken. While defending, this needs response mode 1; otherwise `keep` stays
    // zero.
    if (before && before->HasInputDirection() && (!isDefending || info->responseForDirectionMode == 1)) {
        const XVector2 way = before->motionEntity.pMoveTargetPoint.xz() - before->position2D();
        keep = times.GetInterpolation(XVector2::Angle(before->inputWorldDirection().xz(), way));
    }
    const XNumber now = match->realTimePassed;
    if (now - changeControllerTime > keep) changeControllerKeepInputTime = 0;
    if (!before || !after || before == after) return;
    changeControllerTime = now;
    // The moment until which input is kept, not a duration. The pair is reset after this, so that
    // one switch is handled once.
    changeControllerKeepInputTime = now + keep;
    controller_auto_before = controllPlayer;
    controller_auto_after = nullptr;
}

// ---- the goal that it is about to score ----

void MatchTeam::updatePrepareGoalMan() {
    const Football& ball = *match->ball;
    const MatchStateEnum state = match->GameStateType();
    if (state != MatchStateEnum::eRunning && state != MatchStateEnum::PenaltyKick) return;
    // Judged just after a kick; in other frames the last answer stands.
    if (match->IsMatchStateChange || !ball.isKickedLastTime()) return;
    if (!ball.IsShootInDoor(*oppTeam->OwnDoor)) {
        clearGroups<TeamScoring>();
        return;
    }
    Player* const kicker = ball.pLastKickPlayer();
    if (!kicker) return;
    const auto isOurs = [&](const Player* player) { return player && player->camp == camp; };
    // Our own shot: the kicker scores and celebrates, and the man who kicked before him has the
    // assist if he is ours. A time of -1 means no assist.
    if (isOurs(kicker)) {
        prepareGoalMan = celebratePlayer = kicker;
        assistGoalMan = isOurs(ball.lastNotNowKickPlayer) ? ball.lastNotNowKickPlayer : nullptr;
        assistGoalTime = assistGoalMan ? ball.timeLastKickChange : -1;
    } else {
        if (isOurs(prepareGoalMan)) return;            // his shot came off an opponent
        // An own goal: the opponent is the scorer, and our last kicker celebrates, or nobody if we
        // have none.
        prepareGoalMan = kicker;
        assistGoalMan = nullptr;
        assistGoalTime = -1;
        celebratePlayer = isOurs(ball.teamAlastKicker)   ? ball.teamAlastKicker
                          : isOurs(ball.teamBlastKicker) ? ball.teamBlastKicker
                                                         : nullptr;
    }
    // Has to follow the choice of `prepareGoalMan`, whose team `typeOfGoal` reads.
    goalType = typeOfGoal();
}

EGoalType MatchTeam::typeOfGoal() const {
    const Football& ball = *match->ball;
    if (ball.lastKickData.lastKickTypeIsHeadKick) return EGoalType::HeadGoal;
    // For an own goal the last kick is the opponent's touch, so the one before it counts: our
    // corner turned in by a defender's foot is a `CornerGoal`. A header has been settled above,
    // whoever it came from.
    switch (prepareGoalMan->team == this ? ball.LastKickType() : ball.LastLastKickType) {
        case BallKickType::FreeKick: return EGoalType::FreeKickGoal;
        case BallKickType::PenaltyKick: return EGoalType::PenaltyGoal;
        case BallKickType::CornerKick: return EGoalType::CornerGoal;
        default: return EGoalType::NormalGoal;
    }
}
