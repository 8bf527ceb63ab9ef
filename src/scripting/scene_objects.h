#pragma once
// Scene objects in scripts. This library knows none: a script holds a number, and whoever knows the scene says what it
// stands for. Once the object has ended, all its fields read as nil, and the program gets an empty handle back.
#include "serialization/fields.h"

struct ScriptMethod;

struct ScriptSceneObjects {
    struct Object { const Record* record = nullptr; void* at = nullptr; };     ///< no record: it has no fields
    uint64_t (*refer)(const void* handle) = [](const void*) { return uint64_t{0}; };   ///< 0 for an empty handle
    /// Fills a handle field. An object of another kind leaves it empty.
    void (*assign)(const FieldType&, void* handle, uint64_t object) = [](const FieldType&, void*, uint64_t) {};
    Object (*find)(uint64_t object) = [](uint64_t) { return Object(); };
    void (*changed)(uint64_t object) = [](uint64_t) {};            ///< a script has written one of its fields
    std::string (*describe)(uint64_t object) = [](uint64_t) { return std::string("scene object"); };
    /// What objects can do whatever their class; null for others.
    const ScriptMethod* (*method)(uint64_t object, std::string_view name) =
        [](uint64_t, std::string_view) -> const ScriptMethod* { return nullptr; };
    // Pictures, materials and the like, which scripts hand on as they are. None for fields of other kinds.
    std::optional<std::shared_ptr<void>> (*shareAsset)(const FieldType&, const void* asset) = [](const FieldType&, const void*) { return std::optional<std::shared_ptr<void>>(); };
    void (*takeAsset)(const FieldType&, void* asset, const std::shared_ptr<void>& shared) = [](const FieldType&, void*, const std::shared_ptr<void>&) {};
};
inline ScriptSceneObjects scriptSceneObjects;
