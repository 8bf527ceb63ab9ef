#include "scripting/lua_values.h"

#include <algorithm>
#include <map>

#include "math/int_math.h"
#include "math/number.h"
#include "scripting/owner.h"
#include "scripting/scene_objects.h"
#include "scripting/script_class.h"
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

/// Scripts see a name in place of the metatable, whose functions trust their first argument.
static void hideMetatable(lua_State* lua, const char* name) {
    lua_pushstring(lua, name);
    lua_setfield(lua, -2, "__metatable");
}

// ---- records ----

namespace {

/// A record as a script holds it. One inside another keeps the outer one alive.
struct RecordBox { std::shared_ptr<void> object; const Record* record; };
constexpr const char* boxMark = "record";              // in the metatables of all of them

RecordBox* boxAt(lua_State* lua, int index) {
    if (!lua_isuserdata(lua, index) || luaL_getmetafield(lua, index, boxMark) == LUA_TNIL) return nullptr;
    lua_pop(lua, 1);
    return static_cast<RecordBox*>(lua_touserdata(lua, index));
}

const Field& fieldAt(lua_State* lua, int index) { return *static_cast<const Field*>(lua_touserdata(lua, index)); }

void pushBox(lua_State* lua, std::shared_ptr<void> object, const Record& record);

/// Leaves the member that the key names on the stack: a field as a pointer, a method as a function.
int findMember(lua_State* lua) {
    lua_pushvalue(lua, 2);
    return lua_rawget(lua, lua_upvalueindex(1));
}

int readMember(lua_State* lua) {
    if (findMember(lua) != LUA_TLIGHTUSERDATA) return 1;
    const RecordBox& box = *boxAt(lua, 1);
    const Field& field = fieldAt(lua, -1);
    void* const at = field.of(box.object.get());
    if (field.type->shape == Shape::record) pushBox(lua, {box.object, at}, field.type->record());
    else pushValue(lua, *field.type, at);
    return 1;
}

int writeMember(lua_State* lua) {
    const RecordBox& box = *boxAt(lua, 1);
    if (findMember(lua) != LUA_TLIGHTUSERDATA)
        return luaL_error(lua, "%s has no field %s", box.record->name, luaL_tolstring(lua, 2, nullptr));
    const Field& field = fieldAt(lua, -1);
    readValue(lua, 3, *field.type, field.of(box.object.get()));
    return 0;
}

int describeBox(lua_State* lua) {
    const RecordBox& box = *boxAt(lua, 1);
    const std::string text = box.record->name + toJson(*box.record->type, box.object.get(), {.names = true});
    lua_pushlstring(lua, text.data(), text.size());
    return 1;
}

int endBox(lua_State* lua) {
    std::destroy_at(static_cast<RecordBox*>(lua_touserdata(lua, 1)));
    return 0;
}

int runMethod(lua_State* lua) {
    const RunningState here(lua);
    ScriptCall call(lua);
    static_cast<const ScriptMethod*>(lua_touserdata(lua, lua_upvalueindex(1)))->call(call);
    return call.results;
}

void pushMethod(lua_State* lua, const ScriptMethod& method) {
    lua_pushlightuserdata(lua, const_cast<ScriptMethod*>(&method));
    lua_pushcclosure(lua, guarded<runMethod>, 1);
}

/// The metatable of a record class, made when the first one comes by.
void pushClass(lua_State* lua, const Record& record) {
    if (lua_rawgetp(lua, LUA_REGISTRYINDEX, &record) == LUA_TTABLE) return;
    lua_pop(lua, 1);
    lua_newtable(lua);
    lua_newtable(lua);                                 // the members, by name
    eachField(record, [&](const Field& field) {
        lua_pushlightuserdata(lua, const_cast<Field*>(&field));
        lua_setfield(lua, -2, field.name);
    });
    for (const ScriptClass& one : offeredToScripts()) {
        if (!one.record || !belongsTo(record, *one.record)) continue;
        for (const ScriptMethod& method : one.methods) pushMethod(lua, method), lua_setfield(lua, -2, method.name);
    }
    lua_pushvalue(lua, -1);
    lua_pushcclosure(lua, guarded<readMember>, 1);
    lua_setfield(lua, -3, "__index");
    lua_pushcclosure(lua, guarded<writeMember>, 1);
    lua_setfield(lua, -2, "__newindex");
    constexpr luaL_Reg others[] = {{"__tostring", guarded<describeBox>}, {"__gc", endBox}, {nullptr, nullptr}};
    luaL_setfuncs(lua, others, 0);
    lua_pushboolean(lua, true);
    lua_setfield(lua, -2, boxMark);
    hideMetatable(lua, record.name);
    lua_pushvalue(lua, -1);
    lua_rawsetp(lua, LUA_REGISTRYINDEX, &record);
}

void pushBox(lua_State* lua, std::shared_ptr<void> object, const Record& record) {
    new (lua_newuserdatauv(lua, sizeof(RecordBox), 0)) RecordBox{std::move(object), &record};
    pushClass(lua, record);
    lua_setmetatable(lua, -2);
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
struct AssetBox { std::shared_ptr<void> held; const FieldType* type; };
const char assetClass = 0;                             // its address is the key of their metatable

int endAsset(lua_State* lua) {
    std::destroy_at(static_cast<AssetBox*>(lua_touserdata(lua, 1)));
    return 0;
}
void pushAsset(lua_State* lua, const FieldType& type, std::shared_ptr<void> held) {
    if (!held) return lua_pushnil(lua);
    new (lua_newuserdatauv(lua, sizeof(AssetBox), 0)) AssetBox{std::move(held), &type};
    if (lua_rawgetp(lua, LUA_REGISTRYINDEX, &assetClass) != LUA_TTABLE) {
        lua_pop(lua, 1);
        lua_newtable(lua);
        lua_pushcfunction(lua, endAsset);
        lua_setfield(lua, -2, "__gc");
        hideMetatable(lua, "asset");
        lua_pushvalue(lua, -1);
        lua_rawsetp(lua, LUA_REGISTRYINDEX, &assetClass);
    }
    lua_setmetatable(lua, -2);
}
/// Null for anything else, and for an asset of another kind.
const AssetBox* assetAt(lua_State* lua, int index, const FieldType& type) {
    if (!lua_getmetatable(lua, index)) return nullptr;
    lua_rawgetp(lua, LUA_REGISTRYINDEX, &assetClass);
    const bool isOne = lua_rawequal(lua, -1, -2);
    lua_pop(lua, 2);
    const auto* const box = isOne ? static_cast<const AssetBox*>(lua_touserdata(lua, index)) : nullptr;
    return box && box->type == &type ? box : nullptr;
}

// ---- scene objects ----

const char sceneObjectClass = 0;                       // its address is the key of their metatable

uint64_t* sceneObjectAt(lua_State* lua, int index) {
    if (!lua_getmetatable(lua, index)) return nullptr;
    lua_rawgetp(lua, LUA_REGISTRYINDEX, &sceneObjectClass);
    const bool isOne = lua_rawequal(lua, -1, -2);
    lua_pop(lua, 2);
    return isOne ? static_cast<uint64_t*>(lua_touserdata(lua, index)) : nullptr;
}

/// The field that the key names; null when the object has ended or has none such.
const Field* sceneField(lua_State* lua, void*& at) {
    const ScriptSceneObjects::Object object = scriptSceneObjects.find(*sceneObjectAt(lua, 1));
    const Field* field = object.record ? findField(*object.record, luaL_checkstring(lua, 2)) : nullptr;
    if (field) at = field->of(object.at);
    return field;
}
/// A method that is offered for the object's class, or nil.
void pushSceneMethod(lua_State* lua) {
    const Record* const record = scriptSceneObjects.find(*sceneObjectAt(lua, 1)).record;
    const std::string_view name = luaL_checkstring(lua, 2);
    for (const ScriptClass& one : offeredToScripts()) {
        if (!record || !one.record || !belongsTo(*record, *one.record)) continue;
        const auto method = std::ranges::find(one.methods, name, &ScriptMethod::name);
        if (method != one.methods.end()) return pushMethod(lua, *method);
    }
    lua_pushnil(lua);
}
int readSceneField(lua_State* lua) {
    void* at = nullptr;
    if (const Field* field = sceneField(lua, at)) pushValue(lua, *field->type, at);
    else pushSceneMethod(lua);
    return 1;
}
int writeSceneField(lua_State* lua) {
    void* at = nullptr;
    if (const Field* field = sceneField(lua, at)) {
        readValue(lua, 3, *field->type, at);
        scriptSceneObjects.changed(*sceneObjectAt(lua, 1));
    }
    return 0;
}
int sameSceneObject(lua_State* lua) {
    const uint64_t *left = sceneObjectAt(lua, 1), *right = sceneObjectAt(lua, 2);
    lua_pushboolean(lua, left && right && *left == *right);
    return 1;
}

void pushSceneObject(lua_State* lua, uint64_t object) {
    if (!object) return lua_pushnil(lua);
    *static_cast<uint64_t*>(lua_newuserdatauv(lua, sizeof object, 0)) = object;
    if (lua_rawgetp(lua, LUA_REGISTRYINDEX, &sceneObjectClass) != LUA_TTABLE) {
        lua_pop(lua, 1);
        constexpr luaL_Reg metamethods[] = {{"__index", guarded<readSceneField>}, {"__newindex", guarded<writeSceneField>},
                                            {"__eq", sameSceneObject}, {nullptr, nullptr}};
        luaL_newlib(lua, metamethods);
        hideMetatable(lua, "scene object");
        lua_pushvalue(lua, -1);
        lua_rawsetp(lua, LUA_REGISTRYINDEX, &sceneObjectClass);
    }
    lua_setmetatable(lua, -2);
}

// ---- functions ----

int runAction(lua_State* lua) {
    (*static_cast<const Action*>(lua_touserdata(lua, lua_upvalueindex(1))))();
    return 0;
}
int endAction(lua_State* lua) {
    std::destroy_at(static_cast<Action*>(lua_touserdata(lua, 1)));
    return 0;
}
ScriptFunction hold(lua_State* lua, int index) {
    lua_pushvalue(lua, index);
    ScriptFunction held;
    held.held = std::make_shared<ScriptFunction::Held>(luaL_ref(lua, LUA_REGISTRYINDEX));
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
/// As a function without arguments.
void pushAction(lua_State* lua, const Action& action) {
    if (!action) return lua_pushnil(lua);
    new (lua_newuserdatauv(lua, sizeof(Action), 0)) Action(action);
    lua_createtable(lua, 0, 1);
    lua_pushcfunction(lua, endAction);
    lua_setfield(lua, -2, "__gc");
    lua_setmetatable(lua, -2);
    lua_pushcclosure(lua, guarded<runAction>, 1);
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

void setNumber(lua_State* lua, int index, const FieldType& type, void* at) {
    int isNumber = false, isWhole = false;
    const double number = lua_tonumberx(lua, index, &isNumber);
    if (!isNumber && !lua_isboolean(lua, index)) refuse(lua, index, "a number");
    const int64_t whole = lua_tointegerx(lua, index, &isWhole);
    if (type.isFloat && type.width == sizeof(float)) *static_cast<float*>(at) = static_cast<float>(number);
    else if (type.isFloat) *static_cast<double*>(at) = number;
    else if (isFixed(type)) setWholeNumber(type, at, XNumber(static_cast<float>(number)).raw);
    else if (lua_isboolean(lua, index)) setWholeNumber(type, at, lua_toboolean(lua, index));
    else setWholeNumber(type, at, isWhole ? whole : toInt(static_cast<float>(number)));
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
            if (&type == &typeOf<Action>) return pushAction(lua, *static_cast<const Action*>(value));
            if (&type == &typeOf<ScriptFunction>) return pushHeld(lua, *static_cast<const ScriptFunction*>(value));
            if (&type == &typeOf<ScriptTable>) return pushHeld(lua, static_cast<const ScriptTable*>(value)->held);
            if (auto asset = scriptSceneObjects.shareAsset(type, value)) return pushAsset(lua, type, std::move(*asset));
            pushSceneObject(lua, scriptSceneObjects.refer(value));
    }
}

bool readValue(lua_State* lua, int index, const FieldType& type, void* at) {
    if (lua_isnoneornil(lua, index)) return false;
    index = lua_absindex(lua, index);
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
        case Shape::optional: case Shape::pointer: return readValue(lua, index, *type.item, type.holder->make(at));
        case Shape::custom:
            if (&type == &typeOf<ScriptFunction>) *static_cast<ScriptFunction*>(at) = readFunction(lua, index);
            else if (&type == &typeOf<ScriptTable>) *static_cast<ScriptTable*>(at) = readTable(lua, index);
            else if (&type == &typeOf<Action>) *static_cast<Action*>(at) = [function = readFunction(lua, index)] { function(); };
            else if (const AssetBox* asset = assetAt(lua, index, type)) scriptSceneObjects.takeAsset(type, at, asset->held);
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

/// Null for a name that the class lacks, which is then an ordinary member of its table.
static const ScriptClassField* classFieldAt(lua_State* lua) {
    const auto& fields = static_cast<const ScriptClass*>(lua_touserdata(lua, lua_upvalueindex(1)))->fields;
    const char* const name = lua_type(lua, 2) == LUA_TSTRING ? lua_tostring(lua, 2) : "";
    const auto found = std::ranges::find(fields, std::string_view(name), &ScriptClassField::name);
    return found == fields.end() ? nullptr : &*found;
}
static int readClassField(lua_State* lua) {
    const ScriptClassField* const field = classFieldAt(lua);
    if (!field) return 0;
    ScriptCall call(lua);
    field->read(call);
    return call.results;
}
static int writeClassField(lua_State* lua) {
    const ScriptClassField* const field = classFieldAt(lua);
    if (!field) return lua_rawset(lua, 1), 0;
    lua_rotate(lua, 1, 1);                             // the value comes first
    ScriptCall call(lua);
    field->write(call);
    return 0;
}

void openClasses(lua_State* lua) {
    for (const ScriptClass& one : offeredToScripts()) {
        if (!one.canBeMade) continue;
        lua_pushglobaltable(lua);
        for (size_t start = 0, end; start <= one.name.size(); start = end + 1) {
            end = std::min(one.name.find('.', start), one.name.size());
            luaL_getsubtable(lua, -1, one.name.substr(start, end - start).c_str());
            lua_remove(lua, -2);
        }
        if (one.record) {
            lua_pushlightuserdata(lua, const_cast<Record*>(one.record));
            lua_pushcclosure(lua, guarded<makeRecord>, 1);
            lua_setfield(lua, -2, "New");
        } else {
            for (const ScriptMethod& function : one.methods) pushMethod(lua, function), lua_setfield(lua, -2, function.name);
        }
        if (!one.fields.empty()) {
            lua_newtable(lua);
            lua_pushlightuserdata(lua, const_cast<ScriptClass*>(&one));
            lua_pushvalue(lua, -1);
            lua_pushcclosure(lua, guarded<readClassField>, 1);
            lua_setfield(lua, -3, "__index");
            lua_pushcclosure(lua, guarded<writeClassField>, 1);
            lua_setfield(lua, -2, "__newindex");
            lua_setmetatable(lua, -2);
        }
        lua_pop(lua, 1);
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
bool ScriptCall::nextIsSceneObject() const { return sceneObjectAt(static_cast<lua_State*>(lua), taken + 1); }
ScriptFunction ScriptCall::keepSelf() { return hold(static_cast<lua_State*>(lua), 1); }
void ScriptCall::next(ScriptValue into) { readValue(static_cast<lua_State*>(lua), ++taken, *into.type, into.at); }
void ScriptCall::give(ScriptValue value) { pushValue(static_cast<lua_State*>(lua), *value.type, value.at), results = 1; }
