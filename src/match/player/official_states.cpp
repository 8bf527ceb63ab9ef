// What linesmen do along their line, and everybody before the kick-off.
#include "football/animation_hashes.h"
#include "match/dance.h"
#include "match/game_match.h"
#include "match/player/motion_records.h"

namespace {

using A = AnimationHashs;

/// Stretches and hops, one animation after the other.
class PlayerState_Dance final : public PlayerState_Base, public ISetParam<MatchDanceComponent::DanceInfo> {
    MatchDanceComponent::DanceInfo nInfo;

    void setParam(MatchDanceComponent::DanceInfo given) override { nInfo = given; }
    void onEnter() override { playAnimation(nInfo.getAnimationHash(*mOwner)); }
    void onLogicUpdate(XNumber) override {
        mOwner->setForward(mOwner->forward().ignoreY());
        const auto& now = mOwner->animation;
        if (now.time > now.length - SyncSetting::interval) onEnter();
    }
    void onLeave() override { nInfo = {}; }
};

/// Side steps along the touch line, with his eyes on the pitch.
class PlayerState_LinesMan final : public PlayerState_Base, public ISetParam<LinesManParam> {
    LinesManParam mParam;

    static bool isSideStep(int animation) { return animation == A::hash_linesman_left || animation == A::hash_linesman_right; }
    void setParam(LinesManParam given) override { mParam = given; }
    void onEnter() override {
        mOwner->setParameter(Player::pFrequency, 1);
        if (isSideStep(mParam.anim)) {
            mOwner->UpdateMoveSpeed(mOwner->SpeedValue);
            mOwner->setParameter(Player::pSwitchAngle, mParam.anim == A::hash_linesman_right ? 90 : -90);   // straight aside
        }
        playAnimation(mParam.anim);
    }
    void onLogicUpdate(XNumber deltaTime) override {
        if (!isSideStep(mOwner->animation.hash)) return;
        const XNumber speed = mOwner->SpeedValue;
        mOwner->UpdateMoveSpeed(speed < mParam.targetSpeed ? speed + mParam.addSpeed * deltaTime : speed - mParam.slowSpeed * deltaTime);
        const XVector3 place = mOwner->position();
        mOwner->setPosition({place.x, place.y, mOwner->motionEntity.pMoveTargetPoint.z});
    }
};

/// A signal. For a throw-in to the left the flag goes over to his left hand and back.
class PlayerState_LinesmanRaiseFlag final : public PlayerBaseState, public ISetParam<LinesmanRaiseFlagParam> {
    void hold(LinesManHandFlag hand) {
        GameMatch& match = *mOwner->match;
        (mOwner->ID == 0 ? match.handFlag_leftMan : match.handFlag_rightMan) = hand;
    }
    bool isToTheLeft() const { return mOwner->animation.hash == A::hash_linesman_OutSideRaiseLeft; }

    void setParam(LinesmanRaiseFlagParam given) override {
        AnimationHash = given.AnimationHash;
        actions.clear();
        actions.callAtShare(0.26_x, [this](XNumber) { if (isToTheLeft()) hold(LinesManHandFlag::Left); });
        actions.callAtShare(0.9_x, [this](XNumber) { if (isToTheLeft()) hold(LinesManHandFlag::Right); });
    }
    void onLogicUpdate(XNumber deltaTime) override {
        PlayerBaseState::onLogicUpdate(deltaTime);
        if (!isToTheLeft()) hold(LinesManHandFlag::Right);
    }
    bool neverInterrupted() const override { return true; }
};

}  // namespace

void addOfficialStates(const AddMotionState& add) {
    add(PlayerStateEnum::eWarmUp, std::make_unique<PlayerState_Dance>());
    add(PlayerStateEnum::eLinesman, std::make_unique<PlayerState_LinesMan>());
    add(PlayerStateEnum::eLinesmanRaiseFlag, std::make_unique<PlayerState_LinesmanRaiseFlag>());
}
