#include "config/settings/all.h"

#include <algorithm>
#include <utility>

#include "core/log.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

std::string SettingFiles::path(std::string_view name) { return formatText("LocalSettings/{0}.json", name); }

bool SettingFiles::read(std::string_view name, const Record& record, void* setting) {
    const std::string file = path(name), text = DataFiles::loadRawString(file).value_or("");
    if (text.empty()) return !setAside(file, file + " is empty");
    try {
        merge(text, record, setting, file);
    } catch (const JsonError& damage) {
        if (!setAside(file, damage.what())) throw;
        return false;
    }
    return true;
}

void SettingFiles::merge(std::string_view text, const Record& record, void* setting, const std::string& file) {
    mergeJson(parseJson(text, file), *record.type, setting, file);
}

bool SettingFiles::setAside(const std::string& path, std::string_view why) {
    const std::string updated = ResPath::ResRoot01 + path, version = ResPath::ResRoot01 + SettingFiles::path("LoginConfig");
    if (!DataFiles::useAB || !XFile::Exists(updated)) return false;
    XLogger::LogErrorFormat("{0}. The package's file serves; this one is kept as {1}.broken", why, updated);
    return XFile::Move(updated, updated + ".broken") && XFile::Delete(version);
}

bool SettingFiles::write(std::string_view name, const Record& record, const void* setting) {
    return XFile::WriteAllText(ResPath::ResEditor + path(name), toJson(*record.type, setting, {.pretty = true}));
}

static std::optional<std::vector<SettingsToReload::One>> toReload;

void SettingsToReload::begin() { toReload.emplace(); }

void SettingsToReload::note(std::string_view name, std::function<void()> afterGameUpdate) {
    if (!toReload || name == "LoginConfig" || std::ranges::count(*toReload, name, &One::name)) return;
    toReload->push_back({std::string(name), std::move(afterGameUpdate)});
}

void SettingsToReload::finish() {
    const auto all = std::exchange(toReload, std::nullopt).value_or(std::vector<One>());
    for (const One& one : all) runGuarded(one.name, one.afterGameUpdate);
}
