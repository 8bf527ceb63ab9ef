#include "config/preferences.h"

#include <algorithm>

#include "serialization/data_files.h"
#include "serialization/lasting_files.h"

std::string XPlayerPrefs::FilePath() { return ResPath::Config + "XPlayerPrefs.json"; }

XPlayerPrefs& XPlayerPrefs::Singleton() {
    static XPlayerPrefs preferences = load();
    return preferences;
}

XPlayerPrefs XPlayerPrefs::load() {
    XPlayerPrefs loaded;
    const std::string path = FilePath(), text = XFile::Exists(path) ? XFile::ReadAllText(path).value_or("") : "{}";
    try {
        const Json json = parseJson(text, path);
        fromJson(json, typeOf<XPlayerPrefs>, &loaded, path);
        for (const JsonMember& account : json["accountDatas"].members()) {
            std::vector<AccountData>& records = loaded.accountDatas[Json(account.key).asInt()];
            for (const Json& record : account.value.items())
                records.push_back({record["typeName"].asText(), record["data"].asText()});
        }
        return loaded;
    } catch (const JsonError& error) {
        XLogger::LogErrorFormat("{0}. The defaults serve; the file is kept as {1}.broken", error.what(), path);
        XFile::Move(path, path + ".broken");
        return {};
    }
}

bool XPlayerPrefs::save() const {
    Json json = parseJson(XJsonUtility::ToJson(*this)), accounts = Json::object();
    for (const auto& [id, records] : accountDatas) {
        Json list = Json::list();
        for (const auto& [typeName, data] : records) list.add(Json().set("typeName", typeName).set("data", data));
        accounts.set(std::to_string(id), std::move(list));
    }
    return writeLasting(FilePath(), toJson(json.set("accountDatas", std::move(accounts)), {.pretty = true}));
}

static std::string storedName(std::string_view type) {
    std::string name(type);
    for (size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, "+");
    return name;
}

const std::string* XPlayerPrefs::findRecord(int64_t accountId, std::string_view type) const {
    const auto account = accountDatas.find(accountId);
    if (account == accountDatas.end()) return nullptr;
    const auto found = std::ranges::find(account->second, storedName(type), &AccountData::typeName);
    return found == account->second.end() ? nullptr : &found->data;
}

bool XPlayerPrefs::saveRecord(int64_t accountId, std::string_view type, std::string data) {
    std::vector<AccountData>& records = accountDatas[accountId];
    const auto found = std::ranges::find(records, storedName(type), &AccountData::typeName);
    if (found == records.end()) records.push_back({storedName(type), std::move(data)});
    else found->data = std::move(data);
    return save();
}

static std::string fileOf(std::string_view name) { return formatText("{0}{1}_prefs.json", ResPath::Config, name); }

bool XPrefsTool::write(std::string_view name, const std::string& json) {
    return writeLasting(fileOf(name), "\uFEFF" + json);
}
std::optional<std::string> XPrefsTool::read(std::string_view name) {
    return XFile::Exists(fileOf(name)) ? XFile::ReadAllText(fileOf(name)) : std::nullopt;
}
