#pragma once
// Scripts that somebody writes while the game runs: `WatcherStrat` watches their folder, and the script "LuaWatcher"
// takes what has changed.
//
//     LuaWatcher::WatcherStrat("LuaScripts/");
#include <optional>
#include <string>

struct LuaWatcher {
    struct Change {
        std::string path, module, folder;              ///< "LuaScripts/ui/main/window.lua", "main.window", "ui"
    };

    /// With its subfolders. A thread does it; a second call changes the folder.
    static void WatcherStrat(const std::string& scripts);
    static void WatcherStop();

    /// What a path stands for. Only scripts below some folders can be read anew: others have no module.
    static Change changeOf(std::string path);
    /// Hands one over by hand.
    static void put(Change change);
    /// The last change that nobody has taken.
    static std::optional<Change> take();
    /// Tells the scripts. Main thread, once a frame.
    static void deliver();
};
