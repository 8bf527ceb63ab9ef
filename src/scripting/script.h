#pragma once
// The lobby's scripts, as the program calls them. A service is the table that a script returns.
//
//     const int fps = callService<int>("SettingService", "GetFps").value_or(30);
//     const auto card = callService<PlayerPropertyConfigData>("TeamManageService", "CSGetPlayerPropertyConfigData",
//                                                             101, 1, 0, "GK", "");
//     callService("GuidanceService", "CloseGuide");
//
// Whatever may be a field of a record may be an argument or a result. Records are copies, so neither side can surprise
// the other later. A script answers with a record that it made, with a table of its fields or with its JSON text.
//
// Without scripts, or without this one, the answer is empty: the caller knows what to do then. A service that lacks the
// function answers 0, false, "" or no record. A failing script throws ScriptError, with the script's own trace. Main
// thread only.
#include <initializer_list>
#include <stdexcept>

#include "serialization/values.h"

struct ScriptError : std::runtime_error { using std::runtime_error::runtime_error; };

/// A value on its way to a script or back. It only points there.
struct ScriptValue { const FieldType* type; void* at; };

// ---- behind the templates ----

enum class ScriptAnswer { noService, nothing, value };
struct ScriptTable;
struct ScriptPlace {
    std::string_view service, member;
    const ScriptTable* table = nullptr;                ///< holds the member in place of a service
};
ScriptAnswer callScript(ScriptPlace, bool withService, std::initializer_list<ScriptValue> arguments, ScriptValue result);
ScriptAnswer readScriptField(ScriptPlace, ScriptValue result);
bool writeScriptField(ScriptPlace, ScriptValue value);

/// Texts of all kinds travel as std::string.
template <class T> using Travelling =
    std::conditional_t<std::is_convertible_v<const T&, std::string_view>, std::string, T>;
template <class T> decltype(auto) travelling(const T& value) {
    if constexpr (std::is_same_v<T, Travelling<T>>) return (value);
    else return std::string(std::string_view(value));
}
template <class T> ScriptValue scriptValue(const T& value) { return {&typeOf<T>, const_cast<T*>(&value)}; }

/// What the caller gets: `true` for a call without result that found its service.
template <class Result> using AnswerOf = std::conditional_t<std::is_void_v<Result>, bool, std::optional<Result>>;

template <class Result, class Ask> AnswerOf<Result> askScript(Ask&& ask) {
    if constexpr (std::is_void_v<Result>) {
        return ask(ScriptValue{}) != ScriptAnswer::noService;
    } else {
        std::optional<Result> result(std::in_place);
        const ScriptAnswer answer = ask(scriptValue(*result));
        if (answer == ScriptAnswer::noService || (answer == ScriptAnswer::nothing && HasFields<Result>)) result.reset();
        return result;
    }
}

// ---- the calls ----

template <class Result = void, class... Arguments>
AnswerOf<Result> callService(std::string_view service, std::string_view function, const Arguments&... arguments) {
    return askScript<Result>([&](ScriptValue result) {
        return callScript({service, function}, true, {scriptValue(travelling(arguments))...}, result);
    });
}

/// For the few functions that do not take their service as their first argument.
template <class Result = void, class... Arguments>
AnswerOf<Result> callServiceFunction(std::string_view service, std::string_view function, const Arguments&... arguments) {
    return askScript<Result>([&](ScriptValue result) {
        return callScript({service, function}, false, {scriptValue(travelling(arguments))...}, result);
    });
}

/// A field of a service: "roomInfoStr", or "coachBattleData.teamA" inside another table.
template <class Result> std::optional<Result> serviceField(std::string_view service, std::string_view field) {
    return askScript<Result>([&](ScriptValue result) { return readScriptField({service, field}, result); });
}
/// False when there is no such service or table.
template <class T> bool setServiceField(std::string_view service, std::string_view field, const T& value) {
    return writeScriptField({service, field}, scriptValue(travelling(value)));
}

/// A function that a script has given to the program. Copies are the same function.
class ScriptFunction {
  public:
    ScriptFunction() = default;
    /// Whether it can still be called: not after its owner has ended, see "scripting/owner.h".
    explicit operator bool() const;
    /// It outlives its owner, and lives as long as the program holds it.
    void keep();

    /// Empty when it cannot be called any more.
    template <class Result = void, class... Arguments> AnswerOf<Result> operator()(const Arguments&... arguments) const {
        return askScript<Result>([&](ScriptValue result) { return call({scriptValue(travelling(arguments))...}, result); });
    }

    struct Held;
    std::shared_ptr<Held> held;

  private:
    ScriptAnswer call(std::initializer_list<ScriptValue> arguments, ScriptValue result) const;
};

template <> struct TypeOf<ScriptFunction> {
    static constexpr CustomOps ops{.copy = [](const void* from, void* to) { *static_cast<ScriptFunction*>(to) = *static_cast<const ScriptFunction*>(from); }};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(ScriptFunction), .name = "ScriptFunction", .custom = &ops};
};

// ---- questions that many ask ----

struct DefaultValueData;
/// A value that the game's designers may change, by its number. Zeros and an empty text where no script knows it.
DefaultValueData getDefaultValueConfigbyId(int id);
int getDefaultValueInt(int id);
std::string getDefaultValueStr(int id);

enum class GET_CONFIG_TYPE { NORMAL, First, Last, ALL, MIN, MAX, Equals };
/// Rows of a table that only the scripts know, such as "t_ai_team_config".
template <class Row>
std::vector<Row> GetConfigs(std::string_view configName, GET_CONFIG_TYPE type, std::string_view paramName, std::string_view paramValue) {
    return callService<std::vector<Row>>("GetConfigs", "GetConfigs", configName, int(type), paramName, paramValue).value_or(std::vector<Row>());
}
