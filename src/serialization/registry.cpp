#include "serialization/registry.h"

#include <deque>
#include <stdexcept>
#include <typeindex>

#include "serialization/values.h"

namespace {

struct Registry {
    std::deque<Registered> types;
    std::vector<const Registered*> order;
    std::unordered_map<std::string_view, const Registered*> byName;
    std::unordered_map<std::type_index, const Registered*> byClass;

    void add(const Registered& type) {
        const auto [entry, isNew] = byName.try_emplace(type.name, nullptr);
        if (!isNew) {
            if (*entry->second->actual == *type.actual) return;
            throw std::logic_error("two types are registered as " + std::string(type.name));
        }
        order.push_back(entry->second = &types.emplace_back(type));
        byClass.try_emplace(*type.actual, entry->second);
    }

    Registry() {
        // A value of a type with two names is written under the long one.
        const Registered values[] = {
            of<bool>("Boolean"), of<int32_t>("Int32"), of<int64_t>("Int64"), of<std::string>("String"),
            of<bool>("bool"), of<uint8_t>("byte"), of<float>("float"), of<int32_t>("int"), of<int64_t>("long"),
            of<int16_t>("short"), of<std::string>("string"), of<uint32_t>("uint"), of<uint64_t>("ulong"),
            of<uint16_t>("ushort"), of<XNumber>("XNumber"),
            of<XVector2>("XVector2"), of<XVector3>("XVector3"), of<XVector4>("XVector4"), of<XQuaternion>("XQuaternion"),
            of<XNumShort>("XNumShort"), of<XVec2Short>("XVec2Short"), of<XVec3Short>("XVec3Short"), of<XQuat48>("XQuat48"),
            of<XQuat48U>("XQuat48U"), of<vec2>("vec2"), of<vec3>("vec3"), of<vec4>("vec4"), of<quat>("quat"),
            of<mat4>("mat4"), of<colour>("colour"),
            of<XNumber>("XNumber"), of<XVector2>("XVector2"), of<XVector3>("XVector3"), of<XVector4>("XVector4"),
            of<XQuaternion>("XQuaternion"), of<XNumShort>("XNumShort"), of<XVec2Short>("XVec2Short"),
            of<XVec3Short>("XVec3Short"), of<XQuat48>("XQuat48"), of<XQuat48U>("XQuat48U"),
            of<XQuat32>("XQuaternion32"), of<XQuat48>("XQuaternion48"),
            half<float>("half"), half<vec2>("Halfvec2"), half<vec3>("Halfvec3"), half<vec4>("Halfvec4"),
            half<quat>("Halfquat"), half<mat4>("Halfmat4"),
        };
        for (const Registered& type : values) add(type);
    }
    template <class T> static Registered of(const char* name) { return {name, &typeOf<T>, &typeid(T)}; }
    template <class T> static Registered half(const char* name) { return {name, &typeOf<T>, &typeid(T), Stored::half}; }
};

Registry& registry() {
    static Registry instance;
    return instance;
}

template <class Map, class Key> const Registered* lookUp(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

}  // namespace

void registerTypes(std::span<const Registered> types) { for (const Registered& type : types) registry().add(type); }

const Registered* findRegistered(std::string_view name) { return lookUp(registry().byName, name); }
const Registered* findRegistered(const std::type_info& actual) { return lookUp(registry().byClass, std::type_index(actual)); }
std::span<const Registered* const> allRegistered() { return registry().order; }

const Record* findRecord(std::string_view name) {
    const Registered* found = findRegistered(name);
    return found && found->type->shape == Shape::record ? &found->type->record() : nullptr;
}

bool belongsTo(const Record& record, const Record& family) {
    for (const Record* one = &record; one; one = one->base ? one->base() : nullptr) if (one == &family) return true;
    return false;
}
