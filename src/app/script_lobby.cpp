// More that the lobby's scripts ask the program for: windows and their controls, calendars, files, line-ups, what ends
// a match.
#include <cmath>
#include <ctime>

#include "app/battle_state.h"
#include "app/game_manager.h"
#include "app/script_functions.h"
#include "core/safe_join.h"
#include "engine/device.h"
#include "football/formation.h"
#include "football/sync_setting.h"
#include "match/game_match.h"
#include "modules/lobby/line_up.h"
#include "modules/lobby/player.h"
#include "resources/manager.h"
#include "scripting/owner.h"
#include "scripting/script_class.h"
#include "scripting/table.h"
#include "serialization/data_files.h"
#include "serialization/files.h"
#include "ui/effects/language.h"
#include "ui/framework/script_pointer.h"
#include "ui/framework/windows.h"
#include "ui/widgets/gates.h"
#include "ui/windows/banners.h"
#include "ui/windows/opening_video.h"

using engine::Handle;
using engine::Node;
using std::string;

// ---- windows and their controls ----

static Handle<Node> loadGameObject(const string& path) { return ResManger::loadGameObject(path); }
static Handle<Node> LoadUIPrefab(const string& path) {
    const Handle<Node> made = path.empty() ? Handle<Node>() : ResManger::loadViewObj(path);
    if (made) dealWithMultiLanguageText(made);
    return made;
}
static engine::Asset<engine::Texture> TakeScreenShot(int shrink) {
    const auto* const windows = dynamic_cast<const Windows*>(&UIManager::Singleton());
    return windows ? windows->TakeScreenShot(std::clamp(shrink, 0, 8)) : engine::Asset<engine::Target>();
}
/// A tip says why a function is still locked.
static bool checkFunctionIsOpenById(int id) { return FunctionGate::isUnlocked(id); }
static void ReplayOpenVideo(ScriptFunction whenOver) {
    whenOver.keep();
    UIManager::Singleton().openOnTheWay(Openning_Video::path, [whenOver] { whenOver(); });
}

static void ButtonCall(Handle<engine::PushButton> button) {
    if (button) button->clicked();
}
static void ToggleCall(Handle<engine::Switch> toggle, bool isOn) {
    if (toggle) toggle->changed(isOn);
}
// Kinds of components are known by their names.
static string GetGraphicType() { return "Graphic"; }
static string GetCameraType() { return "Camera"; }

/// Scripts know enumerations by their numbers.
static int GetEnumValue(int /*present*/, int value) { return value; }
/// A number that no other object has ever had.
static int GetUData(Handle<Node> object) {
    if (object) return object.id();
    XLogger::LogError("GetUData object is null");
    return -1;
}

// ---- calendars ----

static std::tm calendar(time_t seconds, bool isUTC) {
    std::tm parts{};
    isUTC ? gmtime_r(&seconds, &parts) : localtime_r(&seconds, &parts);
    return parts;
}
static string written(const std::tm& parts, const char* pattern) {
    std::array<char, 64> text{};
    return {text.data(), std::strftime(text.data(), text.size(), pattern, &parts)};
}

/// All that a calendar shows, in a table of the script. Weeks count from the first day of the year, in the world's
/// time.
static void GetTimeTable(const string& stamp, bool isUTC, const ScriptTable& table) {
    if (!table) return;
    const auto seconds = static_cast<time_t>(std::strtoll(stamp.c_str(), nullptr, 10));
    const std::tm world = calendar(seconds, true), local = calendar(seconds, isUTC);
    /// Of a year whose weeks begin on this day; 0 is Sunday.
    const auto weekOfYear = [&](int firstDay) {
        const int newYear = (world.tm_wday - world.tm_yday % 7 + 7) % 7;
        return (world.tm_yday + (newYear - firstDay + 7) % 7) / 7 + 1;
    };
    const std::pair<const char*, int> numbers[] = {{"Hour", local.tm_hour},          {"Minute", local.tm_min},
                                                   {"Second", local.tm_sec},         {"Year", local.tm_year + 1900},
                                                   {"Month", local.tm_mon + 1},      {"Day", local.tm_mday},
                                                   {"DayOfWeek", local.tm_wday},     {"DayOfYear", local.tm_yday + 1},
                                                   {"WeekOfYearSun", weekOfYear(0)}, {"WeekOfYearMon", weekOfYear(1)}};
    for (const auto& [name, value] : numbers) table.set(name, value);
    table.set("IsDaylightSavingTime", local.tm_isdst > 0);
    constexpr std::pair<const char*, const char*> texts[] = {{"ToString", "%Y-%m-%d %H:%M:%S"},
                                                             {"HourStr", "%H"},
                                                             {"MinuteStr", "%M"},
                                                             {"SecondStr", "%S"},
                                                             {"YearStr", "%Y"},
                                                             {"DayStr", "%d"},
                                                             {"MonthStr", "%B"},
                                                             {"MonthShortStr", "%b"},
                                                             {"DayOfWeekStr", "%A"},
                                                             {"DayOfWeekShortStr", "%a"}};
    for (const auto& [name, pattern] : texts) table.set(name, written(local, pattern));
}

/// Seconds since 1970, of a local date with `year`, `month`, `day`, `hour`, `min`, `sec` and `isdst`; of now without
/// one.
static string GetTimeStamp(const std::optional<ScriptTable>& date) {
    const time_t now = std::time(nullptr);
    if (!date || !*date) return std::to_string(now);
    const auto part = [&](const char* name) { return date->get<int>(name).value_or(0); };
    std::tm parts{};
    parts.tm_year = part("year") - 1900, parts.tm_mon = part("month") - 1, parts.tm_mday = part("day");
    parts.tm_hour = part("hour"), parts.tm_min = part("min"), parts.tm_sec = part("sec");
    parts.tm_isdst = -1;
    const bool isSummer = calendar(now, false).tm_isdst > 0, saysSummer = date->get<bool>("isdst").value_or(false);
    return std::to_string(std::mktime(&parts) + (isSummer && !saysSummer ? 3600 : 0));
}

// ---- matches and line-ups ----

static void GameOver(bool isBackMainScene) {
    const std::any param = GameBattleState::windowParam();
    const auto* const shown = std::any_cast<MatchShown>(&param);
    GameMatch* const match = shown ? shown->match : nullptr;
    if (!match) return;
    const MatchTypeEnum type = match->matchInfo->pMatchType;
    {
        const RunningMatch running(*match);
        match->GameOver();
    }
    if (isBackMainScene) GameManager::Singleton().changeStateNoLoading(GameStateEnum::Main, type);
}
/// Half a match with one length of frames and half with another would be no match.
static void SetMatchLogicInterval(int milliseconds) {
    if (GameBattleState::Instance)
        XLogger::LogError("the length of logic frames cannot change during a match");
    else
        SyncSetting::set(milliseconds);
}
static string GetPlayerFormationPositionStringKeyInLineup(int formationId, int slot) {
    const FormationPosition position =
        slot < 0 ? FormationPosition::None : GetPlayerFormationPositionInLineup(formationId, slot);
    const string name = position == FormationPosition::None ? "NONE" : string(nameOf(position));
    return "CODETEXT_PLAYER_FORMATION_" + name;
}
// Line-ups are rated by the scripts themselves.
static std::vector<int> getLineupScores(int /*teamId*/) { return {0, 0, 0, 0}; }
static int getLineupEveerScore() { return 0; }
static void CopyToClipboard(const string& text) { engine::app().copyText(text); }
static void setDelay(int milliseconds) { GamePlayerModule::Instance().delay.setProperty(milliseconds); }

// ---- files ----

/// Scripts keep their files below the folder of the saved data, and nowhere else.
static string placeOf(string path) {
    const string folder = ResPath::ResRoot01 + "../";
    if (path.starts_with(folder)) path.erase(0, folder.size());
    if (const auto place = safeJoin(folder, path)) return *place;
    throw std::invalid_argument("scripts have no files at " + path);
}
/// What has never been saved is no error.
static std::optional<string> load_string(const string& path) {
    const string place = placeOf(path);
    return XFile::Exists(place) ? XFile::ReadAllText(place) : std::nullopt;
}
static void save_string(const string& path, const string& content) {
    XFile::autoCreateDirectory(placeOf(path));
    XFile::WriteAllText(placeOf(path), content);
}
/// Packed, as the scripts themselves are.
static void save_packed(const string& path, const string& content) {
    XFile::autoCreateDirectory(placeOf(path));
    XLz4File::writeString(placeOf(path), content);
}

// ---- functions that outlive the window that gave them ----

static void RemoveLuaStateGC(const ScriptFunction& function) { LuaUDataGC::disown(function); }
static void GCLuaFunction(const ScriptFunction& function) {
    if (function && !LuaUDataGC::end(function)) XLogger::LogError("gc function has disposed ");
}

static int delayTime = 0;  // what developers type into the console; scripts read it

void offerLobbyToScripts() {
#define OFFER(_, name) method<&name>(#name),
    offerFunctions(
        "LuaObsoleteHelper",
        {EACH(OFFER, , loadGameObject, LoadUIPrefab, TakeScreenShot, checkFunctionIsOpenById, ReplayOpenVideo,
              ButtonCall, ToggleCall, GetGraphicType, GetCameraType, GetEnumValue, GetUData, GetTimeTable, GetTimeStamp,
              GameOver, SetMatchLogicInterval, GetPlayerFormationPositionStringKeyInLineup, getLineupScores,
              getLineupEveerScore, setDelay, CopyToClipboard) method<&loadGameObject>("LoadUIGameObjectViaResManager"),
         method<&sendMessage>("SendMessage"), method<&RemoveLuaStateGC>("RemoveLuaStateGC"),
         method<&GCLuaFunction>("GCLuaFunction"), withoutEffect("SystemGC")},
        {classField<&delayTime>("delayTime")});
#undef OFFER
    offerFunctions("LuaResHelper", {method<&load_string>("load_string"), method<&load_string>("load_bytes"),
                                    method<&save_string>("save_string"), method<&save_packed>("save_string_AES")});
}
