// What the lobby's scripts ask the program for: names and texts, time, chance, windows, the match, sounds.
#include <cstdlib>

#include "app/battle_state.h"
#include "app/coach_battle_state.h"
#include "app/game_manager.h"
#include "app/online_matches.h"
#include "app/script_functions.h"
#include "app/update_state.h"
#include "coach/clips.h"
#include "coach/set_up.h"
#include "config/settings/match.h"
#include "config/settings/presentation.h"
#include "config/settings/switches.h"
#include "core/date_text.h"
#include "core/regex.h"
#include "core/timers.h"
#include "core/utf8.h"
#include "engine/device.h"
#include "football/commands.h"
#include "match/audience.h"
#include "match/game_match.h"
#include "match/kinds/drills.h"
#include "match/kinds/set_up.h"
#include "math/random.h"
#include "modules/bad_words.h"
#include "modules/lobby/player.h"
#include "net/services/battle_entry.h"
#include "net/services/battle_room.h"
#include "net/transport/ping.h"
#include "platform/phone_services.h"
#include "presentation/audio.h"
#include "resources/settings.h"
#include "scripting/script_class.h"
#include "serialization/action.h"
#include "serialization/data_files.h"
#include "ui/framework/windows.h"
#include "ui/windows/match_screen.h"
#include "ui/windows/notices.h"

using std::string;

// ---- names and texts ----

/// A letter for a list in alphabetical order: of a Chinese character that with which its reading begins.
static char getPinyin(char32_t letter) {
    if (letter < 0x80 && std::isalpha(int(letter))) return char(std::toupper(int(letter)));
    static const string initials = DataFiles::loadRawString("otherdata/pinyin_initials.txt").value_or("");
    constexpr char32_t first = 0x4E00;
    if (letter >= first && letter - first < initials.size()) return initials[letter - first];
    return char('A' + std::rand() % 25);               // no match depends on it
}
static string pinyinOf(const string& text) {
    size_t at = 0;
    return text.empty() ? text : string(1, getPinyin(nextCharacter(text, at)));
}

static bool isBadName(const string& name) { return BadWordsModule::Instance().IsBadNickName(name); }
static bool checkWords(const string& text) { return BadWordsModule::Instance().IsBadWords("world", text); }

/// Three letters for the score board.
static string getShortName(const string& name) {
    std::vector<char32_t> letters;
    int length = 0;
    for (size_t at = 0; at < name.size(); ++length)
        if (const char32_t letter = nextCharacter(name, at); letter < '0' || letter > '9') letters.push_back(letter);
    if (length < 3) return "";
    string shortName;
    for (size_t i = 0; i < 3; ++i) shortName += getPinyin(i < letters.size() ? letters[i] : U'-');
    return isBadName(shortName) ? "FCX" : shortName;
}

/// What the pattern lets pass, letter by letter. One letter goes when there are more bytes than `length`.
static string checkNameIllegal(const string& text, const string& pattern, int length) {
    const Regex allowed(pattern);
    string kept;
    size_t last = 0;
    for (size_t at = 0; at < text.size();) {
        const size_t from = at;
        nextCharacter(text, at);
        const std::string_view letter = std::string_view(text).substr(from, at - from);
        if (allowed.matches(letter).empty()) continue;
        last = kept.size();
        kept += letter;
    }
    if (kept.size() > size_t(std::max(length, 0))) kept.resize(last);
    return kept;
}

static string replaceAll(string text, std::string_view from, std::string_view to) {
    for (size_t at = 0; (at = text.find(from, at)) != string::npos; at += to.size()) text.replace(at, from.size(), to);
    return text;
}
static string keepTogether(const string& text) { return replaceAll(text, " ", "\u00A0"); }
static string breakLines(const string& text) { return replaceAll(text, "\\n", "\n"); }
static int getByteCount(const string& text) { return int(text.size()); }
static int GetHashCode(const string& text) {
    uint32_t hash = 0;
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = nextCharacter(text, at);
        if (letter < 0x10000) hash = hash * 31 + letter;
        else for (const uint32_t half : {0xD7C0 + (letter >> 10), 0xDC00 + (letter & 0x3FF)}) hash = hash * 31 + half;
    }
    return int(hash);
}
static string getLocalizedText(const string& key) { return GetLocalizedText(key); }
static void tip(const string& text) { NoticeModule::Instance().ShowFloatTips(text); }

// ---- time ----

static XTimeManager& times() { return XTimeManager::Singleton(); }
static void setServerTime(int64_t seconds) { times().setServerTime(seconds * 1000); }
static int getServerTime() { return int(times().getServerTime() / 1000); }
static string GetLocalTime() { return std::to_string(times().getServerTime() / 1000); }
static string getServerOffsetTime() { return std::to_string(times().getServerOffsetTime()); }
static int sinceStart() { return int(Clock::real() * 1000); }
static string getTimeStr(int64_t seconds, const string& format) {
    return dateText(format, std::chrono::system_clock::time_point(std::chrono::seconds(seconds)));
}
static string getTimeNowStr() {
    const string now = dateText("HH:mm");
    return now.starts_with('0') ? now.substr(1) : now;
}
static string TimeFormat(const string& format, const string& stamp, bool isSeconds) {
    const int64_t count = std::strtoll(stamp.c_str(), nullptr, 10);
    return dateText(format, std::chrono::system_clock::time_point(std::chrono::milliseconds(isSeconds ? count * 1000 : count)));
}
static int CheckInTimeSpan(int64_t from, int64_t to) {
    constexpr int64_t lastSecond = 253402300799;       // of the year 9999
    if (from > lastSecond || to > lastSecond || getServerTime() < from) return 1;
    return getServerTime() > to ? 2 : 0;
}

// ---- chance, apart from that of matches ----

static RandomSequence chance;
static void randomSetSeed(uint64_t seed) { chance.setSeed(seed); }
static int randomRange(int min, int max) {
    if (max <= min) throw std::invalid_argument("min must be less than max");
    return chance.Range(min, max);
}

// ---- windows and the program ----

static UIManager& windows() { return UIManager::Singleton(); }
static bool isInLobby() { return GameManager::Singleton().CheckCurrentGameState(GameStateEnum::Main); }
static bool isOpen(const string& name) { return windows().isOpen("UI/" + name) || windows().isOpen(name); }
static void openWindow(const string& name) {
    if (name == "OnlineMatchingWaiting") windows().open("UI/OnlineMatching/OnlineMatchingWaiting");
}
static void showOrHideFightWindow(bool isShown) {
    if (UIWindow* const window = windows().getOpendWindow(FightWindow::path)) window->showOrHide(isShown);
}
static bool EnableGuidance() { return FuncSwitchConfig::Singleton().EnableGuidance; }
static bool InfinityGuide() { return DebugSwichConfig::Singleton().infinityGuide; }
static void checkPatch() { GameUpdateState::checkPatch(true); }
static void Quit() { engine::app().quit(); }
static void run(Action action) { if (action) action(); }

static void sendLoginData(const SimplePlayerData& player, int serverId, int64_t roomId, const string& playerInRoom,
                          int64_t lastBattle, bool needChangeState, const string& ip, int port) {
    GamePlayerModule::Instance().SetPlayerData(player, serverId, lastBattle, ip, port);
    goOnAfterLogin(roomId, playerInRoom, needChangeState);
}

static void SetDefaultCloth(const std::vector<LuaClothData>& kits) { GamePlayerModule::Instance().clothDatas = kits; }

/// Calls with the address and the milliseconds, or 10000 when no answer has come after so many looks.
static void getPing(const string& address, int looks, ScriptFunction answer) {
    answer.keep();
    struct Wait { ScriptFunction answer; int looks, milliseconds = -1; uint64_t ticker = 0; };
    const auto wait = std::make_shared<Wait>(Wait{answer, looks});
    XPing::Start(address, [wait](int milliseconds) { wait->milliseconds = milliseconds; });
    wait->ticker = times().tickUpdate([wait, address] {
        constexpr int noAnswer = 10000;
        if (wait->milliseconds < 0 && wait->looks-- >= 0) return;
        times().cancelCall(wait->ticker);
        wait->answer(address, wait->milliseconds < 0 ? noAnswer : wait->milliseconds);
    });
}

// ---- matches ----

static const GameMatch* match() { return GameBattleState::Instance ? GameBattleState::Instance->playedMatch() : nullptr; }
static bool IsInMatchNewbie() { return match() && match()->IsMatchNewbie(); }
static bool IsInMatchByType(int type) { return match() && match()->matchInfo && int(match()->matchInfo->pMatchType) == type; }
static void start(std::optional<MatchInfo> match, const string& loadingText = "UI_LOADING_WINDOW_PRACTICE") {
    if (match) GameManager::Singleton().changeState(GameStateEnum::Battle, loadingText, *match);
}
static void startLocalFight(int aiTeamId, bool amIHome, int gameType) { enterBattle_AITeam(aiTeamId, amIHome, GameType(gameType)); }
static void StartPracticeFight(int ability, int aiTeamLevel) {
    const auto wanted = TeamAbilityType(ability);
    start(enterBattle_AIAbility(nameOf(wanted).empty() ? TeamAbilityType::Hard : wanted, aiTeamLevel));
}
/// With a few men of the user's team, against some of its copy.
static void StartDrill(int type, int aiTeamLevel) {
    const bool hasName = type >= 0 && type <= int(MatchTypeEnum::QorStealTrain);
    if (!hasName && !MatchDrill::find(MatchTypeEnum(type))) return;
    std::optional<MatchInfo> setUp = enterBattle_AIAbility(TeamAbilityType::Normal, aiTeamLevel);
    if (setUp) playAs(*setUp, MatchTypeEnum(type));
    start(std::move(setUp));
}
static void FightAStage(const MatchStageInfo& stage, int gameType) {
    constexpr int tutorial = 1;
    start(enterBattle_Stage(stage, gameType), stage.stageType == tutorial ? "UI_LOADING_WINDOW_NIEBIE" : stage.start_info);
}
static void CoachBattle() {
    std::optional<CMatchInfo> match = enterCoachBattle();
    if (!match) return;
    if (GameManager::Singleton().coachBattleUseConfig) {
        CoachModule::Instance().readPlansAgain();
        match->coachScripts = coachSetUp({}).coachScripts;
    }
    GameManager::Singleton().changeStateAutoLoading(GameStateEnum::CoachBattle, *match);
    BattleService::Singleton().lastGameType = GameType::CoachRank;
}
static CGameMatch* coachMatch() { return CoachGameBattleState::Instance ? CoachGameBattleState::Instance->playedMatch() : nullptr; }
static void SetCoachBattleTimeScale(float scale) {
    if (!coachMatch()) return;
    coachMatch()->normalTimeScale = scale;
    coachMatch()->SetTimeScale();
}
static void PauseCoachBattle(bool pause) { CoachGameBattleState::pause.setProperty(pause); }
/// One that is watched again simply ends.
static void EndCoachBattle(bool isRecord) {
    if (isRecord) GameManager::Singleton().changeStateNoLoading(GameStateEnum::Main);
    else if (coachMatch() && coachMatch()->matchTimePassed > 0) coachMatch()->TerminateAndLeave();
}
static void SetBattleEnabled(bool pause) { if (match()) GameBattleState::pause.setProperty(pause); }
/// It takes effect in the frame that brings the command.
static void SetPracticeType(int type) {
    if (!match() || !match()->IsMatchPractice11v11() || type < int(PracticeType::None) || type > int(PracticeType::SingleTraining)) return;
    auto command = std::make_shared<CmdReqChangePractice11PracticeType>();
    command->type = PracticeType(type);
    match()->room->sendCommand(std::move(command));
}
static void sendMatchChat(int id) { BattleService::Singleton().c2RsChat(id); }
static void SetMaxPropertyValue(int value) { MatchCommonConfig::Singleton().property_param_O = value; }
static void matchVenueShowType(int level) {
    using enum MatchVenueShowType;
    FuncSwitchConfig::Singleton().Match_ShowType = level == 0 ? OnlyVenue : level == 1 ? AllButVenueDetail : All;
}
static float getModelScaleByHeight(int height) { return float(PlayerModelConfig::Singleton().getModelScaleByHeight(height)); }

static void settingsChanged() { GameSettingModule::changed(); }

// ---- sounds ----

static void playSound2D(int sound) { AudioModule::Instance().playSound2D(sound); }
static void setBGMEnable(bool isOn) { AudioModule::Instance().setBGMEnable(isOn); }
static void playBGM(int sound, bool force) { AudioModule::Instance().playBGM(sound, force); }

void offerHelpersToScripts() {
#define OFFER(_, name) method<&name>(#name),
    offerFunctions("LuaObsoleteHelper", {
        method<&pinyinOf>("getPinyin"), method<&isBadName>("checkName"), method<&isBadName>("IsBadNickName"),
        method<&keepTogether>("replaceSpaceWithNoBreaking"), method<&breakLines>("replaceGangGangN"), method<&tip>("tip_float"),
        method<&sinceStart>("getRealtimeSinceStartup1000"), method<&isInLobby>("CheckCurrentGameStateIsMain"),
        method<&run>("InvokeSystemAction"), method<&PushManager::PushMessage>("PushLocalMessage"),
        method<&PushManager::PushMessageRepeat>("PushLocalMessageRepeat"), method<&PushManager::ClearAllPush>("ClearAllLocalPushMsg"),
        method<&PushManager::ClearAllPush>("ClearAllLocalMessage"), method<&sendLoginData>("sendLoginData"),
        EACH(OFFER, , StartDrill, SetDefaultCloth, checkWords, getShortName, checkNameIllegal, getByteCount, GetHashCode, getLocalizedText, setServerTime,
            getServerTime, GetLocalTime, getServerOffsetTime, getTimeStr, getTimeNowStr, TimeFormat, CheckInTimeSpan,
            randomSetSeed, randomRange, isOpen, openWindow, showOrHideFightWindow, EnableGuidance, InfinityGuide, checkPatch,
            Quit, getPing, startLocalFight, FightAStage, StartPracticeFight, IsInMatchNewbie, IsInMatchByType, SetBattleEnabled, SetPracticeType, sendMatchChat, SetMaxPropertyValue,
            CoachBattle, SetCoachBattleTimeScale, PauseCoachBattle, EndCoachBattle,
            matchVenueShowType, getModelScaleByHeight, settingsChanged, playSound2D, setBGMEnable, playBGM)});
#undef OFFER
}
