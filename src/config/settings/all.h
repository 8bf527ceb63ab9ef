#pragma once
// All tuning settings, and where they are read.
#include <functional>
#include <string>

#include "config/setting.h"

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
    std::shared_ptr<void> (*live)();                   ///< what the game uses now: developers change it there
};

/// In the order in which they start. The libraries above this one add theirs when the program starts.
struct AllSettings {
    static std::vector<SettingClass>& list();
    template <class... T> static void add() { (list().push_back(T::describe()), ...); }
    static void start();
};
