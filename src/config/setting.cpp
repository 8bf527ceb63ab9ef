#include "config/settings/all.h"

#include <algorithm>
#include <utility>

#include "core/log.h"
#include "serialization/data_files.h"
#include "serialization/json.h"

std::string SettingFiles::path(std::string_view name) { return formatText("LocalSettings/{0}.json", name); }

void SettingFiles::read(std::string_view name, const Record& record, void* setting) {
    const std::string text = DataFiles::loadRawString(path(name)).value_or("");
    if (!text.empty()) mergeJson(parseJson(text, path(name)), *record.type, setting, path(name));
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
