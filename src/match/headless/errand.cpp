#include "match/headless/errand.h"

#include "config/tables/free_move.h"
#include "football/animation_hashes.h"
#include "match/goals/goal_manager.h"
#include "match/player/motion_records.h"
#include "match/player/motion_state.h"
#include "match/running/running.h"
#include "math/geometry2d.h"

XNumber Errand::distance() const { return XVector2::Distance(mOwner->position2D(), point); }

XGoalStatusEnum Errand::onCheckGoalStatus() {
    Motion& motion = mOwner->motionEntity;
    motion.pMoveTargetPoint = motion.pFreeMoveTempPoint = point.x0z();
    const FreeMovesDataConfigItem& run = *motion.moveTypeConfig;
    isThere = distance() < run.disIdle;
    const XNumber normal = run.GetSpeedNormal(MoveState::ForwardMove);
    const bool turns = XVector2::Angle(mOwner->Forward2D, point - mOwner->position2D()) > 45;
    const XNumber ahead = XIntMath::Interpolation(distance(), run.disIdle, run.slowdownRange, 0.5_x, normal);
    mOwner->setTargetMoveSpeed(turns ? 1.5_x : ahead);
    return XGoalStatusEnum::eUnaccomplished;
}

bool Errand::onCouldExcute_AnyOne(int animation) {
    const bool stands = animation == AnimationHashs::Stand_f_mid || animation == AnimationHashs::hash_Scram_Stand;
    const bool runs = hasBegun && mOwner->stateMachine->playerState->pStateId() == PlayerStateEnum::eFreeMoveTransMoves;
    return isThere ? !stands : !runs;
}

void Errand::onExcute() {
    hasBegun = !isThere;
    if (isThere) {
        mOwner->UpdateMoveSpeed(0);
        mOwner->stateMachine->enterState(PlayerStateEnum::eIdle, false);
        return;
    }
    mOwner->MotionRevise_NoPatchTime();
    mOwner->MotionRevise_DirApprox();
    mOwner->MotionRevise_ForwardApprox();
    FreeMoveParam run{.animHash = GetForwardAnim(*mOwner->motionEntity.moveTypeConfig, *mOwner)};
    run.paramAngle = Math2D::Angle_Dir2Dir(mOwner->Forward2D, point - mOwner->position2D());
    mOwner->stateMachine->enterState(PlayerStateEnum::eFreeMoveTransMoves, run);
}

Errand& sendTo(Player& player, XVector2 point) {
    TopGoal& nothing = *player.pXGoalManager->GetHeadGoal(XGoalHeadTypeEnum::Top_None);
    if (auto* const errand = dynamic_cast<Errand*>(nothing.goal.get())) {
        errand->point = point;
        return *errand;
    }
    auto made = std::make_unique<Errand>();
    Errand& errand = *made;
    errand.mOwner = &player;
    errand.top = &nothing;
    errand.kind = nothing.goal->kind;
    errand.pType = XGoalTypeEnum::FreeMoveTransMoves;
    errand.pRefHeadType = XGoalHeadTypeEnum::Top_FreeMoves;
    errand.point = point;
    errand.replaced = std::exchange(nothing.goal, std::move(made));
    player.pXGoalManager->standBy();
    return errand;
}
