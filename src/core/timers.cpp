#include "core/timers.h"

#include <algorithm>
#include <ctime>

#include "core/log.h"

// Whoever is cancelled or has run for the last time is only marked. The marked ones leave after the outermost walk, so
// that callbacks can neither shift the places of the others nor make one run twice.
template <class Timers> static void sweep(Timers& timers, int& walks) {
    if (walks > 0) return;
    ++walks;                                           // what a callback holds may use the timers when it dies
    for (size_t i = 0; i < timers.size(); ++i)
        if (timers[i].dead) const TimerCallback dying = std::exchange(timers[i].callback, nullptr);
    --walks;
    std::erase_if(timers, [](const auto& timer) { return timer.dead && !timer.callback; });
}

template <class Timers> static void cancel(Timers& timers, uint64_t uid) {
    for (auto& timer : timers) if (timer.uid == uid) timer.dead = true;
}

void XLocalTimer::delayCall(uint64_t uid, double delayTime, TimerCallback callback) {
    mDelayTimers.push_back({uid, std::move(callback), mCurrentTime + delayTime, 0});
}

void XLocalTimer::intervalCall(uint64_t uid, double intervalTime, TimerCallback callback) {
    mIntervalTimers.push_back({uid, std::move(callback), mCurrentTime + intervalTime, intervalTime});
}

void XLocalTimer::cancelCall(uint64_t uid) {
    cancel(mDelayTimers, uid);
    cancel(mIntervalTimers, uid);
}

void XLocalTimer::onUpdate(double deltaTime) {
    mCurrentTime += deltaTime;
    ++walks;
    updateDelay();
    updateInterval();
    --walks;
    sweep(mDelayTimers, walks);
    sweep(mIntervalTimers, walks);
}

void XLocalTimer::updateDelay() {
    for (size_t i = 0; i < mDelayTimers.size(); ++i) {         // also those that are added on the way
        Timer& timer = mDelayTimers[i];
        if (timer.dead || mCurrentTime < timer.executeTime) continue;
        timer.dead = true;
        const TimerCallback callback = std::exchange(timer.callback, nullptr);
        runGuarded("delayed call", callback);
    }
}

void XLocalTimer::updateInterval() {
    for (size_t i = mIntervalTimers.size(); i-- > 0;) {
        Timer& timer = mIntervalTimers[i];
        if (timer.dead || mCurrentTime < timer.executeTime) continue;
        timer.executeTime += timer.intervalTime;
        if (!runGuarded("repeating call", timer.callback)) timer.dead = true;
    }
}

void XServerTimer::setServerTime(int64_t milliseconds) {
    mOffsetTime = milliseconds - static_cast<int64_t>(Clock::real() * 1000);
}

int64_t XServerTimer::getServerTime() const { return mOffsetTime + static_cast<int64_t>(Clock::real() * 1000); }

void XServerTimer::setOffsetServerTime(int64_t seconds, int timeZone) {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    mOffsetServerTime = now + local.tm_gmtoff - (seconds + timeZone * 3600);
}

void XTimeManager::onUpdate() {
    mScaleTimer.onUpdate(clock.delta);
    mUnscaleTimer.onUpdate(clock.unscaledDelta);
    ++tickerWalks;
    for (size_t i = mUpdateTickers.size(); i-- > 0;) {
        Ticker& ticker = mUpdateTickers[i];
        if (!ticker.dead && !runGuarded("call of every frame", ticker.callback)) ticker.dead = true;
    }
    --tickerWalks;
    sweep(mUpdateTickers, tickerWalks);
}

uint64_t XTimeManager::delayCall(double delayTime, TimerCallback callback) {
    const uint64_t uid = getNewUid(scaled);
    mScaleTimer.delayCall(uid, delayTime, std::move(callback));
    return uid;
}

uint64_t XTimeManager::delayCallUnscale(double delayTime, TimerCallback callback) {
    const uint64_t uid = getNewUid(unscaled);
    mUnscaleTimer.delayCall(uid, delayTime, std::move(callback));
    return uid;
}

uint64_t XTimeManager::intervalCall(double intervalTime, TimerCallback callback) {
    const uint64_t uid = getNewUid(scaled);
    mScaleTimer.intervalCall(uid, intervalTime, std::move(callback));
    return uid;
}

uint64_t XTimeManager::intervalCallUnscale(double intervalTime, TimerCallback callback) {
    const uint64_t uid = getNewUid(unscaled);
    mUnscaleTimer.intervalCall(uid, intervalTime, std::move(callback));
    return uid;
}

uint64_t XTimeManager::tickUpdate(TimerCallback callback) {
    const uint64_t uid = getNewUid(everyFrame);
    mUpdateTickers.push_back({uid, std::move(callback)});
    return uid;
}

void XTimeManager::cancelCall(uint64_t uid) {
    switch (getUidType(uid)) {
        case scaled:   mScaleTimer.cancelCall(uid); break;
        case unscaled: mUnscaleTimer.cancelCall(uid); break;
        case everyFrame:
            cancel(mUpdateTickers, uid);
            sweep(mUpdateTickers, tickerWalks);
            break;
    }
}

void XTimeManager::setWorldTimeScale(double scale) {
    worldScale = scale > 0 ? std::min(scale, 100.0) : 0;
    if (!isPause) clock.scale = worldScale;
}

void XTimeManager::setPause(bool pause) {
    isPause = pause;
    clock.scale = pause ? 0 : worldScale;
}
