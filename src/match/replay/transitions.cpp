/*
 * Times the two kinds of cut and calls back when the scene may change. Both count restTime down in
 * onLogicUpdate: the curtain waits, covers the picture and then calls back, while the fade
 * photographs the old scene, calls back and only then fades the photograph out.
 */
#include "match/replay/transitions.h"

#include <utility>

#include "config/settings/constants.h"
#include "match/audience.h"

MatchTransitionAnim::MatchTransitionAnim(MatchAudience& audience)
    : secondRestTime(ConstConfig::Singleton().deadCallBackTime), audience(audience) {}

void MatchTransitionAnim::open(bool useBlack, XNumber delayTime, Callback callback) {
    mCallback = std::move(callback);
    if (mStatus == State::Wait2Excute) return;
    if (mStatus == State::None) {
        black = useBlack;
        secondRestTime = black ? 0.5_x : ConstConfig::Singleton().deadCallBackTime;
        if (delayTime <= 0) return cover();
    }
    // A curtain opened with a delay of 2 and black covers the picture after 2 seconds and calls
    // back 0.5 later. One that already waits comes here even with a delay of 0, and covers with
    // the next update.
    mStatus = State::Wait2Play;
    restTime = delayTime;
}

void MatchTransitionAnim::cover() {
    mStatus = State::Wait2Excute;
    restTime = secondRestTime;
    audience.coverPicture(black);
}

/// The callback may open the next one, or end the match that owns this.
void MatchTransitionAnim::finish() {
    mStatus = State::None;
    // The callback is taken out first, so that one set by a new open inside it survives. No member
    // may be used after the call.
    if (const Callback callback = std::exchange(mCallback, nullptr)) callback();
}

void MatchTransitionAnim::onLogicUpdate(XNumber deltaTime) {
    if (mStatus == State::None) return;
    restTime -= deltaTime;
    if (restTime > 0) return;
    if (mStatus == State::Wait2Play) cover();
    else finish();
}

void MatchTransitionAnim::skip() {
    if (mStatus == State::None) return;
    mStatus = State::Wait2Excute;                      // without a curtain, if there was none yet
    restTime = 0;
}

void MatchTransitionAnim::fastSkip() {
    if (mStatus != State::None) finish();
}

void MatchTransitionCrossFade::open(XNumber delayTime, Callback callback, XNumber fade) {
    mCallback = std::move(callback);
    mStatus = State::Wait2Play;
    restTime = delayTime;
    fadeTime = fade;
    photo = false;
    if (delayTime == 0) takePhoto();
}

void MatchTransitionCrossFade::takePhoto() {
    photo = true;
    audience.photographPicture();
}

void MatchTransitionCrossFade::onLogicUpdate(XNumber deltaTime) {
    if (mStatus == State::None) return;
    restTime -= deltaTime;
    if (mStatus == State::Wait2Play) {
        if (restTime > 0) return;
        mStatus = State::Wait2Exit;
        restTime = fadeTime;
        // Must come before the callback, or the photograph would show the new scene.
        if (!photo) takePhoto();
        if (const Callback callback = std::exchange(mCallback, nullptr)) callback();
        return;
    }
    if (restTime <= 0) mStatus = State::None;
    // The share falls from 1 to 0. A fadeTime of 0 ends at once and is not divided by.
    audience.fadePhotograph(mStatus == State::None ? 0 : restTime / fadeTime);
}
