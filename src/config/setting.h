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
#include <functional>
#include <memory>
#include <string>

#include "core/singleton.h"
#include "serialization/values.h"

/// Reads and writes the files. A missing or empty one leaves the setting as it is; a broken one throws JsonError.
struct SettingFiles {
    static std::string path(std::string_view name);    ///< "LocalSettings/{0}.json"
    static void read(std::string_view name, const Record&, void* setting);
    /// Into the development folder. False, with a log line, when it could not be written.
    static bool write(std::string_view name, const Record&, const void* setting);
};

/// While the start-up update runs, it keeps a list of the settings that were read, to read them again afterwards.
struct SettingsToReload {
    struct One { std::string name; std::function<void()> afterGameUpdate; };
    static void begin();
    /// Once for each name, and never the login settings: the update itself writes those.
    static void note(std::string_view name, std::function<void()> afterGameUpdate);
    /// Calls every `AfterGameUpdate`, and forgets the list. A setting whose new file is broken stays as it is.
    static void finish();
};

template <class T>
struct XBaseLocalSetting {
    static T& Singleton() {
        if (!held) [[unlikely]] {
            creationProfile.begin();
            held = load();
            creationProfile.end(T::fieldListName);
            SettingsToReload::note(T::fieldListName, [used = held] { used->AfterGameUpdate(); });
        }
        return *held;
    }
    /// For holders: theirs stays as it is when a patch brings a new one.
    static std::shared_ptr<const T> share() { return Singleton(), held; }
    static void set(T value) { held = std::make_shared<T>(std::move(value)); }
    static void reload() { held = load(); }
    static std::shared_ptr<T> load() {
        auto loaded = std::make_shared<T>();
        SettingFiles::read(T::fieldListName, T::fieldList(), loaded.get());
        loaded->AfterLoad();
        return loaded;
    }

    bool save() const { return SettingFiles::write(T::fieldListName, T::fieldList(), static_cast<const T*>(this)); }
    void AfterLoad() {}
    void OnGameStart() {}
    void AfterGameUpdate() { T::reload(); }

  private:
    static inline constinit std::shared_ptr<T> held;
};
