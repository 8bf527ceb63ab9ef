#pragma once
// What only a phone can do: its own services, each a class on its side whose methods are called by name.
//
//     phone::call("com.valtori.faulttrap.FaultTrap4QM3", "setVersion", {engineVersion, resVersion});
//
// Whoever brings the game to a phone sets `door`. Without one there is no service, and every answer is empty: callers have
// their own answer for that, and never take it for a success. What goes through the door is not logged: keys and login
// data do.
#include <functional>
#include <string>
#include <variant>
#include <vector>

namespace phone {

struct Activity {};                                    ///< the running program, as the phone knows it
using Value = std::variant<std::monostate, Activity, bool, int64_t, double, std::string>;
using Values = std::vector<Value>;

/// Whoever sets the door also sees to the phone's own rules: "init" of the makers' service runs on the thread of the
/// phone's windows, and its "handleOnStart" and "handleOnResume" once, behind that. What this thread calls waits for no
/// other one. The activity has one method for each question of the game, since no objects pass through the door:
/// "getTouchKeyBoardHeight" tells how many pixels of the window a keyboard on the screen leaves free, "getReachability" whether
/// there is no network (0), the provider's (1) or a local one (2), and "setScreenBrightness" takes 0 to 1, or -1 for the
/// user's own. "getAlbumFolder" tells the folder of the user's pictures. "getNotchSize" of "com.wbv.util.Common" answers
/// "left,right".
///
/// A `className` that ends in "()" stands for the object that this makes or gives; other methods are static. Throws what goes
/// wrong on the other side.
using Door = std::function<Value(const std::string& className, const std::string& method, const Values& arguments)>;
inline Door door;
inline bool isThere() { return door != nullptr; }

inline Value call(const std::string& className, const std::string& method, const Values& arguments = {}) {
    return door ? door(className, method, arguments) : Value();
}
/// The answer, when there is one of this type.
template <class T> T ask(const std::string& className, const std::string& method, const Values& arguments, T otherwise = {}) {
    const Value answer = call(className, method, arguments);
    const T* const given = std::get_if<T>(&answer);
    return given ? *given : otherwise;
}

inline const std::string activity = "com.wbv.football.MainActivity()";
/// The makers' service for accounts and payments; `sdkClass` has its static methods, `sdk` those of the object.
inline const std::string sdkClass = "com.valtori.vlparvex.base.SdkQm3", sdk = sdkClass + ".getInst()",
                         sdkUtils = "com.valtori.vlparvex.base.ParvexUtils";

}  // namespace phone
