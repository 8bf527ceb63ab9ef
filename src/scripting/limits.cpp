#include "scripting/limits.h"

#include <ctime>
#include <map>

#include "core/clock.h"
#include "core/format.h"
#include "scripting/lua_helper.h"
#include "scripting/script.h"

namespace {

constexpr int interval = 2000;                         // instructions: some ten microseconds
constexpr int deepest = 60;                            // calls inside each other; each takes some KB of the program's stack
constexpr double leastWork = 0.01;                     // seconds

struct { size_t used, most; } memory;
lua_State* mainState = nullptr;
int depth = 0;
std::optional<double> began;                           // the outermost call, as far as anybody has looked
std::string slow;                                      // who was called, if that takes a while
std::map<std::string, double, std::less<>> overruns;   // who has failed after a long time, and when

void* allocate(void*, void* old, size_t oldSize, size_t size) {
    if (!old) oldSize = 0;                             // it is the kind of the new object then
    if (size > oldSize && memory.used + size - oldSize > memory.most) return nullptr;
    void* const block = size ? std::realloc(old, size) : (std::free(old), nullptr);
    if (block || !size) memory.used += size - oldSize;
    return block;
}

/// Of this thread: a phone may let the game sleep in the middle of a call.
double worked() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

/// A level far down the stack takes long to reach, so few are asked for.
std::string outermostFunction(lua_State* lua) {
    lua_Debug function{};
    int above = 1;
    while (lua_getstack(lua, above, &function)) above *= 2;
    for (int step = above / 2; step > 0; step /= 2)
        if (!lua_getstack(lua, above - step, &function)) above -= step;
    while (above > 0 && lua_getstack(lua, --above, &function) && lua_getinfo(lua, "S", &function) && *function.what == 'C') {}
    return formatText("{0}:{1}", std::string(function.short_src), function.linedefined);
}

void watch(lua_State* lua, lua_Debug*);
void lookEvery(lua_State* lua, int instructions) { lua_sethook(lua, watch, LUA_MASKCOUNT, instructions); }

/// Who fails so again in the next picture gets less time, or the game would stand still all the same.
void watch(lua_State* lua, lua_Debug*) {
    const double now = worked();
    if (!began) began = now;
    const double duration = now - *began;
    if (duration >= leastWork) {
        if (slow.empty()) slow = outermostFunction(lua);
        const auto last = overruns.find(slow);
        const double allowed = last == overruns.end()
            ? LuaHelper::mostWork
            : std::clamp((Clock::real() - last->second) / 10, leastWork, std::max(leastWork, LuaHelper::mostWork));
        if (duration >= allowed) {
            for (lua_State* const one : {lua, mainState}) lookEvery(one, 1);        // who catches the error gets the next one
            luaL_where(lua, 0);
            lua_pushliteral(lua, "this does not end, and is broken off");
            lua_concat(lua, 2);
            lua_error(lua);
        }
    }
    if (lua_gethookcount(lua) != interval) lookEvery(lua, interval);
}

}  // namespace

lua_State* scriptLimits::newState(size_t mostBytes) {
    memory = {0, mostBytes};
    overruns.clear();
    mainState = lua_newstate(allocate, nullptr);
    if (!mainState) throw ScriptError("no memory for scripts");
    lookEvery(mainState, interval);
    return mainState;
}

scriptLimits::Call::Call() {
    if (depth >= deepest) throw ScriptError("scripts and the program call each other too deeply");
    if (depth++ == 0) began.reset(), slow.clear();
}
void scriptLimits::Call::failed() const { if (depth == 1 && !slow.empty()) overruns[slow] = Clock::real(); }
scriptLimits::Call::~Call() { --depth; }
