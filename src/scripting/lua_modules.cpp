// The modules that scripts find without a file: JSON, binary packing, sockets and the messages of the servers.
#include "scripting/lua_values.h"
#include "serialization/json.h"

extern "C" int luaopen_socket_core(lua_State*);

namespace {

int encode(lua_State* lua) {
    const std::string text = toJson(readJson(lua, 1));
    lua_pushlstring(lua, text.data(), text.size());
    return 1;
}

int decode(lua_State* lua) {
    size_t length = 0;
    const char* const text = luaL_checklstring(lua, 1, &length);
    pushJson(lua, parseJson({text, length}));
    return 1;
}

/// `encode` and `decode`. An absent value inside a JSON text is `null`, since nil would leave a hole.
int openJson(lua_State* lua) {
    constexpr luaL_Reg functions[] = {{"encode", guarded<encode>}, {"decode", guarded<decode>}, {nullptr, nullptr}};
    luaL_newlib(lua, functions);
    lua_pushlightuserdata(lua, nullptr);
    lua_setfield(lua, -2, "null");
    return 1;
}

/// Lua packs by itself; scripts know it under this name.
int openPacking(lua_State* lua) {
    lua_createtable(lua, 0, 3);
    lua_getglobal(lua, "string");
    for (const auto& [name, own] : {std::pair("pack", "pack"), std::pair("unpack", "unpack"), std::pair("size", "packsize")}) {
        lua_getfield(lua, -1, own);
        lua_setfield(lua, -3, name);
    }
    lua_pop(lua, 1);
    return 1;
}

/// The library that knows the messages offers this table.
int openMessages(lua_State* lua) {
    lua_getglobal(lua, "pb");
    return 1;
}

}  // namespace

void openModules(lua_State* lua) {
    luaL_requiref(lua, "cjson", openJson, false);
    luaL_requiref(lua, "struct", openPacking, false);
    luaL_getsubtable(lua, LUA_REGISTRYINDEX, LUA_PRELOAD_TABLE);       // opened when a script asks for it
    lua_pushcfunction(lua, luaopen_socket_core);
    lua_setfield(lua, -2, "socket.core");
    lua_pushcfunction(lua, openMessages);
    lua_setfield(lua, -2, "pb");
    lua_pop(lua, 3);
}
