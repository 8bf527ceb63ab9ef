#pragma once
// How values cross between Lua's stack and the program's types. For the sources of this library alone.
//
// Lua is the build that raises its errors as C++ exceptions, so destructors run. Whoever catches everything must let
// them pass.
#include <lua.hpp>

#include "scripting/script.h"

struct Json;
class LuaUDataGC;

/// Puts a value on the stack: records as copies, lists and vectors as tables, absent ones as nil.
void pushValue(lua_State*, const FieldType&, const void* value);
/// False for nil, and for `false` or an empty text in place of a record: the value stays as it is. What does not
/// suit the type is an error of the script.
bool readValue(lua_State*, int index, const FieldType&, void* value);

void pushJson(lua_State*, const Json&);
Json readJson(lua_State*, int index);

/// Makes the classes that are offered to scripts, as global tables.
void openClasses(lua_State*);
/// cjson, struct, socket.core and pb.
void openModules(lua_State*);

/// The state whose code runs: the main one, or that of a coroutine. Calls into scripts continue there.
class RunningState {
  public:
    explicit RunningState(lua_State* lua) : outer(std::exchange(now, lua)) {}
    RunningState(const RunningState&) = delete;
    ~RunningState() { now = outer; }
    static inline lua_State* now = nullptr;            ///< null: there are no scripts

  private:
    lua_State* const outer;
};

/// A function for Lua. What it throws becomes an error of the script that called it.
template <int (*function)(lua_State*)> int guarded(lua_State* lua) {
    try {
        return function(lua);
    } catch (const std::exception& error) {            // Lua's own errors are no std::exception, and pass
        luaL_where(lua, 1);
        lua_pushstring(lua, error.what());
        lua_concat(lua, 2);
    }
    return lua_error(lua);
}

/// Runs `act` so that errors of scripts end it: they come out as ScriptError, with their trace.
void runScripted(const std::function<void(lua_State*)>& act);
/// Puts a module's table on the stack. False, and nothing there, when there is no such script.
bool pushService(lua_State*, std::string_view name);

struct ScriptFunction::Held {
    int reference = LUA_NOREF;                         ///< in Lua's registry
    const void* identity;                              ///< of the function that it refers to
    int state = 0;                                     ///< the number of the Lua state that it is from
    bool needAutoGC = true;                            ///< ends with its owner
    LuaUDataGC* owner = nullptr;                       ///< to whom also belongs what the function gives the program
    Held(int reference, const void* identity);
    Held(const Held&) = delete;
    ~Held() { release(); }
    void release();                                    ///< from any thread
};
