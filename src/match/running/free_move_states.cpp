/*
 * Drives the body of somebody who moves without touching the ball: standing, running, passing from
 * one run into another, stopping, and stepping with his eyes elsewhere. The base state takes over
 * speed and angle on entry and starts the animation; after that each logic update turns him first
 * and then sets his speed. The kinds replace single steps of this, such as the speed on entry, the
 * yaw or the speed update. They all work on the owner's motion data and animation parameters, and
 * on a param that has to be filled in before the state is entered. One function at the end hands a
 * separate object for each state to the caller.
 */
#include "match/running/free_move_states.h"

#include "animation/skeleton.h"
#include "config/settings/presentation.h"
#include "config/settings/running.h"
#include "config/settings/switches.h"
#include "config/tables/free_move.h"
#include "football/footballer_card.h"
#include "match/ball/football.h"
#include "match/decisions/attribute_contest.h"
#include "match/decisions/get_ball.h"
#include "match/game_match.h"
#include "match/goals/goal.h"
#include "match/player/property.h"
#include "match/running/free_move.h"
#include "match/running/running.h"
#include "math/geometry2d.h"

using enum MoveState;

static const FreeMoveConfig& config() { return FreeMoveConfig::Singleton(); }
// An animation that is no known loop counts as `Idle`, so this is false for it as long as a real
// run is asked for, as it is throughout this code.
static bool isRun(int animation, MoveState state) { return FreeMoveTypeMoudle::Instance().IsMoveStateByHash(animation, state); }

// ---- he begins ----

/// 0 for an upright body, 1 for one that leans far forward or back.
static XNumber leanOf(const Player& man) {
    // Without the x part a lean along that axis does not count. The angle has no sign, so leaning
    // back gives the same as leaning forward: 10 degrees is the 0 end, 45 the 1 end.
    const XVector3 trunk = (man.pose.chest - man.pose.hip).ignoreX();
    return XIntMath::Interpolation(XVector3::Angle(trunk, XVector3::up), 10, 45, 0, 1);
}

// `pos_enter` and `pos_enterTarget` are the reference by which `FreeMoveDirectionUpdate` later
// tells whether the point has really moved. -1 in `superRunTime` means that no burst is being
// timed.
void PlayerState_FreeMoveBase::onEnter() {
    Player& man = *mOwner;
    pos_enter = man.position2D();
    pos_enterTarget = movePoint().xz();
    man.isPlayerFreeMoveAction = true;
    superRunTime = -1;
    man.setParameter(Player::pFrequency, 1);
    man.setParameter(Player::pSideMove, 0);
    man.setParameter(Player::pPush, 0);
    // Has to come before `playAnim`: it looks at `animation.hash`, which must still be that of the
    // animation he comes from.
    UpdateMoveSpeedEnter();

    const bool runsAhead = isRun(param.animHash, ForwardMove);
    // Only on the way into a forward run. From one forward run to the next the lean goes on from
    // the value it has.
    if (runsAhead && !isRun(man.animation.hash, ForwardMove)) man.setParameter(Player::pAcceleration, leanOf(man));
    if (!param.noAngle) {
        // Two parameters can hold the angle. Among loops the forward run uses `pMoveDirection` and
        // the other runs `pSwitchAngle`; an animation that is no loop uses `pSwitchAngle` too,
        // except when the goal is `FreeMoveMulti`.
        const bool turnsBlend = IsFreeMoveLoopAction(param.animHash) ? runsAhead : man.isInActionGoal(XGoalTypeEnum::FreeMoveMulti);
        if (runsAhead && man.propertyA) man.setParameter(Player::pHashRunPose, man.propertyA->RunPose);
        man.setParameter(turnsBlend ? Player::pMoveDirection : Player::pSwitchAngle, param.paramAngle);
    }
    // During a pretended turn the animation is not started here. The flag lets
    // `FreeMoveDirectionUpdate` set the angle once when that turn ends.
    isCanChangeSwitchAngle = man.IsInFakeTrans();
    if (!isCanChangeSwitchAngle) playAnim(param.animHash);
    startTargetMoveDir = GetTarMoveDir();
}

/// Out of anything but a run he takes over the speed that he really has.
void PlayerState_FreeMoveBase::UpdateMoveSpeedEnter() {
    // The animations of `FreeMoveMulti` need not be loops, yet he was running in them. So the last
    // goal is asked as well, and his speed value then goes on unbroken.
    const XBaseGoal* const before = mOwner->executionCom.mLastActionGoal;
    const bool ranAnyhow = before && before->pType == XGoalTypeEnum::FreeMoveMulti;
    if (mOwner->IsInFakeTrans() || (!IsFreeMoveLoopAction(mOwner->animation.hash) && !ranAnyhow))
        mOwner->UpdateMoveSpeed(mOwner->motionEntity.playerRealVelocity.magnitude());
}

void PlayerState_FreeMoveBase::playAnim(int animHash) {
    const Player& man = *mOwner;
    // Linesmen begin part of the way into the animation: the one with ID 0 at 0.3, the others at
    // 0.6. Everybody else begins at 0.
    XNumber start = 0;
    // When the teams walk on, the linesmen do not march in step.
    if (man.type == PlayerType::LinesMan && man.match->GameStateType() == MatchStateEnum::eEntry &&
        man.match->realTimePassed <= StartShowConfig::Singleton().firstStepTime) start = man.ID != 0 ? 0.6_x : 0.3_x;
    // The same animation goes on where it is, since starting it again would make the stride jump.
    // Only an interruption of type `Must` starts it afresh.
    if (animHash == man.animation.hash && man.stateMachine->pInterruptType != ActionInterruptType::Must) return;
    // Compares the angle asked for with the one that belongs to this run itself, so a sideways run
    // is not taken for a wide turn.
    const XNumber turn = XIntMath::Abs(GetForwardParam(animHash) - param.paramAngle);
    playAnimation(animHash, start, turn <= config().AngleByRunWithOutBallNor);
}

// ---- he runs ----

XNumber PlayerState_FreeMoveBase::getFeetHeightThrehold() const { return config().Dis_Feet2Ground; }

XVector3 PlayerState_FreeMoveBase::GetTarMoveDir() { return (movePoint() - mOwner->position()).normalized(); }

// The yaw that the body should have so that this run leads him to his point. The run's own angle
// is taken off the way: with a way at 100 degrees and a run that goes 90 degrees beside the body,
// the body belongs at 10.
std::optional<PlayerState_Base::TarYaw> PlayerState_FreeMoveBase::GetTarYaw() {
    const XNumber yaw = QAVBoneUtils::AddYaw(GetTarMoveDir().xz().getYaw(), -GetForwardVelocity(param.needMoveState));
    // A small error is corrected for everybody, whoever controls him.
    const bool isNear = XIntMath::Abs(QAVBoneUtils::DisYaw(mOwner->yaw(), yaw)) <= config().FreeMoveCheatAngle;
    // A run with the body aside is slower: a user's man turns it to his way. Who takes a ball in a moment, or a high one, may look at that.
    const XGoalHeadTypeEnum goal = mOwner->Goal();
    const bool isSteered = goal == XGoalHeadTypeEnum::Top_FreeMoves || goal == XGoalHeadTypeEnum::Top_Goto_Steal;
    const bool runs = mOwner->IsManualControll() && mOwner->motionEntity.recordVelocity.magnitude() > 5 &&
                      (isSteered || (!mOwner->ball->IsHighBallNow && timeToMeet(*mOwner) > 1));
    // 90 goes with a small correction, also when both conditions hold; 200 is for a user's man who
    // is further off. Without a value no yaw is asked for.
    return isNear || runs ? std::optional<TarYaw>({yaw, isNear ? 90 : 200}) : std::nullopt;
}

XVector2 PlayerState_FreeMoveBase::GetTargetForward() const {
    return GetParamTargetDir(param.needMoveState, *mOwner, movePoint(), false).xz();
}

void PlayerState_FreeMoveBase::onLogicUpdate(XNumber deltaTime) {
    Motion& motion = mOwner->motionEntity;
    // Direction and point are remembered only from a steady loop. While he slows down specially,
    // stops or is in a transition, the last ones from before stay.
    if (!param.isSpecialSlowDown && !mOwner->isInActionGoal(XGoalTypeEnum::FreeMoveStop) && mOwner->MotionIsLoop()) {
        motion.setLastUsedDirection(GetTargetForward().x0z());
        // Shifts the history by one: the point kept so far becomes the last but one, and the
        // present one takes its place.
        motion.pLastLastExcutePoint = std::exchange(motion.pLastExcutePoint, movePoint());
    }
    // Direction comes first, because `cappedInTurn` reads the angle parameter that this step may
    // just have written.
    UpdateDirection();
    UpdateMoveSpeed(deltaTime);
}

// ---- his speed ----

/// The wider he turns, the slower.
XNumber PlayerState_FreeMoveBase::cappedInTurn(XNumber target, XNumber normal) const {
    const Player& man = *mOwner;
    if (!man.MotionIsLoop()) return target;
    const int now = man.animation.hash;
    const XNumber angle = man.parameter(isRun(now, ForwardMove) ? Player::pMoveDirection : Player::pSwitchAngle);
    // Measured from the run's own angle, so that running sideways does not count as turning. Up to
    // 20 degrees there is no cap.
    if (XIntMath::Abs(angle - GetForwardParam(now)) <= 20) return target;
    const XNumber fast = std::min(normal, man.property->manager_property.extension_Speed.sprintSpeed);
    // 1 for straight on, 0 from 90 degrees upwards. With `fast` at 8, an angle of 45 gives 0.5 and
    // a cap of 5 + 3 * 0.5 = 6.5; from 90 on the cap is 5.
    const XNumber straight = std::max(XNumber::zero, (90 - XIntMath::Abs(angle)) / 90);
    return std::min(target, 5 + (fast - 5) * straight);
}

// A burst above the normal speed, limited in time. When the time is up `superRunTime` stays set,
// so no second burst begins until his speed has dropped below `speedReset` or the state is entered
// again.
XNumber PlayerState_FreeMoveBase::superRun(XNumber target, XNumber now, XNumber normal) {
    const auto& limits = config().superRunData;
    const MoveState need = mOwner->motionEntity.moveStateNeed;
    const XNumber time = mOwner->match->realTimePassed;
    if (now > normal * limits.superSpeed && superRunTime < 0) superRunTime = time;
    const bool isAhead = need == ForwardMove || need == CrossLeft || need == CrossRight;
    // Replaces the target altogether, so the cap for turning does not count during the burst.
    if (superRunTime > 0 && isAhead && time - superRunTime < limits.time) target = normal + limits.superSpeed;
    if (now < limits.speedReset) superRunTime = -1;
    return target;
}

void PlayerState_FreeMoveBase::FreeMoveSpeedUpdate(XNumber deltaTime) {
    Player& man = *mOwner;
    const Motion& motion = man.motionEntity;
    // While the turn is only pretended, the speed follows what the body really does instead of the
    // target.
    if (man.IsInFakeTrans()) return man.UpdateMoveSpeed(motion.playerRealVelocity.magnitude());
    if (!row()) return;                                // the data have no such run: he keeps his speed

    XNumber now = man.SpeedValue;
    // Somebody shoved at speed goes on from the faster of his two measured velocities, so the push
    // is not lost on the next step.
    if (now > config().BePhysicShoveSpeed && (motion.pBePhysicShoveThisTime() || motion.pBePhysicShoveThisTimeLast()))
        now = std::max(motion.CurVelocity.magnitude(), motion.playerRealVelocity.magnitude());
    const XNumber normal = row()->GetSpeedNormal(motion.moveState);
    XNumber target = cappedInTurn(man.pTargetMoveSpeed(), normal);
    if (row()->isSuperRun) target = superRun(target, now, normal);

    // A slowdown of either type brings its own rate from the row, whether he is above or below the
    // target. His abilities count only when there is none.
    const auto rate = [&](auto byAbility) {
        return motion.slowDownType == SlowDownType::Positive ? row()->slowdown_positive_acceleration
             : motion.slowDownType == SlowDownType::Passive ? row()->slowdown_passive_acceleration : byAbility(*row(), man);
    };
    // The target bounds the step on both sides, so he never shoots past it. With a rate of 3 and a
    // step of 0.1 he goes from 4 to 4.3, but from 5.9 only to a target of 6, not to 6.2.
    man.UpdateMoveSpeed(now <= target ? std::min(now + rate(GetAddSpeedByProperty) * deltaTime, target)
                                      : std::max(now - rate(GetSlowSpeedByProperty) * deltaTime, target));
}

// ---- his direction ----

void PlayerState_FreeMoveBase::FreeMoveDirectionUpdate(XNumber deltaTime) {
    Player& man = *mOwner;
    const XVector2 way = GetTargetForward();
    const XNumber angle = Math2D::Angle_Dir2Dir(man.Forward2D, way);
    // A transition has its angle fixed, with one exception: if it was entered during a pretended
    // turn, the angle is set once at the end of that turn, within the range the animation can
    // show.
    if (!man.MotionIsLoop()) {
        if (!isCanChangeSwitchAngle || !man.IsInFakeTransEnd()) return;
        man.setParameter(Player::pSwitchAngle, TransMoveActionData2Module::GetClampAngle(angle, param.angle_min, param.angle_max));
        isCanChangeSwitchAngle = false;
        return;
    }
    // Only while a foot is down does a new direction look natural,
    const FreeMoveConfig& c = config();
    // The share of the loop that is over. The first and last windows meet where the loop starts
    // again, so together with the middle one there are two stretches in each round.
    const XNumber t = man.animation.share();
    const bool isFootDown = t > c.transLoopActionDirection4 || t < c.transLoopActionDirection1 ||
                            (c.transLoopActionDirection2 < t && t < c.transLoopActionDirection3);
    // and only for a point that has really moved, or that he runs at already.
    const XVector2 place = man.position2D(), point = movePoint().xz();
    // The angle between old and new point, seen from where he was when the direction was last
    // taken over.
    const bool hasMoved = XVector2::Angle(pos_enterTarget - pos_enter, point - pos_enter) >= 15;
    if (!isFootDown || (!hasMoved && XVector2::Angle(man.motionEntity.realVelocity, point - place) > 15)) return;
    // The reference is renewed only when a direction is really taken over. Small shifts of the
    // point therefore add up until they reach 15 degrees, instead of being forgotten at each step.
    pos_enterTarget = point;
    pos_enter = place;
    const int now = man.animation.hash;
    // Running backwards, the angle is counted from his back: if his way lies exactly behind him
    // the value is 0, not 180.
    const XNumber value = isRun(now, BackMove) ? Math2D::Angle_Dir2Dir(-man.Forward2D, way) : angle;
    // Bounds the angle itself, not its change since the last step: a `deltaTime` of 0.1 allows 30
    // degrees to either side. It counts only for a special slowdown in a forward run.
    const XNumber most = 300 * deltaTime;
    if (!isRun(now, ForwardMove)) man.setParameter(Player::pSwitchAngle, value);
    else man.setParameter(Player::pMoveDirection, param.isSpecialSlowDown ? XIntMath::Clamp(value, -most, most) : value);
}

// ---- its kinds ----

namespace {

/// Stands, or turns on the spot.
class PlayerState_FreeMoveIdle final : public PlayerState_FreeMoveBase {
    // Whatever speed he came with is dropped at once.
    void UpdateMoveSpeedEnter() override { mOwner->UpdateMoveSpeed(0); }
    void UpdateDirection() override { mOwner->setParameter(Player::pMoveDirection, mOwner->roundData.angleForward); }
};

/// Looks to one point while he runs to another.
class PlayerState_FreeMoveMulti final : public PlayerState_FreeMoveBase {
    void UpdateDirection() override {
        // The angle of his way against his body, held within what the animation can show. For a
        // range of -45 to 45, an angle of 100 becomes 45, the bound that is nearer on the circle.
        const XNumber angle = Math2D::Angle_Dir2Dir(mOwner->Forward2D, movePoint().xz() - mOwner->position2D());
        mOwner->setParameter(Player::pMoveDirection,
                             TransMoveActionData2Module::GetClampAngle(angle, param.angle_min, param.angle_max));
    }
    void UpdateMoveSpeed(XNumber deltaTime) override { FreeMoveSpeedUpdate(deltaTime); }
    std::optional<TarYaw> GetTarYaw() override {
        // Always gives a yaw, towards the point he looks at. The base's test for a small error
        // does not apply here.
        return TarYaw{(mOwner->roundData.forwardPoint - mOwner->position2D()).getYaw(), 450};
    }
};

/// The animation brakes him. One that turns him as well leads him over to the point beside his way.
struct PlayerState_FreeMoveStop final : PlayerState_FreeMoveBase {
    XVector2 extraOffset;                              ///< metres a frame
    FIELDS_WITH_BASE(PlayerState_FreeMoveStop, PlayerState_FreeMoveBase, extraOffset)
    const Record& memory() const override { return fieldList(); }

    void onEnter() override {
        // The base has to start the animation first, since the length read below is that of the
        // stopping animation.
        PlayerState_FreeMoveBase::onEnter();
        if (!param.needTurnStop) return;
        mOwner->MotionRevise_OffsetExtra();
        const XVector2 place = mOwner->position2D(), point = movePoint().xz();
        // The part of the way to the point that lies square to his velocity. If he runs along one
        // axis and the point is 3 ahead and 1.5 aside, only the 1.5 remains.
        const XVector2 beside = point - (place + XVector2::Project(point - place, mOwner->motionEntity.playerRealVelocity.xz()));
        // Half of that distance, but at most 1: 1.5 aside gives 0.75. At an animation length of 1
        // the line below spreads this over 24 frames, about 0.031 for each.
        const XNumber far = std::min(XNumber::one, beside.magnitude() * XNumber::half);
        extraOffset = beside.normalized() * far / (mOwner->animation.length * 24);
    }
    void UpdateMoveSpeed(XNumber) override { mOwner->UpdateMoveSpeed(mOwner->motionEntity.playerRealVelocity.magnitude()); }
    // For the first fifth of the animation nothing is added.
    XVector3 GetExtraOffset() override { return mOwner->animation.share() <= 0.2_x ? XVector3() : extraOffset.x0z(); }
};

// ---- from one run into another ----

/// A start, a turn, a change of step, and any run that follows. The animation has a speed of its own: it is scaled from
/// the speed that he has to the one that he wants, within limits.
struct PlayerState_FreeMoveTransMoves final : PlayerState_FreeMoveBase {
    XNumber speedRateBegin, startActionRatio;          ///< factors at its start; the second counts for all of it, but for 1
    XNumber targetSpeedEnter;                          ///< the speed that he wanted when it began
    XNumber lerpSpeed;                                 ///< how much of the limits of the most agile he has: 0 to 1
    XNumber acceleration_keep_time;                    ///< match time until which he leans on
    // False while he is short of speed. The change back to true starts the time in
    // `acceleration_keep_time`; entry sets it to true, so nobody leans on who was never short of
    // speed in this state.
    bool isAcceleration_keep = false;
    FIELDS_WITH_BASE(PlayerState_FreeMoveTransMoves, PlayerState_FreeMoveBase,
        speedRateBegin, startActionRatio, targetSpeedEnter, lerpSpeed, acceleration_keep_time, isAcceleration_keep)
    const Record& memory() const override { return fieldList(); }

    // Its limits count only where `isValid` is set; the factors are 1 otherwise.
    const TransMoveActionData& change() const { return mOwner->motionEntity.trans_action; }

    void UpdateMoveSpeedEnter() override {
        acceleration_keep_time = 0;
        isAcceleration_keep = true;
        PlayerState_FreeMoveBase::UpdateMoveSpeedEnter();
        // 1 stands for "no such factor", and both rate methods test for exactly that.
        startActionRatio = 1;
        const Motion& motion = mOwner->motionEntity;
        if (mOwner->IsManualControll()) return;        // off at once, also when he is asked for something else during his first step
        // The factor is meant for a start from standing into a run of at least `Mid`. The next
        // line also asks that the animation really ends faster than that.
        if (motion.moveStateAction != Idle || motion.targetSpeedTypeAction < FreeMoveSpeedType::Mid) return;
        if (mOwner->MotionPredict_VelocityAtEndTime().magnitude() <= config().FreeMoveSpeedType_Mid) return;
        // Below 60 the ability makes no further difference, which keeps the slowest from starting
        // slower still.
        const XNumber accelerate = std::max(XNumber(60), mOwner->property->GetPropertyValue(PropertyType::accelerate));
        startActionRatio = XIntMath::Lerp(0.7_x, 1, PropertyPercentage1::calValue(accelerate, 1));
    }

    // With the switch off the share is 0, and the limits of the row count unchanged.
    XNumber shareOfAgile() const {
        const TempSwitchConfig& switches = TempSwitchConfig::Singleton();
        const FreeMoveConfig& c = config();
        if (!switches.transPropertySwitch) return 0;
        const XNumber accelerate = mOwner->property->GetPropertyValue(PropertyType::accelerate);
        const XNumber bySpeed = XIntMath::Lerp(c.transSpeedProperty1, c.transSpeedProperty2, accelerate);
        if (!switches.transPropertyAngle) return bySpeed;
        const Motion& motion = mOwner->motionEntity;
        const XNumber turn = std::min(XNumber(180), XVector2::Angle(motion.CurVelocity.xz(), motion.pMoveTargetPoint.xz() - mOwner->position2D()));
        const XNumber flexible = mOwner->property->GetPropertyValue(PropertyType::flexible);
        // Half comes from acceleration whatever the turn is; the other half grows with the turn.
        // At 90 degrees flexibility weighs a quarter, at 180 a half.
        return XNumber::half * bySpeed + XNumber::half * (turn / 180) * XIntMath::Lerp(c.transSpeedProperty3, c.transSpeedProperty4, flexible);
    }

    void onEnter() override {
        PlayerState_FreeMoveBase::onEnter();
        targetSpeedEnter = mOwner->pTargetMoveSpeed();
        const XNumber his = mOwner->motionEntity.CurVelocity.magnitude();
        // At least 1, so that an animation that begins almost at rest does not give a huge factor.
        const XNumber its = std::max(XNumber::one, mOwner->MotionPredict_VelocityCurTime().magnitude());
        lerpSpeed = shareOfAgile();
        const XNumber low = XIntMath::Lerp(change().speedfix_start_min, change().speedfix_start_min_highproperty, lerpSpeed);
        const XNumber high = XIntMath::Lerp(change().speedfix_start_max, change().speedfix_start_max_highproperty, lerpSpeed);
        // The speed he has is first brought within the limits, then compared with the animation's.
        // At 3, with limits of 4 to 6 and an animation at 5, the factor is 4 / 5 = 0.8.
        speedRateBegin = change().isValid ? XIntMath::Clamp(his, low, high) / its : 1;
        // The base has started no animation during a pretended turn, so it is done here: the new
        // one at once if there is no blending or no row, otherwise the loop of his present run,
        // until `UpdateMoveSpeed` changes over.
        if (!mOwner->IsInFakeTrans()) return;
        const bool atOnce = config().needCheatAngleParams.BlendNormalTime == 0 || !row();
        playAnim(atOnce ? param.animHash : GetMoveStateHash(*row(), *mOwner, mOwner->motionEntity.moveState));
    }

    std::optional<XNumber> speedAfterPatch(XNumber now) const override {
        // This class also serves `eFreeMoveTurnAndRun`, which gets no limits here; the state's id
        // tells the two apart.
        if (pStateId() != PlayerStateEnum::eFreeMoveTransMoves || !change().isValid) return {};
        return XIntMath::Clamp(now, change().speedfix_start_min, change().speedfix_start_max);
    }
    XNumber GetSpeedRateBegin() override { return startActionRatio != 1 ? startActionRatio : speedRateBegin; }
    // `speedRateBegin` is for the start of the animation, this is for its end. It is worked out at
    // each call, so a new wish of the user or a slowdown still has an effect.
    XNumber GetSpeedRateEnd() override {
        if (startActionRatio != 1) return startActionRatio;
        if (!change().isValid) return 1;
        const Motion& motion = mOwner->motionEntity;
        const XNumber its = mOwner->MotionPredict_VelocityAtEndTime().magnitude();
        const bool brakes = motion.slowDownType != SlowDownType::None && row();
        // Who is asked to sprint during his first step need not end it at a trot.
        const XNumber aim = mOwner->IsManualControll() ? std::max(targetSpeedEnter, mOwner->pTargetMoveSpeed()) : targetSpeedEnter;
        // Without braking, the wish is moved by up to 1 towards the animation's own end speed: a
        // wish of 8 with an animation that ends at 6 gives 7. With limits of 5 to 6.5 that becomes
        // 6.5 / 6, about 1.08.
        const XNumber wanted = brakes ? row()->GetSpeedSlowDown(motion.moveStateActionNeed) : aim.approach(its, 1);
        const XNumber low = XIntMath::Lerp(change().speedfix_stop_min, change().speedfix_stop_min_highproperty, lerpSpeed);
        const XNumber high = XIntMath::Lerp(change().speedfix_stop_max, change().speedfix_stop_max_highproperty, lerpSpeed);
        return XIntMath::Clamp(wanted, low, high) / std::max(XNumber::one, its);
    }

    void UpdateDirection() override {
        // No `deltaTime` is handed in here, so the fixed logic interval takes its place.
        if (!param.noAngle || !mOwner->IsInFakeTrans()) FreeMoveDirectionUpdate(SyncSetting::interval);
    }

    /// How far he leans forward, 0 to 1: the more speed is missing, the further, and a while longer.
    XNumber wantedLean() {
        // `high` is for a large gap, `mid` for a small one, and `keep` is held for `time` once the
        // gap has closed. In `none` they are all 0, which keeps a shoved man upright.
        static constexpr struct { XNumber high, mid, keep, time; } none{}, run{0.7_x, 0.5_x, 0.3_x, SyncSetting::ms333}, sprint{1, 0.8_x, 0.5_x, 1};
        const XNumber now = mOwner->SpeedValue, target = mOwner->pTargetMoveSpeed(), time = mOwner->match->realTimePassed;
        const FreeMoveSpeedType has = TransMoveActionData2Module::GetFreeMoveSpeedType(now);
        const FreeMoveSpeedType wants = TransMoveActionData2Module::GetFreeMoveSpeedType(target);
        const bool runs = wants >= FreeMoveSpeedType::Normal;
        const auto& lean = mOwner->isInShoveEvent() || !runs ? none : wants == FreeMoveSpeedType::Normal ? run : sprint;
        // For a target of 8 he is far off up to 5.6 and short of speed up to 7.6. A sprinter thus
        // leans at 1, then at 0.8, and above 7.6 at 0.5 until the time is over.
        const bool isFar = now <= 0.7_x * target, isShort = now <= 0.95_x * target;
        if (has > wants || (runs && isShort)) {
            isAcceleration_keep = false;
            return has > wants ? 0 : isFar ? lean.high : lean.mid;
        }
        // Runs only in the first step after he was short of speed; setting it at each step would
        // make the lean last for ever.
        if (runs && !isAcceleration_keep) acceleration_keep_time = time + lean.time;
        isAcceleration_keep = true;
        return runs && time <= acceleration_keep_time ? lean.keep : 0;
    }

    void UpdateMoveSpeed(XNumber deltaTime) override {
        FreeMoveSpeedUpdate(deltaTime);
        Player& man = *mOwner;
        // The lean moves towards the wanted value in small steps, with one time for leaning
        // further and another for coming up, so the trunk does not jerk when `wantedLean` changes
        // its level.
        const XNumber lean = man.parameter(Player::pAcceleration), wanted = wantedLean();
        man.setParameter(Player::pAcceleration,
                         lean.approach(wanted, deltaTime / (lean < wanted ? config().acceleration_down_time : config().acceleration_up_time)));
        const bool isTooFast = TransMoveActionData2Module::GetFreeMoveSpeedType(man.SpeedValue) >
                               TransMoveActionData2Module::GetFreeMoveSpeedType(man.pTargetMoveSpeed());
        // When his speed is a class above the one wanted, the steps of a loop are 5 percent
        // quicker. Otherwise it goes back to 1, also during transitions.
        man.setParameter(Player::pFrequency, isTooFast && man.MotionIsLoop() ? 1.05_x : 1);
        man.UpdateMoveSpeed(man.SpeedValue);

        // Out of a pretended turn the next run begins before that is over.
        const XNumber blend = config().needCheatAngleParams.BlendNormalTime, end = (1 - blend) * man.delayRotateTotalTime;
        // The window is one interval wide, so a clock that moves by one interval a step meets it
        // once and the animation is not started again and again. With a blend of 0.25 and a total
        // of 0.4, `end` is 0.3.
        if (man.IsInFakeTrans() && blend > 0 && man.delayRotateTime - SyncSetting::interval < end && end <= man.delayRotateTime)
            playAnim(param.animHash);
    }
};

/// An animation that leads to a point near him.
class PlayerState_FreeMoveToPoint final : public PlayerState_Base, public ISetParam<FreeMoveToPointParam> {
    FreeMoveToPointParam param;

    // Has to be called before `onEnter`, which takes the animation and both offsets from it.
    void setParam(FreeMoveToPointParam given) override { param = given; }
    void onEnter() override {
        mOwner->isPlayerFreeMoveAction = true;
        playAnimation(param.anim);
        mOwner->setParameter(Player::pAnim_Offset_X, param.paramXoffset);
        mOwner->setParameter(Player::pAnim_Offset_Z, param.paramZoffset);
    }
    XNumber getFeetHeightThrehold() const override { return config().Dis_Feet2Ground; }
};

}  // namespace

// `eFreeMoveTransMoves` and `eFreeMoveTurnAndRun` share a class but not an object, so the speed
// factors and the lean of one do not leak into the other.
void addFreeMoveStates(const AddMotionState& add) {
    add(PlayerStateEnum::eFreeMoveIdle, std::make_unique<PlayerState_FreeMoveIdle>());
    add(PlayerStateEnum::eFreeMoveToPoint, std::make_unique<PlayerState_FreeMoveToPoint>());
    add(PlayerStateEnum::eFreeMoveTransMoves, std::make_unique<PlayerState_FreeMoveTransMoves>());
    add(PlayerStateEnum::eFreeMoveTurnAndRun, std::make_unique<PlayerState_FreeMoveTransMoves>());
    add(PlayerStateEnum::eFreeMoveMulti, std::make_unique<PlayerState_FreeMoveMulti>());
    add(PlayerStateEnum::eFreeMoveBase, std::make_unique<PlayerState_FreeMoveBase>());
    add(PlayerStateEnum::eFreeMoveStop, std::make_unique<PlayerState_FreeMoveStop>());
}
