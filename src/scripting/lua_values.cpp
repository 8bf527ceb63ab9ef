#include "scripting/lua_values.h"

#include <algorithm>
#include <map>

#include "math/int_math.h"
#include "math/number.h"
#include "scripting/owner.h"
#include "scripting/scene_objects.h"
#include "scripting/script_class.h"
#include "scripting/script_object.h"
#include "scripting/table.h"
#include "serialization/action.h"
#include "serialization/json.h"
#include "serialization/registry.h"

/// Each level of a value takes its place on the stack. A table that holds itself has no end.
static void goDeeper(lua_State* lua) {
    if (lua_gettop(lua) > 500) luaL_error(lua, "a value is nested too deeply");
    luaL_checkstack(lua, 8, nullptr);
}

[[noreturn]] static void refuse(lua_State* lua, int index, const char* wanted) {
    luaL_error(lua, "%s is wanted here, not a %s", wanted, luaL_typename(lua, index));
    std::abort();                                      // luaL_error does not return, but does not say so
}

/// The object at the index, if it is of the kind whose metatable is kept under this key.
static void* objectAt(lua_State* lua, int index, const void* kind) {
    if (!lua_getmetatable(lua, index)) return nullptr;
    lua_rawgetp(lua, LUA_REGISTRYINDEX, kind);
    const bool isOne = lua_rawequal(lua, -1, -2);
    lua_pop(lua, 2);
    return isOne ? lua_touserdata(lua, index) : nullptr;
}

/// Puts a new object on the stack. Scripts see the kind's name in place of the metatable, whose functions trust their
/// first argument.
template <class Held> static void pushObject(lua_State* lua, const void* kind, const char* name, const luaL_Reg* functions, Held held) {
    new (lua_newuserdatauv(lua, sizeof(Held), 0)) Held(std::move(held));
    if (lua_rawgetp(lua, LUA_REGISTRYINDEX, kind) != LUA_TTABLE) {
        lua_pop(lua, 1);
        lua_newtable(lua);
        luaL_setfuncs(lua, functions, 0);
        lua_pushstring(lua, name);
        lua_setfield(lua, -2, "__metatable");
        lua_pushvalue(lua, -1);
        lua_rawsetp(lua, LUA_REGISTRYINDEX, kind);
    }
    lua_setmetatable(lua, -2);
}

template <class Held> static int endObject(lua_State* lua) {
    std::destroy_at(static_cast<Held*>(lua_touserdata(lua, 1)));
    return 0;
}

// ---- members ----

namespace {

/// A value that objects have: a field, or one that is worked out. Methods are functions.
struct Member { const Field* field; const ScriptProperty* property; };

int runMethod(lua_State* lua) {
    // Functions of a class may be called with a colon, as if it had an object.
    if (lua_istable(lua, lua_upvalueindex(2)) && lua_rawequal(lua, 1, lua_upvalueindex(2))) lua_remove(lua, 1);
    const RunningState here(lua);
    ScriptCall call(lua);
    static_cast<const ScriptMethod*>(lua_touserdata(lua, lua_upvalueindex(1)))->call(call);
    return call.results;
}

/// `ofClass`: the place of the class's table, for a function without an object.
void pushMethod(lua_State* lua, const ScriptMethod& method, int ofClass = 0) {
    lua_pushlightuserdata(lua, const_cast<ScriptMethod*>(&method));
    ofClass ? lua_pushvalue(lua, ofClass) : lua_pushnil(lua);
    lua_pushcclosure(lua, guarded<runMethod>, 2);
}

/// With the object alone on the stack, or nothing.
int readProperty(lua_State* lua, const ScriptProperty& property) {
    const RunningState here(lua);
    ScriptCall call(lua);
    property.read(call);
    return call.results;
}
/// With the value on top.
void writeProperty(lua_State* lua, const ScriptProperty& property) {
    if (!property.write) luaL_error(lua, "%s can only be read", property.name);
    const RunningState here(lua);
    ScriptCall call(lua);
    property.write(call);
}

/// The members of a record or component by their names, put together when the first object of its kind comes by.
void pushMembers(lua_State* lua, const Record& record) {
    if (lua_rawgetp(lua, LUA_REGISTRYINDEX, &record) == LUA_TTABLE) return;
    lua_pop(lua, 1);
    lua_newtable(lua);
    const auto add = [&](const char* name, Member member) {
        *static_cast<Member*>(lua_newuserdatauv(lua, sizeof member, 0)) = member;
        lua_setfield(lua, -2, name);
    };
    eachField(record, [&](const Field& field) { add(field.name, {&field, nullptr}); });
    for (const ScriptClass& one : offeredToScripts()) {
        if (!one.record || !belongsTo(record, *one.record)) continue;
        for (const ScriptMethod& method : one.methods) pushMethod(lua, method), lua_setfield(lua, -2, method.name);
        for (const ScriptProperty& property : one.properties) add(property.name, {nullptr, &property});
    }
    lua_pushvalue(lua, -1);
    lua_rawsetp(lua, LUA_REGISTRYINDEX, &record);
}

/// Leaves on the stack what the key names. Null for a method, and for nothing.
const Member* findMember(lua_State* lua, const Record& record) {
    pushMembers(lua, record);
    lua_pushvalue(lua, 2);
    return lua_rawget(lua, -2) == LUA_TUSERDATA ? static_cast<const Member*>(lua_touserdata(lua, -1)) : nullptr;
}

/// Lua's texts hold any bytes.
bool isBytes(const FieldType& type) { return type.item == &typeOf<uint8_t>; }

/// Writes the value at 3. With nil, the script empties what can be empty.
void writeField(lua_State* lua, const FieldType& type, void* at) {
    if (readValue(lua, 3, type, at) || !lua_isnil(lua, 3)) return;
    switch (type.shape) {
        case Shape::text: static_cast<std::string*>(at)->clear(); break;
        case Shape::list: type.list->resize(at, 0); break;
        case Shape::optional: case Shape::pointer: type.holder->clear(at); break;
        case Shape::custom:
            if (&type == &typeOf<Action>) *static_cast<Action*>(at) = nullptr;
            else if (&type == &typeOf<ScriptFunction>) *static_cast<ScriptFunction*>(at) = {};
            else if (&type == &typeOf<ScriptTable>) *static_cast<ScriptTable*>(at) = {};
            else if (scriptSceneObjects.shareAsset(type, at)) scriptSceneObjects.takeAsset(type, at, nullptr);
            else scriptSceneObjects.assign(type, at, 0);
            break;
        default: break;                                // a number stays as it is
    }
}

// ---- records ----

/// A record as a script holds it. One inside another keeps the outer one alive.
struct RecordBox {
    std::shared_ptr<void> object;
    const Record* record;
    bool operator==(const RecordBox&) const = default;
};
const char recordKind = 0;                             // its address is the key of their metatable

RecordBox* boxAt(lua_State* lua, int index) { return static_cast<RecordBox*>(objectAt(lua, index, &recordKind)); }

void pushBox(lua_State* lua, std::shared_ptr<void> object, const Record& record);

int readMember(lua_State* lua) {
    const RecordBox& box = *boxAt(lua, 1);
    const Member* const member = findMember(lua, *box.record);
    if (!member) return 1;
    if (member->property) return lua_settop(lua, 1), readProperty(lua, *member->property);
    const Field& field = *member->field;
    void* const at = field.of(box.object.get());
    if (field.type->shape == Shape::record) pushBox(lua, {box.object, at}, field.type->record());
    else pushValue(lua, *field.type, at);
    return 1;
}

int writeMember(lua_State* lua) {
    const RecordBox& box = *boxAt(lua, 1);
    const Member* const member = findMember(lua, *box.record);
    if (!member) return luaL_error(lua, "%s has no field %s", box.record->name, luaL_tolstring(lua, 2, nullptr));
    lua_settop(lua, 3);
    if (member->property) lua_remove(lua, 2), writeProperty(lua, *member->property);
    else writeField(lua, *member->field->type, member->field->of(box.object.get()));
    return 0;
}

int describeBox(lua_State* lua) {
    const RecordBox& box = *boxAt(lua, 1);
    const std::string text = box.record->name + toJson(*box.record->type, box.object.get(), {.names = true});
    lua_pushlstring(lua, text.data(), text.size());
    return 1;
}

int sameBox(lua_State* lua) {
    const RecordBox *left = boxAt(lua, 1), *right = boxAt(lua, 2);
    lua_pushboolean(lua, left && right && *left == *right);
    return 1;
}

void pushBox(lua_State* lua, std::shared_ptr<void> object, const Record& record) {
    constexpr luaL_Reg functions[] = {{"__index", guarded<readMember>}, {"__newindex", guarded<writeMember>}, {"__eq", sameBox},
                                      {"__tostring", guarded<describeBox>}, {"__gc", endObject<RecordBox>}, {nullptr, nullptr}};
    pushObject(lua, &recordKind, "record", functions, RecordBox{std::move(object), &record});
}

std::shared_ptr<void> newRecord(const Record& record) {
    void* const made = record.make();
    if (!made) throw std::runtime_error(std::string(record.name) + " cannot be made");
    return {made, [&record](void* object) { record.destroy(object); }};
}

int makeRecord(lua_State* lua) {
    const Record& record = *static_cast<const Record*>(lua_touserdata(lua, lua_upvalueindex(1)));
    pushBox(lua, newRecord(record), record);
    lua_insert(lua, 1);                                // before the arguments, as in any other method
    for (const ScriptClass& one : offeredToScripts()) {
        const auto start = std::ranges::find(one.methods, std::string_view("New"), &ScriptMethod::name);
        if (one.record != &record || start == one.methods.end()) continue;
        const RunningState here(lua);
        ScriptCall call(lua);
        start->call(call);
    }
    lua_settop(lua, 1);
    return 1;
}

void readRecord(lua_State* lua, int index, const Record& wanted, void* at) {
    if (const RecordBox* box = boxAt(lua, index)) {
        if (!belongsTo(*box->record, wanted)) luaL_error(lua, "a %s is wanted here, not a %s", wanted.name, box->record->name);
        copyFields(wanted, box->object.get(), at);
    } else if (lua_isstring(lua, index)) {
        fromJson(parseJson(lua_tostring(lua, index), wanted.name), *wanted.type, at, wanted.name);
    } else if (lua_istable(lua, index)) {
        eachField(wanted, [&](const Field& field) {
            lua_getfield(lua, index, field.name);
            readValue(lua, lua_gettop(lua), *field.type, field.of(at));
            lua_pop(lua, 1);
        });
    } else {
        refuse(lua, index, wanted.name);
    }
}

// ---- assets ----

/// What a script holds of a picture: enough to put it into another field of the same kind.
struct AssetBox {
    std::shared_ptr<void> held;
    const FieldType* type;
    bool operator==(const AssetBox&) const = default;
};
const char assetKind = 0;

const AssetBox* assetAt(lua_State* lua, int index) { return static_cast<const AssetBox*>(objectAt(lua, index, &assetKind)); }

int sameAsset(lua_State* lua) {
    const AssetBox *left = assetAt(lua, 1), *right = assetAt(lua, 2);
    lua_pushboolean(lua, left && right && *left == *right);
    return 1;
}

void pushAsset(lua_State* lua, const FieldType& type, std::shared_ptr<void> held) {
    if (!held) return lua_pushnil(lua);
    constexpr luaL_Reg functions[] = {{"__eq", sameAsset}, {"__gc", endObject<AssetBox>}, {nullptr, nullptr}};
    pushObject(lua, &assetKind, "asset", functions, AssetBox{std::move(held), &type});
}

// ---- scene objects ----

const char sceneObjectKind = 0;

uint64_t* sceneObjectAt(lua_State* lua, int index) { return static_cast<uint64_t*>(objectAt(lua, index, &sceneObjectKind)); }

int readSceneField(lua_State* lua) {
    const uint64_t reference = *sceneObjectAt(lua, 1);
    const ScriptSceneObjects::Object object = scriptSceneObjects.find(reference);
    const Member* const member = object.record ? findMember(lua, *object.record) : nullptr;
    if (member && member->property) return lua_settop(lua, 1), readProperty(lua, *member->property);
    if (member) return pushValue(lua, *member->field->type, member->field->of(object.at)), 1;
    if (object.record && !lua_isnil(lua, -1)) return 1;
    const ScriptMethod* const method = scriptSceneObjects.method(reference, luaL_checkstring(lua, 2));
    if (method) pushMethod(lua, *method);
    else lua_pushnil(lua);
    return 1;
}

int describeSceneObject(lua_State* lua) {
    lua_pushstring(lua, scriptSceneObjects.describe(*sceneObjectAt(lua, 1)).c_str());
    return 1;
}

int writeSceneField(lua_State* lua) {
    const uint64_t reference = *sceneObjectAt(lua, 1);
    const ScriptSceneObjects::Object object = scriptSceneObjects.find(reference);
    if (!object.at) return 0;                          // it has ended
    const Member* const member = object.record ? findMember(lua, *object.record) : nullptr;
    if (!member) {
        const std::string name = scriptSceneObjects.describe(reference);
        return luaL_error(lua, "%s has no field %s", name.c_str(), luaL_tolstring(lua, 2, nullptr));
    }
    lua_settop(lua, 3);
    if (member->property) return lua_remove(lua, 2), writeProperty(lua, *member->property), 0;
    writeField(lua, *member->field->type, member->field->of(object.at));
    scriptSceneObjects.changed(reference);
    return 0;
}

int sameSceneObject(lua_State* lua) {
    const uint64_t *left = sceneObjectAt(lua, 1), *right = sceneObjectAt(lua, 2);
    lua_pushboolean(lua, left && right && *left == *right);
    return 1;
}

void pushSceneObject(lua_State* lua, uint64_t object) {
    if (!object) return lua_pushnil(lua);
    constexpr luaL_Reg functions[] = {{"__index", guarded<readSceneField>}, {"__newindex", guarded<writeSceneField>}, {"__eq", sameSceneObject},
                                      {"__tostring", guarded<describeSceneObject>}, {nullptr, nullptr}};
    pushObject(lua, &sceneObjectKind, "scene object", functions, object);
}

// ---- functions ----

using Closure = std::function<void(ScriptCall&)>;

int runClosure(lua_State* lua) {
    const RunningState here(lua);
    ScriptCall call(lua);
    (*static_cast<const Closure*>(lua_touserdata(lua, lua_upvalueindex(1))))(call);
    return call.results;
}
void pushClosure(lua_State* lua, Closure closure) {
    static const char kind = 0;
    constexpr luaL_Reg functions[] = {{"__gc", endObject<Closure>}, {nullptr, nullptr}};
    pushObject(lua, &kind, "function", functions, std::move(closure));
    lua_pushcclosure(lua, guarded<runClosure>, 1);
}
ScriptFunction hold(lua_State* lua, int index) {
    lua_pushvalue(lua, index);
    ScriptFunction held;
    const void* const identity = lua_topointer(lua, -1);
    held.held = std::make_shared<ScriptFunction::Held>(luaL_ref(lua, LUA_REGISTRYINDEX), identity);
    return held;
}
ScriptFunction readFunction(lua_State* lua, int index) {
    if (!lua_isfunction(lua, index)) refuse(lua, index, "a function");
    ScriptFunction function = hold(lua, index);
    LuaUDataGC::note(function.held);
    return function;
}
ScriptTable readTable(lua_State* lua, int index) {
    if (!lua_istable(lua, index)) refuse(lua, index, "a table");
    return {.held = hold(lua, index)};
}
void pushHeld(lua_State* lua, const ScriptFunction& function) {
    lua_rawgeti(lua, LUA_REGISTRYINDEX, function ? function.held->reference : LUA_REFNIL);
}
// ---- numbers that lie side by side ----

/// Calls `part(name, at)` for each; a single one has no name.
template <class Part> void eachPart(const FieldType& type, void* at, Part&& part) {
    std::string_view names = type.partNames;
    for (int i = 0; i < type.parts; ++i, at = static_cast<char*>(at) + type.width) {
        part(std::string(names.substr(0, names.find(' '))), at);
        names.remove_prefix(std::min(names.size(), names.find(' ') + 1));
    }
}

/// Fixed-point numbers, alone or as the parts of a vector.
bool isFixed(const FieldType& type) { return type.isFixed || type.partNames == std::string_view("raw"); }

double numberAt(const FieldType& type, const void* at) {
    if (type.isFloat) return type.width == sizeof(float) ? *static_cast<const float*>(at) : *static_cast<const double*>(at);
    const double whole = static_cast<double>(wholeNumber(type, at));
    return isFixed(type) ? whole / XNumber::FRACTION_RANGE : whole;
}

/// In Lua every division gives a fraction, also that of a time in milliseconds or of a large seed.
int64_t toWhole(double number) {
    constexpr double end = 0x1p63;
    return number >= -end && number < end ? static_cast<int64_t>(number) : std::numeric_limits<int64_t>::min();
}

void setNumber(lua_State* lua, int index, const FieldType& type, void* at) {
    int isNumber = false, isWhole = false;
    const double number = lua_tonumberx(lua, index, &isNumber);
    if (!isNumber && !lua_isboolean(lua, index)) refuse(lua, index, "a number");
    const int64_t whole = lua_tointegerx(lua, index, &isWhole);
    if (type.isFloat && type.width == sizeof(float)) *static_cast<float*>(at) = static_cast<float>(number);
    else if (type.isFloat) *static_cast<double*>(at) = number;
    else if (isFixed(type)) setWholeNumber(type, at, XNumber(static_cast<float>(number)).raw);
    else if (lua_isboolean(lua, index)) setWholeNumber(type, at, lua_toboolean(lua, index));
    else setWholeNumber(type, at, isWhole ? whole : toWhole(number));
}

}  // namespace

// ---- all kinds of values ----

void pushValue(lua_State* lua, const FieldType& type, const void* value) {
    void* const at = const_cast<void*>(value);
    goDeeper(lua);
    switch (type.shape) {
        case Shape::boolean: lua_pushboolean(lua, *static_cast<const bool*>(value)); break;
        case Shape::integer: case Shape::enumeration: lua_pushinteger(lua, wholeNumber(type, value)); break;
        case Shape::real: lua_pushnumber(lua, numberAt(type, value)); break;
        case Shape::text: {
            const auto& text = *static_cast<const std::string*>(value);
            lua_pushlstring(lua, text.data(), text.size());
            break;
        }
        case Shape::raws:
            if (type.parts == 1) return lua_pushnumber(lua, numberAt(type, value));
            lua_createtable(lua, 0, type.parts);
            eachPart(type, at, [&](const std::string& name, const void* part) {
                lua_pushnumber(lua, numberAt(type, part));
                lua_setfield(lua, -2, name.c_str());
            });
            break;
        case Shape::record: {
            std::shared_ptr<void> copy = newRecord(type.record());
            copyFields(type.record(), value, copy.get());
            pushBox(lua, std::move(copy), type.record());
            break;
        }
        case Shape::list: {
            const size_t count = type.list->size(value);
            if (isBytes(type)) {
                lua_pushlstring(lua, count ? static_cast<const char*>(type.list->at(at, 0)) : "", count);
                break;
            }
            lua_createtable(lua, static_cast<int>(count), 0);
            for (size_t i = 0; i < count; ++i) {
                pushValue(lua, *type.item, type.list->at(at, i));
                lua_rawseti(lua, -2, static_cast<lua_Integer>(i + 1));
            }
            break;
        }
        case Shape::optional: case Shape::pointer:
            if (const void* held = type.holder->get(at)) pushValue(lua, *type.item, held);
            else lua_pushnil(lua);
            break;
        case Shape::custom:
            if (&type == &typeOf<Action>) {
                const Action& action = *static_cast<const Action*>(value);
                return action ? pushClosure(lua, [action](ScriptCall&) { action(); }) : lua_pushnil(lua);
            }
            if (&type == &typeOf<ProgramFunction>) return pushClosure(lua, *static_cast<const ProgramFunction*>(value));
            if (&type == &typeOf<ScriptFunction>) return pushHeld(lua, *static_cast<const ScriptFunction*>(value));
            if (&type == &typeOf<ScriptTable>) return pushHeld(lua, static_cast<const ScriptTable*>(value)->held);
            if (&type == &typeOf<ScriptObject>) {
                const auto& shared = *static_cast<const ScriptObject*>(value);
                return shared.object ? pushBox(lua, shared.object, *shared.record) : lua_pushnil(lua);
            }
            if (&type == &typeOf<std::any>) {
                const auto* const own = std::any_cast<ScriptFunction>(static_cast<const std::any*>(value));
                return own ? pushHeld(lua, *own) : lua_pushnil(lua);
            }
            if (auto asset = scriptSceneObjects.shareAsset(type, value)) return pushAsset(lua, type, std::move(*asset));
            pushSceneObject(lua, scriptSceneObjects.refer(value));
    }
}

bool readValue(lua_State* lua, int index, const FieldType& type, void* at) {
    if (lua_isnoneornil(lua, index)) return false;
    if (type.shape == Shape::record && lua_isboolean(lua, index) && !lua_toboolean(lua, index)) return false;
    index = lua_absindex(lua, index);
    if (isBytes(type) && lua_type(lua, index) == LUA_TSTRING) {
        size_t length = 0;
        const char* const bytes = lua_tolstring(lua, index, &length);
        type.list->resize(at, length);
        if (length) std::copy_n(bytes, length, static_cast<char*>(type.list->at(at, 0)));
        return true;
    }
    const bool isJson = lua_isstring(lua, index) && (type.shape == Shape::record || type.shape == Shape::list);
    if (isJson && lua_rawlen(lua, index) == 0) return false;       // an empty text holds no record
    goDeeper(lua);
    switch (type.shape) {
        case Shape::boolean: case Shape::integer: case Shape::real: setNumber(lua, index, type, at); break;
        case Shape::enumeration: {
            const auto byName = lua_type(lua, index) == LUA_TSTRING && type.names ? type.names().valueOf(lua_tostring(lua, index)) : std::nullopt;
            if (byName) setWholeNumber(type, at, *byName);
            else setNumber(lua, index, type, at);
            break;
        }
        case Shape::text: {
            size_t length = 0;
            const char* const text = lua_tolstring(lua, index, &length);
            if (!text) refuse(lua, index, "a text");
            static_cast<std::string*>(at)->assign(text, length);
            break;
        }
        case Shape::raws:
            if (type.parts == 1) return setNumber(lua, index, type, at), true;
            if (!lua_istable(lua, index)) refuse(lua, index, type.name);
            eachPart(type, at, [&](const std::string& name, void* part) {
                if (lua_getfield(lua, index, name.c_str()) != LUA_TNIL) setNumber(lua, -1, type, part);
                lua_pop(lua, 1);
            });
            break;
        case Shape::record: readRecord(lua, index, type.record(), at); break;
        case Shape::list: {
            if (lua_isstring(lua, index)) return fromJson(parseJson(lua_tostring(lua, index)), type, at), true;
            if (!lua_istable(lua, index)) refuse(lua, index, "a list");
            const size_t count = static_cast<size_t>(luaL_len(lua, index));
            type.list->resize(at, 0);
            type.list->resize(at, count);
            for (size_t i = 0; i < std::min(count, type.list->size(at)); ++i) {
                lua_geti(lua, index, static_cast<lua_Integer>(i + 1));
                readValue(lua, lua_gettop(lua), *type.item, type.list->at(at, i));
                lua_pop(lua, 1);
            }
            break;
        }
        case Shape::optional: case Shape::pointer:
            if (readValue(lua, index, *type.item, type.holder->make(at))) break;
            type.holder->clear(at);
            return false;
        case Shape::custom:
            if (&type == &typeOf<ScriptFunction>) *static_cast<ScriptFunction*>(at) = readFunction(lua, index);
            else if (&type == &typeOf<ScriptTable>) *static_cast<ScriptTable*>(at) = readTable(lua, index);
            else if (const RecordBox* box = boxAt(lua, index); box && &type == &typeOf<ScriptObject>)
                *static_cast<ScriptObject*>(at) = {box->object, *box->record};
            else if (&type == &typeOf<std::any>) *static_cast<std::any*>(at) = hold(lua, index);
            else if (&type == &typeOf<Action>) *static_cast<Action*>(at) = [function = readFunction(lua, index)] { function(); };
            else if (const AssetBox* asset = assetAt(lua, index); asset && asset->type == &type) scriptSceneObjects.takeAsset(type, at, asset->held);
            else if (const uint64_t* object = sceneObjectAt(lua, index)) scriptSceneObjects.assign(type, at, *object);
            else refuse(lua, index, "a scene object");
    }
    return true;
}

// ---- JSON ----

void pushJson(lua_State* lua, const Json& json) {
    goDeeper(lua);
    if (json.isNull()) return lua_pushlightuserdata(lua, nullptr);
    if (json.isText()) {
        const std::string text = json.asText();
        lua_pushlstring(lua, text.data(), text.size());
    } else if (json.isObject()) {
        lua_createtable(lua, 0, static_cast<int>(json.size()));
        for (const auto& [key, value] : json.members()) {
            lua_pushlstring(lua, key.data(), key.size());
            pushJson(lua, value);
            lua_rawset(lua, -3);
        }
    } else if (json.isList()) {
        lua_createtable(lua, static_cast<int>(json.size()), 0);
        for (size_t i = 0; i < json.size(); ++i) pushJson(lua, json[i]), lua_rawseti(lua, -2, static_cast<lua_Integer>(i + 1));
    } else if (std::holds_alternative<bool>(json.value)) {
        lua_pushboolean(lua, json.asBool());
    } else if (std::holds_alternative<double>(json.value)) {
        lua_pushnumber(lua, json.asReal());
    } else {
        lua_pushinteger(lua, json.asInt());
    }
}

Json readJson(lua_State* lua, int index) {
    index = lua_absindex(lua, index);
    goDeeper(lua);
    switch (lua_type(lua, index)) {
        case LUA_TNIL: case LUA_TLIGHTUSERDATA: return {};
        case LUA_TBOOLEAN: return lua_toboolean(lua, index) != 0;
        case LUA_TNUMBER: return lua_isinteger(lua, index) ? Json(int64_t{lua_tointeger(lua, index)}) : Json(lua_tonumber(lua, index));
        case LUA_TSTRING: {
            size_t length = 0;
            const char* const text = lua_tolstring(lua, index, &length);
            return std::string_view(text, length);
        }
        case LUA_TTABLE: break;
        default: luaL_error(lua, "a %s has no JSON form", luaL_typename(lua, index));
    }
    if (const lua_Unsigned count = lua_rawlen(lua, index)) {
        Json list = Json::list();
        for (lua_Unsigned i = 1; i <= count; ++i) {
            lua_rawgeti(lua, index, static_cast<lua_Integer>(i));
            list.add(readJson(lua, -1));
            lua_pop(lua, 1);
        }
        return list;
    }
    std::map<std::string, Json> members;               // Lua's own order differs from run to run
    for (lua_pushnil(lua); lua_next(lua, index); lua_pop(lua, 1)) {
        lua_pushvalue(lua, -2);                        // a copy: turning the key itself into a text would end the walk
        const char* const key = lua_tostring(lua, -1);
        if (!key) luaL_error(lua, "a %s cannot be a key of JSON", luaL_typename(lua, -1));
        const std::string name = key;
        lua_pop(lua, 1);
        members[name] = readJson(lua, -1);
    }
    Json object = Json::object();
    for (auto& [key, value] : members) object.set(key, std::move(value));
    return object;
}

// ---- what is offered ----

std::vector<ScriptClass>& offeredToScripts() { static std::vector<ScriptClass> all; return all; }

/// Of a class's table: what it has beside functions. `Singleton` and `New()` give the table itself, since its functions
/// need no object.
static int readClassValue(lua_State* lua) {
    lua_rawget(lua, lua_upvalueindex(1));
    if (lua_type(lua, -1) != LUA_TLIGHTUSERDATA) return 1;
    const auto& property = *static_cast<const ScriptProperty*>(lua_touserdata(lua, -1));
    lua_settop(lua, 0);
    return readProperty(lua, property);
}
static int writeClassValue(lua_State* lua) {
    lua_pushvalue(lua, 2);
    if (lua_rawget(lua, lua_upvalueindex(1)) != LUA_TLIGHTUSERDATA) return lua_settop(lua, 3), lua_rawset(lua, 1), 0;
    const auto& property = *static_cast<const ScriptProperty*>(lua_touserdata(lua, -1));
    lua_settop(lua, 3);
    lua_replace(lua, 1);                               // the value alone
    lua_settop(lua, 1);
    writeProperty(lua, property);
    return 0;
}
static int giveBack(lua_State* lua) {
    lua_settop(lua, 1);
    return 1;
}
static int giveClass(lua_State* lua) {
    lua_pushvalue(lua, lua_upvalueindex(1));
    return 1;
}

/// Puts the values of the class whose table is on top on the stack. Several libraries may offer parts of one class.
static void pushClassValues(lua_State* lua) {
    const int table = lua_gettop(lua);
    if (luaL_getmetafield(lua, table, "values") == LUA_TTABLE) return;
    lua_newtable(lua);
    lua_pushvalue(lua, table);
    lua_setfield(lua, -2, "Singleton");
    lua_pushvalue(lua, table);
    lua_pushcclosure(lua, giveClass, 1);
    lua_setfield(lua, -2, "New");
    lua_newtable(lua);
    lua_pushvalue(lua, -2);
    constexpr luaL_Reg functions[] = {{"__index", guarded<readClassValue>}, {"__newindex", guarded<writeClassValue>}, {nullptr, nullptr}};
    luaL_setfuncs(lua, functions, 1);
    lua_pushvalue(lua, -2);
    lua_setfield(lua, -2, "values");
    lua_setmetatable(lua, table);
}

void openClasses(lua_State* lua) {
    const int top = lua_gettop(lua), table = top + 1;
    for (const ScriptClass& one : offeredToScripts()) {
        if (!one.canBeMade && one.callbackTypes.empty()) continue;
        lua_pushglobaltable(lua);
        for (size_t start = 0, end; start <= one.name.size(); start = end + 1) {
            end = std::min(one.name.find('.', start), one.name.size());
            luaL_getsubtable(lua, -1, one.name.substr(start, end - start).c_str());
            lua_remove(lua, -2);
        }
        for (const char* const type : one.callbackTypes) lua_pushcfunction(lua, giveBack), lua_setfield(lua, -2, type);
        if (one.numbers) {
            for (const EnumNames::Value& each : one.numbers->all()) lua_pushinteger(lua, each.value), lua_setfield(lua, -2, each.name.c_str());
        } else if (one.record && one.canBeMade) {
            lua_pushlightuserdata(lua, const_cast<Record*>(one.record));
            lua_pushcclosure(lua, guarded<makeRecord>, 1);
            lua_setfield(lua, -2, "New");
        } else if (!one.record) {
            for (const ScriptMethod& function : one.methods) pushMethod(lua, function, table), lua_setfield(lua, table, function.name);
            pushClassValues(lua);
            for (const ScriptProperty& property : one.properties) {
                lua_pushlightuserdata(lua, const_cast<ScriptProperty*>(&property));
                lua_setfield(lua, -2, property.name);
            }
        }
        lua_settop(lua, top);
    }
}

void* ScriptCall::record(const Record& wanted) {
    auto* const state = static_cast<lua_State*>(lua);
    const RecordBox* const box = boxAt(state, ++taken);
    if (const uint64_t* const reference = box ? nullptr : sceneObjectAt(state, taken)) {
        const ScriptSceneObjects::Object object = scriptSceneObjects.find(*reference);
        if (object.record && belongsTo(*object.record, wanted)) return object.at;
    }
    if (!box || !belongsTo(*box->record, wanted)) luaL_error(state, "call this with a colon: record:method()");
    return box->object.get();
}
/// Notes "lineup.captain" for a key that the record at `path` lacks.
static void findUnknownKeys(lua_State* lua, int index, const FieldType& type, const std::string& path,
                            std::vector<std::string>& unknown) {
    if (!lua_istable(lua, index)) return;
    goDeeper(lua);
    const bool isHolder = type.shape == Shape::optional || type.shape == Shape::pointer;
    if (isHolder) return findUnknownKeys(lua, index, *type.item, path, unknown);
    if (type.shape != Shape::record && type.shape != Shape::list) return;
    for (lua_pushnil(lua); lua_next(lua, index); lua_pop(lua, 1)) {
        if (type.shape == Shape::list) {
            findUnknownKeys(lua, lua_gettop(lua), *type.item, path, unknown);
            continue;
        }
        const std::string key = lua_type(lua, -2) == LUA_TSTRING ? lua_tostring(lua, -2) : luaL_typename(lua, -2);
        const Field* const field = findField(type.record(), key);
        if (field) findUnknownKeys(lua, lua_gettop(lua), *field->type, path + key + ".", unknown);
        else unknown.push_back(path + key);
    }
}

std::shared_ptr<void> ScriptCall::takeRecord(const Record& kind, std::vector<std::string>& unknown) {
    auto* const state = static_cast<lua_State*>(lua);
    const int index = ++taken;
    if (const RecordBox* const box = boxAt(state, index); box && box->record == &kind) return box->object;
    std::shared_ptr<void> made = newRecord(kind);
    findUnknownKeys(state, index, *kind.type, "", unknown);
    readValue(state, index, *kind.type, made.get());
    return made;
}
bool ScriptCall::nextIsSceneObject() const { return sceneObjectAt(static_cast<lua_State*>(lua), taken + 1); }
bool ScriptCall::nextIsAsset() const { return assetAt(static_cast<lua_State*>(lua), taken + 1); }
ScriptFunction ScriptCall::keepSelf() { return hold(static_cast<lua_State*>(lua), 1); }
void ScriptCall::next(ScriptValue into) { readValue(static_cast<lua_State*>(lua), ++taken, *into.type, into.at); }
void ScriptCall::giveFunction(std::function<void(ScriptCall&)> function) { pushClosure(static_cast<lua_State*>(lua), std::move(function)), results = 1; }
void ScriptCall::give(ScriptValue value) { pushValue(static_cast<lua_State*>(lua), *value.type, value.at), results = 1; }
