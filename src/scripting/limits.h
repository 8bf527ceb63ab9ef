#pragma once
// A script may be wrong without stopping the game: one that never ends, or gathers more and more, gets an error. Only a
// slow pattern of `string.find` and its like can't be interrupted. For the sources of this library alone.
#include <lua.hpp>

namespace scriptLimits {

/// A state whose scripts may hold so many bytes. They are watched from now on.
lua_State* newState(size_t mostBytes);

/// A call from the program into scripts. Those inside it share its time.
class Call {
  public:
    Call();                                            ///< throws ScriptError when they are nested too deeply
    Call(const Call&) = delete;
    ~Call();
    void failed() const;                               ///< it has ended with an error
};

}  // namespace scriptLimits
