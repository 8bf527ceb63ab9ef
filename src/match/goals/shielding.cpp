// Keeping the ball from an opponent with one's body: at rest, on the run, and by not letting go of a touch.
#include "config/settings/running.h"
#include "config/tables/contact.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/ball_line.h"
#include "match/game_match.h"
#include "match/goals/free_moves.h"
#include "match/goals/goal_kinds.h"
#include "match/goals/head_goal.h"
#include "match/player/motion_records.h"
#include "match/player/property.h"
#include "match/player/questions.h"
#include "match/player/users_man.h"
#include "match/running/free_move.h"
#include "match/running/run_speed.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"

using enum XGoalStatusEnum;

namespace {

/// The ball lies at his feet and somebody comes for it: he leans against him, and turns with him when he came from
/// behind.
struct XGoal_KeepBall final : XBaseActionGoal {
    XNumber since = -1;                                ///< when he began to, since the last touch
    FIELDS(XGoal_KeepBall, since)

    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        KeepBallData& shape = top->freemoveData.pData;
        if (top->freemoveData.mIsFirstEnter) shape.pAnimationHash = AnimationHashs::ProtectBall_Far_FrontStand;
        mOwner->stateMachine->enterState(PlayerStateEnum::eKeepBall, &shape);
    }
};

XGoalStatusEnum XGoal_KeepBall::onCheckGoalStatus() {
    enum Way { Undecided, FromBehind, FromElsewhere };
    Player& man = *mOwner;
    // Who wants to play it must get it away from his feet.
    const bool wantsToKick = man.Goal() != XGoalHeadTypeEnum::Top_GetBall;
    if (wantsToKick || isAskedByUser(man) || !needKeepBall(man)) return eAccomplished;
    // The computer's men would keep it for ever: after two seconds they go on with it or pass.
    const XNumber now = man.match->realTimePassed;
    if (since < ball->lastBeKickedTime) since = now;
    if (!man.IsManualControll() && now - since > 2) return eAccomplished;
    GoalStateData::FreeMove& data = top->freemoveData;
    KeepBallData& shape = data.pData;
    const XVector3 place = man.position(), toBall = (ball->position - place).ignoreY();
    data.mIsFirstEnter = !man.isInActionGoal(pType);
    if (data.mIsFirstEnter) {
        data.mInitForward = -man.forward();
        data.mInitDirection = -toBall.normalized();
        data.mWay2KeepZone = Undecided;
        shape.pTargetPosition = place;
        shape.pTargetForward = man.forward();
    }
    shape.pAnimationHash = AnimationHashs::ProtectBall_Far_SideStand;

    const Player& opponent = *man.lastKeepBallOpp;
    const XVector3 toHim = (opponent.position() - place).ignoreY().normalized();
    if (XVector3::Angle(data.mInitDirection, toHim) > 90) return eUnaccomplished;
    if (XVector2::Distance(opponent.position2D(), ball->position2D()) > 1) {
        data.mWay2KeepZone = Undecided;
        return eUnaccomplished;
    }
    const bool isBehind = XVector3::Angle(data.mInitForward, toHim) <= 30;
    if (data.mWay2KeepZone == Undecided) data.mWay2KeepZone = isBehind ? FromBehind : FromElsewhere;
    if (isBehind) {
        if (XVector2::Distance(opponent.position2D(), man.position2D()) <= 0.8_x)
            shape.pAnimationHash = AnimationHashs::ProtectBall_Near_BackBlock;
    } else if (data.mWay2KeepZone == FromBehind) {
        const XNumber apart = toBall.magnitude();
        if (0.4_x <= apart && apart <= 0.8_x)
            shape.pTargetPosition = (ball->position - toBall.normalized() * 0.4_x).ignoreY();
        shape.pTargetForward = -toHim;
    }
    return eUnaccomplished;
}

/// He follows the ball that he has pushed ahead, somebody runs to cut him off: he jumps into his way.
struct XGoal_JumpProtectBall final : XBaseActionGoal {
    XNumber paramValue;
    int paramAnim = 0;
    FIELDS(XGoal_JumpProtectBall, paramValue, paramAnim)

    XGoalStatusEnum onCheckGoalStatus() override;
    void onExcute() override {
        const SimpleAnimationParam jump{paramAnim};
        mOwner->setParameter(Player::pAnim_Protectdis, paramValue);
        if (mOwner->stateMachine->pInterruptType == ActionInterruptType::Must)
            mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, jump);
        else mOwner->stateMachine->changeState(PlayerStateEnum::SimpleAnimation, jump);
    }

  private:
    /// The better an opponent handles the ball, the sooner he is a danger: degrees from the runner's facing.
    static XNumber getX(const Player& opponent) {
        return 120 - 75 * PropertyPercentage1::calValue(opponent.property->GetPropertyValue(PropertyType::controlball), 1);
    }
    bool followsStraight() const {
        const XVector2 place = mOwner->position2D(), way = ball->curVelDirectionH;
        return XVector2::Angle(mOwner->Forward2D, way) <= 15 &&
               XVector2::Distance(Math2D::PointToLineVertical(place, ball->position2D(), way), place) <= 0.15_x;
    }
};

XGoalStatusEnum XGoal_JumpProtectBall::onCheckGoalStatus() {
    const Player& man = *mOwner;
    const XVector2 place = man.position2D(), soon = ball->positionAfter200ms.xz();
    const Player* const opponent = man.oppTeam->GetNearestAfter200ms(soon.x0z());
    // The jump takes a second. A user who rests his thumb for a moment, or has just asked for a shot, can't have his man back before.
    if (!opponent || man.IsManualControll()) return eAccomplished;
    const XNumber away = XVector2::Distance(opponent->position2D(), soon);
    const XVector2 hisSoon = opponent->positionAfter200ms.xz();
    bool& shields = mOwner->motionEntity.isInProtectedFollowBallState;
    if (shields) shields = away < 5.5_x;
    else shields = away <= 5 && XVector2::Angle(man.Forward2D, hisSoon - place) >= getX(*opponent);
    if (!shields || ball->curVelocity.magnitude() > 4 || ball->pLastKickPlayer() != &man ||
        !(IsInCurrentGoal() || followsStraight())) return eAccomplished;

    constexpr XNumber from = 0.6_x, to = 1.7_x;        // metres ahead of him, between which he can jump aside
    const int side = Math2D::Angle_Dir2Dir(soon - place, hisSoon - place) > 0 ? 1 : -1;
    const XVector2 aside = man.right().xz() * (0.4_x * side);
    const XVector2 near = place + man.Forward2D * from + aside, far = place + man.Forward2D * to + aside;
    const auto meeting = Math2D::Point_Cross_SegmentAndSegment(near, far, soon, hisSoon);
    if (!meeting) return eAccomplished;
    paramValue = XVector2::Distance(*meeting, near) / (to - from) * ball->curVelDirectionH.magnitude() / 30;
    paramAnim = side > 0 ? AnimationHashs::protect_r : AnimationHashs::protect_l;
    return eUnaccomplished;
}

/// Then he runs on beside the ball, on the opponent's side of its way.
struct XGoal_AfterBall_Protect final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override {
        const Player& man = *mOwner;
        const XVector2 way = ball->position2D() - man.position2D();
        // With the ball before him at his own pace no touch fits: whoever says where he wants to go gets there sooner without this.
        // And a user's man would stand for ever beside one that lies still.
        const bool liesStill = ball->curVelocity == XVector3::zero && man.IsManualControll();
        const bool wantsToKick = man.IsManualControll() && man.Goal() != XGoalHeadTypeEnum::Top_GetBall;
        if (liesStill || wantsToKick || !man.motionEntity.isInProtectedFollowBallState || isAskedByUser(man) || way.magnitude() <= XNumber::half ||
            ball->pLastKickPlayer() != &man || !WhetherBallIsMoreAndMoreFarawayFromPlayer(man, *ball) ||
            XIntMath::Abs(angleToWay()) > 30 ||
            XVector2::Angle(man.Forward2D, (ball->positionAfter200ms - man.positionAfter200ms).xz()) >
                FreeMoveConfig::Singleton().afterBall_Protect_SixAngle)
            return eAccomplished;
        if (IsInCurrentGoal()) SetParam();
        return eUnaccomplished;
    }
    void onExcute() override {
        SetParam();
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation,
                                         SimpleAnimationParam{AnimationHashs::hash_runWithoutBall});
    }

  private:
    XNumber angleToWay() const { return Math2D::Angle_Dir2Dir(mOwner->Forward2D, ball->curVelDirectionH); }
    void SetParam() {
        const XNumber turn = angleToWay();
        mOwner->setParameter(Player::pSideMove, 2 * XIntMath::Tan(turn));
        mOwner->setParameter(Player::pMoveDirection, 0);
        mOwner->setParameter(Player::pFrequency, 1);
        // Not by the kind of his last run without the ball: that may have been a walk, and he would be caught up.
        if (const auto* const run = FreeMoveTypeMoudle::Instance().GetConfigByMoveType(MoveType::FreeMoveMaxSpeed))
            mOwner->UpdateMoveSpeed(GetAfterBallSpeed(*mOwner, MoveState::ForwardMove, *run) *
                                    XIntMath::Abs(XIntMath::Cos(turn)));
    }
};

/// Somebody else has played the ball since his foot began to swing for a kick, or it has come off his own body.
bool swingsInVain(const Player& man) {
    const Football& ball = *man.ball;
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    const bool hasPlayed = ball.pLastKickPlayer() == &man && !ball.CheckKickType(BallKickType::Capsule);
    return touch && touch->isKick() && !hasPlayed && ball.kickedCount != man.motionEntity.kickBallCount;
}

/// Lets no other goal of the sequence break off a touch before its time. A user sees that the ball is gone, and wants him to go after it.
struct XGoal_MaintainKick final : XBaseActionGoal {
    bool couldExecute() override { return false; }
    XGoalStatusEnum onCheckGoalStatus() override {
        using enum XGoalTypeEnum;
        const Player& man = *mOwner;
        const XGoalTypeEnum running = man.executionCom.mCurrentActionGoalType;
        if (running == ShootKick || running == ShootHighKick || running == ShootPush || running == ClearanceKick ||
            man.stateMachine->pInterruptType == ActionInterruptType::Must) return eAccomplished;
        if (isSteeredInPlay(man) && swingsInVain(man)) return eAccomplished;
        if (top->dribbleData && top->dribbleData->mStepEndTime > man.match->realTimePassed) return eUnaccomplished;
        const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
        if (running == StopBall || CheckCanBreakDribble(man) || !touch) return eAccomplished;
        return touch->anim_type == TouchType::Evade || man.animation.time < touch->interruptTime ? eUnaccomplished : eAccomplished;
    }
};

constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::KeepBall, goalClass<XGoal_KeepBall>},
    {XGoalTypeEnum::JumpProtectBall, goalClass<XGoal_JumpProtectBall>},
    {XGoalTypeEnum::AfterBall_Protect, goalClass<XGoal_AfterBall_Protect>},
    {XGoalTypeEnum::MaintainKick, goalClass<XGoal_MaintainKick>},
};

}  // namespace

extern const std::span<const GoalKind> shieldingGoals = kinds;
