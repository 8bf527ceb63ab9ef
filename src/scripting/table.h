#pragma once
// A table of a script that the program holds on to: the logic of a window, or a row of a list with its functions. Copies
// are the same table. It stays as long as one of them.
#include <any>

#include "scripting/script.h"

struct ScriptTable {
    /// The table that a script returns; an empty one when there is no such script.
    static ScriptTable ofScript(const std::string& module);
    explicit operator bool() const { return bool(held); }

    /// Calls a function of the table, with the table itself first. One that it lacks is passed over.
    template <class Result = void, class... Arguments>
    AnswerOf<Result> call(std::string_view function, const Arguments&... arguments) const {
        return askScript<Result>([&](ScriptValue result) {
            return callScript({{}, function, this}, true, {scriptValue(travelling(arguments))...}, result);
        });
    }
    template <class T> std::optional<T> get(std::string_view field) const {
        return askScript<T>([&](ScriptValue result) { return readScriptField({{}, field, this}, result); });
    }
    template <class T> void set(std::string_view field, const T& value) const {
        writeScriptField({{}, field, this}, scriptValue(travelling(value)));
    }

    ScriptFunction held;                               ///< refers to the table as it would to a function
};

/// Anything of a script, which the program only hands on: it comes back as what it was. Scripts see nothing else in it.
template <> struct TypeOf<std::any> {
    static constexpr CustomOps ops{.copy = [](const void* from, void* to) { *static_cast<std::any*>(to) = *static_cast<const std::any*>(from); }};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(std::any), .name = "any", .custom = &ops};
};

class ScriptCall;
/// A function of the program, to be set as a field. It takes its arguments from the call.
using ProgramFunction = std::function<void(ScriptCall&)>;
template <> struct TypeOf<ProgramFunction> {
    static constexpr CustomOps ops{.copy = [](const void* from, void* to) { *static_cast<ProgramFunction*>(to) = *static_cast<const ProgramFunction*>(from); }};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(ProgramFunction), .name = "ProgramFunction", .custom = &ops};
};

template <> struct TypeOf<ScriptTable> {
    static constexpr CustomOps ops{.copy = [](const void* from, void* to) { *static_cast<ScriptTable*>(to) = *static_cast<const ScriptTable*>(from); }};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(ScriptTable), .name = "ScriptTable", .custom = &ops};
};
