#pragma once
// Lets fields hold what is to be done later. Only program and scripts hand such fields to each other: an action has no
// stored form.
#include <functional>

#include "serialization/fields.h"

using Action = std::function<void()>;

template <> struct TypeOf<Action> {
    static constexpr CustomOps ops{
        .copy = [](const void* from, void* to) { *static_cast<Action*>(to) = *static_cast<const Action*>(from); }};
    static constexpr FieldType type{.shape = Shape::custom, .size = sizeof(Action), .name = "Action", .custom = &ops};
};
