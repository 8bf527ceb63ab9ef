// After a ball that he has pushed ahead, as a run without the ball: he goes beside it, between it and an opponent.
#include "config/settings/running.h"
#include "config/tables/free_move.h"
#include "core/lists.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/decisions/get_ball.h"
#include "match/decisions/run_to_ball.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/player/motion_records.h"
#include "match/player/users_man.h"
#include "match/running/free_move.h"
#include "match/running/run_speed.h"
#include "match/running/running.h"
#include "match/team/match_team.h"
#include "match/touches/touches.h"
#include "math/geometry2d.h"
#include "modules/animation_lists.h"
#include "modules/goal_tables.h"

using enum XGoalStatusEnum;

namespace {

/// Says where the ball leads him. The free-move goals behind it in the sequence bring him there.
struct XGoal_FreeMoveAfterBall final : XBaseActionGoal {
    // Does all its work inside the check and answers eAccomplished every time, so it leaves only
    // the target point and flags behind and never holds the sequence up. Each step reworks the
    // point that the step before it gave: kept in range, drawn back to an opponent's meeting
    // point, then moved to shield the ball.
    XGoalStatusEnum onCheckGoalStatus() override {
        Player& man = *mOwner;
        Motion& motion = man.motionEntity;
        const AfterBall run = GetAfterBallPoint(man);
        // Kept as it came from GetAfterBallPoint, before the corrections below; the corrected one
        // goes to pMoveTargetPoint.
        motion.afterballTheoryPoint = run.point;
        XVector2 point = CommonRunToPoint::AvoidTargetPointOutRange(*man.match, run.point.x0z()).xz();
        point = notBeyondOpponent(point);
        point = protect(point, opponentToShield());
        motion.pMoveTargetPoint = point.x0z();
        motion.isFollowBall = true;
        if (!man.IsControllingBall() && canTakeIt()) RequestGetBallControllAuthority(man);
        return eAccomplished;
    }

  private:
    /// An opponent will play it before: he goes for that point of its way.
    XVector2 notBeyondOpponent(XVector2 point) const {
        Player* const opponent =
            mOwner->oppTeam && !ball->isKickedThisTime() ? mOwner->oppTeam->GetControllPlayer() : nullptr;
        // Only an opponent who has control and whose goal is one of the StoringForce kinds moves
        // the point.
        if (!opponent || !InCollection(opponent->Goal(), HeadGoalType::StoringForce)) return point;
        const XVector2 from = ball->position2D(), his = ball->GetVerticalPos(GetBasicGetBallPoint(*opponent), true);
        // A negative product means that his point lies where the ball is going. With the ball at
        // (0, 0) rolling along (1, 0) and his point at (3, 0), it is -3: a target 5 m away is
        // swapped for his at 3 m, one at 2 m stays.
        const bool isAhead = XVector2::Dot(ball->curVelDirectionH, from - his) < 0;
        return isAhead && XVector2::Distance(his, from) < XVector2::Distance(point, from) ? his : point;
    }

    /// Who comes from the side. He keeps this one for as long as he stays near.
    Player* opponentToShield() const {
        // Being aside means more than 60 degrees off the ball's direction, so one who comes from
        // behind counts too, while one straight ahead of it does not.
        const XVector2 from = ball->position2D();
        const auto isAside = [&](const Player& other) {
            return XVector2::Angle(ball->curVelDirectionH, (other.positionAfter200ms - ball->positionAfter200ms).xz()) >
                   60;
        };
        const auto distance = [&](const Player& other) {
            return XVector2::Distance(other.positionAfter200ms.xz(), from);
        };
        // A reference into executionCom, so the choice lasts from one check to the next. A new man
        // must be within 4 m, a known one is kept up to 5 m: at 4.5 m he is still shielded against
        // but would not be picked afresh. This stops the side from flickering between two
        // opponents.
        Player*& known = mOwner->executionCom.protectedFollowBallAgainstTarget;
        if (known && distance(*known) < 5 && isAside(*known)) return known;
        known = nullptr;
        for (Player* const other : mOwner->oppTeam->playerList)
            if (distance(*other) <= 4 && isAside(*other) && (!known || distance(*other) < distance(*known)))
                known = other;
        return known;
    }

    // Chooses between two ways of shielding, or leaves the point alone, and records in
    // isInProtectedFollowBallState whether one of them applies. The flag is written on each path,
    // so it can't linger from an earlier check.
    XVector2 protect(XVector2 point, const Player* opponent) const {
        const Player& man = *mOwner;
        const FreeMoveConfig& config = FreeMoveConfig::Singleton();
        const XNumber balls = ball->curVelocity.magnitude();
        const XNumber limit = man.HasInputDirection() || man.pInputInfo.hasCommond() ? 4 : 5;
        bool& isProtected = mOwner->motionEntity.isInProtectedFollowBallState;
        if (opponent && man.IsControllingBall() && man.SpeedValue <= limit && balls <= limit && !man.speedUpKeydown()) {
            isProtected = true;                        // on the opponent's side of the ball's way
            const XVector2 his = opponent->positionAfter200ms.xz();
            // Runs from the ball's line straight out to the opponent, and the point moves half
            // that far, held between the two configured distances. If the ball rolls along the x
            // axis and he is at (2, 3), this is (0, 3) and the shift is 1.5 m to his side, as far
            // as the limits let it.
            const XVector2 aside = his - Math2D::PointToLineVertical(his, ball->position2D(), ball->curVelDirectionH);
            return point + aside.normalized() *
                               std::max(std::min(aside.magnitude() / 2, config.disProtectMax), config.disProtectMin);
        }
        isProtected = false;
        if (man.SpeedValue >= 3 || balls >= 3) return point;
        // With both slow, the target is a spot short of the ball along his own facing, by the
        // smallest fitting distance for the ball's speed.
        const XVector2 behind = ball->positionAfter200ms.xz() -
                                man.Forward2D.normalized() * GetDisFit(ball->curVelocity.xz().magnitude()).disFit_min;
        const auto* const steps = FreeMoveTypeMoudle::Instance().GetConfigByMoveType(MoveType::AfterBallMultiProtect);
        // Below 1 m/s the ball counts from wherever he faces; a quicker one must lie more than 45
        // degrees off his facing.
        const bool isBeside = balls < 1 || XVector2::Angle(man.Forward2D, ball->position2D() - man.position2D()) > 45;
        isProtected =
            steps && XVector2::Distance(man.positionAfter200ms.xz(), behind) < steps->multi_enter_dis.x && isBeside;
        return isProtected ? behind : point;
    }

    bool canTakeIt() const {
        const Player& man = *mOwner;
        if (InCollection(man.executionCom.mCurrentActionGoalType, ChildGoalType::CannotControlBall)) return false;
        const XVector2 velocity = man.motionEntity.playerRealVelocity.xz();
        const XNumber balls = ball->curVelocity.magnitude();
        const XNumber distance = XVector2::Distance(man.positionAfter200ms.xz(), ball->positionAfter200ms.xz());
        // Only the part of his speed along the ball's way counts. Behind a ball at 4 m/s he needs
        // at least 3 m/s in its direction; running across it gives him nothing.
        const bool keepsUp = balls <= 1 || XVector2::Dot(velocity, ball->curVelDirectionH) >= balls - 1;
        return (balls <= 1 && distance < 0.7_x &&
                XVector2::Angle(velocity, ball->position2D() - man.position2D()) <= 30) ||
               (distance <= 1.05_x && keepsUp);
    }
};

/// Turns on the spot to where the ball leads him.
struct XGoal_FixedTurn final : XBaseActionGoal {
    // Unaccomplished means that a turn is wanted. The tests before the last line each rule it out.
    XGoalStatusEnum onCheckGoalStatus() override {
        const Player& man = *mOwner;
        const XVector2 place = man.position2D();
        const XNumber distance = XVector2::Distance(ball->position2D(), place);
        // Near the ball he puts up with a larger error: a turn of 30 degrees is worth making from
        // 1.5 m, but not from 0.8 m.
        const XNumber turn = XVector3::Angle(man.forward(), getTargetForward2Ball(man));
        // A user's man turns as he runs, and doesn't stand and look on while the ball rolls away.
        if (man.IsManualControll() || man.isInDribbleGoal() || turn <= (distance < 1 ? 35 : 20)) return eAccomplished;
        // A listed animation may go into the turn whatever his pace; from others he must be at 2
        // m/s or less, with the ball staying within half a metre, since he can't follow it while
        // he turns on the spot.
        if (!FixdTurnWhiteListModule::Instance().inWhiteList(man.animation.hash) &&
            (man.motionEntity.recordVelocity.magnitude() > 2 ||
             XVector2::Distance(ball->positionAfter200ms.xz(), place) > XNumber::half))
            return eAccomplished;
        // The ball is about to come to his feet by itself, so a turn of up to 90 degrees can be
        // spared.
        if (!man.HasInputDirection() && turn <= 90 &&
            XVector2::Distance(ball->GetPredictPos(SyncSetting::ms333).xz(), place) < 0.4_x) return eAccomplished;
        return ball->curVelocity.magnitude() >= 1 || distance > 0.3_x ? eUnaccomplished : eAccomplished;
    }
    // A turn that is already playing is not begun again from its start.
    bool onCouldExcute_AnyOne(int hash) override {
        return hash != AnimationHashs::hash_FixedTurnLeft && hash != AnimationHashs::hash_FixedTurnRight &&
               XBaseActionGoal::onCouldExcute_AnyOne(hash);
    }
    void onExcute() override {
        const XVector3 way = getTargetForward2Ball(*mOwner).ignoreY();
        // The angle is signed: above zero picks the right-hand turn, otherwise the left-hand one.
        const XNumber turn = Math2D::Angle_Dir2Dir(mOwner->Forward2D, way.xz());
        mOwner->motionEntity.targetForward = way;
        mOwner->setParameter(Player::pMoveDirection, turn);
        mOwner->stateMachine->enterState(
            PlayerStateEnum::InheritLastSpeed,
            AnimationParam{turn > 0 ? AnimationHashs::hash_FixedTurnRight : AnimationHashs::hash_FixedTurnLeft});
    }
};

/// The ball hardly moves and lies beside or behind him: he steps round until it is before his feet, and looks where he
/// looked. With a stick that points somewhere, or a kick that his user waits for, he takes the shortest way.
struct XGoal_Multi_AfterBall final : XBaseActionGoal {
    XNumber angle_min, angle_max;                      ///< degrees from his facing that the movement can go
    FIELDS(XGoal_Multi_AfterBall, angle_min, angle_max)

    XGoalStatusEnum onCheckGoalStatus() override {
        struct Limits { XNumber speed, ballSpeed, angle, distance; };
        const Player& man = *mOwner;
        // Wider limits once he is in this goal, so that he doesn't drop in and out at the edge. A
        // ball 40 degrees off his facing keeps him stepping, but it takes 45 to start.
        const Limits limit = IsInCurrentGoal() ? Limits{5, 3, 30, 2.5_x} : Limits{3, 2, 45, 1.8_x};
        const bool hurries = man.HasInputDirection() || (man.IsManualControll() && man.executionCom.expectGoalType != XGoalHeadTypeEnum::Top_GetBall);
        const bool follows = !hurries && man.motionEntity.recordVelocity.magnitude() <= limit.speed &&
                             ball->curVelocity.magnitude() <= limit.ballSpeed &&
                             XVector2::Angle(man.Forward2D, ball->position2D() - man.position2D()) >= limit.angle &&
                             way().magnitude() <= limit.distance;
        return follows ? eUnaccomplished : eAccomplished;
    }
    bool onCurrentGoalMustBreak(XGoalTypeEnum) override { return isSteeredInPlay(*mOwner) && mOwner->HasInputDirection(); }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        const int running = mOwner->animation.hash;
        const auto step = TransMoveActionData2Module::Instance().GetMultiMove(afterBall, angle(), running);
        angle_min = step.angle_min;
        angle_max = step.angle_max;
        // The same step goes on without a restart. Its angle range has been refreshed above, and
        // the callback given to the state reads it from this goal.
        if (step.hash == running) return;
        // Both callbacks hold this goal and measure anew on each call, so it has to outlive their
        // use. The first gives three times the distance left, 1.5 for half a metre, and so sinks
        // towards zero as he arrives.
        mOwner->stateMachine->enterState(PlayerStateEnum::eMultiAfter, Multi_AfterballParam{
            step.hash, [this] { return 3 * way().magnitude(); },
            [this] { return TransMoveActionData2Module::GetClampAngle(angle(), angle_min, angle_max); }});
    }

  private:
    static constexpr int afterBall = 1;                // the kind of steps in the table
    XVector2 way() const { return GetMultiAfterBallFollowPos(*mOwner) - mOwner->position2D(); }
    XNumber angle() const { return Math2D::Angle_Dir2Dir(mOwner->Forward2D, way()); }
};

}  // namespace

static constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::MultiAfter, goalClass<XGoal_Multi_AfterBall>},
    {XGoalTypeEnum::FreeMoveAfterBall, goalClass<XGoal_FreeMoveAfterBall>},
    {XGoalTypeEnum::FixedTurn, goalClass<XGoal_FixedTurn>},
};
// A const at namespace scope would be visible in this file alone without extern. The span only
// points at the table, which lasts as long as the program.
extern const std::span<const GoalKind> afterBallRunGoals = kinds;
