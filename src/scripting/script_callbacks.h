#pragma once
// Callbacks of widgets, as scripts set them. They end with the window whose script gave them.
//
//     ScriptEvent<bool> pressFunc;                    // of a PressButton
//     offerComponent<PressButton>({addsCallback<&PressButton::pressFunc>("addListener")},
//                                 {callback<&PressButton::pressFunc>("pressFunc")});
//
// Scripts then write `button.pressFunc = function(pressed) ... end`, which replaces whoever listened before, or
// `button:addListener(act)`. A callback may also be a plain std::function.
#include "core/event.h"
#include "scripting/script_class.h"

/// Whether both stand for the same function of a script.
bool isSame(const ScriptFunction&, const ScriptFunction&);

/// A function of a script in the place of one of the program.
template <class Result, class... Arguments> struct ScriptCallback {
    ScriptFunction function;
    Result operator()(Arguments... arguments) const {
        if constexpr (std::is_void_v<Result>) function(arguments...);
        else return function.template operator()<Result>(arguments...).value_or(Result());
    }
};

/// An event that also knows which functions of scripts listen.
template <class... Arguments> class ScriptEvent : public Event<Arguments...> {
  public:
    void addFunction(const ScriptFunction& function) {
        std::erase_if(ofScripts, [](const Listening& one) { return !one.connection.connected(); });
        if (function) ofScripts.push_back({function, this->add(ScriptCallback<void, Arguments...>{function})});
    }
    void dropFunction(const ScriptFunction& function) {
        const auto isIt = [&](const Listening& one) { return isSame(one.function, function); };
        const auto last = std::find_if(ofScripts.rbegin(), ofScripts.rend(), isIt);
        if (last != ofScripts.rend()) ofScripts.erase(std::next(last).base());
    }
    void setFunction(const ScriptFunction& function) {
        this->clear();
        addFunction(function);
    }
    /// The last one; none when only the program listens.
    ScriptFunction function() const {
        const bool listens = !ofScripts.empty() && ofScripts.back().connection.connected();
        return listens ? ofScripts.back().function : ScriptFunction();
    }

  private:
    struct Listening { ScriptFunction function; Connection connection; };
    std::vector<Listening> ofScripts;
};

/// The one listener of scripts beside those that the program has on an event of its own.
template <class... Arguments> struct ScriptListener {
    ScriptFunction function;
    Connection connection;
    void listen(Event<Arguments...>& event, const ScriptFunction& given) {
        function = given;
        connection = given ? event.add(ScriptCallback<void, Arguments...>{given}) : Connection();
    }
};

template <class Member> struct MemberOf;
template <class T, class Kept> struct MemberOf<Kept T::*> { using Owner = T; };

template <class... Arguments> void giveCallback(ScriptCall& call, const ScriptEvent<Arguments...>& event) {
    call.give(event.function());
}
template <class... Arguments> void setCallback(ScriptEvent<Arguments...>& event, const ScriptFunction& function) {
    event.setFunction(function);
}

/// One of the program can be called like one of a script.
template <class Result, class... Arguments>
void giveCallback(ScriptCall& call, const std::function<Result(Arguments...)>& callback) {
    using OfScript = ScriptCallback<Result, Arguments...>;
    if (!callback) return;
    if (const OfScript* const own = callback.template target<OfScript>()) return call.give(own->function);
    call.giveFunction([callback](ScriptCall& call) { runScriptCall<Result, Arguments...>(call, callback); });
}
template <class Result, class... Arguments>
void setCallback(std::function<Result(Arguments...)>& callback, const ScriptFunction& function) {
    if (function) callback = ScriptCallback<Result, Arguments...>{function};
    else callback = nullptr;
}

template <auto member> auto& callbackOf(ScriptCall& call) {
    return call.self<typename MemberOf<decltype(member)>::Owner>().*member;
}

template <auto member> ScriptProperty callback(const char* name) {
    return {name, [](ScriptCall& call) { giveCallback(call, callbackOf<member>(call)); },
            [](ScriptCall& call) {
                auto& field = callbackOf<member>(call);
                setCallback(field, call.take<ScriptFunction>());
            }};
}
/// Methods: one that sets the callback in place of all others, one that adds it, one that takes it away again.
template <auto member> ScriptMethod setsCallback(const char* name) { return {name, callback<member>(name).write}; }
template <auto member> ScriptMethod addsCallback(const char* name) {
    return {name, [](ScriptCall& call) {
                auto& event = callbackOf<member>(call);
                event.addFunction(call.take<ScriptFunction>());
            }};
}
template <auto member> ScriptMethod dropsCallback(const char* name) {
    return {name, [](ScriptCall& call) {
                auto& event = callbackOf<member>(call);
                event.dropFunction(call.take<ScriptFunction>());
            }};
}
