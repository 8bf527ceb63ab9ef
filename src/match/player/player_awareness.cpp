// What a footballer notices in each frame before and after his goals have their turn.
#include "config/settings/inverse_kinematics.h"
#include "config/settings/running.h"
#include "config/settings/team_ai.h"
#include "core/lists.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/pitch/goal_door.h"
#include "match/pitch/ground_data.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

// ---- the ball ----

void Player::UpdateAfterBallDir() {
    if (!FreeMoveConfig::Singleton().isNewAfterBall || type != PlayerType::Player) return;
    // Between these events the stored direction stays as it was, even while the ball moves on.
    const bool isNews = team->isControllerChange || pInputInfo.hasCommond() || team->IsAttackStateChange() ||
                        Goal() != executionCom.pLastRunningHeadGoalType;
    // Points from the ball to him, with length one.
    if (isNews) afterBallDir = (Position2D - ball->position2D()).normalized();
}

/// A hard shot, and somebody stands before the goalkeeper.
void Player::updateKeeperUrgency() {
    if (!IsGk()) return;
    const Player* const nearest = oppTeam->GetNearest(Position3D);
    // Written anew on each call, so it drops as soon as either condition fails. Only the speed
    // along the ground counts: a ball that mainly falls or rises does not reach 10.
    motionEntity.isGKUrgency = nearest && XVector2::Distance(nearest->Position2D, Position2D) < 4 &&
                               ball->curVelocity.ignoreY().magnitude() > 10;
}

// ---- a team-mate who has just passed and runs on ahead of him ----

bool Player::IsInWaitRect(XVector2 point, XNumber oppBackLine) const {
    const XVector2 reach = AIParameterConfig::Singleton().disWaitPlayerLimit, way = point - Position2D;
    // The second vector has only an x part, so normalized it is just the sign of the attack. With
    // him at x 10 and the line at 50, a point at x 16 gives 6; with the line at -50 it gives -6
    // and is refused.
    const XNumber ahead = XVector2::Dot(way, XVector2(oppBackLine - Position2D.x, 0).normalized());
    return ahead > 0 && ahead < reach.x && XIntMath::Abs(way.y) < reach.y;
}

// A pass sets waitPlayerId, and the checks below drop it again, even within the same call. An id
// of 0 means that he waits for nobody.
void Player::UpdateWaitPlayer() {
    if (!oppTeam) return;
    const XNumber oppBackLine = oppTeam->OwnDoor->getCenter().x;
    // Measures from the base position, not from where the man stands now; the rectangle test uses
    // the real positions.
    const auto toGoalLine = [=](const Player& man) { return XIntMath::Abs(man.team->GetBasePosition(man).x - oppBackLine); };
    const Player* const kicker = ball->pLastKickPlayer();
    if (!IsGk() && ball->isKickedThisTime() && kicker && kicker->camp == camp) {
        const BallKickType kick = ball->LastKickType();
        // Relies on the order of the enumerators: a kick type placed between these two would count
        // as a pass too.
        const bool isPass = kick >= BallKickType::Pass && kick <= BallKickType::PassThroughHigh;
        // The strict comparison also rules himself out when he is the kicker, since both distances
        // are then equal.
        if (isPass && toGoalLine(*kicker) < toGoalLine(*this) && IsInWaitRect(kicker->Position2D, oppBackLine)) {
            waitPlayerId = kicker->ID;
            waitPlayerTime = match->realTimePassed;
        }
    }

    const Player* const awaited = waitPlayerId ? team->GetPlayer(waitPlayerId) : nullptr;
    if (!awaited) return;
    const bool isBusy = !awaited->IsFreeMoveTypeGoal() || awaited->Goal() == XGoalHeadTypeEnum::Top_PositionAttack;
    const bool isInTime = match->realTimePassed - waitPlayerTime < AIParameterConfig::Singleton().timeWaitPlayerLimit;
    // Any one of the three ends the wait.
    if (!isBusy || !isInTime || !IsInWaitRect(awaited->Position2D, oppBackLine)) waitPlayerId = 0;
}

// ---- a team-mate who stands on his spot ----

void Player::CheckGoalPositionBeTaken() {
    using enum XGoalHeadTypeEnum;
    const XGoalHeadTypeEnum goal = executionCom.expectGoalType;
    if (goal != Top_ResetPosition && goal != Top_PositionAttack && goal != Top_DefenseFightBack) return;
    const auto isOnSpot = [this](const Player* mate) {
        // Compares squares, so the limit is a distance of 2.
        return mate != this && XVector2::DistanceSquare(mate->Position2D, executionCom.position) < 4;
    };
    // The time test comes first and spares the search through the list. It also keeps him from
    // moving his spot again within 2 units of match time.
    if (match->realTimePassed - lastResetPositionTime < 2 || std::ranges::none_of(team->playerList, isOnSpot)) return;
    lastResetPositionTime = match->realTimePassed;
    const GroundData& pitch = *match->groundData;
    XVector2 spot = FindBackendPosition();
    // The draw is random, so a spot outside gets up to ten more tries; the limit below pulls in
    // the last one if it is still out.
    for (int tries = 0; tries < 10 && pitch.IsOut(spot); ++tries) spot = FindBackendPosition();
    executionCom.position = pitch.LimitInside(spot, XNumber::half);
}

/// Some steps to the side of the way from his spot to the ball. In front of the goal he stays where he is.
XVector2 Player::FindBackendPosition() const {
    const XNumber metres = XRandom::Range(3_x, 10_x);
    const XNumber drawn = XRandom::Range(XNumber(-60), XNumber(60));
    const XNumber far = XVector2::Distance(Position2D, oppTeam->OwnDoor->getCenter());
    // The share grows with his distance from the opposing goal: 0 up to 10, 0.5 at 30 and 1 from
    // 50 on. At 30, a draw of 8 thus becomes 4.
    const XNumber length = metres * XIntMath::Clamp01(0.025_x * far - 0.25_x);
    // Moves the draw out of the middle: 20 becomes 80 and -20 becomes -80. The turn is thus 60 to
    // 120 degrees to either side, never straight towards the ball or away from it.
    const XNumber angle = drawn > 0 ? drawn + 60 : drawn - 60;
    const XVector2 spot = executionCom.position;
    return spot + (ball->position2D() - spot).normalized().rotate(angle) * length;
}

// ---- opponents ----

/// With the ball at his feet he plays it with the foot that is away from a fast opponent.
void Player::handleSafeFoot() {
    const FeetStatus expert = expertFoot();
    if (GetBasicTopGoal() != XGoalHeadTypeEnum::Top_Control) {
        usedFoot = expert;
        return;
    }
    // Taken before usedFoot changes, because the foot from the last call decides which distance
    // applies below.
    const bool isOnExpert = usedFoot == expert;
    if (SpeedValue > 6.5_x) {
        usedFoot = expert;
        return;
    }
    const XVector2 ahead = pSpeedForward().xz();
    for (const Player* const opponent : oppTeam->playerList) {
        const XVector2 way = (opponent->positionAfter200ms - Position3D).xz();
        // The wider limit for keeping the other foot stops him from switching to and fro. An
        // opponent at 5 does not make him change, but does hold a change already made.
        if (opponent->SpeedValue <= 5.5_x || way.magnitude() > (isOnExpert ? 4 : 6)) continue;
        const XNumber angle = Math2D::Angle_Dir2Dir(ahead, way), side = XIntMath::Abs(angle);
        // Opponents almost straight ahead or behind give no side to choose.
        if (side < 30 || side > 165) continue;
        if (isOnExpert) usedFoot = angle > 0 ? FeetStatus::Left : FeetStatus::Right;
        return;                                        // and he keeps the other one for as long as that
    }
    // Reached only when no opponent in the list qualifies.
    usedFoot = expert;
}

/// A defender looks at the man whom he marks, and away while both are calm.
void Player::handleLookAtTarget() {
    const auto& look = IKDataConfig::Singleton().lookAtDefenceTarget;
    const Player* const target = executionCom.target;
    // Leaving here touches neither the timers nor the last look.
    if (!target || !contains(look.matchStates, match->GameStateType()) || !contains(look.goals, Goal())) return;
    Motion& motion = motionEntity;
    if (match->IsMatchStateChange || Goal() != executionCom.pLastRunningHeadGoalType) motion.timeLooking = motion.timeNotLooking = 0;

    const auto hurries = [&](XNumber least) {
        return XIntMath::Abs(motion.realAddVelocityValue) >= least || XIntMath::Abs(target->motionEntity.realAddVelocityValue) >= least;
    };
    const XNumber interval = SyncSetting::interval;
    // A timeNotLooking of 0 is itself the sign that he is looking, so at most one of the two
    // timers runs.
    if (motion.timeNotLooking == 0) {
        if (motion.timeLooking < look.timeLook) {
            motion.timeLooking += interval;
        } else if (!hurries(look.accHold)) {
            motion.timeLooking = 0;
            // Starts at one interval, since 0 would mean that he is looking again.
            motion.timeNotLooking = interval;
        }
    } else if (hurries(look.accTrigger) || target != executionCom.targetLast || motion.timeNotLooking >= look.timeNotLook) {
        // timeLooking was cleared when he looked away, so a full timeLook must pass before he may
        // do so again.
        motion.timeLooking += interval;
        motion.timeNotLooking = 0;
    } else {
        motion.timeNotLooking += interval;
    }
    lookAt(motion.timeNotLooking == 0 ? executionCom.target : nullptr);
}
