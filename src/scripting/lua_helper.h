#pragma once
// The one Lua state, and what the scripts hear of the program: its start, frames, pauses and end. Each is a function of
// the table `Global`, which the script "Global" makes; those that it lacks are passed over. Main thread only.
//
// An error in them is logged, once for each kind, and ends only that call.
#include "scripting/lua_loader.h"

struct LuaHelper {
    static inline bool enable = false;                 ///< the scripts run
    static inline bool loaded = false;                 ///< and have been told that the game has started

    static inline std::function<void()> quit;          ///< what their `os.exit` does
    static inline double mostWork = 5;                 ///< seconds that one call into them may take

    /// Starts the scripts, unless they are switched off. Without "Global", or with an error in it, the game does without
    /// them. A second call changes nothing. What they hold in all has so many bytes at most.
    static void init(bool useAB, bool useLua, size_t mostMemory = 512 << 20);
    /// Then sets the length of a logic frame, which the scripts know.
    static void OnGameStart();
    static void Update();
    static void LateUpdate();
    static void FixedUpdate();
    static void OnApplicationPause(bool pause);
    static void OnGameQuit();
    static void logout();
    static void OnResRelease(int instanceId);
    /// Tells the scripts whether anybody reads the log.
    static void setLogEnable();

    /// Bytes that the scripts hold, after they have thrown away what they can.
    static int GetLuaMemory();

    /// For tests, and tools that start the game twice. Functions from scripts are dead afterwards.
    static void close();
};
