#include "ui/framework/script_component.h"

#include "core/log.h"
#include "scripting/lua_helper.h"
#include "ui/framework/script_pointer.h"

using engine::Handle;
using engine::Node;
using engine::PointerEvent;

namespace {

/// What else a type may be is the script's own affair.
bool wantsText(const ScriptTable& param) {
    try {
        return param.get<std::string>("type") == "string";
    } catch (const ScriptError&) {
        return false;
    }
}

/// Their order is that of `PointerEvent`.
constexpr const char* eventNames[] = {
    "PointerEnter", "PointerExit", "PointerDown", "PointerUp", "PointerClick", "Drag", "Drop", "Scroll", "UpdateSelected",
    "Select", "Deselect", "Move", "InitializePotentialDrag", "BeginDrag", "EndDrag", "Submit", "Cancel"};
static_assert(std::size(eventNames) == size_t(PointerEvent::count));

}  // namespace

bool LuaComponent::CheckLuaFile() {
    if (!LuaHelper::enable) LuaHelper::init(false, true);
    if (luaTable && lastCheckPath == luaFilePath) return lastCheckResult;
    lastCheckPath = luaFilePath;
    const LuaUDataGC::Scope scope(gc);
    std::string reason = "there is no such class";
    try {
        luaTable = ScriptTable::ofScript(luaFilePath).call<ScriptTable>("new").value_or(ScriptTable());
    } catch (const ScriptError& error) {
        luaTable = {};
        reason = error.what();
    }
    if (luaTable) return lastCheckResult = true;
    XLogger::LogWarningFormat("Lua文件路径错误: {0}", luaFilePath);
    XLogger::LogWarning(reason);
    return lastCheckResult = false;
}

void LuaComponent::LoadParams(bool reload) {
    if (!luaTable || (!reload && (luaFilePath == lastLoadPath || !fieldParams.empty()))) return;
    lastLoadPath = luaFilePath;
    fieldParams.clear();
    const LuaUDataGC::Scope scope(gc);
    for (const ScriptTable& wanted : luaTable.get<std::vector<ScriptTable>>("inspectorParams").value_or(std::vector<ScriptTable>()))
        fieldParams.push_back({.name = wanted.get<std::string>("name").value_or(""), .isString = wantsText(wanted)});
}

void LuaComponent::created() { if (CheckLuaFile()) LoadParams(false); }

void LuaComponent::started() {
    Init();
    AddListeners();
    CallLuaFunc("Start");
}

void LuaComponent::Init() {
    if (!luaTable) return;
    const LuaUDataGC::Scope scope(gc);
    for (const char* const self : {"transform", "gameObject"}) luaTable.set(self, node);
    for (const Param& field : fieldParams) {
        const std::string place = "params." + field.name;
        try {
            if (field.isString) luaTable.set(place, field.strValue);
            else if (field.sprite) luaTable.set(place, field.sprite);
            else if (field.texture) luaTable.set(place, field.texture);
            else if (field.value && !field.component.empty()) luaTable.set(place, field.value->get(field.component));
            else luaTable.set(place, field.value);
        } catch (const ScriptError&) {
            return;                                    // it has no table for them
        }
    }
}

void LuaComponent::AddListeners() {
    if (!luaTable) return;
    for (size_t i = 0; i < std::size(eventNames); ++i) {
        const LuaUDataGC::Scope scope(gc);
        const auto found = luaTable.get<ScriptFunction>(eventNames[i]);
        if (!found || !*found) continue;
        Handle<engine::PointerHooks> trigger = node->get<engine::PointerHooks>();
        if (!trigger) trigger = node->add<engine::PointerHooks>();
        listening.push_back(trigger->events[i].add([this, function = *found](const engine::Touch& touch) {
            const LuaUDataGC::Scope during(gc);
            function(luaTable, PointerEventData::of(touch));
        }));
    }
}

void LuaComponent::CallLuaFunc(const char* name) {
    if (!luaTable) return;
    const LuaUDataGC::Scope scope(gc);
    luaTable.call(name);
}

void LuaComponent::ending() {
    CallLuaFunc("OnDestroy");
    listening.clear();
    gc.onGcUdatas();
    luaTable = {};
}
