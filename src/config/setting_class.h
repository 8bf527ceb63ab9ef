#pragma once
// What all settings do, for the one source that compiles it for its own: SETTING_CLASSES(LoginConfig, CoachConfig)
#include "config/settings/all.h"
#include "core/singleton.h"

#define SETTING_CLASSES(...) EACH(SETTING_CLASS, , __VA_ARGS__)
#define SETTING_CLASS(c, T) template struct XBaseLocalSetting<T>;

template <class T> std::shared_ptr<T> XBaseLocalSetting<T>::load() {
    auto loaded = std::make_shared<T>();
    while (!SettingFiles::read(T::fieldListName, T::fieldList(), loaded.get())) loaded = std::make_shared<T>();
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
template <class T> SettingClass XBaseLocalSetting<T>::describe() {
    return {T::fieldListName, T::fieldList, [] { T::Singleton().OnGameStart(); },
            []() -> std::shared_ptr<void> { return T::Singleton(), held; },
            [](std::string_view text, const std::string& file) { T setting; SettingFiles::merge(text, T::fieldList(), &setting, file); }};
}
