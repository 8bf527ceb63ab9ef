/*
 * Keeps the register of component types by name, and walks the described fields of a record to
 * swap the handles in them. replaceHandles() and replaceIn() call each other, so handles nested in
 * records, lists and pointers are reached too. findType() gives null for a name that was not
 * enlisted.
 */
#include "engine/types.h"

#include "core/log.h"
#include "engine/node.h"

namespace engine {
namespace {

// Made at first use, so types can enlist during static initialization, whatever the order of the
// files.
std::map<std::string, ComponentType*, std::less<>>& register_() { static std::map<std::string, ComponentType*, std::less<>> all; return all; }

void replaceIn(const FieldType& type, void* at, const std::function<AnyHandle(AnyHandle)>& replace) {
    switch (type.shape) {
        case Shape::record: replaceHandles(type.record(), at, replace); break;
        case Shape::list:
            for (size_t i = 0; i < type.list->size(at); ++i) replaceIn(*type.item, type.list->at(at, i), replace);
            break;
        case Shape::optional: case Shape::pointer:
            if (void* held = type.holder->get(at)) replaceIn(*type.item, held, replace);
            break;
        case Shape::custom:
            // The handle is overwritten in place, so isHandle must hold before the cast to
            // AnyHandle.
            if (isOfScene(type) && engineOps(type).isHandle) *static_cast<AnyHandle*>(at) = replace(*static_cast<AnyHandle*>(at));
            break;
        default: break;
    }
}

}  // namespace

void replaceHandles(const Record& record, void* at, const std::function<AnyHandle(AnyHandle)>& replace) {
    eachField(record, [&](const Field& field) { replaceIn(*field.type, field.of(at), replace); });
}

// A name enlisted again leads to the newer type.
void enlist(std::string_view name, ComponentType& type) { register_()[std::string(name)] = &type; }

ComponentType& ComponentType::alsoNamed(std::string_view other) {
    enlist(other, *this);
    return *this;
}

const ComponentType* findType(std::string_view name) {
    const auto found = register_().find(name);
    if (found != register_().end()) return found->second;
    XLogger::LogWarningFormat("unknown component type {0}", name);
    return nullptr;
}

}  // namespace engine
