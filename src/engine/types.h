#pragma once
// Describes component classes for templates, look-up by name, inspector and scripts: their name, how one is made, the
// field list of the class, and the calls that others may make by name.
//
//     struct HoldButton : Component {
//         int delaySteps = 10;
//         Handle<Label> caption;
//         void enableInput();
//         FIELDS(HoldButton, delaySteps, caption)
//     };
//     registerType<HoldButton>("HoldButton").call("OnEnableInput", &HoldButton::enableInput);
//
// Each library registers its types in one explicit list.
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/assets.h"
#include "engine/handle.h"
#include "math/floats.h"
#include "serialization/values.h"

namespace engine {

struct Node;
struct Component;
struct Touch;

/// What calls by name, animation events and scripts pass around. A number may be given where another kind of number is
/// wanted; anything else that does not fit reads as the default.
struct Value : std::variant<std::monostate, bool, int64_t, double, std::string, vec2, vec3, vec4, quat, colour, AnyHandle> {
    using variant::variant;
    Value() = default;
    Value(int whole) : variant(int64_t{whole}) {}
    Value(float number) : variant(double{number}) {}
    Value(const char* text) : variant(std::string(text)) {}
    template <class T> T to() const;
};

/// Which of the frame's callbacks a class overrides. The others cost nothing.
enum Callback : uint8_t { onFixedStep = 1, onEveryFrame = 2, onLateFrame = 4, onDebugGui = 8 };

struct ComponentType {
    std::string name;
    uint8_t callbacks = 0;
    uint32_t pointerEvents = 0;                        ///< a bit for each kind that the class handles
    Component* (*make)() = nullptr;
    const Record* record = nullptr;                    ///< null for a class without a field list
    std::map<std::string, std::function<Value(Component&, const Value&)>, std::less<>> calls;

    template <class T, class Result, class... Arguments>
    ComponentType& call(std::string_view callName, Result (T::*method)(Arguments...)) {
        static_assert(sizeof...(Arguments) <= 1, "a call takes one value at most");
        calls[std::string(callName)] = [method]([[maybe_unused]] Component& component, [[maybe_unused]] const Value& value) -> Value {
            T& target = static_cast<T&>(component);
            if constexpr (std::is_void_v<Result>) {
                (target.*method)(value.to<std::remove_cvref_t<Arguments>>()...);
                return {};
            } else {
                return (target.*method)(value.to<std::remove_cvref_t<Arguments>>()...);
            }
        };
        return *this;
    }
    /// A second name, as scripts know the class.
    ComponentType& alsoNamed(std::string_view);
};

/// Null, and a log line, for a name that nobody registered.
const ComponentType* findType(std::string_view name);
void enlist(std::string_view name, ComponentType&);

/// In the order of `PointerEvent`.
template <class T> uint32_t pointerEventsOf() {
    uint32_t bits = 0;
    int number = 0;
    const auto add = [&](auto... method) {
        ((bits |= uint32_t{!std::is_same_v<decltype(method), void (Component::*)(Touch&)>} << number++), ...);
    };
    add(&T::pointerEnter, &T::pointerExit, &T::pointerDown, &T::pointerUp, &T::pointerClick, &T::pointerDrag, &T::pointerDrop,
        &T::pointerScroll, &T::pointerWhileSelected, &T::pointerSelect, &T::pointerDeselect, &T::pointerMove,
        &T::pointerDragReady, &T::pointerDragStart, &T::pointerDragEnd, &T::pointerSubmit, &T::pointerCancel);
    return bits;
}

template <class T> ComponentType& componentType() {
    static ComponentType type = [] {
        ComponentType made;
        made.name = typeid(T).name();
        const auto overrides = [](auto method, Callback bit) {
            return std::is_same_v<decltype(method), void (Component::*)()> ? 0 : bit;
        };
        made.callbacks = static_cast<uint8_t>(overrides(&T::fixedStep, onFixedStep) | overrides(&T::everyFrame, onEveryFrame) |
                                              overrides(&T::lateFrame, onLateFrame) | overrides(&T::debugGui, onDebugGui));
        made.pointerEvents = pointerEventsOf<T>();
        made.make = []() -> Component* { return new T(); };
        if constexpr (HasFields<T>) made.record = &T::fieldList();
        return made;
    }();
    return type;
}

template <class T> ComponentType& registerType(std::string_view name) {
    ComponentType& type = componentType<T>();
    type.name = name;
    enlist(name, type);
    return type;
}

template <class T> T Value::to() const {
    if constexpr (std::is_same_v<T, Value>) return *this;
    else if constexpr (std::is_same_v<T, std::string_view>) static_assert(!sizeof(T), "take a std::string");
    else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        if (const bool* flag = std::get_if<bool>(this)) return static_cast<T>(*flag);
        if (const int64_t* whole = std::get_if<int64_t>(this)) return static_cast<T>(*whole);
        if (const double* number = std::get_if<double>(this)) {
            if constexpr (std::is_floating_point_v<T>) return static_cast<T>(*number);
            else return static_cast<T>(toInt(static_cast<float>(*number)));
        }
        return {};
    } else if constexpr (std::is_base_of_v<AnyHandle, T>) {
        const AnyHandle* any = std::get_if<AnyHandle>(this);
        using Pointed = std::remove_pointer_t<decltype(T().get())>;
        return T(any ? dynamic_cast<Pointed*>(any->object()) : nullptr);
    } else {
        const T* held = std::get_if<T>(this);
        return held ? *held : T{};
    }
}

/// Replaces handles in the listed fields: `replace` gives the new one for an old one.
void replaceHandles(const Record&, void* record, const std::function<AnyHandle(AnyHandle)>& replace);

}  // namespace engine

/// Fields that only the engine has: handles to scene objects, and assets. The scene leaves other custom ones alone, such as
/// functions of scripts.
struct EngineOps : CustomOps {
    bool isHandle;
    engine::AnyHandle (*pick)(engine::Node&);          ///< handles: the node, or its component of the field's type
    void (*load)(void* asset, std::string_view path);  ///< assets
    std::string (*path)(const void* asset);
    std::shared_ptr<void> (*share)(const void* asset); ///< what it holds, for whoever doesn't know its type
    void (*take)(void* asset, const std::shared_ptr<void>& shared);
};

inline const EngineOps& engineOps(const FieldType& type) { return static_cast<const EngineOps&>(*type.custom); }
inline bool isOfScene(const FieldType& type) {
    return type.shape == Shape::custom && (type.name == std::string_view("Handle") || type.name == std::string_view("Asset"));
}

template <class T> struct TypeOf<engine::Asset<T>> {
    using Held = engine::Asset<T>;
    static constexpr EngineOps ops{
        {.copy = [](const void* from, void* to) { *static_cast<Held*>(to) = *static_cast<const Held*>(from); }}, false, nullptr,
        [](void* asset, std::string_view path) { *static_cast<Held*>(asset) = engine::load<T>(path); },
        [](const void* asset) { return engine::pathOf(static_cast<const Held*>(asset)->get()); },
        [](const void* asset) -> std::shared_ptr<void> { return *static_cast<const Held*>(asset); },
        [](void* asset, const std::shared_ptr<void>& shared) { *static_cast<Held*>(asset) = std::static_pointer_cast<T>(shared); }};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(Held), .name = "Asset", .custom = &ops};
};
