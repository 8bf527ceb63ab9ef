#pragma once
// For the sources that list settings, and for those that read them all. Each setting is listed once:
//
//     SETTING_CLASSES(LoginConfig, CoachConfig)
//     ... AllSettings::add<LoginConfig, CoachConfig>();
#include <functional>

#include "config/setting.h"
#include "core/singleton.h"

/// Reads and writes the files. A missing or empty one leaves the setting as it is; a broken one throws JsonError.
struct SettingFiles {
    static std::string path(std::string_view name);    ///< "LocalSettings/{0}.json"
    static void read(std::string_view name, const Record&, void* setting);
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

struct SettingClass {
    const char* name;
    const Record& (*record)();
    void (*start)();                                   ///< reads it, if nobody has yet, and calls its start hook

    template <class T> static SettingClass of() {
        return {T::fieldListName, T::fieldList, [] { T::Singleton().OnGameStart(); }};
    }
};

/// All settings, in the order in which they start. The libraries above this one add theirs when the program starts.
struct AllSettings {
    static std::vector<SettingClass>& list();
    template <class... T> static void add() { (list().push_back(SettingClass::of<T>()), ...); }
    static void start();
};

template <class T> std::shared_ptr<T> XBaseLocalSetting<T>::load() {
    auto loaded = std::make_shared<T>();
    SettingFiles::read(T::fieldListName, T::fieldList(), loaded.get());
    loaded->AfterLoad();
    return loaded;
}
template <class T> void XBaseLocalSetting<T>::reload() { held = load(); }
template <class T> bool XBaseLocalSetting<T>::save() const {
    return SettingFiles::write(T::fieldListName, T::fieldList(), static_cast<const T*>(this));
}
template <class T> void XBaseLocalSetting<T>::readFirst() {
    creationProfile.begin();
    held = load();
    creationProfile.end(T::fieldListName);
    SettingsToReload::note(T::fieldListName, [used = held] { used->AfterGameUpdate(); });
}

#define SETTING_CLASSES(...) EACH(SETTING_CLASS, , __VA_ARGS__)
#define SETTING_CLASS(c, T) template struct XBaseLocalSetting<T>;
