#include "scripting/script.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <set>

#include "core/log.h"
#include "football/lobby_records.h"
#include "football/sync_setting.h"
#include "scripting/limits.h"
#include "scripting/lua_helper.h"
#include "scripting/lua_values.h"
#include "scripting/owner.h"
#include "scripting/script_callbacks.h"
#include "scripting/script_class.h"
#include "scripting/table.h"
#include "serialization/data_files.h"

namespace {

lua_State*& state = RunningState::now;
int stateNumber = 0;                                   // functions of an earlier one are dead
std::unique_ptr<LuaLoader> loader;
std::set<std::string, std::less<>> missing, reported;  // said once

/// Functions that the program no longer holds, as any thread may have found out.
struct Dropped {
    std::mutex lock;
    std::vector<std::pair<int, int>> references;       // with the number of their state
};
Dropped& dropped() { static Dropped& once = *new Dropped; return once; }       // never destroyed: functions may end later

/// A function that its script ends itself, wherever the program holds it. Until somebody does, `first` holds it.
struct Disowned { ScriptFunction first; std::vector<std::weak_ptr<ScriptFunction::Held>> all; };
std::map<const void*, Disowned> disowned;              // by their identities

/// Lua may give another function the same identity once nobody holds this one.
bool hasEnded(const Disowned& one) {
    return !one.first && std::ranges::none_of(one.all, [](const auto& each) {
        const auto function = each.lock();
        return function && function->reference != LUA_NOREF;
    });
}

void dropReferences() {
    const auto references = [] {
        std::lock_guard hold(dropped().lock);
        return std::exchange(dropped().references, {});
    }();
    for (const auto& [from, reference] : references)
        if (from == stateNumber) luaL_unref(state, LUA_REGISTRYINDEX, reference);
    if (!references.empty()) std::erase_if(disowned, [](const auto& one) { return hasEnded(one.second); });
}

int addTrace(lua_State* lua) {
    const char* const message = luaL_tolstring(lua, 1, nullptr);
    luaL_traceback(lua, lua, message, 1);
    return 1;
}

int runAction(lua_State* lua) {
    const RunningState here(lua);
    const auto& act = *static_cast<const std::function<void(lua_State*)>*>(lua_touserdata(lua, 1));
    lua_settop(lua, 0);
    act(lua);
    return 0;
}

/// Lua's `require` asks here for whatever is not loaded yet.
int searchScript(lua_State* lua) {
    const std::string name = luaL_checkstring(lua, 1);
    const std::optional<std::string> text = loader->ReadFile(name);
    if (!text) return lua_pushstring(lua, loader->FindFileError(name).c_str()), 1;
    // Texts alone: a damaged compiled script could do anything.
    if (luaL_loadbufferx(lua, text->data(), text->size(), ("@" + name + ".lua").c_str(), "t") != LUA_OK) return lua_error(lua);
    lua_pushstring(lua, name.c_str());
    return 2;
}

int print(lua_State* lua) {
    std::string line;
    for (int i = 1; i <= lua_gettop(lua); ++i, lua_pop(lua, 1)) line.append(i > 1 ? "\t" : "").append(luaL_tolstring(lua, i, nullptr));
    XLogger::Log(line);
    return 0;
}

/// The game says goodbye to everybody first.
int exitGame(lua_State* lua) {
    if (LuaHelper::quit) LuaHelper::quit();
    return luaL_error(lua, "os.exit: the game ends with this picture");
}

void openState(lua_State* lua) {
    luaL_openlibs(lua);
    lua_register(lua, "print", guarded<print>);
    lua_getglobal(lua, "os");
    lua_pushcfunction(lua, exitGame);
    lua_setfield(lua, -2, "exit");
    lua_getglobal(lua, "debug");
    for (const char* const breaksTheProgram : {"sethook", "getregistry", "getmetatable", "setmetatable"})
        lua_pushnil(lua), lua_setfield(lua, -2, breaksTheProgram);
    lua_pop(lua, 2);
    openModules(lua);
    openClasses(lua);
    lua_getglobal(lua, "package");                     // after what is preloaded, only our scripts
    lua_getfield(lua, -1, "searchers");
    lua_pushcfunction(lua, guarded<searchScript>);
    lua_rawseti(lua, -2, 2);
    for (lua_Integer i = static_cast<lua_Integer>(lua_rawlen(lua, -1)); i > 2; --i) lua_pushnil(lua), lua_rawseti(lua, -2, i);
    lua_pop(lua, 2);
}

void require(lua_State* lua, std::string_view name) {
    lua_getglobal(lua, "require");
    lua_pushlstring(lua, name.data(), name.size());
    lua_call(lua, 1, 1);
}

/// Puts the table that holds the last name of "a.b.c" on the stack, and gives that name.
std::string walkTo(lua_State* lua, std::string_view path) {
    for (size_t point; (point = path.find('.')) != path.npos; path.remove_prefix(point + 1)) {
        if (lua_getfield(lua, -1, std::string(path.substr(0, point)).c_str()) != LUA_TTABLE)
            luaL_error(lua, "there is no table %s", std::string(path).c_str());
        lua_remove(lua, -2);
    }
    return std::string(path);
}

/// Calls the function below its arguments on the stack.
ScriptAnswer finishCall(lua_State* lua, int arguments, ScriptValue result) {
    lua_call(lua, arguments, result.type ? 1 : 0);
    return result.type && readValue(lua, -1, *result.type, result.at) ? ScriptAnswer::value : ScriptAnswer::nothing;
}

/// Calls a function of the table `Global`, with itself as the first argument.
template <class... Arguments> void callGlobal(const char* function, const Arguments&... arguments) {
    if (!LuaHelper::enable) return;
    try {
        runScripted([&](lua_State* lua) {
            if (lua_getglobal(lua, "Global") != LUA_TTABLE || lua_getfield(lua, -1, function) != LUA_TFUNCTION) return;
            lua_rotate(lua, -2, 1);
            (pushValue(lua, typeOf<Arguments>, &arguments), ...);
            lua_call(lua, 1 + sizeof...(arguments), 0);
        });
    } catch (const ScriptError& error) {
        if (reported.insert(error.what()).second) logCurrentException(std::string("Global.") + function);
    }
}

template <class T> void setGlobalField(lua_State* lua, const char* name, const T& value) {
    pushValue(lua, typeOf<T>, &value);
    lua_setfield(lua, -2, name);
}

}  // namespace

void runScripted(const std::function<void(lua_State*)>& act) {
    if (!state) throw ScriptError("no script runs");
    const scriptLimits::Call call;
    lua_State* const lua = state;
    dropReferences();
    const int top = lua_gettop(lua);
    lua_checkstack(lua, 4);
    lua_pushcfunction(lua, addTrace);
    lua_pushcfunction(lua, guarded<runAction>);
    lua_pushlightuserdata(lua, const_cast<std::function<void(lua_State*)>*>(&act));
    const bool failed = lua_pcall(lua, 1, 0, top + 1) != LUA_OK;
    // Outside of a call an error ends the program, and a table may fail to say what it is.
    const std::string error = !failed ? "" : lua_type(lua, -1) == LUA_TSTRING ? lua_tostring(lua, -1) : "an error that fails itself";
    lua_settop(lua, top);
    if (failed) call.failed(), throw ScriptError(error);
}

bool pushService(lua_State* lua, std::string_view name) {
    luaL_getsubtable(lua, LUA_REGISTRYINDEX, LUA_LOADED_TABLE);
    int loaded = lua_getfield(lua, -1, std::string(name).c_str());
    lua_remove(lua, -2);
    if (loaded == LUA_TNIL && !missing.contains(name)) {
        if (loader->exists(name)) {
            lua_pop(lua, 1);
            require(lua, name);
            loaded = lua_type(lua, -1);
        } else {
            missing.emplace(name);
            XLogger::LogFormat("there is no script {0}", name);        // often on purpose: whoever calls has his own answer
        }
    }
    if (loaded != LUA_TTABLE && loaded != LUA_TNIL) {  // it may have made a global table of its own name instead
        lua_pop(lua, 1);
        loaded = lua_getglobal(lua, std::string(name.substr(name.find_last_of("./") + 1)).c_str());
    }
    if (loaded == LUA_TTABLE) return true;
    lua_pop(lua, 1);
    return false;
}

/// Puts the table on the stack that has the member.
static bool pushHolder(lua_State* lua, const ScriptPlace& place) {
    if (!place.table) return pushService(lua, place.service);
    if (*place.table) lua_rawgeti(lua, LUA_REGISTRYINDEX, place.table->held.held->reference);
    return bool(*place.table);
}

ScriptAnswer callScript(ScriptPlace place, bool withService, std::initializer_list<ScriptValue> arguments, ScriptValue result) {
    ScriptAnswer answer = ScriptAnswer::noService;
    if (LuaHelper::enable) runScripted([&](lua_State* lua) {
        std::optional<LuaUDataGC::Scope> nobody;       // services live as long as the scripts: nobody owns what they give
        if (!place.table) nobody.emplace(nullptr);
        if (!pushHolder(lua, place)) return;
        answer = ScriptAnswer::nothing;
        if (lua_getfield(lua, -1, std::string(place.member).c_str()) != LUA_TFUNCTION) return;
        if (withService) lua_pushvalue(lua, -2);
        for (const ScriptValue& argument : arguments) pushValue(lua, *argument.type, argument.at);
        answer = finishCall(lua, static_cast<int>(arguments.size()) + withService, result);
    });
    return answer;
}

ScriptAnswer readScriptField(ScriptPlace place, ScriptValue result) {
    ScriptAnswer answer = ScriptAnswer::noService;
    if (LuaHelper::enable) runScripted([&](lua_State* lua) {
        if (!pushHolder(lua, place)) return;
        lua_getfield(lua, -1, walkTo(lua, place.member).c_str());
        answer = readValue(lua, -1, *result.type, result.at) ? ScriptAnswer::value : ScriptAnswer::nothing;
    });
    return answer;
}

bool writeScriptField(ScriptPlace place, ScriptValue value) {
    bool found = false;
    if (LuaHelper::enable) runScripted([&](lua_State* lua) {
        if (!(found = pushHolder(lua, place))) return;
        const std::string name = walkTo(lua, place.member);
        pushValue(lua, *value.type, value.at);
        lua_setfield(lua, -2, name.c_str());
    });
    return found;
}

// ---- functions from scripts, and who owns them ----

ScriptFunction::Held::Held(int reference, const void* identity) : reference(reference), identity(identity), state(stateNumber) {}

void ScriptFunction::Held::release() {
    if (reference == LUA_NOREF) return;
    std::lock_guard hold(dropped().lock);
    dropped().references.emplace_back(state, std::exchange(reference, LUA_NOREF));
}

ScriptFunction::operator bool() const { return held && held->reference != LUA_NOREF && held->state == stateNumber && state; }
void ScriptFunction::keep() { if (held) held->needAutoGC = false, held->owner = nullptr; }
bool isSame(const ScriptFunction& left, const ScriptFunction& right) {
    return left ? right && left.held->identity == right.held->identity : !right;
}

ScriptAnswer ScriptFunction::call(std::initializer_list<ScriptValue> arguments, ScriptValue result) const {
    if (!*this) return ScriptAnswer::noService;
    const std::shared_ptr<Held> running = held;        // it may end its own owner
    std::optional<LuaUDataGC::Scope> ours;
    if (running->owner) ours.emplace(running->owner);
    ScriptAnswer answer = ScriptAnswer::nothing;
    runScripted([&](lua_State* lua) {
        lua_rawgeti(lua, LUA_REGISTRYINDEX, running->reference);
        for (const ScriptValue& argument : arguments) pushValue(lua, *argument.type, argument.at);
        answer = finishCall(lua, static_cast<int>(arguments.size()), result);
    });
    return answer;
}

ScriptTable ScriptTable::ofScript(const std::string& module) {
    ScriptTable table;
    if (LuaHelper::enable) runScripted([&](lua_State* lua) {
        if (pushService(lua, module)) readValue(lua, -1, typeOf<ScriptTable>, &table);
    });
    return table;
}

void LuaUDataGC::note(const std::shared_ptr<ScriptFunction::Held>& function) {
    if (const auto own = disowned.find(function->identity); own != disowned.end()) {
        function->needAutoGC = false;
        own->second.all.push_back(function);
        own->second.first = {};
        return;
    }
    LuaUDataGC* const owner = innermost ? innermost->owner : nullptr;
    if (!owner) return;
    function->owner = owner;
    auto& all = owner->funcRefs;
    if (all.size() == all.capacity()) std::erase_if(all, [](const auto& one) { return one.expired(); });
    all.push_back(function);
}

void LuaUDataGC::take(const ScriptFunction& function) {
    const Scope ours(*this);
    if (function) note(function.held);
}

void LuaUDataGC::disown(const ScriptFunction& function) {
    if (!function) return;
    Disowned& own = disowned[function.held->identity];
    std::erase_if(own.all, [&](const auto& one) { return one.lock() == function.held; });     // it ends with this call
    if (innermost && innermost->owner)
        for (const auto& one : innermost->owner->funcRefs)
            if (const auto held = one.lock(); held && held != function.held && held->identity == function.held->identity) {
                held->needAutoGC = false, held->owner = nullptr;
                own.all.push_back(held);
            }
    if (hasEnded(own)) own.first = function, own.first.keep();
}

bool LuaUDataGC::end(const ScriptFunction& function) {
    const auto own = function ? disowned.extract(function.held->identity) : decltype(disowned)::node_type();
    if (!own) return false;
    for (const auto& one : own.mapped().all)
        if (const auto held = one.lock()) held->release();
    return true;
}

LuaUDataGC::~LuaUDataGC() { onGcUdatas(); }

void LuaUDataGC::onGcUdatas() {
    for (Scope* each = innermost; each; each = each->outer) if (each->owner == this) each->owner = nullptr;
    for (const auto& one : std::exchange(funcRefs, {}))
        if (const auto function = one.lock(); function && function->needAutoGC && function->owner == this) function->release();
    events.clear();
    for (const auto& removeAllListeners : std::exchange(customEvents, {})) runGuarded("end of an owner", removeAllListeners);
}

// ---- the life of the scripts ----

static void readGlobal(lua_State* lua, bool useAB) {
    openState(lua);
    require(lua, "Global");
    if (lua_getglobal(lua, "Global") != LUA_TTABLE) luaL_error(lua, "the script Global makes no table Global");
    setGlobalField(lua, "useAB", useAB);
    setGlobalField(lua, "logEnable", logEnabled());
    setGlobalField(lua, "useKTRV", true);
    setGlobalField(lua, "useHuaweiGuestLogin", true);
    std::vector<std::string> paths;
    lua_getfield(lua, -1, "search_paths");
    readValue(lua, -1, typeOf<std::vector<std::string>>, &paths);
    for (const std::string& path : paths) loader->addLoadPath(path);
}

void LuaHelper::init(bool useAB, bool useLua, size_t mostMemory) {
    if (state) return XLogger::LogError("Lua出现重复初始化 请审查流程");
    if (!useLua) return;
    [[maybe_unused]] static const bool offered = (offerLobbyRecords(), true);
    loader = std::make_unique<LuaLoader>();
    if (!loader->exists("Global"))
        return XLogger::LogErrorFormat("the game goes on without scripts: there is no {0}Global.lua", ResPath::ResRoot02 + ResPath::ResLua);
    state = scriptLimits::newState(mostMemory);
    ++stateNumber;
    enable = runGuarded("the game goes on without scripts", [&] { runScripted([&](lua_State* lua) { readGlobal(lua, useAB); }); });
    if (!enable) close();
}

void LuaHelper::OnGameStart() {
    if (!enable) return;
    callGlobal("OnGameStart");
    loaded = true;
    runGuarded("length of a logic frame", [] {
        constexpr int intervalRow = 194;               // in nanoseconds
        if (const int interval = getDefaultValueInt(intervalRow) / 1'000'000) SyncSetting::set(interval);
    });
}

void LuaHelper::Update() { callGlobal("Update"); }
void LuaHelper::LateUpdate() { callGlobal("LateUpdate"); }
void LuaHelper::FixedUpdate() { callGlobal("FixedUpdate"); }
void LuaHelper::OnApplicationPause(bool pause) { callGlobal("OnApplicationPause", pause); }
void LuaHelper::OnGameQuit() { callGlobal("OnGameQuit"); }
void LuaHelper::logout() { callGlobal("logout"); }
void LuaHelper::OnResRelease(int instanceId) { callGlobal("OnResRelease", instanceId); }

void LuaHelper::setLogEnable() {
    if (!enable) return;
    runScripted([](lua_State* lua) {
        if (lua_getglobal(lua, "Global") == LUA_TTABLE) setGlobalField(lua, "logEnable", logEnabled());
    });
}

int LuaHelper::GetLuaMemory() {
    if (!state) return 0;
    lua_gc(state, LUA_GCCOLLECT);
    return lua_gc(state, LUA_GCCOUNT) * 1024;
}

void LuaHelper::close() {
    if (state) lua_close(std::exchange(state, nullptr));
    enable = loaded = false;
    loader = nullptr;
    disowned.clear();
    missing.clear();
    reported.clear();
}

void checkScript(std::string_view text, const std::string& file) {
    const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
    if (luaL_loadbufferx(lua.get(), text.data(), text.size(), ("@" + file).c_str(), "t") != LUA_OK)
        throw ScriptError(lua_tostring(lua.get(), -1));
}

// ---- questions that many ask ----

DefaultValueData getDefaultValueConfigbyId(int id) {
    return callService<DefaultValueData>("GamePlayerService", "getDefaultvalueconfig", id).value_or(DefaultValueData());
}
int getDefaultValueInt(int id) { return getDefaultValueConfigbyId(id).intvalue; }
std::string getDefaultValueStr(int id) { return getDefaultValueConfigbyId(id).stringvalue; }
