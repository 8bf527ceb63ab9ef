#pragma once
// What the program offers to scripts beside the fields of its records: methods, and functions in named tables.
//
//     offerRecord<RefereeClothColors>({method<&RefereeClothColors::setColor>("setColor")});
//     offerFunctions("LuaObsoleteHelper", {method<&getShortName>("getShortName")});
//
// Scripts then write:
//
//     local kit = RefereeClothColors.New()
//     kit.clothId = 3
//     kit:setColor(0, 255, 0, 0)
//
// A method called "New" gets what a script writes between the brackets of New(). Functions of a table may be called
// with a colon too, and `Singleton` and `New()` give that table, as if it were an object.
//
// Values that are no fields are read and written by functions, of the object or of the class:
//
//     offerComponent<UIListContainer>({...}, {property<&UIListContainer::Count>("Count")});
//     offerFunctions("XTimeManager", {...}, {property<&isPaused, &setPaused>("Pause")});
//
// Everything is offered before the scripts start. What a function throws reaches the script as an error.
#include <tuple>

#include "scripting/script.h"

/// The arguments of one call, in their order, and its result.
class ScriptCall {
  public:
    explicit ScriptCall(void* lua) : lua(lua) {}
    /// The record before the colon.
    template <class T> T& self() { return *static_cast<T*>(record(T::fieldList())); }
    template <class T> T take() {
        T value{};
        next(scriptValue(value));
        return value;
    }
    /// The record that comes next, of a kind that is only known now. `unknown` gets the keys of a table, and of those
    /// inside it, that are no fields.
    std::shared_ptr<void> takeRecord(const Record& kind, std::vector<std::string>& unknown);
    /// For functions that scripts call with this or that: whether a node or a component comes next.
    bool nextIsSceneObject() const;
    bool nextIsAsset() const;
    template <class T> void give(const T& value) { give(scriptValue(value)); }
    void giveFunction(std::function<void(ScriptCall&)> function);
    /// The object before the colon, which lives as long as this. Handed to a script, it is that very object.
    ScriptFunction keepSelf();
    void give(ScriptValue value);
    int results = 0;

  private:
    void* record(const Record& wanted);
    void next(ScriptValue into);

    void* lua;
    int taken = 0;
};

struct ScriptMethod { const char* name; void (*call)(ScriptCall&); };
/// One that lobbies call, and that has nothing to do here.
inline ScriptMethod withoutEffect(const char* name) { return {name, [](ScriptCall&) {}}; }

template <class Result, class... Arguments, class Act> void runScriptCall(ScriptCall& call, Act&& act) {
    // In braces, arguments are taken from the left to the right.
    std::tuple<Travelling<std::decay_t<Arguments>>...> arguments{call.take<Travelling<std::decay_t<Arguments>>>()...};
    if constexpr (std::is_void_v<Result>) std::apply(act, arguments);
    else call.give<Travelling<std::decay_t<Result>>>(std::apply(act, arguments));
}

template <class F> struct ScriptSignature;
template <class Result, class... Arguments> struct ScriptSignature<Result (*)(Arguments...)> {
    template <auto function> static void call(ScriptCall& call) { runScriptCall<Result, Arguments...>(call, function); }
};
template <class T, class Result, class... Arguments> struct ScriptSignature<Result (T::*)(Arguments...)> {
    template <auto function> static void call(ScriptCall& call) {
        T& self = call.self<T>();
        runScriptCall<Result, Arguments...>(call, [&](auto&... given) -> Result { return (self.*function)(given...); });
    }
};
template <class T, class Result, class... Arguments>
struct ScriptSignature<Result (T::*)(Arguments...) const> : ScriptSignature<Result (T::*)(Arguments...)> {};

template <auto function> ScriptMethod method(const char* name) {
    return {name, &ScriptSignature<decltype(function)>::template call<function>};
}

/// A value that scripts read and write like a field, of an object or of the class itself.
struct ScriptProperty {
    const char* name;
    void (*read)(ScriptCall&);                         ///< gets the object, if there is one
    void (*write)(ScriptCall&);                        ///< the value behind it; null: it can only be read
};
template <auto read> ScriptProperty property(const char* name) { return {name, method<read>(name).call, nullptr}; }
template <auto read, auto write> ScriptProperty property(const char* name) {
    return {name, method<read>(name).call, method<write>(name).call};
}
/// A variable of the class: `ScoutOpenController.instance`.
template <auto variable> ScriptProperty classField(const char* name) {
    return {name, [](ScriptCall& call) { call.give(*variable); },
            [](ScriptCall& call) { *variable = call.take<std::remove_reference_t<decltype(*variable)>>(); }};
}

struct ScriptClass {
    std::string name;                                  ///< with a point for a class inside another
    const Record* record;                              ///< null for a mere table of functions
    std::vector<ScriptMethod> methods;
    bool canBeMade = true;                             ///< by scripts, with New()
    std::vector<ScriptProperty> properties{};
    /// Names inside the class by which scripts call the functions that they hand over: `PressButton.PressFunc(act)`.
    std::vector<const char*> callbackTypes{};
    const EnumNames* numbers = nullptr;                ///< of an enumeration
};
std::vector<ScriptClass>& offeredToScripts();
void offerLobbyRecords();                              ///< the start of the scripts does that

inline void offerFunctions(std::string name, std::vector<ScriptMethod> functions,
                           std::vector<ScriptProperty> properties = {}) {
    offeredToScripts().push_back({std::move(name), nullptr, std::move(functions), true, std::move(properties)});
}
template <class T>
void offerRecord(std::vector<ScriptMethod> methods = {}, std::string name = T::fieldListName,
                 std::vector<ScriptProperty> properties = {}) {
    offeredToScripts().push_back({std::move(name), &T::fieldList(), std::move(methods), true, std::move(properties)});
}
/// What a kind of component has beside its fields, for scripts that have one from a window.
template <class T>
void offerComponent(std::vector<ScriptMethod> methods, std::vector<ScriptProperty> properties = {},
                    std::vector<const char*> callbackTypes = {}) {
    offeredToScripts().push_back({T::fieldListName, &T::fieldList(), std::move(methods), false, std::move(properties),
                                  std::move(callbackTypes)});
}
template <class... T> void offerRecords() { (offerRecord<T>(), ...); }
/// A table of numbers: `GameStateEnum.Main`.
template <HasEnumNames E> void offerEnumeration(std::string name) {
    offeredToScripts().push_back(
        {.name = std::move(name), .record = nullptr, .methods = {}, .numbers = &enumNames(E{})});
}
