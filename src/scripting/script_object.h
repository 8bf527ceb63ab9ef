#pragma once
// A record that the program and its scripts share: the object itself, where all else is copied.
//
//     call.give(ScriptObject(server));                // a std::shared_ptr
//     const std::shared_ptr<ServerInfo> server = call.take<ScriptObject>().as<ServerInfo>();
#include "scripting/script.h"

struct ScriptObject {
    std::shared_ptr<void> object;
    const Record* record = nullptr;

    ScriptObject() = default;
    ScriptObject(std::shared_ptr<void> object, const Record& record) : object(std::move(object)), record(&record) {}
    template <HasFields T> explicit ScriptObject(std::shared_ptr<T> object)
        : ScriptObject(std::move(object), T::fieldList()) {}
    template <HasFields T> std::shared_ptr<T> as() const {
        if (object && record == &T::fieldList()) return std::static_pointer_cast<T>(object);
        throw std::invalid_argument(std::string("a ") + T::fieldListName + " is wanted here");
    }
};

template <> struct TypeOf<ScriptObject> {
    static constexpr CustomOps ops{.copy = [](const void* from, void* to) {
        *static_cast<ScriptObject*>(to) = *static_cast<const ScriptObject*>(from);
    }};
    static constexpr FieldType type{
        .shape = Shape::custom, .size = sizeof(ScriptObject), .name = "ScriptObject", .custom = &ops};
};
