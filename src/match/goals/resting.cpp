// Standing, and other goals of footballers who have nothing to do.
#include "animation/avatar.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/goals/goal_kinds.h"
#include "match/pitch/ground_data.h"
#include "match/player/motion_records.h"
#include "match/team/match_team.h"
#include "math/geometry2d.h"
#include "math/random.h"

/// Stands until something else is asked of him.
struct XGoal_Idle final : XBaseActionGoal {
    XGoalStatusEnum onCheckGoalStatus() override { return XGoalStatusEnum::eUnaccomplished; }
    void onExcute() override {
        mOwner->MotionRevise_NoPatchTime();
        mOwner->setParameter(Player::pFrequency, 1);
        mOwner->UpdateMoveSpeed(0);
        mOwner->setTargetMoveSpeed(0);
        mOwner->stateMachine->enterState(PlayerStateEnum::eIdle);
    }
};

/// Strolls along his stretch of the far touch line.
struct XGoal_RandomMoveInRegion final : PositionGoal {
    void onEnter() override { mOwner->executionCom.offsetTime = XRandom::Range(XNumber(0), 0.5_x); }
    std::optional<XVector2> target(Player& host) override {
        const XNumber x = host.position2D().x;
        const XNumber column = x < -30 ? -5 : x < -15 ? -2 : x < 15 ? 0 : x < 30 ? 2 : 5;
        return host.motionEntity.calculateMovePosition = {column, -50};
    }
};

/// Rests while play is stopped, and steps out of the referee's way.
struct XGoal_Relax final : XBaseActionGoal {
    int relax_anim = 0;                                ///< 0 for none
    bool flag_execute = false;                         ///< he has shown it
    FIELDS(XGoal_Relax, relax_anim, flag_execute)

    void onEnter() override {
        relax_anim = mOwner->match->GetRelaxAction(*mOwner);
        flag_execute = false;
    }
    XGoalStatusEnum onCheckGoalStatus() override {
        Player& man = *mOwner;
        if (man.isInActionGoal(XGoalTypeEnum::Relax)) {
            if (man.stateMachine->pInterruptType != ActionInterruptType::Must) return XGoalStatusEnum::eUnaccomplished;
            flag_execute = true;
            return goTo(GetRelaxEndPoint());
        }
        if (const Player* const referee = man.match->refereeMan) {
            const XVector2 place = man.position2D(), from = referee->position2D(),
                           to = referee->motionEntity.pMoveTargetPoint.xz();
            const auto foot = Math2D::PointToLineSegmentVertical(place, {from, to});
            const XVector2 nearest = foot.value_or(XVector2::Dot(place - from, to - from) <= 0 ? from : to);
            if (XVector2::Distance(place, nearest) <= 3) return goTo(place + (place - nearest).normalized() * 4);
        }
        return flag_execute || relax_anim == 0 ? XGoalStatusEnum::eAccomplished : XGoalStatusEnum::eUnaccomplished;
    }
    bool onCouldExcute_AnyOne(int hash) override {
        return !mOwner->isInActionGoal(XGoalTypeEnum::Relax) && XBaseActionGoal::onCouldExcute_AnyOne(hash);
    }
    void onExcute() override {
        mOwner->stateMachine->enterState(PlayerStateEnum::SimpleAnimation, SimpleAnimationParam{relax_anim});
    }

  private:
    XGoalStatusEnum goTo(XVector2 place) {
        mOwner->motionEntity.pMoveTargetPoint = place.x0z();
        return XGoalStatusEnum::eAccomplished;
    }
    /// DRAWS up to five places six metres away, until one is on the pitch.
    XVector2 GetRelaxEndPoint() const {
        XVector2 place;
        for (int tries = 0; tries < 5; ++tries) {
            place = mOwner->position2D() + XVector2::createForwardByYaw(XRandom::Range(0, 361)) * 6;
            if (mOwner->match->groundData->CheckInDistance(place, 3)) break;
        }
        return place;
    }
};

/// Staggers or falls after a contact. A harder one breaks off the last.
struct XGoal_Collision final : XBaseActionGoal {
    CollisionInfo& contact() const { return mOwner->motionEntity.collisionInfo; }

    bool couldBreakPassAction(XGoalHeadTypeEnum inputGoal) override {
        return inputGoal == XGoalHeadTypeEnum::Top_Collision && contact().excutedForceSize < contact().forceSize;
    }
    XGoalStatusEnum onCheckGoalStatus() override { return XGoalStatusEnum::eUnaccomplished; }
    void onExcute() override {
        if (mOwner->rootAniCtrl) mOwner->rootAniCtrl->StopBody();
        mOwner->MotionRevise_NoPatchTime();
        contact().AvailableTimeTo = 0;
        contact().excutedForceSize = contact().forceSize;
        mOwner->stateMachine->enterState(PlayerStateEnum::NeverInterruptAnimation,
                                         AnimationParam{contact().animationHash});
        if (ball->controlledPlayer() != mOwner || contact().forceSize <= ForceSize::Small) return;
        mOwner->match->RequestDropBallControllAuthority();             // it is anybody's
        mOwner->oppTeam->superGetBall = true;
    }
};

static constexpr GoalKind kinds[] = {
    {XGoalTypeEnum::Collision, goalClass<XGoal_Collision>},
    {XGoalTypeEnum::Relax, goalClass<XGoal_Relax>},
    {XGoalTypeEnum::Idle, goalClass<XGoal_Idle>},
    {XGoalTypeEnum::RandomMoveInRegion, goalClass<XGoal_RandomMoveInRegion>},
    {XGoalTypeEnum::SetTargetMovePointAtFeet, [](Player& host) { return host.position2D(); }},
    {XGoalTypeEnum::TargetPoint, [](Player& host) { return host.motionEntity.leavePos; }},
    {XGoalTypeEnum::ShouldDribble, [](Player&) { return false; }},     // the second child does it
};
extern const std::span<const GoalKind> restingGoals = kinds;
