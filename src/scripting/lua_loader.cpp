#include "scripting/lua_loader.h"

#include <algorithm>

#include "core/format.h"
#include "serialization/data_files.h"

static std::string fileOf(std::string_view module) {
    std::string path(module);
    std::ranges::replace(path, '.', '/');              // so no name leads out of the folders
    return path + ".lua";
}

LuaLoader::LuaLoader() {
    addLoadPath("");
    addLoadPath("libs");
}

void LuaLoader::addLoadPath(std::string_view path) {
    const std::string folder = ResPath::ResLua + (path.empty() ? "" : std::string(path) + "/");
    loadPaths01.push_back(ResPath::ResRoot01 + folder);
    loadPaths02.push_back(ResPath::ResRoot02 + folder);
}

std::string LuaLoader::find(std::string_view module) const {
    const std::string file = fileOf(module);
    for (const auto* paths : {&loadPaths01, &loadPaths02})
        for (const std::string& path : *paths) if (XFile::Exists(path + file)) return path + file;
    return "";
}

std::optional<std::string> LuaLoader::ReadFile(std::string_view module) const {
    const std::string file = find(module);
    return file.empty() ? std::nullopt : XLz4File::loadString(file);
}

std::string LuaLoader::FindFileError(std::string_view module) const {
    const std::string file = fileOf(module);
    std::string text = formatText("\ncould not find file : {0}\nuseAB : {1}\n", file, true);
    for (const auto* paths : {&loadPaths01, &loadPaths02}) for (const std::string& path : *paths) text += path + file + "\n";
    return text;
}
