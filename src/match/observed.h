#pragma once
// Field lists with values that somebody may watch. Apart from `fields.h`, which nearly every file of the match reads.
#include "core/property.h"
#include "match/fields.h"

/// An observable value counts, not who watches it.
template <class T> struct TypeOf<XProperty<T>> {
    static constexpr HolderOps ops{
        [](void* property) -> void* { return const_cast<T*>(&static_cast<XProperty<T>*>(property)->getProperty()); },
        nullptr, nullptr, nullptr};
    static constexpr FieldType type{
        .shape = Shape::optional, .size = sizeof(XProperty<T>), .item = &typeOf<T>, .holder = &ops};
};
