#include "serialization/registry.h"

#include <deque>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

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
    template <class T> void add(std::initializer_list<const char*> names) { for (const char* name : names) add(plainType<T>(name, Stored::asIs)); }
    template <class T> void addHalf(const char* name) { add(plainType<T>(name, Stored::half)); }

    Registry() {
        // A value is written under the first name of its type.
        add<bool>({"Boolean", "bool"});
        add<int32_t>({"Int32", "int"});
        add<int64_t>({"Int64", "long"});
        add<std::string>({"String", "string"});
        add<uint8_t>({"byte"});
        add<int16_t>({"short"});
        add<uint16_t>({"ushort"});
        add<uint32_t>({"uint"});
        add<uint64_t>({"ulong"});
        add<float>({"float"});
        add<XNumber>({"XNumber"});
        add<XVector2>({"XVector2"});
        add<XVector3>({"XVector3"});
        add<XVector4>({"XVector4"});
        add<XQuaternion>({"XQuaternion"});
        add<XNumShort>({"XNumShort"});
        add<XVec2Short>({"XVec2Short"});
        add<XVec3Short>({"XVec3Short"});
        add<XQuat48>({"XQuat48", "XQuaternion48"});
        add<XQuat32>({"XQuaternion32"});
        add<XQuat48U>({"XQuat48U"});
        add<vec2>({"vec2"});
        add<vec3>({"vec3"});
        add<vec4>({"vec4"});
        add<quat>({"quat"});
        add<mat4>({"mat4"});
        add<colour>({"colour"});
        addHalf<float>("half");
        addHalf<vec2>("Halfvec2");
        addHalf<vec3>("Halfvec3");
        addHalf<vec4>("Halfvec4");
        addHalf<quat>("Halfquat");
        addHalf<mat4>("Halfmat4");
    }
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
