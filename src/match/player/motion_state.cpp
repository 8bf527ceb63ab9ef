/*
 * Runs a player's motion states. The machine owns the state objects in slots indexed by state
 * number, begins with idle as the current one, and works out from animation, touch and goal how
 * far the motion may be interrupted. States driven by a record play their animation on entry, then
 * start their timed actions, step them in each update and end them on leaving. State and machine
 * share the player, whose animation share and motion time decide most of the questions here.
 */
#include "match/player/motion_state.h"

#include "config/tables/contact.h"
#include "core/log.h"
#include "football/animation_hashes.h"
#include "match/ball/football.h"
#include "match/player/practice.h"
#include "match/player/users_man.h"
#include "match/running/free_move.h"
#include "match/touches/touch_fit.h"

int64_t matchNumber(const PlayerState_Base* state) { return state ? int(state->pStateId()) : 0; }

const Record& PlayerState_Base::memory() const { return fieldList(); }

// ---- what a state answers that has no answer ----

template <class T> static T wrongQuestion(const char* what, T neutral) {
    // The error is logged and the match goes on with a neutral answer: a default vector, a rate of
    // one, or no yaw.
    writeLog(LogType::Error, what);
    return neutral;
}
XVector3 PlayerState_Base::GetStartMoveDir() { return wrongQuestion("错误的调用,动作播放时目标移动方向", XVector3()); }
XVector3 PlayerState_Base::GetTarMoveDir() { return wrongQuestion("错误的调用,目标移动方向未实现", XVector3()); }
XVector3 PlayerState_Base::GetExtraOffset() { return wrongQuestion("错误的调用,额外偏移未实现", XVector3()); }
XNumber PlayerState_Base::GetSpeedRateBegin() { return wrongQuestion("错误的调用,启动速度比例", XNumber::one); }
XNumber PlayerState_Base::GetSpeedRateEnd() { return wrongQuestion("错误的调用,结束速度比例", XNumber::one); }
std::optional<PlayerState_Base::TarYaw> PlayerState_Base::GetTarYaw() {
    return wrongQuestion("错误的调用,目标面向未实现", std::optional<TarYaw>());
}

void PlayerState_Base::playAnimation(int stateNameHash, XNumber normalizedTime, bool keepsStride) {
    const int now = mOwner->animation.hash;
    // A loop that already runs is left alone, or it would jump back to its start; the same
    // animation without a loop is played again.
    if (stateNameHash == now && mOwner->MotionIsLoop()) return;
    const auto& runs = FreeMoveTypeMoudle::Instance();
    if (keepsStride && needAdjustNormalizedTime() && mOwner->animation.share() > 0 && runs.IsExistConfig(stateNameHash)) {
        const MoveState next = runs.GetMoveStateByHash(stateNameHash);
        const bool bothAhead = next == MoveState::ForwardMove && runs.GetMoveStateByHash(now) == next;
        // From one forward run at share 0.4 the next forward run also begins at 0.4, so the legs
        // don't jump. Other pairs take the share the player works out for the new move.
        normalizedTime = bothAhead ? mOwner->animation.share() : mOwner->GetCommonNormalizedTime(next);
    }
    mOwner->PlayMotion(stateNameHash, normalizedTime);
}

void PlayerBaseState::onEnter() {
    playAnimation(AnimationHash);
    actions.start(*mOwner);
}
void PlayerBaseState::onLeave() { actions.end(*mOwner); }
void PlayerBaseState::onLogicUpdate(XNumber) { actions.step(*mOwner); }

// ---- states with a class ----

/// Standing. After an action he first gets his feet together; a reset shows nothing of that.
class PlayerState_Idle final : public PlayerState_Base, public ISetParam<bool> {
    bool onlyIdle = false;

    // Takes effect at the next `onEnter` and stays until it is set again.
    void setParam(bool only) override { onlyIdle = only; }
    void onEnter() override {
        playAnimation(onlyIdle ? AnimationHashs::Stand_f_mid : AnimationHashs::hash_Scram_Stand);
    }
    void onLogicUpdate(XNumber) override {
        const auto& now = mOwner->animation;
        // The hash test lets this happen once: after the switch another animation is playing.
        if (now.hash == AnimationHashs::hash_Scram_Stand && now.share() >= 1 - SyncSetting::ms066)
            playAnimation(AnimationHashs::Stand_f_mid);
    }
    XNumber getFeetHeightThrehold() const override { return 0.5_x; }
};

void PlayerStateMachine::add(PlayerStateEnum state, std::unique_ptr<PlayerState_Base> made) {
    // Must come before the move, which leaves `made` empty.
    made->onCreate(&mOwner, int(state));
    states[int(state)] = std::move(made);
}

PlayerStateMachine::PlayerStateMachine(Player& player) : mOwner(player) {
    animated.onCreate(&player, int(PlayerStateEnum::eNone));
    const AddMotionState add = [this](PlayerStateEnum state, auto made) { this->add(state, std::move(made)); };
    add(PlayerStateEnum::eIdle, std::make_unique<PlayerState_Idle>());
    addContactStates(add);
    addFreeMoveStates(add);
    addRunStates(add);
    addOfficialStates(add);
    // Set without `onEnter`, so nothing is played yet; idle must have been added by now, since
    // `find` gives null for an empty slot.
    playerState = find(PlayerStateEnum::eIdle);
}

// ---- the machine ----

PlayerState_Base* PlayerStateMachine::find(PlayerStateEnum state) const {
    // The cast turns a negative number into a huge one, so a single comparison rejects both ends.
    return unsigned(state) < states.size() ? states[int(state)].get() : nullptr;
}

void PlayerStateMachine::Reset() {
    enterState(PlayerStateEnum::eIdle, true);
    // Set after the entry, so that it holds until the next `updateInterruptType`.
    pInterruptType = ActionInterruptType::Must;
}

/// He has slid, has stumbled, blocked a shot or jumped over somebody, and has his feet under him: his user need not wait until the
/// movement is over.
static bool isUpAgain(const Player& man) {
    if (!isPrompt(man) || man.hipsHeight() < 0.7_x) return false;
    const bool isLater = man.animation.share() >= XNumber::half;
    switch (man.executionCom.mCurrentActionGoalType) {
        using enum XGoalTypeEnum;
        case SlideTackle_UP: return true;
        case Collision: case InterceptShootBall: return isLater;
        // Here a foot must also be on the ground, as he may still be in the jump at half time.
        case Avoid: return isLater && man.motionEntity.feetStatus != FeetStatus::Neither;
        default: return false;
    }
}

/// The ball has left his foot, and he is already asked for something else.
static bool isDoneWithKick(const Player& man) {
    const Area3DDataConfigItem* const touch = man.getCurA3dCfg();
    return touch && touch->isKick() && man.CurMotionTime() > touch->preJudgeTimeOut && man.executionCom.inputGoalType != man.Goal();
}

void PlayerStateMachine::updateInterruptType() {
    using enum ActionInterruptType;
    const Motion& motion = mOwner.motionEntity;
    // The first match wins, so the order matters: a stop past its break time yields `Must` even in
    // a state that is never interrupted.
    pInterruptType = [&] {
        const bool isStopOver = mOwner.animation.share() >= motion.breakTime;
        if (playerState->pStateId() == PlayerStateEnum::eFreeMoveStop && isStopOver) return Must;
        if (mOwner.IsInFakeTransEnd()) return Must;
        if (isUpAgain(mOwner)) return Must;
        if (mOwner.animation.interrupt) return *mOwner.animation.interrupt;
        // Whose user wants to go on need not see his stop through, nor come down from his kick.
        const bool goesOn = isAskedInPlay(mOwner) && (mOwner.isInActionGoal(XGoalTypeEnum::FreeMoveStop) || isDoneWithKick(mOwner));
        // Going on lifts only the ban for being in the air; `neverInterrupted` and the touch below
        // still hold.
        const bool isInTheAir = motion.feetStatus == FeetStatus::Neither && !playsInStride(mOwner) && !goesOn;
        if (isInTheAir || playerState->neverInterrupted()) return Never;
        // The ball is at his foot: from a frame before the touch until it has left.
        const Area3DDataConfigItem* const touch = mOwner.getCurA3dCfg();
        const XNumber time = mOwner.CurMotionTime();
        // With a touch from 0.50 to 0.60 and an interval of 0.03, he is locked after 0.47 and free
        // again at exactly 0.60.
        const bool isTouching =
            touch && time > touch->preJudgeTime - SyncSetting::interval && time < touch->preJudgeTimeOut;
        return isTouching ? Never : AnyOne;
    }();
    DribbleTraining* const training = dribbleTraining(mOwner);
    if (!training || pInterruptType == Must) return;
    // Cleared before it is tested, so the update that reaches the share already frees him: with
    // 0.6 set, one at 0.62 keeps the type found above.
    if (training->inputType == DribbleTraining::InputType::NormalizeTime &&
        mOwner.animation.share() >= training->inputNormalizedTime) training->forceNerverInterrupt = false;
    if (training->forceNerverInterrupt) pInterruptType = Never;
}
