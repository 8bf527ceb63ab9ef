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
// A patch may replace a setting while it is in use: whoever keeps one over frames keeps `share()`, not a reference.
#include <functional>
#include <memory>
#include <string>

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
    static void note(std::string_view name, std::function<void()> afterGameUpdate);      ///< once for each name
    static void finish();                              ///< calls every `AfterGameUpdate`, and forgets the list
};

template <class T>
struct XBaseLocalSetting {
    static T& Singleton() {
        std::shared_ptr<T>& held = singleton();
        if (!held) [[unlikely]] {
            held = load();
            SettingsToReload::note(T::fieldListName, [used = held] { used->AfterGameUpdate(); });
        }
        return *held;
    }
    /// For holders: theirs stays as it is when a patch brings a new one.
    static std::shared_ptr<const T> share() { return Singleton(), singleton(); }
    static void set(T value) { singleton() = std::make_shared<T>(std::move(value)); }
    static void reload() { singleton() = load(); }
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
    static std::shared_ptr<T>& singleton() { static std::shared_ptr<T> held; return held; }
};
