#pragma once
// Values that take their time, for presentation code.
#include <functional>
#include <utility>

#include "math/number.h"

/// Moves towards a target over the rendered frames.
template <class T> class XTargetData {
  public:
    /// Gets the value as the updates before have moved it, not the one at the start of the movement.
    using Lerp = std::function<T(const T& current, const T& target, float value)>;

    XTargetData(T current, T target, Lerp lerp)
        : mCurrentData(std::move(current)), mTargetData(std::move(target)), mHandler(std::move(lerp)) {}

    /// `deltaValue` is how far the movement gets in a thirtieth of a second: 1 is all the way, below 0 leads back. The
    /// way that lies behind already counts on.
    void setTargetData(T target, XNumber deltaValue) {
        mTargetData = std::move(target);
        mDeltaValuePerUpdate = deltaValue;
    }
    /// Once a frame, with its length in seconds.
    void onUpdate(float deltaTime) {
        const XNumber end = mDeltaValuePerUpdate > 0 ? 1 : 0;
        if (mDeltaValuePerUpdate == 0 || (end == 1 ? mCurrentLerpValue >= end : mCurrentLerpValue <= end)) return;
        mCurrentLerpValue = mCurrentLerpValue + mDeltaValuePerUpdate * 30 * XNumber(deltaTime);
        if (end == 1 ? mCurrentLerpValue > end : mCurrentLerpValue < end) mCurrentLerpValue = end;
        mCurrentData = mHandler(mCurrentData, mTargetData, static_cast<float>(mCurrentLerpValue));
    }
    const T& getCurrentData() const { return mCurrentData; }

  private:
    T mCurrentData, mTargetData;
    XNumber mCurrentLerpValue = 0, mDeltaValuePerUpdate = 0;
    Lerp mHandler;
};

/// Delays a value by one update.
template <class T> class XHistoryData {
  public:
    XHistoryData(T current, T next) : mCurrentData(std::move(current)), mNextData(std::move(next)) {}
    void setNextData(T nextData) { mNextData = std::move(nextData); }
    void onUpdate() { mCurrentData = mNextData; }
    const T& getCurrentData() const { return mCurrentData; }

  private:
    T mCurrentData, mNextData;
};
