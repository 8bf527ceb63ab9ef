// At whom a footballer looks, and the hand that he raises against an opponent who comes too close.
#include "animation/avatar.h"
#include "config/tables/flags.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/shove.h"
#include "math/near.h"
#include "modules/animation_lists.h"

using TType = IKHeadComponent::TType;

// ---- his head ----

bool Player::mayTurnHead() const { return match->stateConfig && match->stateConfig->headik_enable; }

/// He glances at a man again and again, and follows the ball where his goal lets him.
TType Player::whatToSee(const Player* target) {
    constexpr XNumber glance = 0.7_x, pause = 2;
    if (!mayTurnHead() || (Goal() == XGoalHeadTypeEnum::Top_GetBall && IsControllingBall())) return TType::None;
    const bool isFree = IKDataModule::Instance().needIKBodyAndHead(executionCom.mCurrentActionGoalType, MotionNorTime());
    IKHeadComponent& head = ikHeadComponent;
    if (target) {
        if (!head.targetPlayer) head.lookPlayerTime = match->realTimePassed;
        if ((match->realTimePassed - head.lookPlayerTime) % pause < glance) return TType::Player;
        return isFree ? TType::Ball : TType::None;
    }
    if (isFree) return TType::Ball;
    if (!IsFreeMoveTypeGoal()) return TType::None;
    const XNumber angle = XVector3::Angle(ball->position - Position3D, Forward3D);
    if (angle > (head.tarType == TType::None ? 120 : 90)) return TType::Ball;
    return head.tarType == TType::Player ? TType::None : head.tarType;     // there is nobody any more to glance at
}

void Player::lookAt(Player* target) {
    IKHeadComponent& head = ikHeadComponent;
    if (head.cacheTime >= match->realTimePassed) return;
    head.cacheTime = match->realTimePassed;
    head.tarType = whatToSee(target);
    head.targetPlayer = target;
}

void Player::lookAtBall() {
    IKHeadComponent& head = ikHeadComponent;
    if (head.cacheTime >= match->realTimePassed) return;
    head.cacheTime = match->realTimePassed;
    head.tarType = mayTurnHead() ? TType::Ball : TType::None;
    head.targetPlayer = nullptr;
}

// ---- his hands ----

void Player::raiseHandAgainst(const Player& opponent) {
    const XVector3 way = opponent.Position3D - Position3D;
    const XNumber side = XVector3::Dot(way, Right3D), ahead = XIntMath::Clamp(way.magnitude(), 0.15_x, 0.4_x);
    const XNumber out = XIntMath::Lerp(0.15_x, 0.4_x, XIntMath::Abs(side));
    QAVAvatar& body = *rootAniCtrl;
    if (side >= 0) {
        body.DownLeftHand();
        body.UpRightHand(out, 0.1_x, ahead);
    } else {
        body.UpLeftHand(-out, 0.1_x, ahead);
        body.DownRightHand();
    }
}

void Player::raiseHands() {
    using enum XGoalHeadTypeEnum;
    QAVAvatar& body = *rootAniCtrl;
    const auto lower = [&body] {
        body.DownLeftHand();
        body.DownRightHand();
    };
    if (IsGk() && Goal() == Top_Keeper_CatchingBall) return lower();
    const Player* const owner = match->authorityController;
    const bool attacksOwner = isInExpectGoal(Top_Run2Shove) || (isInExpectGoal(Top_ManualSteal) && IsFreeMoveTypeGoal());
    if (owner && attacksOwner && XVector2::Distance(Position2D, owner->Position2D) <= 1.5_x) return raiseHandAgainst(*owner);
    if (isInShoveEvent()) {
        const MatchShoveComponent& duel = *match->comShove;
        return duel.mPusher == this ? raiseHandAgainst(*duel.mBlocker) : lower();
    }
    // A hand that is up stays up a little longer.
    const bool isUp = body.IsIkHanding();
    for (const Player* const other : match->playerList) {
        if (other->camp == camp || isFarther(other->Position3D, Position3D, isUp ? 1.5_x : 1) || other->IsGk()) continue;
        if (XVector3::Angle(other->Position3D - Position3D, Forward3D) <= (isUp ? 45 : 30)) return raiseHandAgainst(*other);
    }
    lower();
}

void Player::onLateLogicUpdate() {
    if (!rootAniCtrl) return;
    if (ikHeadComponent.tarType == TType::Ball) rootAniCtrl->LookAtTarget(ball->position);
    else if (ikHeadComponent.tarType == TType::Player)
        rootAniCtrl->LookAtTarget(ikHeadComponent.targetPlayer->Position3D + XVector3(0, 1.6_x, 0));
    else rootAniCtrl->StopLookAt();
    raiseHands();
}
