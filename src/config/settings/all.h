#pragma once
// All tuning settings, in the order in which they start. Those of the libraries above this one, as of the coach mode,
// are added behind them when the program starts.
#include "config/setting.h"

struct SettingClass {
    const char* name;
    const Record& (*record)();
    void (*start)();                                   ///< reads it, if nobody has yet, and calls its start hook
    void (*reload)();

    template <class T> static SettingClass of() {
        return {T::fieldListName, T::fieldList, [] { T::Singleton().OnGameStart(); }, T::reload};
    }
};

struct AllSettings {
    static std::vector<SettingClass>& list();
    template <class... T> static void add() { (list().push_back(SettingClass::of<T>()), ...); }
    static void start();
};
