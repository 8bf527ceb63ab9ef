#pragma once
// Delayed calls, repeating calls and calls in every frame, for everything outside the match. Each is known by a handle
// that is never 0 and never used again, so cancelling one that has already run does nothing. A view cancels its
// handles when it closes. Main thread only.
#include <cstdint>
#include <deque>
#include <functional>

#include "core/clock.h"
#include "core/singleton.h"

using TimerCallback = std::function<void()>;

/// One clock with its calls. Callbacks may schedule and cancel whatever they like.
class XLocalTimer {
  public:
    void delayCall(uint64_t uid, double delayTime, TimerCallback callback);
    void intervalCall(uint64_t uid, double intervalTime, TimerCallback callback);
    void cancelCall(uint64_t uid);

    /// First all delayed calls that are due, in the order in which they were scheduled, those that they schedule with
    /// no delay too. Then the repeating ones, newest first, each at most once: after a long frame they catch up in the
    /// frames that follow. A repeating call that throws repeats no more.
    void onUpdate(double deltaTime);

  private:
    struct Timer {
        uint64_t uid;
        TimerCallback callback;
        double executeTime, intervalTime;
        bool dead = false;                             // taken out after the walk
    };
    void updateDelay();
    void updateInterval();

    double mCurrentTime = 0;
    int walks = 0;
    std::deque<Timer> mDelayTimers, mIntervalTimers;   // a deque: callbacks add to it while one of its own is running
};

/// The server's time, carried on by this device's clock.
class XServerTimer {
  public:
    void setServerTime(int64_t milliseconds);
    int64_t getServerTime() const;
    /// `seconds` since 1970 and the server's time zone in hours.
    void setOffsetServerTime(int64_t seconds, int timeZone);
    /// By how many seconds this device's wall clock is ahead of the server's.
    int64_t getServerOffsetTime() const { return mOffsetServerTime; }

  private:
    int64_t mOffsetTime = 0, mOffsetServerTime = 0;
};

class XTimeManager : public SingletonTemplate<XTimeManager> {
  public:
    explicit XTimeManager(Clock& clock = frameClock) : clock(clock) {}

    /// Once a frame, before the main-thread tasks and the game state: the scaled clock, the unscaled one, then the
    /// calls of every frame, newest first.
    void onUpdate();

    /// These run once, or every `intervalTime` seconds. The scaled clock stands still while the game is paused.
    uint64_t delayCall(double delayTime, TimerCallback callback);
    uint64_t delayCallUnscale(double delayTime, TimerCallback callback);
    uint64_t intervalCall(double intervalTime, TimerCallback callback);
    uint64_t intervalCallUnscale(double intervalTime, TimerCallback callback);
    uint64_t tickUpdate(TimerCallback callback);
    void cancelCall(uint64_t uid);

    /// The speed of the game while it is not paused: 0 to 100, so that every picture is done some time.
    double WorldTimeScale() const { return worldScale; }
    void setWorldTimeScale(double scale);
    bool Pause() const { return isPause; }
    void setPause(bool pause);

    uint64_t getNewUid(uint32_t type) { return mUidIndex++ * 10 + type; }
    static uint32_t getUidType(uint64_t value) { return value % 10; }

    void setServerTime(int64_t value) { mServerTimer.setServerTime(value); }
    int64_t getServerTime() const { return mServerTimer.getServerTime(); }
    void setServerOffsetTime(int64_t value, int zone) { mServerTimer.setOffsetServerTime(value, zone); }
    int64_t getServerOffsetTime() const { return mServerTimer.getServerOffsetTime(); }

  private:
    enum Kind : uint32_t { scaled = 0, unscaled = 1, everyFrame = 2 };     // the last digit of a handle
    struct Ticker { uint64_t uid; TimerCallback callback; bool dead = false; };

    Clock& clock;
    XLocalTimer mScaleTimer, mUnscaleTimer;
    XServerTimer mServerTimer;
    std::deque<Ticker> mUpdateTickers;
    int tickerWalks = 0;
    double worldScale = 1;
    bool isPause = false;
    uint64_t mUidIndex = 1;
};
