#pragma once
// All tuning settings, and where they are read.
#include <functional>
#include <string>

#include "config/setting.h"

/// Reads and writes the files. A missing one leaves the setting as it is; one that is broken throws JsonError.
struct SettingFiles {
    static std::string path(std::string_view name);    ///< "LocalSettings/{0}.json"
    /// False when a damaged file was set aside: a new setting has to be read.
    static bool read(std::string_view name, const Record&, void* setting);
    static void merge(std::string_view text, const Record&, void* setting, const std::string& file);
    /// Takes a damaged file out of the update folder, so that the package's serves, and says so. The version of that folder
    /// goes with it: the next update starts from the package's, or two phones would play by different settings. False
    /// when the file is not from there.
    static bool setAside(const std::string& path, std::string_view why);
    static bool write(std::string_view name, const Record&, const void* setting);
};

/// Until the start-up update is over, it keeps a list of the settings that were read, to read them again afterwards.
struct SettingsToReload {
    struct One { std::string name; std::function<void()> afterGameUpdate; };
    static void begin();
    /// Once for each name, and never the login settings: the update itself writes those.
    static void note(std::string_view name, std::function<void()> afterGameUpdate);
    /// Calls every `AfterGameUpdate`, and forgets the list.
    static void finish();
};

struct SettingClass {
    const char* name;
    const Record& (*record)();
    void (*start)();                                   ///< reads it, if nobody has yet, and calls its start hook
    std::shared_ptr<void> (*live)();                   ///< what the game uses now: developers change it there
    void (*check)(std::string_view text, const std::string& file);     ///< throws JsonError for a text that does not fit
};

/// In the order in which they start. The libraries above this one add theirs when the program starts.
struct AllSettings {
    static std::vector<SettingClass>& list();
    /// Those that a match reads. Two devices with different ones play different matches.
    static const std::vector<SettingClass>& ofRules();
    template <class... T> static void add() { (list().push_back(T::describe()), ...); }
    static void start();
};
