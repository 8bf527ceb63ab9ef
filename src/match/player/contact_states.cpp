// Shielding the ball, playing it with the body, stepping into somebody's way, and animations that wait for others.
#include "animation/avatar.h"
#include "config/tables/free_move.h"
#include "match/ball/football.h"
#include "match/game_match.h"
#include "match/player/motion_records.h"
#include "match/player/users_man.h"
#include "match/running/running.h"
#include "math/geometry2d.h"

namespace {

/// Shields the ball: from one stride to the next he comes to where his goal wants him. That may move the place
/// meanwhile.
struct PlayerState_KeepBall final : PlayerState_Base, ISetParam<KeepBallData*> {
    KeepBallData* mData = nullptr;
    XNumber adjustTime_rest, delta_angle;              ///< seconds that are left of this step; degrees a second
    XVector3 delta_pos;                                ///< metres a second
    FIELDS(PlayerState_KeepBall, adjustTime_rest, delta_angle, delta_pos)
    const Record& memory() const override { return fieldList(); }

    void setParam(KeepBallData* given) override { mData = given; }
    void onEnter() override { playAnimation(mData->pAnimationHash); }
    void onLogicUpdate(XNumber deltaTime) override {
        Player& man = *mOwner;
        if (adjustTime_rest > 0) {
            adjustTime_rest -= deltaTime;
            if (adjustTime_rest < 0) deltaTime += adjustTime_rest;
            man.setForward(man.forward().rotate(delta_angle * deltaTime));
            man.setPosition(man.position() + delta_pos * deltaTime);
        } else if (const XNumber share = man.animation.share();
                   share - share.floor() <= 0.1_x && man.animation.length > 0) {
            adjustTime_rest = man.animation.length;
            delta_angle = Math2D::Angle_Dir2Dir(man.Forward2D, mData->pTargetForward.xz()) / adjustTime_rest;
            delta_pos = (mData->pTargetPosition - man.position()) / adjustTime_rest;
        }
    }
};

/// The ball is in the thrower's hands: he stays at his place on the line.
struct PlayerState_ThrowInCatchBall final : PlayerBaseState, ISetParam<ThrowInCatchBallParam> {
    XVector3 holdingForward, holdingPosition;
    FIELDS(PlayerState_ThrowInCatchBall, holdingForward, holdingPosition)
    const Record& memory() const override { return fieldList(); }

    void setParam(ThrowInCatchBallParam given) override {
        AnimationHash = given.AnimationHash;
        actions.clear();
        actions.holdBall(0, toTheEnd);
    }
    void onEnter() override {
        PlayerBaseState::onEnter();
        holdingForward = mOwner->forward();
        holdingPosition = mOwner->position();
    }
    void onLogicUpdate(XNumber deltaTime) override {
        PlayerBaseState::onLogicUpdate(deltaTime);
        if (mOwner->Goal() != XGoalHeadTypeEnum::Top_ThrowIn_CatchBall) return;
        mOwner->setForward(holdingForward);
        mOwner->setPosition(holdingPosition);
    }
};

// ---- with the body ----

/// While he is in such a state, his body may strike the ball.
struct CapsuleState : PlayerBaseState {
    std::function<void()> Hook_CapsuleKick;

    XNumber getFeetHeightThrehold() const override { return 0.15_x; }
    void onLeave() override {
        PlayerBaseState::onLeave();
        mOwner->motionEntity.pUseCapsule = false;
    }
    void onLogicUpdate(XNumber deltaTime) override {
        PlayerBaseState::onLogicUpdate(deltaTime);
        const Football& ball = *mOwner->ball;
        if (!Hook_CapsuleKick || !ball.CheckKickType(BallKickType::Capsule) || ball.pLastKickPlayer() != mOwner) return;
        std::exchange(Hook_CapsuleKick, {})();
    }
};

struct PlayerState_CapsuleKick final : CapsuleState, ISetParam<CapsuleKickParam> {
    bool usesFoot = false;

    void setParam(CapsuleKickParam given) override {
        AnimationHash = given.AnimationHash;
        usesFoot = bool(given.Hook_BallOut);
        Hook_CapsuleKick = std::move(given.Hook_CapsuleKick);
        actions.clear();
        actions.callAt(given.kickTime, std::move(given.Hook_BallOut));
    }
    void onEnter() override {
        PlayerBaseState::onEnter();
        mOwner->motionEntity.pUseCapsule = !usesFoot;
    }
};

struct PlayerState_CapsuleAction final : CapsuleState, ISetParam<CapsuleActionParam> {
    void setParam(CapsuleActionParam given) override {
        AnimationHash = given.AnimationHash;
        Hook_CapsuleKick = std::move(given.Hook_CapsuleKick);
    }
    void onEnter() override {
        PlayerBaseState::onEnter();
        mOwner->motionEntity.pUseCapsule = true;
    }
};

/// A slide that follows the ball for a while: to one side only, and by some 60 degrees.
struct PlayerState_FakeSlideTackleAction final : CapsuleState, ISetParam<FakeSlideTackleActionParam> {
    XNumber startTime, endTime, _cacheC, _totalD;      ///< seconds; degrees of the first turn, and of all
    FIELDS(PlayerState_FakeSlideTackleAction, _cacheC, _totalD)
    const Record& memory() const override { return fieldList(); }

    void setParam(FakeSlideTackleActionParam given) override {
        AnimationHash = given.AnimationHash;
        Hook_CapsuleKick = std::move(given.Hook_CapsuleKick);
        startTime = given.startTime;
        endTime = given.endTime;
    }
    void onEnter() override {
        PlayerBaseState::onEnter();
        mOwner->motionEntity.pUseCapsule = true;
        _cacheC = _totalD = 0;
    }
    void onLogicUpdate(XNumber deltaTime) override {
        CapsuleState::onLogicUpdate(deltaTime);
        const XNumber time = mOwner->CurMotionTime();
        if (time <= startTime || time >= endTime || !mOwner->rootAniCtrl) return;
        const XVector2 foot = mOwner->avatar().GetBallWorldPos().xz(),
                       way = mOwner->motionEntity.playerRealVelocity.xz().normalized();
        const XNumber most = 150 * deltaTime;
        const XNumber turn =
            XIntMath::Clamp(Math2D::Angle_Dir2Dir(way, mOwner->ball->positionAfter200ms.xz() - foot), -most, most);
        if (_cacheC == 0) _cacheC = turn;
        if (_cacheC * turn < 0 || turn == 0 || XIntMath::Abs(_totalD) >= 60) return;
        _totalD += turn;
        mOwner->Rotate(turn);
    }
};

/// Gives way to a push, and strikes back in every frame in which the other one pushes.
struct PlayerState_AvoidPush final : PlayerBaseState, ISetParam<NeverInterruptAnimation_delayCall_avoidPushParam> {
    std::function<void()> callback_execute;

    void setParam(NeverInterruptAnimation_delayCall_avoidPushParam given) override {
        AnimationHash = given.animHash;
        callback_execute = std::move(given.callback_execute);
        actions.clear();
        actions.callFromShare(given.delay, std::move(given.callback), given.callbackAnimHash);
    }
    XNumber getFeetHeightThrehold() const override { return XNumber::half; }       // he stands, though he leans
    /// He takes the blow. A user's man goes on as soon as he has: the ball may lie beside him.
    bool neverInterrupted() const override { return mOwner->CurMotionTime() < SyncSetting::ms333 || !isAskedByUser(*mOwner); }
    void onLogicUpdate(XNumber deltaTime) override {
        const Player* const other = mOwner->motionEntity.pAvoidPushPlayer;
        const bool isPushed = other && other->motionEntity.pAvoidPushStep == AvoidPushStep::Step2 && callback_execute;
        if (isPushed) {
            const auto strikesBack = callback_execute; // it may begin another motion, with another record
            strikesBack();
        }
        PlayerBaseState::onLogicUpdate(deltaTime);
    }
};

/// Steps into an opponent's way and copies whatever he does to get past.
struct PlayerState_StepBlock final : PlayerState_Base, ISetParam<StepBlockParam> {
    StepBlockParam mParam;
    XVector2 opp_startPos, opp_startVelocity;
    XNumber cheatTime;
    FIELDS(PlayerState_StepBlock, opp_startPos, opp_startVelocity, cheatTime)
    const Record& memory() const override { return fieldList(); }

    void setParam(StepBlockParam given) override { mParam = given; }
    void onEnter() override {
        playAnimation(mParam.hash);
        opp_startPos = mParam.opp->position2D();
        opp_startVelocity = mParam.opp->motionEntity.realVelocity;
        cheatTime = 0;
        mOwner->MotionRevise_OffsetExtra();
    }
    XNumber getFeetHeightThrehold() const override { return 0.15_x; }
    XVector3 GetExtraOffset() override {
        cheatTime += SyncSetting::interval;
        if (cheatTime > mParam.time) return {};
        const XVector2 expected = opp_startPos + opp_startVelocity * SyncSetting::interval;
        opp_startPos = mParam.opp->position2D();
        return (opp_startPos - expected).x0z();
    }
    std::optional<TarYaw> GetTarYaw() override {
        return TarYaw{(mOwner->ball->positionAfter333ms.xz() - mOwner->position2D()).getYaw(), 150};
    }
};

// ---- waiting for others ----

/// Goes on as he is until the match time has come.
struct PlayerState_DelayAnimation final : PlayerState_Base, ISetParam<DelayAnimationParam> {
    DelayAnimationParam mParam;
    bool mIsPlayed = false;
    FIELDS(PlayerState_DelayAnimation, mIsPlayed)
    const Record& memory() const override { return fieldList(); }

    void setParam(DelayAnimationParam given) override { mParam = given; }
    void onEnter() override { mIsPlayed = false; }
    bool neverInterrupted() const override { return true; }
    void onLogicUpdate(XNumber) override {
        if (mIsPlayed || mOwner->match->realTimePassed < mParam.playTime) return;
        mIsPlayed = true;
        playAnimation(mParam.AnimationHash);
    }
};

/// The training of free movement: a run, a transition, and straight on.
struct PlayerState_TrainFreeMoveTrans final : PlayerState_Base, ISetParam<TrainFreeMoveTransParam> {
    TrainFreeMoveTransParam mParam;
    int step = 1;
    XNumber time, speedRateBegin = 1, speedRateEnd = 1;
    FIELDS(PlayerState_TrainFreeMoveTrans, step, time, speedRateBegin, speedRateEnd)
    const Record& memory() const override { return fieldList(); }

    void setParam(TrainFreeMoveTransParam given) override { mParam = given; }
    void turn(XNumber angle) {
        mOwner->setParameter(Player::pMoveDirection, angle);
        mOwner->setParameter(Player::pSwitchAngle, angle);
    }
    void onEnter() override {
        Player& man = *mOwner;
        turn(GetForwardParam(mParam.moveState_forward));
        man.UpdateMoveSpeed(mParam.speed_forward);
        man.ClearMotion();
        man.MotionRevise_NoPatchTime();
        if (const auto* const row = man.motionEntity.moveTypeConfig)
            playAnimation(GetMoveStateHash(*row, man, mParam.moveState_forward));
        speedRateBegin = speedRateEnd = 1;
        step = 1;
        time = 0;
    }
    void onLogicUpdate(XNumber deltaTime) override {
        Player& man = *mOwner;
        Motion& motion = man.motionEntity;
        time += deltaTime;
        if (step == 1 && time >= mParam.time_forward) {
            step = 2;
            turn(mParam.paramAngle);
            man.ClearMotion();
            man.MotionRevise_SpeedScale();
            const XNumber yaw =
                mParam.angle_forward_speed - Math2D::Angle_Dir2Dir(man.Forward2D, motion.CurVelocity.xz());
            man.MotionRevise_DelayRotate(yaw, XIntMath::Abs(yaw) / 450 + SyncSetting::ms033);
            playAnimation(mParam.hash);
            speedRateBegin =
                XIntMath::Clamp(motion.CurVelocity.magnitude(), mParam.speedfix_start_min, mParam.speedfix_start_max) /
                std::max(XNumber::one, man.MotionPredict_VelocityCurTime().magnitude());
            const XNumber end = man.MotionPredict_VelocityAtEndTime().magnitude(),
                          wanted = mParam.speed_back.approach(end, 1);
            speedRateEnd = XIntMath::Clamp(wanted, mParam.speedfix_stop_min, mParam.speedfix_stop_max) /
                           std::max(XNumber::one, end);
        } else if (step == 2 && man.MotionRestTime() <= SyncSetting::interval) {
            step = 3;
            motion.pMoveTargetPoint = man.position() + motion.CurVelocity * 100;
            motion.ResetSpeed(motion.CurVelocity);
        }
    }
    std::optional<XNumber> speedAfterPatch(XNumber) const override { return mParam.speed_forward; }
    XNumber GetSpeedRateBegin() override { return speedRateBegin; }
    XNumber GetSpeedRateEnd() override { return speedRateEnd; }
};

}  // namespace

void addContactStates(const AddMotionState& add) {
    add(PlayerStateEnum::eKeepBall, std::make_unique<PlayerState_KeepBall>());
    add(PlayerStateEnum::ThrowIn_CatchBall, std::make_unique<PlayerState_ThrowInCatchBall>());
    add(PlayerStateEnum::CapsuleKick, std::make_unique<PlayerState_CapsuleKick>());
    add(PlayerStateEnum::CapsuleAction, std::make_unique<PlayerState_CapsuleAction>());
    add(PlayerStateEnum::FakeSlideTackleAction, std::make_unique<PlayerState_FakeSlideTackleAction>());
    add(PlayerStateEnum::NeverInterruptAnimation_delayCall_avoidPush, std::make_unique<PlayerState_AvoidPush>());
    add(PlayerStateEnum::StepBlockCheat, std::make_unique<PlayerState_StepBlock>());
    add(PlayerStateEnum::DelayAnimation, std::make_unique<PlayerState_DelayAnimation>());
    add(PlayerStateEnum::eFreeMoveTransMovesTrain, std::make_unique<PlayerState_TrainFreeMoveTrans>());
}
