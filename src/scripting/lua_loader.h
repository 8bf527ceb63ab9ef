#pragma once
// Finds the scripts: packed files below "LuaScripts/", in the update folder or else in the package.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class LuaLoader {
  public:
    LuaLoader();
    /// Scripts are searched in this folder too; "" is the topmost.
    void addLoadPath(std::string_view path);

    bool exists(std::string_view module) const { return !find(module).empty(); }
    /// The text of "lobby.teams" or "lobby/teams"; nothing when there is none.
    std::optional<std::string> ReadFile(std::string_view module) const;
    /// Where it was searched, for the error of whoever needs it.
    std::string FindFileError(std::string_view module) const;

  private:
    std::string find(std::string_view module) const;
    std::vector<std::string> loadPaths01, loadPaths02; // in the update folder, in the package
};

/// Throws ScriptError for a text that is no script: "data/scripts/Global.lua:3: ...".
void checkScript(std::string_view text, const std::string& file);
