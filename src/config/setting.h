#pragma once
// Tuning settings: one plain record for each area, with its defaults, read from "LocalSettings/<class>.json".
//
//     struct StopBallConfig : XBaseLocalSetting<StopBallConfig> {
//         XNumber leaveBallStop = 3;
//         FIELDS(StopBallConfig, leaveBallStop)
//     };
//     if (distance > StopBallConfig::Singleton().leaveBallStop) ...
//
// The file overrides the defaults field by field, down into nested records; no file, no change. A setting may define
// the hooks `AfterLoad` and `OnGameStart`. Main thread only.
//
// Unless a comment says otherwise, values are metres, seconds, degrees and their quotients, and shares of 1. The names
// say "dis" for a distance, "opp" for an opponent, "GK" for the goalkeeper, "door" for a goal and "controller" for the
// man on the ball.
//
// A patch may replace a setting while it is in use: whoever keeps one over frames keeps `share()`, not a reference.
#include <memory>

#include "serialization/values.h"

struct SettingClass;

template <class T>
struct XBaseLocalSetting {
    static T& Singleton() {
        if (!held) [[unlikely]] readFirst();
        return *held;
    }
    /// For holders: theirs stays as it is when a patch brings a new one.
    static std::shared_ptr<const T> share() { return Singleton(), held; }
    static void set(T value) { held = std::make_shared<T>(std::move(value)); }

    // Compiled once, by the source that says SETTING_CLASSES: see "config/setting_class.h".
    static std::shared_ptr<T> load();
    static void reload();
    bool save() const;                                 ///< into the development folder; false when that failed
    static SettingClass describe();

    void AfterLoad() {}
    void OnGameStart() {}
    void AfterGameUpdate() { reload(); }

  private:
    static void readFirst();
    static inline constinit std::shared_ptr<T> held;
};
