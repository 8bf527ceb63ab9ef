// The root object, its game states and the developers' timer, as scripts see them.
#include "app/game_manager.h"
#include "app/script_functions.h"
#include "app/update_state.h"
#include "config/cells.h"
#include "net/services/battle_room.h"
#include "net/transport/tcp_connection.h"
#include "platform/profilers.h"
#include "scripting/script_callbacks.h"
#include "scripting/table.h"

using std::string;

static GameManager& root() { return GameManager::Singleton(); }
template <auto member>
static auto onRoot() {
    return (root().*member)();
}
template <auto member>
static auto valueOfRoot() {
    return root().*member;
}
template <auto member>
static void setValueOfRoot(std::decay_t<decltype(GameManager().*member)> value) {
    root().*member = value;
}

// ---- game states ----

/// What a state hears from scripts: the lobby, from which match one comes.
using LastMatch = std::optional<MatchTypeEnum>;
static std::any heard(LastMatch match) { return match ? std::any(*match) : std::any(); }

/// A number in place of the tips is the match.
static void changeState(GameStateEnum id, const std::optional<string>& loadingTipsKey, LastMatch match) {
    if (const auto number = wholeNumber<int>(loadingTipsKey.value_or("")))
        root().changeState(id, heard(MatchTypeEnum(*number)));
    else if (loadingTipsKey)
        root().changeState(id, *loadingTipsKey, heard(match));
    else
        root().changeState(id, heard(match));
}
static void changeStateNoLoading(GameStateEnum id, LastMatch match) { root().changeStateNoLoading(id, heard(match)); }
static void changeStateAutoLoading(GameStateEnum id, LastMatch match) { root().changeStateAutoLoading(id, heard(match)); }
static void changeStateNoCloseUI(GameStateEnum id, LastMatch match) { root().changeStateNoCloseUI(id, heard(match)); }
/// Its number, if there is such a state.
static std::optional<GameStateEnum> getGameState(GameStateEnum id) {
    return root().getGameState(id) ? std::optional(id) : std::nullopt;
}
static bool isCurrent(GameStateEnum id) { return root().CheckCurrentGameState(id); }
static float loadingProgress(GameStateEnum id) { return root().GetCurrentGameStateLoadingProgress(id); }
static bool isInBattle() { return BattleService::Singleton().isInBattle(); }

// ---- what happens to the program ----

static void serverIsSilent(int code, int account, bool isDown) {
    root().DisplayConnectOvertimeMsg(code, account, isDown);
}
static void OnApplicationPause(bool isPaused) { root().paused(isPaused); }
static void OnSdkMsgCallback(const string& json) { root().OnSdkMsgCallback(json); }
static void OnResRelease(int instanceId) { root().OnResRelease(instanceId); }
static void checkGMPatch(const string& address) {
    if (auto* const update = dynamic_cast<GameUpdateState*>(root().getGameState(GameStateEnum::Update)))
        update->checkGMPatch(address);
}

static ScriptListener<bool> pauseListener;
static ScriptFunction getPauseListener() { return pauseListener.function; }
static void setPauseListener(const ScriptFunction& function) {
    pauseListener.listen(root().EventOnApplicationPause, function);
}

/// This device's wall clock when 1970 began in the world's time, as Lua itself has dates.
static ScriptTable baseTime;
static ScriptTable getBaseTime() {
    if (!baseTime) baseTime = callServiceFunction<ScriptTable>("os", "date", "*t", 0).value_or(ScriptTable());
    return baseTime;
}
static void setBaseTime(const ScriptTable& date) { baseTime = date; }

/// Scripts name game states by their numbers or as texts: GameManager.changeState("Main").
void offerRootToScripts() {
#define OFFER(_, name) method<&name>(#name),
#define OF_ROOT(_, name) method<&onRoot<&GameManager::name>>(#name),
#define VALUE(_, name) property<&valueOfRoot<&GameManager::name>, &setValueOfRoot<&GameManager::name>>(#name),
    offerEnumeration<GameStateEnum>("GameStateEnum");
    offerFunctions(
        "GameManager",
        {EACH(OFFER, , changeState, changeStateNoLoading, changeStateAutoLoading, changeStateNoCloseUI, getGameState,
              isInBattle, OnApplicationPause, OnSdkMsgCallback, OnResRelease, checkGMPatch)
             EACH(OF_ROOT, , enterLocalBattle, isInPve, isInPvm, isInPractice11, isInLocalMatch, onlineBoot, logout,
                  onGameLogout) method<&isCurrent>("CheckCurrentGameState"),
         method<&loadingProgress>("GetCurrentGameStateLoadingProgress"),
         method<&GameManager::MemoryEnough>("MemoryEnough"), method<&serverIsSilent>("DisplayConnectOvertimeMsg")},
        {EACH(VALUE, , pBootState, pMatchType, auditFlag) classField<&GameManager::isGameOver>("isGameOver"),
         classField<&GameManager::Hook_AfterUpdate>("Hook_AfterUpdate"), classField<&TcpConnection::step>("errorCode"),
         property<&getBaseTime, &setBaseTime>("localBaseTime"),
         property<&getPauseListener, &setPauseListener>("EventOnApplicationPause"),
         property<&GameManager::useParvEX>("useParvEX")});
#undef VALUE
#undef OF_ROOT
#undef OFFER
    offerFunctions("ProfilerTimer",
                   {method<&ProfilerTimer::begin>("begin"), method<&ProfilerTimer::endLua>("endLua"),
                    method<&ProfilerTimer::log>("log")},
                   {classField<&ProfilerTimer::enable>("enable")});
}
