// Running along a line that a goal has chosen, turning on the run, and turning beside an animation.
#include "animation/skeleton.h"
#include "config/settings/constants.h"
#include "config/settings/dribbling.h"
#include "config/settings/running.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/player/motion_records.h"
#include "match/player/property.h"
#include "match/player/users_man.h"
#include "match/touches/touch_fit.h"
#include "math/geometry2d.h"

namespace {

using A = AnimationHashs;

/// The direction that his goal wants, or his facing when it wants none.
XVector3 wantedDirection(const Player& man) {
    const XVector3 wanted = man.motionEntity.targetForward.ignoreY();
    return wanted == XVector3::zero ? man.forward() : wanted;
}

int runAnimation(const Motion& motion) {
    if (!motion.runWithBall) return A::hash_runWithoutBall;
    return motion.pRunFeetStatus == FeetStatus::Right ? A::hash_runWithBall : A::hash_runWithBall_L;
}

/// A run without the ball that begins on the right foot begins in the middle.
XNumber runStart(const Motion& motion, int animation) {
    const bool isDribble = animation == A::hash_runWithBall || animation == A::hash_runWithBall_L;
    return isDribble || motion.pRunFeetStatus != FeetStatus::Right ? 0 : XNumber::half;
}

struct PlayerState_Run : PlayerState_Base {
    XVector3 mTargetForward;
    FIELDS(PlayerState_Run, mTargetForward)
    const Record& memory() const override { return fieldList(); }

    /// How far he has to step aside so that a passing ball runs by the foot with which he plays.
    XNumber sideStep() const {
        const Player& man = *mOwner;
        const XVector3 way = man.ball->GetPredictPos(SyncSetting::ms333) - man.position();
        const XVector3 rolls = man.ball->curVelocity.ignoreY().normalized();
        const XVector3 line = rolls == XVector3::zero ? -way : rolls;
        const XVector3 across = way - XVector3::Project(way, line);
        const bool isRight = man.usedFoot == FeetStatus::Right;
        const XVector3 foot = line.rotate(isRight ? -90 : 90).normalized() * 0.15_x;
        return XVector3::Dot(across - foot, foot) * (isRight ? -1 : 1) / 1.5_x;
    }
    void onEnter() override {
        Player& man = *mOwner;
        const Motion& motion = man.motionEntity;
        const DribbleConfig& config = DribbleConfig::Singleton();
        mTargetForward = wantedDirection(man);
        const XNumber angle = Math2D::Angle_Dir2Dir(man.forward().xz(), mTargetForward.xz()), size = XIntMath::Abs(angle);
        const bool turns = motion.runWithBall || man.ball->curVelocity.magnitude() < config.Run_SideMove_BallvMax ||
                           size >= config.Run_SideMove_Angle;
        man.setParameter(Player::pSideMove, turns ? XNumber::zero : sideStep());
        man.setParameter(Player::pMoveDirection, turns && size >= 5 ? angle : 0);
        const int animation = getAnimation();
        playAnimation(animation, runStart(motion, animation));
        man.MotionRevise_DirApprox();
        if (isPrompt(man, Rivals::Steered) && !motion.runWithBall && size > 20) man.MotionRevise_ForwardApprox();
    }
    /// The animation only leans into a curve. A user's man turns to the ball as sharply as his speed lets him: a slow one nearly on the spot.
    std::optional<TarYaw> GetTarYaw() override {
        constexpr XNumber grip = 450, fastest = 340;   // degrees a second: at 1 m/s, and at all
        const XNumber speed = std::max(XNumber::one, mOwner->motionEntity.recordVelocity.magnitude());
        return TarYaw{mTargetForward.xz().getYaw(), std::min(fastest, grip / speed)};
    }
    void onLogicUpdate(XNumber deltaTime) override {
        if (!needAdjustNormalizedTime()) return;
        Player& man = *mOwner;
        const auto& rates = man.property->manager_property.extension_Accelerate;
        const ConstConfig& limits = ConstConfig::Singleton();
        const XNumber now = man.SpeedValue, target = man.pTargetMoveSpeed();
        const XNumber usual = now >= limits.commonAccelerationMaxSpeed ? rates.dribbleAcceleration_speedup
                            : now < limits.walkMaxSpeed ? rates.dribbleAcceleration_normal : rates.dribbleAcceleration_walk;
        const XNumber rate = isPrompt(man) && man.HasInputDirection() && now < 3 ? usual * 1.7_x : usual;     // off at once
        // Who leans on a runner holds him back. A user's man gets away from him, after a ball that he has not got yet or that has run ahead.
        const auto isAway = [&] { return !hasPlayedLast(man) || XVector2::Distance(man.position2D(), man.ball->position2D()) > 0.9_x; };
        const bool isHeld = man.motionEntity.pBePhysicShoveThisTime() && !(isPrompt(man) && isAway());
        const XNumber next = now < target ? std::min(now + XIntMath::Abs(rate * deltaTime), target)
                                          : std::max(now - XIntMath::Abs(rates.dribbleAcceleration_slowdown * deltaTime), target);
        // Nor does he stop him short in a sprint, while his ball rolls on: he only takes the edge off it. A user who sprints also gets faster.
        const XNumber pace = isPrompt(man, Rivals::Steered) && man.speedUpKeydown() ? next : now;
        man.UpdateMoveSpeed(!isHeld ? next : isPrompt(man) ? std::max(XNumber(3), std::min(pace, target * 0.85_x)) : XNumber(3));
        lean();
    }
    /// Forward while he is far below a fast target speed.
    void lean() {
        const XNumber target = mOwner->pTargetMoveSpeed(), now = mOwner->parameter(Player::pAcceleration);
        const bool sprints = target - mOwner->motionEntity.playerRealVelocity.magnitude() >= 1.5_x && target >= 5.7_x;
        mOwner->setParameter(Player::pAcceleration, sprints ? std::min(XNumber::one, now + 0.2_x) : std::max(XNumber::zero, now - 0.07_x));
    }
    XNumber getFeetHeightThrehold() const override { return FreeMoveConfig::Singleton().Dis_Feet2Ground_Run; }
    XVector3 GetTarMoveDir() override { return mTargetForward; }

    virtual int getAnimation() const { return runAnimation(mOwner->motionEntity); }
};

/// A step of a dribble that is planned ahead.
struct PlayerState_PlanRun final : PlayerState_Run {
    void onLeave() override { mOwner->motionEntity.pPlanStepEndTime = 0; }
    bool needAdjustNormalizedTime() const override { return false; }
};

/// The same at high speed, with an animation for each step.
class PlayerState_PlanRunHighSpeed final : public PlayerState_Base, public ISetParam<int> {
    int mAnimationHash = 0;
    XVector3 mTargetForward;

    void setParam(int animation) override { mAnimationHash = animation; }
    void onEnter() override {
        mTargetForward = mOwner->motionEntity.targetForward.ignoreY();
        playAnimation(mAnimationHash);
        mOwner->MotionRevise_DirApprox();
    }
    void onLeave() override { mOwner->motionEntity.pPlanStepEndTime = 0; }
    XVector3 GetTarMoveDir() override { return mTargetForward; }
};

struct PlayerState_AfterBall final : PlayerState_Run {
    int getAnimation() const override { return A::hash_RunandWalk; }
};

class PlayerState_RunSideMove final : public PlayerState_Base {
    void onEnter() override {
        const int animation = runAnimation(mOwner->motionEntity);
        playAnimation(animation, runStart(mOwner->motionEntity, animation));
    }
    XNumber getFeetHeightThrehold() const override { return FreeMoveConfig::Singleton().Dis_Feet2Ground_Run; }
};

/// His goal says in every frame how fast he runs, and where.
class PlayerState_Multi_Afterball final : public PlayerState_Base, public ISetParam<Multi_AfterballParam> {
    Multi_AfterballParam mParam;

    void setParam(Multi_AfterballParam given) override { mParam = std::move(given); }
    void onEnter() override {
        if (mOwner->animation.hash != mParam.animHash) playAnimation(mParam.animHash);
        mOwner->setParameter(Player::pFrequency, 1);
        onLogicUpdate(0);
    }
    void onLogicUpdate(XNumber) override {
        mOwner->setParameter(Player::pMoveDirection, mParam.GetDirection());
        mOwner->UpdateMoveSpeed(mParam.GetSpeed());
    }
};

// ---- turning on the run ----

class PlayerState_Turn final : public PlayerState_Base {
    XVector3 targetForward;
    XNumber mAngle;                                    ///< from his facing to it, when he began

    /// `angle` is positive for a turn to the left.
    static int getAnimation(const Motion& motion, XNumber angle) {
        const XNumber size = XIntMath::Abs(angle), speed = motion.recordVelocity.magnitude();
        const bool toRight = angle < 0, onRight = motion.feetStatus == FeetStatus::Right;
        const auto by = [&](int rightOnRight, int rightOnLeft, int leftOnRight, int leftOnLeft) {
            return toRight ? (onRight ? rightOnRight : rightOnLeft) : (onRight ? leftOnRight : leftOnLeft);
        };
        if (size >= 135) return toRight ? A::hash_RunTurnRight_135to180 : A::hash_RunTurnLeft_225to180;
        if (size >= 80) return toRight ? A::hash_RunTurnRight_45to135 : A::hash_RunTurnLeft_315to225;
        if (speed < 4)
            return by(A::RunTurn_Slow_to20_50_R, A::RunTurn_Slow_to20_50_L, A::RunTurn_Slow_to340_310_R, A::RunTurn_Slow_to340_310_L);
        if (speed < 6)
            return size < 30 ? by(A::RunTurn_Outside_0to30_L, A::RunTurn_Inside_0to30_R,
                                  A::RunTurn_Inside_0to330_L, A::RunTurn_Outside_0to330_R)
                             : by(A::RunTurn_Outside_30to50_L, A::RunTurn_Inside_30to50_R,
                                  A::RunTurn_Inside_330to310_L, A::RunTurn_Outside_330to310_R);
        return size < 60 ? by(A::RunTurn_High_one_to20_50_R, A::RunTurn_High_one_to20_50_L,
                              A::RunTurn_High_to340_310_R, A::RunTurn_High_one_to340_310_L)
                         : by(A::RunTurn_High_to20_50_R, A::RunTurn_High_to20_50_L,
                              A::RunTurn_High_to340_310_R, A::RunTurn_High_to340_310_L);
    }
    void onEnter() override {
        targetForward = mOwner->motionEntity.targetForward.ignoreY();
        mAngle = Math2D::Angle_Dir2Dir(mOwner->forward().xz(), targetForward.xz());
        mOwner->setParameter(Player::pTurnAmount, mAngle);
        playAnimation(getAnimation(mOwner->motionEntity, -mAngle));
    }
    /// A turn that went a little too far ends at the target.
    void onLogicUpdate(XNumber) override {
        const XNumber left = Math2D::Angle_Dir2Dir(mOwner->Forward2D, targetForward.xz());
        if (left * mAngle < 0 && XIntMath::Abs(left - mAngle) < 15) mOwner->setForward(targetForward);
    }
};

// ---- turning beside an animation ----

/// Round a point, with his eyes on it.
class PlayerState_AdjustPositionAndForwardCommon final : public PlayerState_Base,
                                                         public ISetParam<AdjustPositionAndForwardCommonParam> {
    AdjustPositionAndForwardCommonParam mParam;

    void setParam(AdjustPositionAndForwardCommonParam given) override { mParam = given; }
    void onEnter() override {
        playAnimation(mParam.hash);
        // A point from an earlier run may lie far away, and going round it would fling him across the pitch.
        const XVector3 place = mOwner->Position3D, point = mOwner->motionEntity.pFreeMoveTempPoint;
        const bool isThere = XVector3::Distance(place, point) < 1;
        mOwner->MotionRevise_CircleAroundAdjust(mParam.adjustAngle, isThere ? point : place, mParam.adjustTime);
    }
};

/// He turns to where the ball will be played.
class PlayerState_InheritSpeedAndOnlyMust final : public PlayerBaseState, public ISetParam<AnimationParam> {
    void setParam(AnimationParam given) override { AnimationHash = given.AnimationHash; }
    void onEnter() override {
        PlayerBaseState::onEnter();
        mOwner->MotionRevise_ForwardApprox();
    }
    bool neverInterrupted() const override { return true; }
    std::optional<TarYaw> GetTarYaw() override {
        return TarYaw{(mOwner->ball->GetBasePositionPre() - mOwner->position2D()).getYaw(), 150};
    }
};

}  // namespace

void addRunStates(const AddMotionState& add) {
    add(PlayerStateEnum::eRunWithoutBall, std::make_unique<PlayerState_Run>());
    add(PlayerStateEnum::eRunSideMove, std::make_unique<PlayerState_RunSideMove>());
    add(PlayerStateEnum::ePlanRun, std::make_unique<PlayerState_PlanRun>());
    add(PlayerStateEnum::ePlanRunHighSpeed, std::make_unique<PlayerState_PlanRunHighSpeed>());
    add(PlayerStateEnum::eRunAndWalk, std::make_unique<PlayerState_AfterBall>());
    add(PlayerStateEnum::eMultiAfter, std::make_unique<PlayerState_Multi_Afterball>());
    add(PlayerStateEnum::eTurn, std::make_unique<PlayerState_Turn>());
    add(PlayerStateEnum::AdjustPositionAndForwardCommon, std::make_unique<PlayerState_AdjustPositionAndForwardCommon>());
    add(PlayerStateEnum::InheritSpeedAndOnlyMust, std::make_unique<PlayerState_InheritSpeedAndOnlyMust>());
}
